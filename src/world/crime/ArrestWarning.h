#pragma once
#include "engine/scene/Sceneling.h"

namespace App {

class PlayerAgent;

/// How an officer takes a wanted hero away. He says so first, and a bar fills before the player's eyes: until it is
/// full the hero may still drive off, run or fight back.
class ArrestWarning {
public:
    /// The officer has reached him. False when he lets him go for now: without a star, or as long as his work keeps
    /// him where he is.
    bool Begin(const engine::Ref<engine::Sceneling>& officer, const PlayerAgent& hero);
    /// Once a frame; true when the bar is full.
    bool Advance(const PlayerAgent& hero, float deltaTime);
    /// He tries to drive off, so other cars must be in his way.
    static bool IsOnThePedals(const PlayerAgent& hero);

private:
    float m_Passed = 0; ///< seconds
};

}
