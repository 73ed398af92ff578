/*
 * Builds a small running game for a test: save data, a scene root and a director below it.
 * Constructing the fixture starts nothing, so a test can still change options and add what it
 * needs; Run then hands the data to the root and steps the loop until the director reports a
 * running game. At the end the root is deinitialised before the loop shuts down.
 */
#pragma once
#include "engine/core/Json.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Scene.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/save/SaveEntities.h"

namespace App {

/// A scene root that needs no records.
class SmallSceneRoot final : public SceneBase {
    ENGINE_TYPE(SmallSceneRoot)
    bool CanInitializeSettings() const override { return false; }
};

/// A game scene with a director and the player's options; put what is tested below `director`, then let it `Run`.
class SmallScene : public testing::Test {
protected:
    SmallScene() { data.CreateSaveEntities(); }
    ~SmallScene() override {
        if (root) root->Deinitialize();
        engine::Loop::ShutDown();
    }
    void Run() {
        root->StartRunlet(root->InitializeAndRun(&data));
        // Gives up after 500 frames of 0.05, which is 25 seconds of loop time, so a game that does
        // not start fails instead of hanging.
        for (int frame = 0; frame < 500 && !director->IsGameRunning(); ++frame) Step(); // compiles shaders first
        EXPECT_TRUE(director->IsGameRunning());
    }
    static void Step(int frames = 1, double seconds = 0.05) {
        while (frames--) engine::Loop::Step(seconds);
    }
    template <class T>
    engine::Ref<T> Add(const char* name = "Thing") {
        return engine::Sceneling::Create(name, director->Sceneling())->AddComponent<T>();
    }
    /// As template files say it.
    engine::Ref<engine::Sceneling> AddFrom(const std::string& json) {
        const engine::Held<engine::Blueprint> blueprint =
            engine::Blueprint::Read(engine::JsonDocument(json).Root(), "Thing");
        return blueprint->Instantiate(director->Sceneling());
    }
    SettingsSaveEntity& Options() { return data.Saves()->settingsSave; }

    GameData data;
    // Must stay above director, whose initialiser reads root: members are built in the order they
    // are declared.
    engine::Ref<SmallSceneRoot> root = engine::Sceneling::Create("Scene")->AddComponent<SmallSceneRoot>();
    engine::Ref<GameplayDirector> director =
        engine::Sceneling::Create("Director", root->Sceneling())->AddComponent<GameplayDirector>();
};

}
