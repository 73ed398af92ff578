#pragma once
#include "engine/scene/Layers.h"

namespace App {

/// For layer numbers that are known only at run time. Only their low five bits count.
struct LayerMaskExt {
    static bool Contains(engine::LayerMask mask, int layer) { return mask.Has(layer); }

    /// Skips -1, the number of a layer that does not exist.
    static engine::LayerMask GetMask(std::span<const int> layers) {
        engine::LayerMask mask;
        for (const int layer : layers)
            if (layer != -1) mask.bits |= 1u << (layer & 31);
        return mask;
    }
};

}
