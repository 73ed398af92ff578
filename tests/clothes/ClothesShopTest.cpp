/*
 * Buys, tries on and takes off clothes by three ways: with keys in the town's shop, through the
 * screens of the main menu, and by direct calls to the hero's clothes manager. Wardrobe has the
 * helpers for the direct way, and ClothesShopInTown adds a constructor that walks up to the shop
 * and opens it. A piece is first selected, then bought, then worn; the tests check at which of
 * these steps the figure, the money and the save change. The last test needs no scene and checks
 * only which catalogue entries the loader picks.
 */
#include "activities/shop/world/Shop.h"
#include "engine/core/Log.h"
#include "engine/render/Renderer.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/input/buttons/MessageButtons.h"
#include "foundation/records/SelectableClothesKindButton.h"
#include "support/Journey.h"
#include "support/Shopping.h"
#include "world/clothes/ClothesManager.h"
#include "world/clothes/PlayerColorManager.h"
#include "world/interaction/WardrobeInteractiveObject.h"

namespace {

using namespace App;
using namespace support;
using engine::KeyCode;

class Wardrobe : public Shopping {
protected:
    using Shopping::Shopping;
    // Asks the hero at each call instead of keeping a reference, so the helpers follow the hero
    // that the fixture holds at the moment.
    ClothesManagerBase& Clothes() const { return *hero->ClothesManager(); }
    // Gives the piece on the figure, whether bought or only tried on, and an empty string when
    // there is none of this kind.
    std::string Shown(ClothesKind kind) const {
        const ClothesPiece piece = Clothes().GetActiveItem(kind);
        return piece ? piece->Id() : "";
    }
    // A suit is worn as another material on the body, so comparing names tells whether it has
    // changed. A name can also be compared after a restart.
    std::string SuitMaterial() const {
        return hero->Sceneling()->FindDeep("Body")->FindComponent<engine::Renderer>()->SharedMaterial()->Name();
    }
    void TryOn(const std::string& id) const {
        Clothes().SelectItem(ClothingCatalogue()->FindSettingsItem(Clothes().HeroID(), id));
    }
    // Buying and wearing act on the current item of the kind, so the piece has to be tried on
    // first and kind must be the kind of id.
    void BuyAndWear(ClothesKind kind, const std::string& id) const {
        TryOn(id);
        Clothes().TryBuyCurrentItem(kind);
        Clothes().TryWearCurrentItem(kind);
    }
};

class ClothesShopInTown : public Wardrobe {
protected:
    // The shop is already open when a test body starts; a test that needs the street has to leave
    // it with Escape first.
    ClothesShopInTown() : Wardrobe("SceneSettings.City") {
        const auto shop = engine::Scenes::Find<ClothesShop>()->Sceneling();
        StandBefore(shop, 6);
        Screenshot("clothes.street", 960, 540);
        StandBefore(shop, 2);
        Tap(KeyCode::E);
    }
};

TEST_F(ClothesShopInTown, WhatIsBoughtIsWornAfterARestartAndWhatWasTriedOnIsNot) {
    ASSERT_TRUE(IsShown(PanelType::ClothesShop));
    const std::string ownSuit = SuitMaterial();
    const int before = Money();
    // In the order in which S leads through the shop, since the loop below takes one step of S for
    // each kind.
    const ClothesKind kinds[] = {ClothesKind::Skin,    ClothesKind::Shirt, ClothesKind::Pants,    ClothesKind::Hat,
                                 ClothesKind::Glasses, ClothesKind::Mask,  ClothesKind::Backpack, ClothesKind::Scarf};
    std::vector<std::string> bought;
    int spent = 0;
    for (const ClothesKind kind : kinds) {
        // Scarves go round in three steps: two pieces, then nothing. Three taps would end on
        // nothing again, so one has to do.
        Tap(KeyCode::Down, kind == ClothesKind::Scarf ? 1 : 3);
        bought.push_back(Shown(kind));
        // Stops the test here, because the next line reads the price of this piece.
        ASSERT_NE(bought.back(), "") << engine::EnumText(kind);
        spent += Clothes().GetActiveItem(kind)->Price();
        Screenshot("clothes." + engine::EnumText(kind), 960, 540);
        Tap(KeyCode::Enter);
        // Tries on the next piece without buying it. Going on to another kind with S must bring
        // back the bought one.
        Tap(KeyCode::Down);
        EXPECT_NE(Shown(kind), bought.back());
        Tap(KeyCode::S);
        EXPECT_EQ(Shown(kind), bought.back());
    }
    Tap(KeyCode::Down);
    Screenshot("clothes.Armor", 960, 540);
    Tap(KeyCode::Escape);
    ASSERT_TRUE(IsShown(PanelType::Game));
    EXPECT_EQ(Money(), before - spent + 3 * 100); // achievements for the first hat, glasses and mask
    // The armour was looked at last and not bought, so leaving the shop has to hide the vest.
    EXPECT_FALSE(hero->Sceneling()->FindDeep("vest")->IsActiveSelf());
    const engine::Vector3 stand = hero->Position();
    // The same key that changed the kind in the shop must move the hero again once the shop is
    // closed.
    Hold(KeyCode::S);
    StepSeconds(0.7f);
    Screenshot("clothes.running", 960, 540);
    Hold(KeyCode::S, false);
    EXPECT_GT(Distance(stand, hero->Position()), 0.3f);

    Restart();
    for (size_t index = 0; index < bought.size(); ++index) EXPECT_EQ(Shown(kinds[index]), bought[index]);
    // A suit was among the purchases, so the restarted hero may not be back in the material he
    // began with.
    EXPECT_NE(SuitMaterial(), ownSuit);
}

TEST_F(ClothesShopInTown, ARefusedPurchaseChangesNothingAndTheShopReopensOnItsKind) {
    // Too little for the hat that is tried on below.
    SetMoney(10);
    // Three steps lead from suits past shirts and trousers to hats. They are taken only once: the
    // second visit finds a hat only if the shop opens on the kind it was left at.
    Tap(KeyCode::S, 3);
    for (int visit = 0; visit < 2; ++visit) {
        Tap(KeyCode::Down);
        EXPECT_NE(Shown(ClothesKind::Hat), "");
        Tap(KeyCode::Enter);
        // The refusal may have put another panel over the shop. That one is closed first, so that
        // the next Escape leaves the shop itself.
        if (!IsShown(PanelType::ClothesShop)) Tap(KeyCode::Escape);
        Tap(KeyCode::Escape);
        EXPECT_EQ(Shown(ClothesKind::Hat), "");
        EXPECT_EQ(Money(), 10);
        Tap(KeyCode::E);
    }
}

TEST_F(ClothesShopInTown, NobodyFliesAwayFromAChangingHutWhileItOpens) {
    Tap(KeyCode::Escape);
    StandBefore(engine::Scenes::Find<WardrobeInteractiveObject>()->Sceneling(), 1.2f);
    // Opens the hut and presses the key for flying about a third of a second later, while it is
    // still opening. The shop must come up all the same.
    Press(KeyCode::E, 0.05f);
    StepSeconds(0.3f);
    Press(KeyCode::X);
    EXPECT_TRUE(IsShown(PanelType::ClothesShop));
    StepSeconds(2);
    Tap(KeyCode::Escape);
    // The same key now has to start the flight, which shows that it was held back before and not
    // simply without effect.
    Press(KeyCode::X);
    EXPECT_TRUE(IsShown(PanelType::Flying));
}

using ClothesShopInMenu = Journey;

TEST_F(ClothesShopInMenu, OpensFromItsButtonAndPutsTheHeroBack) {
    const auto hero = engine::Scenes::Find<PlayerAgent>()->Sceneling();
    const engine::Vector3 facing = hero->Forward();
    const auto views = ServiceLocator::Get<ViewsManager>();
    Screenshot("clothes.menu", 960, 540);
    engine::Scenes::Find<ClothesShopButton>()->Click();
    StepSeconds(1.5f);
    Screenshot("clothes.menu.open", 960, 540);
    ASSERT_TRUE(views->CompareActiveViewType(PanelType::ClothesShop));
    Press(KeyCode::Escape);
    StepSeconds(0.5f);
    Screenshot("clothes.menu.closed", 960, 540);
    EXPECT_TRUE(views->CompareActiveViewType(PanelType::MainMenu));
    // The dot product of two directions is the cosine of their angle, so 0.99 allows a turn of
    // about 8 degrees.
    EXPECT_GT(Dot(hero->Forward(), facing), 0.99f);
}

TEST_F(ClothesShopInMenu, LeadsToTheChoiceOfHeroesWhoAllHaveAWardrobe) {
    const auto views = ServiceLocator::Get<ViewsManager>();
    const auto director = engine::Scenes::Find<GameplayDirector>();
    const auto tap = [](KeyCode key) { Press(key), StepSeconds(0.6f); };
    engine::Scenes::Find<ClothesShopButton>()->Click();
    StepSeconds(0.6f);
    // Compared again at the end, so a failure that is only logged while heroes and clothes change
    // fails the test too.
    const int failures = engine::Log::Failures();
    const std::string first = director->Player()->ClothesManager()->HeroID();
    // The limit of 30 ends the loop even if the selector does not appear; the assertion after it
    // then reports that.
    for (int step = 0; step < 30 && !views->CompareActiveViewType(PanelType::CharacterSelector); ++step)
        tap(KeyCode::S); // past all kinds of clothes
    ASSERT_TRUE(views->CompareActiveViewType(PanelType::CharacterSelector));
    tap(KeyCode::D);
    tap(KeyCode::S); // the second colour
    Screenshot("clothes.menu.selector", 960, 540);
    tap(KeyCode::Enter);
    Screenshot("clothes.menu.chosen", 960, 540);
    EXPECT_NE(director->Player()->ClothesManager()->HeroID(), first);
    EXPECT_TRUE(director->Player()->ClothesManager()->GetWearedItem(ClothesKind::Skin));
    // Colours count from 0, so the second is 1, and the save must agree with the figure.
    EXPECT_EQ(director->Player()->PlayerColorManager()->ColorIndex(), 1);
    EXPECT_EQ(director->Saves()->playerSave.ColorIndex.Value(), 1);

    // Asked of the director again, since the choice has put another hero in the place of the
    // first.
    const auto winged = director->Player();
    const auto body = winged->Sceneling()->FindDeep("Body")->FindComponent<engine::Renderer>();
    const auto ownSuit = body->SharedMaterial();
    // Armour goes first and must leave the suit's material alone. After the suit the material
    // would differ in any case, and the check of the armour would fail.
    for (const auto& [id, isSuit] : {std::pair("Clothes.Armor.Olive", false), {"Clothes.Skin.Ember", true}}) {
        winged->ClothesManager()->SelectItem(ClothingCatalogue()->FindSettingsItem("Hero.Winged", id));
        EXPECT_EQ(body->SharedMaterial() != ownSuit, isSuit) << id;
    }
    EXPECT_EQ(engine::Log::Failures(), failures);
}

TEST_F(Wardrobe, EveryPieceOfTheCatalogueCanBeTriedOnAndIsReleased) {
    for (const ClothesKind kind : Clothes().GetAvaialbleClothesKinds()) {
        const auto entries = ClothingCatalogue()->GetCategoryItems(Clothes().HeroID(), kind);
        for (const auto& entry : *entries) {
            Clothes().SelectItem(entry);
            // An optional entry stands for wearing nothing of this kind, so no piece is shown for
            // it.
            EXPECT_EQ(Shown(kind), entry->isOptional ? "" : entry->ID());
        }
        // Takes the last piece off before the next kind, so that kinds are tried one by one.
        Clothes().RevertItem(kind);
    }
    Clothes().EndShopping();
    StepFrames();
    engine::List<engine::Ref<IClothesItem>> left;
    hero->Sceneling()->FindAllInChildren(left, true);
    // Only pieces loaded from resources are counted. More than two would mean that something tried
    // on above is still held.
    left.RemoveAll([](const auto& piece) { return !piece->IsFromResources(); });
    EXPECT_EQ(left.Count(), 2) << "the suit and the vest that he starts with";
}

TEST_F(Wardrobe, FollowsASaveThatWasReplacedAndTakesOffOnlyWhatIsRemoved) {
    BuyAndWear(ClothesKind::Hat, "Clothes.Hat.Cap");
    BuyAndWear(ClothesKind::Hat, "Clothes.Hat.Crown");
    // The cap is owned but the crown is on his head, so removing the cap may change the save and
    // not the figure.
    ClothesManagerBase::RemoveBoughtClothes(director, "Clothes.Hat.Cap");
    EXPECT_EQ(Shown(ClothesKind::Hat), "Clothes.Hat.Crown");
    EXPECT_FALSE(Save().BuyedClothes.Contains("Clothes.Hat.Cap"));

    const std::string ownSuit = SuitMaterial();
    BuyAndWear(ClothesKind::Skin, "Clothes.Skin.Ember");
    // This piece is being worn: its removal has to bring back the suit he began with and leave the
    // hat on.
    ClothesManagerBase::RemoveBoughtClothes(director, "Clothes.Skin.Ember");
    EXPECT_EQ(SuitMaterial(), ownSuit);
    EXPECT_EQ(Shown(ClothesKind::Hat), "Clothes.Hat.Crown");

    // Changes the save behind the manager's back; the message then makes it dress the hero from
    // the save again. A hat may be missing, but a suit may not, so the classic one takes its
    // place.
    Save().WearedClothes.Clear();
    ServiceLocator::SendMessage(MessageID::Player::RefreshClothes, hero);
    EXPECT_EQ(Shown(ClothesKind::Hat), "");
    EXPECT_EQ(Shown(ClothesKind::Skin), "Clothes.Skin.Classic");
}

TEST_F(Wardrobe, ScarvesAndHighHairMakeRoomForWhatElseIsWorn) {
    // While other is worn, the part named instead is shown in place of the usual one: with a
    // rucksack on, the red scarf shows its front part and not its back.
    const struct {
        ClothesKind kind;
        const char *piece, *other, *nothing, *usual, *instead;
    } cases[] = {{ClothesKind::Scarf, "Clothes.Scarf.Red", "Clothes.Backpack.Rucksack", "Clothes.Backpack.None",
                  "ScarfRedBack", "ScarfRedFront"},
                 {ClothesKind::Hair, "Clothes.Hair.Afro", "Clothes.Hat.TopHat", "Clothes.Hat.None", "HairAfroTop",
                  "HairAfroHidden"}};
    const auto isShown = [&](const char* part) { return hero->Sceneling()->FindDeep(part)->IsActive(); };
    for (const auto& [kind, piece, other, nothing, usual, instead] : cases) {
        BuyAndWear(kind, piece);
        // The second false checks that the usual part returns when the other piece is taken off.
        for (const bool hasOther : {false, true, false}) {
            TryOn(hasOther ? other : nothing);
            EXPECT_EQ(isShown(instead), hasOther) << piece;
            EXPECT_EQ(isShown(usual), !hasOther) << piece;
            // Belongs to a scarf that is not put on here, so switching parts may not bring it up.
            EXPECT_FALSE(isShown("ScarfStripedBack"));
            Screenshot(std::string(hasOther ? other : piece), 960, 540);
        }
    }
}

TEST_F(Wardrobe, BrowsingPassesThroughWearingNothing) {
    std::vector<std::string> seen;
    // Three steps are one full round through both scarves and nothing, so each direction ends
    // where it began, and the way left is the way right in reverse.
    for (const bool isRight : {true, true, true, false, false, false}) {
        isRight ? Clothes().MoveRight(ClothesKind::Scarf) : Clothes().MoveLeft(ClothesKind::Scarf);
        seen.push_back(Shown(ClothesKind::Scarf));
    }
    const std::string red = "Clothes.Scarf.Red", striped = "Clothes.Scarf.Striped";
    EXPECT_EQ(seen, (std::vector<std::string>{red, striped, "", striped, red, ""}));
}

TEST_F(Wardrobe, GangstersWearDifferentDisguises) {
    std::set<std::string> disguises;
    for (int i = 0; i < 8; ++i) {
        // Stands them in a row one metre apart, from -3.5 to 3.5, with the two kinds taking turns.
        const auto gangster = SpawnPerson({i - 3.5f, 0, 2}, 180, i % 2 ? "Gangster.Rico" : "Gangster.Vince");
        engine::List<engine::Ref<IClothesItem>> pieces;
        gangster->Sceneling()->FindAllInChildren(pieces);
        EXPECT_LE(pieces.Count(), 2);
        for (const auto& piece : pieces) disguises.insert(piece->Id());
    }
    StepFrames(3);
    Screenshot("gangsters", 1280, 720);
    EXPECT_GE(disguises.size(), 2u);
    // What gangsters wear may not be written into the player's save.
    EXPECT_TRUE(Save().WearedClothes.Collection().IsEmpty());
}

TEST(ClothesBatches, HoldTheNeighboursFromTheCatalogue) {
    // The entries are pointers to these records, so the array has to outlive the loader's use of
    // them.
    CharacterClothingItemSettingsItem records[4];
    ResourcesClothingLoader::Entries entries;
    engine::List<ClothesOrderedItem> ordered;
    for (int index = 0; index < 4; ++index) {
        records[index].SetID(std::string(1, char('A' + index)));
        entries.Add(&records[index]);
        ordered.Add({records[index].ID(), index, 0, true});
    }
    ResourcesClothingLoader loader;
    // The 1 is the number of neighbours taken on each side of the piece that the move leads to.
    loader.Initialize(entries, ClothesKind::Hat, 1);
    const auto batch = [&](const char* selected, ClothesMove move) {
        std::string ids;
        for (const auto& entry : loader.Load(selected, move, ordered)) ids += entry->ID();
        return ids;
    };
    // Right of C is D, whose neighbours are C and, round the end of the list, A.
    EXPECT_EQ(batch("C", ClothesMove::Right), "CDA");
    // With nothing selected, a move to the left starts from the end, at D, and gives the same
    // three.
    EXPECT_EQ(batch("", ClothesMove::Left), "CDA");
    // Clears the last flag of A, which takes it out of the batch: around B only C is left.
    ordered[0] = {"A", 0, 0, false};
    EXPECT_EQ(batch("B", ClothesMove::None), "BC");
    ordered.Clear();
    EXPECT_EQ(batch("B", ClothesMove::Right), "");
}

}
