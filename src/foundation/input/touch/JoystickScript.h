#pragma once
#include "engine/ui/RectTransform.h"
#include "foundation/input/touch/TouchInputs.h"

namespace App {

class Axes2Handler;
class TouchZoneScript;

/// A stick on the screen: a base, and a thumb that the finger in the zone around them pushes.
class JoystickScript final : public engine::Component, public IAxes2TouchInput {
    ENGINE_TYPE(JoystickScript)
public:
    void Activate();
    void Deactivate();

    engine::Vector2 GetAxes() const override { return axes; }
    bool Touched() const override { return touched; }

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void Move();

    std::string axesName;
    float maxPadDistance = 1;                        ///< of the thumb from the base, in widths of the thumb
    engine::Ref<engine::RectTransform> padRectFrame; ///< the thumb
    bool hidePad = false;                            ///< the thumb shows only while it is touched
    engine::Ref<TouchZoneScript> touchZone;
    engine::Ref<Axes2Handler> axes2Handler;
    bool touched = false;
    engine::Vector2 axes; ///< up to a length of 1
};

/// On the zone of a stick: brings the stick to the finger.
class JoystickActivityControlScript final : public engine::Component {
    ENGINE_TYPE(JoystickActivityControlScript)
private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnFirstFrame() override { joystick->Deactivate(); }
    void TouchDown();
    void TouchUp();

    bool fixJoystickPosition = false; ///< it stays where it is
    engine::Ref<TouchZoneScript> touchZone;
    engine::Ref<JoystickScript> joystick;
    engine::Vector2 initialJoystickPosition; ///< from its anchor, so that it is right on a screen that turned
};

}
