#pragma once
#include "engine/navigation/NavAgent.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "weapons/Armoury.h"
#include "world/ai/BossManager.h"
#include "world/ai/machines/bosses/BossAIController.h"
#include "world/ai/machines/bosses/BossSpawning.h"
#include "world/ai/machines/bosses/attacks/BossSpecialAttacksManager.h"

/// The altars and the boss spawn point of the proving ground.
class BossArena : public Armoury {
protected:
    BossArena() { SpendSkillPoints(); }
    /// Or the game stops and asks whether he wants to.
    void SpendSkillPoints() const { hero->Saves()->SkillPoints.SetValue(0); }

    engine::Ref<App::BossManager> Manager() const { return director->GetManager<App::BossManager>(); }
    App::BossAIController& AI() const { return *boss->FindComponent<App::BossAIController>(); }

    static engine::Ref<App::SpawnBossTriggerZone> Altar(const std::string& id) {
        engine::List<engine::Ref<App::SpawnBossTriggerZone>> zones;
        engine::Scenes::FindAll(zones);
        const auto* found = zones.Find([&](const auto& zone) { return zone->BossID == id; });
        return found ? *found : nullptr;
    }

    void UseAltar(const std::string& id) {
        hero->SetPosition(Altar(id)->Position() + engine::Vector3{0, 0.05f, -2.4f}); // from within the ring
        support::StepSeconds(1.2f);
        support::Screenshot(id + "-altar");
        support::Press(engine::KeyCode::E);
    }

    /// Through its altar. Afterwards the boss has finished its roar, `distance` metres north of the hero.
    void Summon(const std::string& id, float distance) {
        UseAltar(id);
        ASSERT_TRUE(support::StepUntil([&] { return bool(boss = Manager()->boss); }, 120));
        support::StepSeconds(1.5f);
        support::Screenshot(id + "-preview");
        hero->SetPosition(Origin + engine::Vector3{0, 0.05f, -10});
        boss->NavMeshAgent()->Warp(Origin + engine::Vector3{0, 0, distance - 10});
        ASSERT_TRUE(support::StepUntil([&] { return !AI().Blackboard()->IsRoaring; }, 3));
    }

    App::ISpecialAttackType* Special(const std::string& name) const {
        return *boss->SpecialAttacks.Find([&](const auto* attack) { return attack->ToString() == name; });
    }

    /// Starts it now, and keeps the boss from choosing another.
    void Perform(const std::string& name) {
        AI().SpecialAttacksManager()->debugSpecialAttack = Special(name);
        AI().SpecialAttacksManager()->RefreshSharedConditions();
        AI().SpecialAttacksManager()->SetSpecialAttack(Special(name));
    }

    engine::Ref<App::Boss> boss;
};
