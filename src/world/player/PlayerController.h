#pragma once
#include "engine/physics/Collider.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"
#include "world/player/DynamicPlayerStats.h"
#include "world/population/IResetable.h"

namespace engine {
class Payload;
}

namespace App {

class AbstractVehicleDriver;
class CharacterModesHandler;
class InputActions;
class LaserEyesController;
class VehicleComponents;
class VistorCamera;
class WeaponSettingsItem;
enum class CharacterMode : int32_t;

/// Turns the player's input into the hero's actions: steps on foot, and the start and end of every other mode.
class PlayerController final : public UpdatablePlayerAgentComponent, public IResetable {
    ENGINE_TYPE(PlayerController)
public:
    /// Whether the hero accepts input now: not blocked, awake, alive, on his feet.
    bool Controlled() const;
    bool controlled = true; ///< clear it to block the hero's input for a time

    bool IsAimingShooting() const { return m_IsAimingShooting; }
    engine::Vector2 MoveVector() const { return m_MoveVector; } ///< of the stick, in this frame
    bool IsJump() const { return jump; }
    const App::DynamicPlayerStats& DynamicPlayerStats() const { return m_DynamicPlayerStats; }
    const engine::Ref<App::CharacterModesHandler>& CharacterModesHandler() const;

    // Poses of places to rest
    bool IsLyingDown() const;
    void SetIsLyingDown(bool value);
    bool IsSitting() const;
    void SetIsSitting(bool value);
    bool IsEatSitting() const;
    void SetIsEatSitting(bool value);

    /// Switches the over-the-shoulder aiming on or off.
    void TryActivateAimingShooting(bool useWeapon);
    void TryDeactivateAimingShooting();
    void DeactiveAimingShooting();
    bool CanActivateAimingShooting() const;

    bool UseVehicle() const;
    engine::Ref<VehicleComponents> GetUsedVehicle() const;
    void LeaveVehicle();
    void Paralyze(float duration);
    void ResetStates() override { controlled = true; }

private:
    /// The player's input in one frame.
    struct Wishes {
        bool isControlled = false;
        bool isAttackHeld = false, isAttackPressed = false, isSprintHeld = false;
        bool isRopePressed = false, isFlyPressed = false, isFlyUpHeld = false, isFlyDownHeld = false;
        engine::Vector2 stick;
    };

    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;
    void OnSpawned() override { m_DynamicPlayerStats.Initialize(gameplayDirector, Owner()); }
    void OnRespawned() override { OnSpawned(); }
    void OnDied(const engine::Ref<engine::Sceneling>&, DamageTypes) override { ragdolledInFightMode = false; }
    void OnUpdate(float deltaTime) override;
    void OnPhysicsStep(float step) override;
    void OnLateFrame(float deltaTime) override;

    /// Neither dead nor ragdolled.
    bool IsAwake() const;
    bool IsIn(CharacterMode modes) const;
    /// In the camera's frame.
    engine::Vector3 ToWorld(engine::Vector2 stick);
    void UpdateJump(bool isControlled, float deltaTime);
    void UpdateHeightJump(float deltaTime);
    void UpdateVehicle();
    void UpdateAttack(Wishes& wishes);
    void UpdateMovement(Wishes& wishes);
    void UpdateWall();
    void UpdateStarts(const Wishes& wishes);
    void UpdateModes(const Wishes& wishes);
    void UpdateWalkTree(const Wishes& wishes, float deltaTime);
    void StopAttackControllers();
    void ActivateAimingShooting(const engine::Ref<WeaponSettingsItem>& weapon);
    void SetAiming(bool isAiming);
    engine::Ref<VistorCamera> FollowCamera() const; ///< nothing in scenes without one

    void OnVehicleRun();
    void OnGliderRun();
    void OnVehicleEnter(const engine::Payload&, const engine::Payload&);
    void OnVehicleLeave(const engine::Payload& driver, const engine::Payload&);
    void OnReachTargetHandle();
    void OnRaggdolled(bool isRagdolled);
    void OnViewChanging(const engine::Payload&, const engine::Payload&);

    engine::Surface stationaryPhysicMat, motionPhysicMat{.friction = 0}; ///< of the body at rest and on its way
    float aimingSensitivity = 0.3f;                                      ///< of the camera
    engine::Ref<LaserEyesController> laserEyesController;

    engine::Ref<InputActions> m_Input;
    engine::List<engine::Ref<AbstractVehicleDriver>> m_Drivers; ///< in the order in which his vehicle is looked for
    App::DynamicPlayerStats m_DynamicPlayerStats;
    bool m_IsAimingShooting = false;
    engine::Vector2 m_MoveVector;
    engine::Vector3 cameraForward, move; ///< level in the world; in the hero's own axes
    bool jump = false;                   ///< waits for the next physics step
    bool canJump = true;                 ///< the button was released since
    bool canAttack = true;               ///< the same after a ride
    bool heightJumpBool = false;         ///< the body follows the height of the jump's animation
    float counter1 = 0;                  ///< seconds since the jump
    float colPosition = 1;               ///< height of the body's middle at rest, metres
    DurationTimer delayJumpTimer;
    float timer = 1.5f; ///< seconds that the body may be lifted
    float m_AimingShootingMove = 0.25f;
    bool ragdolledInFightMode = false; ///< back to fighting once he is up
};

}
