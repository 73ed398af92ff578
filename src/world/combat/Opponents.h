#pragma once
#include "engine/core/List.h"
#include "engine/scene/Sceneling.h"

namespace App {

class PlayerAgent;

/// The nearest one alive who fights the hero, or whom a quest wants defeated, within that distance.
engine::Ref<engine::Sceneling> NearestOpponent(const engine::Ref<PlayerAgent>& hero, float distance);
/// All of them, in no order.
void FindOpponents(const engine::Ref<PlayerAgent>& hero, float distance,
                   engine::List<engine::Ref<engine::Sceneling>>& into);

}
