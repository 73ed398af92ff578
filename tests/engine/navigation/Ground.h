#pragma once
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavGeometry.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/Scene.h"

/// A yard of 60 by 60 metres around the origin, 1 m above 0, cut in two by a wall along x with a gate around x = 20.
struct GroundTest : testing::Test {
    static constexpr int Grass = 0, Road = 1;
    engine::NavGeometry geometry;
    engine::Held<engine::NavMesh> mesh;
    engine::NavHandle handle;

    static engine::Matrix4 At(engine::Vector3 position) {
        return engine::Matrix4::Pose(position, engine::Quaternion::Identity);
    }

    void SetUp() override {
        engine::NavSettings settings;
        settings.m_Areas.Add({"Road", 1});
        engine::Navigation::Configure(settings);
        geometry.AddBox(At({0, 0.5f, 0}), {60, 1, 60}, Grass);
        geometry.AddBox(At({-7, 2, 0}), {46, 2, 1}, Grass); // x from -30 to 16
        geometry.AddBox(At({27, 2, 0}), {6, 2, 1}, Grass);  // x from 24 to 30
        Use(Build());
    }
    void TearDown() override {
        engine::Loop::ShutDown();
        engine::Navigation::Remove(handle);
    }

    engine::Held<engine::NavMesh> Build() {
        auto built = engine::NewAsset<engine::NavMesh>("yard");
        built->Build(geometry, engine::Bounds::Around({}, {100, 20, 100}));
        return built;
    }
    void Use(const engine::Held<engine::NavMesh>& next) {
        engine::Navigation::Remove(handle);
        handle = engine::Navigation::Add(mesh = next);
    }

    static engine::Ref<engine::NavAgent> Agent(engine::Vector3 position) {
        const auto object = engine::Sceneling::Create("walker");
        object->SetPosition(position);
        return object->AddComponent<engine::NavAgent>();
    }
    static void Run(float seconds) {
        for (int i = int(seconds / 0.05f + 0.5f); i > 0; --i) engine::Loop::Step(0.05);
    }
    /// Steps until it is so, at most so many seconds; tells how long it took.
    template <class Test>
    static float Until(float atMost, Test test) {
        float time = 0;
        for (; time < atMost && !test(); time += 0.05f) engine::Loop::Step(0.05);
        return time;
    }
};
