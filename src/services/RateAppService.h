#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Asks the player for a rating, rarely.
class RateAppService final : public engine::Component {
    ENGINE_TYPE(RateAppService)
public:
    /// False when there is no reason to ask now.
    bool TryReview(bool isShowNested);
    /// The page of the shop; `isRequiredCallController` also counts as a yes to the question.
    void ShowReviewWindow(bool isRequiredCallController);
};

}
