#include "engine/animation/Clip.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(engine::Clip) {}
