/*
 * Declares a companion that can be hit, with accessors for its state and master.
 */
#pragma once
#include "agents/IHitZoneOwner.h"
#include "ai/ICompanion.h"
#include "app/BaseBehaviour.h"

namespace App {

class Health;

/// A dog that follows the hero.
class Dog final : public BaseBehaviour, public IHitZoneOwner, public ICompanion {
    ENGINE_TYPE(Dog)
public:
    bool IsAlive() const;
    std::string DisplayName() const;
    // App:: is needed because inside the class plain Health names this function.
    engine::Ref<App::Health> Health() const;
    engine::Ref<App::ImpactEffectsManager> ImpactEffectsManager() const override;
    engine::Ref<ICompanionMaster> Master() const override;
};

}
