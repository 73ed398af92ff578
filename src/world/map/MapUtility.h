#pragma once
#include "engine/core/Event.h"
#include "engine/core/Jobs.h"
#include "engine/core/Map.h"
#include "world/map/MapIcon.h"

#include <map>

namespace Zt::Map {

/// The last gathered pose of a slot, and where its icon was placed.
struct IconTransform {
    enum Found : uint8_t { Empty, Placed, Moved };
    Found found = Empty;
    engine::Vector3 position;
    engine::Quaternion rotation{0, 0, 0, 0};
    engine::Vector3 finalPosition; ///< with the kind's offset, snapped
    engine::Vector3 velocity;      ///< unit direction
};

/// The icons of one kind, and the slot of each.
struct IconCollection {
    std::vector<NativeMapIcon> icons;
    std::vector<int> indices;
};

/// The registry of all map icons and map textures. Requests are queued and applied by `Update_internal`, so the slot
/// arrays never change while a job reads them. Main thread only.
class MapUtility {
public:
    static constexpr int InitialCapacity = 32;

    static void Init();
    static void Dispose();
    static void RegisterIcon(const IMapIcon& icon);
    static void UnregisterIcon(const IMapIcon& icon);
    static void Update_internal();
    static void CompletePrepareHandles();
    /// Publishes a renderer's texture; nothing withdraws it.
    static void UpdateMap(uint32_t globalId, const engine::Held<engine::Texture>& texture);

    static const std::map<int, IconCollection>& Icons() { return Get().icons; }
    static const std::map<int, MapIconTransformData>& NativeData() { return Get().nativeData; }
    static std::vector<engine::JobHandle>& PrepareHandles() { return Get().prepareHandles; }
    // One entry per slot: the followed object, its record, its kind id.
    static const std::vector<engine::Ref<engine::Sceneling>>& RefArray() { return Get().refArray; }
    static std::vector<IconTransform>& RefArrayTransforms() { return Get().refArrayTransforms; }
    static const std::vector<int>& RefIndices() { return Get().refIndices; }
    static const engine::Map<uint32_t, engine::Held<engine::Texture>>& Maps() { return Get().maps; }
    static engine::Event<uint32_t>& UpdatedMaps() { return Get().updatedMaps; }

private:
    struct Request {
        NativeMapIcon icon;
        bool isRegister;
    };
    struct State {
        std::map<int, IconCollection> icons;
        std::map<int, MapIconTransformData> nativeData;
        std::vector<engine::JobHandle> prepareHandles;
        std::vector<Request> _updateQueue;
        std::vector<engine::Ref<engine::Sceneling>> refArray;
        std::vector<IconTransform> refArrayTransforms;
        std::vector<int> refIndices, FreeIds;
        engine::Map<uint32_t, engine::Held<engine::Texture>> maps;
        engine::Event<uint32_t> updatedMaps;
    };
    static State& Get();
    static void ProcessUpdateQueue_internal();
    static void RegisterIcon_internal(const NativeMapIcon& icon);
    static void UnregisterIcon_internal(const NativeMapIcon& icon);
    static void UpdateTransformData_internal();
    static int AddTransform(const engine::Ref<engine::Sceneling>& transform, int kindId);
    static void ReleaseTransform(int slot);
};

}
