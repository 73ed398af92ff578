#pragma once
#include "engine/core/Event.h"
#include "world/characters/AgentComponent.h"

namespace engine {
class AudioSource;
}

namespace App {

class CollectableItem;
class ICollectServices;

/// Collects the pickups that the hero touches.
class ItemsCollector final : public AgentComponent {
    ENGINE_TYPE(ItemsCollector)
public:
    engine::Event<const engine::Ref<CollectableItem>&> OnItemCollected; ///< he has it already

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;

    engine::Ref<engine::AudioSource> healAudioSource, collectArmorAudioSource, collectGun; ///< each may be missing
    engine::Ref<ICollectServices> collectServices;
};

}
