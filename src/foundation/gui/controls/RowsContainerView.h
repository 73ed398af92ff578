#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/gui/controls/LayoutGroupControls.h"

namespace App {

class AutoScrollToSelectedButton;
class RowTypeColors;

/// What a row can show. Records of tables derive from engine::Object too.
class IDataHolder {
public:
    virtual ~IDataHolder() = default;
};

/// A row: a line of cells.
class RowViewHolderBase : public HorizontalLayoutGroupControl {
    ENGINE_TYPE(RowViewHolderBase)
public:
    void Initialize(const engine::Ref<IDataHolder>& holderItem) { OnInitialize(holderItem); }
    void Refresh() { OnRefresh(); }
    void SetBackgroudColor(engine::Color color) { OnSetBackgroudColor(color); }
    virtual bool IsHeader() const { return false; }

protected:
    virtual void OnInitialize(const engine::Ref<IDataHolder>& holderItem) = 0; ///< nothing for the header
    virtual void OnRefresh() = 0;
    virtual void OnSetBackgroudColor(engine::Color) {}
};

/// A row of records of one kind; any other is an error.
template <class T>
class RowViewHolder : public RowViewHolderBase {
public:
    const engine::Ref<T>& HolderItem() const { return m_HolderItem; }

protected:
    void OnInitialize(const engine::Ref<IDataHolder>& holderItem) override {
        m_HolderItem = holderItem ? holderItem.template Cast<T>() : engine::Ref<T>();
    }

private:
    engine::Ref<T> m_HolderItem;
};

/// A table: a header and a row for each record, in colours that take turns.
class RowsContainerView final : public engine::Component {
    ENGINE_TYPE(RowsContainerView)
public:
    using DataList = engine::List<engine::Ref<IDataHolder>>;

    /// Shown with the next `Reload`. A function is asked at every one.
    void SetData(std::function<DataList()> data) { m_Items = std::move(data); }
    template <class T>
    void SetData(const engine::List<engine::Ref<T>>& data) {
        DataList items;
        for (const engine::Ref<T>& item : data) items.Add(item);
        SetData([items] { return items; });
    }

    void OnShow() { Reload(); }
    void Reload();
    void Clear();
    /// Every row shows its record again.
    void Refresh();
    engine::Color GetOddOrEvenColor(int n) const;
    static bool IsOdd(int n) { return n & 1; }

private:
    void OnObjectCreated() override;
    const engine::Ref<DataRowsLayoutGroupControl>& DataRows();
    engine::Ref<RowViewHolderBase> AddRow(const engine::Held<engine::Blueprint>& blueprint,
                                          const engine::Ref<IDataHolder>& item);
    void InitializeHeader();
    void InitializeRows();

    bool isUseRowTypeColors = true;
    engine::Held<RowTypeColors> rowTypeColors;
    engine::Held<engine::Blueprint> headerRowViewHolderBlueprint; ///< may be empty
    engine::Held<engine::Blueprint> dataRowViewHolderBlueprint;
    engine::Ref<AutoScrollToSelectedButton> autoScroll; ///< may be missing
    float effectRowDelay = 0.1f;                        ///< seconds from one row's glow to the next
    bool isHideOnStart = false;
    std::function<DataList()> m_Items;
    engine::Ref<DataRowsLayoutGroupControl> dataRowsLayoutGroupControl;
};

/// Fills the column of a scroll view from a template.
class VerticalScrollViewControl final : public engine::Component {
    ENGINE_TYPE(VerticalScrollViewControl)
public:
    template <class T>
    void CreateControl(const std::function<void(const engine::Ref<T>&)>& setControl) {
        const engine::Ref<engine::Sceneling> control = controlBlueprint->Instantiate();
        setControl(control->FindComponent<T>());
        AddControl(control);
    }
    /// It stays where it is on the screen until the group arranges it.
    void AddControl(const engine::Ref<engine::Sceneling>& control);

private:
    engine::Held<engine::Blueprint> controlBlueprint;
    engine::Ref<engine::VerticalLayoutGroup> verticalLayoutGroup;
};

}
