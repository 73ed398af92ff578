#pragma once
#include "engine/scene/Component.h"

namespace engine {

class DemoCar;

/// Lets the player's walker get into the nearest car with E, drive it, and get out again.
class DemoRider final : public Component {
    ENGINE_TYPE(DemoRider)
public:
    /// Nothing while on foot.
    const Ref<DemoCar>& Car() const { return m_Car; }
    void GetIn(const Ref<DemoCar>& car);
    /// Beside the car, where there is room. Out of a fast one it tumbles.
    void GetOut();

private:
    void OnFrame(float delta) override;
    Ref<DemoCar> NearestCar() const;
    /// On foot, or sitting: what walks and collides is off then.
    void SetOnFoot(bool isOnFoot);

    float m_Reach = 3.5f;         ///< metres to the middle of a car
    Ref<DemoCar> m_Car;
};

}
