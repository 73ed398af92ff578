/*
 * Gives walking vehicles their common pieces: steering relative to a view, stick input that
 * expires, a timed spell in which the body tumbles, a ground probe and a footstep timer. The
 * pieces don't know each other; the owner joins them in its physics step. It reads the input first
 * and ages it last, so that a fresh value is used before it can lapse.
 */
#include "world/vehicles/heavy/Walker.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"

ENGINE_DESCRIBE(App::GroundProbe) { ENGINE_FIELD(extents); }

namespace App {

using engine::Ref, engine::Vector2, engine::Vector3;

engine::Held<engine::AudioClip> GetNextSound(AudioClips& clips) {
    if (clips.IsEmpty()) return {};
    // Slot 0 holds the clip played last, so the draw starts at slot 1 and the old clip moves to
    // the slot drawn. A single clip skips the swap and repeats.
    if (clips.Count() > 1) std::swap(clips[0], clips[engine::Random::Range(1, clips.Count())]);
    return clips[0];
}

Vector3 ViewRelativeDirection(const engine::Sceneling& view, Vector2 move) {
    return view.Forward().Flat() * move.y + view.Right().Flat() * move.x;
}

void TurnBodyTowards(engine::Body& body, Vector3 direction, float share) {
    if (direction != Vector3::Zero)
        body.MoveTo(body.Position(), Lerp(body.Rotation(), engine::Quaternion::Look(direction), share));
}

void WalkInput::Set(float x, float y) {
    move = {x, y};
    // Full diagonal (1, 1) becomes about (0.71, 0.71), so it is no faster than straight ahead;
    // shorter input keeps its length.
    if (move.Length() > 1) move = move.Unit();
    cleanTimer = 0.25f;
}

void WalkInput::Age(float step) {
    cleanTimer = std::max(cleanTimer - step, 0.0f);
    if (cleanTimer == 0) move = {};
}

void BodyParalysis::Start(engine::Body& body, float seconds) {
    if (!m_Hold) (m_Hold = BodyHold(body.Sceneling())).SetFrozen(&body, engine::Freeze::Nothing);
    paralyzeTimer.Run(seconds);
}

bool BodyParalysis::Update() {
    if (paralyzeTimer.Done()) Stop();
    return paralyzeTimer.Running();
}

void BodyParalysis::Stop() {
    paralyzeTimer.Stop();
    m_Hold.Release();
}

std::optional<Vector3> GroundProbe::Cast(const Ref<engine::Sceneling>& walker, float distance) const {
    constexpr auto layerMask = LayerMasks::Of({Layers::Ground, Layers::Climbable, Layers::Impact, Layers::Enemy});
    std::array<engine::RayHit, 16> hits;
    const int count =
        engine::Physics::CastBox(hits, walker->Position() + Vector3::Up, extents * 2, walker->Rotation(), Vector3::Down,
                                 distance, {.layers = layerMask, .hitsTriggers = false, .without = walker});
    for (int i = 0; i < count; ++i)
        if (hits[i].distance > 0) return hits[i].point; // what the box starts in is a wall beside it
    return {};
}

std::optional<Vector3> GroundProbe::FindFooting(const Ref<engine::Sceneling>& walker, float distance) const {
    const auto ground = Cast(walker, distance);
    // With a distance of 5, ground 3 m below is hit by the cast but rejected here.
    return ground && walker->Position().y - ground->y <= 1 ? ground : std::nullopt;
}

engine::Held<engine::AudioClip> StepClock::Advance(float step, bool isMoving, float interval, AudioClips& clips) {
    // It also runs down while standing, so after a long enough pause the first step sounds at
    // once.
    nextStepTime = std::max(nextStepTime - step, 0.0f);
    if (!isMoving || nextStepTime > 0) return {};
    nextStepTime = interval;
    return GetNextSound(clips);
}

}
