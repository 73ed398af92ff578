#pragma once
#include "engine/core/Event.h"
#include "engine/core/Payload.h"

namespace App {

/// What the dialog that ends an activity with a reward is opened with.
class ResultWithRewardAdsViewContext final : public engine::Object {
public:
    engine::Listener<const ResultWithRewardAdsViewContext&> OnClose;
    bool IsAllowedAd = true, IsRewardWithoutAd = true, IsRewardLabelVisible = true;
    std::string TitleText, RewardLabelText, RewardText, CloseButtonText, AdInGameID;
    engine::Payload Data; ///< handed back on close
};

}
