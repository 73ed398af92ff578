#pragma once
#include "app/scene/SceneObject.h"
#include "util/extensions/OfType.h"

namespace App {

class GUIBehaviour : public engine::Component { ENGINE_TYPE(GUIBehaviour) };

/// The scene's user interface.
class MvcApp final : public SceneObject {
    ENGINE_TYPE(MvcApp)
public:
    /// Adds to the list.
    template <class T>
    void GetGUIBehaviours(engine::List<engine::Ref<T>>& into) const { AllOfType(guiBehaviours, into); }
    /// Metres that cameras see at the player's longest view.
    float CameraFarMultiplier() const { return cameraFarMultiplier; }

protected:
    int GetOrder() const override { return InitOrder::GUI; }
    void OnInitilize() override;

private:
    engine::List<engine::Ref<GUIBehaviour>> guiBehaviours;
    float cameraFarMultiplier = 600;
};

}
