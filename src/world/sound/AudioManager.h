#pragma once
#include "engine/audio/AudioSource.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/data/Ranges.h"
#include "foundation/util/data/ShuffleBag.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/sound/HumanSounds.h"

namespace App {

class Agent;

/// Plays what has no sound source of its own, and the voices of people.
class AudioManager final : public GameplayManager {
    ENGINE_TYPE(AudioManager)
public:
    using Clip = engine::Held<engine::AudioClip>;
    using Bag = ShuffleBag<Clip>;

    /// A sound and how far it carries, for props.
    struct AudioData {
        ENGINE_RECORD(AudioData)
        AudioManager::Clip Clip;
        FloatRange Distance{10, 100}; ///< metres: full until the first, silent from the second on
    };

    /// One source of the pool. It is free while its object is inactive.
    class Audio final : public engine::Component {
        ENGINE_TYPE(Audio)
    public:
        /// At the zero vector it sounds the same everywhere. A negative start time leaves the source's own.
        void Play(const Clip& clip, engine::Vector3 position, float minDistance, float maxDistance, float volume,
                  engine::AudioRolloff rolloffMode, float startTime);
        void Stop();
        /// Frees it once its clip has ended.
        void Update(float timeSinceLevelLoad);
        void SetActive(bool isActive);
        bool IsActive() const { return m_IsActive; }
        engine::Ref<engine::AudioSource> AudioSource() const { return FindComponent<engine::AudioSource>(); }

    private:
        float m_FinishTime = 0; ///< seconds since the scene was loaded; 0: none
        bool m_IsActive = false;
    };

    /// Nothing without a clip.
    engine::Ref<Audio> Play(const Clip& clip, engine::Vector3 position, float minDistance, float maxDistance);
    /// A free source. The caller plays and updates it until he returns it.
    engine::Ref<Audio> GetAudio();
    void ReturnAudioToCache(const engine::Ref<Audio>& audio) { audioList.AddUnique(audio); }

    // These return the sound's length in seconds; 0 when none was played.
    float PlayAgentSound(const engine::Ref<Agent>& agent, const Clip& clip);
    float PlayRandomAgentSound(const engine::Ref<Agent>& agent, Bag& bag) {
        return PlayAgentSound(agent, bag.GetNext());
    }
    float PlayPainfulScream(const engine::Ref<Agent>& agent);
    float PlayScaredScream(const engine::Ref<Agent>& agent, bool longScream);
    float PlayReactionSound(const engine::Ref<Agent>& agent, ReactionType reaction);

private:
    struct HumanSounds {
        Bag PainfulScreams{8}, ScaredShortScreams{8}, ScaredLongScreams{8};
        engine::List<ReactionSound> ReactionSounds;

        void Load(const engine::Held<HumanSoundsAsset>& asset);
    };

    void OnInitialize() override;
    void OnFrame(float) override;
    HumanSounds& SoundsOf(const engine::Ref<Agent>& agent);
    engine::Ref<Audio> Create();
    engine::Ref<Audio> Add(const engine::Ref<engine::Sceneling>& object);
    engine::Ref<Audio> FindFree();

    engine::Held<HumanSoundsAsset> maleSoundsAsset, femaleSoundsAsset; ///< each may be missing
    engine::Ref<engine::AudioSource> audioBlueprint; ///< the first source of the pool and what all others are like
    int initialAmount = 5;                           ///< besides the first
    int increaseAmount = 2;                          ///< when all are busy
    float CheckInterval = 0.2f;                      ///< seconds between two looks at which clips have ended
    engine::List<engine::Ref<Audio>> audioList;
    DurationTimer timer;
    HumanSounds maleSounds, femeleSounds;
};

}
