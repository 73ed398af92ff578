/*
 * Describes the icon component and its kind of icon to the engine. Enabling and disabling the
 * component call Register and Unregister.
 */
#include "rendering/world/map/MapIcon.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(Zt::Map::MapIcon) { ENGINE_FIELD(m_icon); }

namespace Zt::Map {

void NativeMapIcon::Register() const { engine::NotBuiltYet(); }
void NativeMapIcon::Unregister() const { engine::NotBuiltYet(); }
void MapIcon::Register() { engine::NotBuiltYet(); }
void MapIcon::Unregister() { engine::NotBuiltYet(); }

}
