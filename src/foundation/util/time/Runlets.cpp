/*
 * Keeps a single runner, made on first demand or brought by a scene.
 */
#include "foundation/util/time/Runlets.h"
#include "engine/core/Describe.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"

ENGINE_DESCRIBE(App::Runlets) {}

namespace App {

engine::Ref<Runlets> Runlets::m_Instance;

engine::Ref<Runlets> Runlets::GetOrCreateInstance() {
    // `OnObjectCreated` sets `m_Instance`, which the return below relies on.
    if (!m_Instance) engine::Sceneling::Create("Runlets")->AddComponent<Runlets>();
    return m_Instance;
}

void Runlets::OnObjectCreated() {
    // A later runner removes its whole object, not just itself.
    if (m_Instance) return Sceneling()->Destroy();
    m_Instance = this;
    Sceneling()->SetParent({}); // its parent goes with its scene
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
}

}
