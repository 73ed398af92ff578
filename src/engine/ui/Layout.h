#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/LayoutPart.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/TextLayout.h"

namespace engine {

/// Says how large its object wants to be in a layout, over what its other components say.
class LayoutElement final : public Builtin, public ILayoutPart {
    ENGINE_TYPE(LayoutElement)
public:
    void SetMin(Vector2 size) { m_Min = size; }
    void SetPreferred(Vector2 size) { m_Preferred = size; }
    void SetFlexible(Vector2 share) { m_Flexible = share; }
    Vector2 Min() const { return m_Min; }
    Vector2 Preferred() const { return m_Preferred; }
    Vector2 Flexible() const { return m_Flexible; }
    /// Groups leave it where it is.
    bool IsIgnored() const { return m_IsIgnored; }
    void SetIgnored(bool isIgnored) { m_IsIgnored = isIgnored; }
    LayoutSize Measure(int axis) const override;

private:
    Vector2 m_Min{-1, -1}, m_Preferred{-1, -1}, m_Flexible{-1, -1}; ///< canvas units; -1 when unspecified
    bool m_IsIgnored = false;
};

/// Arranges the children of its object. Whatever is deactivated takes no room.
class LayoutGroup : public Builtin, public ILayoutPart, public ILayoutController {
    ENGINE_TYPE(LayoutGroup)
public:
    bool RunsOnDisplay() const override { return true; }
    /// Left, bottom, right, top.
    Vector4 Padding() const { return m_Padding; }
    void SetPadding(Vector4 padding) { m_Padding = padding; }
    void SetPadding(float all) { m_Padding = {all, all, all, all}; }
    void SetAlignment(TextAnchor alignment) { m_Alignment = alignment; }

protected:
    float PaddingOf(int axis) const { return axis ? m_Padding.y + m_Padding.w : m_Padding.x + m_Padding.z; }
    float PaddingBefore(int axis) const { return axis ? m_Padding.w : m_Padding.x; } ///< from the left or the top
    float AlignmentOf(int axis) const { return float(axis ? int(m_Alignment) / 3 : int(m_Alignment) % 3) / 2; }

private:
    Vector4 m_Padding; ///< left, bottom, right, top
    TextAnchor m_Alignment = TextAnchor::UpperLeft;
};

/// Children in a row or column, each at its preferred size; those without one keep their size.
class LineLayoutGroup : public LayoutGroup {
    ENGINE_TYPE(LineLayoutGroup)
public:
    float Spacing() const { return m_Spacing; }
    void SetSpacing(float spacing) { m_Spacing = spacing; }
    /// The room that is left goes to all children alike.
    void SetExpands(bool width, bool height) {
        m_ExpandsWidth = width;
        m_ExpandsHeight = height;
    }
    /// Otherwise children keep their sizes and are only placed.
    void SetControls(bool width, bool height) {
        m_ControlsWidth = width;
        m_ControlsHeight = height;
    }
    LayoutSize Measure(int axis) const override;
    void Arrange(int axis) override;

protected:
    virtual int MainAxis() const = 0;

private:
    bool Expands(int axis) const { return axis ? m_ExpandsHeight : m_ExpandsWidth; }
    bool Controls(int axis) const { return axis ? m_ControlsHeight : m_ControlsWidth; }

    float m_Spacing = 0;
    bool m_ExpandsWidth = false, m_ExpandsHeight = false;
    bool m_ControlsWidth = true, m_ControlsHeight = true;
};

class HorizontalLayoutGroup final : public LineLayoutGroup {
    ENGINE_TYPE(HorizontalLayoutGroup)
protected:
    int MainAxis() const override { return 0; }
};

class VerticalLayoutGroup final : public LineLayoutGroup {
    ENGINE_TYPE(VerticalLayoutGroup)
protected:
    int MainAxis() const override { return 1; }
};

/// Children in cells of one size, row by row.
class GridLayoutGroup final : public LayoutGroup {
    ENGINE_TYPE(GridLayoutGroup)
public:
    Vector2 CellSize() const { return m_CellSize; }
    void SetCellSize(Vector2 size) { m_CellSize = size; }
    void SetSpacing(Vector2 spacing) { m_Spacing = spacing; }
    /// 0 puts as many in a row as fit.
    void SetColumns(int columns) { m_Columns = columns; }
    LayoutSize Measure(int axis) const override;
    void Arrange(int axis) override;

private:
    int ColumnsFor(float width) const;

    Vector2 m_CellSize{100, 100}, m_Spacing;
    int m_Columns = 0;
};

/// Gives its rectangle the size that its content wants.
class SizeFitter final : public Builtin {
    ENGINE_TYPE(SizeFitter)
public:
    enum class Fit : uint8_t { None, Min, Preferred };
    bool RunsOnDisplay() const override { return true; }
    void SetFit(Fit width, Fit height) {
        m_Width = width;
        m_Height = height;
    }
    void Apply(int axis);

private:
    Fit m_Width = Fit::None, m_Height = Fit::Preferred;
};

/// What an object's components want, the layout element first.
LayoutSize MeasureObject(const Sceneling& object, int axis);
/// Arranges everything below, widths before heights, and tells who must know. `isForced` also brings back elements that
/// code moved away from where their group put them.
void ArrangeBelow(const Sceneling& object, bool isForced);

}
