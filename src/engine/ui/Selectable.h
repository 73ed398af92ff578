#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/Sprite.h"

namespace engine {

/// How a widget looks in each state: colours that its graphic is multiplied with.
struct ColorBlock {
    ENGINE_RECORD(ColorBlock)
    Color normal = Color::White;
    Color highlighted{1.12f, 1.12f, 1.12f, 1};
    Color pressed{0.78f, 0.78f, 0.78f, 1};
    Color selected{1.12f, 1.12f, 1.12f, 1};
    Color disabled{0.6f, 0.62f, 0.68f, 0.55f};
    float multiplier = 1;
    float fadeDuration = 0.08f; ///< seconds of real time
    friend bool operator==(const ColorBlock&, const ColorBlock&) = default;
};

/// Sprites instead; an empty one keeps the graphic's own.
struct SpriteBlock {
    ENGINE_RECORD(SpriteBlock)
    Held<Sprite> highlighted, pressed, selected, disabled;
};

/// Anything that can be pointed at, pressed and selected.
class Selectable : public Builtin,
                   public IPointerEnter,
                   public IPointerExit,
                   public IPointerDown,
                   public IPointerUp,
                   public ISelect,
                   public IDeselect,
                   public IMove {
    ENGINE_TYPE(Selectable)
public:
    enum class State : uint8_t { Normal, Highlighted, Pressed, Selected, Disabled };
    enum class Transition : uint8_t { None, Colors, Sprites };
    enum class Navigation : uint8_t { None, Automatic, Explicit };

    /// With all groups above it.
    bool IsInteractable() const;
    void SetInteractable(bool isInteractable);

    const ColorBlock& Colors() const { return m_Colors; }
    void SetColors(const ColorBlock& colors);
    const SpriteBlock& Sprites() const { return m_Sprites; }
    /// What shows the state: the first graphic of its object unless set.
    Ref<Graphic> Target() const;
    void SetTarget(const Ref<Graphic>& target) { m_Target = target; }

    Navigation NavigationMode() const { return m_Navigation; }
    void SetNavigation(Navigation mode) { m_Navigation = mode; }
    Ref<Selectable> FindNeighbour(MoveDirection direction) const;
    /// Makes it the one selected object.
    void Select();
    bool IsSelected() const;
    bool IsPressed() const { return m_IsPressed; }
    State CurrentState() const;
    /// The first in use that moves can reach.
    static Selectable* First();
    /// After a group above some of them changed.
    static void RefreshAll();

    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnSelect(const SelectionEvent& event) override;
    void OnDeselect(const SelectionEvent& event) override;
    void OnMove(MoveDirection direction) override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override;

protected:
    /// Called when the state changes; classes with looks of their own override it.
    virtual void ShowState(State state, bool isAtOnce);
    void Refresh(bool isAtOnce = false);

private:
    friend struct Fades;

    ColorBlock m_Colors;
    SpriteBlock m_Sprites;
    Ref<Graphic> m_Target, m_SelectionMark;
    std::array<Ref<Selectable>, 4> m_Neighbours; ///< by direction
    Transition m_Transition = Transition::Colors;
    Navigation m_Navigation = Navigation::Automatic;
    bool m_IsInteractable = true;
    bool m_IsInside = false, m_IsPressed = false, m_IsPale = false;
    bool m_IsPointed = false; ///< a pointer selected it
    State m_Shown = State::Normal;
    Held<Sprite> m_OwnSprite; ///< what the graphic shows without any state
};

/// Something happens when it is clicked.
class Button : public Selectable, public IPointerClick, public ISubmit {
    ENGINE_TYPE(Button)
public:
    /// Listeners of code. Clearing leaves those that content bound.
    Event<>& Clicked() { return m_Clicked; }
    /// As if the player had clicked it; ignored while disabled.
    void Click();

    void OnPointerClick(const PointerEvent& event) override;
    void OnSubmit(const SelectionEvent& event) override;

private:
    Event<> m_Bound, m_Clicked;
};

/// A check box. Setting its value raises the same event as the player's change.
class Toggle : public Selectable, public IPointerClick, public ISubmit {
    ENGINE_TYPE(Toggle)
public:
    bool IsOn() const { return m_IsOn; }
    void SetOn(bool isOn);
    Event<bool>& Changed() { return m_Changed; }

    void OnObjectEnabled() override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnSubmit(const SelectionEvent& event) override;

private:
    void ShowMark();

    Event<bool> m_Bound, m_Changed;
    Ref<Graphic> m_Mark;
    bool m_IsOn = false;
};

}
