/*
 * Describes HandPropsHolder to the engine, with its blueprint link as the one field.
 */
#include "agents/HandPropsHolder.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::HandPropsHolder) { type.Field("m_BlueprintRef", &HandPropsHolder::m_BlueprintRef); }
