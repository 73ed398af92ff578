#pragma once
#include "engine/scene/Component.h"

namespace App {

class InputActions;
class SaveEntities;

/// The player's look input, scaled by his own settings. It handles nothing but the view.
class VistorInputSource final : public engine::Component {
    ENGINE_TYPE(VistorInputSource)
public:
    void Initialize(const engine::Ref<SaveEntities>& saves);

    // Degrees in this frame, right and up; nothing while the game is paused.
    float ViewX() const;
    float ViewY() const;
    bool IsViewingActivated() const { return true; }
    float MovementX() const { return 0; }
    float MovementY() const { return 0; }
    float MovementSqr() const { return 0; }

    bool IsEnabled = false;
    float DynamicSensitivityMultiplier = 1; ///< below 1 while aiming
    float InputFromCameraAngle = 0, InputFromAvatarAngle = 0;

private:
    float Sensitivity() const;

    engine::Ref<SaveEntities> saves; ///< may be missing
    engine::Ref<InputActions> input;
};

}
