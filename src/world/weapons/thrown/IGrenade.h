#pragma once
#include "engine/scene/Component.h"

namespace App {

class GameplayDirector;
class WeaponSettingsItem;

/// How a throw sets up whatever it has taken from the pool: these three calls, in this order.
class IGrenade {
public:
    virtual ~IGrenade() = default;
    /// Only the first call of an instance counts.
    virtual void Initialize(const engine::Ref<WeaponSettingsItem>& settings,
                            const engine::Ref<GameplayDirector>& director) = 0;
    virtual void SetThrower(const engine::Ref<engine::Sceneling>& owner) = 0;
    /// Adds no force: the thrower pushes the body afterwards.
    virtual void Throw() = 0;
};

}
