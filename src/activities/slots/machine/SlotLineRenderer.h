#pragma once
#include "activities/slots/SlotKit.h"
#include "engine/math/Gradient.h"

namespace App::Slots {

class LineBehavior;

/// Draws a pay line as a row of pieces, which can flash and be revealed one by one. Later lines lie over earlier ones.
class SlotLineRenderer : public engine::Component {
    ENGINE_TYPE(SlotLineRenderer)
public:
    /// Along the line's `LineCreator`, else through its cells. It starts hidden.
    void Create(const LineBehavior& line);
    void LineFlashing(bool isOn);
    /// With false it only ends a reveal that is under way.
    void LineBurn(bool burn, float delay, Callback completion);
    void SetLineVisible(bool isVisible);

protected:
    /// Adds the pieces between two points; `along` is 0..1 over the whole line.
    virtual void AddStretch(Vector2, Vector2, engine::Color, float /*along*/) {}
    void AddSegment(Vector2 from, Vector2 to, float thickness, engine::Color tint, const SpriteAsset& sprite = {});

    float width = 6; ///< canvas units
    engine::Color color = engine::Color::White;
    bool useBehColor = true; ///< the line's own colour instead

private:
    List<Vector2> PathOf(const LineBehavior& line) const;
    Runlet Flash();
    Runlet Burn(float delay, Callback completion);

    Ref<engine::CanvasGroup> m_Group;
    RunletHandle m_Flash, m_Burn;
};

class SolidLineRenderer final : public SlotLineRenderer {
    ENGINE_TYPE(SolidLineRenderer)
    void AddStretch(Vector2 from, Vector2 to, engine::Color tint, float along) override;

    bool addLineRenderer = false; ///< a faint outline
};

class DotLineRenderer final : public SlotLineRenderer {
    ENGINE_TYPE(DotLineRenderer)
    void AddStretch(Vector2 from, Vector2 to, engine::Color tint, float along) override;
    void CreateDotLine(Vector2 from, Vector2 to, engine::Color tint, bool hasStartDot);

    SpriteAsset dotSprite;
    float dotDistance = 16; ///< canvas units
};

class GradientLineRenderer final : public SlotLineRenderer {
    ENGINE_TYPE(GradientLineRenderer)
    void AddStretch(Vector2 from, Vector2 to, engine::Color tint, float along) override;

    SpriteAsset lineTexture, dotTexture; ///< may be missing
    engine::Gradient gradient;           ///< from the first point to the last; multiplies the line's colour
};

}
