// Objectives that set up a fight with a group, or a chase by the police.
#include "activities/quests/GameplayObjective.h"
#include "activities/quests/objectives/ObjectiveKillTarget.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/BossManager.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/crime/AggressionTracker.h"
#include "world/crime/CrimeManager.h"
#include "world/population/DestroySceneling.h"
#include "world/population/HumanSpawner.h"

namespace App {

using engine::List, engine::Ref;

/// Stands for an NPC that is placed in the scene. Whenever its object is activated it takes him from the pool, and he
/// stays until an objective releases him or the object is deactivated.
class QuestNPC final : public BaseBehaviour {
    ENGINE_TYPE(QuestNPC)
public:
    /// The NPC on this object, or the one it stands for; nothing while he loads and after he has gone.
    static Ref<EnemyAgent> Of(const Ref<engine::Sceneling>& object) {
        if (!object) return {};
        const auto placeholder = object->FindComponent<QuestNPC>();
        return placeholder ? placeholder->m_Agent : object->FindComponent<EnemyAgent>();
    }
    /// Killed, or taken out of the world before the hero's eyes.
    static bool IsDefeated(const Ref<engine::Sceneling>& object) {
        const auto placeholder = object ? object->FindComponent<QuestNPC>() : nullptr;
        if (placeholder) return placeholder->m_IsDefeated;
        const auto agent = Of(object);
        return !agent || !agent->IsAlive();
    }
    /// From now on he strolls like anybody else.
    static void Dismiss(EnemyAgent& agent) {
        for (const auto key : {EnemyBlackboardKey::QuestID, EnemyBlackboardKey::ForceIdle})
            agent.Blackboard()->ResetToDefault(key);
    }

private:
    void OnObjectEnabled() override {
        m_IsDefeated = false;
        Spawn();
    }

    void Spawn() {
        m_IsMissing = false;
        ServiceLocator::Get<HumanSpawner>()->SpawnForce(m_EnemyID, Position(), Sceneling()->Rotation(), false,
                                                        [self = Ref(this)](const Ref<EnemyAgent>& agent) {
                                                            if (agent && self && self->IsActiveAndEnabled())
                                                                self->Take(agent);
                                                        });
    }

    void Take(const Ref<EnemyAgent>& agent) {
        m_Agent = agent;
        agent->Health()->OnDie().AddUnique(this, &QuestNPC::OnDied);
        agent->Despawned().AddUnique(this, &QuestNPC::OnDespawned);
        agent->Blackboard()->SetValue(EnemyBlackboardKey::QuestID, Sceneling()->Name());
        agent->Blackboard()->SetValue(EnemyBlackboardKey::IsQuestTarget, true);
        agent->Blackboard()->SetValue(EnemyBlackboardKey::ForceIdle, true); // until he has somebody to fight
        if (agent->AggressionTracker()) agent->AggressionTracker()->IgnoreCrimeReporting = true;
    }

    /// He comes back when the streets were cleared.
    void OnFrame(float) override {
        if (m_IsMissing) Spawn();
    }

    void OnDied() { m_IsDefeated = true; } // his body forgets it when it despawns
    void OnDespawned() {
        const auto hero = ServiceLocator::Get<GameplayDirector>()->Player();
        m_IsDefeated |= hero && Distance(hero->Position(), Position()) < ObjectiveKillTarget::InSight;
        m_IsMissing = !m_IsDefeated;
        Release();
    }
    void OnObjectDisabled() override { Release(); }

    void Release() {
        const auto agent = std::exchange(m_Agent, {});
        if (!agent) return;
        agent->Health()->OnDie().RemoveAll(this);
        agent->Despawned().RemoveAll(this);
        Dismiss(*agent);
    }

    std::string m_EnemyID;
    bool m_IsDefeated = false, m_IsMissing = false;
    Ref<EnemyAgent> m_Agent;
};

/// Sets a group of placed NPCs against the player, and finishes when all of them are dead.
class ObjectiveNPCAttack final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveNPCAttack)
private:
    static constexpr float AggressionInterval = 20; ///< seconds

    void OnActivated() override {
        m_Engaged.Clear();
        repeatAggressionTime = 0;
    }

    void OnUpdate(float deltaTime) override {
        const bool isRepeating = (repeatAggressionTime += deltaTime) > AggressionInterval;
        if (isRepeating) repeatAggressionTime = 0;
        int dead = 0;
        for (const auto& object : npc) {
            const auto agent = QuestNPC::Of(object);
            if (agent && (m_Engaged.AddUnique(object) || isRepeating))
                agent->TargetsManager()->SetAggression(Player(), AggressionType::Threatening, 0);
            if (agent && ShowQuestMarks()) {
                const auto head = agent->Animator()->Bone(engine::HumanBone::Head);
                agent->IsAlive() ? AddQuestMark(head) : RemoveQuestMark(head);
            }
            if (QuestNPC::IsDefeated(object)) ++dead;
        }
        if (dead == npc.Count()) Finish();
    }

    List<Ref<engine::Sceneling>> npc;
    List<Ref<engine::Sceneling>> m_Engaged; ///< those who have appeared in this run
    float repeatAggressionTime = 0;         ///< seconds since the last reminder
};

/// Lets placed NPCs despawn by distance from now on.
class ObjectiveAutoDestroyNPC final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveAutoDestroyNPC)
private:
    void OnUpdate(float) override {
        for (const auto& object : npc) {
            const auto agent = QuestNPC::Of(object);
            if (!agent || !agent->DestroySceneling) continue;
            agent->DestroySceneling->SetEnabled(true);
            QuestNPC::Dismiss(*agent);
        }
        Finish();
    }

    List<Ref<engine::Sceneling>> npc;
};

/// Has the boss manager spawn a boss, and finishes at his death.
class ObjectiveKillBoss final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveKillBoss)
public:
    engine::Vector3 GetNavigationPosition() const override {
        return target ? target->Sceneling()->Position() : Position();
    }

private:
    void OnInitialized() override { bossManager = gameplayDirector->GetManager<BossManager>(); }

    void OnActivated() override {
        ServiceLocator::SubscribeMessage(MessageID::Boss::Spawned, this, &ObjectiveKillBoss::OnBossSpawned);
        m_IsLoading = bossManager->SpawnBoss(BossID);
    }

    void OnBossSpawned(const engine::Payload&, const engine::Payload& boss) {
        target = boss.As<Agent>()->Health();
        m_HasSpawned = true;
        m_IsLoading = false;
        if (ShowQuestMarks()) AddQuestMark(target->Sceneling());
    }

    void OnUpdate(float) override {
        if (target && target->GetCurrentHealth() <= 0)
            Finish();
        else if (m_HasSpawned && !bossManager->Boss())
            Fail(); // somebody else has removed him
    }

    /// Only its own boss: the quest deactivates all its objectives, also while somebody else's fight runs.
    void OnDeactivated(ObjectiveDeactiveType) override {
        ServiceLocator::UnsubscribeMessage(MessageID::Boss::Spawned, this, &ObjectiveKillBoss::OnBossSpawned);
        if (target) RemoveQuestMark(target->Sceneling());
        target = {};
        if (std::exchange(m_IsLoading, false) && bossManager) bossManager->CancelSpawn();
        if (std::exchange(m_HasSpawned, false) && bossManager) bossManager->DespawnBosss();
    }

    std::string BossID;
    Ref<BossManager> bossManager;
    Ref<Health> target;
    bool m_IsLoading = false, m_HasSpawned = false;
};

/// Sets the wanted level.
class ObjectiveCrime final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveCrime)
private:
    static constexpr float AboveThreshold = 0.2f;

    void OnActivated() override {
        const auto crimeManager = gameplayDirector->GetManager<CrimeManager>();
        const float crime = numberOfStars < 1 ? 0 : crimeManager->Threshold(numberOfStars - 1);
        crimeManager->SetCrime(crime + crime * AboveThreshold);
        Finish();
    }

    int numberOfStars = 0;
};

}

ENGINE_DESCRIBE(App::QuestNPC) { ENGINE_FIELD(m_EnemyID); }
ENGINE_DESCRIBE(App::ObjectiveNPCAttack) { ENGINE_FIELD(npc); }
ENGINE_DESCRIBE(App::ObjectiveAutoDestroyNPC) { ENGINE_FIELD(npc); }
ENGINE_DESCRIBE(App::ObjectiveKillBoss) { ENGINE_FIELD(BossID); }
ENGINE_DESCRIBE(App::ObjectiveCrime) { ENGINE_FIELD(numberOfStars); }
