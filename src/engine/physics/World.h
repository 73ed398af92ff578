#pragma once
// Internal to this folder: no other code includes the solver's headers.
#include "engine/physics/Body.h"
#include "engine/physics/Broadphase.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Sceneling.h"
#include <BulletCollision/BroadphaseCollision/btDbvt.h>
#include <btBulletDynamicsCommon.h>

namespace engine {

class Joint;
class Wheel;

inline btVector3 ToBullet(Vector3 v) { return {v.x, v.y, v.z}; }
inline btQuaternion ToBullet(Quaternion q) { return {q.x, q.y, q.z, q.w}; }
inline btTransform ToBullet(Vector3 position, Quaternion rotation) {
    return btTransform(ToBullet(rotation), ToBullet(position));
}
inline Vector3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Quaternion FromBullet(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }
inline btTransform PoseOf(const Sceneling& object) { return ToBullet(object.Position(), object.Rotation()); }

/// The physics world's proxy of a collider.
struct alignas(16) ColliderProxy {
    ColliderProxy(Collider& collider, uint32_t number)
        : collider(collider), object(*collider.Sceneling()), number(number) {}

    bool IsSolid() const { return !isTrigger && shape; }
    bool Collides() const; ///< false when its body has collisions turned off
    /// The layers collide and the pair is not ignored.
    bool Meets(const ColliderProxy& other) const;
    btTransform Offset() const; ///< of the shape from its object
    bool IsSettled() const;     ///< nothing has changed it since the world was last synchronised

    Collider& collider;
    Sceneling& object;
    const uint32_t number;                                         ///< grows with creation
    BodyProxy* solid = nullptr;                                    ///< null for static colliders
    ColliderProxy* next = nullptr;                                 ///< on the same object
    btTransform world = btTransform::getIdentity(), local = world; ///< `local` in the axes of the body's object
    btVector3 boxMin, boxMax;
    Vector3 scale;
    btDbvtNode* leaf = nullptr;
    std::unique_ptr<btCollisionShape> shape;         ///< null for empty meshes
    std::unique_ptr<btCollisionObject> staticObject; ///< the static collision object, when there is no body
    int layer = 0;
    uint32_t poseVersion = 0; ///< of the object, when last looked at
    bool isTrigger = false, isWheel = false;
    bool isPresent = false;           ///< not yet destroyed
    int changedAt = -1, movedAt = -1; ///< indices in the world's lists, -1 when absent
};

/// A set of pending collider proxies. Removal leaves a gap, so it takes constant time.
template <int ColliderProxy::* At>
class ColliderProxyList {
public:
    void Add(ColliderProxy& proxy) {
        if (proxy.*At >= 0) return;
        proxy.*At = int(m_Proxies.size());
        m_Proxies.push_back(&proxy);
    }
    void Remove(ColliderProxy& proxy) {
        if (proxy.*At >= 0) m_Proxies[size_t(std::exchange(proxy.*At, -1))] = nullptr;
    }
    bool IsEmpty() const { return m_Proxies.empty(); }
    /// Includes those added during the call.
    template <class Take>
    void TakeAll(Take take) {
        for (size_t i = 0; i < m_Proxies.size(); ++i) {
            if (!m_Proxies[i]) continue;
            m_Proxies[i]->*At = -1;
            take(*m_Proxies[i]);
        }
        m_Proxies.clear();
    }

private:
    std::vector<ColliderProxy*> m_Proxies;
};

/// The physics world's proxy of a body. The solver's frame is the centre of mass with the object's rotation.
struct alignas(16) BodyProxy {
    explicit BodyProxy(Body& body);

    btTransform Pose() const {
        return btTransform(rigid.getWorldTransform().getBasis(), rigid.getWorldTransform() * -center);
    }
    bool IsLimb() const { return rigid.getNumConstraintRefs() > 0; } ///< of a ragdoll or another jointed chain
    bool IsFree() const { return !body.m_IsKinematic; }
    /// Wakes the bodies that rest on it.
    void WakeOthers() const;
    /// A teleport: the velocity stays.
    void SetPose(const btTransform& pose);
    void TakeGoal();
    /// Sets the object's interpolated pose without counting it as a teleport.
    void Show(const btTransform& pose);
    void Remember(const btTransform& shown);
    /// Shape, centre and inertia from the colliders.
    void Rebuild();
    void ChildMoved(const ColliderProxy& proxy);
    /// Radians per second about the world's axes, less what is frozen.
    void Turn(const btVector3& velocity);

    Body& body;
    Sceneling& object;
    uint32_t number;
    btRigidBody rigid;
    btEmptyShape none;                     ///< without colliders
    btCompoundShape compound;              ///< of several, or of one that is off the centre
    std::vector<ColliderProxy*> colliders; ///< in order of creation, triggers too
    std::vector<Wheel*> wheels;
    btVector3 center{0, 0, 0}; ///< of mass, in the object's axes
    btVector3 inertia{1, 1, 1};
    float sweepThreshold = 0;          ///< metres in a step from which it is swept; 0 never
    btVector3 velocityBefore{0, 0, 0}; ///< before the solver ran
    btTransform before = btTransform::getIdentity(), now = before,
                shown = before; ///< poses at the last two steps, and the interpolated one
    Vector3 localPosition;      ///< with `shown`, to detect moves by game code
    Quaternion localRotation;
    uint32_t poseVersion = 0;
    int depth = 0;                        ///< parents above, so that parents are written first
    std::optional<btTransform> goal;      ///< of `MoveTo`
    const ColliderProxy* floor = nullptr; ///< fixed triangles that it touched from above, and in which step
    int64_t floorStep = 0;
    bool isPresent = false, isChanged = false, isMoving = false;
};

/// A vehicle that stands with its brake on does not give way to what is much lighter: whoever walks sets his speed anew
/// in each step, and would push it along with more than its tyres hold.
class ContactSolver final : public btSequentialImpulseConstraintSolver {
    void convertContacts(btPersistentManifold** contacts, int count, const btContactSolverInfo& info) override;
};

inline bool ColliderProxy::Collides() const { return !solid || solid->body.Collides(); }
inline bool ColliderProxy::IsSettled() const {
    return changedAt < 0 && object.PoseVersion() == poseVersion && !(solid && solid->isChanged);
}

/// The physics world and its step.
class World {
public:
    static World& Get();

    void Add(ColliderProxy& proxy);
    void Remove(ColliderProxy& proxy);
    void Add(BodyProxy& solid);
    void Remove(BodyProxy& solid);
    void Changed(ColliderProxy& proxy);
    void Changed(BodyProxy& solid);
    void SurfaceChanged(ColliderProxy& proxy);
    /// Layers or ignored pairs changed: wakes resting bodies.
    void FilterChanged(ColliderProxy& proxy);
    /// Applies everything created, moved or changed since the last call.
    void Sync();
    /// For what depends only on a body's own pose: spares the rest of the world unless that has changed.
    void SyncPose(const BodyProxy& solid) {
        if (solid.isChanged || solid.object.PoseVersion() != solid.poseVersion || !m_ChangedColliders.IsEmpty()) Sync();
    }

    void Step(float delta);
    void TellContacts();
    void SetGravity(const btVector3& gravity);
    void SetSimulating(bool isOn) { m_IsSimulating = isOn; }
    bool IsSimulating() const { return m_IsSimulating; }
    int64_t StepNumber() const { return m_Step; }
    void HideBetween(); ///< undoes the interpolation
    void ShowBetween(float fraction);

    BodyProxy* SolidAbove(const Sceneling& object) const;
    void Enter(BodyProxy& solid, btCollisionShape& shape);
    void Add(Joint& joint) { m_Joints.push_back(&joint); }
    void Remove(Joint& joint) { std::erase(m_Joints, &joint); }
    void Moved(ColliderProxy& proxy);
    static btRigidBody* RigidOf(const Body& body) { return body.m_Proxy ? &body.m_Proxy->rigid : nullptr; }
    void Wake(const btVector3& boxMin, const btVector3& boxMax);

    btDiscreteDynamicsWorld& Dynamics() { return m_Dynamics; }
    const btDbvt& Solids() const { return m_Solids; }
    const btDbvt& Triggers() const { return m_Triggers; }

private:
    /// What an object's tracker is: its body and its colliders.
    struct Node {
        BodyProxy* solid = nullptr;
        ColliderProxy* first = nullptr;
    };
    static Node* NodeOf(const Sceneling& object) { return static_cast<Node*>(object.Tracker()); }
    static Node& NodeFor(Sceneling& object);
    static void FreeIfEmpty(Sceneling& object);
    class Dispatcher;
    struct ContactPair {
        uint32_t a, b; ///< numbers of the bodies or static colliders
        int64_t step;  ///< when they last touched
        bool isSilent; ///< a collider was disabled: no exit callback
        Ref<Sceneling> objects[2];
        Ref<Body> bodies[2];
        Ref<Collider> colliders[2];
    };
    struct ContactEvent {
        Hook hook;
        Ref<Sceneling> receiver;
        Contact contact;
        size_t firstPoint, pointCount;
    };
    struct Touching {
        uint64_t key;   ///< of the pair
        uint32_t order; ///< in which the solver names them
        const btPersistentManifold* manifold;
    };
    struct TriggerPair {
        ColliderProxy *a, *b;
        bool hearsStay; ///< somebody listens for as long as it lasts
    };
    struct TriggerEvent {
        Hook hook;
        Ref<Collider> a, b;
    };

    using enum Broadphase::Group;

    World();
    void Follow(BodyProxy& solid);
    void Follow(ColliderProxy& proxy);
    void Attach(ColliderProxy& proxy);
    void Detach(ColliderProxy& proxy);
    void UpdatePose(ColliderProxy& proxy);
    void KeepOutOfFixed(BodyProxy& solid);
    void WriteBack();
    void RememberRiders();
    void DriveWheels(BodyProxy& solid, float delta);
    static bool IsGroundMoving(const BodyProxy& solid);
    void CollectContacts();
    void CollectTriggers();
    void MeetNeighbours(std::span<ColliderProxy* const> colliders); ///< of one body, or a single one
    void Meet(ColliderProxy& trigger, ColliderProxy& other);
    void Forget(const ColliderProxy& proxy);
    void ForgetContacts(uint32_t number, bool isGone);
    void Part(size_t index);
    void TellTrigger(Hook hook, const Ref<Collider>& receiver, const Ref<Collider>& other);

    btDefaultCollisionConfiguration m_Configuration;
    std::unique_ptr<btCollisionDispatcher> m_Dispatcher;
    Broadphase m_Broadphase;
    ContactSolver m_Solver;
    btDiscreteDynamicsWorld m_Dynamics;
    btDbvt m_Solids, m_Triggers; ///< pieces, for queries

    std::vector<BodyProxy*> m_Bodies; ///< parents before children
    std::vector<Joint*> m_Joints;
    std::vector<Sceneling*> m_MovedObjects;
    std::vector<Node*> m_MovedNodes;
    ColliderProxyList<&ColliderProxy::changedAt> m_ChangedColliders;
    ColliderProxyList<&ColliderProxy::movedAt> m_MovedColliders;
    std::vector<BodyProxy*> m_ChangedSolids;
    bool m_IsOrderStale = false;
    std::array<uint32_t, 32> m_LayersSeen{};

    int64_t m_Step = 0;
    bool m_IsSimulating = true;
    Map<uint64_t, ContactPair> m_Contacts;
    std::vector<Touching> m_Touching;
    std::vector<ContactEvent> m_ContactEvents;
    std::vector<ContactPoint> m_Points;
    std::vector<TriggerPair> m_TriggerPairs;
    Map<uint64_t, int> m_TriggerIndices; ///< of each pair in the list
    std::vector<TriggerEvent> m_TriggerEvents;
    std::vector<btCollisionObject*> m_NearLimb;
    std::vector<btCollisionObject*> m_Sleepers;  ///< that a moved collider may wake
    std::vector<ColliderProxy*> m_Searchers;     ///< for triggers
    std::vector<const btDbvtNode*> m_Neighbours; ///< that they found
    btNodeStack m_Stack;                         ///< of tree searches
};

}
