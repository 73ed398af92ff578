#include "agents/AudioManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::AudioManager) {}
