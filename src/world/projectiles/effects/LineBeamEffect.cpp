/*
 * Draws a beam forward from its own position and keeps the things at its end in step with what it
 * meets. Each late frame casts a ray; a new collider goes through CollisionLeave and
 * CollisionEnter, the same one through CollisionStay, and then the hit effect, light, lines and
 * particles are placed. Range, layers and radius come from an EffectControl near an ancestor,
 * which also raises the event for a new hit.
 */
#include "world/projectiles/effects/LineBeamEffect.h"
#include "engine/core/Log.h"
#include "engine/effects/EffectControl.h"
#include "engine/effects/Line.h"
#include "engine/effects/Particles.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/projectiles/EffectsManager.h"

ENGINE_DESCRIBE(App::LineProjectileCollisionBehaviour_Optimized) {
    ENGINE_FIELD(EffectOnHit);
    ENGINE_FIELD(EffectOnHiBlueprint);
    ENGINE_FIELD(ParticlesScale);
    ENGINE_FIELD(GoLight);
    ENGINE_FIELD(IsCenterLightPosition);
    ENGINE_FIELD(LineRenderers);
    type.Order(engine::Hook::LateFrame, 300); // its emitter hangs on an animated hand
}

namespace App {

using engine::Ref, engine::Vector3;
using LineBeam = LineProjectileCollisionBehaviour_Optimized;

float LineBeam::GetMaxRange() {
    // Looked up on demand, because the range can be asked for before the first frame. Without an
    // EffectControl the range is 0 and setting it has no effect.
    if (!effectSettings) GetEffectSettingsComponent(Sceneling());
    return effectSettings ? effectSettings->m_MoveDistance : 0;
}

void LineBeam::SetMaxRange(float metres) {
    if (!effectSettings) GetEffectSettingsComponent(Sceneling());
    if (effectSettings) effectSettings->m_MoveDistance = metres;
}

void LineBeam::GetEffectSettingsComponent(const Ref<engine::Sceneling>& transform) {
    // A power sets the range while it is still hidden, so an ancestor's own component counts also when it is inactive.
    for (auto ancestor = transform->Parent(); ancestor && !effectSettings; ancestor = ancestor->Parent()) {
        // The nearest ancestor wins, and its own component goes before those below it. The search
        // starts at the parent, and stops at once when the settings are already known.
        effectSettings = ancestor->FindComponent<engine::EffectControl>();
        if (!effectSettings) effectSettings = ancestor->FindInChildren<engine::EffectControl>();
    }
}

void LineBeam::InitializeDefault() { effectsManager = ServiceLocator::Get<EffectsManager>(); }

void LineBeam::OnFirstFrame() {
    if (EffectOnHit) EffectOnHit->FindAllInChildren(effectOnHitParticles);
    GetEffectSettingsComponent(Sceneling());
    if (!effectSettings) engine::Log::Warning("Blueprint root or children have not script \"BlueprintSettings\"");
    InitializeDefault();
    isInitializedOnStart = true;
}

void LineBeam::OnObjectEnabled() {
    // The first showing is left to OnFirstFrame; later ones fetch the manager anew.
    if (isInitializedOnStart) InitializeDefault();
}

void LineBeam::OnLateFrame(float) {
    const Vector3 start = Sceneling()->Position(), forward = Sceneling()->Forward();
    const float length = effectSettings ? effectSettings->m_MoveDistance : 0;
    engine::Filter filter;
    if (effectSettings) filter.layers = effectSettings->m_LayerMask;

    Vector3 end = start + forward * length;
    // The ray reaches one metre beyond the range: with a range of 10 a surface at 10.5 is still
    // hit and the beam drawn up to it, while a miss ends at 10.
    if (const engine::RayHit met = engine::Physics::CastRay(start, forward, length + 1, filter)) {
        hit = met;
        end = hit.point;
        if (hit.collider == oldRaycastHit.collider) {
            CollisionStay();
        } else {
            // Must come before oldRaycastHit is set, since it clears that field; the other way
            // round, the same collider would count as new in every frame. It also needs the old
            // overlays, which CollisionEnter replaces.
            CollisionLeave();
            oldRaycastHit = hit;
            CollisionEnter();
            for (const auto& particles : effectOnHitParticles) particles->Play(false);
        }
        if (EffectOnHit)
            EffectOnHit->SetPosition(end - forward * (effectSettings ? effectSettings->m_ColliderRadius : 0));
    } else {
        for (const auto& particles : effectOnHitParticles) particles->Stop(false);
    }

    // Aims at a point off the surface along its normal. After a miss, hit still holds the last
    // contact.
    if (EffectOnHit) EffectOnHit->LookAt(hit.point + hit.normal);
    if (IsCenterLightPosition && GoLight) GoLight->SetPosition((start + end) / 2);
    for (const auto& line : LineRenderers) {
        line->SetPointCount(2);
        // Point 0 is the far end, so whatever is authored along the line runs from there back to
        // the emitter.
        line->SetPoint(0, end);
        line->SetPoint(1, start);
    }
    // Only x follows the length, by half of it: a beam of 8 metres gives a scale of 4.
    if (ParticlesScale) ParticlesScale->SetLocalScale({Distance(start, end) / 2, 1, 1});
}

void LineBeam::CollisionEnter() {
    if (EffectOnHiBlueprint && hit.object) {
        // Shared by all beams to save allocations and valid only during this call, hence the
        // clearing and the copy into activeMaterials. Overlays already on the object are used
        // again; Cover is called only when there are none.
        static AddMaterialOnHitEffect::Overlays overlays;
        overlays.Clear();
        hit.object->FindAllInChildren(overlays);
        if (overlays.IsEmpty())
            AddMaterialOnHitEffect::Cover(effectsManager, EffectOnHiBlueprint, hit.object, overlays, hit);
        activeMaterials.Clear();
        for (const auto& overlay : overlays) activeMaterials.Add(overlay);
        SetOverlaysVisible(true);
    }
    if (effectSettings) effectSettings->Collided.Raise(hit);
}

void LineBeam::CollisionStay() {
    SetOverlaysVisible(true);
    for (const auto& overlay : activeMaterials)
        if (overlay) overlay->MoveSpot(hit.point);
}

void LineBeam::CollisionLeave() {
    // The overlays are hidden, not removed.
    SetOverlaysVisible(false);
    activeMaterials.Clear();
    oldRaycastHit = {};
}

void LineBeam::SetOverlaysVisible(bool isVisible) {
    for (const auto& overlay : activeMaterials)
        if (overlay) overlay->SetVisible(isVisible);
}

}
