#pragma once
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace engine {

/// A single-line text input. Selecting it starts text input, which shows a phone's keyboard. With a gamepad the submit
/// button begins and ends spelling: up and down turn the last letter, right adds one, left takes one away.
class InputField final : public Selectable, public IPointerClick, public ISubmit {
    ENGINE_TYPE(InputField)
public:
    enum class Accepts : uint8_t { Anything, Digits, Name }; ///< names: letters, digits, spaces and - ' .

    const std::string& GetText() const { return m_Text; }
    /// Cut to the limit; acts like the player's change when it differs.
    void SetText(std::string text);
    void SetLimit(int signs) {
        m_Limit = signs;
        SetText(m_Text);
    }
    void SetAccepts(Accepts what) { m_Accepts = what; }
    /// The text that shows it, and one that is seen while it is empty.
    void SetParts(const Ref<Text>& label, const Ref<Text>& placeholder);
    Event<const std::string&>& Changed() { return m_Changed; }
    /// The player pressed enter, or a phone's "done".
    Event<const std::string&>& Submitted() { return m_Submitted; }
    bool IsTyping() const { return m_IsTyping; }
    /// Some field has the focus: keys type text instead of triggering actions.
    static bool IsAnyTyping();

    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnLateFrame(float) override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent&) override {}
    void OnSelect(const SelectionEvent& event) override;
    void OnDeselect(const SelectionEvent& event) override;
    void OnSubmit(const SelectionEvent&) override;
    void OnMove(MoveDirection direction) override;

private:
    bool Takes(char32_t sign) const;
    void Write(std::string text, size_t caret);
    void Type(std::string_view typed);
    void EditByKeys();
    void Show();
    void ShowCaret();
    void EndTyping();
    void Turn(int steps); ///< the last letter

    Event<const std::string&> m_Bound, m_Changed, m_BoundSubmitted, m_Submitted;
    std::string m_Text;
    Ref<Text> m_Label, m_Placeholder;
    int m_Limit = 0; ///< characters; 0 for no limit
    Accepts m_Accepts = Accepts::Anything;

    Ref<Graphic> m_Caret;
    size_t m_CaretAt = 0; ///< byte of the text
    bool m_IsTyping = false, m_IsSpelling = false;
    bool m_IsAllSelected = false; ///< the next sign replaces the text: a number is seldom continued
    double m_CaretShown = 0;      ///< real time since which it blinks
    double m_NextRepeat = 0;      ///< real time at which a held key counts again
};

}
