#pragma once

namespace App {

enum class AttributeType : int32_t;

/// What the hero's attributes make of an amount, such as a reward. Unchanged where there is no hero.
struct SkillBonusProvider {
    static int GetResultWithSkillBonus(int total, AttributeType attributeType, bool isPercentual);
    static int16_t GetResultWithSkillBonus(int16_t total, AttributeType attributeType, bool isPercentual);
};

}
