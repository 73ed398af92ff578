#pragma once
#include "engine/render/Renderer.h"
#include "engine/scene/Sceneling.h"

namespace support {

/// Comes into view little by little, as who steps out of a house does.
inline bool IsFaint(const engine::Sceneling& object) {
    const auto drawn = object.FindInChildren<engine::Renderer>();
    return drawn && drawn->SharedMaterial() && drawn->SharedMaterial()->MainColor().a < 0.2f;
}

}
