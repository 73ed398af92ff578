#pragma once
#include "engine/core/Event.h"
#include "engine/core/Payload.h"
#include "foundation/services/ads/AdsShowResultType.h"

namespace App {

/// What the dialog that ends an activity with a reward is opened with.
class ResultWithRewardAdsViewContext final : public engine::Object {
public:
    engine::Listener<const ResultWithRewardAdsViewContext&> OnClose;
    engine::Listener<AdsShowResultType, const ResultWithRewardAdsViewContext&> OnAdCompleted;
    bool IsAllowedAd = true, IsRewardWithoutAd = true, IsRewardLabelVisible = true;
    std::string TitleText, RewardLabelText, RewardText, CloseButtonText, AdInGameID;
    bool IsTimeDisplayed = false;
    engine::Payload Data; ///< handed back on close

    /// Clears everything that the opener set in it.
    void ClearHandle() {
        OnClose = {};
        OnAdCompleted = {};
        Data = {};
    }
};

}
