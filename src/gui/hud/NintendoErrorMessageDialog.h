#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Tells of an error of the device. Nothing can be pressed behind it.
class NintendoErrorMessageDialog final : public engine::Component {
    ENGINE_TYPE(NintendoErrorMessageDialog)
};

}
