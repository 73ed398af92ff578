#pragma once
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
};

}
