/*
 * Lends out render targets from one list that keeps a hold on each, so a target with a single user
 * is free for reuse.
 */
#include "engine/render/TargetPool.h"

namespace engine {
namespace {

struct Slot {
    Held<Texture> texture;
    TextureFilter filter; ///< as new
    int idleFrames = 0;
};

std::vector<Slot>& Slots() {
    static std::vector<Slot>& places = *new std::vector<Slot>;
    return places;
}

}

Held<Texture> TargetPool::Take(const TextureInfo& info) {
    for (Slot& slot : Slots()) {
        if (slot.texture->Users() > 1 || slot.texture->Info() != info) continue;
        slot.idleFrames = 0;
        slot.texture->SetFilter(slot.filter); // the last user may have changed it
        slot.texture->SetWrap(TextureWrap::Clamp);
        return slot.texture;
    }
    const Held<Texture> fresh = NewAsset<Texture>("Temporary", info);
    return Slots().emplace_back(fresh, fresh->Filter()).texture;
}

void TargetPool::EndFrame() {
    std::erase_if(Slots(), [](Slot& slot) {
        // A target seen in use leaves with a count of 1 and is dropped at the thirtieth call in a
        // row that finds it free.
        if (slot.texture->Users() > 1) slot.idleFrames = 0;
        return ++slot.idleFrames > 30;
    });
}

}
