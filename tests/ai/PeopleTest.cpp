/*
 * Puts pedestrians, gangsters, police and rescuers on a test ground with the hero and checks how
 * they react to noise, blows, bodies, obstacles and one another. A test spawns its people at
 * offsets from Origin, pushes them by a blackboard key, a message, damage or an AI module, and
 * then steps the game until a distance, a health value or a flag shows the reaction, or the time
 * runs out. Agents come from a pool, so loops despawn theirs before the next round. ASSERT guards
 * the steps without which the later checks would prove nothing.
 */
#include "engine/audio/AudioSource.h"
#include "engine/core/Json.h"
#include "engine/core/Payload.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/AIDialogSettings.h"
#include "support/ProvingGround.h"
#include "world/abilities/CrawlController.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/NavMeshComponents.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/ai/ambient/AIDialogManager.h"
#include "world/ai/modules/AITransitions.h"
#include "world/ai/modules/CrewModules.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/FearData.h"
#include "world/characters/Speech.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/crime/CrimeManager.h"
#include "world/interaction/RestPlaceInteractiveObject.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/population/HumanSpawner.h"
#include "world/props/BreakableItem.h"

using namespace App;
using namespace support;
using engine::Ref;
using engine::Vector3;
using Key = EnemyBlackboardKey;

namespace {

class People : public ProvingGround {
protected:
    // The offset counts from Origin, not from the hero, so a caller who wants somebody beside the
    // hero has to subtract Origin first, as the fist and gun test does.
    Ref<EnemyAgent> Spawn(Vector3 offset, const char* id = "Civil.Ann", float yaw = 180) {
        return SpawnPerson(offset, yaw, id).As<EnemyAgent>();
    }
    void Despawn(const Ref<EnemyAgent>& agent) { director->HumanSpawner()->Despawn(agent, false); }
    float ToHero(const Ref<EnemyAgent>& agent) const { return Distance(agent->Position(), hero->Position()); }
    /// It has no body, but carves the ground from under him.
    static Ref<engine::Sceneling> ParkTruckOn(const Ref<EnemyAgent>& person) {
        const auto truck = engine::Sceneling::Create("truck");
        truck->SetPosition(person->Position());
        const auto obstacle = truck->AddComponent<engine::NavObstacle>();
        obstacle->SetShape(engine::NavShape::Box, {}, {4, 2, 4});
        obstacle->SetCarving(true);
        // The order matters: stepping first gives the new obstacle frames in which to take effect,
        // FinishCarving completes the hole, and the second stretch lets the agent find himself off
        // the mesh, which the check below requires before a caller goes on.
        StepSeconds(0.1f);
        engine::Navigation::FinishCarving();
        StepSeconds(0.1f);
        EXPECT_FALSE(person->NavMeshAgent()->IsOnMesh());
        return truck;
    }
    void HeroFires() {
        // No bullet flies, so nobody loses health from this call; people react to the noise alone.
        // The data lives on the stack, so a listener must not keep the pointer after SendMessage
        // returns.
        NoiseData noise(NoiseType::WeaponShot, hero->Position(), hero);
        ServiceLocator::SendMessage(MessageID::Noise::Occurred, hero, &noise);
    }
    void HeroHits(const Ref<EnemyAgent>& agent, DamageTypes kind) { agent->Health()->ApplyDamageFromPlayer(5, kind); }
    bool IsHeroHurtWithin(float seconds) {
        // Health is read at the call, so wounds from earlier do not count, but a loss from
        // whatever source after it does. Running out of time gives false, which several tests use
        // to prove that nobody attacked.
        const float before = hero->Health()->GetCurrentHealthNumeric();
        return StepUntil([&] { return hero->Health()->GetCurrentHealthNumeric() < before; }, seconds);
    }
};

TEST_F(People, BothKindsOfAIStrollAtEveryFrameRate) {
    for (const int rate : FrameRates) {
        const FrameRate frames(rate);
        for (const char* id : {"Civil.Ann", "Civil.Milo"}) {
            const auto walker = Spawn({5, 0, 5}, id);
            float way = 0;
            Vector3 was = walker->Position();
            // Adds up the path frame by frame, because the distance from start to end would be
            // small for somebody who walks in a circle. The exchange hands over the last position
            // while storing the new one.
            StepSeconds(8, [&] { way += Distance(std::exchange(was, walker->Position()), walker->Position()); });
            // Over 8 seconds these bounds mean an average between 0.5 and 2.5 m/s: more than
            // standing about, less than a run or a jump across the square.
            EXPECT_TRUE(way > 4 && way < 20) << id << " walked " << way << " m at " << rate;
            Despawn(walker);
        }
    }
}

TEST_F(People, AQuestKeepsBothKindsOfPeopleWhereTheyAre) {
    for (const char* id : {"Civil.Ann", "Civil.Milo"}) {
        const auto customer = Spawn({5, 0, 5}, id);
        customer->Blackboard()->SetValue(Key::ForceIdle, true);
        const Vector3 start = customer->Position();
        StepSeconds(5);
        // Half a metre leaves room for idle movement, while a stroller would cover far more in 5
        // seconds.
        EXPECT_LT(Distance(customer->Position(), start), 0.5f) << id;
    }
}

TEST_F(People, WhoeverStandsInTheHoleOfAnObstacleWalksOutOfIt) {
    for (const int rate : FrameRates) {
        const FrameRate frames(rate);
        const auto walker = Spawn({6, 0, 6});
        StepSeconds(1);
        const auto truck = ParkTruckOn(walker);
        float furthest = 0; // in one frame, beyond a run, metres
        Vector3 was = walker->Position();
        EXPECT_TRUE(StepUntil(
            [&] {
                const Vector3 before = std::exchange(was, walker->Position());
                // Takes off what a run of 4 m/s covers in one frame, so the same limit fits all
                // frame rates. With frames of 0.1 s that is 0.4 m: a move of 0.45 m leaves 0.05
                // and passes, while a leap of 1 m leaves 0.6 and fails. He has to walk out, not be
                // teleported.
                furthest = std::max(furthest, Distance(before, was) - 4 * float(s_FrameTime));
                return Distance(walker->Position(), truck->Position()) > 6;
            },
            20))
            << rate;
        EXPECT_LT(furthest, 0.06f) << rate;
        // The truck goes before the next rate begins, since a walker is spawned at the same spot
        // again and must find ground there.
        truck->DestroyNow();
        Despawn(walker);
    }
}

TEST_F(People, WhoeverIsFrightenedInTheHoleOfAnObstacleRunsOutOfItToo) {
    const auto victim = Spawn({0, 0, 6});
    // Keeps him standing until the truck is on him; the fright afterwards has to win over this
    // order to stay idle.
    victim->Blackboard()->SetValue(Key::ForceIdle, true);
    StepSeconds(1);
    ParkTruckOn(victim);
    HeroFires();
    EXPECT_TRUE(StepUntil([&] { return ToHero(victim) > 18; }, 20));
}

TEST_F(People, AShotEmptiesTheSquareAndThePoolForgetsIt) {
    std::vector<Ref<EnemyAgent>> crowd;
    for (const Vector3 place : {Vector3{4, 0, 3}, {-4, 0, 2}, {0, 0, -6}, {2, 0, 7}}) crowd.push_back(Spawn(place));
    const auto far = Spawn({-38, 0, 0}, "Civil.Ben");
    HeroFires();
    EXPECT_FALSE(far->IsScared());
    EXPECT_TRUE(StepUntil(
        [&] {
            // Somebody who was despawned on his way counts as gone, and his position is not looked
            // at.
            return std::ranges::all_of(crowd, [&](const auto& one) { return !one->IsSpawned() || ToHero(one) > 18; });
        },
        20)); // some run past the hero first

    // Sends the rest back to the pool, so that the next spawn with the same id can be served by
    // one of these four.
    for (const auto& one : crowd)
        if (one->IsSpawned()) Despawn(one);
    const auto again = Spawn({4, 0, 3});
    // Without a reused agent the checks below would pass trivially, as a newly made one has no
    // fear or target to forget.
    ASSERT_TRUE(std::ranges::count(crowd, again));
    const Vector3 start = again->Position();
    StepSeconds(2);
    EXPECT_FALSE(again->IsScared() || again->HasTarget());
    EXPECT_LT(Distance(again->Position(), start), 4);
}

TEST_F(People, ChatsEndByThemselvesOrWhenOneLeaves) {
    const auto dialogs = director->GetManager<AIDialogManager>();
    // They stand 1.3 m apart, and the yaws of 90 and 270 turn them face to face.
    const auto one = Spawn({3, 0, 4}, "Civil.Ben", 90), other = Spawn({4.3f, 0, 4}, "Civil.Ann", 270);
    ASSERT_TRUE(dialogs->StartDialog(one, other));
    const Vector3 start = one->Position();
    const auto hasAnswered = [&] {
        // Looks the dialog up afresh in each frame and allows for null, because it may end between
        // two frames. An index of 0 or more means that the second speaker has had his turn.
        const AIDialogData* dialog = dialogs->GetRunningDialogFor(other);
        return dialog && dialog->LastResponderClipIndex >= 0;
    };
    ASSERT_TRUE(StepUntil(hasAnswered, 20));
    EXPECT_LT(Distance(one->Position(), start), 0.5f);
    // Nobody interferes here, so the dialog has to run out by itself within a minute.
    EXPECT_TRUE(StepUntil([&] { return !dialogs->GetRunningDialogFor(one); }, 60));

    ASSERT_TRUE(dialogs->StartDialog(one, other));
    StepSeconds(1);
    Despawn(one);
    // No frame passes between the despawn and this check: the dialog must end with the despawn
    // itself, not at some later update. The one left behind then has to resume walking.
    EXPECT_FALSE(dialogs->GetRunningDialogFor(other));
    const Vector3 left = other->Position();
    EXPECT_TRUE(StepUntil([&] { return Distance(other->Position(), left) > 2; }));
}

TEST_F(People, NoTwoHaveTheSameVoice) {
    std::set<float> voices;
    for (const char* id : {"Civil.Ben", "Civil.Carl", "Civil.Emil"})
        EXPECT_TRUE(voices.insert(Spawn({4 * float(voices.size()), 0, 6}, id)->Audio()->Pitch()).second);
}

TEST_F(People, ASitterKeepsHisSeatUntilHeIsFrightened) {
    const auto seat =
        Place("Assets/templates/rest/bench.blueprint.json", {0, 0, 5}, 180)->FindInChildren<AIActivityPoint>();
    const auto activities = director->GetManager<AIActivityManager>();
    const auto sitter = Spawn({8, 0, 8});
    ASSERT_TRUE(activities->AssignActivityPoint(seat, sitter));
    // The seat is taken from the moment of the assignment, before the first has had a frame to sit
    // down, so a second one is refused.
    EXPECT_FALSE(activities->AssignActivityPoint(seat, Spawn({-8, 0, 8})));
    StepSeconds(10);
    Screenshot("sitter");
    EXPECT_LT(Distance(sitter->Position(), seat->Position()), 0.2f);

    const auto bench = seat->FindInParents<RestPlaceInteractiveObject>();
    // The bench was placed directly, so the test hands it the director itself before asking it to
    // seat the hero.
    bench->Initialize({}, director, {});
    for (int i = 0; i < 8; ++i) { // the hero's seat is chosen at random
        bench->Rest(RestType::SitDown);
        // More than 0.6 m between the two shows that the hero was given a free place and not the
        // sitter's lap. Several rounds are needed because one random choice could be right by
        // luck; between two equally likely places, eight lucky ones in a row happen once in 256
        // runs.
        EXPECT_TRUE(bench->IsResting() && ToHero(sitter) > 0.6f);
        bench->StopRest();
    }
    HeroFires();
    EXPECT_TRUE(StepUntil([&] { return Distance(sitter->Position(), seat->Position()) > 5; }));
    // Running off must also release the point, or nobody could be assigned to it again.
    EXPECT_FALSE(seat->IsAssigned());
}

TEST_F(People, WhoeverSitsOnWhatGoesToPiecesFallsAndRuns) {
    for (const char* thing :
         {"Assets/templates/rest/bench.blueprint.json", "Assets/templates/rest/cafe_table.blueprint.json"}) {
        const auto seat = Place(thing, {0, 0, 5}, 180)->FindInChildren<AIActivityPoint>();
        const auto sitter = Spawn({8, 0, 8});
        ASSERT_TRUE(director->GetManager<AIActivityManager>()->AssignActivityPoint(seat, sitter));
        StepSeconds(2);
        // Taken while he sits, so the distance below measures his flight from the seat and not his
        // way from where he was spawned.
        const Vector3 place = sitter->Position();
        seat->FindInParents<BreakableItem>()->DestroyByForce(Vector3::Forward, 0.5f);
        // Two stages are checked in order: he first goes limp within a second of losing his
        // support, and then has 15 seconds to get up and be 5 m away.
        EXPECT_TRUE(StepUntil([&] { return sitter->RagdollHelper()->Ragdolled(); }, 1)) << thing;
        EXPECT_TRUE(StepUntil([&] { return Distance(sitter->Position(), place) > 5; }, 15)) << thing;
        Despawn(sitter);
    }
}

TEST_F(People, WhatTheyTellEachOtherIsHeardOnceAndPhoneCallsGoOnWhereTheyAre) {
    const auto spoken = std::make_shared<std::vector<std::string>>(); // they go on while the scene ends
    std::vector<std::string>& heard = *spoken;
    Speech::Said().Add(director.Get(), [spoken](const Ref<engine::Sceneling>&, const std::string& text, bool) {
        spoken->push_back(text);
    });
    // Builds the expected texts from consecutive ids, so lines(70946, 6) stands for 70946 to 70951
    // in that order.
    const auto lines = [](int first, int count) {
        std::vector<std::string> texts;
        for (int i = 0; i < count; ++i) texts.push_back(LocalizationManager::GetLocalizedText(first + i));
        return texts;
    };
    const auto activities = director->GetManager<AIActivityManager>();
    for (const float x : {-2.0f, 2.0f}) { // two pairs with the same quarrel
        const auto pair = Place("Assets/templates/street_life/appointment.blueprint.json", {x, 0, 5}, 90);
        engine::List<Ref<AIActivityPoint>> sides;
        pair->FindAllInChildren(sides);
        for (const auto& side : sides) ASSERT_TRUE(activities->AssignActivityPoint(side, Spawn({8 + x, 0, 12})));
    }
    StepSeconds(60);
    // Both pairs play the same quarrel, so hearing everything twice would give more than these six
    // entries. Comparing the whole vector checks the order and the absence of repeats at once.
    EXPECT_EQ(heard, lines(70946, 6));

    heard.clear();
    // He stands 36 m up the ground, out of the hero's hearing, so his first line can play without
    // being reported.
    const auto caller = Spawn({0, 0, 36}, "Civil.Ben");
    const AIDialogData* call = director->GetManager<AIDialogManager>()->StartMonolog(caller);
    ASSERT_TRUE(StepUntil([&] { return call->LastInitiatorClipIndex == 0; }, 40));
    EXPECT_TRUE(heard.empty()) << "nobody is there";
    const auto hasHeardMore = [&] {
        // The hero is moved again in each frame to stay 3 m from the caller, who may walk while he
        // talks. The condition therefore has a side effect and needs to be run by StepUntil.
        hero->SetPositionAndRotation(caller->Position() - Vector3{0, 0, 3}, {}, false);
        return !heard.empty();
    };
    ASSERT_TRUE(StepUntil(hasHeardMore, 60));
    // Adding 1 to the first id gives the second line: the call carried on unheard in the meantime,
    // and coming near neither restarts it nor brings up the line that was missed.
    EXPECT_EQ(heard, lines(call->Settings->Initiator().FirstTextID() + 1, 1));
}

TEST_F(People, NobodyLandsOnTheHeadOfAFigure) {
    // The capsule is centred at 0.9 m and 1.8 m high, so it reaches from the ground to the crown
    // of the head.
    const char* giver =
        R"({"components": {"Sidestepper": {}, "CapsuleCollider": {"m_Center": [0, 0.9, 0], "m_Height": 1.8}}})";
    const auto figure = engine::Blueprint::Read(engine::JsonDocument(giver).Root(), "giver")->Instantiate();
    figure->SetPosition(Origin + Vector3{0, 0, 4.5f});
    // Drops the hero from 0.4 m above the head and 0.1 m off its axis. A second later he has to be
    // within 0.3 m of the ground, so he cannot have stayed up at 1.8 m.
    hero->SetPositionAndRotation(figure->Position() + Vector3{0.1f, 2.2f, 0}, {}, false);
    StepSeconds(1);
    EXPECT_LT(hero->Position().y - Origin.y, 0.3f);
}

TEST_F(People, GangstersAndPoliceFightBackWithFistsAndGuns) {
    const struct {
        const char* id;
        float distance;
        DamageTypes hit;
    } cases[] = {{"Gangster.Rico", 2, DamageTypes::Punch},
                 {"Gangster.Vince", 12, DamageTypes::Shot},
                 {"Police.Officer", 12, DamageTypes::Shot},
                 {"Police.Patrolman", 2, DamageTypes::Punch},
                 {"Police.Patrolman", 20, DamageTypes::Shot}};
    for (const auto& each : cases) {
        // Places the enemy relative to where the hero is now, as earlier fights may have moved
        // him. Spawn adds Origin again, hence the subtraction.
        const auto enemy = Spawn(hero->Position() - Origin + Vector3{1, 0, each.distance}, each.id);
        HeroHits(enemy, each.hit);
        EXPECT_TRUE(IsHeroHurtWithin(12)) << each.id << " at " << each.distance << ", now " << ToHero(enemy);
        // If the hero loses health while the enemy is still more than 3 m away, it was not by a
        // fist.
        if (each.hit == DamageTypes::Shot) EXPECT_GT(ToHero(enemy), 3) << each.id << " should have shot";
        Screenshot(std::string("fight-") + each.id + std::to_string(int(each.distance)));
        Despawn(enemy);
        // Clears what the last fight added to the hero's record, so the next case starts from his
        // own blow and not from an old offence.
        director->CrimeManager()->SetCrime(0);
        StepSeconds(1);
    }
}

TEST_F(People, AShotScaresThePassersByAndTurnsTheOfficersAgainstHim) {
    const auto officer = Spawn({1, 0, 20}, "Police.Officer"), gangster = Spawn({3, 0, 15}, "Gangster.Rico"),
               citizen = Spawn({-3, 0, 15}), far = Spawn({0, 0, 40}, "Civil.Ben");
    HeroFires();
    // A short time on purpose: the reaction has to come at once, before anybody has walked far
    // enough to change the distances.
    StepSeconds(0.3f);
    EXPECT_TRUE(officer->HasTarget());
    // A gangster who has not been hit himself is frightened like any citizen; of the people near
    // the shot, the officer is the one who takes the hero as a target.
    EXPECT_TRUE(gangster->IsScared() && citizen->IsScared());
    EXPECT_FALSE(far->IsScared());
    EXPECT_EQ(director->CrimeManager()->CriminalityValue(), 0) << "it hit nobody";
}

TEST_F(People, TheCorneredCryOutAboutTheHero) {
    const auto cries = std::make_shared<int>(0);
    // The counter is shared with the listener, so a cry that comes after the test body has
    // returned still finds it alive.
    Speech::Said().Add(director.Get(), [cries](const auto&, const auto&, bool) { ++*cries; });
    // With no area left to walk on they cannot flee, which is what makes them cornered.
    for (const float x : {-3, -1, 1, 3}) Spawn({x, 0, 6})->NavMeshAgent()->SetAreas(0);
    // Fires twice a second and stops at the sixth cry, or after 100 shots, which is 50 seconds, so
    // that a silent crowd fails instead of hanging the test.
    for (int shot = 0; shot < 100 && *cries < 6; ++shot) HeroFires(), StepSeconds(0.5f);
    EXPECT_GE(*cries, 6);
}

TEST_F(People, AnOfficerLetsGoOfWhoIsNoLongerWantedUnlessHeHasStruckHim) {
    const auto struck = Spawn({1, 0, 3}, "Police.Officer"), other = Spawn({3, 0, 12}, "Police.Officer");
    HeroHits(struck, DamageTypes::Punch);
    // This officer gets his target from a reported crime, without having been touched, while the
    // first one was punched by the hero.
    other->TargetsManager()->SetAggression(hero, AggressionType::CrimeReported, 0);
    StepSeconds(0.5f);
    EXPECT_TRUE(other->HasTarget());
    // Wiping the record removes the reason of the second officer, who must let go within half a
    // second. The struck one has his own reason and still holds his target more than 12 seconds
    // later.
    director->CrimeManager()->SetCrime(0);
    StepSeconds(0.5f);
    EXPECT_FALSE(other->HasTarget());
    StepSeconds(12);
    EXPECT_TRUE(struck->HasTarget());
}

TEST_F(People, ACrippledGangsterCrawlsAwayInsteadOfFighting) {
    const auto gangster = Spawn({1, 0, 8}, "Gangster.Vince");
    // Starts the crawl before the hit, so he is already crippled when he is given a cause to fight
    // back.
    gangster->FindComponent<CrawlController>()->Run();
    HeroHits(gangster, DamageTypes::Shot); // which would make him lose his fear
    const float distance = ToHero(gangster);
    EXPECT_FALSE(IsHeroHurtWithin(8));
    Screenshot("crawler");
    // Half a metre in 8 seconds is little, but a crawler is slow; what counts is that he moves
    // away and not closer.
    EXPECT_GT(ToHero(gangster), distance + 0.5f);
}

TEST_F(People, ARocketIsFiredOnlyWithRoomAheadOfTheShooter) {
    const auto gangster = Spawn({0, 0, 15}, "Gangster.Bruno");
    gangster->Blackboard()->SetValue(Key::QuestID, std::string("crime"));
    // She stands 3 m in front of the shooter, on the line between him and the hero.
    const auto bystander = Spawn({0, 0, 12});
    bystander->Blackboard()->SetValue(Key::ForceIdle, true);
    gangster->NavMeshAgent()->SetAreas(0); // he cannot walk round her
    const auto wall = engine::Sceneling::Create("wall")->AddComponent<engine::BoxCollider>();
    wall->SetSize({8, 4, 1}); // a rocket that misses the hero explodes close behind him
    // Centred at z = -2 and 1 m thick, the wall has its near face at -1.5; centred at a height of
    // 2 m, it covers 0 to 4 m.
    wall->Sceneling()->SetPosition(Origin + Vector3{0, 2, -2});
    EXPECT_FALSE(IsHeroHurtWithin(4));
    // Shows why nothing was fired: he does have a target and merely waits. The bystander must not
    // have been scared off either, or the line would have been clear.
    EXPECT_TRUE(gangster->HasTarget() && !bystander->IsScared());
    Despawn(bystander);
    EXPECT_TRUE(IsHeroHurtWithin(20));
    Screenshot("rocket");
}

TEST_F(People, AGunmanWaitsUntilNobodyElseIsInHisLineOfFire) {
    const auto gunman = Spawn({0, 0, 14}, "Gangster.Vince"), other = Spawn({0, 0, 9}, "Gangster.Rico");
    gunman->NavMeshAgent()->SetAreas(0); // he cannot walk round him
    // Longer than both waits of 8 seconds together, so the man in the way neither leaves nor joins
    // in.
    other->AICharacterController()->Paralyze(60);
    HeroHits(gunman, DamageTypes::Shot);
    EXPECT_FALSE(IsHeroHurtWithin(8));
    // Still at 1, so no bullet meant for the hero has struck him in the back.
    EXPECT_EQ(other->Health()->GetCurrentHealth(), 1);
    Despawn(other);
    EXPECT_TRUE(IsHeroHurtWithin(8));
}

TEST_F(People, AGuardWalksHisPatrolPointsInOrder) {
    const auto guard = Spawn({-10, 0, 10}, "Police.Guard");
    engine::List<Ref<PatrolPoint>> route;
    for (const Vector3 offset : {Vector3{-10, 0, 15}, {-5, 0, 15}}) {
        route.Add(engine::Sceneling::Create("point")->AddComponent<PatrolPoint>());
        route.Last()->Sceneling()->SetPosition(Origin + offset);
    }
    guard->Blackboard()->SetValue(Key::PatrolPoints, route);
    // The third entry goes back to the first point, which proves that the round starts over after
    // the last. The points are 5 m apart, so a radius of 1.2 m cannot count for both.
    for (const int next : {0, 1, 0})
        EXPECT_TRUE(StepUntil([&] { return Distance(guard->Position(), route[next]->Position()) < 1.2f; }, 12));
}

TEST_F(People, TheHeroAtACornerStopsNobody) {
    const auto wall = engine::Sceneling::Create("wall")->AddComponent<engine::NavObstacle>();
    wall->Sceneling()->SetPosition(Origin + Vector3{-10, 1, 14});
    // Centred at x = -10 and 16 m wide, the wall runs from -18 to -2. The guard at x = -5
    // therefore has to go round the end at -2, just where the hero is put, 0.4 m beyond it.
    wall->SetShape(engine::NavShape::Box, {}, {16, 2, 1});
    wall->SetCarving(true);
    const auto guard = Spawn({-5, 0, 10}, "Police.Guard");
    engine::List<Ref<PatrolPoint>> route;
    for (const float z : {18.0f, 10.0f}) {
        route.Add(engine::Sceneling::Create("point")->AddComponent<PatrolPoint>());
        route.Last()->Sceneling()->SetPosition(Origin + Vector3{-5, 0, z});
    }
    hero->SetPositionAndRotation(Origin + Vector3{-1.6f, 0, 13}, {}, false); // where the way round the wall bends
    // Gives the wall time to carve before the guard learns his route, or he might set out straight
    // through it.
    StepSeconds(1);
    guard->Blackboard()->SetValue(Key::PatrolPoints, route);
    for (const int next : {0, 1})
        EXPECT_TRUE(StepUntil([&] { return Distance(guard->Position(), route[next]->Position()) < 1.2f; }, 16));
    wall->Sceneling()->DestroyNow();
}

TEST_F(People, AHeroInADoorwayIsAttackedThroughIt) {
    std::vector<Ref<engine::NavObstacle>> walls;
    for (const float side : {-8.8f, 8.8f}) {
        walls.push_back(engine::Sceneling::Create("wall")->AddComponent<engine::NavObstacle>());
        // Half of 16 m on either side of 8.8 leaves the inner ends at -0.8 and 0.8: a doorway 1.6
        // m wide, with the hero standing in it.
        walls.back()->Sceneling()->SetPosition(Origin + Vector3{side, 1, 14});
        walls.back()->SetShape(engine::NavShape::Box, {}, {16, 2, 0.4f});
        walls.back()->SetCarving(true);
    }
    hero->SetPositionAndRotation(Origin + Vector3{0, 0, 14.2f}, {}, false);
    const auto foe = Spawn({0.3f, 0, 8}, "Gangster.Rico");
    StepSeconds(0.6f);
    HeroHits(foe, DamageTypes::Punch);
    EXPECT_TRUE(StepUntil([&] { return ToHero(foe) < 1.6f; }, 6)) << "he takes no other way";
    for (const auto& wall : walls) wall->Sceneling()->DestroyNow();
}

TEST_F(People, ThePoliceModuleInvestigatesABodyUntilItIsGone) {
    const auto victim = Spawn({0, 0, 6});
    victim->Health()->Kill({}, DamageTypes::Shot, 0);
    const auto officer = Spawn({-6, 0, 6}, "Police.Patrolman");
    // The body is handed to the module directly, so the test covers what he does with it and not
    // whether he notices it.
    officer->GetAgentComponent<PoliceAIModule>()->DeathTarget = DeathTarget(victim->Health());
    ASSERT_TRUE(StepUntil([&] { return officer->PlayerAnimatorHandler()->Investigate(); }, 12));
    Despawn(victim);
    // Measured after the body is gone: he must give up the investigation and walk on, although it
    // was not finished in the usual way.
    const Vector3 scene = officer->Position();
    EXPECT_TRUE(StepUntil([&] { return Distance(officer->Position(), scene) > 3; }, 10));
}

TEST_F(People, TheRescuerModuleRevivesTheBodyItIsGivenAndWalksOn) {
    const auto victim = Spawn({0, 0, 6});
    victim->Health()->Kill({}, DamageTypes::Shot, 0);
    Ref<EnemyAgent> medic;
    // The agent arrives through the callback, perhaps some frames later, so medic stays empty
    // until then and must not be used before the wait below has succeeded.
    director->HumanSpawner()->SpawnForce("Rescuer.FirstAider", Origin + Vector3{-6, 0, 6}, {}, false,
                                         [&](const Ref<EnemyAgent>& spawned) { medic = spawned; });
    ASSERT_TRUE(StepUntil([&] { return bool(medic); }));
    medic->GetAgentComponent<RescuerAIModule>()->DeathTarget = DeathTarget(victim->Health());
    ASSERT_TRUE(StepUntil([&] { return victim->IsAlive(); }, 12));
    const Vector3 scene = medic->Position();
    EXPECT_TRUE(StepUntil([&] { return Distance(medic->Position(), scene) > 3; }));
}

TEST_F(People, ALoitererStaysPutWithOrWithoutAGuardModuleUntilHeHasToEscape) {
    const auto loiterer = Spawn({-3, 0, 6}, "Civil.Noel");
    StepSeconds(3);
    const auto switcher = loiterer->GetAgentComponent<AITransitions>();
    const auto guard = switcher->Sceneling()->AddComponent<GuardAIModule>();
    // A module added at run time takes part only once it is registered; the check below expects it
    // to be enabled by then.
    switcher->RegisterGuardModule(guard);
    StepSeconds(2);
    EXPECT_TRUE(guard->IsEnabled());
    // He was spawned about 6.7 m from Origin, so 7.5 m leaves him less than a metre to drift. The
    // same limit holds after the shot: noise alone does not move him, an explicit reason to escape
    // does.
    EXPECT_LT(ToHero(loiterer), 7.5f);
    HeroFires();
    StepSeconds(2);
    EXPECT_LT(ToHero(loiterer), 7.5f);
    switcher->SetForceReasonToEscape(true);
    EXPECT_TRUE(StepUntil([&] { return ToHero(loiterer) > 14; }));
}

TEST_F(People, ThePatrolModuleWalksItsRoundInOrder) {
    // The module starts disabled and is registered later. Its references name a child and a
    // component, so "#a/PatrolPoint" is resolved within the instance itself.
    const engine::JsonDocument text(R"({
        "components": {"PatrolAIModule": {
            "m_IsEnabled": false, "m_Destination": "#a/PatrolPoint", "m_PatrolPoints": ["#a/PatrolPoint", "#b/PatrolPoint"]}},
        "children": {
            "a": {"position": [0, 0, -4], "components": {"PatrolPoint": {"waitForSeconds": {"Min": 1, "Max": 1}}}},
            "b": {"position": [6, 0, -4], "components": {"PatrolPoint": {}}}}})");
    const engine::Held<engine::Blueprint> blueprint = engine::Blueprint::Read(text.Root(), "round");
    const auto walker = Spawn({-5, 0, 6}, "Civil.Milo");
    const auto round = blueprint->Instantiate(walker->Sceneling());
    const std::array points{round->Child(0), round->Child(1)};
    // The round is instantiated below the walker, so its points would travel with him and never
    // come nearer. Both are fetched by index first, because detaching one shifts the children that
    // remain.
    for (const auto& point : points) point->SetParent({});
    walker->GetAgentComponent<AITransitions>()->RegisterPatrolModule(round->FindComponent<PatrolAIModule>());
    for (const int next : {0, 1, 0})
        EXPECT_TRUE(
            StepUntil([&] { return Distance(walker->Position(), points[size_t(next)]->Position()) < 0.6f; }, 12))
            << next;
}

TEST_F(People, ACampHasAPlaceForEachOfTwoAndFreesOneAtATime) {
    const auto camp =
        Place("Assets/templates/rest/camp.blueprint.json", {0, 0, 5}, 180)->FindComponent<AIActivityPoint>();
    const auto activities = director->GetManager<AIActivityManager>();
    const auto one = Spawn({3, 0, 9}, "Civil.Carl"), other = Spawn({5, 0, 9}, "Civil.Gus"), late = Spawn({7, 0, 9});
    ASSERT_TRUE(activities->AssignActivityPoint(camp, one) && activities->AssignActivityPoint(camp, other));
    // Two members fill the camp, and the third is turned away until one of them leaves.
    EXPECT_FALSE(activities->AssignActivityPoint(camp, late));
    StepSeconds(2);
    Screenshot("camp");
    EXPECT_GT(Distance(one->Position(), other->Position()), 2);
    const Vector3 freed = one->Position();
    Despawn(one);
    ASSERT_TRUE(activities->AssignActivityPoint(camp, late));
    // No frame has passed since the assignment, so the newcomer is set down in the freed place at
    // once instead of walking there, and the other one keeps his.
    EXPECT_LT(Distance(late->Position(), freed), 0.1f);
}

TEST_F(People, AGuardAttacksAnIntruderAndReturnsToHisPost) {
    const auto guard = Spawn({0, 0, 20}, "Police.Guard");
    const Vector3 post = guard->Position();
    guard->Blackboard()->SetValue(Key::GuardPosition, post);
    guard->Blackboard()->SetValue(Key::GuardRange, 12.0f);
    // The hero starts well beyond these 9 m and is ignored. Moved to 7 m from the post he is
    // inside and gets attacked; at 45 m he is beyond the guard range of 12 too, so the guard has
    // to give up and go home.
    guard->Blackboard()->SetValue(Key::AggressionRange, 9.0f);
    StepSeconds(3);
    EXPECT_FALSE(guard->HasTarget());
    hero->SetPositionAndRotation(post - Vector3{0, 0, 7}, {}, false);
    EXPECT_TRUE(IsHeroHurtWithin(12));
    hero->SetPositionAndRotation(post - Vector3{0, 0, 45}, {}, false);
    EXPECT_TRUE(StepUntil([&] { return !guard->HasTarget() && Distance(guard->Position(), post) < 2; }, 30));
}

TEST_F(People, AGuardOutsideHisRangeComesBackAndFightsOn) {
    const auto guard = Spawn({0, 0, 20}, "Police.Guard");
    const Vector3 post = guard->Position();
    guard->Blackboard()->SetValue(Key::GuardPosition, post);
    guard->Blackboard()->SetValue(Key::GuardRange, 8.0f);
    // Puts him 9 m from a post with a range of 8, one metre too far out, while the hero at 7.5 m
    // is inside it.
    guard->SetPosition(post - Vector3{0, 0, 9});
    // Moving the body does not suffice: the navigation agent is set to the same place, so that the
    // two do not pull apart.
    guard->NavMeshAgent()->Warp(guard->Position());
    hero->SetPositionAndRotation(post - Vector3{0, 0, 7.5f}, {}, false);
    HeroHits(guard, DamageTypes::Punch);
    EXPECT_TRUE(IsHeroHurtWithin(12));
}

TEST_F(People, PoliceInspectABodyAndARescuerRevivesIt) {
    const auto victim = Spawn({0, 0, 6});
    victim->Health()->Kill({}, DamageTypes::Shot, 0);
    // Unlike in the module tests, nobody tells the officer or the rescuer about the body; they
    // have to find it themselves.
    const auto officer = Spawn({-10, 0, 6}, "Police.Officer");
    EXPECT_TRUE(StepUntil([&] { return Distance(officer->Position(), victim->Position()) < 2.5f; }, 18));
    Spawn({10, 0, 6}, "Rescuer.Paramedic");
    StepSeconds(7);
    Screenshot("rescue");
    ASSERT_TRUE(StepUntil([&] { return victim->IsAlive(); }, 18));
    const Vector3 lay = victim->Position();
    // Being alive is not enough: he has to come out of the ragdoll and walk away from where he
    // lay.
    EXPECT_TRUE(
        StepUntil([&] { return !victim->RagdollHelper()->Ragdolled() && Distance(victim->Position(), lay) > 3; }, 15));
}

}
