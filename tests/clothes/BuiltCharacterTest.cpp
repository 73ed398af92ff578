/*
 * Dresses a wrestler from the items named in a CustomInfo and checks the result on his skeleton,
 * in his skin texture and in the save. The first two tests change the fixture's info and call
 * Build again on the same builder, comparing with what they read beforehand. The wardrobe test
 * works on a separate character whose shopping goes through the hero and his save. The other two
 * leave the builder alone: one feeds layers straight to TextureCombiner, the other loads a scene
 * of its own and presses its controls.
 */
#include "engine/render/Renderer.h"
#include "support/Shopping.h"
#include "world/clothes/baking/BakeClothesManager.h"
#include "world/clothes/baking/CustomizationScreens.h"
#include "world/clothes/baking/TextureCombiner.h"

namespace {

using namespace App;
using namespace support;
using Types = CustomizationItemTypes;

class BuiltCharacter : public Shopping {
protected:
    // Runs after the members below are made and fills in the look that the first Build needs; a
    // test changes only what it is about.
    BuiltCharacter() {
        info.HeadId = "HeadAsian";
        info.BodyType = BodyTypes::Normal;
        info.StatureType = StatureType::Normal;
    }
    // Writes four bytes a pixel with blue 0 and alpha 255, so Plain(2, 255, 0) is 16 bytes of
    // opaque red.
    static engine::Held<engine::Texture> Plain(int size, uint8_t red, uint8_t green) {
        engine::Picture picture{size, size};
        for (int pixel = 0; pixel < size * size; ++pixel)
            picture.pixels.insert(picture.pixels.end(), {red, green, 0, 255});
        return engine::Texture::From("plain", picture);
    }

    // Keep this order: info and builder are constructed from the catalogue and the skeleton, and
    // must be destroyed before them.
    AssetsManager catalogue{"Assets/clothes/built/items"};
    CustomInfo info{catalogue};
    engine::Ref<engine::Sceneling> skeleton = Place("Assets/clothes/built/skeleton.glb", {1, 0, 1});
    CustomDressedWrestlerBuilder builder{skeleton, catalogue};
};

TEST_F(BuiltCharacter, AGarmentHidesTheBodyAndShowsItsTattooedSkin) {
    builder.Build(info);
    // Looks the torso up anew at each call, so after the second Build it gives the material in use
    // then.
    const auto skinOfTorso = [&] {
        return builder.FindBodyParts(Types::Torso).First()->FindComponent<engine::Renderer>()->SharedMaterial();
    };
    const auto bare = skinOfTorso()->Values().GetTexture("_MainTex");
    const auto barePixels = bare->ReadPicture().pixels;

    info.SetItemId(Types::TatooTorsoFront, "TattooSun");
    info.SetItemId(Types::Torso, "Singlet");
    info.SetItemId(Types::Trousers, "Tights");
    info.SetItemId(Types::Shorts, "Trunks");
    builder.Build(info);
    EXPECT_FALSE(builder.FindBodyParts(Types::Torso).First()->IsActiveSelf());
    // The garment has a piece of bare skin of its own. It must share the torso's material, or the
    // tattoo would be missing where the garment leaves skin open.
    EXPECT_EQ(catalogue.FindItem("Singlet")
                  ->Sceneling()
                  ->FindDeep("skin")
                  ->FindComponent<engine::Renderer>()
                  ->SharedMaterial(),
              skinOfTorso());
    // The tattoo must show in the present texture, while the one held from the first build keeps
    // its pixels: layers may not be painted into their source.
    EXPECT_FALSE(skinOfTorso()->Values().GetTexture("_MainTex")->ReadPicture().pixels == barePixels);
    EXPECT_TRUE(bare->ReadPicture().pixels == barePixels);
    // Tights and trunks were both set, yet the info may hold no trousers after the build, while
    // the trunks have their object.
    EXPECT_FALSE(info.FindItemByType(Types::Trousers));
    EXPECT_TRUE(catalogue.FindItem("Trunks")->Sceneling());
}

TEST_F(BuiltCharacter, RebuildingKeepsOneBuildAndOneHeight) {
    // Counted before the first Build, so one child more is exactly one build, however often it is
    // repeated.
    const int children = skeleton->ChildCount();
    const float hips = builder.FindBone("C_Joints")->LocalPosition().y;
    // Tall comes twice to show that the rise is not added up, which would give 0.18. Small then
    // has to lie 0.09 below the first height, not below the tall one.
    for (const auto [stature, rise] :
         {std::pair{StatureType::Tall, 0.09f}, {StatureType::Tall, 0.09f}, {StatureType::Small, -0.09f}}) {
        info.StatureType = stature;
        builder.Build(info);
        StepFrames();
        EXPECT_NEAR(builder.FindBone("C_Joints")->LocalPosition().y - hips, rise, 1e-4);
        EXPECT_EQ(skeleton->ChildCount(), children + 1);
    }
}

TEST_F(BuiltCharacter, HisWardrobeKeepsOnlyWhatWasBought) {
    const auto character = Place("Assets/clothes/built/Character.blueprint.json", {-1, 0, 1});
    const auto wardrobe = character->FindComponent<BakeClothesManager>();
    // A reference, so the checks below see what the wardrobe changes in this info.
    const CustomInfo& look = character->FindComponent<WrestlerCustomizationController>()->CurrentInfo;
    wardrobe->Initialize(hero);
    EXPECT_EQ(wardrobe->GetActiveItem(ClothesKind::Face)->Id(), "HeadCaucasian");

    wardrobe->MoveRight(ClothesKind::TattooChest);
    const auto first = look.FindItemByType(Types::TatooTorsoFront);
    wardrobe->MoveRight(ClothesKind::TattooChest);
    EXPECT_NE(look.FindItemByType(Types::TatooTorsoFront), first);
    // No tattoo was bought, so reverting leaves none, not the first one tried.
    wardrobe->RevertItem(ClothesKind::TattooChest);
    EXPECT_FALSE(look.FindItemByType(Types::TatooTorsoFront));

    wardrobe->MoveRight(ClothesKind::Hair);
    const std::string hair = wardrobe->GetActiveItem(ClothesKind::Hair)->Id();
    wardrobe->TryBuyCurrentItem(ClothesKind::Hair);
    wardrobe->TryWearCurrentItem(ClothesKind::Hair);
    wardrobe->MoveRight(ClothesKind::Hair);
    // The hair was bought and worn before moving on, so here reverting returns to it.
    wardrobe->RevertItem(ClothesKind::Hair);
    EXPECT_EQ(look.FindItemByType(Types::Haircut)->Id(), hair);
    EXPECT_TRUE(Save().WearedClothes.Contains(hair));
}

TEST_F(BuiltCharacter, ALayerOfItsOwnSizeIsPlacedFromTheTopLeft) {
    const auto material = engine::NewAsset<engine::Material>("target", engine::Shader::Find("World"));
    material->Values().SetTexture("_MainTex", Plain(8, 0, 0));
    // The first layer keeps no size of its own and its single green pixel is stretched over all 8
    // by 8. The second stays 2 by 2 and covers columns 1 and 2 in rows 2 and 3 from the top.
    const MulTexProperty layers[] = {{.tex = Plain(1, 0, 255)},
                                     {.tex = Plain(2, 255, 0), .dx = 1, .dy = 2, .saveOriginalSize = true}};
    TextureCombiner::Apply(*material, layers);
    const auto pixels = material->Values().GetTexture("_MainTex")->Read();
    for (int fromTop = 0; fromTop < 8; ++fromTop)
        for (int x = 0; x < 8; ++x) {
            const bool isCovered = (x == 1 || x == 2) && (fromTop == 2 || fromTop == 3);
            // Read gives the bottom row first: row 2 from the top is row 5 here, so its pixel at x
            // 1 has index 41.
            const engine::Color color = pixels[size_t((7 - fromTop) * 8 + x)];
            EXPECT_EQ(color.r, isCovered) << x << " " << fromTop;
            EXPECT_EQ(color.g, !isCovered) << x << " " << fromTop;
        }
}

TEST_F(BuiltCharacter, TheAuthorsSceneStepsThroughItsItems) {
    // Ends the scene that the fixture has set up; what follows looks its objects up in the newly
    // loaded one.
    engine::Loop::ShutDown();
    engine::Scenes::Load("Assets/scenes/characters.scene.json");
    StepFrames(3);
    const auto buttons = engine::Scenes::Find<CustomSimpleUICntrl>();
    ASSERT_TRUE(buttons);
    for (const Types type : {Types::TatooTorsoFront, Types::TattoFace, Types::Haircut, Types::Beard, Types::Torso})
        buttons->NextItem(type);
    buttons->RandomColor();
    engine::Scenes::Find<CustomComplexUICntrl>()->OnSliderMassValueChanged(2);
    StepFrames();
    Screenshot("built", 960, 540);
}

}
