/*
 * Makes every listed weapon and ability attack a seated rider or a boss, then checks that nobody
 * is left broken, held or lost. Arsenal turns the settings catalogues into Attack records, each
 * with a distance and a function that carries the attack out. For each record a test takes a fresh
 * lane from NextLane, places the victim at that distance, runs the attack and inspects what
 * remains. The hero is healed throughout, as many attacks run in one test.
 */
#include "ai/bosses/BossArena.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/crime/CrimePolicePursuitManager.h"

namespace {

using namespace App;
using namespace support;
using engine::KeyCode, engine::Vector3;

/// The whole arsenal against what the catalogue tests leave out: riders and bosses.
class OtherTargetsSoak : public BossArena {
protected:
    using Target = std::function<Vector3()>;
    struct Attack {
        std::string name;
        float distance; ///< metres
        // Takes a function rather than a point, so that the aim can follow a target that moves or
        // vanishes during the attack.
        std::function<void(const Target&)> make;
    };

    OtherTargetsSoak() { director->GetManager<CrimePolicePursuitManager>()->SetPursuitEnabled(false); }

    // Ability.TurnToStone and Ability.MeteorAI lack the two prefixes, so they are named in full.
    static bool IsOfOthers(const std::string& id) {
        return id.starts_with("Ability.Boss") || id.starts_with("Ability.Mech") || id == "Ability.MeteorAI" ||
               id == "Ability.TurnToStone";
    }

    std::vector<Attack> Arsenal() {
        std::vector<Attack> all;
        for (const WeaponSettingsItem& item : SettingsManager::WeaponSettings()->Items()) {
            if (!IsGun(item.m_GunType) && !IsMelee(item.m_GunType)) continue;
            // Guns are used from 60 percent of their range but at most 9 metres: a range of 10
            // gives 6, a range of 50 gives 9. The name drops the seven characters of "Weapon.",
            // while the record keeps the full ID.
            all.push_back({item.ID(), IsGun(item.m_GunType) ? std::min(9.0f, item.m_Range * 0.6f) : 1.3f,
                           [this, name = item.ID().substr(7)](const Target& target) {
                               Draw(name)->SetAmmo(30);
                               // The condition heals the hero and then yields false, so firing
                               // goes on for the whole 2.5 seconds whatever happens to the target.
                               FireUntil([&] { return KeepAlive(), false; }, 2.5f, target);
                           }});
        }
        for (const AbilitySettingsItem& item : SettingsManager::AbilitySettings()->Items())
            if (!item.IsPassive() && !IsOfOthers(item.ID()))
                all.push_back({item.ID(), item.UseTargetPosition() ? 9.0f : 3,
                               [this, id = item.ID()](const Target& target) { Cast(id, target); }});
        return all;
    }

    /// At the target, then at the ground before it: some powers need that, and some a second press.
    void Cast(const std::string& id, const Target& target) {
        hero->WeaponInventory()->SwitchWeapon(Record("Unarmed"));
        hero->AbilityManager()->SetAbility(id, 0, false);
        for (const bool isFirst : {true, false}) {
            // The target is asked for anew at each step. On the second pass a target at x 5, z 10
            // gives a point on the ground at x 5, z 9.
            StepSeconds(1.2f, [&] { TurnTowards(isFirst ? target() : Vector3{target().x, Origin.y, target().z - 1}); });
            hero->EnergyManager()->Spawned();
            Press(KeyCode::Digit1, 1);
            StepSeconds(isFirst ? 3 : 5, [&] { KeepAlive(); });
        }
        // Takes the tested ability out of the slot, so that it isn't still there when the next
        // attack begins.
        hero->AbilityManager()->SetAbility("Ability.Shield", 0, false);
    }

    void KeepAlive() const { hero->Health()->HealToMaximum(); }

    /// On his feet in the next of a few lanes, away from the last attack's gas and debris.
    Vector3 NextLane() {
        EXPECT_TRUE(StepUntil([&] { return KeepAlive(), !Ragdoll(hero)->Ragdolled(); }, 20));
        // The lanes lie at x -21, -7, 7 and 21, and the fifth call starts again at -21. The result
        // is an offset that leaves out Origin, which callers must add where they need a world
        // position.
        const Vector3 lane{float(m_Lanes++ % 4) * 14 - 21, 0, -8};
        // A dead hero must be respawned before he can be placed; a living one is only moved.
        if (!hero->IsAlive()) hero->Respawn(Origin + lane, {});
        hero->Sceneling()->SetPose(Origin + lane, {});
        StepSeconds(1);
        return lane;
    }

    int m_Lanes = 0;
};

// The DISABLED_ prefix makes GoogleTest skip the test unless disabled tests are asked for.
TEST_F(OtherTargetsSoak, DISABLED_RidersComeOutOfThePoolWhole) {
    const FrameRate rate(30);
    // Each attack meets a motorbike and one other vehicle in turn: a skateboard for the first
    // attack, a bicycle for the second.
    int turn = 0;
    for (const Attack& attack : Arsenal())
        for (const char* kind : {"Motorbike", turn++ % 2 ? "CityBicycle" : "Skateboard"}) {
            SCOPED_TRACE(attack.name + " on " + kind);
            // Remembered so that only failures logged during this attack are counted against it.
            const int failures = engine::Log::Failures();
            const Vector3 place = NextLane() + Vector3{0, 0.1f, attack.distance};
            const Vehicle vehicle = SpawnVehicle(std::string("Vehicle.") + kind, place, 90);
            const auto rider = SpawnPerson(place + Vector3::Forward * 3);
            Seat(rider, vehicle);
            // With his behaviour stopped, the rider doesn't act on his own while the hero takes
            // aim.
            rider->FindComponent<AICharacterController>()->StopAIBehaviour();
            StepSeconds(0.5f, [&] { TurnTowards(vehicle->Position() + Vector3::Up * 0.8f); });
            // The attack may destroy the vehicle, and then the aim stays on the spot where it was
            // placed.
            attack.make([&] { return vehicle ? vehicle->Position() + Vector3::Up * 0.8f : Origin + place; });
            EXPECT_TRUE(Hips(rider).IsFinite());
            // The order matters: the rider goes first, then the vehicle, and only after a pause is
            // the vehicle destroyed outright. A rider still attached to it would be destroyed too,
            // which the ASSERT below would catch.
            if (rider->IsSpawned()) rider->Despawn();
            if (vehicle) vehicle->Despawn();
            StepSeconds(0.3f);
            if (vehicle) vehicle->Sceneling()->DestroyNow();
            ASSERT_TRUE(rider) << "he was destroyed with the vehicle";

            // Whoever is spawned next must bear no trace of the attack: full health, no ragdoll,
            // no vehicle, no hold on him, and hips between 0.7 and 1.3 above the ground.
            const auto next = Dummy({-25, 0, -25});
            StepSeconds(1.5f);
            EXPECT_EQ(next->Health()->GetCurrentHealth(), 1);
            EXPECT_FALSE(Ragdoll(next)->Ragdolled() || next.Cast<HumanAgent>()->GetVehicle() ||
                         BodyHold::IsHeld(next->Sceneling()));
            EXPECT_NEAR(Hips(next).y - Origin.y, 1, 0.3f);
            next->Despawn();
            EXPECT_EQ(engine::Log::Failures(), failures);
        }
}

TEST_F(OtherTargetsSoak, DISABLED_BossesAreNeverCarriedOffOrLeftHeld) {
    const FrameRate rate(30);
    // Compared with the full IDs that Arsenal stores as attack names.
    const std::set<std::string> endsAnybody{"Weapon.HeavenGun", "Weapon.Infector", "Weapon.VacuumGun"};
    // A fatal failure inside Summon leaves only Summon, so the wrapper is needed to end the test
    // as well when no boss appears.
    ASSERT_NO_FATAL_FAILURE(Summon("golem", 20));
    for (const Attack& attack : Arsenal()) {
        if (endsAnybody.contains(attack.name)) continue;
        SCOPED_TRACE(attack.name);
        const int failures = engine::Log::Failures();
        // The boss stands 2 farther off than the listed distance, so a melee weapon is used from
        // 3.3.
        const Vector3 place = Origin + NextLane() + Vector3::Forward * (attack.distance + 2);
        boss->NavMeshAgent()->Warp(place);
        boss->Animator()->SetSpeed(0); // he neither walks nor strikes
        // One boss serves for all the attacks, so he needs enough health to outlive each of them.
        boss->Health()->SetMaxHealth(1e6f);
        boss->Health()->HealToMaximum();
        StepSeconds(1, [&] { TurnTowards(place + Vector3::Up * 2); });
        attack.make([&] { return place + Vector3::Up * 2; });
        // The weapon is put away before the check, which then allows up to 15 seconds for any hold
        // on the boss to end.
        hero->WeaponInventory()->SwitchWeapon(Record("Unarmed"));
        ASSERT_TRUE(boss && boss->IsSpawned() && boss->IsAlive());
        EXPECT_TRUE(StepUntil([&] { return KeepAlive(), !BodyHold::IsHeld(boss->Sceneling()); }, 15));
        EXPECT_NEAR(boss->Position().y, Origin.y, 1);
        EXPECT_EQ(engine::Log::Failures(), failures);
    }
}

}
