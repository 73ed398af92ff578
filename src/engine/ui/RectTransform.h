#pragma once
#include "engine/scene/Placer.h"

namespace engine {

class Camera;

/// A rectangle on a canvas, anchored to its parent's (anchors are 0..1 from the lower left). Size and position are
/// always current, without waiting for a layout pass.
class RectTransform final : public Placer {
    ENGINE_TYPE(RectTransform)
public:
    /// A new scene object with a rectangle, in the middle of its parent.
    static Ref<RectTransform> Create(std::string name, const Ref<RectTransform>& parent = {},
                                     Vector2 size = {100, 100});
    static Ref<RectTransform> Of(const Ref<engine::Sceneling>& object) {
        return object->FindComponent<RectTransform>();
    }

    Vector2 AnchorMin() const { return m_AnchorMin; }
    Vector2 AnchorMax() const { return m_AnchorMax; }
    void SetAnchorMin(Vector2 anchor) { SetAnchors(anchor, m_AnchorMax); }
    void SetAnchorMax(Vector2 anchor) { SetAnchors(m_AnchorMin, anchor); }
    void SetAnchors(Vector2 min, Vector2 max);
    /// The point of the own rectangle that the object's position stands for, 0..1.
    Vector2 Pivot() const { return m_Pivot; }
    void SetPivot(Vector2 pivot);
    /// From the anchors' point to the pivot.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);
    /// The size minus that of the anchors' rectangle: the size itself when the anchors coincide.
    Vector2 SizeDelta() const { return m_SizeDelta; }
    void SetSizeDelta(Vector2 size);
    /// From the lower left and upper right anchor to the corners.
    Vector2 OffsetMin() const { return AnchoredPosition() - m_SizeDelta * m_Pivot; }
    Vector2 OffsetMax() const { return AnchoredPosition() + m_SizeDelta * (Vector2{1, 1} - m_Pivot); }
    void SetOffsetMin(Vector2 offset) { SetOffsets(offset, OffsetMax()); }
    void SetOffsetMax(Vector2 offset) { SetOffsets(OffsetMin(), offset); }
    void SetOffsets(Vector2 min, Vector2 max);
    /// Covers the whole parent, less these margins.
    void Fill(float left = 0, float bottom = 0, float right = 0, float top = 0);

    Vector2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    /// Whatever the anchors are.
    void SetSize(Vector2 size) { SetSizeDelta(m_SizeDelta + size - Size()); }
    void SetWidth(float width) { SetSize({width, Height()}); }
    void SetHeight(float height) { SetSize({Width(), height}); }
    /// Around the pivot, which is (0, 0).
    Rect LocalRect() const;

    Ref<RectTransform> Parent() const;
    /// Lower left, upper left, upper right, lower right.
    std::array<Vector3, 4> WorldCorners() const;
    /// The box around it in the axes of the world: pixels on an overlay canvas.
    Rect WorldRect() const;
    /// Where a ray or, on an overlay canvas, a screen point meets its plane, from the pivot; null when it passes by.
    std::optional<Vector2> LocalPoint(const Ray& ray) const;
    /// Arranges everything below now, so that it can be read back immediately.
    void ForceLayout();

    /// How far above its place it is drawn with all below it, in its own units, and how strongly.
    /// Layouts and pointers do not notice.
    float Lift() const { return m_Lift; }
    void SetLift(float lift) { m_Lift = lift; }
    float Presence() const { return m_Presence; }
    void SetPresence(float presence) { m_Presence = presence; }

    void Place(Vector3& position) override;
    void KeepPlace() override;

    // For layouts
    /// Puts it this far from the parent's left (axis 0) or upper edge (1).
    void Arrange(int axis, float start, float size);
    /// Notifies listeners below whose rectangles changed since the last time.
    static void NotifySizeChanges(const engine::Sceneling& object);

private:
    const RectTransform* ParentRect() const;
    Vector2 AnchorPoint() const; ///< where an anchored position of zero puts the pivot, from the parent's pivot
    void Changed();

    Vector2 m_AnchorMin{0.5f, 0.5f}, m_AnchorMax{0.5f, 0.5f}, m_Pivot{0.5f, 0.5f}, m_SizeDelta{100, 100};
    mutable Vector2 m_AnchoredPosition;
    Vector2 m_Placed;        ///< what was last written into the object
    bool m_IsPlaced = false; ///< before, the anchored position counts; later a place written into the object does too
    float m_Lift = 0, m_Presence = 1;
    Vector2 m_ToldSize{-1, -1}; ///< the size its listeners know
    std::array<Vector2, 2> m_Arranged{Vector2{NAN, 0},
                                      Vector2{NAN, 0}}; ///< start and size that a layout gave it, by axis
};

/// Called in the layout pass after the size of the object's rectangle changed.
struct IRectChanged {
    virtual ~IRectChanged() = default;
    virtual void OnRectChanged() = 0;
};

}
