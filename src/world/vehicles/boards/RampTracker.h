#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"

namespace engine {
struct WheelContact;
}

namespace App {

/// The shape of a vert ramp, in its own space.
class RampData final : public engine::Asset {
    ENGINE_TYPE(RampData)
public:
    engine::Vector3 vertNormal;     ///< out of the vertical face
    engine::Vector3 copingPosition; ///< on the lip
    float minVertY = 0;             ///< metres; the vertical part begins here
    bool isCorner = false;
};

/// On a ramp's collider.
class VertRamp final : public engine::Component {
    ENGINE_TYPE(VertRamp)
public:
    // In world space
    engine::Vector3 TranslateCopingPosition() const { return Sceneling()->PointToWorld(rampData->copingPosition); }
    engine::Vector3 TranslateVertNormal() const { return Sceneling()->DirectionToWorld(rampData->vertNormal).Unit(); }
    engine::Vector3 TranslateMinVertPoint() const { return Sceneling()->PointToWorld({0, rampData->minVertY, 0}); }
    float TranslateMinVertY() const { return TranslateMinVertPoint().y; }
    float TranslateVertY(float y) const { return Sceneling()->PointToWorld({0, y, 0}).y; }

    engine::Held<RampData> rampData;
};

/// The grid that a skatepark's ramps stand on.
class SkateparkGrid final : public engine::Component {
    ENGINE_TYPE(SkateparkGrid)
public:
    float columnSize = 1; ///< metres
};

struct VertJumpData {
    bool isVertJump = false;
    engine::Vector3 vertNormal, jumpDirection;
    bool isCorner = false;
};

/// Knows the vert ramp that a skateboard touched last.
class RampTracker final : public engine::Component {
    ENGINE_TYPE(RampTracker)
public:
    void Clear();
    void MarkHit(const engine::WheelContact& contact);
    bool RampTracked() const { return bool(ramp); }
    /// Higher than the lip of a tracked ramp.
    bool IsAboveRamp() const;
    /// The nearest point from which the board falls back onto the ramp's face.
    engine::Vector3 GetVertAirPosition() const;
    VertJumpData ResolveJump() const;

private:
    float minVertOffset = 0.2f, maxVertOffset = 0.5f; ///< metres in front of the lip
    float maxSpeed = 25;                              ///< metres per second towards the ramp
    float minVertY = 0;                               ///< metres up the ramp at which a jump is vertical at that speed
    engine::Ref<VertRamp> ramp;
    engine::Ref<engine::Collider> _collider;
};

}
