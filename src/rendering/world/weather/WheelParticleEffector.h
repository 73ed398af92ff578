#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Throws spray from a wheel where the road is wet.
class WheelParticleEffector final : public engine::Component {
    ENGINE_TYPE(WheelParticleEffector)
};

/// Holds the spray settings of a scene that has weather.
class WheelEffectsManager final : public engine::Component {
    ENGINE_TYPE(WheelEffectsManager)
public:
    /// Nothing when the scene has none.
    static engine::Ref<WheelEffectsManager> Instance();
    /// Gives the effector the manager's `Data`.
    void Equip(const engine::Ref<WheelParticleEffector>& effector) const;
};

}
