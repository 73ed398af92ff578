#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Component.h"

namespace App {

class SettingsSaveEntity;

/// The music that goes on through all scenes.
class MusicPlayer final : public engine::Component {
    ENGINE_TYPE(MusicPlayer)
public:
    void OnCitySceneInitialized(const SettingsSaveEntity& settings);
    void Play(bool isAutomatic);
    void Stop();
    void SetIsAutoPlay(bool isAutoPlay);
    /// The player has switched that song off.
    bool IsIgnoredClip(const engine::Held<engine::AudioClip>& clip) const;
};

}
