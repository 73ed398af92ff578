/*
 * Draws a triangle and then the minimap mask straight into a small texture, without a scene or a
 * frame of the loop, and reads the pixels back.
 */
#include "SmallScene.h"
#include "world/map/MapRenderingUtility.h"

using namespace Zt::Map::MapRenderingUtility;

struct MapDrawing : SmallScene {};

TEST_F(MapDrawing, AMeshAndTheMaskAreDrawnAtOnce) {
    const auto target = engine::NewAsset<engine::Texture>("Map", engine::TextureInfo{.width = 32, .height = 32});
    const auto triangle = engine::NewAsset<engine::Mesh>("Triangle");
    triangle->positions = {{0, -1, 0}, {0, 3, 0}, {3, -1, 0}};
    triangle->indices = {0, 1, 2};
    engine::Device::SetTarget({.color = target.Get()});
    engine::Device::Clear(engine::Color::Black);
    DrawNativeMesh({2, 0, 0}, {8, 8, 1}, *triangle,
                   *engine::Assets::Load<engine::Material>("Assets/map/World.material"),
                   engine::Matrix4::Orthographic(-4, 4, -4, 4, -1, 1));
    DrawMask(*engine::Assets::Load<engine::Material>("Assets/map/MinimapMask.material"));
    engine::Device::SetTarget();
    const auto pixels = target->Read();
    // Eight units span 32 pixels, so the mesh's left edge at x = 2 falls on column (2 + 4) * 4 =
    // 24, between the two columns read here.
    EXPECT_EQ(pixels[16 * 32 + 22].r, 0) << "left of the mesh";
    EXPECT_GT(pixels[16 * 32 + 26].r, 0.5f);
    EXPECT_EQ(pixels[31], engine::Color::Clear) << "the corner is cut off";
}
