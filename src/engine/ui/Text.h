#pragma once
#include "engine/ui/Font.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutPart.h"
#include "engine/ui/TextLayout.h"

namespace engine {

/// A UI label: UTF-8, with line breaks and colour tags ("<color=red>", "<color=#FF8000>").
class Text : public Graphic, public ILayoutPart {
    ENGINE_TYPE(Text)
public:
    const std::string& GetText() const { return m_Text; }
    void SetText(std::string text);
    float FontSize() const { return m_FontSize; }
    void SetFontSize(float size) { Set(m_FontSize, size); }
    /// Null is the default font.
    const Held<engine::Font>& GetFont() const { return m_Font; }
    void SetFont(const Held<engine::Font>& font) { Set(m_Font, font); }
    TextAnchor Alignment() const { return m_Alignment; }
    void SetAlignment(TextAnchor alignment) { m_Alignment = alignment; }
    /// Lines break at the rectangle's width; otherwise they run over its edge.
    void SetWrapped(bool isWrapped) { Set(m_IsWrapped, isWrapped); }
    /// Shrinks down to this size when the rectangle is too small; 0 never does.
    void SetSmallestSize(float size) { Set(m_SmallestSize, size); }
    void SetLineSpacing(float factor) { Set(m_LineSpacing, factor); }
    /// Without, tags are drawn like any text: for what players type.
    void SetTags(bool hasTags) { Set(m_HasTags, hasTags); }

    /// Darkens what lies behind the letters, for texts over the world; 0 for none, 1 for black.
    void SetShadow(float strength) { m_Shadow = strength; }

    /// Without wrapping; what the letters cover.
    Vector2 PreferredSize() const;
    /// For the rectangle as it is now.
    const TextLayout& Layout() const;
    /// The left end of a line's baseline, from the pivot.
    Vector2 LineStart(const TextLayout::Line& line) const;

    void Draw(CanvasPainter& painter) const override;
    LayoutSize Measure(int axis) const override;

private:
    template <class T>
    void Set(T& field, const T& value) {
        if (field == value) return;
        field = value;
        m_Width = m_Preferred.x = m_Full.x = -1;
    }
    TextLayout::Style Style(float wrapWidth) const;
    void DrawLetters(CanvasPainter& painter, Vector2 offset, std::span<const uint32_t> tints) const;

    std::string m_Text;
    Held<engine::Font> m_Font;
    float m_FontSize = 28;    ///< canvas units
    float m_SmallestSize = 0; ///< canvas units
    float m_LineSpacing = 1;
    TextAnchor m_Alignment = TextAnchor::MiddleLeft;
    float m_Shadow = 0; ///< 0..1
    bool m_IsWrapped = true;
    bool m_HasTags = true;

    mutable TextLayout m_Layout;
    mutable float m_Width = -1, m_Height = -1; ///< of the rectangle it was made for; -1 when it must be made again
    mutable float m_DrawnSize = 0;
    mutable Vector2 m_Preferred{-1, -1}; ///< -1 when it must be measured again
    mutable Vector2 m_Full{-1, -1};      ///< a width, and the height at full size for it
};

}
