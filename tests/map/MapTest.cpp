/*
 * Tests the maps from the icon batches up to the finished picture: the minimap, the map screen,
 * quest marks, the sprite pool, the self-driven renderers and the ray trace under the map. Most
 * tests place marked objects around the origin, let some frames pass so that the renderers collect
 * them, and then count icons by kind or compare positions. Waiting matters, because batches,
 * captions and markers are read after the frames that update them.
 */
#include "engine/assets/Assets.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/touch/EasyButton.h"
#include "frontend/hud/map/MapItemCache.h"
#include "support/Devices.h"
#include "support/ProvingGround.h"
#include "world/map/CityMapRenderers.h"
#include "world/map/HUDRadar.h"
#include "world/map/MapRenderingUtility.h"
#include "world/map/MiniMap.h"
#include "world/map/QuestMarkManager.h"
#include "world/player/camera/CameraManager.h"

using namespace App;
using namespace support;
using namespace Zt::Map;
using engine::KeyCode, engine::Ref, engine::Vector3;

class Maps : public ProvingGround {
protected:
    using ProvingGround::ProvingGround;
    static PanelType Shown() { return ServiceLocator::Get<ViewsManager>()->GetActiveView()->GetViewType(); }
    static engine::Held<MapIconDataform> Kind(const std::string& name) {
        return engine::AssetLink<MapIconDataform>{"Assets/map/icons/" + name + ".asset"}.Load();
    }
    // A kind without icons may have no entry at all, which counts as zero instead of failing the
    // lookup.
    static size_t CountOf(const IconBatches& batches, const engine::Held<MapIconDataform>& kind) {
        const auto found = batches.batchMap.find(kind->id);
        return found == batches.batchMap.end() ? 0 : found->second.size();
    }
    // The offset is counted from the origin where the tests play. The icon gets its kind before
    // OnEnable is called by hand, so it is registered under the right kind.
    static Ref<engine::Sceneling> Marked(const engine::Held<MapIconDataform>& kind, Vector3 offset) {
        const auto object = engine::Sceneling::Create("marked");
        object->SetPosition(Origin + offset);
        const auto icon = object->AddComponent<MapIcon>();
        icon->Initialize(kind);
        icon->OnEnable();
        return object;
    }
    // If the map does not open, the ASSERT ends this helper but not the test that called it. The
    // last wait lets the screen accept keys.
    static void OpenMap() {
        Press(KeyCode::M);
        ASSERT_EQ(Shown(), PanelType::Map);
        StepSeconds(0.6f);
    }
};

// The near shop is about 36 away and drawn inside the map. The two objects 400 away differ by
// kind: the job is pinned to the border, the shop is dropped, so the edge holds no shop.
TEST_F(Maps, MinimapPinsFarTargetsToItsBorderAndForgetsRemovedIcons) {
    const auto minimap = ServiceLocator::Get<Minimap::CityMinimapRenderer>();
    const auto shop = Kind("Salon"), target = Kind("JobTaxi");
    const auto near = Marked(shop, {20, 0, 30}), far = Marked(target, {400, 0, 0});
    Marked(shop, {0, 0, 400});
    // Enabling an icon twice must not register it twice, or the shop count below would be 2.
    near->FindComponent<MapIcon>()->OnEnable(); // a second time
    StepFrames(6);
    EXPECT_EQ(CountOf(minimap->Batches(), Kind("Hero")), 1u);
    EXPECT_EQ(CountOf(minimap->Batches(), shop), 1u);
    EXPECT_EQ(CountOf(minimap->EdgeBatches(), shop), 0u);
    ASSERT_EQ(CountOf(minimap->EdgeBatches(), target), 1u);
    // Point turns the icon's own centre into map coordinates, so this reads where the pin sits:
    // far to the right for a target due east.
    EXPECT_NEAR(minimap->EdgeBatches().batchMap.at(target->id)[0].Point({}).x, 0.79f, 0.01f) << "east is to the right";
    Screenshot("minimap", 960, 540);

    // The map turns with the view. Once he looks at the target, the same pin moves from the right
    // border to the upper one.
    LookAt(far->Position());
    StepFrames(4);
    EXPECT_NEAR(minimap->EdgeBatches().batchMap.at(target->id)[0].Point({}).y, 0.79f, 0.01f) << "ahead is up";

    // Taken while the icons are registered. Hiding one object and destroying another frees two
    // slots, and the single new icon must fit into one of them without the array growing.
    const size_t slots = MapUtility::RefArray().size();
    near->SetActive(false);
    far->Destroy();
    StepFrames(4);
    // Both counts are unsigned, so a sum of zero proves that each is zero.
    EXPECT_EQ(CountOf(minimap->Batches(), shop) + CountOf(minimap->EdgeBatches(), target), 0u);
    Marked(shop, {});
    StepFrames(2);
    EXPECT_EQ(MapUtility::RefArray().size(), slots) << "a released slot is reused";
}

// Distances from the origin decide the order: the shops lie about 11 and 31 away, the giver 5 and
// the target 90. So Enter should reach the near shop first and then the far one, while the target
// comes first in its category in spite of its distance.
TEST_F(Maps, ScreenPansZoomsFindsCategoriesAndCloses) {
    const auto map = ServiceLocator::Get<Main::CityMapRenderer>();
    const auto shop = Marked(Kind("WeaponShop"), {-7, 0, 9}), next = Marked(Kind("WeaponShop"), {-7, 0, 30});
    Marked(Kind("QuestGiver"), {5, 0, 0});
    const auto goal = Marked(Kind("Target"), {5, 0, 90});
    StepSeconds(1); // until the camera rests
    OpenMap();
    const Vector3 start = map->Position();
    Press(KeyCode::D, 0.1f);
    EXPECT_GT(map->Position().x, start.x + 1);

    // Lets the movement from the key die down, so that the height read next changes through the
    // drag alone.
    StepSeconds(0.5f);
    const float beforeDrag = map->Position().z;
    engine::Input::SimulateMouse({320, 200});
    Hold(KeyCode::MouseLeft);
    // One frame passes per step, so the drag is seen as a movement and not as a jump. The mouse
    // goes from 200 down to 173, and the view must move the opposite way for the map to stay under
    // the pointer.
    for (int i = 0; i < 10; ++i) {
        StepFrames();
        engine::Input::SimulateMouse({320, 200.0f - 3 * float(i)});
    }
    Hold(KeyCode::MouseLeft, false);
    StepFrames();
    EXPECT_GT(map->Position().z, beforeDrag + 5) << "the map follows the mouse";

    engine::Input::SimulateWheel({0, 1});
    StepFrames(2);
    EXPECT_NEAR(map->TargetZoom(), 0.4f, 0.02f);

    // Two steps forward through the categories reach the gun shops, and Enter then moves to the
    // first one. A second Enter goes on to the next, and Q steps one category back.
    for (const KeyCode key : {KeyCode::E, KeyCode::E, KeyCode::Enter}) Press(key);
    EXPECT_LT((map->Position() - shop->Position()).Flat().Length(), 0.1f);
    const auto caption = [] {
        return engine::Scenes::FindByName("categoryShopName")->FindComponent<engine::Text>()->GetText();
    };
    StepFrames(3);
    EXPECT_EQ(caption(), "Gun shop");
    EXPECT_EQ(CountOf(map->Batches(), Kind("Chosen")), 1u) << "a ring says which one is meant";
    Screenshot("map_found");
    Press(KeyCode::Enter);
    EXPECT_LT((map->Position() - next->Position()).Flat().Length(), 0.1f);
    for (const KeyCode key : {KeyCode::Q, KeyCode::Enter}) Press(key);
    EXPECT_LT((map->Position() - goal->Position()).Flat().Length(), 0.1f) << "before a giver who is nearer";

    // Both keys must close the map. Each pass ends with the map open again, which is what the next
    // pass starts from, and the earlier pan, category and ring must be gone.
    for (const KeyCode close : {KeyCode::M, KeyCode::Escape}) {
        Press(close);
        StepSeconds(0.6f);
        ASSERT_EQ(Shown(), PanelType::Game);
        OpenMap();
        EXPECT_LT((map->Position() - director->CameraManager()->Position()).Flat().Length(), 1)
            << "each showing starts at the camera";
        StepFrames(3);
        EXPECT_EQ(caption(), "Shops");
        EXPECT_EQ(CountOf(map->Batches(), Kind("Chosen")), 0u);
    }
}

// Follows one mark from its target to the screen, through its fading, and back into the pool.
TEST_F(Maps, QuestMarksFollowTheirTargetsAndThePoolSurvivesThem) {
    const auto marks = director->GetManager<QuestMarkManager>();
    const auto radar = engine::Scenes::Find<HUDRadar>();
    const auto target = engine::Sceneling::Create("target");
    target->SetPosition(Origin + Vector3{3, 1, 20});
    const Vector3 above = target->Position() + Vector3::Up;
    // Asking twice for the same target must still give one mark, hence one child.
    for (int i = 0; i < 2; ++i) marks->AddQuestMark(above, target, 1);
    ASSERT_EQ(target->ChildCount(), 1);
    // The mark is a child of the target and would swing with it. It has to stay straight above in
    // the world, so the marker is compared with the projection of the point fixed before the turn.
    target->SetEulerAngles({70, 0, 50}); // as a head bows in a fight
    StepFrames(2);
    const auto marker = radar->GetActiveItem(target->Child(0)->FindComponent<QuestMark>());
    ASSERT_TRUE(marker);
    // Only x and y are compared, since z is not a position on the screen. The marker may be less
    // than one pixel off.
    const Vector3 aside = marker->Sceneling()->Position() - director->Camera()->WorldToScreen(above);
    EXPECT_LT(std::hypot(aside.x, aside.y), 1);
    EXPECT_GT(marker->GetAlpha(), 0.9f);
    Screenshot("quest_mark");
    OpenMap();
    EXPECT_EQ(marker->GetAlpha(), 0) << "it would lie on the screen";
    Press(KeyCode::Escape);
    StepSeconds(0.6f);

    // Equal distances to the side and ahead, in the camera's own space, make an angle of 45
    // degrees. The expected alpha is 1 - 45 / 120 = 0.625.
    target->SetPosition(director->Camera()->Sceneling()->PointToWorld({20, 0, 20}));
    StepFrames(2);
    EXPECT_NEAR(marker->GetAlpha(), 1 - 45 / 120.f, 0.02f) << "it fades with the angle";
    target->SetPosition(Origin + Vector3{3, 1, -40});
    StepFrames(2);
    EXPECT_EQ(marker->GetAlpha(), 0) << "behind him";

    target->Destroy();
    StepFrames(2);
    EXPECT_FALSE(marker->Sceneling()->IsActiveSelf());
    // The pool has to yield its full capacity. Had the mark been lost with its destroyed target,
    // the last pass would find none free.
    for (int i = 0; i < QuestMarkManager::Capacity; ++i) {
        ASSERT_TRUE(marks->FindAvaiable()) << i;
        marks->AddQuestMark(Origin, {}, 1);
    }
    EXPECT_FALSE(marks->FindAvaiable());
}

// The pool moves a spare icon to the next item instead of making a new one. The item's x offset is
// applied, 10 + 1 = 11, but its height of 7 is not: the icon lies at 2 both times.
TEST_F(Maps, SpritePoolHandsOneIconToEachItemAndMovesSpareOnes) {
    MapItemCache cache(engine::Sceneling::Create("plane")->AddComponent<MapPlane>());
    const auto itemAt = [](Vector3 position) {
        const auto item = engine::Sceneling::Create("item")->AddComponent<MapItemStatic>();
        item->Sceneling()->SetPosition(position);
        item->m_MapItemSettings.m_MapIcon = Kind("Shop")->sprite;
        item->m_MapItemSettings.m_OffsetPosition = {1, 7, 0};
        return item;
    };
    const auto first = itemAt({10, 0, 5}), hidden = itemAt({-4, 0, 3});
    hidden->Sceneling()->SetActive(false);
    cache.Initialize({first, hidden});
    const auto icon = cache.ActivateMapItem(first);
    EXPECT_EQ(cache.Used.Count(), 1);
    EXPECT_EQ(icon->Sceneling()->Position(), (Vector3{11, 2, 5}));

    cache.Return(first);
    // The item's object is still inactive here. With this flag it gets an icon all the same, and
    // it must be the one that was just returned.
    hidden->m_MapItemSettings.m_IsAlwaysVisible = true;
    EXPECT_EQ(cache.ActivateMapItem(hidden), icon);
    EXPECT_EQ(icon->Sceneling()->Position(), (Vector3{-3, 2, 3}));
}

TEST_F(Maps, SelfDrivenRenderersFindTheHeroAndTheMapScreen) {
    const auto object = Place("Assets/map/SelfDrivenMaps.blueprint.json", {});
    StepSeconds(5.5f);
    const auto hero = Kind("Hero");
    EXPECT_EQ(CountOf(object->FindComponent<Minimap::MinimapRendererBase>()->Batches(), hero), 1u);
    OpenMap();
    const auto map = object->FindComponent<Main::MapRendererBase>();
    EXPECT_LT(Distance(map->Position(), Origin), 100);
    EXPECT_EQ(CountOf(map->Batches(), hero), 1u);
}

// A roof at height 8 covers a small part of a ground at height 0. From height 2 under the roof, a
// ray down still reports the roof, at distance 2 - 8 = -6, so w can be negative. Beside the roof
// the ray lands on the ground.
TEST(MapRayTrace, LandsOnTheHighestSurfaceOfTheOriginsCell) {
    engine::MeshData mesh;
    mesh.positions = {{-150, 0, 0}, {0, 0, 150}, {150, 0, 0}, {-10, 8, 0}, {0, 8, 20}, {10, 8, 0}};
    mesh.indices = {0, 1, 2, 3, 4, 5};
    const MapRayTraceStructure grid(mesh, {200, 1000, 200}, {});
    EXPECT_NEAR(grid.RayTrace({0, 2, 5}, Vector3::Down, 100).value().w, -6, 1e-4f);
    EXPECT_NEAR(grid.RayTrace({50, 2, 5}, Vector3::Down, 100).value().y, 0, 1e-4f);
    // The ground is 200 below and the limit is 100, so there is no hit.
    EXPECT_FALSE(grid.RayTrace({50, 200, 5}, Vector3::Down, 100));
    // This ray would meet the ground at x = 50 after about 200, well within the limit. It still
    // finds nothing, because the search stays in the cell where the ray starts.
    EXPECT_FALSE(grid.RayTrace({250, 2, 5}, Vector3{-100, -1, 0}.Unit(), 1000));
}

class CityMaps : public Maps {
protected:
    CityMaps() : Maps("SceneSettings.City") {}
};

TEST_F(CityMaps, ShowTheStreetsAndTheSea) {
    Screenshot("city_minimap");
    // Asked again at each use, because the texture is there while the map is open and has to be
    // released within six seconds of closing.
    const auto hasTexture = [] { return MapUtility::Maps().Contains(1); };
    OpenMap();
    EXPECT_TRUE(hasTexture());
    Press(KeyCode::M);
    StepSeconds(6);
    EXPECT_FALSE(hasTexture()) << "it is as large as the screen";
    OpenMap();
    Screenshot("city_map");
    Press(KeyCode::PageUp, 0.5f);
    StepSeconds(1);
    Screenshot("city_map_near");
    Press(KeyCode::PageDown, 1);
    StepSeconds(1);
    // Drawing is switched on for a single frame, so the capture below reads a freshly drawn
    // picture.
    engine::Loop::SetDrawing(true);
    StepFrames();
    engine::Loop::SetDrawing(false);
    SaveScreenshot("city_map_far");
    const auto picture = engine::Device::CaptureScreen();
    const std::vector<engine::Color> pixels = picture->Read();
    int water = 0, land = 0;
    // Every fourth pixel in both directions is enough. 80 rows at one end and 40 at the other are
    // left out of the count.
    for (int y = 80; y < picture->Height() - 40; y += 4)
        for (int x = 0; x < picture->Width(); x += 4) {
            const engine::Color pixel = pixels[size_t(y * picture->Width() + x)];
            // Clearly more blue than red counts as water, clearly more green than blue as land.
            // The tests are independent: red 0, green 0.5 and blue 0.3 count as both.
            if (pixel.b > pixel.r + 0.2f) ++water;
            if (pixel.g > pixel.b + 0.1f) ++land;
        }
    EXPECT_GT(water, 100);
    EXPECT_GT(land, 10);
}
