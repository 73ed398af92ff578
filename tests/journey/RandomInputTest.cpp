/*
 * Plays a scene with random input and uneven frame times, and fails on logged errors, on people
 * stuck in or under the world, on a lost camera, on a pause without end and on growing memory.
 * Each Step lets go of what is due, perhaps starts something new and then runs one engine frame;
 * ComeBack leads the player home from other scenes and long pauses. Both work in game time,
 * m_Time, which is the sum of the frame lengths. All choices come from one seeded generator, so
 * their order matters: one more or one less roll changes everything after it.
 */
#include "activities/loot/CollectServices.h"
#include "engine/core/Jobs.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/input/InputAxis.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/Layers.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "support/Devices.h"
#include "support/Journey.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/player/CharacterControl.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"
#include <malloc.h>
#include <random>

using namespace App;
using engine::Input, engine::KeyCode, engine::Ref, engine::Vector2, engine::Vector3;

namespace {

// Text that does not begin with a number gives 0 and not the default, which is used only when the
// variable is not set.
float Setting(const char* name, float otherwise) {
    const char* text = std::getenv(name);
    return text ? std::strtof(text, nullptr) : otherwise;
}

// Unlike in Setting, an empty variable counts as one that is not set.
std::string Text(const char* name, const char* otherwise) {
    const char* text = std::getenv(name);
    return text && *text ? text : otherwise;
}

/// A child at the controls of a machine that stutters. It plays SCENE, an id of the scene settings, with one DEVICE;
/// with any without that, a phone for even seeds. The same SEED does the same again; see tools/press-anything.
class RandomInput : public Journey {
protected:
    RandomInput() {
        if (!engine::Window::IsOpen())
            engine::Window::Open({.width = 1280, .height = 720, .isHeadless = true}); // buttons have a size
        engine::KeepImmutableAssets(false); // or memory would grow with all he sees
        // The game's random numbers and the player's dice are seeded apart, so his rolls do not
        // shift when the game draws more or fewer numbers of its own.
        engine::Random::Seed(m_Seed);
        m_Dice.seed(m_Seed);
        const bool isPhone = m_Device.empty() ? m_Seed % 2 == 0 : m_Device == "touch";
        InputModeProvider::DeviceMode = isPhone ? InputModeProvider::MOBILE : InputModeProvider::PC;
        if (m_Home != "SceneSettings.Menu") Loader()->LoadScene(m_Home);
        // Waits for up to 600 frames, ten seconds of game time, which are not added to m_Time.
        for (int frame = 0; frame < 600 && !IsHome(); ++frame) engine::Loop::Step(1 / 60.0);
        EXPECT_TRUE(IsHome()) << m_Home;
    }
    // The device mode is static and would otherwise stay for the tests that follow.
    ~RandomInput() override {
        Input::ReleaseAll();
        InputModeProvider::DeviceMode = InputModeProvider::PC;
    }

    /// In the scene that is to be played, and not before a loading screen.
    bool IsHome() const {
        // The right scene id is not enough: the loader must be idle too, or the time spent loading
        // would count as played.
        const auto scene = engine::Scenes::Find<SceneBase>();
        return scene && scene->GameData() && scene->GameData()->CurrentScene() == m_Home &&
               StandaloneSceneLoader::Instance() && StandaloneSceneLoader::Instance()->IsIdle();
    }
    bool Has(std::string_view device) const { return m_Device.empty() || m_Device == device; }

    // From 0 to count - 1. The count must be above zero, since it divides. Plain remainders are
    // used because the standard distributions may give other values with another library, while
    // the generator itself is fixed by the standard.
    int Roll(int count) { return int(m_Dice() % uint64_t(count)); }
    // Both ends can come up, in 10,000 equal steps between them.
    float Roll(float from, float to) { return from + (to - from) * float(m_Dice() % 10001) / 10000; }
    Vector2 Pixel() { return {Roll(0, 1280), Roll(0, 720)}; }

    /// How long this frame lasts, seconds.
    double Frame() {
        // Of 200 frames about 150 are ordinary, 20 short and 20 twice as long; 7 take 0.1 s, 2
        // take 0.33 s and one a whole second. That makes about 0.028 s on average, or some 35
        // frames for a second of game time.
        const int kind = Roll(200);
        return kind < 150   ? 1 / 60.0
               : kind < 170 ? 1 / 144.0
               : kind < 190 ? 1 / 30.0
               : kind < 197 ? 0.1
               : kind < 199 ? 0.33
                            : 1;
    }
    // Step releases the key once m_Time reaches the noted moment. Pressing a key that is still
    // held replaces that moment, be it later or earlier. Since Step releases before it acts, even
    // a press of 0 seconds lasts for one frame.
    void Press(KeyCode key, float seconds) {
        Input::Simulate(key, true);
        m_Held[key] = m_Time + seconds;
    }
    /// Any power, learned or not. One that is on its button and running gets a second press.
    void Cast() {
        static constexpr KeyCode Buttons[]{KeyCode::Digit1, KeyCode::Digit2, KeyCode::Digit3};
        const auto hero = engine::Scenes::Find<CityGameplayDirector>() ? engine::Scenes::Find<PlayerAgent>() : nullptr;
        if (!hero || !hero->IsSpawned() || !hero->AbilityManager()) return;
        const auto& powers = SettingsManager::AbilitySettings()->Items();
        const AbilitySettingsItem& power = powers[Roll(int(powers.size()))];
        const int slot = Roll(3);
        // In the other cases the button keeps the power it has, which is how a running one gets
        // its second press.
        if (Roll(2) && !power.IsPassive()) hero->AbilityManager()->SetAbility(power.ID(), slot, false);
        hero->EnergyManager()->Spawned();
        Press(Buttons[slot], Roll(0.05f, 2));
    }
    /// Something on the screen that can be pressed, or nothing.
    Ref<engine::Selectable> AnyWidget() {
        engine::List<Ref<engine::Selectable>> widgets;
        engine::Scenes::FindAll(widgets);
        widgets.RemoveAll([](const auto& each) { return !each->IsInteractable(); });
        // The check for an empty list has to come first, as Roll cannot take a count of 0.
        return widgets.IsEmpty() ? nullptr : widgets[size_t(Roll(widgets.Count()))];
    }
    void PressWidget() {
        const auto widget = AnyWidget();
        if (!widget) return;
        const Vector2 point = support::ScreenPointOf(widget->Sceneling());
        m_Last = widget->Sceneling()->Path();
        // Without a chosen device, mouse and touch get half of the presses each. The last branch
        // is left to the gamepad, the only device for which neither of the others applies.
        if (Has("mouse") && (!m_Device.empty() || Roll(2))) {
            Input::SimulateMouse(point);
            Press(KeyCode::MouseLeft, Roll(0, 0.2f));
        } else if (Has("touch")) {
            // Finger 3 is kept for widgets, so it never meets fingers 0 to 2, which Touch moves
            // about. Step lifts it at the same point, at the time in m_Tap.
            Input::SimulateTouch(3, engine::TouchPhase::Began, point);
            m_Tap = {point, m_Time + Roll(0, 0.2f)};
        } else {
            widget->Select(); // as the d-pad does, in fewer presses
            Press(KeyCode::JoystickButton0, 0.05f);
        }
    }
    void Act() {
        // Half of all actions go to a widget if there is one. With no device chosen the rest end
        // in PressKey, which then also covers stick, pad buttons and touch.
        if (Roll(2)) return PressWidget();
        if (m_Device == "gamepad") {
            if (Roll(12) == 0) return Cast();
            if (Roll(2)) return Press(engine::JoystickButton(Roll(15)), Roll(0, 2));
            // One roll in three puts the axis back to rest, or sticks would stay pushed to some
            // side nearly all the time.
            return Input::SimulateStick(engine::AxisSource(int(engine::AxisSource::LeftStickX) + Roll(6)),
                                        Roll(3) ? Roll(-1, 1) : 0);
        }
        if (m_Device == "touch") return Touch();
        PressKey();
    }
    void Touch() {
        const int finger = Roll(3);
        if (m_Fingers[finger])
            Input::SimulateTouch(finger, Roll(2) ? engine::TouchPhase::Moved : engine::TouchPhase::Ended, Pixel());
        else
            Input::SimulateTouch(finger, engine::TouchPhase::Began, Pixel());
        m_Fingers[finger] = !Input::Touches().IsEmpty();
    }
    void PressKey() {
        // W stands here three times, so a third of these presses lead forward and he gets
        // somewhere.
        static constexpr KeyCode Ways[]{KeyCode::W, KeyCode::W,     KeyCode::W,         KeyCode::A,          KeyCode::S,
                                        KeyCode::D, KeyCode::Space, KeyCode::LeftShift, KeyCode::LeftControl};
        // Cases 9 to 11 belong to gamepad and touch and come up only when no device is chosen.
        switch (Roll(m_Device.empty() ? 12 : 9)) {
        case 0:
        case 1:
        case 2: return Press(Ways[Roll(std::size(Ways))], Roll(0.05f, 4));
        case 3:
            if (Roll(3) == 0) return Cast();
            [[fallthrough]];
        case 4: {
            // With the mouse chosen, the range ends before the first joystick button. Key 0 is
            // left out, and so is the bound itself: 1 + Roll(keys - 1) is at most keys - 1.
            const int keys = m_Device.empty() ? int(KeyCode::Count) : int(KeyCode::JoystickButton0);
            return Press(KeyCode(1 + Roll(keys - 1)), Roll(0, 1));
        }
        case 5:
        case 6: return Input::SimulateMouseMovement({Roll(-400, 400), Roll(-150, 150)});
        case 7: Input::SimulateMouse(Pixel()); return Press(KeyCode::MouseLeft, Roll(0, 0.5f));
        case 8: return Input::SimulateWheel({0, Roll(-2, 2)});
        case 9:
            return Input::SimulateStick(engine::AxisSource(int(engine::AxisSource::LeftStickX) + Roll(6)),
                                        Roll(2) ? 0 : Roll(-1, 1));
        case 10: return Press(engine::JoystickButton(Roll(15)), Roll(0, 0.6f));
        default: Touch();
        }
    }
    /// Draws any weapon of the catalogue, puts somebody in front of the hero and attacks.
    void Fight() {
        const auto director = engine::Scenes::Find<CityGameplayDirector>();
        const auto hero = director ? director->Player() : nullptr;
        // A time scale below one half is taken for a pause or a menu, here and in the checks on
        // people and camera.
        if (!hero || !hero->IsAlive() || engine::Time::Scale() < 0.5f) return;
        const auto any = [&](const auto& types) { return types[size_t(Roll(int(types.size())))]; };
        // All three lists are rolled for, whichever entry is then chosen. A braced list is
        // evaluated from left to right, so the same seed gives the same weapons.
        const GunType choices[]{GunType::Unknown, any(GunTypeDefinition::GunTypes), any(GunTypeDefinition::MeleeTypes),
                                any(GunTypeDefinition::GrenadeTypes)};
        if (const auto item = SettingsManager::WeaponSettings()->FindWeaponSettingsItemByGunType(choices[Roll(4)]);
            item && hero->WeaponInventory()->CanUseWeapon(item)) {
            director->GetManager<CollectServices>()->Collect(item, true, false);
            hero->WeaponInventory()->SwitchWeapon(item);
        }
        const Vector3 ahead = hero->Sceneling()->PointToWorld({0, 0, 1.3f});
        const auto& people = director->GetManager<HumanSpawner>()->SpawnedEnemies();
        // Sweeps a ball of half a metre two metres forward, past the spot 1.3 m ahead, so that
        // nobody is put into a wall. The hero himself is left out, or he would block it.
        const bool hasRoom =
            !engine::Physics::CastSphere(hero->Position() + Vector3::Up, 0.5f, hero->Sceneling()->Forward(), 2,
                                         {.hitsTriggers = false, .without = hero->Sceneling()});
        // The limit of 40 keeps a long run from filling the city with people.
        if (hasRoom && people.Count() < 40 && hero->PlayerAnimatorHandler()->GroundedState().Running())
            director->GetManager<HumanSpawner>()->SpawnForce("Civil.Ben", ahead, {}, false,
                                                             [](const Ref<EnemyAgent>&) {});
        Press(KeyCode::MouseLeft, Roll(0.1f, 3));
        if (Roll(3) == 0) Press(KeyCode::MouseRight, Roll(0.05f, 2));
    }
    /// Puts the hero at the door of the nearest vehicle, unlocked, and presses the key.
    void TakeVehicle() {
        const auto director = engine::Scenes::Find<CityGameplayDirector>();
        const auto hero = director ? director->Player() : nullptr;
        if (!hero || !hero->IsAlive() || !hero->PlayerAnimatorHandler()->GroundedState().Running()) return;
        VehiclesManager::Vehicles vehicles;
        director->GetManager<VehiclesManager>()->GetAllSpawnedVehiles(vehicles);
        // The handle's position is read below, so a vehicle without one must be gone from the list
        // by then.
        vehicles.RemoveAll([](const auto& one) { return !one->handleTrigger || !one->OpenableVelocity(); });
        if (vehicles.IsEmpty()) return;
        const auto nearest = std::ranges::min(
            vehicles.Span(), {}, [&](const auto& one) { return Distance(one->Position(), hero->Position()); });
        nearest->Unlock();
        hero->SetPosition(nearest->handleTrigger->Position() + Vector3::Up * 0.05f);
        // These frames bypass Step: m_Time stands still, and no held key is released while they
        // run.
        for (int frame = 0; frame < 10; ++frame) engine::Loop::Step(1 / 60.0);
        Press(KeyCode::F, 0.05f);
        // For four seconds Step starts nothing new, so no stray key interrupts him while he gets
        // in. Keys already held are still released when due.
        m_Undisturbed = m_Time + 4;
    }
    /// Or the other keys would hardly ever let a vehicle pick up speed.
    void Accelerate() {
        const auto director = engine::Scenes::Find<CityGameplayDirector>();
        if (!director || !director->Player() || !director->Player()->GetVehicle()) return;
        // Random input may have left a brake key or the left trigger down, which would work
        // against the throttle.
        for (const KeyCode brake : {KeyCode::S, KeyCode::Down}) Input::Simulate(brake, false);
        Input::SimulateStick(engine::AxisSource::LeftTrigger, 0);
        Input::SimulateStick(engine::AxisSource::RightTrigger, 1);
        Press(KeyCode::W, Roll(1, 4));
    }
    void Step() {
        // What is due is released before anything new begins. A key that is due now and rolled
        // again below is therefore pressed anew, instead of being let go right after its new
        // press.
        for (auto held = m_Held.begin(); held != m_Held.end();) {
            if (held->second > m_Time) {
                ++held;
                continue;
            }
            Input::Simulate(held->first, false);
            held = m_Held.erase(held);
        }
        if (m_Tap && m_Time >= m_Tap->second) {
            Input::SimulateTouch(3, engine::TouchPhase::Ended, m_Tap->first);
            m_Tap.reset();
        }
        // At about 35 frames a second this makes some four actions a second, a fight every 6 s, a
        // try for a vehicle every 25 s and a push on the throttle every 2 s.
        if (m_Time > m_Undisturbed) {
            if (Roll(8) == 0) Act();
            if (Roll(200) == 0) Fight();
            if (Roll(900) == 0) TakeVehicle();
            if (Roll(60) == 0) Accelerate();
        }
        const double frame = Frame();
        engine::Loop::Step(frame);
        m_Time += frame;
    }

    /// Whoever is in another scene or before a screen for long finds the way back.
    void ComeBack(double frame) {
        const bool isHome = IsHome();
        // Time away adds up only without a break; one frame at home sets it back to 0.
        m_Away = isHome ? 0 : m_Away + frame;
        m_Paused = engine::Time::Scale() > 0.5f ? 0 : m_Paused + frame;
        if (isHome && m_Paused == 0) m_Played += frame;
        if (m_Away > 40) {
            if (const auto scene = engine::Scenes::Find<SceneBase>())
                if (const auto loader = scene->GetGameService<SceneLoadManager>()) loader->LoadScene(m_Home);
            // Starts the count anew, so that the load just asked for has another 40 seconds before
            // the next one.
            m_Away = 0;
        }
        // Two of three presses are Escape and the third is Enter, for screens that want an answer
        // rather than a way back.
        if (m_Paused > 5 && Roll(20) == 0)
            Press(Roll(3) ? KeyCode::Escape : KeyCode::Enter, 0.05f); // the phone's own "back"
    }

    /// What is wrong with where somebody is; nothing is well.
    static std::string Stuck(const Ref<Agent>& agent) {
        const auto control = agent->FindComponent<CharacterControl>();
        if (control && !control->IgnoredGround.IsEmpty()) return {}; // a pit lets him fall for ten seconds
        const Vector3 feet = agent->Position();
        // Under the bridge the ray from above meets the bridge first, so anybody walking below it
        // would seem to be under the ground.
        const bool isBelowBridge = std::abs(feet.x - 300) < 9 && feet.z < 235;
        // From a height of 400 down to -100, so the ray starts above him even if he has sunk below
        // the surface.
        const auto ground =
            engine::Physics::CastRay({feet.x, 400, feet.z}, Vector3::Down, 500,
                                     {.layers = LayerMasks::Of({Layers::Ground}), .hitsTriggers = false});
        if (ground && !isBelowBridge && feet.y < ground.point.y - 1) return "below the ground";
        if (!engine::Physics::CastSphere(feet + Vector3::Up, 0.2f, Vector3::Down, 2000,
                                         {.hitsTriggers = false, .without = agent->Sceneling()}))
            return "outside the world";
        std::array<Ref<engine::Collider>, 16> found;
        const int count = engine::Physics::FindInSphere(
            found, feet + Vector3::Up, 0.1f,
            {.layers = LayerMasks::Of({Layers::Ground, Layers::Climbable}), .hitsTriggers = false});
        // Only colliders without a body count, the fixed parts of the world. Touching something
        // that has a body, such as a vehicle, does not mean being stuck.
        for (const auto& collider : std::span(found).first(size_t(count)))
            if (!collider->Body()) return "in " + collider->Sceneling()->Path();
        return {};
    }
    /// Once a second
    void LookAfterPeople() {
        const auto director = engine::Scenes::Find<CityGameplayDirector>();
        if (engine::Scenes::Active()->Name() != City || !director || engine::Time::Scale() < 0.5f) return;
        engine::List<Ref<Agent>> people;
        if (const auto hero = director->Player(); hero && !hero->PlayerController()->UseVehicle()) people.Add(hero);
        if (const auto spawner = director->GetManager<HumanSpawner>())
            for (const auto& one : spawner->SpawnedEnemies()) people.Add(one);
        // A fresh map each time: whoever is well, dead or gone this second is not carried over, so
        // the numbers are seconds in a row.
        std::map<uint64_t, int> seconds;
        for (const auto& one : people) {
            if (!one || !one->Sceneling()->IsActive() || one->Health()->Dead()) continue; // the dead are fetched
            const std::string trouble = Stuck(one);
            if (trouble.empty()) continue;
            const uint64_t id = one->Sceneling()->Id();
            // Equal to 8 and not at least 8, so each case is reported once and not again every
            // second.
            if ((seconds[id] = m_Stuck[id] + 1) == 8)
                ADD_FAILURE() << one->Sceneling()->Path() << " is stuck " << trouble << " at " << one->Position().x
                              << ", " << one->Position().y << ", " << one->Position().z << Moment();
        }
        m_Stuck = seconds;
    }
    /// Once a second
    void LookAfterCamera() {
        const auto director = engine::Scenes::Find<CityGameplayDirector>();
        if (engine::Scenes::Active()->Name() != City || !director || !director->Player() ||
            engine::Time::Scale() < 0.5f)
            return;
        const Vector3 eye = director->Camera()->Sceneling()->Position();
        const auto ground =
            engine::Physics::CastRay({eye.x, 400, eye.z}, Vector3::Down, 500,
                                     {.layers = LayerMasks::Of({Layers::Ground}), .hitsTriggers = false});
        // The camera may be under the surface if the hero is too. With ground at 20 and the eye at
        // 19.5, it is buried for a hero at 20 but not for one at 19.
        const bool isBuried =
            ground && eye.y < ground.point.y - 0.3f && director->Player()->Position().y > ground.point.y - 0.3f;
        // One good second sets the count back to 0, so only eight bad ones in a row fail.
        m_CameraLost = isBuried || Distance(eye, director->Player()->Position()) > 40 ? m_CameraLost + 1 : 0;
        EXPECT_LT(m_CameraLost, 8) << "The camera is far from the hero or below the ground" << Moment();
    }
    // Names scene, device and seed, which is what it takes to play the same run again.
    std::string Moment() const {
        return "; " + m_Home + " " + m_Device + " SEED=" + std::to_string(m_Seed) + ", " + std::to_string(int(m_Time)) +
               " s, after " + m_Last;
    }

    static constexpr const char* City = "SmallCity (Simple)";
    // Read as a float, which holds whole numbers exactly up to 16,777,216.
    const uint64_t m_Seed = uint64_t(Setting("SEED", 1));
    const std::string m_Home = Text("SCENE", "SceneSettings.City");
    const std::string m_Device = Text("DEVICE", ""); ///< mouse, touch, gamepad; empty: all of them
    std::string m_Last;                              ///< the widget pressed last
    std::mt19937_64 m_Dice;
    std::map<KeyCode, double> m_Held; ///< until then
    std::array<bool, 3> m_Fingers{};
    std::optional<std::pair<Vector2, double>> m_Tap;           ///< one more finger, on a widget until then
    double m_Undisturbed = 0;                                  ///< until then he is left to get in
    int m_CameraLost = 0;                                      ///< seconds
    std::map<uint64_t, int> m_Stuck;                           ///< seconds, by object
    double m_Time = 0, m_Away = 0, m_Paused = 0, m_Played = 0; ///< seconds
};

}

TEST_F(RandomInput, CausesNoErrors) {
    // Minutes of game time and not of the clock: the default of 3 ends the run once the frames add
    // up to 180 seconds.
    const double end = 60 * Setting("MINUTES", 3);
    int failures = engine::Log::Failures(), second = 0;
    std::vector<size_t> memory; // in use, once a minute
    while (m_Time < end && !HasFailure()) {
        const double before = m_Time;
        Step();
        ComeBack(m_Time - before);
        // The count only grows, so the difference is what failed in this one frame, and Moment
        // tells what went before it.
        if (const int now = engine::Log::Failures(); now > failures) {
            ADD_FAILURE() << now - failures << " failed callbacks" << Moment();
            failures = now;
        }
        // The rest runs once for each new whole second, however many frames that second had.
        if (int(m_Time) == second) continue;
        second = int(m_Time);
        LookAfterPeople();
        LookAfterCamera();
        EXPECT_LT(m_Paused, 120) << "Nobody gets out of this screen" << Moment();
        if (second % 60 == 0) {
            const auto heap = mallinfo2();
            memory.push_back(heap.uordblks + heap.hblkhd); // large blocks lie in either
            if (end > 600)
                std::printf("%3d min  %5zu MB  %3d %% played\n", second / 60, memory.back() >> 20,
                            int(100 * m_Played / m_Time)),
                    std::fflush(stdout);
        }
    }
    // Shorter runs say nothing about memory: there must be 30 samples, one for each minute.
    if (memory.size() < 30 || HasFailure()) return;
    const auto median = [](std::span<const size_t> of) { // sometimes he is in the menu
        std::vector<size_t> sorted(of.begin(), of.end());
        std::ranges::sort(sorted);
        return sorted[sorted.size() / 2];
    };
    // With 30 samples a third is 10. The first three are skipped while the game still fills its
    // memory, so minutes 4 to 13 are compared with minutes 21 to 30.
    const size_t third = memory.size() / 3;
    const size_t early = median(std::span(memory).subspan(3, third)), late = median(std::span(memory).last(third));
    // Growth has to stay below 5 percent: from 1000 MB early on, 1049 pass and 1050 fail.
    EXPECT_LT(late, early + early / 20) << Moment();
}
