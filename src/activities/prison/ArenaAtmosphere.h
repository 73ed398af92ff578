#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace engine {
class AudioSource;
class Particles;
}

namespace App {

class BaseFighter;

/// The voice of the arena.
class Announcer final : public engine::Component {
    ENGINE_TYPE(Announcer)
public:
    static inline engine::Ref<Announcer> Instance;

    void PlayAreYouReady() { PlayCounting(0); }
    void PlayFight() { PlayCounting(1); }
    void PlayPlayerEnteringRingClip() { PlayAny(playerEnteringClips); }
    void PlayEnemyEnteringRingClip() { PlayAny(enemyEnteringClips); }
    void PlayNPCEnteringRingClip() { PlayUnlessRepeated(npcEnteringClips, lasteEnteringRingClipID); }
    void PlaySuccessClip() { Comment(successClips, lastSuccessClipID); }
    void PlayFailClip() { Comment(failClips, lastFailClipID); }
    void PlayEndSuccessClip() { PlayAny(endFightSuccessClips); }
    void PlayEndFailClip() { PlayAny(endFightFailClips); }

private:
    using Clips = engine::List<engine::Held<engine::AudioClip>>;

    void OnObjectCreated() override;
    void Say(const engine::Held<engine::AudioClip>& clip);
    void PlayCounting(int index);
    void PlayAny(const Clips& clips);
    bool PlayUnlessRepeated(const Clips& clips, int& lastIndex);
    void Comment(const Clips& clips, int& lastIndex);

    engine::Ref<engine::AudioSource> source;
    Clips fightCountingClips; ///< the call to get ready, then the call to fight
    Clips successClips, failClips, endFightSuccessClips, endFightFailClips, playerEnteringClips, enemyEnteringClips,
        npcEnteringClips;
    float DelayBetweenAnnounces = 10; ///< seconds between two comments, at least
    int lastFailClipID = -1, lastSuccessClipID = -1, lasteEnteringRingClipID = -1;
    double lastSuccesFailTime = 0; ///< game time
};

/// Has the announcer comment on its fighter's combos and falls.
class RagdollEventsAnnouncer final : public engine::Component {
    ENGINE_TYPE(RagdollEventsAnnouncer)
    void OnObjectCreated() override;
    void OnRagdolled(bool isRagdolled);
    void Comment();

    engine::Ref<BaseFighter> fighter;
};

/// Marks the teams of a bet: blue on the left, red on the right.
class FighterParticles final : public engine::Component {
    ENGINE_TYPE(FighterParticles)
public:
    void EnableParticles();
    void DisableParticles();

private:
    engine::Ref<engine::Particles> Particles;
    engine::Ref<BaseFighter> fighter;
};

}
