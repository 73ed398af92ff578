/*
 * Sorts static shadow casters by shape into persistent stores that the distance cascades bake
 * from. Register only puts a caster in a queue; the handler that runs after each update moves
 * waiting casters into their stores and applies the changes, and the buffer functions upload the
 * result. The stores exist between Init and Dispose, while the queue outlives them and remembers
 * the enabled casters, so a new registry can be filled again.
 */
#include "world/rendering/voxel/occlusion/StaticShadows.h"
#include "world/rendering/voxel/VoxelRenderingSystem.h"
#include "world/rendering/voxel/support/ComponentQueue.h"

namespace Zt::VoxelRendering {
namespace {

struct ShadowStores {
    ComponentQueue<StaticShadowCaster> queue;
    PrimitivePersistentStaticData<SdfTriangle> triangles{StaticShadows::TrianglesCapacity, true,
                                                         "StaticShadows_Triangles"};
    PrimitivePersistentData<SdfSphere> spheres{StaticShadows::PrimitivesCapacity, true, "StaticShadows_Spheres"};
    PrimitivePersistentData<SdfCapsule> capsules{StaticShadows::PrimitivesCapacity, true, "StaticShadows_Capsules"};
    PrimitivePersistentData<SdfBox> boxes{StaticShadows::PrimitivesCapacity, true, "StaticShadows_Boxes"};
    bool isCreated = false;
    bool hasStaleTriangles = false; ///< a mesh caster left, and its store cannot remove single entries

    // The check makes the bulk operations do nothing while there is no registry, and leaves
    // Version at 0.
    template <class F>
    void Each(F call) {
        if (!isCreated) return;
        call(triangles);
        call(spheres);
        call(capsules);
        call(boxes);
    }

    void RegisterToQueue(StaticShadowCaster& caster) {
        switch (caster.shadowType) {
        case StaticShadowCasterType::sphere: return spheres.RegisterToQueue(caster.Sceneling(), caster.AsSphere());
        case StaticShadowCasterType::capsule: return capsules.RegisterToQueue(caster.Sceneling(), caster.AsCapsule());
        case StaticShadowCasterType::box: return boxes.RegisterToQueue(caster.Sceneling(), caster.AsBox());
        case StaticShadowCasterType::mesh:
            // Triangles are stored without an id, unlike the other shapes, so they can't be taken
            // out one by one later.
            if (caster.sdfMesh) triangles.RegisterToQueue(caster.AsTriangles());
        }
    }

    // Picks the store by the current `shadowType`, so a caster must keep the type it was
    // registered with until it leaves.
    void UnregisterToQueue(StaticShadowCaster& caster) {
        const uint64_t id = caster.Sceneling()->Id();
        switch (caster.shadowType) {
        case StaticShadowCasterType::sphere: return spheres.UnregisterToQueue(id);
        case StaticShadowCasterType::capsule: return capsules.UnregisterToQueue(id);
        case StaticShadowCasterType::box: return boxes.UnregisterToQueue(id);
        // Only sets a mark; the next update rebuilds the triangles. A caster without a mesh had
        // added none, so it causes no rebuild.
        case StaticShadowCasterType::mesh: hasStaleTriangles |= bool(caster.sdfMesh);
        }
    }
};

// Deliberately not destroyed, so casters that unregister while other statics are torn down at exit
// still find it.
ShadowStores& Stores() {
    static ShadowStores& stores = *new ShadowStores;
    return stores;
}

std::optional<BufferAndCount> BufferOf(const auto& store) {
    return store.IsCreated() ? std::optional(store.GetBufferAndCountNoIncrement()) : std::nullopt;
}

}

bool StaticShadows::IsCreated() { return Stores().isCreated; }

void StaticShadows::Init() {
    // Keeps a second call from initializing live stores or adding the event handler twice.
    Dispose();
    // Must precede Each, which skips everything while this is false.
    Stores().isCreated = true;
    Stores().hasStaleTriangles = false;
    Stores().Each([](auto& store) { store.Initialize(); });
    // The new stores are empty, and casters handed to earlier ones no longer wait, so every
    // enabled caster is queued again.
    Stores().queue.Requeue([](const StaticShadowCaster&) { return true; });
    VoxelRenderingSystem::OnAfterUpdateEvent().Add(&UpdateEventHandler);
}

void StaticShadows::Dispose() {
    // Has to run before the flag is cleared, or Each would skip the stores.
    Stores().Each([](auto& store) { store.Dispose(); });
    Stores().isCreated = false;
    VoxelRenderingSystem::OnAfterUpdateEvent().Remove(&UpdateEventHandler);
}

bool StaticShadows::CheckOrCreate() {
    if (!IsCreated()) Init();
    return true;
}

void StaticShadows::Register(StaticShadowCaster& caster) { Stores().queue.Add(caster); }

void StaticShadows::Unregister(StaticShadowCaster& caster) {
    // The removal from the queue must run even without a registry, as it also takes the caster off
    // the enabled list. Only one that was no longer waiting is then looked up in its store.
    if (!Stores().queue.Remove(caster) && IsCreated()) Stores().UnregisterToQueue(caster);
}

void StaticShadows::UpdateEventHandler() {
    ShadowStores& stores = Stores();
    // Rebuilds the triangles from the mesh casters that are still enabled. With three of them and
    // one gone, the store is cleared and two are queued. This has to precede Drain, so that they
    // return in the same update, and several departures cost one rebuild.
    if (std::exchange(stores.hasStaleTriangles, false)) {
        stores.triangles.Clear();
        stores.queue.Requeue([](const auto& caster) { return caster.shadowType == StaticShadowCasterType::mesh; });
    }
    stores.queue.Drain([&](StaticShadowCaster& caster) { stores.RegisterToQueue(caster); });
    stores.Each([](auto& store) { store.UpdateQueued(); });
}

// Leaves the queue alone: casters already handed over stay away until they are queued again.
void StaticShadows::Clear() {
    Stores().Each([](auto& store) { store.Clear(); });
}
int StaticShadows::Version() {
    int version = 0;
    // Summing lets a change in one store change the total, provided that no store's version ever
    // falls.
    Stores().Each([&](const auto& store) { version += store.Version(); });
    return version;
}
void StaticShadows::UpdateBuffers() {
    Stores().Each([](auto& store) { store.UpdateBuffer(); });
}
void StaticShadows::BeginUpdateBuffers() {
    Stores().Each([](auto& store) { store.BeginUpdateBuffer(); });
}
void StaticShadows::EndUpdateBuffers() {
    Stores().Each([](auto& store) { store.EndUpdateBuffer(); });
}

std::optional<BufferAndCount> StaticShadows::GetTrianglesBufferAndCount() { return BufferOf(Stores().triangles); }
std::optional<BufferAndCount> StaticShadows::GetSpheresBufferAndCount() { return BufferOf(Stores().spheres); }
std::optional<BufferAndCount> StaticShadows::GetCapsulesBufferAndCount() { return BufferOf(Stores().capsules); }
std::optional<BufferAndCount> StaticShadows::GetBoxesBufferAndCount() { return BufferOf(Stores().boxes); }

}
