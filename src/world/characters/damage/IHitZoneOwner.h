#pragma once
#include "engine/core/Ref.h"

namespace App {

class ImpactEffectsManager;

/// The owner of hit zones.
class IHitZoneOwner {
public:
    virtual ~IHitZoneOwner() = default;
    virtual engine::Ref<App::ImpactEffectsManager> ImpactEffectsManager() const = 0;
};

}
