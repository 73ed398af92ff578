/*
 * Keeps a chosen index into a list of options and shows its text in a label. Opening lays a
 * transparent button over the whole canvas and puts a clone of the hidden list on it, with one row
 * per option. A click on a row or beside the list goes through `Close`, which destroys the cover
 * and the list with it; a row then passes its index to `SetValue`, which tells the listeners.
 */
#include "engine/ui/Dropdown.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasTree.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

ENGINE_DESCRIBE(engine::Dropdown) {
    ENGINE_FIELD(m_Options);
    ENGINE_FIELD(m_Value);
    ENGINE_FIELD(m_Label);
    ENGINE_FIELD(m_List);
    type.Event("Changed", &Dropdown::m_Bound);
    type.Operation("SetValue", &Dropdown::SetValue);
}

namespace engine {

void Dropdown::SetOptions(const List<std::string>& options) {
    m_Options = options;
    Close();
    // No event is raised here, even when the value changes: with three options left, 4 becomes 2.
    // An empty list gives 0.
    m_Value = std::clamp(m_Value, 0, std::max(0, options.Count() - 1));
    Show();
}

void Dropdown::SetValue(int value) {
    value = std::clamp(value, 0, std::max(0, m_Options.Count() - 1));
    if (value == m_Value) return;
    m_Value = value;
    Show();
    // A listener of the bound event may destroy this dropdown, so `self` is checked before another
    // member is touched.
    const Ref<Dropdown> self = this;
    m_Bound.Raise(value);
    if (self) m_Changed.Raise(value);
}

void Dropdown::SetParts(const Ref<Text>& label, const Ref<RectTransform>& list) {
    m_Label = label;
    m_List = list;
    if (list) list->Sceneling()->SetActive(false);
    Show();
}

void Dropdown::Show() {
    if (m_Label) m_Label->SetText(m_Value < m_Options.Count() ? m_Options[m_Value] : "");
}

void Dropdown::Open() {
    const Ref<Canvas> canvas = Canvas::Of(Sceneling());
    if (m_Opened || !m_List || !canvas || m_Options.IsEmpty() || !IsInteractable()) return;
    ArrangeBelow(*canvas->Sceneling(), false); // it may be opened before it was ever drawn
    const Ref<RectTransform> cover = RectTransform::Create("Open list", canvas->Frame());
    cover->Fill();
    m_Opened = cover->Sceneling();
    m_Opened->AddComponent<Image>()->SetColor(Color::Clear);
    const Ref<Button> beside = m_Opened->AddComponent<Button>();
    beside->SetNavigation(Navigation::None);
    beside->Clicked().Add(this, &Dropdown::Close);

    // The clone starts beside its original, so that its size and place can be read there before it
    // moves to the cover.
    const Ref<engine::Sceneling> copy = m_List->Sceneling()->Clone(m_List->Sceneling()->Parent());
    const Ref<RectTransform> list = RectTransform::Of(copy);
    copy->SetActive(true);
    const Ref<Button> row = copy->FindInChildren<Button>(true);
    if (!row) Raise("The list of '" + Path() + "' has no button for a row");
    Ref<Button> chosen;
    for (int i = 0; i < m_Options.Count(); ++i) {
        const Ref<engine::Sceneling> made = row->Sceneling()->Clone(row->Sceneling()->Parent());
        if (const Ref<Text> text = made->FindInChildren<Text>(true)) text->SetText(m_Options[i]);
        const Ref<Button> button = made->FindComponent<Button>();
        button->SetNavigation(NavigationMode());
        button->Clicked().Add(this, [this, i] {
            // Closed first, so listeners of the change find no open list.
            Close();
            SetValue(i);
        });
        if (i == m_Value) chosen = button;
    }
    // The pattern row has served its purpose and would show as an extra entry.
    row->Sceneling()->Destroy();

    // Below the field, or above it where there is more room.
    const Vector2 size = list->Size();
    const Vector3 place = copy->Position();
    list->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    list->SetSizeDelta(size);
    copy->SetParent(m_Opened);
    copy->SetPosition(place);
    list->ForceLayout();
    const Rect screen = canvas->Frame()->WorldRect(), open = list->WorldRect();
    if (open.y < screen.y) {
        const Rect own = FindComponent<RectTransform>()->WorldRect();
        // The first amount lifts the list's bottom to the field's top, the second stops its top at
        // the canvas's. With a canvas from 0 to 600, a field from 40 to 70 and a list 200 high at
        // -160, they are 230 and 560, so the bottom lands at 70.
        const float up = std::min(own.y + own.height - open.y, screen.y + screen.height - open.height - open.y);
        copy->SetPosition(copy->Position() + Vector3{0, up, 0});
    }
    if (NavigationMode() != Navigation::None) chosen->Select();
    if (const Ref<ScrollView> view = copy->FindInChildren<ScrollView>())
        view->Reveal(chosen->FindComponent<RectTransform>());
}

void Dropdown::Close() {
    if (!m_Opened) return;
    m_Opened->Destroy();
    m_Opened = {};
    // The selected row goes away with the list, so the selection returns to the field.
    if (IsActiveAndEnabled() && NavigationMode() != Navigation::None) Select();
}

void Dropdown::OnObjectEnabled() {
    Selectable::OnObjectEnabled();
    if (m_List) m_List->Sceneling()->SetActive(false);
    Show();
}

void Dropdown::OnObjectDisabled() {
    // The open list hangs under the canvas, not under this object, and would stay behind.
    Close();
    Selectable::OnObjectDisabled();
}

void Dropdown::OnPointerClick(const PointerEvent& event) {
    if (event.button == PointerButton::Left) Open();
}

}
