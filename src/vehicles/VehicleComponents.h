#pragma once
#include "agents/AgentComponent.h"
#include "agents/IHitZoneOwner.h"
#include "app/gameplay/GameplayObject.h"
#include "engine/core/Event.h"
#include "engine/physics/Body.h"
#include "player/ICharacterModeProvider.h"
#include "vehicles/VehicleType.h"
#include "weapons/IAttackableObject.h"

namespace App {

class AIVehicleModesHandler;
class CarNavmeshController;
class Health;
class PoliceCarAI;
class VehicleComponents;
class WheelDeformation;

/// What a character drives one kind of vehicle with.
class AbstractVehicleDriver : public AgentComponent, public ICharacterModeVehicleDriver {
    ENGINE_TYPE(AbstractVehicleDriver)
public:
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::Uncontrolled; }
    bool Running() const override;
    bool Run(bool onlyThrowOutDriver, bool useTargetTrigger, bool isPassenger) override;
    bool CanStop() const override { return true; }
    void Stop() override;
    /// It has found a vehicle and will get in now.
    engine::Event<>& BeforeRun() { return m_BeforeRun; }
    /// It has thrown somebody out of the driver's seat.
    engine::Event<const engine::Ref<Agent>&>& OnKickOutDriver() { return m_OnKickOutDriver; }
    /// It was thrown out itself.
    engine::Event<const engine::Ref<VehicleComponents>&>& OnKickedOutOffVehicle() { return m_OnKickedOutOffVehicle; }
    virtual VehicleType DriverType() const;
    /// Seated, neither getting in nor out.
    bool SittingInVehicle() const;
    /// Also while getting in or out.
    engine::Ref<VehicleComponents> Vehicle() const;
    void ResetStates();
    /// Sits at once, without getting in.
    void RunDirectlySitting(const engine::Ref<VehicleComponents>& vehicle, bool isInstant);

private:
    engine::Event<> m_BeforeRun;
    engine::Event<const engine::Ref<Agent>&> m_OnKickOutDriver;
    engine::Event<const engine::Ref<VehicleComponents>&> m_OnKickedOutOffVehicle;
};

class StreetVehicleModesHelper final : public BaseBehaviour {
    ENGINE_TYPE(StreetVehicleModesHelper)
public:
    StreetVehicleMode Mode() const { return mode; }
    void SetMode(StreetVehicleMode value) { mode = value; }
    /// The player drives it from now on.
    void SetPlayerState();
    /// Nobody drives it: it rolls and falls as it likes.
    void SetFreeState();

    engine::Ref<engine::Sceneling> playerStateColliders; ///< what collides while he does

private:
    StreetVehicleMode mode = StreetVehicleMode::EmptyStanding;
};

/// How the camera shows a vehicle.
struct CameraViewSetting {
    ENGINE_RECORD(CameraViewSetting)
    engine::List<engine::Ref<engine::Sceneling>> cameraViews; ///< to look from inside it
    float distance = 5;                                       ///< metres
    float height = 1;                                         ///< metres above its origin
    float angle = 20;
    float vehicleMinPitch = -7, vehicleMaxPitch = 30; ///< degrees
};

/// The hub of every vehicle, at the root of its template.
class VehicleComponents final : public GameplayObject, public IAttackableObject, public IHitZoneOwner {
    ENGINE_TYPE(VehicleComponents)
public:
    /// Throws the driver out and returns him; nothing when there is none.
    engine::Ref<AbstractVehicleDriver> KickOffCurrentDriver(bool relocateCharacter, bool relocateForward);
    engine::Ref<AbstractVehicleDriver> KickOffPassenger(bool relocateCharacter);
    engine::Ref<AbstractVehicleDriver> GetCurrentDriver() const;
    /// Whether it obeys the player's controls.
    void SetPlayerControlled(bool isControlled);
    void Despawn();
    bool IsOpenable() const;      ///< it has doors
    bool IsStreetVehicle() const; ///< people stand or sit on it in the open
    bool IsStreetVehicleOrMotorbike() const { return type == VehicleType::Bike || IsStreetVehicle(); }
    engine::Event<const engine::Ref<VehicleComponents>&>& Despawned() { return despawnedListeners; }
    engine::Ref<engine::Body> Rigidbody() const { return FindComponent<engine::Body>(); }
    const engine::Ref<App::GameplayDirector>& GameplayDirector() const { return gameplayDirector; }

    engine::Ref<engine::Sceneling> TargetPosition() const override { return sitPoint; }
    engine::Ref<engine::Sceneling> Sceneling() const override { return Component::Sceneling(); }
    engine::Ref<App::Health> Health() const override { return health; }
    bool IsSpawned() const override;
    engine::Ref<App::ImpactEffectsManager> ImpactEffectsManager() const override;

    VehicleType type = VehicleType::Car;
    engine::Ref<engine::Sceneling> sitPoint; ///< the driver's seat
    engine::Ref<App::Health> health;
    engine::List<engine::Ref<WheelDeformation>> wheelDeformations;
    engine::Ref<StreetVehicleModesHelper> streetVehicleModesHelper; ///< only on bicycles, boards and unicycles
    CameraViewSetting cameraViewSetting;
    engine::List<engine::Ref<engine::Collider>> AllColliders;
    bool IsStolen = false; ///< taken from its owner
    bool IsPlayerOwner = false;
    bool IsQuestLocked = false; ///< a quest needs it here
    // Of cars that drive by themselves
    engine::Ref<PoliceCarAI> policeCarAI;
    engine::Ref<CarNavmeshController> carNavmeshController;
    engine::Ref<App::AIVehicleModesHandler> AIVehicleModesHandler;

private:
    engine::Event<const engine::Ref<VehicleComponents>&> despawnedListeners;
};

}
