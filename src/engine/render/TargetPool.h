#pragma once
#include "engine/render/Texture.h"

namespace engine {

/// Textures for a short time: one that nobody holds any more is given to the next who wants its like.
class TargetPool {
public:
    static Held<Texture> Take(const TextureInfo& info);
    /// Frees those that nobody wanted for a while.
    static void EndFrame();
    static void Clear();
    static int Count();
};

}
