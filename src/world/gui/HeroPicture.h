#pragma once
#include "engine/math/Shapes.h"

namespace App {

/// Where the hero stands in the picture, in pixels from the lower left. What floats over the world keeps clear of him.
/// Empty while he sits in a vehicle or is out of view.
engine::Rect HeroPicture();

}
