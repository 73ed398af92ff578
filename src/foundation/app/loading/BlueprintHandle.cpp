/*
 * Loads one template at a time and keeps it with its settings entry; a load's normal end and an
 * impatient Wait both go through Receive, which stores the template and calls those who wait.
 */
#include "foundation/app/loading/BlueprintHandle.h"
#include "engine/core/Log.h"

namespace App {

void BlueprintHandle::GetDataAsync(LoadCallback<BlueprintHandle&> callback) {
    if (IsLoading())
        m_Callbacks.Add(std::move(callback));
    else
        callback(*this);
}

void BlueprintHandle::LoadAssetAsync(const std::string& resourcePath) {
    if (!resourcePath.empty()) Load(resourcePath);
}

void BlueprintHandle::LoadAssetAsync(const engine::AssetLink<engine::Blueprint>& reference) {
    if (reference.IsSet())
        Load(reference.address);
    else
        engine::Log::Error("AssetReference Runtime Key IS Not Valid");
}

void BlueprintHandle::Load(const std::string& address) {
    if (IsLoading()) return engine::Log::Error("Load Asset is called in Loading State");
    const auto load = engine::Assets::LoadAsync<engine::Blueprint>(address);
    m_Load = load;
    // Drops late results. If load 1 is cleared and load 2 started, the first result carries 1
    // while m_LoadNumber is 2. After Wait the number still matches, but IsLoading is already
    // false, so nobody is called twice.
    load.Then(nullptr,
              [self = shared_from_this(), number = ++m_LoadNumber](const engine::Held<engine::Blueprint>& blueprint) {
                  if (number == self->m_LoadNumber && self->IsLoading()) self->Receive(blueprint);
              });
}

void BlueprintHandle::Receive(const engine::Held<engine::Blueprint>& blueprint) {
    const auto self = shared_from_this(); // a callback may unload it
    Blueprint = blueprint;
    // Reset before the callbacks, so that one of them may start a new load.
    m_Load.reset();
    m_Callbacks.Call(*this);
}

const engine::Held<engine::Blueprint>& BlueprintHandle::Wait() {
    if (IsLoading()) Receive(m_Load->Now());
    return Blueprint;
}

void BlueprintHandle::Clear() {
    m_Load.reset();
    Settings = {};
    Blueprint = {};
    m_Callbacks.Clear();
}

}
