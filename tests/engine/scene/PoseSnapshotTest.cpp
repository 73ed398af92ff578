/*
 * Checks that a snapshot keeps one entry for each reference given to it: a destroyed object and an
 * empty reference yield entries that are not alive, so b stays at index 2 with its position.
 */
#include "engine/scene/PoseSnapshot.h"
#include "engine/scene/Fixture.h"

using namespace engine;

using PoseSnapshots = SceneTest;
TEST_F(PoseSnapshots, KeepIndicesOfDestroyedObjects) {
    const Ref<Sceneling> a = Sceneling::Create("a"), b = Sceneling::Create("b");
    b->SetPosition({1, 2, 3});
    const Ref<Sceneling> all[] = {a, {}, b};
    a->DestroyNow();
    PoseSnapshot snapshot;
    snapshot.Take(all);
    ASSERT_EQ(snapshot.Poses().size(), 3u);
    EXPECT_FALSE(snapshot.Poses()[0].isAlive || snapshot.Poses()[1].isAlive);
    EXPECT_TRUE(snapshot.Poses()[2].isAlive);
    EXPECT_EQ(snapshot.Poses()[2].toWorld.Translation(), (Vector3{1, 2, 3}));
}
