/*
 * Joins a scene behaviour with the hit zone owner interface, through which a plant can be asked
 * for its impact effects.
 */
#pragma once
#include "agents/IHitZoneOwner.h"
#include "app/BaseBehaviour.h"

namespace App {

/// A plant that burns and breaks.
class DestroyableVegetation final : public BaseBehaviour, public IHitZoneOwner {
    ENGINE_TYPE(DestroyableVegetation)
public:
    void Burn();
    engine::Ref<App::ImpactEffectsManager> ImpactEffectsManager() const override;
};

}
