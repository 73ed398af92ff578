/*
 * Bursts a tyre once its own hit points run out and undoes this on repair. The burst shrinks the
 * wheel collider, pops a pooled effect and shows the sparks or starts loading them; later updates
 * flatten the tyre and scale sparks and skid sound with the car's speed. The deformed flag gates
 * those updates, and the wheel index found at initialisation leads to the matching collider. Since
 * the sparks arrive later, their handler reads the flag afresh. A separate trigger component lets
 * a grounded wheel dent meshes it rolls onto.
 */
#include "world/vehicles/damage/WheelDeformation.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Wheel.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/population/SmartPooler.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/cars/CarController.h"
#include "world/vehicles/damage/CrumpleMesh.h"

namespace App {

using engine::Ref, engine::Vector3;

namespace {

/// Lets a wheel dent what it rolls onto.
class WheelColliderCollision final : public engine::Component {
    ENGINE_TYPE(WheelColliderCollision)
    void OnTriggerEnter(const Ref<engine::Collider>& other) override {
        const auto mesh = FindComponent<engine::Wheel>()->IsGrounded() ? other->FindComponent<CrumpleMesh>() : nullptr;
        if (!mesh) return;
        const Vector3 origin = Sceneling()->Position();
        const engine::RayHit hit =
            engine::Physics::CastRay(origin, (other->Sceneling()->Position() - origin).Unit(), 5);
        if (hit) mesh->Deform(hit.point, Vector3::Down * force);
    }

    float force = 0.3f;
};

}

void WheelDeformation::OnInitialize() {
    m_Health = FindComponent<App::Health>();
    m_Health->OnDie().AddUnique(this, &WheelDeformation::Burst);
    m_CarController = vehicle->FindComponent<CarController>();
    const auto& meshes = m_CarController->Wheels();
    // The listed wheel may be this object or its parent. The first match ends the loop by making
    // the index non-negative; without one it stays -1, and the radius is never touched.
    for (int i = 0; i < meshes.Count() && m_carControllerIndex < 0; ++i) {
        if (meshes[i] != Sceneling() && meshes[i] != Sceneling()->Parent()) continue;
        m_carControllerIndex = i;
        m_wheelRenderer = meshes[i]->FindInChildren<engine::Renderer>(true);
        m_initRadius = m_CarController->WheelColliders()[i]->Radius();
    }
}

void WheelDeformation::OnDeinitialize() {
    m_Health->Deinitialize();
    if (m_handle) m_handle->Release();
    m_handle.reset();
}

engine::Bounds WheelDeformation::GetWheelBounds() const {
    if (!m_wheelRenderer) return {};
    engine::Bounds bounds = m_wheelRenderer->LocalBounds().Transformed(m_wheelRenderer->Sceneling()->ToWorld());
    // Half of 0.5 goes on each side, so a tyre 0.7 metres across gives bounds of 1.2.
    bounds.Grow(BOUNDS_EXPAND_SIZE / 2);
    return bounds;
}

void WheelDeformation::Burst(const Ref<App::Health>&, const Ref<engine::Sceneling>& killer) {
    ShowBurstEffect(killer);
    // Set before the sparks are requested, because their handler shows them only while this holds.
    m_IsDeformated = true;
    if (m_carControllerIndex >= 0) {
        const auto& wheel = m_CarController->WheelColliders()[m_carControllerIndex];
        wheel->SetRadius(wheel->Radius() * 0.8f);
    }
    if (!Sceneling()->IsActive()) return;
    // Sparks from an earlier burst are shown again. The handle keeps a second burst from loading
    // another set while the first is on its way.
    if (m_wheelSparksParticles) {
        m_wheelSparksParticles->Sceneling()->SetActive(true);
    } else if (!m_handle && SparkParticles.IsSet()) {
        m_handle = engine::Blueprint::InstantiateAsync(SparkParticles.address, this, ParticlesPivot);
        m_handle->Then(this, [this](const Ref<engine::Sceneling>& sparks) { OnSparksLoaded(sparks); });
    }
}

void WheelDeformation::ShowBurstEffect(const Ref<engine::Sceneling>& killer) {
    if (!ExplosionParticles) return;
    const auto player = gameplayDirector->Player();
    // Aims 1.5 metres above the killer, else the player, else the tyre itself. The effect then
    // sits where the wheel's bounds come nearest to that point.
    const Vector3 aim = (killer ? killer->Position() : player ? player->Position() : Position()) + Vector3::Up * 1.5f;
    const Vector3 position = m_wheelRenderer ? m_wheelRenderer->WorldBounds().ClosestPoint(aim) : Position();
    const auto effect =
        gameplayDirector->SmartPooler()->Pop(ExplosionParticles, position, engine::Quaternion::Look(aim - Position()));
    effect->SetParent(ParticlesPivot);
    effect->SetLocalScale(Vector3::One);
    m_BurstEffect = effect->FindComponent<Poolable>();
    const auto pieces = effect->FindComponent<WheelDeformationParticles>();
    if (pieces->ExplosionAudio) pieces->ExplosionAudio->Sceneling()->SetActive(true);
    for (const auto& particles : pieces->ExplosionParticles) particles->Sceneling()->SetActive(true);
}

void WheelDeformation::OnSparksLoaded(const Ref<engine::Sceneling>& sparks) {
    if (!sparks) return;
    sparks->SetLocalPose({}, {}, Vector3::One);
    m_wheelSparksParticles = sparks->FindComponent<WheelDeformationParticles>();
    m_SparksOriginalEmmision.Clear();
    // Rates are stored in list order because SetScraping pairs them by index, and scales the
    // authored rate instead of its own last result.
    for (const auto& particles : m_wheelSparksParticles->SparksParticles) {
        m_SparksOriginalEmmision.Add(particles->m_Rate);
        particles->Sceneling()->SetActive(true);
        particles->Play();
    }
    m_SkidAudio = sparks->FindInChildren<engine::AudioSource>();
    if (m_SkidAudio) m_SkidAudioOriginalVolume = m_SkidAudio->Volume();
    sparks->SetActive(m_IsDeformated); // it may have been repaired meanwhile
    SetScraping(0);                    // or have exploded, and then no update follows
}

void WheelDeformation::OnUpdate(float deltaTime) {
    if (!m_IsDeformated) return;
    // At 50 updates a second each step adds 0.04, so flattening reaches 0.6 after about 0.3
    // seconds and then stops; a very long step is capped at 1.
    if (m_deformationAmount < 0.6f) SetFlattening(engine::Clamp01(m_deformationAmount + DEFORMATION_SPEED * deltaTime));
    const float maxSpeed = m_CarController->MaxSpeed();
    // At 60 of 120 this gives 1.5, half as many sparks again as authored. A top speed of 0 would
    // divide by zero.
    SetScraping(maxSpeed > 0 ? m_CarController->CurrentSpeed() / maxSpeed * 3 : 0);
}

void WheelDeformation::SetScraping(float intensity) {
    if (!m_wheelSparksParticles) return;
    for (int i = 0; i < m_SparksOriginalEmmision.Count(); ++i)
        if (const auto& sparks = m_wheelSparksParticles->SparksParticles[i])
            sparks->m_Rate = intensity * m_SparksOriginalEmmision[i];
    if (!m_SkidAudio) return;
    m_SkidAudio->SetVolume(intensity * m_SkidAudioOriginalVolume);
    m_SkidAudio->SetPitch(engine::Lerp(0.6f, 1, intensity));
    // With an original volume of 1 the sound starts at about 3.3% of the top speed. Testing
    // IsPlaying keeps it from restarting on each update.
    const bool isAudible = m_SkidAudio->Volume() >= 0.1f;
    if (isAudible && !m_SkidAudio->IsPlaying())
        m_SkidAudio->Play();
    else if (!isAudible && m_SkidAudio->IsPlaying())
        m_SkidAudio->Stop();
}

void WheelDeformation::SetFlattening(float amount) {
    // The exchange stores the amount even when there is no renderer, so the update still stops at
    // 0.6.
    if (std::exchange(m_deformationAmount, amount) == amount || !m_wheelRenderer) return;
    // On the renderer rather than on its materials, which the wreck's burned look replaces.
    if (amount > 0)
        m_wheelRenderer->Values().SetFloat("_Amount", amount);
    else
        m_wheelRenderer->Values() = {};
}

void WheelDeformation::Repair() {
    // Spawning calls this as well, and before initialisation there is no health to reset.
    if (!isInitialized) return;
    SetFlattening(0);
    if (m_wheelSparksParticles) m_wheelSparksParticles->Sceneling()->SetActive(false);
    if (m_BurstEffect) m_BurstEffect->Push();
    m_Health->ResetHealth(1);
    if (std::exchange(m_IsDeformated, false) && m_carControllerIndex >= 0)
        m_CarController->WheelColliders()[m_carControllerIndex]->SetRadius(m_initRadius);
}

}

ENGINE_DESCRIBE(App::WheelColliderCollision) { ENGINE_FIELD(force); }
ENGINE_DESCRIBE(App::WheelDeformationParticles) {
    ENGINE_FIELD(ExplosionAudio);
    ENGINE_FIELD(SparksParticles);
    ENGINE_FIELD(ExplosionParticles);
}
ENGINE_DESCRIBE(App::WheelDeformation) {
    ENGINE_FIELD(ExplosionParticles);
    ENGINE_FIELD(SparkParticles);
    ENGINE_FIELD(ParticlesPivot);
}
