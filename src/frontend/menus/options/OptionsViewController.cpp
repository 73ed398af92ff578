/*
 * Joins the options screen to the saved settings. Clicks arrive through the view's handlers or,
 * for the quality and aim levels, as messages; the handlers change the settings and save them, and
 * OnRefresh copies the settings back into the view's vars. Listeners elsewhere are told of a new
 * quality once the screen hides, but of changed shadows at once. Cloud saving is the one option
 * that waits for an answer: its toggle is locked until a message brings one.
 */
#include "engine/core/Describe.h"
#include "engine/platform/Platform.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/app/startup/AppServices.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/ads/SetChannelOstrel.h"
#include "foundation/services/ads/UMPService.h"
#include "foundation/settings/OptionsPresets.h"
#include "foundation/util/data/InternetUtil.h"
#include "frontend/menus/LanguageSelectionViewController.h"
#include "frontend/menus/options/OptionsView.h"

namespace App {

using engine::Payload, engine::Ref;

/// Every option is saved at once. One that the player has set is never preset again (see `OptionsPresets`).
class OptionsViewController final : public BaseController<OptionsView> {
    ENGINE_TYPE(OptionsViewController)
private:
    void OnInitialize() override;
    void OnShow(bool) override;
    void OnHide(bool) override;
    void OnRefresh(bool) override;

    // Works once OnInitialize has set saveEntities, which is why that comes before the first use
    // there.
    SettingsSaveEntity& Options() const { return saveEntities->settingsSave; }
    /// The handler of a toggle; `historyName` may be nothing.
    OptionsView::Switched SwitchFor(bool SettingsSaveEntity::* option, const char* historyName);
    void TryAddOptionsHistory(const char* name);
    void OnQualityLevelClicked(const Payload&, const Payload& level);
    void OnAimAssistLevelClicked(const Payload&, const Payload& level);
    void SetQualitySettingByLevel(int level);
    void OnToggleCloudSaveChanged(bool isOn);
    void OnCloudSettled(const Payload&, const Payload&);
    void OnCloudConfirmed(const Payload&, const Payload&) { AnswerCloud(true); }
    void OnCloudRefused(const Payload&, const Payload&) { AnswerCloud(false); }
    void AnswerCloud(bool isEnabled);
    void OnButtonClickLanguageChange();
    void SetChangeLanguageButton();
    void SetPrivacyAdsButton();

    Ref<SaveEntities> saveEntities;
    QuickSettings quickSettings;
    int lastQuality = 0; ///< when the screen was shown
};

void OptionsViewController::OnInitialize() {
    BaseController::OnInitialize();
    saveEntities = app->Scene()->Saves();
    quickSettings.Initialize(*view, Options());

    using Save = SettingsSaveEntity;
    // The shadows need a check of their own, as `store` does not tell whether it changed anything.
    // Without it the message would also go out for an unchanged value.
    view->ToggleShadowsValueChanged = [this, store = SwitchFor(&Save::enableShadows, "enableShadows")](bool isOn) {
        if (isOn == Options().enableShadows) return;
        store(isOn);
        ServiceLocator::SendMessage(MessageID::Options::ShadowEnabled, this);
    };
    // No history name for this one and the next, so changing them leaves no entry in the options
    // history.
    view->ToggleImageEffectsValueChanged = SwitchFor(&Save::enableImageEffecs, nullptr);
    view->ToggleDepthBufferValueChanged = SwitchFor(&Save::enableDepthBuffer, nullptr);
    view->ToggleDayNightValueChanged = SwitchFor(&Save::enableDayNight, "enableDayNight");
    view->ToggleEnableDestructionCarsValueChanged = SwitchFor(&Save::enableDestructionCars, "enableDestructionCars");
    view->ToggleEnableTalkingNpcsValueChanged = SwitchFor(&Save::enableTalkingNpcs, "enableTalkingNpcs");
    view->ToggleEnableHintsValueChanged = SwitchFor(&Save::enableHints, "enableHints");
    view->ToggleInvertYAxisValueChanged = SwitchFor(&Save::invertYAxis, "invertYAxis");
    view->ToggleCloudValueChanged = [this](bool isOn) { OnToggleCloudSaveChanged(isOn); };
    view->OnButtonClickLanguageChange = [this] { OnButtonClickLanguageChange(); };
    view->OnButtonClickSwitchChooseLanguage = [this] { viewsManager->ShowNestedView(PanelType::LanguageSelection); };
    view->OnControlsButtonClick = [this] { viewsManager->ShowNestedView(PanelType::OptionsControls); };
}

void OptionsViewController::OnShow(bool resume) {
    ServiceLocator::SubscribeMessage(MessageID::InputSignal::QualityLevelClicked, this,
                                     &OptionsViewController::OnQualityLevelClicked);
    ServiceLocator::SubscribeMessage(MessageID::InputSignal::AimAssistLevelClicked, this,
                                     &OptionsViewController::OnAimAssistLevelClicked);
    // One low value is enough: 4000 of memory with 800 of graphics memory still counts as weak.
    const bool isWeakDevice = Options().memoryRam < 3500 || engine::Platform::GraphicsMemory() < 1000;
    view->message.SetValue(LocalizationManager::GetLocalizedText(isWeakDevice ? 1001 : 1009));
    view->isImageEffectsCheckBoxAvailable.SetValue(true);
    // Left alone on a resume. A cloud change may still await its answer while the language or key
    // screen is open, and setting these again would unlock the toggle too early.
    if (!resume) {
        // The service must exist and the device must be online; otherwise the toggle is hidden as
        // well as locked.
        const bool hasCloud =
            DontDestroyOnLoadManager::HasInstance<VelmoGamingService>() && InternetUtil::IsConnected();
        view->isCloudAvailable.SetValue(hasCloud);
        view->isCloudInteractable.SetValue(hasCloud);
    }
    lastQuality = Options().graphicQuality;
    quickSettings.OnShow();
}

// Takes back the two subscriptions of OnShow. Those for the cloud stay, so an answer that arrives
// while the screen is hidden is still saved.
void OptionsViewController::OnHide(bool) {
    ServiceLocator::UnsubscribeMessage(MessageID::InputSignal::QualityLevelClicked, this,
                                       &OptionsViewController::OnQualityLevelClicked);
    ServiceLocator::UnsubscribeMessage(MessageID::InputSignal::AimAssistLevelClicked, this,
                                       &OptionsViewController::OnAimAssistLevelClicked);
    // Compares the level at showing with the level now. Going from 1 to 3 and back to 1 sends
    // nothing, and several clicks send one message with the last level.
    if (Options().graphicQuality != lastQuality)
        ServiceLocator::SendMessage(MessageID::Game::QuealitySettingsChanged, this, Options().graphicQuality);
    quickSettings.OnHide(this);
}

void OptionsViewController::OnRefresh(bool) {
    const SettingsSaveEntity& options = Options();
    quickSettings.Refresh();
    view->qualityLevel.SetValue(options.graphicQuality);
    // The toggles offered depend on the level: at 0 none of these four, at 1 day and night and the
    // destruction of cars, from 2 on also shadows and the depth buffer. Hiding a toggle does not
    // change its stored value.
    view->isShadowsCheckBoxAvailable.SetValue(options.graphicQuality >= 2);
    view->isDepthBufferCheckBoxAvailable.SetValue(options.graphicQuality >= 2);
    view->isDayNightCheckBoxAvailable.SetValue(options.graphicQuality >= 1);
    view->isEnableDestructionCarsCheckBoxAvailable.SetValue(options.graphicQuality >= 1);
    view->isShadowsEnabled.SetValue(options.enableShadows);
    view->isDepthBufferEnabled.SetValue(options.enableDepthBuffer);
    view->isImageEffectsEnabled.SetValue(options.enableImageEffecs);
    view->isDayNightEnabled.SetValue(options.enableDayNight);
    view->isEnableDestructionCars.SetValue(options.enableDestructionCars);
    view->isEnableTalkingNpcs.SetValue(options.enableTalkingNpcs);
    view->isEnableHints.SetValue(options.enableHints);
    view->invertYAxis.SetValue(options.invertYAxis);
    // Stays false while a request to switch on is open, which makes the view put the toggle back
    // to off.
    view->isCloudEnabled.SetValue(options.CloudSaveEnabled.Value());
    SetPrivacyAdsButton();
    SetChangeLanguageButton();
}

// The handler keeps the member pointer and the bare name pointer, so the name must live as long as
// the handler; the string literals passed in do.
OptionsView::Switched OptionsViewController::SwitchFor(bool SettingsSaveEntity::* option, const char* historyName) {
    return [=, this](bool isOn) {
        // The exchange stores the new value and returns the old one. If the two are equal, nothing
        // has changed and there is nothing to save.
        if (std::exchange(Options().*option, isOn) == isOn) return;
        Options().Save();
        if (historyName) TryAddOptionsHistory(historyName);
    };
}

void OptionsViewController::TryAddOptionsHistory(const char* name) {
    // Written to storage only when TryAdd reports a new entry, so repeated changes of one option
    // cost no further saves.
    if (saveEntities->historySave.optionsSettingsHistory.TryAdd(name)) saveEntities->historySave.Save();
}

void OptionsViewController::OnQualityLevelClicked(const Payload&, const Payload& data) {
    constexpr int FirstLineTextID = 68143; // one for each level
    // A message without a value counts as level 0, and 7 becomes 3. The table of sights and the
    // text IDs rely on this range; level 2 shows text 68145.
    const int level = std::clamp(data.ValueOr(0), 0, 3);
    TryAddOptionsHistory("graphicQuality");
    view->message.SetValue(LocalizationManager::GetLocalizedText(FirstLineTextID + level));
    // Remembered because the preset below may change the shadows. Going from level 3 with shadows
    // to 1 turns them off and sends the message; from 3 to 2 they stay on and it is not sent.
    const bool hadShadows = Options().enableShadows;
    SetQualitySettingByLevel(level);
    if (Options().enableShadows != hadShadows) ServiceLocator::SendMessage(MessageID::Options::ShadowEnabled, this);
    OptionsPresets::QualityTextureSetting(level, Options().memoryRam);
    // SetQualitySettingByLevel saves nothing itself, so this one save covers the level and all
    // that follows from it.
    Options().Save();
}

// Expects a level from 0 to 3, as it indexes the table unchecked. It overwrites sight, day and
// night, destruction of cars and shadows, even where the player has switched them by hand, and
// leaves the depth buffer and image effects alone.
void OptionsViewController::SetQualitySettingByLevel(int level) {
    static constexpr float Sight[] = {0.5f, 0.5f, 0.7f, 1};
    SettingsSaveEntity& options = Options();
    options.graphicQuality = level;
    options.sightSetting = Sight[level];
    options.enableDayNight = level >= 1;
    // Level 1 turns the destruction of cars off although its toggle is offered there, so the
    // player can still switch it on.
    options.enableDestructionCars = options.enableShadows = level >= 2;
    // The service may be absent. It is called after the settings are in place, so it can already
    // read the new ones.
    if (const auto billboards = ServiceLocator::Get<SetChannelOstrel>(false)) billboards->SetChannel();
}

// The level goes on as it came, without the clamping that the quality level gets; a missing value
// counts as 0.
void OptionsViewController::OnAimAssistLevelClicked(const Payload&, const Payload& level) {
    TryAddOptionsHistory("aimAssistLevel");
    quickSettings.SetAimAssistLevel(level.ValueOr(0));
}

void OptionsViewController::OnToggleCloudSaveChanged(bool isOn) {
    // Also ends the call that may follow when the view itself puts the toggle back to the stored
    // value.
    if (isOn == Options().CloudSaveEnabled.Value()) return;
    view->isCloudInteractable.SetValue(false);
    if (isOn) {
        // Switching on stores nothing yet. Confirmation stores true and refusal false, both
        // through AnswerCloud, whereas DataLoaded merely unlocks the toggle.
        ServiceLocator::SubscribeMessage(MessageID::Cloud::DataLoaded, this, &OptionsViewController::OnCloudSettled);
        ServiceLocator::SubscribeMessage(MessageID::Cloud::NotConfirmCloudData, this,
                                         &OptionsViewController::OnCloudRefused);
        ServiceLocator::SubscribeMessage(MessageID::Cloud::ConfirmCloudData, this,
                                         &OptionsViewController::OnCloudConfirmed);
    } else {
        ServiceLocator::SubscribeMessage(MessageID::Cloud::Deactivated, this, &OptionsViewController::OnCloudSettled);
        // Switching off needs no confirmation, so it is stored at once; the message about it only
        // unlocks the toggle.
        Options().CloudSaveEnabled.SetValue(false);
        Options().Save();
    }
    TryAddOptionsHistory("CloudSaveEnabled");
    // Comes last, so that an answer sent during the call already finds its handlers subscribed.
    saveEntities->ActivateCloudSave(isOn);
}

// Serves both directions, so it drops both subscriptions whichever message came. The stored option
// is not touched here.
void OptionsViewController::OnCloudSettled(const Payload&, const Payload&) {
    ServiceLocator::UnsubscribeMessage(MessageID::Cloud::DataLoaded, this, &OptionsViewController::OnCloudSettled);
    ServiceLocator::UnsubscribeMessage(MessageID::Cloud::Deactivated, this, &OptionsViewController::OnCloudSettled);
    view->isCloudInteractable.SetValue(true);
}

// The first answer removes both handlers, so a later message cannot overturn it. Only here can the
// option become true on this screen.
void OptionsViewController::AnswerCloud(bool isEnabled) {
    ServiceLocator::UnsubscribeMessage(MessageID::Cloud::NotConfirmCloudData, this,
                                       &OptionsViewController::OnCloudRefused);
    ServiceLocator::UnsubscribeMessage(MessageID::Cloud::ConfirmCloudData, this,
                                       &OptionsViewController::OnCloudConfirmed);
    Options().CloudSaveEnabled.SetValue(isEnabled);
    Options().Save();
    view->isCloudInteractable.SetValue(true);
}

void OptionsViewController::OnButtonClickLanguageChange() {
    LocalizationManager& texts = LocalizationManager::Instance();
    texts.SetIsDefaultLanguageEnable(!texts.IsDefaultLanguageEnable());
    // The texts already on the screen were made in the former language, so they are refreshed
    // after the switch.
    LanguageSelectionViewController::RefreshTexts();
}

void OptionsViewController::SetChangeLanguageButton() {
    const LocalizationManager& texts = LocalizationManager::Instance();
    // On a device whose own language is the default one there is nothing to switch between, so the
    // button is hidden.
    const bool isEnglishDevice = texts.CodeFor(engine::Platform::Language()) == LocalizationManager::DEFAULT_LANGUAGE;
    view->isChangeLanguageButtonAvailable.SetValue(!isEnglishDevice);
    // The title follows the present state and changes with each switch, which is why OnRefresh
    // sets it again.
    view->changeLanguageButtonTitle.SetValue(texts.GetText(texts.IsDefaultLanguageEnable() ? 1034 : 1033));
}

void OptionsViewController::SetPrivacyAdsButton() {
    // Asked at each refresh, so the button appears or goes if the answer changes while the screen
    // is open.
    view->isChangeAdsConsentsAvailable.SetValue(UMPService::IsRequiredPrivacyAdsButton());
    view->changeAdsConsesntButtonTitle.SetValue(LocalizationManager::GetLocalizedText(165));
}

}

ENGINE_DESCRIBE(App::OptionsViewController) {}
