/*
 * Checks a target against rules grouped by skill level. People are matched by enemy type and
 * vehicles by category, and one rule within the skill's reach is enough to allow the grab.
 */
#include "world/vehicles/VehicleInteractManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/VehicleInteractSettings.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/progression/Skill.h"
#include "world/player/progression/SkillsManager.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

VehicleInteractManager::VehicleInteractManager(const VehicleInteractSettings* settings,
                                               const engine::Ref<PlayerAgent>& player, std::string skillID)
    : m_VehicleInteractSettings(settings), m_SkillID(std::move(skillID)) {
    // With an empty id the player is not touched. A skill that is not found leaves the level at 0.
    if (const auto skill = m_SkillID.empty() ? nullptr : player->SkillsManager()->GetSkill(m_SkillID))
        m_SkillLevel = skill->Level();
    // Takes the last entry as the highest, so the rules must be sorted by rising level.
    if (settings && !settings->LevelSettings().IsEmpty()) m_TopLevel = settings->LevelSettings().Last().Level();
}

bool VehicleInteractManager::CanInteract(const engine::Ref<engine::Sceneling>& target) const {
    if (m_SkillID.empty() || !m_VehicleInteractSettings) return true;
    // Levels add up: at skill level 2 the entries for 1 and 2 are both tried, so a higher entry
    // need not repeat a lower one.
    const auto anyReachedLevel = [&](auto allows) {
        return std::ranges::any_of(m_VehicleInteractSettings->LevelSettings(),
                                   [&](const auto& level) { return level.Level() <= m_SkillLevel && allows(level); });
    };
    if (const auto enemy = target->FindComponent<EnemyAgent>())
        return anyReachedLevel([&](const auto& level) {
            return level.IsAllowedAll() || level.EnemyTypes().Contains(enemy->Settings()->Type());
        });
    const auto vehicle = target->FindComponent<VehicleComponents>();
    const auto settings = vehicle ? vehicle->Settings() : nullptr;
    // A target that is neither an enemy nor a vehicle with settings is allowed.
    return !settings || anyReachedLevel([&](const auto& level) { return Allows(level, *settings); });
}

bool VehicleInteractManager::Allows(const VehicleInteractLevelSettings& level,
                                    const VehicleSettingsItem& vehicle) const {
    const auto hasCategory = [&](const VehicleTypeInteractSettings& rule) {
        return rule.VehicleCategory() == vehicle.Category();
    };
    // For vehicles the allow-all flag counts only on the top entry; on a lower one the list below
    // still decides. Exclusions go by category alone.
    if (level.Level() == m_TopLevel && level.IsAllowedAll())
        return std::ranges::none_of(level.ExcludeVehicles(), hasCategory);
    return std::ranges::any_of(level.Vehicles(), [&](const VehicleTypeInteractSettings& rule) {
        // An empty list of subcategories admits the whole category.
        return hasCategory(rule) &&
               (rule.VehicleSubCategories().IsEmpty() || rule.VehicleSubCategories().Contains(vehicle.SubCategory()));
    });
}

}
