/*
 * Tests parts of the game that need a loaded city scene. The fixture starts a game through the
 * loader, waits until the city is there and only then looks up its director, from which the tests
 * reach the wardrobe, the services of a title and the quality scheme. A director belongs to its
 * scene, so a test that loads the game again has to find the new one.
 */
#include "activities/shop/VendorItem.h"
#include "foundation/app/scene/GameData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/ServicesExtraProvider.h"
#include "settings/Made.h"
#include "support/Journey.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/gameplay/ClothesOrderingProvider.h"
#include "world/gameplay/QualitySchemeManager.h"

using namespace App;

namespace {

/// Clothes that the player has on or in the wardrobe.
class Worn final : public engine::Object {
public:
    Worn(std::string id, App::ClothesKind kind, int price, bool isFromResources = false)
        : id(std::move(id)), kind(kind), price(price), isFromResources(isFromResources) {}
    const std::string& Id() const { return id; }
    // Within the class this method hides the enum of the same name, which is why the type is
    // written with its namespace.
    App::ClothesKind ClothesKind() const { return kind; }
    int Order() const { return 0; }
    int Price() const { return price; }
    bool IsFromResources() const { return isFromResources; }

private:
    std::string id;
    App::ClothesKind kind;
    int price;
    bool isFromResources;
};

struct InTheCity : Journey {
    InTheCity() {
        Loader()->LoadGame();
        // The director can be found only after the scene has arrived.
        EXPECT_TRUE(Arrives("SmallCity (Simple)"));
        director = engine::Scenes::Find<CityGameplayDirector>();
    }
    engine::Ref<GameplayDirector> director;
};

}

TEST_F(InTheCity, TheWardrobeListsEachPieceOfAKindOnce) {
    Worn cap("Cap", ClothesKind::Hat, 70), twin("Cap", ClothesKind::Hat, 10), helmet("Helmet", ClothesKind::Hat, 50),
        shop("Shop", ClothesKind::Hat, 1, true), shirt("Shirt", ClothesKind::Shirt, 1);
    const engine::List<engine::Ref<Worn>> worn{&cap, &twin, &helmet, &shop, &shirt};
    ClothesOrderingProvider provider(director, {});
    const auto ids = [&](ClothesKind kind, const engine::List<engine::Ref<Worn>>& items) {
        provider.Initialize(kind, items);
        std::string all;
        for (const ClothesOrderedItem& item : provider.GetOrderedItems()) all += item.ID() + " ";
        return all;
    };
    // The twin has the ID of the cap and is dropped, "Shop" comes from the resources and the shirt
    // is of another kind. With equal Order() the cheaper piece comes first: 50 before 70.
    EXPECT_EQ(ids(ClothesKind::Hat, worn), "Helmet Cap ");
    // An empty list does not clear the wardrobe; the hats of the call before remain.
    EXPECT_EQ(ids(ClothesKind::Hat, {}), "Helmet Cap ");
    // The price of 70 shows that of two pieces with one ID the first was kept.
    EXPECT_EQ(
        ClothesOrderingProvider::FindClothesOrderedItemByClothesItem(worn[0], provider.GetOrderedItems())->Price(), 70);
    EXPECT_EQ(ids(ClothesKind::Shirt, worn), "Shirt ");
    EXPECT_EQ(provider.HeroID(), "");
}

TEST_F(InTheCity, ATitleWithoutServicesOfItsOwnTakesTheFirst) {
    const auto provider = director->Sceneling()->AddComponent<ServicesExtraProvider>();
    const auto bench = engine::Assets::Load<engine::Blueprint>("Assets/meshes/props.glb#Bench");
    // The title being played is Vandrel, which has no entry, so the first entry is used and the
    // bench appears in the scene. The error tells of the substitution.
    provider->servicesExtras = {{GameTitle::Oskiro, bench}, {GameTitle::Pelmar, {}}};
    Errors errors;
    provider->Initialize(engine::Scenes::Find<SceneBase>());
    EXPECT_EQ(errors.said, "ServicesExtra selector missing definition for gameTitle = Vandrel creating instead first "
                           "defined ServicesExtra for game = Oskiro.\n");
    EXPECT_TRUE(engine::Scenes::FindByName("Bench"));
}

TEST_F(InTheCity, AnotherQualityCountsFromTheNextSceneOn) {
    const auto people = [&] { return director->QualityScheme()->GetScheme().humanSpawn.MaxSpawned; };
    int now = people();
    for (const auto& [quality, next] : {std::pair(7, 56), {-2, 24}}) { // beyond the four levels the nearest counts
        director->Saves()->settingsSave.graphicQuality = quality;
        // A changed setting does not touch the running scene. It is read when the next one loads.
        EXPECT_EQ(people(), now);
        Loader()->LoadGame();
        ASSERT_TRUE(Arrives("SmallCity (Simple)"));
        director = engine::Scenes::Find<CityGameplayDirector>();
        // Stores the new number as well, because the next round compares with it before it loads
        // again.
        EXPECT_EQ(people(), now = next);
    }
}
