/*
 * Waits frame by frame until the hero has spawned, then grants everything in one go and stays
 * disabled. Abilities go through the regular upgrade with lent skill points, while exoskeletons
 * are added straight to the owned items. What he already has is skipped.
 */
#include "agents/PlayerAgent.h"
#include "app/gameplay/GameplayDirector.h"
#include "app/gameplay/GameplayObject.h"
#include "engine/core/Describe.h"
#include "player/progression/SkillsManager.h"
#include "save/PlayerSaveEntity.h"
#include "save/player/OwnedItemsManager.h"
#include "settings/SettingsManager.h"
#include "settings/catalogues/ExoskeletonSettings.h"
#include "settings/catalogues/SkillSettings.h"

namespace App {

/// For the proving ground: teaches the hero the first level of every power and gives him all exoskeletons.
class GrantAllAbilities final : public engine::Component {
    ENGINE_TYPE(GrantAllAbilities)
private:
    void OnFrame(float) override {
        const auto director = FindInParents<GameplayDirector>();
        const auto hero = director->Player();
        if (!hero || !hero->IsSpawned()) return;
        // Comes before the grants, so that later frames do not repeat them.
        SetEnabled(false);

        IntSaveProperty& points = hero->Saves()->SkillPoints;
        const int earned = points.Value();
        for (const SkillSettingsItem& skill : SettingsManager::SkillSettings()->Items()) {
            if (!skill.IsAbility() || hero->SkillsManager()->GetSkill(skill.ID())) continue;
            // Set afresh from `earned` each time, so the lent points do not pile up: with 3
            // earned, each try starts from 3 plus the cost.
            points.SetValue(earned + SkillsManager::SKILL_UPGRADE_COST);
            hero->SkillsManager()->TryUpgrade(skill.ID());
        }
        // Also takes back points that a refused upgrade left unspent.
        points.SetValue(earned);

        ExoskeletonItemsManager& owned = director->GetManager<OwnedItemsManager>()->ExoskeletonItemsManager;
        for (const ExoskeletonSettingsItem& item : SettingsManager::ExoskeletonSettings()->Items())
            if (!owned.ContainsID(item.ID())) owned.AddID(item.ID());
    }
};

}

ENGINE_DESCRIBE(App::GrantAllAbilities) {}
