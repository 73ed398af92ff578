#pragma once
#include "world/jobs/CustomerSpot.h"
#include "world/jobs/JobDispatchingBase.h"
#include "world/jobs/fastfood/FastFoodDeliveryService.h"

namespace App {

class FastFoodDeliverySpot final : public CustomerSpot {
    ENGINE_TYPE(FastFoodDeliverySpot)
public:
    /// Called by the customer's AI when he has been served.
    void CompleteDelivery();

    engine::Ref<engine::Sceneling> deliveryPlace;
    engine::Listener<> onDeliveryCompleted;

private:
    void Brief(EnemyBlackboard& blackboard, bool isWaiting) const override;
    void BriefModule(EnemyAgent& customer) override;
};

class FastFoodDeliverySpots final : public CustomerSpots {
    ENGINE_TYPE(FastFoodDeliverySpots)
public:
    engine::Ref<FastFoodDeliverySpot> TargetSpot() const { return m_TargetSpot.As<FastFoodDeliverySpot>(); }
    /// Nothing when no spot is far enough away.
    engine::Ref<FastFoodDeliverySpot> ActivateRandomWaiter(int missionKey,
                                                           const engine::Ref<VehicleComponents>& vehicle,
                                                           const engine::Ref<engine::Sceneling>& deliveryPlace,
                                                           engine::Listener<> onCompleted);
};

/// The job of a food truck: brings the orders of the player's business to waiting customers.
class FastFoodDeliveryDispatching final : public JobDispatchingBase {
    ENGINE_TYPE(FastFoodDeliveryDispatching)
public:
    MissionJobType JobType() const override { return MissionJobType::FoodTruck; }
    /// Empty until the player gets into this truck.
    const engine::Ref<FastFoodDeliveryService>& Service() const { return _deliveryService; }
    /// Where customers are served.
    engine::Ref<engine::Sceneling> CustomerPlace() const { return _deliveryPlace ? _deliveryPlace : Sceneling(); }
    void OnObjectiveFinished(bool isSuccess);

private:
    static constexpr float TIME_LIMIT = 120; ///< seconds

    void OnInitialize() override;
    void OnSpawn() override;
    void OnDespawn() override;
    bool CanContinue() const override { return JobDispatchingBase::CanContinue() && _deliveryService; }
    void OnOfferMission() override;
    void SetRewards() override;
    std::string GetJobText(bool isStart) const override;
    void OnPlayerEnter(const engine::Payload& sender, const engine::Payload& data);

    engine::Ref<engine::Sceneling> _deliveryPlace;
    FastFoodDeliveryType _deliveryType{};

    engine::Ref<FastFoodDeliverySpots> fastFoodDeliverySpots; ///< missing in scenes without the job
    engine::Ref<FastFoodDeliveryService> _deliveryService;
    engine::Ref<FastFoodDeliveryService> m_OrderService; ///< took the current order
    std::optional<Order> _currentOrder;
};

}
