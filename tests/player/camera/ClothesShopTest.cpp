/*
 * Switches the shop's camera through three kinds of clothes and then back to the menu. The kind
 * decides which point of the stand the camera takes and whether the hero shows his front or his
 * back, while the light turns to a fixed yaw. No frame is stepped in between, so each switch has
 * to take effect within the call.
 */
#include "engine/render/Camera.h"
#include "foundation/records/ClothesKind.h"
#include "support/Journey.h"
#include "world/characters/PlayerAgent.h"
#include "world/clothes/DressStand.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/ShopCameras.h"
#include "world/rendering/voxel/DirectionalLightBaked.h"

using namespace App;
using engine::Sceneling, engine::Vector3;

TEST_F(Journey, TheClothesShopShowsWhatIsTriedOnAndLeavesTheMenuAsItWas) {
    const auto cameras = engine::Scenes::Find<CameraManager>();
    const auto eye = cameras->FindComponent<engine::Camera>();
    // Far plane and yaw are noted before the shop changes anything, for the comparison at the end.
    const float far = eye->Far();
    const auto light = engine::Scenes::Find<DirectionalLightBaked>()->Sceneling();
    const float yaw = light->LocalEulerAngles().y;
    const auto stand = Sceneling::Create("stand")->AddComponent<DressStand>();
    const auto point = [&](Vector3 place) {
        const auto object = Sceneling::Create("point", stand->Sceneling());
        object->SetLocalPosition(place);
        return object;
    };
    stand->headCameraPosition = point({0, 1.7f, 1});
    stand->wholeBodyCameraPosition = point({0, 1, 3});
    const auto hero = Sceneling::Create("hero")->AddComponent<PlayerAgent>();
    const auto shop = cameras->GetCamera<ClothesShopCamera>();
    shop->DressStand = stand;
    struct Case {
        ClothesKind kind;
        bool isHead, isBack;
    };
    // The shirt comes after the backpack on purpose: the hero has to turn round to the front
    // again.
    for (const Case& each : {Case{ClothesKind::Hat, true, false},
                             {ClothesKind::Backpack, false, true},
                             {ClothesKind::Shirt, false, false}}) {
        shop->SetClothesKind(each.kind, hero);
        cameras->SetClothesShopCamera();
        EXPECT_EQ(cameras->Position(),
                  (each.isHead ? stand->headCameraPosition : stand->wholeBodyCameraPosition)->Position());
        EXPECT_EQ(hero->Sceneling()->Forward(), Vector3::Forward * (each.isBack ? -1.f : 1.f));
        EXPECT_NEAR(light->LocalEulerAngles().y, 200, 0.1f);
    }
    cameras->SetMenuCamera();
    // The shop camera was set three times in a row. Had the second call taken the 200 degrees of
    // the first for the original yaw, this would fail.
    EXPECT_NEAR(light->LocalEulerAngles().y, yaw, 0.1f);
    EXPECT_EQ(eye->Far(), far);
}
