#pragma once
#include "app/gameplay/GameplayManager.h"
#include "engine/assets/Assets.h"

namespace engine {
class Blueprint;
}

namespace App {

class HitZone;

class ImpactEffectsManager final : public GameplayManager {
    ENGINE_TYPE(ImpactEffectsManager)
public:
    /// The custom effect, or else that of the zone's surface, with the mark it leaves.
    void Spawn(const engine::Ref<HitZone>& zone, engine::Vector3 position, engine::Vector3 direction,
               const engine::AssetLink<engine::Blueprint>& customEffect, bool ignoreDecal);
};

}
