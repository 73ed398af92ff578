#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"

namespace engine {
class Sceneling;
}

namespace App {

/// Shared HUD items lie behind every screen. This lifts those that a menu needs over its veil.
class LiftedHudItems {
public:
    /// `item` may be missing.
    void Lift(const engine::Ref<engine::Sceneling>& item, const engine::Ref<engine::Sceneling>& screen);
    /// The short texts with which the game answers the player.
    void LiftMessages(const engine::Ref<engine::Sceneling>& screen);
    /// Before the screen is deactivated.
    void PutBack();

private:
    struct Lifted {
        engine::Ref<engine::Sceneling> item, home;
        int siblingIndex = 0;
    };
    engine::List<Lifted> m_Items;
};

}
