/*
 * Solves Bullet's constraint rows four floats at a time. The constructor installs SolveRow, which
 * reads both bodies' velocity changes so far, finds the impulse still missing, limits the running
 * total kept in the row and passes the difference to Push for each body. Since those changes and
 * totals outlast the call, each row answers to what the rows before it did.
 */
#include "engine/physics/Solver.h"
#include <cstring>

namespace engine {
namespace {

using Lanes = float __attribute__((vector_size(16))); ///< x, y, z and one that counts for nothing

Lanes Load(const btVector3& vector) {
    Lanes lanes;
    std::memcpy(&lanes, &vector, sizeof lanes);
    return lanes;
}

void Push(btSolverBody& body, const btVector3& normal, const btVector3& angular, float impulse) {
    if (!body.m_originalBody) return; // fixed
    const auto add = [](btVector3& to, Lanes lanes) {
        lanes += Load(to);
        std::memcpy(static_cast<void*>(&to), &lanes, sizeof lanes);
    };
    add(body.m_deltaLinearVelocity, Load(normal) * Load(body.m_invMass) * Load(body.m_linearFactor) * impulse);
    add(body.m_deltaAngularVelocity, Load(angular) * Load(body.m_angularFactor) * impulse);
}

/// Returns the change of speed along the row.
btScalar SolveRow(btSolverBody& a, btSolverBody& b, const btSolverConstraint& row) {
    const Lanes speeds = Load(row.m_contactNormal1) * Load(a.m_deltaLinearVelocity) +
                         Load(row.m_relpos1CrossNormal) * Load(a.m_deltaAngularVelocity) +
                         Load(row.m_contactNormal2) * Load(b.m_deltaLinearVelocity) +
                         Load(row.m_relpos2CrossNormal) * Load(b.m_deltaAngularVelocity);
    const float before = row.m_appliedImpulse;
    float impulse = row.m_rhs - before * row.m_cfm - (speeds[0] + speeds[1] + speeds[2]) * row.m_jacDiagABInv;
    const float after = before + impulse;
    // The limits bind the total, not this one impulse, so a later pass may take back what an
    // earlier one gave. With 3 applied, a lower limit of 0 and an impulse of -5, the total stops
    // at 0 and only -3 is pushed.
    row.m_appliedImpulse = after < row.m_lowerLimit ? row.m_lowerLimit : std::min(after, row.m_upperLimit);
    if (row.m_appliedImpulse != after) impulse = row.m_appliedImpulse - before;
    Push(a, row.m_contactNormal1, row.m_angularComponentA, impulse);
    Push(b, row.m_contactNormal2, row.m_angularComponentB, impulse);
    return impulse / row.m_jacDiagABInv;
}

}

Solver::Solver() {
    m_cachedSolverMode = btContactSolverInfo().m_solverMode; // or it would choose its own functions again
    // One function can serve both kinds because it clamps at both limits.
    m_resolveSingleConstraintRowGeneric = m_resolveSingleConstraintRowLowerLimit = &SolveRow;
}

}
