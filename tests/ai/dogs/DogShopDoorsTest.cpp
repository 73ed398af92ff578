#include "activities/dogs/screens/DogShopView.h"
#include "engine/ui/Selectable.h"
#include "player/City.h"
#include "support/Journey.h"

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

}
