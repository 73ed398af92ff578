/*
 * Copies m_UseUnscaledTime to the particle effects found in the object's children; effects added
 * later keep their own setting until the next Apply.
 */
#include "foundation/app/ParticleTimeScaleManager.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"

ENGINE_DESCRIBE(App::ParticleTimeScaleManager) { ENGINE_FIELD(m_UseUnscaledTime); }

namespace App {

void ParticleTimeScaleManager::Apply() {
    engine::List<engine::Ref<engine::Particles>> all;
    Sceneling()->FindAllInChildren(all);
    for (const auto& particles : all) particles->m_IsUnscaled = m_UseUnscaledTime;
}

}
