/*
 * Makes charges and shots go off and applies their harm. FusedDamage supplies the causes: its
 * fuse, a trigger overlap or a contact each end in Active, which the derived types define. A
 * direct hit goes through NormalDamage first, whose result decides whether the effect is still
 * shown; then Active shows it and, if Explosive, runs ExplosionDamage over the colliders in reach.
 * BlastDamage leaves the harm per victim to DamageInBlast, while DamageElectric has its own single
 * blast that stuns. Objects can be reused, so OnInitialize has to reset what a use has changed.
 */
#include "world/projectiles/Damage.h"
#include "engine/animation/Animator.h"
#include "engine/core/Payload.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/abilities/portal/PortalTransition.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitData.h"
#include "world/characters/damage/HitZone.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/combat/melee/LimbController.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/damage/FragmentablePart.h"
#include "world/water/WaterManager.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponDamageHelper.h"

ENGINE_DESCRIBE(App::FusedDamage) {
    ENGINE_FIELD(impactScheme);
    ENGINE_FIELD(Explosive);
    ENGINE_FIELD(ExplosionRadius);
    ENGINE_FIELD(ExplosionForce);
    ENGINE_FIELD(tagsForMultiplier);
    ENGINE_FIELD(multiplier);
    ENGINE_FIELD(HitedActive);
    ENGINE_FIELD(TimeActive);
}

ENGINE_DESCRIBE(App::BlastDamage) {
    ENGINE_FIELD(waterSplashEffect);
    ENGINE_FIELD(waterSplashMinScale);
    ENGINE_FIELD(waterSplashMaxScale);
    ENGINE_FIELD(waterSplashScaleCoeficient);
    ENGINE_FIELD(CutLimbDamage);
    ENGINE_FIELD(cutPower);
    ENGINE_FIELD(additiveForceEnemy);
}

ENGINE_DESCRIBE(App::Damage) {}
ENGINE_DESCRIBE(App::VehicleDamageExplosion) { ENGINE_FIELD(RagdollExplosionForce); }
ENGINE_DESCRIBE(App::DamageElectric) { ENGINE_FIELD(paralyseSparks); }

namespace App {

using engine::Blueprint, engine::Collider, engine::Held, engine::HumanBone, engine::Random, engine::Ref, engine::Time,
    engine::Vector3;

namespace {

/// By the settings, which outlive a weapon that is put away while its shot flies.
float DamageOf(const DamageBase& script, const Ref<Health>& health) {
    return WeaponDamageHelper::GetDamage(script.WeaponSettingsItem(), health);
}

/// The topmost object with a body: the vehicle of a driver.
Ref<engine::Sceneling> RootBodyOf(const Ref<engine::Sceneling>& object) {
    auto root = object;
    for (auto above = object->Parent(); above; above = above->Parent())
        if (above->FindComponent<engine::Body>()) root = above;
    return root;
}

Ref<engine::Sceneling> AggressorOf(const DamageBase& script) {
    return script.Weapon() && script.Weapon()->Owner() ? script.Weapon()->Owner() : script.Owner();
}

}

// Fuse and contacts

void FusedDamage::OnInitialize() {
    timetemp = Time::Now();
    // Below zero means that no blast has happened yet; the repeat in BlastDamage::OnFrame waits
    // for a value of 0 or more.
    lastActivateTime = -1;
    m_HasFuseBurnt = m_IgnoresOwner = false;
    checkedCollisionTransforms.clear();
}

void FusedDamage::OnObjectEnabled() {
    if (isInitialized) OnInitialize();
}

// The set spans one physics step, so that several colliders of one vehicle touched in that step
// count once. The owner flag is raised only when an owner is there, so the work is done once per
// use; an owner without a collider needs none.
void FusedDamage::OnPhysicsStep(float) {
    checkedCollisionTransforms.clear();
    // The owner is set after the object was enabled, and anew for each use of a pooled one.
    if (Owner() && !std::exchange(m_IgnoresOwner, true))
        IgnoreCollisions(Sceneling(), Owner()->FindComponent<Collider>() ? RootBodyOf(Owner()) : nullptr);
}

void FusedDamage::OnFrame(float) {
    // With HitedActive and no TimeActive there is no fuse, and only contact sets the charge off.
    // Otherwise a start at 10 s with a TimeActive of 3 fires once, in the first frame at or after
    // 13 s. Without HitedActive, a TimeActive of 0 fires in the first frame.
    if (!isInitialized || (HitedActive && TimeActive <= 0)) return;
    if (Time::Now() >= timetemp + TimeActive && !std::exchange(m_HasFuseBurnt, true)) Active(Effect);
}

void FusedDamage::OnTriggerEnter(const Ref<Collider>& other) {
    if (!IsArmedForContacts() || (PassesPortals() && other->FindComponent<PortalTransition>())) return;
    const WhoIsResult vehicle = WhoIs::Resolve(other, WhoIs::Masks().AllStreetVehicles(), &checkedCollisionTransforms);
    if (vehicle.IsEmpty() || !DoDamageCheck(vehicle.sceneling)) return;
    Held<Blueprint> effect = Effect;
    if (HasDirectHits()) {
        if (impactScheme) effect = impactScheme->metalImpactBlueprint;
        const Vector3 point = other->ClosestPoint(Sceneling()->Position());
        // True from NormalDamage empties the effect, so Active shows none on top. Without an owner
        // to point towards, the normal is straight up.
        if (NormalDamage(vehicle.sceneling, point, Owner() ? Owner()->Position() - point : Vector3::Up)) effect = {};
    }
    Active(effect);
}

void FusedDamage::OnContactEnter(const engine::Contact& collision) {
    const auto other = collision.object;
    // An equal tag is refused, so that charges of a kind do not set each other off.
    if (!IsArmedForContacts() || !other || !DoDamageCheck(other) || other->Tag() == Sceneling()->Tag()) return;
    if (PassesPortals() && other->FindComponent<PortalTransition>()) return;
    // A vehicle already met in this step comes back as skipped, so a second contact does not fire
    // again.
    if (WhoIs::ResolveCollision(collision, WhoIs::Masks().AllStreetVehicles(), &checkedCollisionTransforms).skipped)
        return;
    Held<Blueprint> effect = Effect;
    if (HasDirectHits()) {
        effect = ResolveImpactBlueprint(collision, Effect, impactScheme);
        const engine::ContactPoint first =
            collision.points.empty() ? engine::ContactPoint{.point = Sceneling()->Position()} : collision.points[0];
        if (collision.collider && NormalDamage(collision.collider->Sceneling(), first.point, first.normal)) effect = {};
    }
    Active(effect);
}

// The result is a view into hitColliders, cut to the number found, and the next search overwrites
// it. Clearing usedTransforms gives each blast a fresh memory of what it has resolved.
std::span<const Ref<Collider>> FusedDamage::FindBlastColliders() {
    usedTransforms.clear();
    return std::span(hitColliders)
        .first(engine::Physics::FindInSphere(hitColliders, Sceneling()->Position(), ExplosionRadius));
}

// Returns whether there was a body, which Stun uses to decide on sparks. With an ExplosionForce of
// 50 and a multiplier of 2, a listed tag gets 100.
bool FusedDamage::PushBody(const Ref<engine::Sceneling>& object, Vector3 center) const {
    const auto body = object->FindComponent<engine::Body>();
    if (body)
        body->AddExplosion(ExplosionForce * (tagsForMultiplier.Contains(object->Tag()) ? multiplier : 1), center,
                           ExplosionRadius, 3);
    return bool(body);
}

// The blast

void BlastDamage::OnInitialize() {
    FusedDamage::OnInitialize();
    // A reused charge may now be on dry land.
    waterCollider = {};
}

// A CountInSec of 4 leaves at least 0.25 s between blasts; the test for more than 0 comes first
// and keeps the division valid.
void BlastDamage::OnFrame(float deltaTime) {
    FusedDamage::OnFrame(deltaTime);
    // Repeats after its first blast.
    if (lastActivateTime >= 0 && cyclic && CountInSec > 0 && Time::Now() >= lastActivateTime + 1.0 / CountInSec)
        Active(Effect);
}

void BlastDamage::OnTriggerStay(const Ref<Collider>& other) {
    if (other->Sceneling()->Tag() == Tags::Water) waterCollider = other;
}

void BlastDamage::OnTriggerExit(const Ref<Collider>& other) {
    if (other == waterCollider) waterCollider = {};
}

void BlastDamage::Active(const Held<Blueprint>& effect) {
    constexpr float VisibleDepth = 4; // metres
    const Vector3 position = Sceneling()->Position();
    // Too deep below the surface the effect is left out: with the water's top at 10, it shows from
    // a height of 6 upwards. The blast itself still does its harm.
    if (!waterCollider || position.y >= waterCollider->WorldBounds().max.y - VisibleDepth) PopEffect(effect, position);
    lastActivateTime = Time::Now();
    if (Explosive) ExplosionDamage();
    if (!cyclic) ReturnOrDestroy(Sceneling());
}

void BlastDamage::ExplosionDamage() {
    const Vector3 center = Sceneling()->Position();
    targets.Clear();
    additiveForceRB.Clear();
    for (const auto& collider : FindBlastColliders()) {
        if (!collider || !DoDamageCheck(collider->Sceneling())) continue;
        const auto object = collider->Sceneling();
        const WhoIsResult whoIs = WhoIs::Resolve(collider, WhoIs::Masks().BulletImpactResolving(), &usedTransforms);
        if (const auto health = whoIs.IsEmpty() ? nullptr : whoIs.transform->FindInParents<Health>()) {
            const auto human = health->Agent.As<HumanAgent>();
            // People seated in a vehicle are spared. AddUnique is false for a health that is
            // listed already, so a body with many colliders is hurt and pushed once.
            if (!(human && human->IsSittingInAnyVehicle()) && targets.AddUnique(health)) {
                DamageInBlast(health, center);
                PushBody(health->Sceneling(), center);
            }
        }
        // From here on the work is done per collider, not per victim. Ten colliders of one person
        // in reach mean ten rolls for each bone, about a 22% chance instead of 2.5%.
        if (CutLimbDamage) CutLimbs(object);
        if (additiveForceEnemy > 0) AdditiveForceEnemy(object);
        Blast(collider, center, ExplosionForce, ExplosionRadius);
    }
    Splash(center);
    targets.Clear();
}

void BlastDamage::CutLimbs(const Ref<engine::Sceneling>& object) {
    constexpr float Chance = 0.025f; // for each bone
    const auto animator = object->FindInParents<engine::Animator>();
    const auto limbs = animator ? animator->FindComponent<LimbController>() : nullptr;
    if (!limbs) return;
    for (int number = 0; number < int(HumanBone::LastBone); ++number) {
        const auto bone = animator->Bone(HumanBone(number));
        if (!bone || Random::Value() >= Chance) continue;
        // Only the sideways direction comes from the blast; the height is random between 0.25 and
        // 1, so parts fly upwards even when the blast was above them.
        const Vector3 away = (bone->Position() - Sceneling()->Position()).Unit();
        limbs->CutBonePart(HumanBone(number), Owner(), Vector3{away.x, Random::Range(0.25f, 1.0f), away.z} * cutPower,
                           LimbDamageType(), true, true);
    }
}

void BlastDamage::AdditiveForceEnemy(const Ref<engine::Sceneling>& object) {
    const auto animator = object->FindInParents<engine::Animator>();
    if (!animator || animator->Sceneling()->Layer() != Layers::Enemy) return;
    const auto hips = animator->Bone(HumanBone::Hips);
    auto body = hips ? hips->FindComponent<engine::Body>() : nullptr;
    // For an enemy with both bodies, the first collider pushes the hips and the second the
    // animator's own body; after that AddUnique ends it, so many colliders do not add up.
    if (!body || additiveForceRB.Contains(body)) body = animator->FindComponent<engine::Body>();
    if (!body || !additiveForceRB.AddUnique(body)) return;
    const Vector3 away = (animator->Sceneling()->Position() - Sceneling()->Position()).Unit();
    body->AddForce(Vector3{away.x, Random::Range(0.1f, 0.75f), away.z} * additiveForceEnemy, engine::Push::Impulse);
}

void BlastDamage::Splash(Vector3 center) {
    if (!waterCollider || WaterManager::IsInsideUnderwaterBlocker(center)) return;
    const float top = waterCollider->WorldBounds().max.y;
    // Deeper blasts splash larger: 4 below the top with a coefficient of 0.5 gives a scale of 2,
    // which is then held between the two limits.
    if (const auto splash = PopEffect(waterSplashEffect, {center.x, top, center.z}))
        splash->SetLocalScale(Vector3::One * engine::Clamp((top - center.y) * waterSplashScaleCoeficient,
                                                           waterSplashMinScale, waterSplashMaxScale));
}

bool Damage::NormalDamage(const Ref<engine::Sceneling>& object, Vector3 position, Vector3 normal) {
    const auto zone = object->FindComponent<HitZone>();
    return zone && zone->Hit(HitData::GetHitData({}, WeaponSettingsItem(), Owner(), true, position, normal, {}));
}

void Damage::DamageInBlast(const Ref<Health>& health, Vector3 center) {
    const auto source = WeaponSettingsItem();
    const float crimeMultiplier = Weapon() ? Weapon()->CrimeMultiplier() : source->m_WeaponDamage.m_CrimeMultiplier;
    health->ApplyDamage(DamageOf(*this, health), DamageTypes::Explosion, AggressorOf(*this), source->m_GunType,
                        crimeMultiplier);
    if (const auto human = health->Agent.As<HumanAgent>(); human && human->RagdollHelper())
        human->RagdollHelper()->Explosion(center);
}

void VehicleDamageExplosion::OnFirstFrame() {
    // One that nobody has initialised by now would otherwise not burn its fuse, since OnFrame
    // waits for isInitialized.
    if (!isInitialized) Initialize({});
}

void VehicleDamageExplosion::DamageInBlast(const Ref<Health>& health, Vector3 center) {
    health->ApplyDamage(float(DamageBase::Damage), DamageTypes::Explosion, Owner(), {}, 0);
    const auto human = health->Agent.As<HumanAgent>();
    const auto ragdoll = human ? human->RagdollHelper() : nullptr;
    if (!ragdoll) return;
    // The ragdoll is switched on before the pelvis is pushed, so that the push meets a falling
    // body.
    ragdoll->SetRagdolled(true);
    if (const auto pelvis = ragdoll->pelvis ? ragdoll->pelvis->FindComponent<engine::Body>() : nullptr)
        pelvis->AddForce((ragdoll->pelvis->Position() - center).Unit() * RagdollExplosionForce,
                         engine::Push::VelocityChange);
    ragdoll->Explosion(center);
}

// Electric

DamageElectric::DamageElectric() {
    ExplosionRadius = 10;
    ExplosionForce = 50;
}

void DamageElectric::OnInitialize() {
    FusedDamage::OnInitialize();
    // Without these resets a reused charge would not go off again, and its sparks would count as
    // spent.
    ExplosionDone = false;
    m_UsedSparks = 0;
}

void DamageElectric::Active(const Held<Blueprint>& effect) {
    // The fuse and several contacts can each lead here; only the first gets through until the next
    // OnInitialize.
    if (std::exchange(ExplosionDone, true)) return;
    PopEffect(effect, Sceneling()->Position());
    lastActivateTime = Time::Now();
    if (Explosive) ExplosionDamage();
    ReturnOrDestroy(Sceneling(), 10);
}

bool DamageElectric::NormalDamage(const Ref<engine::Sceneling>& object, Vector3, Vector3) {
    if (const auto health = object->FindComponent<Health>())
        health->ApplyDamage(DamageOf(*this, health), DamageTypes::Shot, AggressorOf(*this), {}, 0);
    return false;
}

void DamageElectric::ExplosionDamage() {
    const Vector3 center = Sceneling()->Position();
    PlaySafe(FindComponent<engine::AudioSource>());
    for (const auto& collider : FindBlastColliders()) {
        if (!collider || !DoDamageCheck(collider->Sceneling())) continue;
        const WhoIsResult whoIs = WhoIs::Resolve(collider, WhoIs::Masks().BulletImpactResolving(), &usedTransforms);
        if (const auto health = whoIs.IsEmpty() ? nullptr : whoIs.transform->FindComponent<Health>())
            Stun(health, center);
        if (const auto pane = FragmentablePart::TryGetFragmentablePart(collider))
            pane->Explode(center, ExplosionForce, ExplosionRadius);
    }
}

void DamageElectric::Stun(const Ref<Health>& health, Vector3 center) {
    const auto victim = health->Sceneling();
    Scream(victim);
    health->ApplyDamage(DamageOf(*this, health), DamageTypes::Explosion, AggressorOf(*this), {}, 0);
    KnockDown(victim, Random::Range(3.0f, 7.0f));
    // The push comes after the fall, and only a victim with a body gets a spark.
    if (PushBody(victim, center)) ParalyseBySparks(victim);
}

void DamageElectric::ParalyseBySparks(const Ref<engine::Sceneling>& object) {
    while (m_UsedSparks < paralyseSparks.Count() && !paralyseSparks[m_UsedSparks]) ++m_UsedSparks;
    // Each victim uses up one entry, and empty ones are passed over. With {A, empty, B}, the first
    // gets A, the second B and the third nothing.
    if (m_UsedSparks == paralyseSparks.Count()) return;
    const auto animator = object->FindComponent<engine::Animator>();
    const auto hips = animator && animator->IsHuman() ? animator->Bone(HumanBone::Hips) : nullptr;
    // A copy goes to the victim, so that a pooled charge still has its sparks the next time.
    const auto spark = paralyseSparks[m_UsedSparks++]->Clone(hips ? hips : object);
    spark->SetLocalPosition({});
    spark->SetActive(true);
    spark->Destroy(4.5f);
}

}
