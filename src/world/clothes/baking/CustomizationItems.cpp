/*
 * Registers the item classes and their enums with the engine's description system, and implements
 * the catalogue that characters are assembled from. ReLoadCustomItems fills the list `_items`, and
 * the lookups by id, type, race and body read it, so they find nothing until a folder has been
 * loaded. FindHead and FindBody hand out plain pointers to items that the catalogue holds, so
 * callers should fetch them again after a reload. Translate maps the detailed item types to the
 * coarser clothing kinds, which the reload also uses to drop surplus optional items.
 */
#include "world/clothes/baking/CustomizationItems.h"
#include "engine/core/Log.h"

#include "engine/assets/Assets.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"

// Names and numbers come from the same macro list as the enum itself, so a type added there is
// described here without another edit.
ENGINE_DESCRIBE_ENUM(App::CustomizationItemTypes) {
#define APP_VALUE(name, number) {#name, number},
    type.values = {APP_CUSTOMIZATION_ITEM_TYPES(APP_VALUE)};
#undef APP_VALUE
}
// These numbers repeat the enum in the header by hand, so both must change together. Trousers take
// 1 to 4 and head-dress 8 and 16, which lets IsItemVisible compare one item category with both
// choices without a clash.
ENGINE_DESCRIBE_ENUM(App::ItemSubTypes) {
    type.values = {{"None", 0},      {"PantsShort", 1}, {"PantsMiddle", 2},
                   {"PantsLong", 4}, {"HeadSimple", 8}, {"HeadMask", 16}};
}
ENGINE_DESCRIBE_ENUM(App::BodyTypes) { type.values = {{"None", 0}, {"Normal", 2}, {"Fat", 4}, {"Slim", 8}}; }
ENGINE_DESCRIBE_ENUM(App::RaceTypes) { type.values = {{"None", 0}, {"Afro", 16}, {"Caucasian", 32}, {"Asian", 64}}; }
ENGINE_DESCRIBE_ENUM(App::StatureType) { type.values = {{"Small", 0}, {"Normal", 1}, {"Tall", 2}}; }
// The names are written out because they differ from the members: `Name`, for example, fills
// m_DisplayName.
ENGINE_DESCRIBE(App::CommonBaseItem) {
    type.Field("Name", &App::CommonBaseItem::m_DisplayName);
    type.Field("CustomizationItemType", &App::CommonBaseItem::m_Type);
    type.Field("Id", &App::CommonBaseItem::m_Id);
    type.Field("Order", &App::CommonBaseItem::m_Order);
    type.Field("Price", &App::CommonBaseItem::m_Price);
    type.Field("IsOptional", &App::CommonBaseItem::m_IsOptional);
}
ENGINE_DESCRIBE(App::BaseItem) {
    ENGINE_FIELD(ItemSubType);
    ENGINE_FIELD(MaskTexture);
}
ENGINE_DESCRIBE(App::CustomizationItem) {
    ENGINE_FIELD(Widget3D);
    ENGINE_FIELD(bodyType);
    ENGINE_FIELD(raceType);
    ENGINE_FIELD(noHideBody);
    ENGINE_FIELD(blendShapeWeight);
}
ENGINE_DESCRIBE(App::CustomizationItemSize) {
    ENGINE_FIELD(Widget3dSlim);
    ENGINE_FIELD(Widget3dFat);
}
ENGINE_DESCRIBE(App::TextureItem) {
    ENGINE_FIELD(saveOriginalSize);
    ENGINE_FIELD(dx);
    ENGINE_FIELD(dy);
    ENGINE_FIELD(diftexture);
    ENGINE_FIELD(specular);
    ENGINE_FIELD(zOrder);
}

namespace App {

// Several types may share a kind: Shorts, KShorts and Trousers all become Pants. A type that is
// missing from the table, such as Hat or HairCut (20, not Haircut, 10), logs an error on each
// call, and CommonBaseItem::ClothesKind calls this every time it is asked.
ClothesKind CustomizationItemTypesExt::Translate(CustomizationItemTypes type) {
    using enum CustomizationItemTypes;
    using Kind = ClothesKind;
    static constexpr std::pair<CustomizationItemTypes, Kind> kinds[] = {{Head, Kind::Face},
                                                                        {Body, Kind::Body},
                                                                        {Elbow, Kind::Elbow},
                                                                        {Arms, Kind::Wrist},
                                                                        {Knees, Kind::Knee},
                                                                        {Glass, Kind::Glasses},
                                                                        {Haircut, Kind::Hair},
                                                                        {Torso, Kind::Shirt},
                                                                        {Mask, Kind::Mask},
                                                                        {TattoTorsoBack, Kind::TattooBack},
                                                                        {TatooTorsoFront, Kind::TattooChest},
                                                                        {TattoFace, Kind::TattooFace},
                                                                        {TattoArm, Kind::TattooArm},
                                                                        {Beard, Kind::Beard},
                                                                        {Shorts, Kind::Pants},
                                                                        {KShorts, Kind::Pants},
                                                                        {Trousers, Kind::Pants}};
    for (const auto& [listed, kind] : kinds)
        if (listed == type) return kind;
    engine::Log::Error("Class: CustomizationItemTypesExt: enum value: {0} - is not implemented.",
                       engine::EnumText(type));
    return Kind::Unsorted;
}

IClothesItem::Entry CommonBaseItem::Settings() {
    throw std::logic_error("Not supported: a customization item has no clothing settings.");
}

// Items are shared assets, so flags left by an earlier user are reset before they are listed. An
// item without an id is reported but still kept.
void AssetsManager::ReLoadCustomItems(std::string_view folder) {
    _items.Clear();
    engine::List<ClothesKind> kindsWithOptional;
    for (const Item& item : engine::Assets::LoadFolder<CommonBaseItem>(folder)) {
        if (item->Id().empty()) engine::Log::Error("Item name: {0} has not set Id.", item->GetName());
        item->SetActive(false, {});
        item->SetIsWeared(false);
        item->SetIsBuyed(false);
        // Items that are not optional skip the kind check and are all kept. Optional ones compete
        // by kind, not by type: if an optional Shorts comes first, a later optional Trousers is
        // dropped, since both are Pants.
        if (!item->GetIsOptional() || kindsWithOptional.AddUnique(item->ClothesKind())) _items.Add(item);
    }
}

// The first match wins if two items share an id. An unknown id gives an empty handle, which
// callers have to test.
AssetsManager::Item AssetsManager::FindItem(std::string_view id) const {
    const Item* found = _items.Find([&](const Item& item) { return item->Id() == id; });
    return found ? *found : Item();
}

// Filters a copy, so the catalogue stays intact and its order is kept. The type must match
// exactly: asking for Trousers does not return Shorts.
engine::List<AssetsManager::Item> AssetsManager::FindItems(CustomizationItemTypes type) const {
    engine::List<Item> items = _items;
    items.RemoveAll([&](const Item& item) { return item->GetCustomType() != type; });
    return items;
}

// Gives null for an unknown id and for an item without a model, such as a tattoo. The type is not
// compared with Head.
const CustomizationItem* AssetsManager::FindHead(std::string_view id) const {
    return dynamic_cast<const CustomizationItem*>(FindItem(id).Get());
}

// Race and body must both match; there is no fallback to a similar body, so callers must handle
// null.
const CustomizationItem* AssetsManager::FindBody(RaceTypes race, BodyTypes body) const {
    for (const Item& item : FindItems(CustomizationItemTypes::Body))
        if (const auto model = dynamic_cast<const CustomizationItem*>(item.Get());
            model && model->raceType == race && model->bodyType == body)
            return model;
    engine::Log::Warning("[FindBody] Don't find body {0}, race {1}", engine::EnumText(body), engine::EnumText(race));
    return nullptr;
}

// The upper bound of the range has to be exclusive, because Count() itself would index past the
// end. An optional item can be drawn too, which means wearing nothing of that kind.
std::string AssetsManager::GetRandomID(CustomizationItemTypes type) const {
    const auto items = FindItems(type);
    return items.IsEmpty() ? "" : items[engine::Random::Range(0, items.Count())]->Id();
}

}
