#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Asks the player for a rating, rarely.
class RateAppService final : public engine::Component {
    ENGINE_TYPE(RateAppService)
public:
    /// False when there is no reason to ask now.
    bool TryReview(bool isShowNested);
};

}
