#pragma once
#include "engine/scene/Blueprint.h"

namespace App {

/// Moves a trail effect from one point to another at a constant speed.
class PathTrailRenderer final : public engine::Component {
    ENGINE_TYPE(PathTrailRenderer)
public:
    /// Draws the path of a hitscan shot with a pooled instance of the template, which goes back after three seconds.
    static void Draw(const engine::Held<engine::Blueprint>& blueprint, engine::Vector3 from, engine::Vector3 to);

    void RenderPath(engine::Vector3 from, engine::Vector3 end);

private:
    void OnFrame(float deltaTime) override;

    float speed = 5;              ///< metres per second
    bool destroyOnFinish = false; ///< goes back to its pool, or is destroyed, after it has arrived
    float destroyDellay = 3;      ///< seconds
    engine::Vector3 to;
    bool m_IsMoving = false;
};

}
