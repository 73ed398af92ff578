/*
 * Swaps the player's vehicle for the next of a list and carries its motion over. SwitchToNext
 * measures the new seat, TakeOver stores the motion in the m_old fields and freezes the old
 * vehicle, and the spawner's callback runs OnSpawned, where Seat moves the player, applies the
 * stored values and destroys the old vehicle. The old one must last until then, as the new place
 * is worked out from it. Apart from this, OnPhysicsStep moves a second camera while ToggleCamera
 * has it switched on.
 */
#include "frontend/devtools/Editor_PlayerVehicleInstantSwitch.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Wheel.h"
#include "engine/render/Camera.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/bikes/BicycleController.h"
#include "world/vehicles/bikes/BikeController.h"
#include "world/vehicles/boats/ShipController.h"
#include "world/vehicles/riding/Crashers.h"
#include "world/water/Water.h"

ENGINE_DESCRIBE(App::Editor_PlayerVehicleInstantSwitch) {
    ENGINE_FIELD(vehicleIDs);
    ENGINE_FIELD(useCameraLerp);
    ENGINE_FIELD(cameraBlueprint);
    ENGINE_FIELD(cameraLerpSpeed);
    ENGINE_FIELD(useFixedRotation);
    ENGINE_FIELD(fixedY_rotation);
    ENGINE_FIELD(fixedY_Y_correction);
    ENGINE_FIELD(fixedY_targetY_correction);
    ENGINE_FIELD(fixedY_distance_correction);
    ENGINE_FIELD(fixedY_vehicle_distance_correction);
    type.Operation("DoReset", &Editor_PlayerVehicleInstantSwitch::DoReset);
}

namespace App {

using engine::Input, engine::KeyCode, engine::Log, engine::Quaternion, engine::Ref, engine::Vector3;

namespace {

// Types without a case of their own get the car's driver, and so would a newly added type. Seat
// uses the result unchecked, so the player must carry the matching component.
Ref<AbstractVehicleDriver> DriverOf(const PlayerAgent& player, VehicleType type) {
    switch (type) {
    case VehicleType::Bike: return player.FindComponent<BikeDriver>();
    case VehicleType::Bicycle: return player.FindComponent<BicycleDriver>();
    case VehicleType::Gyroboard: return player.FindComponent<GyroboardDriver>();
    case VehicleType::Tank: return player.FindComponent<TankDriver>();
    case VehicleType::Skateboard: return player.FindComponent<SkateboardDriver>();
    case VehicleType::Mech: return player.FindComponent<MechDriver>();
    case VehicleType::Unicycle: return player.FindComponent<UnicycleDriver>();
    case VehicleType::Glider: return player.FindComponent<GliderDriver>();
    case VehicleType::Mount: return player.FindComponent<MountDriver>();
    case VehicleType::Animal: return player.FindComponent<AnimalDriver>();
    case VehicleType::Ship: return player.FindComponent<ShipDriver>();
    default: return player.FindComponent<CarDriver>();
    }
}

// Empty for a vehicle without wheels, which TakeOver checks before it divides.
engine::List<Ref<engine::Wheel>> WheelsOf(const Ref<VehicleComponents>& vehicle) {
    engine::List<Ref<engine::Wheel>> wheels;
    vehicle->Sceneling()->FindAllInChildren(wheels);
    return wheels;
}

}

void Editor_PlayerVehicleInstantSwitch::OnObjectCreated() {
    m_VehicleSpawner = ServiceLocator::Get<VehicleSpawner>();
    m_GameplayDirector = ServiceLocator::Get<GameplayDirector>();
    m_CameraManager = ServiceLocator::Get<CameraManager>();
    m_CameraController = ServiceLocator::Get<ThirdPersonCamera>();
    // Takes two layers out of the camera's collision mask and keeps the rest: a mask of 1110 with
    // 0110 for the two leaves 1000.
    m_CameraController->collisionLayers.bits &= ~LayerMasks::Of({Layers::Impact, Layers::Enemy}).bits;
    // Without this option both camera references stay empty, which is why ToggleCamera tests them.
    // The copy waits inactive until it is switched on.
    if (useCameraLerp) {
        m_camera_Copy = cameraBlueprint->Instantiate();
        m_MainCamera = m_CameraManager->FindComponent<engine::Camera>();
        m_camera_Copy->SetActive(false);
    }
    // Loads each blueprint once, even when an id is listed twice. An id that fails is logged and
    // left out of the map; SwitchToNext then reports it and leaves the current vehicle alone.
    for (const std::string& id : vehicleIDs) {
        if (m_loadedVehicles.Contains(id)) continue;
        const auto item = SettingsManager::VehicleSettings()->GetSettings(id);
        if (const auto blueprint = item ? item->blueprintReference.Load() : nullptr)
            m_loadedVehicles.Set(id, blueprint);
        else
            Log::Error("Failed to preload blueprint for vehicle ID: {0}", id);
    }
}

void Editor_PlayerVehicleInstantSwitch::OnFrame(float) {
    if (Input::WentDown(KeyCode::Backspace)) ToggleCamera();
    if (Input::WentDown(KeyCode::L)) SwitchToNext();
    if (Input::WentDown(KeyCode::R)) DoReset();
}

void Editor_PlayerVehicleInstantSwitch::ToggleCamera() {
    // Flipped first, as the two cameras take opposite states from it and just one of them is to
    // draw.
    m_useLerpCamera = !m_useLerpCamera;
    if (m_MainCamera) m_MainCamera->SetEnabled(!m_useLerpCamera);
    if (m_camera_Copy) m_camera_Copy->SetActive(m_useLerpCamera);
    engine::Time::SetScale(1);
    if (const auto gui = engine::Scenes::FindByTag("gui"))
        if (const auto canvas = gui->FindComponent<engine::Canvas>()) canvas->SetEnabled(false);
}

// The vehicle while the player sits in one, otherwise the player: whichever of them shows the way
// he is heading.
Ref<engine::Sceneling> Editor_PlayerVehicleInstantSwitch::PlayerBody() const {
    const auto player = m_GameplayDirector->Player();
    const auto vehicle = player->GetVehicle();
    return vehicle ? vehicle->Sceneling() : player->Sceneling();
}

void Editor_PlayerVehicleInstantSwitch::SwitchToNext() {
    if (vehicleIDs.IsEmpty()) return;
    // Starts from -1, so the first press picks entry 0; with three ids it goes 0, 1, 2, 0. The
    // index moves on even when the blueprint is not loaded, so the next press tries the id after
    // it.
    m_curId = (m_curId + 1) % vehicleIDs.Count();
    const std::string& id = vehicleIDs[m_curId];
    const auto* blueprint = m_loadedVehicles.Find(id);
    if (!blueprint) return Log::Error("Vehicle blueprint for ID {0} not preloaded!", id);

    const auto original = (*blueprint)->Root();
    // Measured on the blueprint, before a vehicle exists. With the seat 0.4 to the right of the
    // root, x is -0.4; a player sitting at x 10 then puts the new root at 9.6.
    m_SeatOffset = original->Position() - original->FindComponent<VehicleComponents>()->sitPoint->Position();

    const Ref<VehicleComponents> current = m_GameplayDirector->Player()->GetVehicle();
    // Comes before the spawn, so that the new vehicle does not collide with the old one in the
    // same place.
    TakeOver(current);
    m_VehicleSpawner->SpawnVehicle(id, SpawnPlace(current), PlayerBody()->Rotation(),
                                   [self = Ref(this), current](const Ref<VehicleComponents>& vehicle) {
                                       if (self && vehicle) self->OnSpawned(vehicle, current);
                                   });
}

/// Remembers how fast it goes and takes it out of the way.
void Editor_PlayerVehicleInstantSwitch::TakeOver(const Ref<VehicleComponents>& current) {
    if (!current) {
        // On foot only the velocity is taken. The other values may be from an earlier switch, but
        // Seat calls HandOver only when there was a vehicle.
        m_oldVelocity = m_GameplayDirector->Player()->FindComponent<engine::Body>()->Velocity();
        return;
    }
    // The average over all wheels: torques of 100, 100, 0 and 0 give 50, which HandOver puts on
    // each wheel of the next vehicle, however many it has.
    const auto wheels = WheelsOf(current);
    m_oldTorque = wheels.IsEmpty() ? 0 : Sum(wheels, [](const Ref<engine::Wheel>& wheel) {
                                             return wheel->MotorTorque();
                                         }) / float(wheels.Count());
    const auto body = current->Rigidbody();
    // Read while the body is still simulated, before it is made kinematic below.
    m_oldVelocity = body->Velocity();
    // The first engine stands for all of them. Other vehicles leave these two values as they were.
    if (const auto ship = current->FindComponent<ShipController>(); ship && !ship->engines.IsEmpty()) {
        m_oldRpm = ship->engines[0].RPM();
        m_oldThrust = ship->engines[0].Thrust;
    }
    body->SetKinematic(true);
    engine::List<Ref<engine::Collider>> colliders;
    current->Sceneling()->FindAllInChildren(colliders);
    for (const auto& collider : colliders) collider->SetEnabled(false);
}

Vector3 Editor_PlayerVehicleInstantSwitch::SpawnPlace(const Ref<VehicleComponents>& current) const {
    const Vector3 player = m_GameplayDirector->Player()->Position();
    Vector3 place = (current ? current->sitPoint->Position() : player) + m_SeatOffset;
    const auto ship = current ? current->FindComponent<ShipController>() : Ref<ShipController>();
    // A ship on water passes on its height above the surface and needs no ray.
    if (const auto water = ship ? ship->ActiveWater() : Ref<Water>()) {
        place.y = water->WaterSurfaceYpos() + ship->SPAWN_Y_OFFSET;
        return place;
    }
    // Looks for ground up to 80 below the player. A hit at 12.3 gives y 12.3; without one the old
    // vehicle's height is used, or the player's own on foot. The seat offset thus counts only
    // sideways.
    const auto ground = engine::Physics::CastRay(player, -Vector3::Up, 80,
                                                 {.layers = LayerMasks::Of({Layers::Ground}), .hitsTriggers = false});
    place.y = ground ? ground.point.y : current ? current->Position().y : player.y;
    return place;
}

void Editor_PlayerVehicleInstantSwitch::OnSpawned(const Ref<VehicleComponents>& vehicle,
                                                  const Ref<VehicleComponents>& current) {
    // Kept across Seat, which changes the vehicle camera, and put back at the end so that the
    // player's view does not jump.
    const Quaternion view = m_CameraController->Rotation();
    // Worked out again, since the player may have moved on since the spawn was asked for.
    vehicle->Sceneling()->SetPose(SpawnPlace(current), Quaternion::Look(PlayerBody()->Forward()));
    if (const auto crasher = vehicle->FindComponent<StreetVehicleCrasher>()) crasher->Destroy();
    Seat(vehicle, current);
    m_CameraController->SetRotation(view);
}

void Editor_PlayerVehicleInstantSwitch::Seat(const Ref<VehicleComponents>& vehicle,
                                             const Ref<VehicleComponents>& current) {
    const auto player = m_GameplayDirector->Player();
    const auto ragdoll = player->RagdollInteractor();
    // Stays off while the player is moved from seat to seat, and comes back on at the end.
    ragdoll->SetEnabled(false);
    const Ref<AbstractVehicleDriver> driver = DriverOf(*player, vehicle->type);
    if (current) {
        HandOver(vehicle);
        // Has to come before the new driver is enabled: from one car to another both are the same
        // component, which would otherwise end up disabled.
        if (const auto before = current->GetCurrentDriver()) {
            before->ResetStates();
            before->SetEnabled(false);
        }
    }
    // Frees the player from the old seat first; as its child he would be destroyed with the
    // vehicle.
    player->Sceneling()->SetParent(nullptr);
    if (current) {
        current->SetPosition({});
        current->Despawn();
        current->Sceneling()->DestroyNow();
    }
    // Matters when the player has left the vehicle of the last switch: current is then empty or
    // another one, and this removes the one left behind.
    if (m_oldVehicle) m_oldVehicle->DestroyNow();

    driver->SetEnabled(true);
    driver->RunDirectlySitting(vehicle, false);
    if (const auto tank = driver.As<TankDriver>()) tank->ActivateDriver();
    if (vehicle->streetVehicleModesHelper) vehicle->streetVehicleModesHelper->SetPlayerState();
    driver->Sceneling()->SetParent(vehicle->sitPoint, false);
    // Together with the zero rotation this puts the player exactly on the seat, whatever his pose
    // was before.
    driver->Sceneling()->SetLocalPosition({});
    driver->Sceneling()->SetLocalRotation({});
    // Drops the vertical part: (20, -3, 5) becomes (20, 0, 5), so a fall or a jump is not carried
    // over.
    vehicle->Rigidbody()->SetVelocity({m_oldVelocity.x, 0, m_oldVelocity.z});
    m_CameraManager->SetVehicleCamera(vehicle);
    ragdoll->SetEnabled(true);
    // Remembered for the next switch, which destroys it if it is still there.
    m_oldVehicle = vehicle->Sceneling();
}

/// The new one runs as the old one did.
void Editor_PlayerVehicleInstantSwitch::HandOver(const Ref<VehicleComponents>& vehicle) const {
    for (const auto& wheel : WheelsOf(vehicle)) wheel->SetMotorTorque(m_oldTorque);
    if (const auto ship = vehicle->FindComponent<ShipController>())
        for (Engine& unit : ship->engines) {
            // Flags, state and speed are set together, so that each engine is already running when
            // the player takes over.
            unit.isOn = unit._wasOn = true;
            unit._engineState = Engine::State::On;
            unit._rpm = m_oldRpm;
            unit.Thrust = m_oldThrust;
        }
    if (const auto bicycle = vehicle->FindComponent<BicycleController>()) {
        // These are fixed values, whatever was ridden before.
        bicycle->torque = 20;
        bicycle->customAccelerationAxis = bicycle->rawCustomAccelerationAxis = 1;
    }
    if (const auto bike = vehicle->FindComponent<BikeController>()) {
        // Only the torque comes from the old vehicle; speed and gear are fixed.
        bike->curTorque = m_oldTorque;
        bike->speed = 50;
        bike->currentGear = 3;
        if (const auto crasher = vehicle->FindComponent<MotorbikeCrasher>()) crasher->Destroy();
    }
}

void Editor_PlayerVehicleInstantSwitch::OnPhysicsStep(float step) {
    if (!useCameraLerp || !m_useLerpCamera) return;
    // With steps of 0.02 seconds and a speed of 10 the camera covers 0.2 of the remaining way each
    // step, so after five steps about a third of it is left.
    const float share = step * cameraLerpSpeed;
    const Vector3 from = m_camera_Copy->Position();
    const Quaternion turned = m_camera_Copy->Rotation();
    if (!useFixedRotation) {
        const auto game = m_MainCamera->Sceneling();
        return m_camera_Copy->SetPose(engine::Lerp(from, game->Position(), share),
                                      engine::Slerp(turned, game->Rotation(), share));
    }
    const auto player = m_GameplayDirector->Player();
    if (!player) return;
    // Turns the heading around the vertical axis. The negative factors below then put the camera
    // on the opposite side: -65 degrees ends up at 115. At a distance of 5 it stands 5 away on
    // foot and 3.3 away in a vehicle.
    const Vector3 direction = Quaternion::AngleAxis(fixedY_rotation, Vector3::Up) * PlayerBody()->Forward();
    const float factor = player->GetVehicle() ? fixedY_vehicle_distance_correction : fixedY_distance_correction;
    Vector3 place = m_CameraController->AnchorPosition() + direction * (m_CameraController->Distance() * factor);
    // The height follows the player and not the anchor, so tilting the game's camera does not lift
    // this one.
    place.y = player->Position().y + fixedY_Y_correction;
    const Vector3 now = engine::Lerp(from, place, share);
    // Aims from the place reached in this step, not from the goal, so the player stays in view
    // while the camera is still on its way.
    const Quaternion view = Quaternion::Look(player->Position() + Vector3::Up * fixedY_targetY_correction - now);
    m_camera_Copy->SetPose(now, engine::Lerp(turned, view, share));
}

}
