/*
 * Turns a flickering pointer around the hero toward the latest reported danger and sounds an
 * alarm. A message stores the danger with its position and restarts the mark's age; the late frame
 * then follows the danger, turns the pointer and fades it out. Messages arrive only while the
 * object is enabled.
 */
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/GUIBehaviour.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/sound/CameraSounds.h"
#include "frontend/hud/HUDHitIndicator.h"
#include "world/characters/PlayerAgent.h"
#include "world/projectiles/DangerWarning.h"

namespace App {

/// Points at what is about to hurt the hero, wherever he looks, and sounds an alarm.
class DangerMark final : public GUIBehaviour {
    ENGINE_TYPE(DangerMark)
private:
    void OnObjectCreated() override { m_Group->SetAlpha(0); }
    void OnObjectEnabled() override { ServiceLocator::SubscribeMessage(DangerNear, this, &DangerMark::OnDangerNear); }
    void OnObjectDisabled() override {
        ServiceLocator::UnsubscribeMessage(DangerNear, this, &DangerMark::OnDangerNear);
    }
    void OnDangerNear(const engine::Payload& danger, const engine::Payload&) {
        constexpr double Pause = 0.5; // seconds between two alarms
        m_Danger = danger.As<engine::Sceneling>();
        // The mark restarts before the pause is checked, so a warning that comes too soon for a
        // second alarm still redirects the pointer.
        m_Age = 0;
        if (m_Danger) m_Place = m_Danger->Position();
        // The second test lets the alarm sound when the clock has jumped back: with m_NextAlarm at
        // 100.5 and the time at 3, waiting would take 97 seconds.
        if (engine::Time::Now() < m_NextAlarm && engine::Time::Now() > m_NextAlarm - Pause) return;
        m_NextAlarm = engine::Time::Now() + Pause;
        CameraSounds::Play(m_Alarm);
    }

    void OnLateFrame(float deltaTime) override {
        constexpr float Lasts = 1.4f, Fade = 0.3f, Beat = 0.22f; // seconds
        m_Age += deltaTime;
        const auto director = frontend ? frontend->GameplayDirector() : nullptr;
        const auto hero = director ? director->Player() : nullptr;
        const auto camera = ServiceLocator::GetCamera();
        // The age starts at 100, so nothing shows before the first warning.
        if (m_Age > Lasts + Fade || !hero || !camera) return m_Group->SetAlpha(0);
        // Once the danger is inactive, the mark keeps pointing at its last place.
        if (m_Danger && m_Danger->IsActive()) m_Place = m_Danger->Position(); // a rocket goes back to its pool
        const float angle = engine::SignedAngle(camera->Sceneling()->Forward().Flat(),
                                                (m_Place - hero->Position()).Flat(), engine::Vector3::Up);
        const float height = LayAroundHero(*Sceneling(), *camera, *hero);
        m_Pointer->SetLocalRotation(engine::Quaternion::Euler(0, 0, -angle));
        m_Sign->SetLocalRotation(engine::Quaternion::Euler(0, 0, angle)); // it stays upright, and as it is
        m_Sign->SetLocalScale({1, 1 / height, 1});
        // Opacity is full until 1.4 s and then falls for 0.3 s: at 1.55 s it is 0.15 / 0.3 = 0.5.
        // The flicker dims it to 0.45 of that in the second half of each 0.22 s beat.
        m_Group->SetAlpha(engine::Clamp01((Lasts + Fade - m_Age) / Fade) *
                          (engine::Repeat(m_Age, Beat) < Beat / 2 ? 1 : 0.45f));
    }

    engine::Ref<engine::CanvasGroup> m_Group;
    engine::Ref<engine::Sceneling> m_Pointer, m_Sign;
    engine::Held<engine::AudioClip> m_Alarm;
    engine::Ref<engine::Sceneling> m_Danger;
    engine::Vector3 m_Place;
    float m_Age = 100;      ///< seconds since the last warning
    double m_NextAlarm = 0; ///< game time
};

}

// The danger, its place and the two times are left out because they are running state, set by the
// code above.
ENGINE_DESCRIBE(App::DangerMark) {
    ENGINE_FIELD(m_Group);
    ENGINE_FIELD(m_Pointer);
    ENGINE_FIELD(m_Sign);
    ENGINE_FIELD(m_Alarm);
}
