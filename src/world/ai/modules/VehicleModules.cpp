/*
 * Ties an NPC to a vehicle in three ways: he goes back to his own bicycle or board and rides it,
 * boards the player's stopped vehicle as a customer, or walks up to a truck and waits there while
 * he chooses. Each update picks its step from the present state of vehicle, driver and mission, so
 * an interrupted step is simply tried again. Walking goes through the walker inherited from
 * AIModule, boarding through the agent's drivers. The two customers need their public fields
 * filled from outside, and give up once their mission key no longer matches the mission manager.
 */
#include "world/ai/modules/VehicleModules.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/AIScanner.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/IAIEntityBT.h"
#include "world/ai/NavmeshWalker.h"
#include "world/ai/modules/AITransitions.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/jobs/TaxiDispatching.h"
#include "world/jobs/fastfood/FastFoodDelivery.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/StreetVehicleModesHelper.h"
#include "world/vehicles/VehicleHandleSensor.h"

ENGINE_DESCRIBE(App::StreetVehicleAIModule) { ENGINE_FIELD(myVehicle); }
ENGINE_DESCRIBE(App::TaxiStopperAIModule) {}
ENGINE_DESCRIBE(App::FastFoodDeliveryStopperAIModule) { ENGINE_FIELD(freeWalkAIModule); }

namespace App {

using engine::Ref;

namespace {

// A body without VehicleComponents counts as not stopped, so a customer stands still instead of
// walking to it.
bool HasStoppedAt(const engine::Body& body, engine::Vector3 spot) {
    const auto vehicle = body.FindComponent<VehicleComponents>();
    return vehicle && vehicle->HasStoppedAt(spot);
}

}

// --- Street vehicles

std::array<Ref<AbstractVehicleDriver>, 4> StreetVehicleAIModule::Drivers() const {
    // An entry may be empty, so both loops over this array skip the missing ones.
    return {humanOwner->BicycleDriver(), humanOwner->GyroboardDriver(), humanOwner->SkateboardDriver(),
            humanOwner->UnicycleDriver()};
}

void StreetVehicleAIModule::OnEnable() {
    for (const auto& driver : Drivers()) {
        if (!driver) continue;
        // AddUnique keeps a second enabling from registering the handlers twice; OnDisable removes
        // them again.
        driver->BeforeRun().AddUnique(this, &StreetVehicleAIModule::OnBeforeRun);
        driver->AfterStop().AddUnique(this, &StreetVehicleAIModule::OnAfterStop);
    }
}

void StreetVehicleAIModule::OnDisable() {
    for (const auto& driver : Drivers()) {
        if (!driver) continue;
        driver->BeforeRun().RemoveAll(this);
        driver->AfterStop().RemoveAll(this);
    }
    AIModule::OnDisable();
}

// The nav agent is off during the ride, so that it and the vehicle do not both move the character.
void StreetVehicleAIModule::OnBeforeRun() { owner->NavMeshAgent()->SetEnabled(false); }
void StreetVehicleAIModule::OnAfterStop() { owner->NavMeshAgent()->SetEnabled(true); }

// Being in the mood to chase is not enough: the scanner must also have a track to the player. If
// either component is missing, he is not chasing.
bool StreetVehicleAIModule::IsChasingPlayer() const {
    const auto switcher = owner->GetAgentComponent<AITransitions>();
    const auto scanner = owner->GetAgentComponent<AIScanner>();
    return switcher && switcher->IsAfterWantedPlayer() && scanner && scanner->HasTrackToPlayer();
}

void StreetVehicleAIModule::OnUpdate(float) {
    if (!myVehicle || !myVehicle->IsSpawned()) {
        // The module is switched off before the event is raised, so a listener already finds it
        // disabled.
        SetEnabled(false);
        return OnLooseVehicle.Raise();
    }
    // A lying vehicle is approached itself, a standing one at its handle. Follow runs on every
    // update but only commands the walker when the target changes, for example once the vehicle
    // has been stood up.
    const bool isLying = myVehicle->streetVehicleModesHelper->Mode() == StreetVehicleMode::Free;
    Follow(isLying ? myVehicle->Sceneling() : myVehicle->handleTrigger, false);
    // Without a driver that fits the vehicle he only walks to it.
    if (const auto driver = humanOwner->GetDriver(myVehicle)) driver->Running() ? Ride(*driver) : GetOn(*driver);
}

void StreetVehicleAIModule::Ride(AbstractVehicleDriver& driver) {
    const PlayerAnimatorHandler& animator = *humanOwner->PlayerAnimatorHandler();
    const bool isChasing = IsChasingPlayer();
    // A chasing rider gets off near the player: at 16 metres he wants off, at 17 he rides on. A
    // rider who is not chasing ignores the distance and reacts only to an attack on the vehicle.
    const bool wantsOff =
        myVehicle->Health()->AttackedRecently(2) || (isChasing && Player() && DistanceTo(Player()->Sceneling()) < 17);
    if (wantsOff &&
        (animator.UseBicycle() || animator.UseGyroboard() || animator.UseSkateboard() || animator.UseUnicycle())) {
        // This is reached only while the animator reports one of the four ways of riding. Until
        // then the branch below still runs, even if he wants off.
        driver.Stop();
        owner->Health()->ApplyDamage(1, DamageTypes::Shot, {}, {}, 0); // keeps him from getting on again at once
    } else if (const auto following = myVehicle->GetFollowingVehicle();
               following && following->FollowingPlayer() != isChasing) {
        following->SetFollowingPlayer(isChasing);
    }
}

void StreetVehicleAIModule::GetOn(AbstractVehicleDriver& driver) {
    // The one point of damage that Ride deals on getting off counts for the owner's check here,
    // and that is what delays the next ride.
    if (myVehicle->Health()->AttackedRecently(5) || owner->Health()->AttackedRecently(5) ||
        AgentExtensions::IsRagdolled(owner))
        return;
    StreetVehicleModesHelper& modes = *myVehicle->streetVehicleModesHelper;
    // Standing the vehicle up changes its mode at once, so the test below would pass in the same
    // update. The timer holds him back for 0.3 seconds, about 18 frames at 60 frames a second.
    if (modes.Mode() == StreetVehicleMode::Free && DistanceTo(myVehicle->Sceneling()) < 1) {
        modes.SetEmptyStanding();
        getInVehicleTimer.Run(0.3f);
    }
    const bool isReady = modes.Mode() == StreetVehicleMode::EmptyStanding && !getInVehicleTimer.InProgress();
    if ((isReady || modes.Mode() == StreetVehicleMode::Player) && driver.Runnable(false, true)) {
        // The walker is stopped while the nav agent is still on, because OnBeforeRun switches the
        // agent off.
        Walker().Stop();
        driver.Run(false, false, false);
    }
}

// --- Taxi customers

void TaxiStopperAIModule::ResetStates() {
    // Without a vehicle OnUpdate returns at once. The mission key is kept, so OnDisable can still
    // recognise and close the mission after a reset.
    targetHandle = {};
    carRigidbody = {};
}

// The sensor gets the handle only here, so targetHandle has to be set before the module is
// enabled.
void TaxiStopperAIModule::OnEnable() { humanOwner->VehicleHandleSensor()->SetTargetHandle(targetHandle); }

void TaxiStopperAIModule::OnDisable() {
    if (humanOwner->CarDriver()->Running()) humanOwner->CarDriver()->Stop();
    AIModule::OnDisable();
    // The pickup spot forgets him when the ride starts. Still marked as a customer, he would never despawn.
    const auto customer = owner.As<IAIEntityBT>();
    // Clean up only for this module's own mission. With key 7 here and 7 on the blackboard the
    // entries are reset and the mission fails; with 8 on the blackboard both are left alone.
    if (!customer || customer->Blackboard()->GetValue<int>(EnemyBlackboardKey::MissionID) != missionKey) return;
    using enum EnemyBlackboardKey;
    for (const auto key : {MissionID, IsWaitingForPickup, IgnoreDespawnDistance})
        customer->Blackboard()->ResetToDefault(key);
    // Whoever fell or burned won't come any more: nobody shall wait for him.
    const auto missions = gameplayDirector ? gameplayDirector->GetManager<MissionManager>() : nullptr;
    if (missions) missions->FinishMission(missionKey, false);
}

void TaxiStopperAIModule::OnUpdate(float) {
    if (!carRigidbody || !Player()) return;
    CarDriver& driver = *humanOwner->CarDriver();
    // The distance is between the player and the vehicle, not the customer: a player who goes more
    // than 30 metres from it has abandoned the ride.
    const bool isLeftBehind = Distance(Player()->Position(), carRigidbody->Sceneling()->Position()) > 30;
    if (!isLeftBehind && driver.Runnable(true, false)) {
        driver.Run(false, true, true);
        return;
    }
    // Once the fields are reset, later updates return at the top until somebody sets them again.
    if (isLeftBehind || !gameplayDirector->GetManager<MissionManager>()->CompareMission(missionKey)) {
        if (driver.Running()) driver.Stop();
        return ResetStates();
    }
    const auto spots = gameplayDirector->GetManager<TaxiSpots>();
    const auto& spot = spots->TargetSpot();
    if (driver.Running()) {
        constexpr float Near = 10; // metres
        const auto taxi = carRigidbody->FindComponent<VehicleComponents>();
        // The target must be the destination: otherwise he would get out again at the pickup spot
        // where he has just boarded.
        if (spots->TargetIsDestination() && DistanceTo(spot->Sceneling()) < Near && taxi->OpenableVelocity()) Arrive();
    } else if (spot && HasStoppedAt(*carRigidbody, spot->Position())) {
        Follow(targetHandle, false);
    } else {
        // The vehicle has left the spot or is still rolling: he waits where he is and sets off
        // again when it stands there.
        Walker().Stop();
    }
}

void TaxiStopperAIModule::Arrive() {
    const auto taxi = carRigidbody->FindComponent<VehicleComponents>();
    // Only a vehicle with a TaxiDispatching component counts the ride; the mission succeeds with
    // any other too.
    if (const auto job = taxi->GetVehicleComponent<TaxiDispatching>()) job->CountRide();
    gameplayDirector->GetManager<MissionManager>()->FinishMission(missionKey, true);
    humanOwner->CarDriver()->Stop();
}

// --- Food customers

void FastFoodDeliveryStopperAIModule::ResetStates() {
    // The empty handle alone makes OnUpdate idle; spot and vehicle are kept.
    targetHandle = {};
    choosingFoodTimer.Stop();
}

void FastFoodDeliveryStopperAIModule::OnEnable() { humanOwner->VehicleHandleSensor()->SetTargetHandle(targetHandle); }

void FastFoodDeliveryStopperAIModule::OnUpdate(float) {
    if (!spot || !carRigidbody || !targetHandle) return;
    freeWalkAIModule->SetEnabled(false); // it comes on when he gets up from a fall
    if (!gameplayDirector->GetManager<MissionManager>()->CompareMission(missionKey)) {
        // ResetStates leaves these two, so they are cleared here when the mission ends early.
        spot = {};
        carRigidbody = {};
        ResetStates();
        SetEnabled(false);
        freeWalkAIModule->SetEnabled(true);
    } else if (choosingFoodTimer.Done()) {
        // The order matters: disabling this module stops the walker, so free walking is enabled
        // after it, and the delivery is reported last, when the module has finished its own work.
        choosingFoodTimer.Stop();
        SetEnabled(false);
        freeWalkAIModule->SetEnabled(true);
        spot->CompleteDelivery();
    } else if (choosingFoodTimer.InProgress() || !HasStoppedAt(*carRigidbody, spot->Position())) {
        // A running timer comes before the check of the truck: if it drives off during the five
        // seconds, he still finishes choosing and the delivery completes.
        Walker().Stop();
    } else if (Walker().TargetTransform() == targetHandle && DistanceTo(targetHandle) < 1) {
        // Being within a metre is not enough; the walker must also be heading for this handle.
        Walker().Stop();
        choosingFoodTimer.Run(5);
    } else {
        Follow(targetHandle, false);
    }
}

}
