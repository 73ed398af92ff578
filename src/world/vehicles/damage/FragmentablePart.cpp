/*
 * Swaps a breakable piece for pooled fragments when its health runs out, when it is blown up or
 * when its crumple mesh reports structural damage. The ways of breaking meet in Spawn, which marks
 * the piece as finished, hides it and returns the fragments, and the caller then decides how they
 * are pushed. The isFinished flag guards each of these entries, so a piece breaks once until
 * Repair clears it. Hits that it survives leave crack effects on it, which are pushed back before
 * the piece is hidden or repaired.
 */
#include "world/vehicles/damage/FragmentablePart.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/loading/KeyloadAssetsManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "world/population/SmartPooler.h"
#include "world/props/BreakableItem.h"
#include "world/props/FragmentableObject.h"
#include "world/vehicles/damage/CrumpleMesh.h"

ENGINE_DESCRIBE(App::FragmentablePart) {
    ENGINE_FIELD(blueprint);
    ENGINE_FIELD(maxHealth);
    ENGINE_FIELD(throwForceMultiplier);
    ENGINE_FIELD(destroyBroken);
    ENGINE_FIELD(impactDecalOverride);
    ENGINE_FIELD(impactEffectOverride);
    ENGINE_FIELD(spawnPosition);
    ENGINE_FIELD(spawnScale);
    ENGINE_FIELD(spawnRotation);
}

namespace App {

using engine::Ref, engine::Vector3;

Ref<FragmentablePart> FragmentablePart::TryGetFragmentablePart(const Ref<engine::Collider>& collider) {
    const auto object = collider ? collider->Sceneling() : nullptr;
    const bool isPiece = object && object->Layer() == Layers::Impact && object->Tag() == Tags::Breakable;
    return isPiece ? object->FindComponent<FragmentablePart>() : nullptr;
}

void FragmentablePart::OnObjectCreated() {
    currentHealth = maxHealth;
    crumpleMesh = FindComponent<CrumpleMesh>();
    if (crumpleMesh) crumpleMesh->OnDeform().Add(this, &FragmentablePart::OnDeform);
}

void FragmentablePart::OnDeform() {
    if (crumpleMesh->StructuralDamage() > 0) Disintegrate(); // a repair notifies too
}

Ref<FragmentableObject> FragmentablePart::Spawn() {
    // Set even when no fragments can be had: the piece is hidden either way and counts as broken.
    isFinished = true;
    RemoveCracks();
    const auto cache = blueprint ? ServiceLocator::Get<FragmentableObjectCache>() : nullptr;
    const auto fragments = cache ? cache->Get(blueprint) : nullptr;
    if (fragments) {
        const auto object = fragments->Sceneling();
        // The fragments hang below the piece just long enough to take a pose in its space. They
        // must be detached before the piece is hidden or destroyed, or they would share its fate.
        object->SetParent(Sceneling());
        object->SetLocalPose(spawnPosition, spawnRotation, spawnScale);
        object->SetParent({});
        fragments->Spawn();
    }
    Sceneling()->SetActive(false);
    if (destroyBroken) Sceneling()->Destroy();
    return fragments;
}

void FragmentablePart::ReportBreak() {
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "glass_break", 1);
}

void FragmentablePart::Disintegrate() {
    if (isFinished) return;
    if (const auto fragments = Spawn()) fragments->Disintegrate(0.0f);
}

void FragmentablePart::Explode(Vector3 direction, float forceMultiplier) {
    if (isFinished) return;
    ReportBreak();
    // Scaling by the total mass makes the push equally strong for light and heavy pieces.
    // Fragments of mass 10 with a multiplier of 3 get a push of 30, whatever the length of the
    // direction.
    if (const auto fragments = Spawn())
        fragments->Disintegrate(direction.Unit() * (fragments->TotalMass() * forceMultiplier));
}

void FragmentablePart::Explode(Vector3 explosionPosition, float explosionForce, float radius) {
    if (isFinished) return;
    ReportBreak();
    if (const auto fragments = Spawn()) fragments->Explode(explosionForce, explosionPosition, radius, 0);
}

void FragmentablePart::Hit(Vector3 position, Vector3 explosionDirection, float damage) {
    if (isFinished) return;
    // Health falls before the effect is chosen, because ShowImpactEffect reads it to tell a crack
    // from a break. With 50 points, a hit of 30 leaves 20 and a crack; a second one leaves -10 and
    // breaks the piece.
    currentHealth -= damage;
    ShowImpactEffect(position, explosionDirection.Unit());
    if (currentHealth > 0) return;

    ReportBreak();
    // The root position and the prop are fetched before Spawn, which may destroy this object.
    const Vector3 root = Sceneling()->Root()->Position();
    const auto prop = FindComponent<BreakableItem>();
    const auto fragments = Spawn();
    if (prop.Answering()) prop->DestroyByFragmentablePart();
    if (!fragments) return;
    float multiplier = throwForceMultiplier;
    if (multiplier == 1) {
        // A sloping pane throws its fragments farther, so that they clear the bodywork below it.
        const Vector3 angles = fragments->Sceneling()->LocalEulerAngles();
        // DeltaAngle measures the short way round, so 350 degrees counts as 10. A tilt of 60
        // degrees gives 0.67 and a multiplier of about 1.33; from 90 degrees on it stays at 2.
        // Below 45 degrees it comes out under 1 and is raised to 1 further down.
        const float tilt = (std::abs(engine::DeltaAngle(0, angles.x)) + std::abs(engine::DeltaAngle(0, angles.z))) / 90;
        multiplier = 0.5f * std::min(tilt * MAX_ANGLE_FORCE_MODIFIER, MAX_ANGLE_FORCE_MODIFIER);
    }
    // The push is level and points from the root of the hierarchy to the fragments, so they fly
    // outwards. The lower bound of 1 holds for an authored multiplier too.
    fragments->Disintegrate((fragments->Position() - root).Flat().Unit() *
                            (std::max(multiplier, 1.0f) * fragments->TotalMass()));
}

void FragmentablePart::ShowImpactEffect(Vector3 position, Vector3 direction) {
    const bool isBreaking = currentHealth <= 0;
    // The effect may arrive after a load, so the callback keeps the values of this hit. Health may
    // have been refilled by then, which is why isBreaking is captured and not worked out again.
    const auto show = [self = Ref<FragmentablePart>(this), position, direction,
                       isBreaking](const engine::Held<engine::Blueprint>& effect) {
        const auto pooler = self && effect ? ServiceLocator::Get<SmartPooler>() : nullptr;
        if (!pooler) return;
        const auto instance = pooler->Pop(effect, position, engine::Quaternion::Look(direction));
        // Below a piece that is about to be hidden it would never be seen, nor return to its pool.
        if (isBreaking || self->isFinished) return;
        instance->SetParent(self->Sceneling());
        // Lapsed entries are dropped whenever a crack is added, so that the list does not grow
        // with every hit.
        self->m_Cracks.RemoveAll([](const auto& crack) { return !crack; });
        self->m_Cracks.Add(instance->FindComponent<Poolable>());
    };
    if (const auto& own = isBreaking ? impactEffectOverride : impactDecalOverride) return show(own);
    const EffectSettings& effects = SettingsManager::GameSettings()->Effects;
    const auto& address = isBreaking ? effects.GlassImpactParticlesAddress : effects.GlassImpactEffectAddress;
    KeyloadAssetsManager::LoadAsync<engine::Blueprint>(address, this, show);
}

/// Below a hidden piece they would stop ageing, and show again on the repaired one.
void FragmentablePart::RemoveCracks() {
    for (const auto& crack : m_Cracks)
        if (crack) crack->Push();
    m_Cracks.Clear();
}

void FragmentablePart::Repair() {
    // A piece that is cracked but not broken can be repaired as well, so the cracks are removed
    // here and not just in Spawn.
    RemoveCracks();
    Sceneling()->SetActive(true);
    isFinished = false;
    currentHealth = maxHealth;
}

}
