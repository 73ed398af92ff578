/*
 * Declares components that hand other controls to a line layout group. The base class holds the
 * group and takes controls in through AddControl, with OnAddControl as the virtual step that a
 * subclass can replace. The classes derived from it add only a type of their own, and
 * ColumnControl is a plain component outside that family.
 */
#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/Layout.h"

namespace App {

/// Puts controls into the layout group beside it.
class LayoutGroupControlBase : public engine::Component {
    ENGINE_TYPE(LayoutGroupControlBase)
public:
    using SetProperties = std::function<void(const engine::Ref<engine::Sceneling>&)>;

    const engine::Ref<engine::LineLayoutGroup>& LayoutGroup();
    // When setProperties is left out it is an empty std::function, which has to be tested before
    // it is called.
    void AddControl(const engine::Ref<engine::Sceneling>& control, const SetProperties& setProperties = {});

protected:
    virtual void OnAddControl(const engine::Ref<engine::Sceneling>& control, const SetProperties& setProperties);

private:
    engine::Ref<engine::LineLayoutGroup> m_LayoutGroup;
};

class HorizontalLayoutGroupControl : public LayoutGroupControlBase {
    ENGINE_TYPE(HorizontalLayoutGroupControl)
};

class VerticalLayoutGroupControl : public LayoutGroupControlBase {
    ENGINE_TYPE(VerticalLayoutGroupControl)
};

/// The strip with the names of the columns.
class HeaderLayoutGroupControl final : public HorizontalLayoutGroupControl {
    ENGINE_TYPE(HeaderLayoutGroupControl)
};

/// Where a table puts its rows.
class DataRowsLayoutGroupControl final : public VerticalLayoutGroupControl {
    ENGINE_TYPE(DataRowsLayoutGroupControl)
};

/// A cell.
class ColumnControl final : public engine::Component {
    ENGINE_TYPE(ColumnControl)
};

}
