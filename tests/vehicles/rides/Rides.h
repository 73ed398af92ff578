#pragma once
#include "support/Vehicles.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"

namespace support {

/// The proving ground, and the player's way onto a vehicle.
class Rides : public VehicleGround {
protected:
    using VehicleGround::VehicleGround;

    /// From here there are 300 m of free ground to the east.
    static constexpr engine::Vector3 Track{-150, 0.05f, 90};

    /// Brings the hero along: vehicles far from him are despawned.
    Vehicle Park(const std::string& id, engine::Vector3 offset = Track, float yaw = 90) {
        hero->SetPosition(Origin + offset + engine::Vector3{0, 0, 12});
        StepFrames();
        return SpawnVehicle("Vehicle." + id, offset, yaw);
    }
    [[nodiscard]] bool Board(const Vehicle& vehicle) {
        hero->SetPosition(vehicle->handleTrigger->Position() + engine::Vector3::Up * 0.05f);
        StepSeconds(0.7f);
        Press(engine::KeyCode::F);
        const bool isSeated = StepUntil([&] { return vehicle->driver == hero->Sceneling(); }, 6);
        StepSeconds(0.5f);
        return isSeated;
    }
    static float Yaw(const Vehicle& vehicle) { return vehicle->Sceneling()->EulerAngles().y; }
};

}
