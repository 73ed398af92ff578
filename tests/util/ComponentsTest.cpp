/*
 * Tests the helpers that look up components, interfaces and descendants on scene objects, and the
 * ones for click listeners, inactive copies and a repeating button. The fixture builds a car with
 * a door and a trunk, and a handle on the door; the tests add a Horn or a Wheel where they need
 * one. Errors logged meanwhile are gathered in s_Log, so that a test can compare their exact text
 * or show that there were none.
 */
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Selectable.h"
#include "foundation/util/extensions/ScenelingExtensions.h"
#include "foundation/util/scene/EventEasyButton.h"
#include "foundation/util/scene/InactiveInstantiate.h"

using namespace App;
using engine::List, engine::Ref, engine::Sceneling;

namespace {

// Not a component itself, so finding a Horn through it shows that look-ups work by interface.
struct IHonk {
    virtual ~IHonk() = default;
};

// Counts its clicks and how often it was told of its creation, for the tests of listeners and of
// inactive copies.
class Horn final : public engine::Component, public IHonk {
    ENGINE_TYPE(Horn)
public:
    void Click() { ++clicks; }
    void OnObjectCreated() override { ++created; }
    int clicks = 0, created = 0;
};

class Wheel final : public engine::Component {
    ENGINE_TYPE(Wheel)
};

std::string s_Log;

class Components : public testing::Test {
protected:
    Components() {
        engine::Log::SetSink([](engine::LogLevel level, const std::string& line) {
            if (level == engine::LogLevel::Error) s_Log += line + "\n";
        });
        // The text is shared by the tests of this file, so errors of an earlier one have to go.
        s_Log.clear();
    }
    ~Components() override {
        engine::Log::SetSink(nullptr);
        engine::Loop::ShutDown();
    }
    // Members are created in the order they are declared, so a parent has to stand before its
    // children.
    Ref<Sceneling> car = Sceneling::Create("Car");
    Ref<Sceneling> door = Sceneling::Create("Door", car), trunk = Sceneling::Create("Trunk", car),
                   handle = Sceneling::Create("Handle", door);
};

}

ENGINE_DESCRIBE(Horn) {}
ENGINE_DESCRIBE(Wheel) {}

TEST_F(Components, WhatIsMissingIsLoggedOnceAndOnlyOnObjectsThatExist) {
    const Ref<Horn> horn = car->AddComponent<Horn>();
    EXPECT_EQ(GetComponentSafe<IHonk>(car), horn);
    // The list form reports nothing when it finds nothing, as the empty log below confirms.
    EXPECT_TRUE(GetComponentsSafe<Wheel>(horn).IsEmpty());
    const Ref<Sceneling> gone = Sceneling::Create("Gone");
    gone->Destroy();
    // A null reference and one to a destroyed object must be treated alike: neutral answers, no
    // effect and no log line.
    for (const Ref<Sceneling>& absent : {Ref<Sceneling>(), gone}) {
        EXPECT_FALSE(GetComponentSafe<Wheel>(absent));
        EXPECT_FALSE(GetComponentInParents<Wheel>(absent));
        EXPECT_FALSE(GetComponentInChildren<Wheel>(absent, "Gone", true));
        EXPECT_FALSE(IsActiveSafe(absent) || CompareTagSafe(absent, ""));
        SetActiveSafe(absent, true);
        EXPECT_EQ(GetFullPath(absent), "NULL");
    }
    EXPECT_EQ(s_Log, "");
    // From here on the objects exist, so each of the three failing look-ups logs one line. The
    // first is asked through a component but names its object.
    EXPECT_FALSE(GetComponentSafe<Wheel>(horn));
    EXPECT_FALSE(GetComponentInChildrenSafe<Wheel>(car));
    EXPECT_FALSE(GetComponentInParentsSafe<Wheel>(handle));
    // The type's full name is part of the text, so moving Wheel out of the unnamed namespace
    // changes what is expected here.
    EXPECT_EQ(s_Log,
              "Component '(anonymous namespace)::Wheel' not found on game object with name 'Car'.\n"
              "Component '(anonymous namespace)::Wheel' not found in children of game object with name 'Car'.\n"
              "Component '(anonymous namespace)::Wheel' not found on parents of game object with name 'Handle'.\n");
}

TEST_F(Components, NamedLookUpTakesTheShallowestThatHasOne) {
    const Ref<Horn> horn = car->AddComponent<Horn>();
    // With one name for all three, depth alone tells them apart: the handle is two levels below
    // the car, the others one.
    for (const Ref<Sceneling>& object : {handle, trunk, door}) object->SetName("Part");
    handle->AddComponent<Wheel>();
    EXPECT_EQ(GetComponentInChildren<Wheel>(horn, "Part")->Sceneling(), handle); // names without a wheel do not stop it
    trunk->AddComponent<Wheel>();
    trunk->SetActive(false);
    EXPECT_FALSE(GetComponentInChildren<Wheel>(horn, "Part")); // the deeper one does not stand in
    // The last argument lets inactive objects count, so the trunk is found in spite of being
    // switched off.
    EXPECT_EQ(GetComponentInChildren<Wheel>(horn, "Part", true)->Sceneling(), trunk);
    // The search starts with the object itself, not with its children.
    EXPECT_EQ(GetComponentInChildren<Horn>(horn, "Car"), horn);
}

TEST_F(Components, InterfacesAndDescendantsComeInOrder) {
    const Ref<Horn> horn = AddUniqueComponent<Horn>(door);
    // There is a horn already, so this returns it instead of adding a second.
    EXPECT_EQ(GetOrAddComponent<Horn>(horn), horn);
    EXPECT_EQ(GetInterfaces<IHonk>(door).Count(), 1);
    // The horn sits on the door, so looking at the car alone finds nothing, while the search below
    // goes down to it.
    EXPECT_FALSE(GetInterface<IHonk>(car));
    EXPECT_EQ(GetInterfaceInChildren<IHonk>(car), horn);
    List<Ref<Sceneling>> all{car};
    GetChilds(car, all);
    // GetChilds appends, so the car put in beforehand stays first. The handle follows its door,
    // ahead of the trunk, although it was created after both.
    EXPECT_EQ(all, (List<Ref<Sceneling>>{car, door, handle, trunk}));
    EXPECT_EQ(GetFullPath(handle), "Car/Door/Handle");
}

TEST_F(Components, ClicksReachTheirListeners) {
    const Ref<Horn> horn = car->AddComponent<Horn>();
    const Ref<engine::Button> button = door->AddComponent<engine::Button>();
    AddClickListener(button, horn.Get(), &Horn::Click);
    AddClickListener(button, [&] { horn->clicks += 10; });
    // A null button is accepted and changes nothing, both here and when listeners are removed.
    AddClickListener(nullptr, horn.Get(), &Horn::Click);
    button->Clicked().Raise();
    RemoveAllListeners(button);
    RemoveAllListeners(nullptr);
    button->Clicked().Raise();
    // One raise reaches both listeners, 1 and 10. The second raise comes after the removal and
    // adds nothing.
    EXPECT_EQ(horn->clicks, 11);
}

TEST_F(Components, InactiveCopiesWaitToBeSwitchedOn) {
    car->AddComponent<Horn>();
    const Ref<Sceneling> copy = trunk->AddComponent<InactiveInstantiate>()->InstantiateInactive(car);
    EXPECT_FALSE(copy->Parent() || copy->IsActiveSelf());
    // The copied horn is there but has not been told of its creation; that waits until the copy is
    // first switched on.
    EXPECT_EQ(copy->FindComponent<Horn>()->created, 0);
    copy->SetActive(true);
    EXPECT_EQ(copy->FindComponent<Horn>()->created, 1);
}

TEST_F(Components, HeldButtonRepeatsUntilItIsLetGoOrHidden) {
    const Ref<EventEasyButton> button = car->AddComponent<EventEasyButton>();
    int raised = 0;
    button->Event.Add([&] { ++raised; });
    // Returns how often the event was raised during one hold of 20 steps, ended by the given
    // release. Two more steps follow, and as the total must stay 20, neither may raise it again.
    auto hold = [&](auto release) {
        raised = 0;
        button->OnPointerDown({});
        for (int i = 0; i < 20; ++i) engine::Loop::Step(0.02);
        release();
        engine::Loop::Step(0.02);
        // Matters when hiding was the release: a button that is shown again must not go on
        // repeating the old hold.
        car->SetActive(true);
        engine::Loop::Step(0.02);
        return raised;
    };
    EXPECT_EQ(hold([&] { button->OnPointerUp({}); }), 20);
    EXPECT_EQ(hold([&] { car->SetActive(false); }), 20);
}
