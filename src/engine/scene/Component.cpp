/*
 * Switches components on and off, destroys them and reports their failures, leaving it to `Hooks`
 * to run what follows from a change.
 */
#include "engine/scene/Component.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/Hooks.h"
#include "engine/scene/Placer.h"

ENGINE_DESCRIBE(engine::Component) { ENGINE_FIELD(m_IsEnabled); }
ENGINE_DESCRIBE(engine::Builtin) {}

namespace engine {

// A component marked as destroyed counts as inactive even while `m_IsOn` is still set.
bool Component::IsActiveAndEnabled() const { return m_IsOn && !IsMarkedDestroyed(); }

void Component::SetEnabled(bool isEnabled) {
    if (m_IsEnabled == isEnabled) return;
    m_IsEnabled = isEnabled;
    if (m_State == Created) Hooks::Refresh(*this); // otherwise its hooks run later
}

void Component::Destroy() {
    if (IsMarkedDestroyed()) return;
    // Marked first, so a hook that calls `Destroy` again returns at once. The hooks run while the
    // component still has its object, and nothing may touch it after `FinishDestruction`.
    MarkDestroyed();
    Hooks::Leave(*this);
    m_Sceneling->Detach(*this);
    Hooks::FinishDestruction(this);
}

std::string Component::Path() const {
    return (m_Sceneling ? m_Sceneling->Path() : "?") + " (" + DescribedType().Name() + ")";
}

// Without a component the failure is put down to the engine; without an exception its text is
// "unknown failure".
void ReportFailure(const Component* component, const char* what, const std::exception* error) {
    Log::CountFailure();
    Log::Error("{0}: {1}: {2}", component ? component->Path() : "engine", what,
               error ? error->what() : "unknown failure");
}

}
