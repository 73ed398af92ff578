#pragma once
#include "engine/render/FrameBlock.h"
#include "engine/render/View.h"

namespace engine {

class Light;

/// Converts lights and the environment into shader uniforms.
class Lighting {
public:
    /// The strongest enabled directional light, or null.
    static const Light* Sun();
    /// What all views of a frame share.
    static void Fill(FrameBlock& block);
    /// The lamps nearest to a view.
    static void GatherLamps(const View& view);
    /// Writes the indices of the lamps that reach a box, a byte each, 255 for none. False when none does.
    static bool LampsNear(const Bounds& box, uint32_t& first, uint32_t& second);
};

}
