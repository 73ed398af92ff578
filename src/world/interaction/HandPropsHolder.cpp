/*
 * Describes the kinds of hand prop and the holder's fields to the engine.
 */
#include "world/interaction/HandPropsHolder.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::HandPropsType) { type.values = {{"MobilePhone", 1}}; }
ENGINE_DESCRIBE(App::HandPropsHolder) {
    ENGINE_FIELD(m_Type);
    ENGINE_FIELD(m_BlueprintRef);
}
