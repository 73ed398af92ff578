/*
 * Gives vehicle tests their common moves: seating the hero by way of the door, launching a car,
 * putting up walls, counting dents and clearing away. Enter and Leave press the real key and wait
 * for the game to react, so their result says whether it worked. A round that reuses the hero ends
 * with Discard, which brings him back to Origin. Wall takes an offset from Origin, PutHeroAt a
 * world position.
 */
#pragma once
#include "engine/physics/Collider.h"
#include "support/Vehicles.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/damage/CrumpleMesh.h"

namespace cars {

using namespace App;
using namespace support;
using engine::KeyCode, engine::List, engine::Ref, engine::Vector3;

class CarTest : public VehicleGround {
protected:
    using VehicleGround::VehicleGround;

    // Both must hold: the seat alone does not show that the car is already in the player's mode.
    bool IsHeroAtWheel(const Vehicle& car) const {
        return car->driver == hero->Sceneling() && car->vehicleModesHandler->Mode() == VehicleMode::Player;
    }
    bool IsHeroOnFoot() const { return !hero->FindComponent<CarDriver>()->Running(); }

    static List<Ref<VehicleSettingsItem>> Catalogue() {
        List<Ref<SettingsItem>> items;
        SettingsManager::VehicleSettings()->GetSettings(items);
        List<Ref<VehicleSettingsItem>> vehicles;
        for (const auto& item : items) vehicles.Add(item.As<VehicleSettingsItem>());
        return vehicles;
    }

    void PutHeroAt(Vector3 position) {
        hero->Sceneling()->SetPosition(position);
        StepSeconds(0.5f);
    }

    /// Stands the hero at a door and presses the key.
    [[nodiscard]] bool Enter(const Vehicle& car, bool throughPassengerDoor = false) {
        const Vector3 handle = (throughPassengerDoor ? car->passengerHandleTrigger : car->handleTrigger)->Position();
        // Only x and z come from the handle; the height is that of Origin, so this suits cars
        // standing on ground at that level.
        PutHeroAt({handle.x, Origin.y, handle.z});
        Press(KeyCode::F);
        return StepUntil([&] { return IsHeroAtWheel(car); }, 7);
    }

    [[nodiscard]] bool Leave() {
        Press(KeyCode::F);
        return StepUntil([&] { return IsHeroOnFoot(); }, 5);
    }

    /// Despawns it and stands the hero where he began, once he is up: a crash may have thrown him out.
    void Discard(const Vehicle& car) {
        EXPECT_TRUE(StepUntil([&] { return !hero->RagdollHelper()->Ragdolled(); }));
        // He may still be in the car, so his driving states are reset before it goes.
        hero->FindComponent<CarDriver>()->ResetStates();
        car->Despawn();
        PutHeroAt(Origin);
    }

    /// Sets it rolling straight ahead.
    static void Launch(const Vehicle& car, float speed) {
        // Replaces the whole velocity, so any fall or sideways drift is lost too.
        car->Rigidbody()->SetVelocity(car->Sceneling()->Forward() * speed);
    }

    static Ref<engine::Sceneling> Wall(Vector3 offset, Vector3 size) {
        const auto wall = engine::Sceneling::Create("wall");
        // Raised by half its height so that it stands on the ground: a wall 4 high has its centre
        // at 2.
        wall->SetPosition(Origin + offset + Vector3::Up * (size.y / 2));
        wall->AddComponent<engine::BoxCollider>()->SetSize(size);
        return wall;
    }

    template <class T>
    static List<Ref<T>> PartsOf(const Vehicle& car) {
        List<Ref<T>> parts;
        car->Sceneling()->FindAllInChildren(parts, true);
        return parts;
    }

    /// How many of its meshes are its own dented copies.
    static int DentedMeshes(const Vehicle& car) {
        const auto parts = PartsOf<CrumpleMesh>(car);
        return int(std::ranges::count_if(parts, [](const auto& part) { return part->StructuralDamage() > 0; }));
    }
};

}
