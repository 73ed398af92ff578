#pragma once
#include "engine/math/Vector.h"

namespace App::TextColors {

/// Of refusals, and of prices that the player cannot pay.
constexpr engine::Color Refusal{1, 0, 0, 1};

}
