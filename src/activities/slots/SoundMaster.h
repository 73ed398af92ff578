#pragma once
#include "activities/slots/SlotKit.h"
#include "engine/audio/AudioSource.h"

namespace App::Slots {

/// The slot scene's music and one-shot clips, with switches and a volume of their own.
class SoundMaster : public engine::Component {
    ENGINE_TYPE(SoundMaster)
public:
    /// Dropped, without the completion, while sound is off or too many are playing.
    void PlayClip(float delay, const ClipAsset& clip, Callback completion = {});
    void SoundPlayClick(float delay) { PlayClip(delay, buttonClick); }
    void SoundPlayOpenWindow(float delay) { PlayClip(delay, openWindow); }
    void SoundPlayCloseWindow(float delay) { PlayClip(delay, closeWindow); }

    bool SoundOn() const { return m_SoundOn; }
    bool MusicOn() const { return m_MusicOn; }
    float Volume() const { return m_Volume; }
    void SetSound(bool isOn);
    void ToggleSound() { SetSound(!m_SoundOn); }
    void SetVolume(float volume);
    void PlayCurrentMusic();
    void SetMusicAndPlay(const ClipAsset& clip) {
        if (clip) music = clip;
    } ///< from the next `PlayCurrentMusic` on
    void StopMusic();
    void StopAllClip(bool stopMusic);
    void StopPlayAll();

    Event<float> ChangeVolumeEvent;

protected:
    void OnObjectCreated() override;
    Ref<engine::AudioSource> CreateSource(const char* name, bool loops);

private:
    Runlet PlayOneShot(float delay, ClipAsset clip, Callback completion);
    void FadeMusic(float to, Callback done = {});
    float MusicVolume() const { return m_Volume * engine::Clamp01(musicVolumeMult); }

    ClipAsset music, buttonClick, openWindow, closeWindow;
    int audioSoucesMaxCount = 10;
    bool saveSettings = true;
    std::string saveNameSound = "zr_soundon", saveNameMusic = "zr_musicon", saveNameVolume = "zr_volume";
    float musicVolumeMult = 0.1f; ///< 0..1, of the volume

    Ref<engine::AudioSource> musicSource;
    int m_OneShots = 0;
    engine::Tween musicVolumeTween;
    bool m_SoundOn = true, m_MusicOn = true;
    float m_Volume = 1; ///< 0..1
};

class SlotSoundController final : public SoundMaster, public OnePerScene<SlotSoundController> {
    ENGINE_TYPE(SlotSoundController)
public:
    void SoundPlayWinCoins(float delay) { PlayClip(delay, winCoins); }
    void SoundPlayWinFreeSpin(float delay) { PlayClip(delay, winFreeSpin); }
    void SoundPlaySlotLoose(float delay) { PlayClip(delay, slotLoose); }
    void SoundPlayBonusGame(float delay) { PlayClip(delay, bonusGame); }
    void SoundPlayRotation(float delay) { PlayLoopClip(delay, slotRotation); }
    void SoundPlayReelStop(float delay) { PlayLoopClip(delay, reelStop); }
    void PlayLoopClip(float delay, const ClipAsset& clip);
    void StopLoopClip() { aSloop->Stop(); }

private:
    void OnObjectCreated() override;

    ClipAsset winCoins, slotRotation, slotLoose, reelStop, winFreeSpin, bonusGame;
    Ref<engine::AudioSource> aSloop;
};

class ButtonClickSound final : public engine::Component {
    ENGINE_TYPE(ButtonClickSound)
    void OnFirstFrame() override;

    ClipAsset clickSound; ///< missing: the sound master's
};

class StartSound final : public engine::Component {
    ENGINE_TYPE(StartSound)
    void OnFirstFrame() override {
        if (SlotSoundController::Instance) SlotSoundController::Instance->PlayClip(delay, startClip);
    }

    ClipAsset startClip;
    float delay = 0; ///< seconds
};

}
