/*
 * Runs the same fight once by gamepad and once by touch, and checks that fists, weapons, grenades,
 * rockets and powers answer to both. A FightAction describes an action for either device, and Set
 * turns it into a button, a trigger or a finger on the screen. Use adds the time between press and
 * release. The mode has to be chosen before the arena loads its scene, which the order of the base
 * classes ensures.
 */
#include "Arena.h"
#include "engine/input/InputAxis.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/touch/EasyButton.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/EnergyScript.h"
#include "world/combat/StickyRocketController.h"

namespace {

enum class Device { Gamepad, Touch };

/// An action of the game screen: the gamepad's button, or -1 for the right trigger.
struct FightAction {
    const char* name;
    int padButton;
};
constexpr FightAction AttackAction{"Attack", -1}, GrenadeAction{"Grenade", 10}, PlantAction{"StickRocket", 2},
    LaunchAction{"LaunchStickyRockets", 12};
// The third power shares button 12 with launching rockets, so the test fires its planted rocket
// before it tries the powers.
constexpr FightAction PowerActions[]{{"PrimaryAbility", 14}, {"SecondaryAbility", 13}, {"TertiaryAbility", 12}};

/// Chosen before the scene loads: the screens are laid out for it.
struct DeviceChoice : testing::WithParamInterface<Device> {
    DeviceChoice() {
        InputModeProvider::DeviceMode = GetParam() == Device::Touch ? InputModeProvider::MOBILE : InputModeProvider::PC;
    }
    // The mode is static and would otherwise carry over into tests that run later in the same
    // process.
    ~DeviceChoice() override { InputModeProvider::DeviceMode = InputModeProvider::PC; }
};

// Bases are constructed in the order written, so DeviceChoice must stay in front of Arena;
// swapped, the scene would load in the old mode.
class Devices : public DeviceChoice, public Arena {
protected:
    static void Set(const FightAction& action, bool isDown) {
        if (GetParam() == Device::Gamepad) {
            // The flag serves as the trigger's value: 1 when pulled, 0 when let go.
            if (action.padButton < 0) return engine::Input::SimulateStick(engine::AxisSource::RightTrigger, isDown);
            return Hold(engine::JoystickButton(action.padButton), isDown);
        }
        // Kept between calls, so the finger is lifted where it was put down without looking for
        // the button again. There is just one finger, so release an action before pressing
        // another.
        static engine::Vector2 finger;
        if (isDown) {
            engine::List<Ref<EasyButton>> buttons;
            engine::Scenes::FindAll(buttons);
            const auto* button = buttons.Find([&](const auto& each) { return each->GetAxisName() == action.name; });
            // Leaves only this function: the failure is recorded and no touch is sent, but the
            // test itself goes on.
            ASSERT_TRUE(button) << "no button for " << action.name;
            const auto corners = (*button)->FindComponent<engine::RectTransform>()->WorldCorners();
            // The middle between two opposite corners: (10, 20) and (50, 60) give (30, 40).
            finger = {(corners[0].x + corners[2].x) / 2, (corners[0].y + corners[2].y) / 2};
        }
        engine::Input::SimulateTouch(1, isDown ? engine::TouchPhase::Began : engine::TouchPhase::Ended, finger);
    }

    static void Use(const FightAction& action, float seconds = 0.1f) {
        Set(action, true);
        StepSeconds(seconds);
        Set(action, false);
        // Lets the release be noticed before the next press.
        StepFrames(2);
    }

    Ref<EnemyAgent> VictimAhead(float distance) {
        ResetHero();
        // The high health keeps him alive through several hits, so that his loss can still be
        // read.
        const auto victim = Dummy({0, 0, distance}, 5000);
        StepSeconds(0.5f);
        return victim;
    }
};

TEST_P(Devices, ReachFistsWeaponsGrenadesRocketsAndPowers) {
    const FrameRate rate(30);
    for (const GunType type : {GunType::Unknown, GunType::Bat, GunType::Uzi}) {
        SCOPED_TRACE(int(type));
        // Unknown stands for bare fists, for which there is nothing to draw.
        if (type != GunType::Unknown) Draw(type);
        const auto victim = VictimAhead(type == GunType::Uzi ? 3 : 1.1f);
        const auto isHit = [&] { return Lost(victim->Health()) > 0; };
        for (int i = 0; i < 3 && !isHit(); ++i) Use(AttackAction, 0.7f); // bullets scatter
        EXPECT_TRUE(StepUntil(isHit, 1));
        StepSeconds(1);
        victim->Despawn();
    }

    const auto grenades = director->Saves()->playerSave.GetGunSave(GunType::Shuriken);
    hero->WeaponInventory()->SwitchToGranade(GunType::Shuriken);
    const int before = grenades->Ammo.Value();
    StepSeconds(0.5f);
    Use(GrenadeAction);
    EXPECT_TRUE(StepUntil([&] { return grenades->Ammo.Value() == before - 1; }, 2));
    StepSeconds(1);

    hero->WeaponInventory()->SwitchToGranade(GunType::StickyRocket);
    ResetHero();
    const auto truck = SpawnVehicle("Vehicle.Truck", {0, 0.1f, 4.5f}, 90);
    StepSeconds(0.5f);
    Use(PlantAction);
    // Becomes true once the rocket sticks to the truck, and must be false again after the launch.
    EXPECT_TRUE(StepUntil([&] { return hero->StickyRocketController()->CanLaunch(); }, 2));
    StepSeconds(1);
    Use(LaunchAction);
    EXPECT_FALSE(hero->StickyRocketController()->CanLaunch());
    truck->Despawn();
    StepSeconds(1);

    VictimAhead(6); // the lift needs somebody to lift
    const auto manager = hero->AbilityManager();
    manager->SetAbility("Ability.Tornado", 2, false);
    ServiceLocator::SendMessage(MessageID::Player::AbilitiesChanged, manager); // its button appears
    StepFrames(2);
    // Read after SetAbility, so that the third is the power just put there and not the one before
    // it.
    const Ref<Ability> powers[]{manager->Primary(), manager->Secondary(), manager->Tertiary()};
    for (int slot = 0; slot < 3; ++slot) {
        // Resets the energy as on spawning, so that no power has to start with what the last one
        // left over.
        hero->EnergyManager()->Spawned();
        Set(PowerActions[slot], true);
        StepSeconds(0.3f);
        EXPECT_TRUE(powers[slot]->IsRunning()) << slot;
        Screenshot((GetParam() == Device::Touch ? "touch_" : "gamepad_") + std::to_string(slot));
        Set(PowerActions[slot], false);
        // The first power has to stop almost at once when its button is released; the others may
        // run on for up to ten seconds.
        EXPECT_TRUE(StepUntil([&] { return !powers[slot]->IsRunning(); }, slot == 0 ? 0.3f : 10)) << slot;
        StepSeconds(0.5f);
    }
}

// Names the two runs Gamepad and Touch in the test report, where they would otherwise be numbered.
INSTANTIATE_TEST_SUITE_P(, Devices, testing::Values(Device::Gamepad, Device::Touch),
                         [](const auto& info) { return info.param == Device::Touch ? "Touch" : "Gamepad"; });

}
