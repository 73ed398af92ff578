/*
 * Takes a four-bone chain through trailing, reaching and switching off in one test, stepping the
 * loop by hand; each phase starts from the pose the last one left.
 */
#include "engine/animation/BoneChain.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"

using namespace engine;

TEST(BoneChains, TrailReachAndGiveThePoseBack) {
    Scenes::SetActive(Scenes::Create("test"));
    const auto run = [](int frames) {
        while (frames-- > 0) Loop::Step(0.02);
    };
    const Ref<Sceneling> root = Sceneling::Create("root"), target = Sceneling::Create("target");
    Ref<Sceneling> tip = root;
    for (int i = 0; i < 4; ++i) {
        tip = Sceneling::Create("bone", tip);
        tip->SetLocalPosition(Vector3::Forward);
    }
    const auto chain = root->AddComponent<BoneChain>();
    run(2);

    root->SetPosition({1, 0, 0});
    run(1);
    EXPECT_LT(tip->Position().x, 0.5f);
    // Three seconds let the tip settle at root x 1 plus four unit bones forward: (1, 0, 4).
    run(150);
    EXPECT_LT(Distance(tip->Position(), Vector3{1, 0, 4}), 0.02f);

    chain->SetTarget(target);
    chain->SetWeight(1);
    target->SetPosition({3, 1, 1});
    run(2);
    EXPECT_LT(Distance(tip->Position(), target->Position()), 0.05f);
    target->SetPosition({1, 50, 0}); // out of reach: the chain points at it and keeps its length
    run(2);
    EXPECT_LT(Distance(tip->Position(), Vector3{1, 4, 0}), 0.05f);

    chain->SetEnabled(false);
    // No step runs in between, so disabling must itself restore the pose.
    EXPECT_LT(Distance(tip->Position(), Vector3{1, 0, 4}), 0.001f);
    Loop::ShutDown();
}
