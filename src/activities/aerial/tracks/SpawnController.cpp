/*
 * Sets up the starting grid of a run: SpawnOnTrack() moves the grid to a course, places the player
 * and asks for the fitting cars, and DespawnBack() clears it all away. The cars arrive through a
 * callback that gives them their handling, and an AirTrackVehicle on each reports when the player
 * drives it. Two aids serve the drive itself: wheels that grow out of edges, and a fixed camera
 * that replaces the follow camera while a car is inside a loop's trigger. That camera holds on to
 * the car, so it is stopped before the cars are released.
 */
#include "activities/aerial/tracks/SpawnController.h"

#include "activities/aerial/AerialMinigamesGameplayDirector.h"
#include "activities/aerial/tracks/AirTracksGameManager.h"
#include "activities/aerial/tracks/TrackManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Wheel.h"
#include "engine/scene/Scene.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "foundation/util/scene/AirTrackVehicleSpawnPoint.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/population/DestroySceneling.h"
#include "world/population/SpawnPoint.h"
#include "world/population/vehicles/RandomVehicleSpawner.h"
#include "world/projectiles/effects/CameraShake.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/cars/CarController.h"
#include "world/vehicles/damage/Deformation.h"
#include "world/vehicles/drivers/CarDriver.h"

namespace App::AirTracks {

using engine::Quaternion, engine::Ref, engine::Vector3;

namespace {

// One set of driving values. The constants below fill it by position, so a field that is added or
// moved here has to be added or moved in both of them.
struct CourseHandling {
    float mass, fullTorque, downforce, steerHelper, topSpeed, slipLimit, brakeTorque;
    float wheelMass, travel, spring, target, sidewaysStiffness;
};
constexpr CourseHandling SportsCar{1000, 2800, 100, 0.644f, 280, 0.3f, 60000, 0.5f, 0.2f, 70000, 0.1f, 0.5f};
// Compared with the sports car it has 3.5 times the mass and about 23 times the torque, on softer
// springs with twice the travel.
constexpr CourseHandling MonsterTruck{3500, 65000, 190, 0.416f, 250, 0.8f, 200000, 1, 0.4f, 50000, 0.3f, 1.5f};

// Replaces the handling that the car came with. The six gears, the spin damping and the damper of
// 3500 are the same for both sets.
void AsignCarControllerProperties(VehicleComponents& car, const CourseHandling& handling) {
    const auto controller = car.FindComponent<CarController>();
    car.Rigidbody()->SetMass(handling.mass);
    controller->m_FullTorqueOverAllWheels = handling.fullTorque;
    controller->m_Downforce = handling.downforce;
    controller->m_SteerHelper = handling.steerHelper;
    controller->m_Topspeed = handling.topSpeed;
    controller->NoOfGears = 6;
    controller->m_SlipLimit = handling.slipLimit;
    controller->m_BrakeTorque = handling.brakeTorque;
    for (const auto& wheel : car.AllWheelColliders) {
        wheel->SetMass(handling.wheelMass);
        wheel->SetTravel(handling.travel);
        wheel->SetSpinDamping(0.0001f);
        // Each wheel gets the same suspension. MovingPlatform relies on this when it restores all
        // wheels from the first one's values.
        wheel->SetSuspension({handling.spring, 3500, handling.target});
        wheel->SetSidewaysFriction({0.2f, 1, 0.5f, 0.75f, handling.sidewaysStiffness});
    }
    // Comes last, so that Start() runs with the new values instead of those the car came with.
    controller->Start();
}

}

/// Tells the game, once, that the player has taken the wheel.
class AirTrackVehicle final : public engine::Component {
    ENGINE_TYPE(AirTrackVehicle)
    void OnFrame(float) override {
        const auto car = FindComponent<VehicleComponents>();
        // The mode is asked for in each frame until the player drives; after that the flag ends
        // the method here.
        if (initialized || car->vehicleModesHandler->Mode() != VehicleMode::Player) return;
        initialized = true;
        engine::Scenes::Find<AirTracksGameManager>()->OnPlayerEnteredVehicle(car);
    }

    bool initialized = false;
};

/// Grows a wheel that has sunk into an edge, which lifts the car over it.
class WheelAntiStuck final : public engine::Component {
    ENGINE_TYPE(WheelAntiStuck)
public:
    // A wheel that is switched off does not jump back: OnFrame() goes on and brings its radius
    // back to orgRadius step by step.
    void SetUsed(bool isUsed) { useWheelAntiStuck = isUsed; }

private:
    void OnObjectCreated() override {
        _wheelCollider = FindComponent<engine::Wheel>();
        carController = Sceneling()->FindInParents<CarController>();
        orgRadius = _wheelCollider->Radius();
    }

    void OnFrame(float deltaTime) override {
        // The rays start at the model, so without one a wheel in use keeps its radius. A wheel out
        // of use needs no rays and may go on shrinking.
        if (useWheelAntiStuck && !wheelModel) return;
        const float target = orgRadius + (useWheelAntiStuck ? Penetration() : 0);
        // With orgRadius 0.4 and an edge 0.35 from the centre the target is 0.45, and a frame of
        // 0.02 seconds goes a fifth of the way, to 0.41. The rays are then 0.41 long and find a
        // depth of 0.06, so the target moves on to 0.46. The wheel thus grows until the edge is
        // orgRadius away.
        _wheelCollider->SetRadius(engine::Lerp(_wheelCollider->Radius(), target, 10 * deltaTime));
    }

    // Returns how far the nearest obstacle reaches into the current radius, or 0 when no ray hits.
    float Penetration() const {
        const float radius = _wheelCollider->Radius();
        const Quaternion steer = Quaternion::AngleAxis(_wheelCollider->SteerAngle(), Sceneling()->Up());
        float deepest = 0;
        for (int i = 0; i <= raysNumber; ++i) {
            // The fan is centred on 90 degrees: 180 degrees in 36 steps run from 0 to 180 by 5,
            // while 120 degrees would run from 30 to 150. Both ends count, so 36 steps make 37
            // directions.
            const float pitch = (180 - raysMaxAngle) / 2 + raysMaxAngle / float(raysNumber) * float(i);
            const Vector3 direction =
                steer * (Quaternion::AngleAxis(pitch, Sceneling()->Right()) * Sceneling()->Forward());
            // Casts along the middle of the wheel and along both sides, 0.125 metres out at a
            // width of 0.25. The car itself is left out, or its own colliders would count as
            // obstacles.
            for (const float side : {0.f, 0.5f, -0.5f})
                if (const auto hit = engine::Physics::CastRay(
                        wheelModel->Position() + wheelModel->Right() * (side * wheelWidth), direction, radius,
                        {.hitsTriggers = false, .without = carController->Sceneling()}))
                    deepest = std::max(deepest, radius - hit.distance);
        }
        return deepest;
    }

    bool useWheelAntiStuck = true;
    int raysNumber = 36;
    float raysMaxAngle = 180; ///< degrees
    float wheelWidth = 0.25f; ///< metres
    Ref<engine::Sceneling> wheelModel;
    Ref<engine::Wheel> _wheelCollider;
    Ref<CarController> carController;
    float orgRadius = 0;
};

/// On the camera: inside loops it stays fixed behind the car, where the follow camera would turn over.
class AirTrackVehicleCamera final : public engine::Component {
    ENGINE_TYPE(AirTrackVehicleCamera)
public:
    void StartController(const Ref<VehicleComponents>& car) {
        // While a car is followed a further call is ignored, or the pose in the loop would be
        // saved as the one to return to.
        if (IsUsed()) return;
        m_RigPosition = Sceneling()->LocalPosition();
        m_RigRotation = Sceneling()->LocalRotation();
        AssignedVehicle = car;
        cameraController->SetEnabled(false);
    }
    void StopController() {
        // Only the call that ends a ride restores the rig. Without a car there is no saved pose to
        // use, so nothing happens.
        if (!std::exchange(AssignedVehicle, {})) return;
        Sceneling()->SetLocalPosition(m_RigPosition);
        Sceneling()->SetLocalRotation(m_RigRotation);
        cameraController->SetEnabled(true);
    }
    bool IsUsed() const { return bool(AssignedVehicle); }
    void StartCameraShake() { m_cameraShake->PlayShake(); }

private:
    void OnObjectCreated() override {
        cameraController = ServiceLocator::Get<ThirdPersonCamera>();
        m_cameraShake = Sceneling()->AddComponent<Jx_Zfx4_CameraShake>();
        m_cameraShake->Duration = m_shakeDuration;
        m_cameraShake->Speed = m_shakeSpeed;
        m_cameraShake->Magnitude = m_shakeMagnitude;
        m_cameraShake->DistanceForce = m_shakeDistanceForce;
        m_cameraShake->RotationDamper = m_shakeRotationDamper;
    }

    void OnLateFrame(float) override {
        if (!AssignedVehicle) return;
        const auto car = AssignedVehicle->Sceneling();
        const CameraViewSetting& view = AssignedVehicle->cameraViewSetting;
        // Height and distance follow the car's own axes, so at the top of a loop the camera hangs
        // upside down with the car and the view stays the same.
        const Vector3 above = car->Position() + car->Up() * view.height;
        // Keeps the camera in front of obstacles: with a distance of 6 and a wall 4 behind, it
        // stands 4 behind.
        const auto hit = engine::Physics::CastRay(above, -car->Forward(), view.distance,
                                                  {.layers = CollisionLayers, .hitsTriggers = false, .without = car});
        Sceneling()->SetPose(hit ? hit.point : above - car->Forward() * view.distance, car->Rotation());
    }

    engine::LayerMask CollisionLayers;
    float m_shakeDuration = 2, m_shakeSpeed = 22, m_shakeMagnitude = 1, m_shakeDistanceForce = 100,
          m_shakeRotationDamper = 2;
    Ref<VehicleComponents> AssignedVehicle;
    Ref<ThirdPersonCamera> cameraController;
    Vector3 m_RigPosition; ///< in the follow camera's rig, which moves only its own root
    Quaternion m_RigRotation;
    Ref<Jx_Zfx4_CameraShake> m_cameraShake;
};

// Gives the view to the loop camera while a car is inside. When several colliders of one car
// enter, StartController() acts on the first and ignores the others.
class LoopCameraTrigger final : public engine::Component {
    ENGINE_TYPE(LoopCameraTrigger)
    void OnTriggerEnter(const Ref<engine::Collider>& other) override {
        if (const auto car = other->Sceneling()->FindInParents<VehicleComponents>())
            ServiceLocator::Get<AirTrackVehicleCamera>()->StartController(car);
    }
    void OnTriggerExit(const Ref<engine::Collider>&) override {
        // The first collider to leave ends the loop view, and later ones find nothing to stop. A
        // missing camera is accepted here.
        if (const auto camera = ServiceLocator::Get<AirTrackVehicleCamera>()) camera->StopController();
    }
};

/// For the events of a course.
class AirTracksStartCameraShake final : public engine::Component {
    ENGINE_TYPE(AirTracksStartCameraShake)
    void StartShake() {
        engine::Log::Info("START SHAKE!!");
        ServiceLocator::Get<AirTrackVehicleCamera>()->StartCameraShake();
    }
};

void SpawnController::OnInitialize() {
    // Kept before a course moves the grid, because DespawnBack() returns to this pose.
    thisInitPosition = Position();
    thisInitRotation = Sceneling()->Rotation();
    customVehicleSpawner = m_GameplayDirector->GetManager<CustomVehicleSpawner>();
    for (const auto& point : VehiclesSpawnPoints) vehicles.Add({point, customVehicleSpawner});
}

void SpawnController::PlaceHero() {
    const auto player = m_GameplayDirector->Player();
    // The rotation is built from the forward direction alone, so a roll of the point is not passed
    // on. His speed is cleared below, or he would slide on from the new place.
    player->Sceneling()->SetPose(PlayerSpawnPoint->Position(),
                                 Quaternion::Look(PlayerSpawnPoint->Sceneling()->Forward()));
    player->Rigidbody()->SetVelocity({});
}

void SpawnController::SpawnOnTrack(const TrackManager& track) {
    const auto start = track.TrackSpawnPoint->Sceneling();
    // The grid has to move first: the points of the player and the cars lie below it, and their
    // world places are read after this.
    Sceneling()->SetPose(start->Position(), Quaternion::Look(start->Forward()));
    PlaceHero();
    const std::string& truckID = engine::Scenes::Find<AirTracksGameManager>()->MonsterTruckSettingsID;
    // Both tests must agree. On a truck course only points with the truck's ID spawn a car, on
    // other courses only the rest; a truck point on a sports course compares true with false and
    // is passed over.
    for (const CarRelativeSpawnPoint& vehicle : vehicles)
        if ((vehicle.VehicleSettingsID() == truckID) == track.IsMonsterTruckTrack)
            vehicle.SpawnCar(track.IsMonsterTruckTrack);
}

const std::string& CarRelativeSpawnPoint::VehicleSettingsID() const { return RelativeSpawnPoint->VehicleSettingsID; }

void CarRelativeSpawnPoint::SpawnCar(bool isMonsterTruck) const {
    const auto place = RelativeSpawnPoint->Sceneling();
    // The callback carries its own copy of this point, so it does not depend on the list entry
    // when the car arrives. Without a car, or with the point gone, it does nothing.
    spawner->SpawnVehicle(VehicleSettingsID(), place->Position(), place->Rotation(),
                          [self = *this, isMonsterTruck](const Ref<VehicleComponents>& car) {
                              if (car && self.RelativeSpawnPoint) self.InitAirTracksVehicle(car, isMonsterTruck);
                          });
}

void CarRelativeSpawnPoint::InitAirTracksVehicle(const Ref<VehicleComponents>& car, bool isMonsterTruck) const {
    car->Rigidbody()->SetKinematic(false);
    car->ResetVelocity();
    // A car that already has this component does not get a second one, which would report the
    // player twice.
    car->Sceneling()->FindOrAdd<AirTrackVehicle>();
    // Switched off so that the car is not taken away during a run.
    if (const auto despawner = car->GetVehicleComponent<DestroySceneling>()) despawner->IsActive = false;
    // The maximum is raised first, so that the reset after it works with the new value.
    car->health->SetMaxHealth(9999999);
    car->health->ResetHealth(1);
    if (const auto deformation = car->FindInChildren<Deformation>()) deformation->SetWheelDropLimit(999999);
    // He stays at the wheel for the whole course; at the finish the track itself stops the driver.
    car->driverKickable = car->CanLeaveVehicle = false;
    for (const auto& wheel : GetComponentsInChildrenSafe<WheelAntiStuck>(car)) wheel->SetUsed(true);
    AsignCarControllerProperties(*car, isMonsterTruck ? MonsterTruck : SportsCar);
}

void SpawnController::DespawnBack() {
    Sceneling()->SetPose(thisInitPosition, thisInitRotation);
    const auto player = m_GameplayDirector->Player();
    // The driver is reset and the loop camera lets go before the cars are released, since both may
    // still refer to one of them.
    if (const auto driver = player->FindComponent<CarDriver>(); driver->Running()) driver->ResetStates();
    if (const auto camera = ServiceLocator::Get<AirTrackVehicleCamera>()) camera->StopController();
    customVehicleSpawner->ReleaseAllVehicles();
    player->Rigidbody()->SetVelocity({});
    player->Health()->ResetHealth(1);
}

}

// Only the points come from the scene. The start pose, the spawner and the list of vehicles are
// filled in OnInitialize().
ENGINE_DESCRIBE(App::AirTracks::SpawnController) {
    ENGINE_FIELD(PlayerSpawnPoint);
    ENGINE_FIELD(VehiclesSpawnPoints);
}
ENGINE_DESCRIBE(App::AirTracks::AirTrackVehicle) {}
ENGINE_DESCRIBE(App::AirTracks::WheelAntiStuck) {
    ENGINE_FIELD(useWheelAntiStuck);
    ENGINE_FIELD(raysNumber);
    ENGINE_FIELD(raysMaxAngle);
    ENGINE_FIELD(wheelWidth);
    ENGINE_FIELD(wheelModel);
}
ENGINE_DESCRIBE(App::AirTracks::AirTrackVehicleCamera) {
    ENGINE_FIELD(CollisionLayers);
    ENGINE_FIELD(m_shakeDuration);
    ENGINE_FIELD(m_shakeSpeed);
    ENGINE_FIELD(m_shakeMagnitude);
    ENGINE_FIELD(m_shakeDistanceForce);
    ENGINE_FIELD(m_shakeRotationDamper);
    type.Operation("StartCameraShake", &AirTrackVehicleCamera::StartCameraShake);
}
ENGINE_DESCRIBE(App::AirTracks::LoopCameraTrigger) {}
ENGINE_DESCRIBE(App::AirTracks::AirTracksStartCameraShake) {
    type.Operation("StartShake", &AirTracksStartCameraShake::StartShake);
}
