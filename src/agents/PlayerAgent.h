#pragma once
#include "app/gameplay/GameplayObject.h"

namespace App {

/// The hero.
class PlayerAgent final : public GameplayObject { ENGINE_TYPE(PlayerAgent) };

}
