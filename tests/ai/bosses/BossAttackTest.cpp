/*
 * Plays the bosses' special attacks one by one and checks that the hero has time to react, is
 * hurt, and that the attack ends. Summon has to succeed first, since it fills the boss that nearly
 * everything else goes through; Perform then forces one attack, and the blackboard tells when it
 * is over. BossAttack runs a table of attacks through the same two tests. The others look at
 * single abilities such as the tails, the burrow and the shield, and the last one checks the logic
 * of conditions without a boss.
 */
#include "ai/bosses/BossArena.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Text.h"
#include "foundation/app/Layers.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/ai/machines/bosses/BossDebug.h"
#include "world/ai/machines/bosses/attacks/BossTailController.h"
#include "world/ai/machines/bosses/attacks/BossTailsManager.h"
#include "world/ai/machines/bosses/hazards/BossAreaDamage.h"
#include "world/projectiles/effects/GameplayEffect.h"

namespace {

using namespace App;
using namespace support;
using engine::Vector3;

// One row of the table. The names must match the id of an altar and the text of an attack exactly,
// as they are looked up by comparison.
struct AttackCase {
    const char *boss, *attack;
    float distance; ///< metres
};

class BossAttack : public BossArena, public testing::WithParamInterface<AttackCase> {
protected:
    // A meteor's blast deals no damage of its own: it hurts the hero only when it sets him on fire.
    float& igniteChance = SettingsManager::WeaponSettings()
                              ->Find("Explosions.VehicleExplosion")
                              ->m_WeaponDamage.m_HumanDamage.m_IgniteChance;
    // The settings are shared and the reference points into them, so the old chance is kept here
    // and put back by the destructor. The reference has to be declared first, because members are
    // initialised in that order.
    const float authoredChance = std::exchange(igniteChance, 1.0f);
    ~BossAttack() override { igniteChance = authoredChance; }
};

TEST_P(BossAttack, WindsUpHurtsTheHeroAndEnds) {
    const std::string name = GetParam().attack;
    ASSERT_NO_FATAL_FAILURE(Summon(GetParam().boss, GetParam().distance));
    const Vector3 side{13, 5, -12}, middle{0, 2.5f, GetParam().distance / 2 - 9};
    for (auto&& [id, ability] : boss->Abilities) ability.spread = std::min(ability.spread, 1.5f); // or all may miss
    Perform(name);
    // Still within the wind-up, so the hero must be unhurt at this point.
    StepSeconds(0.65f);
    Photo((name + "-1").c_str(), side, middle);
    EXPECT_EQ(hero->Health()->GetCurrentHealth(), 1) << "no time to react";
    EXPECT_TRUE(StepUntil([&] { return hero->Health()->GetCurrentHealth() < 1; }, 8));
    // Damage alone does not say where it came from. This and the next check rule out an ordinary
    // blow and another special attack.
    EXPECT_FALSE(AI().Blackboard()->IsAttacking) << "a melee blow did it";
    EXPECT_TRUE(!AI().Blackboard()->IsSpecialAttack() || AI().Blackboard()->ActiveSpecialAttack() == Special(name))
        << "the next special attack did it";
    Photo((name + "-2").c_str(), side, middle);
    EXPECT_TRUE(StepUntil([&] { return !AI().Blackboard()->IsSpecialAttack(); }, 5));
    StepSeconds(0.5f);
    // The attack must leave nothing behind: the boss has to be on the ground again, with its body
    // no longer moved by physics.
    EXPECT_TRUE(boss->Rigidbody()->IsKinematic());
    EXPECT_TRUE(boss->IsGrounded());
}

TEST_P(BossAttack, MissesWhoLeavesTheRingAroundIt) {
    const std::string name = GetParam().attack;
    if (name != "Grab" && name != "Petrify" && name != "ShockWave") return; // others follow him until the launch
    // Summoned far off, so that it cannot strike while the hero turns round. It is warped to the
    // distance of the attack only just before it begins.
    ASSERT_NO_FATAL_FAILURE(Summon(GetParam().boss, 50));
    // He looks away from the boss, so that holding W takes him out of the ring.
    LookAt(hero->Position() + Vector3::Back * 50 + Vector3::Up * 1.5f);
    boss->NavMeshAgent()->Warp(hero->Position() + Vector3::Forward * GetParam().distance);
    Perform(name);
    // A short pause stands for the time a player needs to notice the attack.
    StepSeconds(0.4f);
    Hold(engine::KeyCode::LeftShift);
    Hold(engine::KeyCode::W);
    EXPECT_TRUE(StepUntil([&] { return !AI().Blackboard()->IsSpecialAttack(); }, 5));
    Hold(engine::KeyCode::W, false);
    Hold(engine::KeyCode::LeftShift, false);
    EXPECT_EQ(hero->Health()->GetCurrentHealth(), 1);
    EXPECT_FALSE(Ragdoll(hero)->Ragdolled());
}

// The attack names become the names of the tests, so each must occur once and consist of letters
// and digits.
INSTANTIATE_TEST_SUITE_P(Bosses, BossAttack,
                         testing::Values(AttackCase{"karcinomorph", "Grab", 5},
                                         AttackCase{"karcinomorph", "AcidSpray", 11},
                                         AttackCase{"golem", "Meteors", 18}, AttackCase{"golem", "Petrify", 8},
                                         AttackCase{"golem", "ShockWave", 6}, AttackCase{"cinderbull", "Stampede", 18},
                                         AttackCase{"cinderbull", "Pounce", 13},
                                         AttackCase{"cinderbull", "Fireballs", 18}),
                         [](const auto& each) { return each.param.attack; });

TEST_F(BossArena, DebugOverlayStepsRoundTheAttacksAndOutlivesTheBoss) {
    ASSERT_NO_FATAL_FAILURE(Summon("golem", 20));
    const auto overlay = engine::Sceneling::Create("overlay")->AddComponent<BossDebug>();
    // The overlay is built in code, so its nine text references are empty and have to be filled
    // before Init.
    for (auto* text : {&overlay->TargetText, &overlay->SpecialAttackText, &overlay->sharedHeaders,
                       &overlay->sharedValues, &overlay->DebugedSpecialAttackText,
                       &overlay->DebugedSpecialAttack_ForcedCond, &overlay->DebugedSpecialAttack_AttackCond,
                       &overlay->ConsoleForceCond_tostr, &overlay->ConsoleAttackCond_tostr})
        *text = engine::Sceneling::Create("text")->AddComponent<engine::Text>();
    overlay->Init(AI().Targets(), AI().SpecialAttacksManager(), AI().Blackboard());
    // One step back from the first attack wraps round to the last, and the step forward further
    // down wraps to index 0.
    overlay->PreviousSpecAttack();
    overlay->SetDebugAttack();
    StepFrames(2);
    EXPECT_EQ(AI().SpecialAttacksManager()->debugSpecialAttack, boss->SpecialAttacks.Last());
    EXPECT_TRUE(overlay->ConsoleAttackCond_tostr->GetText().starts_with("  [And] : "));
    overlay->NextSpecAttack();
    EXPECT_EQ(overlay->debugedSpecAttack, 0);
    // The overlay still refers to the boss, and the frames that follow show whether it copes with
    // its absence.
    Manager()->DespawnBosss();
    StepFrames(3);
}

TEST_F(BossArena, TailChewsTheHeroHealsTheBossAndLetsHimGetUp) {
    ASSERT_NO_FATAL_FAILURE(Summon("karcinomorph", 5));
    // At full health there would be nothing to heal. From one half, the rise above 0.505 further
    // down can be seen.
    boss->Health()->ResetHealth(0.5f);
    Perform("Grab");
    ASSERT_TRUE(StepUntil([&] { return hero->Health()->GetCurrentHealthNumeric() < 530; }, 4));
    EXPECT_LT(Distance(Hips(hero), boss->Sceneling()->FindChild("mouth")->Position()), 1.5f);
    Photo("Grab-3", {9, 3, -12}, {0, 2.5f, -5});
    const auto tails = boss->FindComponent<BossTailsManager>();
    for (const auto& tail : tails->Tails()) EXPECT_LE(tail->IKTargetAreaDamage()->Damage, 25);
    ASSERT_TRUE(StepUntil([&] { return !tails->IsUsed(); }, 3));
    EXPECT_GT(boss->Health()->GetCurrentHealth(), 0.505f);
    // The hero may still lie there as a ragdoll, and he has to get up even though the boss is
    // gone.
    Manager()->DespawnBosss();
    EXPECT_TRUE(StepUntil([&] { return !Ragdoll(hero)->Ragdolled(); }, 10));
}

TEST_F(BossArena, TailsForgetWhomABlowThrewAway) {
    ASSERT_NO_FATAL_FAILURE(Summon("karcinomorph", 5));
    // Without special attacks only an ordinary blow is left to throw the hero.
    boss->SpecialAttacks.Clear();
    boss->OrderedSpecialAttacks.Clear();
    const auto tails = boss->FindComponent<BossTailsManager>();
    EXPECT_TRUE(tails->CanUse());
    ASSERT_TRUE(StepUntil([&] { return Distance(Hips(hero), boss->Position()) > 10; }, 8));
    // He is more than 10 m away by now, so a yes would mean that the tails still hold on to their
    // old target.
    EXPECT_FALSE(tails->CanUse());
}

TEST_F(BossArena, TailsReachForACarWhoseBumperAloneIsOutOfReach) {
    ASSERT_NO_FATAL_FAILURE(Summon("karcinomorph", 30));
    const auto tails = boss->FindComponent<BossTailsManager>();
    const auto zone = boss->FindInChildren<BossTailController>()->ReachZone;
    // Switched off, so that neither the boss nor its zone moves while the car is tried in three
    // places.
    boss->SetEnabled(false);
    const auto car = SpawnVehicle("Vehicle.Car", {20, 0.1f, 0}, 90);
    const Vector3 middle = zone->WorldBounds().Center();
    // Sets the car `x` metres from the middle of the zone and lets two frames pass, so that the
    // change can be noticed before the tails are asked.
    const auto stand = [&](float x) {
        car->Sceneling()->SetPose({middle.x + x, Origin.y + 0.1f, middle.z}, engine::Quaternion::Euler(0, 90, 0));
        StepFrames(2);
        return tails->CanUse();
    };
    EXPECT_TRUE(stand(0));
    EXPECT_TRUE(stand(4.5f)) << "half of it is within";
    EXPECT_FALSE(stand(20));
}

TEST_F(BossArena, HeldCarIsHurledOrSurvivesTheBoss) {
    ASSERT_NO_FATAL_FAILURE(Summon("karcinomorph", 22));
    const auto car = SpawnVehicle("Vehicle.Car", {0, 0.1f, 7}, 90);
    // A held car hangs under the boss in the hierarchy. It would be destroyed with the boss unless
    // it is let go first.
    const auto isHeld = [&] { return car->Sceneling()->IsChildOf(boss->Sceneling()); };
    const auto tail = boss->FindInChildren<BossTailController>();
    // The first round waits until the car is thrown. The second breaks off while it is still held,
    // so that the boss vanishes with the car in its grip.
    for (const bool isReleased : {false, true}) {
        car->Sceneling()->SetPose(boss->Sceneling()->PointToWorld({0, 0.2f, 6}), {});
        // The car still carries the speed of the first throw when it is put back.
        car->ResetVelocity();
        ASSERT_TRUE(tail->TryUse());
        ASSERT_TRUE(StepUntil(isHeld, 1));
        StepSeconds(0.5f);
        EXPECT_GT(car->Position().y, Origin.y + 4);
        Photo("Grab-car", {16, 5, 0}, {0, 5, 8});
        if (isReleased) break;
        ASSERT_TRUE(StepUntil([&] { return !isHeld(); }, 2));
        StepSeconds(0.1f);
        EXPECT_GT(car->Rigidbody()->Velocity().Length(), 10);
        // Leaving the boss's hierarchy must not leave the car with a changed scale.
        EXPECT_NEAR(car->Sceneling()->Scale().x, 1, 0.001f);
    }
    Manager()->DespawnBosss();
    StepFrames(2);
    ASSERT_TRUE(car);
    EXPECT_FALSE(car->Rigidbody()->IsKinematic());
}

TEST_F(BossArena, BurrowBringsItCloseAndLeavesAPitThatSwallowsHim) {
    ASSERT_NO_FATAL_FAILURE(Summon("karcinomorph", 30));
    // Noted before the burrow, because the pit stays where the boss went down and the boss comes
    // up elsewhere.
    const Vector3 pit = boss->Position();
    for (auto&& [id, ability] : boss->Abilities) ability.spread = 0;
    Perform("Burrow");
    ASSERT_TRUE(StepUntil([] { return bool(engine::Scenes::FindByName("shaft")); }, 3));
    hero->SetPosition(hero->Position() + Vector3::Right * 9); // the blast and the pit at its arrival must miss him
    ASSERT_TRUE(StepUntil([&] { return Distance(boss->Position(), hero->Position()) < 11; }, 3));
    ASSERT_TRUE(StepUntil([&] { return !AI().Blackboard()->IsSpecialAttack(); }, 2));
    Photo("Burrow", {6, 5, 28}, {0, 0, 16});
    // The pit has to do the rest without its boss.
    Manager()->DespawnBosss();
    for (const bool isQuestOnly : {false, true}) { // an objective may need him
        // SpawnPerson takes an offset from Origin, hence the subtraction.
        const auto passer = SpawnPerson(pit - Origin);
        passer->IsQuestOnly = isQuestOnly;
        StepSeconds(0.5f);
        Photo(isQuestOnly ? "PitGuest" : "PitPasser", {6, 5, 28}, {0, 0, 16});
        // An ordinary passer-by falls and dies, while one reserved for a quest does neither.
        EXPECT_EQ(Ragdoll(passer)->Ragdolled(), !isQuestOnly);
        EXPECT_EQ(StepUntil([&] { return !passer->IsAlive(); }, 3), !isQuestOnly);
    }
    // Starts 2.5 m south of the pit and walks north until the hero is `depth` metres below the
    // ground.
    const auto stepIn = [&](float depth) {
        hero->SetPosition(pit + Vector3{0, 0.05f, -2.5f});
        LookAt(pit + Vector3{0, 1, 30});
        Hold(engine::KeyCode::W);
        EXPECT_TRUE(StepUntil([&] { return hero->Position().y < Origin.y - depth; }, 3));
        Hold(engine::KeyCode::W, false);
    };
    stepIn(1);
    Press(engine::KeyCode::X);
    Hold(engine::KeyCode::Space);
    EXPECT_TRUE(StepUntil([&] { return hero->Position().y > Origin.y + 2; }, 3)) << "he can fly out";
    Hold(engine::KeyCode::Space, false);
    engine::Scenes::FindByName("shaft")->FindInParents<GameplayEffect>()->SetEnabled(false); // it stays open
    hero->SetPosition(pit + Vector3{6, 2, 0});
    Press(engine::KeyCode::X);
    StepSeconds(1.5f);
    EXPECT_GT(hero->Position().y, Origin.y - 0.5f) << "the ground elsewhere is solid again";
    // A run-up of 6 m at a sprint tests whether speed could carry him over the hole.
    hero->SetPosition(pit + Vector3{0, 0.05f, -6});
    Hold(engine::KeyCode::LeftShift);
    Hold(engine::KeyCode::W);
    EXPECT_TRUE(StepUntil([&] { return !hero->IsAlive(); }, 4)) << "he falls for good, even if he sprints";
    Hold(engine::KeyCode::W, false);
    Hold(engine::KeyCode::LeftShift, false);
    EXPECT_GT(Distance(hero->Position().Flat(), pit.Flat()), 15) << "he was as fast as he can be";
}

TEST_F(BossArena, WhoeverKeepsFiringMeetsItsShield) {
    ASSERT_NO_FATAL_FAILURE(Summon("golem", 25));
    // Without its navigator the boss cannot close in on the hero during the long wait.
    boss->NavMeshAgent()->SetEnabled(false);
    // Asking is also firing: each call heals the hero and lands a tiny shot, so waiting on this
    // keeps the boss under steady fire at almost no cost to its health.
    const auto isShielded = [&] {
        hero->Health()->ResetHealth(1);
        boss->Health()->ApplyDamage(0.01f, DamageTypes::Shot, hero->Sceneling(), {}, 0);
        return boss->Health()->IsBlockingDamage(1);
    };
    FrameRate rate(20);
    ASSERT_TRUE(StepUntil(isShielded, 24));
    Photo("Shield", {12, 4, 2}, {0, 2.5f, 15});
    // The fire goes on during this wait, so the shield has to drop by itself.
    EXPECT_TRUE(StepUntil([&] { return !isShielded(); }, 6));
}

TEST_F(BossArena, UnreachableHeroIsShelledFromAClearSpot) {
    ASSERT_NO_FATAL_FAILURE(Summon("golem", 10));
    const auto pillar = engine::Sceneling::Create("pillar");
    pillar->SetLayer(Layers::Climbable);
    pillar->SetPosition(Origin + Vector3{0, 6, -10});
    // A box 12 m high with its middle at 6 m has its top at 12 m, just below where the hero is
    // put.
    pillar->AddComponent<engine::BoxCollider>()->SetSize({5, 12, 5});
    hero->SetPosition(Origin + Vector3{0, 12.1f, -10});
    FrameRate rate(20);
    EXPECT_TRUE(StepUntil([&] { return AI().Blackboard()->ActiveSpecialAttack() == Special("Meteors"); }, 15));
    // It began 10 m away, so it has to retreat to pass 17 m.
    EXPECT_TRUE(StepUntil([&] { return Distance(boss->Position().Flat(), hero->Position().Flat()) > 17; }, 15));
}

TEST(AttackConditions, OperatorsCombineInvertAndPrint) {
    // Builds an operator whose children give the listed results. A fresh CooldownCondition answers
    // no, so setting Not to the wanted result makes it answer just that.
    const auto make = []<class Operator>(std::type_identity<Operator>, std::vector<bool> results) {
        auto made = std::make_unique<Operator>();
        AttackConditionList children;
        for (const bool result : results) children.Add(std::make_unique<CooldownCondition>())->Not = result;
        made->SetConditons(std::move(children));
        return made;
    };
    // The empty tag carries the type as an ordinary argument, from which the lambda deduces its
    // operator.
    const std::type_identity<And> all;
    const std::type_identity<Or> any;
    // With no children And holds and Or does not, as is usual for empty lists.
    EXPECT_TRUE(make(all, {})->Validate({}));
    EXPECT_FALSE(make(any, {})->Validate({}));
    EXPECT_TRUE(make(any, {false, true})->Validate({}));
    const auto mixed = make(all, {true, false});
    EXPECT_FALSE(mixed->Validate({}));
    mixed->Not = true;
    EXPECT_TRUE(mixed->Validate({}));
    // The text shows neither the Not of the operator nor that of its first child, and a comma
    // follows the last child too.
    EXPECT_EQ(mixed->ToString(), "And: [CooldownCondition,CooldownCondition,]");
}

}
