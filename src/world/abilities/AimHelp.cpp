/*
 * Works out whom or which place the hero means when the view alone does not tell. FindMeant
 * considers opponents along the view, then an attacker close by, then a bystander, using
 * FindNearAim and FindAttacker. FindGroundUnder and KeepAway deal with places: KeepAway moves a
 * point farther from the hero and uses FindGroundUnder to put it on the ground. No state is kept
 * between calls.
 */
#include "world/abilities/AimHelp.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Sidestepper.h"
#include "world/characters/TargetingManager.h"
#include "world/characters/damage/Health.h"
#include "world/combat/Opponents.h"
#include "world/hits/Hits.h"
#include "world/weapons/VirtualTarget.h"

namespace App {

using engine::Ref, engine::Vector3;

bool IsAimAtFigure(const PlayerAgent& hero) {
    const auto& aimed = hero.GameplayDirector()->VirtualTarget()->Hit().collider;
    return aimed && aimed->FindInParents<Sidestepper>();
}

// The result keeps the nearest-first order of NearestByTags, on which FindMeant relies when it
// takes the first match.
engine::List<Ref<engine::Sceneling>> FindNearAim(const Ref<PlayerAgent>& hero, float range) {
    constexpr float Width = 1.5f, Spread = 0.15f; // metres, and for each metre of distance
    constexpr Vector3 Chest{0, 1.2f, 0};
    const engine::Ray view = hero->GameplayDirector()->VirtualTarget()->Aim();
    const Vector3 ahead = view.direction.Flat().Unit(), start = hero->Position() + Chest;
    engine::List<Ref<engine::Sceneling>> found;
    const bool isAtFigure = IsAimAtFigure(*hero);
    for (const auto& one : TargetingManager::NearestByTags({Tags::Enemy, Tags::Boss, Tags::Animal}, hero->Position())) {
        if (isAtFigure && !IsOpponentOf(one, hero)) continue; // nobody is meant who only stands behind him
        const Vector3 place = PositionOf(one);
        const float distance = Dot((place - hero->Position()).Flat(), ahead);
        if (distance <= 0 || Distance(place, hero->Position()) > range) continue;
        // Taking away the part along the view leaves the sideways offset, with height ignored.
        // Somebody 2 m aside passes at a distance of 10 m, where 1.5 + 0.15 * 10 = 3 m are
        // allowed, but not at 2 m, where the limit is 1.8 m.
        const Vector3 seen = (place - view.origin).Flat();
        if ((seen - ahead * Dot(seen, ahead)).Length() > Width + Spread * distance) continue;
        const auto health = HealthOf(one);
        if (!health || health->Dead() ||
            engine::Physics::CastLine(start, place + Chest, {.layers = LayerMasks::Obstacles, .hitsTriggers = false}))
            continue;
        found.Add(one);
    }
    return found;
}

Ref<engine::Sceneling> FindAttacker(const Ref<PlayerAgent>& hero) {
    constexpr float Reach = 8; // metres
    constexpr Vector3 Chest{0, 1.2f, 0};
    for (const auto& one : TargetingManager::NearestByTags({Tags::Enemy}, hero->Position())) {
        // The list is sorted by distance, so all who follow are out of reach too. The direction of
        // the view plays no part here.
        if (Distance(one->Position(), hero->Position()) > Reach) break;
        const auto person = one->FindComponent<HumanAgent>();
        const auto health = HealthOf(one);
        if (person && !person->GetVehicle() && health && !health->Dead() && IsOpponentOf(one, hero) &&
            !engine::Physics::CastLine(hero->Position() + Chest, one->Position() + Chest,
                                       {.layers = LayerMasks::Obstacles, .hitsTriggers = false}))
            return one;
    }
    return {};
}

std::optional<Vector3> FindGroundUnder(Vector3 place) {
    constexpr float Chest = 1.2f, Drop = 12; // metres
    constexpr float Level = 0.5f;            // upward part of its normal
    // The ray starts 1.2 m above the place, so it finds ground down to 10.8 m below it. An upward
    // part above 0.5 means a slope of less than 60 degrees; a steeper first hit gives no result,
    // even with level ground beneath.
    const auto ground = engine::Physics::CastRay(place + Vector3::Up * Chest, Vector3::Down, Drop,
                                                 {.layers = LayerMasks::Of({Layers::Ground, Layers::Climbable})});
    return ground && ground.normal.y > Level ? std::optional(ground.point) : std::nullopt;
}

Vector3 KeepAway(const engine::Sceneling& hero, Vector3 view, Vector3 point, float distance) {
    constexpr float BeforeWall = 1, Chest = 1.2f, Aside = 50; // metres, degrees
    const Vector3 from = hero.Position(), way = (point - from).Flat();
    if (way.Length() >= distance) return point;
    // A point at the hero's own spot has no direction, and one far to the side of the view is not
    // what he looks at; both fall back to the view.
    const bool isSeen = way != Vector3::Zero && Angle(way, view.Flat()) < Aside;
    const Vector3 ahead = isSeen ? way.Unit() : view.Flat().Unit();
    float farthest = way.Length();
    for (const float turn : {0, 35, -35, 70, -70, 110, -110}) { // who stands before a house has room beside him
        const Vector3 direction = engine::Quaternion::Euler(0, turn, 0) * ahead;
        const auto wall = engine::Physics::CastRay(from + Vector3::Up * Chest, direction, distance + BeforeWall,
                                                   {.layers = LayerMasks::Obstacles});
        // With a distance of 6 and a wall at 4, the reach is 3. A turn must gain more than a metre
        // over the best so far, so the first fully open direction wins, and smaller turns go
        // first. If none qualifies, the point stays unchanged.
        const float reach = wall ? wall.distance - BeforeWall : distance;
        if (reach <= farthest + BeforeWall) continue;
        const auto ground = FindGroundUnder(from + direction * reach);
        if (!ground) continue;
        point = *ground;
        farthest = reach;
    }
    return point;
}

/// The view often passes over the heads of those whom the hero means, to the ground far behind them.
Ref<engine::Sceneling> FindMeant(const Ref<PlayerAgent>& hero, bool isAimInReach, float range) {
    constexpr float Beside = 4, Beyond = 3, Closest = 5, Close = 18; // metres
    const engine::RayHit& aim = hero->GameplayDirector()->VirtualTarget()->Hit();
    if (isAimInReach && Identify(aim.collider)) return {};
    // An aim point 10 m away limits the search to 13 m, so people far behind it are not
    // considered.
    if (isAimInReach) range = std::min(range, Distance(aim.point, hero->Position()) + Beyond);
    const auto people = FindNearAim(hero, range);
    Ref<engine::Sceneling> nearest;
    for (const auto& one : people) {
        if (!IsOpponentOf(one, hero)) continue;
        // An opponent this close to the aim point means the aim is good as it stands, so nobody is
        // proposed, even if a nearer one was found.
        if (isAimInReach && Distance(PositionOf(one), aim.point) < Beside) return {};
        if (!nearest) nearest = one;
    }
    const auto isAtAim = [&](const auto& one) { return Distance(PositionOf(one), aim.point) < Beside; };
    // Who is attacked wants to meet the attacker, unless he aims at somebody else.
    if (!nearest && !(isAimInReach && people.Find(isAtAim))) nearest = FindAttacker(hero);
    // A bystander is considered only when the aim is out of reach and no opponent is near.
    if (nearest || isAimInReach || IsOpponentNear(hero, range)) return nearest;
    // Who aims at no place in particular wants to see somebody meet it, but not beside himself.
    const auto* bystander = people.Find([&](const auto& one) {
        const float distance = Distance(PositionOf(one), hero->Position());
        return distance > Closest && distance < Close;
    });
    return bystander ? *bystander : nullptr;
}

}
