/*
 * Declares the options screen as a set of vars that the controller writes and the view shows, and
 * of handlers that run the other way. The private Switch type binds the parts of one toggle
 * together, so that the view can treat them alike.
 */
#pragma once
#include "foundation/gui/PanelType.h"
#include "foundation/gui/SceneHelper.h"
#include "frontend/menus/options/QuickSettings.h"

namespace App {

class OptionsView final : public QuickSettingsView {
    ENGINE_TYPE(OptionsView)
public:
    using Switched = std::function<void(bool)>;

    PanelType GetViewType() const override { return PanelType::Options; }
    /// The menu's scene goes on behind it; the city waits.
    bool IsGameplayView() const override { return IsMenuScene(SceneHelper::GetActiveSceneType()); }

    // From 0 to 3; the controller clamps it before it is stored by a click.
    IntVar qualityLevel{0};
    StringVar message{"~Message~"};
    BoolVar isShadowsCheckBoxAvailable{false}, isShadowsEnabled{false};
    BoolVar isImageEffectsCheckBoxAvailable{false}, isImageEffectsEnabled{false};
    BoolVar isDepthBufferCheckBoxAvailable{false}, isDepthBufferEnabled{false};
    BoolVar isDayNightCheckBoxAvailable{false}, isDayNightEnabled{false};
    BoolVar isEnableDestructionCarsCheckBoxAvailable{false}, isEnableDestructionCars{false};
    // isEnableTalkingNpcs belongs to toggleEnableSwearingNpcs, in spite of the names. These three
    // have no availability var.
    BoolVar isEnableTalkingNpcs{false}, isEnableHints{false}, invertYAxis{false};
    BoolVar isChangeAdsConsentsAvailable{false}, isChangeLanguageButtonAvailable{false};
    StringVar changeAdsConsesntButtonTitle{""}, changeLanguageButtonTitle{""};
    // Three separate states: whether saving to the cloud is on, whether the toggle is there at
    // all, and whether it takes a click. The last is false while a change awaits its answer.
    BoolVar isCloudEnabled{false}, isCloudAvailable{false}, isCloudInteractable{false};

    // The controller assigns these in its OnInitialize; the view only hands them on to its inputs.
    Switched ToggleCloudValueChanged, ToggleShadowsValueChanged, ToggleImageEffectsValueChanged,
        ToggleDepthBufferValueChanged, ToggleDayNightValueChanged;
    Switched ToggleEnableDestructionCarsValueChanged, ToggleEnableTalkingNpcsValueChanged,
        ToggleEnableHintsValueChanged, ToggleInvertYAxisValueChanged;
    std::function<void()> OnButtonClickLanguageChange, OnButtonClickSwitchChooseLanguage, OnControlsButtonClick;

private:
    /// A toggle with the vars and the handler that belong to it.
    struct Switch {
        // References to members of the view, so a Switch must not outlive it, nor be kept.
        const engine::Ref<engine::Toggle>& toggle;
        const BoolVar& isOn;
        const BoolVar* isAvailable; ///< nothing for those that are always shown
        const Switched& changed;
    };

    // One entry for each toggle below. The number has to match the rows in the definition: as
    // references need something to refer to, a missing row does not compile.
    std::array<Switch, 9> Switches() const;
    void OnInitialize() override;
    void OnRefresh(bool force) override;
    void OnRegisterInputs() override;
    void ShowButton(const engine::Ref<engine::Button>& button, const BoolVar& isAvailable,
                    const engine::Ref<engine::Text>& label, const StringVar& title) const;

    LevelButtons qualityButtons; ///< by level
    engine::Ref<engine::Toggle> toggleShadows, toggleImageEffects, toggleDepthBuffer, toggleDayNight,
        toggleEnableDestructionCars;
    engine::Ref<engine::Toggle> toggleEnableSwearingNpcs, toggleEnableHints, toggleInvertYAxis, toggleCloud;
    engine::Ref<engine::Button> changeAdsConsentButton, changeLanguageButton, switch_chooseLanguageButton,
        controlsButton, closeButton;
    engine::Ref<engine::Text> changeAdsConsentText, changeLanguageText, messageText;
    // The disabled colour is a described field, the enabled one is read from the label.
    engine::Color cloudDisabledColor, cloudEnabledColor;
    engine::Ref<engine::Text> cloudText;
};

}
