#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Shows our other games, over the pause screen.
class GamePromoControl final : public engine::Component {
    ENGINE_TYPE(GamePromoControl)
public:
    bool TryShow();
    /// False when it was not open.
    bool TryClose();
};

}
