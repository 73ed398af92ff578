#pragma once
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/scene/Scene.h"

/// A fresh world for each test, stepped by hand.
class SceneTest : public testing::Test {
protected:
    ~SceneTest() override { engine::Loop::ShutDown(); }
    static void Step(int frames = 1) {
        while (frames--) engine::Loop::Step(0.02);
    }
};
