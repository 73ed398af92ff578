/*
 * Holds the hero's learned skills and keeps three things in step: the list, the levels in the save
 * and the registration with the attributes. Initialisation fills the list from the presets, then
 * teaches the skills behind abilities that are still selected, and at last puts abilities into
 * empty slots; the later steps read the list that the first one filled. Upgrade and reset take a
 * skill out of the attributes before its level changes and register it again afterwards.
 */
#include "world/player/progression/SkillsManager.h"
#include "engine/core/Log.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/settings/catalogues/SkillSettings.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/progression/AttributesManager.h"
#include "world/player/progression/ExperienceManager.h"

namespace App {

using engine::List, engine::Ref;

void SkillsManager::OnInitialize() {
    for (const SkillPresetData& preset : owner->GameplayDirector()->GameConfig()->Skills().skills) {
        const auto save = GetSkillSave(preset.skillID);
        if (!save) {
            engine::Log::Error("Missing skillSave for ID {0}", preset.skillID);
        } else if (const auto skill = SkillManagerHelper::CreateSkill(save)) {
            m_Skills.Add(skill);
            // The attributes get a plain pointer, so a skill must be unregistered before m_Skills
            // lets go of it.
            owner->Attributes()->Register(skill.get());
        }
    }
    LearnFormerAbilities();
    AutoEquipAbilities();
}

void SkillsManager::LearnFormerAbilities() {
    for (const std::string& ability : owner->Saves()->SelectedAbilities.Array) {
        if (ability.empty()) continue;
        for (const SkillPresetData& preset : owner->GameplayDirector()->GameConfig()->Skills().skills) {
            const auto settings = SettingsManager::SkillSettings()->Find(preset.skillID);
            // The GetSkill test keeps this from raising a skill again at every start. No points
            // are taken, as UpgradeSkill does not charge.
            if (settings && settings->IsAbility() && settings->AbilityID() == ability && !GetSkill(preset.skillID))
                UpgradeSkill(GetSkillSave(preset.skillID));
        }
    }
}

void SkillsManager::AutoEquipAbilities() {
    StringSaveArrayProperty& selected = owner->Saves()->SelectedAbilities;
    List<std::string> waiting;
    for (const auto& skill : m_Skills) {
        if (!skill->Data->IsAlwaysLearned() || !skill->Settings->IsAbility()) continue;
        const auto ability = SettingsManager::AbilitySettings()->Find(skill->Settings->AbilityID());
        // Passive abilities, the one named here and those already in a slot do not wait for a
        // place.
        if (ability && !ability->IsPassive() && ability->ID() != "Ability.Tentacles.Escape" &&
            !selected.Array.Contains(ability->ID()))
            waiting.AddUnique(ability->ID());
    }
    int equipped = 0;
    // Slots "", A, "" with B and C waiting become B, A, C. Taken slots are never overwritten, and
    // what finds no room stays unequipped.
    for (int slot = 0; slot < selected.Array.Count() && equipped < waiting.Count(); ++slot)
        if (selected.Array[slot].empty()) selected.SetItemAtIndex(waiting[equipped++], slot);
    if (!equipped) return;
    selected.Save();
    if (const auto abilities = owner->GetAgentComponent<AbilityManager>()) // initialised before, with empty slots
        abilities->RestoreAbility(List<std::string>(selected.Array));
}

std::shared_ptr<Skill> SkillsManager::GetSkill(std::string_view skillID) const {
    const auto* found = m_Skills.Find([&](const auto& skill) { return skill->Settings->ID() == skillID; });
    return found ? *found : nullptr;
}

Ref<SkillSaveEntity> SkillsManager::GetSkillSave(const std::string& skillID) const {
    return owner->Saves()->SkillSaveEntitiesManager.GetOrCreateSaveEntity(skillID);
}

// Level 0 is not learned and the number of levels is the highest one: with 3 levels in the
// settings, a skill at 2 can still rise, at 3 no more.
bool SkillsManager::CanUpgrade(const std::string& skillID) const {
    const auto save = GetSkillSave(skillID);
    const auto settings = SettingsManager::SkillSettings()->Find(skillID);
    return owner->Saves()->SkillPoints.Value() >= SKILL_UPGRADE_COST && save && settings &&
           save->Level() < settings->Levels().Count();
}

// CanUpgrade has made sure of the points, so the subtraction cannot go below zero. They are taken
// here and not in UpgradeSkill, which LearnFormerAbilities uses for free.
std::shared_ptr<Skill> SkillsManager::TryUpgrade(const std::string& skillID) {
    if (!CanUpgrade(skillID)) return nullptr;
    const auto skill = UpgradeSkill(GetSkillSave(skillID));
    IntSaveProperty& points = owner->Saves()->SkillPoints;
    points.SetValue(points.Value() - SKILL_UPGRADE_COST);
    points.Save();
    return skill;
}

std::shared_ptr<Skill> SkillsManager::UpgradeSkill(const Ref<SkillSaveEntity>& save) {
    auto skill = GetSkill(save->ID());
    if (skill) owner->Attributes()->Unregister(skill.get()); // as long as it hands out the entries of the old level
    save->UpgradeLevel();
    // A new skill can only be created after UpgradeLevel, because CreateSkill returns nothing
    // below level 1. It also needs settings for the ID, which both callers in this class check
    // beforehand.
    if (!skill) skill = m_Skills.Add(SkillManagerHelper::CreateSkill(save));
    save->Save();
    owner->Attributes()->Register(skill.get());
    return skill;
}

void SkillsManager::ResetSkills() {
    // Backwards, so that RemoveAt does not shift the skills still to come.
    for (int i = m_Skills.Count(); i-- > 0;) {
        const auto skill = m_Skills[i];
        owner->Attributes()->Unregister(skill.get());
        skill->Data->ResetLevel();
        // These stay in the list and are registered again, now with the entries of the level they
        // were reset to.
        if (skill->Data->IsAlwaysLearned())
            owner->Attributes()->Register(skill.get());
        else
            m_Skills.RemoveAt(i);
    }
    // Comes after the loop, when m_Skills holds only what the hero keeps.
    if (owner->AbilityManager()) owner->AbilityManager()->ClearUnlearnedAbilities(m_Skills);

    PlayerSaveEntity& save = *owner->Saves();
    save.SkillResetHistory.SetValue(save.SkillResetHistory.Value() + 1);
    save.SkillResetHistory.Save();
    const int levelsGained = owner->ExperienceManager()->Level() - 1;
    // Set anew and not added to, so points he had not spent are not counted twice. At level 5 with
    // 2 points per level and 3 from boosters he gets 3 + 2 * 4 = 11. SkillPointsFromBooster itself
    // stays as it is for the next reset.
    save.SkillPoints.SetValue(save.SkillPointsFromBooster.Value() +
                              SettingsManager::GameSettings()->PlayerExpSettings.SkillPointsPerLevel * levelsGained);
    save.SkillPoints.Save();
    save.SelectedAbilities.Save();
    save.SkillSaveEntitiesManager.Save();
}

// Passive abilities are included, and a skill whose ability has no settings is left out.
void SkillsManager::GetLearnedAbilities(List<Ref<AbilitySettingsItem>>& abilities) const {
    for (const auto& skill : m_Skills)
        if (skill->Settings->IsAbility())
            if (const auto ability = SettingsManager::AbilitySettings()->Find(skill->Settings->AbilityID()))
                abilities.Add(ability);
}

}
