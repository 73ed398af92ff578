/*
 * Plays out staged hand-to-hand fights in a simulated world and checks who is struck, grabbed,
 * felled or left alone. A test places the hero and his opponents, holds or taps the attack key,
 * and steps time while a lambda looks at the fighters after each step. Events that may pass
 * between two checks are latched in a flag, a maximum or a sum. Loops reuse one hero, so a pass
 * usually puts him back first, and has to release keys and remove opponents before the next
 * begins. Places given to the spawning helpers are relative to Origin.
 */
#include "Arena.h"
#include "engine/audio/AudioSource.h"
#include "foundation/app/Layers.h"
#include "support/StreetLife.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/animals/FarmingAnimalsSpawner.h"
#include "world/characters/damage/AttackZone.h"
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
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/population/SmartPooler.h"

namespace {

// Adds the questions about a fighter's state that several tests share. They read live state and
// keep nothing, so the answer holds only until the next step.
class FistFight : public Arena {
protected:
    // Gives the tid of the move the victim's hit handler is playing at this moment. With no move
    // the definition is null and the result is an empty string, which the reaction table uses to
    // say that no animation is expected.
    static std::string ReactionOf(const Ref<HumanAgent>& victim) {
        const auto* move = victim->HitHandler()->GetMovementHandler().Definition();
        return move ? move->tid : "";
    }
    // Fetched anew on each call, so tests needn't keep a controller of their own for the hero.
    Ref<AdvancedFightController> Fists() const { return hero->AdvancedFightController(); }
    /// On his feet, and in no grab.
    static bool StandsFree(const HumanAgent& fighter) {
        return !fighter.RagdollHelper()->Ragdolled() && !fighter.RagdollHelper()->StandingUp() &&
               !fighter.HitHandler()->RunningKinematic() && !fighter.AdvancedFightController()->RunningCustomMovement();
    }
    // Grabs run through this simulator, so it must be idle again once a grab has ended or been
    // broken off.
    bool IsSimulatorBusy() const { return director->GetManager<AnimationSimulator>()->IsRunning(); }
};

TEST_F(FistFight, HeldAttackBeatsSomebodyToDeathAtAnyFrameRate) {
    for (const int rate : FrameRates) {
        SCOPED_TRACE(rate);
        // Lives until the end of the pass, so the wait for the lowered fists runs at the same rate
        // as the fight.
        const FrameRate frames(rate);
        ResetHero();
        const auto victim = Dummy({0.3f, 0, 1.1f}, 100);
        bool hasReacted = false, isSeen = false;
        Hold(Attack);
        EXPECT_TRUE(StepUntil(
            [&] {
                // Latched, because the reaction to an early blow may be long over when the last
                // one kills him.
                hasReacted |= victim->HitHandler()->Running();
                const auto flash = engine::Scenes::FindByName("blow");
                // The flash may not exist in a given frame, so it is tested before its place is
                // read. One sighting within 2.5 m of the victim is enough.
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

TEST_F(FistFight, FirstBlowReachesWhoWalksAway) {
    hero->AbilityManager()->SetEnabled(false);
    for (const int rate : {30, 144}) {
        SCOPED_TRACE(rate);
        const FrameRate frames(rate);
        ResetHero();
        const auto victim = Dummy({0, 0, 1.9f}, 100, 0);
        Hold(Attack);
        EXPECT_TRUE(StepUntil(
            [&] {
                // The victim is moved by hand, before the health is looked at. Scaling by the
                // frame's time gives 1.4 m/s at 30 and at 144 frames alike: within the 0.7 s
                // allowed he gets at most 0.98 m farther, from 1.9 m to about 2.9 m.
                victim->Sceneling()->SetPosition(victim->Position() + Vector3::Forward * 1.4f * engine::Time::Delta());
                return Lost(victim->Health()) > 0;
            },
            0.7f));
        Hold(Attack, false);
        victim->Despawn();
        // The next pass must start from lowered fists, or it would no longer test a first blow.
        EXPECT_TRUE(StepUntil([&] { return !Fists()->Running(); }, 7));
    }
}

TEST_F(FistFight, FirstBlowMeetsWhoStandsBesideHim) {
    hero->AbilityManager()->SetEnabled(false); // a passive power strikes everybody around
    for (const int rate : {30, 144})
        for (int attempt = 0; attempt < 12; ++attempt) { // with one of his moves each
            SCOPED_TRACE(rate);
            const FrameRate frames(rate);
            ResetHero();
            // Even attempts put him at -1.1 on x and odd ones at 1.1, so twelve attempts give six
            // on each side at each frame rate. With z at 0 he is neither before nor behind the
            // hero.
            const auto victim = Dummy({attempt % 2 ? 1.1f : -1.1f, 0, 0}, 1000, 0);
            Hold(Attack);
            // Only 0.4 s are allowed, so the very first blow has to turn towards him and land; a
            // second one would come too late to save the test.
            EXPECT_TRUE(StepUntil([&] { return Lost(victim->Health()) > 0; }, 0.4f));
            Hold(Attack, false);
            victim->Despawn();
            EXPECT_TRUE(StepUntil([&] { return !Fists()->Running(); }, 7));
        }
}

TEST_F(FistFight, FistsAndFeetTouchWhomTheyHurt) {
    hero->AbilityManager()->SetEnabled(false); // a passive power strikes everybody around
    // The health is large so that he is still standing after 40 seconds of blows.
    const auto victim = Dummy({0, 0, 1.1f}, 100000);
    // Compares four limbs with three parts of the body, twelve distances in all, and keeps the
    // smallest. It has to be called in the frame in which the health drops, since the bones move
    // on with the animation. The start value of 9 only needs to be larger than any distance in a
    // fight.
    const auto gap = [&] { // metres from the middle of a limb to the middle of the body
        float nearest = 9;
        for (const auto limb : {HumanBone::LeftHand, HumanBone::RightHand, HumanBone::LeftFoot, HumanBone::RightFoot})
            for (const auto part : {HumanBone::Head, HumanBone::Chest, HumanBone::Hips})
                nearest = std::min(nearest, Distance(hero->Animator()->Bone(limb)->Position(),
                                                     victim->Animator()->Bone(part)->Position()));
        return nearest;
    };
    int blows = 0, touching = 0;
    float lost = 0;
    Hold(Attack);
    StepSeconds(40, [&] {
        if (std::exchange(lost, Lost(victim->Health())) == lost || Fists()->RunningCustomMovement()) return;
        ++blows;
        // Adds one for a blow that landed with a limb within 0.4 m of the body, and nothing
        // otherwise.
        touching += gap() < 0.4f;
    });
    Hold(Attack, false);
    // Demands enough blows for the share below to mean something. With the least that passes, 31,
    // at least 28 must touch: 28 / 31 is 0.903, while 27 / 31 is only 0.871.
    EXPECT_GT(blows, 30);
    EXPECT_GT(float(touching) / float(blows), 0.9f);
}

TEST_F(FistFight, WhoSatInAVehicleFromTheBeginningStrikesAsWell) {
    hero->AbilityManager()->SetEnabled(false); // a passive power strikes everybody around
    Seat(hero, SpawnVehicle("Vehicle.Car", {-6, 0.3f, 0}));
    StepSeconds(3.5f);
    Press(engine::KeyCode::F);
    // The test stops here if he is still seated, because the blow below would then say nothing
    // about a man on foot.
    ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 5));
    StepSeconds(2);
    // Getting out leaves him beside the car, so he is put back before the victim is placed in
    // front of him.
    ResetHero();
    const auto victim = Dummy();
    Hold(Attack);
    EXPECT_TRUE(StepUntil([&] { return Lost(victim->Health()) > 0; }, 3));
    Hold(Attack, false);
}

TEST_F(FistFight, HurtsWolvesButNobodyWhoLies) {
    hero->AbilityManager()->SetEnabled(false); // a passive power would answer some of the presses
    Ref<Agent> wolf;
    const auto spawner = director->GetManager<FarmingAnimalsSpawner>();
    const Vector3 place = Origin + Vector3{0, 0, 1.3f};
    // The animal is handed over through the callback, which may run some frames later. It fills
    // the local variable by reference, and the wait below ends once that is set.
    spawner->StartRunlet(spawner->SpawnAnimal("Animal.Wolf", 0, place, {}, [&](const auto& animal) {
        animal->Spawn(place, {}, true);
        wolf = animal;
    }));
    ASSERT_TRUE(StepUntil([&] { return bool(wolf); }));
    // Holds the attack until the victim has lost health or five seconds are over, and lets go in
    // both cases, so that the next use starts with a fresh press. For a victim who must not be
    // hurt, the whole five seconds are played.
    const auto isHurt = [&](const Ref<Agent>& victim) {
        Hold(Attack);
        const bool is = StepUntil([&] { return victim->Health()->GetCurrentHealth() < 0.95f; }, 5);
        Hold(Attack, false);
        return is;
    };
    EXPECT_TRUE(isHurt(wolf));
    wolf->Despawn();

    ResetHero();
    const auto victim = Dummy({0, 0, 1.1f});
    KnockDown(victim, 30);
    StepSeconds(1.5f);
    EXPECT_FALSE(isHurt(victim));
}

TEST_F(FistFight, BlowsMeetTheNearestAndTheLastOneFellsHim) {
    hero->AbilityManager()->SetEnabled(false); // a passive power strikes everybody around
    // The citizen stands 1 m away and the gangster about 1.44 m (1.2 aside, 0.8 ahead), so only
    // the distance decides who should be struck first. The citizen's low health lets him die soon,
    // the gangster's 5000 keeps him standing.
    const auto citizen = Dummy({0, 0, 1}, 5), gangster = Dummy({1.2f, 0, 0.8f}, 5000, 180, "Gangster.Rico");
    const auto hips = citizen->RagdollHelper()->hipsBone;
    // Taken from the hips and before the first blow, because a limp body is carried by its bones,
    // and the distance he is thrown is measured from here.
    const Vector3 before = hips->Position();
    Hold(Attack);
    ASSERT_TRUE(StepUntil([&] { return !citizen->IsAlive(); }, 8));
    // Must be checked in the frame of the citizen's death. The attack is still held, so the
    // gangster is next, and any later step could cost him health.
    EXPECT_EQ(Lost(gangster->Health()), 0);
    EXPECT_TRUE(StepUntil([&] { return Distance(hips->Position(), before) > 1.2f; }, 2));
    Hold(Attack, false);
}

TEST_F(FistFight, TapDealsOneBlowAndHoldingChainsTheCombo) {
    // Plays one move, by a tap or by holding, and returns how many different animations were seen
    // and how many the move has. It waits for a move to begin, collects animations until none is
    // playing, then lets go and rests for half a second.
    const auto blowsOfOneMove = [&](bool isHeld) {
        // A set, because the same animation is seen in many frames in a row and must count once.
        std::set<const AnimationDefinition*> blows;
        size_t length = 0;
        // Repeats until the move played has at least two animations. With a single one, a tap and
        // a held key would give the same result. Each pass clears the set, so only the last move
        // counts.
        do {
            blows.clear();
            if (isHeld)
                Hold(Attack);
            else
                Press(Attack, 0.01f);
            EXPECT_TRUE(StepUntil([&] { return Fists()->GetMovementHandler().Definition(); }, 1));
            // Read while the move is running, since the definition is gone once it ends.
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
    // Every animation of the move must have been seen: for a move of three, three different ones
    // while holding, against one for the tap above.
    EXPECT_EQ(played, length);
}

TEST_F(FistFight, ReactionFollowsHeightPowerAndSide) {
    using enum FightHitHeight;
    using enum FightHitPower;
    // The hero stands on the victim's -z side, so a victim with yaw 180 faces him and one with yaw
    // 0 turns his back. At 90 he looks along +x and has the hero on his right, at 270 on his left.
    // The high staggers know only front and back here, and change over between 80 and 100. The
    // last case has no animation of its own, which the empty name stands for.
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
        // The hit must be accepted in each case, even in the last one, where no reaction follows.
        EXPECT_TRUE(victim->HitHandler()->HandleHit({.height = each.height, .power = each.power}, hero->Sceneling()));
        StepFrames(2);
        EXPECT_EQ(ReactionOf(victim), each.reaction);
        StepSeconds(1);
        EXPECT_FALSE(victim->HitHandler()->Running());
        // Only a stagger throws him down; after the other hits he is still on his feet a second
        // later.
        EXPECT_EQ(victim->RagdollHelper()->VeryRagdolled(), each.power == Stagger);
        victim->Despawn();
    }
    // A positive angle counts as a hit from the right, a negative one from the left.
    EXPECT_EQ(HitResolver::SideOf({}, 45), BasicHitSide::Right);
    EXPECT_EQ(HitResolver::SideOf({}, -45), BasicHitSide::Left);
}

TEST_F(FistFight, EveryGrabPlacesAndHurtsItsVictim) {
    hero->AbilityManager()->SetEnabled(false); // a passive power would answer some of the presses
    const auto& grabs = Fists()->GetFightMovementDefinition()->grabDefinitions;
    // One pass for each grab the controller knows, so a newly defined grab is tested as well and
    // has to meet the same limits.
    for (int index = 0; index < grabs.Count(); ++index) {
        SCOPED_TRACE(grabs[index].tid);
        ResetHero();
        // Deliberately a little aside and turned by 70 degrees, about 1.22 m away. The grab itself
        // has to bring him to the right distance and turn him round, which is checked below.
        const auto victim = Dummy({0.2f, 0, 1.2f}, 500, 70);
        StepSeconds(0.2f);
        // Picks the grab to be played, and so has to be set before the press.
        Fists()->debugIndex = index;
        Press(Attack);
        ASSERT_TRUE(Fists()->RunningCustomMovement());
        StepSeconds(0.5f);
        // The offset of the definition shortens a distance of one metre: an offset of 0.1 would
        // put the victim 0.9 m from the hero, give or take 3 cm.
        EXPECT_NEAR(Distance(victim->Position(), hero->Position()), 1 - grabs[index].positionZoffset, 0.03f);
        // Opposite directions give -1. The limit of -0.99 lets them miss facing each other by
        // about 8 degrees.
        EXPECT_LT(Dot(victim->Sceneling()->Forward(), hero->Sceneling()->Forward()), -0.99f);
        // The pictures take 1.26 s together and come after the half second above, so the wait that
        // follows lets a grab last about 3.8 s in all.
        for (int picture = 0; picture < 3; ++picture) {
            Portrait("grab_" + grabs[index].tid + std::to_string(picture));
            StepSeconds(0.42f);
        }
        EXPECT_TRUE(StepUntil([&] { return !Fists()->RunningCustomMovement(); }, 2));
        StepFrames(3);
        // Only this one grab leaves the victim lying; after the others he must be on his feet.
        EXPECT_EQ(victim->RagdollHelper()->Ragdolled(), grabs[index].tid == "Slam");
        EXPECT_GE(Lost(victim->Health()), 25);
        // During a grab his body may be kinematic. If that were left on, he would no longer be
        // moved by physics.
        EXPECT_FALSE(hero->Rigidbody()->IsKinematic());
        EXPECT_FALSE(IsSimulatorBusy());
        EXPECT_TRUE(StepUntil([&] { return !victim->RagdollHelper()->Ragdolled(); })) << "he gets up again";
        victim->Despawn();
    }
}

TEST_F(FistFight, WhoIsNearlyBeatenStoopsAndPants) {
    const auto thug = Dummy({0, 0, 4}, 100, 180, "Gangster.Rico");
    const auto head = thug->Animator()->Bone(HumanBone::Head);
    const auto voice = thug->FindComponent<engine::AudioSource>();
    // Sets the health, gives the pose 1.5 s to change, then watches for two seconds. It also
    // checks that posture and sound go together: he is heard exactly when his head stays below
    // 1.52 m.
    const auto stoops = [&](float health) {
        thug->Health()->ResetHealth(health);
        StepSeconds(1.5f);
        float height = 0;
        bool isHeard = false;
        StepSeconds(2, [&] {
            // Keeps the highest point of the head, so a short dip doesn't count as stooping; he
            // must stay low for the whole two seconds.
            height = std::max(height, head->Position().y - Origin.y);
            isHeard |= voice->IsPlaying();
        });
        EXPECT_EQ(isHeard, height < 1.52f);
        return isHeard;
    };
    EXPECT_FALSE(stoops(1));
    EXPECT_TRUE(stoops(0.2f));
    EXPECT_FALSE(stoops(1)) << "healed";
}

TEST_F(FistFight, PassersByTurnTheirHeadsToIt) {
    hero->AbilityManager()->SetEnabled(false); // a passive power would answer the first press
    Dummy({0, 0, 1.1f}, 5000);
    const auto citizen = Dummy({-2.5f, 0, 5}, 100, 90, "Civil.Ann");
    const auto head = citizen->Animator()->Bone(HumanBone::Head);
    // The yaw of the head relative to the body, so it doesn't count if he turns as a whole. He
    // looks along +x, and the fight lies roughly 60 degrees to his right, so a turn of more than
    // 30 is well within what looking at it takes.
    const auto facing = [&] {
        return engine::DeltaAngle(citizen->Sceneling()->EulerAngles().y, head->EulerAngles().y);
    };
    StepSeconds(1);
    const float before = facing();
    Hold(Attack);
    StepSeconds(1.5f);
    EXPECT_GT(facing(), before + 30);
    Hold(Attack, false);
    EXPECT_TRUE(StepUntil([&] { return !Fists()->Running(); }, 12));
    StepSeconds(1);
    // When the fight is over the head must come back, though not exactly: 15 degrees are left for
    // idle movement.
    EXPECT_LT(facing(), before + 15);
}

TEST_F(FistFight, AWallLeavesNoRoomForAGrab) {
    // Finds the wall instead of relying on a fixed place. The ray starts one metre up and leaves
    // out the hero, from whose own position it would otherwise start.
    const auto wall = engine::Physics::CastRay(Origin + Vector3::Up, Vector3::Forward, 60,
                                               {.hitsTriggers = false, .without = hero->Sceneling()});
    ASSERT_TRUE(wall);
    // Half a metre before the wall. For a wall 20 m ahead the hero stands at 19.5 and the victim
    // below at 19.6, so both are right beside it and 1.1 m from each other, which is near enough
    // for a grab in the open.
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
    // Three ways to break a grab: the victim vanishes, the hero is struck, the hero falls. The
    // std::function type lets lambdas of different types share one array.
    const std::function<void(const Ref<EnemyAgent>&)> interruptions[] = {
        [](const auto& victim) { victim->Despawn(); },
        [&](const auto& victim) { hero->HitHandler()->HandleHit({}, victim->Sceneling()); },
        [&](const auto&) { hero->RagdollHelper()->SetRagdolled(true); },
    };
    for (const auto& interrupt : interruptions) {
        ResetHero();
        const auto victim = Dummy({0, 0, 1.1f}, 500);
        StepSeconds(0.2f);
        Fists()->debugIndex = 0;
        Press(Attack);
        // Makes sure that the grab is under way, since otherwise there would be nothing to
        // interrupt.
        ASSERT_TRUE(victim->HitHandler()->RunningKinematic());
        interrupt(victim);
        StepSeconds(0.2f);
        EXPECT_FALSE(victim->HitHandler()->Running());
        // Waited for rather than checked at once, because in the last case the hero first has to
        // get up from the ground.
        EXPECT_TRUE(StepUntil([&] {
            return !IsSimulatorBusy() && !hero->Rigidbody()->IsKinematic() && !hero->RagdollHelper()->Ragdolled();
        }));
        // The grab is broken off before it does any damage, so the victim must have lost nothing.
        EXPECT_EQ(Lost(victim->Health()), 0);
        // In the first case this is the second call for the same victim, so despawning has to bear
        // being repeated.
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
    // Keeps the highest speed of all frames, because a short jolt could be over by the time the
    // four seconds end.
    StepSeconds(4, [&] { fastest = std::max(fastest, Speed(car)); });
    Portrait("punched_car", {-2.5f, 1.6f, -1.5f});
    EXPECT_LT(fastest, 3);
    EXPECT_LT(Distance(car->Sceneling()->Position(), parked), 2.5f) << "it only rolls on a little";
    EXPECT_EQ(Lost(hero->Health()), 0);
}

TEST_F(FistFight, AFistCracksAPaneWhereItStrikes) {
    const auto car = SpawnVehicle("Vehicle.Car", {0.3f, 0.1f, 1.4f}, 90);
    engine::List<Ref<Poolable>> cracks;
    Hold(Attack);
    // The comma runs the search first and then lets the list decide, so the wait ends with the
    // first crack found anywhere below the car.
    ASSERT_TRUE(StepUntil([&] { return car->Sceneling()->FindAllInChildren(cracks), !cracks.IsEmpty(); }, 4));
    Hold(Attack, false);
    const auto crack = cracks.First()->Sceneling();
    // How far a place lies to the left or right of the hero, in his own frame, whatever the
    // distance ahead.
    const auto aside = [&](Vector3 place) { return std::abs(hero->Sceneling()->PointToLocal(place).x); };
    EXPECT_LT(aside(crack->Position()), 0.3f);
    // The crack must be near his own line while the middle of the pane is more than half a metre
    // off it. Without this check, a crack always put in the middle could pass too.
    EXPECT_GT(aside(crack->Parent()->Position()), 0.5f) << "the middle of the pane";
}

TEST_F(FistFight, NpcPunchesAndGrabsTheHero) {
    const auto attacker = Dummy();
    const auto fists = attacker->AdvancedFightController();
    // Drives the attacker by hand in each frame: marks a target as in reach, keeps his fists up
    // and holds his attack. The condition is asked last, so it sees the effect of these calls.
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
    const auto voice = hero->FindComponent<engine::AudioSource>();
    // He has to be silent beforehand, or the check for his cry would prove nothing.
    ASSERT_FALSE(voice->IsPlaying());
    EXPECT_TRUE(fightUntil([&] { return hero->HitHandler()->Running(); }));
    EXPECT_GT(Lost(hero->Health()), 0);
    EXPECT_TRUE(StepUntil([&] { return voice->IsPlaying(); }, 0.2f)) << "he cries out";

    fists->debugIndex = 2; // the only grab that fells
    fists->grabDefinitionSkillLevel = 10;
    fists->ResetNpcComboTimer();
    EXPECT_TRUE(fightUntil([&] {
        // Earlier blows push the hero away, so he is put back until the grab begins. From then on
        // he must be left alone, since moving him would disturb the grab.
        if (!fists->RunningCustomMovement()) ResetHero();
        return hero->HitHandler()->RunningKinematic();
    }));
    // His AI falls silent in the middle of it.
    EXPECT_TRUE(StepUntil([&] { return hero->RagdollHelper()->VeryRagdolled(); }, 3));
    EXPECT_TRUE(StepUntil([&] { return !IsSimulatorBusy() && !hero->RagdollHelper()->Ragdolled(); }));
    StepSeconds(0.5f);
    // Once up again he must stand still, without speed left over from the fall.
    EXPECT_LT(hero->Rigidbody()->Velocity().Length(), 0.1f);
}

TEST_F(FistFight, WhoSitsInASaddleIsStruckAndNotGrabbed) {
    const auto horse = SpawnVehicle("Vehicle.Horse", {});
    hero->GetDriver(horse)->RunDirectlySitting(horse, false);
    const auto attacker = Dummy({-1, 0, 0.2f}, 100, 90);
    const auto fists = attacker->AdvancedFightController();
    // These three lines make a grab as likely as they can, so that its absence is due to the
    // saddle.
    fists->debugIndex = 0; // whenever he may
    fists->grabDefinitionSkillLevel = 10;
    fists->ResetNpcComboTimer();
    bool isGrabbed = false;
    StepSeconds(8, [&] {
        attacker->AttackZone()->SetState(true);
        fists->Run();
        fists->Control(true, false, false);
        // Latched, because a grab could begin and end within the eight seconds.
        isGrabbed |= fists->RunningCustomMovement();
    });
    EXPECT_FALSE(isGrabbed);
    EXPECT_GT(Lost(hero->Health()), 10);
}

TEST_F(FistFight, ReachesWhoStandsBeforeHimAndNobodyBesideOrBehind) {
    // In reach is 1.1 m straight ahead. Out of reach are a place almost 60 degrees aside, one only
    // 0.9 m away but behind him, and one ahead but at 2 m. The first entry names the pair type to
    // which the others are converted.
    for (const auto& [place, isReached] :
         {std::pair{Vector3{0, 0, 1.1f}, true}, {{1.1f, 0, 0.7f}, false}, {{0, 0, -0.9f}, false}, {{0, 0, 2}, false}}) {
        ResetHero();
        const auto thug = Dummy(place);
        StepSeconds(0.2f);
        EXPECT_EQ(hero->AttackZone()->IsIn(), isReached) << place.x << " " << place.z;
        thug->Despawn();
    }
}

TEST_F(FistFight, HeMakesRoomForWhoGetsUp) {
    hero->AbilityManager()->SetEnabled(false); // a passive power would keep him down
    const auto thug = Dummy({0, 0, 1.2f}, 5000);
    const auto hips = thug->RagdollHelper()->hipsBone;
    KnockDown(thug, 2);
    StepSeconds(1.5f);
    // Puts the hero right on top of the lying man: x and z come from the hips, the height stays
    // his own. With hips at (0.4, 0.2, 1.6) and the hero at height 20 he goes to (0.4, 20, 1.6).
    hero->Sceneling()->SetPosition(hips->Position().Flat() + Vector3::Up * hero->Position().y);
    // Fists up but no attack, so that nothing he does can knock the man down again while he rises.
    Fists()->Run();
    ASSERT_TRUE(StepUntil([&] { return thug->RagdollHelper()->StandingUp(); }, 5));
    ASSERT_TRUE(StepUntil([&] { return StandsFree(*thug); }, 5));
    EXPECT_GT((hero->Position() - hips->Position()).Flat().Length(), 0.55f); // they touch at 0.6, and hips sway
}

TEST_F(FistFight, HeFightsBesideWhoLies) {
    hero->AbilityManager()->SetEnabled(false); // a passive power would strike them both
    const auto fallen = Dummy({0, 0, 1.2f}, 5000);
    const auto hips = fallen->RagdollHelper()->hipsBone;
    KnockDown(fallen, 30);
    StepSeconds(1.5f);
    hero->Sceneling()->SetPosition(hips->Position().Flat() + Vector3::Up * hero->Position().y);
    // The hero was moved by hand, so the place is worked out from where he is now; Origin is taken
    // off because the helper adds it. This opponent stands 1.1 m before him, which makes him fight
    // on the spot where the other lies.
    Dummy(hero->Position() - Origin + Vector3{0, 0, 1.1f}, 50000);
    Hold(Attack);
    StepSeconds(0.5f);
    Hold(Attack, false);
    EXPECT_GT((hero->Position() - hips->Position()).Flat().Length(), 0.55f);
}

TEST_F(FistFight, OpponentsNeitherHoldTheHeroFastNorStandInHim) {
    hero->AbilityManager()->SetEnabled(false); // a passive power would answer some of the presses
    for (const int rate : {10, 60}) {
        SCOPED_TRACE(rate);
        const FrameRate frames(rate);
        ResetHero();
        const Vector3 places[] = {{0, 0, 1.1f}, {1.2f, 0, 0.3f}, {-1.2f, 0, 0.3f}};
        engine::List<Ref<EnemyAgent>> thugs;
        for (const Vector3 place : places) {
            const auto thug = SpawnPerson(place, 180, "Gangster.Rico").Cast<EnemyAgent>();
            thug->AdvancedFightController()->canUseGrabDefinitions = false; // a grab may hold him
            thug->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 100);
            thug->Health()->SetMaxHealth(5000);
            thug->Health()->ResetHealth(1);
            thugs.Add(thug);
        }
        float held = 0, longest = 0; // seconds in one go
        float inHim = 0;             // seconds
        constexpr float Fight = 12;  // seconds
        Hold(Attack);
        StepSeconds(Fight, [&] {
            // Counts time only while reactions follow each other without a gap. At 10 frames a
            // second three such frames make 0.3 s, and a single free frame sets it back to 0.
            held = hero->HitHandler()->Running() ? held + float(s_FrameTime) : 0;
            longest = std::max(longest, held);
            // Healed in each frame, because a hero who dies would end the fight before the twelve
            // seconds are over.
            hero->Health()->HealToMaximum();
            // Has to come after the counting above: a hero on the ground or in a grab may touch
            // others, but still counts as held while his reaction runs.
            if (!StandsFree(*hero)) return;
            const Vector3 hips = hero->RagdollHelper()->hipsBone->Position();
            if (thugs.Find([&](const auto& thug) {
                    return StandsFree(*thug) &&
                           (thug->RagdollHelper()->hipsBone->Position() - hips).Flat().Length() < 0.6f;
                }))
                inHim += float(s_FrameTime);
        });
        Hold(Attack, false);
        // Shows that he was struck at all. Without it, opponents who never hit would pass the
        // limit below.
        EXPECT_GT(longest, 0);
        EXPECT_LT(longest, 4) << "he never gets to act";
        // Three hundredths of 12 s are 0.36 s, so at 10 frames a second three frames of overlap
        // pass and a fourth fails.
        EXPECT_LT(inHim / Fight, 0.03f);
        for (const auto& thug : thugs) thug->Despawn();
    }
}

TEST_F(FistFight, WhoNeverStopsHittingIsHurtToo) {
    hero->AbilityManager()->SetEnabled(false); // a passive power would answer some of the presses
    for (const char* id : {"Gangster.Rico", "Gangster.Vince", "Police.Officer"}) {
        SCOPED_TRACE(id);
        ResetHero();
        hero->Health()->HealToMaximum();
        const auto opponent = SpawnPerson({0, 0, 1.2f}, 180, id).Cast<EnemyAgent>();
        opponent->AdvancedFightController()->canUseGrabDefinitions = false;
        opponent->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 100);
        // Enough health to outlast 25 seconds of the hero's blows, so that he gets his chance to
        // strike back.
        opponent->Health()->SetMaxHealth(50000);
        opponent->Health()->ResetHealth(1);
        Hold(Attack);
        EXPECT_TRUE(StepUntil([&] { return Lost(hero->Health()) > 0; }, 25));
        Hold(Attack, false);
        opponent->Despawn();
    }
}

TEST_F(FistFight, WhoStepsBackFromAHenchmansGrowlIsNotHit) {
    hero->AbilityManager()->SetEnabled(false);               // a passive power would answer the press
    constexpr float UntilHeHears = 0.35f, UntilItIsOver = 1; // seconds
    for (const bool stepsBack : {false, true}) {
        SCOPED_TRACE(stepsBack);
        ResetHero();
        hero->Health()->HealToMaximum();
        const auto henchman = SpawnPerson({0, 0, 1.2f}, 180, "Gangster.Henchman").Cast<EnemyAgent>();
        henchman->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 100);
        Press(Attack); // he has his fists up
        // The press above may already have hurt him, so he starts at full health again.
        henchman->Health()->HealToMaximum();
        const auto& blow = henchman->AdvancedFightController()->GetMovementHandler();
        // Waits for a frame in which the henchman has begun a move while the hero is in none, so
        // that the hero is free to step back.
        ASSERT_TRUE(StepUntil([&] { return blow.Definition() && !Fists()->GetMovementHandler().Definition(); }, 15));
        StepSeconds(UntilHeHears);
        // In the first pass this holds nothing and the hero stays where he is. Both passes take
        // the same time, so stepping back is the only difference.
        Hold(KeyCode::S, stepsBack);
        StepSeconds(UntilItIsOver);
        Hold(KeyCode::S, false);
        // Checks both directions: who stays must be hurt, and who steps back must not lose
        // anything.
        EXPECT_EQ(Lost(hero->Health()) == 0, stepsBack);
        henchman->Despawn();
    }
}

TEST_F(FistFight, ManyWhoBeatAHelplessHeroStandAroundHim) {
    constexpr int Thugs = 7;
    engine::List<Ref<EnemyAgent>> thugs;
    for (int i = 0; i < Thugs; ++i) {
        // Spreads them evenly on a circle of 2 m, about 51.4 degrees apart: the second one stands
        // at roughly (1.56, 0, 1.25). The factor is a float, so the division isn't cut to whole
        // degrees.
        const auto place = engine::Quaternion::Euler(0, i * 360.0f / Thugs, 0) * Vector3{0, 0, 2};
        const auto thug = SpawnPerson(place, 180, "Gangster.Rico").Cast<EnemyAgent>();
        thug->AdvancedFightController()->canUseGrabDefinitions = false;
        thug->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 100);
        thugs.Add(thug);
    }
    float inHim = 0; // seconds
    StepSeconds(10, [&] {
        hero->Health()->HealToMaximum();
        // Counts only while the hero stands free, and only opponents who do so too, because bodies
        // that lie or are in a grab may well be closer than 0.8 m.
        if (StandsFree(*hero) && thugs.Find([&](const auto& thug) {
                return StandsFree(*thug) && (thug->Position() - hero->Position()).Flat().Length() < 0.8f;
            }))
            inHim += float(s_FrameTime);
    });
    EXPECT_LT(inHim, 1);
}

TEST_F(FistFight, ABeamStaysWhereThePlayerAims) {
    const auto view = director->Camera()->Sceneling();
    Dummy({0, 0, 1.1f}, 100000);
    hero->AbilityManager()->SetAbility("Ability.LaserBeam", 0, false);
    Press(Attack, 0.1f);
    StepSeconds(0.3f);
    Hold(KeyCode::Digit1);
    StepSeconds(0.5f);
    // Taken half a second after the key goes down, so that only movement during the running beam
    // is measured.
    const float before = view->EulerAngles().y;
    StepSeconds(1.5f);
    // Compared as a difference of angles, so that a turn from 359 to 1 counts as 2 degrees and not
    // as 358.
    EXPECT_NEAR(engine::DeltaAngle(before, view->EulerAngles().y), 0, 3);
}

// Where the rig makes room, it goes neither round the corner nor so far that the hero leaves the picture.
TEST_F(FistFight, HeStaysInThePictureAtACornerAndWithHisBackToAWall) {
    hero->AbilityManager()->SetEnabled(false); // a passive power would answer some of the presses
    const auto house = engine::Sceneling::Create("house");
    // Must be the layer that the ray below asks for, or the house would never be found between
    // camera and hero.
    house->SetLayer(Layers::Climbable);
    house->AddComponent<engine::BoxCollider>()->SetSize({20, 10, 20});
    const auto camera = director->Camera();
    const auto rig = engine::Scenes::Find<ThirdPersonCamera>();
    for (const float edge : {0.5f, 10.0f}) { // metres to his right
        ResetHero();
        const auto opponent = Dummy({0, 0, 1.6f}, 1000); // too far for a grab
        Press(Attack, 0.1f);
        StepSeconds(1); // he steps up to him, now on this side and now on that
        // His steps have left him on one side or the other, so he is put exactly behind the
        // opponent. The house is then placed from a known position.
        hero->SetPosition(opponent->Position() + Vector3::Back * AdvancedFightController::ArmsLength);
        const Vector3 corner = hero->Position() + Vector3{edge, 0, -1};
        // The box is 20 m wide and deep and 10 m high and is placed by its middle. This offset
        // makes its near right edge the corner: the front lies 1 m behind the hero, its end 0.5 or
        // 10 m to his right, and its foot at his height.
        house->SetPosition(corner + Vector3{-10, 5, -10});
        for (const float yaw : {-40.0f, -20.0f, 0.0f, 20.0f, 40.0f}) {
            SCOPED_TRACE(std::to_string(edge) + " at " + std::to_string(yaw));
            rig->SetRotation(Quaternion::Euler(12, yaw, 0));
            StepSeconds(1.2f);
            const Vector3 chest = hero->Position() + Vector3::Up * 1.2f, eye = camera->Sceneling()->Position();
            // Keeps his chest in the middle half of the picture, between 0.25 and 0.75 of its
            // width.
            EXPECT_NEAR(camera->WorldToViewport(chest).x, 0.5f, 0.25f);
            // Looks from the eye to his chest and no farther, and only for the house, so a hit
            // means that the wall stands between them.
            const auto wall = engine::Physics::CastRay(eye, (chest - eye).Unit(), Distance(eye, chest),
                                                       {.layers = LayerMasks::Of({Layers::Climbable})});
            const auto view = camera->Clipped(camera->Projection() * camera->View()); // leaves out the house before him
            // A wall in between is allowed only if the clipped view cuts it away, which is the
            // case when the point hit projects to a z of -1 or less.
            EXPECT_FALSE(wall && view.Project(wall.point).z > -1);
        }
        opponent->Despawn();
        StepSeconds(1);
    }
    house->Destroy();
}

// Only the player turns the view: it makes room for all of them instead.
TEST_F(FistFight, AllHisOpponentsAreInThePicture) {
    const auto camera = director->Camera();
    for (const std::vector<Vector3>& places : {std::vector<Vector3>{{0, 0, 1.6f}},
                                               {{0, 0, 1.6f}, {-2.5f, 0, 0.5f}, {2.5f, 0, 0.5f}},
                                               {{1.2f, 0, 1}, {-1.5f, 0, -1}, {1, 0, -1.5f}}}) {
        SCOPED_TRACE(places.size());
        ResetHero();
        // Starts each group from the same view, so that the result doesn't depend on how the last
        // one ended.
        engine::Scenes::Find<ThirdPersonCamera>()->SetRotation(Quaternion::Euler(12, 0, 0));
        engine::List<Ref<EnemyAgent>> thugs;
        for (const Vector3 place : places) {
            thugs.Add(Dummy(place, 1000, 180, "Gangster.Rico"));
            thugs.Last()->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 100);
        }
        StepSeconds(2.5f);
        // The shoulder is a point 0.25 m to the side of the chest as the camera sees it. Its
        // distance from the chest gives half the hero's width in the picture at the present zoom.
        const Vector3 chest = hero->Position() + Vector3::Up * 1.2f, self = camera->WorldToViewport(chest),
                      shoulder = camera->WorldToViewport(chest + camera->Sceneling()->Right() * 0.25f);
        EXPECT_NEAR(self.x, 0.5f, 0.25f);
        for (const auto& thug : thugs) {
            const Vector3 at = camera->WorldToViewport(thug->Position() + Vector3::Up * 1.2f);
            // A point behind the camera can still have an x within the picture, so z has to be
            // positive as well. The limits leave a margin of a twentieth on both sides.
            EXPECT_TRUE(at.z > 0 && at.x > 0.05f && at.x < 0.95f) << thug->Position().x << " " << thug->Position().z;
            // Who is nearer to the camera than the hero can't be hidden by him; anybody else must
            // be seen beside him. With the hero at 0.5 and the shoulder at 0.56, an opponent at
            // 0.58 passes and one at 0.53 doesn't.
            EXPECT_TRUE(at.z < self.z || std::abs(at.x - self.x) > shoulder.x - self.x) << "hidden by his back";
            thug->Despawn();
        }
    }
}

TEST_F(FistFight, NoPressCountsWhileABlowStaggersHim) {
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
    // Has to be accepted, because both presses below must fall into the reaction it starts.
    ASSERT_TRUE(hero->HitHandler()->HandleHit({}, attacker->Sceneling()));
    button->OnClickInteraction();
    Press(engine::KeyCode::X, 0.05f);
    StepSeconds(1);
    EXPECT_TRUE(done == 0 && !hero->FlyController()->Running());
    // The same click and the same key now work, which shows that it was the stagger that blocked
    // them and that the earlier presses weren't kept for later.
    button->OnClickInteraction();
    EXPECT_EQ(done, 1);
    Press(engine::KeyCode::X);
    EXPECT_TRUE(StepUntil([&] { return hero->FlyController()->Running(); }, 0.5f));
    // The button's callback refers to a local counter, so the menu must be gone before this test
    // returns.
    menu->Sceneling()->DestroyNow();
}

TEST_F(FistFight, WhoeverIsKnockedOutFightsOnOnlyWhenHeIsUpAgain) {
    const auto attacker = SpawnPerson({0, 0, 1.1f}, 180, "Gangster.Vince").Cast<EnemyAgent>();
    attacker->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 100);
    const auto isFighting = [&] {
        return bool(attacker->AdvancedFightController()->GetMovementHandler().Definition());
    };
    // He must be in the middle of a move when he is knocked out, or there would be nothing to
    // break off.
    EXPECT_TRUE(StepUntil(isFighting, 5));
    hero->MeleeWeaponController()->TryDoKOFall(attacker->PlayerAnimatorHandler());
    bool fightsOn = false;
    // Gives his running move a few frames to end, since the check below counts any move it sees.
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
    // Taken once, before the first fight, because the hero moves and turns while he fights. All
    // the fights then begin at the same place.
    const Vector3 start = hero->Position(), ahead = hero->Sceneling()->Forward() * 1.1f;
    float total = 0, down = 0;
    // Fights one citizen after another and returns the mean time to beat one. It sets both sums to
    // zero first, so afterwards they describe the latest call, and the check after it can still
    // read them.
    const auto beatSome = [&] {
        total = down = 0;
        for (int fight = 0; fight < Fights; ++fight) {
            hero->SetPosition(start);
            const auto victim = Dummy(start + ahead - Origin);
            Hold(Attack);
            EXPECT_TRUE(StepUntil(
                [&] {
                    total += float(s_FrameTime);
                    // Counts the part of the same time in which the victim lies, so it can't
                    // exceed the total.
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
    // With four fights of 3 s each the total is 12 s, and the victims may lie for less than 6 s of
    // it.
    EXPECT_LT(down, total / 2);
}

TEST_F(FistFightOfANewHero, OpponentsComeStraightAtHimInTheStreet) {
    SetStreetLife(false);
    hero->SetPosition({179, 20.2f, 258});
    StepSeconds(0.5f);
    for (const float yaw : {45.0f, 135.0f, 225.0f, 315.0f}) {
        SCOPED_TRACE(yaw);
        // Eight metres away in each diagonal direction, so that different parts of the street lie
        // between them.
        const Vector3 from = hero->Position() + Quaternion::Euler(0, yaw, 0) * Vector3::Forward * 8;
        const auto officer = SpawnPerson(from - Origin, 0, "Police.Officer").Cast<EnemyAgent>();
        officer->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 200);
        float way = 0;
        Vector3 last = officer->Position();
        EXPECT_TRUE(StepUntil([&] {
            // Adds up the path frame by frame. The exchange hands back the last position and
            // stores the new one in the same step.
            way += Distance(officer->Position(), std::exchange(last, officer->Position()));
            return Distance(officer->Position(), hero->Position()) < 3.2f;
        }));
        // From 8 m to 3.2 m the straight way is 4.8 m, which leaves about 2.2 m for detours.
        EXPECT_LT(way, 7);
        officer->Despawn();
    }
}

}
