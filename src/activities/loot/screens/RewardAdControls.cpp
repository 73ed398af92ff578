/*
 * Drives two advert widgets of the reward screens. The tile shows the part that matches its state
 * and passes clicks on together with itself, so its owner decides what a click does; while ready,
 * it keeps refreshing its advert button until that can be pressed. The button is handed its
 * manager, result and settings first, then updates from them on its first frame and on show.
 */
#include "activities/loot/screens/RewardAdControls.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"

ENGINE_DESCRIBE(App::RewardItemControl) {
    ENGINE_FIELD(lockObject);
    ENGINE_FIELD(unavailableObject);
    ENGINE_FIELD(buttonWatchAd);
    ENGINE_FIELD(textCollected);
    ENGINE_FIELD(textWatchAd);
    ENGINE_FIELD(m_AdInGameID);
}
ENGINE_DESCRIBE(App::ReuseRewardAdsButton) {
    ENGINE_FIELD(m_ReduceTitleText);
    ENGINE_FIELD(m_ReduceValueText);
    ENGINE_FIELD(m_Button);
    ENGINE_FIELD(m_ImageAdWatch);
}

namespace App {

void RewardItemControl::OnFirstFrame() {
    buttonWatchAd->Clicked().Add(this, [this] {
        if (Clicked) Clicked(this);
    });
}

// A tile turns ready while the previous advert is still open, when the next one cannot be shown yet.
void RewardItemControl::OnFrame(float) {
    if (currentState == RewardState::Ready && !buttonWatchAd->IsInteractable()) RefreshOffer();
}

// Each part is compared with its own state, so at most one of the four shows: Locked turns on
// lockObject and turns off the other three. The refresh comes last, once the button is active.
void RewardItemControl::SetState(RewardState state) {
    currentState = state;
    unavailableObject->SetActive(state == RewardState::Unavailable);
    lockObject->SetActive(state == RewardState::Locked);
    buttonWatchAd->Sceneling()->SetActive(state == RewardState::Ready);
    textCollected->Sceneling()->SetActive(state == RewardState::Finished);
    if (state == RewardState::Ready) RefreshOffer();
}

void RewardItemControl::RefreshOffer() {
    // Binds on first use, so a tile that never becomes ready binds nothing; later calls from
    // OnFrame reuse the offer.
    if (!m_Offer) m_Offer.Bind(m_AdInGameID);
    m_Offer.UpdateControls(buttonWatchAd, textWatchAd, nullptr, nullptr, nullptr, PropertiesSetType::None, Sceneling(),
                           false);
}

void ReuseRewardAdsButton::Initialize(const engine::Ref<AdvertisimentManager>& manager, AdvertisimentResult& result,
                                      const AdvertisimentManager::Item& settingsItem) {
    m_AdvertisimentManager = manager;
    m_AdvertisimentResult = &result;
    m_RewardedAdsInGameSettingsItem = settingsItem;
}

void ReuseRewardAdsButton::UpdateState() {
    // Initialize sets manager and result together, so this test also covers the result pointer
    // used below.
    if (!m_AdvertisimentManager) return;
    m_AdvertisimentManager->UpdateControls(m_RewardedAdsInGameSettingsItem, *m_AdvertisimentResult, m_Button,
                                           m_ReduceTitleText, {}, {}, m_ImageAdWatch, PropertiesSetType::None,
                                           Sceneling(), false);
    const AdItemState state = m_AdvertisimentResult->AdItemState;
    if (state == AdItemState::Disabled || state == AdItemState::NotAvaiableAd ||
        state == AdItemState::DisabledByAppType)
        Sceneling()->SetActive(false);
    else
        m_ReduceValueText->SetText(AdvertisimentManager::GetRewardText(m_RewardedAdsInGameSettingsItem));
}

}
