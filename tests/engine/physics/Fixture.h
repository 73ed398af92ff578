/*
 * Gives each test a fresh active scene, helpers that fill it with boxes and bodies, and time that
 * moves only when the test steps it. FallingBox and Floor both build on Box. At the end the loop
 * shuts down first and the failure count is compared with the starting one afterwards, so a
 * failure logged during shutdown fails the test too.
 */
#pragma once
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace engine {
inline void PrintTo(Vector3 v, std::ostream* out) { *out << v.x << ' ' << v.y << ' ' << v.z; }
}

/// A scene of its own for each test, advanced by hand.
class PhysicsTest : public testing::Test {
protected:
    PhysicsTest() { Scenes::SetActive(Scenes::Create("test")); }
    ~PhysicsTest() override {
        Loop::ShutDown();
        EXPECT_EQ(Log::Failures(), m_Failures);
    }

    static void Run(double seconds) {
        // The margin absorbs the rounding that piles up in t, so Run(2) makes 100 steps and not
        // 101.
        for (double t = 0; t < seconds - 1e-6; t += 0.02) Loop::Step(0.02);
    }

    static Ref<BoxCollider> Box(const char* name, Vector3 position, Vector3 size = Vector3::One,
                                const Ref<Sceneling>& parent = {}) {
        const Ref<Sceneling> object = Sceneling::Create(name, parent);
        object->SetPosition(position);
        const Ref<BoxCollider> box = object->AddComponent<BoxCollider>();
        box->SetSize(size);
        return box;
    }
    static Ref<Body> FallingBox(const char* name, Vector3 position, Vector3 size = Vector3::One, float mass = 1) {
        const Ref<Body> body = Box(name, position, size)->Sceneling()->AddComponent<Body>();
        body->SetMass(mass);
        return body;
    }
    // Centred half its 1 m thickness below zero, so the top lies at y = 0.
    static Ref<BoxCollider> Floor() { return Box("floor", {0, -0.5f, 0}, {200, 1, 200}); }
    static void ExpectNear(Vector3 a, Vector3 b, float most = 1e-3f) {
        EXPECT_LT(Distance(a, b), most) << a.x << ' ' << a.y << ' ' << a.z;
    }

    int m_Failures = Log::Failures();
};
