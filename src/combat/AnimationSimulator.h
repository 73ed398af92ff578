#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Plays a fight move ahead of the fighters.
class AnimationSimulator final : public engine::Component {
    ENGINE_TYPE(AnimationSimulator)
public:
    engine::Ref<engine::Sceneling> cameraAnchor; ///< what to look at meanwhile
};

}
