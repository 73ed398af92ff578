// The screens of the hero on a ridden animal and on a horse.
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "foundation/gui/PanelType.h"
#include "frontend/hud/vehicle/combat/CombatScreen.h"
#include "world/vehicles/mounts/AnimalController.h"

namespace App {

using engine::Ref;

class AnimalView final : public TransformableVehicleView {
    ENGINE_TYPE(AnimalView)
public:
    PanelType GetViewType() const override { return PanelType::Animal; }

    BoolVar IsFlyButton{false}, IsFlying{false};
    // Assigned in the controller's OnInitialize and looked up at each click, so it must not be
    // empty by then.
    std::function<void()> Attack;

private:
    void OnRegisterInputs() override {
        TransformableVehicleView::OnRegisterInputs();
        inputs.OnClick(m_PrimaryAttackButton, [this] { Attack(); });
    }

    void OnRefresh(bool force) override {
        // Has to come before the base refresh, which writes the same button from
        // IsAvailableExitVehicleButton. When both flags change in one refresh the later write
        // wins: switch true and exit false leave the button off.
        if (VarIsDirty(IsAvailableSwitchControl))
            shared->vehicleButton.SetActive(IsAvailableSwitchControl.Value()); // unless he can get off
        TransformableVehicleView::OnRefresh(force);
        // A forced refresh applies the flag even if it is unchanged, since hiding the screen takes
        // the hint off the top bar.
        if (force || VarIsDirty(IsFlyButton)) {
            m_ButtonFly->SetActive(IsFlyButton.Value());
            SetTopHint("MechTechnology", IsFlyButton.Value());
        }
        // Up and down go by being in the air, not by being able to fly.
        if (!VarIsDirty(IsFlying)) return;
        for (const auto& button : {m_ButtonFlyUp, m_ButtonFlyDown}) button->SetActive(IsFlying.Value());
        for (const char* action : {"MechFlyUp", "MechFlyDown"}) SetTopHint(action, IsFlying.Value());
    }

    Ref<engine::Button> m_PrimaryAttackButton;
    Ref<engine::Sceneling> m_ButtonFly, m_ButtonFlyUp, m_ButtonFlyDown;
};

class AnimalViewController final : public TransformableVehicleViewController<AnimalView> {
    ENGINE_TYPE(AnimalViewController)
private:
    void OnInitialize() override {
        TransformableVehicleViewController::OnInitialize();
        // The controller is null until a vehicle has been shown, and an inactive one does not
        // attack.
        view->Attack = [this] {
            if (m_Controller && m_Controller->IsActive()) m_Controller->Attack();
        };
    }

    void OnVehicleShown(const App::VehicleComponents& animal) override {
        // The animal must carry an AnimalController, as the next line uses it at once. Whether it
        // can fly is read once for each show, while OnRefresh polls whether it is flying.
        m_Controller = animal.FindComponent<AnimalController>();
        view->IsFlyButton.SetValue(m_Controller->IsCanFly());
    }

    void OnRefresh(bool force) override {
        TransformableVehicleViewController::OnRefresh(force);
        view->IsFlying.SetValue(m_Controller && m_Controller->IsFlying());
    }

    Ref<AnimalController> m_Controller;
};

class MountView final : public RiderView {
    ENGINE_TYPE(MountView)
public:
    PanelType GetViewType() const override { return PanelType::Mount; }
};

class MountViewController final : public BaseController<MountView> {
    ENGINE_TYPE(MountViewController)
private:
    // The returned vehicle is not needed; this screen only has the camera follow it.
    void OnShow(bool) override { FollowHeroVehicle(gameplayDirector); }
    void OnRefresh(bool) override { TryActivateAim(); }
};

}

// The flags and Attack are not listed, as the controller sets them at run time.
ENGINE_DESCRIBE(App::AnimalView) {
    ENGINE_FIELD(m_PrimaryAttackButton);
    ENGINE_FIELD(m_ButtonFly);
    ENGINE_FIELD(m_ButtonFlyUp);
    ENGINE_FIELD(m_ButtonFlyDown);
}
ENGINE_DESCRIBE(App::AnimalViewController) {}
ENGINE_DESCRIBE(App::MountView) {}
ENGINE_DESCRIBE(App::MountViewController) {}
