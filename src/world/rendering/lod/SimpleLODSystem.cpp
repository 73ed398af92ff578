/*
 * Switches registered objects between their high and low versions by squared distance from the
 * main camera. OnFrame applies the queued registrations and starts the evaluation, inline or as a
 * job; OnLateFrame waits for it, then toggles the objects. Slots change only while no evaluation
 * runs, which is why registering and unregistering go through queues.
 */
#include "world/rendering/lod/SimpleLODSystem.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"

ENGINE_DESCRIBE(Zt::SimpleLODSystem::SimpleLODSystem) {}

namespace Zt::SimpleLODSystem {

using engine::Ref, engine::Vector3;

namespace {

// Added to the squared distance, so its width in metres shrinks with range: for lodDistance 300 an
// object turns Low above 90002, about 300.003 m, and High below 90000.
constexpr float Hysteresis = 2;     ///< squared metres
constexpr int SlotsPerBatch = 4096; ///< they take some microseconds

Ref<SimpleLODSystem> _instance;

}

Ref<SimpleLODSystem> SimpleLODSystem::Instance() {
    if (!_instance) _instance = engine::Sceneling::Create("SimpleLODSystem")->AddComponent<SimpleLODSystem>();
    return _instance;
}

bool SimpleLODSystem::IsCreated() { return bool(_instance); }

void SimpleLODSystem::RegisterLOD(const Ref<SimpleLOD>& lod, Vector3 point) {
    Instance()->_registerQueue.Add({lod, point});
}

void SimpleLODSystem::UnregisterLOD(int32_t slot) {
    // Does not go through Instance(), so objects destroyed after the system do not create a new
    // one.
    if (slot != -1 && _instance) _instance->_unregisterQueue.Add(slot);
}

void SimpleLODSystem::OnObjectCreated() { _instance = this; }

void SimpleLODSystem::RegisterLODs() {
    for (const auto& [lod, point] : std::exchange(_registerQueue, {})) {
        if (!lod) continue; // destroyed while it waited
        // _renderers and _groups grow together, so one index serves both.
        lod->index = _renderers.Count();
        _groups.push_back({.position = point, .sqdistance = lod->lodDistance * lod->lodDistance});
        _renderers.Add(lod->objects);
    }
}

void SimpleLODSystem::UnregisterLODs() {
    if (_groups.empty()) return;
    for (const int32_t slot : std::exchange(_unregisterQueue, {})) {
        if (size_t(slot) < _groups.size())
            _groups[slot].enabled = false;
        else
            engine::Log::Error("[SimpleLODSystem] There is no slot {0}", slot);
    }
}

void SimpleLODSystem::OnFrame(float) {
    const auto camera = engine::Camera::Main();
    if (!camera || _running) return;
    UnregisterLODs();
    RegisterLODs();
    _running = true;
    // Each slot yields at most one result, so workers never run past this size.
    _results.resize(_groups.size());
    m_ResultCount = 0;
    const Vector3 observer = camera->Sceneling()->Position();
    if (_groups.size() <= SlotsPerBatch) { // waking a worker costs more than one batch
        for (int slot = 0; slot < int(_groups.size()); ++slot) Evaluate(slot, observer);
        return;
    }
    _handle =
        engine::Jobs::RunParallel(_groups.size(), SlotsPerBatch, [=, this](int slot) { Evaluate(slot, observer); });
}

void SimpleLODSystem::Evaluate(int slot, Vector3 observer) {
    SimpleLODGroup& group = _groups[slot];
    if (!group.enabled) return;
    const float distance = (observer - group.position).LengthSquared();
    const int32_t wanted = distance > group.sqdistance + Hysteresis ? Low
                           : distance < group.sqdistance            ? High
                                                                    : group.lastActive;
    // Only a change is recorded. High is 0 and Low is 1, so 1 - wanted names the other version;
    // the atomic counter gives each result its own place in _results.
    if (std::exchange(group.lastActive, wanted) != wanted) _results[m_ResultCount++] = {slot, 1 - wanted, wanted};
}

void SimpleLODSystem::OnLateFrame(float) {
    if (std::exchange(_running, false)) {
        _handle.Complete();
        for (const SimpleLODResult& result : std::span(_results).first(m_ResultCount)) {
            _renderers[result.index].Disable(result.disable, _toBeDeactivated);
            _renderers[result.index].Enable(result.activate, _toBeActivated);
        }
    }
    // Deactivation goes first, so an object listed in both versions ends up active.
    for (const auto& object : std::exchange(_toBeDeactivated, {}))
        if (object) object->SetActive(false);
    for (const auto& object : std::exchange(_toBeActivated, {}))
        if (object) object->SetActive(true);
    UnregisterLODs();
    RegisterLODs();
}

}
