/*
 * Runs the rain cycle: a countdown, then a rain that swells, holds, fades and dries, then the next
 * countdown. OnInitialize finds the controller, creates the rain object and picks the first state;
 * from then on OnUpdate acts on the state, and during a run the rain's own clock decides the
 * phase. Each step writes to the shared weather data, whose setters raise the event that the
 * weather controller listens to, and to the particle rate. Messages about panels and the tutorial
 * camera set flags and a follow target that later updates read.
 */
#include "world/weather/WeatherManager.h"
#include "engine/effects/Particles.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/startup/TutorialChecks.h"
#include "foundation/gui/PanelType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/SwimController.h"
#include "world/player/camera/CameraManager.h"

ENGINE_DESCRIBE(App::Weathers::WeatherSettings) {
    ENGINE_FIELD(WaitingOnDropsDuration);
    ENGINE_FIELD(StartPuddlesWaiting);
    ENGINE_FIELD(StartPuddlesDuration);
    ENGINE_FIELD(DryPuddlesWaiting);
    ENGINE_FIELD(PuddleMinValue);
    ENGINE_FIELD(PuddleMaxValue);
    ENGINE_FIELD(WaterPuddlesBlendSharpnessMinValue);
    ENGINE_FIELD(WaterPuddlesBlendSharpnessMaxValue);
    ENGINE_FIELD(WaterWetnessBlendSharpnessMinValue);
    ENGINE_FIELD(WaterWetnessBlendSharpnessMaxValue);
    ENGINE_FIELD(WaterColorMinValue);
    ENGINE_FIELD(WaterColorMaxValue);
    ENGINE_FIELD(StartDuration);
    ENGINE_FIELD(m_RunDuration);
    ENGINE_FIELD(EndDuration);
    ENGINE_FIELD(DryDuration);
    ENGINE_FIELD(WeatherMinValue);
    ENGINE_FIELD(WeatherMaxValue);
    ENGINE_FIELD(RateOverTimeMinValue);
    ENGINE_FIELD(RateOverTimeMaxValue);
    ENGINE_FIELD(m_IsAlwaysRaining);
}
ENGINE_DESCRIBE(App::Weathers::WeatherItemsSettings) { ENGINE_FIELD(Items); }
ENGINE_DESCRIBE(App::Weathers::WeatherManager) {
    ENGINE_FIELD(m_CycleSettings);
    ENGINE_FIELD(m_RainBlueprint);
    ENGINE_FIELD(m_HeightOverCamera);
    ENGINE_FIELD(m_IsActiveRayCast);
    ENGINE_FIELD(m_IsUseCameraWeatherHolder);
    ENGINE_FIELD(m_NotShowInPanelType);
    ENGINE_FIELD(m_MinDelay);
    ENGINE_FIELD(m_MaxDelay);
    ENGINE_FIELD(m_IsTutorialFollowCamera);
    ENGINE_FIELD(m_IsAlwaysRaining);
    ENGINE_FIELD(m_ForceEndMultiplier);
    ENGINE_FIELD(m_TargetLayer);
    type.Operation("StartRain", &WeatherManager::StartRain);
}

namespace App::Weathers {

using engine::Payload, engine::Vector3;

/// Moves a value towards one end of its range, at the speed that crosses the range in `duration`.
static float Approach(float value, float min, float max, bool isRising, float deltaTime, float duration) {
    // A range of 0 to 1 over 20 seconds moves 0.05 a second, or 0.001 in a step of 0.02 seconds.
    // GetStep keeps the duration above zero, so a duration of 0 becomes a jump to the end.
    return engine::MoveTowards(value, isRising ? max : min, WeatherSettings::GetStep(min, max, duration) * deltaTime);
}

void WeatherManager::OnInitialize() {
    WeatherManagerBase::OnInitialize();
    // Both early returns leave m_WeatherController empty, which makes OnCanUpdate refuse updates.
    // The rest of the class can thus rely on the rain object and its particles once updates run.
    if (!IsAllowedByQuality()) return;
    m_FollowPosition = FollowPosition::Camera;
    m_WeatherController = FindComponent<CustomWeatherController>();
    if (!m_WeatherController) return;
    m_CameraManager = m_GameplayDirector->GetManager<App::CameraManager>();
    m_RainGO = m_RainBlueprint->Instantiate();
    m_RainParticleSystem = m_RainGO->FindComponent<engine::Particles>();
    m_IsBlockedByView = false;
    m_RainGO->SetActive(false);
    ServiceLocator::SubscribeMessage(MessageID::GUI::ViewChanged, this, &WeatherManager::OnViewChanged);
    // Must come before RestartWeather: m_CurrentSettings starts at -1, and Settings() uses it as
    // an index.
    SelectSettings();
    RestartWeather();

    if (IsTutorialAndFirstQuest()) {
        // When the rain follows the intro camera, the state stays CountDown with 0 seconds left,
        // so the first update that takes time starts the rain. Otherwise the rain waits until the
        // intro camera has finished.
        if (m_IsTutorialFollowCamera)
            ServiceLocator::SubscribeMessage(MessageID::Tutorials::TutorialIntroCameratStart, this,
                                             &WeatherManager::OnIntroCameraStart);
        else
            m_CurrentState = ProgressState::WaitingTutorial;
        ServiceLocator::SubscribeMessage(MessageID::Tutorials::TutorialIntroCameraCompleted, this,
                                         &WeatherManager::OnIntroCameraCompleted);
    } else if (CanStartWeather()) {
        StartRain();
    } else {
        SetCountDown();
    }
}

void WeatherManager::OnDeinitialize() {
    WeatherManagerBase::OnDeinitialize();
    ServiceLocator::UnsubscribeMessage(MessageID::GUI::ViewChanged, this, &WeatherManager::OnViewChanged);
    // The handlers of both tutorial messages unsubscribe themselves after their first call, and
    // outside the tutorial neither was subscribed, so these calls often find nothing to remove.
    ServiceLocator::UnsubscribeMessage(MessageID::Tutorials::TutorialIntroCameratStart, this,
                                       &WeatherManager::OnIntroCameraStart);
    ServiceLocator::UnsubscribeMessage(MessageID::Tutorials::TutorialIntroCameraCompleted, this,
                                       &WeatherManager::OnIntroCameraCompleted);
}

bool WeatherManager::IsTutorialAndFirstQuest() const {
    if (!TutorialChecks::IsTutorial(m_GameplayDirector)) return false;
    const auto& quests = m_GameplayDirector->GameConfig()->TutorialConfigSettings().QuestIDs();
    // An empty quest list counts as not being in the first quest, and it is tested before First()
    // reads from the list.
    return !quests.IsEmpty() && !TutorialChecks::IsFinishedQuest(m_GameplayDirector, quests.First());
}

bool WeatherManager::CanStartWeather() const {
    // A save that has seen no rain gets one at once, and so does the tutorial. The random draw
    // happens only when both fail, and m_IsAlwaysRaining makes its outcome irrelevant.
    return !m_GameplayDirector->Saves()->MonitoringDataSaveEntity.IsFirstRainCompleted.Value() ||
           TutorialChecks::IsTutorial(m_GameplayDirector) || GetRandomState() == ProgressState::Run ||
           m_IsAlwaysRaining;
}

void WeatherManager::SelectSettings() {
    // Three items are used as 0, 1, 2, 0 and so on. The list needs at least one item, since the
    // index becomes 0 in any case.
    if (++m_CurrentSettings >= m_CycleSettings.Items.Count()) m_CurrentSettings = 0;
    // The flag stays on the item and stretches its running phase a hundredfold: 120 seconds become
    // 12000, or 3 hours and 20 minutes.
    if (m_IsAlwaysRaining) m_CycleSettings.Items[m_CurrentSettings].SetAlwaysRaining();
}

// Puts all clocks at zero and all values at their dry end, but leaves m_CurrentState to the
// caller. Dry does not mean without water: the puddles go to PuddleMinValue, and the water colour
// to its brighter value.
void WeatherManager::RestartWeather() {
    m_WaitingTime = m_WeatherDurationTime = m_WeatherPhaseTime = 0;
    m_IsForceEnd = false;
    m_WeatherPhase = WeatherPhase::None;
    Weather().SetRaining(0);
    Weather().SetPuddles(Settings().PuddleMinValue);
    Weather().SetWaterPuddlesBlendSharpness(Settings().WaterPuddlesBlendSharpnessMinValue);
    Weather().SetWaterWetnessBlendSharpness(Settings().WaterWetnessBlendSharpnessMinValue);
    SetWaterColor(Settings().WaterColorMaxValue);
    m_RainParticleSystem->m_Rate = 0;
}

// Does not touch the clocks; it relies on RestartWeather having cleared them. Called in the middle
// of a rain, it moves on to the next settings while the clocks run on.
void WeatherManager::StartRain() {
    SelectSettings();
    m_CurrentState = ProgressState::Run;
    auto& firstRain = m_GameplayDirector->Saves()->MonitoringDataSaveEntity.IsFirstRainCompleted;
    // The save is written for the first rain only.
    if (firstRain.Value()) return;
    firstRain.SetValue(true);
    firstRain.Save();
}

WeatherManager::ProgressState WeatherManager::GetRandomState() {
    return engine::Random::Range(0, 2) == 1 ? ProgressState::Run : ProgressState::CountDown;
}

float WeatherManager::GetCountdownValue() const { return engine::Random::Range(m_MinDelay, m_MaxDelay); }

void WeatherManager::SetCountDown() {
    m_CountdownTime = GetCountdownValue();
    m_CurrentState = ProgressState::CountDown;
}

void WeatherManager::SetCurrentWeatherPhase(WeatherPhase phase) {
    // OnRunProgressState passes the phase in at each step, so the phase clock may restart only
    // when the phase really differs.
    if (std::exchange(m_WeatherPhase, phase) != phase) m_WeatherPhaseTime = 0;
}

void WeatherManager::OnUpdate(float deltaTime) {
    if (!IsAllowedByQuality()) { // chosen in the middle of a shower
        // OnStopProgressState sets the phase to None, so the clean-up below runs once and later
        // updates end here. The countdown stands still until the quality allows rain again.
        if (m_WeatherPhase == WeatherPhase::None) return;
        OnStopProgressState();
        return m_RainGO->SetActive(false);
    }
    switch (m_CurrentState) {
    case ProgressState::Stop: return OnStopProgressState();
    case ProgressState::Run: return OnRunProgressState(deltaTime);
    case ProgressState::CountDown: return OnCountDownProgressState(deltaTime);
    case ProgressState::WaitingTutorial: return OnWaitingProgressState();
    }
}

void WeatherManager::OnWaitingProgressState() {
    if (m_IsTutorialIntroCameraCompleted) StartRain();
}

// Ends in CountDown, so the Stop state lasts a single update. The quality check and the zones call
// this directly and skip that state.
void WeatherManager::OnStopProgressState() {
    RestartWeather();
    SetCountDown();
}

void WeatherManager::OnCountDownProgressState(float deltaTime) {
    m_CountdownTime -= deltaTime;
    if (m_CountdownTime >= 0) return;
    m_CountdownTime = 0;
    StartRain();
}

bool WeatherManager::IsPlayerSheltered() const {
    constexpr float HighestRoof = 100; // metres
    const auto player = m_GameplayDirector->Player();
    if (!player) return false;
    // Being under water counts as shelter even when the roof test is switched off. Without a
    // player nothing is sheltered and the rain goes on.
    if (player->SwimController() && player->SwimController()->IsUnderwater()) return true;
    return m_IsActiveRayCast &&
           engine::Physics::CastRay(player->Position(), Vector3::Up, HighestRoof,
                                    {.layers = m_TargetLayer, .isStale = true}); // roofs stand still
}

void WeatherManager::OnRunProgressState(float deltaTime) {
    SetFollowPosition();
    // Returning before any clock advances freezes the rain where it is: phase, puddles and rain
    // strength wait until the player comes out. The position was updated first, so the drops
    // reappear in the right place.
    if (IsPlayerSheltered()) return m_RainGO->SetActive(false);
    m_WaitingTime += deltaTime;
    // Brings the drops back after a shelter. While a panel blocks them, OnViewChanged has hidden
    // the object and it must stay so. Settings with a rate of 0 show no drops but still run
    // through their phases.
    if (!m_IsBlockedByView)
        m_RainGO->SetActive(Settings().RateOverTimeMaxValue > 0 && m_WeatherPhase != WeatherPhase::Drying);
    // With the default durations this is 20 + 120 + 20 + 120 = 280 seconds, not counting the wait
    // for the drops or time spent sheltered.
    if (m_WeatherDurationTime > Settings().TotalDuration()) {
        m_CurrentState = ProgressState::Stop;
    } else if (m_WaitingTime >= Settings().WaitingOnDropsDuration) {
        m_WeatherDurationTime += deltaTime;
        // The phase is chosen before its clock advances, so a new phase starts from zero and the
        // checks below already see the time of this step.
        SetCurrentWeatherPhase(GetWeatherPhase());
        m_WeatherPhaseTime += deltaTime;
        CheckStartPuddles(deltaTime);
        CheckRain(deltaTime);
    } else if (IsPlayerInWeatherZone()) {
        // Before the first drops a zone can cancel the rain outright, as no value has moved yet.
        // Once it falls, OnWeatherZoneAction fades it out instead.
        OnStopProgressState();
    }
}

WeatherManager::WeatherPhase WeatherManager::GetWeatherPhase() const {
    const WeatherSettings& s = Settings();
    // With the defaults the rain begins until 20 seconds, runs until 140, ends until 160 and dries
    // after that.
    if (m_WeatherDurationTime <= s.StartDuration) return WeatherPhase::Beginning;
    if (m_WeatherDurationTime <= s.StartDuration + s.RunDuration()) return WeatherPhase::Running;
    if (m_WeatherDurationTime <= s.StartDuration + s.RunDuration() + s.EndDuration) return WeatherPhase::Ending;
    return WeatherPhase::Drying;
}

void WeatherManager::CheckStartPuddles(float deltaTime) {
    const WeatherSettings& s = Settings();
    // Relies on the order of the enum, where Ending and Drying come last. With the defaults the
    // water rises from 10 to 70 seconds.
    if (m_WeatherPhase >= WeatherPhase::Ending || m_WeatherDurationTime <= s.StartPuddlesWaiting) return;
    if (m_WeatherDurationTime <= s.StartPuddlesWaiting + s.StartPuddlesDuration) {
        MovePuddles(true, deltaTime, s.StartPuddlesDuration);
    } else {
        // Sets the exact maximum, whatever the single steps have added up to.
        Weather().SetPuddles(s.PuddleMaxValue);
        Weather().SetWaterPuddlesBlendSharpness(s.WaterPuddlesBlendSharpnessMaxValue);
        Weather().SetWaterWetnessBlendSharpness(s.WaterWetnessBlendSharpnessMaxValue);
    }
    // The colour is not blended: it darkens in one step when the puddles start, and stays so until
    // RestartWeather brightens it.
    SetWaterColor(s.WaterColorMinValue);
}

void WeatherManager::CheckRain(float deltaTime) {
    const WeatherSettings& s = Settings();
    switch (m_WeatherPhase) {
    case WeatherPhase::None: return;
    case WeatherPhase::Beginning: return MoveRain(true, deltaTime, s.StartDuration);
    case WeatherPhase::Running:
        Weather().SetRaining(s.WeatherMaxValue);
        m_RainParticleSystem->m_Rate = s.RateOverTimeMaxValue;
        return;
    case WeatherPhase::Ending:
        // SetEndWeatherPhase leaves a forced ending only part of its time, so the fading must be
        // faster by the same factor to finish.
        return MoveRain(false, deltaTime * (m_IsForceEnd ? m_ForceEndMultiplier : 1), s.EndDuration);
    case WeatherPhase::Drying:
        m_RainGO->SetActive(false);
        Weather().SetRaining(0);
        m_RainParticleSystem->m_Rate = 0;
        // The water stands for a while before it sinks. With the defaults it waits 10 seconds and
        // sinks over the remaining 110, reaching its minimum as the phase ends.
        if (m_WeatherPhaseTime > s.DryPuddlesWaiting)
            MovePuddles(false, deltaTime, s.DryDuration - s.DryPuddlesWaiting);
    }
}

void WeatherManager::MovePuddles(bool isRising, float deltaTime, float duration) {
    const WeatherSettings& s = Settings();
    Zt::WeatherSystem::WeatherData& weather = Weather();
    const auto move = [&](float value, float min, float max) {
        return Approach(value, min, max, isRising, deltaTime, duration);
    };
    weather.SetPuddles(move(weather.Puddles(), s.PuddleMinValue, s.PuddleMaxValue));
    weather.SetWaterPuddlesBlendSharpness(move(weather.WaterPuddlesBlendSharpness(),
                                               s.WaterPuddlesBlendSharpnessMinValue,
                                               s.WaterPuddlesBlendSharpnessMaxValue));
    weather.SetWaterWetnessBlendSharpness(move(weather.WaterWetnessBlendSharpness(),
                                               s.WaterWetnessBlendSharpnessMinValue,
                                               s.WaterWetnessBlendSharpnessMaxValue));
}

void WeatherManager::MoveRain(bool isRising, float deltaTime, float duration) {
    const WeatherSettings& s = Settings();
    // Strength and drop rate each cross their own range in the same duration, so they arrive
    // together: by default 0.05 and 50 a second over 20 seconds.
    Weather().SetRaining(
        Approach(Weather().Raining(), s.WeatherMinValue, s.WeatherMaxValue, isRising, deltaTime, duration));
    float& rate = m_RainParticleSystem->m_Rate;
    rate = Approach(rate, s.RateOverTimeMinValue, s.RateOverTimeMaxValue, isRising, deltaTime, duration);
}

void WeatherManager::OnWeatherZoneAction(const WeatherZone& zone) {
    // An ending or drying rain is left alone; otherwise a repeated zone event would set its clock
    // back.
    const bool isRaining = m_WeatherPhase == WeatherPhase::Beginning || m_WeatherPhase == WeatherPhase::Running;
    if (isRaining && IsPlayerInWeatherZone() && WeatherTypeExt::IsSet(zone.WeatherType(), Weathers::WeatherType::Rain))
        SetEndWeatherPhase();
}

void WeatherManager::SetEndWeatherPhase() {
    const WeatherSettings& s = Settings();
    m_IsForceEnd = true;
    // Jumps into the ending so that only its shortened part is left. By default that is 160 - 20 /
    // 6, about 156.7, leaving 3.3 seconds in which the strength falls by 0.3 a second. The lower
    // limit of 1 keeps a smaller multiplier from placing the clock before the ending.
    m_WeatherDurationTime =
        s.StartDuration + s.RunDuration() + s.EndDuration - s.EndDuration / std::max(m_ForceEndMultiplier, 1.0f);
}

/// Keeps hue and saturation.
void WeatherManager::SetWaterColor(float brightness) {
    const engine::Color old = Weather().WaterColor();
    const float value = std::max({old.r, old.g, old.b});
    // Dividing by the strongest channel brings that channel to the wanted brightness: with a
    // maximum of 0.5 and a brightness of 0.35, a channel of 0.25 becomes 0.175. Black has no hue
    // to keep and turns into a grey.
    const auto scaled = [&](float channel) {
        return engine::Clamp01(value > 0 ? channel / value * brightness : brightness);
    };
    Weather().SetWaterColor({scaled(old.r), scaled(old.g), scaled(old.b), 1});
}

void WeatherManager::SetFollowPosition() {
    // Without an object to follow, the rain falls back to the camera.
    if (m_FollowPosition == FollowPosition::Sceneling && m_CameraFollowObject)
        SetFollowSceneling();
    else
        SetFollowPositionCamera();
}

void WeatherManager::SetFollowPositionCamera() {
    const auto followed = m_IsUseCameraWeatherHolder ? m_CameraManager->WeatherHolder() : m_CameraManager->Sceneling();
    m_RainGO->SetPosition(followed->Position() + Vector3::Up * m_HeightOverCamera);
}

void WeatherManager::SetFollowSceneling() {
    m_RainGO->SetPosition(m_CameraFollowObject->Position() + Vector3::Up * m_HeightOverCamera);
}

void WeatherManager::OnViewChanged(const Payload&, const Payload& data) {
    m_IsBlockedByView = m_NotShowInPanelType.Contains(data.ValueOr(PanelType::Unknown));
    // Unblocking shows the object in any state. Outside a rain its rate is 0, and during a run the
    // next update decides again.
    if (m_RainGO) m_RainGO->SetActive(!m_IsBlockedByView);
}

void WeatherManager::OnIntroCameraStart(const Payload&, const Payload& data) {
    m_CameraFollowObject = data.As<engine::Sceneling>();
    // If the message carries no such object, the rain stays with the camera.
    if (m_CameraFollowObject) m_FollowPosition = FollowPosition::Sceneling;
    ServiceLocator::UnsubscribeMessage(MessageID::Tutorials::TutorialIntroCameratStart, this,
                                       &WeatherManager::OnIntroCameraStart);
}

void WeatherManager::OnIntroCameraCompleted(const Payload&, const Payload&) {
    // Only sets the flag; a rain that waits for the tutorial is started by OnWaitingProgressState
    // in a later update.
    m_IsTutorialIntroCameraCompleted = true;
    m_FollowPosition = FollowPosition::Camera;
    ServiceLocator::UnsubscribeMessage(MessageID::Tutorials::TutorialIntroCameraCompleted, this,
                                       &WeatherManager::OnIntroCameraCompleted);
}

}
