#include "gui/RarityTextColors.h"

ENGINE_DESCRIBE(App::RarityTextColors) {}
