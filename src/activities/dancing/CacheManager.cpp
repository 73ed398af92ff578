/*
 * Hands out ready-made copies of templates and sound players, so that none has to be created
 * during play. The manager fills each set when it is created; a request finds the set by its
 * blueprint or clip, takes the first free copy, places it and switches it on. The isUsed flag is
 * the only record of who is free: TakeCachedCopy sets it and CleanUp clears it. Copies stay in
 * their set's list throughout, so users give them back and do not destroy them.
 */
#include "activities/dancing/CacheManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/effects/Line.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

ENGINE_DESCRIBE(App::CachedItem) {}
ENGINE_DESCRIBE(App::CachedSet) {
    ENGINE_FIELD(cacheSize);
    ENGINE_FIELD(activateDistance);
}
ENGINE_DESCRIBE(App::CachedType) {
    ENGINE_FIELD(blueprint);
    ENGINE_FIELD(isCanvas);
}
ENGINE_DESCRIBE(App::CachedAudio) {
    ENGINE_FIELD(audioClip);
    ENGINE_FIELD(volume);
    ENGINE_FIELD(pitchDisortion);
    ENGINE_FIELD(priority);
    ENGINE_FIELD(maxDist);
}
ENGINE_DESCRIBE(App::CacheManager) {
    ENGINE_FIELD(types);
    ENGINE_FIELD(audios);
}

namespace App {

using engine::Ref;

namespace {

constexpr int NewCacheSize = 10;

// The copy is switched off before it is registered, so it waits unseen. FindOrAdd keeps a
// CachedItem that the template already carries instead of adding a second one.
Ref<CachedItem> AddCachedCopy(CachedSet& set, const Ref<engine::Sceneling>& copy) {
    copy->SetActive(false);
    const auto item = copy->FindOrAdd<CachedItem>();
    item->cacheParent = copy->Parent();
    item->tr = copy->FindComponent<engine::Trail>();
    set.allCached.Add(item);
    return item;
}

Ref<CachedItem> TakeCachedCopy(const CachedSet& set, engine::Vector3 position) {
    // With a limit set, a request is also refused when there is no main camera to measure from. A
    // distance equal to the limit still passes.
    if (set.activateDistance != -1) {
        const auto camera = engine::Camera::Main();
        if (!camera || Distance(camera->Sceneling()->Position(), position) > set.activateDistance) return {};
    }
    const auto* free = set.allCached.Find([](const Ref<CachedItem>& item) { return !item->isUsed; });
    // A full set refuses the request; it neither grows nor takes back a copy in use.
    if (!free) return {};
    (*free)->isUsed = true;
    return *free;
}

}

// Both pending returns are dropped, or one left from this use would end the next. A copy due back
// after 5 s, returned by hand at 1 s and taken again at 2 s, would otherwise vanish at 5 s.
void CachedItem::CleanUp() {
    m_DelayedCleanUp.Cancel();
    cleanupTimer.Stop();
    isUsed = false;
    Sceneling()->SetActive(false);
}

void CachedItem::CleanUpDelayed(float seconds) {
    // The latest call wins: an earlier delay is cancelled, not added to.
    m_DelayedCleanUp.Cancel();
    m_DelayedCleanUp = CallLater(seconds, [this] { CleanUp(); });
}

void CachedItem::playAudio(float volume, float distortion) {
    audio->SetVolume(volume);
    // Pitch follows the game's speed: at time scale 0.5 and distortion 0.1 it lies between 0.4 and
    // 0.6.
    audio->SetPitch(engine::Time::Scale() + engine::Random::Range(-distortion, distortion));
    audio->Play();
    cleanupTimer.Run(audio->Clip()->Length());
}

// Gives back sound copies, whose timer playAudio starts. Template copies return through
// CleanUpDelayed or a direct CleanUp.
void CachedItem::OnFrame(float) {
    if (cleanupTimer.Done()) CleanUp();
}

void CacheManager::OnObjectCreated() {
    Instance = this;
    createCaches();
}

// Each set gets a holder of its own below the manager. A cacheSize of 0 leaves the set empty, so
// its requests find the set but return null.
void CacheManager::createCaches() {
    for (CachedType& set : types) {
        const std::string name = set.blueprint->Name() + "_CACHE";
        const auto holder = set.isCanvas ? engine::Canvas::Create(name)->Sceneling() : engine::Sceneling::Create(name);
        holder->SetParent(Sceneling());
        if (set.isCanvas)
            holder->FindOrAdd<engine::CanvasScaler>()->SetMode(engine::CanvasScaler::ScaleMode::WithScreen);
        for (int i = 0; i < set.cacheSize; ++i) AddCachedCopy(set, set.blueprint->Instantiate(holder));
    }
    for (CachedAudio& set : audios) {
        const auto holder = engine::Sceneling::Create(set.audioClip->Name() + "_AUDIOCACHE", Sceneling());
        for (int i = 0; i < set.cacheSize; ++i) {
            const auto item = AddCachedCopy(set, engine::Sceneling::Create(holder->Name() + "_unit", holder));
            item->audio = item->Sceneling()->AddComponent<engine::AudioSource>();
            item->audio->SetPlayingByItself(false);
            item->audio->SetClip(set.audioClip);
            item->audio->SetPriority(set.priority);
            item->audio->SetMaxDistance(set.maxDist);
            item->audio->SetSpatialBlend(1);
            item->audio->SetRolloff(engine::AudioRolloff::Linear);
        }
    }
}

Ref<engine::Sceneling> CacheManager::ActivateItem(const engine::Held<engine::Blueprint>& blueprint,
                                                  engine::Vector3 position, engine::Quaternion rotation,
                                                  float deactivateIn) {
    const CachedType* set = types.Find([&](const CachedType& type) { return type.blueprint == blueprint; });
    // Only an unknown blueprint is logged; being too far away or fully in use is an ordinary
    // refusal and stays silent.
    if (!set) engine::Log::Error("Cache for {0} wasn't found!", blueprint->Name());
    const auto item = set ? TakeCachedCopy(*set, position) : nullptr;
    if (!item) return {};
    // Pose first, then the trail, then activation: a trail cleared before the move could draw a
    // streak from the copy's last place to the new one.
    item->Sceneling()->SetPose(position, rotation);
    if (item->tr) item->tr->Clear();
    item->Sceneling()->SetActive(true);
    // With 0 or less the copy stays taken until someone calls CleanUp on it or Reset on the
    // manager.
    if (deactivateIn > 0) item->CleanUpDelayed(deactivateIn);
    return item->Sceneling();
}

Ref<engine::Sceneling> CacheManager::ActivateAudio(const engine::Held<engine::AudioClip>& clip,
                                                   engine::Vector3 position) {
    const CachedAudio* set = audios.Find([&](const CachedAudio& audio) { return audio.audioClip == clip; });
    if (!set) engine::Log::Error("Audio cache for {0} wasn't found!", clip->Name());
    const auto item = set ? TakeCachedCopy(*set, position) : nullptr;
    if (!item) return {};
    item->Sceneling()->SetPosition(position);
    item->Sceneling()->SetActive(true);
    item->playAudio(set->volume, set->pitchDisortion);
    return item->Sceneling();
}

// Copies that are already free pass through CleanUp without harm. Sound copies are left to their
// own timers.
void CacheManager::Reset() {
    for (const CachedType& set : types)
        for (const auto& item : set.allCached) item->CleanUp();
}

// Adds an entry without blueprint or copies. Copies are made in createCaches, which runs once when
// the manager is created.
void CacheManager::AddType() {
    types.Add({});
    types.Last().cacheSize = NewCacheSize;
}

void CacheManager::AddAudio() {
    audios.Add({});
    audios.Last().cacheSize = NewCacheSize;
}

// An index outside the list is ignored.
void CacheManager::RemoveTypeAt(int index) {
    if (index >= 0 && index < types.Count()) types.RemoveAt(index);
}

void CacheManager::RemoveAudioAt(int index) {
    if (index >= 0 && index < audios.Count()) audios.RemoveAt(index);
}

}
