#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"

namespace engine {
class Blueprint;
}

namespace Zt::SimpleLODSystem {

using ObjectList = engine::List<engine::Ref<engine::Sceneling>>;

enum Quality : int32_t { High, Low, Undecided = std::numeric_limits<int32_t>::max() };

/// The two versions of something. Each is one object or, with the arrays, several.
struct SimpleLODGroupObjects {
    ENGINE_RECORD(SimpleLODGroupObjects)
    void Init();
    /// Both only add that version's objects to the queue, which the system switches later.
    void Enable(int32_t quality, ObjectList& queue) const { queue.AddRange(Of(quality)); }
    void Disable(int32_t quality, ObjectList& queue) const { queue.AddRange(Of(quality)); }
    void DestroyObjects() const;

    engine::Ref<engine::Sceneling> HighQuality; ///< the component's own object when left empty
    engine::Ref<engine::Sceneling> LowQuality;  ///< may be missing: then nothing shows from afar
    ObjectList HighQualityArray, LowQualityArray;

private:
    ObjectList Of(int32_t quality) const {
        return quality == High ? HighQualityArray : quality == Low ? LowQualityArray : ObjectList();
    }
};

/// Swaps whole objects, with their colliders and behaviours, by their distance from the main camera.
class SimpleLOD final : public engine::Component {
    ENGINE_TYPE(SimpleLOD)
public:
    /// What comes and goes must not change the navigation mesh.
    void DestroyNavMeshModifiers() const;

    int32_t index = -1;                                  ///< its slot in the system, once it is registered
    float lodDistance = 300;                             ///< metres
    engine::Held<engine::Blueprint> LowQualityBlueprint; ///< instantiated when there is no low-quality object
    SimpleLODGroupObjects objects;

private:
    void OnFirstFrame() override;
    void OnObjectDestroyed() override;
};

}
