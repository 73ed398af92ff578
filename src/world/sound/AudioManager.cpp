/*
 * Keeps a pool of audio sources and plays clips on them, at a place or for a person. Play takes
 * the first inactive source, or clones more from the blueprint, and activates it; OnFrame looks at
 * intervals for those whose clip has ended and turns them off, which frees them. Voices are drawn
 * from a male or a female set, filled in OnInitialize, and sound from the agent's own source if it
 * has one, else from the pool.
 */
#include "world/sound/AudioManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "world/characters/Agent.h"
#include "world/sound/AudioClipsDataform.h"

ENGINE_DESCRIBE_ENUM(App::ReactionType) {
    type.isFlags = true;
    type.values = {{"NotSet", 0}, {"Near", 1}, {"Distant", 2}, {"GunFire", 4}, {"Explosion", 8}};
}
ENGINE_DESCRIBE(App::ReactionSound) {
    ENGINE_FIELD(Clip);
    ENGINE_FIELD(Reaction);
}
ENGINE_DESCRIBE(App::ScreamSounds) {
    ENGINE_FIELD(Painful);
    ENGINE_FIELD(ScaredShort);
    ENGINE_FIELD(ScaredLong);
}
ENGINE_DESCRIBE(App::HumanSoundsAsset) {
    ENGINE_FIELD(ScreamSounds);
    ENGINE_FIELD(ReactionSounds);
}
ENGINE_DESCRIBE(App::AudioClipsDataform) { ENGINE_FIELD(clips); }
ENGINE_DESCRIBE(App::AudioManager::AudioData) {
    ENGINE_FIELD(Clip);
    ENGINE_FIELD(Distance);
}
ENGINE_DESCRIBE(App::AudioManager::Audio) {}
ENGINE_DESCRIBE(App::AudioManager) {
    ENGINE_FIELD(maleSoundsAsset);
    ENGINE_FIELD(femaleSoundsAsset);
    ENGINE_FIELD(audioBlueprint);
    ENGINE_FIELD(initialAmount);
    ENGINE_FIELD(increaseAmount);
    ENGINE_FIELD(CheckInterval);
}

namespace App {

using engine::Ref;
using engine::Vector3;

// --- One source

void AudioManager::Audio::Play(const Clip& clip, Vector3 position, float minDistance, float maxDistance, float volume,
                               engine::AudioRolloff rolloffMode, float startTime) {
    if (!clip) return;
    SetActive(true);
    const auto source = AudioSource();
    source->SetRolloff(rolloffMode);
    source->SetMinDistance(minDistance);
    source->SetMaxDistance(maxDistance);
    source->SetVolume(volume);
    // A position within 0.01 mm of the origin counts as no place, and the sound is then not
    // spatial.
    source->SetSpatialBlend(position.LengthSquared() < 1e-10f ? 0 : 1);
    Sceneling()->SetPosition(position);
    source->SetClip(clip);
    // Kept at least 0.01 s before the end, and then at or above 0 for negative times and very
    // short clips. A start at 5 s in a clip of 3 s becomes 2.99.
    const float offset = std::max(std::min(startTime, clip->Length() - 0.01f), 0.0f);
    if (offset > 0) source->SetPlayPosition(offset);
    source->Play();
    // A clip of 3 s begun at 1 s with pitch 2, at scene time 10, ends at 11. The pitch is read
    // here, so it has to be set before Play to count.
    m_FinishTime = (clip->Length() - offset) / source->Pitch() + float(engine::Time::SinceSceneLoaded());
}

void AudioManager::Audio::Stop() {
    AudioSource()->Stop();
    SetActive(false);
}

void AudioManager::Audio::Update(float timeSinceLevelLoad) {
    // 0 means that nothing was timed, so a source activated without Play is left alone.
    if (m_FinishTime > 0 && m_FinishTime < timeSinceLevelLoad) SetActive(false);
}

void AudioManager::Audio::SetActive(bool isActive) {
    m_IsActive = isActive;
    Sceneling()->SetActive(isActive);
    // Only turning it off resets the source, so that the next clip starts without the old finish
    // time and pitch.
    if (isActive) return;
    m_FinishTime = 0;
    AudioSource()->SetPitch(1);
}

// --- The pool

void AudioManager::HumanSounds::Load(const engine::Held<HumanSoundsAsset>& asset) {
    if (!asset) return;
    const auto load = [](Bag& bag, const engine::List<Clip>& clips) {
        if (!clips.IsEmpty()) bag.Load(clips);
    };
    load(PainfulScreams, asset->ScreamSounds.Painful);
    load(ScaredShortScreams, asset->ScreamSounds.ScaredShort);
    load(ScaredLongScreams, asset->ScreamSounds.ScaredLong);
    ReactionSounds.AddRange(asset->ReactionSounds);
}

void AudioManager::OnInitialize() {
    maleSounds.Load(maleSoundsAsset);
    femeleSounds.Load(femaleSoundsAsset);
    audioList.Reserve(12);
    // The blueprint itself is the first source, so an initial amount of 5 makes a pool of six.
    Add(audioBlueprint->Sceneling());
    for (int i = 0; i < initialAmount; ++i) Create();
    timer.Run(CheckInterval);
}

Ref<AudioManager::Audio> AudioManager::Create() { return Add(audioBlueprint->Sceneling()->Clone(Sceneling())); }

Ref<AudioManager::Audio> AudioManager::Add(const Ref<engine::Sceneling>& object) {
    object->SetName(engine::Format("Audio_{0}", audioList.Count()));
    const auto audio = object->FindOrAdd<Audio>();
    // Activating the object must not start a sound; that is left to Audio::Play, once the clip and
    // its settings are in place.
    audio->AudioSource()->SetPlayingByItself(false);
    audio->SetActive(false);
    return audioList.Add(audio);
}

Ref<AudioManager::Audio> AudioManager::FindFree() {
    for (const auto& audio : audioList)
        if (!audio->IsActive()) return audio;
    // One fewer than the amount, as the last one is created below and returned. An amount of 2
    // leaves one spare; 0 or 1 still yields the source that is needed.
    for (int i = 1; i < increaseAmount; ++i) Create();
    return Create();
}

Ref<AudioManager::Audio> AudioManager::Play(const Clip& clip, Vector3 position, float minDistance, float maxDistance) {
    if (!clip) return {};
    const auto audio = FindFree();
    // This marks the source as taken by activating it; FindFree reserves nothing.
    audio->Play(clip, position, minDistance, maxDistance, 1, engine::AudioRolloff::Logarithmic, 0);
    return audio;
}

Ref<AudioManager::Audio> AudioManager::GetAudio() {
    const auto audio = FindFree();
    // Off the list, neither FindFree nor OnFrame touches it while the caller has it.
    audioList.Remove(audio);
    return audio;
}

void AudioManager::OnFrame(float) {
    // A source can stay busy for about one interval after its clip has ended.
    if (!timer.Done()) return;
    for (const auto& audio : audioList) audio->Update(float(engine::Time::SinceSceneLoaded()));
    timer.Run(CheckInterval);
}

// --- Voices

AudioManager::HumanSounds& AudioManager::SoundsOf(const Ref<Agent>& agent) {
    // An agent without settings gets the male voices.
    return agent->Settings() && agent->Settings()->sex == Sex::Female ? femeleSounds : maleSounds;
}

float AudioManager::PlayAgentSound(const Ref<Agent>& agent, const Clip& clip) {
    if (!clip) return 0;
    // On the agent's own source the clip sounds as a one-shot, with that source's settings.
    // Otherwise it stays at the place where the agent is now, heard from 1 to 30 m.
    if (agent->Audio())
        agent->Audio()->PlayOneShot(clip);
    else
        Play(clip, agent->Position(), 1, 30);
    return clip->Length();
}

float AudioManager::PlayPainfulScream(const Ref<Agent>& agent) {
    return PlayRandomAgentSound(agent, SoundsOf(agent).PainfulScreams);
}
float AudioManager::PlayScaredScream(const Ref<Agent>& agent, bool longScream) {
    HumanSounds& sounds = SoundsOf(agent);
    return PlayRandomAgentSound(agent, longScream ? sounds.ScaredLongScreams : sounds.ScaredShortScreams);
}
float AudioManager::PlayReactionSound(const Ref<Agent>& agent, ReactionType reaction) {
    auto& sounds = SoundsOf(agent).ReactionSounds;
    // Find returns the first match, so shuffling before it makes the choice random among the
    // fitting sounds. A reaction of Near and GunFire, 1 + 4 = 5, fits a sound marked GunFire, as 5
    // & 4 is not 0; NotSet fits none.
    Shuffle(sounds);
    const auto* fitting =
        sounds.Find([&](const ReactionSound& sound) { return (int(sound.Reaction) & int(reaction)) != 0; });
    return fitting ? PlayAgentSound(agent, fitting->Clip) : 0;
}

}
