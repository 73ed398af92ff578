#pragma once
#include "world/clothes/baking/CustomizationItems.h"

namespace App {

/// What a built character looks like.
class CustomInfo {
public:
    struct DataItem {
        AssetsManager::Item CustomItem;
        engine::Color HilightColor = engine::Color::White; ///< white leaves it untinted
    };

    explicit CustomInfo(const AssetsManager& catalogue) : _assetsManager(&catalogue) {}
    /// A random head and random items on a normal body.
    static CustomInfo Random(const AssetsManager& catalogue);

    /// In the order in which they were chosen.
    engine::List<DataItem>& ListItems() { return _lstItems; }
    const engine::List<DataItem>& ListItems() const { return _lstItems; }
    const AssetsManager::Item& Head() const { return _head; }
    void SetHead(const AssetsManager::Item& head);
    /// Replaces the item of that type. Switches to its category of trousers or head-dress, so that it is built.
    void SetItemId(CustomizationItemTypes type, std::string_view id);
    /// Any type of trousers removes all trousers.
    void RemoveItemsType(CustomizationItemTypes type);
    AssetsManager::Item FindItemByType(CustomizationItemTypes type) const;
    void SetCategory(ItemSubTypes category);

    std::string HeadId;
    BodyTypes BodyType{};
    RaceTypes RaceType{};
    App::StatureType StatureType{};
    ItemSubTypes PantsType = ItemSubTypes::PantsLong, HeadDressType = ItemSubTypes::HeadSimple;

private:
    engine::List<DataItem> _lstItems;
    const AssetsManager* _assetsManager;
    AssetsManager::Item _head;
};

}
