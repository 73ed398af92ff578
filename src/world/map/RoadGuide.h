#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"
#include "foundation/records/MapIconDataform.h"

namespace App {

class HUDRadar;

/// Dots on the maps along the streets, from the car that the hero drives to his goal. Stands beside the `HUDRadar`.
class RoadGuide final : public engine::Component {
    ENGINE_TYPE(RoadGuide)
public:
    static constexpr float Step = 10; ///< metres between two dots

    /// Along the lanes, a point each step; empty when no street leads there.
    static std::vector<engine::Vector3> FindWay(const engine::Sceneling& car, engine::Vector3 goal);

private:
    void OnFrame(float deltaTime) override;
    void OnObjectDisabled() override { ShowDots(0); }
    void Follow(const engine::Sceneling& car, engine::Vector3 goal);
    void ShowDots(int count);

    engine::Ref<HUDRadar> m_Radar;
    engine::Held<Zt::Map::MapIconDataform> m_Icon;
    engine::List<engine::Ref<engine::Sceneling>> m_Dots;
    std::vector<engine::Vector3> m_Way; ///< from the car on
    engine::Vector3 m_Goal;
    float m_UntilCheck = 0; ///< seconds
};

}
