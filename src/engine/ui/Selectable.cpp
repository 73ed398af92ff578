/*
 * Keeps the flags that pointer and selection events set, derives one state from them, and shows it
 * as a tint or a sprite on the target graphic. Refresh is the common way there: it compares the
 * state with the one shown and calls ShowState when they differ. Tints and the dip of pressed
 * buttons run on in lists shared by all widgets, advanced each frame in unscaled time. A further
 * shared list holds the enabled widgets; navigation picks the next selection from it. Button and
 * Toggle add clicks and a value.
 */
#include "engine/ui/Selectable.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasTree.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"

ENGINE_DESCRIBE_ENUM(engine::Selectable::Transition) { type.values = {{"None", 0}, {"Colors", 1}, {"Sprites", 2}}; }
ENGINE_DESCRIBE_ENUM(engine::Selectable::Navigation) { type.values = {{"None", 0}, {"Automatic", 1}, {"Explicit", 2}}; }
ENGINE_DESCRIBE(engine::ColorBlock) {
    ENGINE_FIELD(normal);
    ENGINE_FIELD(highlighted);
    ENGINE_FIELD(pressed);
    ENGINE_FIELD(selected);
    ENGINE_FIELD(disabled);
    ENGINE_FIELD(multiplier);
    ENGINE_FIELD(fadeDuration);
}
ENGINE_DESCRIBE(engine::SpriteBlock) {
    ENGINE_FIELD(highlighted);
    ENGINE_FIELD(pressed);
    ENGINE_FIELD(selected);
    ENGINE_FIELD(disabled);
}
ENGINE_DESCRIBE(engine::Selectable) {
    ENGINE_FIELD(m_Colors);
    ENGINE_FIELD(m_Sprites);
    ENGINE_FIELD(m_Target);
    ENGINE_FIELD(m_SelectionMark);
    ENGINE_FIELD(m_Neighbours);
    ENGINE_FIELD(m_Transition);
    ENGINE_FIELD(m_Navigation);
    ENGINE_FIELD(m_IsInteractable);
    type.Operation("SetInteractable", &Selectable::SetInteractable);
    type.Operation("Select", &Selectable::Select);
}
ENGINE_DESCRIBE(engine::Button) {
    type.Event("Clicked", &Button::m_Bound);
    type.Operation("Click", &Button::Click);
}
ENGINE_DESCRIBE(engine::Toggle) {
    ENGINE_FIELD(m_IsOn);
    ENGINE_FIELD(m_Mark);
    type.Event("Changed", &Toggle::m_Bound);
    type.Operation("SetOn", &Toggle::SetOn);
}

namespace engine {
namespace {

// Plain pointers that own nothing: a widget enters when enabled and must leave when disabled or
// marked as destroyed, or navigation would follow a dangling one.
std::vector<Selectable*> s_InUse;

}

/// Colours on their way, in real time: a paused game still shows what is pressed.
struct Fades {
    struct Fade {
        Ref<Graphic> graphic;
        Color from, to;
        float duration, elapsed;
    };
    static inline std::vector<Fade> running;

    static void Start(const Ref<Graphic>& graphic, Color to, float duration) {
        // At most one fade runs for each graphic. A new one starts from the present tint, so
        // turning round halfway does not jump.
        std::erase_if(running, [&](const Fade& fade) { return fade.graphic == graphic; });
        if (duration <= 0 || graphic->Tint() == to)
            graphic->SetTint(to);
        else
            running.push_back({graphic, graphic->Tint(), to, duration, 0});
    }
    static void Tick(float delta) {
        // The predicate also advances the fade. Its division is sound because Start lists no
        // duration of zero or less.
        std::erase_if(running, [delta](Fade& fade) {
            fade.elapsed += delta;
            if (fade.graphic) fade.graphic->SetTint(Lerp(fade.from, fade.to, fade.elapsed / fade.duration));
            return !fade.graphic || fade.elapsed >= fade.duration;
        });
    }
};

/// Buttons on their way: they give way to whoever presses them, and come back.
struct Presses {
    struct Press {
        Ref<Selectable> widget;
        float depth;
    };
    static inline std::vector<Press> running;

    /// At least this deep, from 0 to 1.
    static void Start(Selectable& widget, float depth = 0) {
        const auto found = std::ranges::find(running, Ref<Selectable>(&widget), &Press::widget);
        if (found == running.end())
            running.push_back({&widget, depth});
        else
            found->depth = std::max(found->depth, depth);
    }
    static void Tick(float delta) {
        constexpr float Depth = 4, DownIn = 0.04f, UpIn = 0.12f; // units of the canvas, and seconds
        std::erase_if(running, [delta](Press& press) {
            if (!press.widget) return true;
            // A widget that is disabled or stops being interactable under the finger counts as
            // released and comes back up.
            const bool isHeld =
                press.widget->IsActiveAndEnabled() && press.widget->CurrentState() == Selectable::State::Pressed;
            // Held, it is fully down after 0.04 s. Released from depth 1, it is at 0.5 after 0.06
            // s, a lift of -2, and leaves the list after 0.12 s with its lift back at 0.
            press.depth = isHeld ? std::min(1.0f, press.depth + delta / DownIn) : press.depth - delta / UpIn;
            if (RectTransform* rect = CanvasTree::RectOf(*CanvasTree::ObjectOf(*press.widget)))
                rect->SetLift(-Depth * std::max(0.0f, press.depth));
            return press.depth <= 0;
        });
    }
};

static const AtPhase s_Fades(Phase::BeforeLate, "widget colours", [](float) {
    Fades::Tick(Time::UnscaledDelta());
    Presses::Tick(Time::UnscaledDelta());
});

bool Selectable::IsInteractable() const {
    if (!m_IsInteractable) return false;
    // The walk starts at the own object. Each group on the way can forbid interaction, and one
    // that ignores its parents is still asked itself before it ends the walk.
    for (const engine::Sceneling* at = CanvasTree::ObjectOf(*this); at; at = CanvasTree::ParentOf(*at))
        if (const CanvasGroup* group = CanvasTree::PartOf<CanvasGroup>(*at)) {
            if (!group->IsInteractable()) return false;
            if (group->IgnoresParents()) break;
        }
    return true;
}

void Selectable::SetInteractable(bool isInteractable) {
    m_IsInteractable = isInteractable;
    // The flag is already down here, so a refresh caused by losing the selection shows the
    // disabled state.
    if (!isInteractable && IsSelected()) EventSystem::Select({});
    Refresh();
}

void Selectable::SetColors(const ColorBlock& colors) {
    if (m_Colors == colors) return;
    m_Colors = colors;
    // A widget that is not active needs nothing now: enabling it shows its state afresh.
    if (IsActiveAndEnabled()) ShowState(m_Shown, true);
}

Ref<Graphic> Selectable::Target() const { return m_Target ? m_Target : FindComponent<Graphic>(); }
bool Selectable::IsSelected() const { return EventSystem::Selected() == CanvasTree::ObjectOf(*this); }
void Selectable::Select() { EventSystem::Select(Sceneling()); }

Selectable::State Selectable::CurrentState() const {
    // The order is the priority: a pressed widget that is also selected shows as pressed, and one
    // that is not interactable shows as disabled whatever its flags say.
    if (!IsInteractable()) return State::Disabled;
    if (m_IsPressed) return State::Pressed;
    if (IsSelected()) return State::Selected;
    return m_IsInside ? State::Highlighted : State::Normal;
}

void Selectable::Refresh(bool isAtOnce) {
    if (!IsActiveAndEnabled()) return;
    const State state = CurrentState();
    // Done before the early return, because the mark also depends on how the selection came about,
    // which the state does not tell. A widget selected by a press gets no mark.
    if (m_SelectionMark) m_SelectionMark->SetEnabled(IsSelected() && !m_IsPointed);
    if (state == m_Shown && !isAtOnce) return;
    m_Shown = state;
    ShowState(state, isAtOnce);
}

void Selectable::ShowState(State state, bool isAtOnce) {
    const Ref<Graphic> target = Target();
    if (!target) return;
    if (m_Transition == Transition::Colors) {
        // Indexed by State, so the order must be that of the enum.
        const Color colors[] = {m_Colors.normal, m_Colors.highlighted, m_Colors.pressed, m_Colors.selected,
                                m_Colors.disabled};
        Color color = colors[int(state)] * m_Colors.multiplier;
        // The multiplier changes brightness only; the alpha stays as set.
        color.a = colors[int(state)].a;
        const float duration = isAtOnce ? 0 : m_Colors.fadeDuration;
        Fades::Start(target, color, duration);
        // Its children are faded with it.
        if (const bool isPale = state == State::Disabled; isPale != std::exchange(m_IsPale, isPale)) {
            // Reached only when the widget turns disabled or stops being so, not on other changes
            // of state. The target may be among the children and already has its own fade.
            List<Ref<Graphic>> content;
            for (const Ref<engine::Sceneling>& child : Sceneling()->Children()) child->FindAllInChildren(content, true);
            for (const Ref<Graphic>& graphic : content)
                if (graphic != target) Fades::Start(graphic, isPale ? Color{1, 1, 1, 0.6f} : Color::White, duration);
        }
    } else if (m_Transition == Transition::Sprites) {
        const Ref<Image> image = target.As<Image>();
        if (!image) return;
        // Remembered before the first swap. The normal state, and each state without a sprite of
        // its own, falls back to it.
        if (!m_OwnSprite) m_OwnSprite = image->GetSprite();
        const Held<Sprite> sprites[] = {
            {}, m_Sprites.highlighted, m_Sprites.pressed, m_Sprites.selected, m_Sprites.disabled};
        const Held<Sprite>& sprite = sprites[int(state)];
        image->SetSprite(sprite ? sprite : m_OwnSprite);
    }
}

void Selectable::OnPointerEnter(const PointerEvent&) {
    m_IsInside = true;
    Refresh();
}
void Selectable::OnPointerExit(const PointerEvent&) {
    m_IsInside = false;
    Refresh();
}

void Selectable::OnPointerDown(const PointerEvent& event) {
    if (event.button != PointerButton::Left) return;
    // Set before selecting, so a refresh that the selection causes already hides the mark.
    m_IsPointed = true;
    if (IsInteractable() && m_Navigation != Navigation::None) Select();
    // Noted even when the widget is not interactable; CurrentState puts the disabled state first.
    m_IsPressed = true;
    if (dynamic_cast<IPointerClick*>(this)) Presses::Start(*this); // sliders follow the pointer instead
    Refresh();
}

void Selectable::OnPointerUp(const PointerEvent& event) {
    if (event.button != PointerButton::Left) return;
    m_IsPressed = false;
    Refresh();
}

void Selectable::OnSelect(const SelectionEvent&) { Refresh(); }
void Selectable::OnDeselect(const SelectionEvent&) {
    // The next selection may come from the keys, and then the mark has to show.
    m_IsPointed = false;
    Refresh();
}

void Selectable::OnObjectEnabled() {
    s_InUse.push_back(this);
    // An exit or release may have been missed while it was disabled, which would leave it
    // highlighted or pressed.
    m_IsInside = m_IsPressed = m_IsPointed = false;
    Refresh(true);
}

void Selectable::OnObjectDisabled() {
    std::erase(s_InUse, this);
    // Otherwise moves and submits would keep going to an object that cannot answer.
    if (IsSelected()) EventSystem::Select({});
}

/// Navigation must not reach it any more; the rest follows when it is disabled.
void Selectable::OnMarkedDestroyed() { std::erase(s_InUse, this); }

void Selectable::OnMove(MoveDirection direction) {
    if (const Ref<Selectable> neighbour = FindNeighbour(direction)) neighbour->Select();
}

void Selectable::RefreshAll() {
    // By index, because a refresh that enables or disables a widget changes the list, and an
    // iterator might not survive that.
    for (size_t i = 0; i < s_InUse.size(); ++i) s_InUse[i]->Refresh();
}

// Tells whether something else lies over the middle of the frame; the rest of it is not tested.
// Only overlay canvases are examined, elsewhere the answer is no.
bool IsCovered(engine::Sceneling& element, const RectTransform& frame) {
    const Ref<Canvas> canvas = Canvas::Of(&element);
    if (!canvas || !canvas->IsOverlay()) return false;
    const Vector2 middle = frame.WorldRect().Center();
    // Kept between calls to reuse its memory, so the contents last only until the next call.
    static List<PointerHit> hits;
    hits.Clear();
    EventSystem::FindHits(middle, hits);
    const auto top = std::ranges::find_if(hits.Span(), [](const PointerHit& hit) {
        const Ref<Graphic> graphic = hit.object->FindComponent<Graphic>();
        return !graphic || graphic->Alpha() > 0; // invisible ones only catch drags
    });
    if (top == hits.Span().end() || !top->isOnCanvas || top->object->IsChildOf(&element)) return false;
    // An ancestor as the topmost hit is the element's own background, not a cover. A mask that
    // cuts off the middle means the element is scrolled out of view: it still counts as reachable,
    // so navigation can move on through a list.
    for (Ref<Sceneling> above = &element; above; above = above->Parent()) {
        if (above == top->object) return false;
        if (above->FindComponent<RectMask>() && !RectTransform::Of(above)->WorldRect().Contains(middle)) return false;
    }
    return true;
}

// The first in the order of enabling, not by place on the screen. One without a rectangle cannot
// be covered and is accepted.
Selectable* Selectable::First() {
    for (Selectable* selectable : s_InUse) {
        if (selectable->m_Navigation == Navigation::None || !selectable->IsInteractable()) continue;
        engine::Sceneling& object = *CanvasTree::ObjectOf(*selectable);
        if (const RectTransform* rect = CanvasTree::RectOf(object); !rect || !IsCovered(object, *rect))
            return selectable;
    }
    return nullptr;
}

Ref<Selectable> Selectable::FindNeighbour(MoveDirection direction) const {
    if (m_Navigation == Navigation::None) return {};
    // Returned as set, without asking whether it is interactable or covered.
    if (m_Navigation == Navigation::Explicit) return m_Neighbours[int(direction)];
    const RectTransform* frame = CanvasTree::RectOf(*CanvasTree::ObjectOf(*this));
    if (!frame) return {};
    // From the middle of the edge on that side to the middles of all others: near and straight ahead wins. Whatever
    // lies at least partly in front counts as nearly straight ahead, so no row is skipped for one with its middle
    // closer.
    constexpr float InFront = 0.1f;
    // Indexed by MoveDirection: left, up, right, down, with y pointing up.
    static constexpr Vector2 ways[] = {{-1, 0}, {0, 1}, {1, 0}, {0, -1}};
    const Vector2 way = ways[int(direction)];
    const Rect own = frame->WorldRect();
    // For a widget 100 by 40 and a move to the right, this is 50 right of its middle.
    const Vector2 start = own.Center() + own.Size() * 0.5f * way;
    Selectable* best = nullptr;
    float bestScore = 0;
    for (Selectable* other : s_InUse) {
        if (other == this || other->m_Navigation == Navigation::None || !other->IsInteractable()) continue;
        const RectTransform* rect = CanvasTree::RectOf(*CanvasTree::ObjectOf(*other));
        if (!rect) continue;
        const Vector2 to = rect->WorldRect().Center() - start;
        const float ahead = Dot(to, way);
        if (ahead <= 0) continue;
        // Two rectangles overlap across the direction of the move when their middles are less than
        // half their summed sizes apart.
        const Vector2 reach = (own.Size() + rect->WorldRect().Size()) * 0.5f;
        const bool isInFront = way.x != 0 ? std::abs(to.y) < reach.y : std::abs(to.x) < reach.x;
        const float aside = (way.x != 0 ? to.y : to.x) * (isInFront ? InFront : 1);
        // Straight ahead at 100 scores 0.01. At 50 ahead and 60 aside it is 50 / (2500 + 14400),
        // about 0.003; if that one overlaps, aside shrinks to 6 and it wins with about 0.019. The
        // lower bound keeps a tiny distance from blowing up the score.
        const float score = ahead / std::max(ahead * ahead + 4 * aside * aside, 0.001f);
        // The cover test searches for hits on the screen, so it comes last and only for a
        // candidate that would win.
        if (score > bestScore && !IsCovered(*CanvasTree::ObjectOf(*other), *rect)) {
            bestScore = score;
            best = other;
        }
    }
    return best;
}

// --- Button

void Button::Click() {
    if (!IsActiveAndEnabled() || !IsInteractable()) return;
    const Ref<Button> self = this; // a listener may destroy it
    // Starts fully down, so that a submit, which has no press, or a tap shorter than a frame still
    // shows a dip.
    Presses::Start(*this, 1);
    m_Bound.Raise();
    if (self) m_Clicked.Raise();
}

void Button::OnPointerClick(const PointerEvent& event) {
    if (event.button == PointerButton::Left) Click();
}

void Button::OnSubmit(const SelectionEvent&) { Click(); }

// --- Toggle

void Toggle::SetOn(bool isOn) {
    // An unchanged value raises nothing, so a listener may set the same value again without
    // causing a loop.
    if (m_IsOn == isOn) return;
    m_IsOn = isOn;
    ShowMark();
    // Listeners of the first event may destroy the toggle; the second is raised only if it is
    // still there.
    const Ref<Toggle> self = this;
    m_Bound.Raise(isOn);
    if (self) m_Changed.Raise(isOn);
}

void Toggle::ShowMark() {
    if (m_Mark) m_Mark->SetEnabled(m_IsOn);
}

void Toggle::OnObjectEnabled() {
    Selectable::OnObjectEnabled();
    // A loaded value never went through SetOn, so the mark is brought in line here.
    ShowMark();
}

void Toggle::OnPointerClick(const PointerEvent& event) {
    // Whether the user may switch it is asked here and on submit; SetOn itself also works on a
    // toggle that is not interactable.
    if (event.button == PointerButton::Left && IsInteractable()) SetOn(!m_IsOn);
}

void Toggle::OnSubmit(const SelectionEvent&) {
    if (IsInteractable()) SetOn(!m_IsOn);
}

}
