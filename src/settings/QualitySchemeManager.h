#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

/// What the saved graphics quality allows the city to hold.
class QualitySchemeManager final : public GameplayManager {
    ENGINE_TYPE(QualitySchemeManager)
public:
    int GetOrder() const override { return InitOrder::QualityConfig; }
};

}
