/*
 * Answers rays, sweeps and overlap questions from the collider trees that World keeps. A call
 * checks its input, builds a Wanted, which brings the world up to date unless the filter is stale,
 * and then walks the trees with Traverse or Overlapping. Leaves that pass the layer test go to an
 * exact test: RayShape for rays, SweepShape for moving shapes, Measure for overlaps. Nearest
 * lowers the maximum distance with each better hit, which the walk reads by reference to skip
 * farther branches, while CollectHits keeps the distance and sorts afterwards. Answer turns the
 * internal result into a RayHit. Solvers and scratch buffers are kept for each thread.
 */
#include "engine/physics/Queries.h"
#include "engine/physics/MeshShape.h"
#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpaPenetrationDepthSolver.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkPairDetector.h>
#include <BulletCollision/NarrowPhaseCollision/btPointCollector.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>
#include <BulletCollision/NarrowPhaseCollision/btSubSimplexConvexCast.h>
#include <BulletCollision/NarrowPhaseCollision/btVoronoiSimplexSolver.h>

namespace engine {
namespace {

constexpr float Touching = 0.0005f; ///< metres at which a sweep has arrived
// Rays and sweeps pass the complement as their default mask; overlaps start from every layer.
constexpr uint32_t Zones = 1u << Layers::IgnoreRays;

// For shapes whose points are already in the space being worked in, such as the triangles of a
// mesh.
const btTransform Origin = btTransform::getIdentity();

/// What a filter lets through.
struct Wanted {
    // A mask in the filter replaces the default altogether, so naming the layer of zones is enough
    // to hit them.
    Wanted(const Filter& filter, uint32_t layersUnlessGiven)
        : layers(filter.layers ? filter.layers->bits : layersUnlessGiven),
          hitsTriggers(filter.hitsTriggers),
          blocksSight(filter.blocksSight),
          without(filter.without.Get()) {
        // Has to happen before a tree is read, so a Wanted must exist before the walk starts.
        if (!filter.isStale) World::Get().Sync();
    }

    bool MatchesLayers(const ColliderProxy& proxy) const {
        // The shift binds tighter than the `&`: for layer 3 it takes bit 3 of the mask. The shape
        // may be null, and everything after this test reads it unchecked.
        return (layers >> proxy.layer & 1) && !proxy.isWheel && proxy.shape && proxy.Collides() &&
               (!blocksSight || BlocksSight(proxy));
    }
    static bool BlocksSight(const ColliderProxy& proxy) {
        return proxy.collider.Sight() == Sight::Blocks && !(proxy.solid && proxy.solid->IsFree());
    }
    // Climbs from the collider's object to the root, so its cost grows with the depth of the
    // scene. Without an object to leave out the loop does not run.
    bool IsIncluded(const ColliderProxy& proxy) const {
        for (const Sceneling* at = without ? &proxy.object : nullptr; at; at = at->Above())
            if (at == without) return false;
        return true;
    }

    uint32_t layers;
    bool hitsTriggers, blocksSight;
    const Sceneling* without;
    std::optional<std::span<const ColliderProxy* const>> among; ///< instead of the trees
};

struct Found {
    float distance = 0;
    const ColliderProxy* proxy = nullptr;
    btVector3 point, normal;
    int triangle = -1;
    float gap = 0; ///< where a sweep began: negative inside

    // The number settles equal distances, so the result does not depend on the order in which the
    // tree hands out its leaves. Both sides need a proxy.
    bool operator<(const Found& other) const {
        return distance != other.distance ? distance < other.distance : proxy->number < other.proxy->number;
    }
};

struct QueryRay {
    QueryRay(const btVector3& from, const btVector3& direction) : from(from), direction(direction) {
        // A large finite number stands in for the inverse of zero, because infinity times a zero
        // distance would be NaN. With no movement along x and a box from 2 to 4, a start at 3
        // gives -1e20 to 1e20 and limits nothing; a start at 5 gives two negative values and so a
        // miss.
        for (int i = 0; i < 3; ++i)
            inverse[i] = std::abs(direction[i]) > 1e-20f ? 1 / direction[i] : std::copysign(1e20f, direction[i]);
    }
    /// The distance range in which a ray crosses a box.
    bool Crosses(const btVector3& low, const btVector3& high, float maxDistance, float& enter, float& leave) const {
        // Distances to the two planes of each axis. The ray is inside the box between the last
        // entry and the first exit.
        btVector3 near = (low - from) * inverse, far = (high - from) * inverse;
        btVector3 first = near, last = far;
        first.setMin(far);
        last.setMax(near);
        // The 0 makes a start inside the box count as entering at once, and boxes behind the start
        // come out with `leave` below `enter`.
        enter = std::max({first.x(), first.y(), first.z(), 0.0f});
        leave = std::min({last.x(), last.y(), last.z(), maxDistance});
        return enter <= leave;
    }
    btVector3 from, direction, inverse;
};

/// Visits leaves along a way, roughly nearest first. `visit` may lower `most`.
template <class Visit>
void Traverse(const btDbvtNode* root, const QueryRay& ray, const btVector3& halfExtents, const float& maxDistance,
              Visit& visit) {
    struct Entry {
        const btDbvtNode* node;
        float enter, leave;
    };
    // The stack holds only far siblings that are still to be visited, so a tree needs unusual
    // depth to fill it.
    constexpr int Room = 128;
    Entry stack[Room];
    int count = 0;
    Entry at{root, 0, maxDistance};
    const auto crosses = [&](const btDbvtNode* node, Entry& entry) {
        entry.node = node;
        // Growing each box by the moving shape's half size lets the shape be treated as a ray from
        // its centre. Plain rays pass zero. The distance is read afresh at each node, so hits
        // found meanwhile already count.
        return ray.Crosses(node->volume.Mins() - halfExtents, node->volume.Maxs() + halfExtents, maxDistance,
                           entry.enter, entry.leave);
    };
    // An empty tree has no root.
    if (!root || !crosses(root, at)) return;
    while (true) {
        if (at.node->isleaf()) {
            visit(*static_cast<const ColliderProxy*>(at.node->data), at.enter, at.leave);
        } else {
            Entry a, b;
            const bool hasA = crosses(at.node->childs[0], a), hasB = crosses(at.node->childs[1], b);
            if (hasA && hasB) {
                // The nearer child is followed and the farther one put aside: an early hit there
                // often makes the other one needless.
                if (b.enter < a.enter) std::swap(a, b);
                // On a full stack the farther branch is walked at once with a stack of its own.
                // That costs the order but loses no leaf.
                if (count < Room)
                    stack[count++] = b;
                else
                    Traverse(b.node, ray, halfExtents, maxDistance, visit);
            }
            if (hasA || hasB) {
                at = hasA ? a : b;
                continue;
            }
        }
        // An entry may have been put aside before a nearer hit was found. Only those strictly
        // beyond the limit are skipped, so that colliders at the same distance can still win by
        // their number.
        do {
            if (!count) return;
            at = stack[--count];
        } while (at.enter > maxDistance);
    }
}

template <class Visit>
void Overlapping(const btDbvt& tree, const btVector3& low, const btVector3& high, Visit visit) {
    // Joins Bullet's callback interface to any callable, and turns the leaf's untyped data back
    // into its proxy.
    struct Each final : btDbvt::ICollide {
        explicit Each(Visit& visit) : visit(visit) {}
        void Process(const btDbvtNode* leaf) override { visit(*static_cast<ColliderProxy*>(leaf->data)); }
        Visit& visit;
    } each(visit);
    // Kept between calls to save the allocation. `visit` must not start another Overlapping with
    // the same Visit type, which would write over the stack in use.
    static thread_local btNodeStack stack;
    tree.collideTVNoStackAlloc(tree.m_root, btDbvtVolume::FromMM(low, high), stack, each);
}

// --- Rays

bool RaySphere(const btVector3& from, const btVector3& direction, float radius, float& distance) {
    // Solves t² + 2bt + c = 0 for a direction of unit length. From (-5, 0, 0) along x at radius 1:
    // b = -5, c = 24, root = 1, distance = 5 - 1 = 4.
    const float b = from.dot(direction), c = from.length2() - radius * radius;
    // A start inside or on the sphere is no hit, and with b above 0 the ray leads away from the
    // centre.
    if (c <= 0 || b > 0) return false;
    const float root = b * b - c;
    if (root < 0) return false;
    distance = -b - std::sqrt(root);
    return true;
}

bool RayBox(const btBoxShape& box, const btVector3& from, const btVector3& direction, float maxDistance, Found& found) {
    const btVector3 half = box.getHalfExtentsWithMargin();
    float enter = -1e30f, leave = 1e30f;
    int axis = 0;
    for (int i = 0; i < 3; ++i) {
        // Parallel to these two faces: either outside them for good, or they set no limit.
        if (std::abs(direction[i]) < 1e-12f) {
            if (std::abs(from[i]) > half[i]) return false;
            continue;
        }
        // The way to the centre plane, and the way from there to either face. From -5 along +1
        // with a half size of 1 this gives 5 and 1, so in at 4 and out at 6. The face entered last
        // is the one that is hit, hence `axis`.
        const float inverse = 1 / direction[i], middle = -from[i] * inverse, reach = half[i] * std::abs(inverse);
        if (middle - reach > enter) enter = middle - reach, axis = i;
        leave = std::min(leave, middle + reach);
    }
    // An entry at or before 0 means that the ray starts inside or that the box lies behind it.
    if (enter <= 0 || enter > leave || enter > maxDistance) return false;
    found.distance = enter;
    found.normal.setZero();
    // The normal points against the ray's movement on that axis.
    found.normal[axis] = direction[axis] > 0 ? -1.0f : 1.0f;
    return true;
}

bool RayCapsule(const btCapsuleShape& capsule, const btVector3& from, const btVector3& direction, float maxDistance,
                Found& found) {
    const int up = capsule.getUpAxis();
    const float half = capsule.getHalfHeight(), radius = capsule.getRadius();
    btVector3 inner(0, 0, 0);
    // The nearest point of the axis between the cap centres. Less than a radius from it is inside
    // the capsule, wherever the ray points.
    inner[up] = std::clamp(from[up], -half, half);
    if ((from - inner).length2() <= radius * radius) return false;

    // The side is tried first, as an endless cylinder, by dropping the part along the axis. The
    // flat direction is no longer of unit length, so `a` stays in the equation.
    btVector3 flatFrom = from, flat = direction;
    flatFrom[up] = flat[up] = 0;
    const float a = flat.length2(), b = flatFrom.dot(flat), c = flatFrom.length2() - radius * radius;
    float distance = 0;
    bool hits = false;
    if (a > 1e-12f) {
        const float root = b * b - a * c;
        // The caps lie within the endless cylinder, so missing it misses them too.
        if (root < 0) return false;
        distance = (-b - std::sqrt(root)) / a;
        const float height = from[up] + direction[up] * distance;
        // An entry beyond either cap centre is not on the side, and a negative one means the start
        // was already within the cylinder's width. Both leave the decision to the caps.
        hits = distance >= 0 && std::abs(height) <= half;
        inner[up] = height;
    }
    for (int end = -1; end <= 1 && !hits; end += 2) { // the nearer round end first
        // Going up, the lower end comes first; going down, the upper one. From (0, 5, 0) straight
        // down on a capsule along y with half height 1 and radius 0.5, the centre is y = 1 and
        // RaySphere gives 4 - 0.5 = 3.5.
        const float sign = direction[up] > 0 ? float(end) : float(-end);
        btVector3 center(0, 0, 0);
        center[up] = sign * half;
        hits = RaySphere(from - center, direction, radius, distance);
        inner = center;
    }
    if (!hits || distance > maxDistance) return false;
    found.distance = distance;
    // `inner` is now the point on the axis level with the hit, or the centre of the cap that was
    // hit, so the difference is the normal for either.
    found.normal = (from + direction * distance - inner).normalized();
    return true;
}

struct TriangleRay final : btTriangleRaycastCallback {
    TriangleRay(const btVector3& from, const btVector3& to) : btTriangleRaycastCallback(from, to, kF_FilterBackfaces) {}
    // The returned fraction becomes Bullet's new limit, so later calls can only be nearer and the
    // last one stored is the nearest.
    btScalar reportHit(const btVector3& hitNormal, btScalar fraction, int, int index) override {
        normal = hitNormal;
        triangle = index;
        return fraction;
    }
    btVector3 normal;
    int triangle = -1;
};

/// Distances are along the ray; the shape is met between `enter` and `leave` if at all.
bool RayShape(const ColliderProxy& proxy, const btVector3& origin, const btVector3& along, float enter, float leave,
              Found& found) {
    // A vector times the basis applies the inverse rotation. The pose has no scale, so distances
    // measured in the shape's space hold in the world as well.
    const btVector3 from = proxy.world.invXform(origin), direction = along * proxy.world.getBasis();
    const btCollisionShape& shape = *proxy.shape;
    switch (shape.getShapeType()) {
    case BOX_SHAPE_PROXYTYPE:
        if (!RayBox(static_cast<const btBoxShape&>(shape), from, direction, leave, found)) return false;
        break;
    case SPHERE_SHAPE_PROXYTYPE:
        // RaySphere knows no limit, unlike the box and capsule tests, so the distance is checked
        // here.
        if (!RaySphere(from, direction, static_cast<const btSphereShape&>(shape).getRadius(), found.distance) ||
            found.distance > leave)
            return false;
        found.normal = (from + direction * found.distance).normalized();
        break;
    case CAPSULE_SHAPE_PROXYTYPE:
        if (!RayCapsule(static_cast<const btCapsuleShape&>(shape), from, direction, leave, found)) return false;
        break;
    case SCALED_TRIANGLE_MESH_SHAPE_PROXYTYPE:
    case TERRAIN_SHAPE_PROXYTYPE: {
        // From just before the box to just behind it: long rays lose no precision.
        const float start = std::max(enter - 0.01f, 0.0f), length = leave + 0.01f - start;
        // For a box crossed from 500 to 503 the ray runs from 499.99 over 3.02 m, and a hit
        // fraction of 0.5 means 499.99 + 1.51 = 501.5.
        TriangleRay ray(from + direction * start, from + direction * (start + length));
        if (shape.getShapeType() == TERRAIN_SHAPE_PROXYTYPE)
            static_cast<const TerrainShape&>(shape).performRaycast(&ray, ray.m_from, ray.m_to);
        else
            static_cast<const TriangleShape&>(shape).triangles->shape->performRaycast(&ray, ray.m_from, ray.m_to);
        // Still -1 when no triangle reported a hit.
        if (ray.triangle < 0) return false;
        found.distance = start + length * ray.m_hitFraction;
        found.normal = ray.normal.normalized();
        found.triangle = ray.triangle;
        break;
    }
    default: {
        // Other shapes are met by sweeping a sphere of radius 0 along the ray. They must be
        // convex, because the cast below does not check.
        static thread_local btVoronoiSimplexSolver simplex;
        btSphereShape dot(0);
        const float start = std::max(enter - 0.01f, 0.0f), length = leave + 0.01f - start;
        const btTransform first(btMatrix3x3::getIdentity(), from + direction * start),
            last(btMatrix3x3::getIdentity(), from + direction * (start + length));
        btConvexCast::CastResult result;
        result.m_fraction = 1;
        btSubsimplexConvexCast cast(&dot, static_cast<const btConvexShape*>(&shape), &simplex);
        // A result without a usable normal counts as a miss.
        if (!cast.calcTimeOfImpact(first, last, Origin, Origin, result) || result.m_normal.length2() < 1e-4f)
            return false;
        found.distance = start + length * result.m_fraction;
        if (found.distance <= 0) return false;
        found.normal = result.m_normal.normalized();
    }
    }
    // Only the normal needs turning back; the point is taken from the world ray, so it lies on
    // that ray whatever the pose.
    found.normal = proxy.world.getBasis() * found.normal;
    found.point = origin + along * found.distance;
    return true;
}

// --- Sweeps

/// Moves as far as the gap allows until it is closed: never passes through, and stops soon.
bool SweepConvex(const btConvexShape& shape, const btTransform& from, const btVector3& direction,
                 const btConvexShape& other, const btTransform& pose, const btVector3* front, float maxDistance,
                 Found& found) {
    // Each round measures the gap, then moves on by as much as can be covered without touching.
    // The end is a gap within Touching, a way too short, or movement that no longer brings the
    // shapes together.
    btTransform at = from;
    float distance = 0;
    // Rounds are limited because grazing movement closes the gap ever more slowly. Running out of
    // them is a miss.
    for (int i = 0; i < 40; ++i) {
        // Looks no farther than the rest of the way, so the solver can give up early on distant
        // shapes.
        const ClosestPoints gap = Measure(shape, at, other, pose, maxDistance - distance + Touching);
        if (gap.distance > maxDistance - distance + Touching) return false;
        if (gap.distance <= Touching) {
            found.distance = distance;
            found.gap = gap.distance;
            found.point = gap.point;
            // When the shapes touch from the start, the measured normal may point any way, so the
            // reverse of the movement is used.
            found.normal = i == 0 ? -direction : gap.normal;
            return true;
        }
        // The share of the movement that closes the gap; the normal points from the other shape to
        // the moving one. For convex shapes a share of zero or less means they will not meet later
        // either.
        const float closing = -gap.normal.dot(direction);
        // `front` makes triangles one-sided: movement along their normal would arrive from behind.
        // This comes after the touch test, so an overlap at the start is still reported.
        if (closing <= 1e-5f || (i == 0 && front && front->dot(direction) >= 0)) return false;
        // With a gap of 3 m and movement at 60 degrees to the normal, closing is 0.5 and the step
        // 6 m. The plane across the gap cannot be crossed by that step.
        distance += gap.distance / closing;
        if (distance > maxDistance) return false;
        // Counted from the start each time, so rounding errors do not add up.
        at.setOrigin(from.getOrigin() + direction * distance);
    }
    return false;
}

// Hands over the triangles that Bullet finds for a box given in the shape's own space. The cast is
// unchecked, so convex shapes must have been dealt with before.
template <class Each>
void EachTriangle(const ColliderProxy& proxy, const btVector3& low, const btVector3& high, Each each) {
    struct Visit final : btTriangleCallback {
        explicit Visit(Each& each) : each(each) {}
        void processTriangle(btVector3* corners, int, int index) override { each(corners, index); }
        Each& each;
    } visit(each);
    static_cast<const btConcaveShape&>(*proxy.shape).processAllTriangles(&visit, low, high);
}

btTriangleShape TriangleOf(const btVector3* corners) {
    btTriangleShape triangle(corners[0], corners[1], corners[2]);
    // Bullet would otherwise pad the triangle by its default margin, and shapes would stop short
    // of the surface.
    triangle.setMargin(0);
    return triangle;
}

bool SweepShape(const btConvexShape& shape, const btTransform& from, const btVector3& direction,
                const ColliderProxy& proxy, float maxDistance, Found& found) {
    if (proxy.shape->isConvex())
        return SweepConvex(shape, from, direction, static_cast<const btConvexShape&>(*proxy.shape), proxy.world,
                           nullptr, maxDistance, found);

    // Triangles are met in the space of their mesh.
    const btTransform start = proxy.world.inverseTimes(from);
    const btVector3 along = direction * proxy.world.getBasis();
    btVector3 low, high, lowEnd, highEnd;
    // The box at the start is joined with the box at the end, so it covers the whole way and no
    // triangle on it is missed.
    shape.getAabb(start, low, high);
    lowEnd = low + along * maxDistance;
    highEnd = high + along * maxDistance;
    low.setMin(lowEnd);
    high.setMax(highEnd);
    bool hits = false;
    EachTriangle(proxy, low, high, [&](const btVector3* corners, int index) {
        // Its direction follows from the winding, which Cook has already put right for mirrored
        // scales.
        const btVector3 front = (corners[1] - corners[0]).cross(corners[2] - corners[0]);
        Found candidate;
        if (!SweepConvex(shape, start, along, TriangleOf(corners), Origin, &front, maxDistance, candidate)) return;
        // With equal distances, as when several triangles are touched at the start, the smaller
        // gap wins, which is the deepest one. On a full tie the earlier triangle stays.
        if (hits && std::tie(candidate.distance, candidate.gap) >= std::tie(found.distance, found.gap)) return;
        // Later triangles are swept no farther than the best hit so far. The box handed to Bullet
        // stays as it was.
        found.distance = maxDistance = candidate.distance;
        found.gap = candidate.gap;
        found.point = proxy.world * candidate.point;
        found.normal = proxy.world.getBasis() * candidate.normal;
        found.triangle = index;
        hits = true;
    });
    return hits;
}

// --- Answers

RayHit Answer(const Found& found) {
    const ColliderProxy& proxy = *found.proxy;
    RayHit hit;
    hit.collider = &proxy.collider;
    hit.body = proxy.solid ? &proxy.solid->body : nullptr;
    // The body's object goes before the collider's own, which may be a child of it.
    hit.object = proxy.solid ? &proxy.solid->object : &proxy.object;
    hit.point = FromBullet(found.point);
    hit.normal = FromBullet(found.normal);
    hit.distance = found.distance;
    // Terrain hits carry a triangle number too, but there is no Triangles behind it.
    if (found.triangle < 0 || proxy.shape->getShapeType() != SCALED_TRIANGLE_MESH_SHAPE_PROXYTYPE) return hit;
    const Triangles& mesh = *static_cast<const TriangleShape&>(*proxy.shape).triangles;
    // Also leaves `uv` at zero for meshes without texture coordinates.
    if (mesh.uvs.size() != mesh.points.size()) return hit;
    const int* corner = &mesh.indices[size_t(found.triangle) * 3];
    const Vector3 p = FromBullet(proxy.world.invXform(found.point)), a = mesh.points[corner[0]],
                  b = mesh.points[corner[1]], c = mesh.points[corner[2]];
    const Vector3 whole = Cross(b - a, c - a);
    // The weights of two corners, as shares of the triangle's area; the first corner takes the
    // rest. A point halfway between b and c gives 0.5 and 0.5, which leaves 0 for a. The area
    // cannot be zero here, as Cook drops such triangles.
    const float atB = Dot(Cross(p - a, c - a), whole) / whole.LengthSquared(),
                atC = Dot(Cross(b - a, p - a), whole) / whole.LengthSquared();
    hit.uv = mesh.uvs[corner[0]] * (1 - atB - atC) + mesh.uvs[corner[1]] * atB + mesh.uvs[corner[2]] * atC;
    return hit;
}

/// Runs a query over both trees; `test` fills a hit no farther than the distance it is given.
template <class Test>
void Cast(const QueryRay& ray, const btVector3& halfExtents, const Wanted& wanted, float& maxDistance, Test test) {
    const World& world = World::Get();
    // The layer test reads a few fields only, so it comes before the exact one.
    auto visit = [&](const ColliderProxy& proxy, float enter, float leave) {
        if (wanted.MatchesLayers(proxy)) test(proxy, enter, leave);
    };
    // A given list is used as it is: triggers in it are tested whatever `hitsTriggers` says. Each
    // proxy must have its leaf in a tree, because the box is read from there.
    if (wanted.among) {
        float enter, leave;
        for (const ColliderProxy* proxy : *wanted.among)
            if (const btDbvtVolume& box = proxy->leaf->volume;
                ray.Crosses(box.Mins() - halfExtents, box.Maxs() + halfExtents, maxDistance, enter, leave))
                visit(*proxy, enter, leave);
        return;
    }
    // Both walks share one distance, so a near solid also shortens the search for triggers.
    Traverse(world.Solids().m_root, ray, halfExtents, maxDistance, visit);
    if (wanted.hitsTriggers) Traverse(world.Triggers().m_root, ray, halfExtents, maxDistance, visit);
}

template <class Test>
RayHit Nearest(const QueryRay& ray, const btVector3& halfExtents, const Wanted& wanted, float maxDistance, Test test) {
    Found best;
    // `maxDistance` is this function's own copy. Cast takes it by reference, so lowering it in the
    // lambda prunes the walk that is running.
    Cast(ray, halfExtents, wanted, maxDistance, [&](const ColliderProxy& proxy, float enter, float leave) {
        Found found;
        found.proxy = &proxy;
        // The climb through the parents comes last, for hits that would win. It must still come
        // before the distance is lowered, or a collider that is left out would hide those behind
        // it.
        if (!test(proxy, enter, leave, maxDistance, found) || (best.proxy && !(found < best)) ||
            !wanted.IsIncluded(proxy))
            return;
        best = found;
        maxDistance = found.distance;
    });
    return best.proxy ? Answer(best) : RayHit();
}

template <class Test>
int CollectHits(std::span<RayHit> into, const QueryRay& ray, const btVector3& halfExtents, const Wanted& wanted,
                float maxDistance, Test test) {
    // Keeps its memory between queries. It has to be emptied here, as it still holds the last
    // query's hits.
    static thread_local std::vector<Found> all;
    all.clear();
    // The distance is not lowered, since each hit counts. How many fit is decided only after all
    // are known, which is why a small buffer gets the nearest.
    Cast(ray, halfExtents, wanted, maxDistance, [&](const ColliderProxy& proxy, float enter, float leave) {
        Found found;
        found.proxy = &proxy;
        if (test(proxy, enter, leave, maxDistance, found) && wanted.IsIncluded(proxy)) all.push_back(found);
    });
    const size_t count = std::min(all.size(), into.size());
    // Puts only as many in order as will be returned; the rest stay unsorted.
    std::partial_sort(all.begin(), all.begin() + count, all.end());
    for (size_t i = 0; i < count; ++i) into[i] = Answer(all[i]);
    return int(count);
}

auto RayTest(const QueryRay& ray) {
    // Holds the ray by reference, so the ray must outlive the test. The maximum distance goes
    // unused because `leave` is already cut to it.
    return [&ray](const ColliderProxy& proxy, float enter, float leave, float, Found& found) {
        return RayShape(proxy, ray.from, ray.direction, enter, leave, found);
    };
}

/// A shape on its way: the box around it makes the tree's boxes fatter.
struct Swept {
    Swept(const btConvexShape& shape, const btTransform& from, Vector3 along)
        : shape(shape), from(from), ray(from.getOrigin(), ToBullet(along.Unit())) {
        btVector3 low, high;
        shape.getAabb(from, low, high);
        // Taken once at the start, which holds for the whole way because a sweep does not turn. It
        // is laid evenly around the ray, so the shape's box has to be centred on its origin, as
        // spheres and boxes are.
        halfExtents = (high - low) / 2;
    }
    /// Filters first: a sweep that starts inside the caller's own collider would measure its depth.
    auto Test(const Wanted& wanted) const {
        // Refers to both this object and the filter, so both must stay alive until the query is
        // over.
        return [this, &wanted](const ColliderProxy& proxy, float, float, float maxDistance, Found& found) {
            return wanted.IsIncluded(proxy) && SweepShape(shape, from, ray.direction, proxy, maxDistance, found);
        };
    }
    // Not a copy: callers keep the shape in a variable of its own for as long as the sweep lasts.
    const btConvexShape& shape;
    btTransform from;
    QueryRay ray;
    btVector3 halfExtents;
};

bool IsCastable(Vector3 origin, Vector3 direction, float& distance) {
    // Changes the caller's distance, so an infinite one becomes Endless. A NaN passes through the
    // min and then fails the comparison with 0, which refuses the query.
    distance = std::min(distance, Physics::Endless);
    return origin.IsFinite() && direction.IsFinite() && direction.Unit() != Vector3::Zero && distance >= 0;
}

/// Calls `take` for each collider that the shape overlaps until it returns false.
template <class Take>
void ForEachOverlap(const btConvexShape& shape, const btTransform& at, const Filter& filter, Take take) {
    const World& world = World::Get();
    const Wanted wanted(filter, LayerMask::Everything);
    btVector3 low, high;
    shape.getAabb(at, low, high);
    // The tree walk cannot be broken off, so once `take` has had enough the remaining leaves are
    // passed over cheaply.
    bool goesOn = true;
    const auto visit = [&](const ColliderProxy& proxy) {
        if (!goesOn || !wanted.MatchesLayers(proxy)) return;
        // At a maximum of 0 Measure only tells whether they touch, which is cheaper than a depth.
        if (Measure(shape, at, proxy, 0).distance > 0 || !wanted.IsIncluded(proxy)) return;
        goesOn = take(proxy);
    };
    Overlapping(world.Solids(), low, high, visit);
    if (wanted.hitsTriggers) Overlapping(world.Triggers(), low, high, visit);
}

/// 0 inside. Triangle meshes count as their box: testing each triangle is too slow.
float DistanceTo(const ColliderProxy& proxy, const btVector3& point) {
    // Clamping the point to the box gives the box's nearest point, or the point itself when it is
    // inside.
    btVector3 closest = point;
    closest.setMax(proxy.boxMin);
    closest.setMin(proxy.boxMax);
    const float toBox = (closest - point).length();
    if (!proxy.shape->isConvex()) return toBox;
    btSphereShape dot(0);
    const float gap = Measure(dot, btTransform(btQuaternion::getIdentity(), point), proxy, 1e18f).distance;
    // A convex shape lies within its box, so it cannot be nearer than the box is. Taking the
    // larger value also lifts the negative gap of a point inside to 0. Without a usable gap the
    // box has to do.
    return gap < 1e17f ? std::max(gap, toBox) : toBox;
}

int Collect(std::span<Ref<Collider>> into, const btConvexShape& shape, const btTransform& at, const Filter& filter) {
    struct Near {
        float distance;
        const ColliderProxy* proxy;
        bool operator<(const Near& other) const {
            return distance != other.distance ? distance < other.distance : proxy->number < other.proxy->number;
        }
    };
    static thread_local std::vector<Near> all;
    all.clear();
    ForEachOverlap(shape, at, filter, [&](const ColliderProxy& proxy) {
        // Sorted by distance from the shape's centre, not by depth of overlap, and in the order of
        // creation where distances are equal.
        all.push_back({DistanceTo(proxy, at.getOrigin()), &proxy});
        return true;
    });
    const size_t count = std::min(all.size(), into.size());
    std::partial_sort(all.begin(), all.begin() + count, all.end());
    for (size_t i = 0; i < count; ++i) into[i] = &all[i].proxy->collider;
    return int(count);
}

bool IsFree(const btConvexShape& shape, const btTransform& at, const Filter& filter) {
    bool isFree = true;
    // The assignment is also the return value: the false ends the search at the first overlap.
    ForEachOverlap(shape, at, filter, [&](const ColliderProxy&) { return isFree = false; });
    return isFree;
}

btBoxShape BoxOf(Vector3 halfSize) {
    // Negative sizes are turned round and flat ones get a little thickness, so that no side is
    // zero.
    return btBoxShape({std::max(std::abs(halfSize.x), 1e-4f), std::max(std::abs(halfSize.y), 1e-4f),
                       std::max(std::abs(halfSize.z), 1e-4f)});
}

btTransform CapsulePose(Vector3 from, Vector3 to) {
    // Bullet's capsule stands along y around its middle. Up is turned towards the line between the
    // two centres, whose length the callers pass as the height without the caps.
    return ToBullet((from + to) * 0.5f, Quaternion::FromTo(Vector3::Up, to - from));
}

}

// --- Gaps

ClosestPoints Measure(const btConvexShape& a, const btTransform& at, const btConvexShape& b, const btTransform& bt,
                      float maxDistance) {
    static thread_local btVoronoiSimplexSolver simplex;
    static thread_local btGjkEpaPenetrationDepthSolver deep;
    btGjkPairDetector detector(&a, &b, &simplex, &deep);
    btGjkPairDetector::ClosestPointInput input;
    input.m_transformA = at;
    input.m_transformB = bt;
    // A limit of 0.1 with margins of 0.04 each searches to 0.18 between the cores. The detector
    // takes the margins off the distance it reports.
    const float reach = maxDistance + a.getMargin() + b.getMargin(); // it measures between the cores
    input.m_maximumDistanceSquared = reach * reach;
    btPointCollector result;
    detector.getClosestPoints(input, result, nullptr);
    // Callers compare the distance with their own limit, so a default ClosestPoints has to be
    // farther away than any of them.
    if (!result.m_hasResult) return {};
    return {result.m_distance, result.m_pointInWorld, result.m_normalOnBInWorld};
}

namespace {

/// Whether no plane parts two boxes: one along a side of either, or along an edge of each.
bool BoxesTouch(const btVector3& halfA, const btTransform& at, const btVector3& halfB, const btTransform& bt) {
    constexpr float Parallel = 1e-5f; // nearly parallel edges tell nothing
    // The second box is expressed in the space of the first. `away` is the way between the centres
    // along the first box's axes, `ofB` the same way along the second's.
    const btTransform local = at.inverseTimes(bt);
    const btMatrix3x3& turn = local.getBasis();
    const btMatrix3x3 size = turn.absolute();
    const btVector3 &away = local.getOrigin(), ofB = away * turn;
    for (int i = 0; i < 3; ++i) {
        // Half sizes of 1 without rotation reach 1 + 1 = 2: centres 2.5 apart are parted, while
        // exactly 2 still counts as touching.
        if (std::abs(away[i]) > halfA[i] + size[i].dot(halfB)) return false;
        if (std::abs(ofB[i]) > halfB[i] + size.getColumn(i).dot(halfA)) return false;
    }
    // The nine directions across one edge of each box. The six sides alone would miss boxes that
    // are parted only edge to edge.
    for (int i = 0; i < 3; ++i) {
        const int i1 = (i + 1) % 3, i2 = (i + 2) % 3;
        for (int j = 0; j < 3; ++j) {
            const int j1 = (j + 1) % 3, j2 = (j + 2) % 3;
            const float reach =
                halfA[i1] * size[i2][j] + halfA[i2] * size[i1][j] + halfB[j1] * size[i][j2] + halfB[j2] * size[i][j1];
            // For nearly parallel edges both sides of the comparison shrink to about zero, where
            // rounding alone could claim a gap.
            if (std::abs(away[i2] * turn[i1][j] - away[i1] * turn[i2][j]) > reach + Parallel) return false;
        }
    }
    return true;
}

/// Whether two shapes touch, without asking how deep.
bool Touch(const btConvexShape& a, const btTransform& at, const btConvexShape& b, const btTransform& bt) {
    // Two boxes can be decided by plain arithmetic, without an iterative solver.
    if (a.getShapeType() == BOX_SHAPE_PROXYTYPE && b.getShapeType() == BOX_SHAPE_PROXYTYPE)
        return BoxesTouch(static_cast<const btBoxShape&>(a).getHalfExtentsWithMargin(), at,
                          static_cast<const btBoxShape&>(b).getHalfExtentsWithMargin(), bt);
    btGjkEpaSolver2::sResults results;
    // The first guess is the way between the centres. The small offset keeps it from being zero
    // when the centres coincide.
    if (!btGjkEpaSolver2::Distance(&a, at, &b, bt, at.getOrigin() - bt.getOrigin() + btVector3(1e-3f, 0, 0), results))
        return results.status == btGjkEpaSolver2::sResults::Penetrating;
    // Measured between the cores, so the margins are allowed for here. Two spheres of radius 0.5,
    // whose whole radius is margin, touch at 0.8 because that is no more than 1.
    return results.distance <= a.getMargin() + b.getMargin();
}

}

ClosestPoints Measure(const btConvexShape& a, const btTransform& at, const ColliderProxy& proxy, float maxDistance) {
    if (proxy.shape->isConvex()) {
        const auto& other = static_cast<const btConvexShape&>(*proxy.shape);
        // With a limit of 0 only the distance is meaningful: 0 for touching, otherwise the
        // default. Point and normal are not filled in.
        if (maxDistance > 0) return Measure(a, at, other, proxy.world, maxDistance);
        ClosestPoints gap;
        if (Touch(a, at, other, proxy.world)) gap.distance = 0;
        return gap;
    }
    const btTransform local = proxy.world.inverseTimes(at);
    btVector3 low, high;
    a.getAabb(local, low, high);
    // The cap keeps an endless limit from making the box's corners infinite.
    const btVector3 reach = btVector3(1, 1, 1) * std::min(maxDistance, 1e9f);
    ClosestPoints nearest;
    EachTriangle(proxy, low - reach, high + reach, [&](const btVector3* corners, int) {
        const btTriangleShape triangle = TriangleOf(corners);
        if (maxDistance <= 0) {
            // Once one triangle touches, the rest are skipped by the first condition.
            if (nearest.distance > 0 && Touch(a, local, triangle, Origin)) nearest.distance = 0;
            return;
        }
        // The best gap so far is the limit for the next triangle, so distant ones are given up
        // early.
        const ClosestPoints gap = Measure(a, local, triangle, Origin, std::min(maxDistance, nearest.distance));
        if (gap.distance < nearest.distance) nearest = gap;
    });
    nearest.point = proxy.world * nearest.point;
    nearest.normal = proxy.world.getBasis() * nearest.normal;
    return nearest;
}

bool Overlap(const ColliderProxy& a, const ColliderProxy& b) {
    // Measure needs a convex shape on its first side, so the two are swapped if need be. The
    // second call cannot swap again. Two triangle meshes or terrains never overlap here.
    if (!a.shape->isConvex()) return b.shape->isConvex() && Overlap(b, a);
    return Measure(static_cast<const btConvexShape&>(*a.shape), a.world, b, 0).distance <= 0;
}

void FindSolids(const btVector3& low, const btVector3& high, std::vector<const ColliderProxy*>& into) {
    into.clear();
    // No Wanted is built here, so the world has to be brought up to date by hand.
    World::Get().Sync();
    // Compares boxes only, without filter or exact test, so the list may hold solids that do not
    // truly touch the box.
    Overlapping(World::Get().Solids(), low, high, [&](const ColliderProxy& proxy) { into.push_back(&proxy); });
}

RayHit CastRay(std::span<const ColliderProxy* const> among, Vector3 origin, Vector3 direction, float distance,
               const Filter& filter) {
    if (!IsCastable(origin, direction, distance)) return {};
    const QueryRay ray(ToBullet(origin), ToBullet(direction.Unit()));
    Wanted wanted(filter, ~Zones);
    // Set after construction, which has already synchronised the world, so the leaf boxes that
    // Cast reads are current. The span is not copied.
    wanted.among = among;
    return Nearest(ray, {0, 0, 0}, wanted, distance, RayTest(ray));
}

// --- What the game asks

RayHit Physics::CastRay(Vector3 origin, Vector3 direction, float distance, const Filter& filter) {
    // Refused input returns before a Wanted is built, so it does not synchronise the world either.
    if (!IsCastable(origin, direction, distance)) return {};
    const QueryRay ray(ToBullet(origin), ToBullet(direction.Unit()));
    return Nearest(ray, {0, 0, 0}, {filter, ~Zones}, distance, RayTest(ray));
}

RayHit Physics::CastLine(Vector3 from, Vector3 to, const Filter& filter) {
    // The length is passed separately because the direction is made a unit vector. Equal points
    // give a zero direction and so a miss.
    return CastRay(from, to - from, Distance(from, to), filter);
}

int Physics::CastRay(std::span<RayHit> into, Vector3 origin, Vector3 direction, float distance, const Filter& filter) {
    if (!IsCastable(origin, direction, distance)) return 0;
    const QueryRay ray(ToBullet(origin), ToBullet(direction.Unit()));
    return CollectHits(into, ray, {0, 0, 0}, {filter, ~Zones}, distance, RayTest(ray));
}

void Physics::CastRays(std::span<const RayTask> rays, std::span<RayHit> into, const Filter& filter) {
    // Stops at the shorter of the two spans. Entries of `into` beyond the last ray keep what they
    // held.
    for (size_t i = 0; i < rays.size() && i < into.size(); ++i)
        into[i] = CastRay(rays[i].origin, rays[i].direction, rays[i].distance, filter);
}

RayHit Physics::CastSphere(Vector3 origin, float radius, Vector3 direction, float distance, const Filter& filter) {
    if (!IsCastable(origin, direction, distance)) return {};
    const btSphereShape sphere(std::abs(radius));
    const Swept swept(sphere, ToBullet(origin, {}), direction);
    // A named variable because the test refers to it, and the same filter then serves both the
    // layer test and the sweep.
    const Wanted wanted(filter, ~Zones);
    return Nearest(swept.ray, swept.halfExtents, wanted, distance, swept.Test(wanted));
}

int Physics::CastSphere(std::span<RayHit> into, Vector3 origin, float radius, Vector3 direction, float distance,
                        const Filter& filter) {
    if (!IsCastable(origin, direction, distance)) return 0;
    const btSphereShape sphere(std::abs(radius));
    const Swept swept(sphere, ToBullet(origin, {}), direction);
    const Wanted wanted(filter, ~Zones);
    // A collider touched at the start is listed with distance 0, and so comes before the rest.
    return CollectHits(into, swept.ray, swept.halfExtents, wanted, distance, swept.Test(wanted));
}

RayHit Physics::CastBox(Vector3 center, Vector3 halfSize, Quaternion rotation, Vector3 direction, float distance,
                        const Filter& filter) {
    if (!IsCastable(center, direction, distance)) return {};
    const btBoxShape box = BoxOf(halfSize);
    // The rotation holds for the whole sweep; the half size for the tree comes from the turned
    // box.
    const Swept swept(box, ToBullet(center, rotation), direction);
    const Wanted wanted(filter, ~Zones);
    return Nearest(swept.ray, swept.halfExtents, wanted, distance, swept.Test(wanted));
}

int Physics::CastBox(std::span<RayHit> into, Vector3 center, Vector3 halfSize, Quaternion rotation, Vector3 direction,
                     float distance, const Filter& filter) {
    if (!IsCastable(center, direction, distance)) return 0;
    const btBoxShape box = BoxOf(halfSize);
    const Swept swept(box, ToBullet(center, rotation), direction);
    const Wanted wanted(filter, ~Zones);
    return CollectHits(into, swept.ray, swept.halfExtents, wanted, distance, swept.Test(wanted));
}

int Physics::FindInSphere(std::span<Ref<Collider>> into, Vector3 center, float radius, const Filter& filter) {
    return Collect(into, btSphereShape(std::abs(radius)), ToBullet(center, {}), filter);
}
int Physics::FindInBox(std::span<Ref<Collider>> into, Vector3 center, Vector3 halfSize, Quaternion rotation,
                       const Filter& filter) {
    return Collect(into, BoxOf(halfSize), ToBullet(center, rotation), filter);
}
int Physics::FindInCapsule(std::span<Ref<Collider>> into, Vector3 from, Vector3 to, float radius,
                           const Filter& filter) {
    // The height given to Bullet is the distance between the cap centres, so the whole capsule is
    // longer by two radii.
    return Collect(into, btCapsuleShape(std::abs(radius), Distance(from, to)), CapsulePose(from, to), filter);
}
bool Physics::IsSphereFree(Vector3 center, float radius, const Filter& filter) {
    return IsFree(btSphereShape(std::abs(radius)), ToBullet(center, {}), filter);
}
bool Physics::IsBoxFree(Vector3 center, Vector3 halfSize, Quaternion rotation, const Filter& filter) {
    return IsFree(BoxOf(halfSize), ToBullet(center, rotation), filter);
}
bool Physics::IsCapsuleFree(Vector3 from, Vector3 to, float radius, const Filter& filter) {
    // The same shape and pose as in FindInCapsule, so both agree on what is overlapped, but this
    // one stops at the first find.
    return IsFree(btCapsuleShape(std::abs(radius), Distance(from, to)), CapsulePose(from, to), filter);
}

Vector3 Physics::Gravity() { return FromBullet(World::Get().Dynamics().getGravity()); }
void Physics::SetGravity(Vector3 gravity) { World::Get().SetGravity(ToBullet(gravity)); }
void Physics::SetSimulating(bool isOn) { World::Get().SetSimulating(isOn); }

}
