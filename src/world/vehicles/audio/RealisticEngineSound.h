#pragma once
#include "engine/audio/AudioSource.h"
#include "world/vehicles/VehicleComponent.h"

namespace App {

class MotorSoundSettingsItem;

/// An engine sound of up to nine looping layers. The revs drive a volume curve and a pitch curve for each rev band, and
/// the throttle fades between each band's loaded and coasting clip. Quiet layers switch their sources off. Vehicles
/// whose record names a motor sound like that one.
class RealisticEngineSound final : public UpdatableVehicleComponent {
    ENGINE_TYPE(RealisticEngineSound)
public:
    enum class GasPedalValue : int32_t { Simulated, NotSimulated };
    enum class EngineShake : int32_t { Off, Random, AllwaysOn };
    enum class ShakeLenghtType : int32_t { Fix, Random };
    using Clip = engine::Held<engine::AudioClip>;

    const engine::Ref<VehicleComponents>& Vehicle() const { return vehicle; }
    /// Recomputes the range of the shake.
    void UpdateStartRange();
    void DisableAll();
    /// Gives a source this sound's roll-off, doppler, blend and distances.
    void Configure(engine::AudioSource& source) const;

    // Inputs, written by a bridge to the vehicle's physics
    float engineCurrentRPM = 0;
    float maxRPMLimit = 7000;
    float carCurrentSpeed = 1;
    float carMaxSpeed = 250;
    bool gasPedalPressing = false;
    bool isReversing = false;
    bool isShifting = false;

    // Also read by the accessories
    float gasPedalValue = 1;                     ///< 0 closed..1 open
    engine::Held<engine::AudioGroup> audioMixer; ///< may be missing
    bool useRPMLimit = true;
    bool enableReverseGear = true;
    bool isCameraNear = false;
    engine::Curve medPitchCurve, maxRPMVolCurve;

private:
    /// The sources, one for each layer.
    enum Layer { Idle, LowOn, LowOff, MedOn, MedOff, HighOn, HighOff, Limiter, Reversing, LayerCount };

    void OnInitialize() override;
    void OnSpawn() override;
    void OnUpdate(float deltaTime) override;
    void OnObjectDisabled() override { DisableAll(); }
    void SoundLike(const MotorSoundSettingsItem& motor);
    void UpdateThrottle(float deltaTime);
    bool IsShaking();
    void Shake(float revs, float deltaTime);
    /// Starts the layer when `wakeVolume` is audible, and puts it to sleep when `volume` is not.
    void UpdateLayer(Layer layer, const Clip& clip, float wakeVolume, float volume, float pitch);
    void UpdateLimiter();
    void UpdateReversing();
    float Volume(const engine::Curve& curve) const { return curve.At(clipsValue) * masterVolume; }
    float Pitch(const engine::Curve& curve) const { return std::max(curve.At(clipsValue) * pitchMultiplier, 0.01f); }

    bool destroyAudioSources = true; ///< layers below `optimisationLevel` sleep
    GasPedalValue gasPedalValueSetting = GasPedalValue::Simulated;
    float gasPedalSimSpeed = 5.5f; ///< per second
    float dopplerLevel = 1;
    float pitchMultiplier = 1;
    float optimisationLevel = 0.01f; ///< volume
    engine::AudioRolloff audioRolloffMode = engine::AudioRolloff::Curve;
    float minDistance = 1; ///< metres
    // Curves run over the revs, 0..1; each clip may be missing
    Clip idleClip, lowOffClip, lowOnClip, medOffClip, medOnClip, highOffClip, highOnClip, maxRPMClip, reversingClip;
    engine::Curve idleVolCurve, idlePitchCurve, lowVolCurve, lowPitchCurve, medVolCurve, highVolCurve, highPitchCurve;
    engine::Curve reversingVolCurve, reversingPitchCurve;
    EngineShake engineShakeSetting = EngineShake::Off; ///< the revs wobble when the throttle opens
    ShakeLenghtType shakeLenghtSetting = ShakeLenghtType::Fix;
    float shakeLength = 50;          ///< radians per second
    float shakeVolumeChange = 0.35f; ///< how far the throttle blend drops
    float randomChance = 0.5f;       ///< 0..1

    static constexpr float masterVolume = 0.5f;
    static constexpr float spatialBlend = 1;
    static constexpr float maxDistance = 40; ///< metres
    std::array<engine::Ref<engine::AudioSource>, LayerCount> m_Sources;
    engine::Ref<const MotorSoundSettingsItem> m_Motor; ///< may be missing
    int m_ClipsLoading = 0;
    float clipsValue = 0; ///< the revs that drive the curves, 0..1
    float _oscillateRange = 0;
    float _oscillateOffset = 0;
    float lenght = 0;             ///< progress of the shake, 0..1
    float randomShakingValue = 0; ///< drawn once for each press; 0 is none
};

}
