#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace App {

class CachedItem;
class DancingManager;
class GuiParticles;

enum class DancingSymbol : int32_t { Spades, Hearts, Diamonds, Clubs, None };

/// Carries one symbol along its lane, and knows when it can be hit and when it is missed.
class SymbolMover final : public engine::Component {
    ENGINE_TYPE(SymbolMover)
public:
    void Init();
    /// Only the first judgement counts.
    void Success();
    void Failure();
    /// Gives it back to the cache, unjudged if need be.
    void Cleanup();

    DancingSymbol symbol = DancingSymbol::Spades;
    DancingSymbol currentSymbolState = DancingSymbol::None; ///< its suit while it can be hit
    float t = 0;                                            ///< seconds on screen

private:
    void OnFrame(float deltaTime) override;
    bool End();

    engine::Ref<engine::Image> symbolImage;
    engine::Ref<GuiParticles> successParticles;
    engine::Vector3 targetScale = engine::Vector3::One; ///< at the end of the lane
    engine::Ref<DancingManager> dancingManager;
    engine::Ref<CachedItem> thisCachedItem;
    bool ended = true;
};

}
