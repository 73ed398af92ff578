#pragma once
#include "engine/core/Ref.h"

namespace App {

class ImpactEffectsManager;

/// Whose hit zones these are.
class IHitZoneOwner {
public:
    virtual ~IHitZoneOwner() = default;
    virtual engine::Ref<App::ImpactEffectsManager> ImpactEffectsManager() const = 0;
};

}
