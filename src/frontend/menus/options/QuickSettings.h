#pragma once
#include "world/gui/BaseController.h"

namespace engine {
class Image;
class Slider;
}

namespace App {

class SettingsSaveEntity;

/// The settings that both the options and the pause screen offer.
class QuickSettingsView : public BaseView {
    ENGINE_TYPE(QuickSettingsView)
public:
    FloatVar sensitivity{0}, soundVolume{0}, musicVolume{0}, canvasScalerMatch{0.2f}; ///< slider positions, 0..1
    IntVar aimAssistLevel{0};
    std::function<void(float)> OnSensitivityChange, OnSoundVolumeChange, OnMusicVolumeChange, OnCanvasScalerMatchChange;

protected:
    using LevelButtons = engine::List<engine::Ref<engine::Image>>;

    void OnInitialize() override;
    void OnRefresh(bool force) override;
    void OnRegisterInputs() override;
    /// Passes on what the player changes, not what a refresh writes.
    void Listen(const engine::Ref<engine::Slider>& slider, const std::function<void(float)>& handler);
    void ShowValue(const engine::Ref<engine::Slider>& slider, const FloatVar& value) const;
    void ShowLevel(const LevelButtons& buttons, const IntVar& level) const;

private:
    engine::Ref<engine::Slider> sensitivitySlider, soundVolumeSlider, musicVolumeSlider, canvasScalerMathSlider;
    LevelButtons aimAssistLevelButtons; ///< by level
    engine::Color highlightedColor = engine::Color::White, defaultColor = engine::Color::White;
};

/// Connects those settings with their save, for the controllers of both screens.
class QuickSettings {
public:
    void Initialize(QuickSettingsView& view, SettingsSaveEntity& settings);
    void OnShow();
    /// Tells the game when the aim assist was changed.
    void OnHide(const engine::Payload& sender) const;
    void Refresh() const;
    void SetAimAssistLevel(int level) const;

private:
    engine::Ref<QuickSettingsView> m_View;
    engine::Ref<SettingsSaveEntity> settingsSave;
    int lastAimAssistLevel = 0;
};

}
