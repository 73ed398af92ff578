/*
 * Holds the behaviour shared by the progress tracker's tabs, rows and tiles, along with the
 * manager of its nested views. A press on a tab passes through OnClick and Choose to the screen's
 * callback, and the screen answers with Mark to change the look and the remembered index. The
 * helpers for rewards, stars and scrolling keep no state of their own.
 */
#include "activities/loot/progress/ControlItem.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Slider.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/controls/GuiEffects.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VendorProduct.h"

ENGINE_DESCRIBE(App::ControlItemBase) { ENGINE_FIELD(controlButton); }
ENGINE_DESCRIBE(App::CategoryControlItem) {
    ENGINE_FIELD(nameText);
    ENGINE_FIELD(selectedSprite);
    ENGINE_FIELD(notSelectedSprite);
    ENGINE_FIELD(selectedColor);
    ENGINE_FIELD(notSelectedColor);
}
ENGINE_DESCRIBE(App::CircularFill) { ENGINE_FIELD(fillImage); }
ENGINE_DESCRIBE(App::SubViewManager) {}

namespace App {

// Binds the button to the virtual OnClick, so derived items only override that. A subclass that
// overrides this method must call it, or its button stays dead. An item without a button is
// allowed.
void ControlItemBase::OnObjectCreated() {
    if (!controlButton) controlButton = FindComponent<engine::Button>();
    if (controlButton) controlButton->Clicked().Add(this, &ControlItemBase::OnClick);
}

void CategoryControlItem::RefreshData() {
    if (data) nameText->SetText(engine::ToUpper(LocalizationManager::GetLocalizedText(data->nameId)));
}

void CategoryControlItem::ToggleSelected(bool isSelected) {
    const auto image = FindComponent<engine::Image>();
    image->SetSprite(isSelected ? selectedSprite : notSelectedSprite);
    image->SetColor(isSelected ? selectedColor : notSelectedColor);
    // Takes the selection away from whatever held it. A screen that wants a row selected must do
    // that after marking the tab.
    if (isSelected && controlButton) controlButton->Select();
}

// Leaves the remembered index alone; that changes when the callback calls Mark. With three tabs,
// Next on the last asks for index 3 and is ignored, so the tabs don't wrap around.
void CategoryTabs::Choose(int index) {
    if (index >= 0 && index < m_Tabs.Count()) m_OnChosen(index);
}

// Also rereads each tab's name from the localization. An index that matches no tab leaves them all
// unselected but keeps the remembered one.
void CategoryTabs::Mark(int index) {
    for (int i = 0; i < m_Tabs.Count(); ++i) {
        m_Tabs[size_t(i)]->RefreshData();
        m_Tabs[size_t(i)]->ToggleSelected(i == index);
        if (i == index) idx_selectedCategory = i;
    }
}

void ProgressTrackerUtils::RefreshClaimableState(ProgressRewardState state, engine::Image& background,
                                                 engine::Image& claimIndicator,
                                                 const engine::Ref<engine::Sceneling>& claimedMark) {
    const auto settings = SettingsManager::ProgressTrackerSettings();
    background.SetSprite(state == ProgressRewardState::Available ? settings->ClaimableSprite()
                                                                 : settings->NormalSprite());
    const engine::Color claimable{0.2f, 0.45f, 0.36f}, normal{0.31f, 0.35f, 0.43f}; // the sprites are white
    background.SetColor(state == ProgressRewardState::Available ? claimable : normal);
    claimIndicator.SetEnabled(state == ProgressRewardState::Unavailable);
    if (claimedMark) claimedMark->SetActive(state == ProgressRewardState::Claimed);
}

void ProgressTrackerUtils::TogglePreview(engine::Image& rewardIcon, const ProgressRewardItem* reward) {
    // Tries three sources in order: the reward's own icon, the sprite its record refers to, then
    // the product's image. Each is asked only if the earlier ones gave nothing, so the referenced
    // sprite isn't loaded needlessly.
    engine::Held<engine::Sprite> sprite = reward ? reward->RewardIcon() : nullptr;
    const engine::Ref<SettingsItem> record = reward ? reward->SettingsItem() : nullptr;
    if (const auto keyload = record.As<IKeyloadSettingsItem>();
        !sprite && keyload && keyload->SpriteReference().IsSet())
        sprite = keyload->SpriteReference().Load();
    if (const auto product = record.As<IVendorProduct>(); !sprite && product) sprite = product->Image();
    rewardIcon.SetSprite(sprite);
    rewardIcon.SetEnabled(bool(sprite));
}

void ProgressTrackerUtils::Celebrate(const ControlItemBase& collected) {
    // The item must sit below a SubViewManager that has GuiParticles beneath it, with an audio
    // source on the same object. The stars are moved to the item before they play.
    const auto stars = collected.FindInParents<SubViewManager>(true)->FindInChildren<GuiParticles>();
    stars->Sceneling()->SetPosition(collected.Sceneling()->Position());
    stars->Play();
    stars->FindComponent<engine::AudioSource>()->Play();
}

void ProgressTrackerUtils::Scroll(engine::Scrollbar& scrollbar, float deflection, float rangesPerSecond) {
    if (deflection == 0) return;
    // Unscaled time keeps scrolling alive while the game's time is slowed or stopped. Half a
    // deflection at 2 ranges per second over 0.02 seconds moves the bar by 0.02.
    scrollbar.SetValue(scrollbar.Value() +
                       std::clamp(deflection, -1.f, 1.f) * rangesPerSecond * engine::Time::UnscaledDelta());
}

void SubViewManager::Initialize(const engine::Ref<MvcApp>& app) {
    engine::List<engine::Ref<IView>> subViews;
    Sceneling()->FindAllInChildren(subViews, true);
    ViewsManager::Initialize(app, subViews, app->GetVars());
    // Set last, so that OnLateFrame does nothing until the views have been handed over.
    isInitialized = true;
}

void SubViewManager::SetCanvasScaler() { m_CanvasScaler = FindInParents<engine::CanvasScaler>(true); }

void SubViewManager::ShowSubView(PanelType type) {
    if (GetView(type)) ShowView(type);
}

void SubViewManager::HideSubView() {
    ShowView(PanelType::Unknown);
    // Comes after the switch, so the paused scale holds whatever ShowView has done to the time.
    engine::Time::SetScale(PausedTimeScale);
}

void SubViewManager::OnLateFrame(float) {
    if (isInitialized) LateUpdateCall();
}

}
