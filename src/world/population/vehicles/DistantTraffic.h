#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "world/population/Veil.h"

namespace engine {
class Blueprint;
class DrawList;
struct View;
}

namespace App {

class Road;
class RoadSegment;
class RoadsContainer;
class TrafficRoute;
class VehicleComponents;
class VehicleSpawner;

/// The traffic beyond the reach of the spawner, as it is seen from the air, from roofs and down long streets. Its cars
/// are simple shapes that follow the lanes, and fade out where real ones are.
class DistantTraffic final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(DistantTraffic)
public:
    int GetOrder() const override { return InitOrder::VehicleSpawners; }
    bool CanUpdate() const override { return !m_Cars.empty(); }
    void Update(float seconds) override;

private:
    struct Car {
        engine::Ref<engine::Sceneling> object;
        engine::Ref<App::RoadSegment> segment;
        engine::Ref<TrafficRoute> route, next; ///< without a route it waits for a place
        float along = 0;                       ///< metres from the lane's start
        float speed = 0;                       ///< metres per second
        float wait = 0;                        ///< seconds at a crossing
        float opacity = 1;
        bool isLeaving = false;
        Veil veil;
    };

    struct RealCar {
        engine::Vector3 place;
        bool isDriven = false;
    };

    void OnRun() override;
    void OnDeinitialize() override { m_Cars.clear(); }
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;

    void Drive(Car& car, float seconds);
    void ChooseNext(Car& car) const;
    /// Whether somebody is so close before it on its lane, or crosses the next one, that it has to stop.
    bool IsHeldUp(const Car& car) const;
    float Nearest(engine::Vector3 place) const;
    bool IsAmongRealOnes(engine::Vector3 place) const;
    Car* FindSpare();
    void Show(Car& car, float seconds) const;
    void DrawLamps(engine::DrawList& list, const engine::View& view) const;
    void Put(Car& car, const engine::Ref<TrafficRoute>& route, float along) const;
    static void Remove(Car& car);
    /// Sends one that nobody sees to a road that he sees.
    void Refill();
    bool IsAhead(engine::Vector3 place, float halfAngle) const;
    float FromHero(const Car& car) const;
    float Draw() const; ///< from 0 up to 1

    engine::List<engine::Held<engine::Blueprint>> m_Shapes;
    engine::List<engine::Held<engine::Material>> m_Paints; ///< for shapes whose second material is their paintwork
    engine::Held<engine::Material> m_LampGlow;             ///< of their lamps after dark; may be missing
    float m_Share = 1.3f; ///< how many there are for each real one that the quality allows

    std::vector<Car> m_Cars;
    engine::List<engine::Ref<Road>> m_Roads;
    engine::Ref<VehicleSpawner> m_Spawner;
    engine::List<engine::Ref<VehicleComponents>> m_Vehicles; ///< the real ones
    std::vector<RealCar> m_RealCars;
    mutable std::minstd_rand m_Chance; ///< its own: what is far away changes nothing near by
    size_t m_Next = 0;                 ///< whom it looks at next, when it needs one
    float m_UntilRefill = 0;           ///< seconds
};

}
