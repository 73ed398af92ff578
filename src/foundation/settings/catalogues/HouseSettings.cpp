/*
 * Lists the authored fields of the house and furniture catalogues and finds the guide page for a
 * kind of furniture.
 */
#include "foundation/settings/catalogues/HouseSettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

ENGINE_DESCRIBE(App::HouseSettingsItem::RoomData) {
    ENGINE_FIELD(Type);
    ENGINE_FIELD(Price);
    ENGINE_FIELD(NameID);
    ENGINE_FIELD(DescriptionID);
}
ENGINE_DESCRIBE(App::HouseSettingsItem) {
    ENGINE_FIELD(price);
    ENGINE_FIELD(rooms);
}
ENGINE_DESCRIBE(App::HouseSettings) { DescribeItems(type); }

ENGINE_DESCRIBE_ENUM(App::FurnitureSettings::Type) {
    type.values = {{"Undefined", 0}, {"Bed", 1}, {"Closet", 2}, {"KitchenChair", 3}, {"Couch", 4}};
}
ENGINE_DESCRIBE(App::FurnitureSettings::CategoryData) { ENGINE_FIELD(FurtnitureType); }
ENGINE_DESCRIBE(App::FurnitureSettingsItem) {
    ENGINE_FIELD(blueprint);
    ENGINE_FIELD(blueprintRef);
    ENGINE_FIELD(nameID);
    ENGINE_FIELD(descriptionID);
    ENGINE_FIELD(price);
    ENGINE_FIELD(type);
}
ENGINE_DESCRIBE(App::FurnitureSettings) {
    DescribeItems(type);
    ENGINE_FIELD(categoryData);
}

namespace App {

// The list is static because a reference goes out: a local one would be gone before the caller
// reads it. Being empty, it rules out no title.
const engine::List<GameTitle>& FurnitureSettings::CategoryData::UnsuportedGames() const {
    static const engine::List<GameTitle> none;
    return none;
}

// Gives null when no page has that type. The result points into `categoryData`, so don't keep it
// across changes to that list.
const FurnitureSettings::CategoryData* FurnitureSettings::GetCategoryData(Type type) const {
    return categoryData.Find([&](const CategoryData& page) { return page.FurtnitureType == type; });
}

}
