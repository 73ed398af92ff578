/*
 * Describes both components, and scales the tentacle's object along z by the share of its length
 * that is out.
 */
#include "engine/effects/EffectControl.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(engine::EffectControl) {
    ENGINE_FIELD(m_IsVisible);
    ENGINE_FIELD(m_MoveDistance);
    ENGINE_FIELD(m_ColliderRadius);
    ENGINE_FIELD(m_LayerMask);
}

ENGINE_DESCRIBE(engine::TentacleEffect) {
    ENGINE_FIELD(m_Length);
    ENGINE_FIELD(m_GrowSpeed);
}

namespace engine {

void TentacleEffect::OnObjectEnabled() {
    m_RetractSpeed = m_Extent = 0;
    OnFrame(0);
}

void TentacleEffect::OnFrame(float deltaTime) {
    // Any retract speed above zero wins over growth; growing 5 m at 15 m/s takes a third of a
    // second.
    m_Extent = m_RetractSpeed > 0 ? MoveTowards(m_Extent, 0, m_RetractSpeed * deltaTime)
                                  : MoveTowards(m_Extent, m_Length, m_GrowSpeed * deltaTime);
    Sceneling()->SetLocalScale(m_FullScale * Vector3{1, 1, InverseLerp(0, m_Length, m_Extent)});
}

}
