/*
 * Moves one health bar over the screen and decides in each late frame whose health it shows. A
 * damaged vehicle of the hero goes first; otherwise it is the victim of the last blow, which
 * OnBlow stores while it sets the timer back. World positions are projected to the screen, and a
 * depth of zero or less tells Show to hide the bar. Hiding is done through the group's alpha
 * throughout.
 */
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/GUIBehaviour.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/controls/ProgressBar.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

/// The health of whom the hero fights with his fists, above the man's head; at the wheel that of his damaged vehicle.
class OpponentHealth final : public GUIBehaviour {
    ENGINE_TYPE(OpponentHealth)
private:
    void OnObjectCreated() override { m_Group->SetAlpha(0); }
    void OnObjectEnabled() override {
        ServiceLocator::SubscribeMessage(MessageID::Player::MeeleAttackDone, this, &OpponentHealth::OnBlow);
    }
    void OnObjectDisabled() override {
        ServiceLocator::UnsubscribeMessage(MessageID::Player::MeeleAttackDone, this, &OpponentHealth::OnBlow);
    }
    // Every blow replaces the opponent and restarts the time, also when no opponent results from
    // it; the bar of the one before then goes.
    void OnBlow(const engine::Payload&, const engine::Payload& victim) {
        m_Opponent = victim.As<Health>();
        if (m_Opponent && m_Opponent->Sceneling()->Tag() == Tags::Boss) m_Opponent = {}; // it has a bar of its own
        m_SinceBlow = 0;
    }

    void OnLateFrame(float deltaTime) override {
        constexpr float Lasts = 4, AfterDeath = 0.6f; // seconds
        constexpr float Height = 0.95f;               // metres above his chest
        // Counts before any return, so a blow also grows old while the vehicle's bar is shown
        // instead.
        m_SinceBlow += deltaTime;
        if (engine::Time::Scale() <= 0.5f) return m_Group->SetAlpha(0);
        if (const auto vehicle = DamagedVehicle()) return Show(*vehicle->health, InView(OnScreen(Above(*vehicle))));
        // The time runs from the last blow, not from the death. One killed by the blow is shown
        // for 0.6 seconds more; one who dies of something else a second after it vanishes at once.
        const bool isShown = m_Opponent && m_Opponent->Sceneling()->IsActive() &&
                             m_SinceBlow < (m_Opponent->Dead() ? AfterDeath : Lasts);
        if (!isShown) return m_Group->SetAlpha(0);
        const auto chest = m_Opponent->GetTargetBone();
        Show(*m_Opponent,
             OnScreen((chest ? chest : m_Opponent->Sceneling())->Position() + engine::Vector3::Up * Height));
    }

    // Without a camera the depth is 0, which Show takes as out of sight.
    static engine::Vector3 OnScreen(engine::Vector3 place) {
        const auto camera = ServiceLocator::GetCamera();
        return camera ? camera->WorldToScreen(place) : engine::Vector3();
    }

    /// Below the aim, also when the camera is inside the vehicle.
    static engine::Vector3 InView(engine::Vector3 point) {
        const auto screen = engine::Canvas::ScreenSize();
        // What lies behind the camera has no usable screen position, so the lower middle stands in
        // for it, with a depth that keeps the bar visible. On 1920 by 1080 the clamp then lifts
        // (960, 0) to (960, 216).
        if (point.z <= 0) point = {screen.x / 2, 0, 1};
        return {engine::Clamp(point.x, screen.x * 0.35f, screen.x * 0.65f),
                engine::Clamp(point.y, screen.y * 0.2f, screen.y * 0.52f), point.z};
    }

    void Show(Health& health, engine::Vector3 point) {
        m_Group->SetAlpha(point.z > 0 ? 1 : 0);
        Sceneling()->SetPosition({point.x, point.y, 0});
        m_Bar->SetProgress(health.GetCurrentHealth());
    }

    /// A scratch is soon forgotten; half a wreck is not.
    engine::Ref<VehicleComponents> DamagedVehicle() const {
        constexpr float Scratched = 0.95f, Worn = 0.5f, Lasts = 4; // shares, seconds
        const auto director = frontend ? frontend->GameplayDirector() : nullptr;
        const auto hero = director ? director->Player() : nullptr;
        const auto vehicle = hero ? hero->GetVehicle() : nullptr;
        // A wreck gives no vehicle, and OnLateFrame goes on to the opponent.
        if (!vehicle || !vehicle->health || vehicle->health->Dead()) return {};
        const float left = vehicle->health->GetCurrentHealth();
        // At 0.4 the bar stays on; at 0.7 it needs an attack within the last 4 seconds; at 0.97 it
        // is not shown even then.
        const bool isShown = left < Worn || (left < Scratched && vehicle->health->AttackedRecently(Lasts));
        return isShown ? vehicle : nullptr;
    }

    static engine::Vector3 Above(const VehicleComponents& vehicle) {
        constexpr float Gap = 0.3f; // metres
        engine::Vector3 place = vehicle.Position();
        // Finds the highest top of the solid parts; triggers are no part of the visible body. With
        // the origin at height 10 and a roof at 11.4 the bar hangs at 11.7. Without colliders it
        // hangs above the origin.
        for (const auto& part : vehicle.AllColliders)
            if (part && !part->IsTrigger()) place.y = std::max(place.y, part->WorldBounds().max.y);
        return place + engine::Vector3::Up * Gap;
    }

    engine::Ref<engine::CanvasGroup> m_Group;
    engine::Ref<ProgressBar> m_Bar;
    engine::Ref<Health> m_Opponent;
    float m_SinceBlow = 0; ///< seconds
};

}

ENGINE_DESCRIBE(App::OpponentHealth) {
    ENGINE_FIELD(m_Group);
    ENGINE_FIELD(m_Bar);
}
