#pragma once
#include "engine/core/List.h"

namespace App {

class PlayerAgent;

/// What there is to say about the hero as he is now: how he looks, what he holds, what he drives. Texts, perhaps none.
engine::List<int> TextsAbout(const PlayerAgent& hero);
/// What somebody cries who runs from him.
engine::List<int> CriesAbout(const PlayerAgent& hero);

}
