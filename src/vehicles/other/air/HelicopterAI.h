/*
 * Makes the helicopter a hit zone owner, so that code holding just an IHitZoneOwner can reach its
 * impact effects manager.
 */
#pragma once
#include "agents/IHitZoneOwner.h"
#include "app/BaseBehaviour.h"

namespace App {

class Health;

/// A helicopter that flies by itself.
class HelicopterAI final : public BaseBehaviour, public IHitZoneOwner {
    ENGINE_TYPE(HelicopterAI)
public:
    // Written as App::Health because inside the class the method's name hides the type of the same
    // name.
    engine::Ref<App::Health> Health() const;
    engine::Ref<App::ImpactEffectsManager> ImpactEffectsManager() const override;
};

}
