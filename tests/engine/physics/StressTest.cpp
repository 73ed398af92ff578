/*
 * Batters the physics world with random changes and checks that it stays consistent. The test
 * calls Stir on a shared list of objects between steps, and Imp components on some of them call it
 * again from inside physics callbacks, so things appear, move and vanish while a step is under
 * way. s_Objects leads the imps to the list and is set only while a round runs. After each round
 * everything is destroyed, and the queries must find an empty world.
 */
#include "Fixture.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Wheel.h"

namespace {

void Stir(std::vector<Ref<Sceneling>>& objects);
std::vector<Ref<Sceneling>>* s_Objects;

/// Does something unexpected in the middle of everything.
class Imp final : public Component {
    ENGINE_TYPE(Imp)
    void Act() {
        // The chance of 0.3 leaves most callbacks quiet; without the list, after a round, an imp
        // does nothing.
        if (s_Objects && engine::Random::Value() < 0.3f) Stir(*s_Objects);
    }
    void OnPhysicsStep(float) override { Act(); }
    void OnContactEnter(const Contact&) override { Act(); }
    // The callbacks for lasting contacts only check what they are given, while those for steps,
    // beginnings and ends also stir.
    void OnContactStay(const Contact& contact) override {
        for (const ContactPoint& point : contact.points)
            EXPECT_TRUE(point.point.IsFinite() && point.own != point.other);
    }
    void OnContactExit(const Contact&) override { Act(); }
    void OnTriggerEnter(const Ref<Collider>&) override { Act(); }
    void OnTriggerStay(const Ref<Collider>& other) override { EXPECT_TRUE(other); }
    void OnTriggerExit(const Ref<Collider>&) override { Act(); }
};

Ref<Sceneling> Any(const std::vector<Ref<Sceneling>>& objects) {
    // The upper bound of Range is exclusive, so the result is a valid index.
    return objects.empty() ? nullptr : objects[size_t(engine::Random::Range(0, int(objects.size())))];
}

// Picks one of 22 changes, then queries the world at once. The object and its partner are picked
// separately, so they may be the same, and either may be empty, because a Ref in the list turns
// empty once its object is gone.
void Stir(std::vector<Ref<Sceneling>>& objects) {
    const Ref<Sceneling> object = Any(objects), other = Any(objects);
    // A point in a ball of radius 4 around a height of 4, so it never lies below the floor's top.
    const Vector3 place = engine::Random::InsideUnitSphere() * 4 + Vector3::Up * 4;
    // Runs the call only if the chosen object exists and has such a component.
    const auto with = [&]<class T>(std::type_identity<T>, auto call) {
        if (object)
            if (const Ref<T> found = object->FindComponent<T>()) call(*found);
    };
    // Three of the 22 numbers create an object, which keeps the list supplied while others
    // destroy.
    switch (engine::Random::Range(0, 22)) {
    case 0:
    case 1:
    case 2: {
        const Ref<Sceneling> made = Sceneling::Create("thing", engine::Random::Value() < 0.3f ? other : nullptr);
        made->SetPosition(place);
        if (engine::Random::Value() < 0.7f) made->AddComponent<Body>();
        if (engine::Random::Value() < 0.8f)
            made->AddComponent<BoxCollider>()->SetTrigger(engine::Random::Value() < 0.3f);
        if (engine::Random::Value() < 0.3f) made->AddComponent<SphereCollider>()->SetCenter({0.5f, 0, 0});
        if (engine::Random::Value() < 0.5f) made->AddComponent<Imp>();
        objects.push_back(made);
        break;
    }
    case 3:
        if (object) object->Destroy();
        break;
    case 4:
        // Immediate destruction is kept out of the physics step, where an imp may be the caller.
        // The deferred Destroy above has no such condition.
        if (object && !Time::IsInPhysicsStep()) object->DestroyNow();
        break;
    case 5:
        if (object) object->SetActive(engine::Random::Value() < 0.6f);
        break;
    case 6:
        // Hanging an object on its own descendant would close a loop in the hierarchy, so that
        // choice is skipped. An empty partner makes the object a root.
        if (object && (!other || !other->IsChildOf(object))) object->SetParent(other ? other : nullptr);
        break;
    case 7:
        if (object) object->SetParent({});
        break;
    case 8:
        if (object) object->SetPosition(place);
        break;
    case 9:
        if (object) object->SetLocalScale(Vector3::One * engine::Random::Range(0.3f, 2.0f));
        break;
    case 10:
        with(std::type_identity<Body>(), [](Body& body) { body.SetKinematic(engine::Random::Value() < 0.4f); });
        break;
    case 11: with(std::type_identity<Body>(), [](Body& body) { body.Destroy(); }); break;
    case 12:
        with(std::type_identity<Collider>(), [](Collider& collider) { collider.SetTrigger(!collider.IsTrigger()); });
        break;
    case 13:
        with(std::type_identity<Collider>(), [](Collider& collider) { collider.SetEnabled(!collider.IsEnabled()); });
        break;
    case 14: with(std::type_identity<Collider>(), [](Collider& collider) { collider.Destroy(); }); break;
    case 15:
        with(std::type_identity<BoxCollider>(),
             [](BoxCollider& box) { box.SetSize(engine::Random::InsideUnitSphere() * 2); });
        break;
    case 16:
        if (object) object->FindOrAdd<Body>();
        break;
    case 17:
        if (object) object->AddComponent<SphereCollider>();
        break;
    case 18:
        // The partner may have no body, in which case the joint is given an empty one.
        if (object && other) object->AddComponent<CharacterJoint>()->SetConnectedBody(other->FindComponent<Body>());
        break;
    case 19:
        if (object) object->AddComponent<Wheel>()->SetMotorTorque(50);
        break;
    case 20:
        if (object) object->SetLayer(engine::Random::Range(0, 4), true);
        break;
    case 21: with(std::type_identity<Joint>(), [](Joint& joint) { joint.Destroy(); }); break;
    }
    // Even in the middle of a step, a hit must name an object that still exists.
    const RayHit hit = Physics::CastSphere(place, 0.2f, Vector3::Down, 20);
    EXPECT_TRUE(!hit || (hit.object && hit.point.IsFinite()));
}

}

ENGINE_DESCRIBE(Imp) {}

class Stress : public PhysicsTest {};

TEST_F(Stress, RandomChangesKeepTheWorldConsistent) {
    for (int seed = 0; seed < 12; ++seed) {
        SCOPED_TRACE(seed);
        // Each round has its own fixed seed, and the trace names it, so a failing sequence can be
        // found and repeated.
        engine::Random::Seed(seed);
        Floor();
        std::vector<Ref<Sceneling>> objects;
        s_Objects = &objects;
        for (int frame = 0; frame < 200; ++frame) {
            for (int i = 0; i < 5; ++i) Stir(objects);
            // Empty entries go first, so that the limit of 60 counts living objects and back() is
            // one of them.
            std::erase_if(objects, [](const Ref<Sceneling>& object) { return !object; });
            while (objects.size() > 60) objects.back()->Destroy(), objects.pop_back();
            Loop::Step(0.011);
            // Imps may have destroyed objects during the step, so empty entries are fine here.
            for (const Ref<Sceneling>& object : objects) ASSERT_TRUE(!object || object->Position().IsFinite());
        }
        // Cleared before the teardown, so that callbacks set off by the destruction cannot create
        // new objects.
        s_Objects = nullptr;
        for (const Ref<Scene>& scene : Scenes::All())
            for (const Ref<Sceneling>& root : scene->Roots()) root->DestroyNow();
        Loop::Step(0.02);
        // The floor was a root as well, so this ray and the huge sphere must find nothing, and the
        // next round can lay its own.
        EXPECT_FALSE(Physics::CastRay({0, 50, 0}, Vector3::Down));
        EXPECT_TRUE(Physics::IsSphereFree({}, 100));
    }
}
