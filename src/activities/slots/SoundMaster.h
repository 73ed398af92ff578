/*
 * Declares the slot scene's sound player and the small components that feed it. The named
 * SoundPlay methods pick a clip and pass it on, either to PlayClip for a one-shot or to
 * PlayLoopClip for the shared looping source. SoundMaster owns the settings, the music and the
 * one-shots; SlotSoundController adds the loop, the game's clips and the scene-wide Instance that
 * buttons and start sounds use.
 */
#pragma once
#include "activities/slots/SlotKit.h"
#include "engine/audio/AudioSource.h"

namespace App::Slots {

/// The slot scene's music and one-shot clips, with switches and a volume of their own.
class SoundMaster : public engine::Component {
    ENGINE_TYPE(SoundMaster)
public:
    /// Dropped, without the completion, while sound is off or too many are playing.
    void SoundPlayClipAtPos(float delay, const ClipAsset& clip, Vector3 position, float volumeMultiplier,
                            Callback completion);
    // Plays at this object's position and at the full set volume.
    void PlayClip(float delay, const ClipAsset& clip, Callback completion = {}) {
        SoundPlayClipAtPos(delay, clip, Sceneling()->Position(), 1, std::move(completion));
    }
    void SoundPlayClick(float delay, Callback completion = {}) { PlayClip(delay, buttonClick, completion); }
    void SoundPlayOpenWindow(float delay, Callback completion = {}) { PlayClip(delay, openWindow, completion); }
    void SoundPlayCloseWindow(float delay, Callback completion = {}) { PlayClip(delay, closeWindow, completion); }

    bool SoundOn() const { return m_SoundOn; }
    bool MusicOn() const { return m_MusicOn; }
    float Volume() const { return m_Volume; }
    void SetSound(bool isOn);
    void SetMusic(bool isOn);
    void SetVolume(float volume);
    void PlayCurrentMusic();
    /// From the next `PlayCurrentMusic` on.
    void SetMusicAndPlay(const ClipAsset& clip) {
        // A missing clip keeps the music chosen before.
        if (clip) currentMusic = clip;
    }
    void StopMusic();
    void StopAllClip(bool stopMusic);
    /// Destroys every marked sound object of the scene.
    void StopPlayAll();

    Event<float> ChangeVolumeEvent;

protected:
    void OnObjectCreated() override;
    Ref<engine::AudioSource> CreateSource(const char* name, bool loops);

private:
    Runlet PlayOneShot(Ref<engine::AudioSource> source, float delay, Callback completion);
    void ApplyVolume();
    // Needs a music source, since the fade starts from that source's volume.
    void FadeMusic(float to, Callback done = {});
    // With a volume of 0.5 and a multiplier of 0.1 the music plays at 0.05.
    float MusicVolume() const { return m_Volume * engine::Clamp01(musicVolumeMult); }

    ClipAsset music, buttonClick, openWindow, closeWindow;
    // Limits the one-shots; music and loop have their own sources and do not count.
    int audioSoucesMaxCount = 10;
    bool saveSettings = true;
    std::string saveNameSound = "zr_soundon", saveNameMusic = "zr_musicon", saveNameVolume = "zr_volume";
    float musicVolumeMult = 0.1f; ///< 0..1, of the volume

    Ref<engine::AudioSource> musicSource; ///< made when there is music to play
    ClipAsset currentMusic;
    // Entries of destroyed sources stay until the next one-shot is requested.
    List<Ref<engine::AudioSource>> tempAudioSources;
    engine::Tween musicVolumeTween;
    // The sound switch governs one-shots and the loop, the music switch the music alone.
    bool m_SoundOn = true, m_MusicOn = true;
    float m_Volume = 1; ///< 0..1
};

// Rotation and reel stop share one looping source, so starting one replaces the clip of the other.
// The one-shots each have their own source and can overlap.
class SlotSoundController final : public SoundMaster, public OnePerScene<SlotSoundController> {
    ENGINE_TYPE(SlotSoundController)
public:
    void SoundPlayWinCoins(float delay, Callback completion = {}) { PlayClip(delay, winCoins, completion); }
    void SoundPlayWinFreeSpin(float delay, Callback completion = {}) { PlayClip(delay, winFreeSpin, completion); }
    void SoundPlaySlotLoose(float delay, Callback completion = {}) { PlayClip(delay, slotLoose, completion); }
    void SoundPlayBonusGame(float delay, Callback completion = {}) { PlayClip(delay, bonusGame, completion); }
    void SoundPlayRotation(float delay, Callback completion = {}) { PlayLoopClip(delay, slotRotation, completion); }
    void SoundPlayReelStop(float delay, Callback completion = {}) { PlayLoopClip(delay, reelStop, completion); }
    /// The completion follows when the loop is stopped.
    void PlayLoopClip(float delay, const ClipAsset& clip, Callback completion = {});
    // Ends the wait in AwaitLoop, which then runs the completion given to PlayLoopClip.
    void StopLoopClip() { aSloop->Stop(); }

private:
    void OnObjectCreated() override;
    Runlet AwaitLoop(Callback completion);

    ClipAsset winCoins, slotRotation, slotLoose, reelStop, winFreeSpin, bonusGame;
    // Made once and used without a test, so it carries no QvAudioObject mark: StopPlayAll then
    // stops it instead of destroying it.
    Ref<engine::AudioSource> aSloop;
};

class ButtonClickSound final : public engine::Component {
    ENGINE_TYPE(ButtonClickSound)
    void OnFirstFrame() override;

    ClipAsset clickSound; ///< missing: the sound master's
};

// Plays one clip when its object starts. It waits for the first frame because the controller
// claims Instance during object creation. If sound is off at that moment, the clip is dropped and
// not made up for later.
class StartSound final : public engine::Component {
    ENGINE_TYPE(StartSound)
    void OnFirstFrame() override {
        if (SlotSoundController::Instance) SlotSoundController::Instance->PlayClip(delay, startClip);
    }

    ClipAsset startClip;
    float delay = 0; ///< seconds
};

}
