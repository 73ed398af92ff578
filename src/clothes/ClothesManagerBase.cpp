/*
 * Describes ClothesManagerBase to the engine with no fields of its own, and holds its two method
 * bodies.
 */
#include "clothes/ClothesManagerBase.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::ClothesManagerBase) {}

engine::Ref<engine::Sceneling> App::ClothesManagerBase::GetWearedItem(ClothesKind) const {
    return engine::NotBuiltYet();
}

void App::ClothesManagerBase::RemoveAllBoughtClothes() { engine::NotBuiltYet(); }
