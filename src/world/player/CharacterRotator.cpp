/*
 * Turns a body step by step until it reaches a wanted rotation, then clears `FixingRotation`. The
 * public methods only store the parameters of a turn through `Start`; the physics step carries it
 * out. A new turn replaces one still under way, as there is a single set of parameters.
 */
#include "world/player/CharacterRotator.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "world/characters/Agent.h"
#include "world/characters/ragdoll/RigidbodyExt.h"

ENGINE_DESCRIBE(App::CharacterRotator) {
    ENGINE_FIELD(flipRotationSpeed);
    ENGINE_FIELD(standUpRotationSpeed);
    ENGINE_FIELD(commonRotationSpeed);
    ENGINE_FIELD(flipDownForce);
}

namespace App {

using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

constexpr float UprightWithin = 1, FlippedWithin = 15; ///< degrees

void CharacterRotator::OnInitialize(const Ref<Agent>& agent) {
    AgentComponent::OnInitialize(agent);
    m_Rigidbody = agent->Rigidbody();
}

void CharacterRotator::Start(CharacterRotationType type, const Ref<engine::Sceneling>& rotationPoint,
                             Quaternion targetRotation, float speed, float coeff) {
    RotationType = type;
    RotationPoint = rotationPoint;
    TargetRotation = targetRotation;
    rotationSpeed = speed;
    speedCoeff = coeff;
    FixingRotation = true;
}

void CharacterRotator::CommonRotate(Quaternion targetRotation, const Ref<engine::Sceneling>& rotationPoint) {
    // Upside down he has further to turn, so the speed doubles: 180 degrees a second become 360.
    Start(CharacterRotationType::LostWall, rotationPoint, targetRotation, commonRotationSpeed,
          Sceneling()->Up().y >= 0 ? 1 : 2);
}

void CharacterRotator::StandUp(Quaternion targetRotation, const Ref<engine::Sceneling>& rotationPoint) {
    Start(CharacterRotationType::StandUp, rotationPoint, targetRotation, standUpRotationSpeed,
          Sceneling()->Up().y < -0.1f ? 1.5f : 1);
}

void CharacterRotator::Flip(const Ref<engine::Sceneling>& rotationPoint) {
    const Vector3 right = rotationPoint->Right();
    // Halfway between his right and its level projection: shoulders sloping by 10 degrees give an
    // axis sloping by 5, which brings him closer to upright at the end.
    rotationAxis = (right.Flat().Unit() + right).Unit();
    // A flip never reads the target, so the old one is passed on unchanged.
    Start(CharacterRotationType::Flip, rotationPoint, TargetRotation, flipRotationSpeed, 1);
}

void CharacterRotator::OnPhysicsStep(float step) {
    if (!FixingRotation) return;
    if (RotationType == CharacterRotationType::Flip) {
        m_Rigidbody->AddForce(Vector3::Down * flipDownForce);
        // The turn stands on the left of the product, so the axis is taken in world space and
        // stays fixed while he spins.
        const Quaternion turned = Quaternion::AngleAxis(step * rotationSpeed, rotationAxis) * m_Rigidbody->Rotation();
        // The goal is upright with whatever heading he has now. At 350 degrees a second and steps
        // of 0.02 s he turns 7 degrees a step, too little to jump across the 15 degrees allowed on
        // either side.
        const Quaternion upright = Quaternion::Euler(0, turned.EulerAngles().y, 0);
        const bool isDone = Angle(turned, upright) <= FlippedWithin;
        m_Rigidbody->MoveTo(m_Rigidbody->Position(), isDone ? upright : turned);
        if (!isDone) return;
    } else {
        const Quaternion turned =
            RotateTowards(m_Rigidbody->Rotation(), TargetRotation, step * rotationSpeed * speedCoeff);
        const bool isDone = Angle(turned, TargetRotation) < UprightWithin;
        // The last step sets the exact target, so no remainder of up to a degree is left.
        RigidbodyExt::TurnAbout(m_Rigidbody, isDone ? TargetRotation : turned, RotationPoint);
        if (!isDone) return;
    }
    FixingRotation = false;
}

}
