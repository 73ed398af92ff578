/*
 * A single-line text field. Selecting it begins typing; then each late frame takes the typed text,
 * handles editing keys and places the caret. Edits of all kinds end in Write, which applies the
 * limit, moves the caret and tells the listeners, but does not filter: Type does that with Takes.
 * The caret is a byte offset into UTF-8 text and has to stay on the start of a character. On a
 * gamepad, submit switches spelling on and off, and moves then change the last character.
 */
#include "engine/ui/InputField.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"

ENGINE_DESCRIBE_ENUM(engine::InputField::Accepts) { type.values = {{"Anything", 0}, {"Digits", 1}, {"Name", 2}}; }
ENGINE_DESCRIBE(engine::InputField) {
    ENGINE_FIELD(m_Text);
    ENGINE_FIELD(m_Label);
    ENGINE_FIELD(m_Placeholder);
    ENGINE_FIELD(m_Limit);
    ENGINE_FIELD(m_Accepts);
    type.Event("Changed", &InputField::m_Bound);
    type.Event("Submitted", &InputField::m_BoundSubmitted);
    type.Operation("SetText", &InputField::SetText);
}

namespace engine {
namespace {

Ref<InputField> s_Typing;

// Bytes of the form 10xxxxxx continue a character.
bool IsInside(std::string_view text, size_t at) { return at < text.size() && (uint8_t(text[at]) & 0xC0) == 0x80; }
// Start of the character before a position; 0 stays 0. In "aé", three bytes long, 3 steps over the
// second byte of é and gives 1.
size_t Before(std::string_view text, size_t at) {
    while (at > 0 && IsInside(text, --at)) {
    }
    return at;
}
// End of the character that starts here, or the text's size.
size_t Behind(std::string_view text, size_t at) {
    while (at < text.size() && IsInside(text, ++at)) {
    }
    return at;
}

}

bool InputField::IsAnyTyping() { return bool(s_Typing); }

bool InputField::Takes(char32_t sign) const {
    if (sign < 32 || sign == 127) return false;
    const bool isDigit = sign >= '0' && sign <= '9';
    if (m_Accepts == Accepts::Digits) return isDigit;
    // The unsigned subtraction wraps for signs below 'a', so one comparison checks both ends: 'B'
    // | 32 is 98, which gives 1.
    if (m_Accepts == Accepts::Name)
        return isDigit || (sign | 32) - 'a' < 26 || sign >= 0xC0 || sign == ' ' || sign == '-' || sign == '\'' ||
               sign == '.';
    return true;
}

void InputField::Write(std::string text, size_t caret) {
    // The limit counts characters, not bytes, and 0 or less means none.
    if (m_Limit > 0) {
        size_t end = 0;
        for (int i = 0; i < m_Limit && end < text.size(); ++i) end = Behind(text, end);
        text.resize(end);
    }
    m_IsAllSelected = false;
    m_CaretAt = std::min(caret, text.size());
    m_CaretShown = Time::UnscaledNow();
    // Comes after the caret is set: the arrow keys pass the same text just to move it, and no
    // event is raised.
    if (text == m_Text) return;
    m_Text = std::move(text);
    Show();
    // The first event's listeners may destroy this field, so it is checked before the second one.
    const Ref<InputField> self = this;
    const std::string now = m_Text; // a listener may write again
    m_Bound.Raise(now);
    if (self) m_Changed.Raise(now);
}

void InputField::SetText(std::string text) {
    const size_t end = text.size();
    Write(std::move(text), end);
}

void InputField::Type(std::string_view typed) {
    std::string taken;
    for (size_t at = 0; at < typed.size();) {
        const size_t next = Behind(typed, at);
        char32_t sign = uint8_t(typed[at]);
        // A stand-alone value is enough for longer characters: it passes for Name and Anything and
        // fails for Digits.
        if (next - at > 1) sign = 0x100; // any letter beyond plain ones
        if (Takes(sign)) taken += typed.substr(at, next - at);
        at = next;
    }
    if (taken.empty()) return;
    if (m_IsAllSelected) return Write(taken, taken.size());
    std::string text = m_Text;
    text.insert(m_CaretAt, taken);
    // When the field is full, text inserted before the end pushes the tail out: with a limit of 3,
    // "x" at the start of "abc" gives "xab".
    Write(std::move(text), m_CaretAt + taken.size());
}

void InputField::EditByKeys() {
    const double now = Time::UnscaledNow();
    // True on the press, again after 0.45 seconds of holding and then about every 0.04. A true
    // answer moves the repeat time on, so a push must be acted on when it is reported.
    const auto isPushed = [&](KeyCode key) {
        if (Input::WentDown(key)) {
            m_NextRepeat = now + 0.45;
            return true;
        }
        if (!Input::IsHeld(key) || now < m_NextRepeat) return false;
        m_NextRepeat = now + 0.04;
        return true;
    };
    const size_t before = Before(m_Text, m_CaretAt), behind = Behind(m_Text, m_CaretAt);
    if (m_IsAllSelected && (isPushed(KeyCode::Backspace) || isPushed(KeyCode::Delete)))
        Write({}, 0);
    else if (isPushed(KeyCode::Backspace))
        Write(m_Text.substr(0, before) + m_Text.substr(m_CaretAt), before);
    else if (isPushed(KeyCode::Delete))
        Write(m_Text.substr(0, m_CaretAt) + m_Text.substr(behind), m_CaretAt);
    else if (isPushed(KeyCode::Left))
        Write(m_Text, before);
    else if (isPushed(KeyCode::Right))
        Write(m_Text, behind);
    else if (isPushed(KeyCode::Home))
        Write(m_Text, 0);
    else if (isPushed(KeyCode::End))
        Write(m_Text, m_Text.size());
    if (Input::WentDown(KeyCode::Enter) || Input::WentDown(KeyCode::PadEnter)) {
        const Ref<InputField> self = this;
        // Taken after this frame's edits and copied, as a listener may change the text.
        const std::string text = m_Text;
        m_BoundSubmitted.Raise(text);
        if (self) m_Submitted.Raise(text);
    }
}

void InputField::SetParts(const Ref<Text>& label, const Ref<Text>& placeholder) {
    m_Label = label;
    m_Placeholder = placeholder;
    Show();
}

void InputField::Show() {
    if (m_Label) {
        m_Label->SetTags(false);
        m_Label->SetWrapped(false);
        m_Label->SetText(m_Text);
    }
    if (m_Placeholder) m_Placeholder->SetEnabled(m_Text.empty());
}

void InputField::ShowCaret() {
    if (!m_Label) return;
    // Made on first use as a child of the label, so it scrolls along with the text. Presses pass
    // through it.
    if (!m_Caret) {
        const Ref<RectTransform> rect =
            RectTransform::Create("Caret", m_Label->Frame(), {2, m_Label->FontSize() * 1.2f});
        m_Caret = rect->Sceneling()->AddComponent<Image>();
        m_Caret->SetHitTarget(false);
    }
    const Ref<RectTransform> frame = m_Label->Frame(), caret = m_Caret->Frame();
    const TextLayout& layout = m_Label->Layout();
    const TextLayout::Line& line = layout.lines[0];
    const Vector2 start = m_Label->LineStart(line);
    const float x = start.x + layout.XOf(line, uint32_t(m_CaretAt));
    // With everything selected the caret doubles as the highlight: as wide as the text, centred on
    // it and mostly transparent.
    const float selected = m_IsAllSelected ? layout.XOf(line, uint32_t(m_Text.size())) : 0;
    Color color = m_Label->GetColor();
    if (m_IsAllSelected) color.a *= 0.35f;
    caret->SetSizeDelta({std::max(2.0f, selected), m_Label->FontSize() * 1.2f});
    caret->Sceneling()->SetLocalPosition(
        {m_IsAllSelected ? start.x + selected / 2 : x, start.y + m_Label->FontSize() * 0.36f, 0});
    m_Caret->SetColor(color);
    // Visible for the first 0.6 of every second since the last write, so it stays on while the
    // player types.
    m_Caret->SetEnabled(m_IsTyping && (m_IsAllSelected || std::fmod(Time::UnscaledNow() - m_CaretShown, 1.0) < 0.6));

    // A text longer than its window moves so that the caret is seen.
    const Ref<RectTransform> window = frame->Parent();
    if (!window || !window->FindComponent<RectMask>()) return;
    const Rect view = window->LocalRect();
    const float place = frame->Sceneling()->LocalPosition().x + x;
    // How far the text must move for the caret to be in view. With a view from 0 to 100, a caret
    // at 120 gives -24 and one at -10 gives 12.
    const float by = std::max(view.x + 2 - place, 0.0f) + std::min(view.x + view.width - 4 - place, 0.0f);
    const float text = line.advance + 6, fromStart = frame->AnchoredPosition().x + by;
    // A text that fits goes back to 0. A longer one never moves beyond 0, which would leave a gap
    // at its start.
    frame->SetAnchoredPosition({text <= view.width ? 0 : std::min(0.0f, fromStart), frame->AnchoredPosition().y});
}

void InputField::OnObjectEnabled() {
    Selectable::OnObjectEnabled();
    m_CaretAt = std::min(m_CaretAt, m_Text.size());
    Show();
}

void InputField::OnObjectDisabled() {
    EndTyping();
    Selectable::OnObjectDisabled();
}

void InputField::OnLateFrame(float) {
    if (!m_IsTyping) return;
    Type(Input::TypedText());
    EditByKeys();
    // Asked again because a listener of the keys' events may have ended the typing.
    if (m_IsTyping) ShowCaret();
}

void InputField::OnPointerDown(const PointerEvent& event) {
    m_IsAllSelected = false; // a second press is about a single letter
    Selectable::OnPointerDown(event);
    // Also where the focus does not come by itself: a press is how a mouse or a finger begins to type.
    if (event.button == PointerButton::Left && IsInteractable()) Select();
    if (!m_IsTyping || !m_Label) return;
    // The caret goes to the letter under the finger.
    const std::optional<float> part = PartAlong(*m_Label->Frame(), event.position, SlideDirection::LeftToRight);
    if (!part) return;
    const TextLayout& layout = m_Label->Layout();
    const TextLayout::Line& line = layout.lines[0];
    // From a fraction of the label's width to a distance from the line's start, the measure XOf
    // uses.
    const float x = m_Label->Frame()->LocalRect().x + *part * m_Label->Frame()->Width() - m_Label->LineStart(line).x;
    size_t nearest = 0;
    // Tries each character boundary including the end, where the extra 1 leaves the loop, as
    // Behind would stay at the size.
    for (size_t at = 0; at <= m_Text.size(); at = at < m_Text.size() ? Behind(m_Text, at) : at + 1)
        if (std::abs(layout.XOf(line, uint32_t(at)) - x) < std::abs(layout.XOf(line, uint32_t(nearest)) - x))
            nearest = at;
    m_CaretAt = nearest;
}

void InputField::OnSelect(const SelectionEvent& event) {
    Selectable::OnSelect(event);
    if (!IsInteractable()) return;
    m_IsTyping = true;
    // Numbers start fully selected, so the first digit typed replaces the old value.
    m_IsAllSelected = m_Accepts == Accepts::Digits && !m_Text.empty();
    m_CaretAt = m_Text.size();
    m_CaretShown = Time::UnscaledNow();
    s_Typing = this;
    Input::SetTyping(true);
}

void InputField::OnDeselect(const SelectionEvent& event) {
    EndTyping();
    Selectable::OnDeselect(event);
}

void InputField::EndTyping() {
    m_IsSpelling = false;
    // Disabling and deselecting both come here; the second call ends at this line.
    if (!std::exchange(m_IsTyping, false)) return;
    // Another field may have begun typing already; its state must not be cleared.
    if (s_Typing == this) {
        s_Typing = {};
        Input::SetTyping(false);
    }
    if (m_Caret) m_Caret->SetEnabled(false);
}

void InputField::OnSubmit(const SelectionEvent&) {
    if (Input::LastDevice() != InputDevice::Gamepad || !m_IsTyping) return;
    m_IsSpelling = !m_IsSpelling;
    // An empty field gets its first sign at once, so there is something to turn.
    if (m_IsSpelling && m_Text.empty()) Turn(0);
}

void InputField::Turn(int steps) {
    static const std::string letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz -'.0123456789";
    const std::string signs = m_Accepts == Accepts::Digits ? "0123456789" : letters;
    const size_t last = Before(m_Text, m_Text.size()), at = signs.find(m_Text.substr(last));
    // Adding the size first keeps a step back from going below zero: digit 0 with -1 gives (0 + 10
    // - 1) % 10 = 9. An unlisted last character is replaced by the first sign.
    const size_t next =
        m_Text.empty() || at == std::string::npos ? 0 : (at + signs.size() + size_t(steps)) % signs.size();
    const std::string text = m_Text.substr(0, last) + signs[next];
    Write(text, text.size());
}

void InputField::OnMove(MoveDirection direction) {
    if (Input::LastDevice() != InputDevice::Gamepad) return; // keys write
    if (!m_IsSpelling) return Selectable::OnMove(direction);
    if (direction == MoveDirection::Up || direction == MoveDirection::Down) {
        Turn(direction == MoveDirection::Up ? -1 : 1);
    } else if (direction == MoveDirection::Right) {
        // Right appends a sign to turn from, and Write cuts it off again at the limit. Left
        // removes the last character.
        const std::string text = m_Text + (m_Accepts == Accepts::Digits ? '0' : 'a');
        Write(text, text.size());
    } else if (!m_Text.empty()) {
        const std::string text = m_Text.substr(0, Before(m_Text, m_Text.size()));
        Write(text, text.size());
    }
}

}
