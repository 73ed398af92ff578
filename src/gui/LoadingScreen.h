#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/scene/Scene.h"
#include "settings/GameTitle.h"

namespace engine { class Image; class Text; }

namespace App {

/// The one screen that covers every change of scene. Game time stands still while it shows.
class LoadingScreen final : public engine::Component {
    ENGINE_TYPE(LoadingScreen)
public:
    static engine::Ref<LoadingScreen> Instance() { return s_Instance; }

    void Initialize(GameTitle gameTitle);
    void Show(bool showGuide);
    float Progress() const { return progress; }
    void SetProgress(float value);
    void Hide();
    /// As soon as that scene is gone.
    void HideWhenUnloaded(const engine::Ref<engine::Scene>& scene);

private:
    void OnObjectCreated() override;
    engine::Runlet Hide_Runlet();
    engine::Runlet HideWhenUnloaded_Runlet(engine::Ref<engine::Scene> scene);
    void PlaySound(const engine::Held<engine::AudioClip>& clip);
    static void SetListening(bool isOn);

    engine::Ref<engine::Image> imageProgress;
    engine::Ref<engine::Text> textProgress;
    engine::Held<engine::AudioClip> progressSound, finishedSound;    ///< may be empty
    float progress = 0;                                              ///< 0..1
    engine::Ref<engine::AudioSource> audioSource;                    ///< may be missing
    engine::RunletHandle waiting, hideRunlet;

    static engine::Ref<LoadingScreen> s_Instance;
};

}
