#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"

namespace App {

using engine::EventSystem, engine::Ref, engine::Vector2;

/// A cursor for gamepads on screens that are played by pointing. The left stick moves it freely, and the d-pad from
/// each thing that can be pressed to the next one in that direction. It is anchored by its lower left corner in its
/// parent.
class GamepadJoystickTarget final : public engine::Component {
    ENGINE_TYPE(GamepadJoystickTarget)
    using Object = Ref<engine::Sceneling>;
    static constexpr float Near = 0.15f;                                    ///< share of the screen's height
    static constexpr double FirstRepeatSeconds = 0.35, RepeatSeconds = 0.1; ///< while a direction is held

    void OnObjectCreated() override {
        m_input = ServiceLocator::GetInput();
        m_rect = FindComponent<engine::RectTransform>();
        m_areaRect = Sceneling()->Parent()->FindComponent<engine::RectTransform>();
        m_rect->SetAnchoredPosition({Room().x * m_Start.x, Room().y * m_Start.y});
    }
    void OnFrame(float) override {
        const Vector2 stick = m_input->Joystick.GetAxes();
        if (stick != Vector2())
            Steer(stick);
        else
            Step();
        const Vector2 point = m_rect->WorldRect().Center();
        Hover(EventSystem::FindListener<engine::IPointerEnter>(EventSystem::TopHit(point).object));
        if (!m_input->Yes.GetButtonDown()) return;
        m_IsMoved = true;
        EventSystem::Press(point);
    }
    void OnObjectDisabled() override { Hover({}); }

    Vector2 Room() const { return {m_areaRect->Width() - m_rect->Width(), m_areaRect->Height() - m_rect->Height()}; }
    void Place(Vector2 to) {
        m_rect->SetAnchoredPosition({engine::Clamp(to.x, 0.f, Room().x), engine::Clamp(to.y, 0.f, Room().y)});
    }
    void MoveTo(Vector2 pixel) {
        const engine::Rect now = m_rect->WorldRect();
        Place(m_rect->AnchoredPosition() + (pixel - now.Center()) * (m_rect->Width() / now.width));
    }

    void Steer(Vector2 stick) {
        m_IsMoved = true;
        m_Target = {};
        // Real time: the screens that it stands on pause the game.
        Place(m_rect->AnchoredPosition() + stick * speed * engine::Time::UnscaledDelta());
    }

    void Step() {
        const double now = engine::Time::UnscaledNow();
        const Vector2 pushed = Pushed();
        if (!m_IsMoved && pushed == Vector2()) {
            if (now < m_NextStep) return;
            Place({Room().x * m_Start.x, Room().y * m_Start.y}); // the table may still be on its way in
            Jump({}, engine::Canvas::ScreenSize().x);
            m_NextStep = now + 0.2;
        } else if (m_Target && PressableAt(m_rect->WorldRect().Center()) != m_Target) {
            m_Target = {}; // it is gone, or a list has opened over it
            Jump({}, Near * engine::Canvas::ScreenSize().y);
        } else if (pushed != m_Pushed || (pushed != Vector2() && now >= m_NextStep)) {
            m_NextStep = now + (pushed == m_Pushed ? RepeatSeconds : FirstRepeatSeconds);
            m_Pushed = pushed;
            m_IsMoved = true;
            if (pushed != Vector2()) Jump(pushed, engine::Canvas::ScreenSize().x);
        }
        if (m_Target && m_Target->IsActive()) MoveTo(PlaceOf(m_Target)); // some of them move
    }

    /// The d-pad's: one of the four directions, or none.
    Vector2 Pushed() const {
        const Vector2 axes = m_input->DPadJoystick.GetAxes();
        if (axes == Vector2()) return {};
        return std::abs(axes.x) > std::abs(axes.y) ? Vector2{axes.x > 0 ? 1.f : -1.f, 0}
                                                   : Vector2{0, axes.y > 0 ? 1.f : -1.f};
    }

    /// In pixels.
    static Vector2 PlaceOf(const Object& object) {
        if (const auto rect = engine::RectTransform::Of(object)) return rect->WorldRect().Center();
        const engine::Vector3 seen = engine::Camera::Main()->WorldToScreen(object->Position());
        return {seen.x, seen.y};
    }

    /// Whatever lies open there. The fields of a table may all report to one object above them.
    static Object PressableAt(Vector2 point) {
        const engine::PointerHit hit = EventSystem::TopHit(point);
        Object pressed = EventSystem::FindListener<engine::IPointerDown>(hit.object);
        if (!pressed) pressed = EventSystem::FindListener<engine::IPointerClick>(hit.object);
        return pressed && !hit.isOnCanvas ? hit.object : pressed;
    }
    template <class Listener>
    static void FindAll(engine::List<Object>& into) {
        engine::List<Ref<Listener>> found;
        engine::Scenes::FindAll(found);
        for (const auto& each : found) {
            const auto component = each.template As<engine::Component>();
            if (!component || !component->IsActiveAndEnabled()) continue;
            engine::List<Ref<engine::Collider>> fields;
            if (!engine::RectTransform::Of(component->Sceneling())) component->Sceneling()->FindAllInChildren(fields);
            if (fields.IsEmpty()) into.AddUnique(component->Sceneling());
            for (const auto& field : fields) into.AddUnique(field->Sceneling());
        }
    }

    /// To the nearest thing in this direction, without one to the nearest of all; none farther than so many pixels.
    void Jump(Vector2 direction, float farthest) {
        const Vector2 from = m_rect->WorldRect().Center();
        const float unit = engine::Canvas::ScreenSize().y / 720;
        std::vector<std::pair<float, Object>> candidates;
        engine::List<Object> things;
        FindAll<engine::IPointerDown>(things);
        FindAll<engine::IPointerClick>(things);
        for (const Object& thing : things) {
            const auto button = thing->FindComponent<engine::Selectable>();
            if (thing == m_Target && direction != Vector2()) continue;
            if (button && !button->IsInteractable()) continue;
            const Vector2 way = PlaceOf(thing) - from;
            const float along = Dot(way, direction), aside = std::abs(direction.x * way.y - direction.y * way.x);
            if (way.Length() > farthest) continue;
            if (direction == Vector2())
                candidates.emplace_back(way.Length(), thing);
            else if (along > 4 * unit && aside < 2.5f * along)
                candidates.emplace_back(along + 2 * aside, thing);
        }
        std::ranges::sort(candidates, {}, [](const auto& each) { return each.first; });
        for (const auto& [distance, thing] : candidates) {
            if (PressableAt(PlaceOf(thing)) != thing) continue; // something covers it
            m_Target = thing;
            return;
        }
    }

    void Hover(const Object& object) {
        if (object == m_Hovered) return;
        EventSystem::Send(std::exchange(m_Hovered, object), &engine::IPointerExit::OnPointerExit, {});
        EventSystem::Send(object, &engine::IPointerEnter::OnPointerEnter, {});
    }

    float speed = 100;           ///< canvas units per second
    Vector2 m_Start{0.5f, 0.5f}; ///< it begins at the thing nearest to this part of its area
    Ref<InputActions> m_input;
    Ref<engine::RectTransform> m_rect, m_areaRect;
    Object m_Hovered, m_Target;
    Vector2 m_Pushed;
    double m_NextStep = 0;  ///< unscaled time
    bool m_IsMoved = false; ///< the player uses it
};

}

ENGINE_DESCRIBE(App::GamepadJoystickTarget) {
    ENGINE_FIELD(speed);
    ENGINE_FIELD(m_Start);
}
