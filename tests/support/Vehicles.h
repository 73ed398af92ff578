/*
 * Base for tests that put vehicles on the proving ground and drive them. SpawnVehicle builds one
 * from its catalogue settings, Seat puts an agent at the wheel, and Speed reads how fast the
 * vehicle's body moves. The first two step frames before they return, so game time has moved on
 * when the test continues.
 */
#pragma once
#include "engine/physics/Body.h"
#include "engine/scene/Blueprint.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "support/ProvingGround.h"
#include "world/ai/AICharacterController.h"
#include "world/characters/HumanAgent.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/drivers/CarDriver.h"

namespace support {

/// The proving ground, with vehicles from the catalogue.
class VehicleGround : public ProvingGround {
protected:
    using ProvingGround::ProvingGround;
    using Vehicle = engine::Ref<App::VehicleComponents>;

    /// Stands an empty vehicle at an offset from `Origin`. Despawning deactivates it.
    Vehicle SpawnVehicle(const std::string& id, engine::Vector3 offset, float yaw = 0, bool isLowQuality = false) {
        const auto settings = App::SettingsManager::VehicleSettings()->GetSettings(id);
        const auto object = Place(settings->deformableBlueprint.c_str(), offset, yaw);
        object->SetParent({});
        const Vehicle vehicle = object->FindComponent<App::VehicleComponents>();
        // Initialize hands over the settings, the director and the despawn callback, so it has to
        // come before Spawn.
        vehicle->Initialize(
            settings, director, [](const Vehicle& despawned) { despawned->Sceneling()->SetActive(false); },
            isLowQuality);
        vehicle->Spawn();
        StepFrames();
        return vehicle;
    }

    /// Seats somebody at the wheel without the animation.
    static void Seat(const engine::Ref<App::Agent>& agent, const Vehicle& vehicle) {
        // An agent with an AICharacterController is seated through it. Without one the agent must
        // carry a CarDriver, which is then told directly.
        if (const auto ai = agent->FindComponent<App::AICharacterController>())
            ai->DriveVehicle(vehicle, false);
        else
            agent->FindComponent<App::CarDriver>()->RunDirectlySitting(vehicle, false);
        // Three frames are 0.05 seconds at the default frame time.
        StepFrames(3);
    }

    /// Metres per second.
    static float Speed(const Vehicle& vehicle) { return vehicle->FindComponent<engine::Body>()->Velocity().Length(); }
};

}
