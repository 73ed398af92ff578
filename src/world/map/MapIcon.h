#pragma once
#include "engine/scene/Component.h"
#include "foundation/records/MapIconDataform.h"

namespace Zt::Map {

/// Marks an object on the map and the minimap. Both requests take effect at the end of the frame.
class IMapIcon {
public:
    virtual ~IMapIcon() = default;
    virtual int Index() const = 0; ///< within its kind; finds it again when it is unregistered
    virtual int SettingsId() const = 0;
    virtual const engine::Held<MapIconDataform>& Settings() const = 0;
    virtual engine::Ref<engine::Sceneling> Transform() const = 0;
    virtual void OnEnable() = 0;
    virtual void OnDisable() const = 0;
};

/// An icon that code builds and keeps by value. Any copy can remove it. A default one is empty and does nothing.
class NativeMapIcon final : public IMapIcon {
public:
    NativeMapIcon() = default;
    NativeMapIcon(const engine::Held<MapIconDataform>& icon, const engine::Ref<engine::Sceneling>& transform);
    /// What the registry keeps of an icon.
    static NativeMapIcon CopyOf(const IMapIcon& icon);

    int Index() const override { return m_index; }
    int SettingsId() const override { return m_settingsId; }
    const engine::Held<MapIconDataform>& Settings() const override { return m_icon; }
    engine::Ref<engine::Sceneling> Transform() const override { return m_transform; }
    void OnEnable() override;
    void OnDisable() const override;

private:
    int m_index = 0, m_settingsId = 0;
    engine::Held<MapIconDataform> m_icon;
    engine::Ref<engine::Sceneling> m_transform;
};

/// Marks its own object while it is enabled. Enabling it twice still shows one icon.
class MapIcon final : public engine::Component, public IMapIcon {
    ENGINE_TYPE(MapIcon)
public:
    void Initialize(const engine::Held<MapIconDataform>& icon) { m_icon = icon; }

    int Index() const override { return m_index; }
    int SettingsId() const override { return m_settingsId; }
    const engine::Held<MapIconDataform>& Settings() const override { return m_icon; }
    engine::Ref<engine::Sceneling> Transform() const override { return m_transform; }
    void OnEnable() override;
    void OnDisable() const override;

    engine::Held<MapIconDataform> m_icon; ///< without one nothing is shown

private:
    void OnObjectEnabled() override { OnEnable(); }
    void OnObjectDisabled() override { OnDisable(); }

    int m_index = -1, m_settingsId = 0; ///< -1 until it is enabled with a kind
    engine::Ref<engine::Sceneling> m_transform;
};

}
