#pragma once
#include "activities/slots/SlotKit.h"

namespace App::Slots {

/// Draws a pay line as a row of pieces, which can flash and be revealed one by one.
class SlotLineRenderer : public engine::Component {
    ENGINE_TYPE(SlotLineRenderer)
public:
    /// `path` is in the renderer's own space. The line starts hidden.
    void Create(const List<Vector2>& path, engine::Color lineColor);
    void LineFlashing(bool isOn);
    void LineBurn(float delay);
    void SetLineVisible(bool isVisible);

protected:
    /// Adds the pieces between two points; `along` is 0..1 over the whole line.
    virtual void AddStretch(Vector2, Vector2, engine::Color, float /*along*/) {}
    void AddSegment(Vector2 from, Vector2 to, float thickness, engine::Color tint);

    float width = 6; ///< canvas units
    engine::Color color = engine::Color::White;
    bool useBehColor = true; ///< the line's own colour instead

private:
    Runlet Flash();
    Runlet Burn(float delay);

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

    SpriteAsset dotSprite;
    float dotDistance = 16; ///< canvas units
};

class GradientLineRenderer final : public SlotLineRenderer {
    ENGINE_TYPE(GradientLineRenderer)
    void AddStretch(Vector2 from, Vector2 to, engine::Color tint, float along) override;

    SpriteAsset dotTexture;
    engine::Color m_EndColor = engine::Color::White;
};

}
