#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Blueprint.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class AudioSource;
class Trail;
}

namespace App {

/// Marks a copy of the object cache as taken or free.
class CachedItem final : public engine::Component {
    ENGINE_TYPE(CachedItem)
public:
    /// Gives the copy back; it stays under its present parent.
    void CleanUp();
    void CleanUpDelayed(float seconds);
    /// Plays the copy's sound and gives it back at the end of the clip.
    void playAudio(float volume, float distortion);

    bool isUsed = false;
    engine::Ref<engine::Trail> tr;          ///< may be missing
    engine::Ref<engine::AudioSource> audio; ///< of sound players only
    engine::Ref<engine::Sceneling> cacheParent;

private:
    void OnFrame(float) override;

    DurationTimer cleanupTimer;
    engine::CallHandle m_DelayedCleanUp;
};

struct CachedSet {
    ENGINE_RECORD(CachedSet)
    int cacheSize = 0;
    float activateDistance = -1; ///< metres from the main camera beyond which requests are refused; -1 for no limit
    engine::List<engine::Ref<CachedItem>> allCached; ///< in creation order
};

struct CachedType : CachedSet {
    ENGINE_RECORD(CachedType)
    engine::Held<engine::Blueprint> blueprint;
    bool isCanvas = false; ///< the copies wait on an overlay canvas of their own
};

struct CachedAudio : CachedSet {
    ENGINE_RECORD(CachedAudio)
    engine::Held<engine::AudioClip> audioClip;
    float volume = 1;
    float pitchDisortion = 0.1f; ///< random pitch spread to either side
    int priority = 200;
    float maxDist = 32; ///< metres
};

/// Fixed-size sets of inactive copies of templates and sound players, all created with the manager.
class CacheManager final : public engine::Component {
    ENGINE_TYPE(CacheManager)
public:
    static engine::Ref<CacheManager> GetInstance() { return Instance; }

    /// Null when the set is missing, too far away or fully in use. With `deactivateIn` above 0 the copy returns by
    /// itself.
    engine::Ref<engine::Sceneling> ActivateItem(const engine::Held<engine::Blueprint>& blueprint,
                                                engine::Vector3 position, engine::Quaternion rotation,
                                                float deactivateIn);
    engine::Ref<engine::Sceneling> ActivateAudio(const engine::Held<engine::AudioClip>& clip, engine::Vector3 position);
    /// Gives back every copy of every template.
    void Reset();

    // Authoring
    void AddType();
    void AddAudio();
    void RemoveTypeAt(int index);
    void RemoveAudioAt(int index);

    engine::List<CachedType> types;
    engine::List<CachedAudio> audios;

private:
    void OnObjectCreated() override;
    void createCaches();

    static inline engine::Ref<CacheManager> Instance;
};

}
