#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Blueprint.h"
#include "world/vehicles/VehicleComponent.h"

namespace engine {
class AudioSource;
class Material;
class Particles;
class Renderer;
}

namespace App {

class CarController;
class Health;
class Poolable;

/// Names the pieces of a tyre's burst effect or spark effect.
class WheelDeformationParticles final : public engine::Component {
    ENGINE_TYPE(WheelDeformationParticles)
public:
    engine::Ref<engine::AudioSource> ExplosionAudio;
    engine::List<engine::Ref<engine::Particles>> SparksParticles, ExplosionParticles;
};

/// A tyre with hit points of its own. It bursts, goes flat, and throws sparks while the car drives on the rim.
class WheelDeformation final : public UpdatableVehicleComponent, public IRepairable {
    ENGINE_TYPE(WheelDeformation)
public:
    static constexpr float DEFORMATION_SPEED = 2;     ///< flattening per second
    static constexpr float BOUNDS_EXPAND_SIZE = 0.5f; ///< metres added to the size

    bool IsDeformated() const { return m_IsDeformated; }
    bool IsWheelHit(engine::Vector3 hitPosition) const { return GetWheelBounds().Contains(hitPosition); }
    engine::Bounds GetWheelBounds() const;
    const engine::Ref<App::Health>& Health() const { return m_Health; }
    void Repair() override;

    engine::Ref<App::Health> m_Health; ///< on the same object

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnSpawn() override { Repair(); }
    void OnUpdate(float deltaTime) override;
    void OnObjectDisabled() override { SetScraping(0); } ///< or a wreck's wheel would go on as it last did
    /// Sparks and sound; 1 at a third of the top speed.
    void SetScraping(float intensity);
    void Burst(const engine::Ref<App::Health>&, const engine::Ref<engine::Sceneling>& killer);
    void ShowBurstEffect(const engine::Ref<engine::Sceneling>& killer);
    void OnSparksLoaded(const engine::Ref<engine::Sceneling>& sparks);
    void SetFlattening(float amount);

    engine::Held<engine::Blueprint> ExplosionParticles;
    engine::AssetLink<engine::Blueprint> SparkParticles; ///< instantiated at the first burst
    engine::Ref<engine::Sceneling> ParticlesPivot;       ///< parent of both effects

    engine::Ref<CarController> m_CarController;
    int m_carControllerIndex = -1;
    engine::Ref<engine::Renderer> m_wheelRenderer;
    float m_initRadius = 0; ///< metres
    bool m_IsDeformated = false;
    float m_deformationAmount = 0;           ///< 0..1
    engine::LifeRef<Poolable> m_BurstEffect; ///< would be lost to its pool below a despawned car
    std::optional<engine::InstanceLoad> m_handle;
    engine::Ref<WheelDeformationParticles> m_wheelSparksParticles;
    engine::List<float> m_SparksOriginalEmmision; ///< particles a second
    engine::Ref<engine::AudioSource> m_SkidAudio;
    float m_SkidAudioOriginalVolume = 1;
};

}
