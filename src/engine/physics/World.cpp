/*
 * Runs the physics of the scene on Bullet, one fixed step at a time, and keeps two search trees of
 * collider boxes beside it. Changes to objects are only queued as they happen; Sync takes them
 * over before a step and before poses are shown, first moved bodies, then moved colliders, then
 * colliders to attach, last bodies to rebuild. Step then prepares joints, drag and wheels, lets
 * Bullet solve, and WriteBack carries the results to the objects and the trees. In between,
 * ShowBetween places bodies between their last two poses and HideBetween returns them to the
 * simulated one. Shapes carry their ColliderProxy as user pointer, through which the collision
 * callbacks find layers and surfaces.
 */
#include "engine/physics/World.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/physics/BoundsTree.h"
#include "engine/physics/Joint.h"
#include "engine/physics/MeshShape.h"
#include "engine/physics/Wheel.h"
#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>
#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>

namespace engine {
namespace {

constexpr float MovingMargin = 0.1f; ///< metres a body may move before the search trees notice
constexpr float StepsAhead = 4;      ///< for which they make room, at its last speed
constexpr float Jump = 2;            ///< metres in a step; whoever moves farther was put there

const AtPhase s_Hide(Phase::Input, "physics places", [](float) { World::Get().HideBetween(); }, 1000);
const AtPhase s_Simulate(Phase::Simulate, "physics", [](float step) {
    if (World::Get().IsSimulating()) World::Get().Step(step);
});
const AtPhase s_Contacts(Phase::Contacts, "physics contacts", [](float) {
    if (World::Get().IsSimulating()) World::Get().TellContacts();
});
// At fraction 0 a body shows where it was before the last step and at 1 where it is after it, so
// what is seen trails the simulation by up to one step.
const AtPhase s_Show(
    Phase::Navigation, "physics in between", [](float) { World::Get().ShowBetween(Time::StepFraction()); }, -1000);

// Null for a shape that joins several colliders and for a single triangle; callers must then look
// at its children or its parent.
ColliderProxy* ProxyOf(const btCollisionShape* shape) { return static_cast<ColliderProxy*>(shape->getUserPointer()); }

// A shape without a proxy counts as meeting everything, so that Bullet goes on to its children and
// asks again for each pair of them.
bool ShapesMeet(const btCollisionShape* a, const btCollisionShape* b) {
    const ColliderProxy *one = ProxyOf(a), *other = ProxyOf(b);
    return !one || !other || one->Meets(*other);
}

/// Whether any collider of the one meets any of the other.
bool AnyShapesMeet(const btCollisionShape* a, const btCollisionShape* b) {
    // Puts the shape without a proxy first. If the first still has one after the swap, both do and
    // are compared directly.
    if (ProxyOf(a)) std::swap(a, b);
    if (ProxyOf(a) || !a->isCompound()) return ShapesMeet(a, b);
    const auto& compound = *static_cast<const btCompoundShape*>(a);
    // The other shape may be a compound too: the child then has the proxy, the next call swaps
    // them and walks through the other's children.
    for (int i = 0; i < compound.getNumChildShapes(); ++i)
        if (AnyShapesMeet(compound.getChildShape(i), b)) return true;
    return false;
}

// Friction combines by the geometric mean, restitution by the maximum.
float CombinedFriction(float a, float b) { return std::sqrt(a * b); }

/// The collider that a point lies on. `child` becomes its place in the body: of triangles, the solver tells theirs
/// instead.
const ColliderProxy* FindProxy(const btCollisionObjectWrapper* at, int& child) {
    while (at && !ProxyOf(at->getCollisionShape())) at = at->m_parent;
    // The climb has passed the outermost shape without finding a collider; `child` stays
    // untouched.
    if (!at) return nullptr;
    // Only a shape inside a compound has a place to tell. For a body of one collider the index
    // from Bullet stays.
    if (at->m_parent) child = at->m_index;
    return ProxyOf(at->getCollisionShape());
}

/// What is pressed halfway through a floor, such as a board under a car, would leave it on the wrong side.
void KeepOnFloor(btManifoldPoint& point, BodyProxy& solid, const ColliderProxy& floor,
                 const btCollisionObjectWrapper& triangle) {
    constexpr float Recovery = 0.05f; // metres that the solver is told, whatever the depth
    if (triangle.getCollisionShape()->getShapeType() != TRIANGLE_SHAPE_PROXYTYPE) return;
    btVector3 up;
    static_cast<const btTriangleShape*>(triangle.getCollisionShape())->calcNormal(up);
    up = triangle.getWorldTransform().getBasis() * up;
    // Steeper than about 45 degrees is a wall, on which being pushed sideways is right.
    if (up.y() < 0.7f) return;
    const int64_t step = World::Get().StepNumber();
    if (point.m_normalWorldOnB.dot(up) < 0) {
        // Only a body that stood on this same floor within the last two steps is turned back up.
        // Last seen on it in step 10, it is helped in step 12 but not in step 13. Each correction
        // renews the step, so a body pressed down for long stays covered.
        if (solid.floor != &floor || step > solid.floorStep + 2) return; // it came from below
        point.m_normalWorldOnB = up;
        point.m_distance1 = -Recovery;
        // Keeps the point consistent: from B to A measured along the new normal is -0.05, the same
        // as the distance set above.
        point.m_positionWorldOnB = point.m_positionWorldOnA + up * Recovery;
        // Bullet recomputes a kept contact from its local points, so without this the old place
        // would return at the next refresh.
        point.m_localPointB = triangle.getWorldTransform().invXform(point.m_positionWorldOnB);
    }
    solid.floor = &floor;
    solid.floorStep = step;
}

/// Each collider of a body has a surface of its own, and triangles side by side must feel like one floor.
bool AdjustPoint(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int, const btCollisionObjectWrapper* b,
                 int partB, int indexB) {
    // The lookups also write each collider's place in its body into the point's indices.
    const ColliderProxy *one = FindProxy(a, point.m_index0), *other = FindProxy(b, point.m_index1);
    if (one && other) {
        const Surface &s = one->collider.Surface(), &t = other->collider.Surface();
        point.m_combinedFriction = CombinedFriction(s.friction, t.friction);
        point.m_combinedRestitution = std::max(s.bounciness, t.bounciness);
    }
    // Must come before KeepOnFloor, which judges the normal that this may still change.
    btAdjustInternalEdgeContacts(point, b, a, partB, indexB); // triangles always come second
    if (one && other && one->solid && !other->solid) KeepOnFloor(point, *one->solid, *other, *b);
    return true;
}

// Squares are never negative, so no bad value can cancel another in the sum. A coordinate beyond
// about 1.8e19 overflows when squared and counts as not finite too. A broken quaternion spoils the
// first row as well, so one row is enough.
bool IsFinite(const btTransform& pose) {
    return std::isfinite(pose.getOrigin().length2() + pose.getBasis().getRow(0).length2());
}

// A single box with NaN or infinite bounds would spoil the boxes of all tree nodes above it, so
// such a shape must be found before it gets a leaf.
bool HasSize(const btCollisionShape& shape, Vector3 center) {
    btVector3 low, high;
    shape.getAabb(btTransform::getIdentity(), low, high);
    return center.IsFinite() && std::isfinite((high - low).length2());
}

// The limits are squared lengths: a millionth of a metre for the place and the same for two axes.
// The third axis follows from these two.
bool IsNear(const btTransform& a, const btTransform& b) {
    return (a.getOrigin() - b.getOrigin()).length2() < 1e-12f &&
           (a.getBasis().getColumn(0) - b.getBasis().getColumn(0)).length2() < 1e-12f &&
           (a.getBasis().getColumn(1) - b.getBasis().getColumn(1)).length2() < 1e-12f;
}

/// Exact: the rotations' own comparison ignores small differences.
bool IsSame(Quaternion a, Quaternion b) { return a.x == b.x && a.y == b.y && a.z == b.z && a.w == b.w; }

/// Where `object` stands in the axes of `top`. Made from local places alone, so it stays the same to the last bit while
/// the whole moves.
btTransform PoseIn(const Sceneling& top, const Sceneling& object) {
    // Climbs from `object` to `top`, which must be above it or the same. With an object at (1, 0,
    // 0) under a parent at (0, 1, 0) with scale 2, the first round gives (1, 0, 0) and the second
    // (2, 1, 0).
    Vector3 position;
    Quaternion rotation;
    for (const Sceneling* at = &object; at != &top; at = at->Above()) {
        position = at->LocalPosition() + at->LocalRotation() * (at->LocalScale() * position);
        rotation = at->LocalRotation() * rotation;
    }
    // The pose of a body has no scale, so the scale of `top` goes into the offset here.
    return ToBullet(top.Scale() * position, rotation);
}

}

/// Asks the layer table for each pair in each step, so that a change counts at once.
class World::Dispatcher final : public btCollisionDispatcher {
public:
    explicit Dispatcher(btCollisionConfiguration* configuration) : btCollisionDispatcher(configuration) {
        setNearCallback(&Near);
    }

    /// The sweeps of fast bodies bypass `Near` and ask here.
    bool needsResponse(const btCollisionObject* a, const btCollisionObject* b) override {
        // The base class applies Bullet's own rules first; the layers are asked only for pairs
        // that pass them.
        return btCollisionDispatcher::needsResponse(a, b) &&
               AnyShapesMeet(a->getCollisionShape(), b->getCollisionShape());
    }

private:
    static bool Meet(const btCollisionObject& a, const btCollisionObject& b) {
        const ColliderProxy *one = ProxyOf(a.getCollisionShape()), *other = ProxyOf(b.getCollisionShape());
        if (one && other) return one->Meets(*other);
        return true; // bodies of several colliders are asked for each pair of them
    }

    static void Near(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
        const auto* a = static_cast<btCollisionObject*>(pair.m_pProxy0->m_clientObject);
        const auto* b = static_cast<btCollisionObject*>(pair.m_pProxy1->m_clientObject);
        // The broadphase keeps boxes larger than the shapes. A pair that already has an algorithm
        // goes on regardless, so that its contacts are updated while the two part.
        if (!pair.m_algorithm && !TestAabbAgainstAabb2(pair.m_pProxy0->m_aabbMin, pair.m_pProxy0->m_aabbMax,
                                                       pair.m_pProxy1->m_aabbMin, pair.m_pProxy1->m_aabbMax))
            return; // only their margins overlap
        if (Meet(*a, *b)) return defaultNearCallback(pair, dispatcher, info);
        // The layers have changed while the two touched. Their algorithm owns the contacts, which
        // would go on being solved if it were kept.
        if (pair.m_algorithm)
            World::Get().m_Broadphase.getOverlappingPairCache()->cleanOverlappingPair(pair, &dispatcher);
    }
};

/// Without more memory from the heap. The busiest crossing has 900 pairs that touch or are about to.
static btDefaultCollisionConstructionInfo PoolSizes() {
    btDefaultCollisionConstructionInfo sizes;
    sizes.m_defaultMaxPersistentManifoldPoolSize = 2048;
    return sizes;
}

World& World::Get() {
    static World& world = *new World; // components may outlive every static
    return world;
}

World::World()
    : m_Configuration(PoolSizes()),
      m_Dispatcher(std::make_unique<Dispatcher>(&m_Configuration)),
      m_Dynamics(m_Dispatcher.get(), &m_Broadphase, &m_Solver, &m_Configuration) {
    m_Dynamics.setGravity({0, -9.81f, 0});
    // Bullet then refreshes only the boxes of active objects. Whoever moves a static object must
    // call updateSingleAabb, as Follow does.
    m_Dynamics.setForceUpdateAllAabbs(false);
    // Seconds of rest after which a body may fall asleep. This and the callbacks below are globals
    // of Bullet, shared by the whole process.
    gDeactivationTime = 0.5f;
    gContactAddedCallback = &AdjustPoint;
    gCompoundChildShapePairCallback = &ShapesMeet;
    gCompoundCompoundChildShapePairCallback = &ShapesMeet;
    // The same rules as in AdjustPoint, for values that Bullet combines per object before a single
    // collider is known.
    gCalculateCombinedFrictionCallback = [](const btCollisionObject* a, const btCollisionObject* b) {
        return CombinedFriction(a->getFriction(), b->getFriction());
    };
    gCalculateCombinedRestitutionCallback = [](const btCollisionObject* a, const btCollisionObject* b) {
        return std::max(a->getRestitution(), b->getRestitution());
    };
    // Without this the first step would take every layer for changed and wake all bodies.
    for (int i = 0; i < 32; ++i) m_LayersSeen[i] = Layers::TouchedBy(i);
}

// --- What comes and goes

World::Node& World::NodeFor(Sceneling& object) {
    // One node serves the body and all colliders of an object. The first of them creates it and
    // FreeIfEmpty deletes it with the last.
    Node* const node = NodeOf(object);
    object.SetTracker(node ? node : new Node);
    return *NodeOf(object);
}

void World::FreeIfEmpty(Sceneling& object) {
    Node* const node = NodeOf(object);
    if (node->first || node->solid) return;
    object.SetTracker(nullptr);
    delete node;
}

void World::Add(ColliderProxy& proxy) {
    // Must be set before Changed, which ignores whatever is not present. Nothing reaches Bullet or
    // the trees until the next Sync.
    proxy.isPresent = true;
    proxy.next = std::exchange(NodeFor(proxy.object).first, &proxy);
    Changed(proxy);
}

void World::Remove(ColliderProxy& proxy) {
    // A second removal ends here; the walk below relies on the proxy being in the list.
    if (!std::exchange(proxy.isPresent, false)) return;
    ColliderProxy** link = &NodeOf(proxy.object)->first;
    while (*link != &proxy) link = &(*link)->next;
    *link = proxy.next;
    FreeIfEmpty(proxy.object);
    Forget(proxy);
    Detach(proxy);
    // Both queues refer to the proxy itself, so one left in them would be used after it is gone.
    m_ChangedColliders.Remove(proxy);
    m_MovedColliders.Remove(proxy);
}

void World::Add(BodyProxy& solid) {
    solid.isPresent = true;
    // Attach finds the body through this node, so it must be set before the queued colliders are
    // attached.
    NodeFor(solid.object).solid = &solid;
    m_Bodies.push_back(&solid);
    m_IsOrderStale = true;
    Changed(solid);
    // Takes over colliders that belonged to a parent body or to none.
    static List<Ref<Collider>> below;
    below.Clear();
    // This also finds colliders under a body further down. They are queued as well but stay with
    // their own body, since SolidAbove takes the nearest.
    solid.object.FindAllInChildren(below);
    for (const Ref<Collider>& collider : below)
        if (collider->m_Proxy) Changed(*collider->m_Proxy);
}

void World::Remove(BodyProxy& solid) {
    if (!std::exchange(solid.isPresent, false)) return;
    NodeOf(solid.object)->solid = nullptr;
    FreeIfEmpty(solid.object);
    std::erase(m_Bodies, &solid);
    if (solid.isChanged) std::erase(m_ChangedSolids, &solid);
    for (Joint* joint : m_Joints) joint->BodyLeaves(solid);
    for (ColliderProxy* proxy : solid.colliders) {
        // Cleared now, because these colliders are attached anew only at the next Sync, and Detach
        // must not reach a body that is gone. They then join a body further up or become static.
        proxy->solid = nullptr;
        Changed(*proxy);
    }
    ForgetContacts(solid.number, true);
    if (!solid.rigid.isInWorld()) return;
    // The box is read while the body still has its place in the world; the neighbours that leaned
    // on it wake after it has left.
    btVector3 low, high;
    solid.rigid.getAabb(low, high);
    m_Dynamics.removeRigidBody(&solid.rigid);
    Wake(low, high);
}

void World::Changed(ColliderProxy& proxy) {
    if (proxy.isPresent) m_ChangedColliders.Add(proxy);
}

void World::Changed(BodyProxy& solid) {
    // The flag keeps a body from standing in the list twice, and tells Remove whether there is an
    // entry to erase.
    if (solid.isPresent && !std::exchange(solid.isChanged, true)) m_ChangedSolids.push_back(&solid);
}

void World::SurfaceChanged(ColliderProxy& proxy) {
    // A trigger outside a body has neither and needs no surface. In a body of several colliders
    // the last one changed sets the values of the whole; AdjustPoint still takes each contact's
    // values from its own colliders.
    btCollisionObject* object = proxy.solid ? &proxy.solid->rigid : proxy.staticObject.get();
    if (!object) return;
    object->setFriction(proxy.collider.Surface().friction);
    object->setRestitution(proxy.collider.Surface().bounciness);
}

void World::FilterChanged(ColliderProxy& proxy) {
    Moved(proxy);
    // Triggers need only the new overlap test queued above. Solid colliders must also wake, since
    // Bullet does not look at pairs in which both sleep.
    if (!proxy.leaf || !proxy.IsSolid()) return;
    if (proxy.solid) proxy.solid->rigid.activate();
    Wake(proxy.boxMin, proxy.boxMax);
}

void World::Moved(ColliderProxy& proxy) {
    if (proxy.isPresent) m_MovedColliders.Add(proxy);
}

void World::SetGravity(const btVector3& gravity) {
    m_Dynamics.setGravity(gravity);
    // Bullet passes a new gravity on to active bodies only, so the sleeping ones are queued and
    // woken here.
    for (BodyProxy* solid : m_Bodies) {
        Changed(*solid);
        solid->rigid.activate();
    }
}

void World::Wake(const btVector3& boxMin, const btVector3& boxMax) {
    const auto around = [&](float margin) {
        const btVector3 more(margin, margin, margin);
        return btDbvtVolume::FromMM(boxMin - more, boxMax + more);
    };
    const btDbvtVolume touched = around(0.05f), besideWheels = around(0.5f); // wheels stand lower than their colliders
    // The wide search only collects candidates, since a body's own box may end well above its
    // wheels. Their colliders decide: at a distance of 0.3 m a wheel wakes its body, any other
    // collider does not.
    m_Broadphase.FindFree(around(1.5f), m_Sleepers);
    for (btCollisionObject* object : m_Sleepers) {
        // The user pointer of a static object is a ColliderProxy instead, so this cast holds only
        // for the objects of bodies.
        const BodyProxy& solid = *static_cast<const BodyProxy*>(object->getUserPointer());
        const auto rests = [&](const ColliderProxy* proxy) {
            return proxy->leaf && (proxy->isWheel || !proxy->isTrigger) &&
                   Intersect(btDbvtVolume::FromMM(proxy->boxMin, proxy->boxMax), // its leaf has room to move
                             proxy->isWheel ? besideWheels : touched);
        };
        if (std::ranges::any_of(solid.colliders, rests)) object->activate();
    }
}

// Begins with the object itself, so a body on the same object comes before one on a parent. Null
// means that the collider stands alone.
BodyProxy* World::SolidAbove(const Sceneling& object) const {
    for (const Sceneling* at = &object; at; at = at->Above())
        if (const Node* node = NodeOf(*at); node && node->solid) return node->solid;
    return nullptr;
}

void World::Detach(ColliderProxy& proxy) {
    // The trigger flag tells which tree holds the leaf, so it must not change before this. Attach
    // therefore sets it only after detaching.
    if (proxy.leaf) (proxy.isTrigger ? m_Triggers : m_Solids).remove(std::exchange(proxy.leaf, nullptr));
    if (proxy.staticObject) {
        m_Dynamics.removeCollisionObject(proxy.staticObject.get());
        proxy.staticObject.reset();
        ForgetContacts(proxy.number, true);
        Wake(proxy.boxMin, proxy.boxMax);
    }
    if (BodyProxy* solid = std::exchange(proxy.solid, nullptr)) {
        std::erase(solid->colliders, &proxy);
        std::erase_if(solid->wheels, [&](const Wheel* wheel) { return wheel == &proxy.collider; });
        // Counted after this collider has left the list, so it is true when no solid one remains.
        const bool isLast = std::ranges::none_of(solid->colliders, &ColliderProxy::IsSolid);
        if (proxy.IsSolid()) ForgetContacts(solid->number, isLast);
        if (proxy.IsSolid()) {
            solid->Rebuild(); // the shape may be gone before the solver looks again
            solid->rigid.activate();
            Wake(proxy.boxMin, proxy.boxMax);
        }
    }
}

void World::Attach(ColliderProxy& proxy) {
    Collider& collider = proxy.collider;
    BodyProxy* const above = SolidAbove(proxy.object);
    // The cheap way needs the same body, the same role and a leaf already in the right tree. If
    // one is missing, the collider is taken out and put in again.
    const bool staysWith =
        above && proxy.solid == above && proxy.isTrigger == (collider.m_IsTrigger || proxy.isWheel) && proxy.leaf;
    std::unique_ptr<btCollisionShape> shape;
    proxy.poseVersion = proxy.object.PoseVersion();
    proxy.scale = proxy.object.Scale();
    // Bullet cannot move a body with a hollow triangle mesh properly, so free bodies and triggers
    // ask for a convex shape.
    const bool mustBeConvex = collider.m_IsTrigger || (above && above->IsFree());
    shape = collider.MakeShape(proxy.scale, mustBeConvex);
    if (shape) shape->setUserPointer(&proxy);
    if (shape && !HasSize(*shape, collider.Center() * proxy.scale)) { // it would hide all others from every search
        Log::Error("{0} has no possible size and touches nothing", collider.Path());
        shape.reset();
    }

    if (staysWith && shape) { // a new size in the same body: the cheap way
        // The old shape lives until the end of this block, because the body refers to it until
        // Rebuild has run. The new one must be in place before Offset is asked, which looks at the
        // shape.
        const std::unique_ptr<btCollisionShape> old = std::exchange(proxy.shape, std::move(shape));
        proxy.local = PoseIn(above->object, proxy.object) * proxy.Offset();
        if (proxy.IsSolid()) {
            above->Rebuild();
            Wake(proxy.boxMin, proxy.boxMax);
        }
        UpdatePose(proxy);
        return;
    }
    // Still with the old shape, role and box: Detach needs them to leave the right tree and to
    // wake what lay there.
    Detach(proxy);
    proxy.shape = std::move(shape);
    proxy.isTrigger = collider.m_IsTrigger || proxy.isWheel;
    proxy.layer = proxy.object.Layer();
    proxy.solid = above;
    if (above) proxy.local = PoseIn(above->object, proxy.object) * proxy.Offset();
    // Gives the collider its world pose and box, which the static object and the call to Wake
    // below use.
    UpdatePose(proxy);
    if (above) {
        // Sorted by number, so the order in a body does not depend on the order in which its
        // colliders were attached.
        above->colliders.insert(std::ranges::upper_bound(above->colliders, proxy.number, {}, &ColliderProxy::number),
                                &proxy);
        if (proxy.isWheel) above->wheels.push_back(static_cast<Wheel*>(&collider));
        // Sync works through the bodies after all colliders, so a body that gains ten of them in
        // one go is rebuilt once.
        if (proxy.IsSolid()) Changed(*above);
    } else if (proxy.IsSolid()) {
        proxy.staticObject = std::make_unique<btCollisionObject>();
        proxy.staticObject->setCollisionShape(proxy.shape.get());
        proxy.staticObject->setUserPointer(&proxy);
        // Only with the material flag on one of the two objects does Bullet call AdjustPoint for
        // their contacts.
        proxy.staticObject->setCollisionFlags(btCollisionObject::CF_STATIC_OBJECT |
                                              btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK);
        proxy.staticObject->setWorldTransform(proxy.world);
        proxy.staticObject->forceActivationState(ISLAND_SLEEPING); // the solver skips pairs in which both sleep
        SurfaceChanged(proxy);
        m_Dynamics.addCollisionObject(proxy.staticObject.get(), Fixed, Free);
        Wake(proxy.boxMin, proxy.boxMax);
    }
}

btTransform ColliderProxy::Offset() const {
    btVector3 offset = ToBullet(collider.Center() * scale);
    // Bullet places a height field by the middle of its height range, not by its zero height, and
    // the shift makes up for that. The result depends on the shape and scale, so both must be set
    // first.
    if (shape && shape->getShapeType() == TERRAIN_SHAPE_PROXYTYPE)
        offset += static_cast<const TerrainShape&>(*shape).middle;
    return btTransform(btMatrix3x3::getIdentity(), offset);
}

/// Brings a collider's place in the world and in the search trees up to date.
void World::UpdatePose(ColliderProxy& proxy) {
    const btTransform there = proxy.solid ? proxy.solid->Pose() * proxy.local : PoseOf(proxy.object) * proxy.Offset();
    // Taken before the old place is overwritten. If the new pose is not finite, neither is this,
    // and the comparison with Jump below fails, so the leaf gets no room ahead.
    const btVector3 moved = there.getOrigin() - proxy.world.getOrigin();
    if (IsFinite(there))
        proxy.world = there;
    else
        Log::Error("{0} was put nowhere and stays where it is", proxy.object.Path());
    if (!proxy.shape) return;
    proxy.shape->getAabb(proxy.world, proxy.boxMin, proxy.boxMax);
    btDbvtVolume box = btDbvtVolume::FromMM(proxy.boxMin, proxy.boxMax);
    btDbvt& tree = proxy.isTrigger ? m_Triggers : m_Solids;
    // A collider without a body gets its exact box. One in a body gets a margin and room ahead:
    // after moving 0.5 m in a step, 2 m more in that direction; after 3 m, none, as that was a
    // jump.
    if (!proxy.leaf)
        proxy.leaf = BoundsTree::Insert(tree, box, &proxy);
    else if (!proxy.solid)
        BoundsTree::Update(tree, proxy.leaf, box);
    else
        BoundsTree::Update(tree, proxy.leaf, box, MovingMargin,
                           moved.length2() < Jump * Jump ? moved * StepsAhead : btVector3(0, 0, 0));
    Moved(proxy);
}

// --- What the game moved

void World::Follow(BodyProxy& solid) {
    const Sceneling& object = solid.object;
    if (object.PoseVersion() == solid.poseVersion) { // a listener has been added
        for (ColliderProxy* proxy : solid.colliders) Moved(*proxy);
        return;
    }
    const btTransform there = PoseOf(object);
    if (!IsFinite(there)) {
        Log::Error("{0} was put nowhere and stays where it is", object.Path());
        return solid.Show(solid.now);
    }
    int depth = 0;
    for (const Sceneling* above = object.Above(); above; above = above->Above()) ++depth;
    // Parents must come before their children in the list; WriteBack sorts it again when a depth
    // has changed.
    if (std::exchange(solid.depth, depth) != depth) m_IsOrderStale = true;
    if (IsNear(there, solid.shown)) return solid.Remember(solid.shown); // only its parent has changed
    solid.WakeOthers();
    // Values not written keep the simulated pose, which differs from the interpolated one shown.
    const bool isPlaced = object.LocalPosition() != solid.localPosition;
    const bool isTurned = !IsSame(object.LocalRotation(), solid.localRotation);
    // Carried by a parent. A kinematic body is where it is shown, or what each turn leaves over would add up.
    btTransform pose = solid.IsFree() ? there * solid.shown.inverse() * solid.now : there;
    if (isTurned)
        pose = btTransform(there.getBasis(), there.getOrigin() + solid.now.getOrigin() - solid.shown.getOrigin());
    if (isPlaced) pose.setOrigin(there.getOrigin());
    const btVector3 before = solid.before.getOrigin();
    solid.SetPose(pose);
    if (isTurned && !isPlaced) solid.before.setOrigin(before); // still interpolating
    solid.Remember(there);
    for (ColliderProxy* proxy : solid.colliders) UpdatePose(*proxy);
}

void World::Follow(ColliderProxy& proxy) {
    if (proxy.changedAt >= 0) return;
    proxy.poseVersion = proxy.object.PoseVersion();
    Moved(proxy);
    if (std::exchange(proxy.layer, proxy.object.Layer()) != proxy.object.Layer()) FilterChanged(proxy);
    // A new body above or a new scale needs a new shape or owner. Scale differences below a
    // ten-thousandth are taken as rounding.
    if (SolidAbove(proxy.object) != proxy.solid ||
        (proxy.object.Scale() - proxy.scale).LengthSquared() > 1e-8f * proxy.scale.LengthSquared())
        return Changed(proxy);
    if (!proxy.solid) {
        const btTransform there = PoseOf(proxy.object) * proxy.Offset();
        if (IsNear(there, proxy.world) || !IsFinite(there)) return;
        // Both places must wake: what rested on the old one has to fall, and what stands in the
        // new one has to be pushed out.
        const btVector3 low = proxy.boxMin, high = proxy.boxMax;
        UpdatePose(proxy);
        if (!proxy.staticObject) return;
        proxy.staticObject->setWorldTransform(there);
        proxy.staticObject->setInterpolationWorldTransform(there);
        m_Dynamics.updateSingleAabb(proxy.staticObject.get());
        Wake(low, high);
        Wake(proxy.boxMin, proxy.boxMax);
    } else if (&proxy.object != &proxy.solid->object) {
        // Compared within the body, so a collider that merely rides along ends here and the body
        // is not touched.
        const btTransform local = PoseIn(proxy.solid->object, proxy.object) * proxy.Offset();
        if (IsNear(local, proxy.local)) return;
        proxy.local = local;
        if (proxy.IsSolid()) proxy.solid->ChildMoved(proxy);
        UpdatePose(proxy);
    }
}

void World::Sync() {
    m_MovedObjects.clear();
    Sceneling::TakeMoved(m_MovedObjects);
    // Keeps the call cheap when nothing has changed, as it runs several times a frame.
    if (m_MovedObjects.empty() && m_ChangedColliders.IsEmpty() && m_ChangedSolids.empty()) return;

    m_MovedNodes.clear();
    for (const Sceneling* object : m_MovedObjects)
        if (Node* node = NodeOf(*object)) {
            m_MovedNodes.push_back(node);
            if (node->solid && !node->solid->isChanged) Follow(*node->solid);
        }
    // A second pass, because colliders take their place from their body, which must have arrived
    // first.
    for (Node* node : m_MovedNodes)
        for (ColliderProxy* proxy = node->first; proxy; proxy = proxy->next) Follow(*proxy);

    // Before the bodies, since attaching a solid collider queues its body for the loop below.
    m_ChangedColliders.TakeAll([this](ColliderProxy& proxy) { Attach(proxy); });

    // An index stays valid even if the list grows during the loop. The flag is cleared first, so
    // that a body could be queued again.
    for (size_t i = 0; i < m_ChangedSolids.size(); ++i) {
        BodyProxy& solid = *m_ChangedSolids[i];
        solid.isChanged = false;
        if (const btTransform there = PoseOf(solid.object); solid.rigid.isInWorld()) {
            Follow(solid);
        } else if (IsFinite(there)) {
            solid.SetPose(there);
            solid.Remember(there);
        } else {
            Log::Error("{0} was put nowhere and begins at the origin", solid.object.Path());
            solid.Show(solid.now);
        }
        // Only now that the body has its pose, and with all its colliders attached.
        solid.Rebuild();
        for (ColliderProxy* proxy : solid.colliders) UpdatePose(*proxy);
    }
    m_ChangedSolids.clear();
}

// --- The step

static void LimitSpin(btRigidBody& rigid, float maxSpeed) {
    // At 10 radians per second with a limit of 7, the spin is scaled by 0.7; its axis stays.
    if (const float squared = rigid.getAngularVelocity().length2(); squared > maxSpeed * maxSpeed)
        rigid.setAngularVelocity(rigid.getAngularVelocity() * (maxSpeed / std::sqrt(squared)));
}

/// Whether it may sink into the ground by half its thickness in one step.
static bool IsThin(const BodyProxy& solid) {
    constexpr float Thin = 0.14f; // metres from its middle to its side
    return solid.rigid.getCcdSweptSphereRadius() < Thin && solid.wheels.empty() && !solid.colliders.empty();
}

/// Stops a limb or something thin where its last move met a wall or the ground; the next step finds the contact. The
/// solver's own sweeps run twice a step and include free bodies, which for a heap of ragdolls costs as much as solving
/// their joints.
void World::KeepOutOfFixed(BodyProxy& solid) {
    btRigidBody& rigid = solid.rigid;
    // WriteBack has not yet replaced `now`, so this is the way of the centre of mass during the
    // last step.
    const btVector3 from = solid.now * solid.center, to = rigid.getCenterOfMassPosition();
    const float radius = rigid.getCcdSweptSphereRadius();
    // Written as a negation so that a distance that is not a number ends here too.
    if (!(from.distance(to) > (solid.IsLimb() ? solid.sweepThreshold : radius / 4))) return;

    struct Approaching final : btCollisionWorld::ClosestConvexResultCallback {
        using ClosestConvexResultCallback::ClosestConvexResultCallback;
        btScalar addSingleResult(btCollisionWorld::LocalConvexResult& hit, bool isInWorld) override {
            // Passes over surfaces that the body leaves or barely enters. A limb that slides 1 m
            // along a floor and sinks 0.03 m gives -0.03, which is above -0.04, and so is not
            // stopped.
            if (hit.m_hitNormalLocal.dot(m_convexToWorld - m_convexFromWorld) >= -graze) return 1;
            return ClosestConvexResultCallback::addSingleResult(hit, isInWorld);
        }
        float graze = 0; ///< metres into the surface, left to the contact solver so that it slides on
    } nearest(from, to);
    nearest.graze = solid.IsLimb() ? 0.04f : radius / 4;
    const btSphereShape core(radius);
    const btTransform start(btMatrix3x3::getIdentity(), from), end(btMatrix3x3::getIdentity(), to);
    // Half the box around the whole way: from 0 to 2 with a radius of 0.1, the middle is 1 and the
    // half size 1.1.
    const btVector3 reach = (to - from).absolute() / 2 + btVector3(1, 1, 1) * core.getRadius();
    m_Broadphase.FindFixed(btDbvtVolume::FromCE((from + to) / 2, reach), m_NearLimb);
    for (btCollisionObject* other : m_NearLimb) {
        if (rigid.checkCollideWith(other) && AnyShapesMeet(rigid.getCollisionShape(), other->getCollisionShape()))
            btCollisionWorld::objectQuerySingle(&core, start, end, other, other->getCollisionShape(),
                                                other->getWorldTransform(), nearest, 0);
    }
    // Only the place is cut back: a hit at 0.6 of a 1 m move leaves the body at 0.6 m. Its
    // rotation and speed stay, so it still presses on and the solver gets its contact.
    if (nearest.hasHit())
        rigid.setCenterOfMassTransform(
            btTransform(rigid.getWorldTransform().getBasis(), from.lerp(to, nearest.m_closestHitFraction)));
}

void World::Step(float delta) {
    // First, so that the solver meets the scene as the game has left it.
    Sync();
    ++m_Step;
    // The table can change at any time without notice, so each step compares it with what was last
    // seen and has all colliders of bodies tested again.
    for (int i = 0; i < 32; ++i)
        if (std::exchange(m_LayersSeen[i], Layers::TouchedBy(i)) != Layers::TouchedBy(i))
            for (BodyProxy* solid : m_Bodies)
                for (ColliderProxy* proxy : solid->colliders) FilterChanged(*proxy);

    for (Joint* joint : m_Joints) joint->Prepare(delta);
    for (BodyProxy* solid : m_Bodies) {
        btRigidBody& rigid = solid->rigid;
        if (solid->goal) solid->TakeGoal();
        // Wheels stand on rays rather than on contacts, so the solver would not wake a parked car
        // when its ground starts to move.
        if (!rigid.isActive() && !solid->wheels.empty() && IsGroundMoving(*solid)) rigid.activate();
        if (!rigid.isActive()) {
            solid->velocityBefore.setZero();
            continue;
        }
        // Taken before drag, wheels and the solver change it.
        solid->velocityBefore = rigid.getLinearVelocity();
        if (!solid->IsFree()) continue;
        const Body& body = solid->body;
        // A drag of 2 in a step of 0.02 s leaves 0.96 of the speed. The lower bound stops a body
        // whose drag takes more than everything, instead of reversing it.
        if (body.m_Drag > 0)
            rigid.setLinearVelocity(rigid.getLinearVelocity() * std::max(0.0f, 1 - body.m_Drag * delta));
        if (body.m_AngularDrag > 0)
            rigid.setAngularVelocity(rigid.getAngularVelocity() * std::max(0.0f, 1 - body.m_AngularDrag * delta));
        // Before the solver, or a wild spin would be turned into speed wherever the body touches something.
        LimitSpin(rigid, body.m_MaxAngularSpeed);
        if (!solid->wheels.empty()) DriveWheels(*solid, delta);
        // Zero turns off Bullet's own sweep. For limbs, KeepOutOfFixed does that work in
        // WriteBack.
        rigid.setCcdMotionThreshold(solid->IsLimb() ? 0 : solid->sweepThreshold);
    }
    // With zero substeps Bullet takes `delta` as one whole step and neither saves up time nor
    // interpolates; the engine's loop does both.
    m_Dynamics.stepSimulation(delta, 0);
    WriteBack();
    CollectContacts();
    CollectTriggers();
}

void World::WriteBack() {
    // Showing a parent moves its children, so parents go first. RememberRiders also relies on this
    // order.
    if (std::exchange(m_IsOrderStale, false)) std::ranges::stable_sort(m_Bodies, {}, &BodyProxy::depth);
    for (BodyProxy* solid : m_Bodies) {
        btRigidBody& rigid = solid->rigid;
        // A body that has just fallen asleep is handled once more, so that `before` catches up
        // with `now` and it is no longer interpolated.
        if (!rigid.isActive() && !solid->isMoving) continue;
        if (solid->IsFree()) LimitSpin(rigid, solid->body.m_MaxAngularSpeed);
        if (!IsFinite(rigid.getWorldTransform())) { // nothing can be solved any more: start again from the last step
            rigid.setLinearVelocity({0, 0, 0});
            rigid.setAngularVelocity({0, 0, 0});
            // Bullet keeps the centre of mass while `now` is the pose of the object, so the centre
            // must be added again.
            rigid.setWorldTransform(btTransform(solid->now.getBasis(), solid->now * solid->center));
            rigid.setInterpolationWorldTransform(rigid.getWorldTransform());
        }
        // Before the pose is read, so that the object, the trees and the next step all see the
        // shortened move.
        if (solid->IsFree() && (solid->IsLimb() ? solid->sweepThreshold > 0 : IsThin(*solid))) KeepOutOfFixed(*solid);
        const btTransform pose = solid->Pose();
        const bool hasMoved = !(pose == solid->now);
        solid->before = solid->now;
        solid->now = pose;
        solid->isMoving = hasMoved || !(solid->before == pose);
        if (!hasMoved) continue;
        solid->Show(pose);
        for (ColliderProxy* proxy : solid->colliders) UpdatePose(*proxy);
    }
}

void World::HideBetween() {
    // Takes over what the game has written since the last Sync; Show would otherwise overwrite it.
    Sync();
    for (BodyProxy* solid : m_Bodies)
        if (solid->isMoving && solid->body.m_IsInterpolated) solid->Show(solid->now);
    RememberRiders();
}

void World::ShowBetween(float fraction) {
    Sync();
    for (BodyProxy* solid : m_Bodies) {
        if (!solid->isMoving || !solid->body.m_IsInterpolated) continue;
        // At a fraction of 0.25, a body that went from 1 to 2 is shown at 1.25. `now` stays as it
        // is, so the simulation does not notice.
        const btQuaternion turn = solid->before.getRotation().slerp(solid->now.getRotation(), fraction);
        solid->Show(btTransform(turn, solid->before.getOrigin().lerp(solid->now.getOrigin(), fraction)));
    }
    RememberRiders();
}

/// Child bodies followed their parent's interpolated pose.
void World::RememberRiders() {
    // Runs backwards through the sorted list, with the children at its end, and stops at the first
    // body without a parent. Remembering the new pose keeps the next Sync from taking the parent's
    // shown motion for a move by the game.
    for (size_t i = m_Bodies.size(); i-- > 0 && m_Bodies[i]->depth > 0;)
        if (m_Bodies[i]->poseVersion != m_Bodies[i]->object.PoseVersion())
            m_Bodies[i]->Remember(PoseOf(m_Bodies[i]->object));
}

}
