/*
 * Opens the dog shop from the main menu and from its door in the city, and checks that a dog
 * rejoins the hero after he has been inside a garage or a house. Screens are recognised by the
 * type of the active view, read after a pause that lets the change finish.
 */
#include "activities/dogs/screens/DogShopView.h"
#include "activities/money/garage/GarageManager.h"
#include "activities/money/houses/House.h"
#include "engine/ui/Selectable.h"
#include "player/City.h"
#include "support/Journey.h"
#include "world/characters/damage/Health.h"
#include "world/dogs/Dog.h"
#include "world/dogs/DogManager.h"
#include "world/dogs/DogSaveEntity.h"

namespace {

using namespace App;
using namespace support;

PanelType ShownNow() { return ServiceLocator::Get<ViewsManager>()->GetActiveView()->GetViewType(); }

TEST_F(Journey, TheMainMenuLeadsToTheDogShopAndBack) {
    Screenshot("dog_menu");
    engine::Scenes::Find<DogShopButton>()->FindComponent<engine::Button>()->Click();
    StepSeconds(1);
    EXPECT_EQ(ShownNow(), PanelType::DogShop);
    Screenshot("dog_menu_shop");
    Press(engine::KeyCode::Escape);
    StepSeconds(1);
    EXPECT_EQ(ShownNow(), PanelType::MainMenu);
}

TEST_F(City, TheDogShopOpensAtItsDoor) {
    const auto door = director->Sceneling()->FindChild("dogShop");
    hero->Sceneling()->SetPosition(door->Position() + engine::Vector3{0, 0.3f, 0});
    Wait(1.5f);
    Press(engine::KeyCode::E);
    Wait(1);
    EXPECT_EQ(ShownNow(), PanelType::DogShop);
    Screenshot("dog_city_shop");
}

TEST_F(City, ADogIsNotLeftBehindInAGarageOrAHouse) {
    const auto record = hero->Saves()->DogSaveEntitiesManager->GetOrCreateSaveEntity("Dog.Retriever");
    // Ownership and slot are written straight into the save, without the shop, so the manager has
    // to reload before the dog exists.
    record->IsOwned.SetValue(true);
    record->SetSlot(DogSlot::Primary);
    const auto manager = hero->DogManager();
    manager->ReloadEquipedDogs();
    const auto dog = manager->Dogs()[0];
    const auto isNear = [&] { return dog->IsSpawned() && Distance(dog->Position(), hero->Position()) < 5; };
    for (const auto& building :
         {engine::Scenes::Find<GarageManager>()->Sceneling(), engine::Scenes::Find<House>()->Sceneling()}) {
        SCOPED_TRACE(building->Name());
        const auto go = [&](float ahead) {
            hero->SetPosition(building->Position() + building->Forward() * ahead + engine::Vector3::Up * 0.1f);
            // Speed left from an earlier move or fall would carry him off the chosen spot.
            hero->Rigidbody()->SetVelocity({});
        };
        Put({});
        // The dog has to be gone first, or isNear could be met by one that had never been called
        // to him inside.
        ASSERT_TRUE(StepUntil([&] { return !dog->IsSpawned(); }, 4));
        go(0);
        Wait(4);
        go(14);
        EXPECT_TRUE(StepUntil(isNear, 8)) << "it came to him inside";

        // In the second case the dog dies outside and is revived while he is inside; it must still
        // be beside him once he stands 14 in front of the building.
        dog->Health()->Kill({}, DamageTypes::Shot, 0);
        go(0);
        Wait(1);
        manager->Revive(dog);
        Wait(4);
        go(14);
        EXPECT_TRUE(StepUntil(isNear, 8)) << "it was revived inside";
    }
}

}
