/*
 * Runs one visit to the prize wheel, from the request to the return to the game. TryShowAsync
 * stores the request, takes over the inputs and prepares the purchase; Show, at once or after the
 * delay, creates the wheel and nearly stops game time. A spin passes through RequestSpin, which
 * pays if needed, and TrySpin, which starts it. Close undoes all of this and also has to work
 * before Show has run or after the scene has gone. The wheel reference exists only between Show
 * and Close, so code that uses it must run in that span.
 */
#include "activities/casino/LuckyGameWheelControl.h"

#include "activities/casino/wheel/LuckyWheelGameManager.h"
#include "activities/casino/wheel/WheelHUD.h"
#include "activities/loot/CollectServices.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "activities/shop/ShopItemsSettings.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/purchase/AdvertPurchaseManagers.h"
#include "activities/shop/rows/PriceControlHelper.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/OfferLook.h"
#include "foundation/input/EscapeKey.h"
#include "foundation/records/AttributeData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/services/ads/AdvertisementProvider.h"
#include "foundation/services/ads/RewardedAdOffer.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/CurrencySettings.h"
#include "foundation/settings/catalogues/PremiumShopItemSettings.h"
#include "foundation/util/time/DateTimeService.h"
#include "world/player/camera/CanvasCamera.h"

ENGINE_DESCRIBE(App::LuckyGameWheelControl) {
    ENGINE_FIELD(m_Window);
    ENGINE_FIELD(m_SpawnPoint);
    ENGINE_FIELD(m_ButtonClose);
    ENGINE_FIELD(m_ButtonSpin);
    ENGINE_FIELD(m_TextSpin);
    ENGINE_FIELD(m_ImagePrice);
    ENGINE_FIELD(m_TextNewItemsCountDown);
}

namespace App {

// Almost a standstill, but not zero. Show leaves a scale that is already this low or lower alone.
static constexpr float WheelTimeScale = 0.0001f;
static constexpr int SpinTextID = 221, NewPrizesTextID = 222, FreeSpinTextID = 16109;
static const PriceControlHelper::Layout WheelPriceLayout{{20, 0}, {}, {25, 10}, {-25, -10}, 80};
// Shared by the purchase manager and SetPrice, so that the price shown and the purchase follow the
// same shop type.
static const ShopManagerConfig WheelShopConfig{.PriceShopType = ShopType::Mobile};

void LuckyGameWheelControl::OnInitilize() {
    if (DontDestroyOnLoadManager::HasInstance<LuckyGameWheelControl>()) return; // this one goes with its scene
    // The survivor is detached first, so that it does not hang below an object of the scene that
    // is left.
    Sceneling()->SetParent({});
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
}

// A second request is ignored until Close has run. The inputs are connected before the delay ends,
// so the player can cancel a screen that is not visible yet; a spin request does nothing until the
// prizes are in place.
void LuckyGameWheelControl::TryShowAsync(const engine::Ref<GameplayDirector>& director,
                                         const engine::Ref<LuckyGameShopSettingsItem>& settings,
                                         std::function<void()> onClose, float delay) {
    const auto views = ServiceLocator::Get<ViewsManager>();
    if (m_IsRequested || !director || !views) return; // without screens a scene is loading
    m_GameplayDirector = director;
    m_Settings = settings;
    m_OnClose = std::move(onClose);
    const auto entry = std::make_shared<VendorSettingsItem>();
    entry->Initialize(settings->ID());
    m_VendorItem = std::make_shared<VendorItem>(entry, settings);

    // The view below would otherwise react to the same keys. Close registers the active view's
    // inputs again.
    if (const auto view = views->GetActiveView()) view->UnregisterInputs(true);
    m_Inputs.OnClick(ServiceLocator::GetInput()->No, [this] { Close(); });
    m_Inputs.OnClick(m_ButtonClose, [this] { Close(); });
    m_Inputs.OnClick(ServiceLocator::GetInput()->Yes, [this] { RequestSpin(); });
    m_Inputs.OnClick(m_ButtonSpin, [this] { RequestSpin(); });
    // Passing false also keeps this call away from SetButtonText, which needs the wheel that Show
    // has yet to create.
    SetButtonsInteractable(false);

    m_LuckyGamePurchaseManager = std::make_shared<LuckyGamePurchaseManager>();
    // An advert may end long after RequestSpin has returned, so its completion tries the spin
    // again.
    m_LuckyGamePurchaseManager->OnAdsCompleted = [this] { TrySpin(); };
    m_LuckyGamePurchaseManager->Initialize({ServiceLocator::Get<AdvertisementProvider>(false),
                                            director->GetManager<CollectServices>(), nullptr, WheelShopConfig,
                                            director});
    // Set before Show, because OnFrame watches for a lost scene only while a request is open.
    m_IsRequested = true;
    if (delay > 0)
        engine::Tweens::Wait(this, delay, [this] { Show(); }, true);
    else
        Show();
}

void LuckyGameWheelControl::Show() {
    const auto camera = m_GameplayDirector->GetManager<CanvasCamera>();
    m_UsesCamera = camera && !camera->IsActivated(); // else the screen below does
    if (m_UsesCamera) camera->Activate(m_Window->FindComponent<engine::Canvas>(), this, false, true, true);
    m_Window->SetActive(true);
    m_LuckyWheelGameManager =
        m_Settings->AssetReferenceBlueprint().Load()->Instantiate(m_SpawnPoint)->FindComponent<LuckyWheelGameManager>();
    const auto onSpawned = [this](bool isSpinFollowing) {
        // Must precede the call below: SetButtonText keeps the spin button off until this flag is
        // set.
        m_IsSpawned = true;
        SetButtonsInteractable(!isSpinFollowing);
    };
    m_LuckyWheelGameManager->Initialize(m_Settings, onSpawned, [this] {
        // Cleared before the buttons return, so that a press is not turned away by RequestSpin.
        m_IsSpinning = false;
        SetButtonsInteractable(true);
    });
    m_LuckyWheelGameManager->Spawn();
    SetButtonText();
    SetCountDown();
    m_CurrentTimeScale = engine::Time::Scale();
    // If the game already stands still, the scale is neither changed here nor restored in Close,
    // which would end somebody else's pause. From a scale of 1 it goes to 0.0001 and back to 1.
    m_IsRequiredPause = m_CurrentTimeScale > WheelTimeScale;
    if (m_IsRequiredPause) engine::Time::SetScale(WheelTimeScale);
    FindComponent<HUDController>()->Initialize(m_GameplayDirector);
}

// Ends the visit from the button, the No key or a lost scene. The exchanges make each undo step
// depend on whether Show did its counterpart, so a close during the delay changes neither the time
// scale nor the camera.
void LuckyGameWheelControl::Close() {
    m_Inputs.Clear();
    engine::Tweens::CancelAll(this); // a delayed show
    // Without this, an advert that ends after closing would still call TrySpin.
    m_LuckyGamePurchaseManager->OnAdsCompleted = {};
    if (const auto wheel = std::exchange(m_LuckyWheelGameManager, {})) {
        wheel->Deinitialize();
        wheel->Sceneling()->Destroy();
    }
    if (std::exchange(m_IsRequiredPause, false)) engine::Time::SetScale(m_CurrentTimeScale);
    m_Window->SetActive(false);
    if (std::exchange(m_UsesCamera, false) && m_GameplayDirector)
        if (const auto camera = m_GameplayDirector->GetManager<CanvasCamera>()) camera->Deactivate(this, false, true);
    m_IsRequested = m_IsSpinning = m_IsSpawned = false;
    FindComponent<HUDController>()->Deinitialize();
    // Taken out before use, so it runs at most once, and is dropped without running if the scene
    // has gone.
    const auto onClose = std::exchange(m_OnClose, {});
    const auto views = ServiceLocator::Get<ViewsManager>();
    if (HasSceneGone() || !views) return;
    // Read before onClose, which may open another view; the inputs go back to the view that was
    // active before the callback.
    const auto view = views->GetActiveView();
    if (onClose) onClose();
    if (view) view->RegisterInputs();
    FinishEscape(*ServiceLocator::GetInput());
}

// This object outlives the scene, so the director it holds may have ended or may have lost its
// saves.
bool LuckyGameWheelControl::HasSceneGone() const { return !m_GameplayDirector || !m_GameplayDirector->Saves(); }

void LuckyGameWheelControl::OnFrame(float) {
    if (m_IsRequested && HasSceneGone()) return Close();
    // Unscaled time is needed because the screen itself has slowed the game clock. Time also adds
    // up during a spin, so the first frame after a long one refreshes at once. The refresh waits
    // for the spin to end because SetButtonText would switch the spin button on again.
    if (!IsDisplayed() || (m_Time += engine::Time::UnscaledDelta()) <= 1 || m_IsSpinning) return;
    m_Time = 0;
    SetButtonText();
    SetCountDown();
}

void LuckyGameWheelControl::RequestSpin() {
    // The Yes key arrives here as well, without passing through the button, so the button's state
    // is checked by hand.
    if (!m_IsSpawned || m_IsSpinning || !m_ButtonSpin->IsInteractable()) return;
    if (!m_LuckyWheelGameManager->CanSpin())
        m_LuckyGamePurchaseManager->Resolve(*m_VendorItem, ActionState::Buy, false);
    // Spins straight away if the purchase has already made it possible. While an advert is still
    // running CanSpin stays false, this call does nothing, and OnAdsCompleted comes back later.
    TrySpin();
}

// Reached from RequestSpin and from a finished advert. If both come for the same purchase, the
// second finds m_IsSpinning set and leaves.
void LuckyGameWheelControl::TrySpin() {
    if (!m_IsSpawned || m_IsSpinning || !m_LuckyWheelGameManager->CanSpin()) return;
    // Set before Spin, so that an end reported from within Spin is not overwritten.
    m_IsSpinning = true;
    SetButtonsInteractable(false);
    m_LuckyWheelGameManager->Spin();
}

void LuckyGameWheelControl::SetButtonsInteractable(bool isInteractable) {
    m_ButtonClose->SetInteractable(isInteractable);
    m_ButtonSpin->SetInteractable(isInteractable);
    // When switching on, SetButtonText has the last word on the spin button and turns it off again
    // if no prizes are left.
    if (isInteractable) SetButtonText();
}

// Chooses the caption in order: a spin that is ready, then an advert, then a price. The picture
// and the look are reset first, because an earlier price may have changed them. Needs the wheel.
void LuckyGameWheelControl::SetButtonText() {
    m_ButtonSpin->SetInteractable(m_IsSpawned && m_LuckyWheelGameManager->HasPrizes());
    PriceControlHelper::SetInactiveImagePrice(m_ImagePrice, *m_TextSpin, WheelPriceLayout.offsetMin,
                                              WheelPriceLayout.offsetMax);
    OfferLook::Show(m_ButtonSpin, m_TextSpin, true);
    if (m_LuckyWheelGameManager->CanSpin()) return m_TextSpin->SetText(Feedback::Text(SpinTextID));
    const auto forAdvert = m_Settings.As<AdsLuckyGameShopSettingsItem>();
    if (!forAdvert) return SetPrice();
    // If the offer cannot be bound, the caption stays as it was.
    if (RewardedAdOffer offer; offer.Bind(forAdvert->AdsInGameSettingsID()))
        offer.UpdateControls(m_ButtonSpin, m_TextSpin);
}

// For wheels that are not paid for with adverts. Without a price or a known currency the caption
// is left unchanged.
void LuckyGameWheelControl::SetPrice() {
    const auto price = m_VendorItem->GetSellPrice(WheelShopConfig, m_GameplayDirector, false, AttributeType::None);
    if (!price) return;
    if (price->quantity < 1) return m_TextSpin->SetText(Feedback::Text(FreeSpinTextID));
    OfferLook::Show(m_ButtonSpin, m_TextSpin,
                    CurrencyManager::HasEnoughCurrency(m_GameplayDirector->Saves()->playerSave, *price));
    const CurrencySetting* currency = (*SettingsManager::CurrencySettings())[price->currencyType];
    if (!currency) return;
    // Without a picture the text has to name the currency itself, so the symbol goes into it; with
    // one, the number and the spin caption are enough.
    if (!m_ImagePrice || !currency->currencyShopItemPriceSprite)
        return m_TextSpin->SetText(engine::ToUpper(price->GetFormatWithSymbol()));
    m_TextSpin->SetText(engine::ToUpper(price->GetFormatWithoutSymbol()) + "   " + Feedback::Text(SpinTextID));
    // Also for game money, which the shop's rows leave without a picture: the caption names no currency.
    PriceControlHelper::SetActiveImage(*m_TextSpin, m_ImagePrice, price->currencyType, WheelPriceLayout);
}

void LuckyGameWheelControl::SetCountDown() {
    const DurationSettings& period = m_Settings->RegenerateDurationSettings();
    const auto* record = m_LuckyWheelGameManager->LuckyWheelSaveData();
    const engine::TimeSpan length{period.Ticks()};
    // Until the wheel has a saved record there is no spawn time to count from, so the full period
    // is shown.
    const engine::TimeSpan left = record ? TimeLeft({record->m_SpawnTime}, length, DateTimeService::Now()) : length;
    m_TextNewItemsCountDown->SetText(Feedback::Text(NewPrizesTextID) + ": " +
                                     TickProvider::GetFormatText(left.ticks, period.DurationTextFormat()));
}

}
