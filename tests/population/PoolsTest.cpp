/*
 * Covers how objects, people, citizens and vehicles get into the world: by reuse from a pool, by
 * weighted choice and by a search for free ground. The pool tests follow one object through
 * popping, returning and popping again, and compare identities to tell reuse from a new instance.
 * The last two tests need no pool: one counts the outcomes of many rolls, the other places boxes
 * with known edges and checks the positions that SpawnUtils returns.
 */
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "util/SmallScene.h"
#include "world/characters/EnemyAgent.h"
#include "world/population/CheckNearbyPositions.h"
#include "world/population/Citizens.h"
#include "world/population/EnemyPooler.h"
#include "world/population/SmartPooler.h"
#include "world/population/SpawnPoint.h"
#include "world/population/SpawnUtils.h"

using namespace App;
using engine::Ref;
using engine::Vector3;

namespace {

// Counts its resets, which tells whether Resetor also reaches a child that is switched off.
struct Part final : engine::Component, IResetable {
    ENGINE_TYPE(Part)
public:
    void ResetStates() override { ++resets; }
    int resets = 0;
};

}

ENGINE_DESCRIBE(App::SmallSceneRoot) {}
ENGINE_DESCRIBE(Part) {}

using Pools = SmallScene;

TEST_F(Pools, GiveTheSameObjectAgain) {
    const auto pools = Add<SmartPooler>();
    Run();
    const auto make = [](const char* name) {
        return engine::Held<engine::Blueprint>(engine::Blueprint::Make(name, [](const auto& root) {
            root->template AddComponent<Resetor>();
            const auto below = engine::Sceneling::Create("below", root);
            below->template AddComponent<Part>();
            below->SetActive(false);
        }));
    };
    const auto spark = make("spark"), smoke = make("smoke");
    Ref<Poolable> pooled;
    const auto first = pools->Pop(spark, {1, 2, 3}, {}, pooled);
    EXPECT_TRUE(pooled->IsNew && first->IsActive() && first->FindInChildren<Part>(true)->resets == 1);
    pooled->UpdatePushTime(2);
    const engine::LifeRef<engine::Sceneling> life = first;
    // The push time of 2 is set once, before the loop, yet ends the second use as well. Both times
    // the object is still out after 38 steps and back after 42.
    for (int use = 0; use < 2; ++use) {
        Step(38);
        EXPECT_TRUE(first->IsActive());
        Step(4);
        EXPECT_FALSE(first->IsActive() || life);
        // Pushing twice must not store the object twice, or the Pop after the loop could hand out
        // first while it is in use.
        pooled->Push(); // it is back already
        EXPECT_NE(pools->Pop(smoke, {}, {}), first);
        EXPECT_EQ(pools->Pop(spark, {4, 5, 6}, {}, pooled), first);
        EXPECT_TRUE(!pooled->IsNew && first->Position() == Vector3(4, 5, 6));
    }
    EXPECT_NE(pools->Pop(spark, {}, {}), first);
    pooled->UpdatePushTime(2);
    // A time of 0 cancels the automatic return, which is why the object is still active 42 steps
    // after the next Pop.
    pooled->UpdatePushTime(0);
    pooled->Push();
    EXPECT_EQ(pools->Pop(spark, {}, {}, pooled), first);
    Step(42);
    EXPECT_TRUE(first->IsActive()); // until somebody brings it back
    pooled->Push();
    // The pool still remembers an object that no longer exists and has to pass over it and build a
    // new one.
    first->Destroy();
    const auto next = pools->Pop(spark, {}, {}, pooled);
    EXPECT_TRUE(next && next != first && pooled->IsNew);
}

TEST_F(Pools, AdoptPeoplePlacedInTheScene) {
    Run();
    // The guest's substituter takes the place of the police pooler, so "own" is the one policeman
    // on offer and "c" is not counted. That is why a second Pop comes back empty.
    const auto scene = AddFrom(R"({
        "components": {"EnemyPooler": {"civilPooler": "#civil/HumanPooler", "policePooler": "#police/HumanPooler"}},
        "children": {
            "guest": {"components": {"HumanPoolerSubstituter": {"m_EnemyType": "Police"}}, "children": {"own": {"components": {"CopEnemyAgent": {}}}}},
            "civil": {"components": {"HumanPooler": {}}, "children": {"a": {"components": {"CivilianEnemyAgent": {}}}, "b": {"components": {"CivilianEnemyAgent": {}}}}},
            "police": {"components": {"HumanPooler": {}}, "children": {"c": {"components": {"CopEnemyAgent": {}}}}}}})");
    const auto people = scene->FindComponent<EnemyPooler>();
    const auto cop = people->GetPooler(EnemyType::Police)->AllItems()[0];
    EXPECT_EQ(cop->Component::Sceneling()->Name(), "own");
    EXPECT_TRUE(people->HasCiviles(false) && people->HasPolices(false) && !people->HasBeach(true));
    // A reserved person no longer counts as available unless the caller passes true.
    people->ReserveItem(EnemyType::Police);
    EXPECT_TRUE(!people->HasPolices(false) && people->HasPolices(true) && people->HasCiviles(false));
    EXPECT_EQ(people->Pop(EnemyType::Police), cop);
    EXPECT_FALSE(people->Pop(EnemyType::Police));
    EnemyPooler::Items out;
    people->GetAllSpawned(out);
    EXPECT_EQ(out.Count(), 1);
    people->Push(cop);
    people->Push(cop);
    EXPECT_EQ(people->GetPooler(EnemyType::Police)->Count(), 1);
    EXPECT_FALSE(cop->Component::Sceneling()->IsActive());
}

TEST(Rolls, FollowTheWeights) {
    // Returns the percentage of rolls that hit the first record: 3000 hits out of 4000 give 3000 /
    // 40 = 75. A roll without a result gives -1.
    const auto share = [](std::initializer_list<int> weights) {
        engine::List<CitizenRollData> records;
        for (const int weight : weights) records.Add({CitizenType(records.Count()), weight});
        int first = 0;
        for (int i = 0; i < 4000; ++i) {
            const auto* record = RollCalculator::Roll(records);
            if (!record) return -1;
            first += record->CitizenType() == CitizenType::Walker;
        }
        return first / 40;
    };
    EXPECT_EQ(share({}), -1);
    EXPECT_EQ(share({0, 0}), -1);
    // The sum decides whether there is a result: 5 - 5 = 0 gives none, while 5 - 2 = 3 does, and
    // then the negative record is never drawn.
    EXPECT_EQ(share({5, -5}), -1);
    EXPECT_EQ(share({5, -2}), 100);
    EXPECT_EQ(share({0, 1}), 0);
    // The spread of 4000 such rolls is about 0.7 points, so 4 points leave ample room for chance.
    EXPECT_NEAR(share({3, 1}), 75, 4);
}

TEST_F(Pools, VehiclesAndTheHeroFindRoom) {
    Run();
    const auto box = [](Vector3 center, Vector3 size, int layer) {
        const auto object = engine::Sceneling::Create("box");
        object->SetPosition(center);
        object->SetLayer(layer);
        object->AddComponent<engine::BoxCollider>()->SetSize(size);
        return object;
    };
    // The box is 1 high around 9.5, so its top, the ground, lies at 10. The hero and the bicycle
    // are lowered to it from 12, while the car keeps its height.
    box({0, 9.5f, 0}, {400, 1, 400}, Layers::Ground);
    const auto point = engine::Sceneling::Create("point");
    point->SetPosition({20, 12, 20});
    EXPECT_EQ(SpawnUtils::GetPlayerSpawnPosition(point), Vector3(20, 10, 24.5f));
    VehicleSettingsItem car, bicycle;
    bicycle.type = VehicleType::Bicycle;
    const auto place = [&](VehicleSettingsItem& settings) {
        return SpawnUtils::GetVehicleSpawnPositionBySpawnpoint({20, 12, 20}, Vector3::Forward, &settings, true);
    };
    EXPECT_EQ(place(car), Vector3(20, 12, 20));
    EXPECT_EQ(place(bicycle), Vector3(20, 10, 20));
    // The wall is 2 deep around z = 22 and fills 21 to 23, so a car 3 away from its centre stands
    // 2 clear of the nearer face.
    const auto wall = box({20, 12, 22}, {40, 20, 2}, Layers::Climbable);
    const Vector3 beside = place(car);
    EXPECT_TRUE(beside != Vector3(20, 12, 20) && std::abs(beside.z - 22) >= 3) << beside.z;
    wall->Destroy();
}
