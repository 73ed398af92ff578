/*
 * Checks that an active PlayerActionZone keeps the hero in place while W is held and that
 * deactivating it lets him walk on, twice over, so the zone must also work when activated again.
 */
#include "player/City.h"
#include "player/PlayerActionZone.h"

using namespace App;

TEST_F(City, TheHeroStandsStillAtACounter) {
    const auto object = engine::Sceneling::Create("counter", director->Sceneling());
    const auto zone = object->AddComponent<PlayerActionZone>();
    director->Register(engine::Ref<IGameplayObject>(zone));
    zone->Deactivate();
    EXPECT_TRUE(hero->PlayerController()->Controlled());
    for (int visit = 0; visit < 2; ++visit) {
        zone->Activate();
        Put({});
        Hold(engine::KeyCode::W);
        Wait(1);
        EXPECT_LT(Place().Length(), 0.2f);
        zone->Deactivate();
        Wait(1);
        EXPECT_GT(Place().z, 2);
    }
}
