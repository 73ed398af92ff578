/*
 * Derives an object's visibility from two separate conditions: that a screen asked for it and that
 * the device supports it. Init registers the element once, and a manager, or the element itself
 * without one, then judges the platform.
 */
#include "foundation/input/hints/PlatformElement.h"
#include "engine/core/Describe.h"
#include "foundation/input/hints/PlatformManagers.h"

ENGINE_DESCRIBE(App::DeviceElement) {}
ENGINE_DESCRIBE(App::PlatformElement) {
    ENGINE_FIELD(DestroyOnInit);
    ENGINE_FIELD(groups);
}

namespace App {

void DeviceElement::Init() {
    if (std::exchange(m_initialized, true)) return;
    // Must come before Register, which may call SetDeprecated: with m_active still false, even a
    // supported element would be hidden.
    m_active = Sceneling()->IsActiveSelf();
    Register();
}

bool DeviceElement::IsActive() {
    Init();
    return m_active;
}

void DeviceElement::SetActive(bool isActive) {
    Init();
    m_active = isActive;
    Refresh();
}

void DeviceElement::SetDeprecated(bool isDeprecated) {
    m_deprecated = isDeprecated;
    Refresh();
}

void PlatformElement::Register() {
    if (const auto manager = ManagerFor<PlatformVisibilityManager>(*this)) return manager->RegisterElement(this);
    if (groups.IsEmpty() || groups.Contains(CurrentPlatformGroup())) return;
    if (DestroyOnInit)
        Sceneling()->Destroy();
    else
        SetDeprecated(true);
}

}
