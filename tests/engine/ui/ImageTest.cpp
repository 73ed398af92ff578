/*
 * Draws small arrangements of images, masks, text, boards and models, and compares single pixels,
 * pointer hits and draw calls with what is expected. Most tests build boxes around the middle of
 * the 1280 x 720 screen, at (640, 360), and read colors back through Show, which first runs a
 * frame so that the latest changes are visible. Places on the screen are counted from the lower
 * left. Tests that ask for hits or render through a camera directly do so without a frame in
 * between, because those calls must work on current data.
 */
#include "engine/ui/Image.h"
#include "Fixture.h"
#include "engine/assets/Assets.h"
#include "engine/render/Camera.h"
#include "engine/render/Device.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Quality.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace {

class Pictures : public CanvasTest {
protected:
    /// What the screen shows at these places, as letters: the first letter of red, green, blue, white, or a dot for
    /// black.
    std::string Show(std::initializer_list<Vector2> places) {
        Step();
        const Picture screen = Device::CaptureScreen()->ReadPicture();
        std::string seen;
        for (Vector2 place : places) {
            const uint8_t* p = &screen.pixels[(size_t(place.y) * screen.width + size_t(place.x)) * 4];
            // Red counts 1, green 2 and blue 4, and the sum picks the letter. Red with blue gives
            // 1 + 4 = 5, an m for magenta; the other mixtures are y and c.
            const int bits = (p[0] > 127) | (p[1] > 127) << 1 | (p[2] > 127) << 2;
            seen += ".rgybmcw"[bits];
        }
        return seen;
    }

    Ref<Image> Block(const Ref<RectTransform>& on, Color color) {
        const Ref<Image> image = on->Sceneling()->AddComponent<Image>();
        image->SetColor(color);
        return image;
    }
};

}

TEST_F(Pictures, CutOffWhatMasksHide) {
    const Ref<RectTransform> window = Box({200, 200}, frame), content = Box({600, 100}, window);
    Block(window, Color::Red);
    Block(content, Color::Blue);
    // The window covers 540 to 740 across and 260 to 460 up, the content 340 to 940 and 310 to
    // 410. The places are: content left of the window, twice content over the window, window above
    // the content, and neither.
    const std::initializer_list<Vector2> places{{360, 360}, {560, 360}, {640, 360}, {640, 440}, {640, 500}};
    EXPECT_EQ(Show(places), "bbbr.");
    const Ref<RectMask> clip = window->Sceneling()->AddComponent<RectMask>();
    EXPECT_EQ(Show(places), ".bbr.");
    clip->Destroy();
    const Ref<Mask> mask = window->Sceneling()->AddComponent<Mask>();
    EXPECT_EQ(Show(places), ".bbr.");
    mask->SetInverted(true);
    // Inverted, the mask lets the content through only outside the window, so the window's own red
    // appears where the content was.
    EXPECT_EQ(Show(places), "brrr.");
    mask->SetShowsImage(false);
    EXPECT_EQ(Show(places), "b....");
}

TEST_F(Pictures, FillUpToTheirAmount) {
    const Ref<RectTransform> box = Box({200, 200}, frame);
    const Ref<Image> image = Block(box, Color::Green);
    using enum Image::FillMethod;
    const std::initializer_list<Vector2> places{
        {560, 300}, {560, 420}, {720, 420}, {720, 300}}; // from the lower left, clockwise
    // The box is centered on the screen and each place lies in another quarter of it. A radial
    // fill from the left, clockwise, at 0.25 sweeps from the left edge up to the top and so covers
    // only the upper left, ".g.."; counterclockwise it covers the lower left, "g...".
    const struct {
        Image::FillMethod method;
        Image::FillOrigin origin;
        bool isClockwise;
        float amount;
        const char* seen;
    } cases[] = {{Horizontal, Image::FillOrigin::Left, true, 0.5f, "gg.."},
                 {Horizontal, Image::FillOrigin::Right, true, 0.5f, "..gg"},
                 {Vertical, Image::FillOrigin::Bottom, true, 0.5f, "g..g"},
                 {Vertical, Image::FillOrigin::Top, true, 0.5f, ".gg."},
                 {Radial, Image::FillOrigin::Left, true, 0.25f, ".g.."},
                 {Radial, Image::FillOrigin::Left, false, 0.25f, "g..."},
                 {Radial, Image::FillOrigin::Top, true, 0.75f, "g.gg"},
                 {Radial, Image::FillOrigin::Bottom, true, 1, "gggg"},
                 {Radial, Image::FillOrigin::Bottom, true, 0, "...."}};
    for (const auto& c : cases) {
        image->SetFill(c.method, c.origin, c.isClockwise);
        image->SetFillAmount(c.amount);
        EXPECT_EQ(Show(places), c.seen) << int(c.method) << ' ' << int(c.origin) << ' ' << c.amount;
    }
}

TEST_F(Pictures, ShowNearBoardsBeforeFarOnesAndMenusBeforeAll) {
    const Ref<Sceneling> eye = Sceneling::Create("eye");
    eye->SetTag("MainCamera");
    eye->AddComponent<Camera>();
    const auto board = [&](float distance, Color color) {
        const Ref<Canvas> made = Canvas::Create("board");
        made->SetMode(CanvasMode::World);
        made->Frame()->SetSizeDelta({100, 100});
        made->Sceneling()->SetPosition({0, 0, distance});
        // The size grows with the distance: 100 units become 2 wide at distance 2 and 5 wide at
        // distance 5. Both boards thus cover the same part of the view, and only their order
        // decides which one is seen.
        made->Sceneling()->SetLocalScale(Vector3::One * (distance / 100));
        Block(made->Frame(), color);
        return made->Sceneling();
    };
    Block(Box({100, 100}, frame), Color::Green);
    // The far board is made last, so drawing in order of creation would put it on top.
    const Ref<Sceneling> near = board(2, Color::Blue), far = board(5, Color::Red);
    EXPECT_EQ(Show({{640, 360}, {740, 360}}), "gb");
    // The green box covers 590 to 690 across, so the first place hits the box, a child of the
    // frame, and the second passes beside it to the boards.
    EXPECT_EQ(EventSystem::TopHit({640, 360}).object->Parent(), frame->Sceneling());
    EXPECT_EQ(EventSystem::TopHit({740, 360}).object, near);
    near->Destroy();
    // No frame runs after the removal, so the hit test itself has to leave the destroyed board
    // out.
    EXPECT_EQ(EventSystem::TopHit({740, 360}).object, far);
}

TEST_F(Pictures, SettleBeforeACameraDrawsOnDemand) {
    const Ref<Camera> camera = Sceneling::Create("eye")->AddComponent<Camera>();
    camera->SetBackground(Camera::Background::Color);
    const Ref<Canvas> plate = Canvas::Create("plate");
    plate->SetCamera(camera);
    plate->SetMode(CanvasMode::Camera);
    const Ref<HorizontalLayoutGroup> row = plate->Sceneling()->AddComponent<HorizontalLayoutGroup>();
    row->SetExpands(true, true);
    Block(Box({10, 10}, plate->Frame()), Color::Red);
    Block(Box({10, 10}, plate->Frame()), Color::Blue);
    const Held<Texture> picture =
        NewAsset<Texture>("Picture", TextureInfo{.width = 64, .height = 16, .hasDepth = true});
    // The low scale is in force for this one render only; it is a global setting and would
    // otherwise reach later tests.
    const float scale = std::exchange(Quality::Current().resolutionScale, 0.25f);
    // No frame has run since the row was built, so the render itself has to arrange it: the two
    // boxes of 10 x 10 must grow to 32 x 16 each.
    camera->Render(picture);
    Quality::Current().resolutionScale = scale;
    const std::vector<Color> pixels = picture->Read();
    // Column 31 is the last one of the red half. Drawn at a quarter of the resolution and
    // enlarged, it would be mixed with blue. The other two pixels lie near opposite corners, which
    // boxes of the old size would not reach.
    EXPECT_GT(pixels[64 * 8 + 31].r, 0.9f) << "the world's resolution scale does not blur the edge";
    EXPECT_GT(pixels[64 * 2 + 3].r, 0.9f);
    EXPECT_GT(pixels[64 * 13 + 60].b, 0.9f);
}

TEST_F(Pictures, ColorAnyNumberOfWords) {
    const Ref<RectTransform> box = Box({1200, 200}, frame);
    std::string text;
    // Each word has its own color tag, so the blue one at the end is the twenty-first and must not
    // lose its color to those before it.
    for (int i = 0; i < 20; ++i) text += "<color=red>o</color> ";
    const Ref<Text> label = box->Sceneling()->AddComponent<Text>();
    label->SetText(text + "<color=blue>HHH</color>");
    Step();
    const Picture screen = Device::CaptureScreen()->ReadPicture();
    int blue = 0;
    // Four bytes make a pixel. Little red and much blue leaves out the red words and anything
    // white.
    for (size_t i = 0; i < screen.pixels.size(); i += 4) blue += screen.pixels[i] < 100 && screen.pixels[i + 2] > 150;
    EXPECT_GT(blue, 50);
}

TEST_F(Pictures, TransparentPixelsLetPointersThrough) {
    const Held<Sprite> sprites[] = {Assets::Load<Sprite>("Assets/ui/Dot.asset"),
                                    Assets::Load<Sprite>("Assets/ui/Ring.asset"),
                                    Assets::Load<Sprite>("Assets/ui/skin.png")};
    ASSERT_TRUE(sprites[0] && sprites[1] && sprites[2]);
    EXPECT_EQ(sprites[2]->Size(), (Vector2{768, 512}));
    const Ref<RectTransform> box = Box({300, 100}, frame);
    const Ref<Image> image = box->Sceneling()->AddComponent<Image>();
    image->SetAlphaThreshold(0.5f);
    // Places are measured from the middle of the box, whose edges are at 150 and 50. The ring is
    // hit 1.2 units inside the top edge as well as the left one, although the box is three times
    // as wide as high.
    const struct {
        int sprite;
        Vector2 place;
        bool isHit;
    } cases[] = {{0, {0, 0}, true},     {0, {-145, 45}, false},  {1, {0, 0}, false},
                 {1, {0, 48.8f}, true}, {1, {-148.8f, 0}, true}, {1, {-149, 49}, false}}; // its line keeps its width
    for (const auto& c : cases) {
        image->SetSprite(sprites[c.sprite]);
        EXPECT_EQ(image->IsHit(c.place), c.isHit) << c.sprite << ' ' << c.place.x << ' ' << c.place.y;
    }
}

TEST_F(Pictures, BatchAScreenIntoOneDrawCall) {
    for (int i = 0; i < 50; ++i) {
        // Rows are 24 high but only 13 apart, from -330 to 307, so neighbors overlap by 11. Images
        // and texts therefore cannot simply be drawn in two groups, and yet one call must do, with
        // four font sizes.
        const Ref<RectTransform> row = Box({300, 24}, frame, {0, float(i) * 13 - 330});
        Block(row, Color::Blue);
        const Ref<Text> text = Box({280, 24}, row)->Sceneling()->AddComponent<Text>();
        text->SetText("Row " + std::to_string(i));
        text->SetFontSize(12 + float(i % 4) * 2);
    }
    Step();
    EXPECT_EQ(Device::LastFigures().drawCalls, 1);
}

TEST_F(Pictures, ShowModelsInsideLists) {
    const Ref<RectTransform> list = Box({200, 200}, frame), row = Box({200, 200}, list, {0, 100});
    Block(row, Color::Blue);
    list->Sceneling()->AddComponent<RectMask>();
    const Held<Mesh> cube = NewAsset<Mesh>("cube");
    // Each face is the same square turned into place: four times around the upright axis, then
    // once up and once down. Every face has four corners of its own, 24 in all, so that normals
    // are not averaged across the edges.
    for (int face = 0; face < 6; ++face) {
        const Quaternion turn =
            face < 4 ? Quaternion::Euler(0, float(face) * 90, 0) : Quaternion::Euler(face == 4 ? 90 : -90, 0, 0);
        // Taken before the corners are added, since the indices of this face count from here.
        const uint32_t first = uint32_t(cube->positions.size());
        for (const Vector3 corner : {Vector3{-1, -1, -1}, {-1, 1, -1}, {1, 1, -1}, {1, -1, -1}})
            cube->positions.push_back(turn * corner);
        for (const uint32_t i : {0, 1, 2, 0, 2, 3}) cube->indices.push_back(first + i);
    }
    cube->RecomputeNormals();
    cube->RecomputeBounds();
    const Ref<Sceneling> model = Sceneling::Create("model", row->Sceneling());
    model->SetLocalPosition({0, 0, 0});
    // Corners at -1 and 1 become 100 units across. The model hangs in the middle of the row, at
    // (640, 460), so it reaches from 410 to 510 up, and the list cuts it off at 460.
    model->SetLocalScale(Vector3::One * 50);
    model->AddComponent<MeshRenderer>()->SetMesh(cube);
    const Ref<RectTransform> label = Box({20, 20}, row, {0, -40});
    Block(label, Color::Red);
    // Row, model, label over the model, model beyond the list's edge
    EXPECT_EQ(Show({{560, 440}, {620, 440}, {640, 420}, {620, 480}}), "bwr.");

    row->Sceneling()->AddComponent<CanvasGroup>()->SetAlpha(0.2f); // fades with its row
    // A model that ignored the group would still be white here.
    EXPECT_EQ(Show({{620, 440}}), ".");
    row->FindComponent<CanvasGroup>()->SetAlpha(1);

    // The same board in front of a camera, and in the world
    const Ref<Camera> camera = Sceneling::Create("camera")->AddComponent<Camera>();
    camera->SetBackground(Camera::Background::Color);
    camera->SetBackgroundColor(Color::Black);
    // An odd position and angle, so that the same picture comes out only if the canvas goes along
    // with the camera. The black background keeps the dot for empty places.
    camera->Sceneling()->SetPose({100, 20, 3}, Quaternion::Euler(10, 70, 0));
    canvas->SetCamera(camera);
    canvas->SetMode(CanvasMode::Camera);
    EXPECT_EQ(Show({{560, 440}, {620, 440}, {640, 420}, {620, 480}}), "bwr.");
    ASSERT_TRUE(canvas->RayAt({640, 420}));
    // The label's middle is at (640, 420) on the screen, so a ray through that point must meet the
    // label at its own origin, whatever the camera's pose.
    EXPECT_NEAR(label->LocalPoint(*canvas->RayAt({640, 420}))->Length(), 0, 0.1f);
}
