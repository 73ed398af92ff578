/*
 * Keeps the boxes of collision objects in two trees, one for free bodies and one for the rest, and
 * turns their movement into overlapping pairs. Creation inserts a leaf, and setAabb changes it
 * only when the body leaves the leaf's box; both put the proxy on the moved list. The next
 * calculateOverlappingPairs drops pairs whose leaves have parted, searches around the moved
 * proxies alone and empties the list. Queries and pair searches share one stack, so a visitor must
 * not start another search.
 */
#include "engine/physics/Broadphase.h"
#include "engine/physics/BoundsTree.h"

namespace engine {

constexpr float PairMargin = 0.05f; ///< metres a body may move before its pairs are looked for again

// The box in the leaf may be larger than the proxy's own; pairs and queries go by the leaf's.
struct Broadphase::Proxy final : btBroadphaseProxy {
    using btBroadphaseProxy::btBroadphaseProxy;
    btDbvtNode* leaf = nullptr;
    int movedAt = -1; ///< index in `m_Moved`
};

template <class Visit>
void Broadphase::Search(const btDbvt& tree, const btDbvtVolume& box, Visit visit) {
    m_Stack.clear();
    // Nodes are tested before they are pushed, so whatever comes off the stack overlaps the box
    // already; the root has no parent to do that for it.
    if (tree.m_root && Intersect(tree.m_root->volume, box)) m_Stack.push_back(tree.m_root);
    while (!m_Stack.empty()) {
        const btDbvtNode* node = m_Stack.back();
        m_Stack.pop_back();
        if (node->isleaf()) {
            visit(*static_cast<Proxy*>(node->data));
            continue;
        }
        for (const btDbvtNode* child : node->childs)
            if (Intersect(child->volume, box)) m_Stack.push_back(child);
    }
}

void Broadphase::Find(const btDbvt& tree, const btDbvtVolume& box, std::vector<btCollisionObject*>& objects) {
    objects.clear();
    Search(tree, box,
           [&](const Proxy& proxy) { objects.push_back(static_cast<btCollisionObject*>(proxy.m_clientObject)); });
}

void Broadphase::MarkMoved(Proxy& proxy) {
    if (proxy.movedAt >= 0) return;
    proxy.movedAt = int(m_Moved.size());
    m_Moved.push_back(&proxy);
}

btBroadphaseProxy* Broadphase::createProxy(const btVector3& low, const btVector3& high, int, void* object, int group,
                                           int mask, btDispatcher*) {
    auto* proxy = new Proxy(low, high, object, group, mask);
    // The hashed pair cache finds pairs by these ids, so each proxy needs its own.
    proxy->m_uniqueId = ++m_LastId;
    proxy->leaf = BoundsTree::Insert(TreeOf(*proxy), btDbvtVolume::FromMM(low, high), proxy);
    MarkMoved(*proxy);
    return proxy;
}

void Broadphase::destroyProxy(btBroadphaseProxy* base, btDispatcher* dispatcher) {
    const std::unique_ptr<Proxy> proxy(static_cast<Proxy*>(base));
    // The slot is set to null and not erased, since the other proxies remember their index in the
    // list.
    if (proxy->movedAt >= 0) m_Moved[size_t(proxy->movedAt)] = nullptr;
    TreeOf(*proxy).remove(proxy->leaf);
    m_Pairs.removeOverlappingPairsContainingProxy(base, dispatcher);
}

void Broadphase::setAabb(btBroadphaseProxy* base, const btVector3& low, const btVector3& high, btDispatcher*) {
    Proxy& proxy = *static_cast<Proxy*>(base);
    proxy.m_aabbMin = low;
    proxy.m_aabbMax = high;
    const btDbvtVolume box = btDbvtVolume::FromMM(low, high);
    // A body that creeps 0.03 m after its leaf was widened by 0.05 is still inside it and costs no
    // search.
    if (proxy.leaf->volume.Contain(box)) return;
    BoundsTree::Update(TreeOf(proxy), proxy.leaf, box, PairMargin);
    MarkMoved(proxy);
}

void Broadphase::getAabb(btBroadphaseProxy* proxy, btVector3& low, btVector3& high) const {
    low = proxy->m_aabbMin;
    high = proxy->m_aabbMax;
}

void Broadphase::rayTest(const btVector3& from, const btVector3& to, btBroadphaseRayCallback& callback,
                         const btVector3& low, const btVector3& high) {
    btVector3 least = from, most = from;
    least.setMin(to);
    most.setMax(to);
    aabbTest(least + low, most + high, callback);
}

void Broadphase::aabbTest(const btVector3& low, const btVector3& high, btBroadphaseAabbCallback& callback) {
    for (const btDbvt* tree : {&m_Fixed, &m_Free})
        Search(*tree, btDbvtVolume::FromMM(low, high), [&](const Proxy& proxy) { callback.process(&proxy); });
}

void Broadphase::calculateOverlappingPairs(btDispatcher* dispatcher) {
    if (m_Moved.empty()) return;
    btBroadphasePairArray& pairs = m_Pairs.getOverlappingPairArray();
    // Going backwards, the pair that fills a gap has already been checked.
    for (int i = pairs.size(); i-- > 0;) { // the last pair takes the place of a removed one
        auto *a = static_cast<Proxy*>(pairs[i].m_pProxy0), *b = static_cast<Proxy*>(pairs[i].m_pProxy1);
        if ((a->movedAt >= 0 || b->movedAt >= 0) && !Intersect(a->leaf->volume, b->leaf->volume))
            m_Pairs.removeOverlappingPair(a, b, dispatcher);
    }
    for (Proxy* proxy : m_Moved) {
        if (!proxy) continue;
        const auto pair = [&](Proxy& other) {
            // If the other moved too and is still pending, it finds the pair itself.
            if (other.movedAt < 0) m_Pairs.addOverlappingPair(proxy, &other);
        };
        Search(m_Free, proxy->leaf->volume, pair);
        if (proxy->m_collisionFilterGroup == Free) Search(m_Fixed, proxy->leaf->volume, pair);
        // Reset only after the searches, so that the proxy does not pair with itself. If A and B
        // both moved, A skips the pending B, and B then finds A and adds the pair.
        proxy->movedAt = -1;
    }
    m_Moved.clear();
}

void Broadphase::getBroadphaseAabb(btVector3& low, btVector3& high) const {
    high.setValue(BT_LARGE_FLOAT, BT_LARGE_FLOAT, BT_LARGE_FLOAT);
    low = -high;
}

}
