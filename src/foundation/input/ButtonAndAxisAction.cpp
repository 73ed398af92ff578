/*
 * Sets up and clears both halves of the action together and lets clicks through by its conditions.
 */
#include "foundation/input/ButtonAndAxisAction.h"

namespace App {

/// It clicks even while it is locked.
bool ButtonAndAxisAction::GetClick() const {
    // Before PreInit there is no updater, and the conditions are then not tried.
    return m_services.updater && Match(GetActionConditions()) && m_buttonAction.GetClick();
}

void ButtonAndAxisAction::PreInit(const InputServices& services, float virtualAxisSpeed, bool snapAxis) {
    m_services = services;
    m_buttonAction.PreInit(services);
    m_axisAction.PreInit(services, virtualAxisSpeed, snapAxis);
}

void ButtonAndAxisAction::Clear() {
    m_buttonAction.Clear();
    m_axisAction.Clear();
}

}
