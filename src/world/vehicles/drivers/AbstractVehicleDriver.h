#pragma once
#include "engine/core/Event.h"
#include "foundation/records/VehicleType.h"
#include "foundation/util/animation/AnimatorEventBugFix.h"
#include "world/characters/AgentComponent.h"
#include "world/player/ICharacterModeProvider.h"

namespace engine {
class Animator;
class NavObstacle;
}

namespace App {

enum class GunType : int32_t;
class AnimatorState;
class CameraManager;
class CharacterControl;
class DoorReservator;
class MeleeWeaponController;
class PlayerAnimatorHandler;
class ILockpicker;
class RagdollHelper;
class RigidbodyHelper;
class ShotController;
class SwimController;
class ThrowOutActorSounds;
class ThrowOutVictimSounds;
class VehicleComponents;
class VehicleHandleSensor;
class hideDistance;
struct HintDefinition;

/// How a character enters, occupies and leaves one kind of vehicle. This base checks the vehicle, reserves the door,
/// throws the current driver out and parents the character to the seat; subclasses play the entry and the exit.
class AbstractVehicleDriver : public AgentComponent, public ICharacterModeVehicleDriver {
    ENGINE_TYPE(AbstractVehicleDriver)
public:
    static constexpr uint32_t HANDLE_COLLISION_MASK = 9217;               ///< Default, Impact and Climbable
    static constexpr engine::Vector3 MinPlayerScale{0.01f, 0.01f, 0.01f}; ///< hidden inside a transforming vehicle
    static constexpr engine::Vector3 NormalPlayerScale{1, 1, 1};

    /// Starts to enter the vehicle whose handle the character touches. False when it is refused.
    bool Run(bool onlyThrowOutDriver, bool useTargetTrigger, bool isPassenger) override;
    virtual bool Runnable(bool useTargetTrigger, bool checkOpenableVelocity) const;
    /// Seats the character as the driver at once.
    void RunDirectlySitting(const engine::Ref<VehicleComponents>& vehicle, bool isMorphTransforming);
    /// May change state, as when a blocked door makes the driver slide over: call it only in order to stop.
    bool CanStop() const override { return true; }
    /// Starts to leave, or cancels the walk to the handle.
    void Stop() override;
    /// Throws the character out at once; he falls unless he swims.
    void HandleKickOutOffVehicle(bool relocateCharacter, bool relocateForward, bool isByPlayer = true);
    /// Of the last kick-out: only what the player does counts as theft.
    bool WasKickedOutByPlayer() const { return m_WasKickedOutByPlayer; }
    /// Out of the vehicle at once, on his feet.
    virtual void ResetStates();

    /// From the first step towards the handle until the character is out again.
    bool Running() const override { return running; }
    bool SittingInVehicle() const { return running && SittingIn(); }
    /// Also while getting in or out.
    engine::Ref<VehicleComponents> Vehicle() const { return vehicleComponents; }
    engine::Ref<VehicleComponents> GetTriggeredVehicle() const;
    VehicleType DriverType() const { return GetVehicleType(); }
    App::CharacterMode CharacterMode() const override { return CharacterMode_Internal(); }
    bool IsPlayer() const { return isPlayer; }
    bool IsPassenger() const { return isPassenger; }
    /// The vehicle of an AI character has lost more than a tenth of its hit points since he entered.
    bool ReceivedEnoughDamage() const;
    virtual engine::List<HintDefinition>& GetControlHints() const;

    void TurnOffCameraCollision() { SwitchVehicleCameraCollision(false); }
    void TurnOnCameraCollision() { SwitchVehicleCameraCollision(true); }
    void TryInvokeAfterStop() { m_AfterStop.Raise(); }
    static void TryUnlockVehicle(const engine::Ref<VehicleComponents>& vehicle, bool success);

    // Events of the thrower's clips
    void OnThrowOutAnimation();
    void OnThrowOutDriver();

    /// A vehicle was accepted and nothing has changed yet.
    engine::Event<>& BeforeRun() { return m_BeforeRun; }
    engine::Event<>& AfterRun() { return m_AfterRun; }
    /// The character is out, whatever ended the ride.
    engine::Event<>& AfterStop() { return m_AfterStop; }
    /// This character has thrown that one out of the driver's seat.
    engine::Event<const engine::Ref<Agent>&>& OnKickOutDriver() { return m_OnKickOutDriver; }
    /// This character was thrown out of that vehicle.
    engine::Event<const engine::Ref<VehicleComponents>&>& OnKickedOutOffVehicle() { return m_OnKickedOutOffVehicle; }

protected:
    virtual VehicleType GetVehicleType() const = 0;
    virtual App::CharacterMode CharacterMode_Internal() const = 0;
    /// Both may be null for kinds without such a state.
    virtual const AnimatorState* GetSittingState() const = 0;
    virtual const AnimatorState* GetThrowOutDriverState() const = 0;
    virtual bool GetUseVehicleParameter() const = 0;
    virtual void SetUseVehicleParameter(bool useVehicle) = 0;

    void OnInitialize(const engine::Ref<Agent>& agent) override;
    void OnDespawned() override;
    void OnDied(const engine::Ref<engine::Sceneling>& killer, DamageTypes damageType) override;
    virtual void ClearBeforeRun() { eventBugFix.Clear(); }
    virtual void OnHandleKickOutOffVehicle(bool /*relocateCharacter*/, bool /*relocateForward*/) {}
    virtual void OnResetStates() {}
    virtual void OnDriverColliderChanged(bool /*isEnabled*/) {}
    virtual void RunDirectlySitting_Internal(const engine::Ref<VehicleComponents>&) {}
    virtual void LoadThrowOutAnimations() {}
    virtual bool SittingIn() const;
    /// `vehicle` is taken by value: callers pass the field that this clears.
    virtual void SetVehicled(bool vehicled, engine::Ref<VehicleComponents> vehicle, bool fixRotation,
                             bool isMorphTransforming);
    virtual void EnteringToVehicle();
    virtual void EnteredToVehicle();
    virtual void ExitingFromVehicle();
    virtual void ExitedFromVehicle();
    /// Before he is put at his seat or beside the vehicle, where no clip leads him: he is drawn on the way.
    void Hop() const;
    /// His feet, on the way to the handle.
    void SetWalking(bool isWalking) const;
    /// Whether something stands where the character would get out.
    virtual bool CheckHandleCollision(const engine::Ref<engine::Sceneling>& targetHandle) const;
    virtual void SaveAndResetPlayerStates(PlayerAgent& playerAgent);
    virtual void RestorePlayerStates(PlayerAgent& playerAgent);
    virtual void SetDefaultWeaponVisibility();

    /// Disarms the hero for the ride and arms him again after it.
    void ManagePlayerStates(bool isVehicled, bool isMorphTransforming);
    /// Once a frame: a victim goes on driving when his attacker was stopped.
    void CheckBeingKickedOut();
    void SwitchVehicleCameraCollision(bool willColide);
    /// Frees every door of the vehicle that this character holds.
    void ReleaseDoors();

    bool isPlayer = false; ///< authored: true on the hero's drivers
    engine::Ref<PlayerAnimatorHandler> animatorHandler;
    engine::Ref<engine::Animator> animator;
    engine::Ref<VehicleHandleSensor> vehicleHandleSensor;
    engine::Ref<SwimController> swimController;       ///< may be missing
    engine::Ref<VehicleComponents> vehicleComponents; ///< empty when idle
    bool running = false;
    bool moveTowardVehicleHandle = false;
    bool onlyThrowOutDriver = false; ///< an AI character pulls the driver out and stays outside
    bool isPassenger = false;
    bool activationAchievementAdded = false;
    bool changeSeatsKickDriver = false; ///< sliding over from the passenger side pushes a driver out

private:
    /// The hero's weapon state while he rides, shared by all his drivers.
    struct StoredParams {
        App::GunType GunType{};
        bool IsSaved = false;
        engine::Ref<Agent> hero; ///< whose it is: a state left over from another scene does not count
    };
    static StoredParams storedParams;

    void PrepareThrowOut(const engine::Ref<VehicleComponents>& vehicle, AbstractVehicleDriver& victim);
    void SetThrowOutFlag(const VehicleComponents& vehicle, const engine::Ref<AbstractVehicleDriver>& victim,
                         bool changeSeats);
    void Board(const engine::Ref<VehicleComponents>& vehicle);
    void Leave(bool fixRotation);

    engine::Event<> m_BeforeRun, m_AfterRun, m_AfterStop;
    engine::Event<const engine::Ref<Agent>&> m_OnKickOutDriver;
    engine::Event<const engine::Ref<VehicleComponents>&> m_OnKickedOutOffVehicle;
    bool m_WasKickedOutByPlayer = false;
    engine::Ref<RigidbodyHelper> rigidbodyHelper;
    engine::Ref<RagdollHelper> ragdollHelper;
    engine::Ref<engine::Collider> _collider;
    // Each of these may be missing
    engine::Ref<ShotController> shotController;
    engine::Ref<MeleeWeaponController> meleeWeaponController;
    engine::Ref<engine::NavObstacle> obstacle;
    engine::Ref<CharacterControl> characterControl;
    engine::Ref<hideDistance> characterHider;
    engine::Ref<ILockpicker> lockpicker;
    engine::Ref<CameraManager> cameraManager;
    engine::Ref<ThrowOutActorSounds> throwOutActorSounds;
    engine::Ref<ThrowOutVictimSounds> throwOutVictimSounds;

    float initialVehicleHealth = 0;        ///< share when an AI character entered
    engine::Ref<HumanAgent> throwOutActor; ///< who is pulling this character out
    AnimatorEventBugFix eventBugFix{1};
};

}
