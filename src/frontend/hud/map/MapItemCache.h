#pragma once
#include "engine/effects/WorldSprite.h"
#include "world/map/IMapItem.h"

namespace App {

/// An object with a fixed sprite on the map plane.
class MapItemStatic final : public engine::Component, public IMapItem {
    ENGINE_TYPE(MapItemStatic)
public:
    const App::MapItemSettings& MapItemSettings() const override { return m_MapItemSettings; }
    engine::Ref<engine::Sceneling> Sceneling() const override { return Component::Sceneling(); }
    bool UpdatePosition() const override { return false; }
    bool IsAlwaysVisible() const override { return m_MapItemSettings.m_IsAlwaysVisible; }

    App::MapItemSettings m_MapItemSettings;
};

/// The plane on which the sprites of map items lie.
class MapPlane final : public engine::Component {
    ENGINE_TYPE(MapPlane)
public:
    engine::Ref<engine::Sceneling> taxiTargetIcon, fireTargetIcon, busStopTargetIcon, containerTargetIcon,
        landfillTargetIcon, ambulanceTargetIcon, policeTargetIcon, foodTargetIcon, objectiveIcon;
};

struct MapItemData {
    engine::Ref<IMapItem> MapItem;
    engine::Ref<engine::WorldSprite> Renderer;
    float SqrMaxDistance = 0; ///< of a discoverable item
    bool IsSet = false;
    engine::Vector3 RendererOrgPos; ///< where the sprite was when it was handed out
};

/// A pool of sprites for map items, laid out on a map plane. They are handed out inactive.
class MapItemCache {
public:
    using Item = engine::Ref<IMapItem>;
    using Icon = engine::Ref<engine::WorldSprite>;

    explicit MapItemCache(engine::Ref<MapPlane> plane) : m_MapPlane(std::move(plane)) {}

    /// Prepares spare sprites for discoverable items and activates the others.
    void Initialize(const engine::List<Item>& items);
    /// The sprites stay in the scene.
    void Deinitialize();
    /// Nothing for an item without a picture, or an inactive one that is not always visible.
    Icon ActivateMapItem(const Item& item);
    void Return(const Item& item);

    engine::List<MapItemData> Used;
    std::map<const engine::Sprite*, engine::List<Icon>> Unused;

private:
    static bool IsTemporaryMapItem(const Item& item) { return item.Is<IMapItemDiscoverable>(); }
    /// A garage gets no permanent icon when it belongs to a house or has no number.
    static bool IsAllowed(const Item& item);
    static bool CanShow(const Item& item);
    engine::List<Icon>& SparesOf(const Item& item) { return Unused[item->MapItemSettings().m_MapIcon.Get()]; }
    Icon CreateSpriteRenderer(const IMapItem& item) const;
    void SetPosition(engine::Sceneling& icon, const IMapItem& item) const;

    engine::Ref<MapPlane> m_MapPlane;
};

}
