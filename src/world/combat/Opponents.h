#pragma once
#include "engine/scene/Sceneling.h"

namespace App {

class PlayerAgent;

/// Whether that one fights the hero, or a quest wants him defeated.
bool IsOpponentOf(const engine::Ref<engine::Sceneling>& one, const engine::Ref<PlayerAgent>& hero);
/// The nearest one alive who fights the hero, within that distance.
engine::Ref<engine::Sceneling> NearestOpponent(const engine::Ref<PlayerAgent>& hero, float distance);
/// Whoever fights the hero at arm's length, where no thumb or stick can aim in time. Nobody when the player aims at
/// another opponent, or has switched the help off. The mouse also decides while it is on a vehicle or zooms.
engine::Ref<engine::Sceneling> AttackerToShoot(const engine::Ref<PlayerAgent>& hero);
bool IsOpponentNear(const engine::Ref<PlayerAgent>& hero, float distance);

}
