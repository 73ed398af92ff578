#pragma once
#include "engine/core/Ref.h"

namespace engine {
class Sceneling;
}

namespace App {

/// The HUD's short messages lie behind every screen. This lifts them over a menu that answers the player with them.
class LiftedMessages {
public:
    /// To the screen, or to a place of its own on it.
    void Lift(const engine::Ref<engine::Sceneling>& place);
    /// Before the screen is deactivated.
    void PutBack();

private:
    engine::Ref<engine::Sceneling> m_Messages, m_Home;
    int m_SiblingIndex = 0; ///< at home
};

}
