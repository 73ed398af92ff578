#pragma once
#include "world/characters/damage/IParalyzable.h"
#include "world/vehicles/VehicleManagerBase.h"
#include "world/vehicles/heavy/Walker.h"
#include "world/weapons/IDamageBlocker.h"

namespace engine {
class Animator;
class AudioSource;
class NavAgent;
}

namespace App {

class Ability;
class AbilityAbsorbShield;
class AbilityShockWave;
class Health;
class MechTechnology;

class MechSounds final : public engine::Component {
    ENGINE_TYPE(MechSounds)
public:
    engine::Ref<engine::AudioSource> Engine, FootSteps, LegMoves;
    engine::Ref<engine::AudioSource> Roller, Effects; ///< may be missing
    AudioClips FootStepClips, LegsMoveClips;
};

/// Turns a mech's cabin towards the crosshair, a target or straight ahead.
class MechCabinRotator final : public VehicleComponent {
    ENGINE_TYPE(MechCabinRotator)
public:
    enum class ControlType : int32_t { Stay, Home, PlayerControl, Target };

    /// Only while the type is `Target`.
    void RotateTo(engine::Vector3 position);

    ControlType Type = ControlType::Stay;
    float maxAngle = 90; ///< degrees to either side

private:
    void OnInitialize() override;
    void OnSpawn() override { Sceneling()->SetLocalEulerAngles(initialEuler); }
    void OnPhysicsStep(float step) override;
    void Aim(engine::Vector3 position, float deltaTime);

    float horizontalSpeed = 100;                       ///< 1/s when it aims, degrees per second on its way home
    engine::Ref<engine::Sceneling> localVirtualTarget; ///< a sibling that is moved on to the target
    engine::Vector3 initialEuler;
    engine::Ref<engine::AudioSource> audioSource; ///< may be missing
    float soundTimer = 0;                         ///< seconds left
};

/// Walks a mech, for the player or its AI, and owns its technology, shield and shock wave.
class MechController final : public UpdatableVehicleComponent, public IDamageBlocker, public IParalyzable {
    ENGINE_TYPE(MechController)
public:
    /// The player: sideways and forward. The AI: turn direction and wish to walk. It lapses after a quarter second.
    void Move(float x, float y);
    void MoveUp();
    void MoveDown();
    void ToggleTechnology();
    bool IsActive() const { return isActive; }
    void SetIsActive(bool active);
    bool IsAI() const { return bool(navAgent); }
    bool IsTechnologyActive() const;
    bool CanFly() const;
    bool IsFlying() const;
    bool IsGrounded() const { return bool(BoxCast.FindFooting(Sceneling(), 3)); }
    const engine::Ref<MechTechnology>& Technology() const { return technology; }
    /// With ground within a metre below, sets off the shock wave.
    bool TryLand();
    void ActivateShockwave(engine::Vector3 position);
    void SetActiveFallingEffect(bool active);
    /// The input as a direction relative to the cabin. The legs turn towards it by one physics step.
    engine::Vector3 SteerByCabin();

    bool IsDamageBlocked(float damage) override;
    void Paralyze(float seconds) override { m_Paralysis.Start(*Rigidbody, seconds); }

    float MaxForwardSpeed = 7; ///< m/s
    engine::Ref<engine::Animator> Animator;
    engine::Ref<MechSounds> Sounds;
    engine::Ref<MechCabinRotator> Cabine;
    engine::Ref<engine::Body> Rigidbody;

private:
    void OnObjectCreated() override;
    void OnInitialize() override;
    void OnDespawn() override;
    void OnUpdate(float deltaTime) override;
    void OnPhysicsStep(float step) override;
    void LoadAbility(const std::string& settingsID);
    void Walk(float step);
    /// Turns the cabin back by what the legs have turned.
    void KeepCabinHeading(engine::Quaternion legsBefore, engine::Quaternion legsAfter) const;
    void SetShield(bool isUp);

    float RunThreshold = 0.5f;                                    ///< stick magnitude
    float RotationSpeed = 80;                                     ///< degrees per second, of an AI mech
    float WalkSoundInterval = 0.5f, RunSoundInteval = 0.8f;       ///< seconds between footsteps
    std::string ShockWaveSettingsID, ShieldSettingsID;            ///< abilities; may be empty
    engine::Ref<engine::Sceneling> ShieldPosition, FallingEffect; ///< may be missing
    GroundProbe BoxCast;

    engine::Ref<Health> health;
    engine::Ref<MechTechnology> technology; ///< may be missing
    engine::Ref<engine::NavAgent> navAgent; ///< only on AI mechs
    engine::Ref<AbilityShockWave> abilityShockWave;
    engine::Ref<AbilityAbsorbShield> abilityShield;
    engine::List<engine::Ref<Ability>> abilities;
    bool isActive = false;
    WalkInput m_Input;
    BodyParalysis m_Paralysis;
    StepClock m_Steps;
};

/// Hands a mech to its pilot.
class MechManager final : public VehicleManagerBase {
    ENGINE_TYPE(MechManager)
public:
    bool IsActive() const override { return bool(Owner); }
    void Activate(const engine::Ref<engine::Sceneling>& owner);
    void Deactivate();

    engine::Ref<engine::Sceneling> Owner;

private:
    void OnObjectCreated() override { controller = FindComponent<MechController>(); }

    engine::Ref<MechController> controller;
};

}
