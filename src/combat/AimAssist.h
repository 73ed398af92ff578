#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Turns the camera gently towards whom the hero aims at.
class AimAssist final : public engine::Component {
    ENGINE_TYPE(AimAssist)
};

}
