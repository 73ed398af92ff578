/*
 * Draws into a small texture, or the window, and reads pixels back to check how the device picks
 * shader values and keyword variants, keeps compiled programs, orients images, culls and clips,
 * and reports a shader that does not compile. Most tests wrap a scrap of fragment code in a
 * material, set the target, fill it and compare a pixel. Global values and keywords are shared by
 * the whole process, so the tests that set them take them back at the end.
 */
#include "engine/render/Device.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/platform/Window.h"
#include "engine/render/DeviceState.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Pixels are read back row by row from the lower left: in a canvas of four by four, index 3 ends
// the bottom row and 5 is the second pixel of the second row.
Held<Texture> Canvas(int size = 4, TextureFormat format = TextureFormat::RGBA8) {
    return NewAsset<Texture>("Canvas", TextureInfo{.width = size, .height = size, .format = format, .hasDepth = true});
}

Held<Material> Painter(std::string fragment, std::string state = "", std::string common = "") {
    const Held<Shader> shader = NewAsset<Shader>("Painter", "Painter", common + R"(
#include "fullscreen.glsl"
#pragma pass Main
#pragma state cull=none depth=always depthwrite=off )" + state + R"(
#ifdef FRAGMENT
out vec4 o_Color;
void main() { )" + fragment + R"( }
#endif
)");
    return NewAsset<Material>("Painter", shader);
}

// Walks the channels by pointer from r, so it needs the four floats to lie side by side. The
// tolerance of 0.01 is wider than one step of an 8-bit channel, about 0.004.
void ExpectColor(Color seen, Color wanted, const char* what) {
    for (int i = 0; i < 4; ++i) EXPECT_NEAR((&seen.r)[i], (&wanted.r)[i], 0.01f) << what << ", channel " << i;
}

}

// Sets values from the least specific to the most, and each new one must win over those before it.
// Clearing the block must bring the material's green back, which shows that an override leaves the
// weaker values as they were.
TEST(DeviceTest, UsesTheMostSpecificValue) {
    const Held<Texture> canvas = Canvas();
    const Held<Material> material = Painter("o_Color = _Color;", "", "uniform vec4 _Color;\n");
    ShaderValues block;
    Device::SetTarget({.color = canvas.Get()});
    const auto paint = [&] {
        Device::Fill(*material, 0, &block);
        return canvas->Read()[5];
    };
    ExpectColor(paint(), Color::Clear, "nothing set");
    ShaderValues::Global().SetColor("_Color", Color::Red);
    ExpectColor(paint(), Color::Red, "global");
    material->SetMainColor(Color::Green);
    ExpectColor(paint(), Color::Green, "material");
    block.SetColor("_Color", Color::Blue);
    ExpectColor(paint(), Color::Blue, "block");
    block.Clear();
    // Left in place, the global red would reach later draws whose material sets no _Color.
    ShaderValues::Global().Remove("_Color");
    ExpectColor(paint(), Color::Green, "material again");
}

TEST(DeviceTest, ATextureSetToNothingIsUnset) {
    const Held<Texture> canvas = Canvas();
    const Held<Material> material = Painter("o_Color = texture(_Paint, v_Uv);", "", "uniform sampler2D _Paint;\n");
    ShaderValues::Global().SetTexture("_Paint", Texture::From("Red", {1, 1, {255, 0, 0, 255}}, false));
    material->Values().SetTexture("_Paint", Texture::From("Blue", {1, 1, {0, 0, 255, 255}}, false));
    Device::SetTarget({.color = canvas.Get()});
    Device::Fill(*material);
    ExpectColor(canvas->Read()[0], Color::Blue, "material");
    // Null must count as no value at all, so that the search goes on to the global red texture
    // instead of stopping at the material.
    material->Values().SetTexture("_Paint", nullptr);
    Device::Fill(*material);
    ExpectColor(canvas->Read()[0], Color::Red, "global");
    ShaderValues::Global().Remove("_Paint");
}

TEST(DeviceTest, KeywordsChooseVariants) {
    const Held<Texture> canvas = Canvas();
    // Starts from black and lets each keyword add one channel, so the colour tells which variant
    // ran: red for WARM, yellow for both.
    const Held<Material> material = Painter(R"(o_Color = vec4(0, 0, 0, 1);
#ifdef WARM
o_Color.r = 1.0;
#endif
#ifdef BRIGHT
o_Color.g = 1.0;
#endif
)",
                                            "", "#pragma keywords WARM BRIGHT\n");
    Device::SetTarget({.color = canvas.Get()});
    Device::Fill(*material);
    ExpectColor(canvas->Read()[0], Color::Black, "none");
    material->EnableKeyword("WARM");
    // The shader declares no such keyword; the draw must go on as if it had not been enabled.
    material->EnableKeyword("UNKNOWN");
    Shader::SetGlobalKeyword("BRIGHT", true);
    Device::Fill(*material);
    ExpectColor(canvas->Read()[0], {1, 1, 0, 1}, "own and global");
    // A leading minus switches a global keyword off for this material alone, so yellow turns to
    // red while BRIGHT is still on globally.
    material->EnableKeyword("-BRIGHT");
    Device::Fill(*material);
    ExpectColor(canvas->Read()[0], Color::Red, "own, without the global one");
    material->EnableKeyword("-BRIGHT", false);
    Shader::SetGlobalKeyword("BRIGHT", false);
    Device::Fill(*material);
    ExpectColor(canvas->Read()[0], Color::Red, "own");
}

TEST(DeviceTest, VariantsOutOfUseAreFreed) {
    const Held<Texture> canvas = Canvas();
    const Held<Material> old = Painter("o_Color = vec4(1, 0, 0, 1);"), kept = Painter("o_Color = vec4(0, 1, 0, 1);");
    // Returns how many programs one draw had to compile, as the difference of a running count, and
    // checks the colour so that a draw that failed cannot pass for one that needed no compiling.
    const auto compiledFor = [&](const Held<Material>& material, Color color) {
        const int before = Device::Figures().newPrograms;
        Device::SetTarget({.color = canvas.Get()});
        Device::Fill(*material);
        ExpectColor(canvas->Read()[0], color, "drawn");
        return Device::Figures().newPrograms - before;
    };
    EXPECT_EQ(compiledFor(old, Color::Red), 1);
    EXPECT_EQ(compiledFor(kept, Color::Green), 1);
    for (int frame = 0; frame < 10; ++frame) Loop::Step(0.02);
    // Shows that idle frames alone do not cost this program, and also uses it again. Only the old
    // one has then gone unused since the ten frames, so FreeUnused must drop that one and spare
    // this.
    EXPECT_EQ(compiledFor(kept, Color::Green), 0);
    Shader::FreeUnused();
    EXPECT_EQ(compiledFor(kept, Color::Green), 0);
    EXPECT_EQ(compiledFor(old, Color::Red), 1);
}

TEST(DeviceTest, TexturesAreUpright) {
    // Lower left red, the rest blue: through a texture, the screen and a PNG file and back.
    Picture picture{2, 2, {255, 0, 0, 255, 0, 0, 255, 255, 0, 0, 255, 255, 0, 0, 255, 255}};
    const Held<Texture> source = Texture::From("Source", Picture::Decode(picture.EncodePng()), false);
    // Each texel covers two pixels across. With smooth filtering the second pixel, at u = 0.375,
    // would mix in a quarter of the blue texel beside it.
    source->SetFilter(TextureFilter::Point);
    const Held<Material> material = Painter("o_Color = texture(_Picture, v_Uv);", "", "uniform sampler2D _Picture;\n");
    material->Values().SetTexture("_Picture", source);
    Window::SetSize(4, 2);
    Device::SetTarget();
    Device::Fill(*material);
    const Held<Texture> screen = Device::CaptureScreen();
    EXPECT_EQ(screen->Width(), 4);
    const std::vector<Color> seen = screen->Read();
    ExpectColor(seen[0], Color::Red, "lower left");
    ExpectColor(seen[1], Color::Red, "beside it");
    ExpectColor(seen[2], Color::Blue, "lower right");
    ExpectColor(seen[4], Color::Blue, "upper left");
}

TEST(DeviceTest, TransientVerticesAndScissor) {
    // One attribute of two floats at location 0, as the vertex shader declares it, in vertices of
    // 8 bytes.
    static const VertexLayout layout{{{0, 2}}, {8}};
    const Held<Texture> canvas = Canvas();
    const Held<Material> material = NewAsset<Material>("Flat", NewAsset<Shader>("Flat", "Flat", R"(
#pragma pass Main
#pragma state cull=back depth=always depthwrite=off
#ifdef VERTEX
layout(location = 0) in vec2 a_Position;
void main() { gl_Position = vec4(a_Position, 0, 1); }
#else
out vec4 o_Color;
void main() { o_Color = vec4(1); }
#endif
)"));
    Device::SetTarget({.color = canvas.Get()});
    Device::Clear(Color::Black);
    // Leaves the left two columns open: pixel 0 lies inside, pixel 3 outside.
    Device::SetScissor(Rect{0, 0, 2, 4});
    const Vector2 clockwise[] = {{-1, -1}, {-1, 1}, {1, 1}, {1, -1}};
    // The second list swaps the last two corners of each triangle, which turns it round. It is
    // drawn first, while the canvas is still black, as a back that wrongly got through could not
    // be told from the front afterwards.
    const uint16_t indices[] = {0, 1, 2, 0, 2, 3}, backs[] = {0, 2, 1, 0, 3, 2};
    Device::SubmitTransient({.material = material.Get(), .layout = &layout, .count = 6},
                            std::as_bytes(std::span(clockwise)), backs);
    ExpectColor(canvas->Read()[0], Color::Black, "seen from behind");
    Device::SubmitTransient({.material = material.Get(), .layout = &layout, .count = 6},
                            std::as_bytes(std::span(clockwise)), indices);
    ExpectColor(canvas->Read()[0], Color::White, "inside");
    ExpectColor(canvas->Read()[3], Color::Black, "cut off");
}

TEST(DeviceTest, WorkIsSplitWithinAViewport) {
    const Held<Texture> canvas = Canvas();
    Device::SetTarget({.color = canvas.Get()});
    Device::Clear(Color::Clear);
    Device::SetViewport({0, 0, 2, 4});
    // The viewport is the left half and the scissor the lower half, so they share 2 x 2 = 4
    // pixels. If splitting the work lost either of them, 8 pixels would turn red.
    Device::SetScissor(Rect{0, 0, 4, 2});
    DeviceState::SplitWork();
    Device::Fill(*Painter("o_Color = vec4(1, 0, 0, 1);"));
    Device::SetTarget();
    EXPECT_EQ(std::ranges::count(canvas->Read(), Color::Red), 4);
}

TEST(DeviceTest, ABrokenShaderIsNamedOnceAndDrawsNothing) {
    std::string log;
    // Static, so that the lambda can reach it without a capture. The lambda stays installed after
    // the test, so the pointer is cleared before the local log goes away, and the lambda checks
    // it.
    static std::string* sink;
    sink = &log;
    Log::SetSink([](LogLevel level, const std::string& line) {
        if (level == LogLevel::Error && sink) *sink += line + "\n";
    });
    const Held<Texture> canvas = Canvas();
    const Held<Material> material = Painter("o_Color = nonsense;");
    Device::SetTarget({.color = canvas.Get()});
    Device::Clear(Color::Green);
    Device::Fill(*material);
    Device::Fill(*material);
    sink = nullptr;
    ExpectColor(canvas->Read()[0], Color::Green, "untouched");
    EXPECT_NE(log.find("Painter.shader:7"), std::string::npos) << log;
    // The first and last finds agree only if the word occurs no more than once, though the
    // material was drawn twice.
    EXPECT_EQ(log.find("nonsense"), log.rfind("nonsense")) << log;
}
