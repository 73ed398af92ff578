/*
 * Declares the two buttons that make up the menu of a shop screen: categories, and the tabs within
 * them. The manager creates both, links them through AddChild and SetParent, and listens to their
 * click events. A category remembers which tab was chosen, and a tab remembers which row was, so
 * the manager can find its way from the open category down to the selected row. Each needs
 * Initialize before it is selected.
 */
#pragma once
#include "activities/shop/rows/IShopItemControl.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/Sprite.h"

namespace engine {
class Image;
}

namespace App {

class AutoScrollToSelectedButton;
class ShopCategorySettingsItem;
class ShopSubCategorySettingsItem;

/// A category button of a shop screen; it owns its tabs.
class ShopCategoryControl final : public engine::Component {
    ENGINE_TYPE(ShopCategoryControl)
public:
    using Tab = engine::Ref<ShopSubCategoryControl>;

    void Initialize(const engine::Ref<ShopManagerBase>& manager, const engine::Ref<ShopCategorySettingsItem>& settings);
    // Only records the tab; SetParent must be called on the tab as well, since rows reach the shop
    // manager through it.
    void AddChild(const Tab& tab) { m_Children.Add(tab); }
    void SetSelected(bool isSelected);
    /// Hidden tabs destroy their rows.
    void SetVisibleChilds(bool isVisible);
    // The chosen tab must already be a child of this category to be remembered.
    void SetSelectedSubCategory(const Tab& tab);
    /// False for a tab of favourites while there are none.
    bool HasSomethingToShow(const ShopSubCategoryControl& tab) const;
    void FireOnButtonClick();

    const engine::Ref<ShopManagerBase>& ShopManager() const { return m_ShopManager; }
    const engine::Ref<ShopCategorySettingsItem>& CategorySettingsItem() const { return m_ShopCategorySettingsItem; }
    const engine::List<Tab>& Children() const { return m_Children; }
    // Null until a tab has been selected. It is kept when the category is deselected.
    const Tab& SelectedSubCategoryControl() const { return m_SelectedSubCategoryControl; }
    engine::Ref<engine::RectTransform> RectFrame() const;

    engine::Event<const engine::Ref<ShopCategoryControl>&> OnButtonClick;

private:
    // Set through the engine's field description, like the other described fields.
    engine::Held<engine::Sprite> m_SelectedSprite, m_NotSelectedSprite;
    engine::Ref<ShopManagerBase> m_ShopManager;
    engine::Ref<ShopCategorySettingsItem> m_ShopCategorySettingsItem;
    engine::Ref<engine::Image> m_ButtonImage;
    engine::List<Tab> m_Children;
    Tab m_SelectedSubCategoryControl;
};

/// A sub-category tab; it has rows only while it is selected.
class ShopSubCategoryControl final : public engine::Component {
    ENGINE_TYPE(ShopSubCategoryControl)
public:
    void Initialize(const engine::Ref<App::ShopSubCategorySettingsItem>& settings);
    // Must be set before the tab gets rows, because selecting or destroying them goes through the
    // parent to the shop manager.
    void SetParent(const engine::Ref<ShopCategoryControl>& parent) { m_Parent = parent; }
    void SetIsLast(bool isLast);
    // Does not show the row; SetVisibleChilds(true) does that once the rows are in.
    void AddChild(const ShopRow& row) { m_Children.Add(row); }
    void SetSelectedImages(bool isSelected);
    void SetIsSelected(bool isSelected);
    /// Hiding destroys the rows.
    void SetVisibleChilds(bool isVisible);
    void SelectedChild(const ShopRow& row);
    // Starting from -1 with a step of 1 makes index 0 the first one tried; rows that are not
    // offered are skipped.
    void SelectFirstItem() { SelectShown(-1, 1); }
    // These wrap around.
    void SelectNextItem(AutoScrollToSelectedButton& autoScroll) { Step(1, autoScroll); }
    void SelectPrevItem(AutoScrollToSelectedButton& autoScroll) { Step(-1, autoScroll); }
    void ClickItem();
    void ClickFavorites();
    void FireOnButtonClick();

    const engine::Ref<App::ShopSubCategorySettingsItem>& ShopSubCategorySettingsItem() const {
        return m_ShopSubCategorySettingsItem;
    }
    const engine::Ref<ShopCategoryControl>& Parent() const { return m_Parent; }
    const engine::List<ShopRow>& Children() const { return m_Children; }
    ShopRow SelectedRow() const;
    engine::Ref<engine::RectTransform> RectFrame() const;
    bool PagingEnabled() const;

    engine::Event<const engine::Ref<ShopSubCategoryControl>&> OnButtonClick;

private:
    /// The first row after `index`, in that direction, that is offered.
    void SelectShown(int index, int direction);
    // Moves the selection and scrolls to it; without an offered row there is no scrolling.
    void Step(int direction, AutoScrollToSelectedButton& autoScroll);

    engine::Ref<engine::Image> m_SubcategoryImage;
    engine::Held<engine::Sprite> m_SelectedSprite, m_NotSelectedSprite, m_LastSelectedSprite, m_LastNotSelectedSprite;
    float m_LastWidth = 310; ///< of a category's last tab, canvas units

    engine::Ref<App::ShopSubCategorySettingsItem> m_ShopSubCategorySettingsItem;
    engine::Ref<engine::Image> m_ButtonImage;
    engine::Ref<ShopCategoryControl> m_Parent;
    engine::List<ShopRow> m_Children;
    // Chooses which pair of sprites SetSelectedImages uses.
    bool m_IsLast = false;
    // Survives the destruction of the rows, so it means something only while the tab has rows and
    // a selection.
    int m_idxItem = 0; ///< of the selected row
};

}
