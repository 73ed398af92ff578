#pragma once
#include "engine/assets/Assets.h"
#include "engine/audio/AudioClip.h"
#include "engine/scene/Blueprint.h"

namespace engine {
class AudioSource;
class Particles;
}

namespace Zt::WeatherSystem {

/// Marks a collider's object as ground on which puddles splash.
class WeatherSurface final : public engine::Component {
    ENGINE_TYPE(WeatherSurface)
};

/// One kind of splash: a particle system that serves all its emissions, and its sounds.
class WeatherParticleDataDataform final : public engine::Asset {
    ENGINE_TYPE(WeatherParticleDataDataform)
public:
    void Emit(engine::Vector3 position, float audioMultiplier);
    /// The first call starts the load.
    bool IsLoaded();
    void Release();

    const engine::Ref<engine::Particles>& ParticleSystem() const { return m_particleSystem; }
    const engine::List<engine::Held<engine::AudioClip>>& AudioClips() const { return m_audioClips; }

    bool cullFully = false;
    float cullFullyAtDistance = 100;
    engine::AssetLink<engine::Blueprint> particleSystemAsset;
    uint8_t audioPriority = 255; ///< 0 is the highest
    float audioVolume = 0.2f;
    float cullAudioAtDistance = 20; ///< metres from the listener
    engine::List<engine::AssetLink<engine::AudioClip>> audioClipsAssets;

private:
    void LoadAsync();
    void FinishLoading();

    /// The running loads. They are polled, so that none can complete after `Release`.
    engine::AssetLoad<engine::Blueprint> m_templateLoad;
    std::vector<engine::AssetLoad<engine::AudioClip>> m_clipLoads;
    bool m_isLoaded = false, m_isLoading = false;
    engine::Ref<engine::Sceneling> m_asset;
    engine::Ref<engine::Particles> m_particleSystem;
    engine::List<engine::Held<engine::AudioClip>> m_audioClips;
};

/// A positional sound source for splashes.
class WeatherParticleAudioSource {
public:
    explicit WeatherParticleAudioSource(const engine::Ref<engine::Sceneling>& parent);
    void PlayClipAtPoint(const engine::Held<engine::AudioClip>& clip, engine::Vector3 position, float volume,
                         int priority);
    /// Stops it and answers true once its time is over.
    bool Yield();
    void Dispose();

private:
    engine::Ref<engine::AudioSource> m_source;
    double waitTime = 0; ///< unscaled time at which it is over
};

/// Emits splashes and plays their sounds. It is created on first use and ends with its scene.
class WeatherParticleController final : public engine::Component {
    ENGINE_TYPE(WeatherParticleController)
public:
    /// Nothing is emitted until the kind has loaded.
    static void Emit(const engine::Held<WeatherParticleDataDataform>& kind, engine::Vector3 position,
                     float audioMultiplier);
    /// Null for a missing collider too. The answer for each object is remembered.
    static engine::Ref<WeatherSurface> TryGetColliderSurface(const engine::Ref<engine::Collider>& collider);

    void PlayClipAtPoint(const engine::Held<engine::AudioClip>& clip, engine::Vector3 position, float volume,
                         float cullDistance, int priority);

private:
    static WeatherParticleController& CheckOrCreateController();
    /// Remembers a kind, to release it with the scene.
    static void TryCacheParticle(const engine::Held<WeatherParticleDataDataform>& kind);
    void OnObjectEnabled() override { instance = this; }
    void OnObjectDisabled() override;
    void OnFrame(float) override;
    void ReleaseAudio(WeatherParticleAudioSource source);

    static engine::Ref<WeatherParticleController> instance;
    engine::List<engine::Held<WeatherParticleDataDataform>> m_particlesCache;
    engine::Map<uint64_t, engine::Ref<WeatherSurface>> m_surfacesCache;  ///< by scene object
    std::vector<WeatherParticleAudioSource> m_audioCache, m_activeAudio; ///< idle and playing
};

}
