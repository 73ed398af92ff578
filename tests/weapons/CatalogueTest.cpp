#include "Armoury.h"
#include "agents/BodyHold.h"
#include "agents/HumanFireManager.h"
#include "agents/StatusEffectsManager.h"
#include "engine/render/Camera.h"

namespace {

using namespace App;
using namespace support;
using engine::Ref, engine::Vector3;

/// What a gun does to a person, besides anything else.
enum class ToPerson { Hurts, Kills, Fells, Lifts, Afflicts, Ignites, Swallows };
/// `Spares` is not checked: the gun does little to an empty car that no spawner knows of.
enum class ToCar { Damages, Moves, Spares };

struct GunCase {
    const char* name;
    ToPerson person;
    ToCar car = ToCar::Damages;
    float distance = 9; ///< metres
};

using enum ToPerson;
const GunCase Guns[] = {
    {"Pistol", Kills},
    {"M92", Kills},
    {"Revolver", Kills},
    {"Uzi", Kills},
    {"MP5", Kills},
    {"Cq16", Kills},
    {"Qk47", Kills},
    {"Carbine", Kills},
    {"Shotgun", Kills},
    {"D46Shotgun", Kills},
    {"M98", Kills},
    {"Minigun", Kills},
    {"SmartSMG", Kills},
    {"Rpg", Kills, ToCar::Damages, 14},
    {"Guardian", Kills, ToCar::Damages, 14},
    {"Thumper", Afflicts, ToCar::Spares},
    {"Pulser", Kills},
    {"Eliminator", Fells},
    {"Lasermatic", Kills},
    {"SnowGun", Afflicts},
    {"ToxicGun", Ignites},
    {"Vulcan", Kills},
    {"Crossbow", Kills},
    {"BalloonGun", Lifts, ToCar::Spares},
    {"HeavenGun", Lifts},
    {"KittyGunAuto", Hurts},
    {"CatGun", Afflicts},
    {"BubbleGun", Hurts},
    {"BigLaser", Kills},
    {"Terminator", Ignites, ToCar::Damages, 4},
    {"FireExtinguisher", Hurts, ToCar::Spares, 4},
    {"RocketLauncher", Fells, ToCar::Damages, 14},
    {"M202", Kills, ToCar::Spares, 14},
    {"GrenadeLauncher", Kills, ToCar::Damages, 12},
    {"PlasmaLauncher", Kills, ToCar::Damages, 14},
    {"RiotGun", Afflicts, ToCar::Spares},
    {"ParasiteGun", Kills},
    {"FrogGun", Hurts},
    {"SonicGun", Fells},
    {"GravityGun", Kills, ToCar::Moves},
    {"VX102", Kills},
    {"HeadCracker", Kills},
    {"Infector", Afflicts, ToCar::Spares},
    {"BeeGun", Kills, ToCar::Spares},
    {"KittyGun", Fells},
    {"PigGun", Fells, ToCar::Moves},
    {"AcidGun", Kills},
    {"ElectricPistol", Fells},
    {"Flamethrower", Ignites},
    {"Fuser", Kills},
    {"InflateBeam", Kills},
    {"VacuumGun", Swallows, ToCar::Moves},
    {"TechnoGun", Afflicts},
};

void PrintTo(const GunCase& gun, std::ostream* out) { *out << gun.name; }

class Catalogue : public Armoury, public testing::WithParamInterface<GunCase> {
protected:
    bool Shows(ToPerson effect, const Ref<Agent>& person) const {
        const auto fire = person->FindComponent<HumanFireManager>();
        switch (effect) {
        case Hurts: return person->Health()->GetCurrentHealth() < 1;
        case Kills: return !person->IsAlive();
        case Fells: return Ragdoll(person)->Ragdolled();
        case Lifts: return Hips(person).y > Origin.y + 2;
        case Afflicts:
            return director->StatusEffectsManager()->GetActiveEffectOnTarget(person) ||
                   person->Animator()->Integer(engine::Name("Choke")) != 0;
        case Swallows: return !person->Sceneling()->IsActive();
        case Ignites: return fire->IsBurning() || fire->IsBurningByAcid();
        }
        return false;
    }

    /// From beside the hero, as the shot is under way.
    void Photo() const {
        if (!ScreenshotFolder()) return;
        const auto object = engine::Sceneling::Create("photographer");
        object->SetPose(Origin + Vector3{2.3f, 1.7f, -0.9f}, engine::Quaternion::Look({-2.3f, -0.5f, 3.3f}));
        object->AddComponent<engine::Camera>()->SetOrder(10);
        Screenshot(GetParam().name);
        object->Destroy();
    }

    /// A pooled body carries nothing over from the gun that hit its last user.
    void ExpectNextPersonWhole() {
        const auto next = Dummy({-20, 0, -10});
        StepSeconds(1.5f);
        for (const ToPerson effect : {Hurts, Fells, Lifts, Afflicts, Ignites})
            EXPECT_FALSE(Shows(effect, next)) << int(effect);
        EXPECT_FALSE(BodyHold::IsHeld(next->Sceneling()));
        EXPECT_NEAR(next->Sceneling()->LocalScale().y, 1, 0.15f);
        for (const auto& part : Ragdoll(next)->BodyParts())
            EXPECT_NEAR(part.transform->LocalScale().x, 1, 0.01f) << part.transform->Name();
        next->Despawn();
    }
};

TEST_F(Armoury, EveryGunOfTheCatalogueIsInTheTable) {
    std::set<std::string> names;
    for (const WeaponSettingsItem& record : SettingsManager::WeaponSettings()->Items())
        if (IsGun(record.m_GunType)) names.insert(record.ID());
    for (const GunCase& gun : Guns) EXPECT_EQ(names.erase(std::string("Weapon.") + gun.name), 1u) << gun.name;
    EXPECT_EQ(names, std::set<std::string>());
}

TEST_P(Catalogue, WorksOnPeopleAndCarsAndLeavesNothingBehind) {
    const FrameRate rate(30);
    const GunCase& gun = GetParam();
    const auto weapon = Draw(gun.name);
    ASSERT_TRUE(weapon);

    auto person = Dummy({0, 0, gun.distance});
    LookAt(Hips(person) + Vector3::Up * 0.2f);
    if (ScreenshotFolder()) {
        const int ammo = weapon->GetAmmo() + weapon->GetAmmoReserve();
        FireUntil([&] { return weapon->GetAmmo() + weapon->GetAmmoReserve() < ammo - (weapon->IsAutomat() ? 2 : 0); },
                  0.8f);
        Hold(Trigger);
        Photo();
    }
    EXPECT_TRUE(FireUntil([&] { return Shows(gun.person, person); }, 15, [&] { return Hips(person); }))
        << "health " << person->Health()->GetCurrentHealth();
    Screenshot(std::string("hit_") + gun.name);
    person->Despawn();
    StepSeconds(0.5f);
    ExpectNextPersonWhole();

    const auto car = SpawnVehicle("Vehicle.Car", {0, 0, gun.distance + 1}, 90);
    StepSeconds(0.5f);
    const Vector3 parked = car->Position();
    LookAt(parked + Vector3::Up * 0.6f);
    const bool hasWorked = FireUntil(
        [&] {
            return gun.car == ToCar::Moves ? Distance(car->Position(), parked) > 0.5f
                                           : car->Health()->GetCurrentHealth() < 1;
        },
        gun.car == ToCar::Spares ? 1.5f : 9);
    EXPECT_TRUE(hasWorked || gun.car == ToCar::Spares);
    car->Despawn();
    StepSeconds(0.5f);

    // Somebody who lies on the ground; he despawns, and the gun is put away, in the middle of the attack.
    person = Dummy({0, 0, gun.distance});
    Ragdoll(person)->ApplyForce({0, 0, 1}, 30);
    StepSeconds(1);
    LookAt(Hips(person));
    FireUntil([] { return false; }, 0.9f);
    Hold(Trigger);
    person->Despawn();
    StepFrames(2);
    hero->WeaponInventory()->SwitchWeapon(Record("Unarmed"));
    Hold(Trigger, false);
    StepSeconds(0.5f);
    EXPECT_FALSE(weapon && weapon->IsArmed());
    ExpectNextPersonWhole();
    EXPECT_TRUE(hero->IsAlive());
}

INSTANTIATE_TEST_SUITE_P(Guns, Catalogue, testing::ValuesIn(Guns), testing::PrintToStringParamName());

}
