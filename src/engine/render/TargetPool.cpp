#include "engine/render/TargetPool.h"

namespace engine {
namespace {

struct Place {
    Held<Texture> texture;
    TextureFilter filter; ///< as new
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
        place.texture->SetFilter(place.filter); // the last user may have changed it
        place.texture->SetWrap(TextureWrap::Clamp);
        return place.texture;
    }
    const Held<Texture> fresh = NewAsset<Texture>("Temporary", info);
    return Places().emplace_back(fresh, fresh->Filter()).texture;
}

void TargetPool::EndFrame() {
    std::erase_if(Places(), [](Place& place) {
        if (place.texture->Users() > 1) place.idleFrames = 0;
        return ++place.idleFrames > 30;
    });
}

}
