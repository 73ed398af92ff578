#pragma once
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class Particles;
}

namespace App {

class AbilityWaterSnake;
class SplineBender;

/// A snake of water that grows out of a puddle and slides along a randomly coiled curve to its target. The power itself
/// uses `WaterBendingPath`.
class WaterSnake final : public engine::Component {
    ENGINE_TYPE(WaterSnake)
public:
    /// The power, if any, strikes at the arrival.
    void WaterBend(engine::Vector3 target, const engine::Ref<AbilityWaterSnake>& ability);

private:
    void ConfigureSpline();
    void PushToPool();
    engine::Runlet Runlet_WaterBend(engine::Vector3 target, engine::Ref<AbilityWaterSnake> ability);

    float _PointCount = 4;                   ///< nodes of the coil, rounded up
    float _Radius = 2;                       ///< metres of the coil
    engine::Vector3 _Scale{1, 1, 6};         ///< of the mesh, whose length lies along z
    engine::Ref<SplineBender> _ContortAlong; ///< on a child that is neither turned nor scaled
    float _SpeedDelta = 1, _AnimSpeed = 10;  ///< their product is the acceleration in metres a second squared
    engine::Ref<engine::Particles> _PuddleParticle, _SplashParticle;
    float _SplashActivationOffset = 0; ///< metres after the head's arrival at which the splash starts
    float _PuddleScaleSpeed = 3;       ///< full sizes a second
    engine::Vector3 _target;
    std::optional<engine::Vector3> m_PuddleScale; ///< as authored
};

}
