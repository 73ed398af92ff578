/*
 * Puts the hero on a flat box far above the loaded scene, where he meets just the colliders that a
 * test builds. The ground is turned to the camera's heading, so W leads along positive z in its
 * coordinates, and Box, Put, Place and Velocity all use these. A test also fails if the log gains
 * failures while it runs.
 */
#pragma once
#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "support/NewProfile.h"
#include "support/StreetLife.h"
#include "support/Tutorial.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/player/CharacterControl.h"
#include "world/player/PlayerController.h"

/// The hero, led by keys, on a piece of ground of its own 280 metres above the proving ground.
class HighGround : public testing::Test {
protected:
    explicit HighGround(const char* scene = "SceneSettings.ProvingGround") {
        support::PrepareTest();
        EXPECT_TRUE(support::StartSceneAtOnce(scene));
        support::PassTutorialQuests();
        director = engine::Scenes::Find<App::CityGameplayDirector>();
        hero = director->Player();
        ground = engine::Sceneling::Create("ground");
        // Takes only the camera's yaw, since its pitch would tilt the ground.
        ground->SetPose({300, 300, 300},
                        engine::Quaternion::Euler(0, director->Camera()->Sceneling()->EulerAngles().y, 0));
        // One metre thick and centred at -0.5, so its top lies at height 0. It is the ground's
        // first child, which tests rely on when they clear away the others.
        Box({0, -0.5f, 0}, {200, 1, 200});
        Put({});
        Wait(0.5f); // so long the loading screen holds all keys
        failures = engine::Log::Failures();
    }
    ~HighGround() override {
        // Some tests end with a key still held.
        engine::Input::ReleaseAll();
        EXPECT_EQ(engine::Log::Failures(), failures);
        engine::Loop::ShutDown();
    }

    /// Places are those of the ground, on which he looks forward.
    engine::Ref<engine::Sceneling> Box(engine::Vector3 center, engine::Vector3 size, float pitch = 0, int layer = 0) {
        const auto box = engine::Sceneling::Create("box", ground);
        box->SetLayer(layer);
        box->SetLocalPose(center, engine::Quaternion::Euler(pitch, 0, 0), engine::Vector3::One);
        box->AddComponent<engine::BoxCollider>()->SetSize(size);
        return box;
    }
    // Without clearing the velocity, he would carry his old speed to the new place.
    void Put(engine::Vector3 place) {
        hero->Sceneling()->SetPose(ground->PointToWorld(place), ground->Rotation());
        hero->Rigidbody()->SetVelocity({});
        Wait(0.2f);
    }
    engine::Vector3 Place() const { return ground->PointToLocal(hero->Position()); }
    engine::Vector3 Velocity() const { return ground->DirectionToLocal(hero->Rigidbody()->Velocity()); }
    static void Hold(engine::KeyCode key, bool isHeld = true) { engine::Input::Simulate(key, isHeld); }
    static void Wait(float seconds, const std::function<void()>& eachFrame = {}) {
        support::StepSeconds(seconds, eachFrame);
    }

    engine::Ref<App::CityGameplayDirector> director;
    engine::Ref<App::PlayerAgent> hero;
    engine::Ref<engine::Sceneling> ground;
    int failures = 0;
};

/// The same above the city, for tests that go down into its empty streets.
class City : public HighGround {
protected:
    // The base is constructed first, so the scene is loaded by the time its street life is
    // switched off.
    City() : HighGround("SceneSettings.City") { support::SetStreetLife(false); }
};
