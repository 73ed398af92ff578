#pragma once
#include "engine/core/Jobs.h"
#include "world/rendering/lod/SimpleLOD.h"

namespace Zt::SimpleLODSystem {

struct SimpleLODGroup {
    bool enabled = true;
    engine::Vector3 position;
    int32_t lastActive = Undecided;
    float sqdistance = 0;
};

struct SimpleLODResult {
    int32_t index = 0, disable = High, activate = Low;
};

/// Evaluates every `SimpleLOD` in one parallel job between the frame's update and its late update.
class SimpleLODSystem final : public engine::Component {
    ENGINE_TYPE(SimpleLODSystem)
public:
    static engine::Ref<SimpleLODSystem> Instance(); ///< creates it when there is none
    static bool IsCreated();
    static void RegisterLOD(const engine::Ref<SimpleLOD>& lod, engine::Vector3 point);
    static void UnregisterLOD(int32_t slot);

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;
    void OnLateFrame(float) override;
    void OnObjectDestroyed() override { _handle.Complete(); }
    void RegisterLODs();
    void UnregisterLODs();
    void Evaluate(int slot, engine::Vector3 observer);

    // Slots are only appended
    engine::List<SimpleLODGroupObjects> _renderers;
    std::vector<SimpleLODGroup> _groups;

    engine::List<std::pair<engine::Ref<SimpleLOD>, engine::Vector3>> _registerQueue;
    engine::List<int32_t> _unregisterQueue;
    ObjectList _toBeDeactivated, _toBeActivated;
    engine::JobHandle _handle;
    std::vector<SimpleLODResult> _results; ///< with room for every slot
    std::atomic<int> m_ResultCount = 0;
    bool _running = false; ///< an evaluation is scheduled and not yet applied
};

}
