#pragma once
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace engine {

/// One of several, chosen from a list that opens over everything else.
class Dropdown final : public Selectable, public IPointerClick, public ISubmit, public ICancel {
    ENGINE_TYPE(Dropdown)
public:
    const List<std::string>& Options() const { return m_Options; }
    void SetOptions(const List<std::string>& options);
    int Value() const { return m_Value; }
    /// Acts like the player's choice when it differs.
    void SetValue(int value);
    Event<int>& Changed() { return m_Changed; }
    /// `label` shows the choice. `list` is the hidden original of what opens; in it the first button is a row, whose
    /// first text names an option.
    void SetParts(const Ref<Text>& label, const Ref<RectTransform>& list);

    bool IsOpen() const { return bool(m_Opened); }
    void Open();
    void Close();

    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnSubmit(const SelectionEvent&) override { Open(); }
    void OnCancel(const SelectionEvent&) override { Close(); }

private:
    void Show();

    Event<int> m_Bound, m_Changed;
    List<std::string> m_Options;
    int m_Value = 0;
    Ref<Text> m_Label;
    Ref<RectTransform> m_List;
    Ref<engine::Sceneling> m_Opened; ///< covers the canvas, so that a press beside the list closes it
};

}
