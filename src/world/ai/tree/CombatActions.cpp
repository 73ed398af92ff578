// Actions that chase, brawl and shoot.
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/FightDifficulty.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/ai/AttackRhythm.h"
#include "world/ai/FightTalk.h"
#include "world/ai/tree/AITask.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/AttackZone.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/HitHandler.h"
#include "world/population/HumanSpawner.h"
#include "world/weapons/FirearmWeapon.h"
#include "world/weapons/WeaponsComponent.h"

// Succeeds also without a weapon or with one already put away, so it can stand in a sequence
// unconditionally.
AI_INSTANT_ACTION(DisarmWeapon) {
    if (CurrentWeapon() && CurrentWeapon()->IsArmed()) EnemyOwner->WeaponsComponent->Disarm();
    return true;
}

AI_INSTANT_ACTION(StopShooting) {
    const auto& gun = EnemyOwner->ShotController();
    if (CurrentWeapon() && CurrentWeapon()->IsArmed() && gun && gun->Running()) gun->Stop();
    return true;
}

namespace App::Tasks {

class SetFightStance final : public AIEntityAction {
    ENGINE_TYPE(SetFightStance)
    void OnStart() override {
        AnimatorHandler->SetFight(Get(Enable));
        EndAction(true);
    }

    TreeVariable<bool> Enable{true};
};

/// Within weapon range the NPC's own position; else `Destination` stays as it is.
class SetRangeAttackPosition final : public AIEntityAction {
    ENGINE_TYPE(SetRangeAttackPosition)
    void OnStart() override {
        // Only a missing target fails. Unarmed or out of range it still succeeds and leaves the
        // variable alone: with a range of 20, a target at 19 metres sets it and one at 20 does
        // not.
        const auto target = Target();
        const auto weapon = CurrentWeapon();
        if (target && weapon && Distance(Position(), target->Sceneling()->Position()) < weapon->Settings()->Range())
            Set(Destination, Position());
        EndAction(bool(target));
    }

    TreeVariable<Vector3> Destination;
};

class ArmWeapon final : public AIEntityAction {
    ENGINE_TYPE(ArmWeapon)
    static constexpr float ARM_TIME = 0.75f; ///< seconds

    void OnStart() override {
        const auto weapon = CurrentWeapon();
        // Without a weapon it fails; with one already armed it succeeds without waiting.
        if (!weapon || weapon->IsArmed()) return EndAction(bool(weapon));
        EnemyOwner->WeaponsComponent->Arm();
        m_WaitTimer = ARM_TIME;
    }
    void OnUpdate(float deltaTime) override {
        // Success depends on the time alone, not on the weapon's state: with steps of 0.25 seconds
        // the third update ends it.
        if ((m_WaitTimer -= deltaTime) <= 0) EndAction(true);
    }

    float m_WaitTimer = 0;
};

/// Brawls with the target that it started with, until that is dead.
class MeleeAttack : public AIEntityAction {
    ENGINE_TYPE(MeleeAttack)
protected:
    virtual AttackRhythm::Durations ConfigureDifficulty() const {
        // Any level not listed here fights at the slow rhythm.
        switch (EnemyOwner->Settings()->FightDifficulty()) {
            using enum App::Settings::FightDifficulty;
        case Medium: return AttackRhythm::Steady;
        case Hard: return AttackRhythm::Hard;
        case VeryHard: return AttackRhythm::Fast;
        default: return AttackRhythm::Slow;
        }
    }

private:
    void OnInitialize() override {
        // The base binds EnemyOwner, which the next lines use.
        AIEntityAction::OnInitialize();
        m_FightController = EnemyOwner->AdvancedFightController();
        if (const auto director = EnemyOwner->GameplayDirector()) m_People = director->GetManager<HumanSpawner>();
    }
    void OnStart() override {
        if (!m_FightController) return EndAction(false);
        m_Rhythm.durations = ConfigureDifficulty();
        HoldStill();
        // The target is held for the whole fight: if the NPC's current target changes meanwhile,
        // he keeps to this opponent until the action starts anew.
        m_Target = Target();
        EnemyOwner->AttackZone()->SetState(true);
        Blackboard().SetValue(Key::IsMeleeCombat, true);
        m_FightController->OnStartCombo.AddUnique(this, &MeleeAttack::OnStartCombo);
    }
    void OnUpdate(float deltaTime) override {
        // A local copy, because OnStop empties m_Target and the action can end during the Control
        // call below.
        const auto target = m_Target;
        // A dead target is a success, a missing one a failure.
        if (!target || target->Health()->Dead()) return EndAction(bool(target));
        if (m_Rhythm.Update()) TalkInFight(Transform);
        // The rhythm has already been updated, so its pauses go on running out while he reels from
        // a hit or crawls.
        if (EnemyOwner->HitHandler()->RunningKinematic() || AnimatorHandler->Crawl()) return;

        const auto& zone = EnemyOwner->AttackZone();
        const auto human = target.As<HumanAgent>();
        // The zone must hold this very opponent, so he does not strike at somebody else who stands
        // in between. Targets that are not human skip the last check.
        const bool attack = !m_Rhythm.IsPaused() && zone->TargetHealth() == target->Health() &&
                            (!human || AttackRhythm::CanBeHit(*human));
        // Called with false as well, so that the attack input is released between blows.
        m_FightController->Control(attack, false, false);
        if (!IsActing()) return;

        TurnTowards(target->Sceneling()->Position(), 300, deltaTime);
        StepCloser((target->Sceneling()->Position() - Position()).Flat(), deltaTime);
        // While the controller moves him itself, pushing him aside would interfere with that
        // movement.
        if (!m_FightController->RunningCustomMovement()) StepOutOfOthers(deltaTime);
        if (zone->IsIn()) m_FightController->Run();
    }
    void OnStop() override {
        // Without a controller OnStart has changed nothing, so there is nothing to undo.
        if (!m_FightController) return;
        m_FightController->OnStartCombo.Remove(this, &MeleeAttack::OnStartCombo);
        m_FightController->Stop();
        m_Target = {};
        m_Rhythm.Stop();
        Blackboard().SetValue(Key::IsMeleeCombat, false);
    }
    void StepCloser(Vector3 gap, float deltaTime) const {
        constexpr float Near = 1, Far = 1.3f, Speed = 0.5f; // metres, metres a second
        // Works only in the narrow band between 1 and 1.3 metres. At 1.2 metres and a step of 0.02
        // seconds he moves one centimetre; further away, closing in is not done here.
        if (gap.Length() <= Near || gap.Length() >= Far) return;
        StepBy(gap.Unit() * std::min(1.0f, Speed * deltaTime));
    }
    /// Navigation only parts those who walk: without this, opponents stand in each other.
    void StepOutOfOthers(float deltaTime) const {
        constexpr float Apart = AdvancedFightController::ArmsLength, Height = 1.5f;
        constexpr float Speed = 1.5f; // metres a second
        if (!m_People) return;
        Vector3 way;
        for (const auto& other : m_People->SpawnedEnemies()) {
            // Skips those who are no obstacle to a standing fighter: the dead, the fallen, those
            // in vehicles, and anyone more than 1.5 metres higher or lower, such as on another
            // floor.
            if (!other || other == EnemyOwner || !other->IsAlive() || other->GetVehicle() ||
                AgentExtensions::IsRagdolled(other) || std::abs(other->Position().y - Position().y) > Height)
                continue;
            const Vector3 offset = (Position() - other->Position()).Flat();
            // The deeper the overlap, the stronger the push, and the pushes add up: neighbours
            // equally close on opposite sides cancel out.
            if (offset.Length() < Apart) way += offset.Unit() * (Apart - offset.Length());
        }
        // The sum gives the direction, but the speed is capped: at 0.02 seconds he moves at most
        // three centimetres.
        if (IsSet(way)) StepBy(engine::ClampLength(way, Speed * deltaTime));
    }
    /// Stays on the navigation mesh: off it, such as beside a tree, nobody can strike.
    void StepBy(Vector3 way) const {
        // The nav agent keeps the requested point on the mesh. Only its horizontal part is taken
        // over; the character keeps his own height.
        NavMeshAgent->SetNextPosition(Position() + way);
        Transform->SetPosition(NavMeshAgent->NextPosition().Flat() + Vector3::Up * Position().y);
    }
    void OnStartCombo() { m_Rhythm.OnStartCombo(); }

    Ref<AdvancedFightController> m_FightController;
    Ref<HumanSpawner> m_People; ///< may be missing
    Ref<IAttackableObject> m_Target;
    AttackRhythm m_Rhythm;
};

/// For the prison's fight club.
class FighterMeleeAttack final : public MeleeAttack {
    ENGINE_TYPE(FighterMeleeAttack)
    AttackRhythm::Durations ConfigureDifficulty() const override {
        // The cast cuts off fractions: 2.9 selects level 2.
        return AttackRhythm::OfPrisonFighter(App::FightDifficulty(int(Get(Difficulty))));
    }

    TreeVariable<float> Difficulty{float(App::FightDifficulty::Moderate)}; ///< a `FightDifficulty`
};

/// Stands, faces the target that it started with and fires until that is dead or gone.
class RangeAttack final : public AIEntityAction {
    ENGINE_TYPE(RangeAttack)
    void OnStart() override {
        HoldStill();
        m_Target = Target();
    }
    void OnUpdate(float deltaTime) override {
        // His own death or fall is a failure, as is an empty target; a target that died or
        // despawned counts as done in the next line.
        if (!EnemyOwner->IsAlive() || AgentExtensions::IsRagdolled(EnemyOwner) || !m_Target) return EndAction(false);
        if (!m_Target->IsSpawned() || m_Target->Health()->Dead()) return EndAction(true);
        // The weapon is looked up on every update, so switching to one that is not a firearm ends
        // the action.
        const auto firearm = CurrentWeapon().As<FirearmWeapon>();
        if (!firearm || !EnemyOwner->ShotController()) return EndAction(false);

        const Vector3 aim = GetTargetRagdollWisePosition(m_Target);
        // Measured before the turn, so he fires on the update after he comes to face the target.
        // At 15 degrees and 0.02 seconds he turns by 7.2, and the next update finds 7.8 and fires.
        const bool isFacing = AngleTo(aim) <= 10;
        if (!isFacing) TurnTowards(aim, 360, deltaTime);
        const bool fire = isFacing && !firearm->IsReloading();
        EnemyOwner->ShotController()->Control(fire, fire, false);
    }
    void OnStop() override {
        // Releases the trigger, which the last update may have left pressed.
        if (const auto& gun = EnemyOwner->ShotController()) gun->Control(false, false, false);
        m_Target = {};
    }

    Ref<IAttackableObject> m_Target;
};

/// Chases the current target, up to `MinDistance` or into the attack zone. A guard gives up after about a minute away
/// from his post.
class PursuitTarget final : public AIEntityAction {
    ENGINE_TYPE(PursuitTarget)
    void OnStart() override {
        const auto target = Target();
        // Post and range are read once at the start; later changes to the blackboard count from
        // the next pursuit.
        m_GuardPosition = Read<Vector3>(Key::GuardPosition);
        m_GuardRange = Read<float>(Key::GuardRange);
        // Drawn anew for each pursuit, so guards who set off together do not all turn back at the
        // same moment.
        m_MaxOutOfGuardDuration = engine::Random::Range(50.0f, 60.0f);
        // A guard already away from his post does not start at all; the minute of tolerance
        // applies only to a pursuit under way.
        if (!target || IsAwayFromPost()) return EndAction(false);
        m_LastTargetPosition = GetTargetRagdollWisePosition(target);
        if (!Controller().SetDestination(m_LastTargetPosition, Get(Speed))) return EndAction(false);
        EnemyOwner->AttackZone()->SetState(Get(GoToAttackZone));
    }
    void OnUpdate(float deltaTime) override {
        // One update back within range starts the count over: after 40 seconds outside and a
        // moment inside, he again has the full time.
        m_OutOfGuardRangeTimer = IsAwayFromPost() ? m_OutOfGuardRangeTimer + deltaTime : 0;
        if (m_OutOfGuardRangeTimer > m_MaxOutOfGuardDuration) return EndAction(false);
        // Clears the block that HoldStill or the turning below may have left; the turning sets it
        // again if needed.
        Controller().BlockMovement = false;
        const auto target = Target();
        if (!target) return EndAction(false);

        const Vector3 position = GetTargetRagdollWisePosition(target);
        const auto& zone = EnemyOwner->AttackZone();
        const bool toZone = Get(GoToAttackZone);
        if (toZone) zone->SetState(true);
        // With the zone, arrival means that it holds this target's health; without it, that he is
        // within MinDistance.
        if (toZone ? zone->TargetHealth() == target->Health()
                   : NavMeshUtils::IsPositionReached(position, EnemyOwner, Get(MinDistance))) {
            NavMeshAgent->ClearPath();
            return EndAction(true);
        }
        // Tested after arrival, so a broken path does not matter once he is there.
        if (NavMeshAgent->PathStatus() != engine::NavStatus::Complete) return EndAction(false);
        // A new path is requested only when the target has moved; a refused one ends the pursuit.
        if (position != m_LastTargetPosition && !Controller().SetDestination(position, Get(Speed)))
            return EndAction(false);
        m_LastTargetPosition = position;

        // Close by he turns on the spot instead of circling; once he faces the target he closes the last step.
        if (toZone && Distance(Position(), position) < 2) {
            // Turning goes on while he is blocked. From 90 degrees off, at 360 degrees a second,
            // he can walk again after about 0.2 seconds.
            Controller().BlockMovement = AngleTo(position) > 20;
            TurnTowards(position, 360, deltaTime);
        }
    }
    // The counter would otherwise carry over into the next pursuit.
    void OnStop() override { m_OutOfGuardRangeTimer = 0; }

    bool IsAwayFromPost() const {
        // An NPC without a post or with a range of zero is never away, so he chases without a time
        // limit. Standing exactly at the range counts as away.
        return IsSet(m_GuardPosition) && m_GuardRange > 0 && Distance(Position(), m_GuardPosition) >= m_GuardRange;
    }

    TreeVariable<bool> GoToAttackZone;
    TreeVariable<float> MinDistance{1}; ///< metres
    TreeVariable<float> Speed{0.7f};    ///< as "Forward"
    Vector3 m_LastTargetPosition, m_GuardPosition;
    float m_GuardRange = 0;
    float m_OutOfGuardRangeTimer = 0, m_MaxOutOfGuardDuration = 0; ///< seconds
};

}

ENGINE_DESCRIBE(App::Tasks::SetFightStance) { ENGINE_FIELD(Enable); }
ENGINE_DESCRIBE(App::Tasks::SetRangeAttackPosition) { ENGINE_FIELD(Destination); }
ENGINE_DESCRIBE(App::Tasks::ArmWeapon) {}
ENGINE_DESCRIBE(App::Tasks::MeleeAttack) {}
ENGINE_DESCRIBE(App::Tasks::FighterMeleeAttack) { ENGINE_FIELD(Difficulty); }
ENGINE_DESCRIBE(App::Tasks::RangeAttack) {}
ENGINE_DESCRIBE(App::Tasks::PursuitTarget) {
    ENGINE_FIELD(GoToAttackZone);
    ENGINE_FIELD(MinDistance);
    ENGINE_FIELD(Speed);
}
