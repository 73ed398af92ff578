/*
 * Turns touches, the mouse and held directions into calls on the interfaces of scene objects. In
 * each pointer phase the touches come first, then the mouse, then the moves. `FindHits` orders
 * what lies under a point, `Enter` compares it with what the pointer was over before, and `Follow`
 * leads each finger or button through `Down`, `Drag` and `Up`. Hovers, presses and the one
 * selected object live in `s` between frames and are dropped at quit.
 */
#include "engine/ui/EventSystem.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/platform/Window.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasTree.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PointerPress.h"
#include "engine/ui/Selectable.h"

namespace engine {
namespace {

constexpr float DoubleClickSeconds = 0.3f;
constexpr float MoveDelay = 0.5f, MoveEvery = 0.12f; ///< seconds until a held direction repeats, and between repeats

/// One finger, or one button of the mouse.
struct Press {
    // Lives on between frames: `Down` stores the targets and the press position for `Drag` and
    // `Up`, while `Follow` renews position, delta and hit.
    PointerEvent event;
    Ref<Sceneling> clickable; ///< gets the click when it is still under the pointer at the end
    bool isDown = false;
    double clickTime = -1; ///< real time of the last click
};

/// Where a pointer is, whatever its buttons do.
struct Hover {
    int pointer;
    Vector2 position;
    PointerHit hit;
    // The innermost is first; empty when the pointer is over nothing.
    std::vector<Ref<Sceneling>> entered; ///< the element and all above it
    bool isSeen = false;                 ///< in this frame
};

struct Source {
    std::string name;
    // Below zero is asked before the canvases, from zero on after them.
    int order;
    std::function<void(Vector2, List<PointerHit>&)> find;
};

std::vector<Source>& Sources() {
    // It is never deleted, so it also outlasts the destructors of other statics.
    static std::vector<Source>& sources = *new std::vector<Source>; // statics of other files add themselves
    return sources;
}

struct State {
    Ref<Sceneling> selected, firstSelected;
    bool sendsNavigation = true;
    std::vector<Hover> hovers;
    std::map<std::pair<int, PointerButton>, Press> presses;
    // The direction of the last frame, to tell a new push from a held one.
    std::optional<MoveDirection> held;
    double nextMove = 0; ///< real time
} s;

// --- What lies under a point

struct Search {
    Vector2 point;
    Ray ray;
    bool isOverlay;
    List<PointerHit>* found;
};

/// In drawing order: what is found later lies on top.
void FindBelow(const Sceneling& object, const Search& search, bool canHit) {
    const RectTransform* rect = CanvasTree::RectOf(object);
    const RectMask* clip = nullptr;
    const Mask* mask = nullptr;
    bool isVisible = true;
    // Groups, clips and masks are gathered before any test, so their place among the components
    // does not matter.
    CanvasTree::EachPart<Builtin>(object, [&](Builtin& part) {
        const Type& type = part.DescribedType();
        if (type.IsA(CanvasGroup::StaticType())) {
            const auto& group = static_cast<const CanvasGroup&>(part);
            // A group that ignores its parents starts afresh: under a blocked parent it can still
            // take the pointer if it blocks pointers itself. The result is passed down by value,
            // so siblings are not affected.
            canHit = (group.IgnoresParents() || canHit) && group.BlocksPointer();
        } else if (type.IsA(RectMask::StaticType()))
            clip = static_cast<const RectMask*>(&part);
        else if (type.IsA(Mask::StaticType()))
            mask = static_cast<const Mask*>(&part);
    });
    if (rect) {
        const std::optional<Vector2> local = rect->LocalPoint(search.ray);
        const bool isInside = local && rect->LocalRect().Contains(*local);
        if (isInside && canHit) {
            const Graphic* hit = nullptr;
            CanvasTree::EachPart<Graphic>(object, [&](const Graphic& graphic) {
                if (!hit && graphic.IsHitTarget() && graphic.IsHit(*local)) hit = &graphic;
            });
            bool isTaken = hit != nullptr;
            // Filters are asked only after a graphic was hit, and one refusal is enough to let the
            // pointer through to what lies behind.
            if (hit)
                CanvasTree::EachPart<Component>(object, [&](const Component& component) {
                    if (const auto* filter = dynamic_cast<const IHitFilter*>(&component))
                        isTaken = isTaken && filter->IsHit(search.point);
                });
            if (isTaken) {
                const Vector3 point = object.ToWorld().Point({local->x, local->y, 0});
                search.found->Add({const_cast<Sceneling*>(&object), point,
                                   search.isOverlay ? 0 : Distance(point, search.ray.origin), true});
            }
        }
        // A clip limits only the children; the object's own graphics were already tested above.
        // When the ray misses the plane, there is no local point and the children are hidden.
        if (clip) isVisible = local && clip->Area(*rect).Contains(*local);
        if (mask && isVisible) {
            // All graphics of the object must be hit for the point to be on the shape. Beside the
            // rectangle this stays false, which hides the children of a normal mask and shows
            // those of an inverted one. It also keeps `*local` from being read when there is none.
            bool isOnShape = isInside;
            CanvasTree::EachPart<Graphic>(
                object, [&](const Graphic& graphic) { isOnShape = isOnShape && graphic.IsHit(*local); });
            isVisible = isOnShape != mask->IsInverted();
        }
    }
    // Children are searched even when the object itself was not hit, since they may stick out of
    // its rectangle.
    if (isVisible) CanvasTree::EachChild(object, [&](const Sceneling& child) { FindBelow(child, search, canHit); });
}

// --- Pointers

void Enter(Hover& hover, const PointerHit& hit, PointerEvent event) {
    hover.hit = hit;
    // The chain follows from its innermost object, so comparing that one is enough. The new hit is
    // stored before this, as the point may differ on the same object.
    if (hover.entered.empty() ? !hit.object : hover.entered[0] == hit.object) return;
    std::vector<Ref<Sceneling>> now;
    for (Ref<Sceneling> at = hit.object; at; at = at->Parent()) now.push_back(at);
    const auto isIn = [](const auto& list, const Ref<Sceneling>& object) {
        return std::ranges::find(list, object) != list.end();
    };
    // The new chain is stored before a listener runs. Moving from one button to another in the
    // same panel then sends an exit to the first and an enter to the second, and nothing to the
    // panel, which is in both chains.
    const std::vector<Ref<Sceneling>> before = std::exchange(hover.entered, now);
    event.hit = hit;
    for (const Ref<Sceneling>& object : before)
        if (!isIn(now, object)) EventSystem::Send(object, &IPointerExit::OnPointerExit, event);
    // Exits went from the inside out; enters go from the outside in.
    for (size_t i = now.size(); i-- > 0;)
        if (!isIn(before, now[i])) EventSystem::Send(now[i], &IPointerEnter::OnPointerEnter, event);
}

Hover& HoverOf(int pointer) {
    const auto found = std::ranges::find(s.hovers, pointer, &Hover::pointer);
    // Adding an entry can move the others, so a reference from here is good only until the next
    // call.
    return found != s.hovers.end() ? *found : s.hovers.emplace_back(Hover{pointer, {}, {}, {}});
}

/// The list below an object that a press stops; null when none was in motion.
Ref<Sceneling> StopList(const Ref<Sceneling>& object) {
    // Goes from the inside out and ends at the first list that was in motion; those further out
    // are not gripped.
    for (Ref<Sceneling> at = object; at; at = at->Parent())
        if (const Ref<IDrag> found = at->FindComponent<IDrag>(); found && found->OnGrip()) return at;
    return {};
}

void Down(Press& press, const PointerHit& hit) {
    PointerEvent& event = press.event;
    press.isDown = true;
    event.pressPosition = event.position;
    event.isDragging = false;
    event.hit = hit;
    // With neither `pressed` nor `clickable` set, such a press can only drag on, without a
    // threshold, or be let go. The selection stays too.
    if ((event.dragged = StopList(hit.object))) return; // who stops a list has not chosen what rolls by
    // The three targets can be different objects: on a button in a list, the button gets the press
    // and the click, and the list gets the drag.
    press.clickable = EventSystem::FindListener<IPointerClick>(hit.object);
    event.pressed = EventSystem::FindListener<IPointerDown>(hit.object);
    event.dragged = EventSystem::FindListener<IDrag>(hit.object);
    // A press 0.2 seconds after the last click keeps the count, so `Up` makes it 2; after 0.4
    // seconds it starts again from 0.
    if (Time::UnscaledNow() - press.clickTime > DoubleClickSeconds) event.clickCount = 0;
    // A press outside the selected object deselects it.
    if (const Ref<Sceneling> selectable = EventSystem::FindListener<ISelect>(hit.object); selectable != s.selected)
        EventSystem::Select({});
    EventSystem::Send(event.pressed, &IPointerDown::OnPointerDown, event);
    // Only after the sending, since this object does not listen for presses itself. It can still
    // get the pointer's release, and `Drag` can take the press away from it.
    if (!event.pressed) event.pressed = press.clickable;
}

void Drag(Press& press) {
    PointerEvent& event = press.event;
    if (!event.dragged || event.delta == Vector2()) return;
    if (!event.isDragging) {
        const bool isOther = event.pressed && event.pressed != event.dragged;
        // An entry that only knows clicks leaves the press to its list.
        const bool isEntry =
            press.clickable && press.clickable != event.dragged && press.clickable->IsChildOf(event.dragged);
        // The threshold applies only where a drag would take the press or click from something
        // else. An object that takes both press and drag itself follows from the first movement.
        if ((isOther || isEntry) && Distance(event.position, event.pressPosition) < EventSystem::DragThreshold())
            return;
        event.isDragging = true;
        if (isOther) { // dragging a list releases the button under the finger
            EventSystem::Send(event.pressed, &IPointerUp::OnPointerUp, event);
            event.pressed = {};
        }
        // When the list listens for presses itself, `pressed` is the list and only `isEntry`
        // holds: the list keeps its press, but the entry must still lose its click.
        if (isOther || isEntry) press.clickable = {};
        EventSystem::Send(event.dragged, &IDragBegin::OnDragBegin, event);
    }
    EventSystem::Send(event.dragged, &IDrag::OnDrag, event);
}

void Up(Press& press, const PointerHit& hit, bool canClick) {
    PointerEvent& event = press.event;
    press.isDown = false;
    event.hit = hit;
    EventSystem::Send(event.pressed, &IPointerUp::OnPointerUp, event);
    // The listener is looked up again under the release, so sliding from a button's icon to its
    // label still clicks. A canceled touch gets its release and the end of its drag, but no click.
    if (canClick && press.clickable && press.clickable == EventSystem::FindListener<IPointerClick>(hit.object)) {
        ++event.clickCount;
        press.clickTime = Time::UnscaledNow();
        EventSystem::Send(press.clickable, &IPointerClick::OnPointerClick, event);
    }
    // Sent after the click and while `isDragging` is still set, so the listener sees the drag as
    // it was.
    if (event.isDragging) EventSystem::Send(event.dragged, &IDragEnd::OnDragEnd, event);
    event.isDragging = false;
    event.pressed = event.dragged = press.clickable = {};
}

void Follow(int pointer, PointerButton button, Vector2 position, Vector2 delta, const PointerHit& hit, bool wentDown,
            bool wentUp, bool isCanceled = false) {
    Press& press = s.presses[{pointer, button}];
    PointerEvent& event = press.event;
    event.pointer = pointer;
    event.button = button;
    event.position = position;
    event.delta = delta;
    event.frame = Time::Frame();
    event.hit = hit;
    // Both ends can fall into one frame: a quick tap then goes through `Down` and `Up` in the same
    // call. Otherwise the last movement reaches `Drag` before the release.
    if (wentDown)
        Down(press, hit);
    else if (press.isDown)
        Drag(press);
    // The mouse reports `wentUp` in every frame in which a button is not held, so `isDown` must
    // tell a real release from idleness.
    if (wentUp && press.isDown) Up(press, hit, !isCanceled);
}

void FollowMouse() {
    const Vector2 position = Input::MousePosition();
    Hover& hover = HoverOf(PointerEvent::Mouse);
    const Vector2 delta = position - std::exchange(hover.position, position);
    // While the mouse does not count, its hit is empty: whatever it was over gets its exit and no
    // press begins, but a button already down is still followed to its release.
    const bool isThere =
        !Input::IsCursorLocked() && Input::Touches().IsEmpty() && Input::LastDevice() != InputDevice::Touch;
    const PointerHit hit = isThere ? EventSystem::TopHit(position) : PointerHit{};
    PointerEvent event;
    event.position = position;
    event.delta = delta;
    event.frame = Time::Frame();
    event.scroll = Input::Wheel();
    hover.isSeen = true;
    Enter(hover, hit, event);
    event.hit = hit;
    if (event.scroll != Vector2() && hit.object)
        EventSystem::Send(EventSystem::FindListener<IScroll>(hit.object), &IScroll::OnScroll, event);
    for (int i = 0; i < 3; ++i) {
        const KeyCode key = MouseButton(i);
        const auto button = PointerButton(i);
        // Each button has a place of its own, so its delta is taken from its own last position and
        // not from the hover's.
        const Vector2 place = Input::MousePosition(key), last = s.presses[{PointerEvent::Mouse, button}].event.position;
        // The hand may have moved on since.
        const PointerHit there = isThere && place != position ? EventSystem::TopHit(place) : hit;
        Follow(PointerEvent::Mouse, button, place, place - last, there, isThere && Input::WentDown(key),
               !Input::IsHeld(key));
    }
}

void FollowTouches() {
    const List<Touch> touches = Input::Touches();
    for (const Touch& touch : touches) {
        // Covers Ended and whatever comes after it in the enumeration.
        const bool isOver = touch.phase >= TouchPhase::Ended;
        const PointerHit hit = EventSystem::TopHit(touch.position);
        PointerEvent event;
        event.pointer = touch.id;
        event.position = touch.position;
        event.delta = touch.delta;
        event.frame = Time::Frame();
        // A finished touch stays unseen, so its exits are sent at the end of the pointer phase,
        // after `Follow` has delivered the release and the click.
        HoverOf(touch.id).isSeen = !isOver;
        if (!isOver) Enter(HoverOf(touch.id), hit, event);
        Follow(touch.id, PointerButton::Left, touch.position, touch.delta, hit, touch.phase == TouchPhase::Began,
               isOver, touch.phase == TouchPhase::Canceled);
    }
}

// --- Moves

std::optional<MoveDirection> HeldDirection() {
    constexpr std::pair<KeyCode, MoveDirection> keys[] = {{KeyCode::Left, MoveDirection::Left},
                                                          {KeyCode::Right, MoveDirection::Right},
                                                          {KeyCode::Up, MoveDirection::Up},
                                                          {KeyCode::Down, MoveDirection::Down},
                                                          {KeyCode::JoystickButton13, MoveDirection::Left},
                                                          {KeyCode::JoystickButton14, MoveDirection::Right},
                                                          {KeyCode::JoystickButton11, MoveDirection::Up},
                                                          {KeyCode::JoystickButton12, MoveDirection::Down}};
    // Keys go before sticks, and the first in the table wins: Left and Right held together give
    // Left.
    for (const auto& [key, direction] : keys)
        if (Input::IsHeld(key)) return direction;
    static const Name horizontal = "Horizontal", vertical = "Vertical", stickX = "LeftStickX", stickY = "LeftStickY";
    const float x = Input::RawAxis(horizontal) + Input::RawAxis(stickX),
                y = Input::RawAxis(vertical) + Input::RawAxis(stickY);
    // The axes are sums, so 0.3 and 0.4 from two sources pass as 0.7. The larger one decides, and
    // a tie goes to the vertical.
    if (std::max(std::abs(x), std::abs(y)) < 0.6f) return {};
    if (std::abs(x) > std::abs(y)) return x > 0 ? MoveDirection::Right : MoveDirection::Left;
    return y > 0 ? MoveDirection::Up : MoveDirection::Down;
}

void FollowMoves() {
    // With the cursor locked, the same keys and sticks steer the game.
    const bool isOn = s.sendsNavigation && !Input::IsCursorLocked();
    const std::optional<MoveDirection> direction = isOn ? HeldDirection() : std::nullopt;
    const double now = Time::UnscaledNow();
    // A direction held from second 10 moves at 10, 10.5, 10.62 and so on. Changing it moves at
    // once and starts the long delay again.
    if (direction && (direction != s.held || now >= s.nextMove)) {
        s.nextMove = now + (direction == s.held ? MoveEvery : MoveDelay);
        EventSystem::Move(*direction);
    }
    // Also stored when empty, so that letting go and pushing again moves at once.
    s.held = direction;
}

const struct AtQuit {
    AtQuit() {
        // Lets go of the scene objects here, not in the destructors of statics.
        Loop::OnQuit("event system", [] { s = {}; });
    }
} s_AtQuit;

const AtPhase s_Pointer(Phase::Pointer, "pointer events", [](float) {
    for (Hover& hover : s.hovers) hover.isSeen = false;
    FollowTouches();
    FollowMouse();
    // Gives the exits to pointers that neither function has marked in this frame.
    for (size_t i = 0; i < s.hovers.size(); ++i)
        if (!s.hovers[i].isSeen && !s.hovers[i].entered.empty())
            Enter(s.hovers[i], {}, {.pointer = s.hovers[i].pointer});
    FollowMoves();
});

}

void EventSystem::FindHits(Vector2 point, List<PointerHit>& into) {
    // Reused to save allocations, so nothing called during the search may call `FindHits` again:
    // it would clear the hits found so far.
    static List<PointerHit> found;
    found.Clear();
    const Ref<Camera> eye = Camera::Main();
    const std::span<Canvas* const> canvases = Canvas::InDrawingOrder(eye ? eye->Sceneling()->Position() : Vector3());
    for (size_t i = canvases.size(); i-- > 0;) {
        const std::optional<Ray> ray = canvases[i]->RayAt(point);
        if (!ray) continue;
        const int first = found.Count();
        FindBelow(*CanvasTree::ObjectOf(*canvases[i]),
                  {point, *ray, canvases[i]->Mode() == CanvasMode::Overlay, &found}, true);
        // The canvases are visited from the top one down, but each adds its own hits from back to
        // front. Turning only its part around gives b2, b1, a2, a1 for a canvas B over A.
        std::reverse(found.Span().begin() + first, found.Span().end());
    }
    for (const Source& source : Sources())
        if (source.order < 0) source.find(point, into);
    into.AddRange(found);
    for (const Source& source : Sources())
        if (source.order >= 0) source.find(point, into);
}

PointerHit EventSystem::TopHit(Vector2 point) {
    static List<PointerHit> hits;
    hits.Clear();
    FindHits(point, hits);
    return hits.IsEmpty() ? PointerHit{} : hits[0];
}

void EventSystem::AddSource(std::string name, int order, std::function<void(Vector2, List<PointerHit>&)> find) {
    // Goes before the first of a higher order, so sources of equal order are asked as they were
    // added.
    const auto place = std::ranges::find_if(Sources(), [&](const Source& other) { return other.order > order; });
    Sources().insert(place, {std::move(name), order, std::move(find)});
}

void EventSystem::Press(Vector2 point) {
    const PointerHit hit = TopHit(point);
    // Within this method the plain name means the method, so the type needs `struct`. Being local,
    // it leaves the presses of real pointers alone.
    struct Press press;
    press.event.pointer = 1000; // no finger has this number
    press.event.position = point;
    press.event.frame = Time::Frame();
    Down(press, hit);
    // Searched again, since the listeners of the press may have changed what lies there.
    Up(press, TopHit(point), true);
}

// Null when nothing is down, and also once a drag has taken the press from its object. Of the
// mouse only the left button counts.
Ref<Sceneling> PressedBy(int pointer) {
    const auto found = s.presses.find({pointer, PointerButton::Left});
    return found != s.presses.end() && found->second.isDown ? found->second.event.pressed : nullptr;
}

float EventSystem::DragThreshold() {
    constexpr float Threshold = 10, CoarseScreen = 160; // pixels, and pixels per inch
    // Stays at 10 pixels up to 160 per inch and grows from there: 30 pixels at 480.
    return Threshold * std::max(1.0f, Window::DotsPerInch() / CoarseScreen);
}

const Ref<Sceneling>& EventSystem::Selected() { return s.selected; }
void EventSystem::SetFirstSelected(const Ref<Sceneling>& object) { s.firstSelected = object; }
void EventSystem::SetSendsNavigation(bool isOn) { s.sendsNavigation = isOn; }

void EventSystem::Select(const Ref<Sceneling>& object) {
    if (object == s.selected) return;
    // Copied, as the listeners may change what `object` refers to. The new selection is in place
    // before the old one hears of it.
    const Ref<Sceneling> next = object, before = std::exchange(s.selected, next);
    Send(before, &IDeselect::OnDeselect, SelectionEvent{before});
    if (s.selected == next) Send(next, &ISelect::OnSelect, SelectionEvent{next}); // a listener may have chosen another
}

bool EventSystem::SelectFirst() {
    if (!s.firstSelected || !s.firstSelected->IsActive()) return false;
    Canvas::ForceLayout(); // its screen may have opened in this frame
    if (const RectTransform* rect = CanvasTree::RectOf(*s.firstSelected); rect && IsCovered(*s.firstSelected, *rect))
        return false;
    Select(s.firstSelected);
    return true;
}

void EventSystem::Move(MoveDirection direction) {
    if (!s.selected || !s.selected->IsActive()) {
        // Without an active selection the first move only selects something; the next one moves on
        // from there.
        if (SelectFirst()) return;
        if (Selectable* first = Selectable::First()) Select(first->Sceneling());
        return;
    }
    Send(s.selected, &IMove::OnMove, direction);
}

bool EventSystem::Submit() { return Send(s.selected, &ISubmit::OnSubmit, SelectionEvent{s.selected}); }
bool EventSystem::Cancel() { return Send(s.selected, &ICancel::OnCancel, SelectionEvent{s.selected}); }

}
