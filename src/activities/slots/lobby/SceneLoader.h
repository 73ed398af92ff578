#pragma once
#include "activities/slots/SlotKit.h"

namespace App::Slots {

/// Loads a scene directly, behind an overlay with a progress bar. For slot games that are scenes of their own.
class SceneLoader final : public engine::Component, public OnePerScene<SceneLoader> {
    ENGINE_TYPE(SceneLoader)
public:
    /// By name, or by number in the list of scenes.
    void LoadScene(std::string scene, std::function<void(float)> progress = {}, Callback completion = {});
    void ReLoadCurrentScene() { LoadScene(GetCurrentSceneName()); }
    static std::string GetCurrentSceneName();

private:
    void OnObjectCreated() override { Claim(this); }
    Runlet Load(std::string scene, std::function<void(float)> progress, Callback completion);

    Held<Blueprint> LoadGroupBlueprint; ///< a popup with a `SimpleSlider`; may be missing
};

class SimpleSlider final : public engine::Component {
    ENGINE_TYPE(SimpleSlider)
public:
    float Value() const { return fillImage ? fillImage->FillAmount() : 0; }
    void SetValue(float value) {
        if (fillImage) fillImage->SetFillAmount(value);
    }

private:
    Picture fillImage;
};

}
