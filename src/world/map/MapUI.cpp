/*
 * Puts a published map texture on an image, once at initialisation in case it is already there and
 * again whenever its id is announced, so either side may start first.
 */
#include "world/map/MapUI.h"
#include "engine/ui/Image.h"
#include "world/map/MapUtility.h"

ENGINE_DESCRIBE(Zt::Map::MapUI) {
    ENGINE_FIELD(globalId);
    ENGINE_FIELD(hideIfNull);
    ENGINE_FIELD(image);
}

namespace Zt::Map {

void MapUI::Initialize() {
    Setup(globalId);
    MapUtility::UpdatedMaps().AddUnique(this, &MapUI::Setup);
}

void MapUI::Setup(uint32_t id) {
    if (id != globalId || !image) return;
    const auto* texture = MapUtility::Maps().Find(globalId);
    if (texture) image->SetTexture(*texture);
    if (hideIfNull) image->SetColor({1, 1, 1, texture ? 1.0f : 0.0f});
}

}
