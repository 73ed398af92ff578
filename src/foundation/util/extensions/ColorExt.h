#pragma once
#include "engine/math/Vector.h"

namespace App {

inline namespace ColorExt {

/// "FF8000", without its opacity: for coloured texts.
std::string GetHexaStringColor(engine::Color color);

}
}
