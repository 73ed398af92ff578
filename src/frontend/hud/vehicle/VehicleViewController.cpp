/*
 * Feeds the driving screen from the hero's current vehicle. On show it looks up the vehicle, its
 * transformable part and its job, points the camera, reports the equipment and puts the driver's
 * hints on the top bar; on hide it takes those hints off and resets the view angle. In between,
 * each refresh adapts the view to the speed and polls what can change while driving. The vehicle
 * found on show is kept until the next show, so a change of vehicle is noticed only then.
 */
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "frontend/hud/vehicle/IVehicleViewController.h"
#include "frontend/hud/vehicle/VehicleView.h"
#include "world/characters/PlayerAgent.h"
#include "world/gui/BaseController.h"
#include "world/jobs/fastfood/FastFoodDelivery.h"
#include "world/jobs/garbage/GarbageCapacity.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/ViewAngle.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/cars/PlayerCarControls.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"
#include "world/vehicles/transforming/TransformableObject.h"
#include "world/weapons/mounted/ArmedCarManager.h"

namespace App {

using engine::Ref;

/// Puts the camera behind the hero's vehicle and tells the screen what equipment it has.
class VehicleViewController final : public BaseController<VehicleView>,
                                    public ITransformableViewController,
                                    public IJobDispatchingViewController {
    ENGINE_TYPE(VehicleViewController)
public:
    // Inside this class the plain name means this method, so the type has to be written as
    // App::VehicleComponents. Returns null if the hero had no vehicle at the last show.
    Ref<App::VehicleComponents> VehicleComponents() const override { return m_Vehicle; }
    Ref<App::TransformableObject> TransformableObject() const override { return m_Transformable; }
    Ref<JobDispatchingBase> JobDispatching() const override { return m_Job; }

private:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    void OnRefresh(bool force) override;
    void ShowEquipment(const App::VehicleComponents& vehicle);
    void HandleFastFoodDeliveryUpgrade();

    engine::List<VehicleType> radioSupportedVehicles{VehicleType::Car};
    Ref<CameraManager> cameraManager;
    Ref<HintsBarManager> hintsBarManager; ///< may be missing
    Ref<App::VehicleComponents> m_Vehicle;
    Ref<App::TransformableObject> m_Transformable;
    Ref<JobDispatchingBase> m_Job;
    HintsBarManager::Definitions m_ControlHints; ///< the driver's, while they stand on the top bar
};

/// Marks the object that groups the controls of one category of vehicle.
class VehicleCategoryControl final : public engine::Component {
    ENGINE_TYPE(VehicleCategoryControl)
};

void VehicleViewController::OnInitialize() {
    BaseController::OnInitialize();
    if (gameplayDirector) cameraManager = gameplayDirector->GetManager<CameraManager>();
    hintsBarManager = ServiceLocator::Get<HintsBarManager>(false);
    // Reads m_Transformable at the moment of the call, so one function serves for whatever vehicle
    // was shown last. Without other forms it does nothing.
    view->OnSwitch = [this](const std::string& vehicleID) {
        if (m_Transformable) m_Transformable->Switch(vehicleID);
    };
    view->FastFoodDeliverUpgradeAction = [this] { HandleFastFoodDeliveryUpgrade(); };
}

// The types whose view follows the speed; for others, such as a unicycle, WidenView leaves the
// angle alone.
static bool IsFast(const VehicleComponents& vehicle) {
    return vehicle.type == VehicleType::Car || vehicle.type == VehicleType::Bike || vehicle.type == VehicleType::Ship;
}

// Only the length of the velocity counts, not its direction: (3, 0, 4) gives a speed of 5. A
// vehicle without a body is passed over.
static void WidenView(const VehicleComponents& vehicle, float deltaTime) {
    if (const auto body = IsFast(vehicle) ? vehicle.Rigidbody() : nullptr)
        ViewAngle::FollowSpeed(body->Velocity().Length(), deltaTime);
}

void VehicleViewController::OnShow(bool) {
    // Each lookup falls back to null, and all three members are written before the early return,
    // so none of them still points to the previous vehicle.
    const auto player = gameplayDirector ? gameplayDirector->Player() : nullptr;
    m_Vehicle = player ? player->GetVehicle() : nullptr;
    m_Transformable = m_Vehicle ? m_Vehicle->FindComponent<App::TransformableObject>() : nullptr;
    m_Job = m_Vehicle ? m_Vehicle->FindComponent<JobDispatchingBase>() : nullptr;
    if (!m_Vehicle) return; // he lost it while another screen was on top

    // There is a vehicle only where there is a director, and OnInitialize takes cameraManager from
    // the director.
    cameraManager->SetVehicleCamera(m_Vehicle);
    WidenView(*m_Vehicle, INFINITY); // after a menu he drives on as fast
    ShowEquipment(*m_Vehicle);
    // The hints are kept in a member because OnHide has to remove the same ones. Without a driver
    // or a bar the member stays empty, as the last hide left it.
    if (const auto driver = player->GetActiveVehicleDriver(); driver && hintsBarManager) {
        m_ControlHints = driver->GetControlHints();
        hintsBarManager->AddHints(TargetHintBar::Top, m_ControlHints, -1);
    }
}

void VehicleViewController::OnHide(bool) {
    ViewAngle::Reset();
    // The exchange empties the member while handing its hints over, so a hide after a show without
    // a driver has no old hints to remove.
    if (hintsBarManager) hintsBarManager->RemoveHints(TargetHintBar::Top, std::exchange(m_ControlHints, {}));
}

// A part that is null gives false. Each flag is written on each call, true or false, so nothing of
// the previous vehicle lingers. The flags do not exclude each other: a car with a trailer control
// and an ArmedCarManager sets both isTrailerCar and isArmed.
void VehicleViewController::ShowEquipment(const App::VehicleComponents& vehicle) {
    // Goes by the type and not by bikeController, so that a unicycle gets the riders' hints too.
    view->ChooseHints(vehicle.type == VehicleType::Bike || vehicle.type == VehicleType::Unicycle);
    view->isFireTruck.SetValue(bool(vehicle.playerFiretruckControl));
    view->isGarbageTruck.SetValue(bool(vehicle.playerGarbageTruckControl));
    view->isClownCar.SetValue(bool(vehicle.playerClownCarControl));
    view->isFastFoodDeliveryCar.SetValue(bool(vehicle.fastFoodDeliveryDispatching));
    view->isTrailerCar.SetValue(bool(vehicle.playerTrailerControl));
    view->isCombineHarvester.SetValue(bool(vehicle.playerCombineHarvesterControl));
    view->isMotorbike.SetValue(bool(vehicle.bikeController));
    view->isArmed.SetValue(bool(vehicle.GetVehicleComponent<ArmedCarManager>()));
    view->isRadioVisible.SetValue(radioSupportedVehicles.Contains(vehicle.type));
}

// Without a vehicle the flags of the screen keep their last values.
void VehicleViewController::OnRefresh(bool) {
    if (!m_Vehicle) return;
    WidenView(*m_Vehicle, engine::Time::Delta());
    // In other vehicles these flags are not reset; the view combines them with isGarbageTruck,
    // which is false there.
    if (const auto& truck = m_Vehicle->playerGarbageTruckControl) {
        view->canCollectContainer.SetValue(truck->CanLift());
        view->canPitchforkUp.SetValue(truck->CanPitchforkUp());
        view->canPitchforkDown.SetValue(truck->CanPitchforkDown());
        view->canStartDump.SetValue(truck->CanDumpStart());
        view->canEndDump.SetValue(truck->CanDumpEnd());
        // While there is no instance, the bar keeps its last progress.
        if (const auto capacity = GarbageCapacity::Instance()) view->capacityProgress.SetValue(capacity->Progress);
    }
    if (const auto& hitch = m_Vehicle->playerTrailerControl) {
        view->canConnectTrailer.SetValue(hitch->CanConnect());
        view->canDisconnectTrailer.SetValue(hitch->CanDisconnect());
    }
    // A vehicle without other forms gives false for the switch control and true for the exit
    // button; only a transformable one can forbid getting out.
    view->IsAvailableSwitchControl.SetValue(m_Transformable && m_Transformable->IsAvailableTransformableObjects());
    view->IsAvailableExitVehicleButton.SetValue(!m_Transformable || m_Transformable->IsAvailableExitVehicle());
    view->IsAvailableJobActivator.SetValue(bool(m_Job));
}

// The key is bound in each vehicle that uses this screen, so both the vehicle and its delivery
// part are checked first.
void VehicleViewController::HandleFastFoodDeliveryUpgrade() {
    if (m_Vehicle && m_Vehicle->fastFoodDeliveryDispatching)
        ServiceLocator::SendMessage(MessageID::GUI::ShowFastFoodDeliveryUpgrades, this,
                                    m_Vehicle->fastFoodDeliveryDispatching->Service());
}

}

// The other members are not listed, as they are found at run time.
ENGINE_DESCRIBE(App::VehicleViewController) { ENGINE_FIELD(radioSupportedVehicles); }
ENGINE_DESCRIBE(App::VehicleCategoryControl) {}
