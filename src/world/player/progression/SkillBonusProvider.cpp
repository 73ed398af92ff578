/*
 * Changes an amount by one of the player's attributes, read from the cached attributes manager.
 */
#include "world/player/progression/SkillBonusProvider.h"
#include "foundation/settings/GameConfigProvider.h"
#include "foundation/util/time/MathHelper.h"
#include "world/player/progression/AttributesManager.h"

namespace App {

int SkillBonusProvider::GetResultWithSkillBonus(int total, AttributeType attributeType, bool isPercentual) {
    const auto attributes = GameDataCache::Instance().PlayerAttributesManager();
    if (!attributes) return total;
    const float coefficient = attributes->GetValue(attributeType, isPercentual);
    // As a percentage, 15 with 0.25 gains 3.75, cut to 3, and becomes 18. Otherwise the
    // coefficient itself is added, so 2.9 adds 2.
    return MathHelper::Truncate(double(total) + std::trunc(isPercentual ? float(total) * coefficient : coefficient));
}

int16_t SkillBonusProvider::GetResultWithSkillBonus(int16_t total, AttributeType attributeType, bool isPercentual) {
    using Limits = std::numeric_limits<int16_t>;
    // Calculated as int first: 32000 with 0.5 becomes 48000 and is held at 32767.
    return int16_t(std::clamp<int>(GetResultWithSkillBonus(int(total), attributeType, isPercentual), Limits::min(),
                                   Limits::max()));
}

}
