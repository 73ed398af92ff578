/*
 * Builds a small world in which the game's camera, loaded from its blueprint, follows a hero who
 * is only a body with a velocity. The constructor makes the stage and the hero before it
 * initialises the camera manager, because the manager is given the stage and the stage answers for
 * the hero. From then on the stage's OnFrame passes the frame time to the manager, and tests let
 * time pass with Wait or Loop::Step.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Scene.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "support/Steps.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/player/camera/VistorCamera.h"

using namespace App;
using engine::Loop, engine::Quaternion, engine::Ref, engine::Scenes, engine::Sceneling, engine::Vector3;

/// Knows a hero without spawning one.
struct Stage final : GameplayDirector {
    ENGINE_TYPE(Stage)
public:
    Ref<PlayerAgent> Player() const override { return hero; }
    void OnFrame(float delta) override {
        // Empty until the constructor of Shot has loaded the camera; a frame before that moves
        // nothing.
        if (cameras) cameras->Update(delta);
    }
    Ref<PlayerAgent> hero;
    Ref<App::CameraManager> cameras;
};

/// The game's own camera and a hero who goes where he is told, in physics steps like every body.
class Shot : public testing::Test {
protected:
    Shot() {
        Loop::SetDrawing(false);
        Scenes::SetActive(Scenes::Create("test"));
        // Without gravity here and drag below, a velocity set once lasts, so a test can tell where
        // the hero will be.
        engine::Physics::SetGravity({});
        stage = Sceneling::Create("stage")->AddComponent<Stage>();
        const auto body = Sceneling::Create("hero");
        body->SetPosition({10, 5, 10});
        hero = body->AddComponent<engine::Body>();
        hero->SetDrag(0);
        stage->hero = body->AddComponent<PlayerAgent>();
        rig = engine::Assets::Load<engine::Blueprint>("Assets/frame/GameCamera.blueprint.json")
                  ->Instantiate()
                  ->FindComponent<ThirdPersonCamera>();
        stage->cameras = cameras = rig->FindInChildren<App::CameraManager>();
        cameras->Initialize(stage);
    }
    ~Shot() override {
        Loop::ShutDown();
        engine::Physics::SetGravity(m_Gravity); // the next tests' vehicles stand on their wheels
    }

    Vector3 Eye() const { return cameras->Position(); }
    Vector3 Hero() const { return hero->Sceneling()->Position(); }
    void Wait(float seconds, const std::function<void()>& eachFrame = {}) { support::StepSeconds(seconds, eachFrame); }

    // Set before the constructor's body takes gravity away, so it still holds the value that the
    // destructor gives back.
    const Vector3 m_Gravity = engine::Physics::Gravity();
    Ref<Stage> stage;
    Ref<engine::Body> hero;
    Ref<ThirdPersonCamera> rig;
    Ref<App::CameraManager> cameras;
};
