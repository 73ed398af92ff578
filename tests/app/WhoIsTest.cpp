/*
 * Checks how a collider is traced to the thing it belongs to. The tags of an object and of those
 * above it decide, and the mask says which kinds are asked for, so the same collider can give
 * different answers. A result holds the object found and the definition of its kind, or is empty.
 * A set of used transforms, handed from call to call, keeps a thing from being found again.
 */
#include "foundation/app/WhoIs.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Fixture.h"

using namespace App;

namespace {

struct WhoIsTest : SceneTest {
    // Gives back the collider because that is what is resolved; its object, needed as a parent for
    // further parts, is reached through Sceneling().
    static engine::Ref<engine::Collider> Part(engine::Name tag, const engine::Ref<engine::Sceneling>& parent = {}) {
        const auto object = engine::Sceneling::Create(tag.Text(), parent);
        object->SetTag(tag);
        return object->AddComponent<engine::BoxCollider>();
    }
};

}

TEST_F(WhoIsTest, FindsWhatAColliderBelongsTo) {
    const WhoIsEntities& kinds = WhoIs::Entities();
    const WhoIsMasks& masks = WhoIs::Masks();
    // An untagged object stands between hero and bone, so the search must not stop at the first
    // parent.
    const auto hero = Part(Tags::Player),
               bone = Part(Tags::RagdollPart, Part(Tags::Untagged, hero->Sceneling())->Sceneling());
    const auto board = Part(Tags::Gyroboard), deck = Part(Tags::GyroboardCollider, board->Sceneling());
    const auto lonely = Part(Tags::VehicleCollider);
    // An empty root with a null kind means that nothing fits the mask. The bone leads to the hero
    // only if ragdolls are asked for, and is an answer itself for bullet impacts. The board is
    // found through its deck but not by its own collider, and a VehicleCollider with no vehicle
    // above it belongs to nothing.
    const struct {
        engine::Ref<engine::Collider> collider;
        const WhoIsMask& mask;
        engine::Ref<engine::Collider> root;
        const WhoIsItemDefinition* kind;
    } cases[] = {
        {hero, masks.AllHumans(), hero, &kinds.Player},
        {bone, masks.AllHumans(), {}, nullptr},
        {bone, masks.AllRagdollableHumans(), hero, &kinds.RagdollablePlayer},
        {bone, masks.BulletImpactResolving(), bone, &kinds.RagdollPart},
        {board, masks.AllVehicles(), {}, nullptr},
        {deck, masks.AllVehicles(), board, &kinds.Gyroboard},
        {lonely, masks.AllVehicles(), {}, nullptr},
    };
    for (const auto& c : cases) {
        const WhoIsResult result = WhoIs::Resolve(c.collider, c.mask);
        EXPECT_EQ(result.transform, c.root ? c.root->Sceneling() : nullptr) << c.collider->Path();
        EXPECT_EQ(result.definition, c.kind) << c.collider->Path();
        EXPECT_EQ(result.Compare(c.mask), !result.IsEmpty());
    }
    EXPECT_FALSE(masks.Splashable().Contains(&kinds.Ship) || masks.AllCrashableVehicles().Contains(&kinds.Ship));
    EXPECT_EQ(masks.Splashable().Count(), 3 + 7 + 2 + 4);
}

TEST_F(WhoIsTest, FindsEachThingOnce) {
    const auto car = Part(Tags::Vehicle), door = Part(Tags::HandleTrigger, car->Sceneling()),
               wing = Part(Tags::VehicleCollider, car->Sceneling());
    WhoIs::UsedTransforms used;
    int found = 0;
    // All three lead to the same car. The door comes first and marks it as used, so the wing and
    // the car itself add 0 and the sum is 1.
    for (const auto& collider : {door, wing, car}) found += WhoIs::Compare(collider, WhoIs::Masks().Weapon(), &used);
    EXPECT_EQ(found, 1);
    const WhoIsResult again = WhoIs::ResolveSceneling(car->Sceneling(), WhoIs::Masks().Weapon(), &used);
    // A skipped result is empty but still knows its kind, so a caller can tell "seen already" from
    // "nothing there".
    EXPECT_TRUE(again.IsEmpty() && again.skipped && again.Compare(WhoIs::Entities().Vehicle));
}

TEST_F(WhoIsTest, NewKindsLeaveTheOldOnesUsable) {
    const WhoIsItemDefinition& before = WhoIs::Entities().Player;
    // The initializer puts new definitions in place of the old ones. A reference taken before must
    // stay valid and still match objects made later.
    engine::Sceneling::Create("initializer")->AddComponent<WhoIsInitializer>();
    EXPECT_NE(&WhoIs::Entities().Player, &before);
    EXPECT_TRUE(WhoIs::Compare(Part(Tags::Player), before));
}
