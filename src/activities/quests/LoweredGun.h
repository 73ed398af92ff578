#pragma once
#include "engine/core/Ref.h"

namespace engine {
class Component;
}

namespace App {

class PlayerAgent;

/// The game stands still during a dialogue, so the hero puts his weapon away before it opens, and takes it again
/// afterwards: `then` follows at once for whoever has none in his hands, and a moment later for the others, unless the
/// caller is gone by then.
void LowerGunFirst(const engine::Ref<PlayerAgent>& hero, const engine::Ref<engine::Component>& caller,
                   std::function<void()> then);

}
