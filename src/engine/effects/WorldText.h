#pragma once
#include "engine/render/Renderer.h"
#include "engine/ui/Font.h"
#include "engine/ui/TextLayout.h"

namespace engine {

/// Letters that stand in the world, read along the object's x when it is looked at along its forward direction.
class WorldText final : public Renderer {
    ENGINE_TYPE(WorldText)
public:
    WorldText() { SetCastsShadows(false); }
    const std::string& Text() const { return m_Text; }
    /// With colour tags, as on canvases.
    void SetText(std::string text);
    void SetFont(const Held<engine::Font>& font);
    void SetSize(float metres);
    void SetAnchor(TextAnchor anchor) {
        m_Anchor = anchor;
        BoundsChanged();
    }

    Color m_Color = Color::White;
    bool m_FacesCamera = false;

    Bounds LocalBounds() const override;
    void Collect(DrawList& list, const View& view) override;

private:
    const TextLayout& Layout() const;
    Vector2 Start() const; ///< upper left corner

    std::string m_Text;
    Held<engine::Font> m_Font; ///< nothing is the default one
    float m_Size = 0.3f;       ///< metres from line to line, about
    TextAnchor m_Anchor = TextAnchor::MiddleCenter;
    mutable TextLayout m_Layout;
    mutable bool m_IsLaidOut = false;
};

}
