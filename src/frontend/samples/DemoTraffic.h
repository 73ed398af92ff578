#pragma once
#include "engine/core/List.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {

class DemoCar;

/// Drives its car from place to place for ever, slowly round bends, and waits for anything in its way.
class DemoTraffic final : public Component {
    ENGINE_TYPE(DemoTraffic)
public:
    /// Before its first frame.
    void SetWay(List<Vector3> way) { m_Way = std::move(way); }

private:
    void OnFirstFrame() override;
    void OnPhysicsStep(float step) override;
    bool IsBlocked(Vector3 way, float speed) const;

    List<Vector3> m_Way; ///< metres, in the space of its object's parent; the last place leads to the first
    float m_Speed = 8;   ///< metres a second, where the road is straight
    Ref<DemoCar> m_Car;
    int m_Next = 0;
    float m_Waiting = 0; ///< seconds it has stood before something
};

}
