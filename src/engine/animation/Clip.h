#pragma once
#include "engine/animation/Skeleton.h"

namespace engine {

struct FittedClip;
class Sceneling;

/// A piece of movement: keys for bones, 30 a second, and events on the way.
class Clip final : public Asset {
    ENGINE_TYPE(Clip)
public:
    static constexpr float FramesPerSecond = 30;

    struct Marker {
        float time = 0;        ///< seconds
        std::string operation; ///< described, of any component on the animated object
        std::string argument;  ///< JSON, empty without one
    };
    /// A number over the clip's time that animators hand to the parameter of the same name.
    struct Curve {
        engine::Name name;
        std::vector<float> keys; ///< one a frame
    };

    float length = 0; ///< seconds
    int frameCount = 1;
    bool isLooping = false;
    Held<Skeleton> skeleton; ///< of the figure it was made on

    // Keys of one frame lie side by side: frame * bones.size() + place in that list
    std::vector<int> turnedBones, movedBones, scaledBones; ///< into `skeleton`, ascending
    std::vector<Quaternion> rotations;
    std::vector<Vector3> positions, scales;
    std::vector<Marker> markers; ///< ascending by time
    std::vector<Curve> curves;

    /// How far the curve of this name lies from `rest` at a share of the length; 0 without one.
    float CurveAt(engine::Name name, double at, float rest) const;
    /// Calls what stands between two shares of the length, whose whole numbers count loops; at the very start also what
    /// stands there.
    void TellMarkers(Sceneling& object, double from, double to, bool isStart) const;

    /// Its layouts by the hash of each skeleton that played it.
    mutable std::vector<std::pair<uint64_t, std::shared_ptr<FittedClip>>> fitted;

private:
    void Tell(Sceneling& object, const Marker& marker) const;
};

}
