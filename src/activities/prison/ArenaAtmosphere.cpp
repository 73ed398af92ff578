/*
 * Gives the arena its sound and movement: spoken comments, crowd noise, team colours, cheering
 * spectators and a pulsing image. Fighters' falls and combos reach RagdollEventsAnnouncer, which
 * passes them to the one Announcer through its static Instance; that class picks a clip and plays
 * it on a single source, so a new clip replaces the one before. The other components work on their
 * own, driven by their frame callbacks or, for the particles, by calls from outside.
 */
#include "activities/prison/ArenaAtmosphere.h"
#include "activities/prison/Fighters.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/math/Random.h"
#include "engine/ui/Image.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/AdvancedFightController.h"

namespace App {

using engine::AudioClip, engine::AudioSource, engine::Held, engine::Random, engine::Ref;

void Announcer::OnObjectCreated() {
    Instance = this;
    source = FindComponent<AudioSource>();
}

// Does not look at whether the source is busy. Callers that must not cut off a running clip, such
// as PlayCounting and Comment, test that themselves.
void Announcer::Say(const Held<AudioClip>& clip) {
    source->SetClip(clip);
    source->Play();
}

// Index 0 is the call to get ready and 1 the call to fight, so the list needs at least two clips.
// A call that comes while another clip is playing is dropped, not put off.
void Announcer::PlayCounting(int index) {
    if (!source->IsPlaying()) Say(fightCountingClips[index]);
}

void Announcer::PlayAny(const Clips& clips) { Say(clips[Random::Range(0, clips.Count())]); }

// Draws once and stays silent if the draw equals the last one. With lastIndex 2, drawing 2 returns
// false and drawing 0 plays clip 0 and remembers it. The start value of -1 matches no index, so
// the first draw is voiced.
bool Announcer::PlayUnlessRepeated(const Clips& clips, int& lastIndex) {
    const int index = Random::Range(0, clips.Count());
    if (std::exchange(lastIndex, index) == index) return false;
    Say(clips[index]);
    return true;
}

// Success and fail comments share one waiting time but remember their last clips separately. With
// a delay of 10 and a comment at 100 s, an event at 105 s is ignored and one at 110 s can speak.
void Announcer::Comment(const Clips& clips, int& lastIndex) {
    const double now = engine::Time::Now();
    if (now < lastSuccesFailTime + DelayBetweenAnnounces || source->IsPlaying()) return;
    // A repeated draw does not restart the delay, so the next event may try again at once.
    if (PlayUnlessRepeated(clips, lastIndex)) lastSuccesFailTime = now;
}

void RagdollEventsAnnouncer::OnObjectCreated() {
    fighter = FindComponent<BaseFighter>();
    FindComponent<RagdollHelper>()->OnRaggdolled().AddUnique(this, &RagdollEventsAnnouncer::OnRagdolled);
    FindComponent<AdvancedFightController>()->OnStartCombo.AddUnique(this, &RagdollEventsAnnouncer::Comment);
}

void RagdollEventsAnnouncer::OnRagdolled(bool isRagdolled) {
    // Getting up again also arrives here, with false, and gets no comment. The random draw lets
    // some falls pass in silence.
    if (isRagdolled && Random::Value() > 0.5f) Comment();
}

void RagdollEventsAnnouncer::Comment() {
    // Scenes without an announcer are allowed; the event is then simply dropped.
    if (!Announcer::Instance) return;
    if (fighter && fighter->Stats.LeftSide)
        Announcer::Instance->PlayFailClip();
    else
        Announcer::Instance->PlaySuccessClip();
}

// The side is read at each call, so a fighter who has changed sides gets the right colour. Both
// colours are set before the object is switched on, so that it starts with them.
void FighterParticles::EnableParticles() {
    if (!fighter) fighter = FindComponent<BaseFighter>();
    Particles->m_Color = Particles->m_OtherColor =
        fighter->Stats.LeftSide ? engine::Color{0, 0, 1, 1} : engine::Color{1, 0, 0, 1};
    Particles->Sceneling()->SetActive(true);
}

void FighterParticles::DisableParticles() { Particles->Sceneling()->SetActive(false); }

/// The crowd's noise: random clips that cross-fade between two sources.
class RandomAudioBlender final : public engine::Component {
    ENGINE_TYPE(RandomAudioBlender)
    const Ref<AudioSource>& PlayedSource() const { return isPlayingA ? SourceA : SourceB; }
    const Ref<AudioSource>& OtherSource() const { return isPlayingA ? SourceB : SourceA; }

    void OnObjectCreated() override {
        ChooseClip(SourceA, {});
        // Avoids the clip just given to SourceA, so that the first cross-fade leads to a different
        // one.
        ChooseClip(SourceB, SourceA->Clip());
        PlayedSource()->Play();
        OtherSource()->Stop();
        ResetTimer();
    }
    void OnFrame(float) override {
        if (!startBlendTimer.Done()) return;
        // The incoming source starts on the first frame of the blend; later frames find it playing
        // and only move the volumes.
        if (!OtherSource()->IsPlaying()) OtherSource()->Play();
        const auto played = PlayedSource();
        // The time left in the outgoing clip drives the fade. With a BlendTime of 2 and 0.5 s
        // left, it plays at 0.25 and the other at 0.75. A source that has already stopped counts
        // as 0 s left, which ends the blend at once. The lower bound of 0.01 prevents a division
        // by zero.
        const float secondsLeft = played->IsPlaying() ? played->Clip()->Length() - played->PlayPosition() : 0;
        const float volume = engine::Clamp01(secondsLeft / std::max(BlendTime, 0.01f));
        played->SetVolume(volume);
        OtherSource()->SetVolume(1 - volume);
        if (volume > 0) return;
        played->Stop();
        // Must come before the flip: here OtherSource is still the incoming source, whose clip the
        // idle one should not repeat.
        ChooseClip(played, OtherSource()->Clip());
        isPlayingA = !isPlayingA;
        ResetTimer();
    }
    // Picks from a copy of the list without the avoided clip. If nothing remains, as with a single
    // clip, the avoided one is used again.
    void ChooseClip(const Ref<AudioSource>& source, const Held<AudioClip>& avoided) {
        auto others = AudioClips;
        others.Remove(avoided);
        source->SetClip(others.IsEmpty() ? avoided : others[Random::Range(0, others.Count())]);
    }
    void ResetTimer() {
        // Subtracts what has already been played, because after a blend the new source is some way
        // into its clip. A 10 s clip with a BlendTime of 1 waits 9 s from its start, but only 8 s
        // when it took over 1 s in.
        startBlendTimer.Run(PlayedSource()->Clip()->Length() - PlayedSource()->PlayPosition() - BlendTime);
    }

    engine::List<Held<AudioClip>> AudioClips;
    Ref<AudioSource> SourceA, SourceB;
    float BlendTime = 1; ///< seconds
    bool isPlayingA = true;
    DurationTimer startBlendTimer;
};

/// Switches the spectators below it on one by one, so that they do not move in step.
class RandomizeCheerAnimations final : public GameplayManager {
    ENGINE_TYPE(RandomizeCheerAnimations)
    static constexpr float MAX_DELAY_SECONDS = 0.02f;

    void OnInitialize() override {
        Sceneling()->FindAllInChildren(instances);
        // Fisher-Yates shuffle: each step swaps the last open place with a random one at or before
        // it, so the spectators start in no visible order.
        for (int i = instances.Count(); i > 1; --i) std::swap(instances[i - 1], instances[Random::Range(0, i)]);
        for (const auto& instance : instances) instance->Sceneling()->SetActive(false);
        EnableNext();
    }
    void OnDeinitialize() override { delayTimer.Stop(); }
    void OnFrame(float) override {
        if (!delayTimer.Done()) return;
        delayTimer.Stop();
        EnableNext();
    }
    // Switches on one spectator and sets the wait for the next. After the last one it returns
    // before starting the timer, which ends the chain.
    void EnableNext() {
        if (iterator >= instances.Count()) return;
        instances[iterator++]->Sceneling()->SetActive(true);
        delayTimer.Run(Random::Range(0.0f, MAX_DELAY_SECONDS));
    }

    DurationTimer delayTimer;
    engine::List<Ref<engine::Animator>> instances;
    int iterator = 0;
};

/// Makes the image beside it pulse.
class SinusAlpha final : public engine::Component {
    ENGINE_TYPE(SinusAlpha)
    void OnObjectCreated() override {
        thisImage = FindComponent<engine::Image>();
        initColor = thisImage->GetColor();
    }
    void OnFrame(float) override {
        // Half the range is both the offset and the swing, so the sine stays within the limits:
        // with 0.4 and 1, alpha is 0.7 plus or minus 0.3. The other channels keep their initial
        // values.
        const float half = (MaxAlpha - MinAlpha) / 2;
        engine::Color color = initColor;
        color.a = MinAlpha + half + half * float(std::sin(engine::Time::Now() * Speed));
        thisImage->SetColor(color);
    }

    float Speed = 1.5f; ///< radians a second
    float MinAlpha = 0.4f, MaxAlpha = 1;
    Ref<engine::Image> thisImage;
    engine::Color initColor;
};

}

ENGINE_DESCRIBE(App::Announcer) {
    ENGINE_FIELD(fightCountingClips);
    ENGINE_FIELD(successClips);
    ENGINE_FIELD(failClips);
    ENGINE_FIELD(endFightSuccessClips);
    ENGINE_FIELD(endFightFailClips);
    ENGINE_FIELD(playerEnteringClips);
    ENGINE_FIELD(enemyEnteringClips);
    ENGINE_FIELD(npcEnteringClips);
    ENGINE_FIELD(DelayBetweenAnnounces);
}
ENGINE_DESCRIBE(App::RagdollEventsAnnouncer) {}
ENGINE_DESCRIBE(App::FighterParticles) { ENGINE_FIELD(Particles); }
ENGINE_DESCRIBE(App::RandomAudioBlender) {
    ENGINE_FIELD(AudioClips);
    ENGINE_FIELD(SourceA);
    ENGINE_FIELD(SourceB);
    ENGINE_FIELD(BlendTime);
}
ENGINE_DESCRIBE(App::RandomizeCheerAnimations) {}
ENGINE_DESCRIBE(App::SinusAlpha) {
    ENGINE_FIELD(Speed);
    ENGINE_FIELD(MinAlpha);
    ENGINE_FIELD(MaxAlpha);
}
