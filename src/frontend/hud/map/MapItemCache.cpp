/*
 * Keeps a pool of sprites that mark items on the map plane. A sprite sits either in Unused,
 * grouped by its picture, or in Used, tied to one item. Activating an item moves a spare across or
 * creates a sprite when none is left; returning the item switches the sprite off and puts it back.
 * Discoverable items get spares in advance, while the others are activated at once during
 * initialization.
 */
#include "frontend/hud/map/MapItemCache.h"
#include "activities/money/garage/GarageManager.h"
#include "activities/money/houses/House.h"
#include "engine/core/Describe.h"
#include "foundation/app/Layers.h"

ENGINE_DESCRIBE(App::MapItemStatic) { ENGINE_FIELD(m_MapItemSettings); }
ENGINE_DESCRIBE(App::MapPlane) {
    ENGINE_FIELD(taxiTargetIcon);
    ENGINE_FIELD(fireTargetIcon);
    ENGINE_FIELD(busStopTargetIcon);
    ENGINE_FIELD(containerTargetIcon);
    ENGINE_FIELD(landfillTargetIcon);
    ENGINE_FIELD(ambulanceTargetIcon);
    ENGINE_FIELD(policeTargetIcon);
    ENGINE_FIELD(foodTargetIcon);
    ENGINE_FIELD(objectiveIcon);
}

namespace App {

bool MapItemCache::CanShow(const Item& item) {
    return item && item->MapItemSettings().m_MapIcon && (item->Sceneling()->IsActive() || item->IsAlwaysVisible());
}

bool MapItemCache::IsAllowed(const Item& item) {
    const auto garage = item ? item->Sceneling()->FindComponent<GarageManager>() : nullptr;
    // Number 0 is valid: only a negative GarageID counts as having none. An item without a garage
    // passes, and so does an empty one, which CanShow refuses later.
    return !garage || (garage->GarageID() >= 0 && !garage->FindInParents<House>(true));
}

void MapItemCache::Initialize(const engine::List<Item>& items) {
    constexpr int SparesPerPicture = 2;
    // Spares are counted per picture, not per item: five discoverable items with one picture share
    // two sprites, and a third activation creates another.
    for (const Item& item : items)
        if (IsTemporaryMapItem(item) && CanShow(item))
            while (SparesOf(item).Count() < SparesPerPicture) SparesOf(item).Add(CreateSpriteRenderer(*item));
    // Only this loop asks IsAllowed. A direct call of ActivateMapItem gives a sprite to a house
    // garage too.
    for (const Item& item : items)
        if (!IsTemporaryMapItem(item) && IsAllowed(item)) ActivateMapItem(item);
}

void MapItemCache::Deinitialize() {
    Unused.clear();
    Used.Clear();
}

MapItemCache::Icon MapItemCache::ActivateMapItem(const Item& item) {
    // A second request gets the same sprite, even if the item could no longer be shown by now.
    if (const auto* known = Used.Find([&](const MapItemData& data) { return data.MapItem == item; }))
        return known->Renderer;
    if (!CanShow(item)) return {};
    engine::List<Icon>& spares = SparesOf(item);
    const Icon icon = spares.IsEmpty() ? CreateSpriteRenderer(*item) : spares[0];
    spares.Remove(icon);
    SetPosition(*icon->Sceneling(), *item); // a spare one lies where its last item was
    const auto discoverable = item.As<IMapItemDiscoverable>();
    // A discoverable item with a distance of 30 stores 900; any other item stores 0.
    const float range = discoverable ? discoverable->Distance() : 0;
    Used.Add({.MapItem = item,
              .Renderer = icon,
              .SqrMaxDistance = range * range,
              .RendererOrgPos = icon->Sceneling()->Position()});
    return icon;
}

void MapItemCache::Return(const Item& item) {
    const auto isHis = [&](const MapItemData& data) { return data.MapItem == item; };
    const auto* known = Used.Find(isHis);
    if (!known) return;
    known->Renderer->Sceneling()->SetActive(false);
    Unused[known->Renderer->Picture().Get()].Add(known->Renderer);
    // This comes last because known points into Used and is read until here.
    Used.RemoveAll(isHis);
}

MapItemCache::Icon MapItemCache::CreateSpriteRenderer(const IMapItem& item) const {
    const auto object = engine::Sceneling::Create(item.Sceneling()->Name() + "_Icon");
    object->SetActive(false);
    object->SetLayer(Layers::Minimap);
    object->SetParent(m_MapPlane->Sceneling());
    SetPosition(*object, item);
    const Icon icon = object->AddComponent<engine::WorldSprite>();
    icon->SetPicture(item.MapItemSettings().m_MapIcon);
    return icon;
}

void MapItemCache::SetPosition(engine::Sceneling& icon, const IMapItem& item) const {
    const MapItemSettings& settings = item.MapItemSettings();
    engine::Vector3 place =
        m_MapPlane->Sceneling()->PointToLocal(item.Sceneling()->Position() + settings.m_OffsetPosition);
    // The height is replaced after the conversion, so the item's own altitude does not affect
    // where its sprite lies.
    place.y = settings.m_Local_Position_Y;
    icon.SetLocalPose(place, engine::Quaternion::Euler(settings.m_Rotation), settings.m_Scale);
}

}
