#pragma once
#include "engine/scene/Component.h"

namespace App {

/// A super power.
class Ability : public engine::Component {
    ENGINE_TYPE(Ability)
};

}
