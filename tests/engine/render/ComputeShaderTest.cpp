/*
 * Checks compute kernels, graphics buffers, recorded commands and camera drawing by running small
 * shaders on the device and reading numbers or pixels back. The first tests need no scene: they
 * bind buffers or textures to a kernel, dispatch it and read the result. The Studio tests draw a
 * frame with Seen, which returns one pixel, and then look at other points of the same picture with
 * Pixel. Global shader values outlive a test, so whoever sets one removes it at the end.
 */
#include "Studio.h"
#include "engine/render/CommandBuffer.h"
#include "engine/render/TargetPool.h"

using namespace engine;

namespace {

Held<ComputeShader> Kernels(std::string text) { return NewAsset<ComputeShader>("Kernels", "Kernels", std::move(text)); }

}

TEST(ComputeShaderTest, ReportsFullCapability) {
    EXPECT_EQ(Device::Interface(), GraphicsInterface::FullES3);
    EXPECT_EQ(Device::Version().find("OpenGL"), std::string::npos) << "its users would draw with less";
}

TEST(ComputeShaderTest, KernelsShareValuesButNotBuffers) {
    // Double runs 8 by 2 invocations but acts in row 0 alone, so each number is doubled once per
    // group and no two invocations write the same element.
    const Held<ComputeShader> shader = Kernels(R"(
#pragma kernel Fill 4 1 1
#pragma kernel Double 8 2 1
BUFFER(_Numbers) { int _Number[]; };
uniform int _Offset;
void Fill() { _Number[gl_GlobalInvocationID.x] = int(gl_GlobalInvocationID.x) + _Offset; }
void Double() { if (gl_GlobalInvocationID.y == 0u) _Number[gl_GlobalInvocationID.x] *= 2; }
)");
    EXPECT_EQ(shader->FindKernel("Double"), 1);
    EXPECT_EQ(shader->GroupSize(1), (std::array{8, 2, 1}));
    EXPECT_THROW(shader->FindKernel("Halve"), Error);
    const Held<GraphicsBuffer> numbers = NewAsset<GraphicsBuffer>("Numbers", GraphicsBuffer::Kind::Structured, 8, 4),
                               other = NewAsset<GraphicsBuffer>("Other", GraphicsBuffer::Kind::Structured, 8, 4);
    // Binds the buffer for kernel 0 alone. Kernel 1 therefore doubles the global buffer in the
    // first round, and the numbers keep the 5 to 12 that two groups of four have written with
    // offset 5.
    shader->SetBuffer(0, "_Numbers", numbers);
    ShaderValues::Global().SetBuffer("_Numbers", other); // what kernel 1 falls back to
    shader->Values().SetInt("_Offset", 5);
    shader->Dispatch(0, 2);
    shader->Dispatch(1, 1);
    EXPECT_EQ(numbers->Read<int>(), (std::vector{5, 6, 7, 8, 9, 10, 11, 12}));
    // With a buffer of its own, kernel 1 no longer uses the global one: the last two numbers, 11
    // and 12, become 22 and 24.
    shader->SetBuffer(1, "_Numbers", numbers);
    shader->Dispatch(1, 1);
    EXPECT_EQ(numbers->Read<int>(6), (std::vector{22, 24}));
    // The copy gets offset 0 while the original keeps 5, so the original's next run must write 5
    // again into element 0, which was doubled to 10 before.
    const Held<ComputeShader> copy = shader->Copy();
    copy->Values().SetInt("_Offset", 0);
    shader->Dispatch(0, 1);
    EXPECT_EQ(numbers->Read<int>(0, 1), std::vector{5}) << "the copy's values are its own";
    ShaderValues::Global().Remove("_Numbers");
}

TEST(ComputeShaderTest, BuffersAreFilledInPartsWhileTheRestStays) {
    const Held<GraphicsBuffer> buffer = NewAsset<GraphicsBuffer>("Numbers", GraphicsBuffer::Kind::Structured, 6, 4);
    buffer->Write(std::vector{1, 2, 3, 4, 5, 6});
    // Gives room for three elements starting at index 2. Another thread may fill it, but has to be
    // joined before EndWrite hands the content over.
    const std::span<int> part = buffer->BeginWrite<int>(2, 3);
    std::thread([&] { std::ranges::fill(part, 9); }).join();
    EXPECT_EQ(buffer->Read<int>(), (std::vector{1, 2, 3, 4, 5, 6})) << "not handed over yet";
    // Hands over two of the three elements, so indices 2 and 3 become 9 while index 4 keeps its 5,
    // although the thread wrote there too.
    buffer->EndWrite(2);
    EXPECT_EQ(buffer->Read<int>(), (std::vector{1, 2, 9, 9, 5, 6}));
    // Both ranges start at 5 and are two long, which ends one past the six elements; that must
    // throw and not be cut short.
    EXPECT_THROW(buffer->Write(std::vector{1, 2}, 5), Error);
    EXPECT_THROW(buffer->BeginWrite(5, 2), Error);
}

TEST(ComputeShaderTest, BuffersWrittenManyTimesAFrameKeepTheOrderOfCommands) {
    // Each write is 262144 * 4 bytes = 1 MiB, so the loop sends 40 MiB in all.
    constexpr int Count = 1 << 18, Writes = 40; // more than there is room for on the way to the device
    const Held<GraphicsBuffer> source = NewAsset<GraphicsBuffer>("Source", GraphicsBuffer::Kind::Structured, Count, 4),
                               sums = NewAsset<GraphicsBuffer>("Sums", GraphicsBuffer::Kind::Structured, 2, 4);
    // Multiplying by 3 before adding makes the sum depend on the order: values 1, 2, 3 give 1, 5,
    // 18. Reading the first and the last element shows a buffer that was replaced only in part.
    const Held<ComputeShader> shader = Kernels(R"(
#pragma kernel Add 1 1 1
BUFFER(_Source) { int _Value[]; };
BUFFER(_Sums) { int _Sum[]; };
void Add() { _Sum[0] = _Sum[0] * 3 + _Value[0]; _Sum[1] = _Sum[1] * 3 + _Value[262143]; }
)");
    shader->SetBuffer(0, "_Source", source);
    shader->SetBuffer(0, "_Sums", sums);
    std::vector<int> values(Count);
    // Forty rounds of tripling go far beyond 32 bits. Unsigned arithmetic wraps in a defined way
    // in C++, and the result is turned to int only for the comparison. The start at 0 relies on a
    // new buffer holding zeros.
    uint32_t expected = 0;
    for (int i = 1; i <= Writes; ++i) {
        std::ranges::fill(values, i);
        // Odd rounds use Write and even ones Replace, so the order has to hold across both ways of
        // filling the buffer.
        i % 2 ? source->Write(values) : source->Replace(std::as_bytes(std::span(values)));
        shader->Dispatch(0, 1);
        expected = expected * 3 + uint32_t(i);
    }
    EXPECT_EQ(sums->Read<int>(), (std::vector{int(expected), int(expected)}));
}

TEST(ComputeShaderTest, VolumesArraysAndSingleChannelsAreStored) {
    const Held<ComputeShader> shader = Kernels(R"(
#pragma kernel Volume 4 4 4
#pragma kernel Layers 4 4 1
#pragma kernel Thin 4 4 1
#pragma kernel Words 4 4 1
IMAGE(rgba8) writeonly uniform image3D _Volume;
IMAGE(rgba8) writeonly uniform image2DArray _Layers;
IMAGE(rgba8) writeonly uniform image2D _Thin;
IMAGE(r32i) writeonly uniform iimage2D _Words;
void Volume() { imageStore(_Volume, ivec3(gl_GlobalInvocationID), vec4(vec3(gl_GlobalInvocationID) / 3.0, 1)); }
void Layers() { imageStore(_Layers, ivec3(gl_GlobalInvocationID), vec4(float(gl_GlobalInvocationID.z), 0, 1, 1)); }
void Thin() { imageStore(_Thin, ivec2(gl_GlobalInvocationID), vec4(1)); }
void Words() { imageStore(_Words, ivec2(gl_GlobalInvocationID), ivec4(-70000)); }
)");
    const auto make = [](TextureKind kind, int depth, TextureFormat format) {
        return NewAsset<Texture>(
            "Stored",
            TextureInfo{
                .width = 4, .height = 4, .depth = depth, .format = format, .kind = kind, .isRandomWrite = true});
    };
    // The depth of 4 means slices for the volume, and the 2 means layers for the array.
    const Held<Texture> volume = make(TextureKind::Volume, 4, TextureFormat::RGBA8),
                        layers = make(TextureKind::Array, 2, TextureFormat::RGBA8);
    // The thin texture has one channel although its kernel declares the image as rgba8; storing
    // must work all the same and leave the texture's format as it is.
    const Held<Texture> thin = make(TextureKind::Flat, 1, TextureFormat::R8),
                        words = make(TextureKind::Flat, 1, TextureFormat::R32I);
    shader->SetTexture(0, "_Volume", volume);
    shader->SetTexture(1, "_Layers", layers);
    shader->SetTexture(2, "_Thin", thin);
    shader->SetTexture(3, "_Words", words);
    shader->Dispatch(0, 1);
    // The group is one layer deep, so two groups along z are needed to reach layers 0 and 1, whose
    // red is their own number.
    shader->Dispatch(1, 1, 1, 2);
    shader->Dispatch(2, 1);
    shader->Dispatch(3, 1);
    // Index 4 + 2 is x = 2, y = 1 in a row of four. Slice 3 has blue 3 / 3 = 1, and red is 2 / 3 =
    // 0.667 in any slice.
    EXPECT_NEAR(volume->Read(0, 3)[4 + 2].b, 1, 0.01f);
    EXPECT_NEAR(volume->Read(0, 0)[4 + 2].r, 0.667f, 0.01f);
    EXPECT_EQ(layers->Read(0, 0)[0].r, 0);
    EXPECT_EQ(layers->Read(0, 1)[0].r, 1);
    EXPECT_EQ(thin->Info().format, TextureFormat::R8);
    EXPECT_EQ(thin->Read()[0].r, 1);
    // -70000 does not fit into 16 bits, so a narrower or normalised format on the way would change
    // it.
    EXPECT_EQ(words->Read()[15].r, -70000);
    EXPECT_GE(Device::LargestGroup(), 128);
}

TEST(ComputeShaderTest, CommandsRunInOrderAgainAndAgain) {
    // Every group adds the step to element 3, so that element tells how many groups ran and with
    // which step.
    const Held<ComputeShader> shader = Kernels(R"(
#pragma kernel Count 1
BUFFER(_Numbers) { uint _Number[]; };
uniform int _Step;
void Count() { atomicAdd(_Number[3], uint(_Step)); }
)");
    const Held<GraphicsBuffer> numbers = NewAsset<GraphicsBuffer>("Numbers", GraphicsBuffer::Kind::Indirect, 4, 4);
    CommandBuffer commands("Counting");
    // The first three numbers are the group counts for the indirect dispatch, 3 by 1 by 1, and the
    // fourth is the counter. One buffer thus serves as arguments and as result.
    commands.WriteBuffer<uint32_t>(numbers, {3, 1, 1, 0});
    commands.SetComputeBuffer(shader, 0, "_Numbers", numbers);
    commands.SetComputeInt(shader, "_Step", 1);
    commands.Dispatch(shader, 0, 2);
    // The new step must count from this point of the recording on: 2 groups * 1 + 3 groups * 10 =
    // 32. Setting it at once while recording would give 50.
    commands.SetComputeInt(shader, "_Step", 10);
    commands.DispatchIndirect(shader, 0, numbers);
    EXPECT_EQ(numbers->Read<uint32_t>(3), std::vector{0u}) << "nothing before it is told to";
    commands.Execute();
    EXPECT_EQ(numbers->Read<uint32_t>(3), std::vector{32u});
    // A second run gives 32 and not 64, because the recorded write sets the counter back to 0
    // first.
    commands.Execute();
    EXPECT_EQ(numbers->Read<uint32_t>(3), std::vector{32u});
    commands.Clear();
    commands.Execute();
    EXPECT_TRUE(commands.IsEmpty());
    // One user is the variable in this test, the other the kernel's binding; the cleared commands
    // must have let go of theirs.
    EXPECT_EQ(numbers->Users(), 2) << "kept by the kernel alone";
}

TEST_F(Studio, CommandsDrawAtTheirStageOfACamera) {
    const Held<Material> red = Drawing::DefaultMaterial()->Copy(), blue = red->Copy();
    red->SetMainColor(Color::Red);
    blue->SetMainColor(Color::Blue);
    const Held<CommandBuffer> commands = NewAsset<CommandBuffer>("Boxes");
    commands->DrawInstanced(box, 0, red, 0, {Matrix4::Pose({-1, 0, 0}, {}), Matrix4::Pose({1, 0, 0}, {})});
    // Lies nearer to the camera than the red box on the right and covers it, while the left red
    // box stays in view.
    commands->DrawMesh(box, Matrix4::Pose({1, 0, -1}, {}), blue);
    camera->AddCommands(CameraStage::AfterOpaque, commands);
    EXPECT_TRUE(IsReddish(Seen(0.3f)));
    EXPECT_TRUE(IsBluish(Pixel(0.75f, 0.5f)));
    commands->Clear();
    // The null destination stands for the camera's own target. No variable here holds the green
    // texture, so the commands have to keep it alive until they are drawn.
    commands->Blit(Texture::From("Green", {1, 1, {0, 255, 0, 255}}, false), nullptr);
    for (const float scale : {1.0f, 0.5f}) { // straight to its place, and apart
        Quality::Current().resolutionScale = scale;
        EXPECT_GT(Seen(0.1f).g, 0.9f) << "over what the camera has drawn";
    }
    camera->RemoveCommands(CameraStage::AfterOpaque, commands);
    EXPECT_TRUE(IsBlack(Seen(0.3f)));
}

TEST_F(Studio, CommandsKeepToTheirCamerasPartOfTheTarget) {
    camera->SetBackgroundColor(Color::Blue);
    // A second camera draws after the first into one quarter of the same picture. Whatever its
    // commands do, the blue of the first camera must stay outside that quarter.
    const Ref<Camera> part = eye->AddComponent<Camera>();
    part->SetTarget(picture);
    part->SetOrder(1);
    part->SetArea({0.5f, 0.5f, 0.5f, 0.5f});
    part->SetBackground(Camera::Background::Color);
    part->Effects().bloom = 0;
    const Held<Texture> green = Texture::From("Green", {1, 1, {0, 255, 0, 255}}, false),
                        other = NewAsset<Texture>("Other", TextureInfo{.width = 8, .height = 8});
    const Held<CommandBuffer> clear = NewAsset<CommandBuffer>("Clear"), copy = NewAsset<CommandBuffer>("Copy"),
                              away = NewAsset<CommandBuffer>("Away");
    // Leaves the camera's target and comes back, after which the clearing must again be limited to
    // the camera's area and not fill the whole picture.
    clear->SetTarget(other);
    clear->SetCameraTarget();
    clear->Clear(Color::Green);
    copy->Blit(green, nullptr);
    // Copying to another texture must not leave that texture as the target, or the clearing that
    // follows would miss the camera.
    away->Blit(green, other);
    away->Clear(Color::Green);
    for (const CameraStage stage : {CameraStage::AfterOpaque, CameraStage::AfterEffects})
        for (const Held<CommandBuffer>& commands : {clear, copy, away})
            for (const float scale : {1.0f, 0.5f}) { // straight to its place, and apart
                Quality::Current().resolutionScale = scale;
                part->AddCommands(stage, commands);
                EXPECT_TRUE(IsBluish(Seen(0.25f, 0.25f)))
                    << commands->Name() << " at stage " << int(stage) << ", scale " << scale;
                // Points near two opposite corners of the quarter show that the colour fills all
                // of it and is not shifted or scaled.
                EXPECT_GT(Pixel(0.55f, 0.55f).g, 0.9f)
                    << commands->Name() << " at stage " << int(stage) << ", scale " << scale;
                EXPECT_GT(Pixel(0.95f, 0.95f).g, 0.9f)
                    << commands->Name() << " at stage " << int(stage) << ", scale " << scale;
                part->RemoveCommands(stage, commands);
            }
}

TEST_F(Studio, NumberedPassesAndPooledTargets) {
    // Pass One swaps the channels, so green (0, 1, 0) comes out as red (1, 0, 0). Pass Two ignores
    // the source and shows _Half, so the colour tells which pass has run.
    const Held<Shader> shader = NewAsset<Shader>("Steps", "Steps", R"(
#include "fullscreen.glsl"
uniform sampler2D _MainTex, _Half;
#pragma pass One
#pragma state cull=none depth=always
#ifdef FRAGMENT
out vec4 o_Color;
void main() { o_Color = texture(_MainTex, v_Uv).gbra; }
#endif
#pragma pass Two
#pragma state cull=none depth=always
#ifdef FRAGMENT
out vec4 o_Color;
void main() { o_Color = texture(_Half, v_Uv); }
#endif
)");
    const Held<Material> steps = NewAsset<Material>("Steps", shader);
    const Held<Texture> green = Texture::From("Green", {1, 1, {0, 255, 0, 255}}, false);
    const Held<Texture> half = NewAsset<Texture>("Half", TextureInfo{.width = 16, .height = 16});
    steps->Values().SetTexture("_Half", half);
    CommandBuffer commands("Steps");
    commands.SetTarget(half);
    commands.Clear(Color::Blue);
    // Pass 1 reads the texture cleared to blue just before, so blue shows both that the pass was
    // chosen by number and that the commands ran in order.
    commands.Blit(green, picture, steps, 1);
    commands.Execute();
    EXPECT_TRUE(IsBluish(Pixel(0.5f, 0.5f)));
    const TextureInfo small{.width = 16, .height = 16};
    // A Ref does not keep the pooled target taken, so the next request of the same size gets the
    // same texture back, with its filter reset to the usual one.
    const Ref<Texture> first = TargetPool::Take(small);
    first->SetFilter(TextureFilter::Point);
    EXPECT_EQ(TargetPool::Take(small).Get(), first.Get());
    EXPECT_EQ(TargetPool::Take(small)->Filter(), TextureFilter::Smooth) << "what the last user liked";
    commands.Clear();
    commands.Blit(green, picture, steps, 0);
    commands.Execute();
    EXPECT_TRUE(IsReddish(Pixel(0.5f, 0.5f)));
}

TEST_F(Studio, IndirectDrawsCountFromTheirFirstInstance) {
    // Instances 0 and 1 are red and the rest blue, each moved by its entry in _Places. Colour and
    // position thus both tell which number an instance was given.
    const Held<Shader> shader = NewAsset<Shader>("Placed", "Placed", R"(
#include "world.glsl"
BUFFER(_Places) { vec4 _Place[]; };
VARYING vec3 v_Color;
#pragma pass Main
#ifdef VERTEX
void main() {
    int i = InstanceId();
    v_Color = i < 2 ? vec3(1, 0, 0) : vec3(0, 0, 1);
    gl_Position = Frame.viewProjection * vec4(PlacePoint().position + _Place[i].xyz, 1);
}
#else
out vec4 o_Color;
void main() { o_Color = vec4(v_Color, 1); }
#endif
)");
    const Held<Material> material = NewAsset<Material>("Placed", shader);
    const Held<GraphicsBuffer> places = NewAsset<GraphicsBuffer>("Places", GraphicsBuffer::Kind::Structured, 4, 16);
    // Place 0 lies far out of view, so a draw that wrongly counted from 0 would lose its first
    // box.
    places->Write(std::vector<Vector4>{{9, 9, 9, 0}, {-1, 0, 0, 0}, {1, 0, 0, 0}, {0, 1.2f, 0, 0}});
    ShaderValues::Global().SetBuffer("_Places", places);
    const Held<GraphicsBuffer> arguments = NewAsset<GraphicsBuffer>("Arguments", GraphicsBuffer::Kind::Indirect, 2, 20);
    // Each command is five numbers of four bytes: index count, instance count, first index, base
    // vertex and first instance. The first draws instance 1, red on the left; the second draws
    // instances 2 and 3, blue on the right and at the top.
    arguments->Write(std::vector<uint32_t>{36, 1, 0, 0, 1, 36, 2, 0, 0, 2});
    // The bounds are wide because the places come from a buffer, and narrow ones could get the
    // boxes culled.
    const auto submit = [&](int first, int count) {
        Drawing::Submit({.mesh = box,
                         .material = material,
                         .bounds = Bounds::Around({}, Vector3::One * 100),
                         .arguments = arguments,
                         .command = first,
                         .commands = count});
    };
    submit(0, 2);
    EXPECT_TRUE(IsReddish(Seen(0.3f)));
    EXPECT_TRUE(IsBluish(Pixel(0.7f, 0.5f)));
    EXPECT_TRUE(IsBluish(Pixel(0.5f, 0.75f)));
    submit(1, 1);
    EXPECT_TRUE(IsBlack(Seen(0.3f))) << "one frame only";
    EXPECT_TRUE(IsBluish(Pixel(0.7f, 0.5f)));
    submit(0, 1);
    // A step without drawing must use up the submission, otherwise it would turn up in the next
    // frame that is drawn.
    Loop::SetDrawing(false);
    Loop::Step(0.02);
    Loop::SetDrawing(true);
    EXPECT_TRUE(IsBlack(Seen(0.3f))) << "handed in for a frame that was not drawn";
    submit(0, 1);
    Drawing::Submit({.mesh = box,
                     .material = material,
                     .matrix = Matrix4::Pose({0, 1.2f, 0}, {}),
                     .bounds = Bounds::Around({}, Vector3::One * 100),
                     .arguments = arguments});
    EXPECT_TRUE(IsReddish(Seen(0.3f, 0.75f))) << "each with its own matrix";
    // Without arguments the three instances count from 0: the first is out of view, the second red
    // on the left and the third blue on the right, all raised by 1.2.
    Drawing::Submit({.mesh = box,
                     .material = material,
                     .matrix = Matrix4::Pose({0, 1.2f, 0}, {}),
                     .bounds = Bounds::Around({}, Vector3::One * 100),
                     .instances = 3});
    EXPECT_TRUE(IsReddish(Seen(0.3f, 0.75f)));
    EXPECT_TRUE(IsBluish(Pixel(0.7f, 0.75f))) << "all instances with the one matrix";
    // The buffer ends with this test, while the global values would go on naming it.
    ShaderValues::Global().Remove("_Places");
}

TEST_F(Studio, ShadersReadTheDepthTexture) {
    camera->SetDepthTexture(true);
    camera->SetFar(100);
    const Ref<MeshRenderer> thing = Put({0, 0, 0});
    // Empty places hold the far depth 1 and turn blue, while anything drawn is nearer and turns
    // red.
    const Held<Shader> shader = NewAsset<Shader>("Fog", "Fog", R"(
#include "fullscreen.glsl"
uniform sampler2D _DepthTexture;
#pragma pass Main
#pragma state cull=none depth=always depthwrite=off
#ifdef FRAGMENT
out vec4 o_Color;
void main() { o_Color = texture(_DepthTexture, v_Uv).r < 1.0 ? vec4(1, 0, 0, 1) : vec4(0, 0, 1, 1); }
#endif
)");
    const Held<Material> material = NewAsset<Material>("Fog", shader);
    Drawing::AddStage(CameraStage::AfterOpaque, "distances", [&](const View&) { Device::Fill(*material); });
    // With several samples the depth has to be brought into a plain texture before the shader can
    // read it, so both ways are drawn.
    for (const int samples : {0, 4}) {
        Quality::Current().antiAliasing = samples;
        EXPECT_TRUE(IsReddish(Seen()));
        EXPECT_TRUE(IsBluish(Pixel(0.05f, 0.05f)));
        thing->Sceneling()->SetPosition({0.2f, 0, 0});
    }
    Drawing::Remove("distances");
    // Over the picture of another camera, which stays.
    camera->SetDepthTexture(false);
    camera->SetBackgroundColor(Color::Green);
    const Ref<Camera> over = eye->AddComponent<Camera>();
    over->SetTarget(picture);
    over->SetOrder(1);
    over->SetDepthTexture(true);
    over->Effects().bloom = 0;
    for (const Camera::Background background : {Camera::Background::Depth, Camera::Background::Nothing}) {
        // The box changes sides between the rounds, at 0.78 and then 0.22 of the width, so the
        // depth of the round before cannot pass for the new one.
        const float side = background == Camera::Background::Depth ? 1 : -1;
        over->SetBackground(background);
        thing->Sceneling()->SetPosition({side * 1.5f, 0, 0});
        Drawing::AddStage(CameraStage::AfterOpaque, "distances", [&](const View& view) {
            if (view.camera == over.Get()) Device::Fill(*material);
        });
        EXPECT_TRUE(IsReddish(Seen(0.5f + side * 0.28f)));
        EXPECT_TRUE(IsBluish(Pixel(0.05f, 0.05f)));
        Drawing::Remove("distances");
        // With the stage gone, the corner must be the first camera's green again, as neither
        // background of the second camera may clear the colour.
        EXPECT_GT(Seen(0.05f, 0.05f).g, 0.9f);
    }
}

TEST_F(Studio, LaterCamerasKeepEarlierColourAndDepth) {
    camera->SetBackgroundColor(Color::White);
    const Color colors[] = {Color::Red, Color::Green, Color::Blue};
    std::array<Ref<Camera>, 3> cameras{camera};
    for (int i = 0; i < 3; ++i) { // each camera's box lies behind the one before and is larger
        if (i) {
            cameras[i] = eye->AddComponent<Camera>();
            cameras[i]->SetTarget(picture);
            cameras[i]->SetOrder(i);
            cameras[i]->SetBackground(Camera::Background::Nothing);
        }
        // Each camera sees only the layer of its own box. The front faces lie at -0.5, 1 and 5, so
        // a later, larger box would cover the earlier ones if their depth were lost.
        cameras[i]->SetCullingMask(1u << (10 + i));
        box = MakeBox(Vector3::One * std::array{1.0f, 3.0f, 8.0f}[i]);
        Put({0, 0, std::array{0.0f, 2.5f, 9.0f}[i]}, colors[i])->Sceneling()->SetLayer(10 + i);
    }
    struct Case {
        const char* name;
        int samples;
        float scale;
        bool hasDepthTexture;
        float vignette;
    };
    // The cases vary samples, scale, depth texture and an effect on the middle camera. Each of
    // these may make a camera draw somewhere else first, and the colour and depth so far have to
    // come along.
    for (const Case& c : {Case{"straight", 0, 1, false, 0},
                          {"smooth", 4, 1, false, 0},
                          {"coarse", 0, 0.5f, false, 0},
                          {"distances", 0, 1, true, 0},
                          {"dark corners", 4, 1, false, 1}}) {
        Quality::Current().antiAliasing = c.samples;
        Quality::Current().resolutionScale = c.scale;
        cameras[1]->SetDepthTexture(c.hasDepthTexture);
        cameras[1]->Effects().vignette = c.vignette;
        Device::SetTarget({.color = picture.Get()});
        Device::Clear(Color::Black); // nothing is left of the case before
        EXPECT_TRUE(IsReddish(Seen())) << c.name;
        const Color second = Pixel(0.36f, 0.5f);
        EXPECT_TRUE(second.g > 0.3f && second.r < 0.2f && second.b < 0.2f) << c.name;
        EXPECT_TRUE(IsBluish(Pixel(0.22f, 0.5f))) << c.name;
        // The corner shows the first camera's white background unless the middle camera's vignette
        // has darkened what was there before it.
        EXPECT_EQ(Pixel(0, 0).g < 0.5f, c.vignette > 0) << c.name;
    }
}

TEST_F(Studio, PostEffectsChangeTheImage) {
    Put({0, 0, 0}, {0.9f, 0.1f, 0.1f});
    const Color plain = Seen();
    // A reference to the camera's own settings, so assignments act on the next frame. Assigning a
    // whole set puts the fields not named back to their defaults and thereby ends the effect
    // before.
    ImageEffects& effects = camera->Effects();
    effects.saturation = 0;
    Color seen = Seen();
    EXPECT_NEAR(seen.r, seen.b, 0.02f);
    effects = {.exposure = 0.25f, .bloom = 0};
    EXPECT_NEAR(Seen().r, plain.r / 2, 0.05f) << "a quarter of the light looks half as bright";
    effects = {.bloom = 0, .blur = 1};
    EXPECT_GT(Seen(0.36f).r, 0.05f) << "spills over the edge";
    effects = {.bloom = 0, .underwater = 1};
    EXPECT_GT(Seen(0.05f, 0.05f).b, 0.15f);
    effects = {.bloom = 0};
    // The middle of an evenly coloured box must look the same whatever the samples and resolution
    // are.
    Quality::Current().antiAliasing = 4;
    Quality::Current().resolutionScale = 0.5f;
    EXPECT_NEAR(Seen().r, plain.r, 0.02f);
    Quality::Current().antiAliasing = 64;
    EXPECT_NEAR(Seen().r, plain.r, 0.02f) << "more samples than the device has";
}

TEST_F(Studio, MipsAreReadBackAndLimited) {
    const Held<Texture> texture = NewAsset<Texture>("Mips", TextureInfo{.width = 4, .height = 4, .hasMips = true});
    std::vector<uint8_t> pixels(64, 255);
    // Clears the red of the first 32 bytes, which are two rows of four pixels with four bytes
    // each.
    for (size_t i = 0; i < 32; i += 4) pixels[i] = 0; // the lower half has no red
    texture->Write(std::as_bytes(std::span(pixels)));
    texture->GenerateMips();
    EXPECT_EQ(texture->MipCount(), 3);
    // The second mip is 2 by 2: its first pixel averages texels without red, its last one texels
    // with full red. The third mip mixes both halves to 0.5.
    EXPECT_EQ(texture->Read(1)[0].r, 0);
    EXPECT_EQ(texture->Read(1)[3].r, 1);
    EXPECT_NEAR(texture->Read(2)[0].r, 0.5f, 0.01f);
    // A coarser picture on the box once the finest mips are left out.
    const Held<Material> material = Drawing::DefaultMaterial()->Copy();
    material->Values().SetTexture("_MainTex", texture);
    // All corners get the same point in the half without red, so the box shows a single spot of
    // the texture. Changed tells the mesh that its data is new.
    box->uvs.assign(box->positions.size(), {0.3f, 0.05f});
    box->Changed();
    Put({0, 0, 0})->SetMaterial(material);
    EXPECT_LT(Seen().r, 0.1f);
    // Leaving out the two finest mips leaves the 1 by 1 one, whose red of 0.5 brightens a box that
    // had none.
    Quality::Current().mipLimit = 2;
    EXPECT_GT(Seen().r, 0.3f);
    const Held<Texture> later = Texture::From("Later", {4, 4, pixels});
    EXPECT_NEAR(later->Read(2)[0].r, 0.5f, 0.01f) << "made while the finest mips are left out";
}

TEST_F(Studio, ExtraMaterialsDrawOverTheLastSubmesh) {
    const Held<Material> red = Drawing::DefaultMaterial()->Copy(), over = red->Copy();
    red->SetMainColor(Color::Red);
    // Half transparent and drawn on the same surface as the red one, so both colours must be left
    // in the pixel.
    over->SetMainColor({0, 0, 1, 0.5f});
    over->SetQueue(3000);
    over->SetState(RenderState{.blend = Blend::Alpha, .writesDepth = false});
    const Ref<MeshRenderer> renderer = Put({0, 0, 0});
    // Cleared so that no value of the renderer's own stands over the colours of the materials.
    renderer->Values().Clear();
    // The second material has no submesh of its own and is therefore drawn on the last one again.
    renderer->SetMaterials({red, over});
    const Color seen = Seen();
    EXPECT_GT(seen.r, 0.2f);
    EXPECT_GT(seen.b, 0.2f);
    // The frame after it only has to be drawn without failing; its colour is not checked.
    over->SetShader(Shader::Find("Sky")); // swapped while it is shown
    Seen();
}
