/*
 * Tests how health changes and who hears about it: direct damage, death, armour, skills, weapon
 * settings and hits arriving through hit zones. The fixture builds one patient with 100 points and
 * writes each damage, death and reset into a string, in the order they happen. Told returns that
 * string and empties it, so a check covers just the events since the last one. The numbers in it
 * are what is left after armour and resistances.
 */
#include "world/characters/damage/Health.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "util/SmallScene.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/damage/Armor.h"
#include "world/characters/damage/HitZoneManagers.h"
#include "world/player/progression/AttributesManager.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/DamageableParts.h"
#include "world/weapons/IDamageBlocker.h"

using namespace App;
using engine::Payload;
using engine::Ref;

namespace {

// Owns its attributes and also lists them as an agent component, so that the skills a test
// registers belong to the same object the rest of the agent uses.
struct Patient final : Agent {
    ENGINE_TYPE(Patient)
public:
    bool IsGrounded() const override { return true; }
    Ref<AttributesManager> Attributes() const override { return attributes.get(); }
    void GetAgentComponents(engine::List<Ref<IAgentComponent>>& components) override {
        components.Add(attributes.get());
    }
    std::unique_ptr<AttributesManager> attributes = std::make_unique<AttributesManager>();
};
struct Bonus final : IAttributeModifier {
    // Hands out pointers into entries, which hold only as long as the vector does not grow. Fill
    // it before registering.
    void GetModifiers(engine::List<const AttributeData*>& modifiers) const override {
        for (const AttributeData& entry : entries) modifiers.Add(&entry);
    }
    std::vector<AttributeData> entries;
};
// Blocks exactly one amount, 1001, so that all other hits in these tests pass through unhindered.
struct Shield final : engine::Component, IDamageBlocker {
    ENGINE_TYPE(Shield)
    bool IsDamageBlocked(float damage) override { return damage == 1001; }
};

}

ENGINE_DESCRIBE(App::SmallSceneRoot) {}
ENGINE_DESCRIBE(Patient) {}
ENGINE_DESCRIBE(Shield) {}

namespace {

struct HealthTest : SmallScene {
    HealthTest() {
        Run();
        patient = AddFrom(R"({
            "layer": "Enemy", "components": {"Patient": {}, "Health": {"maxHealth": 100}, "Armor": {"armorMesh": "#vest"}, "Shield": {}, "AgentHitZoneManager": {}, "EnergyScript": {}},
            "children": {"vest": {}, "hand": {"components": {"BodyPartHitZone": {}}}}})")
                      ->FindComponent<Patient>();
        health = patient->FindComponent<Health>();
        hero->SetTag(Tags::Player);
        // The armour is part of the save data, so it is set to zero before the patient is
        // initialised; otherwise it could soak up the first hits.
        Wear(0);
        patient->Initialize(director, {}, {});
        // The listeners are added after Initialize, so the record starts empty. The cap keeps the
        // largest float, used for instant kills, from overflowing the integer that lround returns.
        health->OnDamage().Add(health.Get(), [this](float damage, DamageTypes, const Ref<engine::Sceneling>&, float) {
            told += std::to_string(std::lround(std::min(damage, 1e6f))) + ' ';
        });
        health->OnDie().Add(health.Get(), [this](const Ref<Health>&, const Ref<engine::Sceneling>&, DamageTypes,
                                                 float) { told += "dead "; });
        health->OnResetHeal().Add(health.Get(), [this] { told += "healed "; });
    }
    FloatSaveProperty& Saved() { return data.Saves()->playerSave.Armor; }
    void Wear(float armour) { Saved().SetValue(armour), Saved().Save(); }
    // The attacker is always the hero, whose tag therefore decides whether the player did it.
    void Hit(float damage, DamageTypes kind = DamageTypes::Shot, const Payload& weapon = {}) {
        health->ApplyDamage(damage, kind, hero, weapon, 1);
    }
    std::string Told() { return std::exchange(told, {}); }
    int Points() { return int(std::round(health->GetCurrentHealthNumeric())); }

    Ref<Patient> patient;
    Ref<Health> health;
    Ref<engine::Sceneling> hero = engine::Sceneling::Create("hero");
    std::string told;
};

}

TEST_F(HealthTest, DeathFiresOnceAndOnlyAResetRevives) {
    EXPECT_FALSE(health->AttackedRecently(5));
    Hit(30, DamageTypes::Punch);
    EXPECT_TRUE(!health->WasShot && health->AttackedRecently(5));
    // A hit without damage is still reported and still marks the patient as shot.
    Hit(0);
    EXPECT_TRUE(health->WasShot);
    health->Heal(500);
    // Heal stops at the maximum and raises no event of its own.
    EXPECT_EQ(Points(), 100);
    health->ResetHealth(1.5f); // as after a booster of the maximum
    // Health above the maximum is kept: healing neither adds to the 150 nor cuts them back to 100.
    health->Heal(10);
    EXPECT_EQ(Points(), 150);
    EXPECT_EQ(Told(), "30 0 healed ");
    Hit(50);
    // A squash that is not deadly costs 60 of the 100 points left. Repeated at once it is reported
    // as 0, and with true it takes the remaining 40.
    health->Squash(false, DamageTypes::TankSquash);
    EXPECT_EQ(Points(), 40);
    health->Squash(false, DamageTypes::TankSquash);
    health->Squash(true, DamageTypes::TankSquash);
    // None of these three does anything to a dead patient, so the record ends with a single death,
    // and the damage type of the squash stays.
    Hit(10), health->Heal(10), health->Kill(hero, DamageTypes::Ability, 0);
    EXPECT_EQ(Told(), "50 60 0 40 dead ");
    EXPECT_TRUE(health->Dead() && !patient->IsAlive() && health->DeathDamageType == DamageTypes::TankSquash);
    patient->Resurrect(0.5f);
    EXPECT_EQ(Told(), "healed ");
    EXPECT_EQ(Points(), 50);
    health->IsBoss = true;
    // A boss ignores Kill, and laser immunity stops the laser, but neither helps against ordinary
    // damage that is large enough.
    health->Kill(hero, DamageTypes::Ability, 0);
    health->IsLaserImmunity = true;
    Hit(500, DamageTypes::Laser);
    EXPECT_EQ(Points(), 50);
    Hit(std::numeric_limits<float>::max());
    EXPECT_TRUE(health->Dead());
    // Besides refilling health, this forgets the shot, the type of death and the time of the last
    // attack.
    patient->ResetComponents();
    EXPECT_TRUE(Points() == 100 && !health->WasShot && health->DeathDamageType == DamageTypes::None &&
                !health->AttackedRecently(5));
}

TEST_F(HealthTest, LethalDamageFromAListenerDoesNotKillTwice) {
    health->OnDamage().Add(patient.Get(), [this](float damage, DamageTypes, const Ref<engine::Sceneling>&, float) {
        // The limit of 100 keeps the inner hit of 7 from calling itself again.
        if (damage > 100) Hit(7);
    });
    Hit(120);
    // The inner hit is told first and brings the one death; the outer 120 follows without a
    // second. This order needs the listener added here to be called before the fixture's.
    EXPECT_EQ(Told(), "7 dead 120 ");
}

TEST_F(HealthTest, DeathMessageCarriesKillerAndDamageType) {
    std::string news;
    const auto hear = [&](const auto& id, auto told) { ServiceLocator::SubscribeMessage(id, health.Get(), told); };
    hear(MessageID::Achievements::AddProgress, [&](const Payload&, const Payload& id, const Payload& count) {
        news += id.ValueOr<std::string>("?") + '+' + std::to_string(count.ValueOr(0)) + ' ';
    });
    hear(MessageID::Challenges::AddProgress,
         [&](const Payload&, const Payload& deed) { news += engine::EnumText(*deed.Value<ChallengeType>()) + ' '; });
    // All three parts must match for the word died: the health as sender, the patient, and the
    // hero as killer.
    hear(MessageID::Agent::Died, [&](const Payload& sender, const Payload& who, const Payload& killer) {
        news += sender.As<Health>() == health && who.As<Agent>() == patient && killer.As<engine::Sceneling>() == hero
                    ? "died "
                    : "? ";
    });
    // Revives the patient, kills him again and returns only the messages this death caused.
    const auto dies = [&](DamageTypes kind, const Payload& weapon = {}) {
        health->ResetStates();
        Hit(1000, kind, weapon);
        return std::exchange(news, {});
    };
    EXPECT_EQ(dies(DamageTypes::Shot, GunType::BeeGun), "kill_people+1 died KillPeopleWithBeeGun ");
    EXPECT_EQ(dies(DamageTypes::Punch), "kill_people+1 beat_people+1 died ");
    EXPECT_EQ(dies(DamageTypes::Laser), "kill_people+1 kill_people_fire+1 died ");
    // Without the player's tag the acid death still brings achievement progress but no Died
    // message. Kill by ability does the opposite: Died is sent and no progress counted.
    hero->SetTag(Tags::Untagged);
    EXPECT_EQ(dies(DamageTypes::Acid), "kill_people+1 kill_people_acid+1 ");
    health->ResetStates();
    health->Kill(hero, DamageTypes::Ability, 0);
    EXPECT_EQ(std::exchange(news, {}), "died ");
    health->Sceneling()->SetLayer(Layers::Default);
    hero->SetTag(Tags::Dog);
    EXPECT_EQ(dies(DamageTypes::Bite), "kill_people+1 ");
}

TEST_F(HealthTest, ArmourAbsorbsDamageFirst) {
    const auto vest = patient->Sceneling()->FindChild("vest");
    EXPECT_FALSE(vest->IsActive());
    Wear(2); // bought
    EXPECT_TRUE(vest->IsActive());
    // Armour absorbs 200 points per unit, so 100 damage lowers 2 to 1.5 and is told as 0. The
    // blocked hit after it costs no armour and is not told at all.
    Hit(100);
    Hit(1001); // the shield's
    EXPECT_TRUE(Told() == "0 " && Saved().Value() == 1.5f && Points() == 100);
    Wear(0.3f);
    // 0.3 units absorb 60 points, the other 40 reach health, and the empty vest disappears.
    Hit(100);
    EXPECT_TRUE(Told() == "40 " && Saved().Value() == 0 && Points() == 60 && !vest->IsActive());
}

TEST_F(HealthTest, SkillsRaiseHitPoints) {
    Bonus bonus;
    using enum AttributeType;
    for (const auto& [type, percent] :
         {std::pair{MaxHealth, 50.0f}, {BulletDamageResist, 25.0f}, {MeleeDamageResist, 120.0f}, {MaxEnergy, 50.0f}})
        bonus.entries.push_back({type, percent, true});
    Hit(50);
    EXPECT_EQ(Told(), "50 ");
    patient->attributes->Register(&bonus);
    // A higher maximum does not heal: the patient stays at 50 of now 150 points.
    EXPECT_TRUE(health->MaxHealth() == 150 && Points() == 50);
    health->HealToMaximum();
    // Resistances depend on the damage type. 25 percent turns the shot of 40 into 30, 120 percent
    // stops the punch at 0 instead of healing, and the bite is not reduced.
    Hit(40);
    Hit(40, DamageTypes::Punch);
    Hit(40, DamageTypes::Bite);
    EXPECT_EQ(Told(), "30 0 40 ");
    EXPECT_EQ(Points(), 80);

    const auto energy = patient->FindComponent<EnergyScript>();
    patient->Spawn({}, {}, false);
    EXPECT_EQ(energy->CurrentEnergy(), 150);
    // Flying takes 20 of the 150 energy. Recovery pauses in the step that used it; after that it
    // is 5 percent of the maximum per second, or 0.375 in one step.
    energy->ConsumeFlyEnergy(1, false);
    Step();
    EXPECT_EQ(energy->CurrentEnergy(), 130); // not while it is used
    Step();
    EXPECT_NEAR(energy->CurrentEnergy(), 130 + 150 * 0.05f * 0.05f, 0.001f);
    // Asking for more than there is empties the energy without going below zero.
    energy->ConsumeEnergy(1000);
    EXPECT_TRUE(energy->GetCurrentEnergy() == 0 && !energy->CanStartClimbingFromGliding());
}

TEST_F(HealthTest, FriendlinessFollowsAgentKind) {
    // A template argument cannot be passed to a lambda in a plain call, so the type travels inside
    // an empty type_identity value.
    const auto make = []<class T>(std::type_identity<T>) -> Ref<Agent> {
        return engine::Sceneling::Create("")->AddComponent<T>();
    };
    const auto guard = make(std::type_identity<CopQuestGuardAgent>()),
               gangster = make(std::type_identity<GangsterEnemyAgent>()),
               citizen = make(std::type_identity<CivilianEnemyAgent>()), animal = make(std::type_identity<Animal>());
    // Each relation that could depend on the order is listed both ways. A missing agent is
    // nobody's friend.
    const struct {
        Ref<Agent> a, b;
        bool areFriends;
    } cases[] = {{guard, gangster, false}, {gangster, guard, false}, {citizen, gangster, true},
                 {animal, patient, true},  {patient, animal, true},  {patient, citizen, false},
                 {{}, citizen, false},     {citizen, {}, false}};
    for (const auto& one : cases) EXPECT_EQ(AgentExtensions::IsFriend(one.a, one.b), one.areFriends) << &one - cases;
}

TEST_F(HealthTest, HitDataComesFromWeaponSettings) {
    WeaponSettingsItem gun;
    WeaponDamageSettings& damage = gun.m_WeaponDamage;
    damage.m_HumanDamage.m_Damage = 40;
    damage.m_HumanDamage.m_AIDamageOverride = 10;
    damage.m_VehicleDamage.m_Damage = 60;
    damage.m_VehicleDamage.m_AIDamageOverride = 0;
    const auto hit = [&](bool isPlayer, engine::Vector3 direction = {}) {
        return HitData::GetHitData({}, &gun, hero, isPlayer, {3, 1, 4}, {}, direction);
    };
    // The AI override replaces the damage when someone other than the player shoots, 10 instead of
    // 40. An override of zero counts as unset, so the vehicle damage stays 60.
    EXPECT_TRUE(hit(true).AgentDamage == 40 && hit(false).AgentDamage == 10 && hit(false).VehicleDamage == 60);
    // Without a given direction it runs from the attacker to the hit point, with the height
    // dropped and the length kept. A given direction is used unchanged.
    EXPECT_EQ(hit(true).Direction, engine::Vector3(3, 0, 4));
    EXPECT_EQ(hit(true, engine::Vector3::Up).Direction, engine::Vector3::Up);
    damage.m_IsDamagePerSecond = true;
    // Damage per second is scaled by the length of the step: 40 times 0.05 makes 2.
    Step(1, 0.05);
    EXPECT_NEAR(hit(true).AgentDamage, 2, 0.001f);
    damage.m_HumanDamage.m_IsInstantKill = true;
    // Instant kill wins over the scaling by time, which is still switched on.
    EXPECT_EQ(hit(true).AgentDamage, std::numeric_limits<float>::max());
}

namespace {

struct Gun final : engine::Object, IHitZoneListener<Agent>, IHitZoneListener<VehicleComponents> {
    // Notes the health at the moment of the call, which shows whether the listener is told before
    // or after the damage.
    void HitZoneHit(const Ref<Agent>& owner, const Ref<HitZone>&, const HitData&) override {
        met += "person " + std::to_string(int(owner->Health()->GetCurrentHealthNumeric())) + ' ';
    }
    void HitZoneHit(const Ref<VehicleComponents>&, const Ref<HitZone>&, const HitData&) override { met += "car "; }
    HitData Shot(const Ref<engine::Sceneling>& attacker) {
        return HitData::GetHitData(Ref<IHitZoneListener<>>(this), &settings, attacker, true, {}, {},
                                   engine::Vector3::Forward);
    }
    WeaponSettingsItem settings;
    std::string met;
};

}

TEST_F(HealthTest, HitZonesForwardHitsToTheirOwner) {
    Gun gun;
    const auto hand = patient->FindInChildren<HitZone>();
    EXPECT_TRUE(hand->Hit(gun.Shot(hero)));
    // The weapon's default damage is 30, yet the listener saw 100 points, so it is told before the
    // damage is applied.
    EXPECT_TRUE(Told() == "30 " && gun.met == "person 100 ");
    gun.settings.m_WeaponDamage.m_HumanDamage.m_IsHeat = true;
    hand->Hit(gun.Shot(hero));
    // Heat does not count as a hit on health, so no damage is told.
    EXPECT_EQ(Told(), "");
    // A zone that belongs to nobody turns the hit down.
    EXPECT_FALSE(engine::Sceneling::Create("wall")->AddComponent<HitZone>()->Hit(gun.Shot(hero)));

    const auto car = AddFrom(R"({
        "components": {"VehicleComponents": {"health": "#/Health"}, "Health": {"maxHealth": 100}, "VehicleHitZoneManager": {}, "VehicleHitZone": {}, "Body": {"m_UsesGravity": false}},
        "children": {"door": {"components": {"DropOff": {}, "DropOffVehicleHitZone": {"m_DropOff": "#door/DropOff"}}}}})");
    const auto hub = car->FindComponent<VehicleComponents>();
    hub->Initialize(SettingsManager::VehicleSettings()->GetSettings("Vehicle.Car"), director, {}, false);
    gun.met.clear();
    gun.settings.m_WeaponDamage.m_VehicleDamage.m_HitForce = 5;
    const auto door = car->FindInChildren<DropOffVehicleHitZone>();
    // The attached door passes its 30 damage on to the car. Once it is off, the car stays at 70,
    // though the weapon's listener still hears of the hit.
    for (const bool isOff : {false, true}) {
        door->DropOff()->isDroppedOff = isOff;
        door->Hit(gun.Shot(hero));
        EXPECT_EQ(hub->health->GetCurrentHealthNumeric(), 70);
    }
    car->FindComponent<VehicleHitZone>()->Hit(gun.Shot(hero));
    EXPECT_EQ(gun.met, "car car car ");
    EXPECT_EQ(hub->health->GetCurrentHealthNumeric(), 40);
    // The hit force only shows in the body's velocity after a physics step, along the direction of
    // the shot.
    Step();
    EXPECT_GT(car->FindComponent<engine::Body>()->Velocity().z, 1);
}

TEST_F(HealthTest, DummyZoneOnlyRaisesItsEvent) {
    Gun gun;
    const auto dummy = AddFrom(R"({"components": {"DummyHitZoneObject": {"m_SurfaceType": "Metal"}, "HitZone": {}}})")
                           ->FindComponent<DummyHitZoneObject>();
    int hits = 0;
    // Hit on the dummy is a callback to be filled in, unlike the method of the same name on the
    // zone. It receives the dummy itself.
    dummy->Hit = [&](const Ref<DummyHitZoneObject>& it) { hits += it == dummy; };
    dummy->Initialize({});
    // With neither an agent nor a vehicle behind it, the zone still accepts the hit, because the
    // initialised dummy answers for it.
    EXPECT_TRUE(dummy->FindComponent<HitZone>()->Hit(gun.Shot(hero)) && hits == 1);
}
