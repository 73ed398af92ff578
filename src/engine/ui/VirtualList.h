#pragma once
#include "engine/core/Event.h"
#include "engine/ui/ScrollView.h"

namespace engine {

/// Written into a row that a virtual list uses again and again.
struct IListRow {
    virtual ~IListRow() = default;
    virtual void ShowItem(int index) = 0;
};

/// A virtualized column that only creates the visible rows. It sits on a scroll view, whose content's first child is
/// the row template.
class VirtualList : public Builtin {
    ENGINE_TYPE(VirtualList)
public:
    int Count() const { return m_Count; }
    /// Shows the items again; the list stays where it is.
    void SetCount(int count);
    /// Asks every visible row to show its item again.
    void Refresh();
    /// Brings an item to the upper edge, as far as the list reaches.
    void ScrollTo(int index);
    float RowSize() const { return m_RowSize; }
    void SetRowSize(float height);
    void SetSpacing(float spacing);
    /// For rows that do not listen themselves.
    Event<Ref<engine::Sceneling>, int>& RowShown() { return m_RowShown; }
    /// The row that shows an item now; null while it is out of sight.
    Ref<engine::Sceneling> RowOf(int index) const;

    void OnObjectEnabled() override;
    void OnLateFrame(float) override;

private:
    struct Row {
        Ref<engine::Sceneling> object;
        int index = -1;
    };
    void Fit(bool isShownAnew);
    void Show(Row& row, int index);

    int m_Count = 0;
    float m_RowSize = 0; ///< canvas units; 0 takes the original row's height
    float m_Spacing = 0;
    Event<Ref<engine::Sceneling>, int> m_RowShown;

    Ref<engine::Sceneling> m_Original;
    List<Row> m_Rows;
};

}
