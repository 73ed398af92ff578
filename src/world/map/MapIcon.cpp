/*
 * Registers icons with the map and removes them again, for icons kept by value and for scene
 * components. An icon is found by its kind's id and an index drawn from that kind, so the index
 * must not change between registration and removal.
 */
#include "world/map/MapIcon.h"
#include "world/map/MapUtility.h"

ENGINE_DESCRIBE(Zt::Map::MapIcon) { ENGINE_FIELD(m_icon); }

namespace Zt::Map {

// The index is drawn here and not on enabling, so that copies share it.
NativeMapIcon::NativeMapIcon(const engine::Held<MapIconDataform>& icon, const engine::Ref<engine::Sceneling>& transform)
    : m_index(icon ? icon->GetNextIndex() : 0),
      m_settingsId(icon ? icon->id : 0),
      m_icon(icon),
      m_transform(transform) {}

NativeMapIcon NativeMapIcon::CopyOf(const IMapIcon& icon) {
    NativeMapIcon copy;
    copy.m_index = icon.Index();
    copy.m_settingsId = icon.SettingsId();
    copy.m_icon = icon.Settings();
    copy.m_transform = icon.Transform();
    return copy;
}

void NativeMapIcon::OnEnable() {
    if (m_icon) MapUtility::RegisterIcon(*this);
}

void NativeMapIcon::OnDisable() const {
    if (m_icon) MapUtility::UnregisterIcon(*this);
}

void MapIcon::OnEnable() {
    if (!m_icon) return;
    OnDisable(); // an entry under the previous index could never be removed
    m_transform = Sceneling();
    m_index = m_icon->GetNextIndex();
    m_settingsId = m_icon->id;
    // The icon itself is passed on, so its transform, index and id are set first.
    MapUtility::RegisterIcon(*this);
}

void MapIcon::OnDisable() const {
    if (m_index >= 0) MapUtility::UnregisterIcon(*this);
}

}
