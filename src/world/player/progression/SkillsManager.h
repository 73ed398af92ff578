#pragma once
#include "world/characters/AgentComponent.h"
#include "world/player/progression/Skill.h"

namespace App {

class AbilitySettingsItem;

/// The skills that the hero has learned, and what the player does with his skill points.
class SkillsManager final : public SimpleAgentComponent<PlayerAgent> {
public:
    static constexpr int SKILL_UPGRADE_COST = 1; ///< in skill points

    const engine::List<std::shared_ptr<Skill>>& Skills() const { return m_Skills; }
    /// Nothing while it is not learned.
    std::shared_ptr<Skill> GetSkill(std::string_view skillID) const;
    engine::Ref<SkillSaveEntity> GetSkillSave(const std::string& skillID) const;
    bool CanUpgrade(const std::string& skillID) const;
    /// The skill at its new level; nothing when it cannot be upgraded.
    std::shared_ptr<Skill> TryUpgrade(const std::string& skillID);
    /// Whatever it costs.
    std::shared_ptr<Skill> UpgradeSkill(const engine::Ref<SkillSaveEntity>& save);
    /// Back to what the title gives; all skill points come back.
    void ResetSkills();
    /// Adds to the list.
    void GetLearnedAbilities(engine::List<engine::Ref<AbilitySettingsItem>>& abilities) const;

private:
    void OnInitialize() override;
    /// Who had a power keeps it, also when the game no longer gives it to everybody.
    void LearnFormerAbilities();
    /// The hero's initial powers take the free slots.
    void AutoEquipAbilities();

    engine::List<std::shared_ptr<Skill>> m_Skills;
};

}
