/*
 * Describes the catalogues of houses and furniture to the engine and looks up furniture category
 * pages. House items carry a price and a list of rooms, and furniture items carry their
 * blueprints, texts, price and type. Both catalogues register their entries through DescribeItems,
 * and furniture adds a separate list of category pages keyed by the same Type enum.
 */
#include "settings/catalogues/HouseSettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

ENGINE_DESCRIBE(App::HouseSettingsItem::RoomData) {
    type.Field("Type", &RoomData::Type);
    type.Field("Price", &RoomData::Price);
    type.Field("NameID", &RoomData::NameID);
    type.Field("DescriptionID", &RoomData::DescriptionID);
}
ENGINE_DESCRIBE(App::HouseSettingsItem) {
    type.Field("price", &HouseSettingsItem::price);
    type.Field("rooms", &HouseSettingsItem::rooms);
}
ENGINE_DESCRIBE(App::HouseSettings) { DescribeItems(type); }

ENGINE_DESCRIBE_ENUM(App::FurnitureSettings::Type) {
    type.values = {{"Undefined", 0}, {"Bed", 1}, {"Closet", 2}, {"KitchenChair", 3}, {"Couch", 4}};
}
ENGINE_DESCRIBE(App::FurnitureSettings::CategoryData) { type.Field("FurtnitureType", &CategoryData::FurtnitureType); }
ENGINE_DESCRIBE(App::FurnitureSettingsItem) {
    type.Field("blueprint", &FurnitureSettingsItem::blueprint);
    type.Field("blueprintRef", &FurnitureSettingsItem::blueprintRef);
    type.Field("nameID", &FurnitureSettingsItem::nameID);
    type.Field("descriptionID", &FurnitureSettingsItem::descriptionID);
    type.Field("price", &FurnitureSettingsItem::price);
    type.Field("type", &FurnitureSettingsItem::type);
}
ENGINE_DESCRIBE(App::FurnitureSettings) {
    DescribeItems(type);
    // Kept beside the items rather than inside them. A page and a furniture item are related only
    // through an equal Type value.
    type.Field("categoryData", &FurnitureSettings::categoryData);
}

namespace App {

// Gives the same empty list for every category. The list is static because the method returns a
// reference, and a plain local would be gone by the time the caller read it.
const engine::List<GameTitle>& FurnitureSettings::CategoryData::UnsuportedGames() const {
    static const engine::List<GameTitle> none;
    return none;
}

// Returns a pointer to the page held in categoryData, or null if no page has this type, so callers
// must test it before use.
const FurnitureSettings::CategoryData* FurnitureSettings::GetCategoryData(Type type) const {
    return categoryData.Find([&](const CategoryData& page) { return page.FurtnitureType == type; });
}

}
