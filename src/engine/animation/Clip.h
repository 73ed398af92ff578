#pragma once
#include "engine/animation/Skeleton.h"

namespace engine {

struct RetargetedClip;
class Sceneling;

/// A rotation key in eight bytes, exact to 0.005 degrees.
struct RotationKey {
    static constexpr float One = 32767;
    std::array<int16_t, 4> parts{0, 0, 0, int16_t(One)}; ///< x, y, z, w

    RotationKey() = default;
    RotationKey(Quaternion q) {
        const auto pack = [](float v) { return int16_t(std::lrint(std::clamp(v, -1.0f, 1.0f) * One)); };
        parts = {pack(q.x), pack(q.y), pack(q.z), pack(q.w)};
    }
    operator Quaternion() const { return {parts[0] / One, parts[1] / One, parts[2] / One, parts[3] / One}; }
};

/// An animation clip: bone keys at 30 Hz, and events.
class Clip final : public Asset {
    ENGINE_TYPE(Clip)
public:
    static constexpr float FramesPerSecond = 30;

    struct Marker {
        float time = 0;        ///< seconds
        std::string operation; ///< described, of any component on the animated object
        std::string argument;  ///< JSON, empty without one
    };
    /// A float curve that drives the animator parameter of the same name.
    struct Curve {
        engine::Name name;
        std::vector<float> keys; ///< one a frame
    };

    float length = 0; ///< seconds
    int frameCount = 1;
    bool isLooping = false;
    Held<Skeleton> skeleton; ///< the skeleton it was authored on

    // Keys are stored frame by frame: frame * bones.size() + index in that list
    std::vector<int> turnedBones, movedBones, scaledBones; ///< into `skeleton`, ascending
    std::vector<RotationKey> rotations;
    std::vector<Vector3> positions, scales;
    std::vector<Marker> markers; ///< ascending by time
    std::vector<Curve> curves;

    /// The named curve's difference from `rest` at a normalized time; 0 without such a curve.
    float CurveAt(engine::Name name, double at, float rest) const;
    /// Fires the events between two normalized times (the integer part counts loops); at the very start, also those at
    /// time 0.
    void FireEvents(Sceneling& object, double from, double to, bool isStart) const;

    /// Retargeted copies, by skeleton hash.
    mutable std::vector<std::pair<uint64_t, std::shared_ptr<RetargetedClip>>> fitted;

private:
    void Tell(Sceneling& object, const Marker& marker) const;
};

}
