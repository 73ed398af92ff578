#pragma once
#include "engine/scene/Sceneling.h"

namespace App {

class PlayerAgent;

/// The nearest one alive who fights the hero, or whom a quest wants defeated, within that distance.
engine::Ref<engine::Sceneling> NearestOpponent(const engine::Ref<PlayerAgent>& hero, float distance);

}
