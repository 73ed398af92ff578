/*
 * Runs tanks and mechs that have no driver. The shared base finds the player, owns the state
 * machine and handles paralysis, while two subclasses turn its orders into legs and cabin or
 * tracks and turret. Each update settles paralysis first and then runs the state machine, which
 * calls back into Move, RotateTo and Attack. The tank's Move only collects steering, which is
 * handed to the tracks after the base update.
 */
#include "world/ai/machines/army/ArmyAIController.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/GunType.h"
#include "world/ai/AIUtils.h"
#include "world/ai/machines/army/ArmyAIStates.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/heavy/Mech.h"
#include "world/vehicles/heavy/MechTechnology.h"
#include "world/vehicles/heavy/Tank.h"
#include "world/vehicles/heavy/TankTower.h"
#include "world/weapons/IWeapon.h"
#include "world/weapons/mounted/WeaponController.h"

namespace App {

using engine::Quaternion, engine::Ref, engine::Vector3;

void ArmyAIController::OnInitialize() {
    navAgent = FindComponent<engine::NavAgent>();
    // Move turns the vehicle itself, so the agent must not turn it too.
    navAgent->SetTurning(false);
    body = FindComponent<engine::Body>();
    health = FindComponent<App::Health>();
    weaponControllers.Clear();
    Sceneling()->FindAllInChildren(weaponControllers);
    // Comes after the lookups because the states reach the agent and the health through this
    // object.
    aiStateMachine = std::make_shared<ArmyAIStateMachine>(*this, IsAirborne());
    aiStateMachine->Initialize();
    aiStateMachine->IsRunning = true;
}

void ArmyAIController::OnSpawn(Vector3 position) {
    // An authored range wins. Otherwise the ranges are averaged, so two weapons of 30 and 10 give
    // 20, and the result is kept for later spawns.
    if (weaponRange <= 0) {
        float sum = 0;
        for (const auto& list : weaponControllers)
            if (const auto weapon = list->GetCurrentWeapon()) sum += weapon->Range();
        weaponRange = sum > 0 ? sum / weaponControllers.Count() : DefaultWeaponRange();
    }
    SetPosition(position);
    // An airborne mech starts with its agent disabled and gets its warp on landing instead.
    if (navAgent->IsEnabled()) navAgent->Warp(position);
}

float ArmyAIController::Health() const { return health ? health->GetCurrentHealth() : 0; }

Ref<engine::Sceneling> ArmyAIController::GetTarget() {
    const auto player = vehicle->GameplayDirector() ? vehicle->GameplayDirector()->Player() : nullptr;
    return player && !player->IsInHideout() && !player->Health()->Dead() ? player->Sceneling() : nullptr;
}

Ref<engine::Sceneling> ArmyAIController::GetVisibleTargetInRange(float range) {
    const auto target = GetTarget();
    if (!target || Distance(target->Position(), Position()) > range) return {};
    bool vehicleHit = false;
    // A target was found, so the director and the player are known to exist here.
    const auto player = vehicle->GameplayDirector()->Player();
    return AIUtils::CanSeePlayer(raycastPosition->Position(), player, range, PLAYER_VERTICAL_OFFSET, vehicleHit)
               ? target
               : nullptr;
}

// Hands the vehicle to physics until the timer ends; OnUpdate then undoes both switches.
void ArmyAIController::Paralyze(float seconds) {
    paralyzeTimer.Run(seconds);
    navAgent->SetEnabled(false);
    SetTumbling(true);
}

void ArmyAIController::OnUpdate() {
    constexpr float Upright = 0.9f; // cosine of about 26 degrees
    // Returning here freezes the state machine, so no state changes and nothing fires while
    // paralysed.
    if (paralyzeTimer.InProgress()) return;
    if (paralyzeTimer.Done()) {
        paralyzeTimer.Stop();
        // Up().y is the cosine of the tilt: at 20 degrees it is 0.94 and the vehicle recovers, at
        // 30 it is 0.87 and it is destroyed.
        if (Sceneling()->Up().y <= Upright) health->Kill({}, DamageTypes::None, 0);
        navAgent->SetEnabled(true);
        SetTumbling(false);
    }
    aiStateMachine->Update();
}

class MechAIController final : public ArmyAIController {
    ENGINE_TYPE(MechAIController)
public:
    void Move(Vector3 direction) override {
        constexpr float SightRange = 50, Tolerance = 10; // metres, degrees
        const float angle = SignedAngle(Sceneling()->Forward(), direction.Flat(), Vector3::Up);
        const auto target = GetVisibleTargetInRange(SightRange);
        // The cabin follows a player seen within 50 metres even if the weapons can't reach him,
        // and otherwise faces ahead.
        cabineRotator->RotateTo(target ? target->Position() : Position() + Sceneling()->Forward());
        // Turning is all or nothing, with a dead band of 10 degrees that keeps the legs from
        // jittering around the course. Any nonzero direction counts as full forward input,
        // whatever its length.
        mechController->Move(std::abs(angle) > Tolerance ? Sign(angle) : 0, direction.Unit().Length());
    }

    void RotateTo(Vector3 position) override {
        const float angle = SignedAngle(Sceneling()->Forward(), (position - Position()).Flat(), Vector3::Up);
        cabineRotator->RotateTo(position);
        // The cabin covers small angles alone. With a maxAngle of 90, a target 30 degrees off
        // leaves the legs still, while one 50 degrees off turns them too.
        if (std::abs(angle) >= cabineRotator->maxAngle / 2) mechController->Move(Sign(angle), 0);
    }

    void Attack(const Ref<engine::Sceneling>& target) override {
        for (const auto& list : weaponControllers) {
            const auto weapon = list->GetCurrentWeapon();
            if (!weapon) continue;
            // Aims from the weapon's own attack position, so each weapon gets its own direction
            // and its own range check. A range of 0 or less means no limit.
            const Vector3 direction =
                target->Position() + Vector3::Up * PLAYER_VERTICAL_OFFSET - weapon->AttackPosition()->Position();
            if (weapon->Range() > 0 && direction.Length() > weapon->Range()) continue;
            weapon->GetSceneling()->SetForward(direction.Unit());
            list->LaunchWeapon();
        }
    }

private:
    static float Sign(float angle) { return angle >= 0 ? 1 : -1; }
    // Looks the component up on each call, because the base OnInitialize asks before this class
    // has filled its own fields.
    bool IsAirborne() const override { return bool(FindComponent<MechJetpack>()); }
    void SetTumbling(bool isTumbling) override { body->SetKinematic(!isTumbling); }

    void OnInitialize() override {
        ArmyAIController::OnInitialize();
        mechController = FindComponent<MechController>();
        cabineRotator = FindInChildren<MechCabinRotator>();
        navAgent->SetEnabled(!IsAirborne());
        navAgent->SetSpeed(mechController->MaxForwardSpeed);
        cabineRotator->Type = MechCabinRotator::ControlType::Target;
        mechController->SetIsActive(true);
    }

    Ref<MechController> mechController;
    Ref<MechCabinRotator> cabineRotator;
};

class TankAIController final : public ArmyAIController {
    ENGINE_TYPE(TankAIController)
public:
    static constexpr float DEFAULT_WEAPON_RANGE = 20; ///< metres

    void Move(Vector3 direction) override {
        constexpr float TurnRate = 0.7f, FullTurn = 45; // 1/s; degrees off course for full steering
        // Cleared first, so that a zero direction leaves the tracks without input while the turret
        // is still handled.
        velocity = rotation = 0;
        if (const auto target = GetVisibleTargetInRange())
            RotateTo(target->Position());
        else
            tankTower->SetState(TankTowerState::Home);
        if (direction == Vector3::Zero) return;
        // Steering grows with the error: 22.5 degrees off course gives 0.5, and 45 or more gives
        // 1.
        rotation = engine::Clamp(SignedAngle(Sceneling()->Forward(), direction.Flat(), Vector3::Up) / FullTurn, -1, 1);
        // Closes a fraction of the remaining angle each frame, about 1.2 percent at 60 frames per
        // second, so the turn slows as it nears the course.
        Sceneling()->SetRotation(
            Lerp(Sceneling()->Rotation(), Quaternion::Look(direction), engine::Time::Delta() * TurnRate));
        velocity = navAgent->Velocity().Unit().Length();
    }

    void RotateTo(Vector3 position) override { tankTower->RotateToTarget(position); }

    void Attack(const Ref<engine::Sceneling>& target) override {
        constexpr float Tolerance = 10, MaxSwivel = 30; // degrees
        const Vector3 toTarget = target->Position() - Position();
        // Holds fire until the turret points within 10 degrees of the target. Height is ignored
        // here, since the mounts below do the pitching.
        if (Angle(tankTower->Sceneling()->Forward().Flat(), toTarget.Flat()) > Tolerance) return;
        for (const auto& list : weaponControllers) {
            const auto weapon = list->GetCurrentWeapon();
            if (!weapon || (weapon->Range() > 0 && toTarget.Length() > weapon->Range())) continue;
            // An Rpg is aimed at the player's feet, other guns a metre higher.
            const float lift = weapon->GetGunType() == GunType::Rpg ? 0 : PLAYER_VERTICAL_OFFSET;
            const auto mount = list->Sceneling();
            mount->LookAt(target->Position() + Vector3::Up * lift);
            // Limits the mount to 30 degrees from its rest pose: if the target needs 50, it stops
            // at 30 and fires from there.
            mount->SetLocalRotation(RotateTowards(Quaternion::Identity, mount->LocalRotation(), MaxSwivel));
            list->LaunchWeapon();
        }
    }

private:
    float DefaultWeaponRange() const override { return DEFAULT_WEAPON_RANGE; }

    void OnInitialize() override {
        ArmyAIController::OnInitialize();
        tankController = FindComponent<TankController>();
        tankTower = FindInChildren<Vehicles::Tanks::TankTowerControl>();
        // Kept so that SetTumbling can restore the authored constraints after paralysis has lifted
        // them.
        constraints = body->Frozen();
        // Converts km/h to m/s: 36 becomes 10.
        navAgent->SetSpeed(tankController->maxSpeed / 3.6f);
        tankTower->SetState(TankTowerState::Target);
        FindComponent<TankManager>()->Active = true;
    }

    void OnUpdate() override {
        ArmyAIController::OnUpdate();
        // Reading also resets both values, so in a frame without a call to Move, as during
        // paralysis, the tracks get zero rather than the last input.
        tankController->MoveAI(std::exchange(velocity, 0.0f), std::exchange(rotation, 0.0f));
    }

    void SetTumbling(bool isTumbling) override {
        body->SetFrozen(isTumbling ? engine::Freeze::Nothing : constraints);
        isTumbling ? body->ResetInertia() : body->SetInertia(tankController->innertiaTensor);
    }

    Ref<TankController> tankController;
    Ref<Vehicles::Tanks::TankTowerControl> tankTower;
    float velocity = 0, rotation = 0; ///< 0..1 and -1..1, collected in a frame for the tracks
    engine::Freeze constraints = engine::Freeze::Nothing;
};

}

ENGINE_DESCRIBE(App::ArmyAIController) {
    ENGINE_FIELD(raycastPosition);
    ENGINE_FIELD(weaponRange);
}
ENGINE_DESCRIBE(App::MechAIController) {}
ENGINE_DESCRIBE(App::TankAIController) {}
