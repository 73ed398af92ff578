/*
 * Makes the item a hit zone owner, so that code holding just that interface can ask for its impact
 * effects manager.
 */
#pragma once
#include "agents/IHitZoneOwner.h"
#include "app/BaseBehaviour.h"

namespace App {

/// Street furniture that breaks off.
class BreakableItem final : public BaseBehaviour, public IHitZoneOwner {
    ENGINE_TYPE(BreakableItem)
public:
    engine::Ref<App::ImpactEffectsManager> ImpactEffectsManager() const override;
};

}
