/*
 * Listens for the player's skill upgrades and counts only the one whose ID matches, but finishes
 * on activation if that skill has no level left.
 */
#pragma once
#include "activities/quests/objectives/MessageGameplayObjective.h"

namespace App {

/// Asks the player to upgrade one skill.
class ObjectiveUpgradeSkill final : public MessageGameplayObjective {
    ENGINE_TYPE(ObjectiveUpgradeSkill)
public:
    const std::string& SkillID() const { return m_SkillID; }

private:
    engine::Name Message() const override;
    bool Counts(const engine::Payload& sender, const engine::Payload& data) const override;
    void OnActivated() override;

    std::string m_SkillID;
};

}
