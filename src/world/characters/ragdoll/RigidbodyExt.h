#pragma once
#include "world/characters/ragdoll/RigidbodyStateHolder.h"

namespace App {

/// Switches bodies between moved by code and moved by forces, each with the detection of collisions that suits it.
struct RigidbodyExt {
    static void SetCollisionDetection(const engine::Ref<engine::Body>& rigidbody, bool isKinematic) {
        rigidbody->SetDetection(isKinematic ? engine::Detection::Speculative : engine::Detection::Continuous);
    }
    /// A body that goes back to the state recorded gets its own detection back.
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
