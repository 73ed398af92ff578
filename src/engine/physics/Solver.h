#pragma once
#include <BulletDynamics/ConstraintSolver/btSequentialImpulseConstraintSolver.h>

namespace engine {

/// Solves each row of a joint or a contact with vector instructions. The library does it a number at a time, and heaps
/// of ragdolls spend most of their time there.
class Solver final : public btSequentialImpulseConstraintSolver {
public:
    Solver();
};

}
