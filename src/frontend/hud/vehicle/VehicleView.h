/*
 * Declares the driving screen as a set of flags and functions for its controller to fill, with the
 * scene objects kept private. The controller writes the flags, the view reads them on refresh, and
 * the player's actions go back through the two functions.
 */
#pragma once
#include "foundation/gui/BaseView.h"
#include "foundation/gui/ListenerScope.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/hints/PlatformField.h"

namespace App {

class JobActivatorControlManager;
class ProgressBar;
class RadioPlayerControl;
class SwitchTransformableObjectsControl;

/// The screen of the hero in a car, and in every other vehicle that has no screen of its own.
class VehicleView final : public BaseView {
    ENGINE_TYPE(VehicleView)
public:
    PanelType GetViewType() const override { return PanelType::Vehicle; }
    bool IsGameplayView() const override { return true; }
    bool LockingCursor() const override { return true; }
    // Two vehicles share this button, but the crosshair goes by isFireTruck alone.
    bool IsActiveWaterShootButton() const { return isFireTruck.Value() || isClownCar.Value(); }
    bool IsActiveFastFoodDeliveryButtons() const { return isFastFoodDeliveryCar.Value(); }
    const engine::Ref<ProgressBar>& UsedCapacityBar() const;
    // Copies one of the lists; the controller passes true for a bike and a unicycle.
    void ChooseHints(bool isAstride) { HintBarDefinitions = isAstride ? ridersHints : driversHints; }

    // What the vehicle is. The controller sets these on show, from the type and the parts of the
    // vehicle.
    BoolVar isFireTruck{false}, isGarbageTruck{false}, isClownCar{false}, isRadioVisible{false};
    BoolVar isFastFoodDeliveryCar{false}, isTrailerCar{false}, isCombineHarvester{false}, isMotorbike{false};
    BoolVar isArmed{false};
    // What a garbage truck can do right now, polled on refresh. In another vehicle the old values
    // stay, so they count only together with isGarbageTruck.
    BoolVar canCollectContainer{false}, canPitchforkUp{false}, canPitchforkDown{false}, canStartDump{false},
        canEndDump{false};
    // Likewise, these count only together with isTrailerCar.
    BoolVar canConnectTrailer{false}, canDisconnectTrailer{false};
    // The exit button starts as true because only a transformable vehicle can withhold it.
    BoolVar IsAvailableSwitchControl{false}, IsAvailableJobActivator{false}, IsAvailableExitVehicleButton{true};
    FloatVar capacityProgress{0}; ///< how full the garbage truck is, 0..1

    // The controller's
    std::function<void(const std::string& vehicleID)> OnSwitch;
    // Called by the button and by the key, so it has to be assigned before either fires: calling
    // an empty std::function throws.
    std::function<void()> FastFoodDeliverUpgradeAction;

private:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    void OnRefresh(bool force) override;
    void OnRegisterInputs() override;
    void OnUnregisterInputs() override;
    void RefreshEquipment();
    void RefreshJobActivator();

    engine::List<HintDefinition> driversHints, ridersHints; ///< one gets out, the other gets off
    engine::Ref<SwitchTransformableObjectsControl> m_SwitchTransformerControl;
    engine::Ref<JobActivatorControlManager> m_JobActivatorControlManager;
    PlatformField waterShootButton, fastFoodDeliveryButtons;
    PlatformField liftButton, pitchforkUpButton, pitchforkDownButton, dumpStartButton, dumpEndButton;
    PlatformField trailerAddButton, trailerRemoveButton, trailerShopbutton;
    engine::Ref<engine::Button> fastFoodDeliveryUpgradesButton;
    engine::Ref<engine::Sceneling> bikeWheelieButton, gunButtons;
    // A platform uses just one of the two; UsedCapacityBar picks it.
    engine::Ref<ProgressBar> capacityBar, capacityBar_PC;
    engine::Ref<RadioPlayerControl> radioControl;
    engine::Ref<engine::Component> harvesterControl; ///< may be missing
    // Kept apart because they end at different times: m_Clicks on hide, m_Inputs when the inputs
    // are unregistered.
    ListenerScope m_Clicks{this}, m_Inputs{this};
};

}
