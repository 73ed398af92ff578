#pragma once
#include "engine/scene/Component.h"
#include "rendering/world/map/MapIconDataform.h"

namespace Zt::Map {

/// A marker on the map and the minimap that code creates. A default one is empty.
struct NativeMapIcon {
    void Register() const;
    /// Does nothing when it is empty or not registered.
    void Unregister() const;

    engine::Held<MapIconDataform> icon;
    engine::Ref<engine::Sceneling> parent;
};

/// Marks its object on the map and the minimap while it is enabled.
class MapIcon final : public engine::Component {
    ENGINE_TYPE(MapIcon)
public:
    void Register();
    void Unregister();

    engine::Held<MapIconDataform> m_icon;

private:
    void OnObjectEnabled() override { Register(); }
    void OnObjectDisabled() override { Unregister(); }
};

}
