/*
 * Sets the body's velocity at each enabling, turned from its parent's axes; needs both body and
 * parent.
 */
#include "world/abilities/effects/EffectMotion.h"

#include "engine/core/Describe.h"
#include "engine/physics/Body.h"

ENGINE_DESCRIBE(App::LaunchOnShow) { ENGINE_FIELD(m_Velocity); }

namespace App {

void LaunchOnShow::OnObjectEnabled() {
    FindComponent<engine::Body>()->SetVelocity(Sceneling()->Parent()->DirectionToWorld(m_Velocity));
}

}
