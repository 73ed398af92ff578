/*
 * Fires each gun from the weapon settings at a standing person, a car, a lamp and a person lying
 * down, and checks for the effect expected of it. AllGuns joins the settings with a table of
 * exceptions, and the parameterised test takes one slice of that list per instance. Each gun is
 * drawn once and then goes through the four Shoot methods in order, which all place their targets
 * by m_Lane. The lying person has to come last, because that step puts the gun away. ChangeLane
 * then moves the hero before the next gun is drawn.
 */
#include "Armoury.h"
#include "engine/physics/Collider.h"
#include "foundation/records/GunType.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/damage/StatusEffectsManager.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/population/VehicleSpawner.h"
#include "world/props/BreakableItem.h"

namespace {

using namespace App;
using namespace support;
using engine::Ref, engine::Vector3;

/// What a gun does to a person, besides anything else.
enum class ToPerson { Hurts, Kills, Fells, Lifts, Afflicts, Ignites, Swallows };
/// `Spares` is not checked: the gun does little to an empty car.
enum class ToCar { Damages, Moves, Spares };

using enum ToPerson;

// A row gives only what differs: {"Eliminator", Fells} still means a car that takes damage and a
// distance of 9 metres.
struct GunCase {
    std::string name;
    ToPerson person = Kills;
    ToCar car = ToCar::Damages;
    float distance = 9; ///< metres
};

/// Every other gun kills people and damages cars.
const GunCase SpecialGuns[] = {
    {"Rpg", Kills, ToCar::Damages, 14},
    {"Guardian", Kills, ToCar::Damages, 14},
    {"Thumper", Afflicts, ToCar::Spares},
    {"Eliminator", Fells},
    {"SnowGun", Afflicts},
    {"ToxicGun", Ignites},
    {"BalloonGun", Lifts, ToCar::Spares},
    {"HeavenGun", Lifts},
    {"KittyGunAuto", Hurts},
    {"CatGun", Afflicts},
    {"BubbleGun", Hurts},
    {"Terminator", Ignites, ToCar::Damages, 4},
    {"FireExtinguisher", Hurts, ToCar::Spares, 4},
    {"RocketLauncher", Fells, ToCar::Damages, 14},
    {"M202", Kills, ToCar::Damages, 14},
    {"GrenadeLauncher", Kills, ToCar::Damages, 12},
    {"PlasmaLauncher", Kills, ToCar::Damages, 14},
    {"RiotGun", Afflicts, ToCar::Spares},
    {"FrogGun", Hurts},
    {"SonicGun", Fells},
    {"GravityGun", Kills, ToCar::Moves},
    {"Infector", Afflicts, ToCar::Spares},
    {"BeeGun", Kills, ToCar::Spares},
    {"KittyGun", Fells},
    {"PigGun", Fells, ToCar::Moves},
    {"ElectricPistol", Fells},
    {"Flamethrower", Ignites},
    {"VacuumGun", Swallows, ToCar::Moves},
    {"TechnoGun", Afflicts},
};

// These guns get six seconds and must break the lamp. The others get one second, and either
// outcome passes.
const std::set<std::string> FellsLamps{
    "Rpg",      "Guardian", "Pulser", "Eliminator", "RocketLauncher", "GrenadeLauncher", "PlasmaLauncher",
    "SonicGun", "KittyGun", "PigGun"};

/// They work through a fit, which only somebody on his feet can have.
const std::set<std::string> NeedStandingVictim{"RiotGun", "BeeGun"};

// Changing this number changes both the slices and the number of test instances.
constexpr int Parts = 5; ///< of the catalogue, each in a scene of its own

class Catalogue : public Armoury, public testing::WithParamInterface<int> {
protected:
    static std::vector<GunCase> AllGuns() {
        std::vector<GunCase> guns;
        size_t specialCount = 0;
        for (const WeaponSettingsItem& record : SettingsManager::WeaponSettings()->Items()) {
            if (!IsGun(record.m_GunType)) continue;
            // The table has bare names, so "Weapon.Rpg" is looked up as "Rpg". An ID shorter than
            // the prefix would make substr throw.
            const std::string name = record.ID().substr(std::strlen("Weapon."));
            const auto special = std::ranges::find(SpecialGuns, name, &GunCase::name);
            specialCount += special != std::end(SpecialGuns);
            guns.push_back(special != std::end(SpecialGuns) ? *special : GunCase{name});
        }
        // A misspelt row would otherwise go unnoticed, since its gun would be tested with the
        // defaults. A name listed twice fails here too, because the search finds just the first
        // row.
        EXPECT_EQ(specialCount, std::size(SpecialGuns)) << "the table names something that is no gun";
        return guns;
    }

    // Looks at the present state and remembers nothing, so an effect that passes must be polled
    // for while it lasts, as FireUntil does.
    bool Shows(ToPerson effect, const Ref<Agent>& person) const {
        const auto fire = person->FindComponent<HumanFireManager>();
        switch (effect) {
        case Hurts: return person->Health()->GetCurrentHealth() < 1;
        case Kills: return !person->IsAlive();
        case Fells: return Ragdoll(person)->Ragdolled();
        case Lifts: return Hips(person).y > Origin.y + 2;
        case Afflicts:
            // Some guns leave a status effect and others only set the choking animation, so either
            // one counts.
            return director->StatusEffectsManager()->GetActiveEffectOnTarget(person) ||
                   person->Animator()->Integer(engine::Name("Choke")) != 0;
        case Swallows: return !person->Sceneling()->IsActive();
        case Ignites: return fire->IsBurning() || fire->IsBurningByAcid();
        }
        return false;
    }

    /// A pooled body carries nothing over from the gun that hit its last user.
    void ExpectWholeAgain(const Ref<Agent>& person) {
        StepSeconds(0.5f);
        const auto next = Dummy({-20, 0, -10});
        // It must be the same object as before, or the checks below would look at another body and
        // prove nothing about this one. The caller must have despawned him already.
        EXPECT_EQ(next, person);
        StepSeconds(1.5f);
        // Kills and Swallows are not in the list. Hurts already demands full health here.
        for (const ToPerson effect : {Hurts, Fells, Lifts, Afflicts, Ignites})
            EXPECT_FALSE(Shows(effect, next)) << int(effect);
        EXPECT_FALSE(BodyHold::IsHeld(next->Sceneling()));
        // Guns may inflate or shrink a body, so the root and each ragdoll part must be back at
        // their normal scale.
        EXPECT_NEAR(next->Sceneling()->LocalScale().y, 1, 0.15f);
        for (const auto& part : Ragdoll(next)->BodyParts())
            EXPECT_NEAR(part.transform->LocalScale().x, 1, 0.01f) << part.transform->Name();
        next->Despawn();
    }

    void ShootStandingPerson(const GunCase& gun) {
        const auto weapon = Weapons()->CurrentWeapon().As<IWeapon>();
        const auto person = Dummy({m_Lane, 0, gun.distance});
        LookAt(Hips(person) + Vector3::Up * 0.2f);
        if (ScreenshotFolder()) {
            // The photo should catch the gun in action: an automatic with 30 rounds is
            // photographed at 27 or fewer, one with 4 rounds or a single-shot gun after its first
            // round.
            const int enough = weapon->GetAmmo() - (weapon->IsAutomat() && weapon->GetAmmo() > 4 ? 3 : 1);
            Hold(Trigger);
            (void)StepUntil([&] { return weapon->GetAmmo() <= enough; }, 0.8f);
            Photo(gun.name.c_str(), {m_Lane + 2.3f, 1.7f, -0.9f}, {m_Lane, 1.2f, 2.4f});
        }
        // The hips are read again through the lambda, so the aim can follow a victim who is being
        // lifted or thrown.
        EXPECT_TRUE(FireUntil([&] { return Shows(gun.person, person); }, 15, [&] { return Hips(person); }));
        person->Despawn();
        ExpectWholeAgain(person);
    }

    void ShootCar(const GunCase& gun) {
        Vehicle car;
        // The car arrives through the callback, so `car` stays empty until that has run.
        director->GetManager<VehicleSpawner>()->SpawnVehicle(
            "Vehicle.Car", Origin + Vector3{m_Lane, 0, gun.distance + 1}, engine::Quaternion::Euler(0, 90, 0),
            [&](const Vehicle& spawned) { car = spawned; });
        // A failed ASSERT leaves only this method, and the test goes on with the lamp.
        ASSERT_TRUE(StepUntil([&] { return bool(car); }, 2));
        // Damage or a changed size left over from an earlier gun would show here, before the first
        // shot.
        EXPECT_EQ(car->Health()->GetCurrentHealth(), 1);
        EXPECT_EQ(car->Sceneling()->LocalScale(), Vector3::One);
        // The car settles first. Otherwise its own movement after spawning could pass for the
        // gun's work, as half a metre is enough for Moves.
        StepSeconds(0.5f);
        const Vector3 parked = car->Position();
        LookAt(parked + Vector3::Up * 0.6f);
        const auto hasWorked = [&] {
            return gun.car == ToCar::Moves ? Distance(car->Position(), parked) > 0.5f
                                           : car->Health()->GetCurrentHealth() < 1;
        };
        // The gun is still fired at the car, but the result is ignored.
        if (gun.car == ToCar::Spares)
            FireUntil(hasWorked, 1.5f);
        else
            EXPECT_TRUE(FireUntil(hasWorked, 9));
        car->Despawn();
    }

    void ShootProp(const GunCase& gun) {
        const auto lamp = Place("Assets/vehicles/street/lamp.blueprint.json", {m_Lane, 0, gun.distance});
        const auto item = lamp->FindComponent<BreakableItem>();
        item->Initialize(director);
        LookAt(lamp->Position() + Vector3::Up);
        // The component can disappear together with the lamp, so an empty reference also counts as
        // broken.
        const bool isBroken =
            FireUntil([&] { return !item || item->IsBroken(); }, FellsLamps.contains(gun.name) ? 6 : 1);
        EXPECT_TRUE(isBroken || !FellsLamps.contains(gun.name));

        if (lamp) lamp->DestroyNow();
    }

    /// He despawns, and the gun is put away, in the middle of the attack.
    void ShootLyingPersonAndInterrupt(const GunCase& gun) {
        // Kept from before the switch to Unarmed, so that the last check can ask about this very
        // gun.
        const auto weapon = Weapons()->CurrentWeapon();
        const auto person = Dummy({m_Lane, 0, gun.distance});
        // A push with ragdoll force lays him down, and the second that follows lets him come to
        // rest before the hips are aimed at.
        Ragdoll(person)->ApplyForce({0, 0, 1}, 30);
        StepSeconds(1);
        LookAt(Hips(person));
        // Less is asked of a shot at somebody on the ground: BeeGun, listed as Kills, only has to
        // hurt him.
        const ToPerson effect = gun.person == Kills || gun.person == Lifts ? Hurts : gun.person;
        const auto hasWorked = [&] { return !person->IsSpawned() || Shows(effect, person); }; // acid leaves only bones
        const auto chest = [&] { return Ragdoll(person)->GetBoneTransform(engine::HumanBone::Chest)->Position(); };
        const bool needsHimUpright = NeedStandingVictim.contains(gun.name);
        // RiotGun and BeeGun are fired for one second and pass whatever happens.
        EXPECT_TRUE(FireUntil(hasWorked, needsHimUpright ? 1 : 8, chest) || needsHimUpright) << "lying";
        FireUntil([] { return false; }, 0.3f);
        // The trigger stays down while the victim despawns and the gun is switched. Releasing it
        // earlier would end the attack normally and leave nothing to interrupt.
        Hold(Trigger);
        if (person->IsSpawned()) person->Despawn();
        StepFrames(2);
        hero->WeaponInventory()->SwitchWeapon(Record("Unarmed"));
        Hold(Trigger, false);
        ExpectWholeAgain(person);
        // The old gun may be gone or merely disarmed; both are fine.
        EXPECT_FALSE(weapon && weapon->IsArmed());
    }

    /// Away from the last gun's gas, frogs and debris.
    void ChangeLane() {
        // The lanes go 0, -10, -20, 20, 10 and then 0 again, so a place is used again only after
        // five guns.
        m_Lane = m_Lane < -15 ? 20 : m_Lane - 10;
        hero->SetPosition(Origin + Vector3{m_Lane, 0, 0});
        hero->Health()->HealToMaximum();
        StepSeconds(1);
    }

    float m_Lane = 0; ///< metres east of the origin
};

TEST_P(Catalogue, EachGunWorksOnPeopleCarsAndPropsAndLeavesNothingBehind) {
    const FrameRate rate(30);
    const std::vector<GunCase> guns = AllGuns();
    // Multiplying before dividing spreads the remainder, and each part ends where the next begins,
    // so no gun is missed or tested twice. With 52 guns, for example, the parts start at 0, 10,
    // 20, 31 and 41.
    const size_t first = guns.size() * GetParam() / Parts, end = guns.size() * (GetParam() + 1) / Parts;
    for (const GunCase& gun : std::span(guns).subspan(first, end - first)) {
        SCOPED_TRACE(gun.name);
        ASSERT_TRUE(Draw(gun.name));
        ShootStandingPerson(gun);
        ShootCar(gun);
        ShootProp(gun);
        ShootLyingPersonAndInterrupt(gun);
        // A dead hero could not fire the next gun, so the rest of this part is given up.
        ASSERT_TRUE(hero->IsAlive());
        ChangeLane();
    }
}

// The end of the range is excluded, so the parameters run from 0 to Parts - 1.
INSTANTIATE_TEST_SUITE_P(Guns, Catalogue, testing::Range(0, Parts));

}
