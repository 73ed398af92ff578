/*
 * Emits splash particles and plays their sounds through one controller that is created on demand.
 * Emit remembers the kind of splash, polls its load, and once that is done uses the kind's single
 * particle system and one of its clips. Sound sources wander between two lists: PlayClipAtPoint
 * takes an idle one or creates it, and OnFrame gives it back when its time is over. Disabling the
 * controller disposes of the sources, releases the remembered kinds and forgets the known
 * surfaces.
 */
#include "world/weather/WeatherParticles.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/effects/Particles.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"

ENGINE_DESCRIBE(Zt::WeatherSystem::WeatherSurface) {}
ENGINE_DESCRIBE(Zt::WeatherSystem::WeatherParticleController) {}
ENGINE_DESCRIBE(Zt::WeatherSystem::WeatherParticleDataDataform) {
    ENGINE_FIELD(cullFully);
    ENGINE_FIELD(cullFullyAtDistance);
    ENGINE_FIELD(particleSystemAsset);
    ENGINE_FIELD(audioPriority);
    ENGINE_FIELD(audioVolume);
    ENGINE_FIELD(cullAudioAtDistance);
    ENGINE_FIELD(audioClipsAssets);
}

namespace Zt::WeatherSystem {

using engine::AudioClip, engine::Held, engine::Ref, engine::Vector3;

void WeatherParticleDataDataform::Emit(Vector3 position, float audioMultiplier) {
    WeatherParticleController::Emit(this, position, audioMultiplier);
}

// Has to be called repeatedly, since a finished load is only taken over here. A kind whose load
// gave no particle system keeps answering false and is not loaded again until Release resets the
// flags.
bool WeatherParticleDataDataform::IsLoaded() {
    if (!m_isLoaded && !m_isLoading) LoadAsync();
    if (m_isLoading && m_templateLoad.IsDone() &&
        std::ranges::all_of(m_clipLoads, [](const auto& load) { return load.IsDone(); }))
        FinishLoading();
    return bool(m_particleSystem);
}

void WeatherParticleDataDataform::LoadAsync() {
    m_isLoading = true;
    if (particleSystemAsset.IsSet()) m_templateLoad = particleSystemAsset.LoadAsync();
    for (const auto& clip : audioClipsAssets) m_clipLoads.push_back(clip.LoadAsync());
}

void WeatherParticleDataDataform::FinishLoading() {
    m_isLoading = false;
    m_isLoaded = true;
    if (const auto blueprint = m_templateLoad.Result()) {
        m_asset = blueprint->Instantiate();
        m_particleSystem = m_asset->FindComponent<engine::Particles>();
    }
    for (const auto& load : m_clipLoads)
        if (const auto clip = load.Result()) m_audioClips.Add(clip);
}

void WeatherParticleDataDataform::Release() {
    // With both flags down, the next IsLoaded starts a new load, so a kind can be used again after
    // its controller has gone.
    m_isLoaded = m_isLoading = false;
    if (m_asset) m_asset->Destroy();
    m_asset = {};
    m_particleSystem = {};
    m_templateLoad = {};
    m_clipLoads.clear();
    m_audioClips.Clear();
}

WeatherParticleAudioSource::WeatherParticleAudioSource(const Ref<engine::Sceneling>& parent)
    : m_source(engine::Sceneling::Create("WeatherParticleAudioSource", parent)->AddComponent<engine::AudioSource>()) {
    // These settings hold for the life of the source. PlayClipAtPoint sets only what differs
    // between sounds, which lets one source serve many clips.
    m_source->SetSpatialBlend(1);
    m_source->SetPlayingByItself(false);
    m_source->SetRolloff(engine::AudioRolloff::Linear);
    m_source->SetMinDistance(0.01f);
    m_source->SetMaxDistance(5);
}

void WeatherParticleAudioSource::PlayClipAtPoint(const Held<AudioClip>& clip, Vector3 position, float volume,
                                                 int priority) {
    m_source->Sceneling()->SetPosition(position);
    m_source->SetClip(clip);
    m_source->SetVolume(volume);
    m_source->SetPriority(priority);
    m_source->Play();
    waitTime = engine::Time::UnscaledNow() + clip->Length() * std::max(engine::Time::Scale(), 0.01f);
}

bool WeatherParticleAudioSource::Yield() {
    if (engine::Time::UnscaledNow() < waitTime) return false;
    m_source->Stop();
    return true;
}

void WeatherParticleAudioSource::Dispose() {
    if (m_source) m_source->Sceneling()->Destroy();
}

Ref<WeatherParticleController> WeatherParticleController::instance;

WeatherParticleController& WeatherParticleController::CheckOrCreateController() {
    if (!instance)
        instance = engine::Sceneling::Create("_ParticleController")->AddComponent<WeatherParticleController>();
    return *instance;
}

void WeatherParticleController::OnObjectDisabled() {
    for (auto* sources : {&m_audioCache, &m_activeAudio})
        for (WeatherParticleAudioSource& source : std::exchange(*sources, {})) source.Dispose();
    // The kinds are assets that can outlive this controller, so each must give up the object it
    // instantiated and its clips.
    for (const auto& kind : std::exchange(m_particlesCache, {})) kind->Release();
    m_surfacesCache.Clear();
    // Another controller may have registered itself in the meantime; its entry must stay.
    if (instance == this) instance = {};
}

void WeatherParticleController::TryCacheParticle(const Held<WeatherParticleDataDataform>& kind) {
    WeatherParticleController& controller = CheckOrCreateController();
    if (kind) controller.m_particlesCache.AddUnique(kind);
}

void WeatherParticleController::Emit(const Held<WeatherParticleDataDataform>& kind, Vector3 position,
                                     float audioMultiplier) {
    // Must come first: it creates the controller that `instance` is used for below, and it
    // remembers the kind before its load starts, so that OnObjectDisabled also releases a kind
    // that is still loading.
    TryCacheParticle(kind);
    if (!kind || !kind->IsLoaded()) return;
    engine::Particles& particles = *kind->ParticleSystem();
    particles.EmitAt(position, Vector3::Up * particles.m_Speed.Pick());
    const auto& clips = kind->AudioClips();
    if (clips.IsEmpty()) return;
    // The multiplier scales the kind's own volume: 1 from a wheel and the default 0.2 give 0.2.
    instance->PlayClipAtPoint(clips[engine::Random::Range(0, clips.Count())], position,
                              audioMultiplier * kind->audioVolume, kind->cullAudioAtDistance, kind->audioPriority);
}

void WeatherParticleController::PlayClipAtPoint(const Held<AudioClip>& clip, Vector3 position, float volume,
                                                float cullDistance, int priority) {
    const auto listener = engine::AudioListener::Active();
    // Checked before a source is taken, so a sound out of earshot occupies none. With the default
    // distance of 20, a splash 25 away is silent.
    if (!listener || Distance(listener->Sceneling()->Position(), position) > cullDistance) return;
    if (m_audioCache.empty()) m_audioCache.emplace_back(Sceneling());
    m_activeAudio.push_back(m_audioCache.back());
    m_audioCache.pop_back();
    // Has to be called on the entry in the active list: the lists hold copies, and the end time is
    // written into the copy that OnFrame asks.
    m_activeAudio.back().PlayClipAtPoint(clip, position, volume, priority);
}

void WeatherParticleController::OnFrame(float) {
    // Runs backwards because erasing shifts the later entries: without entry 2, the old entry 3
    // becomes 2, and it has been visited already.
    for (size_t i = m_activeAudio.size(); i-- > 0;) {
        if (!m_activeAudio[i].Yield()) continue;
        ReleaseAudio(m_activeAudio[i]);
        m_activeAudio.erase(m_activeAudio.begin() + ptrdiff_t(i));
    }
}

void WeatherParticleController::ReleaseAudio(WeatherParticleAudioSource source) {
    constexpr size_t MostIdleSources = 1024;
    // Keeps at most 1024 idle sources for reuse; further ones are destroyed with their scene
    // objects.
    if (m_audioCache.size() < MostIdleSources)
        m_audioCache.push_back(source);
    else
        source.Dispose();
}

Ref<WeatherSurface> WeatherParticleController::TryGetColliderSurface(const Ref<engine::Collider>& collider) {
    auto& cache = CheckOrCreateController().m_surfacesCache;
    if (!collider) return {};
    const uint64_t id = collider->Sceneling()->Id();
    // A remembered null is an answer too: the object has no surface, and the search is not
    // repeated. A surface added to a known object later goes unnoticed while this controller keeps
    // its cache.
    if (const Ref<WeatherSurface>* known = cache.Find(id)) return *known;
    return cache.Add(id, collider->FindComponent<WeatherSurface>());
}

}
