#include "Arena.h"
#include "foundation/app/Layers.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/ai/AttackRhythm.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/animals/FarmingAnimalsSpawner.h"
#include "world/characters/Speech.h"
#include "world/characters/damage/AttackZone.h"
#include "world/characters/damage/HitZoneManagers.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/AnimationSimulator.h"
#include "world/combat/melee/HitHandler.h"
#include "world/combat/melee/HitResolver.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/crime/CrimeManager.h"
#include "world/gui/InteractiveMenuControl.h"
#include "world/hits/Hits.h"
#include "world/player/FlyController.h"
#include "world/player/PlayerController.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/player/camera/VistorCamera.h"
#include "world/player/progression/ExperienceManager.h"

namespace {

class FistFight : public Arena {
protected:
    static std::string ReactionOf(const Ref<HumanAgent>& victim) {
        const auto* move = victim->HitHandler()->GetMovementHandler().Definition();
        return move ? move->tid : "";
    }
    Ref<AdvancedFightController> Fists() const { return hero->AdvancedFightController(); }
    bool IsSimulatorBusy() const { return director->GetManager<AnimationSimulator>()->IsRunning(); }
};

TEST_F(FistFight, HeldAttackBeatsSomebodyToDeathAtAnyFrameRate) {
    for (const int rate : FrameRates) {
        SCOPED_TRACE(rate);
        const FrameRate frames(rate);
        ResetHero();
        const auto victim = Dummy({0.3f, 0, 1.1f}, 100);
        bool hasReacted = false, isSeen = false;
        Hold(Attack);
        EXPECT_TRUE(StepUntil(
            [&] {
                hasReacted |= victim->HitHandler()->Running();
                const auto flash = engine::Scenes::FindByName("blow");
                isSeen |= flash && Distance(flash->Position(), victim->Position()) < 2.5f;
                return !victim->IsAlive();
            },
            12));
        Hold(Attack, false);
        EXPECT_TRUE(hasReacted && isSeen);
        EXPECT_TRUE(StepUntil([&] { return victim->RagdollHelper()->VeryRagdolled(); }, 2));
        EXPECT_TRUE(StepUntil([&] { return !Fists()->Running(); }, 7)) << "without a target he lowers his fists";
        victim->Despawn();
    }
}

TEST_F(FistFight, WhoSatInAVehicleFromTheBeginningStrikesAsWell) {
    hero->AbilityManager()->SetEnabled(false); // a passive power strikes everybody around
    Seat(hero, SpawnVehicle("Vehicle.Car", {-6, 0.3f, 0}));
    StepSeconds(3.5f);
    Press(engine::KeyCode::F);
    ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 5));
    StepSeconds(2);
    ResetHero();
    const auto victim = Dummy();
    Hold(Attack);
    EXPECT_TRUE(StepUntil([&] { return Lost(victim->Health()) > 0; }, 3));
    Hold(Attack, false);
}

TEST_F(FistFight, BlowsDoNotGoOverFromAnOpponentToBystanders) {
    hero->AbilityManager()->SetEnabled(false); // a passive power strikes everybody around
    const struct {
        const char* name;
        bool isCustomer, isHeld;
    } cases[] = {{"held", false, true}, {"tapped", false, false}, {"a quest needs him", true, true}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        ResetHero();
        const auto thug = Dummy({0, 0, 1.1f}, 60, 180, "Gangster.Spike"), bystander = Dummy({0.3f, 0, 1.9f}, 100);
        thug->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 100);
        if (each.isCustomer) bystander->Blackboard()->SetValue(EnemyBlackboardKey::QuestID, std::string("Errands"));
        const auto strike = [&](float seconds) {
            float time = 0;
            StepSeconds(seconds,
                        [&] { Hold(Attack, each.isHeld || std::fmod(time += float(s_FrameTime), 0.3f) < 0.1f); });
        };
        while (thug->IsAlive()) strike(0.1f);
        strike(4);
        Hold(Attack, false);
        EXPECT_EQ(Lost(bystander->Health()), 0);
        StepSeconds(1.2f);
        hero->Sceneling()->SetPose(bystander->Position() + Vector3{0, 0, -1.1f}, {});
        Hold(Attack);
        StepSeconds(2);
        Hold(Attack, false);
        EXPECT_EQ(Lost(bystander->Health()) > 0, !each.isCustomer) << "now he is meant";
        EXPECT_TRUE(StepUntil([&] { return !Fists()->RunningCustomMovement(); }, 3));
        for (const auto& one : {thug, bystander}) one->Despawn();
    }
}

TEST_F(FistFight, TheFirstBlowGoesForTheGangsterAheadNotForANearerCitizen) {
    hero->AbilityManager()->SetEnabled(false);
    const auto gangster = Dummy({0, 0, 1.5f}, 5000, 180, "Gangster.Rico"), citizen = Dummy({0.6f, 0, 0.7f}, 5000);
    StepSeconds(0.5f); // the view follows
    Hold(Attack);
    EXPECT_TRUE(StepUntil([&] { return Lost(gangster->Health()) > 0; }, 3));
    Hold(Attack, false);
    EXPECT_EQ(Lost(citizen->Health()), 0);
    gangster->Despawn();
    StepSeconds(1.2f);
    hero->Sceneling()->SetPose(citizen->Position() + Vector3{0, 0, -1.1f}, {});
    Hold(Attack);
    EXPECT_TRUE(StepUntil([&] { return Lost(citizen->Health()) > 0; }, 3)) << "now he is meant";
}

TEST_F(FistFight, BlowsAtTheOpponentOfAQuestSpareAnOfficerWhoComesBetween) {
    hero->AbilityManager()->SetEnabled(false);
    for (const GunType weapon : {GunType::Unknown, GunType::Sword}) {
        SCOPED_TRACE(int(weapon));
        ResetHero();
        if (weapon != GunType::Unknown) Draw(weapon);
        const auto wanted = Dummy({0.1f, 0, 1.4f}, 5000, 180, "Gangster.Rico"),
                   officer = Dummy({-0.5f, 0, 0.9f}, 5000, 180, "Police.Patrolman");
        wanted->Blackboard()->SetValue(EnemyBlackboardKey::IsQuestTarget, true);
        officer->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 100);
        Hold(Attack);
        EXPECT_TRUE(StepUntil([&] { return Lost(wanted->Health()) > 0; }, 4));
        StepSeconds(0.3f);
        Hold(Attack, false);
        EXPECT_EQ(Lost(officer->Health()), 0);
        EXPECT_TRUE(StepUntil([&] { return !Fists()->RunningCustomMovement(); }, 3));
        for (const auto& one : {wanted, officer}) one->Despawn();
    }
}

TEST_F(FistFight, WhoeverBeatsOneOfAGangHasThemAllAndWinsAllTheSame) {
    ResetHero();
    const auto victim = Dummy({0, 0, 1.1f}, 100, 180, "Gangster.Spike");
    const auto friendOfHis = SpawnPerson({4, 0, 5}, 180, "Gangster.Rico").As<EnemyAgent>();
    const auto stranger = SpawnPerson({-4, 0, 5}, 180, "Civil.Ann").As<EnemyAgent>();
    Hold(Attack);
    EXPECT_TRUE(StepUntil([&] { return friendOfHis->GetTarget() == hero; }, 3));
    EXPECT_FALSE(stranger->HasTarget());
    std::map<const EnemyAgent*, Vector3> fell;
    float flight = 0;
    const bool hasWon = StepUntil(
        [&] {
            for (const auto& one : {victim, friendOfHis}) {
                const Vector3 hips = one->RagdollHelper()->hipsBone->Position();
                if (!one->IsAlive())
                    flight = std::max(flight, Distance(fell.try_emplace(one.Get(), hips).first->second, hips));
            }
            return fell.size() == 2 && flight > 1.2f;
        },
        20);
    EXPECT_TRUE(hasWon) << fell.size() << " fell, the farther one " << flight << " m from his place";
    Hold(Attack, false);
}

TEST_F(FistFight, AHeroWhoRestsGetsHisHealthBack) {
    const auto& health = hero->Health();
    health->ResetHealth(0.85f);
    health->ApplyDamage(1, DamageTypes::Punch, {}, {}, 0);
    const float hurt = health->GetCurrentHealthNumeric();
    StepSeconds(6);
    EXPECT_EQ(health->GetCurrentHealthNumeric(), hurt);
    StepSeconds(10);
    EXPECT_EQ(health->GetCurrentHealth(), 1);
}

TEST_F(FistFight, NobodyFightsOnWithAnEmptyBar) {
    const auto victim = Dummy({0, 0, 3}, 100);
    victim->Health()->ApplyDamage(99.7f, DamageTypes::Punch, hero->Sceneling(), {}, 0);
    EXPECT_FALSE(victim->IsAlive());
}

TEST_F(FistFight, HurtsWolvesAndWhoeverLies) {
    Ref<Agent> wolf;
    const auto spawner = director->GetManager<FarmingAnimalsSpawner>();
    const Vector3 place = Origin + Vector3{0, 0, 1.3f};
    spawner->StartRunlet(spawner->SpawnAnimal("Animal.Wolf", 0, place, {}, [&](const auto& animal) {
        animal->Spawn(place, {}, true);
        wolf = animal;
    }));
    ASSERT_TRUE(StepUntil([&] { return bool(wolf); }));
    const auto isHurt = [&](const Ref<Agent>& victim) {
        Hold(Attack);
        const bool is = StepUntil([&] { return victim->Health()->GetCurrentHealth() < 0.9f; }, 6);
        Hold(Attack, false);
        return is;
    };
    EXPECT_TRUE(isHurt(wolf));
    wolf->Despawn();

    ResetHero();
    const auto victim = Dummy({0, 0, 1.6f});
    KnockDown(victim, 30);
    StepSeconds(1.5f);
    EXPECT_TRUE(isHurt(victim));
    Screenshot("stomp");
    EXPECT_TRUE(victim->RagdollHelper()->VeryRagdolled());
}

TEST_F(FistFight, TapDealsOneBlowAndHoldingChainsTheCombo) {
    const auto blowsOfOneMove = [&](bool isHeld) {
        std::set<const AnimationDefinition*> blows;
        size_t length = 0;
        do {
            blows.clear();
            if (isHeld)
                Hold(Attack);
            else
                Press(Attack, 0.01f);
            EXPECT_TRUE(StepUntil([&] { return Fists()->GetMovementHandler().Definition(); }, 1));
            length = Fists()->GetMovementHandler().Definition()->animations.size();
            EXPECT_TRUE(StepUntil([&] {
                const auto* blow = Fists()->GetMovementHandler().AnimationDefinition();
                if (blow) blows.insert(blow);
                return !blow;
            }));
            Hold(Attack, false);
            StepSeconds(0.5f);
        } while (length < 2);
        return std::pair(blows.size(), length);
    };
    EXPECT_EQ(blowsOfOneMove(false).first, 1u);
    const auto [played, length] = blowsOfOneMove(true);
    EXPECT_EQ(played, length);
}

TEST_F(FistFight, ReactionFollowsHeightPowerAndSide) {
    using enum FightHitHeight;
    using enum FightHitPower;
    const struct {
        float victimYaw;
        FightHitHeight height;
        FightHitPower power;
        const char* reaction;
    } cases[] = {
        {180, High, Weak, "HitHighFrontWeak"},
        {0, Mid, Medium, "HitMidBackMedium"},
        {90, Mid, Weak, "HitMidRightWeak"},
        {270, Mid, Stagger, "HitMidLeftStagger"},
        {100, High, Stagger, "HitHighFrontStagger"},
        {80, High, Stagger, "HitHighBackStagger"},
        {180, High, Medium, ""},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.reaction);
        const auto victim = Dummy({0, 0, 3}, 100, each.victimYaw);
        victim->Sceneling()->SetEulerAngles({0, each.victimYaw, 0});
        EXPECT_TRUE(victim->HitHandler()->HandleHit({.height = each.height, .power = each.power}, hero->Sceneling()));
        StepFrames(2);
        EXPECT_EQ(ReactionOf(victim), each.reaction);
        StepSeconds(1);
        EXPECT_FALSE(victim->HitHandler()->Running());
        EXPECT_EQ(victim->RagdollHelper()->VeryRagdolled(), each.power == Stagger);
        victim->Despawn();
    }
    EXPECT_EQ(HitResolver::SideOf({}, 45), BasicHitSide::Right);
    EXPECT_EQ(HitResolver::SideOf({}, -45), BasicHitSide::Left);
}

TEST_F(FistFight, EveryGrabPlacesAndHurtsItsVictim) {
    hero->AbilityManager()->SetEnabled(false); // a passive power would answer some of the presses
    const auto& grabs = Fists()->GetFightMovementDefinition()->grabDefinitions;
    for (int index = 0; index < grabs.Count(); ++index) {
        SCOPED_TRACE(grabs[index].tid);
        ResetHero();
        const auto victim = Dummy({0.2f, 0, 1.2f}, 500, 70);
        StepSeconds(0.2f);
        Fists()->debugIndex = index;
        Press(Attack);
        ASSERT_TRUE(Fists()->RunningCustomMovement());
        StepSeconds(0.5f);
        EXPECT_NEAR(Distance(victim->Position(), hero->Position()), 1 - grabs[index].positionZoffset, 0.03f);
        EXPECT_LT(Dot(victim->Sceneling()->Forward(), hero->Sceneling()->Forward()), -0.99f);
        for (int picture = 0; picture < 3; ++picture) {
            Portrait("grab_" + grabs[index].tid + std::to_string(picture));
            StepSeconds(0.42f);
        }
        EXPECT_TRUE(StepUntil([&] { return !Fists()->RunningCustomMovement(); }, 2));
        StepFrames(3);
        EXPECT_EQ(victim->RagdollHelper()->Ragdolled(), grabs[index].tid == "Slam");
        EXPECT_GE(Lost(victim->Health()), 25);
        EXPECT_FALSE(hero->Rigidbody()->IsKinematic());
        EXPECT_FALSE(IsSimulatorBusy());
        EXPECT_TRUE(StepUntil([&] { return !victim->RagdollHelper()->Ragdolled(); })) << "he gets up again";
        victim->Despawn();
    }
}

TEST_F(FistFight, AWallLeavesNoRoomForAGrab) {
    const auto wall = engine::Physics::CastRay(Origin + Vector3::Up, Vector3::Forward, 60,
                                               {.hitsTriggers = false, .without = hero->Sceneling()});
    ASSERT_TRUE(wall);
    const float z = wall.point.z - Origin.z - 0.5f;
    ResetHero({0, 0, z});
    hero->Sceneling()->SetEulerAngles({0, 75, 0});
    Dummy({1.1f, 0, z + 0.1f}, 500, -90);
    StepSeconds(0.2f);
    Fists()->debugIndex = 0;
    Press(Attack);
    EXPECT_FALSE(Fists()->RunningCustomMovement());
}

TEST_F(FistFight, InterruptedGrabFreesBothFightersAndTheSimulator) {
    const std::function<void(const Ref<EnemyAgent>&)> interruptions[] = {
        [](const auto& victim) { victim->Despawn(); },
        [&](const auto& victim) { hero->HitHandler()->HandleHit({}, victim->Sceneling()); },
        [&](const auto&) { hero->RagdollHelper()->SetRagdolled(true); }, // last: then he is steady
    };
    for (const auto& interrupt : interruptions) {
        ResetHero();
        const auto victim = Dummy({0, 0, 1.1f}, 500);
        StepSeconds(0.2f);
        Fists()->debugIndex = 0;
        Press(Attack);
        ASSERT_TRUE(victim->HitHandler()->RunningKinematic());
        interrupt(victim);
        StepSeconds(0.2f);
        EXPECT_FALSE(victim->HitHandler()->Running());
        EXPECT_TRUE(StepUntil([&] {
            return !IsSimulatorBusy() && !hero->Rigidbody()->IsKinematic() && !hero->RagdollHelper()->Ragdolled();
        }));
        EXPECT_EQ(Lost(victim->Health()), 0);
        victim->Despawn();
        StepSeconds(1);
    }
}

TEST_F(FistFight, PunchingACarDoesNotHurlItOrTheHero) {
    const auto car = SpawnVehicle("Vehicle.Car", {0, 0.1f, 1.4f}, 90);
    StepSeconds(0.5f);
    const Vector3 parked = car->Sceneling()->Position();
    float fastest = 0;
    Hold(Attack);
    StepSeconds(4, [&] { fastest = std::max(fastest, Speed(car)); });
    Portrait("punched_car", {-2.5f, 1.6f, -1.5f});
    EXPECT_LT(fastest, 3);
    EXPECT_LT(Distance(car->Sceneling()->Position(), parked), 1.5f);
    EXPECT_EQ(Lost(hero->Health()), 0);
}

TEST_F(FistFight, NpcPunchesAndGrabsTheHero) {
    const auto attacker = Dummy();
    const auto fists = attacker->AdvancedFightController();
    const auto fightUntil = [&](const std::function<bool()>& isDone) {
        return StepUntil(
            [&] {
                attacker->AttackZone()->SetState(true);
                fists->Run();
                fists->Control(true, false, false);
                return isDone();
            },
            15);
    };
    EXPECT_TRUE(fightUntil([&] { return hero->HitHandler()->Running(); }));
    EXPECT_GT(Lost(hero->Health()), 0);

    fists->debugIndex = 2; // the only grab that fells
    fists->grabDefinitionSkillLevel = 10;
    fists->ResetNpcComboTimer();
    EXPECT_TRUE(fightUntil([&] {
        if (!fists->RunningCustomMovement()) ResetHero();
        return hero->HitHandler()->RunningKinematic();
    }));
    // His AI falls silent in the middle of it.
    EXPECT_TRUE(StepUntil([&] { return hero->RagdollHelper()->VeryRagdolled(); }, 3));
    EXPECT_TRUE(StepUntil([&] { return !IsSimulatorBusy() && !hero->RagdollHelper()->Ragdolled(); }));
    StepSeconds(0.5f);
    EXPECT_LT(hero->Rigidbody()->Velocity().Length(), 0.1f);
}

TEST_F(FistFight, OpponentsLeaveTheHeroTimeToStrikeBack) {
    const auto attacker = Dummy(), other = Dummy({1.1f, 0, 0});
    const auto mayStart = [&](const HumanAgent& target) {
        return AttackRhythm().CanHit(target, *other->AdvancedFightController());
    };
    EXPECT_TRUE(StepUntil([&] { return mayStart(*hero); }, 2));
    ASSERT_TRUE(hero->HitHandler()->HandleHit({}, attacker->Sceneling()));
    StepSeconds(0.8f);
    ASSERT_FALSE(hero->HitHandler()->Running());
    EXPECT_FALSE(mayStart(*hero)) << "whoever dealt the last blow";
    EXPECT_TRUE(StepUntil([&] { return mayStart(*hero); }, 1));

    const Vehicle car = SpawnVehicle("Vehicle.Car", {20, 0, 0});
    const auto runsHimOver = [&] {
        car->Rigidbody()->SetVelocity({-9, 0, 0});
        const auto zone = car->Sceneling()->FindInChildren<VehicleHitZone>();
        hero->GetAgentComponent<RagdollInteractor>()->ProcessColliderEnter(zone->FindComponent<engine::Collider>());
        return hero->RagdollHelper()->Ragdolled();
    };
    ASSERT_TRUE(runsHimOver());
    ASSERT_TRUE(StepUntil([&] { return !hero->RagdollHelper()->Ragdolled(); }));
    StepSeconds(1);
    EXPECT_FALSE(mayStart(*hero) || hero->HitHandler()->HandleHit({}, attacker->Sceneling())) << "he has just got up";
    EXPECT_FALSE(runsHimOver());
    StepSeconds(0.7f);
    EXPECT_TRUE(hero->HitHandler()->HandleHit({}, attacker->Sceneling()));
    StepSeconds(1);
    EXPECT_TRUE(runsHimOver());
}

TEST_F(FistFight, MereTappingDoesNotDoAgainstWhomAQuestWantsDefeated) {
    float heaviest[2] = {};
    for (const bool isWanted : {false, true}) {
        ResetHero();
        const auto opponent = SpawnPerson({0, 0, 1.1f}, 180, "Gangster.Vince").Cast<EnemyAgent>();
        opponent->Health()->SetMaxHealth(2000);
        opponent->Health()->ResetHealth(1);
        opponent->Blackboard()->SetValue(EnemyBlackboardKey::IsQuestTarget, isWanted);
        opponent->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 100);
        for (int tap = 0; tap < 40; ++tap) {
            Press(Attack, 0.1f);
            StepSeconds(0.25f);
            heaviest[isWanted] = std::max(heaviest[isWanted], Lost(hero->Health()));
            hero->Health()->ResetHealth(1);
        }
        const auto wasHeard = [](int text) { return Speech::SinceHeard(text) < 30; };
        EXPECT_EQ(std::ranges::any_of(std::array{70889, 70898, 70899, 70915, 70916, 70917}, wasHeard), isWanted)
            << "he is proud of it";
        opponent->Despawn();
    }
    EXPECT_GT(heaviest[true], heaviest[false] + 10) << heaviest[false] << ": his heavy blow weighs more";
    EXPECT_LT(heaviest[true], 0.2f * hero->Health()->MaxHealth()) << "one mistake is no catastrophe";
}

TEST_F(FistFight, OpponentsDoNotHoldTheHeroFast) {
    hero->AbilityManager()->SetEnabled(false); // a passive power would answer some of the presses
    for (const int rate : {10, 60}) {
        SCOPED_TRACE(rate);
        const FrameRate frames(rate);
        ResetHero();
        const Ref<EnemyAgent> thugs[] = {SpawnPerson({0, 0, 1.1f}, 180, "Gangster.Rico").Cast<EnemyAgent>(),
                                         SpawnPerson({1.2f, 0, 0.3f}, 270, "Gangster.Rico").Cast<EnemyAgent>(),
                                         SpawnPerson({-1.2f, 0, 0.3f}, 90, "Gangster.Rico").Cast<EnemyAgent>()};
        for (const auto& thug : thugs) {
            thug->AdvancedFightController()->canUseGrabDefinitions = false; // a grab may hold him
            thug->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 100);
            thug->Health()->SetMaxHealth(1000);
            thug->Health()->ResetHealth(1);
        }
        int striking = 0;
        for (int round = 0; round < 4; ++round) {
            Press(Attack, 0.1f);
            StepSeconds(2, [&] {
                const auto isStriking = [](const auto& thug) {
                    const auto& fists = thug->AdvancedFightController();
                    return fists->GetMovementHandler().Definition() && !thug->HitHandler()->Running();
                };
                striking = std::max(striking, int(std::ranges::count_if(thugs, isStriking)));
            });
            Press(Attack, 0.1f);
            // A grab has its time.
            ASSERT_TRUE(StepUntil(
                [&] { return !Fists()->RunningCustomMovement() && !hero->HitHandler()->RunningKinematic(); }, 3));
            const Vector3 from = hero->Position();
            const bool facesAhead = Dot(hero->Sceneling()->Forward(), director->Camera()->Sceneling()->Forward()) > 0;
            const auto away = facesAhead ? engine::KeyCode::S : engine::KeyCode::W;
            Hold(away);
            StepSeconds(1);
            Hold(away, false);
            EXPECT_GT(Distance(from, hero->Position()), 0.6f) << "round " << round;
        }
        EXPECT_GT(striking, 0);
        EXPECT_LT(striking, 3) << "they take turns";
        EXPECT_GT(Lost(hero->Health()), 0);
        for (const auto& thug : thugs) thug->Despawn();
    }
}

TEST_F(FistFight, TheViewShowsTheOpponentBesideTheHeroAndIsAsBeforeAfterwards) {
    const auto view = director->Camera()->Sceneling();
    const auto aside = [&] {
        return std::abs(engine::DeltaAngle(view->EulerAngles().y, hero->Sceneling()->EulerAngles().y));
    };
    for (const int rate : {10, 144}) {
        SCOPED_TRACE(rate);
        const FrameRate frames(rate);
        ResetHero();
        director->CameraManager()->VISTORCamera()->MoveBehindPlayer();
        StepSeconds(2);
        ASSERT_LT(aside(), 5);
        const float pitch = view->EulerAngles().x;
        const auto opponent = Dummy({0, 0, 1.1f}, 1000);
        Press(Attack, 0.1f);
        StepSeconds(2);
        EXPECT_GT(aside(), 14);
        EXPECT_GT(engine::DeltaAngle(pitch, view->EulerAngles().x), 4) << "over his shoulder";
        opponent->Despawn();
        StepSeconds(9);
        EXPECT_NEAR(engine::DeltaAngle(pitch, view->EulerAngles().x), 0, 1);
    }
}

TEST_F(FistFight, ABeamStaysWhereThePlayerAims) {
    const auto view = director->Camera()->Sceneling();
    Dummy({0, 0, 1.1f}, 100000);
    hero->AbilityManager()->SetAbility("Ability.LaserBeam", 0, false);
    Press(Attack, 0.1f);
    StepSeconds(0.3f);
    Hold(KeyCode::Digit1);
    StepSeconds(0.5f);
    const float before = view->EulerAngles().y;
    StepSeconds(1.5f);
    EXPECT_NEAR(engine::DeltaAngle(before, view->EulerAngles().y), 0, 3);
}

TEST_F(FistFight, TheViewStaysOnTheOpenSideOfAWall) {
    hero->AbilityManager()->SetEnabled(false); // a passive power would answer some of the presses
    const auto wall = engine::Sceneling::Create("wall");
    wall->SetLayer(Layers::Ground);
    wall->AddComponent<engine::BoxCollider>()->SetSize({3, 8, 20});
    const auto view = director->Camera()->Sceneling();
    for (const float side : {-1.0f, 1.0f}) {
        SCOPED_TRACE(side);
        ResetHero();
        wall->SetPosition(Origin + Vector3{side * 2.5f, 0, 0});
        director->CameraManager()->VISTORCamera()->MoveBehindPlayer();
        StepSeconds(2);
        const auto opponent = Dummy({0, 0, 1.6f}, 1000); // too far for a grab
        Press(Attack, 0.1f);
        StepSeconds(2.5f);
        EXPECT_GT(side * engine::DeltaAngle(hero->Sceneling()->EulerAngles().y, view->EulerAngles().y), 14);
        opponent->Despawn();
        StepSeconds(1);
    }
    wall->Destroy();
}

// The view steps aside for the opponent, but neither round the corner nor so far that the hero leaves the picture.
TEST_F(FistFight, HeStaysInThePictureAtACornerAndWithHisBackToAWall) {
    hero->AbilityManager()->SetEnabled(false); // a passive power would answer some of the presses
    const auto house = engine::Sceneling::Create("house");
    house->SetLayer(Layers::Climbable);
    house->AddComponent<engine::BoxCollider>()->SetSize({20, 10, 20});
    const auto camera = director->Camera();
    const auto rig = engine::Scenes::Find<ThirdPersonCamera>();
    for (const float edge : {0.5f, 10.0f}) { // metres to his right
        ResetHero();
        const auto opponent = Dummy({0, 0, 1.6f}, 1000); // too far for a grab
        Press(Attack, 0.1f);
        StepSeconds(1); // he steps up to him
        const Vector3 corner = hero->Position() + Vector3{edge, 0, -1};
        house->SetPosition(corner + Vector3{-10, 5, -10});
        for (const float yaw : {-40.0f, -20.0f, 0.0f, 20.0f, 40.0f}) {
            SCOPED_TRACE(std::to_string(edge) + " at " + std::to_string(yaw));
            engine::Input::SimulateMouseMovement({1, 0}); // or the view would turn by itself
            StepSeconds(0.05f);
            rig->SetRotation(Quaternion::Euler(12, yaw, 0));
            StepSeconds(1.2f);
            const Vector3 chest = hero->Position() + Vector3::Up * 1.2f, eye = camera->Sceneling()->Position();
            EXPECT_NEAR(camera->WorldToViewport(chest).x, 0.5f, 0.25f);
            const bool isInside = eye.x < corner.x && eye.z < corner.z; // whose walls are not drawn from there
            EXPECT_TRUE(isInside || !engine::Physics::CastRay(eye, (chest - eye).Unit(), Distance(eye, chest),
                                                              {.layers = LayerMasks::Of({Layers::Climbable})}));
        }
        opponent->Despawn();
        StepSeconds(1);
    }
    house->Destroy();
}

TEST_F(FistFight, HeWalksOutOfAnyCrowd) {
    for (const int rate : {10, 60, 144}) {
        SCOPED_TRACE(rate);
        const FrameRate frames(rate);
        ResetHero();
        engine::List<Ref<EnemyAgent>> crowd;
        for (int i = 0; i < 8; ++i)
            crowd.Add(Dummy(Quaternion::Euler(0, float(i) * 45, 0) * Vector3{0, 0, 0.75f}, 100, 0));
        Hold(engine::KeyCode::W);
        StepSeconds(2);
        Hold(engine::KeyCode::W, false);
        EXPECT_GT(Distance(hero->Position(), Origin), 2);
        for (const auto& one : crowd) one->Despawn();
    }
}

TEST_F(FistFight, ABlowOnlyDelaysWhatThePlayerAskedFor) {
    const auto attacker = Dummy();
    const auto menu = engine::Assets::Load<engine::Blueprint>("Assets/gui/InteractionMenu.blueprint.json")
                          ->Instantiate()
                          ->FindComponent<InteractiveMenuControl>();
    menu->Initialize(director);
    const auto& button = menu->Buttons().First();
    int done = 0;
    button->RegisterInteractiveObject(
        std::make_shared<InteractiveActionData>("Talk", InteractiveActionType{}, engine::Held<engine::Sprite>(), 0), {},
        [&](const InteractiveAction&) { ++done; });
    ASSERT_TRUE(hero->HitHandler()->HandleHit({}, attacker->Sceneling()));
    button->OnClickInteraction();
    button->OnClickInteraction();
    EXPECT_EQ(done, 0);
    StepSeconds(2.5f);
    EXPECT_EQ(done, 1);
    hero->PlayerController()->controlled = false; // a talk has begun
    button->OnClickInteraction();
    hero->PlayerController()->controlled = true;
    StepSeconds(1);
    EXPECT_EQ(done, 1);
    menu->Sceneling()->DestroyNow();
    ASSERT_TRUE(hero->HitHandler()->HandleHit({}, attacker->Sceneling()));
    Press(engine::KeyCode::X);
    EXPECT_FALSE(hero->FlyController()->Running());
    EXPECT_TRUE(StepUntil([&] { return hero->FlyController()->Running(); }, 1.5f)) << "he flies away from the fight";
}

TEST_F(FistFight, WhoeverIsKnockedOutFightsOnOnlyWhenHeIsUpAgain) {
    const auto attacker = SpawnPerson({0, 0, 1.1f}, 180, "Gangster.Vince").Cast<EnemyAgent>();
    attacker->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 100);
    const auto isFighting = [&] {
        return bool(attacker->AdvancedFightController()->GetMovementHandler().Definition());
    };
    EXPECT_TRUE(StepUntil(isFighting, 5));
    hero->MeleeWeaponController()->TryDoKOFall(attacker->PlayerAnimatorHandler());
    bool fightsOn = false;
    StepFrames(3);
    EXPECT_TRUE(StepUntil(
        [&] {
            fightsOn |= isFighting();
            return attacker->RagdollHelper()->Ragdolled(); // the way he gets up
        },
        8));
    EXPECT_FALSE(fightsOn);
    EXPECT_TRUE(StepUntil(isFighting, 10));
}

/// With the powers and moves of a new profile; the proving ground teaches all.
class FistFightOfANewHero : public Arena {
protected:
    FistFightOfANewHero() : Arena("SceneSettings.City") {}
};

TEST_F(FistFightOfANewHero, AnOrdinaryCitizenIsBeatenOnHisFeet) {
    constexpr int Fights = 4;
    const Vector3 start = hero->Position(), ahead = hero->Sceneling()->Forward() * 1.1f;
    float total = 0, down = 0;
    const auto beatSome = [&] {
        total = down = 0;
        for (int fight = 0; fight < Fights; ++fight) {
            hero->SetPosition(start);
            const auto victim = Dummy(start + ahead - Origin);
            Hold(Attack);
            EXPECT_TRUE(StepUntil(
                [&] {
                    total += float(s_FrameTime);
                    if (victim->RagdollHelper()->Ragdolled()) down += float(s_FrameTime);
                    director->GetManager<CrimeManager>()->SetCrime(0); // keeps the police away
                    return !victim->IsAlive();
                },
                20));
            Hold(Attack, false);
            victim->Despawn();
            StepSeconds(1);
        }
        return total / Fights;
    };
    const float atFirst = beatSome();
    EXPECT_GT(atFirst, 2);
    EXPECT_LT(atFirst, 5);
    EXPECT_LT(down, total / 2);
}

}
