#pragma once
#include "engine/render/Camera.h"
#include "support/Vehicles.h"
#include "world/characters/damage/Health.h"
#include "world/population/DestroySceneling.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/traffic/AIVehicleModesHandler.h"
#include "world/vehicles/traffic/RoadSeeker.h"

/// A picture from a camera of its own.
inline void Photograph(const std::string& name, engine::Vector3 from, engine::Vector3 target) {
    if (!support::ScreenshotFolder()) return;
    const auto object = engine::Sceneling::Create("photographer");
    object->SetPose(from, engine::Quaternion::Look(target - from));
    object->AddComponent<engine::Camera>()->SetOrder(50);
    support::Screenshot(name, 1280, 720);
    object->DestroyNow();
}

/// The proving ground's roads. The northern one runs along z = -60 from x = -54 to 54; its lane to the east lies at
/// z = -61.75. The street from the south meets it at x = 0.
class Roads : public support::VehicleGround {
protected:
    using Vector3 = engine::Vector3;

    Roads() { Stand({0, 0, -45}); }
    explicit Roads(const char* scene) : VehicleGround(scene) {}

    void Stand(Vector3 offset) { hero->Sceneling()->SetPosition(Origin + offset); }
    static Vector3 Offset(const Vehicle& vehicle) { return vehicle->Position() - Origin; }

    /// With a driver, on the nearest lane.
    Vehicle Drive(const char* id, Vector3 offset, float yaw, App::EnemyType driver = App::EnemyType::Civil) {
        const auto spawned = std::make_shared<Vehicle>();
        spawner->SpawnAIVehicle(id, Origin + offset, engine::Quaternion::Euler(0, yaw, 0),
                                [spawned](const Vehicle& vehicle) { *spawned = vehicle; }, driver, {});
        EXPECT_TRUE(support::StepUntil([&] { return bool(*spawned); }, 2)) << id;
        (*spawned)->FindComponent<App::DestroySceneling>()->IsActive = false;
        return *spawned;
    }

    /// From the spawner, without a driver.
    Vehicle Park(const char* id, Vector3 offset, float yaw) {
        const auto spawned = std::make_shared<Vehicle>();
        spawner->SpawnVehicle(id, Origin + offset, engine::Quaternion::Euler(0, yaw, 0),
                              [spawned](const Vehicle& vehicle) { *spawned = vehicle; });
        EXPECT_TRUE(support::StepUntil([&] { return bool(*spawned); }, 2)) << id;
        return *spawned;
    }

    engine::Ref<App::VehicleSpawner> spawner = director->GetManager<App::VehicleSpawner>();
};
