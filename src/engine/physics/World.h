#pragma once
// What the sources of this folder share: nobody else includes the solver's headers.
#include <btBulletDynamicsCommon.h>
#include <BulletCollision/BroadphaseCollision/btDbvt.h>
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Sceneling.h"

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
inline btTransform PlaceOf(const Sceneling& object) { return ToBullet(object.Position(), object.Rotation()); }

/// A collider in the world.
struct alignas(16) Piece {
    Piece(Collider& collider, uint32_t number) : collider(collider), object(*collider.Sceneling()), number(number) {}

    bool IsSolid() const { return !isTrigger && shape; }
    bool Collides() const; ///< its body, if it has one, is not switched to pass through everything
    /// The layers touch and nobody said to ignore the pair.
    bool Meets(const Piece& other) const;
    btTransform Offset() const; ///< of the shape from its object

    Collider& collider;
    Sceneling& object;
    const uint32_t number;                                         ///< grows with creation
    Solid* solid = nullptr;                                        ///< nothing for what stands still
    Piece* next = nullptr;                                         ///< on the same object
    btTransform world = btTransform::getIdentity(), local = world; ///< `local` in the axes of the body's object
    btVector3 boxMin, boxMax;
    Vector3 scale;
    btDbvtNode* leaf = nullptr;
    std::unique_ptr<btCollisionShape> shape;  ///< nothing for empty meshes
    std::unique_ptr<btCollisionObject> still; ///< what others bump into where there is no body
    int layer = 0;
    bool isTrigger = false, isWheel = false;
    bool isPresent = false;           ///< not yet destroyed
    int changedAt = -1, movedAt = -1; ///< places in the world's lists, -1 when not in them
};

/// Pieces that wait for something, each once. Those that leave make a gap, so nobody is searched for.
template <int Piece::* At>
class PieceList {
public:
    void Add(Piece& piece) {
        if (piece.*At >= 0) return;
        piece.*At = int(m_Pieces.size());
        m_Pieces.push_back(&piece);
    }
    void Remove(Piece& piece) {
        if (piece.*At >= 0) m_Pieces[size_t(std::exchange(piece.*At, -1))] = nullptr;
    }
    bool IsEmpty() const { return m_Pieces.empty(); }
    /// Those that come meanwhile are taken as well.
    template <class Take>
    void TakeAll(Take take) {
        for (size_t i = 0; i < m_Pieces.size(); ++i) {
            if (!m_Pieces[i]) continue;
            m_Pieces[i]->*At = -1;
            take(*m_Pieces[i]);
        }
        m_Pieces.clear();
    }

private:
    std::vector<Piece*> m_Pieces;
};

/// A body in the world. The solver sees the centre of mass with the object's rotation.
struct alignas(16) Solid {
    explicit Solid(Body& body);

    btTransform Place() const {
        return btTransform(rigid.getWorldTransform().getBasis(), rigid.getWorldTransform() * -center);
    }
    bool IsFree() const { return !body.m_IsKinematic; }
    /// What stands on it is about to lose its ground.
    void WakeOthers() const;
    /// A teleport: the velocity stays.
    void SetPlace(const btTransform& place);
    void TakeGoal();
    /// Shows the object at a place without taking that for a movement by the game.
    void Show(const btTransform& place);
    void Remember(const btTransform& shown);
    /// Shape, centre and inertia from the colliders.
    void Rebuild();
    void PieceMoved(const Piece& piece);
    /// Radians per second about the world's axes, less what is frozen.
    void Turn(const btVector3& velocity);

    Body& body;
    Sceneling& object;
    uint32_t number;
    btRigidBody rigid;
    btEmptyShape none;          ///< without colliders
    btCompoundShape compound;   ///< of several, or of one that is off the centre
    std::vector<Piece*> pieces; ///< in order of creation, triggers too
    std::vector<Wheel*> wheels;
    btVector3 center{0, 0, 0}; ///< of mass, in the object's axes
    btVector3 inertia{1, 1, 1};
    btVector3 velocityBefore{0, 0, 0}; ///< the step pushed bodies apart
    btTransform before = btTransform::getIdentity(), now = before,
                shown = before; ///< places at the last two steps, and what the object shows
    Vector3 localPosition;      ///< with `shown`, to tell who moved the object
    Quaternion localRotation;
    uint32_t poseVersion = 0;
    int depth = 0;                   ///< parents above, so that parents are written first
    std::optional<btTransform> goal; ///< of `MoveTo`
    bool isPresent = false, isChanged = false, isMoving = false;
};

inline bool Piece::Collides() const { return !solid || solid->body.Collides(); }

/// All that physics knows, and the order in which a step goes.
class World {
public:
    static World& Get();

    void Add(Piece& piece);
    void Remove(Piece& piece);
    void Add(Solid& solid);
    void Remove(Solid& solid);
    void Changed(Piece& piece);
    void Changed(Solid& solid);
    void SurfaceChanged(Piece& piece);
    /// Layers or ignored pairs: what rests may fall.
    void FilterChanged(Piece& piece);
    /// Takes in what was made, moved and changed since the last time.
    void Sync();

    void Step(float delta);
    void TellContacts();
    void SetGravity(const btVector3& gravity);
    void SetSimulating(bool isOn) { m_IsSimulating = isOn; }
    bool IsSimulating() const { return m_IsSimulating; }
    void HideBetween(); ///< objects back to where their bodies are
    void ShowBetween(float fraction);

    Solid* SolidAbove(const Sceneling& object) const;
    void Enter(Solid& solid, btCollisionShape& shape);
    void Add(Joint& joint) { m_Joints.push_back(&joint); }
    void Remove(Joint& joint) { std::erase(m_Joints, &joint); }
    void Moved(Piece& piece);
    static btRigidBody* RigidOf(const Body& body) { return body.m_Solid ? &body.m_Solid->rigid : nullptr; }
    void Wake(const btVector3& boxMin, const btVector3& boxMax);

    btDiscreteDynamicsWorld& Dynamics() { return m_Dynamics; }
    const btDbvt& Solids() const { return m_Solids; }
    const btDbvt& Triggers() const { return m_Triggers; }

private:
    struct Node {
        Solid* solid = nullptr;
        Piece* first = nullptr;
    };
    class Dispatcher;
    struct ContactPair {
        uint32_t a, b; ///< numbers of the bodies or still colliders
        int64_t step;  ///< when they last touched
        bool isSilent; ///< something was switched off: an end is not told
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
        Piece *a, *b;
    };
    struct TriggerEvent {
        Hook hook;
        Ref<Collider> a, b;
    };

    enum Group : int { Free = 1, Fixed = 2 }; ///< what stands still never meets its like

    World();
    void Follow(Solid& solid);
    void Follow(Piece& piece);
    void Attach(Piece& piece);
    void Detach(Piece& piece);
    void Place(Piece& piece);
    void WriteBack();
    void RememberRiders();
    void DriveWheels(Solid& solid, float delta);
    static bool IsGroundMoving(const Solid& solid);
    void CollectContacts();
    void CollectTriggers();
    void Meet(Piece& trigger, Piece& other);
    void Forget(const Piece& piece);
    void ForgetContacts(uint32_t number, bool isGone);
    void Part(size_t place);
    void TellTrigger(Hook hook, const Ref<Collider>& receiver, const Ref<Collider>& other);

    btDefaultCollisionConfiguration m_Configuration;
    std::unique_ptr<btCollisionDispatcher> m_Dispatcher;
    btDbvtBroadphase m_Broadphase;
    btSequentialImpulseConstraintSolver m_Solver;
    btDiscreteDynamicsWorld m_Dynamics;
    btDbvt m_Solids, m_Triggers; ///< pieces, for queries

    std::unordered_map<const Sceneling*, Node> m_Nodes;
    std::vector<Solid*> m_Bodies; ///< parents before children
    std::vector<Joint*> m_Joints;
    std::vector<Ref<Sceneling>> m_Taken;
    std::vector<Node*> m_Met;
    PieceList<&Piece::changedAt> m_ChangedPieces;
    PieceList<&Piece::movedAt> m_MovedPieces;
    std::vector<Solid*> m_ChangedSolids;
    bool m_IsOrderStale = false;
    std::array<uint32_t, 32> m_LayersSeen{};

    int64_t m_Step = 0;
    bool m_IsSimulating = true;
    Map<uint64_t, ContactPair> m_Contacts;
    std::vector<Touching> m_Touching;
    std::vector<ContactEvent> m_ContactEvents;
    std::vector<ContactPoint> m_Points;
    std::vector<TriggerPair> m_TriggerPairs;
    Map<uint64_t, int> m_TriggerPlaces; ///< of each pair in the list
    std::vector<TriggerEvent> m_TriggerEvents;
    btNodeStack m_Stack; ///< of tree searches
};

}
