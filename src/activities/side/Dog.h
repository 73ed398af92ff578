#pragma once
#include "agents/IHitZoneOwner.h"
#include "app/BaseBehaviour.h"

namespace App {

class Health;

/// A dog that follows the hero.
class Dog final : public BaseBehaviour, public IHitZoneOwner {
    ENGINE_TYPE(Dog)
public:
    bool IsAlive() const;
    engine::Ref<App::Health> Health() const;
    engine::Ref<App::ImpactEffectsManager> ImpactEffectsManager() const override;
};

}
