/*
 * Checks adverts in three places: on billboards in the city, in the phone's menu and in the banner
 * above the screens. The fixtures stack small bases in front of the big one, so that pictures,
 * touch device or service settings are ready before the scene is built. The tests then move the
 * player or let time pass and look at which scenelings are active. Links that would open a store
 * are caught in a list and compared there.
 */
#include "world/props/Billboards.h"
#include "Screens.h"
#include "engine/assets/Assets.h"
#include "engine/platform/Adverts.h"
#include "engine/platform/Platform.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/services/ads/BannerUI.h"
#include "foundation/services/ads/BrolvecAdsListener.h"
#include "support/Devices.h"
#include "support/Journey.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"

using namespace App;
using namespace support;
using engine::Ref, engine::Vector3;

/// The service has pictures from the start.
struct WithBillboardPictures : protected FixedDate {
    // The picture is copied over whatever an earlier run left, so a second run in the same data
    // folder doesn't fail. The opener records each link and returns true.
    WithBillboardPictures() {
        const auto folder = engine::Platform::DataFolder() / "city billboards";
        std::filesystem::create_directories(folder);
        std::filesystem::copy_file(engine::Assets::Root() / "services/billboards/Burger.png", folder / "burger.png",
                                   std::filesystem::copy_options::overwrite_existing);
        engine::Services::Local().billboards = folder;
        engine::Platform::SetLinkOpener([this](const std::string& link) { return opened.push_back(link), true; });
    }
    // The opener holds this fixture's address, so it must be taken out before the fixture is gone.
    ~WithBillboardPictures() { engine::Platform::SetLinkOpener({}); }

    std::vector<std::string> opened;
};

// Bases are built from left to right: the pictures are in their folder before ProvingGround brings
// up the city, and the opener is removed only after ProvingGround has been torn down.
class CityAdverts : protected WithBillboardPictures, public ProvingGround {
protected:
    CityAdverts() : ProvingGround("SceneSettings.City") {}

    static Ref<engine::Sceneling> Find(std::string_view name) {
        return engine::Scenes::FindByName("CityAdverts")->FindDeep(name);
    }
    // Puts the hero `distance` in front of the thing, along its own forward axis, and looks at a
    // point `height` above its origin. The hero's height is fixed at 20.3, whatever the height of
    // the thing. The adverts get 1.2 seconds to notice him before the picture is taken.
    void Visit(std::string_view name, float distance, float height) {
        const auto thing = Find(name);
        const Vector3 spot = thing->Position() + thing->Forward() * distance;
        hero->Sceneling()->SetPosition({spot.x, 20.3f, spot.z});
        StepSeconds(1.2f);
        LookAt(thing->Position() + Vector3::Up * height);
        Screenshot("adverts." + std::string(name));
    }
};

TEST_F(CityAdverts, ShowWhatTheServiceDeliversAndFollowThePlayer) {
    const auto hoarding = Find("yard");
    StepSeconds(1);
    EXPECT_TRUE(hoarding->FindDeep("posters")->IsActiveSelf()) << "nobody is near";
    Visit("yard", 20, 4);
    EXPECT_TRUE(hoarding->FindDeep("advert")->FindComponent<engine::Renderer>()->IsEnabled());
    EXPECT_FALSE(hoarding->FindDeep("posters")->IsActiveSelf());

    const auto console =
        engine::Assets::Load<engine::Blueprint>("Assets/devtools/Console.blueprint.json")->Instantiate();
    // The button is a toggle: the first click hides the adverts, so the posters come back, and the
    // second one shows them again. Each change is given 1.2 seconds before it is checked.
    for (const bool areHidden : {true, false}) {
        console->FindDeep("hideAdverts")->FindComponent<engine::Button>()->Click();
        StepSeconds(1.2f);
        EXPECT_EQ(hoarding->FindDeep("posters")->IsActiveSelf(), areHidden);
    }
    console->Destroy();

    EXPECT_FALSE(Find("screen")->IsActiveSelf());
    Visit("kiosk", 4, 1.5f);
    EXPECT_TRUE(Find("screen")->IsActiveSelf());
    Visit("plinth0", 8, 2);
    EXPECT_TRUE(Find("plinth1")) << "it is not Christmas";

    Visit("promotion", 20, 7);
    // The screen point is worked out anew for each touch. The pause follows both phases, so
    // `touch(0.5f)` holds the finger down for half a second and waits as long after lifting it.
    const auto touch = [](float seconds) {
        const Vector3 point = engine::Camera::Main()->WorldToScreen(Find("face")->Position());
        for (const auto phase : {engine::TouchPhase::Began, engine::TouchPhase::Ended}) {
            engine::Input::SimulateTouch(1, phase, {point.x, point.y});
            StepSeconds(seconds);
        }
    };
    touch(0.5f);
    EXPECT_TRUE(opened.empty()) << "too long for a tap";
    touch(0.1f);
    EXPECT_EQ(opened, std::vector<std::string>{"market://details?id=com.example.oskiro"});

    Visit("northGate", 12, 0);
    // A vehicle at the gate sets the balloon moving. It has three seconds to come within one unit
    // of the point ahead.
    ServiceLocator::Get<VehicleSpawner>()->SpawnVehicle("Vehicle.Coupe", Find("northGate")->Position(), {},
                                                        [](const Ref<VehicleComponents>&) {});
    EXPECT_TRUE(StepUntil([] { return Distance(Find("balloon")->Position(), Find("northAhead")->Position()) < 1; }, 3));
    EXPECT_FALSE(Find("banner")->IsActive()) << "nobody has seen the balloon yet";
    Visit("balloon", 25, 0);
    // The banner depends on the balloon having been seen, so two frames are really drawn with the
    // balloon in view before the banner is expected.
    engine::Loop::SetDrawing(true);
    StepFrames(2);
    engine::Loop::SetDrawing(false);
    EXPECT_TRUE(Find("banner")->IsActive());
}

struct OnPhone {
    const PlayedWith device{PlayerDevice::Touch};
};
// OnPhone stands first, so the touch device is chosen before Journey starts up and its object
// outlives Journey.
class PhoneMenu : OnPhone, protected WithBillboardPictures, public Journey {};

TEST_F(PhoneMenu, TheCardOfOtherGamesRotatesOpensTheStoreAndGoes) {
    StepSeconds(0.5f);
    ASSERT_TRUE(engine::Scenes::FindByName("gameFlight"));
    Screenshot("adverts.menu");
    // Nobody touches the card here: the second game has to come round by itself within seven
    // seconds.
    ASSERT_TRUE(StepUntil([] { return bool(engine::Scenes::FindByName("gameSailing")); }, 7));
    Activate(engine::Scenes::FindByName("gameSailing"));
    EXPECT_EQ(opened, std::vector<std::string>{"market://details?id=com.example.pelmar"});
    StepSeconds(1.2f);
    EXPECT_FALSE(engine::Scenes::FindByName("otherGames"));
}

struct WithUnaskedAdverts {
    WithUnaskedAdverts() { engine::Services::Local().hasUnaskedAdverts = true; }
};
// The setting for unasked adverts has to be made before Screens starts, hence its place in front.
class PhoneBanner : OnPhone, WithUnaskedAdverts, public Screens {};

TEST_F(PhoneBanner, LoadsOnlyOnASharpScreenWhereTheScreensMakeRoom) {
    // Reads the upper offset of the views' parent: 0 means that the screens reach the top, a
    // negative value that they have moved down to make room.
    const auto topOfScreens = [] {
        return engine::RectTransform::Of(Views()->GetActiveView()->GetTransform()->Parent())->OffsetMax().y;
    };
    BrolvecAdsListener& listener = AdsListenersProvider::Instance().BrolvecAdsListener();
    ASSERT_TRUE(StepUntil(engine::Adverts::IsInitialized));
    listener.LoadBanner();
    StepSeconds(0.5f);
    EXPECT_FALSE(listener.IsBannerLoaded()) << "the screen is too small";
    EXPECT_EQ(topOfScreens(), 0);

    // The larger, sharper screen is given by hand, and the banner is asked for again after the
    // refusal. This time the screens move down by 72.5.
    DontDestroyOnLoadManager::GetComponent<BannerUIManager>()->FitScreen(1920, 1080, 400);
    listener.LoadBanner();
    StepSeconds(0.5f);
    EXPECT_TRUE(engine::Scenes::FindByName("placeholderBanner"));
    EXPECT_NEAR(topOfScreens(), -72.5f, 0.1f);
    Screenshot("banner.game", 960, 540);
}
