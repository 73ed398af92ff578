#pragma once

namespace engine {

/// Gradient, sun and clouds behind everything, from the Environment.
class Sky {
public:
    static void Draw(const struct FrameBlock& frame);
};

}
