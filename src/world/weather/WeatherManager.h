#pragma once
#include "engine/core/Payload.h"
#include "engine/scene/Blueprint.h"
#include "world/weather/WeatherController.h"
#include "world/weather/WeatherManagerBase.h"

namespace engine {
class Particles;
}

namespace App {
enum class PanelType : int32_t;
class CameraManager;
}

namespace App::Weathers {

/// The course of one rain. Durations are seconds, and steps are changes per second.
struct WeatherSettings {
    ENGINE_RECORD(WeatherSettings)
    static constexpr float MinDurationEpsilon = 0.0001f;

    static float GetStep(float start, float end, float duration) {
        return std::abs(end - start) / std::max(duration, MinDurationEpsilon);
    }
    float RunDuration() const { return m_IsAlwaysRaining ? m_RunDuration * 100 : m_RunDuration; }
    float TotalDuration() const { return StartDuration + RunDuration() + EndDuration + DryDuration; }
    void SetAlwaysRaining() { m_IsAlwaysRaining = true; }

    float WaitingOnDropsDuration = 2; ///< before any value moves
    float StartPuddlesWaiting = 10, StartPuddlesDuration = 60;
    float DryPuddlesWaiting = 10; ///< into the drying phase
    float PuddleMinValue = 0.4f, PuddleMaxValue = 1;
    float WaterPuddlesBlendSharpnessMinValue = 0.2f, WaterPuddlesBlendSharpnessMaxValue = 0.4f;
    float WaterWetnessBlendSharpnessMinValue = 0.1f, WaterWetnessBlendSharpnessMaxValue = 0.4f;
    float WaterColorMinValue = 0.35f, WaterColorMaxValue = 0.6f; ///< brightness when wet and when dry
    float StartDuration = 20, m_RunDuration = 120, EndDuration = 20, DryDuration = 120;
    float WeatherMinValue = 0, WeatherMaxValue = 1;
    float RateOverTimeMinValue = 0, RateOverTimeMaxValue = 1000; ///< drops a second
    bool m_IsAlwaysRaining = false;
};

struct WeatherItemsSettings {
    ENGINE_RECORD(WeatherItemsSettings)
    engine::List<WeatherSettings> Items; ///< used in turn
};

/// Makes it rain from time to time. Its zones are places where rain must stop.
class WeatherManager final : public WeatherManagerBase {
    ENGINE_TYPE(WeatherManager)
public:
    enum class ProgressState : int32_t { Stop, Run, CountDown, WaitingTutorial };
    enum class WeatherPhase : int32_t { None, Beginning, Running, Ending, Drying };
    enum class FollowPosition : int32_t { Camera, Sceneling };

    Weathers::WeatherType WeatherType() const override { return Weathers::WeatherType::Rain; }
    ProgressState CurrentState() const { return m_CurrentState; }
    WeatherPhase CurrentWeatherPhase() const { return m_WeatherPhase; }
    void SetCurrentWeatherPhase(WeatherPhase phase);
    bool IsRaining() const {
        return m_WeatherPhase == WeatherPhase::Beginning || m_WeatherPhase == WeatherPhase::Running;
    }
    /// Its drops are awaited, or grow denser.
    bool IsRainGathering() const {
        return IsAllowedByQuality() && m_CurrentState == ProgressState::Run &&
               m_WeatherPhase <= WeatherPhase::Beginning;
    }

    /// Of the rain that falls or comes next.
    const WeatherSettings& Settings() const { return m_CycleSettings.Items[m_CurrentSettings]; }

    void StartRain();
    /// Dries everything at once and waits for the next rain.
    void OnStopProgressState();

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    bool OnCanUpdate() const override { return IsInitialized() && m_WeatherController; }
    void OnUpdate(float deltaTime) override;
    void OnWeatherZoneAction(const WeatherZone& zone) override;

    void SelectSettings();
    void RestartWeather();
    bool IsTutorialAndFirstQuest() const;
    bool CanStartWeather() const;
    static ProgressState GetRandomState();
    float GetCountdownValue() const;
    void SetCountDown();
    void OnWaitingProgressState();
    void OnCountDownProgressState(float deltaTime);
    void OnRunProgressState(float deltaTime);
    bool IsPlayerSheltered() const;
    WeatherPhase GetWeatherPhase() const;
    void CheckStartPuddles(float deltaTime);
    void CheckRain(float deltaTime);
    /// Each by the share of its range that `deltaTime` is of `duration`.
    void MovePuddles(bool isRising, float deltaTime, float duration);
    void MoveRain(bool isRising, float deltaTime, float duration);
    void SetEndWeatherPhase();
    void SetWaterColor(float brightness);
    void SetFollowPosition();
    void SetFollowPositionCamera();
    void SetFollowSceneling();

    void OnViewChanged(const engine::Payload&, const engine::Payload& data);
    void OnIntroCameraStart(const engine::Payload&, const engine::Payload& data);
    void OnIntroCameraCompleted(const engine::Payload&, const engine::Payload&);

    Zt::WeatherSystem::WeatherData& Weather() const { return *m_WeatherController->WeatherData(); }

    WeatherItemsSettings m_CycleSettings;
    engine::Held<engine::Blueprint> m_RainBlueprint;
    float m_HeightOverCamera = 2;   ///< metres
    bool m_IsActiveRayCast = false; ///< a roof above the player halts the cycle
    bool m_IsUseCameraWeatherHolder = true;
    engine::List<PanelType> m_NotShowInPanelType;
    float m_MinDelay = 90, m_MaxDelay = 500; ///< seconds before a rain
    bool m_IsTutorialFollowCamera = false;
    bool m_IsAlwaysRaining = true;
    float m_ForceEndMultiplier = 6;           ///< speed-up of an ending that a zone forces
    engine::LayerMask m_TargetLayer{3154064}; ///< what counts as a roof

    FollowPosition m_FollowPosition = FollowPosition::Camera;
    ProgressState m_CurrentState = ProgressState::CountDown;
    WeatherPhase m_WeatherPhase = WeatherPhase::None;
    int m_CurrentSettings = -1;      ///< into the cycle
    float m_CountdownTime = 0;       ///< seconds until the next rain
    float m_WaitingTime = 0;         ///< seconds since this rain started
    float m_WeatherDurationTime = 0; ///< the same without the wait for the drops
    float m_WeatherPhaseTime = 0;
    bool m_IsForceEnd = false;
    bool m_IsBlockedByView = false;
    bool m_IsTutorialIntroCameraCompleted = false;
    engine::Ref<CustomWeatherController> m_WeatherController;
    engine::Ref<engine::Sceneling> m_RainGO, m_CameraFollowObject;
    engine::Ref<engine::Particles> m_RainParticleSystem;
    engine::Ref<CameraManager> m_CameraManager;
};

}
