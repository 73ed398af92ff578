/*
 * Checks buttons of the screen that send messages, and the keys and sticks bound to them. Add
 * makes a small object from JSON, Hear subscribes to a message and writes its arrivals into one
 * string, and Heard hands that string over and empties it. Each comparison therefore covers what
 * came since the last one. Hear needs the fixture's helper as owner and has to be called before
 * the click that it should record.
 */
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
#include "foundation/input/buttons/AbstractMessageButton.h"
#include "foundation/input/buttons/MessageButtons.h"
#include "input/InputTest.h"

using namespace App;
using engine::KeyCode;
using engine::Payload;
using engine::Ref;

class ScreenButtons : public InputTest {
protected:
    // The text is pasted behind a RectTransform and a comma, so it must be a list of members
    // without outer braces.
    static Ref<engine::Sceneling> Add(const std::string& components) {
        return engine::Blueprint::Read(
                   engine::JsonDocument(R"({"components": {"RectTransform": {}, )" + components + "}}").Root(), "Thing")
            ->Instantiate();
    }
    // The key gets one frame down and one frame up, so both edges can be seen.
    static void Press(KeyCode key) {
        for (bool isDown : {true, false}) {
            Hold(key, isDown);
            Step();
        }
    }
    void Hear(const MessageText& id) {
        ServiceLocator::SubscribeMessage(id, helper.Get(),
                                         [this, id = std::string(id.Text())](const Payload&, const Payload& data) {
                                             heard += id;
                                             // A payload of another type gives no value here and
                                             // adds nothing. Quality level 2 is written as
                                             // "inputSignal.quality.level.Clicked 2; ".
                                             if (const auto number = data.Value<int>())
                                                 heard += " " + std::to_string(*number);
                                             if (const auto kind = data.Value<ClothesKind>())
                                                 heard += " kind " + std::to_string(int(*kind));
                                             heard += "; ";
                                         });
    }
    std::string Heard() { return std::exchange(heard, {}); }

    std::string heard;
};

TEST_F(ScreenButtons, SendTheirMessages) {
    Build();
    for (const MessageText& id :
         {MessageID::InputSignal::QualityLevelClicked, MessageID::InputSignal::ClothesKindClicked,
          MessageID::InputSignal::CharacterSelectorClicked, MessageID::InputSignal::ShowMapClicked})
        Hear(id);
    Add(R"("QualityLevelButton": {"qualityLevel": 2})")->FindComponent<AbstractMessageButton>()->Click();
    EXPECT_EQ(Heard(), "inputSignal.quality.level.Clicked 2; ");
    const auto clothes = Add(R"("ClothesKindButton": {"clothesKind": "Hat"})")->FindComponent<ClothesKindButton>();
    clothes->Click();
    // The same button now sends another message: the kind at the time of the click decides between
    // the clothes and the character selector.
    clothes->SetClothesKind(ClothesKind::Character);
    clothes->Click();
    EXPECT_EQ(Heard(), "inputSignal.clothes.kind.clicked kind 3; inputSignal.shop.characterSelector.clicked kind 27; ");

    const auto map = Add(R"("Button": {}, "ShowMapButton": {})");
    engine::EventSystem::Select(map);
    // Submit presses whatever is selected, the way a key or gamepad would, without a pointer.
    engine::EventSystem::Submit();
    EXPECT_EQ(Heard(), "inputSignal.show.map.clicked; ");
    map->FindComponent<engine::Button>()->SetInteractable(false);
    engine::EventSystem::Submit();
    // A button that cannot be used stays silent on both ways, by Submit and by a direct click on
    // the message component.
    map->FindComponent<AbstractMessageButton>()->Click();
    EXPECT_EQ(Heard(), "");
}

TEST_F(ScreenButtons, FollowKeysAndSticks) {
    Define("ShowSkills", R"({"keyboardGroup": {"buttons": [{"keyCode": "K"}]}})");
    Define("Joystick", R"({"gamepadGroups": [{"gamepadName": "Xbox", "axes2List": [{"axis": "LeftStick"}]}]})");
    Build();
    Hear(MessageID::InputSignal::ResumeClicked);
    Hear(MessageID::InputSignal::ShopRightClicked);
    Hear(MessageID::InputSignal::OptionsClicked);
    // This one answers only the first press, although its object stays active. The bound button
    // below answers both.
    const auto once =
        Add(R"("SendMessageOnInput": {"action": "ShowSkills", "messageID": "inputSignal.options.Clicked"})");
    Add(R"("Button": {}, "ResumeButton": {}, "BindAbstractMessageButton": {"InputActionName": "ShowSkills"})");
    Press(KeyCode::K);
    EXPECT_EQ(Heard(), "inputSignal.options.Clicked; inputSignal.resume.clicked; ");
    Press(KeyCode::K);
    EXPECT_EQ(Heard(), "inputSignal.resume.clicked; ");
    EXPECT_TRUE(once->IsActive());

    const auto right =
        Add(R"("ShopRightButton": {}, "JoystickBindAbstractMessageButton": {"clickDirection": "Right"})");
    Tilt(engine::AxisSource::LeftStickX, 1);
    // The stick stays tilted for three frames but counts as one click.
    Step(3);
    EXPECT_EQ(Heard(), "inputSignal.shop.right.clicked; ");
    Tilt(engine::AxisSource::LeftStickX, 0);
    right->SetActive(false);
    // Long frames give the axis time to fall back to zero before the next push.
    Step(3, 0.3);
    Tilt(engine::AxisSource::LeftStickX, 1);
    Step(3);
    EXPECT_EQ(Heard(), "");
    right->SetActive(true); // he pushed it for something else
    Step(3, 0.5);
    EXPECT_EQ(Heard(), "");
    // Only a return to the middle and a new push count again after the button came back under a
    // tilted stick.
    for (const float tilt : {0, 1}) {
        Tilt(engine::AxisSource::LeftStickX, tilt);
        Step(3);
    }
    EXPECT_EQ(Heard(), "inputSignal.shop.right.clicked; ");
}

TEST_F(ScreenButtons, StayHeldUntilReleasedOrLocked) {
    Define("Aim", R"({"keyboardGroup": {"buttons": [{"keyCode": "K"}]}})");
    Build();
    const auto button = Add(R"("Image": {}, "Button": {}, "SwitchableBindButton": {"InputActionName": "Aim"})")
                            ->FindComponent<engine::Button>();
    // Three ways to end the hold: a second click, a press of the action's key, and the lock on all
    // inputs.
    const std::function<void()> ends[]{[&] { button->Click(); }, [] { Press(KeyCode::K); },
                                       [] { InputLockerManager::BLOCK_ALL_INPUTS = true; }};
    for (const auto& end : ends) {
        button->Click();
        // The click is heard at once, before a frame has passed. Three frames later the hold
        // remains and the edge is over.
        EXPECT_TRUE(input->Aim.GetButton() && input->Aim.GetButtonDown());
        Step(3);
        EXPECT_TRUE(input->Aim.GetButton() && !input->Aim.GetButtonDown());
        end();
        Step(3);
        // The lock is lifted before the question, so a false answer means that the hold has really
        // ended and was not just covered by the lock.
        InputLockerManager::BLOCK_ALL_INPUTS = false;
        EXPECT_FALSE(input->Aim.GetButton()) << &end - ends;
    }
}
