#pragma once
#include "gui/GUIBehaviour.h"

namespace App {

/// Marks around the middle of the screen that point to those who hurt the hero.
class HUDHitIndicator final : public GUIBehaviour {
    ENGINE_TYPE(HUDHitIndicator)
public:
    void Show(const engine::Ref<engine::Sceneling>& attacker);
};

}
