/*
 * Runs the passenger job of a vehicle in two legs, a pickup and a ride. An offered mission turns a
 * random far spot into the waiting point, and the driving callback then watches until a passenger
 * sits in the vehicle. After a short settling delay a destination replaces the pickup as the
 * target, and text, map mark, reward and time limit are set anew. Both legs share one mission key
 * and the single target held by the spots object, so a mission may release that target only while
 * the key on it is its own.
 */
#include "world/jobs/TaxiDispatching.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/settings/catalogues/RewardsSettings.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/modules/VehicleModules.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/Speech.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/VehicleComponents.h"

// The numbers must follow the order of `TaxiType`, since the same values index the table in
// `PassengerJobOf`.
ENGINE_DESCRIBE_ENUM(App::TaxiType) { type.values = {{"Taxi", 0}, {"Ambulance", 1}, {"Bus", 2}}; }
ENGINE_DESCRIBE(App::TaxiSpot) { ENGINE_FIELD(m_icon); }
ENGINE_DESCRIBE(App::TaxiSpots) { ENGINE_FIELD(hospitalSpot); }
ENGINE_DESCRIBE(App::TaxiDispatching) { type.Field("type", &TaxiDispatching::type); }

namespace App {

using engine::Ref;

namespace {

/// What differs between the three passenger jobs.
struct PassengerJob {
    int pickupText, rideText;
    // The ranges lie five apart: a taxi passenger draws from 70860 to 70864, and 70865 already
    // belongs to the ambulance.
    int firstRemark; ///< text: what a passenger says who has got in; there are five
    engine::Held<Zt::Map::MapIconDataform> MapIconSettingsItems::* icon;
    const char* achievement; ///< may be null
};

// Looks the job up by the number of the type, so the rows must stay in the order taxi, ambulance,
// bus. A new type needs a row of its own, because `at` throws for a number past the end.
const PassengerJob& PassengerJobOf(TaxiType type) {
    static constexpr std::array jobs{
        PassengerJob{5013, 5011, 70860, &MapIconSettingsItems::TaxiMapIconDataform, "taxidriver"},
        PassengerJob{5012, 5010, 70865, &MapIconSettingsItems::AmbulanceMapIconDataform, "ambulance"},
        PassengerJob{5018, 5011, 70870, &MapIconSettingsItems::BusMapIconDataform, nullptr}};
    return jobs.at(size_t(type));
}

}

void TaxiSpot::Brief(EnemyBlackboard& blackboard, bool isWaiting) const {
    blackboard.SetValue(EnemyBlackboardKey::IsWaitingForPickup, isWaiting);
}

// Hands the customer's AI module the door to walk to, the body of the car and the mission key.
// Enabling comes last, so that the module starts with all of them in place.
void TaxiSpot::BriefModule(EnemyAgent& customer) {
    const auto stopper = customer.GetAgentComponent<TaxiStopperAIModule>();
    stopper->targetHandle = doorHandle;
    stopper->carRigidbody = vehicle->FindComponent<engine::Body>();
    stopper->missionKey = missionKey;
    stopper->SetEnabled(true);
}

// Reuses an icon that is already on the object, so marking twice adds no second one. The picture
// is assigned before `OnEnable` is called by hand, so that the call finds the new one.
void TaxiSpot::SetMapIcon(bool isActivate) {
    if (isActivate) {
        const auto mapIcon = spotObject->FindOrAdd<Zt::Map::MapIcon>();
        mapIcon->m_icon = m_icon;
        mapIcon->OnEnable();
    } else if (const auto mapIcon = spotObject->FindComponent<Zt::Map::MapIcon>()) {
        mapIcon->SetEnabled(false);
        mapIcon->Destroy();
    }
}

void TaxiSpots::OnInitialize() {
    CustomerSpots::OnInitialize();
    // `ActivateRandomDestination` hands this spot to ambulances directly, without drawing it
    // through `GetRandomSpot`.
    if (hospitalSpot) hospitalSpot->SetEnabled(false);
}

// Fills in the spot before `SetTarget`, so that whatever this sets off already finds the right
// vehicle, door and key, and `isWaiter` as `NeedsCustomer` reports it. The key is also kept in
// `m_MissionKey` for the destination that follows.
Ref<TaxiSpot> TaxiSpots::ActivateRandomWaiter(int missionKey, const Ref<VehicleComponents>& vehicle,
                                              const Ref<engine::Sceneling>& doorHandle) {
    const auto spot = GetRandomSpot().As<TaxiSpot>();
    if (!spot) return {};
    spot->vehicle = vehicle;
    spot->isWaiter = true;
    spot->missionKey = m_MissionKey = missionKey;
    spot->doorHandle = doorHandle;
    SetTarget(spot);
    return spot;
}

// Ambulances get the hospital, the others a random spot. The destination takes the key stored by
// `ActivateRandomWaiter`, which must therefore have run before; `OnStopMission` later compares
// that key to decide whether the target is still its own.
Ref<TaxiSpot> TaxiSpots::ActivateRandomDestination(TaxiType type) {
    const auto spot = type == TaxiType::Ambulance ? hospitalSpot : GetRandomSpot().As<TaxiSpot>();
    if (!spot) return {};
    spot->isWaiter = false;
    spot->missionKey = m_MissionKey;
    SetTarget(spot);
    return spot;
}

void TaxiDispatching::OnInitialize() {
    JobDispatchingBase::OnInitialize();
    taxiSpots = ServiceLocator::Get<TaxiSpots>(false);
}

std::string TaxiDispatching::GetJobText(bool isStart) const {
    return LocalizationManager::GetLocalizedText(isStart ? PassengerJobOf(type).pickupText
                                                         : PassengerJobOf(type).rideText);
}

// The table stores a pointer to a settings member, so the icon is read from the current settings
// at each call.
void TaxiDispatching::MarkSpot(const TaxiSpot& spot) {
    SetMapTarget(SettingsManager::GameSettings()->MapIconSettings.*PassengerJobOf(type).icon, spot.Sceneling());
}

// `HasFarSpot` is asked before anything starts, because the spot from `ActivateRandomWaiter` is
// dereferenced unchecked below. The callback given to `InitMission` holds a reference to this
// object and undoes what the mission set up: target, timer and obstacle carving.
void TaxiDispatching::OnOfferMission() {
    if (!taxiSpots || !taxiSpots->HasFarSpot()) return;
    InitMission(GetJobText(true), [self = Ref(this)] {
        if (self->taxiSpots) self->taxiSpots->ReleaseTarget();
        self->setDestinationTimer.Stop();
        self->SetObstacleCarving(false);
    });
    MarkSpot(*taxiSpots->ActivateRandomWaiter(MissionKey(), vehicle, vehicle->passengerHandleTrigger));
    MissionManager()->SetRemainTime(MissionKey(), PickupSeconds, StopMissionCallback());
    SetObstacleCarving(true);
}

// Polls for the passenger instead of being told. Once the ride has begun the target is a
// destination, so the timer does not start again. If `BeginRide` found nobody aboard, the target
// is still a pickup and the delay can run anew.
void TaxiDispatching::OnDriven(float) {
    if (!IsMissionRunning()) return;
    if (setDestinationTimer.Done()) {
        setDestinationTimer.Stop();
        BeginRide();
    } else if (!setDestinationTimer.Running() && vehicle->passenger && taxiSpots->TargetSpot() &&
               !taxiSpots->TargetIsDestination()) {
        setDestinationTimer.Run(SettleSeconds);
    }
}

// Switches the mission from pickup to ride. Pickup and passenger are held in locals because
// `ActivateRandomDestination` replaces the target, while the distance and the passenger's
// blackboard still need them. Without a destination nothing is changed, and the pickup leg goes on
// with its old time limit.
void TaxiDispatching::BeginRide() {
    const auto pickup = taxiSpots->TargetSpot();
    // The last passenger may still have been on his way out.
    const bool isAboard =
        pickup && pickup->WaitingCustomer() && vehicle->passenger == pickup->WaitingCustomer()->Sceneling();
    const auto passenger = isAboard ? pickup->WaitingCustomer() : nullptr;
    const auto destination = isAboard ? taxiSpots->ActivateRandomDestination(type) : nullptr;
    if (!destination) return;

    Speech::SayNext(passenger->Sceneling(), PassengerJobOf(type).firstRemark, 5, 0);
    MissionManager()->SetJobText(MissionKey(), GetJobText(false));
    MarkSpot(*destination);
    passenger->Blackboard()->SetValue(EnemyBlackboardKey::TransportDestination, destination->Sceneling());
    // Must be set before the two steps below, which both read it. A ride of 300 m gives 2.4,
    // rounded up to 3, so 3 * 30 + 30 = 120 seconds.
    m_DistanceDestination = Distance(pickup->Position(), destination->Position());
    SetRewards();
    MissionManager()->SetRemainTime(MissionKey(), RideSeconds(m_DistanceDestination));
    SetObstacleCarving(false);
}

// Pays by distance, rounded up: a `BaseTax` of 0.5 over 301 m gives 150.5, so 151. If the settings
// hold nothing for the job level, the mission keeps the rewards it had.
void TaxiDispatching::SetRewards() {
    if (const auto* level = SettingsManager::RewardsSettings()->m_JobSettings.TaxiJobSettings()[JobLevel()])
        MissionManager()->SetRewards(MissionKey(), int(std::ceil(level->BaseTax() * m_DistanceDestination)));
}

void TaxiDispatching::OnStopMission() {
    JobDispatchingBase::OnStopMission();
    setDestinationTimer.Stop();
    // The spots are shared: another vehicle's mission may be using them by now.
    if (taxiSpots && taxiSpots->TargetSpot() && taxiSpots->TargetSpot()->missionKey == MissionKey())
        taxiSpots->ReleaseTarget();
}

// The base class hears of every key passed in; the remark and the count are only for this
// vehicle's own mission. The passenger may have left by then, in which case nobody speaks but the
// ride still counts.
void TaxiDispatching::OnMissionFinished(int key) {
    JobDispatchingBase::OnMissionFinished(key);
    if (key != MissionKey()) return;
    constexpr int AlreadyHereText = 84201;
    if (vehicle->passenger) Speech::SayNext(vehicle->passenger, AlreadyHereText, 1, 0);
    CountRide();
}

// The bus has no achievement in the table, so its rides send no message.
void TaxiDispatching::CountRide() {
    if (const char* achievement = PassengerJobOf(type).achievement)
        ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, achievement, 1);
}

}
