/*
 * Times the engine's physics against bare Bullet in two worlds made from the same blocks and
 * crates. PlainWorld and Ours are each built at the first Get and live until the process ends. The
 * falling test calls Scatter before its steps, so each turn starts from the same stacks; rays,
 * sweeps and overlaps query the worlds without stepping them. Start, From and Towards compute
 * their values from an index, which gives both sides the same input without storing it.
 */
#include "engine/physics/Physics.h"
#include "Side.h"
#include "engine/loop/Loop.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include <btBulletDynamicsCommon.h>

using namespace engine;

namespace {

// Houses is the length of the whole list of blocks, the ground included, so 1,999 houses are
// placed.
constexpr int Falling = 1000, Houses = 2000;

// The size is in full edge lengths; PlainWorld halves it, since Bullet's boxes take half extents.
struct Block {
    Vector3 position, size;
    Quaternion rotation;
};

// Ten by ten stacks 3 m apart, ten crates high, filled layer by layer. Crate 237 stands at x 21, y
// 3.2, z 9. The whole-number divisions are meant: i / 100 is the layer. Crates are 1 m high and
// 1.1 m apart, so they begin with gaps of 0.1 m and fall.
Vector3 Start(int i) { return {i % 10 * 3.0f, 1 + i / 100 * 1.1f, i / 10 % 10 * 3.0f}; }

/// Houses all around, and a thousand crates in a hundred stacks that lean a little.
const std::vector<Block>& Blocks() {
    static const auto blocks = [] {
        Random::Seed(3);
        // The ground is 1 m thick and centred at -0.5, so its top lies at height 0.
        std::vector<Block> all{{{0, -0.5f, 0}, {2000, 1, 2000}, {}}};
        // Houses within 50 m of the crates' middle are drawn again. The stacks reach only to 27 m
        // along x and z, so no house touches them. A house at x 40, z 30 is about 29 m away and is
        // rejected.
        while (all.size() < Houses)
            if (const Vector3 at{Random::Range(-300.0f, 300.0f), 5, Random::Range(-300.0f, 300.0f)};
                (at - Vector3{15, 5, 15}).Length() > 50)
                all.push_back({at,
                               {Random::Range(3.0f, 12.0f), 10, Random::Range(3.0f, 12.0f)},
                               Quaternion::Euler(0, Random::Range(0.0f, 90.0f), 0)});
        return all;
    }();
    return blocks;
}

btVector3 ToBullet(Vector3 v) { return {v.x, v.y, v.z}; }

/// The solver alone.
struct PlainWorld {
    PlainWorld() : dispatcher(&configuration), world(&dispatcher, &broadphase, &solver, &configuration) {
        // Otherwise Bullet would recompute the bounds of every resting house in each step, not
        // just those of active bodies.
        world.setForceUpdateAllAabbs(false);
        const auto add = [&](const Block& block, float mass) {
            auto* shape = new btBoxShape(ToBullet(block.size / 2));
            // Mass 0 makes a body static in Bullet, and its inertia has to stay zero.
            btVector3 inertia(0, 0, 0);
            if (mass > 0) shape->calculateLocalInertia(mass, inertia);
            btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, shape, inertia);
            info.m_startWorldTransform =
                btTransform(btQuaternion(block.rotation.x, block.rotation.y, block.rotation.z, block.rotation.w),
                            ToBullet(block.position));
            info.m_friction = 0.6f;
            // Bodies fall asleep below these speeds, and no speed is below zero. Scatter relies on
            // this, as it moves the crates without waking them.
            info.m_linearSleepingThreshold = info.m_angularSleepingThreshold = 0;
            auto* body = new btRigidBody(info);
            // The world keeps bare pointers to body and shape and frees neither, so both must last
            // as long as it does.
            world.addRigidBody(body);
            return body;
        };
        for (const Block& block : Blocks()) add(block, 0);
        for (int i = 0; i < Falling; ++i) crates.push_back(add({Start(i), Vector3::One, {}}, 1));
    }
    void Scatter() {
        for (int i = 0; i < Falling; ++i) {
            crates[i]->setWorldTransform(btTransform(btQuaternion(0, 0, 0, 1), ToBullet(Start(i))));
            // Bullet keeps this second transform for interpolation; without the call it would
            // still tell where the crate ended the last turn.
            crates[i]->setInterpolationWorldTransform(crates[i]->getWorldTransform());
            crates[i]->setLinearVelocity({0.3f, 0, 0});
            crates[i]->setAngularVelocity({0, 0, 0});
        }
    }
    static PlainWorld& Get() {
        static PlainWorld& plain = *new PlainWorld;
        return plain;
    }

    // The order matters: members are constructed as declared, the dispatcher needs the
    // configuration, and the world takes pointers to all four before it.
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher;
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world;
    std::vector<btRigidBody*> crates;
};

/// The same through the engine.
struct Ours {
    Ours() {
        Loop::SetDrawing(false);
        Scenes::SetActive(Scenes::Create("bench"));
        const auto add = [](const Block& block) {
            const Ref<Sceneling> object = Sceneling::Create("block");
            object->SetPose(block.position, block.rotation);
            object->AddComponent<BoxCollider>()->SetSize(block.size);
            return object;
        };
        for (const Block& block : Blocks()) add(block);
        // Only crates get a Body; ground and houses are colliders alone, the counterpart of mass 0
        // in PlainWorld.
        for (int i = 0; i < Falling; ++i) crates.push_back(add({Start(i), Vector3::One, {}})->AddComponent<Body>());
    }
    void Scatter() {
        for (int i = 0; i < Falling; ++i) {
            crates[i]->Sceneling()->SetPose(Start(i), {});
            crates[i]->SetVelocity({0.3f, 0, 0});
            crates[i]->SetAngularVelocity({});
        }
    }
    static Ours& Get() {
        static Ours& ours = *new Ours;
        return ours;
    }

    std::vector<Ref<Body>> crates;
};

// Points up to 250 m from the middle along x and z, at heights from 1 to 8 m.
Vector3 From(int i) { return {std::sin(i * 1.7f) * 250, 1.0f + i % 8, std::cos(i * 2.3f) * 250}; }
// Almost level, dropping 2 cm a metre: a ray from 1 m up meets the ground after about 50 m if
// nothing stops it sooner.
Vector3 Towards(int i) { return Vector3{std::sin(i * 0.7f), -0.02f, std::cos(i * 0.7f)}.Unit(); }

const SideBySide s_Step(
    "physics: 1,000 crates fall for a second", 1.2,
    [] {
        PlainWorld::Get().Scatter();
        // Fifty steps of 0.02 s make the second. With 0 substeps Bullet advances by exactly the
        // time given instead of its own fixed step.
        for (int i = 0; i < 50; ++i) PlainWorld::Get().world.stepSimulation(0.02f, 0);
    },
    [] {
        Ours::Get().Scatter();
        for (int i = 0; i < 50; ++i) Loop::Step(0.02);
    });

const SideBySide s_Rays(
    "physics: 1,000 rays through a district", 1.2,
    [] {
        for (int i = 0; i < 1000; ++i) {
            const btVector3 from = ToBullet(From(i)), to = from + ToBullet(Towards(i)) * 200;
            btCollisionWorld::ClosestRayResultCallback result(from, to);
            PlainWorld::Get().world.rayTest(from, to, result);
        }
    },
    [] {
        // Called for its effect: without it the rays would cross a scene that has no district yet.
        Ours::Get();
        for (int i = 0; i < 1000; ++i) Physics::CastRay(From(i), Towards(i), 200);
    });

const SideBySide s_Sweeps(
    "physics: 100 spheres swept through a district", 1.2,
    [] {
        const btSphereShape ball(0.3f);
        for (int i = 0; i < 100; ++i) {
            const btVector3 from = ToBullet(From(i)), to = from + ToBullet(Towards(i)) * 50;
            btCollisionWorld::ClosestConvexResultCallback result(from, to);
            PlainWorld::Get().world.convexSweepTest(&ball, btTransform(btQuaternion(0, 0, 0, 1), from),
                                                    btTransform(btQuaternion(0, 0, 0, 1), to), result);
        }
    },
    [] {
        Ours::Get();
        for (int i = 0; i < 100; ++i) Physics::CastSphere(From(i), 0.3f, Towards(i), 50);
    });

const SideBySide s_Overlaps(
    "physics: who stands within 5 m, 100 times", 1.2,
    [] {
        struct Count final : btCollisionWorld::ContactResultCallback {
            btScalar addSingleResult(btManifoldPoint&, const btCollisionObjectWrapper*, int, int,
                                     const btCollisionObjectWrapper*, int, int) override {
                // Counts contact points, not bodies, and sums them over all hundred spheres.
                return ++count;
            }
            int count = 0;
        } result;
        btSphereShape ball(5);
        btCollisionObject object;
        object.setCollisionShape(&ball);
        for (int i = 0; i < 100; ++i) {
            object.setWorldTransform(btTransform(btQuaternion(0, 0, 0, 1), ToBullet(From(i))));
            PlainWorld::Get().world.contactTest(&object, result);
        }
    },
    [] {
        Ours::Get();
        std::array<Ref<Collider>, 20> found;
        for (int i = 0; i < 100; ++i) Physics::FindInSphere(found, From(i), 5);
    });

}
