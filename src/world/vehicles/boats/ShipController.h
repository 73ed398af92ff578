/*
 * Turns a driver's steering and throttle into the work of a ship's engines, rudders and thrusters.
 * ShipManager wakes it when somebody takes the helm and puts it to sleep when he leaves; in
 * between, a control script calls Move in the physics step. The readings of the last Move stay in
 * public fields, from which the helmsman's animation takes the throttle and the wake takes the
 * speed. Paralysis comes from outside through a timer that a reset stops early.
 */
#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Blueprint.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/population/IResetable.h"
#include "world/vehicles/IVehicleComponent.h"
#include "world/vehicles/IVehicleController.h"
#include "world/vehicles/boats/ShipUnits.h"
#include "world/water/BaseUnderwaterTrigger.h"

namespace engine {
class Animator;
class Particles;
class WaterObject;
class WaterSource;
}

namespace App {

class Health;
enum class DamageTypes : int32_t;

// ShipManager equips a paddle for every value but Motorized, HoverCraft included, and keeps the
// boat's animation in time for PaddleBoat and Kayak. A new value therefore gets a paddle unless
// that test changes too.
enum class ShipType : int32_t { Motorized, PaddleBoat, Kayak, HoverCraft };

/// Runs a ship's engines, rudders and thrusters. Its `WaterObject`s float it.
class ShipController final : public BaseUnderwaterTrigger,
                             public IVehicleComponent,
                             public IVehicleController,
                             public IParalyzable,
                             public IResetable {
    ENGINE_TYPE(ShipController)
public:
    void Initialize(const engine::Ref<VehicleComponents>& hub) override;
    void Deinitialize() override;
    void Spawn() override {}
    void Despawn() override {}
    /// Binds the units and falls asleep, anchored where it lies now.
    void InitializeEngines();
    void Wake();
    void Sleep();
    bool IsAwake() const { return isAwake; }
    void SetUsedWater(const engine::Ref<engine::WaterSource>& source);

    /// Once a physics step. It has no brakes.
    void Move(float steering, float accel, float, float) override;
    bool CustomSteerAngle() const override { return m_CustomSteerAngle; }
    void SetCustomSteerAngle(bool isCustom) override { m_CustomSteerAngle = isCustom; }
    void SetOptimizedForAI(bool) override {}
    void UpdateOldRotation() override {}
    void SteerHelper() override {}
    // The units step by the physics delta, so moving them once a rendered frame would make rudders
    // and revolutions depend on the frame rate.
    bool MoveEachFrame() const override { return false; }
    void Paralyze(float seconds) override { paralyzeTimer.Run(seconds); }
    void ResetStates() override { paralyzeTimer.Stop(); }

    // Takes off one turn at most: 350 becomes -10 and 180 stays 180. It expects 0 to 360, since
    // 725 would still give 365 and a value below -180 comes back unchanged.
    static float WrapAngle(float degrees) { return degrees > 180 ? degrees - 360 : degrees; }

    void EquipPaddle(const engine::Animator& driver);
    void ResetPaddle();
    void SyncBoatAnimation(float normalizedTime);

    // Of the last `Move`
    float InputAccel = 0;
    engine::Vector3 Velocity, LocalVelocity, LocalAcceleration, AngularVelocity;
    float VelocityMagnitude() const { return Velocity.Length(); }
    float AngularVelocityMagnitude() const { return AngularVelocity.Length(); }
    float LocalForwardVelocity() const { return LocalVelocity.z; }
    float LocalForwardAcceleration() const { return LocalAcceleration.z; }
    // Drops the sign, so 5 metres per second astern reads 5 here and -5 in SpeedSigned. The wake
    // uses this one and thus also shows in reverse.
    float Speed() const { return std::abs(LocalForwardVelocity()); } ///< metres per second
    float SpeedSigned() const { return LocalForwardVelocity(); }
    // 10 metres per second give 19.44 knots, astern as well as ahead.
    float SpeedKnots() const { return Speed() * 1.944f; }

    engine::Event<> onSleep, onWake, onShipInitialized;
    engine::Ref<VehicleComponents> Vehicle;
    engine::Ref<engine::WaterObject> ReferenceWaterObject; ///< the hull's first unless set
    engine::List<Engine> engines;
    // The member hides the enum of the same name inside the class, so the type has to be written
    // with its namespace.
    App::ShipType ShipType = App::ShipType::Motorized;
    bool EnableDistanceDestroy = true, LargeShip = false;
    float OffshoreDistanceAddition = 0, SPAWN_Y_OFFSET = 0; ///< metres

private:
    void Stabilize(engine::Body& hull) const;
    void OnDie(const engine::Ref<Health>&, const engine::Ref<engine::Sceneling>&, DamageTypes, float);

    engine::List<Rudder> rudders;
    engine::List<Thruster> thrusters;
    bool dropAnchorWhenInactive = true, weighAnchorWhenActive = true;
    bool stabilizeRoll = false, stabilizePitch = false;
    float maxStabilizationTorqueAngle = 20;                                   ///< degrees
    float rollStabilizationMaxTorque = 3000, pitchStabilizationMaxTorque = 0; ///< newton metres
    engine::List<engine::Ref<engine::Particles>> EngineParticles;
    engine::Ref<engine::Sceneling> paddleTransform; ///< may be missing
    engine::Vector3 paddleHandPosition, paddleHandRotation;
    bool paddleUseRightHand = false;
    engine::Held<engine::Blueprint> waterSplashEffect; ///< may be missing
    float waterSplashScale = 1;
    bool movementIsForcePaused = false;

    engine::Ref<App::Anchor> Anchor;
    engine::Ref<engine::Animator> BoatAnimator; ///< may be missing
    engine::Ref<Health> health;
    std::vector<std::pair<engine::Ref<engine::Particles>, float>>
        particleSystems; ///< with their rates at full throttle
    engine::List<engine::Ref<engine::AudioSource>> audioSources;
    engine::List<engine::Ref<engine::WaterObject>> m_waterObjects;
    engine::Ref<engine::Sceneling> paddleOrigParent;
    engine::Vector3 paddleOrigPosition;
    engine::Quaternion paddleOrigRotation;
    DurationTimer paralyzeTimer;
    bool isAwake = true, m_CustomSteerAngle = false;
};

}
