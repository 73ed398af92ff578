#include "foundation/gui/controls/RowsContainerView.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/gui/controls/UIEffects.h"
#include "foundation/input/buttons/FirstSelectedButton.h"
#include "foundation/settings/catalogues/ScreenRecords.h"

ENGINE_DESCRIBE(App::LayoutGroupControlBase) {}
ENGINE_DESCRIBE(App::HorizontalLayoutGroupControl) {}
ENGINE_DESCRIBE(App::VerticalLayoutGroupControl) {}
ENGINE_DESCRIBE(App::HeaderLayoutGroupControl) {}
ENGINE_DESCRIBE(App::DataRowsLayoutGroupControl) {}
ENGINE_DESCRIBE(App::ColumnControl) {}
ENGINE_DESCRIBE(App::RowViewHolderBase) {}
ENGINE_DESCRIBE(App::RowsContainerView) {
    ENGINE_FIELD(isUseRowTypeColors);
    ENGINE_FIELD(rowTypeColors);
    ENGINE_FIELD(headerRowViewHolderBlueprint);
    ENGINE_FIELD(dataRowViewHolderBlueprint);
    ENGINE_FIELD(autoScroll);
    ENGINE_FIELD(effectRowDelay);
    ENGINE_FIELD(isHideOnStart);
}
ENGINE_DESCRIBE(App::VerticalScrollViewControl) {
    ENGINE_FIELD(controlBlueprint);
    ENGINE_FIELD(verticalLayoutGroup);
}

namespace App {

using engine::Ref;

const Ref<engine::LineLayoutGroup>& LayoutGroupControlBase::LayoutGroup() {
    if (!m_LayoutGroup) m_LayoutGroup = FindComponent<engine::LineLayoutGroup>();
    return m_LayoutGroup;
}

void LayoutGroupControlBase::AddControl(const Ref<engine::Sceneling>& control, const SetProperties& setProperties) {
    OnAddControl(control, setProperties);
}

void LayoutGroupControlBase::OnAddControl(const Ref<engine::Sceneling>& control, const SetProperties& setProperties) {
    control->SetParent(LayoutGroup()->Sceneling(), false);
    if (setProperties) setProperties(control);
}

void RowsContainerView::OnObjectCreated() {
    DataRows();
    if (isHideOnStart) Sceneling()->SetActive(false);
}

const Ref<DataRowsLayoutGroupControl>& RowsContainerView::DataRows() {
    if (!dataRowsLayoutGroupControl) dataRowsLayoutGroupControl = FindInChildren<DataRowsLayoutGroupControl>(true);
    return dataRowsLayoutGroupControl;
}

void RowsContainerView::Reload() {
    Clear();
    InitializeHeader();
    InitializeRows();
}

void RowsContainerView::Clear() {
    for (const Ref<engine::Sceneling>& row : DataRows()->LayoutGroup()->Sceneling()->Children()) row->Destroy();
}

void RowsContainerView::Refresh() {
    engine::List<Ref<RowViewHolderBase>> rows;
    DataRows()->Sceneling()->FindAllInChildren(rows);
    for (const Ref<RowViewHolderBase>& row : rows) row->Refresh();
}

engine::Color RowsContainerView::GetOddOrEvenColor(int n) const {
    return IsOdd(n) ? rowTypeColors->oddRowColor : rowTypeColors->evenRowColor;
}

Ref<RowViewHolderBase> RowsContainerView::AddRow(const engine::Held<engine::Blueprint>& blueprint,
                                                 const Ref<IDataHolder>& item) {
    const Ref<engine::Sceneling> object = blueprint->Instantiate(DataRows()->LayoutGroup()->Sceneling());
    const Ref<RowViewHolderBase> row = object->FindComponent<RowViewHolderBase>();
    row->Initialize(item);
    DataRows()->AddControl(object);
    return row;
}

void RowsContainerView::InitializeHeader() {
    if (!headerRowViewHolderBlueprint) return;
    const Ref<RowViewHolderBase> header = AddRow(headerRowViewHolderBlueprint, {});
    if (isUseRowTypeColors) header->SetBackgroudColor(rowTypeColors->headerRowColor);
}

void RowsContainerView::InitializeRows() {
    if (!m_Items) return;
    int n = 1;
    float delay = 0;
    bool hasFirst = false;
    for (const Ref<IDataHolder>& item : m_Items()) {
        const Ref<RowViewHolderBase> row = AddRow(dataRowViewHolderBlueprint, item);
        if (const auto effect = row->FindComponent<UISelectableColorMultiplierEffect>())
            effect->Activate(delay, false, 0);
        if (isUseRowTypeColors) row->SetBackgroudColor(GetOddOrEvenColor(n++));
        delay += effectRowDelay;
        if (hasFirst || row->IsHeader()) continue;
        row->Sceneling()->FindOrAdd<FirstSelectedButton>()->Refresh();
        hasFirst = true;
    }
    if (autoScroll) autoScroll->RefreshSelectableButtons(true);
}

void VerticalScrollViewControl::AddControl(const Ref<engine::Sceneling>& control) {
    control->SetParent(verticalLayoutGroup->Sceneling());
    control->SetLocalScale(engine::Vector3::One);
}

}
