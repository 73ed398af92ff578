// Each attribute raised, and looked at where it acts. Those of fights, quests and courses, and what shows only in a
// cast, belong to the tests of those.
#include "activities/loot/RewardManager.h"
#include "activities/money/atm/QvATMNumbersController.h"
#include "activities/money/houses/HouseManager.h"
#include "activities/money/lockpicking/PlayerLockpicker.h"
#include "activities/money/stocks/InvestmentsSaveDataManager.h"
#include "activities/money/stocks/StockExchangeManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/catalogues/RewardsSettings.h"
#include "support/PowerStage.h"
#include "world/abilities/summons/AbilityThrowingAxe.h"
#include "world/abilities/summons/AbilityToxicFart.h"
#include "world/abilities/summons/GravitySummons.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnergyScript.h"
#include "world/jobs/MissionManager.h"
#include "world/player/RopeController.h"
#include "world/player/progression/AttributesManager.h"
#include "world/player/progression/ExperienceManager.h"

using namespace App;

namespace {

struct Bonus final : IAttributeModifier {
    explicit Bonus(AttributeData entry) : entry(entry) {}
    void GetModifiers(engine::List<const AttributeData*>& modifiers) const override { modifiers.Add(&entry); }
    AttributeData entry;
};

class AttributesInPlay : public PowerStage {
protected:
    void Check(AttributeType type, const std::function<float()>& read, float factor, float plus = 0) {
        const float before = read(), learned = AgentExtensions::GetAttributeValuePercentual(hero, type);
        const float base = before / (factor < 1 ? 1 - learned : 1 + learned); // percentages of several skills add up
        const Bonus bonus{{type, plus != 0 ? plus : 50, plus == 0}};
        hero->Attributes()->Register(&bonus);
        support::StepFrames();
        EXPECT_NEAR(read(), before + base * (factor - 1) + plus, 0.01f + before * 0.002f)
            << engine::EnumText(type) << ", before " << before;
        hero->Attributes()->Unregister(&bonus);
        support::StepFrames();
    }
    float Loss(DamageTypes kind) {
        const auto health = hero->Health();
        health->HealToMaximum();
        const float before = health->GetCurrentHealthNumeric();
        health->ApplyDamage(10, kind, {}, {}, 0);
        return before - health->GetCurrentHealthNumeric();
    }
    PlayerSaveEntity& Save() { return director->Saves()->playerSave; }
    float Earned(const std::function<void()>& work) {
        const int before = Save().Score.Value();
        work();
        return float(Save().Score.Value() - before);
    }
};

}

TEST_F(AttributesInPlay, EachActsWhereItShould) {
    using enum AttributeType;
    constexpr auto Damage = &Ability::GetFinalDamage, Range = &Ability::GetFinalRange,
                   Energy = &Ability::GetEnergyConsumation;
    const struct {
        AttributeType type;
        const char* power;
        float (Ability::*read)();
    } powers[] = {{LaserBeamDamage, "LaserBeam", Damage},
                  {LaserBeamRange, "LaserBeam", Range},
                  {LaserBeamEnergyCost, "LaserBeam", Energy},
                  {LightningBeamDamage, "LightningBeam", Damage},
                  {LightningBeamRange, "LightningBeam", Range},
                  {LightningBeamEnergyCost, "LightningBeam", Energy},
                  {FrostBeamDamage, "FrostBeam", Damage},
                  {FrostBeamRange, "FrostBeam", Range},
                  {FrostBeamEnergyCost, "FrostBeam", Energy},
                  {PlasmaBeamDamage, "PlasmaBeam", Damage},
                  {PlasmaBeamRange, "PlasmaBeam", Range},
                  {PlasmaBeamEnergyCost, "PlasmaBeam", Energy},
                  {TornadoDamage, "Tornado", Damage},
                  {TornadoEnergyCost, "Tornado", Energy},
                  {StormDamage, "Storm", Damage},
                  {StormEnergyCost, "Storm", Energy},
                  {BlackHoleEnergyCost, "BlackHole", Energy},
                  {BlackHoleProjectileEnergyCost, "FallingRock", Energy},
                  {AntigravitationEnergyCost, "ThrowObject", Energy},
                  {AntigravitationAOEEnergyCost, "LiftObjects", Energy},
                  {ShieldBarrierEnergyCost, "Shield", Energy},
                  {IceArrowsDamage, "IceArrows", Damage},
                  {IceArrowsEnergyCost, "IceArrows", Energy},
                  {FrostBombDamage, "FrostBomb", Damage},
                  {FrostBombEnergyCost, "FrostBomb", Energy},
                  {FreezingMineEnergyCost, "FreezingMine", Energy},
                  {SharkEnergyCost, "Shark", Energy},
                  {GolemRange, "Golem", Range},
                  {StoneFallEnergyCost, "StoneFall", Energy},
                  {CatchAndThrowEnergyCost, "CatchAndThrow", Energy},
                  {HookEnergyCost, "Hook", Energy},
                  {PortalEnergyCost, "Portal", Energy},
                  {AcidSphereEnergyCost, "AcidSphere", Energy},
                  {WaterBendingDamagePower, "WaterBending", Damage},
                  {WaterBendingEnergyCost, "WaterBending", Energy},
                  {WaterSnakeDamagePower, "WaterSnake", Damage},
                  {WaterSnakeEnergyCost, "WaterSnake", Energy},
                  {SkullDashDamagePower, "SkullDash", Damage},
                  {SkullDashEnergyCost, "SkullDash", Energy},
                  {HealingEnergyCost, "Healing", Energy}};
    for (const auto& [type, id, read] : powers) {
        ASSERT_TRUE(Slot(std::string("Ability.") + id)) << id;
        EXPECT_GT((power.Get()->*read)(), 0) << id;
        Check(type, [&] { return (power.Get()->*read)(); }, read == Energy ? 0.5f : 1.5f);
    }
    const auto slotted = [&](const char* id) { return Slot(std::string("Ability.") + id); };
    const auto hole = slotted("BlackHole").Cast<AbilityBlackHole>();
    Check(AbilityRadiusModifier, [&] { return 1 + hole->GetAbilityRadiusModifier(); }, 1.5f);
    const auto axe = slotted("ThrowingAxe").Cast<AbilityThrowingAxe>();
    Check(ThrowingAxeDamage, [&] { return 1 + axe->GetDamageModifier(); }, 1.5f);
    const auto gas = slotted("ToxicFart").Cast<AbilityToxicFart>();
    Check(ToxicFartPower, [&] { return 1 + gas->GetDamageMultiplier(); }, 1.5f);
    Check(ToxicFartDistance, [&] { return 1 + gas->GetDistanceMultiplier(); }, 1.5f);

    const auto health = hero->Health();
    const auto energy = hero->EnergyManager();
    Check(MaxHealth, [&] { return health->MaxHealth(); }, 1.5f);
    Check(MaxEnergy, [&] { return energy->MaxEnergy(); }, 1.5f);
    Check(EnergyRegeneration, [&] { return energy->GetRecoverySpeed(); }, 1.5f);
    Check(ClimbEnergyCost, [&] { return energy->GetClimbEnergy(); }, 1.5f);
    Check(RopeMovementSpeed, [&] { return 1 + hero->RopeController()->GetPullSpeedModifier(); }, 1.5f);
    for (const auto& [type, kind] : {std::pair(MeleeDamageResist, DamageTypes::Punch),
                                     {BulletDamageResist, DamageTypes::Shot},
                                     {LaserDamageResists, DamageTypes::Laser},
                                     {FlameDamageResists, DamageTypes::Burn},
                                     {AcidDamageResists, DamageTypes::Acid},
                                     {LightingDamageResists, DamageTypes::Electricity}})
        Check(type, [&] { return Loss(kind); }, 0.5f);
    health->HealToMaximum();

    for (const AttributeType price : {ClothesCost, WeaponsCost, SkatesCost, AirplaneCost})
        Check(price, [&] { return float(AgentExtensions::PriceFor(hero, 1000, price)); }, 1.5f);
    const auto houses = director->GetManager<HouseManager>();
    Check(HouseholdCost, [&] { return float(houses->GetPrice(1000)); }, 1.5f);

    const auto jobs = director->GetManager<MissionManager>();
    Check(
        JobReward,
        [&] {
            const int key = jobs->StartMission(MissionJobType::Transport, "", 0, {});
            jobs->SetRewards(key, 100);
            return float(jobs->GetRewards());
        },
        1.5f);
    const auto picker = hero->GetAgentComponent<PlayerLockpicker>();
    Check(
        LockpickingReward,
        [&] {
            return Earned([&] {
                picker->StartLockpicking(LockDifficulty::Easy, hero->Position(), {}, 100);
                picker->EndLockpicking(true);
            });
        },
        1.5f);
    Check(
        HackingReward,
        [&] {
            return Earned([&] {
                director->GetManager<RewardManager>()->AssignHackingReward(100, "");
                support::StepSeconds(0.6f);
                support::Press(engine::KeyCode::Escape);
            });
        },
        1.5f);
    const auto game = engine::Sceneling::Create("PIN game")->AddComponent<QvATMNumbersController>();
    Check(
        HackingTime, [&] { return game->Initialize(HackingCreditCardSettings{}, director), game->CountDown(); }, 1, 5);
    game->Sceneling()->DestroyNow();
    const auto exchange = ServiceLocator::Get<StockExchangeManager>();
    exchange->InitializeData();
    Check(InvestmentSlots, [&] { return float(exchange->AvailableSlotsQuantity()); }, 1, 2);
    Check(InvestmentReward, [] { return float(InvestmentsSaveDataManager::GetAmountWithSkillBonus(1000)); }, 1.5f);

    const auto experience = hero->ExperienceManager();
    Check(
        ExperienceBonus,
        [&] {
            const int before = experience->Experience();
            experience->AddCustomExperience(100);
            return float(experience->Experience() - before);
        },
        1.5f);
}
