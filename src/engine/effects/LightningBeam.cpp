/*
 * Casts once in each late frame from the object, stores the end point, moves the impact object
 * there and raises the event on a hit. Collecting later draws from the object to that stored end.
 * The kinks come from a hash of phase and strand, so a shape holds until the whole part of the
 * phase changes.
 */
#include "engine/effects/LightningBeam.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(engine::LightningBeam) {
    ENGINE_FIELD(m_MaxLength);
    ENGINE_FIELD(m_Direction);
    ENGINE_FIELD(m_Layers);
    ENGINE_FIELD(m_RayRadius);
    ENGINE_FIELD(m_HitsTriggers);
    ENGINE_FIELD(m_WidthScale);
    ENGINE_FIELD(m_Strands);
    ENGINE_FIELD(m_Jitter);
    ENGINE_FIELD(m_Step);
    ENGINE_FIELD(m_Rate);
    ENGINE_FIELD(m_Impact);
    type.Order(engine::Hook::LateFrame, 300); // after whatever aims it
}

namespace engine {
namespace {

constexpr int MostKinks = 96;

/// -1..1. A hash, so that drawing does not use up the game's random numbers.
float BoltNoise(uint32_t seed) {
    seed = (seed ^ seed >> 16) * 0x7feb352dU;
    seed = (seed ^ seed >> 15) * 0x846ca68bU;
    return float((seed ^ seed >> 16) & 0xffff) / 32767.5f - 1;
}

}

void LightningBeam::OnObjectEnabled() {
    Band::OnObjectEnabled();
    // With no length yet, nothing is drawn towards the end of an earlier use before the first
    // cast.
    m_End = Sceneling()->Position();
}

void LightningBeam::OnLateFrame(float deltaTime) {
    m_Phase = Repeat(m_Phase + m_Rate * deltaTime, 4096);
    const Vector3 start = Sceneling()->Position();
    const Vector3 direction = m_Direction == Vector3::Zero ? Sceneling()->Forward() : m_Direction.Unit();
    const Filter filter{.layers = m_Layers, .hitsTriggers = m_HitsTriggers, .without = Sceneling()->Root()};
    const RayHit hit = m_RayRadius > 0 ? Physics::CastSphere(start, m_RayRadius, direction, m_MaxLength, filter)
                                       : Physics::CastRay(start, direction, m_MaxLength, filter);
    // A sphere's distance is how far its centre travels, so the radius is added: 5 m with a radius
    // of 0.2 ends at 5.2.
    m_End = start + direction * (hit ? hit.distance + m_RayRadius : m_MaxLength);
    if (m_Impact) {
        m_Impact->SetPose(m_End, Quaternion::Look(-direction));
        m_Impact->SetActive(bool(hit));
    }
    if (hit) Hit.Raise(hit, direction);
}

Bounds LightningBeam::WorldBounds() const {
    const std::array ends{Sceneling()->Position(), m_End};
    Bounds bounds = Around(ends);
    bounds.Grow((m_Jitter * 2 + m_Width) * m_WidthScale);
    return bounds;
}

void LightningBeam::Collect(DrawList& list, const View& view) {
    const Vector3 start = Sceneling()->Position(), way = m_End - start;
    if (way == Vector3::Zero) return;
    const Quaternion across = Quaternion::Look(way);
    // 10 m at a step of 0.5 gives 20 kinks. Beyond 48 m the upper limit holds and the kinks move
    // apart.
    const int kinks = std::clamp(int(way.Length() / std::max(m_Step, 0.01f)), 4, MostKinks);
    std::array<Vector3, MostKinks + 1> points;
    const float width = m_Width;
    for (int strand = 0; strand < m_Strands; ++strand) {
        // A strand uses at most 194 numbers of its 256, and 16 strands fit before the seeds of the
        // next phase begin.
        const uint32_t seed = (uint32_t(m_Phase) * 16 + uint32_t(strand)) * 256;
        for (int i = 0; i <= kinks; ++i) {
            const float freedom = std::min({float(i), float(kinks - i), 3.0f}) / 3; // pinned at both ends
            const Vector3 stray{BoltNoise(seed + 2 * uint32_t(i)), BoltNoise(seed + 2 * uint32_t(i) + 1), 0};
            points[size_t(i)] = start + way * (float(i) / float(kinks)) +
                                across * stray * (m_Jitter * m_WidthScale * freedom * (strand ? 1.6f : 1));
        }
        // Draw reads the width from the member, so it is changed for each strand and must be
        // restored after the loop.
        m_Width = width * m_WidthScale * (strand ? 0.5f : 1);
        Draw(list, view, std::span(points).first(size_t(kinks) + 1));
    }
    m_Width = width;
}

}
