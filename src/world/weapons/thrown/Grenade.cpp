/*
 * Runs the life of a thrown grenade on two countdowns. Throw starts both once the owner is set;
 * OnUpdate then takes the fuse down to either an explosion from the ExplosionManager or a water
 * splash, and at the end of its life gives the instance back to its pool or destroys it. Throw has
 * to come before the first update, because the life countdown starts at zero. The sound component
 * works apart from this, on the trigger's event.
 */
#include "world/weapons/thrown/Grenade.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/SmartPooler.h"
#include "world/projectiles/DamageBase.h"
#include "world/projectiles/ExplosionManager.h"
#include "world/projectiles/ImpactEffectsManager.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/water/WaterManager.h"

ENGINE_DESCRIBE(App::Grenade) {
    ENGINE_FIELD(m_LifeTime);
    ENGINE_FIELD(m_ExplosionBlueprintRef);
    ENGINE_FIELD(m_ExplosionTime);
    ENGINE_FIELD(m_Effect);
    ENGINE_FIELD(m_WaterSplashBlueprintRef);
}

ENGINE_DESCRIBE(App::GrenadeTrigger) {}
ENGINE_DESCRIBE(App::GrenadeSounds) { ENGINE_FIELD(groundHitClips); }

namespace App {

using engine::Ref, engine::Vector3;

void Grenade::OnInitialize() {
    if (m_ExplosionBlueprintRef.IsSet())
        GameplayDirector()->ExplosionManager()->Register(m_ExplosionBlueprintRef, 1, false);
    m_Damage = FindInChildren<DamageBase>();
    if (m_Damage) m_Damage->Initialize(this);
    m_Poolable = FindComponent<Poolable>();
}

void Grenade::Throw() {
    m_ExplosionTimer = m_ExplosionTime;
    // With a life of 0 s and a fuse of 1.8 s both timers start at 1.8. OnUpdate tests the fuse
    // first, so the grenade still goes off in the update that ends its life.
    m_LifeTimer = std::max(m_LifeTime, m_ExplosionTime);
    if (m_Damage) m_Damage->SetOwner(Owner());
}

void Grenade::OnUpdate(float deltaTime) {
    // Zero means that no fuse is burning, so the timer is put back to exactly 0 once it has run
    // out, and the effect comes once per throw.
    if (m_ExplosionTimer != 0 && (m_ExplosionTimer -= deltaTime) <= 0) {
        m_ExplosionTimer = 0;
        WaterManager::IsInsideWater(Position()) ? Splash() : Detonate();
    }
    if ((m_LifeTimer -= deltaTime) < 0) m_Poolable ? ReturnOrDestroy(Sceneling()) : Sceneling()->Destroy();
}

void Grenade::Detonate() {
    if (!m_ExplosionBlueprintRef.IsSet()) return;
    if (const auto explosion = GameplayDirector()->ExplosionManager()->GetInstance(m_ExplosionBlueprintRef))
        explosion->Explode(HitData::GetHitData({}, Settings(), Owner(), true, Position(), Vector3::Up, Vector3::Up),
                           LayerMasks::TargetsOfProjectiles);
}

void Grenade::Splash() {
    constexpr float Deepest = 100; // metres
    if (!m_WaterSplashBlueprintRef.IsSet()) return;
    // The ray starts 100 m above the grenade and comes down to it, which finds the surface over
    // its head; a surface higher than that gives no splash.
    const engine::RayHit surface =
        engine::Physics::CastRay(Position() + Vector3::Up * Deepest, Vector3::Down, Deepest,
                                 {.layers = LayerMasks::Of({Layers::Water, Layers::WaterSurface})});
    if (surface)
        GameplayDirector()->ImpatEffectsManager()->SpawnCustom(m_WaterSplashBlueprintRef, surface.point, Vector3::Up);
}

void Grenade::ShowAsPreview(bool isPreview) {
    if (m_Effect) m_Effect->SetActive(!isPreview);
    if (const auto body = FindComponent<engine::Body>()) body->SetKinematic(isPreview);
}

void GrenadeSounds::OnFirstFrame() {
    if (const auto grenadeTrigger = FindComponent<GrenadeTrigger>())
        grenadeTrigger->_OnTriggerEnter.Add(this, &GrenadeSounds::OnTouched);
}

void GrenadeSounds::OnTouched(const Ref<engine::Collider>& other) {
    if (other->Sceneling()->Layer() == Layers::Ground) PlayRandom(FindComponent<engine::AudioSource>(), groundHitClips);
}

}
