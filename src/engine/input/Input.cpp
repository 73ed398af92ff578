/*
 * Gathers what devices report between frames and turns it into a state that queries read during
 * the frame. Key and touch changes wait in a queue, while movement, wheel and text add up in
 * separate fields. Update first ends the last frame's changes, then applies the queue, takes over
 * the sums, and last derives the pointer and the named axes, which depend on all of that. Mouse
 * position and stick values are the exception: they are written as soon as they are reported.
 * Everything shares one static state that has no lock.
 */
#include "engine/input/Input.h"
#include "engine/assets/Assets.h"
#include "engine/core/Map.h"
#include "engine/input/InputAxis.h"
#include "engine/loop/Loop.h"
#include "engine/math/Math.h"
#include <bitset>

namespace engine {

namespace {

struct Change {
    KeyCode key = KeyCode::None; ///< None: it is a touch
    bool isDown = false;
    int64_t finger = 0;
    TouchPhase phase = TouchPhase::Began;
    Vector2 position; ///< of the finger or the mouse
};

// One binding with its own smoothing. Bindings of the same name are merged into one AxisValue each
// frame.
struct AxisState {
    Name name;
    InputAxis axis;
    float smoothed = 0;
};

struct AxisValue {
    float raw = 0, smoothed = 0;
};

struct State {
    std::vector<Change> pending;
    // A key changes at most once per frame, so both bits together tell a press from a release.
    std::bitset<size_t(KeyCode::Count)> held, changed;

    Vector2 mouse, mouseMovement, wheel;
    std::array<Vector2, 5> clicks; ///< where the mouse was when each of its buttons changed last
    Vector2 nextMovement, nextWheel;
    List<Touch> touches;
    // Runs parallel to `touches`: the same index is the same finger, so both lists must grow and
    // shrink together.
    std::vector<int64_t> fingers; ///< of each touch
    Pointer pointer;
    int64_t pointerFinger = 0;
    bool isPointerTouch = false;
    // Indexed by AxisSource itself, so the entries before LeftStickX are not read as sticks.
    std::array<float, size_t(AxisSource::RightTrigger) + 1> sticks{};
    InputDevice lastDevice = InputDevice::None;
    std::string typed, nextTyped;

    std::vector<AxisState> axes;
    Map<Name, AxisValue> values;
};
State s;

const AtPhase s_Update(
    Phase::Input, "input", [](float unscaledDelta) { Input::Update(unscaledDelta); }, 100); // after the window's events

constexpr const char* AxesAddress = "Assets/Settings/InputAxes.asset";

const AtStartUp s_Load("input axes", 0, [] {
    // Without the file there are no axes, and every name reads as 0 until SetAxes is called.
    if (const Held<InputAxes> axes =
            Assets::Exists(AxesAddress) ? Assets::Load<InputAxes>(AxesAddress) : Held<InputAxes>())
        Input::SetAxes(axes->m_Axes);
});

// Both tests rely on the order of KeyCode: keyboard, mouse, then gamepad.
bool IsPad(KeyCode key) { return key >= KeyCode::JoystickButton0; }
bool IsMouse(KeyCode key) { return key >= KeyCode::MouseLeft && key < KeyCode::JoystickButton0; }

bool IsPress(const Change& change) {
    return change.key == KeyCode::None ? change.phase == TouchPhase::Began : change.isDown;
}

/// False when it has to wait for the next frame, because this one already has another change of the same key.
bool ApplyKey(const Change& change) {
    const size_t i = size_t(change.key);
    if (s.changed[i]) return false;
    // A change to the state the key already has is done with, and does not count as a press or
    // release.
    if (s.held[i] == change.isDown) return true;
    s.held[i] = change.isDown;
    s.changed[i] = true;
    if (IsMouse(change.key)) s.clicks[i - size_t(KeyCode::MouseLeft)] = change.position;
    // Only presses choose the device, so releasing everything does not switch it.
    if (change.isDown) s.lastDevice = IsPad(change.key) ? InputDevice::Gamepad : InputDevice::KeyboardMouse;
    return true;
}

bool ApplyTouch(const Change& change) {
    const size_t i = std::ranges::find(s.fingers, change.finger) - s.fingers.begin();
    if (i == s.fingers.size()) {
        if (change.phase != TouchPhase::Began) return true; // of a finger that has been released
        // With ids 0 and 2 in use, the new finger gets 1.
        int id = 0;
        while (s.touches.Find([&](const Touch& touch) { return touch.id == id; })) ++id;
        s.touches.Add({id, change.position});
        s.fingers.push_back(change.finger);
        s.lastDevice = InputDevice::Touch;
        return true;
    }
    Touch& touch = s.touches[i];
    const bool isEnd = change.phase == TouchPhase::Ended || change.phase == TouchPhase::Canceled;
    // An ended touch takes nothing more until it is removed, and a touch that began in this frame
    // ends in the next, so its beginning is seen. The comparison relies on Ended and Canceled
    // coming last in TouchPhase.
    if (touch.phase >= TouchPhase::Ended || (isEnd && touch.phase == TouchPhase::Began)) return false;
    // Adds up, as a finger may move several times in one frame.
    touch.delta += change.position - touch.position;
    touch.position = change.position;
    if (isEnd)
        touch.phase = change.phase;
    else if (touch.phase == TouchPhase::Still)
        touch.phase = TouchPhase::Moved;
    return true;
}

void UpdatePointer() {
    Pointer& pointer = s.pointer;
    const bool wasHeld = pointer.isHeld;
    pointer.wentDown = pointer.wentUp = false;
    // A new touch takes the pointer only while nothing holds it; further fingers cannot steal it.
    if (!wasHeld)
        for (size_t i = 0; i < s.fingers.size() && !pointer.isHeld; ++i)
            if (s.touches[i].phase == TouchPhase::Began) {
                pointer.isHeld = s.isPointerTouch = true;
                s.pointerFinger = s.fingers[i];
            }
    if (s.isPointerTouch && pointer.isHeld) {
        // The finger is still listed here: an ended touch stays for one frame, and in that frame
        // it lets go of the pointer.
        const Touch& touch = s.touches[std::ranges::find(s.fingers, s.pointerFinger) - s.fingers.begin()];
        pointer.position = touch.position;
        pointer.isHeld = touch.phase < TouchPhase::Ended;
    } else {
        // After a touch the pointer rests where the finger left, until another device is used.
        if (s.lastDevice != InputDevice::Touch) pointer.position = Input::MousePosition(KeyCode::MouseLeft);
        const bool isHeld = s.held[size_t(KeyCode::MouseLeft)];
        // Without this, the next frame would look for a finger that has already left the list.
        if (isHeld && !wasHeld) s.isPointerTouch = false;
        pointer.isHeld = isHeld;
    }
    pointer.wentDown = pointer.isHeld && !wasHeld;
    pointer.wentUp = !pointer.isHeld && wasHeld;
}

float KeySide(const InputAxis& axis) {
    // KeyCode::None is never held, so unbound keys add nothing. Both sides held together give 0.
    const auto isHeld = [](KeyCode key) { return s.held[size_t(key)]; };
    return float(isHeld(axis.m_Positive) || isHeld(axis.m_OtherPositive)) -
           float(isHeld(axis.m_Negative) || isHeld(axis.m_OtherNegative));
}

bool IsStick(AxisSource source) { return source >= AxisSource::LeftStickX && source <= AxisSource::RightStickY; }

/// How far a stick or trigger counts that is pushed so far on this axis.
float Beyond(float deadZone, float tilt) { return std::max(0.0f, std::abs(tilt) - deadZone) / (1 - deadZone); }

/// Each axis loses its dead zone from the stick's direction, so half a push goes the same way as a full one.
float StickValue(float deadZone, Vector2 stick, float tilt) {
    // Example with dead zone 0.1 and stick (0.6, 0.8): the sides become 0.556 and 0.778, `pushed`
    // is 1, and the x axis gets 0.556 / 0.956 = 0.58. At half the push, (0.3, 0.4), `pushed` is
    // 0.43 and x gets 0.25, in the same direction.
    const float most = std::max(std::abs(stick.x), std::abs(stick.y)), length = stick.Length();
    // Also keeps a centred stick from dividing by a length of 0.
    if (most <= deadZone) return 0;
    const auto along = [&](float side) { return Beyond(deadZone, side / length); };
    const float pushed = Beyond(deadZone, most) / along(most); // 1 when it is pushed all the way
    return std::min(pushed * along(tilt) / Vector2{along(stick.x), along(stick.y)}.Length(), 1.0f);
}

float RawValue(const InputAxis& axis) {
    switch (axis.m_Source) {
    case AxisSource::Keys: return KeySide(axis);
    case AxisSource::MouseX: return s.mouseMovement.x * axis.m_Scale;
    case AxisSource::MouseY: return s.mouseMovement.y * axis.m_Scale;
    case AxisSource::WheelX: return s.wheel.x * axis.m_Scale;
    case AxisSource::WheelY: return s.wheel.y * axis.m_Scale;
    default: break;
    }
    constexpr float Aslant = 0.7f; // what a stick pushed all the way between its axes has on both
    // The larger side of a direction is at least 0.707 of its length. A dead zone of at most 0.7
    // therefore stays below it, and StickValue never divides by 0.
    const float value = s.sticks[size_t(axis.m_Source)], deadZone = Clamp(axis.m_DeadZone, 0, Aslant);
    const bool isLeft = axis.m_Source < AxisSource::RightStickX;
    // Relies on each stick's Y following its X in AxisSource. Triggers do not use the pair.
    const float* stick = &s.sticks[size_t(isLeft ? AxisSource::LeftStickX : AxisSource::RightStickX)];
    const float pushed =
        IsStick(axis.m_Source) ? StickValue(deadZone, {stick[0], stick[1]}, value) : Beyond(deadZone, value);
    // The dead zone works on magnitudes, so the sign is put back here.
    return std::copysign(pushed, value) * axis.m_Scale;
}

void UpdateAxes(float delta) {
    constexpr float StickFall = 0.01f; ///< seconds in which a stick that was let go loses most of its value
    for (auto item : s.values) item.value = {};
    for (AxisState& state : s.axes) {
        const InputAxis& axis = state.axis;
        const float raw = RawValue(axis) * (axis.m_Invert ? -1 : 1);
        if (IsStick(axis.m_Source) && raw == 0) {
            // With a frame of 0.016 s about a fifth is left after one frame. The cut-off below
            // lets it reach exactly 0.
            state.smoothed *= std::exp(-delta / StickFall);
            if (std::abs(state.smoothed) < 1e-5f) state.smoothed = 0;
        } else if (axis.m_Source != AxisSource::Keys)
            state.smoothed = raw;
        else {
            // From -0.4 with the positive key pressed, it goes on from 0 instead of climbing back
            // first.
            if (axis.m_Snap && raw * state.smoothed < 0) state.smoothed = 0;
            // At speed 3 and a frame of 0.1 s, a pressed key moves the value by 0.3.
            state.smoothed = MoveTowards(state.smoothed, raw, (raw != 0 ? axis.m_Speed : axis.m_Fall) * delta);
        }
        AxisValue& value = s.values[state.name];
        // Raw and smoothed are compared separately and may come from different bindings. On a tie
        // the earlier binding stays.
        if (std::abs(raw) > std::abs(value.raw)) value.raw = raw;
        if (std::abs(state.smoothed) > std::abs(value.smoothed)) value.smoothed = state.smoothed;
    }
}

}

bool Input::IsHeld(KeyCode key) { return s.held[size_t(key)]; }
bool Input::WentDown(KeyCode key) { return s.held[size_t(key)] && s.changed[size_t(key)]; }
bool Input::WentUp(KeyCode key) { return !s.held[size_t(key)] && s.changed[size_t(key)]; }
// Clears only the change: IsHeld still answers as before, and MousePosition for this button gives
// the current place again.
void Input::Use(KeyCode key) { s.changed[size_t(key)] = false; }
bool Input::AnyWentDown() { return (s.held & s.changed).any(); }

float Input::Axis(Name axis) {
    const AxisValue* value = s.values.Find(axis);
    return value ? value->smoothed : 0;
}
float Input::RawAxis(Name axis) {
    const AxisValue* value = s.values.Find(axis);
    return value ? value->raw : 0;
}
void Input::SetAxes(const List<InputAxis>& axes) {
    // Smoothing starts over from 0, also for names that stay.
    s.axes.clear();
    s.values.Clear();
    for (const InputAxis& axis : axes) {
        s.axes.push_back({axis.m_Name, axis});
        s.values[axis.m_Name];
    }
}

Vector2 Input::MousePosition() { return s.mouse; }
Vector2 Input::MousePosition(KeyCode button) {
    // Needs a mouse button: for any other key that has changed, at() throws.
    return s.changed[size_t(button)] ? s.clicks.at(size_t(button) - size_t(KeyCode::MouseLeft)) : s.mouse;
}
Vector2 Input::MouseMovement() { return s.mouseMovement; }
Vector2 Input::Wheel() { return s.wheel; }
const List<Touch>& Input::Touches() { return s.touches; }
const Pointer& Input::Pointer() { return s.pointer; }
InputDevice Input::LastDevice() { return s.lastDevice; }
const std::string& Input::TypedText() { return s.typed; }

void Input::Simulate(KeyCode key, bool isDown) {
    // None has to be dropped, as it marks a touch in the queue. The mouse position is taken now,
    // because the mouse may move on before the change is applied.
    if (key != KeyCode::None) s.pending.push_back({.key = key, .isDown = isDown, .position = s.mouse});
}
void Input::SimulateMouse(Vector2 position) {
    s.nextMovement += position - s.mouse;
    s.mouse = position;
}
void Input::SimulateMouseMovement(Vector2 by) { s.nextMovement += by; }
void Input::SimulateWheel(Vector2 notches) { s.nextWheel += notches; }
void Input::SimulateTouch(int64_t finger, TouchPhase phase, Vector2 position) {
    s.pending.push_back({KeyCode::None, false, finger, phase, position});
}
void Input::SimulateStick(AxisSource source, float value) {
    s.sticks.at(size_t(source)) = value;
    // A slightly tilted or drifting stick does not count as use of the gamepad.
    if (std::abs(value) > 0.5f) s.lastDevice = InputDevice::Gamepad;
}
void Input::SimulateText(std::string_view text) { s.nextTyped += text; }
void Input::ReleaseAll() {
    // Releases go through the queue and show up in the next Update; the sticks drop to 0 at once.
    for (size_t i = 0; i < s.held.size(); ++i)
        if (s.held[i]) Simulate(KeyCode(i), false);
    for (size_t i = 0; i < s.fingers.size(); ++i)
        SimulateTouch(s.fingers[i], TouchPhase::Canceled, s.touches[i].position);
    s.sticks.fill(0);
}

void Input::Update(float unscaledDelta) {
    s.changed.reset();
    // Backwards, since removing an entry moves the later ones down.
    for (size_t i = s.fingers.size(); i-- > 0;) {
        Touch& touch = s.touches[i];
        if (touch.phase >= TouchPhase::Ended) {
            s.touches.RemoveAt(i);
            s.fingers.erase(s.fingers.begin() + i);
        } else {
            touch.phase = TouchPhase::Still;
            touch.delta = {};
        }
    }
    // A deferred change also defers all later ones of the same key or finger. Only the last whole press waits: whoever
    // taps faster than the frames would otherwise go on tapping after he has stopped.
    size_t kept = 0;
    for (size_t i = 0; i < s.pending.size(); ++i) {
        // Copied, because the waiting changes are packed into the front of the same vector.
        const Change change = s.pending[i];
        const auto isSame = [&](const Change& earlier) {
            return earlier.key == change.key && earlier.finger == change.finger;
        };
        const auto first = s.pending.begin(), last = first + kept;
        // Three quick taps in one frame are down, up, down, up, down, up. The first down applies
        // and its up waits. The third down then drops the second tap, leaving up, down, up for the
        // following frames.
        if (std::none_of(first, last, isSame) && (change.key == KeyCode::None ? ApplyTouch(change) : ApplyKey(change)))
            continue;
        if (IsPress(change)) {
            const auto waiting =
                std::find_if(first, last, [&](const Change& earlier) { return isSame(earlier) && IsPress(earlier); });
            kept = std::remove_if(waiting, last, isSame) - first;
        }
        s.pending[kept++] = change;
    }
    s.pending.resize(kept);

    s.mouseMovement = std::exchange(s.nextMovement, {});
    s.wheel = std::exchange(s.nextWheel, {});
    if (s.wheel != Vector2()) s.lastDevice = InputDevice::KeyboardMouse;
    // Swapping keeps both buffers' memory for reuse.
    std::swap(s.typed, s.nextTyped);
    s.nextTyped.clear();
    UpdatePointer();
    UpdateAxes(unscaledDelta);
}

}

ENGINE_DESCRIBE_ENUM(engine::KeyCode) {
    using engine::KeyCode;
    type.values.push_back({"None", 0});
// Names come from the same lists as the enum, so the two cannot drift apart.
#define ENGINE_KEY(name, place) type.values.push_back({#name, int(KeyCode::name)});
    ENGINE_KEYBOARD(ENGINE_KEY)
#undef ENGINE_KEY
#define ENGINE_KEY(name) type.values.push_back({#name, int(KeyCode::name)});
    ENGINE_BUTTONS(ENGINE_KEY)
#undef ENGINE_KEY
}

ENGINE_DESCRIBE_ENUM(engine::AxisSource) {
    // Matched to AxisSource by position, so the order must be the same as in the enum.
    const char* names[] = {"Keys",       "MouseX",      "MouseY",      "WheelX",      "WheelY",      "LeftStickX",
                           "LeftStickY", "RightStickX", "RightStickY", "LeftTrigger", "RightTrigger"};
    for (int i = 0; i < int(std::size(names)); ++i) type.values.push_back({names[i], i});
}

ENGINE_DESCRIBE(engine::InputAxes) { ENGINE_FIELD(m_Axes); }

ENGINE_DESCRIBE(engine::InputAxis) {
    using engine::InputAxis;
    // SetAxes uses it as the name under which Axis and RawAxis find the value.
    ENGINE_FIELD(m_Name);
    ENGINE_FIELD(m_Source);
    ENGINE_FIELD(m_Positive);
    ENGINE_FIELD(m_Negative);
    ENGINE_FIELD(m_OtherPositive);
    ENGINE_FIELD(m_OtherNegative);
    ENGINE_FIELD(m_Speed);
    ENGINE_FIELD(m_Fall);
    ENGINE_FIELD(m_Snap);
    ENGINE_FIELD(m_DeadZone);
    ENGINE_FIELD(m_Scale);
    ENGINE_FIELD(m_Invert);
}
