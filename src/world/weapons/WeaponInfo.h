/*
 * Tags a weapon template with its gun type and icon; both are private here and leave the component
 * through const getters only.
 */
#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/Sprite.h"

namespace App {

enum class GunType : int32_t;

/// Says which weapon a template is.
class WeaponInfo final : public engine::Component {
    ENGINE_TYPE(WeaponInfo)
public:
    App::GunType GunType() const { return gunType; }
    const engine::Held<engine::Sprite>& Icon() const { return icon; }

private:
    App::GunType gunType{};
    engine::Held<engine::Sprite> icon;
};

}
