#pragma once
// What mechs, robots and ridden animals have in common.
#include "engine/audio/AudioClip.h"
#include "engine/physics/Body.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/ragdoll/BodyHold.h"

namespace App {

using AudioClips = engine::List<engine::Held<engine::AudioClip>>;

/// A random clip, never the same twice in a row; nothing from an empty list.
engine::Held<engine::AudioClip> GetNextSound(AudioClips& clips);

/// The stick in the horizontal plane of `view`. It is shorter than the stick when the view is pitched.
engine::Vector3 ViewRelativeDirection(const engine::Sceneling& view, engine::Vector2 move);

/// Turns a body by a share of the way to a direction, unless that is zero.
void TurnBodyTowards(engine::Body& body, engine::Vector3 direction, float share);

/// Movement input that lapses unless it is renewed.
class WalkInput {
public:
    void Set(float x, float y);
    /// At the end of each physics step.
    void Age(float step);
    engine::Vector2 Value() const { return move; }

private:
    engine::Vector2 move;
    float cleanTimer = 0; ///< seconds left
};

/// Lets a body tumble for a while.
class BodyParalysis {
public:
    void Start(engine::Body& body, float seconds);
    /// Whether it still lasts; restores the constraints once it is over.
    bool Update();
    /// Ends it early.
    void Stop();

private:
    DurationTimer paralyzeTimer{TimeType::Fixed};
    BodyHold m_Hold; ///< a power may hold the body for longer or shorter
};

/// The footprint with which a walker looks for the ground.
struct GroundProbe {
    ENGINE_RECORD(GroundProbe)
    /// The nearest point below, from 1 m above the walker's origin.
    std::optional<engine::Vector3> Cast(const engine::Ref<engine::Sceneling>& walker, float distance) const;
    /// The same, but only within 1 m below the origin.
    std::optional<engine::Vector3> FindFooting(const engine::Ref<engine::Sceneling>& walker, float distance) const;

    engine::Vector3 extents{0.75f, 0.05f, 0.75f}; ///< metres; the box that is cast is twice as large
};

/// Paces the footstep sounds.
class StepClock {
public:
    /// The clip to play now, if a step is due.
    engine::Held<engine::AudioClip> Advance(float step, bool isMoving, float interval, AudioClips& clips);

private:
    float nextStepTime = 0; ///< seconds left
};

}
