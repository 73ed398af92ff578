#pragma once
#include "engine/scene/Layers.h"
#include "foundation/app/BaseBehaviour.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class BoxCollider;
class Payload;
class Renderer;
}

namespace App {

class Agent;

/// A hole in the ground: people who step into its trigger drop through what lies below.
class FallThroughHoleTrigger final : public BaseBehaviour {
    ENGINE_TYPE(FallThroughHoleTrigger)
public:
    /// Only the first call counts.
    void Initialize();
    void Spawn(const engine::Ref<Agent>& owner);

    engine::LayerMask GroundRaycastMask;
    float TimeToSwitchRenderersVisibility = 10; ///< seconds that a fall lasts
    engine::Ref<engine::BoxCollider> Shaft;     ///< dry, though the sea reaches below the land; may be missing

private:
    struct Fall {
        engine::Ref<engine::Collider> faller;
        engine::List<engine::Ref<engine::Collider>> colliders, ground; ///< these of him ignore those
        float height = 0;                                              ///< of the hole
        DurationTimer timer;
    };

    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override;
    void OnFrame(float) override;
    void OnObjectDisabled() override;
    void OnPlayerRespawned(const engine::Payload&, const engine::Payload&);
    void SetFalling(const Fall& fall, bool isFalling) const;
    void EndFalls(const std::function<bool(const Fall&)>& isOver);

    engine::Ref<engine::Collider> m_PlayerCollider;
    engine::List<engine::Ref<engine::Renderer>> m_SeaRenderers; ///< hidden while the player falls
    engine::List<Fall> m_Falls;
    bool m_IsInitialized = false;
};

}
