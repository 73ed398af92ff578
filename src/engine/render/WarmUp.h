#pragma once
#include "engine/core/Event.h"
#include "engine/render/Material.h"
#include "engine/render/Quality.h"

namespace engine {

class Scene;

/// Compiles shaders before what wears them is drawn.
class WarmUp {
public:
    enum class Seen : uint8_t { Everywhere, InShadow, NearInShadow }; ///< "in shadow" is where shadows may fall
    /// These materials' variants: at once, or by and by if `Resume` has asked for them.
    static void Add(std::span<const Held<engine::Material>> materials, bool withBones = false,
                    Seen seen = Seen::Everywhere);
    /// Raised before a new scene is drawn. Its own materials are added then; whoever draws with others adds them.
    static Event<Ref<Scene>>& Asked();
    /// For listeners: all are asked once more, in a quality that the scene will have soon.
    static void AskAgain(const Quality& later);

    /// No camera draws from now on. For a new scene that is still being set up behind a loading screen.
    static void Suspend();
    /// Ends that once the scene's shaders are compiled. Each call does a slice and returns how far it is, 0..1.
    static float Resume();
    static bool IsSuspended();
    static bool IsCompiling();
    /// Compiles for a new scene that nobody has suspended.
    static void BeforeDrawing();
};

}
