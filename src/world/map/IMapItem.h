#pragma once
#include "engine/assets/Asset.h"
#include "engine/ui/Sprite.h"

namespace engine {
class Sceneling;
}

namespace App {

/// How an item shows on the map.
struct MapItemSettings {
    ENGINE_RECORD(MapItemSettings)
    engine::Held<engine::Sprite> m_MapIcon;
    bool m_IsAlwaysVisible = false;         ///< also while its object is inactive
    engine::Vector3 m_OffsetPosition;       ///< metres
    engine::Vector3 m_Rotation{90, 0, 180}; ///< degrees
    engine::Vector3 m_Scale = engine::Vector3::One * 0.1370319f;
    float m_Local_Position_Y = 2; ///< height of the icon above the map's plane
};

class IMapItem {
public:
    virtual ~IMapItem() = default;
    virtual const App::MapItemSettings& MapItemSettings() const = 0;
    virtual engine::Ref<engine::Sceneling> Sceneling() const = 0;
    virtual bool UpdatePosition() const = 0; ///< the icon follows its object
    virtual bool IsAlwaysVisible() const = 0;
};

class IMapItemDiscoverable {
public:
    virtual ~IMapItemDiscoverable() = default;
    virtual float Distance() const = 0; ///< metres within which the player discovers it
};

}
