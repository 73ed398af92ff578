/*
 * Runs the delivery job of a food truck, from drawing an order to paying for it. When the player
 * enters the truck, it looks up the business that the truck works for. An offered mission draws an
 * order from that business and activates a waiting spot, which carries a listener for the moment
 * the customer is served. Success through that listener and failure through the mission's callback
 * both end in `OnObjectiveFinished`, where the optional current order decides whether there is
 * still something to finish.
 */
#include "world/jobs/fastfood/FastFoodDelivery.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/modules/VehicleModules.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/jobs/fastfood/FastFoodDeliveryManager.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::FastFoodDeliverySpot) {}
ENGINE_DESCRIBE(App::FastFoodDeliverySpots) {}
ENGINE_DESCRIBE(App::FastFoodDeliveryDispatching) {
    ENGINE_FIELD(_deliveryPlace);
    ENGINE_FIELD(_deliveryType);
}

namespace App {

using engine::Payload;
using engine::Ref;

// A customer who no longer waits gets an empty spot, which takes the old one off his blackboard.
void FastFoodDeliverySpot::Brief(EnemyBlackboard& blackboard, bool isWaiting) const {
    blackboard.SetValue(EnemyBlackboardKey::JobSpot, isWaiting ? Sceneling() : Ref<engine::Sceneling>());
}

// A customer without the stopper module is left alone. He is sent to the delivery place if the
// truck has one, else to the truck itself, and the module is enabled only after its fields are
// filled.
void FastFoodDeliverySpot::BriefModule(EnemyAgent& customer) {
    const auto stopper = customer.GetAgentComponent<FastFoodDeliveryStopperAIModule>();
    if (!stopper) return;
    stopper->spot = this;
    stopper->targetHandle = deliveryPlace ? deliveryPlace : vehicle->Sceneling();
    stopper->carRigidbody = vehicle->FindComponent<engine::Body>();
    stopper->missionKey = missionKey;
    stopper->SetEnabled(true);
}

// Empties the listener before calling it, so a second call for the same delivery does nothing,
// even if it comes from inside the first.
void FastFoodDeliverySpot::CompleteDelivery() {
    if (const auto completed = std::exchange(onDeliveryCompleted, {})) completed();
}

Ref<FastFoodDeliverySpot> FastFoodDeliverySpots::ActivateRandomWaiter(int missionKey,
                                                                      const Ref<VehicleComponents>& vehicle,
                                                                      const Ref<engine::Sceneling>& deliveryPlace,
                                                                      engine::Listener<> onCompleted) {
    // Without a far spot the earlier target keeps its listener and its key, since nothing has been
    // written yet.
    const auto spot = GetRandomSpot().As<FastFoodDeliverySpot>();
    if (!spot) return {};
    spot->onDeliveryCompleted = std::move(onCompleted);
    spot->vehicle = vehicle;
    spot->missionKey = missionKey;
    spot->deliveryPlace = deliveryPlace;
    SetTarget(spot);
    return spot;
}

void FastFoodDeliveryDispatching::OnInitialize() {
    JobDispatchingBase::OnInitialize();
    fastFoodDeliverySpots = gameplayDirector ? gameplayDirector->GetManager<FastFoodDeliverySpots>() : nullptr;
}

void FastFoodDeliveryDispatching::OnSpawn() {
    JobDispatchingBase::OnSpawn();
    ServiceLocator::SubscribeMessage(MessageID::Player::VehicleEnter, this,
                                     &FastFoodDeliveryDispatching::OnPlayerEnter);
}

// Forgets the business, so that a truck spawned again has none until the player gets in, and
// `CanContinue` answers false until then.
void FastFoodDeliveryDispatching::OnDespawn() {
    JobDispatchingBase::OnDespawn();
    _deliveryService = {};
    ServiceLocator::UnsubscribeMessage(MessageID::Player::VehicleEnter, this,
                                       &FastFoodDeliveryDispatching::OnPlayerEnter);
}

// The message comes for any vehicle the player enters, so others are ignored; entering one does
// not clear the business found earlier. A kind without settings leaves the business empty.
void FastFoodDeliveryDispatching::OnPlayerEnter(const Payload&, const Payload& data) {
    if (data.As<VehicleComponents>() != vehicle) return;
    if (const auto businesses = gameplayDirector->Player()->GetAgentComponent<FastFoodDeliveryManager>())
        _deliveryService = businesses->GetService(_deliveryType);
}

std::string FastFoodDeliveryDispatching::GetJobText(bool) const {
    return _currentOrder ? LocalizationManager::GetLocalizedText(19393) : "";
}

void FastFoodDeliveryDispatching::SetRewards() { MissionManager()->SetRewards(MissionKey(), _currentOrder->Price()); }

// The order must be drawn before `InitMission`, since `GetJobText` answers an empty text without
// one. `ActivateRandomWaiter` in turn needs the mission key, so it comes after. Its result is used
// unchecked, which relies on the `HasFarSpot` test at the top.
void FastFoodDeliveryDispatching::OnOfferMission() {
    if (!fastFoodDeliverySpots || !fastFoodDeliverySpots->HasFarSpot()) return;
    // Kept apart from `_deliveryService`, which `OnDespawn` empties, so that the delivery is
    // credited to the business that took the order.
    m_OrderService = _deliveryService;
    _currentOrder = _deliveryService->GetOrder();
    m_JobLevel = 0; // no level line in the caption
    InitMission(GetJobText(true), [self = Ref(this)] { self->OnObjectiveFinished(false); });
    const auto spot = fastFoodDeliverySpots->ActivateRandomWaiter(MissionKey(), vehicle, _deliveryPlace,
                                                                  {this, [this] { OnObjectiveFinished(true); }});
    SetMapTarget(SettingsManager::GameSettings()->MapIconSettings.FastFoodMapIconDataform, spot->Sceneling());
    MissionManager()->SetRemainTime(MissionKey(), TIME_LIMIT);
    SetObstacleCarving(true);
}

// Finishes an order once: the first call clears it, and later ones return at the top. Only success
// sets the reward, passes a result text and counts the delivery.
void FastFoodDeliveryDispatching::OnObjectiveFinished(bool isSuccess) {
    if (!_currentOrder) return;
    isTargeted = false;
    std::optional<std::string> resultText;
    if (isSuccess) {
        SetRewards();
        resultText = _currentOrder->GetShortDescription();
        if (m_OrderService) m_OrderService->DeliverOrder(*_currentOrder);
    }
    // Cleared after its price and description have been read, but before `FinishMission`. Should
    // the callback given to `InitMission` run from there, it finds no order and cannot turn the
    // success into a failure.
    _currentOrder.reset();
    if (fastFoodDeliverySpots) fastFoodDeliverySpots->ReleaseTarget();
    MissionManager()->FinishMission(MissionKey(), isSuccess, resultText, targetNativeMapIcon);
    SetObstacleCarving(false);
}

}
