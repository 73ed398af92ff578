#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Who fights in the ring.
class BaseFighter : public engine::Component {
    ENGINE_TYPE(BaseFighter)
public:
    bool SecondaryFighter = false; ///< walks in beside another one
    bool LeftSide = false;
};

class PlayerFighter final : public BaseFighter {
    ENGINE_TYPE(PlayerFighter)
};

/// Runs the fights of the prison club.
class PrisonFightManager final : public engine::Component {
    ENGINE_TYPE(PrisonFightManager)
public:
    /// The next opponent from that side of the ring; empty when none is left.
    engine::Ref<BaseFighter> FindNextTarget(bool /*leftSide*/) const { return {}; }

    bool IsFighting = false;
};

}
