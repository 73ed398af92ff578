/*
 * Tests whether a straight flight path passes close to the player, by splitting the way to him
 * into a part along the path and a part beside it.
 */
#include "world/projectiles/DangerWarning.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"

namespace App {

void WarnOfDanger(const engine::Ref<engine::Sceneling>&) {}

bool IsHeadingForHero(const GameplayDirector& director, engine::Vector3 from, engine::Vector3 direction) {
    constexpr float Farthest = 90, Beside = 7; // metres
    const auto hero = director.Player();
    if (!hero) return false;
    const engine::Vector3 way = hero->Position() - from;
    const float ahead = Dot(way, direction.Unit());
    // With him at (3, 0, 40) from the start and direction (0, 0, 2), ahead is 40 and 3 metres
    // remain beside the path: true. When he is behind the start, ahead is negative: false.
    return ahead > 0 && ahead < Farthest && (way - direction.Unit() * ahead).Length() < Beside;
}

}
