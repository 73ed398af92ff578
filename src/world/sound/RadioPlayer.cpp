/*
 * Plays random clips of the chosen station, one after another, and stops the background music
 * meanwhile. A station is chosen at once by SetStation, or by Update when the timer set in
 * StarRadio is done; both use GetStation, which skips stations without playable clips and fills
 * `stationClips`. Play starts no clip itself: it stops the source and clears the stopped flag, and
 * the next Update finds the source idle and picks a song, as it does whenever one ends.
 */
#include "world/sound/RadioPlayer.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/sound/MusicPlayer.h"
#include "foundation/util/extensions/CollectionExtensions.h"

ENGINE_DESCRIBE(App::RadioPlayer::Station) {
    ENGINE_FIELD(Name);
    ENGINE_FIELD(Clips);
}
ENGINE_DESCRIBE(App::RadioPlayer) { ENGINE_FIELD(stations); }

namespace App {

void RadioPlayer::OnInitialize() {
    musicPlayer = ServiceLocator::Get<MusicPlayer>(false);
    audio = FindComponent<engine::AudioSource>();
    audio->SetLooping(false);
    m_IsStopped = true;
    currentStationIndex = -1;
    SetVolume(m_GameplayDirector->Saves()->settingsSave.musicVolume);
}

float RadioPlayer::Volume() const { return audio->Volume(); }
void RadioPlayer::SetVolume(float volume) { audio->SetVolume(volume); }
std::string RadioPlayer::Name() const {
    return currentStationIndex < 0 || m_IsStopped ? "OFF" : stations[currentStationIndex].Name;
}

void RadioPlayer::StarRadio(float delay, bool randomStation) {
    if (stations.IsEmpty()) return;
    // From station 2 this goes to 1, so that the forward search in Update tries 2 first. A value
    // of -1 makes Update draw a random start.
    currentStationIndex = randomStation ? -1 : std::max(currentStationIndex - 1, -1); // the search begins behind it
    startTimer.Run(delay);
}

void RadioPlayer::Play() {
    startTimer.Stop(); // a station that was chosen before the automatic start is kept
    audio->Stop();
    m_IsStopped = false;
    if (musicPlayer) musicPlayer->Stop();
    changed.Raise();
}

void RadioPlayer::Stop() {
    startTimer.Stop();
    audio->Stop();
    m_IsStopped = true;
    // Lets the background music come back, which Play had stopped.
    if (musicPlayer) musicPlayer->SetIsAutoPlay(true);
    changed.Raise();
}

void RadioPlayer::SetStation(bool isForward) {
    currentStationIndex = GetStation(isForward, stationClips);
    if (currentStationIndex < 0)
        Stop();
    else
        Play();
    changed.Raise();
}

int RadioPlayer::GetStation(bool isForward, Clips& clips) const {
    const int count = stations.Count(), step = isForward ? 1 : -1;
    // With the radio at -1, a forward search begins at station 0 and a backward one, by way of -2,
    // at the last.
    for (int i = 0, candidate = currentStationIndex + step; i < count; ++i, candidate += step) {
        if (isForward && candidate >= count) candidate = 0;
        if (!isForward && candidate < 0) candidate = count - 1;
        if (candidate == currentStationIndex) break;
        if (GetPlayableClips(candidate, clips)) return candidate;
    }
    // The current station is tried last, after a full round: of three stations, from 1 forward,
    // the order is 2, 0, 1. Testing it again also refills `clips`, which the stations tried before
    // it have overwritten.
    return currentStationIndex >= 0 && GetPlayableClips(currentStationIndex, clips) ? currentStationIndex : -1;
}

bool RadioPlayer::GetPlayableClips(int station, Clips& clips) const {
    // Begins with the station's full list each time, so a clip that is no longer ignored is back
    // at the next choice.
    clips = stations[station].Clips;
    clips.RemoveAll(
        [&](const engine::Held<engine::AudioClip>& clip) { return musicPlayer && musicPlayer->IsIgnoredClip(clip); });
    return !clips.IsEmpty();
}

// While a song plays or the radio is off there is nothing to do, unless a delayed start is
// pending.
bool RadioPlayer::CanUpdate() const { return audio && (startTimer.Running() || (!m_IsStopped && !audio->IsPlaying())); }

void RadioPlayer::Update(float) {
    if (startTimer.Done()) {
        startTimer.Stop();
        // The search begins behind the drawn station: with four of them, a draw of 3 tries 0
        // first.
        if (currentStationIndex < 0) currentStationIndex = engine::Random::Range(0, stations.Count());
        currentStationIndex = GetStation(true, stationClips);
        if (currentStationIndex >= 0) Play();
    }
    if (m_IsStopped || audio->IsPlaying() || stationClips.IsEmpty()) return;
    audio->SetClip(GetRandomElement(stationClips, false));
    audio->Play();
}

}
