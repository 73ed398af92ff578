/*
 * Keeps one angle in degrees as the time of day and writes it into one local Euler axis of its
 * object. The angle moves in two ways: a little each frame at a speed taken from the configured
 * length of a day, or through a timed turn started by the static calls. Both change rotationAngle
 * first and then apply it with SetAxes. Initialize has to come before the frame updates, as it
 * supplies the director, the speed and the starting angle. The angle goes back into the settings
 * save at intervals, on Deinitialize and on destruction.
 */
#include "world/rendering/RotateLight.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/settings/catalogues/SceneSettings.h"
#include "world/rendering/voxel/DirectionalLightBaked.h"

ENGINE_DESCRIBE_ENUM(App::axes) { type.values = {{"X", 0}, {"Y", 1}, {"Z", 2}}; }
ENGINE_DESCRIBE(App::RotateLight) {
    ENGINE_FIELD(rotate);
    ENGINE_FIELD(baseRot);
    ENGINE_FIELD(axe);
    ENGINE_FIELD(rotationAngle);
    type.Operation("RotateDay", &RotateLight::RotateDay);
    type.Operation("RotateNight", &RotateLight::RotateNight);
}

namespace App {

engine::Ref<RotateLight> RotateLight::m_instance;

void RotateLight::OnObjectCreated() {
    m_instance = this;
    saveTimer.Run(SAVE_FREQUENCY);
}

void RotateLight::Initialize(const engine::Ref<GameplayDirectorBase>& director) {
    m_Director = director;
    const float minutes = float(SettingsManager::GameSettings()->DayNight.DayCycleDurationInMinutes);
    // Degrees per second: a day of 24 minutes gives 360 / 1440 = 0.25. A length of zero or less
    // stops the sun instead of dividing by it.
    speed = minutes > 0 ? 360 / (minutes * 60) : 0;
    isAllowedRotateByOptions = IsAvailableDayNight();
    const SceneSettingItem* scene = director->Scene()->Settings();
    isGameScene = scene && scene->SceneType() == SceneType::Game;
    // Reads isAllowedRotateByOptions and isGameScene, so both must be set by now.
    SetRotateAngle();
    SetAxes(rotationAngle);
    const auto baked = FindComponent<DirectionalLightBaked>();
    if (baked && director->Saves()->settingsSave.graphicQuality == 3) baked->UpdateDeadZoneAngle = 1;
    isInitialized = true;
}

void RotateLight::Deinitialize() {
    TrySaveAxes();
    isInitialized = false;
}

bool RotateLight::IsAvailableDayNight() const {
    const SettingsSaveEntity& options = m_Director->Saves()->settingsSave;
    return options.enableDayNight && options.graphicQuality > 0;
}

// The first case that fits wins: the fixed angle while day and night are off, then the saved angle
// in a game scene that has one, then the configured start.
void RotateLight::SetRotateAngle() {
    const DayNightSettings& settings = SettingsManager::GameSettings()->DayNight;
    const float saved = m_Director->Saves()->settingsSave.dayNightRotate;
    if (!isAllowedRotateByOptions)
        rotationAngle = settings.DisableRotationAngle;
    else if (isGameScene && saved != SettingsSaveEntity::NoDayNightRotate)
        rotationAngle = saved;
    else
        rotationAngle = settings.StartRotationAngle;
}

void RotateLight::OnFrame(float deltaTime) {
    // The permission is the one cached by Initialize, so a changed option has no effect here until
    // that runs again.
    if (!isInitialized || !isAllowedRotateByOptions) return;
    if (saveTimer.Done()) {
        TrySaveAxes();
        saveTimer.Run(SAVE_FREQUENCY);
    }
    Rotate(deltaTime);
}

void RotateLight::Rotate(float deltaTime) {
    if (!rotate) return;
    rotationAngle += deltaTime * speed;
    SetAxes(rotationAngle);
}

void RotateLight::SetAxes(float angle) {
    engine::Vector3 angles = baseRot;
    // The axis serves as an index from 0 to 2; the other two angles stay as baseRot has them.
    angles[int(axe)] = angle;
    Sceneling()->SetLocalEulerAngles(angles);
}

void RotateLight::TrySaveAxes() {
    // The director is null until Initialize has run, yet destruction can call this before then.
    if (isGameScene && isAllowedRotateByOptions && m_Director && m_Director->Saves()) SaveAxes();
}

void RotateLight::SaveAxes() {
    SettingsSaveEntity& options = m_Director->Saves()->settingsSave;
    // Not the object's Euler angle: about x, that folds the afternoon back into the morning.
    options.dayNightRotate = engine::Repeat(rotationAngle, 360);
    options.SaveDayNightRotate();
}

void RotateLight::RotateToAngleNDaysInTime(float angle, float time, int days, Completion completed) {
    const engine::Ref<RotateLight> light = m_instance;
    if (!light) return;
    light->rotateRunlet.Stop();
    // Drops the part beyond the last full revolution, then adds the wanted angle and days. From
    // 725 to angle 70, that is 725 - 5 + 70 = 790 with 0 days, 1150 with 1 and 430 with -1.
    const float target = light->rotationAngle - std::fmod(light->rotationAngle, 360.0f) + angle + float(days) * 360;
    if (time > 0) {
        light->rotateRunlet = light->StartRunlet(light->RotateToAngle(target, time, std::move(completed)));
        return;
    }
    light->SetAxes(light->rotationAngle = target);
    if (completed) completed();
}

void RotateLight::RotateToAngleClosestInTime(float angle, float time, Completion completed) {
    RotateToAngleNDaysInTime(angle, time, 0, std::move(completed));
}
void RotateLight::RotateToAngleBackwardInTime(float angle, float time, Completion completed) {
    RotateToAngleNDaysInTime(angle, time, -1, std::move(completed));
}
void RotateLight::RotateToAngleForwardInTime(float angle, float time, Completion completed) {
    RotateToAngleNDaysInTime(angle, time, 1, std::move(completed));
}

// Staying within the revolution can mean turning back: from 300 this goes down 230 degrees to 70.
void RotateLight::RotateDay() { RotateToAngleClosestInTime(70, 2); }
void RotateLight::RotateNight() { RotateToAngleClosestInTime(300, 2); }

// Interpolates from the angle at the start, so whatever Rotate adds between two steps is
// overwritten by the next one. The time must be above zero because it divides the frame time. If
// the angle is already at the target, the loop is skipped and the completion runs at once.
engine::Runlet RotateLight::RotateToAngle(float target, float time, Completion completed) {
    const float start = rotationAngle;
    for (float fraction = 0; rotationAngle != target;) {
        fraction += engine::Time::Delta() / time;
        rotationAngle = engine::Lerp(start, target, fraction);
        SetAxes(rotationAngle);
        // Leaving before the wait lets the completion run in the same frame as the last step.
        if (fraction >= 1) break;
        co_await engine::EndOfFrame();
    }
    if (completed) completed();
}

}
