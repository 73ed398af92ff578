/*
 * Covers breakable props: crates that burst into pooled fragments, bushes that burn down, and
 * bushes flattened by vehicles. Put places a prop and registers it with the director, and the
 * camera made by the fixture decides when remains may be cleared away. It looks along positive z,
 * towards the props of the first two tests, so LookAway turns it by 180 degrees to put them out of
 * sight.
 */
#include "characters/Street.h"
#include "engine/scene/Scene.h"
#include "world/population/SmartPooler.h"
#include "world/props/DestroyableVegetation.h"
#include "world/props/FragmentableObject.h"
#include "world/vehicles/VehicleComponents.h"

using namespace App;
using engine::Ref;
using engine::Vector3;

namespace {

struct Things : Street {
    Things() {
        Add<SmartPooler>();
        Add<FragmentableObjectCache>();
        eye = AddFrom(R"({"tag": "MainCamera", "position": [0, 2, 0], "components": {"Camera": {}}})");
        Open();
    }
    Ref<DestroyableVegetation> Put(const std::string& what, Vector3 place) {
        const auto thing =
            engine::Assets::Load<engine::Blueprint>("Assets/templates/breakable/" + what + ".blueprint.json")
                ->Instantiate(place, {}, director->Sceneling());
        director->Register(thing->FindComponent<IGameplayObject>());
        return thing->FindComponent<DestroyableVegetation>();
    }
    void LookAway(bool isAway) { eye->SetEulerAngles({0, isAway ? 180.0f : 0.0f, 0}); }

    Ref<engine::Sceneling> eye;
};

}

TEST_F(Things, FragmentsReturnToThePoolWhenOutOfSight) {
    auto crate = Put("crate", {0, 1, 15});
    crate->Explode(10, {0, 1, 14}, 5, 0, false);
    Wait(0.5f);
    // The crate itself is destroyed; its fragments live on as a separate object.
    EXPECT_FALSE(crate);
    const auto pieces = engine::Scenes::Find<FragmentableObject>();
    ASSERT_TRUE(pieces);
    float farthest = 0;
    for (const auto& piece : pieces->Sceneling()->Children())
        farthest = std::max(farthest, Distance(piece->Position(), {0, 1, 15}));
    EXPECT_GT(farthest, 1.5f);
    Put("crate", {3, 1, 15})->Burn(); // the first one's pieces are still out
    Wait(0.1f);
    engine::List<Ref<FragmentableObject>> all;
    engine::Scenes::FindAll(all);
    // The first set is still in use, so the second crate cannot share it and gets its own. Both
    // are listed now, while they are active.
    EXPECT_EQ(all.Count(), 2);

    // Age alone does not clear fragments that the camera can see.
    Wait(12);
    EXPECT_TRUE(pieces->Sceneling()->IsActive());
    LookAway(true);
    // About 10 units from the fragments they stay even unseen, while from 15 units away they are
    // put back.
    eye->SetPosition({0, 2, 5.1f}); // too near
    Wait(0.1f);
    EXPECT_TRUE(pieces->Sceneling()->IsActive());
    eye->SetPosition({0, 2, 0});
    Wait(0.1f);
    EXPECT_FALSE(pieces->Sceneling()->IsActive());
    Put("crate", {0, 1, 15})->Explode(10, {0, 1, 14}, 5, 0, false);
    // Either of the two sets may serve the third crate, so the check accepts whichever was taken.
    EXPECT_TRUE(all[0]->Sceneling()->IsActive() || all[1]->Sceneling()->IsActive());
}

TEST_F(Things, BurnDownWhereTheyStand) {
    auto bush = Put("bush", {0, 1, 15});
    const auto object = bush->Sceneling();
    const auto whole = object->FindChild("whole"), burnt = object->FindChild("burnt");
    bush->Explode(10, {0, 1, 14}, 5, 0, false);
    // An explosion does not destroy a bush, unlike a crate; only burning starts its decay.
    EXPECT_FALSE(bush->IsDestroyed());
    bush->Burn();
    // Burning takes about 5 seconds. At 4.8 the whole bush has shrunk below half its height, and
    // at 5.2 the burnt model has replaced it.
    Wait(4.8f);
    EXPECT_TRUE(bush->GetState() == DestroyableVegetation::State::Burning && whole->IsActive() &&
                whole->LocalScale().y < 0.5f);
    Wait(0.4f);
    EXPECT_TRUE(!whole->IsActive() && burnt->IsActive());
    Wait(11);
    // The burnt remains stand as long as they are in view and go once the camera turns away.
    EXPECT_TRUE(bush);
    LookAway(true);
    Wait(0.1f);
    EXPECT_FALSE(bush);
}

TEST_F(Things, AreSquashedByCarsAlone) {
    for (const auto& [type, isSquashed] : {std::pair{VehicleType::Bicycle, false}, {VehicleType::Car, true}}) {
        const auto bush = Put("bush", {10, 1, 0});
        const auto vehicle = AddFrom(
            R"({"tag": "Vehicle", "position": [10, 1.6, 5], "components": {"VehicleComponents": {}, "BoxCollider": {}, "Body": {"m_IsKinematic": true}}})");
        vehicle->FindComponent<VehicleComponents>()->type = type;
        // The vehicle first spends a moment 5 units away and is then moved onto the bush, so that
        // the contact begins during the test.
        Wait(0.1f);
        vehicle->SetPosition({10, 1.6f, 0});
        Wait(0.1f);
        EXPECT_EQ(bush->IsDestroyed(), isSquashed);
        EXPECT_EQ(bush->Sceneling()->LocalScale().y < 0.5f, isSquashed);
        // Both are removed at once, because the next round uses the same places.
        vehicle->DestroyNow();
        bush->Sceneling()->DestroyNow();
    }
}
