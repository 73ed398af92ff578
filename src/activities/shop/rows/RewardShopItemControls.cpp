/*
 * Runs the shop rows that lead to a prize wheel or to a reward tied to an advert placement. An
 * advert row calls UsePlacement during initialization; from then on UpdateResult recomputes the
 * placement's state and UpdateControls passes it on to the button and texts. In the rows that
 * handle their own clicks, the state picks the path: a ready advert is played, a due reward is
 * granted without one, and a held ticket opens the wheel. RecordUse saves that the placement was
 * used, so each path that grants something here also calls it.
 */
#include "activities/shop/rows/RewardShopItemControls.h"

#include "activities/casino/wheel/LuckyGameSaveEntity.h"
#include "activities/loot/CollectServices.h"
#include "activities/shop/OwnedItemsManager.h"
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/managers/ShopManagerBase.h"
#include "activities/shop/purchase/AdvertPurchaseManagers.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/gui/controls/RichText.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/ads/AdvertisementProvider.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AdsInGameSettings.h"
#include "foundation/settings/catalogues/PremiumShopItemSettings.h"

ENGINE_DESCRIBE(App::MoneyGameplayEffect) {}
ENGINE_DESCRIBE(App::LuckyGameShopItemControl) { ENGINE_FIELD(m_RichTextDescription); }
ENGINE_DESCRIBE(App::AdvertShopItemControlBase) {
    ENGINE_FIELD(m_RichTextDescription);
    ENGINE_FIELD(m_ImageSymbol);
    ENGINE_FIELD(m_DescriptionControl);
    ENGINE_FIELD(m_TextAdsNotAvaiable);
}
ENGINE_DESCRIBE(App::AdsRewardShopItemControl) {}
ENGINE_DESCRIBE(App::TimeRewardShopItemControl) { ENGINE_FIELD(m_CashEffect); }
ENGINE_DESCRIBE(App::AdsLuckyGameShopItemControl) { ENGINE_FIELD(m_Interval); }

namespace App {

// Must run before the first activation, since Restore applies the pose saved here both when the
// effect starts and when it stops.
void MoneyGameplayEffect::OnInitialize() {
    m_OriginalLocalPosition = Sceneling()->LocalPosition();
    m_OriginalScale = Sceneling()->LocalScale();
}

void MoneyGameplayEffect::Restore() {
    Sceneling()->SetLocalPosition(m_OriginalLocalPosition);
    Sceneling()->SetLocalScale(m_OriginalScale);
}

// The wheel sells the spins, so the button shows a spin label in place of a price.
void LuckyGameShopItemControl::SetPrice() {
    HidePriceIcon();
    m_TextButtonText->SetText(ShopFeedback::Text(ShopFeedback::SpinTextID));
}

void LuckyGameShopItemControl::Refresh_Internal() {
    StandardShopItemControlBase::Refresh_Internal();
    // For a product of another type the description keeps its earlier text.
    if (Product().Is<LuckyGameShopSettingsItem>())
        m_RichTextDescription->SetGrowingText(
            LocalizationManager::Instance().GetTextWithReplacedNewLine(Product()->TitleID()));
}

void LuckyGameShopItemControl::OnButtonBuyClick() {
    LuckyGamePurchaseManager::ShowLuckyWheel(m_Setup.gameplayDirector, Product().As<LuckyGameShopSettingsItem>(),
                                             [self = engine::Ref(this)] {
                                                 if (self) self->SetPrice();
                                             });
}

// UpdateResult comes last because it passes on both the settings item and the result prepared
// above it.
void AdvertShopItemControlBase::UsePlacement(const std::string& adsInGameSettingsID) {
    m_AdvertisimentManager = AdvertisimentManager::Instance();
    m_AdvertisimentResult = AdvertisimentResult(adsInGameSettingsID);
    m_RewardedAdsInGameSettingsItem = SettingsManager::AdsInGameSettings()->FindItem(adsInGameSettingsID);
    UpdateResult();
}

// Without an advert manager nothing is recomputed, and the state last held is returned.
AdItemState AdvertShopItemControlBase::UpdateResult() {
    if (m_AdvertisimentManager)
        m_AdvertisimentManager->UpdateAdvertisimentResult(m_RewardedAdsInGameSettingsItem, m_AdvertisimentResult);
    return m_AdvertisimentResult.AdItemState;
}

void AdvertShopItemControlBase::UpdateControls() {
    if (m_AdvertisimentManager)
        return m_AdvertisimentManager->UpdateControls(m_RewardedAdsInGameSettingsItem, m_AdvertisimentResult,
                                                      m_ButtonBuy, m_TextButtonText, m_DescriptionControl,
                                                      m_TextAdsNotAvaiable);
    // Reached only without an advert manager: the button is disabled and says that there is no
    // advert.
    m_ButtonBuy->SetInteractable(false);
    m_TextButtonText->SetText(ShopFeedback::Text(ShopFeedback::NoAdvertTextID));
}

void AdvertShopItemControlBase::ShowRewardDescription(const engine::Held<engine::Sprite>& symbol) {
    const auto& advert = m_RewardedAdsInGameSettingsItem;
    const AdsRewardType type = advert ? advert->Data().AdsRewardType() : AdsRewardType::None;
    // Only time and currency rewards have an amount to show. Other types, and a placement without
    // settings, fall back to the product's title in upper case.
    const bool hasAmount = type == AdsRewardType::Time || type == AdsRewardType::Currency;
    m_RichTextDescription->SetGrowingText(hasAmount ? AdvertisimentManager::GetRewardText(advert)
                                                    : ShopFeedback::UpperText(Product()->TitleID()));
    if (m_ImageSymbol && symbol) m_ImageSymbol->SetSprite(symbol);
}

// Needs the advert manager to be set, as it is used here without a check.
void AdvertShopItemControlBase::RecordUse() const { m_AdvertisimentManager->SaveData(m_AdvertisimentResult.ID); }

engine::Runlet AdvertShopItemControlBase::ShowSymbol() {
    co_await engine::RealSeconds(0.05f);
    if (m_ImageSymbol) m_ImageSymbol->Sceneling()->SetActive(true);
}

void AdsRewardShopItemControl::Initialize_Internal() {
    UsePlacement(Product().Cast<AdsRewardShopSettingsItem>()->m_AdsInGameSettingsID);
}
void AdsRewardShopItemControl::SetTopDescription() {
    ShowRewardDescription(Product().Cast<AdsRewardShopSettingsItem>()->m_Symbol);
}

void TimeRewardShopItemControl::Initialize_Internal() {
    UsePlacement(Product().Cast<TimeRewardShopSettingsItem>()->m_AdsInGameSettingsID);
}

// The tutorial lock takes precedence over the placement's state. This runs each frame, so the end
// of a lock or a countdown shows without a refresh.
void TimeRewardShopItemControl::UpdateState() {
    if (IsLockedByTutorial())
        ShowLocked();
    else
        UpdateControls();
}

void TimeRewardShopItemControl::Refresh_Internal() {
    AdvertShopItemControlBase::Refresh_Internal();
    ShowRewardDescription(Product().Cast<TimeRewardShopSettingsItem>()->m_Symbol);
    UpdateState();
}

void TimeRewardShopItemControl::OnButtonBuyClick() {
    OnButtonBodyClick();
    // Recomputed at the click, so the choice below does not rest on an older state. In states
    // other than Ready and Reward, the click does no more than a click on the row's body.
    const AdItemState state = UpdateResult();
    if (state == AdItemState::Ready) {
        IAdvertisementProvider& provider = *m_AdvertisimentManager->AdvertisementProvider();
        // Subscribed before the advert is requested, so that a result raised during the request is
        // not missed. If the request is refused the listener is removed again, or it would answer
        // to a later advert.
        provider.Result().Add(this, &TimeRewardShopItemControl::AdvertisementProvider_Result);
        if (!provider.Reward()) provider.Result().Remove();
    } else if (state == AdItemState::Reward) {
        RecordUse();
        m_Setup.buy(this);
    }
}

void TimeRewardShopItemControl::AdvertisementProvider_Result(AdsShowResultType result) {
    // Start is not the end of the advert, so the listener stays for the result that follows.
    if (result == AdsShowResultType::Start) return;
    m_AdvertisimentManager->AdvertisementProvider()
        ->Result()
        .Remove(); // or the next advert of any kind would pay again
    // An advert that ends in any other way pays nothing and is not recorded as used.
    if (result != AdsShowResultType::Completed) return;
    m_Setup.buy(this);
    RecordUse();
}

void TimeRewardShopItemControl::OnPurchaseProcessCompleted(bool result) {
    // A failed purchase loads nothing, so it takes the same exit as a row without an effect.
    const auto blueprint = result ? m_CashEffect.Load() : engine::Held<engine::Blueprint>();
    if (!blueprint) return;
    // Removes the effect of an earlier purchase, so the row holds one at most.
    ReleaseEffect();
    // The blueprint must contain a MoneyGameplayEffect, because the component found is used at
    // once.
    m_InstantedGameplayEffect = blueprint->Instantiate()->FindComponent<MoneyGameplayEffect>();
    m_InstantedGameplayEffect->Initialize(
        [](const engine::Ref<GameplayEffect>& effect) { effect->Sceneling()->Destroy(); });
    m_InstantedGameplayEffect->Activate(blueprint->Root()->LocalPosition(), m_Setup.shopManager->CenterPoint(), true,
                                        true);
}

void TimeRewardShopItemControl::ReleaseEffect() {
    // The member is emptied before the effect is destroyed, so a repeated call finds nothing left
    // to do.
    if (const auto effect = std::exchange(m_InstantedGameplayEffect, {})) effect->Sceneling()->Destroy();
}

void AdsLuckyGameShopItemControl::Initialize_Internal() {
    UsePlacement(Product().Cast<AdsLuckyGameShopSettingsItem>()->m_AdsInGameSettingsID);
    m_RichTextDescription->SetGrowingText(
        LocalizationManager::Instance().GetTextWithReplacedNewLine(Product()->TitleID()));
}

void AdsLuckyGameShopItemControl::OnFrame(float) {
    // Unscaled time keeps the refreshes coming while the game's time is slowed or stopped. With an
    // interval of 1 and frames of 0.4 seconds, the sum reaches 1.2 on the third frame; the row
    // refreshes and counts from 0 again, dropping the extra 0.2.
    m_Time += engine::Time::UnscaledDelta();
    if (m_Time <= m_Interval) return;
    m_Time = 0;
    Refresh();
}

// An entry for this product with a count of 0 does not count as a ticket.
bool AdsLuckyGameShopItemControl::HasTicket() const {
    const auto& tickets = m_Setup.shopManager->OwnedItemsManager->LuckyGameSaveItemsManager.GetDataItems();
    return std::ranges::any_of(tickets,
                               [&](const auto& held) { return held->ID() == Product()->ID() && held->Count() > 0; });
}

void AdsLuckyGameShopItemControl::Refresh_Internal() {
    AdvertShopItemControlBase::Refresh_Internal();
    // Without a ticket the placement decides how the button looks. With one, the lines below
    // enable the button whatever the advert's state is, and they also undo what an earlier pass
    // may have hidden or shown.
    if (!HasTicket()) return UpdateControls();
    m_ButtonBuy->SetInteractable(true);
    m_TextButtonText->SetText(ShopFeedback::UpperText(ShopFeedback::SpinTextID));
    if (m_DescriptionControl) m_DescriptionControl->SetActive(true);
    if (m_TextAdsNotAvaiable) m_TextAdsNotAvaiable->SetActive(false);
}

void AdsLuckyGameShopItemControl::TakeFreeTicket() {
    const auto spin = Product().Cast<AdsLuckyGameShopSettingsItem>();
    m_Setup.gameplayDirector->GetManager<CollectServices>()->Collect(spin, true, false);
    LuckyGameSaveEntity& wheels = *m_Setup.gameplayDirector->Saves()->luckyGameSaveEntity;
    // The first free ticket for a wheel adds an entry with a count of 1; the next one raises that
    // entry to 2 rather than adding another.
    if (const auto wheel = wheels.FindLuckyWheelData(spin->ID()))
        ++wheel->m_SpinBoughtCount;
    else
        wheels.Add({.m_ID = spin->ID(), .m_SpinBoughtCount = 1});
    // Listeners are told and the data is saved only after the count has been changed.
    wheels.NotifyChanged();
    wheels.Save();
    RecordUse();
}

void AdsLuckyGameShopItemControl::OnButtonBuyClick() {
    // Recomputed: while a ticket is owned the refresh leaves the state as it was.
    if (UpdateResult() == AdItemState::Reward) TakeFreeTicket();
    // Asked after the free ticket is taken, so a single click can both collect it and open the
    // wheel. Without a ticket the click goes to the base's ordinary purchase.
    if (HasTicket())
        LuckyGamePurchaseManager::ShowLuckyWheel(m_Setup.gameplayDirector, Product().As<LuckyGameShopSettingsItem>());
    else
        AdvertShopItemControlBase::OnButtonBuyClick();
}

}
