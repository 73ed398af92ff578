/*
 * Shows the options screen's values and passes clicks to the controller's handlers. Switches lists
 * each toggle with its vars and handler, and both the registration of inputs and the refresh walk
 * through that list, so a new toggle needs one more row there. Refreshing writes to a widget when
 * its var is dirty; the cloud toggle is the exception, as it can be changed without its var.
 */
#include "frontend/menus/options/OptionsView.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/buttons/AbstractMessageButton.h"

// cloudText and cloudEnabledColor are not described, since OnInitialize takes them from the cloud
// toggle.
ENGINE_DESCRIBE(App::OptionsView) {
    ENGINE_FIELD(qualityButtons);
    ENGINE_FIELD(toggleShadows);
    ENGINE_FIELD(toggleImageEffects);
    ENGINE_FIELD(toggleDepthBuffer);
    ENGINE_FIELD(toggleDayNight);
    ENGINE_FIELD(toggleEnableDestructionCars);
    ENGINE_FIELD(toggleEnableSwearingNpcs);
    ENGINE_FIELD(toggleEnableHints);
    ENGINE_FIELD(toggleInvertYAxis);
    ENGINE_FIELD(toggleCloud);
    ENGINE_FIELD(changeAdsConsentButton);
    ENGINE_FIELD(changeLanguageButton);
    ENGINE_FIELD(switch_chooseLanguageButton);
    ENGINE_FIELD(controlsButton);
    ENGINE_FIELD(closeButton);
    ENGINE_FIELD(changeAdsConsentText);
    ENGINE_FIELD(changeLanguageText);
    ENGINE_FIELD(messageText);
    ENGINE_FIELD(cloudDisabledColor);
}

namespace App {

// The rows refer to the view's members and copy nothing, so making the list anew at each call is
// cheap and shows the present values. The four toggles without an availability var stay as they
// are; ShowButton does the like for buttons.
std::array<OptionsView::Switch, 9> OptionsView::Switches() const {
    return {{
        {toggleShadows, isShadowsEnabled, &isShadowsCheckBoxAvailable, ToggleShadowsValueChanged},
        {toggleImageEffects, isImageEffectsEnabled, &isImageEffectsCheckBoxAvailable, ToggleImageEffectsValueChanged},
        {toggleDepthBuffer, isDepthBufferEnabled, &isDepthBufferCheckBoxAvailable, ToggleDepthBufferValueChanged},
        {toggleDayNight, isDayNightEnabled, &isDayNightCheckBoxAvailable, ToggleDayNightValueChanged},
        {toggleEnableDestructionCars, isEnableDestructionCars, &isEnableDestructionCarsCheckBoxAvailable,
         ToggleEnableDestructionCarsValueChanged},
        {toggleEnableSwearingNpcs, isEnableTalkingNpcs, nullptr, ToggleEnableTalkingNpcsValueChanged},
        {toggleEnableHints, isEnableHints, nullptr, ToggleEnableHintsValueChanged},
        {toggleInvertYAxis, invertYAxis, nullptr, ToggleInvertYAxisValueChanged},
        {toggleCloud, isCloudEnabled, &isCloudAvailable, ToggleCloudValueChanged},
    }};
}

void OptionsView::OnInitialize() {
    QuickSettingsView::OnInitialize();
    cloudText = toggleCloud->FindInChildren<engine::Text>(true);
    // The label's own colour counts as the enabled one, so it has to be read before a refresh can
    // paint it in the disabled colour.
    cloudEnabledColor = cloudText->GetColor();
}

void OptionsView::OnRegisterInputs() {
    QuickSettingsView::OnRegisterInputs();
    for (const Switch& each : Switches()) inputs.OnChange(each.toggle, each.changed);
    inputs.OnClick(changeLanguageButton, OnButtonClickLanguageChange);
    inputs.OnClick(switch_chooseLanguageButton, OnButtonClickSwitchChooseLanguage);
    inputs.OnClick(controlsButton, OnControlsButtonClick);
    inputs.OnClick(m_input->No, [this] {
        m_input->FinishPresses(); // Escape is also the main menu's key to quit
        // The key clicks the close button itself, so both ways of leaving do the same.
        closeButton->FindComponent<AbstractMessageButton>()->Click();
    });
}

void OptionsView::OnRefresh(bool force) {
    QuickSettingsView::OnRefresh(force);
    ShowLevel(qualityButtons, qualityLevel);
    if (VarIsDirty(message)) messageText->SetText(message.Value());
    for (const Switch& each : Switches()) {
        // Should SetOn call the change handler, nothing is saved twice: the controller ignores a
        // value that equals the stored one.
        if (VarIsDirty(each.isOn)) each.toggle->SetOn(each.isOn.Value());
        if (each.isAvailable && VarIsDirty(*each.isAvailable))
            each.toggle->Sceneling()->SetActive(each.isAvailable->Value());
    }
    // Done at each refresh, dirty or not. A click turns the toggle on while isCloudEnabled stays
    // false, so the var never becomes dirty and the loop above would leave the toggle on.
    if (!isCloudEnabled.Value()) toggleCloud->SetOn(false); // it stays off until the player has confirmed
    if (VarIsDirty(isCloudInteractable)) {
        toggleCloud->SetInteractable(isCloudInteractable.Value());
        cloudText->SetColor(isCloudInteractable.Value() ? cloudEnabledColor : cloudDisabledColor);
    }
    ShowButton(changeAdsConsentButton, isChangeAdsConsentsAvailable, changeAdsConsentText,
               changeAdsConsesntButtonTitle);
    ShowButton(changeLanguageButton, isChangeLanguageButtonAvailable, changeLanguageText, changeLanguageButtonTitle);
}

// Availability and title are followed separately, so a new language changes the label without
// touching the button's visibility.
void OptionsView::ShowButton(const engine::Ref<engine::Button>& button, const BoolVar& isAvailable,
                             const engine::Ref<engine::Text>& label, const StringVar& title) const {
    if (VarIsDirty(isAvailable)) button->Sceneling()->SetActive(isAvailable.Value());
    if (VarIsDirty(title)) label->SetText(title.Value());
}

}
