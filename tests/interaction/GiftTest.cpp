/*
 * Puts the hero on two gifts in the city, checks the money each one pays, then leaves for another
 * scene and comes back to see that both are gone.
 */
#include "engine/scene/Scene.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/save/SaveEntities.h"
#include "support/Journey.h"
#include "support/Steps.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/CityGameplayDirector.h"

using namespace App;
using engine::Scenes;

TEST_F(Journey, AGiftPaysOnceAndIsGoneAtTheNextVisit) {
    // Looks up the scene on each call and keeps no reference, since loading replaces it.
    const auto money = [] { return Scenes::Find<SceneBase>()->Saves()->playerSave.Score.Value(); };
    Loader()->LoadGame();
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    // The achievement for earned money would pay in the middle of it.
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, {}, "earn_money", 1'000'000);
    for (const char* name : {"giftOnTower", "giftOnSummit"}) {
        // Read anew for each gift, so standing on it for a second and a half must add exactly
        // 2500, not a second payment.
        const int before = money();
        const engine::Vector3 place = Scenes::FindByName(name)->Position();
        const auto hero = Scenes::Find<CityGameplayDirector>()->Player();
        hero->SetPositionAndRotation(place + engine::Vector3{0, 0.2f, 0}, {}, false);
        support::StepSeconds(1.5f);
        EXPECT_EQ(money(), before + 2500) << name;
        EXPECT_NEAR(hero->Position().y, place.y, 0.4f) << name << " lies on the ground";
    }
    Loader()->LoadScene("SceneSettings.ProvingGround");
    ASSERT_TRUE(Arrives("ProvingGround"));
    Loader()->LoadGame();
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    EXPECT_FALSE(Scenes::FindByName("giftOnTower") || Scenes::FindByName("giftOnSummit"));
}
