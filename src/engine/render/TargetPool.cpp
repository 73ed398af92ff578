#include "engine/render/TargetPool.h"

namespace engine {
namespace {

struct Place {
    Held<Texture> texture;
    int idleFrames = 0;
};

std::vector<Place>& Places() {
    static std::vector<Place>& places = *new std::vector<Place>;
    return places;
}

}

Held<Texture> TargetPool::Take(const TextureInfo& info) {
    for (Place& place : Places()) {
        if (place.texture->Users() > 1 || place.texture->Info() != info) continue;
        place.idleFrames = 0;
        return place.texture;
    }
    return Places().emplace_back(NewAsset<Texture>("Temporary", info)).texture;
}

void TargetPool::EndFrame() {
    std::erase_if(Places(), [](Place& place) {
        if (place.texture->Users() > 1) place.idleFrames = 0;
        return ++place.idleFrames > 30;
    });
}

void TargetPool::Clear() { Places().clear(); }
int TargetPool::Count() { return int(Places().size()); }

}
