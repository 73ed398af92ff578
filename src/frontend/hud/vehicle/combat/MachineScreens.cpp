// The screens of the hero in a tank, in a mech and in a robot.
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/touch/EasyButton.h"
#include "frontend/hud/vehicle/combat/CombatScreen.h"
#include "frontend/hud/vehicle/combat/WeaponSwitchControl.h"
#include "world/vehicles/heavy/Mech.h"
#include "world/vehicles/heavy/Tank.h"
#include "world/vehicles/heavy/Transformer.h"
#include "world/weapons/mounted/WeaponController.h"

namespace App {

using engine::List, engine::Ref;

// --- Tank

class TankView final : public TransformableVehicleView {
    ENGINE_TYPE(TankView)
public:
    PanelType GetViewType() const override { return PanelType::Tank; }

    // Each flag drives a button and a hint on the top bar.
    BoolVar hasMinigun{false}, hasRockets{false};

private:
    void OnRefresh(bool force) override {
        TransformableVehicleView::OnRefresh(force);
        // The buttons follow their flags on each refresh, whereas a hint goes to the bar only when
        // its flag is dirty.
        minigunButton->SetActive(hasMinigun.Value());
        rocketsButton->SetActive(hasRockets.Value());
        if (VarIsDirty(hasMinigun)) SetTopHint(minigunAttackHint, hasMinigun.Value());
        if (VarIsDirty(hasRockets)) SetTopHint(secondaryAttackHint, hasRockets.Value());
    }

    Ref<engine::Sceneling> minigunButton, rocketsButton;
    HintDefinition minigunAttackHint, secondaryAttackHint;
};

class TankViewController final : public TransformableVehicleViewController<TankView> {
    ENGINE_TYPE(TankViewController)
private:
    // The tank must have a tankManager, which is used without a check. Its weapons are read once
    // for each show, so one added during the drive would appear only at the next.
    void OnVehicleShown(const App::VehicleComponents& tank) override {
        view->hasMinigun.SetValue(tank.tankManager->HasMinigun);
        view->hasRockets.SetValue(tank.tankManager->HasRockets);
    }
};

// --- Mech

class MechView final : public CombatVehicleView {
    // Unlike the tank and the robot, the mech is offered no other forms here, so this screen has
    // neither a switch control nor a flag for the exit button.
    ENGINE_TYPE(MechView)
public:
    PanelType GetViewType() const override { return PanelType::Mech; }

    BoolVar isFlyButton{false}, isFlying{false};
    WeaponSwitches Weapons;

private:
    void OnInitialize() override {
        CombatVehicleView::OnInitialize();
        // Takes the switch controls it finds below this object, whereas the robot's screen names
        // its two as fields.
        List<Ref<WeaponSwitchControl>> controls;
        Sceneling()->FindAllInChildren(controls, true);
        Weapons.Initialize(std::move(controls));
    }

    void OnRefresh(bool force) override {
        CombatVehicleView::OnRefresh(force);
        // Also runs on a forced refresh. The flag starts as false, so a mech that cannot fly may
        // never make it dirty, yet the picture still has to become imageTransform. A hint that
        // hiding took off comes back the same way.
        if (force || VarIsDirty(isFlyButton)) {
            technologyImage->SetSprite(isFlyButton.Value() ? imageFly : imageTransform);
            SetTopHint(flyHintDefinition, isFlyButton.Value());
        }
        // Rising and sinking matter only in the air, so these buttons and hints go by isFlying and
        // not by isFlyButton.
        if (!VarIsDirty(isFlying)) return;
        for (const auto& button : {buttonFlyUp, buttonFlyDown}) button->SetActive(isFlying.Value());
        for (const char* action : {"FlyUp", "FlyDown"}) SetTopHint(action, isFlying.Value());
    }

    Ref<engine::Sceneling> buttonFlyUp, buttonFlyDown;
    Ref<engine::Image> technologyImage;
    engine::Held<engine::Sprite> imageFly, imageTransform;
    HintDefinition flyHintDefinition;
};

class MechViewController final : public PlayerViewBaseController<MechView> {
    ENGINE_TYPE(MechViewController)
private:
    void OnShow(bool) override {
        const auto vehicle = FollowHeroVehicle(gameplayDirector);
        if (!vehicle) return;
        // The vehicle must carry a MechController, because CanFly is called on it below without a
        // check.
        mech = vehicle->FindComponent<MechController>();
        // The weapons are gathered anew on each show, as the hero may sit in another mech. The
        // list is moved into Configure and must not be used afterwards.
        List<Ref<WeaponController>> controllers;
        vehicle->Sceneling()->FindAllInChildren(controllers);
        view->Weapons.Configure(std::move(controllers), false);
        view->isFlyButton.SetValue(mech->CanFly());
    }

    // Lets go of the mech, so a refresh after hiding, or after a show without a vehicle, leaves
    // isFlying alone.
    void OnHide(bool) override { mech = {}; }

    void OnRefresh(bool force) override {
        PlayerViewBaseController::OnRefresh(force);
        if (mech) view->isFlying.SetValue(mech->IsFlying());
    }

    Ref<MechController> mech;
};

// --- Robot

class TransformerView final : public TransformableVehicleView {
    ENGINE_TYPE(TransformerView)
public:
    PanelType GetViewType() const override { return PanelType::Transformer; }

    /// Shows only the on-screen buttons that fire something.
    void ConfigureWeaponAttackButtons(const List<AttackButtonMappingInfo>& mappings) const {
        List<Ref<EasyButton>> buttons;
        attackButtons->FindAllInChildren(buttons, true);
        // A button is on if at least one mapping bears its axis name. With buttons A, B and C and
        // mappings for A and B, C is switched off; an empty list switches off each button found.
        // Since each one is set either way, a button hidden for one robot can return for the next.
        for (const auto& button : buttons)
            button->Sceneling()->SetActive(
                mappings.Find([&](const auto& mapping) { return mapping.ButtonName() == button->GetAxisName(); }));
    }

    WeaponSwitches Weapons;

private:
    void OnInitialize() override {
        TransformableVehicleView::OnInitialize();
        // Primary before secondary, the same order in which the controller lists the weapons for
        // Configure; change both together.
        Weapons.Initialize({m_primaryWeaponSwitch, m_secondaryWeaponSwitch});
    }

    Ref<WeaponSwitchControl> m_primaryWeaponSwitch, m_secondaryWeaponSwitch;
    Ref<engine::Sceneling> attackButtons; ///< their parent
};

class TransformerViewController final : public TransformableVehicleViewController<TransformerView> {
    ENGINE_TYPE(TransformerViewController)
private:
    void OnVehicleShown(const App::VehicleComponents& robot) override {
        // Both the manager and the list of mappings below are dereferenced without a check, so a
        // robot on this screen must have them.
        const TransformerManager& manager = *robot.transformerManager;
        view->Weapons.Configure({manager.PrimaryWeapon(), manager.SecondaryWeapon()}, true);
        view->ConfigureWeaponAttackButtons(*manager.GetWeaponButtonMappingInfos());
    }
};

}

// The two flags are not listed, as the controller sets them on show.
ENGINE_DESCRIBE(App::TankView) {
    ENGINE_FIELD(minigunButton);
    ENGINE_FIELD(rocketsButton);
    ENGINE_FIELD(minigunAttackHint);
    ENGINE_FIELD(secondaryAttackHint);
}
ENGINE_DESCRIBE(App::TankViewController) {}
// Weapons is not listed, as the view fills it in OnInitialize from the controls it finds.
ENGINE_DESCRIBE(App::MechView) {
    ENGINE_FIELD(buttonFlyUp);
    ENGINE_FIELD(buttonFlyDown);
    ENGINE_FIELD(technologyImage);
    ENGINE_FIELD(imageFly);
    ENGINE_FIELD(flyHintDefinition);
    ENGINE_FIELD(imageTransform);
}
ENGINE_DESCRIBE(App::MechViewController) {}
// Both switches have to be filled before OnInitialize, which passes them to Weapons; attackButtons
// is first needed when a robot is shown.
ENGINE_DESCRIBE(App::TransformerView) {
    ENGINE_FIELD(m_primaryWeaponSwitch);
    ENGINE_FIELD(m_secondaryWeaponSwitch);
    ENGINE_FIELD(attackButtons);
}
ENGINE_DESCRIBE(App::TransformerViewController) {}
