/*
 * Checks that elements of a screen and the hints for keys follow the platform and the controller
 * in use. Show builds a screen from JSON with the managers on its root; the tests then press keys,
 * gamepad buttons or a finger and look at which children are active, where they are and what they
 * show. The last test builds no screen: it reads the blueprint files themselves and compares their
 * hints with the actions asset.
 */
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/input/hints/InputHelper.h"
#include "foundation/input/hints/PlatformElement.h"
#include "input/InputTest.h"

using namespace App;
using engine::KeyCode;
using engine::Ref;
using engine::Vector2;

class Hints : public InputTest {
protected:
    /// Below a canvas that has the managers, as screens are.
    Ref<engine::Sceneling> Show(const std::string& children, const std::string& controls = "") {
        // Both texts are pasted in: children as bare members, controls behind the last component,
        // so the latter has to start with a comma.
        const std::string json =
            R"({"components": {"RectTransform": {"m_SizeDelta": [1000, 600]}, "PlatformVisibilityManager": {}, "PlatformRepositionManager": {},
            "ControllerVisibilityManager": {}, "ControllerRepositionManager": {}, "PlatformChangeMaterialManager": {}, "TouchInputContainer": {})" +
            controls + R"(}, "children": {)" + children + "}}";
        return engine::Blueprint::Read(engine::JsonDocument(json).Root(), "Screen")->Instantiate();
    }
    static void Press(KeyCode key) {
        for (bool isDown : {true, false}) {
            Hold(key, isDown);
            Step();
        }
    }
    // A missing child and an inactive one both give false. Where the difference matters, the tests
    // ask FindDeep themselves.
    static bool IsSeen(const Ref<engine::Sceneling>& screen, const char* name) {
        const auto found = screen->FindDeep(name);
        return found && found->IsActive();
    }
};

TEST_F(Hints, ElementsBelongToPlatforms) {
    for (const char* mode : {InputModeProvider::MOBILE, InputModeProvider::PC}) {
        const bool isPhone = mode == std::string(InputModeProvider::MOBILE);
        InputModeProvider::DeviceMode = mode;
        // The instance is kept because each round has to destroy it again; Build does not hand it
        // out.
        const auto source = engine::Assets::Load<engine::Blueprint>("Assets/input/Input.blueprint.json")->Instantiate();
        // They come to life before the control below them tells anybody the platform.
        const auto screen = Show(R"(
            "all": {"components": {"PlatformElement": {}}},
            "phone": {"components": {"PlatformElement": {"groups": ["Mobile"], "DestroyOnInit": true}}},
            "others": {"active": false, "components": {"PlatformElement": {"groups": ["PC", "Switch"]}}},
            "target": {"components": {"RectTransform": {"m_AnchoredPosition": [200, 100], "m_SizeDelta": [30, 40]}}},
            "moved": {"components": {"RectTransform": {}, "PlatformRepositionElement": {"groups": ["Mobile"], "targetTransform": "#target/RectTransform"}}},
            "control": {"components": {"PlatformVisibilityControl": {}}})");
        Step();
        EXPECT_TRUE(IsSeen(screen, "all"));
        // DestroyOnInit removes the element on the wrong platform instead of hiding it, so on PC
        // it cannot be found any more.
        EXPECT_EQ(bool(screen->FindDeep("phone")), isPhone);
        const auto others = screen->FindDeep("others")->FindComponent<PlatformElement>();
        EXPECT_FALSE(others->IsActive());
        // The element remembers the wish apart from the platform. On the phone its own IsActive
        // turns true while the object stays hidden; on PC both agree.
        others->SetActive(true);
        EXPECT_TRUE(others->IsActive());
        EXPECT_EQ(IsSeen(screen, "others"), !isPhone);
        const auto rect = screen->FindDeep("moved")->FindComponent<engine::RectTransform>();
        // On the phone the element takes over the target's place and size, (200, 100) and (30,
        // 40). On PC it keeps the defaults, zero and 100 by 100.
        EXPECT_EQ(rect->AnchoredPosition(), isPhone ? Vector2(200, 100) : Vector2());
        EXPECT_EQ(rect->SizeDelta(), isPhone ? Vector2(30, 40) : Vector2(100, 100));
        screen->DestroyNow();
        source->DestroyNow();
        // The services of this round are forgotten, so the next mode starts with its own.
        ServiceLocator::Clear();
    }
}

TEST_F(Hints, ElementsFollowTheController) {
    Build();
    const auto screen = Show(R"(
        "keys": {"components": {"ControllerElement": {"controllers": ["KeyboardMouse"]}}},
        "pad": {"components": {"ControllerElement": {"controllers": ["Gamepad"]}}},
        "finger": {"components": {"ControllerElement": {"controllers": ["None"]}}},
        "left": {"components": {"RectTransform": {"m_AnchoredPosition": [-300, 0]}}},
        "right": {"components": {"RectTransform": {"m_AnchoredPosition": [300, 0]}}},
        "moved": {"components": {"RectTransform": {}, "ControllerRepositionElement": {
            "controllers": ["Gamepad"], "reparent": true, "defaultTransform": "#left/RectTransform", "targetTransform": "#right/RectTransform"}}})");
    // Counts changes and not presses: the first K, the first gamepad button and the mouse make
    // three, and the repeated gamepad button adds none.
    int changes = 0;
    helper->OnControllerChanged().Add(screen.Get(), [&](const Ref<InputHelperManager>&) { ++changes; });
    for (const auto& [key, isPad] : {std::pair(KeyCode::K, false),
                                     {KeyCode::JoystickButton4, true},
                                     {KeyCode::JoystickButton4, true},
                                     {KeyCode::MouseLeft, false}}) {
        Press(key);
        EXPECT_EQ(InputHelperManager::IsGamepad(), isPad);
        EXPECT_EQ(IsSeen(screen, "pad"), isPad);
        EXPECT_EQ(IsSeen(screen, "keys"), !isPad);
        // The controller type None belongs to fingers, which do not occur in this test.
        EXPECT_FALSE(IsSeen(screen, "finger"));
        // With "reparent" the element is hung below the target or the default transform, so its
        // parent tells which of them is in force.
        EXPECT_EQ(screen->FindDeep("moved")->Parent()->Name(), isPad ? "right" : "left");
    }
    EXPECT_EQ(changes, 3);
    EXPECT_TRUE(InputHelperManager::WasMouseClick());
}

TEST_F(Hints, AFingerTakesOverFromAPhonesGamepad) {
    InputModeProvider::DeviceMode = InputModeProvider::MOBILE;
    Build();
    for (const bool isInNextScene : {false, true}) {
        Press(KeyCode::JoystickButton0);
        EXPECT_TRUE(InputHelperManager::IsGamepad());
        if (isInNextScene) {
            // The second round swaps the manager while the gamepad is in use, as a change of scene
            // would. The new one has not seen the gamepad's button itself, yet a finger must still
            // end the gamepad's turn.
            helper->SetEnabled(false);
            helper = helper->Sceneling()->AddComponent<InputHelperManager>();
        }
        for (const auto phase : {engine::TouchPhase::Began, engine::TouchPhase::Ended}) {
            engine::Input::SimulateTouch(1, phase, {100, 100});
            Step();
        }
        EXPECT_EQ(helper->CurrentControllerType(), ControllerType::None);
        EXPECT_FALSE(InputHelperManager::IsGamepad()) << isInNextScene;
    }
}

TEST_F(Hints, ShowWhatTriggersAnAction) {
    // Two keys that do the same, but on the gamepad one button combined with another. The hint has
    // to tell these cases apart.
    Define("Jump", R"({"localizedNameID": 42025, "doublePressInfo": true,
        "keyboardGroup": {"buttons": [{"keyCode": "J"}, {"keyCode": "Digit7"}]},
        "gamepadGroups": [{"gamepadName": "Xbox", "buttons": [{"axis": "A", "combinations": [{"combinedButton": {"axis": "LB"}}]}]}]})");
    Read(*helper,
         R"({"customizations": [{"Key": "Digit7", "CustomKeyText": "7", "UseCustomSize": true, "CustomWidth": 50}]})");
    Build();
    // Makes a place for one key: a parent with a cap, an icon and a letter below it. It ends in a
    // comma, so another child has to follow.
    const auto icon = [](const std::string& name) {
        return "\"" + name + R"(": {"components": {"RectTransform": {}}, "children": {")" + name +
               R"(_cap": {"components": {"RectTransform": {}, "Image": {}}}, ")" + name +
               R"(_icon": {"components": {"RectTransform": {}, "Image": {}}}, ")" + name +
               R"(_letter": {"components": {"RectTransform": {}, "Text": {}}}}},)";
    };
    // Points the fields of one icon at the children made above, by the same name.
    const auto fields = [](const std::string& name) {
        return R"({"m_ParentRect": "#)" + name + R"(/RectTransform", "m_IconImage": "#)" + name +
               R"(_icon/Image", "m_KeyImage": "#)" + name + R"(_cap/Image", "m_KeyText": "#)" + name +
               R"(_letter/Text"})";
    };
    const auto screen = Show(
        icon("first") + icon("second") +
            R"("plus": {"components": {"RectTransform": {}, "Text": {}}}, "twice": {"components": {"RectTransform": {}, "Text": {}}},
            "name": {"components": {"RectTransform": {}, "Text": {}}})",
        R"(, "InputHelper": {"inputActionName": "Jump", "m_ShowAlternativeIcon": true, "m_PrimaryIcon": )" +
            fields("first") + R"(, "m_SecondaryIcon": )" + fields("second") +
            R"(, "m_PlusText": "#plus/Text", "m_DoubleText": "#twice/Text", "m_ActionName": "#name/Text"})");
    // Tells what a reader would see at a place: "-" if it is hidden, the letter if the cap shows,
    // else the name of the picture, or nothing if there is none. The keyboard gives "J", the
    // gamepad "PadA".
    const auto seen = [&](const char* place) {
        const std::string name = place;
        if (!IsSeen(screen, place)) return std::string("-");
        if (IsSeen(screen, (name + "_cap").c_str()))
            return screen->FindDeep(name + "_letter")->FindComponent<engine::Text>()->GetText();
        const auto sprite = screen->FindDeep(name + "_icon")->FindComponent<engine::Image>()->GetSprite();
        return IsSeen(screen, (name + "_icon").c_str()) && sprite ? sprite->Name() : std::string();
    };
    // K does not trigger Jump. It only makes the keyboard the current controller.
    Press(KeyCode::K);
    EXPECT_EQ(seen("first") + " " + seen("second"), "J 7");
    // The width of 50 comes from the customization of Digit7; the height is not customized there.
    EXPECT_EQ(screen->FindDeep("second")->FindComponent<engine::RectTransform>()->SizeDelta(), Vector2(50, 30));
    // J and 7 are alternatives, so no plus stands between them. On the gamepad A and LB belong
    // together and the plus appears.
    EXPECT_FALSE(IsSeen(screen, "plus"));
    EXPECT_TRUE(IsSeen(screen, "twice"));
    EXPECT_EQ(screen->FindDeep("name")->FindComponent<engine::Text>()->GetText(), "Jump");

    const auto hint = screen->FindComponent<InputHelper>();
    Press(KeyCode::JoystickButton4);
    EXPECT_EQ(seen("first") + " " + seen("second"), "PadA PadLB");
    EXPECT_TRUE(IsSeen(screen, "plus"));

    Step(30);
    hint->FadeOut();
    engine::Time::SetScale(0.0001f);
    // Fading runs in real time although game time nearly stands still. After 20 frames, 0.4 s, the
    // hint is still there, and after 30, 0.6 s, it is gone.
    Step(20);
    EXPECT_TRUE(screen->IsActive());
    Step(10);
    EXPECT_FALSE(screen->IsActive());

    const int failures = engine::Log::Failures();
    // An unknown action is reported once in the log and does not throw.
    Show("", R"(, "InputHelper": {"inputActionName": "Jmup"})");
    EXPECT_EQ(engine::Log::Failures(), failures + 1);
}

/// The hint bar would show an empty key.
TEST_F(Hints, WhatGamepadsAreToldHasAButton) {
    std::set<std::string, std::less<>> withoutButton;
    const auto actions = engine::JsonDocument::Read(engine::Assets::PathOf("Assets/input/InputActions.asset"));
    // Collects the actions that have no gamepad group.
    for (const engine::Json action : actions["actions"])
        if (!action["gamepadGroups"]) withoutButton.emplace(action["actionName"].Text());
    // Makes sure that the collection was really filled. With an empty one the check below would
    // pass whatever the blueprints say.
    ASSERT_TRUE(withoutButton.contains("SwitchGrenade"));
    // A std::function, because the lambda calls itself for the parts of a value and so needs a
    // name with a known type.
    const std::function<void(engine::Json)> check = [&](engine::Json value) {
        // A missing VisibleWithGamepad counts as true, so a hint has to switch itself off
        // explicitly if its action has no gamepad button.
        if (value.IsObject() && value["VisibleWithGamepad"].Bool(true))
            EXPECT_FALSE(withoutButton.contains(value["InputActionName"].Text()))
                << value.File() << ":" << value.Line();
        // Hints can sit at any depth, so both objects and lists are searched.
        if (value.IsObject() || value.IsList())
            for (const engine::Json part : value) check(part);
    };
    for (const std::string& address : engine::Assets::Files("Assets/"))
        if (address.ends_with(".blueprint.json"))
            check(engine::JsonDocument::Read(engine::Assets::PathOf(address), address).Root());
}
