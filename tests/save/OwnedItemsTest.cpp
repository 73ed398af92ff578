/*
 * Plays a small scene with one-time gifts and a coin pickup and checks which IDs the manager
 * counts as taken. What is stored before Run() decides which gifts are there at the start; after
 * that, touching and collecting add IDs. The last part adds IDs straight to the manager's lists
 * and reads the outcome back as stored text.
 */
#include "activities/shop/OwnedItemsManager.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/storage/Preferences.h"
#include "util/SmallScene.h"
#include "world/characters/PlayerAgent.h"
#include "world/interaction/CollectableItem.h"

ENGINE_DESCRIBE(App::SmallSceneRoot) {}

using namespace App;

struct OwnedItems : SmallScene {};

TEST_F(OwnedItems, GiftsAreThereOnce) {
    engine::Preferences::Shared().SetInt("old", 1); // taken in the first versions
    const char* gift =
        R"({"components": {"OneTimeDonationItem": {"m_ID": "%"}, "BoxCollider": {"m_IsTrigger": true}}})";
    // The index is found in a second copy of the same template, so it fits the copy being changed.
    const auto place = [&](const char* id) {
        return AddFrom(std::string(gift).replace(std::string(gift).find('%'), 1, id));
    };
    const auto manager = Add<OwnedItemsManager>();
    const auto old = place("old"), fresh = place("new");
    const auto coins = AddFrom(R"({"components": {"CollectableMoney": {}, "OneTimeDonationItem": {"m_ID": "coins"}}})");
    Run();
    auto& taken = manager->OneTimeDonationItemsManager;
    EXPECT_TRUE(!old->IsActive() && taken.Contains("old") && fresh->IsActive() && !taken.Contains("new"));
    const auto hero = Add<PlayerAgent>("Hero");
    hero->Sceneling()->AddComponent<engine::Body>()->SetKinematic(true);
    // The collider sits on a child while body and agent sit on the parent, so a touch by the hand
    // has to count for the hero.
    engine::Sceneling::Create("Hand", hero->Sceneling())->AddComponent<engine::BoxCollider>();
    Step(4);
    EXPECT_TRUE(taken.Contains("new"));
    coins->FindComponent<CollectableItem>()->Collect(); // which switches it off before it hears of the touch
    EXPECT_TRUE(taken.Contains("coins"));

    manager->VehicleItemsManager.AddSharedVehicleID("bus");
    manager->LuckyGameSaveItemsManager.AddID("wheel"), manager->LuckyGameSaveItemsManager.AddID("wheel");
    EXPECT_TRUE(manager->VehicleItemsManager.ContainsInSharedOrGarageVehicleID("bus") &&
                !manager->VehicleItemsManager.ContainsInSharedOrGarageVehicleID("car"));
    // Adding wheel twice gives one entry with count 2. The test calls no save, so adding has to
    // reach the store without one.
    EXPECT_NE(engine::Preferences::Shared()
                  .GetText("SaveRoot>playerSave>ownedItemsSaveEntity|Param:ownedItemsSaveEntity")
                  .find(R"({"m_ID":"wheel","m_Count":2})"),
              std::string::npos);
}
