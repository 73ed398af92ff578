#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/Sprite.h"
#include "foundation/records/GunType.h"

namespace App {

/// Says which weapon a template is.
class WeaponInfo final : public engine::Component {
    ENGINE_TYPE(WeaponInfo)
public:
    App::GunType GunType() const { return gunType; }
    const engine::Held<engine::Sprite>& Icon() const { return icon; }

private:
    App::GunType gunType = App::GunType::Unknown;
    engine::Held<engine::Sprite> icon;
};

}
