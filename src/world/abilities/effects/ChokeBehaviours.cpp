/*
 * Ends choking, dancing and knock-out reactions from within the animator's states.
 * DeadlyFitBehaviour runs the fit shared by its two subclasses: it plays cries until the last
 * moments of the state, then clears the choke value and calls Kill, where they differ. The
 * remaining behaviours clear that value near the end or on exit, or hand the body over to its
 * ragdoll.
 */
#include "engine/animation/Animator.h"
#include "engine/loop/Time.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/abilities/effects/ChokeHelper.h"
#include "world/ai/IAIEntityBT.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/gameplay/GameHelper.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"

// Behaviours on the reaction states of the human animator. Only content names them.

namespace App {

using engine::Animator, engine::StateInfo, engine::Time;

namespace {

void EndChoke(Animator& animator) {
    // Zero stands for no choke: ChokeHelper::StartChoke tests for it to tell a new fit from a
    // running one.
    if (const auto handler = animator.FindComponent<PlayerAnimatorHandler>()) handler->SetChoke(0);
}

}

/// A choking fit: its victim cries, and dies shortly before its end.
class DeadlyFitBehaviour : public engine::StateBehaviour {
    ENGINE_TYPE(DeadlyFitBehaviour)
protected:
    virtual void Kill(Health& health) = 0;
    virtual void OnSuffering(Animator&) {}

private:
    // Final, so that a subclass can vary the fit only through Kill and OnSuffering and the order
    // of steps here stays fixed.
    void OnStateUpdate(Animator& animator, const StateInfo& state, int) final {
        const auto health = animator.FindComponent<Health>();
        const auto audio = animator.FindComponent<engine::AudioSource>();
        const bool isEnding = state.SecondsLeft() < TimeToActivate;
        // Many updates fall into the ending window. The test of Dead keeps a victim who has died
        // from being killed again, which in DanceDieBehaviour would also count the challenge
        // twice.
        if (isEnding && health && !health->Dead()) {
            StopSafe(audio);
            EndChoke(animator);
            Kill(*health);
            // Puts the next cry at least 6.5 seconds off, the 5 here and the 1.5 below, unless a
            // sound that plays meanwhile sets the time back.
            lastYellTime = Time::PhysicsNow() + 5;
            return;
        }
        const auto pain = animator.FindComponent<AudioClipsChokeContainer>();
        // A cry needs a silent source and a pause of 1.5 seconds after the last sound.
        if (audio && pain && !isEnding && !audio->IsPlaying() && Time::PhysicsNow() > lastYellTime + 1.5)
            PlayOneShotSafe(audio, GetRandomElement(pain->clips));
        // Renewed while the source plays, so the pause runs from the end of a clip, not its start:
        // one that ends at 10.0 lets the next begin after 11.5.
        if (audio && audio->IsPlaying()) lastYellTime = Time::PhysicsNow();
        OnSuffering(animator);
    }

    float TimeToActivate = 0.5f; ///< seconds before the end
    // Far enough in the past that the first cry need not wait.
    double lastYellTime = -100;  ///< physics time
};

class ChokeDieBehaviour final : public DeadlyFitBehaviour {
    ENGINE_TYPE(ChokeDieBehaviour)
private:
    void Kill(Health& health) override {
        // As much as his full health, so that what he has left makes no difference. The player
        // counts as the attacker.
        health.ApplyDamage(health.MaxHealth(), DamageTypes::Shot, GameHelper::PlayerObject(), {}, 0);
    }
    void OnSuffering(Animator& animator) override {
        // Repeated on each update that doesn't kill, so targets picked up during the fit are
        // dropped again.
        if (const auto entity = animator.FindComponent<IAIEntityBT>(); entity && entity->TargetsManager())
            entity->TargetsManager()->Clear();
    }
};

class DanceDieBehaviour final : public DeadlyFitBehaviour {
    ENGINE_TYPE(DanceDieBehaviour)
private:
    void Kill(Health& health) override {
        health.ApplyDamage(health.MaxHealth(), DamageTypes::Punch, GameHelper::PlayerObject(), {}, 0);
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                    ChallengeType::KillPeopleDanceWithTechnoGun);
    }
};

/// After a harmless choke he gets up and targets the attacker.
class StandUpFromChoke final : public engine::StateBehaviour {
    ENGINE_TYPE(StandUpFromChoke)
private:
    void OnStateUpdate(Animator& animator, const StateInfo& state, int) override {
        // This runs on each of the last updates, and setting 0 again changes nothing.
        if (state.SecondsLeft() < 0.5f) EndChoke(animator);
    }
    void OnStateExit(Animator& animator, const StateInfo&, int) override {
        // A single point of damage in the player's name is what turns him on the player. The state
        // can also be left by somebody dead or despawned, who must not be hit.
        if (const auto agent = animator.FindComponent<Agent>(); agent && agent->IsSpawned() && agent->IsAlive())
            agent->Health()->ApplyDamage(1, DamageTypes::Punch, GameHelper::PlayerObject(), {}, 0);
    }
};

class LeperBehaviour final : public engine::StateBehaviour {
    ENGINE_TYPE(LeperBehaviour)
private:
    void OnStateUpdate(Animator& animator, const StateInfo& state, int) override {
        if (state.SecondsLeft() < TimeToActivate) EndChoke(animator);
    }

    float TimeToActivate = 1; ///< seconds before the end
};

class RemoteHitBehaviour final : public engine::StateBehaviour {
    ENGINE_TYPE(RemoteHitBehaviour)
private:
    void OnStateExit(Animator& animator, const StateInfo&, int) override {
        // Both values are reset on exit, so neither is left to start a reaction again.
        if (const auto handler = animator.FindComponent<PlayerAnimatorHandler>()) handler->SetKOAnimationID(0);
        EndChoke(animator);
    }
};

/// Somebody knocked out gets up by way of his ragdoll.
class StandUpFromFallDownBehaviour final : public engine::StateBehaviour {
    ENGINE_TYPE(StandUpFromFallDownBehaviour)
private:
    void OnStateEnter(Animator& animator, const StateInfo&, int) override {
        // The knock-out phase is taken back before the ragdoll takes over.
        if (const auto handler = animator.FindComponent<PlayerAnimatorHandler>()) handler->SetKOPhase(false);
        KnockDown(animator.Sceneling(), 0.1f);
    }
};

}

ENGINE_DESCRIBE(App::DeadlyFitBehaviour) { ENGINE_FIELD(TimeToActivate); }
ENGINE_DESCRIBE(App::ChokeDieBehaviour) {}
ENGINE_DESCRIBE(App::DanceDieBehaviour) {}
ENGINE_DESCRIBE(App::StandUpFromChoke) {}
ENGINE_DESCRIBE(App::LeperBehaviour) { ENGINE_FIELD(TimeToActivate); }
ENGINE_DESCRIBE(App::RemoteHitBehaviour) {}
ENGINE_DESCRIBE(App::StandUpFromFallDownBehaviour) {}
