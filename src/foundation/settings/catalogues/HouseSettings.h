/*
 * Holds two catalogues: houses with their priced rooms, and furniture with a blueprint, texts and
 * a price per item. Both build on `SettingsAsset`, which is given the item class. The furniture
 * asset also carries one list of guide pages, which are tied to its items only through the shared
 * `Type` value.
 */
#pragma once
#include "foundation/records/RoomType.h"
#include "foundation/settings/SettingsAsset.h"
#include "foundation/settings/catalogues/PlayersGuide.h"

namespace App {

class HouseSettingsItem final : public SettingsItem {
    ENGINE_TYPE(HouseSettingsItem)
public:
    struct RoomData {
        ENGINE_RECORD(RoomData)
        RoomType Type = RoomType::None;
        int Price = 0;
        int NameID = 0, DescriptionID = 0; ///< texts
    };
    APP_SETTING(int, price, Price)
    APP_SETTING(engine::List<RoomData>, rooms, Rooms)

    /// The first of that kind.
    const RoomData* GetRoomData(RoomType type) const {
        // Null when the house has no such room, so callers must check before they read a price.
        return rooms.Find([&](const RoomData& room) { return room.Type == type; });
    }
};
class HouseSettings final : public SettingsAsset<HouseSettingsItem> {
    ENGINE_TYPE(HouseSettings)
};

// Declared ahead because the two classes need each other: the asset names the item as its template
// argument, while the item has a field of the asset's nested `Type`.
class FurnitureSettingsItem;

class FurnitureSettings final : public SettingsAsset<FurnitureSettingsItem> {
    ENGINE_TYPE(FurnitureSettings)
public:
    enum class Type : int32_t { Undefined = 0, Bed = 1, Closet = 2, KitchenChair = 3, Couch = 4 };

    /// What the player reads about a kind of furniture on first meeting it, in every title.
    struct CategoryData final : PlayersGuidePageBase {
        ENGINE_RECORD(CategoryData)
        FurnitureSettings::Type FurtnitureType = FurnitureSettings::Type::Undefined;
        const engine::List<GameTitle>& UnsuportedGames() const override;
    };
    // Pages belong to a kind, not to an item: two different beds share the page whose type is
    // `Bed`.
    engine::List<CategoryData> categoryData;

    const CategoryData* GetCategoryData(Type type) const;
};

class FurnitureSettingsItem final : public SettingsItem {
    ENGINE_TYPE(FurnitureSettingsItem)
public:
    APP_SETTING(std::string, blueprint, Blueprint) ///< not read
    APP_SETTING(engine::AssetLink<engine::Blueprint>, blueprintRef, BlueprintRef)
    APP_SETTING(int, nameID, NameID)               ///< text
    APP_SETTING(int, descriptionID, DescriptionID) ///< text
    APP_SETTING(int, price, Price)
    APP_SETTING(FurnitureSettings::Type, type, Type)

    void SetBlueprintRef(engine::AssetLink<engine::Blueprint> reference) { blueprintRef = std::move(reference); }
};

}
