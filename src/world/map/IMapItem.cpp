/*
 * Describes the fields of the map item settings to the engine.
 */
#include "world/map/IMapItem.h"

ENGINE_DESCRIBE(App::MapItemSettings) {
    ENGINE_FIELD(m_MapIcon);
    ENGINE_FIELD(m_IsAlwaysVisible);
    ENGINE_FIELD(m_OffsetPosition);
    ENGINE_FIELD(m_Rotation);
    ENGINE_FIELD(m_Scale);
    ENGINE_FIELD(m_Local_Position_Y);
}
