#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Where the hero stands while he tries on clothes.
class DressStand final : public engine::Component {
    ENGINE_TYPE(DressStand)
public:
    engine::Ref<engine::Sceneling> wholeBodyCameraPosition, headCameraPosition;
};

}
