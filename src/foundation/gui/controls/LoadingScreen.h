#pragma once
#include "engine/audio/AudioSource.h"
#include "foundation/settings/GameTitle.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class Image;
class Scene;
class Text;
}

namespace App {

class PlayersGuideControl;

/// The one screen that covers every change of scene, with tips to read. Game time stands still while it shows.
class LoadingScreen final : public engine::Component {
    ENGINE_TYPE(LoadingScreen)
public:
    static engine::Ref<LoadingScreen> Instance() { return s_Instance; }

    /// Once, by its creator.
    void Initialize(GameTitle gameTitle);
    void Show(bool showGuide);
    float Progress() const { return progress; }
    void SetProgress(float value); ///< 0..1
    void Hide();
    /// As soon as no scene of that name is loaded.
    void HideWhenUnloaded(const std::string& sceneName);
    static bool IsSceneUnloaded(std::string_view sceneName);

    void PlaySound(const engine::Held<engine::AudioClip>& clip);
    bool IsAudioPlaying() const { return audioSource && audioSource->IsPlaying(); }

private:
    void OnObjectCreated() override;
    void OnObjectDisabled() override;
    void OnFrame(float) override;
    engine::Runlet Hide_Runlet();
    void ResumeTime() const;
    static void SetListening(bool isOn);

    engine::Ref<engine::Image> imageProgress;
    engine::Ref<engine::Text> textProgress;
    engine::Ref<PlayersGuideControl> guideControl;                ///< may be missing, like all above
    engine::Held<engine::AudioClip> progressSound, finishedSound; ///< may be empty
    float progress = 0;                                           ///< 0..1
    engine::Ref<engine::AudioSource> audioSource;                 ///< may be missing
    engine::Ref<engine::Scene> coveredScene;                      ///< active when it was shown
    std::string unloadingScene;                                   ///< whose end it waits for
    DurationTimer waitTimer{TimeType::Unscaled};                  ///< until it looks again
    engine::RunletHandle hideRunlet;
    bool isSettled = false; ///< what lies behind it is about to be seen

    static engine::Ref<LoadingScreen> s_Instance;
};

}
