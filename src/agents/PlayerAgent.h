#pragma once
#include "app/gameplay/GameplayObject.h"
#include "player/Boosters.h"

namespace App {

/// The hero.
class PlayerAgent final : public GameplayObject {
    ENGINE_TYPE(PlayerAgent)
public:
    engine::Ref<BoosterAttributesManager> BoosterAttributes() const { return FindComponent<BoosterAttributesManager>(); }
};

}
