#pragma once
#include "engine/render/Device.h"

namespace engine {

/// How memory reaches buffers in the order of the draw calls. A software rasteriser's driver works on a thread of its
/// own
/// (`DriverThread`), which most ways to write much at once would wait for. Internal to the renderer.
struct Uploads {
    /// Into an existing buffer; the bytes are free afterwards.
    static void Write(uint32_t buffer, size_t offset, std::span<const std::byte> bytes);
    /// Has `fill` write pixels, and the texture command `write` read them from the address that it is given.
    static void WritePixels(size_t size, const std::function<void(std::span<std::byte>)>& fill,
                            const std::function<void(const void*)>& write);
    /// The driver has done all that was issued.
    static void NoteDone();
    /// Of the context that ends.
    static void Forget();
};

}
