#pragma once
#include "activities/slots/SlotKit.h"

namespace App::Slots {

/// Loads a scene directly, behind an overlay with a progress bar. Only for scenes that start by
/// themselves: the city and the casino scenes are started by the `SceneLoadManager`.
class SceneLoader final : public engine::Component, public OnePerScene<SceneLoader> {
    ENGINE_TYPE(SceneLoader)
public:
    /// By number in the list of scenes.
    void LoadScene(int scene, std::function<void(float)> progress = {}, Callback completion = {}) {
        LoadScene(std::to_string(scene), std::move(progress), std::move(completion));
    }
    /// By name or address.
    void LoadScene(std::string scene, std::function<void(float)> progress = {}, Callback completion = {});
    void ReLoadCurrentScene();
    static std::string GetCurrentSceneName();

private:
    void OnObjectCreated() override { Claim(this); }
    Runlet Load(std::string scene, std::function<void(float)> progress, Callback completion);

    Held<Blueprint> LoadGroupBlueprint; ///< a popup with a `SimpleSlider`; may be missing
    RunletHandle m_Loading;
};

}
