#pragma once
#include "engine/render/Texture.h"

namespace engine {

/// A pool of temporary render targets; one that is no longer held is reused for the next matching request.
class TargetPool {
public:
    static Held<Texture> Take(const TextureInfo& info);
    /// Frees targets that have been unused for a while.
    static void EndFrame();
};

}
