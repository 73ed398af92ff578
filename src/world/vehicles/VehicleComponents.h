#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/core/Event.h"
#include "engine/physics/Body.h"
#include "foundation/app/BaseBehaviour.h"
#include "foundation/app/gameplay/IGameplayManager.h"
#include "world/characters/damage/IHitZoneOwner.h"
#include "world/vehicles/StreetVehicleModesHelper.h"
#include "world/vehicles/VehicleComponent.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"
#include "world/weapons/IAttackableObject.h"

namespace engine {
class Blueprint;
class NavAgent;
class NavObstacle;
class Renderer;
class Wheel;
}

namespace App {

class AIBicycleController;
class AIGyroboardController;
class AIUnicycleController;
class AIVehicleModesHandler;
class AirplaneManager;
class AmbulanceAI;
class AnimalManager;
class BicycleController;
class BikeController;
class BikeRearLookAt;
class CarNavmeshController;
class CarSounds;
class CropTrailer;
class DoorReservator;
class FastFoodDeliveryDispatching;
class FiretruckAI;
class GliderManager;
class Health;
class HelicopterManager;
class IDeformable;
class MechManager;
class PlayerClownCarControl;
class PlayerCombineHarvesterControl;
class PlayerFiretruckControl;
class PlayerGarbageTruckControl;
class PlayerShipControl;
class PlayerTrailerCarControl;
class PoliceCarAI;
class RoadSeeker;
class ShipManager;
class SkateboardAnimatorHandler;
class TankManager;
class Trailer;
class TransformerManager;
class VehicleModesHandler;
class VehicleSettingsItem;
class VehicleStuckManager;
class WheelDeformation;

enum class SpawnReason : int32_t { NotSpecified, Garage, MobileShop, MobileGarage, Reward, DirectRequest };

enum class LockDifficulty : int32_t { Easy, Medium, Hard };

/// How the camera frames a vehicle.
struct CameraViewSetting {
    ENGINE_RECORD(CameraViewSetting)
    engine::List<engine::Ref<engine::Sceneling>> cameraViews; ///< first-person view points
    float distance = 5;                                       ///< metres
    float height = 1;                                         ///< metres above the vehicle's origin
    float angle = 20;                                         ///< degrees
    float vehicleMinPitch = -7;                               ///< degrees
    float vehicleMaxPitch = 30;                               ///< degrees
};

/// The hub at the root of every vehicle. A spawner initialises it once, spawns and despawns it any number of times and
/// then deinitialises it; the hub passes each step on to its parts in hierarchy order.
class VehicleComponents final : public BaseBehaviour,
                                public IUpdatableComponent,
                                public IAttackableObject,
                                public IHitZoneOwner {
    ENGINE_TYPE(VehicleComponents)
public:
    using DespawnCallback = std::function<void(const engine::Ref<VehicleComponents>&)>;
    using Object = engine::Ref<engine::Sceneling>;

    // Life cycle
    /// `onDespawn` is called at every despawn: it returns the vehicle to a pool, or deinitialises and releases it.
    void Initialize(const engine::Ref<VehicleSettingsItem>& settings, const engine::Ref<GameplayDirectorBase>& director,
                    DespawnCallback onDespawn, bool isLowQuality);
    void Spawn();
    /// Repairs it and puts its occupants out. A vehicle that is not spawned is only deactivated.
    void Despawn();
    void DespawnDebug() { Despawn(); }
    void Deinitialize();
    bool IsInitialized() const { return isInitialized; }
    bool IsSpawned() const override { return isSpawned; }
    /// The last listener added is called first.
    engine::Event<const engine::Ref<VehicleComponents>&>& Despawned() { return despawnedListeners; }
    bool CanUpdate() const override { return isInitialized && isSpawned; }
    void Update(float deltaTime) override;

    /// The entry given at initialisation, else the one named by `vehicleID`; may be nothing.
    engine::Ref<VehicleSettingsItem> Settings() const;
    engine::Ref<VehicleSettingsItem> GetSettings() const;
    void SetSpawnInfo(bool isPlayerOwner, App::SpawnReason reason);
    void SetIsQuestLocked(bool isQuestLocked) { IsQuestLocked = isQuestLocked; }
    void Lock(App::LockDifficulty difficulty);
    void Unlock() { isLocked = false; }
    bool IsLocked() const { return isLocked; }
    App::LockDifficulty LockDifficulty() const { return lockDifficulty; }

    void Repair();
    void Kill();
    void ResetVelocity();
    /// Doors, bonnet and bumpers fall off.
    void DropOffAll();

    // Occupants
    engine::Ref<AbstractVehicleDriver> GetCurrentDriver() const;
    /// Throws the driver out and returns him; nothing when there is none or he cannot be kicked.
    engine::Ref<AbstractVehicleDriver> KickOffCurrentDriver(bool relocateCharacter, bool relocateForward,
                                                            bool isByPlayer = true);
    engine::Ref<AbstractVehicleDriver> KickOffPassenger(bool relocateCharacter);
    /// The seated driver's object when `collider` is `driverCollider`.
    Object GetPersonByCollider(const engine::Ref<engine::Collider>& collider) const;
    /// Switches the component that feeds the player's input to it.
    void SetPlayerControlled(bool isControlled);
    bool AnyDriverableComponents() const { return !driverableVehicleComponents.IsEmpty(); }
    void DriverEntering(const engine::Ref<AbstractVehicleDriver>& newDriver);
    void DriverEntered(const engine::Ref<AbstractVehicleDriver>& newDriver);
    void DriverExiting(const engine::Ref<AbstractVehicleDriver>& oldDriver);
    void DriverExited(const engine::Ref<AbstractVehicleDriver>& oldDriver);

    // Queries
    bool IsStreetVehicle() const; ///< bicycles, boards and unicycles
    bool GetIsStreetVehicle() const { return IsStreetVehicle(); }
    bool IsStreetVehicleOrMotorbike() const { return type == VehicleType::Bike || IsStreetVehicle(); }
    bool IsOpenable() const; ///< its driver can be pulled off or out
    bool IsOpenableVehicle() const { return IsOpenable(); }
    bool OpenableVelocity() const; ///< slower than 4 km/h
    /// Near enough to the place for people to get in and out there.
    bool HasStoppedAt(engine::Vector3 place) const;
    bool IsUpsideDown() const { return Sceneling()->Up().y < 0; }
    bool IsReadyForAI() const;
    engine::Ref<IFollowingVehicle> GetFollowingVehicle();

    /// The first part of this class or interface, inactive ones included.
    template <class T>
    engine::Ref<T> GetVehicleComponent() const {
        for (const auto& part : vehicleComponents)
            if (const auto found = part.template As<T>()) return found;
        return {};
    }
    /// Call after parts were added or destroyed.
    void RefreshVehicleCollections();
    engine::List<engine::Ref<engine::Renderer>> LoadRenderers() const;
    const engine::List<engine::Ref<IDeformable>>& Deformables() const { return deformables; }

    engine::Ref<engine::Body> Rigidbody() const { return m_Rigidbody ? m_Rigidbody : FindComponent<engine::Body>(); }
    const engine::Ref<App::GameplayDirector>& GameplayDirector() const { return gameplayDirector; }
    Object TargetPosition() const override { return sitPoint ? sitPoint : Sceneling(); }
    Object Sceneling() const override { return Component::Sceneling(); }
    engine::Ref<App::Health> Health() const override { return health; }
    engine::Ref<App::ImpactEffectsManager> ImpactEffectsManager() const override;

    // Authored; every reference may be empty
    bool initializeOnAwake = false;
    VehicleType type = VehicleType::Car;
    std::string displayName;
    mutable std::string vehicleID;                                    ///< of its settings entry
    Object handleTrigger, rightHandleTrigger, passengerHandleTrigger; ///< where a character stands to open a door
    Object door, passengerDoor;                                       ///< pivots at the hinges
    bool flipDoorRotation = false;
    bool jumpInSeat = false; ///< the driver vaults in without opening a door
    bool driverKickable = true;
    Object sitPoint, passengerSitPoint;
    float sittingBlend = 0;                       ///< 0..1, of the sitting pose
    engine::Ref<engine::Collider> driverCollider; ///< stands for the seated driver
    engine::Ref<DoorReservator> doorReservator, passengerDoorReservator;
    engine::Ref<App::VehicleModesHandler> vehicleModesHandler;
    engine::Ref<VehicleStuckManager> vehicleStuckManager;
    engine::Ref<App::Health> health; ///< that of its own object unless set
    engine::Ref<CarSounds> carSounds;
    engine::List<engine::Held<engine::AudioClip>> deathSoundClips;
    engine::List<engine::Ref<WheelDeformation>> wheelDeformations;
    Object headLights;
    Object cameraTarget;
    CameraViewSetting cameraViewSetting;
    engine::Vector3 TargetOffsetForAIScanner{0, 1, 0}; ///< metres

    // Authored on service vehicles
    engine::Ref<AmbulanceAI> ambulanceAI;
    engine::Ref<PoliceCarAI> policeCarAI;
    engine::Ref<FiretruckAI> fireTruckAI;
    engine::Ref<CarNavmeshController> carNavmeshController;
    engine::Ref<PlayerFiretruckControl> playerFiretruckControl;
    engine::Ref<PlayerGarbageTruckControl> playerGarbageTruckControl;
    engine::Ref<PlayerTrailerCarControl> playerTrailerControl;
    engine::Ref<PlayerCombineHarvesterControl> playerCombineHarvesterControl;
    engine::Ref<PlayerClownCarControl> playerClownCarControl;
    engine::Ref<FastFoodDeliveryDispatching> fastFoodDeliveryDispatching;
    engine::Ref<CropTrailer> cropTrailer;

    // Authored on vehicles that are no cars
    engine::Ref<PlayerShipControl> playerShipControl;
    engine::Ref<HelicopterManager> helicopterManager;
    engine::Ref<TankManager> tankManager;
    engine::Ref<MechManager> mechManager;
    engine::Ref<ShipManager> shipManager;
    engine::Ref<TransformerManager> transformerManager;
    engine::Ref<AirplaneManager> airplaneManager;
    engine::Ref<AnimalManager> animalManager;
    engine::Ref<GliderManager> gliderManager;
    Object leftHandle, rightHandle, leftPedal, rightPedal; ///< IK targets of the rider
    engine::Ref<StreetVehicleModesHelper> streetVehicleModesHelper;
    engine::Ref<AIBicycleController> aIBicycleController;
    engine::Ref<AIGyroboardController> aiGyroboardController;
    engine::Ref<AIUnicycleController> aIUnicycleController;
    engine::Ref<SkateboardAnimatorHandler> skateboardAnimatorHandler;
    engine::Ref<BicycleController> bicycleController;
    engine::Ref<BikeController> bikeController;
    engine::Ref<BikeRearLookAt> bikeRearLookAt;

    // Found at initialisation; each may be missing
    engine::Ref<App::VehicleModesHandler> VehicleModesHandler;
    engine::Ref<App::AIVehicleModesHandler> AIVehicleModesHandler;
    engine::Ref<engine::NavObstacle> NavmeshObstacle;
    engine::Ref<engine::NavAgent> NavmeshAgent;
    engine::Ref<Trailer> trailer; ///< its own part, when it is a trailer
    engine::Ref<RoadSeeker> roadSeeker;
    engine::List<engine::Ref<engine::Renderer>> AllRenderers;
    engine::List<engine::Ref<engine::Collider>> AllColliders;
    engine::List<engine::Ref<engine::Wheel>> AllWheelColliders;

    // Run-time state
    Object driver, passenger;                 ///< the seated characters, written by their drivers
    engine::Ref<engine::Blueprint> Blueprint; ///< what it was made from, written by its spawner
    int SpawnTimes = 0;                       ///< counted by its spawner
    App::SpawnReason SpawnReason = App::SpawnReason::NotSpecified;
    bool IsPlayerOwner = false;
    bool IsQuestLocked = false; ///< a quest holds it: it does not despawn by distance
    bool CanLeaveVehicle = true;
    bool IsStolen = false;

private:
    /// Scenery is not told of contacts itself.
    void OnContactEnter(const engine::Contact& contact) override;
    void InitializeDeformation(bool isLowQuality);
    /// Takes everybody out of its hierarchy and returns those whose drivers still run.
    engine::List<engine::Ref<AbstractVehicleDriver>> DetachOccupants();

    engine::Ref<engine::Body> m_Rigidbody;
    engine::Ref<App::GameplayDirector> gameplayDirector;
    mutable engine::Ref<VehicleSettingsItem> settings;
    mutable bool isSettingsLoaded = false; ///< the lookup by id has run
    DespawnCallback despawn;
    engine::Event<const engine::Ref<VehicleComponents>&> despawnedListeners;
    std::string nameBackup;
    bool isInitialized = false;
    bool isSpawned = false;
    bool m_IsDespawning = false;
    bool isLocked = false;
    App::LockDifficulty lockDifficulty = App::LockDifficulty::Easy;
    engine::Ref<AbstractVehicleDriver> currentDriver;
    engine::Ref<IFollowingVehicle> followingVehicle;
    engine::List<engine::Ref<IRepairable>> repairables;
    engine::List<engine::Ref<IVehicleComponent>> vehicleComponents;
    engine::List<engine::Ref<IUpdatableVehicleComponent>> updatableVehicleComponents;
    engine::List<engine::Ref<IDriverable>> driverableVehicleComponents;
    engine::List<engine::Ref<IDeformable>> deformables;
    mutable engine::List<engine::Ref<AbstractVehicleDriver>> driversTemp; ///< empty between calls
};

}
