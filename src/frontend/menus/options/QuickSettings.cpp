/*
 * Links a handful of settings widgets with the saved settings, in both directions. Refresh copies
 * the saved values into the view's variables, and OnRefresh writes those that are dirty to the
 * widgets. A slider moved by the player goes the other way, through Listen to a handler that
 * stores the value and saves it. Volume changes also reach the audio services at once, whereas a
 * new aim assist level is announced only in OnHide. Initialize must come first, since the other
 * QuickSettings methods use the references it sets.
 */
#include "frontend/menus/options/QuickSettings.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SettingsSaveEntity.h"
#include "foundation/sound/AudioVolumeManager.h"
#include "world/sound/RadioPlayer.h"

ENGINE_DESCRIBE(App::QuickSettingsView) {
    ENGINE_FIELD(sensitivitySlider);
    ENGINE_FIELD(soundVolumeSlider);
    ENGINE_FIELD(musicVolumeSlider);
    ENGINE_FIELD(canvasScalerMathSlider);
    ENGINE_FIELD(aimAssistLevelButtons);
    ENGINE_FIELD(highlightedColor);
}

namespace App {

using engine::Ref;

void QuickSettingsView::OnInitialize() {
    BaseView::OnInitialize();
    // Has to be read before ShowLevel recolours the buttons, or a highlighted first button would
    // supply the default.
    if (!aimAssistLevelButtons.IsEmpty()) defaultColor = aimAssistLevelButtons[0]->GetColor();
}

void QuickSettingsView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    Listen(sensitivitySlider, OnSensitivityChange);
    Listen(soundVolumeSlider, OnSoundVolumeChange);
    Listen(musicVolumeSlider, OnMusicVolumeChange);
    Listen(canvasScalerMathSlider, OnCanvasScalerMatchChange);
}

void QuickSettingsView::OnRefresh(bool) {
    ShowValue(sensitivitySlider, sensitivity);
    ShowValue(soundVolumeSlider, soundVolume);
    ShowValue(musicVolumeSlider, musicVolume);
    ShowValue(canvasScalerMathSlider, canvasScalerMatch);
    ShowLevel(aimAssistLevelButtons, aimAssistLevel);
}

void QuickSettingsView::Listen(const Ref<engine::Slider>& slider, const std::function<void(float)>& handler) {
    // The closure keeps its own copy of the handler, so the view's change functions must be
    // assigned before inputs are registered; one assigned later is not called. An empty one is
    // tolerated.
    inputs.OnChange(slider, [this, handler](float value) {
        if (handler && !IsRefreshing()) handler(value);
    });
}

void QuickSettingsView::ShowValue(const Ref<engine::Slider>& slider, const FloatVar& value) const {
    if (VarIsDirty(value)) slider->SetValue(value.Value());
}

void QuickSettingsView::ShowLevel(const LevelButtons& buttons, const IntVar& level) const {
    if (!VarIsDirty(level)) return;
    // A level without a button leaves them all in the default colour.
    for (int i = 0; i < buttons.Count(); ++i)
        buttons[i]->SetColor(i == level.Value() ? highlightedColor : defaultColor);
}

static constexpr float LeastSensitivity = 0.15f;

void QuickSettings::Initialize(QuickSettingsView& view, SettingsSaveEntity& settings) {
    m_View = &view;
    settingsSave = &settings;
    const auto store = [save = settingsSave](float SettingsSaveEntity::* field, float value) {
        (*save).*field = value;
        save->Save();
    };
    view.OnSensitivityChange = [store](float value) {
        // Maps 0..1 to 0.15..1, so the slider's low end still leaves some sensitivity: 0.5 is
        // stored as 0.15 + 0.85 * 0.5 = 0.575.
        store(&SettingsSaveEntity::screenSensitivy, engine::Lerp(LeastSensitivity, 1.f, engine::Clamp01(value)));
    };
    view.OnCanvasScalerMatchChange = [store](float value) {
        store(&SettingsSaveEntity::canvasScalerGameViewMatch, value);
    };
    view.OnSoundVolumeChange = [store](float value) {
        store(&SettingsSaveEntity::soundVolume, value);
        ServiceLocator::Get<AudioVolumeManager>()->SetSoundsVolume(value);
    };
    view.OnMusicVolumeChange = [store](float value) {
        store(&SettingsSaveEntity::musicVolume, value);
        ServiceLocator::Get<AudioVolumeManager>()->SetMusicVolume(value);
        // The radio may be absent, in which case the stored volume is all that changes.
        if (const auto radio = ServiceLocator::Get<RadioPlayer>(false)) radio->SetVolume(value);
    };
}

void QuickSettings::OnShow() { lastAimAssistLevel = settingsSave->aimAssistLevel; }

void QuickSettings::OnHide(const engine::Payload& sender) const {
    // Compares with the level noted in OnShow, so going from 1 to 2 and back to 1 sends nothing.
    if (settingsSave->aimAssistLevel != lastAimAssistLevel)
        ServiceLocator::SendMessage(MessageID::Game::AimAssistLevelChanged, sender, settingsSave->aimAssistLevel);
}

void QuickSettings::Refresh() const {
    // Inverts the Lerp of the sensitivity handler: 0.575 becomes 0.425 / 0.85 = 0.5.
    m_View->sensitivity.SetValue((settingsSave->screenSensitivy - LeastSensitivity) / (1 - LeastSensitivity));
    m_View->soundVolume.SetValue(settingsSave->soundVolume);
    m_View->musicVolume.SetValue(settingsSave->musicVolume);
    m_View->canvasScalerMatch.SetValue(settingsSave->canvasScalerGameViewMatch);
    m_View->aimAssistLevel.SetValue(settingsSave->aimAssistLevel);
}

void QuickSettings::SetAimAssistLevel(int level) const {
    // Levels are 0, 1 and 2; a request for 3 is stored as 2.
    settingsSave->aimAssistLevel = std::clamp(level, 0, 2);
    settingsSave->Save();
}

}
