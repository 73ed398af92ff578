#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/gui/BaseView.h"

namespace App {

class AutoScrollToSelectedButton;

/// A menu screen that is a list of rows made from one template. Keys and gamepad move the event system's selection
/// through them.
class ItemListView : public BaseView {
    ENGINE_TYPE(ItemListView)
public:
    bool IsGameplayView() const override { return false; }

    std::function<void()> Close;
    bool DataChanged = false; ///< the rows are filled anew at the next refresh

protected:
    /// Gives each item a row, making more as needed; rows that are left over hide. `setUp` is called once for a new
    /// row.
    template <class Row, class Item>
    void Fill(const engine::List<Item>& items, const std::function<void(Row&)>& setUp) {
        while (listRect->ChildCount() < items.Count()) {
            const auto row = listItemBlueprint->Instantiate(listRect)->FindComponent<Row>();
            row->Initialize();
            setUp(*row);
        }
        for (int i = 0; i < listRect->ChildCount(); ++i)
            listRect->Child(i)->template FindComponent<Row>()->SetData(i < items.Count() ? std::optional(items[i])
                                                                                         : std::nullopt);
    }
    virtual void FillRows() = 0;
    void OnRefresh(bool force) override;
    void OnRegisterInputs() override;

private:
    engine::Ref<engine::Button> buttonClose;
    engine::Ref<engine::Sceneling> listRect;
    engine::Held<engine::Blueprint> listItemBlueprint;
    engine::Ref<AutoScrollToSelectedButton> autoScroll;
};

}
