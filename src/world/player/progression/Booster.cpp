/*
 * Works out what a booster adds to the hero's attributes. The entries are fixed in the
 * constructor: either the booster's own, or the top level of certain skills plus the booster's
 * increase, less what the hero has learned. Progress in a skill therefore shows only in a booster
 * that is created anew. GetModifiers hands out pointers into the booster, which must outlive their
 * use. The helpers create boosters from save data, sum them up without an agent and word the
 * messages about them.
 */
#include "world/player/progression/Booster.h"
#include "engine/core/Log.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/BoosterSettings.h"
#include "foundation/settings/catalogues/SkillSettings.h"
#include "world/player/progression/Skill.h"

namespace App {

using engine::List;

Booster::Booster(std::shared_ptr<BoosterSaveData> data, const engine::Ref<BoosterSettingItem>& settings,
                 PlayerSaveEntity& playerSave)
    : Data(std::move(data)), Settings(settings) {
    const auto* own = Settings->GetBoosterAttributesData();
    const BoosterBehaviour behaviour = Settings->BoosterBehaviour();
    // Without attributes of its own a booster stays empty, whatever its behaviour, and
    // ExtendSkills can rely on the list being there.
    if (!own) return;
    if (behaviour == BoosterBehaviour::None || behaviour == BoosterBehaviour::IncreaseSelectedAttribute)
        m_Entries = *own;
    else
        ExtendSkills(playerSave);
}

// Each entry is the difference to what already counts for the hero. If a skill gives 40 at its top
// level, the booster adds 10 and the hero has learned 25, the entry becomes 40 + 10 - 25 = 25, and
// together with the learned 25 he reaches 50.
void Booster::ExtendSkills(PlayerSaveEntity& playerSave) {
    const bool isAll = Settings->BoosterBehaviour() ==
                       BoosterBehaviour::SetToMaxLevelAllSkillAttributesAndOnlySelectedAttributeDataIncrease;
    const List<AttributeData>& own = *Settings->GetBoosterAttributesData();
    List<const AttributeData*> learned;
    for (const std::string& id : Settings->ExtendeSkillIDs()) {
        const auto settings = SettingsManager::SkillSettings()->Find(id);
        // The number of levels serves as the number of the highest one. A skill that is unknown or
        // has no data there is skipped.
        const auto* top = settings ? settings->GetAttributesData(settings->Levels().Count()) : nullptr;
        if (!top) continue;
        if (const auto skill = SkillManagerHelper::CreateSkill(id, playerSave))
            skill->GetModifiers(learned); // nothing where the title does not teach it
        for (const AttributeData& entry : *top) {
            const AttributeData* increase =
                own.Find([&](const AttributeData& item) { return item.Attribute == entry.Attribute; });
            // An attribute that the booster does not name is lifted to the top level without an
            // increase if the behaviour covers all of them, and is otherwise left out.
            if (!increase) {
                if (isAll) m_Entries.Add(entry);
                continue;
            }
            if (increase->IsPercentual != entry.IsPercentual)
                engine::Log::Error("Property of Skill and Booster IsPercentual is different. Both must be the same.");
            // If the two kinds differ, the error is only logged and the entry takes the booster's
            // kind.
            m_Entries.Add({entry.Attribute, entry.Value + increase->Value, increase->IsPercentual});
        }
    }
    // What the hero has learned counts already.
    for (const AttributeData* entry : learned)
        if (AttributeData* extended =
                m_Entries.Find([&](const AttributeData& item) { return item.Attribute == entry->Attribute; }))
            extended->Value -= entry->Value;
}

void Booster::GetModifiers(List<const AttributeData*>& modifiers) const {
    for (const AttributeData& entry : m_Entries) modifiers.Add(&entry);
}

std::shared_ptr<Booster> BoosterManagerHelper::Create(const std::shared_ptr<BoosterSaveData>& data,
                                                      PlayerSaveEntity& playerSave) {
    const auto settings = data->BoosterSettingItem();
    return settings ? std::make_shared<Booster>(data, settings, playerSave) : nullptr;
}

float BoosterManagerHelper::FindAttributeValue(const IGameConfig& gameConfig, PlayerSaveEntity& playerSave,
                                               AttributeType type) {
    float sum = 0;
    // Goes through the boosters of the game config, so one that is saved but not listed there does
    // not count.
    for (const BoostersPresetData& preset : gameConfig.Boosters().boosters) {
        const auto data = playerSave.BoostersSaveEntityManager.Entity().BoostersSaveData().Find(preset.boosterID);
        const auto booster = data ? Create(data, playerSave) : nullptr;
        if (!booster) continue;
        // These pointers lead into the booster, which lives only until the end of this round, so
        // the sum is taken before that.
        List<const AttributeData*> entries;
        booster->GetModifiers(entries);
        sum += SumOf(entries, type);
    }
    return sum;
}

static std::string Text(int id, const std::shared_ptr<BoosterSaveData>& data, engine::Color color) {
    const auto settings = data->BoosterSettingItem();
    // A booster that the catalogue lacks still gets its message, with an empty name in it.
    const std::string name = settings ? LocalizationManager::GetLocalizedText(settings->NameID()) : std::string();
    return LocalizationManager::Instance().GetColoredText(
        engine::Format(LocalizationManager::GetLocalizedText(id), name), color);
}

std::string BoosterTextProvider::GetActivatedText(const std::shared_ptr<BoosterSaveData>& data) {
    return Text(4119, data, {0, 1, 0});
}
std::string BoosterTextProvider::GetDeactivedText(const std::shared_ptr<BoosterSaveData>& data) {
    return Text(4121, data, engine::Color{1, 0, 0, 1});
}

}
