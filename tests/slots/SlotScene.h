/*
 * Gives the slot tests their fixture: a fixed clock, a new profile, 30 frames a second, and short
 * commands to move through the scene, rig the reels and wait for them. The helpers are static and
 * look up the running scene at each call, so they still work after a restart. Start() begins a
 * visit, Enter() also collects the gift and adds chips, and ComeBack() restarts on the same
 * profile. At the end the game is shut down, and failures logged since the beginning fail the
 * test.
 */
#pragma once
#include "activities/slots/QvSuitsSlotController.h"
#include "activities/slots/SlotPlayer.h"
#include "activities/slots/machine/SlotController.h"
#include "activities/slots/popups/GuiController.h"
#include "engine/core/Log.h"
#include "foundation/gui/PanelType.h"
#include "frontend/devtools/DirectStart.h"
#include "loot/Screens.h"
#include "support/NewProfile.h"

namespace slots_test {

using namespace App::Slots;
using namespace support;
using engine::KeyCode, engine::Scenes;

// Strips and IconID() use these numbers, so the order here must match the icons of the machines.
enum Symbol { Club, Diamond, Heart, Spade, Bell, Crown, Seven, Wild, Scatter, Bonus, FreeSpins };

/// Only the helpers of that fixture: the slot scene needs no proving ground before it.
struct ScreenHelpers : Screens {
    using Screens::Answer, Screens::Click, Screens::Element, Screens::Shown, Screens::Views;
};

class SlotScene : protected FixedDate, public testing::Test {
protected:
    SlotScene() { PrepareNewProfile(); }
    ~SlotScene() override {
        engine::Input::ReleaseAll();
        engine::Input::SetCursorLocked(false); // the city locks it, and a phone's screens never unlock it
        engine::Loop::ShutDown();
        // Compared after the shutdown, so that failures logged by the shutdown count too.
        EXPECT_EQ(engine::Log::Failures(), m_FailuresBefore);
    }
    // A failed ASSERT leaves only this function; Enter() and ComeBack() would still go on to their
    // next step.
    static void Start() { ASSERT_TRUE(StartScene("SceneSettings.Slots")); }
    static void Answer(KeyCode key) { ScreenHelpers::Answer(key); }
    static App::PanelType Shown() { return ScreenHelpers::Shown(); }
    // Asks for the app, its views and the active view before Shown(), so that it can be polled
    // while a scene is still loading and gives false until then.
    static bool IsIn(App::PanelType panel) {
        return Scenes::Find<App::MvcApp>() && ScreenHelpers::Views() && ScreenHelpers::Views()->GetActiveView() &&
               Shown() == panel;
    }
    static bool AwaitGift() {
        return StepUntil([] { return IsIn(App::PanelType::SuitsSlotGame) && PopUp() && PopUp()->IsVisible(); });
    }
    /// Collects the first day's gift and adds to it.
    static void Arrive(int chips) {
        ASSERT_TRUE(AwaitGift());
        Look("gift");
        Tap("collect");
        Account()->Win(chips);
        ASSERT_EQ(Chips(), chips + 150);
        ASSERT_EQ(Shown(), App::PanelType::SuitsSlotGame); // with the gift he needs no exchange
    }
    static void Enter() {
        Start();
        // With the gift of 150 this makes the 1000 chips that the tests count from.
        Arrive(850);
    }
    /// After the game was ended in the middle of whatever he did.
    static void ComeBack() {
        engine::Loop::ShutDown();
        Start();
        ASSERT_TRUE(StepUntil([] { return IsIn(App::PanelType::SuitsSlotGame); }));
        StepSeconds(0.5f);
    }
    static Ref<App::CurrencyMoneyGameProvider> Account() { return Scenes::Find<App::CurrencyMoneyGameProvider>(); }
    static int Chips() { return Account()->CurrencyQuantity(); }
    static Ref<PopUpsController> PopUp() { return SlotGuiController::Instance->TopPopUp(); }
    static SlotController& Slot() { return *SlotController::CurrentSlot; }
    static void Tap(std::string_view name) {
        ScreenHelpers::Click(Scenes::FindByName(name));
        StepSeconds(0.4f);
    }
    static Vector2 PlaceOf(std::string_view name) {
        const Vector3 place = Scenes::FindByName(name)->Position();
        return {place.x, place.y};
    }
    static void Look(const std::string& name) { Screenshot(name, 960, 540); }
    /// Gives every reel a strip that stops on these symbols, from the top down.
    static void Rig(const List<List<int>>& window) {
        for (size_t i = 0; i < window.size(); ++i) {
            auto& reel = *Slot().slotGroupsBeh[i];
            reel.simulate = true;
            reel.simPos = 10;
            // The stop position is the bottom row, hence the reversal: Scatter, Crown, Bonus puts
            // Bonus at 10, Crown at 11 and Scatter at 12.
            std::ranges::reverse_copy(window[i], reel.symbOrder.begin() + 10);
        }
    }
    static bool Stops() {
        return StepUntil([] { return !Slot().IsSpinning(); }, 20);
    }
    // For a line bet of 1. The symbols must form a paying line, as the result is dereferenced
    // unchecked.
    static int Pay(const List<int>& symbols) { return FindBestPayLine(Slot().payTableFull, symbols)->pay; }

    static inline const List<List<int>> Blank{{Club, Club, Club}, {Heart, Heart, Heart}, {Bell, Bell, Bell}};
    FrameRate rate{30};
    int m_FailuresBefore = engine::Log::Failures();
};

}
