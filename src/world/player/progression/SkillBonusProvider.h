#pragma once

namespace App {

enum class AttributeType : int32_t;

/// Applies the hero's attributes to an amount, such as a reward. Unchanged without a hero.
struct SkillBonusProvider {
    static int GetResultWithSkillBonus(int total, AttributeType attributeType, bool isPercentual);
    static int16_t GetResultWithSkillBonus(int16_t total, AttributeType attributeType, bool isPercentual);
};

}
