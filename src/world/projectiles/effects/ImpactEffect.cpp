/*
 * Runs the short-lived effects that a hit leaves. Initialize stores the way back to the pool,
 * Spawn places and shows the effect, and UpdateEffect must then be called regularly: it counts the
 * time down, lets the subclass animate, and either follows the parent or calls Despawn. Despawn
 * clears the state, so the same object can be spawned again.
 */
#include "world/projectiles/effects/ImpactEffect.h"
#include "engine/render/Renderer.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"

ENGINE_DESCRIBE(App::ImpactEffectBase) {}

ENGINE_DESCRIBE(App::ImpactEffect) {
    ENGINE_FIELD(m_Lifetime);
    ENGINE_FIELD(m_Sounds);
}

ENGINE_DESCRIBE(App::DecalEffect) {
    ENGINE_FIELD(m_AnimateShader);
    ENGINE_FIELD(m_ShaderProperty);
    ENGINE_FIELD(m_MaterialIndex);
    ENGINE_FIELD(m_ColorGradient);
}

namespace App {

using engine::Ref, engine::Vector3;

void ImpactEffectBase::Initialize(App::SurfaceType surfaceType, const std::string& assetGUID,
                                  ReturnToCache returnToCache) {
    m_SurfaceType = surfaceType;
    m_AssetGUID = assetGUID;
    m_ReturnToCache = std::move(returnToCache);
    OnInitialize();
}

void ImpactEffectBase::Spawn(Vector3 position, Vector3 forward, const Ref<engine::Sceneling>& parent, float duration) {
    if (m_IsSpawned) return;
    m_Duration = m_RemainingTime = duration;
    Sceneling()->SetPose(position, engine::Quaternion::Look(forward));
    if (parent) {
        m_Parent = parent;
        m_IsParenting = true;
        // With a parent at (10, 0, 0) turned by 180 degrees about y, a hit at (11, 0, 0) is stored
        // as (-1, 0, 0). If the parent later stands unturned at (20, 0, 0), the effect is at (19,
        // 0, 0). The parent's scale plays no part.
        m_InitialOffset = parent->Rotation().Inverse() * (position - parent->Position());
        m_InitialRotation = parent->Rotation().Inverse() * Sceneling()->Rotation();
    }
    SetActive(true);
    m_IsSpawned = true;
    OnSpawned();
}

void ImpactEffectBase::Despawn() {
    if (!m_IsSpawned) return;
    SetActive(false);
    m_Parent = {};
    m_Duration = m_RemainingTime = 0;
    m_IsSpawned = m_IsParenting = false;
    m_InitialOffset = {};
    m_InitialRotation = {};
    OnDespawned();
    // Comes last, when the state is already cleared, so the receiver may spawn it again at once.
    // The check at the top keeps a second Despawn from returning it twice.
    if (m_ReturnToCache) m_ReturnToCache(this);
}

void ImpactEffectBase::UpdateEffect(float deltaTime) {
    m_RemainingTime = std::max(0.0f, m_RemainingTime - deltaTime);
    // Runs before the check, so an effect whose time is over is still drawn once with 0 seconds
    // left, the end of its gradient.
    OnUpdate(deltaTime);
    if (IsValid())
        UpdatePositionAndRotation();
    else
        Despawn();
}

bool ImpactEffectBase::IsValid() const {
    // m_IsParenting remembers that there was a parent; without it, one that has gone would look
    // like none at all, and the effect would stay.
    return m_RemainingTime > 0 && (!m_IsParenting || (m_Parent && m_Parent->IsActive()));
}

void ImpactEffectBase::UpdatePositionAndRotation() {
    if (m_Parent)
        Sceneling()->SetPose(m_Parent->Position() + m_Parent->Rotation() * m_InitialOffset,
                             m_Parent->Rotation() * m_InitialRotation);
}

void ImpactEffect::OnInitialize() { m_AudioSource = FindComponent<engine::AudioSource>(); }

void ImpactEffect::OnSpawned() { PlayOneShotSafe(m_AudioSource, GetRandomElement(m_Sounds)); }

void DecalEffect::OnInitialize() {
    const auto renderer = m_AnimateShader ? FindInChildren<engine::Renderer>(true) : nullptr;
    if (!renderer || m_MaterialIndex < 0 || m_MaterialIndex >= renderer->Materials().Count()) return;
    m_Material = renderer->OwnMaterial(m_MaterialIndex);
    m_OriginalColor = m_Material->Values().GetColor(m_ShaderProperty);
}

void DecalEffect::OnUpdate(float) {
    if (!m_Material) return;
    // Runs from 0 to 1: with a duration of 4 seconds and 1 left, the age is 0.75. The gradient
    // multiplies the colour saved in OnInitialize, as the material's current one already contains
    // the last step.
    const float age = 1 - engine::InverseLerp(0, m_Duration, m_RemainingTime);
    m_Material->Values().SetColor(m_ShaderProperty, m_ColorGradient.At(age) * m_OriginalColor);
}

}
