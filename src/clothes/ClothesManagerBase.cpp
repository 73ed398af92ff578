#include "clothes/ClothesManagerBase.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ClothesManagerBase) {}
