/*
 * Measures what weapons and abilities do to a person and to scenery, and compares it with the
 * settings. For people, one helper counts the damage of a single kind during a fixed time, while
 * the test supplies the attack that is repeated at every step. The expected loss is calculated
 * from the same record that the game uses, so a changed record needs no change here. For scenery,
 * the tests wait until a prop has tipped over.
 */
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "weapons/Armoury.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/EnergyScript.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/props/BreakableItem.h"

namespace {

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref, engine::Vector3;

/// They burn, dissolve, swallow, infect or throw their victim, or hurt him less the farther off he is.
const std::set<std::string> WorkOtherwise{"AcidGun",        "BalloonGun",   "BeeGun",     "BubbleGun",      "Crossbow",
                                          "Eliminator",     "Flamethrower", "GravityGun", "HeadCracker",    "HeavenGun",
                                          "Infector",       "InflateBeam",  "KittyGun",   "M202",           "PigGun",
                                          "PlasmaLauncher", "RiotGun",      "Terminator", "RocketLauncher", "ToxicGun",
                                          "VX102",          "VacuumGun",    "Vulcan"};

class DamageTest : public Armoury {
protected:
    // The counter below filters by the kind of damage and not by who caused it, so shots of
    // pursuers could be added to the result.
    DamageTest() { director->GetManager<CrimePolicePursuitManager>()->SetPursuitEnabled(false); }

    /// What somebody who outlives everything loses by this kind of damage, in the second after it first hurts.
    float LossInASecond(float distance, DamageTypes kind, const std::function<void(Vector3 target)>& attack) {
        // Each call moves 8 metres on, away from what the last attack left: 0, 8, 16, then -20,
        // -12 and so on up to 20, and back to -20.
        m_Lane = m_Lane > 15 ? -20 : m_Lane + 8;
        hero->SetPosition(Origin + Vector3{m_Lane, 0, 0});
        const auto person = Dummy({m_Lane, 0, distance});
        const auto health = person->Health();
        for (const auto& tough : {health, hero->Health()}) {
            tough->SetMaxHealth(1e6f);
            tough->ResetHealth(1);
        }
        double first = 0;
        float lost = 0;
        // The window starts with the first hit, so the time a shot needs to arrive does not count.
        // At 0.99 seconds it leaves out the hit at exactly one second: an interval of 0.1 gives 10
        // hits, not 11.
        const auto isOver = [&] { return first > 0 && engine::Time::Now() > first + 0.99; };
        health->OnDamage().Add(&*director, [&](float damage, DamageTypes by, const Ref<engine::Sceneling>&, float) {
            if (by != kind || isOver()) return;
            if (first == 0) first = engine::Time::Now();
            lost += damage;
        });
        StepSeconds(0.5f, [&] { TurnTowards(Hips(person)); });
        // The comma runs the attack at every step and then returns whether the window is over. The
        // 4 seconds must cover the first hit as well.
        EXPECT_TRUE(StepUntil([&] { return attack(Hips(person)), isOver(); }, 4));
        // The listener refers to local variables, so it must be gone before this function returns.
        health->OnDamage().RemoveAll(&*director);
        person->Despawn();
        return lost;
    }

    float m_Lane = 0; ///< metres east of the origin
};

TEST_F(DamageTest, EveryGunHurtsAsItsRecordSays) {
    constexpr float ArcInterval = 0.1f; // seconds between two strikes of a bolt that never ends
    const FrameRate rate(30);
    for (const WeaponSettingsItem& record : SettingsManager::WeaponSettings()->Items()) {
        const std::string name = record.ID().substr(std::strlen("Weapon."));
        if (!IsGun(record.m_GunType) || WorkOtherwise.contains(name)) continue;
        SCOPED_TRACE(name);
        const auto weapon = Draw(name);
        weapon->SetAmmo(1000);
        const WeaponDamageSettings& damage = record.m_WeaponDamage;
        // A gun with a range of 12 fires from 6 metres, or from 4.5 if it has several pellets.
        const float reach = std::min(record.m_NumberOfAttacks > 1 ? 4.5f : 9.0f, record.m_Range / 2); // pellets scatter
        bool isHeld = false;
        const float lost = LossInASecond(reach, damage.m_HumanDamage.m_DamageType, [&](Vector3 target) {
            // An automatic gun keeps its trigger held. For others it changes at each call, since
            // every shot needs a new press.
            Hold(Trigger, isHeld = weapon->IsAutomat() || !isHeld);
            TurnTowards(target);
        });
        Hold(Trigger, false);
        const float interval = record.m_AttackSpeed > 0 ? record.m_AttackSpeed : ArcInterval;
        // With an interval of 0.3 the hits fall at 0, 0.3, 0.6 and 0.9, which is ceil(3.3) = 4,
        // times the pellets of a shot. Damage given per second is already the whole sum.
        const float hits =
            damage.m_IsDamagePerSecond ? 1 : std::ceil(0.99f / interval) * float(record.m_NumberOfAttacks);
        // An explosion counts as a second hit of the same strength.
        const float expected = damage.m_HumanDamage.m_Damage * hits * (damage.m_ApplyExplosion ? 2 : 1);
        EXPECT_GT(lost, expected * 0.45f); // some shots miss
        EXPECT_LT(lost, expected * 1.3f);  // some leave gas behind
    }
}

TEST_F(DamageTest, EveryBeamHurtsAsItsRecordSays) {
    // A beam hurts at every physics step, so a base damage of 1 makes 50 in a second, or 55 with
    // the learned share.
    constexpr float StepsPerSecond = 50;
    const FrameRate rate(30);
    hero->WeaponInventory()->SwitchWeapon(Record("Unarmed"));
    constexpr float Learned = 1.1f; // what the first level of a skill makes of it
    for (const auto& [name, kind, share] :
         {std::tuple("LifeDrain", DamageTypes::Internal, 1.0f), // first: the others set off what lies behind
          {"LaserBeam", DamageTypes::Laser, Learned},
          {"LightningBeam", DamageTypes::Laser, Learned},
          {"PlasmaBeam", DamageTypes::Laser, Learned}}) {
        SCOPED_TRACE(name);
        const auto record = SettingsManager::AbilitySettings()->Find(std::string("Ability.") + name);
        hero->AbilityManager()->SetAbility(record->ID(), 0, false);
        const float expected = record->BaseDamage() * StepsPerSecond * share;
        const float lost = LossInASecond(4.5f, kind, [&](Vector3 target) {
            TurnTowards(target);
            hero->EnergyManager()->Spawned();
            Hold(KeyCode::Digit1);
        });
        // All the beams use slot 0 and its key, so the key is let go before the next one is put
        // there.
        Hold(KeyCode::Digit1, false);
        StepSeconds(0.5f);
        EXPECT_GT(lost, expected * 0.95f);
        EXPECT_LT(lost, expected * 1.05f);
    }
}

TEST_F(DamageTest, WhatIsLongFallsAsSoonAsItIsLoose) {
    for (const char* name : {"tree", "pine", "palm", "lamp", "traffic_light", "road_sign"}) {
        const auto prop = Place(("Assets/vehicles/street/" + std::string(name) + ".blueprint.json").c_str(), {0, 0, 9});
        const auto item = prop->FindComponent<BreakableItem>();
        director->Register(item.As<IGameplayObject>());
        item->DestroyByForce(Vector3::Forward * 0.5f, 0.5f); // as a bat does
        // The prop's own up axis has dropped to 0.3, which is more than 72 degrees from upright.
        EXPECT_TRUE(StepUntil([&] { return prop->Up().y < 0.3f; }, 4)) << name;
        StepSeconds(4);
        EXPECT_LT(item->GetRigidbody()->Velocity().Length(), 0.05f) << name << " lies still";
        // Removed at once, because the next prop is placed on the same spot.
        prop->DestroyNow();
    }
}

TEST_F(DamageTest, SceneryBreaksAndFallsByWhateverHitsIt) {
    // Bare hands do not fell a tree from 6 metres, so in that case the beam in slot 0 does it, by
    // its key instead of the trigger.
    hero->AbilityManager()->SetAbility("Ability.LaserBeam", 0, false);
    for (const auto& [name, distance] :
         {std::pair("Bat", 1.0f), {"RocketLauncher", 12.0f}, {"Rpg", 12.0f}, {"Unarmed", 6.0f}}) {
        SCOPED_TRACE(name);
        const auto tree = Place("Assets/city/TreeRound.blueprint.json", {0, 0, distance});
        hero->WeaponInventory()->SwitchWeapon(Record(name));
        StepSeconds(1, [&] { TurnTowards(tree->Position() + Vector3::Up * 0.5f); });
        const auto isBroken = [&] { return !tree->IsActive(); };
        // Compared as std::string, since comparing two char pointers would compare addresses.
        Hold(KeyCode::Digit1, name == std::string("Unarmed"));
        EXPECT_TRUE(name == std::string("Unarmed") ? StepUntil(isBroken, 3) : FireUntil(isBroken, 3));
        Hold(KeyCode::Digit1, false);
        // The tree itself is switched off when it breaks, and a separate breakable item falls in
        // its place. It is found by type alone, so each round must destroy its own before the next
        // begins.
        const auto felled = engine::Scenes::Find<BreakableItem>();
        ASSERT_TRUE(felled);
        EXPECT_TRUE(StepUntil([&] { return felled->Sceneling()->Up().y < 0.1f; }, 3));
        felled->Sceneling()->DestroyNow();
        tree->Destroy();
    }
}

}
