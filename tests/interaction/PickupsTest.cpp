/*
 * Checks the life of pickups: in a small scene they are pooled, fade and expire, and in fuller
 * ones the hero runs into them or a dying gangster drops money. Items come from the manager by
 * template and return to its pool on Despawn, so the tests compare references to tell a reused
 * object from a new one.
 */
#include "activities/shop/OwnedItemsManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/render/MeshRenderer.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "player/City.h"
#include "support/ProvingGround.h"
#include "util/SmallScene.h"
#include "world/characters/damage/Armor.h"
#include "world/characters/damage/Health.h"
#include "world/interaction/CollectableItems.h"
#include "world/interaction/CollectableItemsManager.h"
#include "world/player/ItemsCollector.h"
#include "world/player/progression/BoosterSaveEntityManager.h"

using namespace App;
using engine::Ref;
using engine::Vector3;

namespace {

struct Pickups : SmallScene {
    Pickups() {
        // No armor template is given, and the first test counts on that: GetArmor has to return
        // null.
        items = AddFrom(R"({"components": {"CollectableItemsManager": {
            "m_Money": "Assets/templates/pickups/money.blueprint.json", "m_HealBox": "Assets/templates/pickups/healbox.blueprint.json"}}})")
                    ->FindComponent<CollectableItemsManager>();
        Run();
    }
    Ref<CollectableItemsManager> items;
};

TEST_F(Pickups, AreReusedAndGoByThemselves) {
    const auto first = items->GetMoney(70, {1, 2, 3});
    EXPECT_TRUE(first->Sceneling()->IsActive() && first->Sceneling()->Position() == Vector3(1, 2, 3));
    EXPECT_TRUE(first->RewardBaseData().money == 70 &&
                first->RewardBaseData().CurrencyType() == CurrencyType::GameMoney);
    EXPECT_FALSE(items->GetMoney(1, {}) == first);
    EXPECT_FALSE(items->GetArmor({})) << "no template";

    int collected = 0;
    first->Collected().Add(items.Get(), [&](const Ref<CollectableItem>&) { ++collected; });
    first->Collect();
    first->Despawn();
    first->Despawn(); // twice must not put it into the pool twice
    EXPECT_TRUE(collected == 1 && !first->Sceneling()->IsActive());
    // The pool gives back the despawned item, ready to be touched again. Had the second Despawn
    // stored it twice, the following GetMoney would return the same object while it is in use.
    const auto again = items->GetMoney(5, {});
    EXPECT_TRUE(again == first && again->FindInChildren<engine::Collider>()->IsEnabled());
    EXPECT_FALSE(items->GetMoney(5, {}) == first);

    const auto box = items->GetHealBox({});
    EXPECT_FALSE(items->Get<CollectableMoney>({"Assets/templates/pickups/healbox.blueprint.json"}));
    const auto density = [&] { return box->FindInChildren<engine::MeshRenderer>()->SharedMaterial()->MainColor().a; };
    // The steps add up to 176, then 179.9, then 180.1 seconds, so a pooled box lives for 180 and
    // is still opaque at 176.
    Step(1760, 0.1);
    EXPECT_EQ(density(), 1);
    Step(39, 0.1);
    EXPECT_TRUE(box->Sceneling()->IsActive());
    EXPECT_LT(density(), 0.1f) << "it fades before it goes";
    Step(2, 0.1);
    EXPECT_FALSE(box->Sceneling()->IsActive());
    EXPECT_EQ(items->GetHealBox({}), box);

    // This box was placed directly and not by the manager: it goes between 29.9 and 30.1 seconds
    // and is destroyed instead of pooled, so the reference turns false.
    const auto placed = AddFrom(R"({"base": "Assets/templates/pickups/healbox.blueprint.json"})");
    Step(299, 0.1);
    EXPECT_TRUE(placed);
    Step(2, 0.1);
    EXPECT_FALSE(placed);
}

}

TEST_F(HighGround, TheHeroCollectsWhatHeTouchesOnce) {
    const auto items = director->GetManager<CollectableItemsManager>();
    auto& saved = director->Saves()->playerSave;
    engine::List<Ref<CollectableItem>> placed, told;
    hero->ItemsCollector()->OnItemCollected.Add(items.Get(), [&](const Ref<CollectableItem>& item) { told.Add(item); });
    // Without damage first, there would be nothing for the heal box to restore.
    hero->Health()->ApplyDamage(200, DamageTypes::Punch, {}, {}, 0);
    const float hurt = hero->Health()->GetCurrentHealthNumeric();

    const int money = saved.Score.Value();
    placed.Add(items->GetMoney(70, hero->Position())); // all his colliders feel it in one step
    // The list already holds the money, so its count runs from 1 to 5 here and the items lie at z
    // 1.5, 3, 4.5, 6 and 7.5, a metre to one side of his path.
    for (const char* kind : {"healbox", "armor", "creditcard", "ammunition", "energy"})
        placed.Add(
            items->GetCollectableItem({"Assets/templates/pickups/" + std::string(kind) + ".blueprint.json"},
                                      ground->PointToWorld({1, 0, 1.5f * float(placed.Count())}))); // he runs past
    const auto aside = items->GetMoney(70, ground->PointToWorld({5, 0, 4}));
    Hold(engine::KeyCode::W);
    bool hasHeard = false;
    // The heal sound may be over by the end of the run, so it is polled during the wait.
    Wait(3,
         [&] { hasHeard |= hero->Sceneling()->FindDeep("heal")->FindComponent<engine::AudioSource>()->IsPlaying(); });
    // Equal lists mean that each item was reported once, in the order in which he met them.
    EXPECT_EQ(told, placed);
    for (const auto& item : placed) EXPECT_FALSE(item->Sceneling()->IsActive());
    EXPECT_TRUE(aside->Sceneling()->IsActive());
    EXPECT_EQ(saved.Score.Value(), money + 70);
    EXPECT_TRUE(hasHeard && hero->Health()->GetCurrentHealthNumeric() > hurt && hero->Armor()->CurrentArmor() == 1);
    EXPECT_EQ(director->GetManager<OwnedItemsManager>()->CreditCardItemsManager.GetDataItems().Count(), 1);
    EXPECT_TRUE(saved.GetGunSave(GunType::Pistol)->Buyed.Value());
    EXPECT_EQ(BoosterSaveEntityManager(&saved).GetCount("Booster.SecondWind"), 1);
}

using AirborneDeath = support::ProvingGround;

TEST_F(AirborneDeath, LeavesTheMoneyOnTheGround) {
    Ref<CollectableMoney> money;
    // A death does not have to leave money, so up to 20 gangsters are killed and the loop ends at
    // the first money found.
    for (int i = 0; i < 20 && !money; ++i) {
        const auto gangster = SpawnPerson({0, 0, 8}, 180, "Gangster.Rico");
        gangster->SetPosition(Origin + Vector3{0, 9, 8}); // as a whirl does
        gangster->Health()->Kill({}, DamageTypes::None, 0);
        support::StepFrames(3);
        money = engine::Scenes::Find<CollectableMoney>();
    }
    ASSERT_TRUE(money);
    EXPECT_NEAR(money->Sceneling()->Position().y, Origin.y, 0.1f);
}
