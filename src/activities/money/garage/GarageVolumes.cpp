/*
 * Tracks which vehicles stand in a garage's inner and outer volume, and whether the player is
 * there. Trigger events go through Classify, which updates the player flag and returns the
 * vehicle, if any, to be listed or removed. GarageManager opens the door by the inner flag and
 * goes through both lists once it has closed; being listed does not yet mean being stored.
 */
#include "activities/money/garage/GarageVolumes.h"

#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/machines/VehicleAI.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::GarageInterior) {}
ENGINE_DESCRIBE(App::GarageExterior) {}

namespace App {

using engine::Collider, engine::Ref;

bool GarageInterior::IsPlayersVehicle(const Ref<VehicleComponents>& vehicle) const {
    const auto player = gameplayDirector->Player();
    return player && player->GetVehicle() == vehicle;
}

Ref<VehicleComponents> GarageInterior::Classify(const WhoIsResult& found, bool isEntering) {
    if (found.IsEmpty()) return {};
    const bool isOnFoot = found.Compare(WhoIs::Entities().Player);
    const auto vehicle = isOnFoot ? nullptr : found.sceneling->FindComponent<VehicleComponents>();
    // The player is present on foot or through his vehicle; on foot there is no vehicle to return.
    if (isOnFoot || (vehicle && IsPlayersVehicle(vehicle))) IsPlayerInside = isEntering;
    return vehicle;
}

void GarageInterior::Remove(const Ref<VehicleComponents>& vehicle) {
    // Also clears out entries whose vehicle is gone.
    Vehicles.RemoveAll([&](const auto& listed) { return !listed || listed.Get() == vehicle.Get(); });
}

bool GarageInterior::Overlaps(const Ref<VehicleComponents>& vehicle) const {
    const auto box = FindComponent<engine::BoxCollider>();
    std::array<Ref<Collider>, 64> found;
    // The query takes half extents, so a box 6 wide is passed as 3. Without a box nothing
    // overlaps.
    const int count =
        box ? engine::Physics::FindInBox(found, box->WorldBounds().Center(), box->Size() / 2, Sceneling()->Rotation())
            : 0;
    return std::ranges::any_of(std::span(found).first(size_t(count)), [&](const Ref<Collider>& collider) {
        return !collider->IsTrigger() && collider->Sceneling()->FindInParents<VehicleComponents>() == vehicle;
    });
}

void GarageInterior::OnGarageTriggerEnter(const Ref<Collider>& other) {
    if (other->IsTrigger()) return; // the sensors of a passing car reach through the walls
    if (const auto vehicle = Classify(WhoIs::Resolve(other, WhoIs::Masks().GarageInterior()), true)) Add(vehicle);
}

void GarageInterior::OnGarageTriggerExit(const Ref<Collider>& other) {
    if (other->IsTrigger()) return;
    const auto vehicle = Classify(WhoIs::Resolve(other, WhoIs::Masks().GarageInterior()), false);
    // One collider leaving does not mean that the vehicle has left; it stays listed while another
    // solid part overlaps.
    if (vehicle && !Overlaps(vehicle)) Remove(vehicle);
}

void GarageExterior::OnGarageTriggerEnter(const Ref<Collider>& other) {
    if (other->IsTrigger()) return;
    const auto vehicle = Classify(WhoIs::Resolve(other, WhoIs::Masks().GarageExterior()), true);
    // Classify has already set the player flag, so a quest-locked vehicle is not listed but still
    // brings the player in.
    if (!vehicle || vehicle->IsQuestLocked) return;
    const bool isHostile = vehicle->FindComponent<AI::AIVehicleController>() &&
                           (vehicle->type == VehicleType::Tank || vehicle->type == VehicleType::Mech);
    // With a driver, only the player's own vehicle is listed; without one, all but AI tanks and
    // mechs.
    if (vehicle->GetCurrentDriver() ? IsPlayersVehicle(vehicle) : !isHostile) Add(vehicle);
}

void GarageExterior::OnGarageTriggerExit(const Ref<Collider>& other) {
    if (other->IsTrigger()) return;
    const auto vehicle = Classify(WhoIs::Resolve(other, WhoIs::Masks().GarageExterior()), false);
    if (vehicle && !Overlaps(vehicle)) Remove(vehicle);
}

}
