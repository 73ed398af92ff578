/*
 * Builds small scenes and checks how interactive objects are found, locked, used and shown as menu
 * buttons, along with moving platforms, contact memory and hand props. Put turns a few JSON fields
 * into a live object registered with the director. The Reach fixture reads such objects back
 * through the hero's sensor, while tests on Usable drive them directly or through the menu. Many
 * expected strings encode order as well as content, so a change in sorting or in button places
 * fails a comparison.
 */
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/render/Camera.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/hints/InputHelper.h"
#include "support/Journey.h"
#include "util/SmallScene.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/gui/InteractiveMenuControl.h"
#include "world/interaction/ClosestPointOnNavmeshFinder.h"
#include "world/interaction/HandPropsManager.h"
#include "world/interaction/InteractiveObjectSensor.h"
#include "world/interaction/MovingPlatformGeneric.h"
#include "world/interaction/Triggers.h"
#include "world/player/camera/CameraManager.h"

using namespace App;
using engine::Payload, engine::Ref, engine::Sceneling, engine::Vector3;

namespace {

struct Lever final : InteractiveObject {
    ENGINE_TYPE(Lever)
};
struct Door final : InteractiveObject {
    ENGINE_TYPE(Door)
};

}

ENGINE_DESCRIBE(Lever) {}
ENGINE_DESCRIBE(Door) {}

namespace {

// Writes a one-component blueprint keyed by the type name of T. The fields go inside that
// component's braces; components is pasted right behind them and therefore has to start with a
// comma, as the box in the range test does. The object is named "Thing" and is initialized with
// the director before it is registered.
template <class T = Lever>
Ref<T> Put(const Ref<GameplayDirector>& director, Vector3 position, const std::string& fields = "",
           const std::string& components = "") {
    const std::string json =
        R"({"components": {")" + T::StaticType().Name() + R"(": {)" + fields + "}" + components + "}}";
    const engine::Held<engine::Blueprint> blueprint =
        engine::Blueprint::Read(engine::JsonDocument(json).Root(), "Thing");
    const auto object = blueprint->Instantiate(director->Sceneling())->template FindComponent<T>();
    object->SetPosition(position);
    object->Initialize(director);
    object->Register();
    return object;
}

/// The hero stands at 10, 0, 10 in a street of his own and looks north.
struct Reach : Journey {
    Reach() {
        const auto scene = engine::Scenes::Find<SceneBase>();
        engine::Scenes::SetActive(engine::Scenes::Create("Street"));
        director = Sceneling::Create("director")->AddComponent<GameplayDirector>();
        const auto eye = Sceneling::Create("eye", director->Sceneling());
        eye->SetPosition({10, 0, 5});
        eye->AddComponent<engine::Camera>();
        eye->AddComponent<CameraManager>();
        director->Initialize(scene);
        hero = Sceneling::Create("hero")->AddComponent<PlayerAgent>();
        hero->SetPosition({10, 0, 10});
        hero->Initialize(director, nullptr, {});
    }
    // Updates the sensor once and joins the names it offers in its own order, with a space after
    // each. One lever in reach is expected as "Thing Thing ", that is as two entries, and an empty
    // string means that nothing is on offer.
    std::string Seen() {
        hero->InteractiveObjectSensor()->Update(1);
        std::string seen;
        for (const auto& object : hero->InteractiveObjectSensor()->AvailableInteractions())
            seen += object->Sceneling()->Name() + " ";
        return seen;
    }

    Ref<GameplayDirector> director;
    Ref<PlayerAgent> hero;
};

TEST_F(Reach, EachObjectHasItsOwnRange) {
    const std::string box = R"(, "BoxCollider": {"m_Size": [6, 2, 6], "m_IsTrigger": true})";
    // The hero is at z 10, so z 13 is exactly 3 m off: the default reach includes it, and 13.01 is
    // out. A distance of 0 behaves like none given. The box reaches 3 m from its centre, so at z
    // 14 its face is 1 m away and at 14.1 too far. With OBB he has to stand in the box, whatever
    // the distance: placed at 13.1 it starts at 10.1, at 12.9 it starts at 9.9. Without a box, OBB
    // still finds the lever 2 m away.
    const struct {
        const char* fields;
        Vector3 position;
        bool hasBox, isSeen;
    } cases[] = {{"", {10, 0, 13}, false, true},
                 {"", {10, 0, 13.01f}, false, false},
                 {R"("interactionDistance": 0)", {10, 0, 13}, false, true},
                 {R"("interactionDistance": 1)", {10, 0, 13}, false, false},
                 {R"("interactionDistance": 1, "detectionType": "ClosestColliderPoint")", {10, 0, 14}, true, true},
                 {R"("interactionDistance": 1, "detectionType": "ClosestBoundsPoint")", {13, 0, 13}, true, true},
                 {R"("interactionDistance": 1, "detectionType": "ClosestBoundsPoint")", {10, 0, 14.1f}, true, false},
                 {R"("interactionDistance": 99, "detectionType": "OBB")", {10, 0, 13.1f}, true, false},
                 {R"("detectionType": "OBB")", {12.9f, 0, 12.9f}, true, true},
                 {R"("detectionType": "OBB")", {10, 0, 12}, false, true}};
    for (const auto& c : cases) {
        const auto object = Put(director, c.position, c.fields, c.hasBox ? box : "");
        EXPECT_EQ(Seen() == "Thing Thing ", c.isSeen) << c.fields << c.position.z;
        object->SetActive(false);
        EXPECT_EQ(Seen(), "");
        object->Deinitialize();
    }
}

TEST_F(Reach, PrefersTheObjectInView) {
    for (const auto& [name, place] :
         {std::pair("right", Vector3(12, 0, 11)), {"ahead", {10, 0, 12}}, {"left", {7.5f, 0, 10}}})
        Put(director, place)->Sceneling()->SetName(name);
    // The object on the left is 2.5 m away, within the default 3, and still missing from the list.
    // The other two appear twice, first with the one straight ahead leading, then in reverse
    // order.
    EXPECT_EQ(Seen(), "ahead right right ahead ");
}

struct Usable : SmallScene {
    Usable() { Run(); }
};

TEST_F(Usable, ThingsCanBeLocked) {
    std::string shown;
    // One handler serves both messages, so shown keeps their order: a payload with a string adds
    // that string, one without adds "opened".
    const auto read = [&](const Payload&, const Payload& text) { shown += text.ValueOr<std::string>("opened") + "; "; };
    ServiceLocator::SubscribeMessage(MessageID::GUI::ShowText, director.Get(), read);
    ServiceLocator::SubscribeMessage(MessageID::InteractiveObject::Interaction, director.Get(), read);
    const auto lever = Put(director, {});
    int uses = 0;
    // This listener raises an error on each use; the count of 3 at the end needs the next one to
    // run regardless.
    lever->Interaction().Add(lever.Get(), [](const InteractiveAction&) { engine::Raise("no"); });
    lever->Interaction().Add(lever.Get(), [&](const InteractiveAction&) { ++uses; });
    const auto use = [&] { lever->Interact(lever->GetActions().First()); };
    use();
    lever->Lock(LockType::LockShowMessage, 0);
    EXPECT_TRUE(director->InteractiveObjects().Contains(lever));
    use();
    lever->Lock(LockType::Unregister, 0);
    EXPECT_FALSE(director->InteractiveObjects().Contains(lever));
    // One Unlock has to undo both locks: the lever is back in the director's list and the next use
    // is announced as opened again.
    lever->Unlock();
    EXPECT_TRUE(director->InteractiveObjects().Contains(lever));
    use();
    // The middle one of the three uses falls under LockShowMessage, so the text takes the place of
    // the interaction message. The lever's own listeners still run then, which is why uses is 3
    // and not 2.
    EXPECT_EQ(shown, "opened; " + LocalizationManager::GetLocalizedText(4201) + "; opened; ");
    EXPECT_EQ(uses, 3);
}

TEST_F(Usable, ThingsHaveOneButtonForEachAction) {
    const auto menu =
        AddFrom(R"({"base": "Assets/gui/InteractionMenu.blueprint.json"})")->FindComponent<InteractiveMenuControl>();
    menu->Initialize(director);
    std::string used;
    const auto put = [&](const std::string& name, const Ref<InteractiveObject>& object) {
        object->Interaction().Add(object.Get(), [&used, name](const InteractiveAction& action) {
            used += name + ":" + action->ActionID + " ";
        });
        return object;
    };
    const auto one = put("one", Put(director, {})), other = put("other", Put(director, {}));
    const auto door = put("door", Put<Door>(director, {}, R"("actionSettingsIDs": ["Action.ATM"])"));
    const auto clickAll = [&] {
        used.clear();
        for (const auto& button : engine::List(menu->Buttons())) button->OnClickInteraction();
        return used;
    };
    // Writes one mark per button: the input action if it is bound and its key icon is visible, "-"
    // if it is bound but the icon is hidden, "." if the place is free.
    const auto keys = [&] { // of each place
        std::string keys;
        for (const auto& button : menu->Buttons())
            if (const auto key = button->FindInChildren<InputHelper>(true); button->IsReserved())
                keys +=
                    key->PrimaryIcon().m_ParentRect->Sceneling()->IsActiveSelf() ? key->InputActionName() + " " : "- ";
            else
                keys += ". ";
        return keys;
    };
    EXPECT_TRUE(menu->CheckInteractiveObjects({one}));
    menu->Initialize(director); // another screen was opened for the first time
    menu->CheckInteractiveObjects({one});
    EXPECT_TRUE(menu->Buttons().First()->Sceneling()->IsActiveSelf());
    EXPECT_TRUE(menu->CheckInteractiveObjects({other, one}));
    // Both levers share one action ID and so compete for one button. The lever bound first keeps
    // it, although the other now leads the list.
    EXPECT_EQ(clickAll(), "one:Lever.UndefinedBySettings ");
    menu->CheckInteractiveObjects({other}); // sees that it has lost the first one
    menu->CheckInteractiveObjects({other});
    EXPECT_EQ(clickAll(), "other:Lever.UndefinedBySettings ");
    menu->CheckInteractiveObjects({other, door});
    EXPECT_EQ(clickAll(), "other:Lever.UndefinedBySettings door:Door.UndefinedBySettings door:Door.Action.ATM ");
    EXPECT_EQ(menu->Buttons().Count(), 3);
    EXPECT_EQ(keys(), "Interact AltGUI2 - ");
    for (int refresh = 0; refresh < 2; ++refresh) menu->CheckInteractiveObjects({one}); // in place of the others
    EXPECT_EQ(clickAll(), "one:Lever.UndefinedBySettings ");
    for (int refresh = 0; refresh < 2; ++refresh) menu->CheckInteractiveObjects({door});
    EXPECT_EQ(keys(), ". Interact AltGUI2 ")
        << "what is bound stays where it is, and what came first has the first key";
    // The lever returns to the free first place, yet the door was bound earlier and keeps both
    // keys, so the lever shows none.
    menu->CheckInteractiveObjects({one, door});
    EXPECT_EQ(keys(), "- Interact AltGUI2 ");
    menu->CheckInteractiveObjects({door});
    EXPECT_EQ(clickAll(), "door:Door.UndefinedBySettings door:Door.Action.ATM ");
    EXPECT_TRUE(menu->IsAnyButtonActive());
    menu->Sceneling()->SetActive(false); // as in a vehicle
    EXPECT_FALSE(menu->IsAnyButtonActive());
    menu->Sceneling()->SetActive(true);
    EXPECT_FALSE(menu->CheckInteractiveObjects({}));
    EXPECT_FALSE(menu->IsAnyButtonActive());
    EXPECT_EQ(clickAll(), "");
}

TEST_F(Usable, PlatformsCarryTheirRiders) {
    const auto platform =
        AddFrom(
            R"({"components": {"BoxCollider": {"m_Size": [4, 4, 4], "m_IsTrigger": true}, "MovingPlatformGeneric": {}}})")
            ->FindComponent<MovingPlatformGeneric>();
    const auto person = [&](float x) {
        const auto one = AddFrom(
            R"({"tag": "Enemy", "layer": "Enemy", "components": {"CapsuleCollider": {}, "Body": {"m_IsKinematic": true}, "Health": {}}})");
        // Clears the parent, so that a parent found later comes from the platform.
        one->SetParent({});
        one->SetPosition({x, 0, 0});
        return one->FindComponent<Health>();
    };
    const auto rider = person(0), other = person(1), walker = person(9);
    Step(4);
    EXPECT_EQ(platform->AttachedHealths.Count(), 2);
    // No step follows the move: riders hang below the platform as children, so their position
    // changes with it at once.
    platform->Sceneling()->SetPosition({0, 0, 50});
    EXPECT_EQ(rider->Position(), Vector3(0, 0, 50));
    EXPECT_EQ(walker->Position(), Vector3(9, 0, 0));
    other->SetPosition({20, 0, 50});
    Step(4);
    EXPECT_FALSE(other->Sceneling()->Parent());
    platform->ReleaseAll(false);
    EXPECT_FALSE(rider->Sceneling()->Parent() || rider->Dead());
    // The rider still stands in the trigger; these steps give the platform time to take him on
    // again before the second release, which kills.
    Step(4);
    platform->ReleaseAll(true);
    EXPECT_TRUE(rider->Dead());
    EXPECT_FALSE(other->Dead());
    Step(4);
    platform->Sceneling()->SetActive(false);
    EXPECT_FALSE(rider->Sceneling()->Parent()) << "it takes nobody along";
}

TEST_F(Usable, ContactsAreRememberedUntilAStepPassesWithoutThem) {
    TriggerMonitor monitor;
    monitor.MarkTrigger(director);
    // The first FixedUpdate after a mark keeps the contact; the second finds no new mark and drops
    // it.
    monitor.FixedUpdate();
    EXPECT_TRUE(monitor.IsTriggered());
    monitor.FixedUpdate();
    EXPECT_FALSE(monitor.IsTriggered());
}

TEST_F(Usable, HandsTakeAndGiveBackTheirProps) {
    const auto props = Add<HandPropsManager>();
    director->Register(Ref<IGameplayManager>(props));
    const auto hand =
        AddFrom(
            R"({"position": [3, 1, 0], "components": {"HandPropsHolder": {"m_BlueprintRef": "Assets/templates/props/phone.blueprint.json"}}})")
            ->FindComponent<HandPropsHolder>();
    const auto phone = props->GetInstance(hand->BlueprintRef());
    ASSERT_TRUE(phone);
    phone->Spawn(hand);
    EXPECT_EQ(phone->Position(), Vector3(3, 1, 0));
    // A spawned phone is in use, so the next request has to give a different instance. After
    // Deactivate the first one has left the hand and is handed out again.
    EXPECT_NE(props->GetInstance(hand->BlueprintRef()), phone);
    phone->Deactivate();
    EXPECT_FALSE(phone->Sceneling()->IsChildOf(hand->Sceneling()) || phone->Sceneling()->IsActive());
    EXPECT_EQ(props->GetInstance(hand->BlueprintRef()), phone);
    EXPECT_EQ(ClosestPointOnNavmeshFinder::Instance()->FindClosestPointOnNavmesh({1, 2, 3}, 5, -1), Vector3(1, 2, 3))
        << "there is no ground here";
}

}
