/*
 * Raises a casino win by the player's bonus for gambling rewards. With an attributes manager in
 * place the shared bonus provider gives the result; otherwise the skills are recreated from the
 * save and their modifiers evaluated here.
 */
#include "activities/casino/GamblingBonus.h"

#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/GameConfigProvider.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/util/time/MathHelper.h"
#include "world/player/progression/AttributesManager.h"
#include "world/player/progression/Skill.h"
#include "world/player/progression/SkillBonusProvider.h"

namespace App {

int WithGamblingBonus(int winnings) {
    constexpr AttributeType Type = AttributeType::GamblingWinReward;
    if (GameDataCache::Instance().PlayerAttributesManager())
        return SkillBonusProvider::GetResultWithSkillBonus(winnings, Type, true);

    const auto director = ServiceLocator::Get<GameplayDirector>();
    std::vector<std::shared_ptr<Skill>> skills; // they own the entries
    Attribute bonus{Type};
    for (const SkillPresetData& preset : director->GameConfig()->Skills().skills)
        if (const auto skill = SkillManagerHelper::CreateSkill(preset.skillID, director->Saves()->playerSave))
            skills.emplace_back(skill)->GetModifiers(bonus.data);
    // GetModifiers can add entries for other attributes too, which must not count towards this
    // total.
    bonus.data.RemoveAll([](const AttributeData* entry) { return entry->Attribute != Type; });
    bonus.Recalculate();
    // ValuePercentual works as a fraction, and the bonus loses its decimals before it is added: 15
    // with 0.1 gives 15 + 1 = 16.
    return MathHelper::Truncate(double(winnings) + std::trunc(float(winnings) * bonus.ValuePercentual));
}

}
