/*
 * Moves a cursor over its parent with the joystick and turns its position into pointer events for
 * the user interface. Each frame it moves and clamps the cursor, finds what lies below its center,
 * updates the hovered object and, on the Yes button, presses at that point. m_Hovered remembers
 * who was last told that the pointer entered.
 */
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"

namespace App {

/// A cursor for gamepads on screens that are played by pointing. It is anchored by its lower left corner in its parent.
class GamepadJoystickTarget final : public engine::Component {
    ENGINE_TYPE(GamepadJoystickTarget)

    engine::Vector2 Room() const {
        // The range of the cursor's lower left corner. In a parent 800 wide, a cursor 50 wide can
        // go from 0 to 750 and starts at 375, which centers it.
        return {m_areaRect->Width() - m_rect->Width(), m_areaRect->Height() - m_rect->Height()};
    }
    void OnObjectCreated() override {
        m_input = ServiceLocator::GetInput();
        m_rect = FindComponent<engine::RectTransform>();
        m_areaRect = Sceneling()->Parent()->FindComponent<engine::RectTransform>();
        m_rect->SetAnchoredPosition(Room() / 2);
    }
    void OnFrame(float) override {
        // Real time: the screens that it stands on pause the game.
        const engine::Vector2 to =
            m_rect->AnchoredPosition() + m_input->Joystick.GetAxes() * speed * engine::Time::UnscaledDelta();
        m_rect->SetAnchoredPosition({engine::Clamp(to.x, 0.f, Room().x), engine::Clamp(to.y, 0.f, Room().y)});
        const engine::Vector2 point = m_rect->WorldRect().Center();
        Hover(engine::EventSystem::FindListener<engine::IPointerEnter>(engine::EventSystem::TopHit(point).object));
        if (m_input->Yes.GetButtonDown()) engine::EventSystem::Press(point);
    }
    // Tells the hovered object that the pointer has left, or it would stay hovered after the
    // cursor is gone.
    void OnObjectDisabled() override { Hover({}); }
    void Hover(const engine::Ref<engine::Sceneling>& object) {
        // Enter and exit are sent only on a change, not in every frame that the cursor rests on an
        // object.
        if (object == m_Hovered) return;
        engine::EventSystem::Send(std::exchange(m_Hovered, object), &engine::IPointerExit::OnPointerExit, {});
        engine::EventSystem::Send(object, &engine::IPointerEnter::OnPointerEnter, {});
    }

    float speed = 100; ///< canvas units per second
    engine::Ref<InputActions> m_input;
    engine::Ref<engine::RectTransform> m_rect, m_areaRect;
    engine::Ref<engine::Sceneling> m_Hovered;
};

}

ENGINE_DESCRIBE(App::GamepadJoystickTarget) { ENGINE_FIELD(speed); }
