#pragma once
#include "engine/core/Ref.h"

namespace Zt::DetailsRenderingSystem {

class DetailsInstancedRenderer;

/// Where the drawing shader reads the instances.
enum class DetailsRenderingSupport : int32_t { Unsupported, Textures, StructuredBuffers };

/// Calls all details renderers twice a frame: before the late update, and after it.
class RenderingSystem {
public:
    static void Init();
    static void DisposeSystem();
    /// One that is added twice is called twice.
    static void AddRenderer(const engine::Ref<DetailsInstancedRenderer>& renderer);
    static void RemoveRenderer(const engine::Ref<DetailsInstancedRenderer>& renderer);
};

struct Utility {
    static DetailsRenderingSupport CheckSupport();

    /// Answers for the device, to try the ways of lesser ones.
    static inline std::optional<DetailsRenderingSupport> SupportOverride;
};

}
