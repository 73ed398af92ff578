#pragma once
#include "engine/core/Ref.h"
#include "engine/math/Math.h"

namespace App {

class GameplayDirector;

/// Whether the player would see something spawn or despawn there: it is near, ahead of the camera, and no building
/// hides it. `halfWidth` and `reach`, beyond which it is too small to be noticed, are in metres.
bool IsInPlainView(const engine::Ref<GameplayDirector>& director, engine::Vector3 place, float halfWidth,
                   float reach = 90);

}
