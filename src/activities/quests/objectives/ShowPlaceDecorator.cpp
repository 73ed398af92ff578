#include "activities/quests/GameplayObjective.h"
#include "activities/quests/ObjectiveData.h"
#include "activities/quests/objectives/ObjectiveDecorators.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/IView.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/interaction/RestPlaceInteractiveObject.h"
#include "world/player/PlayerController.h"
#include "world/player/camera/CameraAnimations.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Ref;

/// Shows the place of the objective once, in a short shot that any key or tap ends. The HUD is hidden and the hero
/// stands still meanwhile, and so do his vehicle, the one that he is to follow, and the clock.
class ShowPlaceObjectiveDecorator final : public BaseGameplayObjectiveDecorator {
    ENGINE_TYPE(ShowPlaceObjectiveDecorator)
private:
    void OnActivated() override { m_IsWaiting = !m_HasShown; }
    void OnDeactivated() override {
        m_IsWaiting = false;
        End();
    }
    void OnObjectDisabled() override { End(); }

    void OnFrame(float) override {
        if (m_IsWaiting && IsInGame()) Begin();
        if (!m_IsPlaying) return;
        if (m_Shot->IsPlaying() && IsInGame() && !(m_Skippable.Done() && HasPressedAnything())) return HoldVehicles();
        End();
        LookThere();
    }

    /// Not below a dialogue, which stops the game.
    static bool IsInGame() {
        const auto app = ServiceLocator::Get<MvcApp>(false);
        const auto view = app ? app->ViewsManager()->ActiveView() : nullptr;
        return view && engine::Time::Scale() > 0 && view->IsGameplayView();
    }
    static bool HasPressedAnything() {
        return engine::Input::AnyWentDown() || engine::Input::Touches().Find([](const engine::Touch& touch) {
            return touch.phase == engine::TouchPhase::Began;
        });
    }

    void Begin() {
        constexpr float Standing = 1; // metres a second: nobody drives blindly
        m_IsWaiting = false;
        RestPlaceInteractiveObject::GetHeroUp();
        const auto hero = _objective->Player();
        if (!m_Shot || !hero || !hero->PlayerController()->controlled) return;
        const auto vehicle = hero->GetVehicle();
        if (vehicle && (!vehicle->Rigidbody() || vehicle->Rigidbody()->Velocity().Length() > Standing)) return;
        m_IsPlaying = m_HasShown = true;
        m_Skippable.Run(m_FirstMoment);
        Hold(true);
        HoldVehicles();
        m_Shot->Play();
    }

    void ForVehicles(void (*act)(const VehicleComponents&)) const {
        const auto hero = _objective->Player();
        if (const auto own = hero ? hero->GetVehicle() : nullptr) act(*own);
        if (const auto& followed = _data->FollowedVehicle().VehicleComponents()) act(*followed);
    }
    void HoldVehicles() const {
        _objective->SetTimerRunning(false);
        ForVehicles(HoldVehicle);
    }

    void End() {
        if (!std::exchange(m_IsPlaying, false)) return;
        m_Shot->Stop();
        Hold(false);
        ForVehicles(ReleaseVehicle);
        if (_objective->IsActive()) _objective->SetTimerRunning(true); // his time begins now
    }

    /// Whoever has just seen the place does not have to search for it behind his back.
    void LookThere() const {
        constexpr float InView = 40, Near = 2; // degrees, metres
        const auto hero = _objective->Player();
        const auto camera = ServiceLocator::Get<ThirdPersonCamera>(false);
        if (!camera || !hero || hero->GetVehicle()) return;
        const engine::Vector3 way = (_objective->GetNavigationPosition() - hero->Position()).Flat();
        const engine::Vector3 view = camera->Rotation().EulerAngles();
        const float yaw = std::atan2(way.x, way.z) * engine::ToDegrees;
        if (way.Length() > Near && std::abs(engine::DeltaAngle(view.y, yaw)) > InView)
            camera->SetRotation(engine::Quaternion::Euler(view.x, yaw, 0));
    }

    void Hold(bool isHeld) {
        if (const auto hero = _objective->Player()) hero->PlayerController()->controlled = !isHeld;
        if (const auto app = ServiceLocator::Get<MvcApp>(false); app && app->MainCanvas())
            app->MainCanvas()->SetEnabled(!isHeld);
    }

    Ref<CameraAnimationBase> m_Shot;
    float m_FirstMoment = 0.4f; ///< seconds in which a press still counts for what led here
    bool m_IsWaiting = false, m_IsPlaying = false;
    bool m_HasShown = false; ///< a second try begins at once
    DurationTimer m_Skippable;
};

}

ENGINE_DESCRIBE(App::ShowPlaceObjectiveDecorator) {
    ENGINE_FIELD(m_Shot);
    ENGINE_FIELD(m_FirstMoment);
}
