/*
 * Shows a long list in a scroll view with just enough row objects to fill the window. `Fit` does
 * the work: it sizes the content, finds the visible indices, frees rows that left and gives them
 * to items that came in, cloning the original only when none is free. It runs each late frame, and
 * setters call it with `true` to show all visible rows anew.
 */
#include "engine/ui/VirtualList.h"

ENGINE_DESCRIBE(engine::VirtualList) {
    ENGINE_FIELD(m_Count);
    ENGINE_FIELD(m_RowSize);
    ENGINE_FIELD(m_Spacing);
    type.Order(Hook::LateFrame, 100); // after the scroll view has moved
}

namespace engine {

void VirtualList::SetCount(int count) {
    m_Count = std::max(0, count);
    // Before the first enabling there is nothing to clone; `OnObjectEnabled` then makes up for it.
    if (m_Original) Fit(true);
}

void VirtualList::Refresh() {
    for (int i = 0; i < m_Rows.Count(); ++i)
        if (m_Rows[i].index >= 0) Show(m_Rows[i], m_Rows[i].index);
}

void VirtualList::SetRowSize(float height) {
    m_RowSize = height;
    if (m_Original) Fit(true);
}

void VirtualList::SetSpacing(float spacing) {
    m_Spacing = spacing;
    if (m_Original) Fit(true);
}

void VirtualList::OnObjectEnabled() {
    const Ref<ScrollView> view = FindComponent<ScrollView>();
    if (!view || !view->Content()) Raise("'" + Path() + "' needs a scroll view with content");
    if (!m_Original) {
        // The content's first child serves as the pattern for all rows and stays hidden itself.
        m_Original = view->Content()->Sceneling()->Child(0);
        m_Original->SetActive(false);
        if (m_RowSize <= 0) m_RowSize = RectTransform::Of(m_Original)->Height();
    }
    Fit(true);
}

void VirtualList::OnLateFrame(float) { Fit(false); }

void VirtualList::ScrollTo(int index) {
    const Ref<ScrollView> view = FindComponent<ScrollView>();
    // Brings the content's height up to date, since `room` depends on it.
    Fit(false);
    const float room = view->Content()->Height() - view->Viewport()->Height();
    // 1 is the top. With 100 rows of 50 and a viewport of 500, `room` is 4500 and index 9 gives 1
    // - 450 / 4500 = 0.9.
    if (room > 0) view->SetVerticalPosition(1 - Clamp01(float(index) * (m_RowSize + m_Spacing) / room));
    // Fills the new window at once instead of in the next late frame.
    Fit(false);
}

Ref<Sceneling> VirtualList::RowOf(int index) const {
    const Row* row = m_Rows.Find([index](const Row& r) { return r.index == index; });
    return row ? row->object : Ref<engine::Sceneling>();
}

void VirtualList::Show(Row& row, int index) {
    row.index = index;
    const Ref<engine::Sceneling> object = row.object; // listeners may change the list
    if (const Ref<IListRow> own = object->FindComponent<IListRow>()) own->ShowItem(index);
    m_RowShown.Raise(object, index);
}

void VirtualList::Fit(bool isShownAnew) {
    const Ref<ScrollView> view = FindComponent<ScrollView>();
    if (!view || !view->Content() || !(m_RowSize > 0 && m_RowSize + m_Spacing > 0)) return;
    const Ref<RectTransform> content = view->Content();
    const float step = m_RowSize + m_Spacing;
    content->SetHeight(std::max(0.0f, float(m_Count) * step - m_Spacing));
    // The content may have become shorter than the scrolled distance.
    if (isShownAnew) view->KeepInside();

    const Rect window = view->Viewport()->LocalRect(), rect = content->LocalRect();
    const float top = content->Sceneling()->LocalPosition().y + rect.y + rect.height -
                      (window.y + window.height); ///< how far the list is scrolled
    const int first = std::clamp(int(std::floor(top / step)), 0, std::max(0, m_Count - 1));
    // One more for rows cut at both edges: a window of 500 with a step of 60 takes 9 + 1.
    const int count = std::min(m_Count - first, int(std::ceil(window.height / step)) + 1);

    // Freed first, so that rows leaving at one end can serve those entering at the other.
    for (int i = 0; i < m_Rows.Count(); ++i) {
        Row& row = m_Rows[i];
        if (row.index >= first && row.index < first + count) continue;
        row.index = -1;
    }
    for (int index = first; index < first + count; ++index) {
        Row* row = m_Rows.Find([index](const Row& r) { return r.index == index; });
        const bool isNew = !row;
        if (!row) row = m_Rows.Find([](const Row& r) { return r.index < 0; });
        if (!row) row = &m_Rows.Add({m_Original->Clone(content->Sceneling()), -1});
        const Ref<RectTransform> frame = RectTransform::Of(row->object);
        frame->Arrange(1, float(index) * step, m_RowSize);
        row->index = index;
        if (isNew || isShownAnew) {
            if (!row->object->IsActiveSelf()) row->object->SetActive(true);
            Show(*row, index);
        }
    }
    // Hidden last, so a reused row isn't switched off and on again.
    for (const Row& row : m_Rows)
        if (row.index < 0 && row.object->IsActiveSelf()) row.object->SetActive(false);
}

}
