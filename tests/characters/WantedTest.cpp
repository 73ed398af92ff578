/*
 * Tests how the hero's violence becomes a criminal record, how the record becomes stars and
 * pursuit, and how people around him react, whether as police, witnesses, victims or targets. The
 * fixture empties the ground, stops the spawners and offers Somebody() for placing a person who
 * does not walk off, Hurt() for blows in the hero's name and Record() for the rounded record.
 * Places are mostly given relative to the ground and turned into world positions. Many cases come
 * in pairs on both sides of a limit, so their numbers show where it lies.
 */
#include "engine/audio/AudioSource.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/sound/CameraSounds.h"
#include "player/City.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/modules/AITransitions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/FearData.h"
#include "world/characters/TargetingManager.h"
#include "world/characters/damage/AttackZone.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/StatusEffectsManager.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/crime/AggressionTracker.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/hits/Hits.h"
#include "world/population/DestroySceneling.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/traffic/CarAI.h"

using namespace App;
using engine::Payload;
using engine::Quaternion;
using engine::Ref;
using engine::Vector3;
using Key = EnemyBlackboardKey;

namespace {

/// The hero among people who stand where they are put.
struct Wanted : HighGround {
    explicit Wanted(const char* scene = "SceneSettings.ProvingGround") : HighGround(scene) {
        // One thick and centred at -0.5, so its surface is at height 0 of the ground's own space,
        // where the tests put people.
        Box({0, -0.5f, 0}, {200, 1, 200}, 0, Layers::Ground); // people belong on the ground below him
        Wait(2);
        spawner->DespawnAll();
        // From here on the spawners add no strangers who could become witnesses, targets or
        // pursuers.
        spawner->SetCanSpawn(false);
        director->GetManager<VehicleSpawner>()->SetCanSpawn(false);
    }
    /// An ordinary citizen or policeman: the shuffled pool also holds gangsters and people on the module switcher.
    Ref<EnemyAgent> Somebody(Vector3 place, EnemyType type = EnemyType::Civil) {
        const auto next = [&] {
            return spawner->SpawnHuman(type, ground->PointToWorld(place), ground->Rotation(), false,
                                       HumanSpawner::SpawnedSex::Random);
        };
        // The unsuitable ones are kept until somebody suitable turns up. Given back at once, they
        // could be handed out again and again.
        engine::List<Ref<EnemyAgent>> passedOver;
        auto one = next();
        for (; one.Is<GangsterEnemyAgent>() || one->FindInChildren<AITransitions>(true); one = next())
            passedOver.Add(one);
        for (const auto& other : passedOver) spawner->Despawn(other, false);
        // He still perceives and reacts, but stays at the distance that the test has chosen.
        one->AICharacterController()->BlockMovement = true;
        return one;
    }
    void Hurt(const Ref<EnemyAgent>& one, float damage, DamageTypes kind = DamageTypes::Punch, float crime = 1) {
        one->Health()->ApplyDamage(damage, kind, hero->Sceneling(), {}, crime);
    }
    int Record() const { return int(std::round(crimes->CriminalityValue())); }

    // These are filled after HighGround has been constructed and before the body of the
    // constructor above, which already uses spawner.
    Ref<HumanSpawner> spawner = director->HumanSpawner();
    Ref<CrimeManager> crimes = director->CrimeManager();
    Ref<CrimePolicePursuitManager> pursuit = director->GetManager<CrimePolicePursuitManager>();
};
struct WantedInTheCity : Wanted {
    WantedInTheCity() : Wanted("SceneSettings.City") {}
};

}

TEST_F(Wanted, StarsFollowCriminality) {
    // The first star comes at 100 and the fourth at 2000. Progress does not simply grow with the
    // record: 160 gives 0.2, while 201 gives 0.
    const struct {
        float record;
        int stars;
        float progress;
    } cases[] = {{99.9f, 0, 0},  {100, 1, 0},  {160, 1, 0.2f}, {201, 1, 0},
                 {460, 2, 0.1f}, {1999, 3, 0}, {2000, 4, 0},   {2200, 4, 0}};
    for (const auto& one : cases) {
        crimes->SetCrime(one.record);
        // Stars and progress are read after an update; one of zero length brings them up to date
        // without letting any time pass.
        crimes->Update(0);
        EXPECT_EQ(crimes->StarCount(), one.stars) << one.record;
        EXPECT_NEAR(crimes->StarProgress(), one.progress, 0.001f) << one.record;
    }
    // Dropping a tier takes 460 down to 400, and the next threshold up from there is 1500.
    crimes->SetCrime(460), crimes->Update(0), crimes->RemoveCrimeTier();
    EXPECT_EQ(Record(), 400);
    crimes->SetNextCriminalityThreshold();
    EXPECT_EQ(Record(), 1500);

    std::string news;
    ServiceLocator::SubscribeMessage(MessageID::Crime::Commited, hero.Get(), [&](const Payload&, const Payload& crime) {
        news += engine::EnumText(crime.ValueOr(CrimeType())) + ' ';
    });
    ServiceLocator::SubscribeMessage(MessageID::Crime::Removed, hero.Get(),
                                     [&](const Payload&, const Payload&) { news += "forgotten "; });
    // A negative record counts as none. The two calls give a single "forgotten", the first word of
    // the news: clearing what is already clear is not announced.
    crimes->SetCrime(-5), crimes->SetCrime(0);
    crimes->MarkCrime(CrimeType::KillPoliceman, 0);
    crimes->MarkCrime(CrimeType::KillPoliceman, 0.4f);
    EXPECT_EQ(Record(), 154);
    crimes->MarkCrime(CrimeType::Lockpicking, 100);
    // The record stops at 2200, however large the crime.
    EXPECT_EQ(Record(), 2200);

    crimes->SetCrime(5);
    pursuit->PlayerIsSeenNow();
    Wait(3);
    EXPECT_EQ(Record(), 5);
    // Together with the 3 seconds above this makes 24 since he was last seen, which is past the
    // twenty during which a record stands still.
    Wait(21);
    EXPECT_EQ(Record(), 0);
    EXPECT_EQ(news, "forgotten KillPoliceman KillPoliceman Lockpicking forgotten ");
}

TEST_F(Wanted, ViolenceIsACrimeAndThePoliceComeForHim) {
    const auto citizen = Somebody({0, 0, 3}), cop = Somebody({5, 0, 5}, EnemyType::Police),
               farCop = Somebody({0, 0, 50}, EnemyType::Police);
    Hurt(citizen, 10);
    EXPECT_EQ(Record(), 5);
    // The same blow from an officer leaves the hero's record alone.
    citizen->Health()->ApplyDamage(10, DamageTypes::Punch, cop->Component::Sceneling(), {}, 1);
    EXPECT_EQ(Record(), 5);
    Hurt(citizen, 1000, DamageTypes::Shot, 1.2f);
    // The first punch cost 5. The deadly shot adds 6 for the wound and 72 for the death, which are
    // 5 and 60, each times the factor 1.2.
    EXPECT_EQ(Record(), 5 + 6 + 72);
    EXPECT_FALSE(citizen->IsAlive());
    Wait(1.5f);
    // The 83 points alone are below the 100 for a star, so the star depends on what happens during
    // the wait above.
    EXPECT_EQ(crimes->StarCount(), 1);
    EXPECT_TRUE(engine::Scenes::Find<CameraSounds>()->AudioSource()->IsPlaying()); // the police radio
    EXPECT_EQ(cop->GetTarget(), Ref<IAttackableObject>(hero));
    EXPECT_FALSE(farCop->HasTarget());
    EXPECT_TRUE(pursuit->PlayerSeenRecently());
    crimes->ResetStates();
    EXPECT_FALSE(cop->HasTarget()); // he had only heard of it
    Hurt(cop, 1);
    crimes->ResetStates();
    EXPECT_TRUE(cop->HasTarget()) << "he was struck";

    crimes->SetBusted(true);
    Wait(4);
    EXPECT_FALSE(crimes->Busted());
    EXPECT_LT(hero->Position().y, 30); // at the police station
}

TEST_F(Wanted, HisRecordFadesTwentySecondsAfterTheLastOfficerWasAfterHim) {
    const auto cop = Somebody({0, 0, 40}, EnemyType::Police);
    // He is meant to be after the hero without coming any closer.
    cop->AICharacterController()->StopAIBehaviour();
    const auto wall = engine::Sceneling::Create("wall");
    wall->SetLayer(Layers::Climbable);
    wall->SetPosition(ground->PointToWorld({0, 0, 15}));
    // Stands at 15, between the hero and the officer at 40, and is wide and high enough to hide
    // them from each other.
    wall->AddComponent<engine::BoxCollider>()->SetSize({40, 20, 1});
    crimes->SetCrime(500);
    pursuit->PlayerIsSeenNow();
    cop->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 0);
    // Longer than the twenty seconds after which the record would fade if no officer were after
    // him.
    Wait(25);
    EXPECT_EQ(Record(), 500) << "walls do not help";
    spawner->Despawn(cop, false);
    Wait(18);
    EXPECT_EQ(Record(), 500);
    Wait(12);
    // 30 seconds have passed since the officer left. The first 20 cost nothing and the other 10
    // cost 20 points each, which leaves 300; the tolerance is a little over one second of fading.
    EXPECT_NEAR(Record(), 500 - 20 * 10, 25);
}

TEST_F(Wanted, WhoeverStandsOnNothingFalls) {
    const auto cop = Somebody({0, 6, 8}, EnemyType::Police); // as one who got out of a lifted car
    // Makes sure that he starts in the air and was not set down by the spawn, or the fall would
    // prove nothing.
    EXPECT_GT(cop->Position().y, ground->Position().y + 5);
    Wait(8);
    EXPECT_TRUE(cop->IsAlive());
    EXPECT_LT(cop->Position().y, ground->Position().y + 1);
}

TEST_F(Wanted, WhoeverIsCrippledByOthersDoesNotDieOnHisAccount) {
    const auto mech = engine::Sceneling::Create("mech");
    // The hero has to come last: the record is not cleared between the cases, and his is the one
    // that raises it.
    const struct {
        const char* name;
        Ref<engine::Sceneling> attacker;
        bool isCrime;
    } cases[] = {{"officer", Somebody({0, 0, 5}, EnemyType::Police)->Component::Sceneling(), false},
                 {"mech that has gone since", mech, false},
                 {"hero", hero->Sceneling(), true}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.name);
        const auto victim = Somebody({0, 0, 3}, EnemyType::Police);
        MeleeWeaponController::CrawlTarget(victim->Component::Sceneling(), one.attacker);
        // The attacker disappears while the victim is still dying, so the later death has to be
        // settled without him and must not fall to the hero.
        if (one.attacker == mech) mech->Destroy();
        Wait(12);
        EXPECT_FALSE(victim->IsAlive());
        EXPECT_EQ(Record() > 0, one.isCrime);
    }
}

TEST_F(Wanted, SpikesLieOnTheRoadsAroundHimUntilHeIsForgotten) {
    engine::List<Ref<RoadSegment>> town;
    engine::Scenes::FindAll(town);
    // Without their tags the town's own segments drop out, and the result depends only on the five
    // made below.
    for (const auto& segment : town) segment->Sceneling()->SetTag({}); // only the test's own road takes spikes
    std::map<float, Ref<RoadSegment>> road;
    for (const float z : {100.0f, 130.0f, 150.0f, 200.0f, 300.0f}) {
        const auto object = engine::Sceneling::Create("road");
        object->SetPosition(ground->PointToWorld({0, 0, z}));
        object->SetTag(Tags::RoadSegment);
        road[z] = object->AddComponent<RoadSegment>();
    }
    // Set up again after the tags have changed, so that the manager works with the new road and
    // not with what it knew before.
    pursuit->Deinitialize();
    pursuit->Initialize(director);
    // Lists the z of each segment that has a spawned trap, in ascending order, such as "130 150 ".
    // None of the five numbers contains another, so searching the text for one of them is
    // unambiguous.
    const auto laid = [&] {
        std::string found;
        engine::List<Ref<SpikeTrap>> traps;
        engine::Scenes::FindAll(traps);
        for (const auto& [z, segment] : road)
            if (std::ranges::any_of(
                    traps, [&](const auto& trap) { return trap->IsSpawned && trap->AssignedSegment == segment; }))
                found += std::to_string(int(z)) + ' ';
        return found;
    };
    // Kinematic, so that he stays where he is put, 150 above the road, and does not fall.
    hero->Rigidbody()->SetKinematic(true);
    hero->Sceneling()->SetPosition(ground->PointToWorld({0, 150, 0})); // out of the pursuers' reach
    Wait(2);
    EXPECT_EQ(laid(), "");
    crimes->SetCrime(crimes->maxCrime);
    pursuit->PlayerIsSeenNow();
    // Being seen every ten seconds keeps the record from fading, which would begin after twenty.
    for (int i = 0; i < 8; ++i) Wait(10), pursuit->PlayerIsSeenNow();
    EXPECT_NE(laid(), "");
    // With the hero at 0, the segment at 100 is too near for spikes and the one at 300 too far
    // away.
    for (const char* beyond : {"100", "300"}) EXPECT_EQ(laid().find(beyond), std::string::npos);
    // This puts 390 m between him and the segment at 200, whose trap then has to be cleared away.
    hero->Sceneling()->SetPosition(ground->PointToWorld({0, 150, -190}));
    Wait(1.5f);
    EXPECT_EQ(laid().find("200"), std::string::npos); // left behind
    hero->Sceneling()->SetPosition(ground->PointToWorld({0, 150, 0}));
    pursuit->PlayerIsSeenNow();
    Wait(20);
    EXPECT_NE(laid(), "");
    crimes->SetCrime(0);
    // No time is stepped after the record is cleared, so the spikes must vanish within SetCrime()
    // itself.
    EXPECT_EQ(laid(), "");
}

TEST_F(Wanted, PoliceSightIsLimitedToItsCone) {
    const auto cop = Somebody({}, EnemyType::Police).Cast<CopEnemyAgent>();
    // The pairs enclose the limits: sight ends between 19 and 21 m, and between 55 and 70 degrees
    // to either side.
    const struct {
        float distance, angle;
        bool isSeen;
    } cases[] = {{19, 30, true}, {21, 0, false}, {10, 70, false}, {10, -55, true}, {5, 180, false}};
    for (const auto& one : cases) {
        // The angle is applied within the officer's own rotation, so 0 is straight ahead of him
        // wherever he happens to face.
        hero->Sceneling()->SetPosition(cop->Position() +
                                       cop->Component::Sceneling()->Rotation() *
                                           (Quaternion::Euler(0, one.angle, 0) * Vector3{0, 0, one.distance}));
        EXPECT_EQ(cop->IsTargetVisible(hero), one.isSeen) << one.distance << ' ' << one.angle;
    }
}

TEST_F(Wanted, TheBraveFightTheOthersFlee) {
    bool hasMetBrave = false, hasMetFearful = false;
    // Ends as soon as both temperaments have been met; 40 tries only keep bad luck from running on
    // for ever.
    for (int i = 0; i < 40 && !(hasMetBrave && hasMetFearful); ++i) {
        const auto citizen = Somebody({0, 0, 3}); // the temperament is rolled at each spawn
        const bool isBrave = citizen->Temperament() == AITemperament::Brave;
        (isBrave ? hasMetBrave : hasMetFearful) = true;
        EXPECT_FALSE(citizen->IsScared());
        Hurt(citizen, 1);
        // Called for its effect, as the result is dropped. No time passes between the blow and the
        // checks, so nothing else would let him take it in.
        citizen->HasTarget();
        EXPECT_EQ(citizen->IsScared(), !isBrave);
        // Those who flee have the hero as their target too, so having a target does not by itself
        // mean fighting.
        EXPECT_EQ(citizen->GetTarget(), Ref<IAttackableObject>(hero));
        spawner->Despawn(citizen, false);
        EXPECT_FALSE(citizen->HasTarget() || citizen->IsScared());
    }
    EXPECT_TRUE(hasMetBrave && hasMetFearful);

    const auto guest = Somebody({0, 0, 3});
    guest->Blackboard()->SetValue(Key::QuestID, "Quest.Party");
    EXPECT_TRUE(guest->IsProtectedByQuest());
    // The same call frightens ordinary people; a guest of a quest must not run away from it.
    guest->SetFear({FearType::Explosion, {}, {}, float(engine::Time::Now())});
    EXPECT_FALSE(guest->IsScared());

    // Backdated by 59.9 seconds. With the 0.2 waited below its age is 60.1, just over the minute
    // that such a fear lasts.
    FearData fear(FearType::ForceFear, {}, {}, float(engine::Time::Now()) - 59.9f);
    EXPECT_TRUE(fear.IsValid());
    Wait(0.2f);
    // The order matters: IsValid() itself writes -1 into EndTime when it finds the fear expired,
    // and nothing else touches this local object.
    EXPECT_TRUE(!fear.IsValid() && fear.EndTime == -1);
}

TEST_F(Wanted, AggressionAccumulatesAndDecays) {
    const auto cop = Somebody({0, 0, 3}, EnemyType::Police), friendly = Somebody({2, 0, 3});
    auto& targets = *cop->TargetsManager();
    const auto grudge = [&] {
        const auto* data = targets.GetTargetData(hero);
        return data ? data->Aggression : 0;
    };
    targets.SetAggression(friendly, AggressionType::MeleeAttack, 50);
    // Even 50 points against a citizen do not make him a target for an officer.
    EXPECT_FALSE(cop->HasTarget());
    targets.SetAggression(hero, AggressionType::RangeAttack, 0);
    EXPECT_EQ(grudge(), 31.25f);
    EXPECT_TRUE(cop->HasTarget());
    Wait(8);
    // The loss over time is brought into the figure by this call, so it has to come before the
    // reading: 8 seconds take 0.8, a tenth of a point per second.
    cop->HasTarget();
    EXPECT_NEAR(grudge(), 31.25f - 0.8f, 0.05f);
    targets.SetAggression(hero, DamageTypes::Explosion, 1000);
    // Aggression is capped at 300, far below the 1000 asked for.
    EXPECT_EQ(grudge(), 300);
    targets.IgnoreTargets(true);
    EXPECT_FALSE(cop->HasTarget());
    // Ignoring only suspends the grudge, which is back at once; RemoveTarget() below really drops
    // it.
    targets.IgnoreTargets(false);
    EXPECT_TRUE(cop->HasTarget());
    targets.RemoveTarget(hero, true);
    EXPECT_FALSE(cop->HasTarget());
}

TEST_F(Wanted, WitnessesReactToAccidents) {
    // Measured from the victim at 30, near is 14.9 m away and far 15.1, one on each side of a
    // limit of 15.
    const auto victim = Somebody({0, 0, 30}), near = Somebody({0, 0, 44.9f}), far = Somebody({0, 0, 45.1f}),
               cop = Somebody({0, 0, 20}, EnemyType::Police);
    // The unreported death has to come first: after the reported one the officer has the hero as
    // his target, and the first check could no longer hold.
    for (const bool isWantedByPolice : {true, false}) {
        victim->AggressionTracker()->IgnoreCrimeReporting = isWantedByPolice;
        ServiceLocator::SendMessage(MessageID::WorldEvent::PersonKilledByAbility, hero.Get(), victim.Get());
        EXPECT_TRUE(near->IsScared());
        EXPECT_FALSE(far->IsScared() || victim->IsScared() || cop->IsScared());
        EXPECT_EQ(cop->GetTarget() == hero, !isWantedByPolice);
    }
}

TEST_F(Wanted, MeleeTargetsTheNearestPerson) {
    // By id: one on the module switcher has an attack zone only while the hero is wanted.
    Ref<EnemyAgent> cop;
    spawner->SpawnForce("Police.Officer", ground->PointToWorld({0, 0, 1.2f}),
                        ground->Rotation() * Quaternion::Euler(0, 180, 0), false, [&](const auto& one) { cop = one; });
    const auto reach = cop->AttackZone();
    cop->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 0);
    Wait(1.2f);
    EXPECT_TRUE(reach->IsIn());
    EXPECT_EQ(reach->TargetHealth(), hero->Health());
    Put({0, 0, -4});
    // The target is lost without any time passing, whereas coming back into the zone needs a short
    // wait.
    EXPECT_FALSE(reach->TargetHealth());
    Put({});
    Wait(0.2f);
    EXPECT_TRUE(reach->IsIn());
    reach->SetState(false);
    EXPECT_FALSE(reach->IsIn());
}

TEST_F(Wanted, GuidedWeaponsFollowWhatTheCameraLooksAt) {
    const auto eye = director->Camera()->Sceneling();
    // Places somebody at a distance and an angle from the camera's line of sight, since targets
    // are judged from there.
    const auto put = [&](float distance, float angle) {
        const auto one = Somebody({});
        one->Component::Sceneling()->SetPosition(
            eye->Position() + eye->Rotation() * (Quaternion::Euler(0, angle, 0) * Vector3{0, 0, distance}));
        return one;
    };
    const auto middling = put(50, 10), better = put(20, 25);
    // The nearest of all, but behind the camera: no search below may return him, not even the one
    // with range 10 and angle 90.
    put(5, 180);
    const auto targeting = director->GetManager<TargetingManager>();
    const auto best = [&](float range, float angle, TargetMask mask = TargetMask::Enemy) {
        return targeting->GetBestTarget(range, angle, mask, false);
    };
    // Both are within 30 degrees, and 20 m at 25 degrees beats 50 m at 10. With a limit of 20
    // degrees only the farther one is left.
    EXPECT_EQ(best(100, 30), Ref<IAttackableObject>(better));
    EXPECT_EQ(best(100, 20), Ref<IAttackableObject>(middling));
    EXPECT_FALSE(best(10, 90));
    EXPECT_FALSE(best(100, 30, TargetMask::None));
    better->Health()->Kill({}, DamageTypes::None, 0);
    EXPECT_EQ(best(100, 30), Ref<IAttackableObject>(middling));
    ground->SetActive(false); // the far ones stand below it
    const auto wall = [&](float distance) {
        const auto box = engine::Sceneling::Create("wall");
        // The wall goes on the line from the eye to the target. One at 10 m does not yet hide him;
        // the second, at 15 m, does.
        box->SetPose(eye->Position() + (middling->Position() - eye->Position()).Unit() * distance, eye->Rotation());
        box->AddComponent<engine::BoxCollider>()->SetSize({3, 3, 0.2f});
    };
    wall(10);
    EXPECT_TRUE(targeting->GetBestTarget(100, 20, TargetMask::Enemy, true));
    wall(15);
    EXPECT_FALSE(targeting->GetBestTarget(100, 20, TargetMask::Enemy, true));
}

TEST_F(Wanted, DeadAndDistantPeopleDespawn) {
    const auto dead = Somebody({0, 0, 5}), far = Somebody({0, 0, -45}), scared = Somebody({2, 0, -45}),
               guest = Somebody({4, 0, -80});
    scared->SetFear({FearType::ForceFear, {}, {}, float(engine::Time::Now())});
    guest->Blackboard()->SetValue(Key::QuestID, "Quest.Party");
    dead->Health()->Kill({}, DamageTypes::None, 0);
    Wait(0.1f);
    EXPECT_FALSE(far->IsSpawned());
    // The scared one stands as far away as the one who has gone, and the guest farther still: fear
    // and a quest each keep people from being cleared away.
    EXPECT_TRUE(scared->IsSpawned() && guest->IsSpawned() && dead->IsSpawned());
    // The dead have now lain for 44.1 seconds and after the next wait for 46.1, so their time runs
    // out in between.
    Wait(44);
    EXPECT_TRUE(dead->IsSpawned());
    Wait(2);
    EXPECT_FALSE(dead->IsSpawned());
    const auto again = spawner->SpawnHuman(dead, ground->PointToWorld({}), {}, false);
    // Somebody who died comes back alive and without the quest mark of his former life.
    EXPECT_TRUE(again->IsAlive() && !again->Blackboard()->GetValue<bool>(Key::IsQuestTarget));
}

TEST_F(Wanted, DespawnClearsTheFrozenState) {
    const auto one = Somebody({0, 0, 5});
    director->StatusEffectsManager()
        ->GetInstance({"Assets/templates/status/frozen.blueprint.json"})
        ->Activate(Ref<IAttackableObject>(one), {}, {}, 0);
    EXPECT_EQ(one->Animator()->Speed(), 0);
    one->Despawn();
    // The freeze stops the animator, and a person reused with speed 0 would stand like a statue.
    EXPECT_EQ(one->Animator()->Speed(), 1);
}

TEST_F(Wanted, DriverReservationsAndForcedSpawns) {
    using Sex = HumanSpawner::SpawnedSex;
    // Two different objects to reserve for; nothing but their identity matters here.
    const Ref<engine::Object> taxis = pursuit, buses = crimes;
    engine::List<Ref<EnemyAgent>> out;
    // Takes policemen until none is left, since a reservation only has to wait when the pool is
    // empty. The count moves each one a metre along.
    while (const auto one = spawner->SpawnHuman(EnemyType::Police, ground->PointToWorld({float(out.Count()), 0, 5}), {},
                                                false, Sex::Random))
        out.Add(one);
    ASSERT_GE(out.Count(), 3);
    spawner->ReserveEnemy(EnemyType::Police, taxis);
    spawner->ReserveEnemy(EnemyType::Police, buses);
    EXPECT_TRUE(spawner->GetNumberOfReservations(EnemyType::Police, taxis) == 1 &&
                !spawner->IsReservedEnemyReady(EnemyType::Police, taxis));
    spawner->Despawn(out[0], false);
    // The one who comes back belongs to the first reservation, and the second keeps waiting.
    EXPECT_TRUE(spawner->IsReservedEnemyReady(EnemyType::Police, taxis) &&
                !spawner->IsReservedEnemyReady(EnemyType::Police, buses));
    spawner->CleanReservations(taxis); // the next in the row gets him
    // One officer is free but promised to the buses, so he does not count as available to others.
    EXPECT_FALSE(spawner->IsEnemyAvailable(EnemyType::Police));
    EXPECT_EQ(spawner->SpawnReserved(buses, EnemyType::Police, ground->PointToWorld({}), {}, false), out[0]);

    const Vector3 here = ground->PointToWorld({0, 0, 1});
    EXPECT_FALSE(spawner->Spawn(EnemyType::Police, here, false, false, {}, Sex::Random));
    out[1]->Component::Sceneling()->SetPosition(ground->PointToWorld({0, 0, 40}));
    // With the third argument true, somebody already out may be fetched: the one at 40 m is moved
    // here and no new one appears.
    EXPECT_EQ(spawner->Spawn(EnemyType::Police, here, true, false, {}, Sex::Random), out[1]);
    EXPECT_LT(Distance(out[1]->Position(), here), 0.1f);
    for (const auto& one : out) one->Blackboard()->SetValue(Key::QuestID, "Quest.Party");
    // Those who belong to a quest may not be fetched, so even this call finds nobody.
    EXPECT_FALSE(spawner->Spawn(EnemyType::Police, here, true, false, {}, Sex::Random));
    Ref<EnemyAgent> made;
    spawner->SpawnForce("Police.Officer", here, {}, false, [&](const auto& one) { made = one; });
    // The forced spawn does not depend on the pool: it delivers a person who is none of those
    // taken before.
    EXPECT_TRUE(made && made->IsSpawned() && !out.Contains(made));
}

TEST_F(WantedInTheCity, NobodyFallsOutOfTheWorld) {
    const auto citizen = Somebody({0, 0, 5});
    citizen->Component::Sceneling()->SetPosition({300, -61, 300});
    // Both are put beneath the surface of the land, which is why the hero has to end up above 18
    // and the citizen above 15.
    hero->Sceneling()->SetPosition({305, 3, 300});
    Wait(2);
    EXPECT_TRUE(hero->IsAlive());
    EXPECT_GT(hero->Position().y, 18) << "on land, which begins at the beach";
    Wait(8);
    EXPECT_TRUE(!citizen->IsSpawned() || citizen->Position().y > 15) << "he may be needed elsewhere by now";
}
