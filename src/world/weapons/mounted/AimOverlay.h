#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"
#include "engine/math/Vector.h"

namespace engine {
class Canvas;
class RawImage;
class Text;
class Texture;
}

namespace App {

/// Immediate-mode drawing over the game view, below the HUD: what is drawn between `Begin` and `End` stays until the
/// next `End`. Positions are pixels from the lower left. The canvas is made when something is first drawn.
class AimOverlay {
public:
    ~AimOverlay();
    void Begin();
    /// At its own size; nothing without a texture.
    void DrawTexture(const engine::Held<engine::Texture>& texture, engine::Vector2 center);
    /// One label a frame.
    void DrawLabel(std::string text, engine::Vector2 upperLeft);
    void End();
    void Clear();

private:
    const engine::Ref<engine::Canvas>& Canvas();

    engine::Ref<engine::Canvas> m_Canvas;
    engine::List<engine::Ref<engine::RawImage>> m_Images;
    engine::Ref<engine::Text> m_Label;
    int m_UsedImages = 0;
    bool m_IsLabelUsed = false;
};

}
