/*
 * Describes SelectableClothesKindButton to the engine with no fields of its own.
 */
#include "clothes/SelectableClothesKindButton.h"

#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::SelectableClothesKindButton) {}
