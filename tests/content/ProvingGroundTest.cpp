/*
 * Spawns a person, looks at it and checks that the hero has stayed within 0.3 of the origin.
 */
#include "support/ProvingGround.h"

using support::ProvingGround;

TEST_F(ProvingGround, HeroStandsAndCanLookAtASpawnedPerson) {
    const auto person = SpawnPerson({2, 0, 6});
    ASSERT_TRUE(person);
    LookAt(person->Position() + engine::Vector3::Up);
    EXPECT_LT((hero->Position() - Origin).Length(), 0.3f);
    support::Screenshot("proving_ground");
}
