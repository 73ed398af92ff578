/*
 * Declares the lookups from a deed to its challenge, with the enums and classes they need only
 * announced.
 */
#pragma once
#include "engine/core/Ref.h"

namespace App {

// An enum can be announced without its values only because its underlying type is fixed; the full
// definition must name the same type.
enum class ChallengeType : int32_t;
enum class GunType : int32_t;
class Ability;
class VehicleSettingsItem;

/// Which deed it is. `UndefinedChallenge` where nobody counts it.
struct ChallengeTypeExt {
    static ChallengeType ToPeopleChallengeType(GunType gunType, bool isHuman);
    static ChallengeType ToGrenadeChallengeType(GunType gunType);
    static ChallengeType ToBuyChallengeType(GunType gunType);
    static ChallengeType ToBuyChallengeType(const VehicleSettingsItem& vehicle);
    static ChallengeType ToAbilityChallengeType(const engine::Ref<Ability>& ability, bool isHuman);
};

}
