#pragma once
#include "app/gameplay/GameplayObject.h"

namespace engine { class CapsuleCollider; }

namespace App {

/// A character on two legs.
class HumanAgent : public GameplayObject {
    ENGINE_TYPE(HumanAgent)
public:
    /// Of its body; may be missing.
    engine::Ref<engine::CapsuleCollider> CapsuleCollider() const { return capsuleCollider; }

private:
    engine::Ref<engine::CapsuleCollider> capsuleCollider;
};

}
