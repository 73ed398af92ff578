/*
 * Drives a casino scene or the main menu with random clicks and keys for a quarter of an hour of
 * simulated time, and checks after each frame that nothing was logged as a failure and that the
 * chips are not below zero. Act starts a press, Step advances the clock with uneven frames, and
 * ReleaseKeys ends the presses whose time has come. All choices draw from one generator, so an
 * additional Roll anywhere changes the rest of a run with the same seed.
 */
#include "casino/Casino.h"
#include "engine/ui/Selectable.h"
#include <random>

using namespace App;
using namespace engine;
using namespace support;

namespace {

/// Somebody presses anything at a table, or in the main menu, on a machine that stutters. SEED chooses what.
class CasinoSoak : public Casino, public testing::WithParamInterface<const char*> {
protected:
    // Gives 0 to count - 1; count must be above 0.
    int Roll(int count) { return int(m_Dice() % uint64_t(count)); }
    // The key stays down for 0 to 0.4 seconds, until ReleaseKeys finds its time has come. Pressing
    // a held key again sets a new time.
    void Press(KeyCode key) {
        Input::Simulate(key, true);
        m_Held[key] = m_Time + 0.1 * Roll(5);
    }
    void ReleaseKeys(double until) {
        std::erase_if(m_Held, [&](const auto& held) {
            if (held.second <= until) Input::Simulate(held.first, false);
            return held.second <= until;
        });
    }
    void PressWidget() {
        static const std::set<std::string, std::less<>> ways{// out of the screen
                                                             "exitButton", "exchange", "enter",          "menu",
                                                             "badge",      "quit",     "PlayGameButton", "shopButton"};
        List<Ref<Selectable>> widgets;
        Scenes::FindAll(widgets);
        widgets.RemoveAll([&](const auto& each) {
            // Roll(12) is 0 once in twelve times; otherwise a widget that leads out is dropped, so
            // the run stays mostly at the table.
            return !each->IsInteractable() || (ways.contains(each->Sceneling()->Name()) && Roll(12));
        });
        if (widgets.IsEmpty()) return;
        const auto widget = widgets[size_t(Roll(widgets.Count()))]->Sceneling();
        m_Last = widget->Name();
        Input::SimulateMouse(ScreenPointOf(widget));
        Press(KeyCode::MouseLeft);
    }
    void Act() {
        using enum KeyCode;
        static constexpr KeyCode Keys[]{R, T, E, Q, Tab, Enter, Enter, Escape, Escape, Space, Up, Down, Left, Right};
        // Of ten rolls, 0 to 5 press a widget, 6 and 7 click any point of the window, and 8 and 9
        // press a key.
        const int kind = Roll(10);
        if (kind < 6) return PressWidget();
        if (kind < 8) {
            Input::SimulateMouse({float(Roll(Window::Width())), float(Roll(Window::Height()))});
            return Press(MouseLeft);
        }
        Press(Keys[Roll(std::size(Keys))]);
    }
    void Step() {
        static constexpr double Frames[]{1 / 60.0, 1 / 60.0, 1 / 60.0, 1 / 60.0, 1 / 60.0, 1 / 144.0, 1 / 30.0};
        // One frame in forty is a stutter: 0.1 seconds in four cases of five, else a whole second.
        const double frame = Roll(40) ? Frames[Roll(std::size(Frames))] : Roll(5) ? 0.1 : 1;
        Loop::Step(frame);
        m_Time += frame;
        // Counts the time spent in another scene without a break; back in the home scene it starts
        // again from 0.
        m_Away = Scenes::Active()->Name() == m_Home ? 0 : m_Away + frame;
    }

    std::mt19937_64 m_Dice{std::getenv("SEED") ? std::strtoull(std::getenv("SEED"), nullptr, 10) : 1};
    std::map<KeyCode, double> m_Held; ///< until then
    std::string m_Home, m_Last;
    double m_Time = 0, m_Away = 0; ///< seconds
};

// The prefix keeps GoogleTest from running this unless disabled tests are asked for.
TEST_P(CasinoSoak, DISABLED_AnyPressesNeitherFailNorOverdrawTheChips) {
    Enter(GetParam());
    m_Home = Scenes::Active()->Name();
    const int failures = Log::Failures();
    while (m_Time < 15 * 60 && !HasFailure() && !Loop::IsQuitting()) {
        ReleaseKeys(m_Time);
        if (Roll(12) == 0) Act();
        Step();
        EXPECT_EQ(Log::Failures(), failures) << "after " << m_Last << " at " << m_Time << " s";
        // The account is missing or not ready while scenes change, and Chips() would dereference
        // it.
        if (const auto account = Account(); account && account->GetIsInitialized()) {
            EXPECT_GE(Chips(), 0) << "after " << m_Last << " at " << m_Time << " s";
            if (Chips() < 50) account->Win(300);
        }
        if (m_Away < 10) continue;
        // No hold lasts longer than 0.4 seconds, so a time one second ahead releases every key
        // before the restart.
        ReleaseKeys(m_Time + 1);
        Loop::ShutDown();
        ASSERT_TRUE(StartScene(GetParam()));
    }
}
// Cuts off the 14 characters of "SceneSettings.", since a dot is not allowed in a test's name.
INSTANTIATE_TEST_SUITE_P(, CasinoSoak,
                         testing::Values("SceneSettings.Menu", "SceneSettings.Roulette", "SceneSettings.BlackJack",
                                         "SceneSettings.HorsesRace", "SceneSettings.Slots"),
                         [](const auto& info) { return std::string(info.param).substr(14); });

}
