/*
 * Gives the heavy vehicle tests a ground with police pursuit switched off, a way to board by key,
 * and short readings of height, heading and life. Board leaves the hero seated with the camera
 * settled; ExpectOnFoot is its counterpart and proves that he can walk again.
 */
#pragma once
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "support/Vehicles.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimePolicePursuitManager.h"

namespace support {

/// The proving ground without police, for vehicles that are boarded with the key.
struct HeavyGround : VehicleGround {
    explicit HeavyGround(const char* scene = "SceneSettings.ProvingGround") : VehicleGround(scene) {
        director->GetManager<App::CrimePolicePursuitManager>()->SetPursuitEnabled(false);
    }

    /// Spawns it, facing +z, and gets in.
    Vehicle Board(const std::string& name, engine::Vector3 offset = {0, 0.1f, 6}) {
        const Vehicle vehicle = SpawnVehicle("Vehicle." + name, offset);
        StepSeconds(0.5f);
        // F works from the door's trigger; the small lift keeps his feet out of the ground.
        hero->SetPosition(vehicle->handleTrigger->Position() + engine::Vector3::Up * 0.05f);
        StepSeconds(0.5f);
        Press(engine::KeyCode::F);
        EXPECT_TRUE(StepUntil([&] { return bool(vehicle->driver); }, 4)) << name;
        StepSeconds(1.6f); // the camera swings behind it
        return vehicle;
    }

    static bool Shows(App::PanelType screen) {
        return App::ServiceLocator::Get<App::ViewsManager>()->CompareActiveViewType(screen);
    }
    static float Height(const auto& object) { return object->Position().y - Origin.y; }
    // Signed, so a heading of 350 reads as -10.
    static float Yaw(const auto& object) { return engine::DeltaAngle(0, object->Sceneling()->EulerAngles().y); }
    // Full life reads 1, death 0. The type of object is deduced, hence the template keyword.
    static float Life(const auto& object) { return object->template FindComponent<App::Health>()->GetCurrentHealth(); }

    void ExpectOnFoot() {
        EXPECT_TRUE(StepUntil([&] { return !hero->GetVehicle() && hero->IsGrounded(); }, 4));
        EXPECT_NEAR(hero->Sceneling()->LocalScale().y, 1, 0.001f);
        StepSeconds(0.3f);
        EXPECT_TRUE(Shows(App::PanelType::Game));
        const engine::Vector3 before = hero->Position();
        // Walking shows that the keys steer him again.
        Press(engine::KeyCode::S, 1.5f);
        EXPECT_GT(Distance(before, hero->Position()), 1);
    }
};

}
