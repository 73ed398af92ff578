// The screens of the hero in an airplane, in a helicopter and on a glider.
#include "engine/core/Describe.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "frontend/hud/vehicle/IVehicleViewController.h"
#include "frontend/hud/vehicle/SwitchTransformableObjectsControl.h"
#include "frontend/hud/vehicle/combat/CombatScreen.h"
#include "world/characters/PlayerAgent.h"
#include "world/gui/BaseController.h"
#include "world/player/camera/CameraManager.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/aircraft/AirplaneController.h"
#include "world/vehicles/drivers/AircraftDrivers.h"
#include "world/weapons/mounted/PlayerGunHandle.h"

namespace App {

using engine::Payload, engine::Ref;

/// Nothing when he lost it while another screen was on top.
static Ref<VehicleComponents> AircraftOfHero(const Ref<GameplayDirector>& director) {
    // Also empty when there is no director or no player, so callers need a single check.
    const auto player = director ? director->Player() : nullptr;
    return player ? player->GetVehicle() : nullptr;
}

// --- Airplane

class AirplaneView final : public BaseView {
    // Draws what its controller writes into the public variables below and takes no decisions
    // about the airplane itself.
    ENGINE_TYPE(AirplaneView)
public:
    PanelType GetViewType() const override { return PanelType::Airplane; }
    bool IsGameplayView() const override { return true; }
    bool LockingCursor() const override { return true; }

    BoolVar isRespawnActive{false}, isWarningActive{false}, isAvailablePrimaryAttack{false};
    StringVar countdown{""};

private:
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        buttonPrimaryAttack->SetActive(isAvailablePrimaryAttack.Value());
        // The hint list outlives a single show. Removing the hint first keeps repeated shows from
        // stacking copies, and clears it when an unarmed airplane follows an armed one.
        HintBarDefinitions.RemoveAll([&](const HintDefinition& hint) { return hint.IsEqual(attackHint); });
        if (isAvailablePrimaryAttack.Value()) HintBarDefinitions.Add(attackHint);
    }

    void OnRefresh(bool) override {
        if (VarIsDirty(isRespawnActive)) buttonReset->SetActive(isRespawnActive.Value());
        // The warning and its number appear and vanish together.
        if (VarIsDirty(isWarningActive))
            for (const auto& text : {textWarning, textCountdown}) text->Sceneling()->SetActive(isWarningActive.Value());
        if (VarIsDirty(countdown)) textCountdown->SetText(countdown.Value());
    }

    HintDefinition attackHint; ///< only armed airplanes show it
    Ref<engine::Sceneling> buttonReset, buttonPrimaryAttack;
    Ref<engine::Text> textWarning, textCountdown;
};

// Feeds the airplane screen. Showing it finds the aircraft, sets the camera and listens for border
// messages; those messages set the countdown, and each refresh counts it down and passes it to the
// view.
class AirplaneViewController final : public BaseController<AirplaneView> {
    ENGINE_TYPE(AirplaneViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        cameraManager = ServiceLocator::Get<CameraManager>();
        // He may jump out beyond the border, also while another screen is shown.
        ServiceLocator::SubscribeMessage(MessageID::Airplane::Leave, this, &AirplaneViewController::OnAirplaneLeave);
    }

    void OnShow(bool) override {
        const auto aircraft = AircraftOfHero(gameplayDirector);
        // Without an aircraft neither the camera nor the border subscriptions are touched, and
        // controller stays empty.
        if (!aircraft) return;
        controller = aircraft->FindComponent<AirplaneController>();
        // An airplane counts as armed when a gun handle is found among its children.
        view->isAvailablePrimaryAttack.SetValue(bool(aircraft->FindInChildren<PlayerGunHandle>()));
        cameraManager->SetAircraftCamera(aircraft->cameraTarget);
        ServiceLocator::SubscribeMessage(MessageID::Airplane::BorderEnter, this,
                                         &AirplaneViewController::OnAirplaneBorderEnter);
        ServiceLocator::SubscribeMessage(MessageID::Airplane::BorderLeave, this,
                                         &AirplaneViewController::OnAirplaneBorderLeave);
    }

    void OnHide(bool) override {
        // Dropping the reference makes the refresh report no respawn until the next show finds an
        // airplane again. The countdown is not reset here; leaving the airplane does that through
        // its own message, which stays subscribed.
        controller = {};
        ServiceLocator::UnsubscribeMessage(MessageID::Airplane::BorderEnter, this,
                                           &AirplaneViewController::OnAirplaneBorderEnter);
        ServiceLocator::UnsubscribeMessage(MessageID::Airplane::BorderLeave, this,
                                           &AirplaneViewController::OnAirplaneBorderLeave);
    }

    void OnRefresh(bool) override {
        view->isRespawnActive.SetValue(controller && controller->IsStucked);
        UpdateWarningText();
    }

    // A countdown above zero is itself the sign that the warning is on; there is no separate flag.
    // The warning is set before the time is taken off, so the refresh that reaches zero still
    // shows "00" and the next one hides it.
    void UpdateWarningText() {
        view->isWarningActive.SetValue(countdown > 0);
        if (countdown <= 0) return;
        // Stops at zero, so a long frame cannot drive the countdown negative.
        countdown = std::max(countdown - engine::Time::Delta(), 0.0f);
        // Rounds to the nearest second and pads to two digits: 9.6 gives "10", 9.4 gives "09" and
        // 0.3 gives "00".
        const long seconds = std::lround(countdown);
        view->countdown.SetValue((seconds < 10 ? "0" : "") + std::to_string(seconds));
    }

    // Ends the warning, as does returning inside the border: the next refresh finds zero and
    // switches it off.
    void OnAirplaneLeave(const Payload&, const Payload&) { countdown = 0; }
    void OnAirplaneBorderEnter(const Payload&, const Payload&) { countdown = 0; }
    // The message carries the seconds allowed outside. If it brings no such value, the fallback of
    // 0 means no warning.
    void OnAirplaneBorderLeave(const Payload&, const Payload& data) { countdown = data.ValueOr(0.0f); }

    Ref<AirplaneController> controller;
    Ref<CameraManager> cameraManager;
    float countdown = 0; ///< seconds left outside the borders
};

// --- Helicopter

class HelicopterView final : public BaseView {
    ENGINE_TYPE(HelicopterView)
public:
    PanelType GetViewType() const override { return PanelType::Helicopter; }
    bool IsGameplayView() const override { return true; }
    bool LockingCursor() const override { return true; }

    BoolVar canLand{false}, IsAvailableSwitchControl{false}, IsAvailableExitVehicleButton{true};
    // Must be assigned before this view is initialized, because OnInitialize hands a copy to the
    // switch control and a later assignment would not reach it.
    std::function<void(const std::string& vehicleID)> OnSwitch;

private:
    void OnInitialize() override {
        BaseView::OnInitialize();
        // The cast relies on the controller of this view implementing the interface, as
        // HelicopterViewController does.
        m_SwitchTransformerControl->Initialize(GetController().As<ITransformableViewController>());
        m_SwitchTransformerControl->OnButtonClickAction = OnSwitch;
        // Starts hidden; OnShow and later changes of the flag decide whether it appears.
        m_SwitchTransformerControl->Sceneling()->SetActive(false);
    }

    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        // The control takes over the forms of the vehicle first and is activated afterwards. If it
        // was inactive, activation then registers its inputs and adds hints for those forms.
        m_SwitchTransformerControl->OnShow();
        m_SwitchTransformerControl->Sceneling()->SetActive(IsAvailableSwitchControl.Value());
    }

    void OnRefresh(bool) override {
        shared->vehicleButton.SetActive(canLand.Value());
        if (VarIsDirty(IsAvailableSwitchControl))
            m_SwitchTransformerControl->Sceneling()->SetActive(IsAvailableSwitchControl.Value());
        if (VarIsDirty(IsAvailableExitVehicleButton))
            shared->vehicleButton.SetActive(IsAvailableExitVehicleButton.Value());
    }

    Ref<SwitchTransformableObjectsControl> m_SwitchTransformerControl;
};

// Finds the helicopter and its transformable part on show, and answers the switch control from
// these two members. A switch travels from the control through the view's OnSwitch back to Switch
// here.
class HelicopterViewController final : public BaseController<HelicopterView>, public ITransformableViewController {
    ENGINE_TYPE(HelicopterViewController)
public:
    // The App:: prefix is needed because the methods have the same names as the types and hide
    // them inside this class.
    Ref<App::VehicleComponents> VehicleComponents() const override { return m_Vehicle; }
    Ref<App::TransformableObject> TransformableObject() const override { return m_Transformable; }
    void Switch(const std::string& vehicleID) {
        // A vehicle with one form only ignores the request.
        if (m_Transformable) m_Transformable->Switch(vehicleID);
    }

private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        if (gameplayDirector) cameraManager = gameplayDirector->GetManager<CameraManager>();
        view->OnSwitch = [this](const std::string& vehicleID) { Switch(vehicleID); };
    }

    void OnShow(bool) override {
        // Both members are assigned before the early return, so a show without a vehicle cannot
        // leave the references of the previous one behind.
        m_Vehicle = AircraftOfHero(gameplayDirector);
        m_Transformable = m_Vehicle ? m_Vehicle->FindComponent<App::TransformableObject>() : nullptr;
        if (!m_Vehicle) return;
        cameraManager->SetHelicopterCamera(m_Vehicle->cameraTarget);
    }

    void OnRefresh(bool) override {
        const auto player = gameplayDirector ? gameplayDirector->Player() : nullptr;
        // Looked up on each refresh rather than kept, so the answer follows the hero's current
        // driver; without one, landing is reported as impossible.
        const auto pilot = player ? player->GetDriver<HelicopterDriver>() : nullptr;
        view->canLand.SetValue(pilot && pilot->CanLand());
        // A vehicle without a transformable part gets no switch control, yet its exit remains
        // available: the two lines default in opposite directions.
        view->IsAvailableSwitchControl.SetValue(m_Transformable && m_Transformable->IsAvailableTransformableObjects());
        view->IsAvailableExitVehicleButton.SetValue(!m_Transformable || m_Transformable->IsAvailableExitVehicle());
    }

    Ref<CameraManager> cameraManager;
    Ref<App::VehicleComponents> m_Vehicle;
    Ref<App::TransformableObject> m_Transformable;
};

// --- Glider

class GliderView final : public RiderView {
    ENGINE_TYPE(GliderView)
public:
    PanelType GetViewType() const override { return PanelType::Glider; }
};

// Needs nothing but the camera; the rest of the screen comes from RiderView.
class GliderViewController final : public BaseController<GliderView> {
    ENGINE_TYPE(GliderViewController)
private:
    void OnShow(bool) override {
        const auto glider = AircraftOfHero(gameplayDirector);
        // A glider can only have been found through the director, so the director needs no check
        // of its own here.
        if (glider) gameplayDirector->GetManager<CameraManager>()->SetVehicleCamera(glider);
    }
};

}

ENGINE_DESCRIBE(App::AirplaneView) {
    ENGINE_FIELD(attackHint);
    ENGINE_FIELD(buttonReset);
    ENGINE_FIELD(textWarning);
    ENGINE_FIELD(textCountdown);
    ENGINE_FIELD(buttonPrimaryAttack);
}
// No fields are listed: the references are fetched in OnInitialize and OnShow, and the countdown
// is set by messages.
ENGINE_DESCRIBE(App::AirplaneViewController) {}
ENGINE_DESCRIBE(App::HelicopterView) { ENGINE_FIELD(m_SwitchTransformerControl); }
ENGINE_DESCRIBE(App::HelicopterViewController) {}
ENGINE_DESCRIBE(App::GliderView) {}
ENGINE_DESCRIBE(App::GliderViewController) {}
