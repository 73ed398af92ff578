#pragma once
#include "world/characters/ragdoll/RigidbodyStateHolder.h"

namespace App {

/// Switches bodies between kinematic and dynamic, each with the collision detection that suits it.
struct RigidbodyExt {
    static void SetCollisionDetection(const engine::Ref<engine::Body>& rigidbody, bool isKinematic) {
        rigidbody->SetDetection(isKinematic ? engine::Detection::Speculative : engine::Detection::Continuous);
    }
    /// A body that returns to the recorded state gets its own detection back.
    static void SetIsKinematic(const engine::Ref<engine::Body>& rigidbody, bool isKinematic,
                               const RigidbodyStateHolder& originaStateHolder = {}) {
        rigidbody->SetDetection(engine::Detection::Discrete);
        rigidbody->SetKinematic(isKinematic);
        if (originaStateHolder.IsInitialize && originaStateHolder.IsKinematic == isKinematic)
            rigidbody->SetDetection(originaStateHolder.CollisionDetectionMode);
        else
            SetCollisionDetection(rigidbody, isKinematic);
    }
    /// From a physics step: it turns, and the pivot on it stays where it is.
    static void TurnAbout(const engine::Ref<engine::Body>& rigidbody, engine::Quaternion rotation,
                          const engine::Ref<engine::Sceneling>& pivot) {
        const engine::Vector3 arm = pivot ? pivot->Position() - rigidbody->Position() : engine::Vector3();
        rigidbody->MoveTo(rigidbody->Position() + arm - rotation * (rigidbody->Rotation().Inverse() * arm), rotation);
    }
};

struct ScriptlingUtility {
    /// The component or its object is gone.
    static bool IsNullSceneling(const engine::Ref<engine::Component>& behaviour) {
        return !behaviour || !behaviour->Sceneling();
    }
};

}
