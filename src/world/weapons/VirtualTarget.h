#pragma once
#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
struct Ray;
}

namespace App {

class GameplayDirector;

/// The point under the crosshair that is aimed at: its object stands there.
class VirtualTarget final : public engine::Component {
    ENGINE_TYPE(VirtualTarget)
public:
    /// Without a crosshair, and while a scope has hidden it, the middle of the picture counts.
    void Initialize(const engine::Ref<engine::Camera>& camera, const engine::Ref<engine::Sceneling>& crosshair);
    /// From the camera through the crosshair.
    engine::Ray Aim() const;
    engine::Vector3 GetDirection() const;
    /// The unit vector to the point that is aimed at; `fallback` when that is the sky.
    engine::Vector3 DirectionFrom(engine::Vector3 from, engine::Vector3 fallback) const;
    /// Of the ground alone; zero where there is none.
    engine::Vector3 GetGroundHitPoint();
    const engine::RayHit& Hit() const { return hit; }

    bool Hitting = false; ///< something is aimed at, not the sky

private:
    void OnPhysicsStep(float step) override;

    engine::RayHit hit;
    engine::Ref<engine::Sceneling> crossHair;
    engine::Ref<engine::Camera> _camera;
    engine::Ref<GameplayDirector> m_Director; ///< may be missing
};

}
