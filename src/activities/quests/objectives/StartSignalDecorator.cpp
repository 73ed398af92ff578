#include "activities/quests/GameplayObjective.h"
#include "activities/quests/objectives/ObjectiveDecorators.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/math/Rotation.h"
#include "engine/scene/Blueprint.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/PlayerController.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::List, engine::Vector3;

/// Counts the start of a race down before the hero's bonnet, also that of each further try. Nobody drives before the
/// last sign, with which the time begins.
class StartSignalObjectiveDecorator final : public BaseGameplayObjectiveDecorator {
    ENGINE_TYPE(StartSignalObjectiveDecorator)
private:
    void OnActivated() override {
        m_Shown = 0;
        m_UntilNext = m_Interval / 2;
        m_IsWaiting = true;
        _objective->SetTimerRunning(false);
    }
    void OnDeactivated() override { m_IsWaiting = false; }

    void OnFrame(float deltaTime) override {
        if (!m_IsWaiting) return;
        _objective->SetTimerRunning(false);
        const auto hero = _objective->Player();
        const auto vehicle = hero ? hero->GetVehicle() : nullptr;
        if (!vehicle) return;
        HoldVehicle(*vehicle);
        if (!hero->PlayerController()->controlled) return; // the course is being shown
        if ((m_UntilNext -= deltaTime) > 0) return;
        m_UntilNext = m_Interval;
        if (m_Shown < m_Signs.Count()) Show(m_Signs[m_Shown], *vehicle->Sceneling());
        if (++m_Shown < m_Signs.Count()) return;
        m_IsWaiting = false;
        ReleaseVehicle(*vehicle);
        _objective->SetTimerRunning(true);
    }

    void Show(const engine::Held<engine::Blueprint>& sign, const engine::Sceneling& vehicle) const {
        constexpr float Ahead = 10, Up = 4.7f; // metres
        const auto& effects = _objective->EffectManager();
        const auto effect = effects ? effects->GetEffect(sign) : nullptr;
        if (!effect) return;
        const Vector3 forward = vehicle.Forward().Flat().Unit();
        effect->Activate(vehicle.Position() + forward * Ahead + Vector3::Up * Up);
        effect->Sceneling()->SetRotation(engine::Quaternion::Look(-forward)); // they face him
    }

    List<engine::Held<engine::Blueprint>> m_Signs; ///< effects; they look to +z
    float m_Interval = 0.8f;                       ///< seconds from one to the next

    int m_Shown = 0;
    float m_UntilNext = 0; ///< seconds
    bool m_IsWaiting = false;
};

}

ENGINE_DESCRIBE(App::StartSignalObjectiveDecorator) {
    ENGINE_FIELD(m_Signs);
    ENGINE_FIELD(m_Interval);
}
