/*
 * Looks up the victim's reactions by name once, at initialization, and files them in a table by
 * height, power and side. ResolveHit then measures where the aggressor stands relative to the
 * victim's facing, lets SideOf turn that angle into a side, and reads the table without another
 * search. Custom movements bypass the table and are searched by name at each call.
 */
#include "world/combat/melee/HitResolver.h"
#include "engine/core/Describe.h"
#include "engine/math/Math.h"

ENGINE_DESCRIBE(App::HitResolver) { ENGINE_FIELD(definitions); }

namespace App {

using engine::Ref;

void HitResolver::OnInitialize() {
    using enum FightHitHeight;
    using enum FightHitPower;
    using enum BasicHitSide;
    InitBasicHit("HitHighFrontStagger", High, Stagger, Front);
    InitBasicHit("HitHighBackStagger", High, Stagger, Back);
    for (const auto& [name, side] :
         {std::pair<std::string, BasicHitSide>{"Front", Front}, {"Back", Back}, {"Left", Left}, {"Right", Right}}) {
        InitBasicHit("HitHigh" + name + "Weak", High, Weak, side);
        InitBasicHit("HitMid" + name + "Weak", Mid, Weak, side);
        InitBasicHit("HitMid" + name + "Medium", Mid, Medium, side);
        InitBasicHit("HitMid" + name + "Stagger", Mid, Stagger, side);
    }
}

void HitResolver::InitBasicHit(std::string_view tid, FightHitHeight height, FightHitPower power, BasicHitSide side) {
    // An entry that no call fills keeps its initial null, as High with Medium does.
    basicHits[int(height)][int(power)][int(side)] = FindHitByTid(tid);
}

const FightMovementDefinition* HitResolver::FindHitByTid(std::string_view tid) const {
    return FightMovementDefinitions::Find(definitions->hitDefinitions, tid);
}

const FightMovementDefinition* HitResolver::ResolveCustomMovementDefinition(std::string_view tid) const {
    return FightMovementDefinitions::Find(definitions->customHitDefinitions, tid);
}

BasicHitSide HitResolver::SideOf(const FightHitDefinition& hit, float yaw) {
    // Wraps the sum into one turn: a yaw of -90 without offset becomes 270 and ends as Left. The
    // tests below are strict, so exactly 45 gives Right and exactly 315 gives Left.
    const float angle = engine::Repeat(yaw + hit.yAngleOffset, 360);
    // High staggers have only front and back entries, so the circle is halved here; a quarter
    // split would reach empty entries.
    if (hit.power == FightHitPower::Stagger && hit.height == FightHitHeight::High)
        return angle > 270 || angle < 90 ? BasicHitSide::Front : BasicHitSide::Back;
    if (angle < 45 || angle > 315) return BasicHitSide::Front;
    return angle < 135 ? BasicHitSide::Right : angle < 225 ? BasicHitSide::Back : BasicHitSide::Left;
}

const FightMovementDefinition* HitResolver::ResolveHit(const FightHitDefinition& hit,
                                                       const Ref<engine::Sceneling>& aggressor,
                                                       const Ref<engine::Sceneling>& victim) const {
    const float yaw =
        SignedAngle(victim->Forward().Flat(), (aggressor->Position() - victim->Position()).Flat(), engine::Vector3::Up);
    return basicHits[int(hit.height)][int(hit.power)][int(SideOf(hit, yaw))];
}

}
