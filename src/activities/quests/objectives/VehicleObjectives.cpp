// Objectives that hand the player a vehicle, have him destroy one, or park some for later.
#include "activities/quests/ObjectiveData.h"
#include "activities/quests/objectives/VehicleGameplayObjective.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/jobs/TaxiDispatching.h"
#include "world/population/DestroySceneling.h"
#include "world/population/SpawnPoint.h"
#include "world/population/SpawnUtils.h"
#include "world/population/vehicles/VehicleSpawnerBase.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/cars/CarPaint.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

namespace App {

using engine::List, engine::Ref, engine::Vector3;

// Vehicle steps of a quest share a base that takes the quest's used vehicle or spawns one, and
// listens for its death and its return to the pool. Settings are looked up on initialization,
// activation picks or requests the vehicle, and ConfigureVehicle must run before code relies on
// `vehicle`. Spawning may answer frames later, so `vehicle` can be empty in between. The derived
// objectives decide what destruction, despawning and deactivation mean, and which vehicles go back
// to the pool. The used vehicle in the quest's data carries a vehicle from one step to the next.
void VehicleGameplayObjective::OnInitialized() {
    if (!vehicleToSpawnID.empty()) settings = VehicleSpawnerBase::FindSettings(vehicleToSpawnID);
}

// Forgets the vehicle of an earlier try first. It stays empty when the objective spawns its own or
// the used vehicle is not valid, so derived classes must check it.
void VehicleGameplayObjective::OnActivated() {
    vehicle = {};
    if (!useVehicleFromData || !data->UsedVehicle().IsValid()) return;
    ConfigureVehicle(data->UsedVehicle().VehicleComponents());
    if (repairVehicle) vehicle->Repair();
}

// Stops listening for the vehicle's death, so that a wreck cannot call back into an objective that
// has failed or been reset.
void VehicleGameplayObjective::OnStateChanged() {
    if (CurrentState() == State::Failed || CurrentState() == State::Inactive) UnregisterListeners();
}

Vector3 VehicleGameplayObjective::GetNavigationPosition() const { return vehicle ? vehicle->Position() : Position(); }

// An objective needs a source for its vehicle: the quest's data or an ID to spawn.
bool VehicleGameplayObjective::OnValidateObjective() {
    return GameplayObjective::OnValidateObjective() && (useVehicleFromData || !vehicleToSpawnID.empty());
}

// Drops the death listener of the previous vehicle before `vehicle` changes, since
// UnregisterListeners reaches only the current one. AddUnique keeps a vehicle that is configured
// twice from calling back twice.
void VehicleGameplayObjective::ConfigureVehicle(const Vehicle& newVehicle) {
    UnregisterListeners();
    vehicle = newVehicle;
    if (vehicle->Health()) vehicle->Health()->OnDie().AddUnique(this, &VehicleGameplayObjective::OnVehicleDestroyed);
    vehicle->Despawned().AddUnique(this, &VehicleGameplayObjective::OnVehicleDespawned);
    if (const auto job = vehicle->GetVehicleComponent<TaxiDispatching>()) job->SetEnabled(enableJobs);
}

void VehicleGameplayObjective::OnVehicleDespawned(const Vehicle& despawned) {
    // The vehicle may serve someone else after its time in the pool, so this objective's
    // subscription goes and the taxi job is switched on again.
    despawned->Despawned().RemoveAll(this);
    if (const auto job = despawned->GetVehicleComponent<TaxiDispatching>()) job->SetEnabled(true);
    // A vehicle configured earlier may despawn after another has taken its place; then the current
    // one is left alone.
    if (vehicle != despawned) return;
    UnregisterListeners();
    vehicle = {};
}

void VehicleGameplayObjective::SpawnVehicle(std::function<void()> onSpawned) {
    const auto spawner =
        settings ? gameplayDirector->GetManager<VehiclesManager>()->GetVehicleSpawner(settings->Category()) : nullptr;
    if (!spawner) return;
    const auto place = spawnPosition ? spawnPosition : Sceneling();
    // Only the position is adjusted to free ground; the rotation still comes from the place
    // itself.
    const Vector3 position = isCheckSpawnPosition
                                 ? SpawnUtils::GetVehicleSpawnPositionBySpawnpoint(place->Position(), place->Forward(),
                                                                                   settings, isCheckSpawnMinRadius)
                                 : place->Position();
    spawner->SpawnVehicle(settings->ID(), position, place->Rotation(),
                          [self = Ref(this), onSpawned](const Vehicle& spawned) {
                              if (!spawned || !self || !self->IsActive()) return;
                              // Sets `vehicle` and its listeners first, because the callbacks
                              // passed in use `vehicle` at once.
                              self->ConfigureVehicle(spawned);
                              if (onSpawned) onSpawned();
                          });
}

void VehicleGameplayObjective::EnableDestroyer(bool isEnabled) const {
    if (const auto destroyer = vehicle ? vehicle->FindComponent<DestroySceneling>() : nullptr)
        destroyer->IsActive = isEnabled;
}

// Leaves the Despawned subscription in place on purpose of the pool: OnVehicleDespawned still has
// to restore the taxi job when the vehicle goes back.
void VehicleGameplayObjective::UnregisterListeners() {
    if (vehicle && vehicle->Health()) vehicle->Health()->OnDie().RemoveAll(this);
}

void WearShopColor(const Ref<VehicleComponents>& vehicle) {
    if (const auto paint = vehicle->GetVehicleComponent<CarPaint>()) paint->SetColor(CarPaint::ShopColor);
}

// Takes its own copy of the reference, because despawning may clear `vehicle` through
// OnVehicleDespawned while this runs. The occupants are put out before the vehicle goes to the
// pool.
bool VehicleGameplayObjective::TakeBack(Vehicle spawned) const {
    const auto player = Player();
    const auto ridden = player ? player->GetVehicle() : nullptr;
    if (spawned->driver && ridden && ridden->Settings() == spawned->Settings()) return false;
    if (player && spawned->passenger == player->Sceneling()) spawned->KickOffPassenger(true);
    spawned->KickOffCurrentDriver(true, false);
    spawned->Despawn();
    return true;
}

/// The player must take the driver's seat.
class ObjectiveUseVehicle final : public VehicleGameplayObjective {
    ENGINE_TYPE(ObjectiveUseVehicle)
private:
    void OnActivated() override {
        VehicleGameplayObjective::OnActivated();
        if (UseVehicleFromData()) return MarkVehicle();
        // Clears the used vehicle of an earlier step, so that the updates before the new one
        // arrives do not judge the objective by it.
        data->UsedVehicle().ClearData();
        SpawnVehicle([this] {
            // Later steps find the vehicle through the quest's data, as does the driver test in
            // OnUpdate.
            data->UsedVehicle().SetData(vehicle, false);
            MarkVehicle();
        });
    }

    void MarkVehicle() const {
        if (ShowQuestMarks() && vehicle) AddQuestMark(vehicle->sitPoint);
    }

    // The driver's seat is tested first, so that a player who has taken it finishes the step
    // before the other cases are looked at.
    void OnUpdate(float deltaTime) override {
        if (Player() && data->UsedVehicle().IsDriver(Player()->Sceneling()))
            Finish();
        else if (data->UsedVehicle().IsGone())
            Fail();
        else if (vehicle)
            KeepOnWheels(deltaTime);
    }

    /// Nobody gets into a car that lies on its roof or side, as his powers leave it.
    void KeepOnWheels(float deltaTime) {
        constexpr float Patience = 4, Upright = 0.5f; // seconds, cosine
        const auto object = vehicle->Sceneling();
        // The y part of the up vector is the cosine of the tilt. At 70 degrees it is about 0.34
        // and the time adds up; at 50 degrees it is about 0.64 and the count returns to 0.
        m_TimeOverturned = object->Up().y < Upright ? m_TimeOverturned + deltaTime : 0;
        if (m_TimeOverturned < Patience) return;
        // Keeps only the heading and lifts the vehicle by one unit, so that it is not turned into
        // the ground. Its speed is then cleared, or it would go on tumbling.
        object->SetPose(object->Position() + Vector3::Up, engine::Quaternion::Euler(0, object->EulerAngles().y, 0));
        vehicle->ResetVelocity();
    }

    void OnVehicleDestroyed() override {
        UnregisterListeners();
        vehicle->SetIsQuestLocked(false);
        Fail();
    }

    // Only a failed try gives the vehicle back, and only one spawned here. If TakeBack leaves it
    // with the player, `vehicle` keeps pointing to it.
    void OnDeactivated(ObjectiveDeactiveType type) override {
        if (!vehicle) return;
        RemoveQuestMark(vehicle->sitPoint);
        if (type == ObjectiveDeactiveType::Failed && !UseVehicleFromData() && TakeBack(vehicle)) vehicle = {};
    }

    float m_TimeOverturned = 0; ///< seconds
};

// Finishes when its target is destroyed or despawns. The target is either the quest's used vehicle
// or one spawned here in the shop colour.
class ObjectiveDestroyVehicle final : public VehicleGameplayObjective {
    ENGINE_TYPE(ObjectiveDestroyVehicle)
private:
    void OnActivated() override {
        VehicleGameplayObjective::OnActivated();
        // The used vehicle may already be gone when this step begins. No event would come for it
        // any more, so the first update finishes the objective.
        m_IsTargetGone = UseVehicleFromData() && data->UsedVehicle().IsGone();
        if (UseVehicleFromData())
            Guard();
        else
            SpawnVehicle([this] {
                WearShopColor(vehicle);
                Guard();
            });
    }

    /// The mark goes along: a power may carry the vehicle far away.
    void Guard() const {
        // Keeps the DestroySceneling component from acting on the target while the player is after
        // it.
        EnableDestroyer(false);
        if (ShowQuestMarks() && vehicle) AddQuestMark(vehicle->Sceneling());
    }

    // The mark and the destroyer are dealt with while `vehicle` is still set. Finish comes last,
    // because it ends the objective's activity.
    void OnVehicleDestroyed() override {
        RemoveQuestMark(vehicle->Sceneling());
        EnableDestroyer(true);
        UnregisterListeners();
        Finish();
    }

    void OnVehicleDespawned(const Vehicle& despawned) override {
        // The comparison must come before the base call, which clears `vehicle`. The |= keeps an
        // earlier true when some other vehicle despawns.
        m_IsTargetGone |= despawned == vehicle;
        VehicleGameplayObjective::OnVehicleDespawned(despawned);
    }

    void OnUpdate(float) override {
        if (m_IsTargetGone) Finish();
    }

    /// Otherwise the car of an abandoned quest would stay there forever.
    void OnDeactivated(ObjectiveDeactiveType) override {
        if (vehicle) RemoveQuestMark(vehicle->Sceneling());
        if (!UseVehicleFromData()) EnableDestroyer(true);
    }

    bool m_IsTargetGone = false; ///< without a wreck: one that the vacuum gun swallowed counts as destroyed
};

struct EmptyCarSpawnPoint {
    ENGINE_RECORD(EmptyCarSpawnPoint)
    std::string VehicleID;
    // The type is written with its namespace because the member has the same name, which would
    // otherwise change its meaning within the struct.
    Ref<App::SpawnPoint> SpawnPoint; ///< the objective itself when missing
};

/// Parks vehicles for later steps, and finishes without waiting for them.
class ObjectiveSpawnEmptyVehicles final : public VehicleGameplayObjective {
    ENGINE_TYPE(ObjectiveSpawnEmptyVehicles)
private:
    void OnActivated() override {
        VehicleGameplayObjective::OnActivated();
        for (const EmptyCarSpawnPoint& entry : m_SpawnPoints) Spawn(entry);
    }

    // Uses the entry's own ID and place instead of the base's fields. An ID without settings or a
    // spawner is passed over, and the other entries still spawn.
    void Spawn(const EmptyCarSpawnPoint& entry) {
        const auto item = VehicleSpawnerBase::FindSettings(entry.VehicleID);
        const auto spawner =
            item ? gameplayDirector->GetManager<VehiclesManager>()->GetVehicleSpawner(item->Category()) : nullptr;
        if (!spawner) return;
        const auto place = entry.SpawnPoint ? entry.SpawnPoint->Sceneling() : Sceneling();
        spawner->SpawnVehicle(entry.VehicleID, place->Position(), place->Rotation(),
                              [self = Ref(this)](const Vehicle& spawned) {
                                  // Unlike SpawnVehicle, this does not ask whether the objective
                                  // is active: it finishes on its first update, and vehicles may
                                  // arrive after that.
                                  if (!self || !spawned) return;
                                  self->m_SpawnedVehicles.Add(spawned);
                                  // With three entries, `vehicle` ends up as the last to arrive,
                                  // and only that one keeps a death listener. EnableDestroyer acts
                                  // on `vehicle`, so it has to follow this call.
                                  self->ConfigureVehicle(spawned);
                                  self->EnableDestroyer(false);
                              });
    }

    void OnUpdate(float) override { Finish(); }

    // A vehicle that has gone back to the pool leaves the list, or a later TakeAllBack would
    // despawn it while someone else uses it.
    void OnVehicleDespawned(const Vehicle& despawned) override {
        m_SpawnedVehicles.Remove(despawned);
        VehicleGameplayObjective::OnVehicleDespawned(despawned);
    }

    void OnDeactivated(ObjectiveDeactiveType type) override {
        if (type != ObjectiveDeactiveType::None) TakeAllBack();
    }
    /// The quest begins again: those of the last time would stand in the new ones.
    void OnReset() override { TakeAllBack(); }

    void TakeAllBack() {
        // The list is emptied before the loop, because a despawning vehicle may call
        // OnVehicleDespawned, which removes from the member list. The loop walks the old contents
        // undisturbed.
        for (const Vehicle& spawned : std::exchange(m_SpawnedVehicles, {}))
            if (spawned) TakeBack(spawned);
    }

    // Skips the base's check for a vehicle source, since the IDs here stand in the entries.
    bool OnValidateObjective() override { return GameplayObjective::OnValidateObjective() && !m_SpawnPoints.IsEmpty(); }

    List<EmptyCarSpawnPoint> m_SpawnPoints;
    List<Vehicle> m_SpawnedVehicles;
};

}

// The settings are left out because OnInitialized derives them from vehicleToSpawnID.
ENGINE_DESCRIBE(App::VehicleGameplayObjective) {
    ENGINE_FIELD(enableJobs);
    ENGINE_FIELD(useVehicleFromData);
    ENGINE_FIELD(vehicleToSpawnID);
    ENGINE_FIELD(spawnPosition);
    ENGINE_FIELD(repairVehicle);
    ENGINE_FIELD(isCheckSpawnPosition);
    ENGINE_FIELD(isCheckSpawnMinRadius);
}
ENGINE_DESCRIBE(App::ObjectiveUseVehicle) {}
ENGINE_DESCRIBE(App::ObjectiveDestroyVehicle) {}
ENGINE_DESCRIBE(App::EmptyCarSpawnPoint) {
    ENGINE_FIELD(VehicleID);
    ENGINE_FIELD(SpawnPoint);
}
// The spawned vehicles are run-time state, filled by the spawn callbacks, and so are not
// described.
ENGINE_DESCRIBE(App::ObjectiveSpawnEmptyVehicles) { ENGINE_FIELD(m_SpawnPoints); }
