#pragma once
#include "app/gameplay/GameplayObject.h"

namespace engine { class CapsuleCollider; }

namespace App {

class VehicleComponents;

/// Lets the world push a character over.
class RagdollInteractor final : public engine::Component { ENGINE_TYPE(RagdollInteractor) };

/// A character on two legs.
class HumanAgent : public GameplayObject {
    ENGINE_TYPE(HumanAgent)
public:
    /// Of its body; may be missing.
    engine::Ref<engine::CapsuleCollider> CapsuleCollider() const { return capsuleCollider; }
    engine::Ref<App::RagdollInteractor> RagdollInteractor() const { return FindComponent<App::RagdollInteractor>(); }
    /// That it sits in, gets into or leaves.
    engine::Ref<VehicleComponents> GetVehicle() const;
    bool IsRagdolled() const;

private:
    engine::Ref<engine::CapsuleCollider> capsuleCollider;
};

}
