#pragma once
#include "foundation/services/ads/AdsShowResultType.h"
#include "foundation/services/ads/RewardedAdOffer.h"

namespace App {

class IButtonAction;

/// A button that offers something; an input action may press it too.
class OfferControlBase : public engine::Component {
    ENGINE_TYPE(OfferControlBase)
public:
    virtual void OnClick() = 0;

protected:
    engine::Ref<engine::Button> button;

private:
    void OnFirstFrame() override;
    void OnObjectEnabled() final;
    void OnLateFrame(float) final;

    std::string InputAxis; ///< the name of a button action; may be empty

    engine::Ref<IButtonAction> m_Action;
    int64_t m_ShownInFrame = 0; ///< the press that shows an offer does not accept it
};

/// Offers a rewarded advert; it is shown only while its placement has one.
class RewardedAdsOfferControl final : public OfferControlBase {
    ENGINE_TYPE(RewardedAdsOfferControl)
public:
    /// Before every showing. The callback is called once.
    void Initialize(std::function<void(AdsShowResultType)> onAdsComplteted, const std::string& adInGameID);
    void OnShowView();
    void OnHideView() { m_IsShowing = m_IsInitialize = false; }
    bool IsAdsAvailable() const;
    void OnClick() override;

private:
    void OnFrame(float) override;
    void CheckRewardedAdControl();
    void OnAddCompleted(AdsShowResultType result);

    engine::Ref<engine::Text> textRewardedButtonText;
    std::function<void(AdsShowResultType)> m_OnAdsComplteted;
    RewardedAdOffer m_Offer;
    bool m_IsInitialize = false, m_IsShowing = false;
};

/// Leaves the loot room, to where the player came from.
class LootsRoomOfferControl final : public OfferControlBase {
    ENGINE_TYPE(LootsRoomOfferControl)
public:
    void OnClick() override;
};

}
