#pragma once
#include "engine/render/FrameBlock.h"
#include "engine/render/View.h"

namespace engine {

class Light;

/// Turns lights and surroundings into what shaders read.
class Lighting {
public:
    /// The strongest sun that is on; nothing at night.
    static const Light* Sun();
    /// What all views of a frame share.
    static void Fill(FrameBlock& block);
    /// The lamps nearest to a view.
    static void GatherLamps(const View& view);
    /// Writes the numbers of those that reach a box, a byte each, 255 for none. False when none does.
    static bool LampsNear(const Bounds& box, uint32_t& first, uint32_t& second);
};

}
