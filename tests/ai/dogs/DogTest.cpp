/*
 * Takes the hero's dogs from purchase to death and revival: buying and naming, following,
 * attacking on command, vanishing when he flies off or drives, being run over, and coming back for
 * a fee. Adopt is the usual start; it works the shop by key presses and returns once the dogs are
 * spawned. The tests then read them through Pack and set the balance outright through Money, so
 * that a price can be missed or met exactly.
 */
#include "world/dogs/Dog.h"
#include "activities/dogs/screens/DogShopViewController.h"
#include "engine/ui/InputField.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/settings/catalogues/DogSettings.h"
#include "weapons/Armoury.h"
#include "world/dogs/DogManager.h"
#include "world/dogs/DogSaveEntity.h"

namespace {

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref, engine::Vector3;

Ref<ViewsManager> Views() { return ServiceLocator::Get<ViewsManager>(); }
PanelType Shown() { return Views()->GetActiveView()->GetViewType(); }

// Shop keys go through this instead of a bare Press, or the next one could be swallowed while the
// screen changes.
void Key(KeyCode key) {
    Press(key);
    StepSeconds(0.7f); // a screen that closes keeps the buttons quiet for a moment
}

class Dogs : public Armoury {
protected:
    // The balance is the Score property of the save, returned by reference so that a test can set
    // it as well as read it.
    IntSaveProperty& Money() const { return hero->Saves()->Score; }
    const engine::List<Ref<Dog>>& Pack() const { return hero->DogManager()->Dogs(); }

    void OpenShop() {
        const auto context = std::make_shared<DogShopViewContext>();
        context->IsSpawnOnGUI = true;
        Views()->ShowView(PanelType::DogShop, context);
        StepSeconds(0.7f);
    }

    // Enter asks for a slot and the digit picks it: slot 0 is Digit1, slot 2 is Digit3. The dog
    // must be bought already, or Enter would buy it instead.
    static void TakeAlong(int slot) {
        Key(KeyCode::Enter);
        Key(KeyCode(int(KeyCode::Digit1) + slot));
    }

    /// Buys the first kinds of the catalogue and takes them along.
    void Adopt(int count) {
        Money().SetValue(100000);
        OpenShop();
        for (int slot = 0; slot < count; ++slot) {
            // The first Enter buys, the one in TakeAlong equips, and E then moves on to the next
            // kind.
            Key(KeyCode::Enter);
            Screenshot("dog_shop");
            TakeAlong(slot);
            Key(KeyCode::E);
        }
        Key(KeyCode::Escape);
        // The dogs appear some time after the shop closes, so they are awaited. A fatal failure
        // here leaves only Adopt, which is why callers wrap it in ASSERT_NO_FATAL_FAILURE.
        ASSERT_TRUE(StepUntil([&] { return Pack().Count() == count && Pack().Last()->IsSpawned(); }));
    }
};

TEST_F(Dogs, TheShopSellsOnlyToWhoCanPayAndKeepsTheName) {
    const int price = SettingsManager::DogSettings()->Find("Dog.Retriever")->GetPrice(director);
    // One short of the price, Enter must leave the balance untouched; with the exact price it must
    // bring it to 0.
    Money().SetValue(price - 1);
    OpenShop();
    Key(KeyCode::Enter);
    EXPECT_EQ(Money().Value(), price - 1);
    Screenshot("dog_for_sale");
    Money().SetValue(price);
    Key(KeyCode::Enter);
    EXPECT_EQ(Money().Value(), 0);

    Views()->GetActiveView().As<DogShopView>()->Rename();
    StepSeconds(0.7f);
    Views()->GetActiveView().As<DogRenameView>()->FindInChildren<engine::InputField>()->SetText("Biscuit");
    Screenshot("dog_rename");
    Views()->GetActiveView().As<DogRenameView>()->Close("Biscuit");
    StepSeconds(0.7f);
    TakeAlong(0);
    Key(KeyCode::Escape);
    ASSERT_TRUE(StepUntil([&] { return Pack().Count() == 1; }));
    EXPECT_EQ(Pack()[0]->DisplayName(), "Biscuit");

    OpenShop();
    for (const KeyCode key : {KeyCode::Enter, KeyCode::Escape}) Key(key); // unequip
    EXPECT_TRUE(Pack().IsEmpty());
}

TEST_F(Dogs, APackFollowsTheHeroAndKillsWhomHePointsAt) {
    ASSERT_NO_FATAL_FAILURE(Adopt(3));
    Press(KeyCode::W, 2.5f);
    StepSeconds(3);
    // Each dog is measured against its own Spot rather than the hero, after 3 seconds in which it
    // could catch up.
    for (const auto& dog : Pack()) EXPECT_LT(Distance(dog->Position(), dog->Spot->Position()), 3.1f);
    Screenshot("dog_pack");

    // Dummy takes a place relative to Origin, hence the subtraction; the victim stands 6 beyond
    // the hero along z.
    const auto victim = Dummy(hero->Position() - Origin + Vector3{0, 0, 6});
    LookAt(Hips(victim));
    Press(KeyCode::T);
    StepSeconds(1.5f);
    Screenshot("dog_attack");
    ASSERT_TRUE(StepUntil([&] { return !victim->IsAlive(); }, 15));
    StepSeconds(1);
    EXPECT_TRUE(Pack().Find([](const Ref<Dog>& dog) { return dog->Exp() > 0; }));

    const auto second = Dummy(hero->Position() - Origin + Vector3{0, 0, 6});
    // The message reports a punch that was not thrown, so harm to the second dummy would have to
    // come from the dogs.
    ServiceLocator::SendMessage(MessageID::Player::MeeleAttackDone, hero, second->Health());
    StepSeconds(4);
    EXPECT_EQ(second->Health()->GetCurrentHealth(), 1) << "they joined a fist fight after their first target";
}

TEST_F(Dogs, ADogLeavesWhereItCannotFollowAndComesBack) {
    ASSERT_NO_FATAL_FAILURE(Adopt(1));
    // The hero is put 400 up, where a dog cannot reach him, and it has to despawn within 4
    // seconds.
    hero->SetPosition(Origin + Vector3{0, 400, 0});
    EXPECT_TRUE(StepUntil([&] { return !Pack()[0]->IsSpawned(); }, 4));
    hero->SetPosition(Origin + Vector3{8, 0.1f, 0});
    // He has been falling meanwhile, and that speed would carry him away from where he was just
    // put.
    hero->Rigidbody()->SetVelocity({});
    ASSERT_TRUE(StepUntil([&] { return Pack()[0]->IsSpawned(); }, 4));
    EXPECT_LT(Distance(Pack()[0]->Position(), hero->Position()), 5);
}

TEST_F(Dogs, ADogIsGoneBeforeHeDrivesOffAndBackWhenHeIsOut) {
    ASSERT_NO_FATAL_FAILURE(Adopt(1));
    for (const char* name : {"Tank", "Hatchback"}) {
        SCOPED_TRACE(name);
        const auto vehicle = SpawnVehicle(std::string("Vehicle.") + name, {0, 0.1f, 8});
        StepSeconds(0.5f);
        hero->SetPosition(vehicle->handleTrigger->Position() + Vector3::Up * 0.05f);
        ASSERT_TRUE(StepUntil([&] { return Pack()[0]->IsSpawned(); }, 4));
        StepSeconds(0.5f);
        Press(KeyCode::F);
        ASSERT_TRUE(StepUntil([&] { return hero->IsSittingInAnyVehicle(); }, 4));
        // Two frames are all the dog gets to disappear once he sits, and again to return once he
        // is out, so a slow check in the manager would fail here.
        StepFrames(2);
        EXPECT_FALSE(Pack()[0]->IsSpawned());
        StepSeconds(1);
        Press(KeyCode::F);
        ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 4));
        StepFrames(2);
        EXPECT_TRUE(Pack()[0]->IsSpawned());
        vehicle->Despawn();
    }
}

TEST_F(Dogs, TheyAreNotSetOnTheirOwnMaster) {
    ASSERT_NO_FATAL_FAILURE(Adopt(1));
    for (const char* name : {"Motorbike", "CityBicycle", "Skateboard"}) {
        SCOPED_TRACE(name);
        const auto vehicle = SpawnVehicle(std::string("Vehicle.") + name, {0, 0.1f, 0});
        hero->GetDriver(vehicle)->RunDirectlySitting(vehicle, false);
        StepSeconds(1);
        // T is the key that set the pack on a victim above. Here he must neither be thrown off nor
        // lose health by it, so both are checked.
        Press(KeyCode::T);
        StepSeconds(3);
        EXPECT_EQ(hero->GetVehicle(), vehicle);
        EXPECT_EQ(hero->Health()->GetCurrentHealth(), 1);
        // His driving state is reset before the vehicle is despawned, so that he is not left
        // riding something that is gone.
        hero->GetDriver(vehicle)->ResetStates();
        vehicle->Despawn();
    }
}

TEST_F(Dogs, FasterCarsHurtMore) {
    ASSERT_NO_FATAL_FAILURE(Adopt(1));
    const auto health = Pack()[0]->Health();
    // Pairs of speed and expected loss. The test does not heal the dog in between, so it has to
    // survive 10 + 20 + 40 = 70 in all.
    for (const auto& [kmh, lost] : {std::pair{30, 10}, {55, 20}, {90, 40}}) {
        const float before = health->GetCurrentHealthNumeric();
        const auto car = SpawnVehicle("Vehicle.Hatchback", Pack()[0]->Position() - Origin + Vector3{0, 0, -4.5f});
        // Dividing km/h by 3.6 gives metres per second, so 90 becomes 25. The car starts 4.5
        // behind the dog along z and is sent forward into it.
        car->FindComponent<engine::Body>()->SetVelocity(Vector3::Forward * (float(kmh) / 3.6f));
        ASSERT_TRUE(StepUntil([&] { return health->GetCurrentHealthNumeric() < before; }, 4)) << kmh;
        EXPECT_NEAR(before - health->GetCurrentHealthNumeric(), lost, 1) << kmh;
        // The car is removed before the next one comes, so that it cannot strike twice and blur
        // the next measurement.
        car->Sceneling()->Destroy();
        StepSeconds(1);
    }
}

TEST_F(Dogs, ADeadDogStaysDownUntilItsFeeIsPaid) {
    ReachMoneyGoals();
    ASSERT_NO_FATAL_FAILURE(Adopt(1));
    const auto dog = Pack()[0];
    const auto save = hero->DogManager()->GetDogSave(dog);
    save->Experience.SetValue(100);
    dog->Health()->Kill(nullptr, DamageTypes::Shot, 0);
    // The loss of experience, from 100 to 80, has to be in the save at the moment of death, as no
    // time is stepped.
    EXPECT_EQ(save->Experience.Value(), 80);
    // He steps away and 4 seconds pass, to show that the dog neither gets up nor is spawned afresh
    // beside him.
    Press(KeyCode::S, 0.7f);
    StepSeconds(4);
    ASSERT_FALSE(dog->IsAlive());
    EXPECT_TRUE(save->IsDead());

    hero->SetPosition(dog->Position() + Vector3{0, 0.1f, -1.5f});
    LookAt(dog->TargetPosition()->Position());
    StepSeconds(1.2f);
    Screenshot("dog_dead");
    // The fee is 300: with 299 the dog must stay dead, and with exactly 300 it must live and the
    // balance fall to 0.
    Money().SetValue(299);
    Key(KeyCode::E);
    ASSERT_EQ(Shown(), PanelType::DogRevive);
    Screenshot("dog_revive");
    Key(KeyCode::Enter);
    EXPECT_FALSE(dog->IsAlive());
    Money().SetValue(300);
    Key(KeyCode::Enter);
    EXPECT_TRUE(dog->IsAlive());
    EXPECT_EQ(Money().Value(), 0);
    // Payment also has to clear the death from the save, or the dog would count as dead there
    // while alive in the world.
    EXPECT_FALSE(save->IsDead());
    EXPECT_EQ(Shown(), PanelType::Game);
}

}
