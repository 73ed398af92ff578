/*
 * Keeps what was asked of an element apart from what its object shows, which also depends on the
 * platform.
 */
#include "input/PlatformElement.h"
#include "engine/core/Describe.h"
#include "input/InputModeProvider.h"

ENGINE_DESCRIBE(App::PlatformElement) { type.Field("groups", &PlatformElement::groups); }

namespace App {

void PlatformElement::Init() const {
    if (m_initialized) return;
    m_initialized = true;
    // Read before the object is hidden below; otherwise an element of another platform would count
    // as never asked for.
    m_active = Sceneling()->IsActiveSelf();
    if (m_active && !groups.IsEmpty() && !InputModeProvider::IsAnyOfPlatforms(groups)) Sceneling()->SetActive(false);
}

bool PlatformElement::IsActive() const {
    Init();
    return m_active;
}

void PlatformElement::SetActive(bool isActive) {
    Init();
    if (isActive == m_active) return;
    m_active = isActive;
    // With groups {"PC"} and the mode "Mobile", asking for true leaves m_active true and the
    // object off.
    Sceneling()->SetActive(isActive && (groups.IsEmpty() || InputModeProvider::IsAnyOfPlatforms(groups)));
}

}
