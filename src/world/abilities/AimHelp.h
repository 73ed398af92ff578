#pragma once
#include "engine/core/List.h"
#include "engine/scene/Sceneling.h"
#include <optional>

namespace App {

class PlayerAgent;

/// Whether the crosshair is on somebody whom nothing can hurt, such as a quest giver.
bool IsAimAtFigure(const PlayerAgent& hero);
/// The living people, bosses and animals whom the hero sees close to the line of his crosshair, nearest first.
engine::List<engine::Ref<engine::Sceneling>> FindNearAim(const engine::Ref<PlayerAgent>& hero, float range);
/// The nearest person on foot who attacks him at close quarters, from any side: a thumb or a stick cannot aim there.
engine::Ref<engine::Sceneling> FindAttacker(const engine::Ref<PlayerAgent>& hero);
/// What a power that rises or falls there meets: the street, or the roof of a house and not what lies under it.
std::optional<engine::Vector3> FindGroundUnder(engine::Vector3 place);
/// The point, or if it is closer to the hero than that distance, the ground so far ahead in view: what rises beside or
/// behind him would hide him or go unseen. Walls stop it.
engine::Vector3 KeepAway(const engine::Sceneling& hero, engine::Vector3 view, engine::Vector3 point, float distance);
/// Whom a power that works on a place is meant for, if not for the place under the crosshair.
engine::Ref<engine::Sceneling> FindMeant(const engine::Ref<PlayerAgent>& hero, bool isAimInReach, float range);

}
