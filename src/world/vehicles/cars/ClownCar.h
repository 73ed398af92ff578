/*
 * Declares the parts of a car that swallows citizens at its front and shoots them out again.
 * Detection reaches the rest through callbacks that take the object found. The collector's queue
 * of kinds links the two halves: collecting adds to it and firing takes from it, which is why the
 * cannon is handed the collector, together with a spawner, through its own Initialize.
 * PlayerClownCarControl holds references to these parts and runs two audio channels, each with its
 * own clips, interval and next start time.
 */
#pragma once
#include "engine/audio/AudioClip.h"
#include "foundation/app/WhoIs.h"
#include "foundation/records/EnemyType.h"
#include "foundation/util/data/Ranges.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/jobs/firetruck/TankTowerControl.h"
#include "world/weapons/WeaponAdapter.h"

#include <deque>

namespace engine {
class Particles;
class Payload;
}

namespace App {

class EnemyAgent;
class HumanSpawner;
class InputActions;
class VehicleModesHandler;

/// The trigger at the front of the clown car.
class HumanDetector final : public BaseBehaviour {
    ENGINE_TYPE(HumanDetector)
public:
    using Handler = std::function<void(const engine::Ref<engine::Sceneling>&)>;

    static bool IsDetectTypes(const engine::Ref<engine::Collider>& collider, const WhoIsMask& kinds) {
        return WhoIs::Compare(collider, kinds);
    }

    // Calling an empty std::function throws std::bad_function_call, so whoever raises one of these
    // needs it assigned or has to check it first.
    Handler HumanDetected, StreetVehicleDetected, HumanRagdollDetected;
    bool IsActive = false;

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
};

/// Swallows citizens and remembers their kinds, first in, first out.
class HumanCollector final : public VehicleComponent {
    ENGINE_TYPE(HumanCollector)
public:
    /// `citizen` may be empty.
    void CollectHuman(const engine::Ref<EnemyAgent>& citizen);
    // The check to make before GetHuman, since taking the front of an empty std::deque is
    // undefined behaviour.
    bool HasHumans() const { return !humans.empty(); }
    /// Takes out the oldest; there must be one.
    EnemyType GetHuman();

private:
    void OnInitialize() override;

    engine::Held<engine::AudioClip> collectAudioClip;
    engine::Ref<HumanSpawner> spawner;
    // Holds kinds and not references, so an entry stays usable after the citizen's own object has
    // gone.
    std::deque<EnemyType> humans;
    engine::Ref<engine::AudioSource> audioSource;
};

/// Fires the collected citizens as ragdolls.
class ClownCannon final : public WeaponAdapter {
    ENGINE_TYPE(ClownCannon)
public:
    using WeaponBase::Initialize;
    // Declaring this overload would hide the inherited Initialize by name, so the
    // using-declaration above keeps that one callable.
    void Initialize(const engine::Ref<HumanCollector>& collector, const engine::Ref<HumanSpawner>& spawner);
    /// Whether a citizen was fired.
    bool Control(bool isAttackPressed);

    float Range() const override { return MaxDistance; }
    engine::Ref<engine::Sceneling> GetLeftHandPosition() const override { return Sceneling(); }
    void FocusMissileOuterTo(engine::Vector3 target) override;
    int GetAmmo() const override { return ammo; }
    int GetAmmoReserve() const override { return commonAmmoReserves; }
    int GetAmmoCommonReserve() const override { return ammoReserves; }
    void SetAmmo(int count) override { ammo = count; }
    void SetAmmoReserve(int count) override { ammoReserves = count; }
    bool IsAutomat() const override { return true; }
    void Shoot() override;
    bool Shooting() const override { return isShooting; }

private:
    // A shot under way when the object is disabled must not leave the flag set for the next time
    // it is enabled.
    void OnObjectDisabled() override { isFiring = false; }
    // Takes its arguments by value because a runlet can outlive the call that started it, and
    // references to the caller's locals would dangle.
    engine::Runlet Fire(EnemyType type, engine::Vector3 position, engine::Vector3 direction);

    engine::Held<engine::AudioClip> shootAudionClip;
    engine::Ref<engine::Particles> shootParticleSystem; ///< may be missing
    float cadenceTime = 1;                              ///< seconds
    // Impulse divided by mass is a change of speed, so 25 means 25 metres per second whatever the
    // ragdoll weighs: 70 kg takes an impulse of 1750, 100 kg one of 2500.
    float power = 25;                                   ///< impulse per kilogram
    float MaxDistance = 10;
    int commonAmmoReserves = 10, ammo = 0, ammoReserves = 0;
    bool isShooting = false, isFiring = false;
    engine::Ref<HumanCollector> humanCollector;
    engine::Ref<HumanSpawner> humanSpawner;
    DurationTimer cooldownTimer;
};

/// Its cannon can rise more steeply than the camera looks up.
class ClownTowerControl final : public Vehicles::Car::Firetruck::TankTowerControl {
    ENGINE_TYPE(ClownTowerControl)
private:
    engine::Quaternion CannonRotation(float pitch) const override;

    float cannonVerticalAngleMultiplicator = 3;
};

/// Ties detector, collector, cannon and turret together, and plays the circus music.
class PlayerClownCarControl final : public UpdatableVehicleComponent {
    ENGINE_TYPE(PlayerClownCarControl)
    using Clips = engine::List<engine::Held<engine::AudioClip>>;

    void OnInitialize() override;
    void OnObjectDestroyed() override;
    void OnPhysicsStep(float) override;
    // The frame's length is ignored because the next start is kept as an absolute time. The effect
    // channel is not polled here; TryEffectSound tries it on demand.
    void OnUpdate(float) override {
        TryPlay(audioBackground, backgroundSounds, backgroundSoundInterval, nextBackgroundSountTime);
    }

    void OnPlayerEntered(const engine::Payload&, const engine::Payload& data);
    void OnPlayerLeft(const engine::Payload&, const engine::Payload&);
    void OnHumanDetected(const engine::Ref<engine::Sceneling>& human);
    void OnStreetVehicleDetected(const engine::Ref<engine::Sceneling>& object);
    void Collect(const engine::Ref<engine::Sceneling>& object);
    void TryEffectSound() { TryPlay(audioEffects, effectSounds, effectSoundInterval, nextEffectSoundTime); }
    // The next start is passed by reference, so one static routine serves both channels while each
    // keeps its own clock.
    static void TryPlay(const engine::Ref<engine::AudioSource>& source, const Clips& clips, const FloatRange& interval,
                        double& nextTime);

    FloatRange backgroundSoundInterval, effectSoundInterval; ///< seconds of silence
    Clips backgroundSounds, effectSounds;
    engine::Ref<InputActions> input;
    engine::Ref<VehicleModesHandler> vehicleModesHandler;
    engine::Ref<ITankTowerControl> towerControl;
    engine::Ref<ClownCannon> clownCannon;
    engine::Ref<HumanDetector> detector;
    engine::Ref<HumanCollector> humanCollector;
    engine::Ref<engine::AudioSource> audioBackground, audioEffects;
    // Doubles, because seconds in a float grow coarse: past 131072 s, about 36 hours, neighbouring
    // floats are 1/64 s apart.
    double nextBackgroundSountTime = 0, nextEffectSoundTime = 0; ///< since the scene was loaded; 0 is off
    engine::List<engine::Ref<AbstractVehicleDriver>> drivers;    ///< scratch
};

}
