// The dog shop and its dialogs without a keyboard.
#include "activities/dogs/screens/DogShopViewController.h"
#include "engine/ui/InputField.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/DogSettings.h"
#include "money/MoneyGround.h"
#include "world/characters/damage/Health.h"
#include "world/dogs/Dog.h"
#include "world/dogs/DogManager.h"

namespace {

using namespace App;
using namespace support;
using engine::KeyCode;

// Lets one test body run on touch and on a gamepad: Choose asks s_Device and either taps a named
// element or presses a pad button, so each step has to name both.
class DogShopWith : public WithEachDevice, public MoneyGround {
protected:
    DogShopWith() : MoneyGround("SceneSettings.City") {}

    /// The shop's canvas stands before a camera of its own.
    static void Tap(std::string_view name) {
        // ASSERT returns from Tap only, so after a missing element the test body still goes on to
        // its own next check.
        ASSERT_TRUE(Element(name)) << name;
        const auto corners = engine::RectTransform::Of(Element(name))->WorldCorners();
        // Two opposite corners average to the centre: (100, 40) and (300, 80) give (200, 60).
        engine::Vector3 centre = (corners[0] + corners[2]) / 2;
        const auto canvas = engine::Scenes::Find<MvcApp>()->FindComponent<engine::Canvas>();
        // Corners on an overlay canvas serve as screen coordinates as they are; those on a canvas
        // with a camera have to be projected first.
        if (!canvas->IsOverlay()) centre = canvas->GetCamera()->WorldToScreen(centre);
        TapAt({centre.x, centre.y});
    }
    static void Choose(KeyCode padButton, std::string_view element) {
        // Time passes before the input, so two choices in a row are at least 0.8 seconds apart and
        // never a quick double press.
        StepSeconds(0.8f);
        s_Device == PlayerDevice::Touch ? Tap(element) : Press(padButton);
        StepFrames(2);
    }
};
PLAY_WITH(DogShopWith, Touch, Gamepad);

TEST_P(DogShopWith, ADogIsChosenBoughtNamedTakenAlongAndRevived) {
    for (const std::string& id : director->GameConfig()->HeroIDs())
        EXPECT_TRUE(SettingsManager::HeroSettings()->Find(id)->HasDog())
            << id << " would pay for a dog that never comes";
    Use(director->Sceneling()->FindChild("dogShop"), 0);
    StepSeconds(1);
    ASSERT_EQ(Shown(), PanelType::DogShop);
    const std::string first = TextOf(Element("textBreed"));
    Choose(Pad::RB, "buttonNext");
    EXPECT_NE(TextOf(Element("textBreed")), first);
    Look("dog.sale");
    Choose(Pad::A, "buttonAction");
    EXPECT_LT(Money(), Fortune);

    Choose(Pad::X, "buttonRename");
    ASSERT_EQ(Shown(), PanelType::DogRename);
    // The name goes straight into the field; that closing the dialog keeps it is checked further
    // down, on the dog itself.
    Visible<engine::InputField>()[0]->SetText("Biscuit");
    Look("dog.rename");
    Choose(Pad::B, "close");
    ASSERT_EQ(Shown(), PanelType::DogShop);

    Choose(Pad::A, "buttonAction");
    ASSERT_EQ(Shown(), PanelType::DogEquip);
    Look("dog.equip");
    // The pad has to move the selection down before A takes the second slot, while a touch hits
    // slot1 directly.
    if (s_Device == PlayerDevice::Gamepad) Choose(Pad::Down, "");
    Choose(Pad::A, "slot1");
    ASSERT_EQ(Shown(), PanelType::DogShop);
    Look("dog.owned");
    HaveSomethingDelivered(); // past the shop's own exit
    const auto& pack = hero->DogManager()->Dogs();
    ASSERT_TRUE(StepUntil([&] { return pack.Count() == 1 && pack[0]->IsSpawned(); }));
    EXPECT_EQ(pack[0]->DisplayName(), "Biscuit");
    EXPECT_EQ(pack[0]->Slot(), DogSlot::Secondary);

    pack[0]->Health()->Kill(nullptr, DamageTypes::Shot, 0);
    Use(director->Sceneling()->FindChild("dogShop"), 0);
    StepSeconds(1);
    ASSERT_EQ(Shown(), PanelType::DogShop);
    Look("dog.dead");
    // It must be seen here first, or its absence after the revival would prove nothing.
    ASSERT_TRUE(Element("textDead"));
    Choose(Pad::Y, "buttonRevive");
    StepSeconds(5);
    EXPECT_FALSE(Element("textDead"));
    Choose(Pad::B, "buttonBack");
    EXPECT_TRUE(StepUntil([&] { return pack.Count() == 1 && pack[0]->IsAlive(); }));
}

}
