// Actions for fear, for attending to the dead, and for the NPC's own state.
#include "foundation/records/EnemyType.h"
#include "foundation/util/data/Ranges.h"
#include "world/ai/DeathEnemiesMonitor.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/ambient/HeroTalk.h"
#include "world/ai/tree/AITask.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/FearData.h"
#include "world/characters/Speech.h"
#include "world/sound/HumanSounds.h"

AI_INSTANT_ACTION(SetDefaultBehaviour) {
    Controller().ResetToDefaultBehaviour();
    return true;
}

// Relaxing means forgetting: the targets are cleared, while the fear data on the blackboard stays.
AI_INSTANT_ACTION(SetRelaxedState) {
    EnemyOwner->TargetsManager()->Clear();
    return true;
}

AI_INSTANT_ACTION(SetAggression) {
    EnemyOwner->TargetsManager()->SetAggression(Player(), AggressionType::Threatening, 25);
    return true;
}

/// In words, when shots or an explosion have frightened him.
AI_INSTANT_ACTION(CryAboutHero) {
    constexpr double Memory = 120; // seconds
    const FearType cause = Read<FearData>(Key::FearData).FearType;
    // Player() has to be tested before it is dereferenced below. If any condition fails nothing is
    // said, but the action still returns true, so silence does not count as a failure.
    if ((cause == FearType::GunFire || cause == FearType::Explosion) && EnemyOwner.Is<CivilianEnemyAgent>() &&
        Player() && Speech::HasListener(Transform))
        Speech::SayNext(Transform, CriesAbout(*Player()).Span(), Memory);
    return true;
}

namespace App::Tasks {

using engine::Random;
using engine::Time;

// Writes either value, so the same action can start a retreat and call it off.
class SetRetreat final : public AIEntityAction {
    ENGINE_TYPE(SetRetreat)
    void OnStart() override {
        Blackboard().SetValue(Key::IsRetreat, Get(IsRetreat));
        EndAction(true);
    }

    TreeVariable<bool> IsRetreat;
};

/// Never ends by itself.
class Scream final : public AIEntityAction {
    // A start time of 0 makes the first scream due on the first update.
    ENGINE_TYPE(Scream)
    void OnStart() override { m_NextScreamTime = 0; }
    void OnUpdate(float) override {
        if (Time::Now() < m_NextScreamTime) return;
        const float end =
            Get(IsScared) ? EnemyOwner->PlayScaredScreamSound(Get(IsLong)) : EnemyOwner->PlayPainfulScreamSound();
        // The play calls return the game time at which the sound ends. If that is 12.5 and the
        // interval gives 2, the next scream is due at 14.5. A result of 0 or less gives no end to
        // wait for, so another attempt follows one second later.
        m_NextScreamTime = end > 0 ? end + Interval.GetRandomValue() : Time::Now() + 1;
    }

    TreeVariable<bool> IsScared, IsLong;
    FloatRange Interval{1, 3};   ///< seconds of silence between screams
    double m_NextScreamTime = 0; ///< game time
};

/// A remark on what frightened it, then screams. Fails when the fright is over.
class PlayFearSound final : public AIEntityAction {
    ENGINE_TYPE(PlayFearSound)
    static constexpr float NearDistance = 15; ///< metres

    // Makes the remark, if there is one, and sets the time from which OnUpdate may scream. Other
    // kinds of fear, and ScreamOnly, skip the remark and leave that time alone; it is 0 in a fresh
    // action, so the scream is then due at once.
    void OnStart() override {
        m_Timer = Get(Duration);
        const FearData fear = Read<FearData>(Key::FearData);
        if (Get(ScreamOnly) || (fear.FearType != FearType::GunFire && fear.FearType != FearType::Explosion)) return;
        const auto cause = fear.FearType == FearType::GunFire ? ReactionType::GunFire : ReactionType::Explosion;
        const auto range =
            Distance(fear.SourcePosition, Position()) > NearDistance ? ReactionType::Distant : ReactionType::Near;
        // The reaction combines two flags, what happened and how far away: gun fire 20 metres off
        // gives GunFire | Distant.
        m_NextSoundTime =
            EnemyOwner->PlayReactionSound(ReactionType(int(cause) | int(range))) + Interval.GetRandomValue();
    }
    void OnUpdate(float deltaTime) override {
        // Comes first, so that the time limit also ends an action that only remarks. The timer
        // does not run when Duration is 0.
        if (Get(Duration) > 0 && (m_Timer -= deltaTime) <= 0) return EndAction(true);
        // With RemarkOnly the end of the fright goes unnoticed, as the fear data is read only
        // below.
        if (Get(RemarkOnly) || Time::Now() < m_NextSoundTime) return;
        const FearData fear = Read<FearData>(Key::FearData);
        // Tested only when a sound is due, so the failure can come later than the end of the
        // fright by the rest of the last sound and the silence after it.
        if (Time::Now() > fear.EndTime) return EndAction(false);
        // By distance, a source 12 metres away gives a long scream and one at 20 metres a short
        // one; height is ignored. Otherwise chance decides.
        const bool isLong = Get(DistanceRelative) ? (fear.SourcePosition - Position()).Flat().Length() < NearDistance
                                                  : Random::Range(0, 2) == 0;
        m_NextSoundTime = EnemyOwner->PlayScaredScreamSound(isLong) + Interval.GetRandomValue();
    }

    TreeVariable<bool> ScreamOnly, RemarkOnly;
    FloatRange Interval{3, 6};           ///< seconds of silence between sounds
    TreeVariable<float> Duration;        ///< seconds; 0 is endless
    TreeVariable<bool> DistanceRelative; ///< long screams near the source instead of at random
    float m_NextSoundTime = 0;           ///< game time
    float m_Timer = 0;
};

/// Fails once it stands again, so that the tree re-evaluates.
class Ragdolled final : public AIEntityAction {
    ENGINE_TYPE(Ragdolled)
    void OnStart() override { Controller().AbortMovement(); }
    // Only watches the flag; the recovery itself is driven from elsewhere.
    void OnUpdate(float) override {
        if (Controller().IsRecoveredFromRagdoll) EndAction(false);
    }
};

/// Fails once it lives again.
class Dead final : public AIEntityAction {
    ENGINE_TYPE(Dead)
    void OnStart() override { Controller().AbortMovement(); }
    // Applies the ragdoll state on every update. This happens before the action ends, so that the
    // update which finds the NPC alive again also switches the ragdoll off.
    void OnUpdate(float) override {
        const bool isAlive = EnemyOwner->IsAlive();
        AgentExtensions::SetRagdollState(EnemyOwner, !isAlive);
        if (isAlive) EndAction(false);
    }
};

class Despawn final : public AIEntityAction {
    ENGINE_TYPE(Despawn)
    void OnStart() override { EnemyOwner->Despawn(); }
};

// Looks for a body around the NPC and hands it to the tree. `Result` is written even when nothing
// was found, so a victim from an earlier search does not linger.
class SetVictimToInspect final : public AIEntityAction {
    ENGINE_TYPE(SetVictimToInspect)
    void OnStart() override {
        DeathTarget victim;
        // Without a monitor the victim stays at its default, and IsValid decides the outcome as it
        // does after a search.
        if (const auto monitor = GameplayDirector->GetManager<DeathEnemiesMonitor>())
            victim = Get(FindAgentsOnly) ? monitor->FindHealthTarget(Position(), Get(MaxDistance))
                                         : monitor->FindAnyTarget(Position(), Get(MaxDistance));
        Set(Result, victim.Sceneling);
        EndAction(victim.IsValid());
    }

    TreeVariable<bool> FindAgentsOnly{true};
    TreeVariable<float> MaxDistance{30}; ///< metres
    TreeVariable<Ref<engine::Sceneling>> Result;
};

/// Attends to `Victim`, and succeeds as soon as that despawns.
class VictimAction : public AIEntityAction {
    ENGINE_TYPE(VictimAction)
protected:
    // For OnStart of the subclasses, after they have checked who is acting. The victim is kept in
    // a member, so a later change of the tree variable does not swap it midway.
    void TakeVictim() {
        Controller().AbortMovement();
        m_Victim = Get(Victim);
        m_AgentVictim = m_Victim ? m_Victim->FindComponent<Agent>() : nullptr;
        if (m_AgentVictim) m_AgentVictim->Despawned().AddUnique(this, &VictimAction::OnVictimDespawned);
    }
    // Final, so that no subclass can drop the unsubscribing; their own cleaning up belongs in
    // OnStop. An action that was refused before TakeVictim has no agent here and nothing to
    // remove.
    void OnStopped(bool) final {
        if (m_AgentVictim) m_AgentVictim->Despawned().Remove(this, &VictimAction::OnVictimDespawned);
        m_AgentVictim = {};
    }

    Ref<engine::Sceneling> m_Victim;
    Ref<Agent> m_AgentVictim; ///< empty for a skeleton

private:
    void OnVictimDespawned() { EndAction(true); }

    TreeVariable<Ref<engine::Sceneling>> Victim;
};

/// Police only. Alternates between two poses beside the body.
class InvestigateVictim final : public VictimAction {
    ENGINE_TYPE(InvestigateVictim)
    void OnStart() override {
        // Comes before TakeVictim, so that a refused NPC keeps its movement and subscribes to
        // nothing.
        if (!AgentExtensions::IsEnemyType(EnemyOwner, EnemyType::Police)) return EndAction(false);
        TakeVictim();
        // With the default of 20 this gives 15 to 20 seconds, so NPCs that start together need not
        // finish together.
        m_MaxTimeToVictim = Get(MaxDuration) * Random::Range(0.75f, 1.0f);
        // Begins in one of the two poses at random, set directly instead of blended to.
        AnimatorHandler->InvestigateBlend().ForceValue(float(Random::Range(0, 2)));
        AnimatorHandler->SetInvestigate(true);
        SetBlendTimer();
    }
    void OnUpdate(float deltaTime) override {
        if (!IsVictimValid()) return EndAction(true);
        AutoBlend& blend = AnimatorHandler->InvestigateBlend();
        // Each pose is held for 4 to 6 seconds while the blend advances. When the time is up the
        // target flips between 0 and 1, and the blend moves on from the next update.
        if ((m_BlendTimer -= deltaTime) > 0) {
            blend.Update(deltaTime);
        } else {
            SetBlendTimer();
            blend.BlendTo(blend.TargetValue() == 0 ? 1 : 0);
        }
        if ((m_MaxTimeToVictim -= deltaTime) < 0) EndAction(true);
    }
    void OnStop() override { AnimatorHandler->SetInvestigate(false); }

    void SetBlendTimer() { m_BlendTimer = Random::Range(4.0f, 6.0f); }
    // The body has to be active, within 2 metres and, if it has an agent, dead. A skeleton has
    // none and passes. This action does not walk, so the NPC must already be beside the body; a
    // victim that is revived ends it with success.
    bool IsVictimValid() const {
        return m_Victim && m_Victim->IsActive() && !(m_AgentVictim && m_AgentVictim->IsAlive()) &&
               Distance(Position(), PlaceOf(m_Victim)) <= 2;
    }

    TreeVariable<float> MaxDuration{20}; ///< seconds
    float m_BlendTimer = 0, m_MaxTimeToVictim = 0;
};

/// Rescuers only. Revives the victim at half health.
class ResurrectVictim final : public VictimAction {
    ENGINE_TYPE(ResurrectVictim)
    void OnStart() override {
        if (!AgentExtensions::IsEnemyType(EnemyOwner, EnemyType::Rescuer)) return EndAction(false);
        TakeVictim();
        AnimatorHandler->SetRescue(true);
        m_Timer = Get(Duration);
        // A skeleton has no agent to revive. The rescue animation is already on by now, and OnStop
        // turns it off again.
        if (!m_AgentVictim) EndAction(false);
    }
    void OnUpdate(float deltaTime) override {
        // The time counts only while the victim is dead. If someone else has revived it meanwhile,
        // the action succeeds at once and does not revive it a second time.
        if (m_AgentVictim && !m_AgentVictim->IsAlive()) {
            if ((m_Timer -= deltaTime) > 0) return;
            m_AgentVictim->Resurrect(0.5f);
        }
        EndAction(true);
    }
    void OnStop() override { AnimatorHandler->SetRescue(false); }

    TreeVariable<float> Duration{5}; ///< seconds
    float m_Timer = 0;
};

}

ENGINE_DESCRIBE(App::Tasks::SetRetreat) { ENGINE_FIELD(IsRetreat); }
// Interval is a plain range, not a tree variable, so it is a fixed setting of the action and is
// not read through Get.
ENGINE_DESCRIBE(App::Tasks::Scream) {
    ENGINE_FIELD(IsScared);
    ENGINE_FIELD(IsLong);
    ENGINE_FIELD(Interval);
}
ENGINE_DESCRIBE(App::Tasks::PlayFearSound) {
    ENGINE_FIELD(ScreamOnly);
    ENGINE_FIELD(RemarkOnly);
    ENGINE_FIELD(Interval);
    ENGINE_FIELD(Duration);
    ENGINE_FIELD(DistanceRelative);
}
ENGINE_DESCRIBE(App::Tasks::Ragdolled) {}
ENGINE_DESCRIBE(App::Tasks::Dead) {}
ENGINE_DESCRIBE(App::Tasks::Despawn) {}
ENGINE_DESCRIBE(App::Tasks::SetVictimToInspect) {
    ENGINE_FIELD(FindAgentsOnly);
    ENGINE_FIELD(MaxDistance);
    ENGINE_FIELD(Result);
}
// The victim is described here for both subclasses, which add only their own durations.
ENGINE_DESCRIBE(App::Tasks::VictimAction) { ENGINE_FIELD(Victim); }
ENGINE_DESCRIBE(App::Tasks::InvestigateVictim) { ENGINE_FIELD(MaxDuration); }
ENGINE_DESCRIBE(App::Tasks::ResurrectVictim) { ENGINE_FIELD(Duration); }
