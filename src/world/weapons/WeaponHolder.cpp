/*
 * Turns an attachment point towards a target and back again, using the local pose saved at its
 * first frame or just before the first turn, whichever comes first.
 */
#include "world/weapons/WeaponHolder.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::WeaponHolder) {
    ENGINE_FIELD(weaponID);
    ENGINE_FIELD(isOffHand);
}

namespace App {

void WeaponHolder::SetLookAtPosition(engine::Vector3 position) {
    TrySaveDefaultValues(); // a holder that was inactive until now has not had its first frame
    Sceneling()->LookAt(position);
    m_IsSetCustomValues = true;
}

void WeaponHolder::SetDefaultlValues() {
    // Clearing the flag makes a second call do nothing, so a pose set by other code is left alone.
    if (!std::exchange(m_IsSetCustomValues, false)) return;
    Sceneling()->SetLocalPosition(m_DefaultPosition);
    Sceneling()->SetLocalRotation(m_DefaultRotation);
}

void WeaponHolder::TrySaveDefaultValues() {
    if (std::exchange(m_HasDefaultValues, true)) return;
    m_DefaultPosition = Sceneling()->LocalPosition();
    m_DefaultRotation = Sceneling()->LocalRotation();
}

}
