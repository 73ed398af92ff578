/*
 * Checks when component hooks run and in which order, while objects are switched, moved, destroyed
 * or replaced along with their scene. Witness appends each hook to one shared diary and can run a
 * test's own function from within it; EarlyWitness does the same with an earlier order for some
 * hooks. A test typically makes objects, empties the diary with Take, steps the loop and compares
 * the text. Further tests cover lookups, transforms, calls by name, scene loading and changes to
 * the loop's phases while they run.
 */
#include "Fixture.h"

using namespace engine;

namespace {

std::string s_Diary;

struct IVoice {
    virtual ~IVoice() = default;
    virtual std::string Voice() const = 0;
};

/// Writes down every hook; `act` does something inside one of them.
class Witness : public Component, public IVoice {
    ENGINE_TYPE(Witness)
public:
    std::string Voice() const override { return Sceneling()->Name(); }
    void Say(int number) { s_Diary += "says " + std::to_string(number) + " "; }
    std::map<std::string, std::function<void()>> act;

protected:
    // Writes the hook down before running the deed, so whatever the deed causes stands after its
    // cause in the diary.
    void Note(const char* hook) {
        s_Diary += Sceneling()->Name() + "." + hook + " ";
        if (auto found = act.find(hook); found != act.end()) found->second();
    }
    void OnObjectCreated() override { Note("created"); }
    void OnObjectEnabled() override { Note("enabled"); }
    void OnFirstFrame() override { Note("first"); }
    void OnPhysicsStep(float) override { Note("step"); }
    void OnFrame(float) override { Note("frame"); }
    void OnLateFrame(float) override { Note("late"); }
    void OnObjectDisabled() override { Note("disabled"); }
    void OnObjectDestroyed() override { Note("destroyed"); }
};

class EarlyWitness final : public Witness {
    ENGINE_TYPE(EarlyWitness)
};

}

ENGINE_DESCRIBE(Witness) { type.Operation("Say", &Witness::Say); }
ENGINE_DESCRIBE(EarlyWitness) {
    // The enabled, physics step and late frame hooks are left out and keep the default order. That
    // is why an EarlyWitness comes first in "first" but can still come last in "late".
    for (Hook hook : {Hook::ObjectCreated, Hook::FirstFrame, Hook::Frame, Hook::ObjectDisabled, Hook::ObjectDestroyed})
        type.Order(hook, -5);
}

class Life : public SceneTest {
protected:
    // The diary is global and would otherwise carry text over from the test before.
    Life() { s_Diary.clear(); }
    static Ref<Witness> Make(const char* name, const Ref<Sceneling>& parent = {}) {
        return Sceneling::Create(name, parent)->AddComponent<Witness>();
    }
    static std::string Take() { return std::exchange(s_Diary, ""); }
};

TEST_F(Life, RunsEachHookAtItsTime) {
    const Ref<Witness> a = Make("a");
    EXPECT_EQ(Take(), "a.created a.enabled ");
    Step();
    EXPECT_EQ(Take(), "a.first a.step a.frame a.late ");
    a->SetEnabled(false);
    Step();
    EXPECT_EQ(Take(), "a.disabled ");
    a->SetEnabled(true);
    Loop::Step(0.001); // too short for a physics step
    EXPECT_EQ(Take(), "a.enabled a.frame a.late ");
    a->Sceneling()->Destroy();
    // The reference counts as empty as soon as Destroy is called, though the object still answers
    // through it until the end of the frame.
    EXPECT_FALSE(a);
    EXPECT_EQ(a->Voice(), "a"); // answers until the frame ends
    EXPECT_EQ(Take(), "");
    Step();
    EXPECT_EQ(Take(), "a.disabled a.destroyed ");
    EXPECT_THROW(a->Voice(), Error);
}

TEST_F(Life, ObjectsSwitchAndDestroyEachOtherInEveryHook) {
    // Whatever `a` does to `b` in a hook holds at once; nothing runs twice and nothing crashes.
    const struct {
        const char* hook;
        const char* deed;
        const char* diary;
    } cases[] = {
        {"first", "off", "a.first b.disabled a.step a.frame a.late "},
        {"step", "off", "a.first b.first a.step b.disabled a.frame a.late "},
        {"frame", "off", "a.first b.first a.step b.step a.frame b.disabled a.late "},
        {"frame", "destroy", "a.first b.first a.step b.step a.frame a.late b.disabled b.destroyed "},
        {"frame", "destroy now", "a.first b.first a.step b.step a.frame b.disabled b.destroyed a.late "},
        {"frame", "fail", "a.first b.first a.step b.step a.frame b.frame a.late b.late "},
        {"late", "destroy self", "a.first b.first a.step b.step a.frame b.frame a.late b.late a.disabled a.destroyed "},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.hook) + ": " + c.deed);
        const Ref<Witness> a = Make("a"), b = Make("b");
        // Drops the created and enabled entries, so that the table holds just what the step
        // writes.
        Take();
        const std::string deed = c.deed;
        // Destroy and DestroyNow both keep b from its frame hook. They differ in when b's last
        // hooks run: after the late hooks with Destroy, right inside a's frame hook with
        // DestroyNow. The last branch calls through an empty reference; the error ends only that
        // hook, and a still gets its late one.
        a->act[c.hook] = [=] {
            if (deed == "off")
                b->Sceneling()->SetActive(false);
            else if (deed == "destroy")
                b->Sceneling()->Destroy();
            else if (deed == "destroy now")
                b->Sceneling()->DestroyNow();
            else if (deed == "destroy self")
                a->Sceneling()->Destroy();
            else
                Ref<Witness>()->Voice();
        };
        const int failures = Log::Failures();
        Step();
        EXPECT_EQ(Take(), c.diary);
        // The difference is a number compared with a bool: one failure for "fail", none for the
        // other deeds.
        EXPECT_EQ(Log::Failures() - failures, deed == "fail");
        Loop::ShutDown();
    }
}

TEST_F(Life, NewComponentsStartBeforeTheirFirstUpdate) {
    const Ref<Witness> a = Make("a");
    a->act["frame"] = [&] {
        a->act.clear();
        Make("b");
        Sceneling::Create("early")->AddComponent<EarlyWitness>();
    };
    Step();
    // The two objects made during the frame hooks are created and enabled at once, but get no
    // frame hook in this step. Their first-frame hooks run before the late ones, with early ahead
    // of b by its order; in "late" it has no such order and follows b.
    EXPECT_EQ(Take(), "a.created a.enabled a.first a.step a.frame b.created b.enabled early.created early.enabled "
                      "early.first b.first a.late b.late early.late ");
}

TEST_F(Life, LastHooksFollowTheirOrderThroughTheWholeTree) {
    for (const bool isNow : {false, true}) {
        const Ref<Witness> a = Make("a");
        Make("b", a->Sceneling());
        Sceneling::Create("early", a->Sceneling())->AddComponent<EarlyWitness>();
        Take();
        if (isNow)
            a->Sceneling()->DestroyNow();
        else
            a->Sceneling()->Destroy();
        // Destroy leaves the last hooks to the end of the frame, so a step is needed, and one of
        // no length will do. DestroyNow has run them already.
        if (!isNow) Loop::Step(0);
        // The order value counts across the tree before the place in it: early is the last child
        // and still comes before its parent. All disabled hooks run before the first destroyed
        // one.
        EXPECT_EQ(Take(), "early.disabled a.disabled b.disabled early.destroyed a.destroyed b.destroyed ");
    }
}

TEST_F(Life, DestroyedObjectsAreNotRevived) {
    const Ref<Sceneling> parent = Sceneling::Create("parent"), other = Sceneling::Create("other");
    const Ref<Witness> child = Make("child", parent);
    child->Sceneling()->Destroy();
    // Neither a new parent nor a new place among siblings may save an object already destroyed:
    // after the step neither parent has a child.
    child->Sceneling()->SetParent(other);
    child->Sceneling()->SetSiblingIndex(0);
    Step();
    EXPECT_EQ(parent->ChildCount() + other->ChildCount(), 0);
    parent->Destroy();
    const Ref<Witness> late = Make("late", parent); // goes with what it was given to
    Take();
    Step();
    EXPECT_FALSE(late);
    // Only the end of the diary is checked, so it does not matter which hooks ran before these
    // two.
    EXPECT_TRUE(Take().ends_with("late.disabled late.destroyed "));

    for (const char* hook : {"created", "enabled"}) {
        // Being inactive holds the hooks back until the deed is in place. Without it, created and
        // enabled would have run inside Make.
        other->SetActive(false);
        const Ref<Witness> self = Make("self", other);
        self->act[hook] = [&] { self->Sceneling()->Destroy(); };
        other->SetActive(true);
        Step();
        // Hooks come in pairs: destroyed from within created, the object is never enabled and so
        // never disabled either.
        EXPECT_EQ(Take(), hook == std::string("created") ? "self.created self.destroyed "
                                                         : "self.created self.enabled self.disabled self.destroyed ");
    }
}

TEST_F(Life, OperationsAreCalledByName) {
    const Ref<Sceneling> a = Make("a")->Sceneling();
    a->AddComponent<Witness>();
    Take();
    // Reaches both Witness components on the object, hence the doubled entry below. A name that no
    // component knows is passed over silently, but a missing argument or one of another type
    // raises an error.
    a->Send("Say", 3);
    a->Send("Sing", 3);
    EXPECT_EQ(Take(), "says 3 says 3 ");
    EXPECT_THROW(a->Send("Say"), Error);
    EXPECT_THROW(a->Send("Say", 3.0f), Error);
}

TEST_F(Life, InactiveTreesGetNoHooksAndOrderIsKept) {
    const Ref<Sceneling> root = Sceneling::Create("root");
    root->SetActive(false);
    const Ref<Witness> child = Make("child", root);
    const Ref<Witness> early = Sceneling::Create("early", root)->AddComponent<EarlyWitness>();
    EXPECT_EQ(child->Voice(), "child"); // its operations may be called before it ever ran
    // Switched off from within its created hook, the child does not get its enabled hook. That one
    // follows when it is switched on again, without a second created.
    child->act["created"] = [&] { child->Sceneling()->SetActive(false); };
    Step();
    EXPECT_EQ(Take(), "");
    root->SetActive(true);
    EXPECT_EQ(Take(), "early.created early.enabled child.created ");
    Step();
    EXPECT_EQ(Take(), "early.first early.step early.frame early.late ");
    child->Sceneling()->SetActive(true);
    root->SetActive(false);
    EXPECT_EQ(Take(), "child.enabled early.disabled child.disabled ");
    Step();
    EXPECT_EQ(Take(), "");
}

TEST_F(Life, LookUpsFollowTheOrderOfTheTree) {
    const Ref<Sceneling> root = Sceneling::Create("root");
    const Ref<Witness> a = Make("a", root), b = Make("b", a->Sceneling()), c = Make("c", root);
    b->Sceneling()->SetActive(false);
    const auto voices = [&](bool alsoInactive) {
        List<Ref<IVoice>> found;
        root->FindAllInChildren(found, alsoInactive);
        std::string text;
        for (const auto& voice : found) text += voice->Voice();
        return text;
    };
    EXPECT_EQ(voices(false), "ac");
    // Depth first: a, then b below it, then c.
    EXPECT_EQ(voices(true), "abc");
    EXPECT_EQ(root->FindChild("a/b"), b->Sceneling());
    // The search starts at the object itself. It has to include inactive ones here, since b was
    // switched off above.
    EXPECT_EQ(b->FindInParents<IVoice>(true), b);
    c->Sceneling()->SetTag("Lamp");
    EXPECT_EQ(Scenes::FindByTag("Lamp"), c->Sceneling());
    c->Sceneling()->Destroy();
    // No step since Destroy: lookups by type or tag and the child count leave the object out
    // straight away.
    EXPECT_EQ(voices(false), "a");
    EXPECT_FALSE(Scenes::FindByTag("Lamp"));
    EXPECT_EQ(root->ChildCount(), 1);
}

TEST_F(Life, TransformsPropagateThroughTheHierarchy) {
    const Ref<Sceneling> parent = Sceneling::Create("parent"), child = Sceneling::Create("child", parent);
    parent->SetPose({10, 0, 0}, Quaternion::Euler(0, 90, 0));
    parent->SetLocalScale({2, 2, 2});
    child->SetLocalPosition({0, 0, 1});
    // The local (0, 0, 1) is scaled to (0, 0, 2), turned to (2, 0, 0) and moved by 10 along x.
    EXPECT_EQ(child->Position(), Vector3(12, 0, 0)); // turned right: its forward is the world's x
    // Changing the parent keeps the pose in the world, so the parent's scale of 2 passes into the
    // child's own.
    child->SetParent({});
    EXPECT_EQ(child->Position(), Vector3(12, 0, 0));
    EXPECT_EQ(child->LocalScale(), Vector3(2, 2, 2));
    child->SetParent(parent);
    EXPECT_EQ(child->LocalPosition(), Vector3(0, 0, 1));
    // With no extent along x, no local position can give the wanted world x. The result has only
    // to stay finite.
    parent->SetLocalScale({0, 1, 1});
    child->SetPosition({5, 5, 5});
    EXPECT_TRUE(child->Position().IsFinite());
    // The child hangs below this parent, so the call would close a circle.
    EXPECT_THROW(parent->SetParent(child), Error);
}

TEST_F(Life, SceneChangesWaitAndReplaceEverythingButKeptObjects) {
    Scenes::Define("City", [] {
        Make("hero");
        Make("car")->act["first"] = [] {
            Scenes::Load("Menu");
            s_Diary += "asked ";
        };
    });
    Scenes::Define("Menu", [] { Make("button"); });
    Scenes::Changed().Add(Listener<Ref<Scene>, Ref<Scene>>(
        [](const Ref<Scene>&, const Ref<Scene>& now) { s_Diary += "changed:" + now->Name() + " "; }));
    Scenes::Keep(Make("music")->Sceneling());
    Take();
    const SceneLoad load = Scenes::Load("City");
    EXPECT_FALSE(load.IsDone());
    // Too short for a physics step, which keeps "step" out of the diaries below.
    Loop::Step(0.001);
    EXPECT_TRUE(load.IsDone());
    // The change waits for the end of the frame, after the late hooks. The new scene is announced
    // as active before its objects are made.
    EXPECT_EQ(Take(),
              "music.first music.frame music.late changed:City hero.created hero.enabled car.created car.enabled ");
    Loop::Step(0.001);
    // The load asked for in car's first hook does not cut the frame short: both objects still get
    // their frame and late hooks. Then the old scene is taken down, the last made first, while the
    // kept music stays.
    EXPECT_EQ(Take(),
              "hero.first car.first asked music.frame hero.frame car.frame music.late hero.late car.late "
              "car.disabled car.destroyed hero.disabled hero.destroyed changed:Menu button.created button.enabled ");
    const SceneLoad missing = Scenes::Load("Nowhere");
    Loop::Step(0.001);
    EXPECT_TRUE(missing.IsDone() && missing.HasFailed());
    EXPECT_EQ(Scenes::Active()->Name(), "Menu"); // a failed load leaves the old scene running
}

TEST_F(Life, ScenesGoWhateverTheirObjectsAndListenersDo) {
    const Ref<Scene> town = Scenes::Create("town");
    for (const char* name : {"b", "c", "d"}) Scenes::Create(name);
    const std::function<void()> comeAgain = [&] { Make("again")->act["destroyed"] = comeAgain; };
    comeAgain();
    // An error in a listener must not stop the unloading: after the step the reference to town is
    // empty and d is the active scene.
    Scenes::Unloaded().Add(Listener<Ref<Scene>>([](const Ref<Scene>&) { Raise("a listener fails"); }));
    Scenes::Unload(town);
    Step();
    EXPECT_FALSE(town);
    EXPECT_EQ(Scenes::Active()->Name(), "d");
}

TEST_F(Life, PhasesChangeWhileTheyRun) {
    std::string calls;
    const auto add = [&](
                         std::string name, int order, std::function<void()> deed = [] {}) {
        Loop::Add(
            Phase::AfterFrame, name,
            [&calls, name, deed](float) {
                calls += name;
                deed();
            },
            order);
    };
    // Removes itself while it runs, and c before its turn: c is not called even in this step.
    add("a", 0, [] {
        Loop::Remove("a");
        Loop::Remove("c");
    });
    add("b", 0, [&] {
        // Removing the old entry first keeps z single, as b runs in every step. Order -1 puts the
        // new z before b, a place this run has already passed, so z is first heard in the second
        // step.
        Loop::Remove("z");
        add("z", -1);
    });
    add("c", 0);
    add("d", 0);
    Step();
    EXPECT_EQ(std::exchange(calls, ""), "abd");
    Step();
    EXPECT_EQ(calls, "zbd");
    // These entries write to the local string and must not outlive it.
    for (const char* name : {"b", "d", "z"}) Loop::Remove(name);
}
