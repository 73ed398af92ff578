#include "settings/QualitySchemeManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::QualitySchemeManager) {}
