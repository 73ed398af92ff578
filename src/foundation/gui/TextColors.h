#pragma once
#include "engine/math/Vector.h"

namespace App::TextColors {

/// Of refusals, and of prices that the player cannot pay. Pure red is too dark to be read on most plates.
constexpr engine::Color Refusal{1, 0.42f, 0.36f, 1};

}
