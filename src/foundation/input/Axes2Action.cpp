/*
 * Merges sticks, mouse, keys and touch into one two-axis value and into clicks for four
 * directions. Bindings sit in an analog, a digital and a touch list; GetAxes normally asks touch,
 * analog and digital in turn, and the first with an answer wins. UpdateStates glides the digital
 * value and, if movement is reported, gathers it for the physics steps. OnUpdateFinal turns the
 * same sources into repeating clicks. PreInit must come before bindings are added, as it sets the
 * services and empties the lists.
 */
#include "foundation/input/Axes2Action.h"
#include "engine/loop/Time.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputActionsEventSystemExtension.h"
#include "foundation/input/InputCacher.h"
#include "foundation/input/InputsUpdater.h"
#include "foundation/input/hints/InputHelperManager.h"

namespace App {

using engine::Time;
using engine::Vector2;

Axes2Action::Axes2Action(std::string name) : InputAction(std::move(name)) {
    const Vector2 axes[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};
    // Axes2UsedDirection indexes this array, so its order must be the order of the axes above: a
    // push of (0.8, 0.1) gives 0.8, -0.8, 0.1 and -0.1.
    for (int i = 0; i < 4; ++i) m_stickClicks[i].Axis = axes[i];
}

void Axes2Action::PreInit(const InputServices& services, float virtualAxisSpeed, bool snapHorizontalAxis,
                          bool snapVerticalAxis) {
    m_services = services;
    services.updater->OnHybridUpdateSecondary.AddUnique(this, &Axes2Action::UpdateStates);
    services.updater->OnUpdateFinal.AddUnique(this, &Axes2Action::OnUpdateFinal);
    Clear();
    m_virtualHorizontalAxisHandler = VirtualAxisHandler(virtualAxisSpeed, snapHorizontalAxis);
    m_virtualVerticalAxisHandler = VirtualAxisHandler(virtualAxisSpeed, snapVerticalAxis);
}

void Axes2Action::Clear() {
    m_axes2Items.Clear();
    m_digitalAxes2Items.Clear();
    m_touchAxes2Items.Clear();
    ClearDigitalAxes();
}

void Axes2Action::ResetVirtualAxis() {
    m_virtualHorizontalAxisHandler.Reset();
    m_virtualVerticalAxisHandler.Reset();
}

// Const, because the getters call it: touch or analog input cuts off what the keys were still
// gliding.
void Axes2Action::ClearDigitalAxes() const {
    m_virtualHorizontalAxisHandler.Reset();
    m_virtualVerticalAxisHandler.Reset();
    m_digitalAxes2Touched = false;
}

void Axes2Action::AddKeyboardAxes2(engine::Name horizontalAxis, engine::Name verticalAxis,
                                   const Axes2Modulation& modulation, InputConditions conditions,
                                   engine::List<CombinationItem> combinations, ControllerType controllerType) {
    InputCacher& cacher = *m_services.cacher;
    (modulation.isDigital ? m_digitalAxes2Items : m_axes2Items)
        .Add({{std::move(conditions), std::move(combinations)},
              modulation,
              cacher.GetAxisIndex(horizontalAxis),
              cacher.GetAxisIndex(verticalAxis),
              {},
              controllerType});
}

void Axes2Action::AddTouchscreenAxes2(const engine::Ref<IAxes2TouchInput>& axes, const Axes2Modulation& modulation,
                                      InputConditions conditions, ControllerType controllerType) {
    // Touch items have no axis indices; the -1 must not reach AxesOf, which does not check.
    m_touchAxes2Items.Add({{std::move(conditions)}, modulation, -1, -1, axes, controllerType});
}

Vector2 Axes2Action::AxesOf(const Axes2InputItem& item) const {
    const engine::List<float>& axes = m_services.cacher->GetAxisStates();
    return {axes[item.xAxisIndex], axes[item.yAxisIndex]};
}

bool Axes2Action::IsMoved(const Axes2InputItem& item) const {
    const Vector2 axes = AxesOf(item);
    return (axes.x != 0 || axes.y != 0) && Match(item.conditions) && IsHeldTogether(item);
}

static Vector2 Modulate(Vector2 axes, const Axes2Modulation& modulation) {
    if (modulation.invertHorizontal) axes.x = -axes.x;
    if (modulation.invertVertical) axes.y = -axes.y;
    // simulateScreenPad turns a held position into a path per frame. With multipliers 1 and 3, a
    // push of length 0.5 and a frame of 0.02 s, the factor is 2 * 0.02 = 0.04, so (0.5, 0) becomes
    // (0.02, 0). multiplyAxes2ByMin takes the minimum instead, whatever the length.
    float factor = modulation.simulateScreenPad ? Time::Delta() : 1;
    if (modulation.multiplyAxes2ByMin)
        factor *= modulation.minAxes2Multiplier;
    else if (modulation.simulateScreenPad)
        factor *=
            engine::Lerp(modulation.minAxes2Multiplier, modulation.maxAxes2Multiplier, std::min(axes.Length(), 1.0f));
    return axes * factor;
}

std::optional<Vector2> Axes2Action::TouchAxes() const {
    // The first touched item wins even at (0, 0), since a value of zero is an answer and an empty
    // optional is not.
    for (const Axes2InputItem& item : m_touchAxes2Items) {
        if (!Match(item.conditions) || !item.axes2TouchInput->Touched()) continue;
        ClearDigitalAxes();
        return Modulate(item.axes2TouchInput->GetAxes(), item.modulation);
    }
    return {};
}

std::optional<Vector2> Axes2Action::AnalogAxes() const {
    for (const Axes2InputItem& item : m_axes2Items) {
        if (!IsMoved(item)) continue;
        ClearDigitalAxes();
        const Vector2 axes = Modulate(AxesOf(item), item.modulation);
        // A weak push, up to 0.25 after modulation, still moves the axes but does not switch the
        // current controller.
        if (axes.Length() > 0.25f && m_services.helperManager)
            m_services.helperManager->SwitchCurrentController(item.controllerType == ControllerType::Gamepad
                                                                  ? ControllerType::Gamepad
                                                                  : ControllerType::KeyboardMouse);
        return axes;
    }
    return {};
}

std::optional<Vector2> Axes2Action::DigitalAxes() const {
    if (!m_digitalAxes2Touched) return {};
    return Modulate({m_virtualHorizontalAxisHandler.Value(), m_virtualVerticalAxisHandler.Value()},
                    m_digitalAxes2Modulation);
}

/// The steps of a frame share what was moved before it, in proportion to their time. What they leave, the next ones
/// get.
float Axes2Action::UsedBefore(int64_t step) const {
    // With 0.05 s gathered, steps of 0.02 s and first step 10, this gives 0, 0.4, 0.8 and 1 for
    // steps 10 to 13, so three steps get 40, 40 and 20 percent. No time means that everything is
    // used.
    return m_MovementTime > 0
               ? std::min(float(std::max<int64_t>(step - m_FirstStep, 0)) * Time::PhysicsDelta() / m_MovementTime, 1.0f)
               : 1;
}

Vector2 Axes2Action::GetAxes() const {
    if (IsDelayed() || !IsAvailable()) return {};
    // In a physics step touch is not asked, because its path is already in m_Movement. The share
    // depends on the step alone, so repeated reads in one step agree. Without movement the step
    // reads sticks and keys directly.
    if (m_ReportsMovement && Time::IsInPhysicsStep()) {
        const int64_t step = Time::PhysicsStep();
        if (m_Movement != Vector2()) return m_Movement * (UsedBefore(step + 1) - UsedBefore(step));
    } else if (const auto axes = TouchAxes()) {
        return *axes;
    }
    if (const auto axes = AnalogAxes()) return *axes;
    return DigitalAxes().value_or(Vector2());
}

bool Axes2Action::Touched() const {
    return IsAvailable() &&
           (m_digitalAxes2Touched ||
            std::ranges::any_of(m_axes2Items, [&](const Axes2InputItem& item) { return IsMoved(item); }) ||
            std::ranges::any_of(m_touchAxes2Items, [&](const Axes2InputItem& item) {
                return Match(item.conditions) && item.axes2TouchInput->Touched();
            }));
}

static int Sign(float value) { return (value > 0) - (value < 0); }

void Axes2Action::AccumulateMovement() {
    constexpr float Longest = 1.0f / 3;            // seconds; no frame has physics steps for more
    const bool isInStep = Time::IsInPhysicsStep(); // the frame's first: input is sampled there
    const int64_t now = Time::PhysicsStep();
    // The current step has not had its share yet when this runs inside it; outside, it has. In the
    // example of UsedBefore, called after step 11, 0.2 is left: a fifth of the movement and 0.01 s
    // go over into the new frame.
    const float left = 1 - UsedBefore(isInStep ? now : now + 1);
    m_Movement = left > 1e-3f ? m_Movement * left : Vector2();
    m_MovementTime = m_MovementTime * left + std::min(Time::UnscaledDelta(), Longest) * Time::Scale();
    m_FirstStep = isInStep ? now : now + 1;
    for (Axes2InputItem& item : m_touchAxes2Items) {
        // The path is remembered even when the conditions fail, so what was moved then does not
        // arrive later as a jump.
        const Vector2 path = item.axes2TouchInput->Path(), moved = path - std::exchange(item.path, path);
        if (Match(item.conditions)) m_Movement += moved;
    }
    const Axes2InputItem* mouse = m_axes2Items.Find(
        [&](const Axes2InputItem& item) { return item.controllerType != ControllerType::Gamepad && IsMoved(item); });
    if (mouse) m_Movement += Modulate(AxesOf(*mouse), mouse->modulation);
    constexpr float Paused = 0.01f; // of the normal speed
    if (Time::Scale() < Paused) {   // what was moved then does not turn anything afterwards
        m_Movement = {};
        m_MovementTime = 0;
    }
}

void Axes2Action::UpdateStates(float deltaTime) {
    if (m_ReportsMovement) AccumulateMovement();
    const Axes2InputItem* moved = m_digitalAxes2Items.Find([&](const Axes2InputItem& item) { return IsMoved(item); });
    const Vector2 target = moved ? AxesOf(*moved) : Vector2();
    if (moved) m_digitalAxes2Modulation = moved->modulation;
    m_virtualHorizontalAxisHandler.UpdateValue(deltaTime, Sign(target.x));
    m_virtualVerticalAxisHandler.UpdateValue(deltaTime, Sign(target.y));
    // It goes on while it glides back.
    m_digitalAxes2Touched =
        moved || m_virtualHorizontalAxisHandler.Value() != 0 || m_virtualVerticalAxisHandler.Value() != 0;
}

/// As it is now, for a new screen has cleared what was sampled. What pushes it may count there for the first time.
bool Axes2Action::IsPushed(Vector2 direction) const {
    const auto isPushed = [&](const Axes2InputItem& item) {
        const Vector2 axes{m_services.cacher->AxisNow(item.xAxisIndex), m_services.cacher->AxisNow(item.yAxisIndex)};
        return Dot(axes, direction) > AXIS_VALUE_TO_RELEASE;
    };
    return std::ranges::any_of(m_axes2Items, isPushed) || std::ranges::any_of(m_digitalAxes2Items, isPushed);
}

/// What was pushed for something else, before anybody listened, must come back to the middle first. Only a repeating
/// click goes on, from one screen to the next.
void Axes2Action::AddOnStickClickListener(const engine::Listener<>& listener, Axes2UsedDirection direction) {
    constexpr double Handover = 0.1; // seconds
    StickClickAction& click = m_stickClicks[int(direction)];
    // m_delayTimer is when the next repetition is due, so with 10.0 this holds until 10.1.
    const bool isRepeating = click.WasClicked && m_delayTimer > Time::UnscaledNow() - Handover;
    // Must come before the listener is added, because only the first one may mark the click.
    if (click.OnClick.IsEmpty() && !isRepeating && IsPushed(click.Axis)) click.IsHeldOver = true;
    click.OnClick.Add(listener);
}
void Axes2Action::RemoveOnStickClickListener(const engine::Listener<>& listener, Axes2UsedDirection direction) {
    m_stickClicks[int(direction)].OnClick.Remove(listener);
}

void Axes2Action::RemoveAllOnStickClickListeners(Axes2UsedDirection direction) {
    m_stickClicks[int(direction)].OnClick.RemoveWhere(
        [](const engine::Listener<>& listener) { return !listener.Owner().Is<InputActionsEventSystemExtension>(); });
}

void Axes2Action::OnUpdateFinal() {
    // Without listeners nothing is read, which also avoids the side effects of reading: cut glides
    // and a switched controller.
    if (std::ranges::all_of(m_stickClicks, [](const StickClickAction& click) { return click.OnClick.IsEmpty(); }))
        return;
    // The mark is just taken away here, once the push has fallen back; it is set when a listener
    // is added.
    for (StickClickAction& click : m_stickClicks) click.IsHeldOver = click.IsHeldOver && IsPushed(click.Axis);
    // Evaluated from left to right: touch or analog input clears the digital one first, so
    // DigitalAxes then gives nothing.
    const std::optional<Vector2> found[] = {TouchAxes(), AnalogAxes(), DigitalAxes()};
    if (std::ranges::none_of(found, [](const auto& axes) { return axes.has_value(); }))
        return; // a key that is let go at once is still clicked: the next press waits as a repetition does
    const auto input = ServiceLocator::GetInput();
    if (input && (input->RightStickButton.GetButton() || input->LeftStickButton.GetButton())) return;

    Vector2 pushed;
    for (const auto& axes : found)
        if (axes && axes->Length() > pushed.Length()) pushed = *axes;
    const bool isKeyboard = InputHelperManager::IsKeyboard();
    if (isKeyboard) {
        pushed = {float(Sign(pushed.x)), float(Sign(pushed.y))};
        for (const Axes2InputItem& item : m_axes2Items)
            for (const int index : {item.xAxisIndex, item.yAxisIndex}) m_services.cacher->ResetAxisStateAtIndex(index);
    }
    for (StickClickAction& click : m_stickClicks) {
        if (click.IsHeldOver) continue;
        const float value = Dot(pushed, click.Axis);
        // Between the two thresholds nothing changes, so a push that trembles there neither clicks
        // anew nor releases.
        if (value > AXIS_VALUE_TO_CLICK && (!click.WasClicked || Time::UnscaledNow() > m_delayTimer)) {
            // Reads WasClicked before it is set: the first click is followed by a double delay,
            // later ones by a single one, so a held push clicks at about 0, 2, 3 and 4 delays. One
            // timer serves all four directions.
            m_delayTimer = Time::UnscaledNow() + AXIS_CLICKS_DELAY * (click.WasClicked ? 1 : 2);
            click.WasClicked = true;
            // Raised last, for a listener may open a new screen, and AddOnStickClickListener reads
            // both values set above.
            click.OnClick.Raise();
        } else if (value < AXIS_VALUE_TO_RELEASE) {
            click.WasClicked = false;
        }
    }
}

}
