#pragma once
#include "engine/scene/Sceneling.h"

namespace App {

class PlayerAgent;

/// Whether that one fights the hero, or a quest wants him defeated.
bool IsOpponentOf(const engine::Ref<engine::Sceneling>& one, const engine::Ref<PlayerAgent>& hero);
/// The nearest one alive who fights the hero, within that distance.
engine::Ref<engine::Sceneling> NearestOpponent(const engine::Ref<PlayerAgent>& hero, float distance);
bool IsOpponentNear(const engine::Ref<PlayerAgent>& hero, float distance);

}
