/*
 * Holds the HUD views for flying and swimming, and the controller that looks for a vessel near a
 * swimmer. The controller writes its result to closeToShip and to the global vehicle type and ID.
 * On refresh the swimming view turns closeToShip into the state of the shared vehicle button, and
 * the water flags into the fly and rope buttons.
 */
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/PanelType.h"
#include "frontend/hud/NearbyVehicleCheck.h"
#include "world/characters/PlayerAgent.h"
#include "world/gui/BaseController.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

/// Shown while the hero flies by his own power.
class FlyingView final : public BaseView {
    ENGINE_TYPE(FlyingView)
public:
    PanelType GetViewType() const override { return PanelType::Flying; }
    bool IsGameplayView() const override { return true; }
    bool LockingCursor() const override { return true; }
};

class SwimingView final : public BaseView {
    ENGINE_TYPE(SwimingView)
public:
    PanelType GetViewType() const override { return PanelType::Swiming; }
    bool IsGameplayView() const override { return true; }
    bool LockingCursor() const override { return true; }

    BoolVar closeToShip{false};

private:
    void OnRefresh(bool) override {
        const PlayerVars& player = vars->player;
        // Set on every refresh, while the two buttons below are touched only when their water flag
        // changes.
        shared->vehicleButton.SetActive(closeToShip.Value());
        if (VarIsDirty(player.inWater)) shared->flyButton.SetActive(player.inWater.Value());
        if (ropeButton && VarIsDirty(player.underWater)) ropeButton->SetActive(!player.underWater.Value());
    }

    engine::Ref<engine::Sceneling> ropeButton; ///< may be missing
};

class SwimingViewController final : public BaseController<SwimingView> {
    ENGINE_TYPE(SwimingViewController)
private:
    void OnRefresh(bool) override {
        if (const auto player = gameplayDirector->Player()) UpdateVehicleType(*player);
    }
    void UpdateVehicleType(const PlayerAgent& player) {
        const auto near = vehicleCheck.Update(player, {}); // his sensor knows only cars, which he cannot enter here
        // Without a result the button, type and ID keep their last values.
        if (!near) return;
        // A driver is required, but a vehicle is not: only a vehicle that is present and locked
        // rules the button out.
        view->closeToShip.SetValue(near->driver && !(near->vehicle && near->vehicle->IsLocked()));
        if (!near->driver) return;
        // A locked vessel still gets this far, so its type and ID are published although the
        // button is hidden.
        vars->vehicleType.SetValue(near->driver->DriverType());
        vars->vehicleID.SetValue(near->VehicleID());
    }

    NearbyVehicleCheck vehicleCheck;
};

}

ENGINE_DESCRIBE(App::FlyingView) {}
ENGINE_DESCRIBE(App::SwimingView) { ENGINE_FIELD(ropeButton); }
ENGINE_DESCRIBE(App::SwimingViewController) {}
