/*
 * Waits until the player has spawned, then gives him the abilities and exoskeletons he lacks. The
 * component disables itself before granting, so the work is done once rather than every frame.
 * Both loops look at what he already has, so a further run does not upgrade or add those again.
 */
#include "activities/shop/OwnedItemsManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "foundation/settings/catalogues/SkillSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/progression/SkillsManager.h"

namespace App {

/// For the proving ground: teaches the hero the first level of every power and gives him all exoskeletons.
class GrantAllAbilities final : public engine::Component {
    ENGINE_TYPE(GrantAllAbilities)
private:
    void OnFrame(float) override {
        const auto director = FindInParents<GameplayDirector>();
        const auto hero = director->Player();
        // Returning here leaves the component enabled, so the next frame tries again.
        if (!hero || !hero->IsSpawned()) return;
        SetEnabled(false);

        const auto& skills = hero->SkillsManager();
        // Skills that are not abilities are passed over, and an ability already held keeps its
        // level.
        for (const SkillSettingsItem& skill : SettingsManager::SkillSettings()->Items())
            if (skill.IsAbility() && !skills->GetSkill(skill.ID()))
                skills->UpgradeSkill(skills->GetSkillSave(skill.ID()));

        ExoskeletonItemsManager& owned = director->GetManager<OwnedItemsManager>()->ExoskeletonItemsManager;
        for (const ExoskeletonSettingsItem& item : SettingsManager::ExoskeletonSettings()->Items())
            if (!owned.ContainsID(item.ID())) owned.AddID(item.ID());
    }
};

}

ENGINE_DESCRIBE(App::GrantAllAbilities) {}
