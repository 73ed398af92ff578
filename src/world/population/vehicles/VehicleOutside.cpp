/*
 * Carries the player's parked vehicle over a visit to another scene. When a scene closes, the
 * manager writes the nearest suitable vehicle into `s_Waiting`, a record that belongs to no scene.
 * When the player spawns in the scene with the same id, the record is taken out, the vehicle is
 * spawned anew by `VehicleSpawner`, and its colour and health are put back.
 */
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/SceneSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/cars/CarPaint.h"

namespace App {

using engine::Payload, engine::Ref;

namespace {

struct WaitingVehicle {
    std::string sceneID, vehicleID; ///< empty when none waits
    engine::Vector3 position;
    engine::Quaternion rotation;
    App::SpawnReason spawnReason{};
    int color = 0;
    float health = 1; ///< share
};
WaitingVehicle s_Waiting; // outlives the scene

/// The hero's vehicle waits where he left it while he is in a shop or a game that has a scene of its own.
class VehicleOutside final : public GameplayManager {
    ENGINE_TYPE(VehicleOutside)
private:
    static constexpr float Near = 60; ///< metres

    void OnInitialize() override {
        ServiceLocator::SubscribeMessage(MessageID::Player::Spawned, this, &VehicleOutside::OnPlayerSpawned);
    }
    /// The hero and his vehicle are still there.
    void OnDeinitialize() override {
        ServiceLocator::UnsubscribeMessage(MessageID::Player::Spawned, this, &VehicleOutside::OnPlayerSpawned);
        // A scene without a teleport place, such as a shop, leaves the record as it is. One that
        // has a place overwrites it even when no vehicle is found, so that an older one does not
        // turn up again.
        if (!WillReturn()) return;
        const auto vehicle = FindOwn();
        s_Waiting = vehicle ? Describe(*vehicle) : WaitingVehicle{};
    }

    std::string SceneID() const { return m_GameplayDirector->Scene()->Settings()->ID(); }
    // Checks the scene and its settings, which `SceneID` uses unchecked, so it has to be asked
    // first.
    bool WillReturn() const {
        const auto scene = m_GameplayDirector->Scene();
        return scene && scene->Settings() && m_GameplayDirector->FindTeleportPlaceDataByScene(SceneID(), false);
    }

    // The nearest vehicle that is the player's, free of quests, empty, not destroyed and at most
    // 60 m away. The null test comes first because the others, `away` included, use the vehicle.
    Ref<VehicleComponents> FindOwn() const {
        const auto player = m_GameplayDirector->Player();
        const auto spawner = m_GameplayDirector->GetManager<VehicleSpawner>();
        if (!player || !spawner) return {};
        VehicleSpawnerBase::Vehicles vehicles;
        spawner->GetSpawnedVehicles(vehicles);
        const auto away = [&](const auto& vehicle) { return Distance(vehicle->Position(), player->Position()); };
        vehicles.RemoveAll([&](const auto& vehicle) {
            return !vehicle || !vehicle->IsPlayerOwner || vehicle->IsQuestLocked || vehicle->driver ||
                   away(vehicle) > Near || (vehicle->health && vehicle->health->Dead());
        });
        // `std::ranges::min` must not be given an empty range.
        return vehicles.IsEmpty() ? Ref<VehicleComponents>() : std::ranges::min(vehicles, {}, away);
    }

    // A vehicle without paint or health gets the shop colour and full health; `Restore` skips a
    // component that is missing.
    WaitingVehicle Describe(const VehicleComponents& vehicle) const {
        const auto paint = vehicle.FindComponent<CarPaint>();
        return {.sceneID = SceneID(),
                .vehicleID = vehicle.Settings()->ID(),
                .position = vehicle.Position(),
                .rotation = vehicle.Sceneling()->Rotation(),
                .spawnReason = vehicle.SpawnReason,
                .color = paint ? paint->Color() : CarPaint::ShopColor,
                .health = vehicle.health ? vehicle.health->GetCurrentHealth() : 1};
    }

    void OnPlayerSpawned(Payload, Payload) {
        const auto spawner = m_GameplayDirector->GetManager<VehicleSpawner>();
        if (!spawner || !WillReturn() || s_Waiting.sceneID != SceneID()) return;
        // Emptied before the spawn, so that another `Spawned` message does not bring a second
        // vehicle. The callback keeps its own copy, as the load may end after this method.
        const WaitingVehicle was = std::exchange(s_Waiting, {});
        spawner->SpawnVehicle(was.vehicleID, was.position, was.rotation,
                              [was](const auto& vehicle) { Restore(*vehicle, was); });
    }

    // Runs after the vehicle's `Spawn`, so the saved values are applied last.
    static void Restore(VehicleComponents& vehicle, const WaitingVehicle& was) {
        vehicle.SetSpawnInfo(true, was.spawnReason);
        if (const auto paint = vehicle.FindComponent<CarPaint>()) paint->SetColor(was.color);
        if (vehicle.health) vehicle.health->ResetHealth(was.health);
    }
};

}

}

ENGINE_DESCRIBE(App::VehicleOutside) {}
