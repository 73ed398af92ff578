#pragma once
#include "engine/ui/Selectable.h"

namespace engine {

enum class SlideDirection : uint8_t { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

/// A slider with a fill and a handle inside its track.
class Slider : public Selectable, public IDrag {
    ENGINE_TYPE(Slider)
public:
    float Value() const { return m_Value; }
    /// Within the ends; acts like the player's change when it differs.
    void SetValue(float value);
    float Min() const { return m_Min; }
    float Max() const { return m_Max; }
    void SetRange(float min, float max);
    void SetWholeNumbers(bool areWhole);
    /// Both are children that fill the track; their anchors follow the value. Either may be missing.
    void SetParts(const Ref<RectTransform>& fill, const Ref<RectTransform>& handle);
    Event<float>& Changed() { return m_Changed; }

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnMove(MoveDirection direction) override;
    void OnObjectEnabled() override;

private:
    void Follow(const PointerEvent& event);
    void Show();

    Event<float> m_Bound, m_Changed;
    Ref<RectTransform> m_Fill, m_Handle;
    float m_Min = 0, m_Max = 1, m_Value = 0;
    bool m_IsWhole = false;
    SlideDirection m_Direction = SlideDirection::LeftToRight;
};

/// A scrollbar: the position (0..1) and size of the visible part.
class Scrollbar : public Selectable, public IDrag {
    ENGINE_TYPE(Scrollbar)
public:
    float Value() const { return m_Value; }
    void SetValue(float value);
    float Size() const { return m_Size; }
    void SetSize(float size);
    SlideDirection Direction() const { return m_Direction; }
    void SetDirection(SlideDirection direction);
    Event<float>& Changed() { return m_Changed; }

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnMove(MoveDirection direction) override;
    void OnObjectEnabled() override;

private:
    void Show();

    Event<float> m_Bound, m_Changed;
    Ref<RectTransform> m_Handle;
    float m_Value = 0;   ///< 0..1
    float m_Size = 0.2f; ///< 0..1
    float m_Grip = 0;    ///< where on the handle the drag holds it, parts of the track
    SlideDirection m_Direction = SlideDirection::LeftToRight;
};

/// Where a pointer is on an element's rectangle, 0..1 along a direction and beyond; null when it misses its plane.
std::optional<float> PartAlong(const RectTransform& rect, Vector2 screenPoint, SlideDirection direction);

}
