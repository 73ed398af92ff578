#pragma once
#include "world/characters/ragdoll/BodyHold.h"
#include "world/projectiles/effects/GameplayEffect.h"

namespace engine {
class Animator;
}

namespace App {

/// A puddle that waits, inactive, below its owner, and is laid on a surface for seven seconds.
class ToxicPuddle final : public engine::Component {
    ENGINE_TYPE(ToxicPuddle)
public:
    /// The person or vehicle that `parent` belongs to does not despawn meanwhile.
    void Hit(engine::Vector3 position, engine::Quaternion rotation, const engine::Ref<engine::Sceneling>& parent);

private:
    engine::Runlet Dry();
    void GoHome();

    engine::Ref<engine::Animator> puddleAnimator; ///< with the bool "PuddleOn"
    engine::Ref<engine::Sceneling> iniParentTransform;
    bool m_IsLaid = false;
    BodyHold m_Host;
};

/// Leaves its puddle on the floor where it is shown.
class PuddleEffect final : public GameplayEffect {
    ENGINE_TYPE(PuddleEffect)
private:
    void OnActivate() override;

    engine::Ref<ToxicPuddle> m_Puddle; ///< an inactive child
};

}
