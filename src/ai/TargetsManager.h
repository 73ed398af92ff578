#pragma once
#include "engine/core/Ref.h"

namespace engine { class Sceneling; }

namespace App {

enum class AggressionType : int32_t {
    NotSpecified = 1, CrimeReported = 2, RangeAttack = 4, MeleeAttack = 8, VehicleCollision = 16, Threatening = 32, PartnerInCrime = 64, Theft = 128, AbilityAttack = 256
};

/// Whom a character is after.
class TargetsManager {
public:
    static void ClearStaticCache();
    /// Nobody is its target meanwhile.
    void IgnoreTargets(bool ignore);
    /// An amount of 0 counts as much as its kind usually does.
    void SetAggression(const engine::Ref<engine::Sceneling>& attacker, AggressionType type, float amount);
};

}
