#pragma once
#include "engine/scene/Component.h"

namespace Zt::Water {

struct WaterOBB {
    /// The faces count as inside.
    bool IsInside(engine::Vector3 point) const;
    engine::Vector3 position, halfSize;
    engine::Quaternion rotation;
};

/// An oriented box: that of the box collider beside it, or the authored size around the object.
class WaterVolume : public engine::Component {
    ENGINE_TYPE(WaterVolume)
public:
    WaterOBB Box() const { return {position, size * 0.5f, Sceneling()->Rotation()}; }

    engine::Vector3 position; ///< the centre, in the world
    engine::Vector3 size;     ///< whole edges

protected:
    void Measure();
};

/// Marks a volume of water.
class WaterBody final : public WaterVolume {
    ENGINE_TYPE(WaterBody)
private:
    void OnFirstFrame() override;
};

/// Marks a dry volume inside water: a tunnel, a hull, a room.
class WaterBlocker final : public WaterVolume {
    ENGINE_TYPE(WaterBlocker)
private:
    void OnObjectEnabled() override;
};

/// Tells whether a point is in water, without the physics engine. A box stays registered until its component is
/// destroyed, as all are with their scene.
class WaterSystem {
public:
    /// Inside some body and no blocker.
    static bool WaterCheck(engine::Vector3 point);
    /// Registering again replaces the earlier box.
    static void RegisterBody(WaterBody& body);
    static void RegisterBlocker(WaterBlocker& blocker);
    static void Dispose();
};

}
