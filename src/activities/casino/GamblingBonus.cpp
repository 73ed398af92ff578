#include "activities/casino/GamblingBonus.h"

#include "app/gameplay/GameplayDirector.h"
#include "app/messaging/ServiceLocator.h"
#include "player/progression/AttributesManager.h"
#include "player/progression/Skill.h"
#include "player/progression/SkillBonusProvider.h"
#include "save/SaveEntities.h"
#include "settings/GameConfigProvider.h"
#include "settings/IGameConfig.h"
#include "util/time/MathHelper.h"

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
    bonus.data.RemoveAll([](const AttributeData* entry) { return entry->Attribute != Type; });
    bonus.Recalculate();
    return MathHelper::Truncate(double(winnings) + std::trunc(float(winnings) * bonus.ValuePercentual));
}

}
