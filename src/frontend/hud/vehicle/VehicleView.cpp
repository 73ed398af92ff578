/*
 * Turns the flags that the controller sets into the buttons, bars and hints of the driving screen.
 * The controller writes the flags and a refresh carries them to the scene: the equipment is set on
 * each refresh, the rest when its flag is dirty. The switch control and the job activator are also
 * set on show. Clicks are heard from show to hide, and key presses from registering to
 * unregistering.
 */
#include "frontend/hud/vehicle/VehicleView.h"
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/ProgressBar.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "frontend/hud/JobActivatorControlManager.h"
#include "frontend/hud/RadioPlayerControl.h"
#include "frontend/hud/vehicle/IVehicleViewController.h"
#include "frontend/hud/vehicle/SwitchTransformableObjectsControl.h"
#include "world/jobs/JobDispatchingBase.h"

// The methods below never assign these references and check none but harvesterControl for null, so
// the others have to be filled before OnInitialize runs.
ENGINE_DESCRIBE(App::VehicleView) {
    ENGINE_FIELD(driversHints);
    ENGINE_FIELD(ridersHints);
    ENGINE_FIELD(m_SwitchTransformerControl);
    ENGINE_FIELD(m_JobActivatorControlManager);
    ENGINE_FIELD(waterShootButton);
    ENGINE_FIELD(fastFoodDeliveryButtons);
    ENGINE_FIELD(liftButton);
    ENGINE_FIELD(pitchforkUpButton);
    ENGINE_FIELD(pitchforkDownButton);
    ENGINE_FIELD(dumpStartButton);
    ENGINE_FIELD(dumpEndButton);
    ENGINE_FIELD(trailerAddButton);
    ENGINE_FIELD(trailerRemoveButton);
    ENGINE_FIELD(trailerShopbutton);
    ENGINE_FIELD(fastFoodDeliveryUpgradesButton);
    ENGINE_FIELD(bikeWheelieButton);
    ENGINE_FIELD(gunButtons);
    ENGINE_FIELD(capacityBar);
    ENGINE_FIELD(capacityBar_PC);
    ENGINE_FIELD(radioControl);
    ENGINE_FIELD(harvesterControl);
}

namespace App {

const engine::Ref<ProgressBar>& VehicleView::UsedCapacityBar() const {
    return InputModeProvider::IsMobilePlatform() ? capacityBar : capacityBar_PC;
}

void VehicleView::OnInitialize() {
    BaseView::OnInitialize();
    m_SwitchTransformerControl->Initialize(GetController().As<ITransformableViewController>());
    // Takes a copy of the function, so OnSwitch has to hold its target before this line; a later
    // assignment would not reach the control.
    m_SwitchTransformerControl->OnButtonClickAction = OnSwitch;
    m_SwitchTransformerControl->Sceneling()->SetActive(false);
    m_JobActivatorControlManager->Sceneling()->SetActive(false);
    radioControl->Initialize();
}

void VehicleView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    m_Clicks.OnClick(fastFoodDeliveryUpgradesButton, [this] { FastFoodDeliverUpgradeAction(); });

    radioControl->OnShow();
    m_SwitchTransformerControl->OnShow();
    // OnRefresh touches this object only when the flag is dirty, so its state is set here as well.
    m_SwitchTransformerControl->Sceneling()->SetActive(IsAvailableSwitchControl.Value());
    // The job belongs to the vehicle, which can differ from one show to the next, so it is handed
    // over again before the control's own OnShow.
    m_JobActivatorControlManager->Initialize(GetController().As<IJobDispatchingViewController>()->JobDispatching());
    m_JobActivatorControlManager->OnShow();
    RefreshJobActivator();
}

void VehicleView::OnHide(bool suspend) {
    BaseView::OnHide(suspend);
    m_JobActivatorControlManager->OnHide();
    // OnShow adds the click listener anew each time, so the old one has to go here or the
    // listeners would pile up.
    m_Clicks.Clear();
}

void VehicleView::OnRefresh(bool) {
    RefreshEquipment();
    if (VarIsDirty(capacityProgress)) UsedCapacityBar()->SetProgress(capacityProgress.Value());
    if (VarIsDirty(isRadioVisible)) radioControl->Sceneling()->SetActive(isRadioVisible.Value());
    if (VarIsDirty(IsAvailableSwitchControl))
        m_SwitchTransformerControl->Sceneling()->SetActive(IsAvailableSwitchControl.Value());
    if (VarIsDirty(IsAvailableExitVehicleButton)) shared->vehicleButton.SetActive(IsAvailableExitVehicleButton.Value());
    if (VarIsDirty(IsAvailableJobActivator)) RefreshJobActivator();
}

// Runs on each refresh without asking for dirty flags. A button for containers or trailers needs
// the flag of the vehicle as well as its own, so a value left over from the last garbage truck
// cannot show a button in another vehicle.
void VehicleView::RefreshEquipment() {
    shared->crosshair.SetActive(isFireTruck.Value());
    waterShootButton.SetActive(IsActiveWaterShootButton());
    // On a gamepad whatever fires is on the keys of the stations.
    const bool isFiring = IsActiveWaterShootButton() || isArmed.Value();
    // A fire truck on a gamepad gives !true || !true = false and hides the keys; on a keyboard it
    // gives !true || !false = true.
    radioControl->ShowStationKeys(!isFiring || !InputHelperManager::IsGamepad());
    fastFoodDeliveryButtons.SetActive(IsActiveFastFoodDeliveryButtons());

    const bool isGarbage = isGarbageTruck.Value();
    liftButton.SetActive(isGarbage && canCollectContainer.Value());
    pitchforkUpButton.SetActive(isGarbage && canPitchforkUp.Value());
    pitchforkDownButton.SetActive(isGarbage && canPitchforkDown.Value());
    dumpStartButton.SetActive(isGarbage && canStartDump.Value());
    dumpEndButton.SetActive(isGarbage && canEndDump.Value());
    // At most one bar is on: in a garbage truck on a mobile platform capacityBar is shown and
    // capacityBar_PC hidden, elsewhere the reverse. Outside a garbage truck both are hidden.
    for (const auto& bar : {capacityBar, capacityBar_PC})
        bar->Sceneling()->SetActive(isGarbage && bar == UsedCapacityBar());

    const bool canTow = isTrailerCar.Value();
    trailerAddButton.SetActive(canTow && canConnectTrailer.Value());
    trailerRemoveButton.SetActive(canTow && canDisconnectTrailer.Value());
    trailerShopbutton.SetActive(canTow);
    if (harvesterControl) harvesterControl->Sceneling()->SetActive(isCombineHarvester.Value());
    bikeWheelieButton->SetActive(isMotorbike.Value());
    gunButtons->SetActive(isArmed.Value());
}

// The job is tested before IsEnabled because the vehicle may have none.
void VehicleView::RefreshJobActivator() {
    const auto job = GetController().As<IJobDispatchingViewController>()->JobDispatching();
    m_JobActivatorControlManager->Sceneling()->SetActive(IsAvailableJobActivator.Value() && job && job->IsEnabled());
}

void VehicleView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    // Bound in whatever vehicle the hero sits; the controller ignores the key where there is no
    // fast food delivery.
    m_Inputs.OnClick(ServiceLocator::GetInput()->FastFoodUpgrades, [this] { FastFoodDeliverUpgradeAction(); });
    radioControl->RegisterInputs();
}

void VehicleView::OnUnregisterInputs() {
    BaseView::OnUnregisterInputs();
    m_Inputs.Clear();
    radioControl->UnregisterInputs();
}

}
