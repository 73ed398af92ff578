/*
 * Keeps map icons grouped by kind and gives each a slot in parallel arrays that the icon jobs
 * read. Registering and unregistering only queue a copy of the icon. The update completes the
 * running jobs, applies the requests in order and then refreshes the data of each kind in use.
 * Freed slots are reused and the others never move, so a slot number stays valid while its icon is
 * registered.
 */
#include "world/map/MapUtility.h"

namespace Zt::Map {

MapUtility::State& MapUtility::Get() {
    static State& state = *new State; // components unregister during static destruction too
    return state;
}

void MapUtility::Init() {
    Get().refArray.reserve(InitialCapacity);
    Get().refArrayTransforms.reserve(InitialCapacity);
    Get().refIndices.reserve(InitialCapacity);
}

void MapUtility::Dispose() {
    // Jobs may still read the slot arrays, so they must finish before the state is replaced.
    CompletePrepareHandles();
    Get() = {};
}

void MapUtility::RegisterIcon(const IMapIcon& icon) {
    Get()._updateQueue.push_back({NativeMapIcon::CopyOf(icon), true});
}

void MapUtility::UnregisterIcon(const IMapIcon& icon) {
    Get()._updateQueue.push_back({NativeMapIcon::CopyOf(icon), false});
}

void MapUtility::CompletePrepareHandles() {
    for (const engine::JobHandle& handle : PrepareHandles()) handle.Complete();
    PrepareHandles().clear();
}

void MapUtility::Update_internal() {
    CompletePrepareHandles();
    ProcessUpdateQueue_internal();
    UpdateTransformData_internal();
}

void MapUtility::UpdateMap(uint32_t globalId, const engine::Held<engine::Texture>& texture) {
    if (texture)
        Get().maps.Set(globalId, texture);
    else
        Get().maps.Remove(globalId);
    // Raised after the change, because listeners look the texture up in `Maps()`.
    UpdatedMaps().Raise(globalId);
}

void MapUtility::ProcessUpdateQueue_internal() {
    for (const Request& request : Get()._updateQueue) {
        if (request.isRegister)
            RegisterIcon_internal(request.icon);
        else
            UnregisterIcon_internal(request.icon);
    }
    Get()._updateQueue.clear();
}

void MapUtility::RegisterIcon_internal(const NativeMapIcon& icon) {
    if (!icon.Settings()) return;
    const int id = icon.Settings()->id;
    IconCollection& collection = Get().icons[id];
    collection.icons.push_back(icon);
    // Icons and slots are pushed together, as unregistering finds the slot by the icon's position.
    collection.indices.push_back(AddTransform(icon.Transform(), id));
    Get().nativeData[id] = icon.Settings()->GetTransformData();
}

void MapUtility::UnregisterIcon_internal(const NativeMapIcon& icon) {
    const auto kind = Get().icons.find(icon.SettingsId());
    if (kind == Get().icons.end()) return;
    auto& [icons, indices] = kind->second;
    const auto found = std::ranges::find(icons, icon.Index(), &NativeMapIcon::Index);
    if (found == icons.end()) return;
    // The slot's position is taken before either list shrinks, and both lose the same entry to
    // stay aligned. A kind stays in the map without icons, so readers must check for an empty
    // list.
    const auto slot = indices.begin() + (found - icons.begin());
    ReleaseTransform(*slot);
    indices.erase(slot);
    icons.erase(found);
}

void MapUtility::UpdateTransformData_internal() {
    // Reading the settings again each time lets changes to them reach the jobs.
    for (const auto& [id, collection] : Get().icons)
        if (!collection.icons.empty()) Get().nativeData[id] = collection.icons[0].Settings()->GetTransformData();
}

int MapUtility::AddTransform(const engine::Ref<engine::Sceneling>& transform, int kindId) {
    State& state = Get();
    // With five slots in use the next icon gets slot 5; had slot 2 been released, it would get 2.
    // All three arrays grow together.
    if (state.FreeIds.empty()) {
        state.refArray.push_back(transform);
        state.refIndices.push_back(kindId);
        state.refArrayTransforms.emplace_back();
        return int(state.refArray.size()) - 1;
    }
    const int slot = state.FreeIds.back();
    state.FreeIds.pop_back();
    state.refArray[slot] = transform;
    state.refIndices[slot] = kindId;
    return slot;
}

void MapUtility::ReleaseTransform(int slot) {
    Get().FreeIds.push_back(slot);
    Get().refArray[slot] = {};
    // Resets the record to `Empty`, so the slot's next icon does not inherit the old pose.
    Get().refArrayTransforms[slot] = {};
}

}
