/*
 * Describes the typed prop holder to the engine: its kind and its blueprint link.
 */
#include "agents/world/HandPropsHolder.h"
#include "engine/core/Describe.h"

// Numbering starts at 1, so 0 has no name.
ENGINE_DESCRIBE_ENUM(App::HandPropsType) { type.values = {{"MobilePhone", 1}}; }
ENGINE_DESCRIBE(App::HandPropsHolder) {
    type.Field("m_Type", &HandPropsHolder::m_Type);
    type.Field("m_BlueprintRef", &HandPropsHolder::m_BlueprintRef);
}
