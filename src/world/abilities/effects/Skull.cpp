/*
 * Two components for a flying skull and for effects with a limited life. The spawner moves forward
 * each frame, drops effects on its way and bursts on the first solid collider in its layers,
 * whether its sweep or its trigger finds it. The other one counts down from the moment it is
 * enabled, fades meshes and lights together and then gives its object back. Since objects may come
 * back from a pool, Fire and OnObjectEnabled restart the clocks.
 */
#include "world/abilities/effects/Skull.h"

#include "engine/core/Describe.h"
#include "engine/effects/EffectControl.h"
#include "engine/effects/Particles.h"
#include "engine/loop/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Light.h"
#include "world/interaction/Triggers.h"
#include "world/projectiles/effects/FxScripts.h"
#include "world/projectiles/effects/SpawnTimed.h"

ENGINE_DESCRIBE(App::SkullSpawner) {
    ENGINE_FIELD(layerMask);
    ENGINE_FIELD(explosionBlueprint);
    ENGINE_FIELD(FXSpawn);
    ENGINE_FIELD(FixRotation);
    ENGINE_FIELD(Normal);
    ENGINE_FIELD(TimeSpawn);
    ENGINE_FIELD(Speed);
}

ENGINE_DESCRIBE(App::SkullLifeTime) {
    ENGINE_FIELD(LifeTime);
    ENGINE_FIELD(FadeTime);
    ENGINE_FIELD(Renderers);
    ENGINE_FIELD(Particles);
    ENGINE_FIELD(Faders);
    ENGINE_FIELD(Lights);
}

namespace App {

using engine::Clamp01, engine::Collider, engine::Name, engine::Physics, engine::Quaternion, engine::RayHit, engine::Ref,
    engine::Time, engine::Vector3;

void SkullSpawner::Initialization() {
    FindComponent<Trigger>()->Enter = [this](const Ref<Collider>& collider) { OnColliderEnter(collider); };
}

void SkullSpawner::Fire(Vector3 position, bool displayFireEffect) {
    timeTemp = Time::Now();
    // With a TimeSpawn of 0 or less there is one effect at launch; above 0, OnFrame drops one at
    // each interval instead, counted from this call.
    if (TimeSpawn <= 0 && displayFireEffect) SpawnEffect(position, 3);
}

void SkullSpawner::SpawnEffect(Vector3 position, float seconds) {
    if (!FXSpawn) return;
    const Quaternion rotation = FixRotation ? Sceneling()->Rotation() : FXSpawn->Root()->LocalRotation();
    // Normal wins over FixRotation: the effect then looks along the flight. Otherwise it takes the
    // skull's rotation or the one stored in its blueprint.
    SpawnTimed(FXSpawn, position, Normal ? Quaternion::Look(Sceneling()->Forward()) : rotation, seconds);
}

void SkullSpawner::OnFrame(float deltaTime) {
    const auto skull = Sceneling();
    const float step = Speed * deltaTime;
    // In a long frame it would jump over what its trigger should have touched.
    const RayHit hit = Physics::CastSphere(skull->Position(), 0.3f, skull->Forward(), step,
                                           {.layers = layerMask, .hitsTriggers = false});
    // Stops at the hit, so the explosion appears there: with a step of 3 metres and a hit at 1.2,
    // it moves 1.2.
    skull->Translate({0, 0, hit ? hit.distance : step});
    if (hit) return OnColliderEnter(hit.collider);
    if (TimeSpawn > 0 && Time::Now() > timeTemp + TimeSpawn) {
        SpawnEffect(skull->Position(), 0);
        timeTemp = Time::Now();
    }
}

void SkullSpawner::OnColliderEnter(const Ref<Collider>& collider) {
    // The sweep and the trigger can both report a collider, and a skull that has already burst is
    // inactive, so the second report is dropped.
    if (!Sceneling()->IsActive() || collider->IsTrigger() || !layerMask.Has(collider->Sceneling()->Layer())) return;
    SpawnTimed(explosionBlueprint, Sceneling()->Position(), {}, 5);
    // Emptied before the call, so a listener is told of one burst and is not kept for the next
    // flight from the pool.
    if (const auto enter = std::exchange(Enter, {})) enter(collider);
    ReturnOrDestroy(Sceneling());
}

void SkullLifeTime::OnObjectCreated() {
    if (Particles.IsEmpty()) Sceneling()->FindAllInChildren(Particles, true);
    if (Faders.IsEmpty()) Sceneling()->FindAllInChildren(Faders, true);
    if (Lights.IsEmpty()) Sceneling()->FindAllInChildren(Lights, true);
    // Kept in the order of Lights, since both are read by the same index. The fade writes to the
    // lights themselves, so the full values must be stored here.
    for (const auto& light : Lights) m_Intensities.Add(light->Intensity());
    for (const auto& particles : Particles) {
        particles->Stop(false, true);
        // Emission ends FadeTime before the life does, which leaves the last particles time to die
        // out.
        particles->m_Duration = LifeTime - FadeTime;
        particles->m_Loops = false;
    }
}

void SkullLifeTime::OnObjectEnabled() {
    timeTemp = Time::Now();
    // The last life ended with the lights at 0, so they are put back to full.
    for (int i = 0; i < Lights.Count(); ++i) Lights[i]->SetIntensity(m_Intensities[i]);
    for (const auto& fader : Faders) fader->ResetObject();
    for (const auto& particles : Particles) particles->Play(false);
}

void SkullLifeTime::OnFrame(float) {
    static const Name Alpha("_Alpha"), Cutoff("_Cutoff");
    // The seconds left, cut to the range 0 to 1, so meshes and lights fade during the last second.
    // With a LifeTime of 5, fade is 1 until second 4 and 0.25 at 4.75.
    const float fade = Clamp01(float(timeTemp + LifeTime - Time::Now()));
    for (const auto& renderer : Renderers) {
        renderer->Values().SetFloat(Alpha, fade);
        renderer->Values().SetFloat(Cutoff, 1 - fade);
    }
    for (int i = 0; i < Lights.Count(); ++i) Lights[i]->SetIntensity(m_Intensities[i] * fade);
    // Holds for each frame of that last second, not just for the first.
    if (fade < 1) {
        if (const auto tentacle = FindComponent<engine::TentacleEffect>()) tentacle->End(15);
        for (const auto& fader : Faders) fader->OnDead();
    }
    if (fade <= 0) ReturnOrDestroy(Sceneling());
}

}
