#pragma once
#include <BulletCollision/BroadphaseCollision/btBroadphaseInterface.h>
#include <BulletCollision/BroadphaseCollision/btDbvt.h>
#include <BulletCollision/BroadphaseCollision/btOverlappingPairCache.h>

class btCollisionObject;

namespace engine {

/// Finds the pairs that the solver has to look at. Free bodies have a tree of their own, so that the static and
/// kinematic majority is never tested against itself, and both trees are kept shallow by `BoundsTree`.
class Broadphase final : public btBroadphaseInterface {
public:
    enum Group : int { Free = 1, Fixed = 2 };

    /// Replaces the list with the static and kinematic objects that may be in the box.
    void FindFixed(const btDbvtVolume& box, std::vector<btCollisionObject*>& objects) { Find(m_Fixed, box, objects); }
    /// The same with free bodies.
    void FindFree(const btDbvtVolume& box, std::vector<btCollisionObject*>& objects) { Find(m_Free, box, objects); }

    btBroadphaseProxy* createProxy(const btVector3& low, const btVector3& high, int shapeType, void* object, int group,
                                   int mask, btDispatcher*) override;
    void destroyProxy(btBroadphaseProxy* proxy, btDispatcher* dispatcher) override;
    void setAabb(btBroadphaseProxy* proxy, const btVector3& low, const btVector3& high, btDispatcher*) override;
    void getAabb(btBroadphaseProxy* proxy, btVector3& low, btVector3& high) const override;
    /// Serves the sweeps of fast bodies, which are one step long: it visits all that the sweep's box touches.
    void rayTest(const btVector3& from, const btVector3& to, btBroadphaseRayCallback& callback, const btVector3& low,
                 const btVector3& high) override;
    void aabbTest(const btVector3& low, const btVector3& high, btBroadphaseAabbCallback& callback) override;
    void calculateOverlappingPairs(btDispatcher* dispatcher) override;
    btOverlappingPairCache* getOverlappingPairCache() override { return &m_Pairs; }
    const btOverlappingPairCache* getOverlappingPairCache() const override { return &m_Pairs; }
    void getBroadphaseAabb(btVector3& low, btVector3& high) const override;
    void printStats() override {}

private:
    struct Proxy;

    btDbvt& TreeOf(const btBroadphaseProxy& proxy) { return proxy.m_collisionFilterGroup == Free ? m_Free : m_Fixed; }
    void Find(const btDbvt& tree, const btDbvtVolume& box, std::vector<btCollisionObject*>& objects);
    void MarkMoved(Proxy& proxy);
    /// Calls `visit` for each proxy whose leaf overlaps the box.
    template <class Visit>
    void Search(const btDbvt& tree, const btDbvtVolume& box, Visit visit);

    btDbvt m_Free, m_Fixed;
    btHashedOverlappingPairCache m_Pairs;
    std::vector<Proxy*> m_Moved; ///< since pairs were last looked for; destroyed ones leave a null
    std::vector<const btDbvtNode*> m_Stack;
    int m_LastId = 0;
};

}
