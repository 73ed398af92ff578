/*
 * Puts an action zone around the hero and checks that it holds him in place and makes an enemy
 * inside it give up on him, and that deactivating it undoes both. A second enemy stands outside
 * and has to keep his target, which shows that the effect ends at the zone's border.
 */
#include "engine/core/Json.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "player/City.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/player/PlayerActionZone.h"
#include "world/population/HumanSpawner.h"

using namespace App;

TEST_F(HighGround, ShopZoneStopsAndProtectsTheHero) {
    Box({0, -0.5f, 0}, {200, 1, 200}, 0, Layers::Ground); // people belong on the ground below him
    Wait(2);
    const engine::Held<engine::Blueprint> counter = engine::Blueprint::Read(
        engine::JsonDocument(R"({"components": {"PlayerActionZone": {"m_Bounds": {"m_Size": [8, 4, 8]}}}})").Root(),
        "counter");
    const auto zone =
        counter->Instantiate(ground->PointToWorld({}), {}, director->Sceneling())->FindComponent<PlayerActionZone>();
    director->Register(engine::Ref<IGameplayObject>(zone));
    zone->Deactivate();
    EXPECT_TRUE(hero->PlayerController()->Controlled());

    const auto attacker = [&](engine::Vector3 place) {
        const auto enemy = director->HumanSpawner()->SpawnHuman(EnemyType::Civil, ground->PointToWorld(place), {},
                                                                false, HumanSpawner::SpawnedSex::Random);
        enemy->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 200);
        enemy->AICharacterController()->Paralyze(10); // else he may run into or out of the zone
        return enemy;
    };
    // The zone is 8 wide and so reaches 4 m from its centre: the first enemy is inside, the one at
    // 20 is not.
    const auto inside = attacker({1, 0, 1}), outside = attacker({20, 0, 0});
    const auto isAfterHim = [&](const engine::Ref<EnemyAgent>& enemy) {
        return enemy->TargetsManager()->GetTarget() == hero;
    };
    Wait(0.3f);
    EXPECT_TRUE(isAfterHim(inside) && isAfterHim(outside));
    for (int visit = 0; visit < 2; ++visit) {
        zone->Activate();
        // Each visit starts from the middle again, since he has run more than 2 m off by the end
        // of the one before. W stays held through Deactivate, so the walk afterwards shows that
        // control is back.
        Put({});
        Hold(engine::KeyCode::W);
        Wait(1);
        EXPECT_LT(Place().Length(), 0.2f);
        EXPECT_TRUE(!isAfterHim(inside) && isAfterHim(outside));
        zone->Deactivate();
        Wait(1);
        EXPECT_GT(Place().z, 2);
        EXPECT_TRUE(isAfterHim(inside));
    }
}
