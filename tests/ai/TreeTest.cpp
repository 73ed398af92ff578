/*
 * Runs small behaviour trees by hand and compares what happened with a string. TracedAction adds
 * its letter when it starts and the capital when it stops, so "bBa" reads as b started, b stopped,
 * a started. Run parses and starts a tree, and Tick advances it and returns the whole trace since
 * Run, not just the new part. Trace and gate are globals, so the fixture resets them for each
 * test.
 */
#include "engine/behaviour/BehaviourTree.h"
#include "engine/behaviour/BehaviourTreeOwner.h"
#include "engine/behaviour/TreeNode.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sceneling.h"

using namespace engine;

namespace {
std::string s_Trace;
std::function<void()> s_DuringUpdate;
bool s_IsOpen = false;
}

/// Writes its letter when it starts and its capital when it stops.
class TracedAction final : public ActionTask {
    ENGINE_TYPE(TracedAction)
    void OnStart() override { s_Trace += letter, m_Updates = 0; }
    void OnUpdate(float) override {
        // The hook is emptied before it is called, so it fires once even when it restarts the tree
        // and this action is updated again.
        if (s_DuringUpdate) std::exchange(s_DuringUpdate, {})();
        // The count is raised before it is compared, so the default of 0 is not met and the action
        // runs until something stops it.
        if (++m_Updates == updates) EndAction(true);
    }
    void OnStop() override { s_Trace += char(std::toupper(letter[0])); }

    std::string letter;
    int updates = 0, m_Updates = 0;
};
class IsGateOpen final : public ConditionTask {
    ENGINE_TYPE(IsGateOpen)
    bool OnCheck() override { return s_IsOpen; }
};
ENGINE_DESCRIBE(TracedAction) {
    ENGINE_FIELD(letter);
    ENGINE_FIELD(updates);
}
ENGINE_DESCRIBE(IsGateOpen) {}

namespace {

class Trees : public testing::Test {
protected:
    Trees() { s_Trace.clear(), s_IsOpen = false; }
    ~Trees() override { object->Destroy(); }

    static Held<BehaviourTree> Tree(const std::string& root) {
        return BehaviourTree::Parse("{\"root\": " + root + "}", "Test.tree.json");
    }
    void Run(const std::string& root) {
        // Stopping comes before clearing, or the capital of an action still running from the last
        // tree would open the new trace.
        owner->Stop();
        s_Trace.clear();
        owner->SetManual(true);
        owner->SwitchTree(Tree(root));
        owner->Start();
    }
    std::string Tick(int times = 1) {
        while (times-- > 0) owner->Advance(0.1f);
        return s_Trace;
    }

    Ref<Sceneling> object = Sceneling::Create("npc");
    Ref<BehaviourTreeOwner> owner = object->AddComponent<BehaviourTreeOwner>();
};

TEST_F(Trees, AHigherBranchInterruptsALowerOneAndGivesWayWhenItsConditionEnds) {
    Run(R"({"type": "ReactiveSelector", "children": [
        {"while": [{"type": "IsGateOpen"}], "type": "TracedAction", "letter": "a"}, {"type": "TracedAction", "letter": "b"}]})");
    // Three ticks leave a single letter, because a running action is not started again.
    EXPECT_EQ(Tick(3), "b");
    s_IsOpen = true;
    EXPECT_EQ(Tick(3), "bBa");
    s_IsOpen = false;
    EXPECT_EQ(Tick(3), "bBaAb");
}

TEST_F(Trees, ATaskMayStopOrSwitchItsOwnTree) {
    const std::string two = R"({"type": "Sequence", "children": [
        {"type": "TracedAction", "letter": "a", "updates": 1}, {"type": "TracedAction", "letter": "b"}]})";
    Run(two);
    s_DuringUpdate = [&] { owner->Stop(); };
    EXPECT_EQ(Tick(3), "aA");

    Run(two);
    s_DuringUpdate = [&] { owner->SwitchTree(Tree(R"({"type": "TracedAction", "letter": "c"})")); };
    EXPECT_EQ(Tick(3), "aAc");

    Run(two);
    s_DuringUpdate = [&] { owner->Stop(), owner->Start(); };
    EXPECT_EQ(Tick(2), "aAaAb");
}

TEST_F(Trees, AFaultyTreeIsRefusedWithFileAndLine) {
    // In order: an unknown type, a misspelt field, an undeclared variable, a decorator without a
    // child, and an action where a condition belongs.
    for (const char* root : {R"({"type": "Nonsense"})", R"({"type": "TracedAction", "leter": "a"})",
                             R"({"type": "Delay", "seconds": "$Undeclared"})", R"({"type": "Inverter"})",
                             R"({"if": [{"type": "TracedAction"}], "type": "Delay"})"}) {
        try {
            Tree(std::string("\n\n") + root);
            ADD_FAILURE() << root;
        } catch (const std::exception& error) {
            EXPECT_TRUE(std::strstr(error.what(), "Test.tree.json:3")) << error.what();
        }
    }
}

}
