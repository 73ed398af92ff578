/*
 * Maps an ability, together with a flag for human or not, to a challenge type by taking the first
 * row of a class-name table that the ability's type matches.
 */
#include "foundation/records/ChallengeTypeExt.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "world/abilities/Ability.h"

namespace App {

ChallengeType ChallengeTypeExt::ToAbilityChallengeType(const engine::Ref<Ability>& ability, bool isHuman) {
    using enum ChallengeType;
    // APP_ROW(Dragon) gives the name App::AbilityDragon, KillPeopleWithDragonAbility for a human
    // and DestroyThingsWithDragonAbility otherwise.
    struct Row {
        const char* className; ///< by name, so that this table includes none of the abilities
        ChallengeType human, other;
    };
    // An earthquake is a ground hit too, so it stands first.
    static constexpr Row rows[] = {
#define APP_ROW(Name) {"App::Ability" #Name, KillPeopleWith##Name##Ability, DestroyThingsWith##Name##Ability}
        APP_ROW(AcidSphere),
        APP_ROW(Dragon),
        APP_ROW(Earthquake),
        APP_ROW(Golem),
        APP_ROW(GreatLeap),
        APP_ROW(GroundBurst),
        APP_ROW(GroundHit),
        APP_ROW(HellGate),
        APP_ROW(LargeMeteor),
        APP_ROW(SkullDash),
        APP_ROW(StoneFall),
        APP_ROW(ThrowingAxe),
        APP_ROW(Voodoo),
        APP_ROW(WaterBending),
        APP_ROW(WaterSnake),
        APP_ROW(WormHole),
#undef APP_ROW
        {"App::AbilityPortal", TeleportAnythingWithRiftAbility, TeleportAnythingWithRiftAbility},
        {"App::AbilityShark", KillPeopleWithSharkAbility, KillPeopleWithSharkAbility},
        {"App::AbilityToxicFart", MakePeopleVomitFromToxicFart, MakePeopleVomitFromToxicFart},
    };
    if (!ability) return UndefinedChallenge;
    // IsA also accepts derived types, so a more special ability must stand above its base. A name
    // that Find does not know just skips its row.
    for (const Row& row : rows)
        if (const engine::Type* type = engine::Type::Find(row.className); type && ability->DescribedType().IsA(*type))
            return isHuman ? row.human : row.other;
    return UndefinedChallenge;
}

}
