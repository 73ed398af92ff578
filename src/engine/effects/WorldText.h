#pragma once
#include "engine/render/Renderer.h"
#include "engine/ui/Font.h"
#include "engine/ui/TextLayout.h"

namespace engine {

/// World-space text, running along the object's x axis when viewed along its forward axis.
class WorldText final : public Renderer {
    ENGINE_TYPE(WorldText)
public:
    WorldText() { SetCastsShadows(false); }
    const std::string& Text() const { return m_Text; }
    /// With colour tags, as on canvases.
    void SetText(std::string text);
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
    Held<engine::Font> m_Font; ///< null is the default one
    float m_Size = 0.3f;       ///< approximate line height, metres
    TextAnchor m_Anchor = TextAnchor::MiddleCenter;
    mutable TextLayout m_Layout;
    mutable bool m_IsLaidOut = false;
};

}
