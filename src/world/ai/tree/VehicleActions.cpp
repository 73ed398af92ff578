// Actions for getting into, riding and leaving vehicles, for arrests, and for the customers of jobs.
#include "engine/navigation/NavObstacle.h"
#include "world/ai/BehaviourTree.h"
#include "world/ai/tree/AITask.h"
#include "world/characters/Speech.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/jobs/MissionManager.h"
#include "world/jobs/fastfood/FastFoodDelivery.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/StreetVehicleModesHelper.h"
#include "world/vehicles/VehicleHandleSensor.h"
#include "world/weapons/WeaponsComponent.h"

namespace App::Tasks {
namespace {

/// A former customer becomes an ordinary citizen, who despawns when far away.
void ReleaseCustomer(EnemyBlackboard& blackboard) {
    // 0 stands for "no mission"; `TryCancelMission` and `ExitVehicle` test for it.
    blackboard.SetValue(Key::MissionID, 0);
    // An NPC that belongs to a quest keeps its exemption from despawning by distance.
    if (blackboard.GetValue<std::string>(Key::QuestID).empty()) blackboard.SetValue(Key::IgnoreDespawnDistance, false);
}

// False for every mode when the vehicle is not a street vehicle. Callers rely on this:
// `!IsInMode(car, Free)` is true for an ordinary car.
bool IsInMode(const VehicleComponents& vehicle, StreetVehicleMode mode) {
    return vehicle.IsStreetVehicle() && vehicle.streetVehicleModesHelper &&
           vehicle.streetVehicleModesHelper->Mode() == mode;
}

/// Whether somebody else is at the driver's door already.
bool IsDoorTaken(const VehicleComponents& vehicle, const EnemyAgent& one) {
    const auto people = one.GameplayDirector()->GetManager<HumanSpawner>();
    return people && people->SpawnedEnemies().Find([&](const auto& other) {
        const auto sensor = other && other != &one && other->IsAlive() ? other->VehicleHandleSensor() : nullptr;
        // Aiming at the handle is not enough, the sensor must have touched it. Several NPCs can
        // thus run for the same door without blocking each other, until the first one arrives.
        return sensor && sensor->GetTargetHandle() == vehicle.handleTrigger && sensor->TargetTriggered();
    });
}

}
}

/// Nobody else is about to pull the target out of his vehicle.
AI_CONDITION(IsTargetDoorFree) {
    const auto human = Target().As<HumanAgent>();
    const auto vehicle = human ? human->GetVehicle() : nullptr;
    return vehicle && !IsDoorTaken(*vehicle, *EnemyOwner);
}

AI_INSTANT_ACTION(ExitVehicle) {
    const auto driver = EnemyOwner->GetActiveVehicleDriver();
    if (!driver) return false;
    // Read before `Stop()`, so that the steps below do not depend on what leaving does to the
    // blackboard.
    const bool isPassenger = Read<bool>(Key::IsPassenger);
    driver->Stop();
    if (isPassenger) {
        EnemyOwner->BTBlackboard()->SetVariableValue(BTBlackboardVariables::PassengerVehicle, {});
        Blackboard().ResetToDefault(Key::TransportDestination);
    }
    const auto missions = GameplayDirector->GetManager<MissionManager>();
    const bool isFinished = missions && missions->FinishMission(Read<int>(Key::MissionID), true);
    // A finished mission releases him in either seat. A passenger with mission ID 0 had no job to
    // finish and is released too. With ID 7 and a `FinishMission` that returns false, he keeps
    // both the ID and his protection from despawning.
    if (isFinished || (isPassenger && Read<int>(Key::MissionID) == 0)) ReleaseCustomer(Blackboard());
    return true;
}

AI_INSTANT_ACTION(FinishFoodDelivery) {
    const auto object = Read<Ref<engine::Sceneling>>(Key::JobSpot);
    const auto spot = object ? object->FindComponent<FastFoodDeliverySpot>() : nullptr;
    if (!spot) return false;
    spot->CompleteDelivery();
    // With the spot forgotten, a second run fails at the check above instead of completing the
    // same delivery twice.
    Blackboard().ResetToDefault(Key::JobSpot);
    ReleaseCustomer(Blackboard());
    return true;
}

// Succeeds in every case, so a sequence can run it without knowing whether there is a mission. The
// customer is released even when no manager exists to be told.
AI_INSTANT_ACTION(TryCancelMission) {
    const int key = Read<int>(Key::MissionID);
    if (key == 0) return true;
    if (const auto missions = GameplayDirector->GetManager<MissionManager>()) missions->FinishMission(key, false);
    ReleaseCustomer(Blackboard());
    return true;
}

namespace App::Tasks {

using VehicleVariable = TreeVariable<Ref<VehicleComponents>>;

/// An action on the vehicle that the NPC's target sits in.
class TargetVehicleAction : public AIEntityAction {
    ENGINE_TYPE(TargetVehicleAction)
protected:
    /// Empty unless its driver can be pulled out.
    Ref<VehicleComponents> OpenableTargetVehicle() const {
        // Filled by `IsSittingInOpenableVehicle` as an output argument; it counts only when that
        // call returns true.
        Ref<VehicleComponents> vehicle;
        const auto human = Target().As<HumanAgent>();
        return human && human->IsSittingInOpenableVehicle(vehicle) ? vehicle : nullptr;
    }
    /// Aims the handle sensor at the driver's door, and answers whether it can be opened from here now.
    bool CanOpenDriverDoor(const VehicleComponents& vehicle, const AbstractVehicleDriver& ownDriver) const {
        const auto& sensor = EnemyOwner->VehicleHandleSensor();
        // Set only on a change, because setting the same handle again resets a touch already
        // registered. `Runnable` is asked after this, once the sensor points at the right door.
        if (sensor->GetTargetHandle() != vehicle.handleTrigger) sensor->SetTargetHandle(vehicle.handleTrigger);
        return ownDriver.Runnable(true, false) && vehicle.OpenableVelocity();
    }
};

class SetTargetVehicle final : public AIEntityAction {
    ENGINE_TYPE(SetTargetVehicle)
    void OnStart() override {
        const auto human = Target().As<HumanAgent>();
        const auto vehicle = human ? human->GetVehicle() : nullptr;
        // On failure the variable keeps its earlier value, so read it only after a success. Any
        // vehicle is accepted here, also one that cannot be opened.
        if (vehicle) Set(Vehicle, vehicle);
        EndAction(bool(vehicle));
    }

    VehicleVariable Vehicle;
};

/// Chases the target's vehicle to its driver's door. Whoever doesn't get there for a while finds it `IsOutOfReach`.
class GoToTargetVehicle final : public TargetVehicleAction {
    ENGINE_TYPE(GoToTargetVehicle)
    void OnStart() override {
        const auto vehicle = OpenableTargetVehicle();
        if (vehicle && vehicle->NavmeshObstacle) vehicle->NavmeshObstacle->SetCarving(true); // else he walks into it
        // Forgets the place of the previous attempt, so that the first call of `IsHeldUp` begins a
        // new measurement.
        m_PlaceToLeave = {};
        // Cleared at each start; otherwise the verdict of an earlier failure would still be read
        // during this attempt.
        Set(IsOutOfReach, false);
    }
    void OnUpdate(float deltaTime) override {
        const auto vehicle = OpenableTargetVehicle();
        const auto driver = EnemyOwner->GetDriver(vehicle);
        if (!driver || driver->Running() || !Target().As<HumanAgent>()->IsSittingInAnyVehicle())
            return EndAction(false);
        if (CanOpenDriverDoor(*vehicle, *driver)) {
            constexpr std::array Orders{70768, 70769, 70770, 70771, 71320, 71321,
                                        71322, 71323, 71324, 71325, 71326, 71327};
            Speech::SayNext(Transform, Orders, 0);
            return EndAction(true);
        }
        // Written before the action ends, so that the tree can tell this failure from the others.
        // The call also has to be made on each walking update, because `HasTriedLong` recognises a
        // new attempt by the time since its last call.
        Set(IsOutOfReach, HasTriedLong(*vehicle));
        if (Get(IsOutOfReach)) return EndAction(false);
        if (IsHeldUp(deltaTime)) m_LastDestination = {}; // the way round it may be new
        WalkTo(vehicle->handleTrigger->Position(), m_LastDestination, Get(Speed), 0);
    }
    void OnStop() override { m_LastDestination = {}; }
    bool IsHeldUp(float deltaTime) {
        constexpr float Patience = 1, Step = 0.5f; // seconds, metres
        m_StoodFor += deltaTime;
        // Still near the remembered place, but not for long enough yet: keep counting. Standing
        // still for 0.9 s ends here.
        if (Distance(Position(), m_PlaceToLeave) < Step && m_StoodFor < Patience) return false;
        // Reached after 1 s, or as soon as he is half a metre away. Only the first case is a
        // hold-up. Both start a new measurement, so someone who keeps standing is reported about
        // once a second and not on each update.
        const bool isHeldUp = Distance(Position(), m_PlaceToLeave) < Step;
        m_PlaceToLeave = Position();
        m_StoodFor = 0;
        return isHeldUp;
    }

    /// On one spot, also over several attempts. Whoever waits for somebody at the door has not tried.
    bool HasTriedLong(const VehicleComponents& vehicle) {
        constexpr double Patience = 4, Pause = 2; // seconds
        constexpr float Spot = 2;                 // metres
        const double now = engine::Time::Now();
        // `exchange` stores the current time and returns that of the previous call. Failing and
        // starting again 1.5 s later continues the same attempt; a gap of 3 s begins a new one.
        const bool isNewAttempt = now - std::exchange(m_LastTry, now) > Pause;
        // Each of these restarts the clock: a new attempt, more than 2 m of progress, or somebody
        // else at the door. If none occurs after t = 10, the answer is still false at 14 and
        // becomes true just after it.
        if (isNewAttempt || Distance(Position(), m_TriedAt) > Spot || IsDoorTaken(vehicle, *EnemyOwner)) {
            m_TriedAt = Position();
            m_TriedSince = now;
        }
        return now - m_TriedSince > Patience;
    }

    TreeVariable<float> Speed; ///< as "Forward"
    TreeVariable<bool> IsOutOfReach;
    // `OnStop` clears only the first of these. `m_TriedAt` and the two times below survive it,
    // which lets `HasTriedLong` count across attempts.
    Vector3 m_LastDestination, m_PlaceToLeave, m_TriedAt;
    float m_StoodFor = 0;                   ///< seconds near that place
    double m_TriedSince = 0, m_LastTry = 0; ///< game time
};

/// Throws the target out of its stopped car or off its bike.
class PullOutDriver final : public TargetVehicleAction {
    ENGINE_TYPE(PullOutDriver)
    void OnStart() override {
        const auto vehicle = OpenableTargetVehicle();
        const auto driver = EnemyOwner->GetDriver(vehicle);
        // Checked again although the walk ended at an open door, since the car may have moved or
        // the target left it in the meantime.
        if (!driver || !CanOpenDriverDoor(*vehicle, *driver)) return EndAction(false);
        // Kept for the whole action, so that a change of the NPC's target halfway does not turn
        // the outcome towards somebody else.
        m_Target = Target().As<HumanAgent>();
        m_Driver = driver;
        if (EnemyOwner->WeaponsComponent) EnemyOwner->WeaponsComponent->Disarm();
        constexpr int FirstWords = 71340, WordsCount = 9;
        Speech::SayNext(Transform, FirstWords, WordsCount, 0);
        HoldStill();
        NavMeshAgent->SetEnabled(false);
    }
    void OnUpdate(float) override {
        if (!m_Target) return EndAction(false);
        // `Run` may refuse at first. It is tried again on each update until it starts, and nothing
        // below is evaluated before that.
        if (!m_IsRunning && !(m_IsRunning = m_Driver->Run(true, true, false))) return;
        const bool isThrowing = AnimatorHandler->ThrowOutDriverState().Running() ||
                                AnimatorHandler->ThrowOutBikeDriverState().Running() ||
                                AnimatorHandler->ThrowOutBicycleDriverState().Running();
        // The outcome is judged only once none of the three throwing animations is running. A
        // target no longer seated is a success; one still seated is a failure only when the NPC's
        // own driver has ended too. Otherwise it waits on.
        if (isThrowing || !IsActing()) return;
        if (!m_Target->IsSittingInOpenableVehicle())
            EndAction(true);
        else if (!m_Driver->Running())
            EndAction(false); // the car got away
    }
    void OnStop() override {
        Controller().BlockMovement = false;
        NavMeshAgent->SetEnabled(true);
        // The member is emptied before `Stop()`, so nothing that reacts to the stop finds a driver
        // here to stop again.
        if (const auto driver = std::exchange(m_Driver, {}); driver && driver->Running()) driver->Stop();
        m_IsRunning = false;
    }

    Ref<AbstractVehicleDriver> m_Driver;
    Ref<HumanAgent> m_Target;
    bool m_IsRunning = false;
};

/// Walks to a door of `Vehicle`, or to a street vehicle that lies on the ground.
class GoToVehicle final : public AIEntityAction {
    ENGINE_TYPE(GoToVehicle)
    void OnStart() override {
        // Setting the same handle again would reset the sensor that he touches already.
        const auto sensor = EnemyOwner->VehicleHandleSensor();
        if (const auto vehicle = Get(Vehicle); vehicle && sensor->GetTargetHandle() != GoToPoint(*vehicle))
            sensor->SetTargetHandle(GoToPoint(*vehicle));
        // The vehicle carves the mesh, so the handle is only within reach from its very edge.
        m_StoppingDistance = NavMeshAgent->StoppingDistance();
        NavMeshAgent->SetStoppingDistance(0.1f);
        NavMeshAgent->SetAvoidanceQuality(engine::Avoidance::High);
    }
    void OnUpdate(float) override {
        const auto vehicle = Get(Vehicle);
        const auto driver = EnemyOwner->GetDriver(vehicle);
        const auto point = driver && vehicle->IsSpawned() ? GoToPoint(*vehicle) : nullptr;
        // Also fails when there is no handle to walk to. With a limit of 30 he gives up at 31
        // metres, even if the vehicle drove away from him.
        if (!point || (Get(MaxValidDistance) > 0 && Distance(Position(), point->Position()) > Get(MaxValidDistance)))
            return EndAction(false);
        // The player's own vehicle may be entered only as a passenger.
        if (vehicle->IsPlayerOwner && !Get(IsPassanger)) return EndAction(false);
        // The first argument is false only for a free street vehicle, which `GoToPoint` approaches
        // at its body and not at a handle. The second is true for any street vehicle and for
        // passengers.
        if (driver->Runnable(!IsInMode(*vehicle, StreetVehicleMode::Free),
                             vehicle->IsStreetVehicle() || Get(IsPassanger)))
            return EndAction(true);
        WalkTo(point->Position(), m_LastDestination, Get(Speed), 0);
    }
    void OnStop() override {
        m_LastDestination = {};
        // Must run on every way out, since the agent is shared with other actions. The stopping
        // distance returns to the value saved in `OnStart`; the avoidance goes to a fixed
        // `Medium`.
        NavMeshAgent->SetStoppingDistance(m_StoppingDistance);
        NavMeshAgent->SetAvoidanceQuality(engine::Avoidance::Medium);
    }

    Ref<engine::Sceneling> GoToPoint(const VehicleComponents& vehicle) const {
        // A free street vehicle is approached itself. Otherwise only a passenger of a vehicle with
        // doors uses the passenger handle; on a street vehicle both share `handleTrigger`. If the
        // chosen handle is null, `OnUpdate` fails.
        if (IsInMode(vehicle, StreetVehicleMode::Free)) return vehicle.Sceneling();
        return Get(IsPassanger) && !vehicle.IsStreetVehicle() ? vehicle.passengerHandleTrigger : vehicle.handleTrigger;
    }

    VehicleVariable Vehicle;
    TreeVariable<float> Speed; ///< as "Forward"
    TreeVariable<bool> IsPassanger;
    TreeVariable<float> MaxValidDistance; ///< metres; 0 is no limit
    float m_StoppingDistance = 0;         ///< to restore
    Vector3 m_LastDestination;
};

/// Fails when the entry is refused or broken off.
class EnterVehicle final : public AIEntityAction {
    ENGINE_TYPE(EnterVehicle)
    void OnStart() override {
        const auto vehicle = Get(Vehicle);
        m_Driver = vehicle && vehicle->IsSpawned() ? EnemyOwner->GetDriver(vehicle) : nullptr;
        if (!m_Driver) return EndAction(false);
        HoldStill();
        const auto carDriver = m_Driver.As<CarDriver>();
        // Street vehicles come first, whatever the seat. A car passenger has an entry of his own
        // in `CarDriver`; everything else, such as the driver of a car or the passenger on another
        // kind of vehicle, goes through `Run` with the seat as its last argument.
        if (vehicle->IsStreetVehicle())
            m_Driver->Run(false, false, false);
        else if (carDriver && Get(IsPassenger))
            carDriver->RunPassenger(true);
        else
            m_Driver->Run(false, true, Get(IsPassenger));
        NavMeshAgent->SetEnabled(false);
    }
    void OnUpdate(float) override {
        const auto vehicle = Get(Vehicle);
        // A refused entry shows up here: its driver is not running at the next update, and the
        // action fails.
        if (!vehicle || !vehicle->IsSpawned() || !m_Driver->Running()) return EndAction(false);
        // Being seated is not enough while he is still throwing out the previous driver.
        if (AnimatorHandler->ThrowOutDriverState().Running() || !EnemyOwner->IsSittingInAnyVehicle()) return;
        // A street vehicle is handed over only once it has switched to its AI mode.
        if (vehicle->IsStreetVehicle() && !IsInMode(*vehicle, StreetVehicleMode::AI)) return;
        // Has to precede `EndAction`: `OnStop` tells a completed entry from an aborted one by
        // whether the controller has a `RunningDriver`.
        Controller().DriveVehicle(vehicle, Get(IsPassenger));
        EndAction(true);
    }
    void OnStop() override {
        const auto driver = std::exchange(m_Driver, {});
        // Nothing was started, or the controller has the ride already. In the second case the
        // movement must stay blocked and the agent off, because he is sitting in the vehicle.
        if (!driver || Controller().RunningDriver) return;
        // An entry in progress continues: the controller takes it over, so that the tree can get him out again.
        if (driver->Running() && driver->IsPassenger()) return Controller().DriveVehicle(driver->Vehicle(), true);
        // Only an aborted entry to the driver's seat gets here still running. It is stopped, and
        // he is put back on his feet.
        if (driver->Running()) driver->Stop();
        Controller().BlockMovement = false;
        NavMeshAgent->SetEnabled(true);
    }

    VehicleVariable Vehicle;
    TreeVariable<bool> IsPassenger;
    Ref<AbstractVehicleDriver> m_Driver;
};

/// Rides until it is out again. A driver abandons a burning ride or a damaged car; a passenger never does.
class DrivingVehicle final : public AIEntityAction {
    ENGINE_TYPE(DrivingVehicle)
    void OnStart() override {
        m_IsStopping = false;
        m_ExitTimer = 0;
        Controller().AbortMovement();
        Blackboard().ResetToDefault(Key::IsWaitingForPickup);
        // Taken once for the whole ride, so a later change of the key does not turn a passenger
        // into someone who abandons the vehicle.
        m_IsPassenger = Read<bool>(Key::IsPassenger);
    }
    void OnUpdate(float deltaTime) override {
        // Once the countdown runs, nothing else is looked at. With 0.5 s and updates of 0.1 s it
        // ends about five updates after he got out.
        if (m_ExitTimer > 0) {
            if ((m_ExitTimer -= deltaTime) <= 0) EndAction(true);
            return;
        }
        const auto driver = Controller().RunningDriver;
        if (!driver) {
            m_IsStopping = true;
            // A time of 0 or less ends the action in the same update, since the countdown above
            // would never begin.
            if ((m_ExitTimer = Get(ExitTime)) <= 0) EndAction(true);
        } else if (!m_IsStopping && !m_IsPassenger && ShouldAbandon(driver)) {
            // Makes sure that `Stop()` is called once only. The action then waits for the
            // controller's driver to disappear, which starts the exit time.
            m_IsStopping = true;
            driver->Stop();
        }
    }

    bool ShouldAbandon(const Ref<AbstractVehicleDriver>& driver) const {
        // Fire on the NPC himself comes first and overrides `StayInCar`.
        if (EnemyOwner->HumanFireManager() && EnemyOwner->HumanFireManager()->IsBurning()) return true;
        // For a car without `StayInCar`, damage alone decides and the rule below is not reached.
        if (const auto car = driver.As<CarDriver>(); car && !car->StayInCar) return car->ReceivedEnoughDamage();
        // Police on a street vehicle or motorbike get off as soon as they have a target; others
        // stay on.
        return driver->Vehicle() && driver->Vehicle()->IsStreetVehicleOrMotorbike() && EnemyOwner.Is<CopEnemyAgent>() &&
               Target();
    }

    TreeVariable<float> ExitTime{0.5f}; ///< seconds that it goes on after he is out
    float m_ExitTimer = 0;
    bool m_IsStopping = false, m_IsPassenger = false;
};

/// Waits until the vehicle has stopped with its passenger door near the NPC, or near its pickup position.
class WaitForVehicleArrival final : public AIEntityAction {
    ENGINE_TYPE(WaitForVehicleArrival)
    void OnStart() override { Controller().AbortMovement(); }
    void OnUpdate(float) override {
        const auto vehicle = Get(PassangerVehicle);
        if (!vehicle || !vehicle->IsSpawned() || vehicle->Health()->Dead()) return EndAction(false);
        const Vector3 pickup = Read<Vector3>(Key::PickupPosition);
        // A vehicle without a passenger handle is measured from its own position.
        const auto door = vehicle->passengerHandleTrigger ? vehicle->passengerHandleTrigger : vehicle->Sceneling();
        // An agreed pickup position replaces the NPC's own. The limit has a floor: a `MinDistance`
        // of 3 still gives 5, while 8 gives 8. Both the distance and the speed must fit in the
        // same update.
        if (vehicle->OpenableVelocity() &&
            Distance(door->Position(), IsSet(pickup) ? pickup : Position()) < std::max(Get(MinDistance), 5.0f))
            EndAction(true);
    }

    VehicleVariable PassangerVehicle;
    TreeVariable<float> MinDistance{5}; ///< metres, at least 5
};

class GetFoodTruckCustomerPosition final : public AIEntityAction {
    ENGINE_TYPE(GetFoodTruckCustomerPosition)
    void OnStart() override {
        const auto vehicle = Get(Vehicle);
        const auto job = vehicle ? vehicle->GetVehicleComponent<FastFoodDeliveryDispatching>() : nullptr;
        if (job) Set(Result, job->CustomerPlace());
        // Success means that the vehicle has the dispatching component; the place it returned is
        // not tested.
        EndAction(bool(job));
    }

    VehicleVariable Vehicle;
    TreeVariable<Ref<engine::Sceneling>> Result;
};

}

ENGINE_DESCRIBE(App::Tasks::TargetVehicleAction) {}
ENGINE_DESCRIBE(App::Tasks::SetTargetVehicle) { ENGINE_FIELD(Vehicle); }
ENGINE_DESCRIBE(App::Tasks::GoToTargetVehicle) {
    ENGINE_FIELD(Speed);
    ENGINE_FIELD(IsOutOfReach);
}
ENGINE_DESCRIBE(App::Tasks::PullOutDriver) {}
ENGINE_DESCRIBE(App::Tasks::GoToVehicle) {
    ENGINE_FIELD(Vehicle);
    ENGINE_FIELD(Speed);
    ENGINE_FIELD(IsPassanger);
    ENGINE_FIELD(MaxValidDistance);
}
ENGINE_DESCRIBE(App::Tasks::EnterVehicle) {
    ENGINE_FIELD(Vehicle);
    ENGINE_FIELD(IsPassenger);
}
ENGINE_DESCRIBE(App::Tasks::DrivingVehicle) { ENGINE_FIELD(ExitTime); }
ENGINE_DESCRIBE(App::Tasks::WaitForVehicleArrival) {
    ENGINE_FIELD(PassangerVehicle);
    ENGINE_FIELD(MinDistance);
}
ENGINE_DESCRIBE(App::Tasks::GetFoodTruckCustomerPosition) {
    ENGINE_FIELD(Vehicle);
    ENGINE_FIELD(Result);
}
