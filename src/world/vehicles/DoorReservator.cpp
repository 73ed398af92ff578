/*
 * Keeps a door for one character by holding a reference to it: Reserve fills the reference only
 * while it is empty, ReleaseReservation compares object identity before emptying it, and a despawn
 * empties it whoever holds it.
 */
#include "world/vehicles/DoorReservator.h"
#include "engine/core/Describe.h"
#include "world/vehicles/damage/FragmentablePart.h"

ENGINE_DESCRIBE(App::DoorReservator) {}
ENGINE_DESCRIBE(App::VehicleDoorHandle) {
    ENGINE_FIELD(Handle);
    ENGINE_FIELD(Door);
    ENGINE_FIELD(SitPoint);
    ENGINE_FIELD(DoorGlass);
    ENGINE_FIELD(DoorReservator);
}

namespace App {

bool DoorReservator::Reserve(const engine::Ref<engine::Sceneling>& character) {
    if (reservator) return false;
    reservator = character;
    return true;
}

bool DoorReservator::ReleaseReservation(const engine::Ref<engine::Sceneling>& character) {
    if (reservator.Get() != character.Get()) return false;
    reservator = {};
    return true;
}

}
