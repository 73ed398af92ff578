/*
 * Turns the result of a physics step into contact and trigger callbacks. CollectContacts groups
 * Bullet's manifolds by pair and compares them with the pairs remembered from before, which tells
 * enter, stay and exit apart. CollectTriggers does the same for trigger volumes, retesting known
 * overlaps first and then searching around whatever moved. Both only record events; TellContacts
 * sends them afterwards and empties the lists, so that handlers do not run while pairs are still
 * being gathered. Contact events refer to a shared list of points by index until then, because
 * that list may be reallocated as it grows.
 */
#include "engine/physics/Queries.h"
#include "engine/scene/Hooks.h"

namespace engine {
namespace {

constexpr float StillTouching = 0.01f; ///< metres: the solver keeps points a little longer than bodies touch

constexpr HookSet ContactHooks = Bit(Hook::ContactEnter) | Bit(Hook::ContactStay) | Bit(Hook::ContactExit);
constexpr HookSet TriggerHooks = Bit(Hook::TriggerEnter) | Bit(Hook::TriggerStay) | Bit(Hook::TriggerExit);

/// One side of a contact: a body, or a static collider.
struct Side {
    // A rigid body's user pointer holds its BodyProxy, any other object's a ColliderProxy, so one
    // of the two members is set.
    explicit Side(const btCollisionObject* object)
        : solid(object->getInternalType() == btCollisionObject::CO_RIGID_BODY
                    ? static_cast<BodyProxy*>(object->getUserPointer())
                    : nullptr),
          staticCollider(solid ? nullptr : static_cast<ColliderProxy*>(object->getUserPointer())) {}

    uint32_t Number() const { return solid ? solid->number : staticCollider->number; }
    Sceneling& Object() const { return solid ? solid->object : staticCollider->object; }
    // The solver has already changed a free body's velocity, so the one saved earlier is used; a
    // body that is not free gives its present one, and static colliders stand still.
    btVector3 VelocityBefore() const {
        return !solid ? btVector3(0, 0, 0) : solid->IsFree() ? solid->velocityBefore : solid->rigid.getLinearVelocity();
    }
    Ref<Collider> ColliderAt(int child) const {
        if (staticCollider) return &staticCollider->collider;
        const btCollisionShape* shape = solid->rigid.getCollisionShape();
        // Only the body's own compound has children to choose from; an index outside the range,
        // such as -1, goes to the nearest child.
        if (shape == &solid->compound)
            shape = solid->compound.getChildShape(std::clamp(child, 0, solid->compound.getNumChildShapes() - 1));
        const auto* proxy = static_cast<const ColliderProxy*>(shape->getUserPointer());
        return proxy ? &proxy->collider : nullptr;
    }

    // Declared before staticCollider, whose initialiser reads it.
    BodyProxy* solid;
    ColliderProxy* staticCollider;
};

// The first number fills the upper 32 bits: 3 and 7 give 0x300000007. Swapped numbers give another
// key, so callers pass the smaller first.
uint64_t PairKey(uint32_t a, uint32_t b) { return uint64_t(a) << 32 | b; }

const char* NameOf(Hook hook) {
    switch (hook) {
    case Hook::ContactEnter: return "contact enter";
    case Hook::ContactStay: return "contact stay";
    case Hook::ContactExit: return "contact exit";
    case Hook::TriggerEnter: return "trigger enter";
    case Hook::TriggerStay: return "trigger stay";
    default: return "trigger exit";
    }
}

}

// --- Collisions

void World::CollectContacts() {
    m_ContactEvents.clear();
    m_Points.clear();
    m_Touching.clear();
    const auto& dispatcher = *m_Dispatcher;
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold =
            *const_cast<btCollisionDispatcher&>(dispatcher).getManifoldByIndexInternal(i);
        const btCollisionObject *a = manifold.getBody0(), *b = manifold.getBody1();
        // Where both sides sleep the manifold says nothing new; the pass over the old pairs below
        // keeps such contacts alive.
        if (!manifold.getNumContacts() || (!a->isActive() && !b->isActive())) continue;
        const Side one(a), other(b);
        // Pairs that nobody listens to are not tracked. If a listener appears later, the contact
        // starts with an enter.
        if (!Hooks::Writes(one.Object(), ContactHooks) && !Hooks::Writes(other.Object(), ContactHooks)) continue;
        // One point is enough. At 0.015 m it counts only if the solver pushed there, at 0.005 m in
        // any case.
        bool touches = false;
        for (int p = 0; p < manifold.getNumContacts(); ++p)
            touches |= manifold.getContactPoint(p).getDistance() < StillTouching ||
                       manifold.getContactPoint(p).getAppliedImpulse() > 0;
        // Bullet may name the two bodies in either order; the key must not depend on it.
        const bool isInOrder = one.Number() < other.Number();
        if (touches)
            m_Touching.push_back(
                {isInOrder ? PairKey(one.Number(), other.Number()) : PairKey(other.Number(), one.Number()),
                 uint32_t(m_Touching.size()), &manifold});
    }
    // Bodies of several colliders touch in several places. A stable sort would allocate in every step.
    std::ranges::sort(m_Touching, {}, [](const Touching& each) { return std::pair(each.key, each.order); });

    for (size_t first = 0, last; first < m_Touching.size(); first = last) {
        for (last = first; last < m_Touching.size() && m_Touching[last].key == m_Touching[first].key;) ++last;
        ContactPair* pair = m_Contacts.Find(m_Touching[first].key);
        const Hook hook = pair ? Hook::ContactStay : Hook::ContactEnter;
        const Side sides[2] = {Side(m_Touching[first].manifold->getBody0()),
                               Side(m_Touching[first].manifold->getBody1())};
        if (!pair) {
            // What an exit has to report is stored now, because by then there may be no manifold
            // to read it from.
            pair = &m_Contacts.Add(m_Touching[first].key, {});
            for (int i = 0; i < 2; ++i) {
                pair->objects[i] = &sides[i].Object();
                pair->bodies[i] = sides[i].solid ? &sides[i].solid->body : nullptr;
                pair->colliders[i] = sides[i].ColliderAt(i ? m_Touching[first].manifold->getContactPoint(0).m_index1
                                                           : m_Touching[first].manifold->getContactPoint(0).m_index0);
            }
        }
        // The stamp marks the pair as touched in this step; pairs left with an older one are
        // looked at below.
        pair->step = m_Step;
        pair->isSilent = false;
        for (int i = 0; i < 2; ++i) {
            if (!Hooks::Writes(sides[i].Object(), Bit(hook))) continue;
            ContactEvent event{hook, &sides[i].Object(), {}, m_Points.size(), 0};
            for (size_t m = first; m < last; ++m) {
                const btPersistentManifold& manifold = *m_Touching[m].manifold;
                // Manifolds of one pair may list the bodies in different orders, so the side is
                // looked up for each.
                const bool isFirst = Side(manifold.getBody0()).Number() == sides[i].Number();
                const float towards = isFirst ? 1.0f : -1.0f;
                for (int p = 0; p < manifold.getNumContacts(); ++p) {
                    const btManifoldPoint& point = manifold.getContactPoint(p);
                    const Ref<Collider> at0 = Side(manifold.getBody0()).ColliderAt(point.m_index0),
                                        at1 = Side(manifold.getBody1()).ColliderAt(point.m_index1);
                    // Bullet's normal points from body 1 to body 0. For a ball as body 0 on a
                    // floor as body 1 it is (0, 1, 0), and the floor gets (0, -1, 0).
                    const Vector3 normal = FromBullet(point.m_normalWorldOnB) * towards;
                    const Vector3 friction = FromBullet(point.m_lateralFrictionDir1 * point.m_appliedImpulseLateral1 +
                                                        point.m_lateralFrictionDir2 * point.m_appliedImpulseLateral2) *
                                             towards;
                    m_Points.push_back({isFirst ? at0 : at1, isFirst ? at1 : at0,
                                        FromBullet(point.getPositionWorldOnB()), normal, point.getDistance(),
                                        normal * point.getAppliedImpulse() + friction});
                    event.contact.impulse += normal * point.getAppliedImpulse();
                }
            }
            event.pointCount = m_Points.size() - event.firstPoint;
            event.contact.object = &sides[1 - i].Object();
            event.contact.body = sides[1 - i].solid ? &sides[1 - i].solid->body : nullptr;
            // There is at least one point, since manifolds without any were skipped.
            event.contact.collider = m_Points[event.firstPoint].other;
            event.contact.relativeVelocity = FromBullet(sides[1 - i].VelocityBefore() - sides[i].VelocityBefore());
            m_ContactEvents.push_back(std::move(event));
        }
    }

    for (auto [key, pair] : m_Contacts) {
        if (pair.step == m_Step) continue;
        const auto rests = [](const Ref<Body>& body) { return !body || body->IsAsleep(); };
        // A crate that falls asleep on the floor has its manifold skipped above, yet has not left
        // it. A null body counts as resting, so the objects are checked too: if one has been
        // destroyed, the pair goes.
        if (rests(pair.bodies[0]) && rests(pair.bodies[1]) && pair.objects[0] && pair.objects[1]) {
            pair.step = m_Step; // sleepers are not checked
            continue;
        }
        for (int i = 0; i < 2 && !pair.isSilent && pair.objects[0] && pair.objects[1]; ++i)
            if (Hooks::Writes(*pair.objects[i], Bit(Hook::ContactExit)))
                m_ContactEvents.push_back({Hook::ContactExit,
                                           pair.objects[i],
                                           {pair.objects[1 - i], pair.bodies[1 - i], pair.colliders[1 - i]},
                                           0,
                                           0});
        m_Contacts.Remove(uint64_t(key));
    }
}

/// A collider was disabled: no exit callbacks are sent.
void World::ForgetContacts(uint32_t number, bool isGone) {
    for (auto [key, pair] : m_Contacts) {
        if (uint32_t(key) != number && uint32_t(key >> 32) != number) continue;
        // A pair that is only silenced stays listed. If it touches again in a later step, its exit
        // counts again; if it parts first, it ends without one.
        if (isGone)
            m_Contacts.Remove(uint64_t(key));
        else
            pair.isSilent = true;
    }
}

// --- Triggers

static bool Hears(const ColliderProxy& proxy, HookSet hooks) {
    return Hooks::Writes(proxy.object, hooks) ||
           (proxy.solid && &proxy.solid->object != &proxy.object && Hooks::Writes(proxy.solid->object, hooks));
}
static bool HearsStay(const ColliderProxy& a, const ColliderProxy& b) {
    return Hears(a, Bit(Hook::TriggerStay)) || Hears(b, Bit(Hook::TriggerStay));
}

/// Records a pair that has just begun to overlap. Only pairs with listeners are tested exactly.
void World::Meet(ColliderProxy& a, ColliderProxy& b) {
    if (&a == &b || (!a.isTrigger && !b.isTrigger) || !a.shape || !b.shape) return;
    if (a.solid == b.solid) return; // parts of one body; or neither has one, and both stand still for ever
    const uint64_t key = PairKey(std::min(a.number, b.number), std::max(a.number, b.number));
    // When both have moved, each finds the other; the index table keeps the second find from
    // recording the pair again.
    if (m_TriggerIndices.Contains(key) || !a.Meets(b)) return;
    if ((!Hears(a, TriggerHooks) && !Hears(b, TriggerHooks)) || !Overlap(a, b)) return;
    m_TriggerIndices.Add(key, int(m_TriggerPairs.size()));
    m_TriggerPairs.push_back({&a, &b, HearsStay(a, b)});
    m_TriggerEvents.push_back({Hook::TriggerEnter, &a.collider, &b.collider});
}

void World::Part(size_t index) {
    const auto key = [](const TriggerPair& pair) {
        return PairKey(std::min(pair.a->number, pair.b->number), std::max(pair.a->number, pair.b->number));
    };
    m_TriggerIndices.Remove(key(m_TriggerPairs[index]));
    // The last pair fills the gap: with four pairs, removing 1 puts 3 in its place, and its entry
    // has to say 1.
    if (index + 1 != m_TriggerPairs.size()) {
        m_TriggerPairs[index] = m_TriggerPairs.back();
        m_TriggerIndices.Get(key(m_TriggerPairs[index])) = int(index);
    }
    m_TriggerPairs.pop_back();
}

void World::Forget(const ColliderProxy& proxy) {
    // From the back, since Part fills the gap with the last pair, which has then been checked
    // already.
    for (size_t i = m_TriggerPairs.size(); i-- > 0;)
        if (m_TriggerPairs[i].a == &proxy || m_TriggerPairs[i].b == &proxy) Part(i);
}

static btDbvtVolume BoxOf(const ColliderProxy& proxy) { return btDbvtVolume::FromMM(proxy.boxMin, proxy.boxMax); }

void World::CollectTriggers() {
    m_TriggerEvents.clear();
    // Known pairs come before the search for new ones, so a pair gets no stay in the step of its
    // enter.
    for (size_t i = m_TriggerPairs.size(); i-- > 0;) {
        TriggerPair& pair = m_TriggerPairs[i];
        ColliderProxy &a = *pair.a, &b = *pair.b;
        const bool hasMoved = a.movedAt >= 0 || b.movedAt >= 0; // or got a listener
        const bool stays = !hasMoved || (a.shape && b.shape && (a.isTrigger || b.isTrigger) && a.solid != b.solid &&
                                         a.Meets(b) && Overlap(a, b));
        if (hasMoved && stays) pair.hearsStay = HearsStay(a, b);
        // Exits are recorded even without a stay listener; stays only where someone hears them.
        if (!stays || pair.hearsStay)
            m_TriggerEvents.push_back({stays ? Hook::TriggerStay : Hook::TriggerExit, &a.collider, &b.collider});
        if (!stays) Part(i);
    }
    m_MovedColliders.TakeAll([this](ColliderProxy& proxy) {
        if (proxy.leaf) m_Searchers.push_back(&proxy);
    });
    // The pieces of a car search together, and so do the limbs of a person.
    constexpr float Figure = 2.5f; // metres
    for (size_t first = 0, end; first < m_Searchers.size(); first = end) {
        const BodyProxy* solid = m_Searchers[first]->solid;
        btDbvtVolume box = BoxOf(*m_Searchers[first]);
        // Takes the next solid in if the common box stays within 2.5 m on its longest side, and
        // grows the box by it. A trigger is not joined this way.
        const auto isOfFigure = [&](const ColliderProxy& next) {
            btDbvtVolume both;
            Merge(box, BoxOf(next), both);
            const btVector3 size = both.Lengths();
            if (next.isTrigger || m_Searchers[first]->isTrigger || size[size.maxAxis()] > Figure) return false;
            box = both;
            return true;
        };
        // Pieces of the same body join whatever the size. Static colliders have no body and search
        // alone; the group ends at the first that does not fit.
        for (end = first + 1;
             solid && end < m_Searchers.size() && (m_Searchers[end]->solid == solid || isOfFigure(*m_Searchers[end]));)
            ++end;
        MeetNeighbours(std::span(m_Searchers).subspan(first, end - first));
    }
    m_Searchers.clear();
}

void World::MeetNeighbours(std::span<ColliderProxy* const> colliders) {
    btDbvtVolume box = BoxOf(*colliders[0]);
    const BodyProxy* solid = colliders[0]->solid;
    bool hasTrigger = false;
    for (const ColliderProxy* proxy : colliders) {
        Merge(box, BoxOf(*proxy), box);
        hasTrigger |= proxy->isTrigger;
        // With two bodies in the group no leaf may be left out as its own; Meet then drops pairs
        // within one body one by one.
        if (proxy->solid != solid) solid = nullptr;
    }
    struct Visit final : btDbvt::ICollide {
        Visit(const BodyProxy* solid, std::vector<const btDbvtNode*>& found) : solid(solid), found(found) {}
        void Process(const btDbvtNode* leaf) override {
            if (!solid || static_cast<ColliderProxy*>(leaf->data)->solid != solid) found.push_back(leaf);
        }
        const BodyProxy* solid; ///< whose own pieces do not count, if all are of one
        std::vector<const btDbvtNode*>& found;
    } visit(solid, m_Neighbours);
    // A pair needs a trigger, so the solids are searched only for a group that has one.
    m_Triggers.collideTVNoStackAlloc(m_Triggers.m_root, box, m_Stack, visit);
    if (hasTrigger) m_Solids.collideTVNoStackAlloc(m_Solids.m_root, box, m_Stack, visit);
    // The common box also catches leaves that miss a single collider, hence the test of each one's
    // own box.
    for (ColliderProxy* proxy : colliders)
        for (const btDbvtNode* leaf : m_Neighbours)
            if (Intersect(BoxOf(*proxy), leaf->volume)) Meet(*proxy, *static_cast<ColliderProxy*>(leaf->data));
    m_Neighbours.clear();
}

// --- Telling

void World::TellContacts() {
    // Handlers cannot start another step, so the lists do not change.
    for (ContactEvent& event : m_ContactEvents) {
        // An earlier handler may have destroyed either of them.
        if (!event.receiver || !event.contact.object) continue;
        event.contact.points = std::span(m_Points).subspan(event.firstPoint, event.pointCount);
        Hooks::Tell(*event.receiver, event.hook, NameOf(event.hook), [&](Component& component) {
            if (event.hook == Hook::ContactEnter)
                component.OnContactEnter(event.contact);
            else if (event.hook == Hook::ContactStay)
                component.OnContactStay(event.contact);
            else
                component.OnContactExit(event.contact);
        });
    }
    for (const TriggerEvent& event : m_TriggerEvents) {
        TellTrigger(event.hook, event.a, event.b);
        TellTrigger(event.hook, event.b, event.a);
    }
    m_ContactEvents.clear();
    m_TriggerEvents.clear();
}

/// Called on the collider's object and its body's.
void World::TellTrigger(Hook hook, const Ref<Collider>& receiver, const Ref<Collider>& other) {
    // A handler told before may have disabled the receiver.
    if (!receiver || !other || !receiver->IsActiveAndEnabled()) return;
    const Ref<Sceneling> objects[2] = {receiver->Sceneling(), receiver->Owner()};
    // Without a body, or with the body on the same object, both entries are one object and it is
    // told once.
    for (int i = 0; i < (objects[0] == objects[1] ? 1 : 2); ++i) {
        // The first telling may have destroyed the body's object or the other collider.
        if (!objects[i] || !other) continue;
        Hooks::Tell(*objects[i], hook, NameOf(hook), [&](Component& component) {
            if (hook == Hook::TriggerEnter)
                component.OnTriggerEnter(other);
            else if (hook == Hook::TriggerStay)
                component.OnTriggerStay(other);
            else
                component.OnTriggerExit(other);
        });
    }
}

}
