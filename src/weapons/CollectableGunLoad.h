#pragma once
#include "app/GunType.h"
#include "engine/scene/Component.h"

namespace App {

/// A pickup that gives a weapon or its ammunition.
class CollectableGunLoad final : public engine::Component {
    ENGINE_TYPE(CollectableGunLoad)
public:
    /// Of its settings.
    App::GunType GunType() const;
};

}
