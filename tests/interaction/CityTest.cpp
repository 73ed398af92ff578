/*
 * Lets the hero use the city's benches, beach hut and sea and checks which screen is shown, where
 * he ends up and what resting does to health and crimes. The tests find a place by the start of
 * its name, put the hero in front of it and then either press keys as a player would or call Rest
 * directly to skip the menus. Waits between the steps give screens, movement and physics time to
 * follow, so their order and length matter.
 */
#include "player/City.h"
#include "engine/core/Describe.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Device.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/HouseSettings.h"
#include "support/Steps.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/gui/InteractiveMenuControl.h"
#include "world/interaction/InteractiveObjectSensor.h"
#include "world/interaction/RestPlaceInteractiveObject.h"
#include "world/interaction/ShopContexts.h"
#include "world/interaction/WardrobeInteractiveObject.h"
#include "world/player/PlayerAnimatorHandler.h"

using namespace App;
using engine::KeyCode, engine::Quaternion, engine::Ref, engine::Vector3;

namespace {

// Stands in for a real home: it permits both healing and crime reduction and remembers the spawn
// position as a plain flag, so the resting test needs no house.
struct Home final : engine::Component, IRestPlaceProvider {
    ENGINE_TYPE(Home)
public:
    bool CanHeal() const override { return true; }
    bool CanReduceCrime() const override { return true; }
    bool IsSpawnPositionSet() const override { return isHome; }
    void SetSpawnPosition() override { isHome = true; }
    void CleanSpawnPosition() override { isHome = false; }
    bool isHome = false;
};

}

ENGINE_DESCRIBE(Home) {}

namespace {

/// SCREENSHOTS=folder keeps what it looks like.
struct CityLife : City {
    static PanelType Shown() { return ServiceLocator::Get<ViewsManager>()->GetActiveView()->GetViewType(); }
    static void Press(KeyCode key) {
        Wait(0.7f); // a screen that closes keeps the buttons quiet for a moment
        Hold(key);
        Wait(0.05f);
        Hold(key, false);
        Wait(0.05f);
    }
    /// In front of it, looking at it.
    void GoTo(const Ref<engine::Sceneling>& thing, float distance = 1.3f) {
        // The point is given in the thing's own axes, 1.3 ahead and slightly raised, and half a
        // turn makes him face it. Clearing the velocity keeps an earlier fall or walk from
        // carrying him off before he settles.
        hero->Sceneling()->SetPose(thing->PointToWorld({0, 0.05f, distance}),
                                   thing->Rotation() * Quaternion::Euler(0, 180, 0));
        hero->Rigidbody()->SetVelocity({});
        Wait(1.5f);
    }
    template <class T>
    static Ref<T> FindIn(const std::string& name) {
        engine::List<Ref<T>> all;
        engine::Scenes::FindAll(all);
        // Takes the first match, so "bench" is enough where any bench will do. If nothing matches,
        // the result is an empty Ref, which the caller has to check.
        const auto* found = all.Find([&](const Ref<T>& one) { return one->Sceneling()->Name().starts_with(name); });
        return found ? *found : Ref<T>();
    }
};

TEST_F(CityLife, RestsWhereverThereIsASeat) {
    for (const std::string kind : {"bench_-74", "lounger_74", "cafeTable", "swing"}) {
        const auto place = FindIn<RestPlaceInteractiveObject>(kind);
        ASSERT_TRUE(place) << kind;
        GoTo(place->Sceneling());
        support::Screenshot(kind + "_menu");
        const Vector3 stood = hero->Position();
        Press(KeyCode::E);
        support::Screenshot(kind + "_offer");
        if (Shown() == PanelType::RestOffer) Press(KeyCode::Enter); // there is more than one way to rest
        EXPECT_EQ(Shown(), PanelType::Resting) << kind;
        EXPECT_TRUE(place->IsResting()) << kind;
        Wait(2);
        // GoTo left him about 1.3 away, so a distance below 1.2 shows that he really moved onto
        // the seat.
        EXPECT_LT(Distance(hero->Position(), place->Position()), 1.2f) << kind;
        support::Screenshot(kind + "_resting");
        // A render queue of 3000 or more would mean that the seat is drawn see-through, which it
        // must not be while he rests.
        EXPECT_LT(place->FindComponent<engine::Renderer>()->SharedMaterial()->Queue(), 3000) << kind << " is clear";
        Press(KeyCode::E);
        EXPECT_EQ(Shown(), PanelType::Game) << kind;
        EXPECT_LT(Distance(hero->Position(), stood), 0.1f) << kind;
        EXPECT_FALSE(place->IsResting()) << kind;
    }
}

TEST_F(CityLife, WhoeverChangesAtTheBeachHutStaysThere) {
    const auto hut = FindIn<WardrobeInteractiveObject>("changingHut");
    GoTo(hut->Sceneling(), 2);
    Press(KeyCode::E);
    Wait(2);
    support::Screenshot("changingHut");
    ASSERT_EQ(Shown(), PanelType::ClothesShop);
    Press(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::Game);
    EXPECT_LT(Distance(hero->Position(), hut->Position()), 2);
}

TEST_F(CityLife, TheGamepadsButtonGetsHimUpAndOpensNothing) {
    const auto bench = FindIn<RestPlaceInteractiveObject>("bench");
    GoTo(bench->Sceneling());
    bench->Rest(RestType::SitDown);
    Wait(1);
    // Held for a whole second and not tapped: the press that ends the rest must not also open
    // something while the button stays down.
    Hold(KeyCode::JoystickButton1);
    Wait(1);
    EXPECT_FALSE(bench->IsResting());
    EXPECT_EQ(Shown(), PanelType::Game);
}

TEST_F(CityLife, RestingAtHomeHealsAndClearsCrimes) {
    const auto home = engine::Sceneling::Create("home")->AddComponent<Home>();
    const auto sofa = engine::Assets::Load<engine::Blueprint>("Assets/templates/rest/bench.blueprint.json")
                          ->Instantiate()
                          ->FindComponent<RestPlaceInteractiveObject>();
    sofa->Sceneling()->SetPosition(hero->Position() + Vector3{3, 0, 0});
    const auto kind = SettingsManager::FurnitureSettings()->Find("Furniture.Bench");
    sofa->Initialize(home, director, kind);
    engine::List<int>& known = director->Saves()->settingsSave.knownFurnitureTypes;
    EXPECT_FALSE(sofa->IsKnownToPlayer);
    // Interacting twice must enter the furniture type only once, so the list has to equal one with
    // that single entry.
    for (int i = 0; i < 2; ++i) sofa->Interact(sofa->GetActions().First());
    EXPECT_TRUE(sofa->IsKnownToPlayer && known == engine::List{int(kind->Type())});
    sofa->StopRest();
    sofa->SetSpawnPosition();
    EXPECT_TRUE(sofa->IsSpawnPositionSet());

    const auto crimes = director->CrimeManager();
    const auto health = hero->Health();
    const float all = health->MaxHealth();
    health->ResetHealth(0.92f);
    crimes->SetCrime(0.08f * crimes->maxCrime);
    // He is not resting yet, so this update must leave health at 0.92.
    sofa->UpdateRest();
    EXPECT_NEAR(health->GetCurrentHealthNumeric(), 0.92f * all, 0.1f) << "only while he rests";
    sofa->Rest(RestType::SitDown);
    // Each update while resting gives 0.05 of full health and takes 0.05 of the greatest crime.
    // Health goes from 0.92 to 0.97, then stops at 1 instead of 1.02; crime goes from 0.08 to
    // 0.03, then stops at 0 instead of -0.02. The third row shows that both limits hold.
    const struct {
        float health, crime;
    } seconds[] = {{0.97f, 0.03f}, {1, 0}, {1, 0}};
    for (const auto& second : seconds) {
        sofa->UpdateRest();
        EXPECT_NEAR(health->GetCurrentHealth(), second.health, 0.001f);
        EXPECT_NEAR(crimes->CriminalityValue(), second.crime * crimes->maxCrime, 0.1f);
    }
    sofa->StopRest();
}

TEST_F(CityLife, DyingOnABenchDoesNotBlockTheGame) {
    const auto bench = FindIn<RestPlaceInteractiveObject>("bench");
    GoTo(bench->Sceneling());
    bench->Rest(RestType::SitDown);
    Wait(1);
    hero->Health()->Kill(nullptr, DamageTypes::None, 0);
    // Read with no wait after the kill, so dying itself has to end the rest.
    EXPECT_FALSE(bench->IsResting());
    Wait(0.5f);
    EXPECT_TRUE(hero->InteractiveObjectSensor()->AvailableInteractions().IsEmpty()) << "the dead use nothing";
    hero->Respawn({308, 20.2f, 245.5f}, {});
    Wait(1);
    Hold(KeyCode::W);
    Wait(1);
    EXPECT_GT(Distance(hero->Position(), {308, 20.2f, 245.5f}), 1);
}

TEST_F(CityLife, WhoeverOrdersByPhoneFromABenchGetsUp) {
    const auto bench = FindIn<RestPlaceInteractiveObject>("bench");
    GoTo(bench->Sceneling());
    Press(KeyCode::Space);
    Wait(0.2f);
    // Taken in the middle of the jump, as the next line makes sure. Getting up must bring him back
    // to this very point, from which he then falls.
    const Vector3 stood = hero->Position();
    ASSERT_FALSE(hero->IsGrounded());
    bench->Rest(RestType::SitDown);
    Wait(1);
    EXPECT_FALSE(hero->PlayerAnimatorHandler()->AirborneState().Running()) << "he sat down in a jump";
    const auto camera = engine::Camera::Main()->Sceneling();
    const Vector3 view = camera->Forward();
    for (const bool isDelivery : {false, true}) {
        ServiceLocator::SendMessage(MessageID::InputSignal::PurchaseScreenOpenClicked, {});
        Wait(1);
        ASSERT_EQ(Shown(), PanelType::ShopView);
        EXPECT_TRUE(bench->IsResting());
        const auto shop = ServiceLocator::Get<ViewsManager>()->GetActiveView()->GetController();
        shop.As<IShopViewController>()->Exit(isDelivery);
        // Leaving without a delivery keeps him on the bench, so the loop goes round again; leaving
        // with one gets him up. No wait follows here, because he would fall away from the point in
        // the air that he is compared with.
        if (isDelivery) break;
        Wait(1);
        // The product of two unit directions is above 0.99 only while they are within about 8
        // degrees of each other.
        EXPECT_GT(Dot(camera->Forward(), view), 0.99f) << "still looks at him";
    }
    EXPECT_FALSE(bench->IsResting());
    EXPECT_LT(Distance(hero->Position(), stood), 0.1f);
    Wait(1);
    Hold(KeyCode::S);
    Wait(1);
    EXPECT_GT(Distance(hero->Position(), stood), 1);
}

TEST_F(CityLife, SplashesWhereTheHeroDivesIn) {
    const Vector3 sea{330, 17.6f, 150};
    hero->Sceneling()->SetPose(sea + Vector3::Up * 9, {});
    hero->Rigidbody()->SetVelocity({});
    for (int i = 0; i < 14; ++i) {
        Wait(0.1f);
        // Counting from 10 keeps the numbers at two digits, dive_10 to dive_23, so the pictures
        // sort in order. The splash can be seen only in them; the test itself checks just the
        // screen shown after 1.4 seconds.
        support::Screenshot("dive_" + std::to_string(10 + i));
    }
    EXPECT_EQ(Shown(), PanelType::Swiming);
}

}
