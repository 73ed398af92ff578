/*
 * Simulates particle emitters and draws them as quads or meshes. Playing or emitting puts an
 * emitter on a shared list, and after the late phase each listed one that is not paused is
 * stepped: particles age and move, new ones are thrown, then bounds are found, hits reported and a
 * finished emitter ended. Collecting reads the state that this leaves. Local emitters keep
 * positions and velocities in the object's space, others in the world, so the steps convert
 * wherever the two meet.
 */
#include "engine/effects/Particles.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/effects/GroundBelow.h"
#include "engine/effects/Quads.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/render/Drawing.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/Hooks.h"
#include "engine/scene/Profiled.h"

namespace engine {

namespace {

std::vector<Particles*> s_Running;  ///< play, or have something in the air
constexpr float LongestStep = 0.1f; ///< seconds
constexpr float LongestPast = 30;   ///< seconds; upper limit on what a prewarmed one simulates

const AtPhase
    s_Step(Phase::AfterLate, "particles", [](float delta) { Particles::StepAll(delta, Time::UnscaledDelta()); }, 100);

// One factor for an uneven scale: 2, 2 and -5 give 3.
float Size(const Sceneling& object) {
    const Vector3 scale = object.Scale();
    return (std::abs(scale.x) + std::abs(scale.y) + std::abs(scale.z)) / 3;
}

/// Slow swirls that neighbours share.
Vector3 Swirl(Vector3 at, float time) {
    // No component depends on the coordinate along its own axis, so the flow does not gather
    // particles in some places and thin them out in others.
    return {PerlinNoise(at.y * 0.7f + 7, at.z * 0.7f + time) - 0.5f,
            PerlinNoise(at.z * 0.7f + 31, at.x * 0.7f + time) - 0.5f,
            PerlinNoise(at.x * 0.7f + 63, at.y * 0.7f + time) - 0.5f};
}

/// A picture that faces the camera would end in a straight line where it enters the ground: it stands on it, as high as
/// before and flatter. Returns how much of it is left to see, 0..1, as its middle sinks in.
float StandOnGround(std::array<Vector3, 4>& corners, Vector3 middle, float half) {
    constexpr float Sunk = 0.15f, Flattest = 0.5f; // of the half height: soft shapes have faded there
    // With half 1, ground at 0 and the middle at 0.2, the sunk ground is -0.15 and `inside` 0.65.
    // The picture is flattened to 0.675, so it now reaches from -0.15 to 1.2, where its top was
    // before. Where no ground was found the height is so low that the picture stays as it is.
    const float ground = GroundBelow(middle) - half * Sunk, inside = (ground - middle.y) / half + 1;
    if (inside <= 0 || inside >= 2) return 1; // all of it is above, or hidden, or beyond a roof's edge
    const float flatter = std::max(1 - inside / 2, Flattest), now = ground + half * flatter;
    for (Vector3& corner : corners) corner.y = now + (corner.y - middle.y) * flatter;
    return Clamp01(3 - 2 * inside);
}

/// Opacity of a picture that faces the camera: the nearest ones of a cloud would fill the whole view.
float RoomFor(float half, float distance) {
    constexpr float Gone = 1.3f, Whole = 2.8f; // times as far away as half of its size
    // For a half size of 1 m, a picture is gone at 1.3 m, half opaque at 2.05 m and whole from 2.8
    // m on.
    return half > 0 ? Clamp01((distance / half - Gone) / (Whole - Gone)) : 0;
}

}

std::string CustomValue<Between>::ToText(const Between& b) { return Format("[{0}, {1}]", b.low, b.high); }

void CustomValue<Between>::FromText(Between& between, std::string_view json) {
    const JsonDocument document{std::string(json)};
    const Json root = document.Root();
    if (root.IsNumber())
        between = root.Float();
    else if (root.IsList() && root.Count() == 2)
        between = {root[0].Float(), root[1].Float()};
    else
        root.Fail("one number, or two in brackets");
}

// Equal ends draw no random number.
float Between::Pick() const { return low == high ? low : Random::Range(low, high); }

// The running list holds plain pointers, so none may outlive its emitter.
Particles::~Particles() {
    if (m_IsListed) std::erase(s_Running, this);
}

void Particles::OnObjectEnabled() {
    Renderer::OnObjectEnabled();
    m_IsIn = true;
    if (m_PlaysByItself) Play(false);
}

void Particles::OnObjectDisabled() {
    Renderer::OnObjectDisabled();
    OnMarkedDestroyed();
}

// Also runs on disabling. With `m_IsIn` off, playing and emitting do nothing until the object is
// shown again.
void Particles::OnMarkedDestroyed() {
    Renderer::OnMarkedDestroyed();
    m_IsIn = m_IsPlaying = m_IsPaused = false;
    m_Particles.clear();
    if (std::exchange(m_IsListed, false)) std::erase(s_Running, this);
}

// The cast lets const queries such as `IsAlive` share this walk with calls that change the
// emitter. References are checked one by one, since a call may destroy a later emitter.
template <class F>
void Particles::Each(bool withChildren, F&& call) const {
    if (!withChildren) return call(const_cast<Particles&>(*this));
    List<Ref<Particles>> all;
    Sceneling()->FindAllInChildren(all);
    for (const Ref<Particles>& particles : all)
        if (particles) call(*particles);
}

// The flag keeps an emitter from being listed twice, which would step it twice in a frame.
void Particles::Join() {
    if (m_IsIn && !std::exchange(m_IsListed, true)) s_Running.push_back(this);
}

// Resumes a paused emitter, and leaves the clock of one that already plays alone.
void Particles::Play(bool withChildren) {
    Each(withChildren, [](Particles& p) {
        if (!p.m_IsIn) return;
        p.m_IsPaused = false;
        if (p.m_IsPlaying) return;
        p.m_IsPlaying = true;
        p.m_Waiting = p.m_Delay;
        p.m_Time = p.m_Owed = 0;
        p.m_IsFresh = true;
        p.Join();
        // Simulates one duration ahead, so a loop of 5 s takes about fifty steps at once. It is
        // skipped while particles of an earlier run still fly, as they would age by all of that
        // time.
        if (p.m_IsPrewarmed && p.m_Loops && p.m_Particles.empty()) p.Step(std::min(p.m_Duration, LongestPast));
    });
}

// Unless cleared, particles in the air fly on. The end is not handled here but in the next step
// that finds nothing left, which is why the pause is lifted too: a paused emitter is not stepped.
void Particles::Stop(bool withChildren, bool clears) {
    Each(withChildren, [clears](Particles& p) {
        p.m_IsPlaying = p.m_IsPaused = false;
        if (clears) p.m_Particles.clear();
    });
}

void Particles::Pause(bool withChildren) {
    // An idle emitter is not marked, or particles emitted later would hang still until someone
    // resumed it.
    Each(withChildren, [](Particles& p) { p.m_IsPaused = p.m_IsPlaying || !p.m_Particles.empty(); });
}
void Particles::Clear(bool withChildren) {
    Each(withChildren, [](Particles& p) { p.m_Particles.clear(); });
}

bool Particles::IsAlive(bool withChildren) const {
    bool isAlive = false;
    Each(withChildren, [&](Particles& p) { isAlive |= p.m_IsPlaying || !p.m_Particles.empty(); });
    return isAlive;
}

void Particles::Emit(int count) {
    if (!m_IsIn) return;
    Join();
    // Makes the distance moved zero, so that these particles start at the object and not spread
    // along its path.
    m_LastPlace = Sceneling()->Position();
    Throw(count, 0);
    FindBounds();
}

// Takes world space and converts it for a local emitter. Whatever is left out is picked from the
// settings; the picks are evaluated even when a value is given. A full emitter ignores the call.
void Particles::EmitAt(Vector3 position, Vector3 velocity, std::optional<float> size, std::optional<Color> color,
                       std::optional<float> lifetime) {
    if (!m_IsIn || Count() >= m_Most) return;
    Join();
    if (m_IsLocal) {
        position = Sceneling()->PointToLocal(position);
        velocity = Sceneling()->DirectionToLocal(velocity);
    }
    m_Particles.push_back({position, velocity, color.value_or(Lerp(m_Color, m_OtherColor, Random::Value())), 0,
                           std::max(0.01f, lifetime.value_or(m_Lifetime.Pick())), size.value_or(m_Size.Pick()),
                           m_Rotation.Pick(), m_Spin.Pick(), ++m_Thrown});
    FindBounds();
}

void Particles::StepAll(float seconds, float unscaledSeconds) {
    static std::vector<Ref<Particles>> running; // callbacks may start and end others
    running.assign(s_Running.begin(), s_Running.end());
    // The copy may still name an emitter that a callback has just ended or hidden, hence the
    // second look at its flag.
    for (const Ref<Particles>& particles : running)
        if (particles && particles->m_IsListed && !particles->m_IsPaused)
            particles->Step(particles->m_IsUnscaled ? unscaledSeconds : seconds);
    running.clear();
}

// Splits long frames, 0.25 s into 0.1, 0.1 and 0.05, so that fast particles do not leap. Hits are
// told once all parts are done, and the end comes last because its listeners may destroy this
// object. A hit listener may already have hidden it, so the listing is checked again.
void Particles::Step(float seconds) {
    while (seconds > 0) {
        const float part = std::min(seconds, LongestStep);
        Advance(part);
        seconds -= part;
    }
    FindBounds();
    if (!m_Hits.empty()) TellHits();
    if (!m_IsPlaying && m_Particles.empty() && m_IsListed) End();
}

void Particles::Advance(float seconds) {
    // Moves the old particles first: new ones get their own share of this step when they are
    // thrown.
    Move(seconds);
    if (!m_IsPlaying) return;
    if (m_Waiting > 0) {
        m_Waiting -= seconds;
        return;
    }
    const Vector3 place = Sceneling()->Position();
    if (std::exchange(m_IsFresh, false)) m_LastPlace = place; // it may have been moved since it was started
    // Looping sets the time back to exactly zero, so the burst comes again in each round.
    if (m_Burst > 0 && m_Time == 0) Throw(m_Burst, 0);
    const float moved = Distance(place, m_LastPlace);
    // Fractions are carried over: at 25 a second and steps of 0.1 s, 2.5 are owed and 2 thrown,
    // then 3.0 are owed and 3 thrown. Movement below the least speed adds nothing.
    m_Owed += m_Rate * seconds + (moved < m_LeastSpeed * seconds ? 0 : m_RatePerMetre * moved);
    const int count = int(m_Owed);
    m_Owed -= float(count);
    Throw(count, seconds);
    m_LastPlace = place;
    m_Time += seconds;
    if (m_Time < m_Duration) return;
    if (m_Loops)
        m_Time = 0;
    else
        m_IsPlaying = false;
}

// Ages, removes and moves every particle by one part of a step, in the space in which its position
// is kept.
void Particles::Move(float seconds) {
    const Vector3 fall = Physics::Gravity() * m_Gravity,
                  gravity = m_IsLocal ? Sceneling()->DirectionToLocal(fall) : fall;
    // Not below zero, so that strong drag stops a particle instead of turning it round. A drag of
    // 5 over 0.1 s halves its velocity.
    const float kept = std::max(0.0f, 1 - m_Drag * seconds), time = float(Time::Now());
    for (size_t i = 0; i < m_Particles.size();) {
        Particle& p = m_Particles[i];
        if ((p.age += seconds) >= p.lifetime) {
            // The last particle fills the gap, so the index stays where it is to give that one its
            // step. This shuffles the order.
            p = m_Particles.back();
            m_Particles.pop_back();
            continue;
        }
        p.velocity = (p.velocity + gravity * seconds) * kept;
        // Wind, swirl, orbit and pull shift the place without entering the velocity, so they do
        // not build up, and quads that point along the velocity ignore them.
        Vector3 way = (p.velocity + m_Wind) * seconds;
        if (m_Turbulence > 0) way += Swirl(p.position, time) * (2 * m_Turbulence * seconds);
        if (m_Orbit != 0 || m_Pull != 0) way += Swing(p.position, seconds);
        if (m_Collides)
            Collide(p, way);
        else
            p.position += way;
        p.rotation += p.spin * seconds;
        ++i;
    }
}

/// How far orbit and pull move a particle.
Vector3 Particles::Swing(Vector3 position, float seconds) const {
    const Vector3 offset = m_IsLocal ? position : position - Sceneling()->Position();
    const Vector3 axis = m_IsLocal ? Vector3::Forward : Sceneling()->Forward();
    const Vector3 turned = Quaternion::AngleAxis(m_Orbit * seconds, axis) * offset;
    // Returns a shift, not a place. The pull shortens the turned offset but stops at the centre:
    // at 3 m/s over 0.1 s an offset of 2 m becomes 1.7, and one of 0.2 becomes zero. A negative
    // pull pushes outwards.
    return turned - turned.Unit() * std::min(m_Pull * seconds, turned.Length()) - offset;
}

// Casts along the whole way of this step in world space. On a hit, the rest of the way is dropped
// and the particle continues from the surface in the next step.
void Particles::Collide(Particle& particle, Vector3 way) {
    const Vector3 from = m_IsLocal ? Sceneling()->PointToWorld(particle.position) : particle.position;
    const Vector3 to = from + (m_IsLocal ? Sceneling()->DirectionToWorld(way) : way);
    const RayHit hit =
        Physics::CastLine(from, to, {.layers = m_CollidesWith, .hitsTriggers = false, .without = Sceneling()});
    if (!hit) {
        particle.position += way;
        return;
    }
    const Vector3 velocity = m_IsLocal ? Sceneling()->DirectionToWorld(particle.velocity) : particle.velocity;
    const Vector3 along = ProjectOnPlane(velocity, hit.normal), against = velocity - along;
    // A random direction within the surface, as long as the speed against it. Falling straight
    // down at 4 m/s with bounce 0.5 and spread 0.25, a particle leaves at 2 m/s upwards and 1 m/s
    // sideways.
    const Vector3 aside = ProjectOnPlane(Random::OnUnitSphere(), hit.normal).Unit() * against.Length();
    // A centimetre off the surface, so that the next cast does not start on it.
    const Vector3 place = hit.point + hit.normal * 0.01f,
                  left = Reflect(velocity, hit.normal) * m_Bounce + (along + aside) * m_Spread;
    particle.position = m_IsLocal ? Sceneling()->PointToLocal(place) : place;
    particle.velocity = m_IsLocal ? Sceneling()->DirectionToLocal(left) : left;
    // A loss of 1 uses up the whole lifetime; the particle is then removed by the next move.
    particle.age += particle.lifetime * m_LostOnHit;
    // Only noted here, because listeners could change the particles while `Move` walks through
    // them.
    m_Hits.push_back({hit.object, {hit.point, hit.normal, velocity}});
}

// Picks a start and a direction in the object's space, whether or not the emitter is local;
// `Throw` converts them.
void Particles::FindStart(Vector3& position, Vector3& direction) const {
    const auto onBall = [&](Vector3 way) {
        direction = way;
        // The cube root fills the ball evenly: a value of 0.125 gives half the radius, within
        // which an eighth of the volume lies. Thickness 0 leaves just the surface.
        const float inside = 1 - m_Thickness * (1 - std::cbrt(Random::Value()));
        position = way * (m_Radius * inside);
    };
    direction = Vector3::Forward;
    position = {};
    switch (m_Source) {
    case Source::Point: direction = Random::OnUnitSphere(); break;
    case Source::Sphere: onBall(Random::OnUnitSphere()); break;
    case Source::Hemisphere: {
        Vector3 way = Random::OnUnitSphere();
        way.z = std::abs(way.z);
        onBall(way);
        break;
    }
    case Source::Cone:
    case Source::Circle: {
        // The square root does the same for a disc, where a quarter of the area lies within half
        // the radius.
        const float turn = Random::Range(0.0f, 2 * Pi), reach = 1 - m_Thickness * (1 - std::sqrt(Random::Value()));
        const Vector3 way{std::cos(turn), std::sin(turn), 0};
        position = way * (m_Radius * reach);
        // In a cone the lean grows from the middle to the rim: at 45 degrees, a start halfway out
        // leans by about 27. The limit of 89 keeps the tangent finite.
        if (m_Source == Source::Circle)
            direction = way;
        else
            direction = (Vector3::Forward + way * (std::tan(std::min(m_Angle, 89.0f) * ToRadians) * reach)).Unit();
        break;
    }
    case Source::Box:
        position = m_Box * Vector3{Random::Range(-0.5f, 0.5f), Random::Range(-0.5f, 0.5f), Random::Range(-0.5f, 0.5f)};
        break;
    case Source::Mesh: {
        const auto skinned = m_Mesh.As<SkinnedRenderer>();
        const auto still = m_Mesh.As<MeshRenderer>();
        const Held<engine::Mesh> mesh = skinned ? skinned->SharedMesh() : still ? still->SharedMesh() : nullptr;
        if (!mesh || mesh->positions.empty()) break;
        // A random vertex is the fallback for a mesh without usable triangles.
        size_t at = size_t(Random::Range(0, int(mesh->positions.size())));
        Vector3 point = mesh->positions[at];
        float area = 0;
        for (int tries = 0; tries < 8 && mesh->indices.size() > 2;
             ++tries) { // large triangles more often than small ones
            const uint32_t* corners = &mesh->indices[size_t(Random::Range(0, int(mesh->indices.size() / 3))) * 3];
            const Vector3 a = mesh->positions[corners[0]], ab = mesh->positions[corners[1]] - a,
                          ac = mesh->positions[corners[2]] - a;
            const float own = Cross(ab, ac).Length();
            area += own;
            // Each candidate replaces the choice with the chance of its share in the area seen so
            // far: after a triangle of size 1, one of size 3 wins three times in four. Triangles
            // without area are passed over.
            if (Random::Value() * area >= own) continue;
            // The square root spreads points evenly over the triangle; without it they would crowd
            // at the first corner. The normal is that of the first corner.
            const float root = std::sqrt(Random::Value()), along = Random::Value();
            at = corners[0];
            point = a + ab * (root * (1 - along)) + ac * (root * along);
        }
        const Vector3 normal = at < mesh->normals.size() ? mesh->normals[at] : VertexNormal();
        Matrix4 pose = m_Mesh->Sceneling()->ToWorld();
        if (skinned && at < mesh->weights.size()) { // with the bone that holds it most
            // Follows a single bone instead of blending all four corners of the pose, and keeps
            // the renderer's own pose if that bone is missing.
            const auto& [bones, weights] = mesh->weights[at];
            const int bone = bones[std::ranges::max_element(weights) - weights.begin()];
            if (const auto& all = skinned->Bones();
                size_t(bone) < std::min(all.size(), mesh->bindPoses.size()) && all[bone])
                pose = all[bone]->ToWorld() * mesh->bindPoses[bone];
        }
        // Back from the world to the object's space, as for the other sources.
        position = Sceneling()->PointToLocal(pose.Point(point));
        direction = Sceneling()->DirectionToLocal(pose.Direction(normal).Unit());
        break;
    }
    }
}

void Particles::Throw(int count, float seconds) {
    // May become negative if the limit was lowered meanwhile; the loop then does not run.
    count = std::min(count, m_Most - Count());
    // Room for all that will fly at a time, or it would grow much later. The settings may change while it plays: an
    // engine's exhaust begins with none.
    constexpr float Fewest = 64;
    // A rate of 100, lifetimes up to 2 s and a burst of 20 reserve 220 places, if the limit allows
    // as many.
    if (m_Particles.empty() && count > 0)
        m_Particles.reserve(
            size_t(std::min(float(m_Most), std::max(Fewest, m_Rate * m_Lifetime.high + float(m_Burst)))));
    const engine::Sceneling& object = *Sceneling();
    const Vector3 moved = object.Position() - m_LastPlace;
    const float scale = Size(object);
    for (int i = 0; i < count; ++i) {
        // The second of four with a random value of 0.5 gets 0.375. In a step of 0.1 s it starts
        // 0.0375 s old and 37.5 percent of the way back to the last place, so a fast emitter
        // leaves an even trail instead of clumps.
        const float before = (float(i) + Random::Value()) / float(count); // when in this step
        Vector3 position, direction;
        FindStart(position, direction);
        Particle p{position,
                   direction * m_Speed.Pick(),
                   Lerp(m_Color, m_OtherColor, Random::Value()),
                   before * seconds,
                   std::max(0.01f, m_Lifetime.Pick()),
                   m_Size.Pick(),
                   m_Rotation.Pick(),
                   m_Spin.Pick(),
                   ++m_Thrown};
        // World particles take the object's scale once, at birth. Local ones get it whenever they
        // are drawn.
        if (!m_IsLocal) {
            p.position = object.PointToWorld(position) - moved * before;
            p.velocity = object.DirectionToWorld(p.velocity) * scale;
            p.size *= scale;
        }
        p.position += p.velocity * p.age;
        m_Particles.push_back(p);
    }
}

// Gives world positions by rising number, since removal shuffles the particles and their index
// says nothing about which is which.
void Particles::FindFlying(std::vector<Flying>& into) const {
    into.clear();
    const Matrix4 toWorld = m_IsLocal ? Sceneling()->ToWorld() : Matrix4();
    for (const Particle& p : m_Particles) into.push_back({p.number, toWorld.Point(p.position)});
    std::ranges::sort(into, {}, &Flying::number);
}

// Must follow every change of the particles that is to be seen, as `Collect` sorts and culls by
// distance from these bounds. The growth leaves room for size and for quads stretched by speed. No
// particles leave the bounds empty.
void Particles::FindBounds() {
    m_Bounds = {};
    float largest = 0, fastest = 0;
    for (const Particle& p : m_Particles) {
        m_Bounds.Add(p.position);
        largest = std::max(largest, p.size);
        if (m_Facing == Facing::Along) fastest = std::max(fastest, p.velocity.LengthSquared());
    }
    if (m_Particles.empty()) return;
    for (const CurveKey& key : m_SizeOverLife.Keys()) largest = std::max(largest, largest * key.value);
    m_Bounds.Grow(largest + std::sqrt(fastest) * m_Stretch);
    if (m_IsLocal) m_Bounds = m_Bounds.Transformed(Sceneling()->ToWorld());
}

void Particles::TellHits() {
    static std::vector<Hit> spareHits; // rain hits something in every frame: memory is reused
    static std::vector<ParticleContact::Point> sparePoints;
    // Takes the spare memory out of the statics while listeners run, so a nested call finds empty
    // vectors and not the ones in use.
    std::vector<Hit> hits = std::exchange(spareHits, {});
    std::vector<ParticleContact::Point> points = std::exchange(sparePoints, {});
    hits.clear();
    // Empties the member before anyone is told; hits that arrive meanwhile wait for a later call.
    hits.swap(m_Hits);
    // Brings hits on the same object together: A, B, A becomes one message with two points and one
    // with a single point.
    std::ranges::sort(hits, {}, [](const Hit& hit) { return hit.object.Hash(); });
    const Ref<engine::Sceneling> own = Sceneling();
    for (size_t i = 0; i < hits.size();) {
        const Ref<engine::Sceneling> other = hits[i].object;
        points.clear();
        for (; i < hits.size() && hits[i].object == other; ++i) points.push_back(hits[i].point);
        // Both sides are told, each with the other as the object. The references are checked each
        // time because a listener may have destroyed either.
        for (const auto& [receiver, object] : {std::pair(own, other), std::pair(other, own)})
            if (receiver && object)
                Hooks::Tell(*receiver, Hook::ParticleHit, "particle hit",
                            [&](Component& component) { component.OnParticleHit({object, points}); });
    }
    spareHits = std::move(hits);
    sparePoints = std::move(points);
}

void Particles::End() {
    // Leaves the list before the event, so that a listener can play it again and have it listed
    // anew. In that case, or if the emitter was destroyed, the end action is skipped.
    m_IsListed = false;
    std::erase(s_Running, this);
    const Ref<Particles> self = this;
    Profiled(this, "particles stopped", [&] { Stopped.Raise(self); });
    if (!self || m_IsPlaying) return;
    if (m_AtEnd == AtEnd::SwitchOff)
        Sceneling()->SetActive(false);
    else if (m_AtEnd == AtEnd::Destroy)
        Sceneling()->Destroy();
}

void Particles::CollectMeshes(DrawList& list) const {
    static const Name colorName = "_Color";
    static ShaderValues tint; // a colour alone goes into the instance, so all of them are one draw
    const Held<Material> own = SharedMaterial();
    const Material& material = own ? *own : *Drawing::DefaultMaterial();
    const float scale = m_IsLocal ? Size(*Sceneling()) : 1;
    for (const Particle& p : m_Particles) {
        const float life = p.age / p.lifetime;
        const float size = p.size * scale * (m_SizeOverLife.IsEmpty() ? 1 : m_SizeOverLife.At(life));
        if (size <= 0) continue;
        const Vector3 at = m_IsLocal ? Sceneling()->PointToWorld(p.position) : p.position;
        // Steps of 137 degrees set neighbours far apart: particles 1, 2 and 3 head to 137, 274 and
        // 51.
        const Quaternion tumble = Quaternion::Euler(p.rotation, float(p.number * 137 % 360), p.rotation * 0.6f);
        tint.SetColor(colorName, p.color * m_ColorOverLife.At(life));
        list.Add({.mesh = m_Shape.Get(),
                  .material = &material,
                  .values = &tint,
                  .matrix = Matrix4::Pose(at, tumble, Vector3::One * size),
                  .box = Bounds::Around(at, Vector3::One * size),
                  .order = SortingOrder()});
    }
}

void Particles::Collect(DrawList& list, const View& view) {
    if (m_Particles.empty() || view.isShadow) return;
    if (m_Shape) return CollectMeshes(list);
    const Held<Material> own = SharedMaterial();
    const Material& material = own ? *own : *MaterialFor(m_Look);
    const Matrix4& toWorld = Sceneling()->ToWorld();
    const float scale = m_IsLocal ? Size(*Sceneling()) : 1;
    const Vector3 right = view.rotation * Vector3::Right, up = view.rotation * Vector3::Up;

    // Distances are negated so that a rising sort puts the farthest first, as alpha blending
    // needs. Additive ones give the same sum in any order, and local ones keep their stored order.
    static std::vector<std::pair<float, uint32_t>> order;
    order.clear();
    for (uint32_t i = 0; i < m_Particles.size(); ++i)
        order.push_back({m_Look.isAdditive ? 0 : -(m_Particles[i].position - view.position).LengthSquared(), i});
    if (!m_Look.isAdditive && !m_IsLocal) std::ranges::sort(order); // far ones first

    constexpr float Nearby = 45, Smallest = 0.04f; // metres from the eye, and half of a height that one sees
    constexpr float Unseen = 0.003f;               // opacity
    // Looking for the ground costs ray casts, so distant emitters go without.
    const bool isNear = (m_Bounds.Center() - view.position).Length() < Nearby + m_Bounds.Size().Length() / 2;
    Quads quads(list, material, m_Bounds.Center(), &Values(), SortingOrder());
    const int pictures = m_Columns * m_Rows;
    for (const auto& [distance, index] : order) {
        const Particle& p = m_Particles[index];
        const float life = p.age / p.lifetime,
                    size = p.size * scale * (m_SizeOverLife.IsEmpty() ? 1 : m_SizeOverLife.At(life)) / 2;
        const Vector3 at = m_IsLocal ? toWorld.Point(p.position) : p.position;
        // Already scaled by half the size, so the axes below reach from the centre to the edges.
        const float cos = std::cos(p.rotation * ToRadians) * size, sin = std::sin(p.rotation * ToRadians) * size;
        Vector3 x, y;
        if (m_Facing == Facing::Along) {
            const Vector3 velocity = m_IsLocal ? toWorld.Direction(p.velocity) : p.velocity, along = velocity.Unit();
            const Vector3 gap = at - view.position;
            // Half a length: a particle 0.2 m in size at 10 m/s with a stretch of 0.1 gets 0.1 +
            // 0.5 = 0.6.
            float width = size, length = size + velocity.Length() * m_Stretch / 2;
            if (m_MostWidth > 0) {
                constexpr float Longest = 30; // times as long as wide
                // Limits the width to a share of the distance: 0.01 at 10 m allows 0.05 to each
                // side. The length is then cut to match.
                width = std::min(width, gap.Length() * m_MostWidth / 2);
                length = std::min(length, width * Longest);
            }
            // Square to both the flight and the line of sight, so the quad turns about its path to
            // show its broad side to the eye.
            x = Cross(along, gap).Unit() * width;
            y = along * length;
        } else if (m_Facing == Facing::Ground) {
            x = {cos, 0, sin};
            y = {-sin, 0, cos};
        } else if (m_Facing == Facing::Object) {
            x = Sceneling()->DirectionToWorld({cos, sin, 0});
            y = Sceneling()->DirectionToWorld({-sin, cos, 0});
        } else {
            x = right * cos + up * sin;
            y = up * cos - right * sin;
        }
        Rect uv{0, 0, 1, 1};
        if (pictures > 1) {
            // Halfway through a sheet of 4 by 4 this is picture 8: column 0, row 2, with its lower
            // edge at 0.25. The limit matters because a hit can push the age beyond the lifetime.
            const int picture = std::min(int(life * float(pictures)), pictures - 1);
            uv = {float(picture % m_Columns) / float(m_Columns), 1 - float(picture / m_Columns + 1) / float(m_Rows),
                  1.0f / float(m_Columns), 1.0f / float(m_Rows)};
        }
        std::array<Vector3, 4> corners{at - x - y, at + x - y, at + x + y, at - x + y};
        Color color = p.color * m_ColorOverLife.At(life);
        // Only the upright part of the picture counts, so seen from straight above it has no
        // height and is left alone.
        if (const float half = size * std::abs(up.y); m_Facing == Facing::Camera && isNear && half > Smallest)
            color.a *= StandOnGround(corners, at, half);
        if (m_Facing == Facing::Camera && !m_Look.isAdditive) color.a *= RoomFor(size, Distance(at, view.position));
        if (color.a < Unseen) continue;
        quads.Add(corners, Quads::Pack(color), uv);
    }
}

}

ENGINE_DESCRIBE_ENUM(engine::Particles::Source) {
    type.values = {{"Point", 0}, {"Sphere", 1}, {"Hemisphere", 2}, {"Cone", 3}, {"Circle", 4}, {"Box", 5}, {"Mesh", 6}};
}
ENGINE_DESCRIBE_ENUM(engine::Particles::Facing) {
    type.values = {{"Camera", 0}, {"Along", 1}, {"Ground", 2}, {"Object", 3}};
}
ENGINE_DESCRIBE_ENUM(engine::Particles::AtEnd) { type.values = {{"Nothing", 0}, {"SwitchOff", 1}, {"Destroy", 2}}; }

// Holds settings, one operation and one event. Clock, flags and particles are left out, since
// playing sets them up again.
ENGINE_DESCRIBE(engine::Particles) {
    using engine::Particles;
    type.Operation("Emit", &Particles::Emit);
    ENGINE_FIELD(m_Duration);
    ENGINE_FIELD(m_Loops);
    ENGINE_FIELD(m_PlaysByItself);
    ENGINE_FIELD(m_IsPrewarmed);
    ENGINE_FIELD(m_Delay);
    ENGINE_FIELD(m_Rate);
    ENGINE_FIELD(m_RatePerMetre);
    ENGINE_FIELD(m_LeastSpeed);
    ENGINE_FIELD(m_Burst);
    ENGINE_FIELD(m_Most);
    ENGINE_FIELD(m_Lifetime);
    ENGINE_FIELD(m_Speed);
    ENGINE_FIELD(m_Size);
    ENGINE_FIELD(m_Rotation);
    ENGINE_FIELD(m_Spin);
    ENGINE_FIELD(m_Color);
    ENGINE_FIELD(m_OtherColor);
    ENGINE_FIELD(m_Source);
    ENGINE_FIELD(m_Radius);
    ENGINE_FIELD(m_Thickness);
    ENGINE_FIELD(m_Angle);
    ENGINE_FIELD(m_Box);
    ENGINE_FIELD(m_Mesh);
    ENGINE_FIELD(m_IsLocal);
    ENGINE_FIELD(m_IsUnscaled);
    ENGINE_FIELD(m_Gravity);
    ENGINE_FIELD(m_Drag);
    ENGINE_FIELD(m_Wind);
    ENGINE_FIELD(m_Turbulence);
    ENGINE_FIELD(m_Orbit);
    ENGINE_FIELD(m_Pull);
    ENGINE_FIELD(m_Shape);
    ENGINE_FIELD(m_SizeOverLife);
    ENGINE_FIELD(m_ColorOverLife);
    ENGINE_FIELD(m_Collides);
    ENGINE_FIELD(m_CollidesWith);
    ENGINE_FIELD(m_Bounce);
    ENGINE_FIELD(m_Spread);
    ENGINE_FIELD(m_LostOnHit);
    ENGINE_FIELD(m_AtEnd);
    ENGINE_FIELD(m_Look);
    ENGINE_FIELD(m_Facing);
    ENGINE_FIELD(m_Stretch);
    ENGINE_FIELD(m_MostWidth);
    ENGINE_FIELD(m_Columns);
    ENGINE_FIELD(m_Rows);
    type.Event("Stopped", &Particles::Stopped);
}
