#pragma once
#include "activities/quests/ObjectiveSettings.h"
#include "engine/scene/Runlet.h"

namespace App {

class AudioVolumeManager;
class CameraSounds;
class GameplayDirector;

struct AudioLoadedData {
    int ID = 0; ///< the page
    App::AudioData AudioData;
    engine::Held<engine::AudioClip> AudioClip; ///< nothing for a silent page
};

/// Plays the spoken line of each page of a dialogue, with the music lowered meanwhile.
class AudioDialogManager {
public:
    explicit AudioDialogManager(const engine::Ref<GameplayDirector>& director);
    ~AudioDialogManager();

    /// Blocks until all clips are loaded.
    void LoadAudio(const engine::List<AudioData>& items);
    /// A page beyond the last stops the line; a silent one changes nothing.
    void PlayAudioByPage(int page);
    void StopAudio();
    void ReleaseAllAudio();
    void Reset();
    bool IsLoadedAudio() const { return !m_AudioLoadedDataItems.IsEmpty(); }

private:
    void RestoreMusicVolume();

    engine::List<AudioLoadedData> m_AudioLoadedDataItems;
    engine::Ref<GameplayDirector> m_gameplayDirector;
    engine::Ref<CameraSounds> m_CameraSounds;
    engine::Ref<AudioVolumeManager> m_AudioVolumeManager; ///< may be missing
    engine::RunletHandle m_Fade;
};

}
