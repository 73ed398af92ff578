#pragma once
#include "activities/loot/RewardManager.h"
#include "engine/ui/Text.h"
#include "foundation/services/ads/RewardedAdOffer.h"

namespace App {

/// A tile of the reward selection: unavailable, locked, ready to be watched for, or collected.
class RewardItemControl final : public engine::Component {
    ENGINE_TYPE(RewardItemControl)
public:
    std::function<void(engine::Ref<RewardItemControl>)> Clicked;

    RewardState CurrentState() const { return currentState; }
    void SetState(RewardState state);
    /// What it turned out to be; shown once it is collected.
    void SetWon(const std::string& name) { textCollected->SetText(name); }
    const engine::Ref<engine::Button>& ButtonWatchAd() const { return buttonWatchAd; }

private:
    void OnFirstFrame() override;
    void OnFrame(float) override;
    void RefreshOffer();

    engine::Ref<engine::Sceneling> lockObject, unavailableObject;
    engine::Ref<engine::Button> buttonWatchAd;
    engine::Ref<engine::Text> textCollected, textWatchAd;
    std::string m_AdInGameID;

    RewardState currentState = RewardState::Unavailable;
    RewardedAdOffer m_Offer;
};

/// Shortens a wait for an advert, and says by how much. The owning screen handles the click.
class ReuseRewardAdsButton final : public engine::Component {
    ENGINE_TYPE(ReuseRewardAdsButton)
public:
    /// Before the first frame. The result stays the caller's and has to outlive the button.
    void Initialize(const engine::Ref<AdvertisimentManager>& manager, AdvertisimentResult& result,
                    const AdvertisimentManager::Item& settingsItem);
    void OnShow() { UpdateState(); }
    void UpdateState();
    const engine::Ref<engine::Button>& Button() const { return m_Button; }

private:
    void OnFirstFrame() override { UpdateState(); }

    engine::Ref<engine::Text> m_ReduceTitleText, m_ReduceValueText;
    engine::Ref<engine::Button> m_Button;
    engine::Ref<engine::Image> m_ImageAdWatch;

    engine::Ref<AdvertisimentManager> m_AdvertisimentManager;
    AdvertisimentResult* m_AdvertisimentResult = nullptr;
    AdvertisimentManager::Item m_RewardedAdsInGameSettingsItem;
};

}
