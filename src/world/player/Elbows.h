#pragma once
#include "engine/math/Vector.h"

namespace App {

class PlayerAgent;

/// People who stand in the hero's way step aside once he walks against them.
class Elbows {
public:
    /// In each physics step on his feet, with the direction in which the player sends him.
    void Update(const PlayerAgent& hero, engine::Vector3 way, float step);

private:
    engine::Vector3 m_Last; ///< where he stood
    float m_Held = 0;       ///< seconds for which he has got nowhere
};

}
