#pragma once
#include "engine/scene/Component.h"

namespace App {

/// What a `WeaponLauncher` tells the self-moving bullets and missiles that it launches.
class WeaponPartBase : public engine::Component {
    ENGINE_TYPE(WeaponPartBase)
public:
    engine::Ref<engine::Sceneling> Owner;
    engine::Ref<engine::Sceneling> Target; ///< locked on; may be missing
    engine::List<engine::Name> TargetTag{engine::Name("Enemy")};
    engine::List<engine::Name> IgnoreTag;
    bool RigidbodyProjectile = false;
    engine::Vector3 TorqueSpeedAxis; ///< degrees per second
    engine::Ref<engine::Sceneling> TorqueObject;
};

}
