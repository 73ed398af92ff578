/*
 * Checks the world renderer from outside, by the colours that arrive in a small picture and by the
 * figures the device counts. A typical test places objects, lets Seen run a frame, changes one
 * thing and looks again, so each expectation depends on the state left by the lines before it.
 * Where two places of one frame are compared, Seen comes first and Pixel second, since only Seen
 * draws. The fixture restores Environment and Quality; keywords, stages and loop entries that a
 * test registers globally are removed at its own end.
 */
#include "Studio.h"
#include "engine/render/CommandBuffer.h"
#include "engine/render/WarmUp.h"

using namespace engine;

namespace {

struct Watcher final : Component {
    ENGINE_TYPE(Watcher)
public:
    // Grows by one sign per callback, so a callback sent twice or in the wrong order shows up in
    // the text.
    std::string told;
    void OnRendererVisible() override { told += '+'; }
    void OnRendererHidden() override { told += '-'; }
};

}
ENGINE_DESCRIBE(Watcher) {}

// Both boxes lie on the middle ray, so only depth decides. The front of the red one is at z 1.5,
// that of the blue one at -0.5 and, after the move, at 3.5.
TEST_F(Studio, DepthTestHidesTheFartherObject) {
    Put({0, 0, 2}, Color::Red);
    EXPECT_TRUE(IsReddish(Seen()));
    const Ref<MeshRenderer> near = Put({0, 0, 0}, Color::Blue);
    EXPECT_TRUE(IsBluish(Seen()));
    near->Sceneling()->SetPosition({0, 0, 4});
    EXPECT_TRUE(IsReddish(Seen())) << "after a move";
}

// Each case hides the box for one reason and then takes that reason back, so the next case starts
// from a visible box and a failure names its cause.
TEST_F(Studio, CullsByFrustumLayerAndDistance) {
    const Ref<MeshRenderer> renderer = Put({0, 0, 0}, Color::Red);
    renderer->Sceneling()->SetLayer(9);
    const struct {
        const char* what;
        std::function<void(bool isHidden)> hide;
    } cases[] = {
        {"renderer disabled", [&](bool h) { renderer->SetEnabled(!h); }},
        {"object inactive", [&](bool h) { renderer->Sceneling()->SetActive(!h); }},
        {"layer", [&](bool h) { camera->SetCullingMask(h ? ~(1u << 9) : ~0u); }},
        {"distance of the layer", [&](bool h) { camera->SetLayerDistance(9, h ? 4 : 0); }},
        {"behind the eye", [&](bool h) { eye->SetRotation(Quaternion::Euler(0, h ? 180 : 0, 0)); }},
        {"beyond the far end", [&](bool h) { camera->SetFar(h ? 3 : 100); }},
    };
    for (const auto& c : cases) {
        c.hide(true);
        EXPECT_TRUE(IsBlack(Seen())) << c.what;
        c.hide(false);
        EXPECT_TRUE(IsReddish(Seen())) << c.what;
    }
}

// Two frames at each of the first two places make sure that staying in or out of view adds no
// further sign. The last return is given a single frame, so its callback must come within that
// frame.
TEST_F(Studio, SendsVisibilityCallbacks) {
    const Ref<MeshRenderer> renderer = Put({0, 0, 0});
    const Ref<Watcher> watcher = renderer->Sceneling()->AddComponent<Watcher>();
    Seen();
    Seen();
    EXPECT_TRUE(renderer->IsVisible());
    renderer->Sceneling()->SetPosition({500, 0, 0});
    Seen();
    Seen();
    EXPECT_FALSE(renderer->IsVisible());
    renderer->Sceneling()->SetPosition({0, 0, 0});
    Seen();
    EXPECT_EQ(watcher->told, "+-+");
}

TEST_F(Studio, EqualMeshesAreInstancedWithTheirOwnColours) {
    // Odd boxes are red on the right, even ones blue on the left. They differ only in place and in
    // the colour among their own values, which must not split the one draw call.
    for (int i = 0; i < 40; ++i) Put({float(i % 2 ? 1 : -1), 0, float(i) * 0.01f}, i % 2 ? Color::Red : Color::Blue);
    Seen();
    EXPECT_EQ(Device::LastFigures().drawCalls, 1);
    EXPECT_EQ(Device::LastFigures().instances, 40);
    EXPECT_TRUE(IsBluish(Pixel(0.3f, 0.5f)));
    EXPECT_TRUE(IsReddish(Pixel(0.7f, 0.5f)));
}

// _Color stands second in a shared declaration, behind _Other, and must still be found. The
// material sets no colour, so the red can only come from the renderer's values.
TEST_F(Studio, AShaderThatAsksForTheColourGetsTheRenderersOwn) {
    const Held<Material> flat = NewAsset<Material>("Flat", NewAsset<Shader>("Flat", "Flat", R"(
#include "world.glsl"
uniform vec4 _Other, _Color;
#pragma pass Main
#ifdef VERTEX
void main() { gl_Position = Frame.viewProjection * vec4(PlacePoint().position, 1); }
#else
out vec4 o_Color;
void main() { o_Color = _Color; }
#endif
)"));
    Put({0, 0, 0}, Color::Red)->SetMaterial(flat);
    EXPECT_TRUE(IsReddish(Seen()));
}

TEST_F(Studio, MaterialsAreSharedUntilOneIsAskedFor) {
    const Held<Material> shared = Drawing::DefaultMaterial()->Copy();
    const Ref<MeshRenderer> left = Put({-1, 0, 0}), right = Put({1, 0, 0});
    for (const Ref<MeshRenderer>& renderer : {left, right}) {
        // Put has stored a _Color for this renderer, which would hide the colour of the material.
        renderer->Values().Clear();
        renderer->SetMaterial(shared);
    }
    shared->SetMainColor(Color::Red);
    EXPECT_TRUE(IsReddish(Seen(0.3f)) && IsReddish(Pixel(0.7f, 0.5f)));
    // Asking for the own material parts the right box from the shared one. From then on its
    // SharedMaterial is that same copy, so the blue stays off the left box.
    right->OwnMaterial()->SetMainColor(Color::Blue);
    EXPECT_EQ(right->OwnMaterial(), right->SharedMaterial());
    EXPECT_TRUE(IsReddish(Seen(0.3f)) && IsBluish(Pixel(0.7f, 0.5f)));
}

// The sun shines to the right and into the depth at 45 degrees. From the caster at z -1.5 to the
// wall's face at 1.95 are 3.45 m, so the shadow moves as far to the right, from x -2.2 to about
// 1.25. That is where 0.66 looks, while 0.8 lies beside it. Each later step switches one condition
// and expects the shadow to go or to come back.
TEST_F(Studio, SunCastsShadows) {
    const Ref<Light> sun = Sceneling::Create("Sun")->AddComponent<Light>();
    sun->SetKind(Light::Kind::Sun);
    sun->Sceneling()->SetRotation(Quaternion::Look({1, 0, 1}));
    // With hardly any ambient light, what the sun doesn't reach is clearly darker than half of the
    // lit colour.
    Environment::Current().ambientStrength = 0.05f;
    box = MakeBox({6, 6, 0.1f});
    const Ref<MeshRenderer> wall = Put({0, 0, 2});
    const float lit = Seen(0.8f).g;
    // The wall keeps its large mesh; only what Put makes from here on is small.
    box = MakeBox({1, 1, 0.1f});
    const Ref<MeshRenderer> caster = Put({-2.2f, 0, -1.5f});
    EXPECT_GT(lit, 0.5f);
    EXPECT_LT(Seen(0.66f).g, lit * 0.5f);
    EXPECT_NEAR(Pixel(0.8f, 0.8f).g, lit, 0.02f) << "beside the shadow";
    caster->SetCastsShadows(false);
    EXPECT_NEAR(Seen(0.66f).g, lit, 0.02f);
    caster->SetCastsShadows(true);
    const Held<Material> leaves = Drawing::DefaultMaterial()->Copy();
    leaves->EnableKeyword("CUTOUT");
    caster->SetMaterial(leaves);
    EXPECT_LT(Seen(0.66f).g, lit * 0.5f);
    // The texel has alpha 0 and is set on the renderer, not on the material, so the shadow pass
    // must read the renderer's own values to find the holes.
    caster->Values().SetTexture("_MainTex", Texture::From("Clear", {1, 1, {255, 255, 255, 0}}));
    EXPECT_NEAR(Seen(0.66f).g, lit, 0.02f) << "a picture of its own, full of holes";
    caster->Values().Remove("_MainTex");
    eye->SetTag("");
    EXPECT_LT(Seen(0.66f).g, lit * 0.5f) << "without a main camera";
    wall->SetReceivesShadows(false);
    EXPECT_NEAR(Seen(0.66f).g, lit, 0.02f);
    wall->SetReceivesShadows(true);
    EXPECT_LT(Seen(0.66f).g, lit * 0.5f);
    const Ref<Camera> other = eye->AddComponent<Camera>(); // over the first one, without shadows of its own
    other->SetTarget(picture);
    // The higher order draws this camera after the first into the same picture, so its image
    // without shadows is the one that is read.
    other->SetOrder(1);
    other->SetShadows(false);
    EXPECT_NEAR(Seen(0.66f).g, lit, 0.02f);
    other->Destroy();
    EXPECT_LT(Seen(0.66f).g, lit * 0.5f);
    Quality::Current().shadows = Quality::Shadows::Off;
    EXPECT_NEAR(Seen(0.66f).g, lit, 0.02f);
}

// Mirroring turns the winding of triangles round. If culling didn't follow, the near sides would
// vanish and the small red box inside would show, with hardly any green. So green must stay as in
// the unmirrored picture, for a plain renderer, for a skinned one and for a mesh drawn by a
// command buffer.
TEST_F(Studio, AMirroredObjectShowsItsOutside) {
    Put({0, 0, 0}, Color::Red)->Sceneling()->SetLocalScale(Vector3::One * 0.5f);
    const Ref<Light> sun = Sceneling::Create("Sun")->AddComponent<Light>();
    sun->SetKind(Light::Kind::Sun);
    const Ref<MeshRenderer> around = Put({0, 0, 0});
    const Color plain = Seen();
    around->Sceneling()->SetLocalScale({-1, 1, 1});
    EXPECT_NEAR(Seen().g, plain.g, 0.02f);
    // Each way of drawing is tested alone: the one before is switched off, or it would cover the
    // red box in place of the next.
    around->SetEnabled(false);
    const Ref<Sceneling> body = Sceneling::Create("Body");
    Sceneling::Create("Bone", body);
    const Held<Mesh> skinned = MakeBox();
    // Every vertex hangs with full weight on bone 0, so the mirrored scale of the body reaches the
    // mesh through the bone.
    skinned->weights.assign(skinned->positions.size(), {{0, 0, 0, 0}, {1, 0, 0, 0}});
    skinned->boneNames = {"Bone"};
    skinned->bindPoses.resize(1);
    const Ref<SkinnedRenderer> skin = Sceneling::Create("Skin", body)->AddComponent<SkinnedRenderer>();
    skin->SetMesh(skinned);
    for (const float side : {1.0f, -1.0f}) {
        body->SetLocalScale({side, 1, 1});
        EXPECT_NEAR(Seen().g, plain.g, 0.02f) << "on bones, " << side;
    }
    skin->SetEnabled(false);
    const Held<CommandBuffer> commands = NewAsset<CommandBuffer>("Mirrored");
    commands->DrawMesh(box, Matrix4::Pose({}, {}, {-1, 1, 1}), Drawing::DefaultMaterial());
    camera->AddCommands(CameraStage::AfterOpaque, commands);
    EXPECT_NEAR(Seen().g, plain.g, 0.02f) << "by a command";
}

// The lamp is 1 m before the middle of the left box's front. To the middle of the right one it is
// 2 m across and 1 m deep, about 2.24 m and so out of its range of 2. The right box's inner edge
// is only 1.8 m away, which is why the dark sample is taken farther out, at 0.75.
TEST_F(Studio, LampsReachWhatIsNear) {
    Environment::Current().ambientStrength = 0;
    const Ref<MeshRenderer> near = Put({-1, 0, 0});
    Put({1, 0, 0});
    const Ref<Light> lamp = Sceneling::Create("Lamp")->AddComponent<Light>();
    lamp->Sceneling()->SetPosition({-1, 0, -1.5f});
    lamp->SetRange(2);
    lamp->SetColor(Color::Red);
    lamp->SetIntensity(2);
    EXPECT_TRUE(IsReddish(Seen(0.3f)));
    EXPECT_TRUE(IsBlack(Pixel(0.75f, 0.5f)));
    near->SetEnabled(false);
    const Held<GraphicsBuffer> arguments = NewAsset<GraphicsBuffer>("Arguments", GraphicsBuffer::Kind::Indirect, 1, 20);
    // 36 indices are one whole box, six sides of two triangles, drawn once. The five numbers of 4
    // bytes fill the 20 bytes of the buffer.
    arguments->Write(std::vector<uint32_t>{36, 1, 0, 0, 0});
    for (const bool isIndirect : {false, true}) {
        // With the near renderer off, red at this place can only come from the submitted mesh. It
        // is handed in again before each frame that is to show it.
        Drawing::Submit({.mesh = box,
                         .material = Drawing::DefaultMaterial(),
                         .matrix = Matrix4::Pose({-1, 0, 0}, {}),
                         .arguments = isIndirect ? arguments : nullptr,
                         .instances = 2});
        EXPECT_TRUE(IsReddish(Seen(0.3f))) << "handed in, " << (isIndirect ? "by arguments" : "several at once");
    }
    near->SetEnabled(true);
    lamp->SetKind(Light::Kind::Spot);
    // Half a turn points the spot from the boxes back towards the eye.
    lamp->Sceneling()->SetRotation(Quaternion::Euler(0, 180, 0));
    EXPECT_TRUE(IsBlack(Seen(0.3f))) << "looks away";
}

// Height on the screen shrinks as distance grows. What is under 0.15 at 9 m is under 0.0225 at 60
// m, and even doubled by the bias it stays below the last level's 0.05, so nothing is drawn there.
TEST_F(Studio, LevelsOfDetailGoByHeightOnTheScreen) {
    const Ref<MeshRenderer> fine = Put({0, 0, 0}, Color::Red), coarse = Put({0, 0, 0}, Color::Blue);
    const Ref<LodGroup> group = Sceneling::Create("Group")->AddComponent<LodGroup>();
    group->SetLevels({{0.15f, {fine}}, {0.05f, {coarse}}});
    EXPECT_TRUE(IsReddish(Seen()));
    eye->SetPosition({0, 0, -9});
    EXPECT_TRUE(IsBluish(Seen()));
    Quality::Current().detailBias = 2;
    EXPECT_TRUE(IsReddish(Seen()));
    eye->SetPosition({0, 0, -60});
    EXPECT_TRUE(IsBlack(Seen()));
}

TEST_F(Studio, SkinFollowsBonesByNameWithGaps) {
    // The left half hangs on "Left", the right half on a bone that this skeleton lacks.
    for (const Vector3 point : box->positions) box->weights.push_back({{uint16_t(point.x > 0), 0, 0, 0}, {1, 0, 0, 0}});
    box->boneNames = {"Left", "Missing"};
    box->bindPoses.resize(2);
    const Ref<Sceneling> body = Sceneling::Create("Body"), bone = Sceneling::Create("Left", body);
    const Ref<SkinnedRenderer> skin = Sceneling::Create("Skin", body)->AddComponent<SkinnedRenderer>();
    skin->SetMesh(box);
    EXPECT_GT(Seen().g, 0.3f);
    bone->SetPosition({0, 1.5f, 0});
    EXPECT_TRUE(IsBlack(Seen()));
    EXPECT_GT(Pixel(0.5f, 0.75f).g, 0.3f);
    // The right half must have risen along with the left. Had it stayed behind, the bounds would
    // reach from -0.5 to 2 and their centre would be at 0.75.
    EXPECT_NEAR(skin->Bake().bounds.Center().y, 1.5f, 1e-4f);
    bone->Destroy();
    EXPECT_GT(Seen().g, 0.3f) << "without any bone it stays with its object";
    body->Destroy();
    EXPECT_TRUE(IsBlack(Seen())) << "gone at once, though it lives until the frame ends";
}

// All vertices hang on the second bone, Hips, and none on Root. Body and Root go 500 m behind the
// eye while the hips stay in view, so bounds taken from the object or its first bone would cull a
// mesh that is visible.
TEST_F(Studio, SkinnedBoundsFollowTheBones) {
    for (size_t i = 0; i < box->positions.size(); ++i) box->weights.push_back({{1, 0, 0, 0}, {1, 0, 0, 0}});
    box->boneNames = {"Root", "Hips"};
    box->bindPoses.resize(2);
    const Ref<Sceneling> body = Sceneling::Create("Body"), root = Sceneling::Create("Root", body),
                         hips = Sceneling::Create("Hips", root);
    Sceneling::Create("Skin", body)->AddComponent<SkinnedRenderer>()->SetMesh(box);
    Seen();
    body->SetPosition({0, 0, -500});
    // This must follow the move of the body, which carries its children along.
    hips->SetPosition({0, 0, 0});
    EXPECT_GT(Seen().g, 0.3f);
}

TEST_F(Studio, BlendShapesMoveVertices) {
    box->blendShapes.push_back({"Up", std::vector<Vector3>(box->positions.size(), {0, 3, 0}), {}});
    const Ref<SkinnedRenderer> skin = Sceneling::Create("Skin")->AddComponent<SkinnedRenderer>();
    skin->SetMesh(box);
    // Weights count in percent: 50 of a shift by 3 m lifts the box 1.5 m, out of the middle and up
    // to 0.75 of the picture.
    skin->SetBlendShapeWeight(skin->FindBlendShape("Up"), 50);
    EXPECT_TRUE(IsBlack(Seen()));
    EXPECT_GT(Pixel(0.5f, 0.75f).g, 0.3f);
    // Copies only the MeshData part, blend shapes included, so the name and index of the shape
    // still fit while the red vertices tell the meshes apart.
    const Held<Mesh> other = NewAsset<Mesh>("Other", static_cast<const MeshData&>(*box));
    other->colors.assign(other->positions.size(), Color::Red);
    skin->SetMesh(other);
    EXPECT_TRUE(IsReddish(Seen(0.5f, 0.75f))) << "another mesh, the same weight";
}

TEST_F(Studio, EditedMeshUpdatesItsBounds) {
    const Held<Mesh> grown = NewAsset<Mesh>("Grown");
    const Ref<MeshRenderer> renderer = Put({0, 0, 0});
    renderer->SetMesh(grown);
    EXPECT_TRUE(IsBlack(Seen()));
    // Assigning to the base part swaps the contents but keeps the Mesh object that the renderer
    // already uses. Changed then announces the edit.
    static_cast<MeshData&>(*grown) = *box;
    grown->Changed();
    EXPECT_GT(Seen().g, 0.3f);
    const Held<Mesh> own = renderer->OwnMesh();
    // All points move 50 m aside while the object stays, so only fresh bounds can tell that
    // nothing is in view.
    for (Vector3& point : own->positions) point.x += 50;
    own->RecomputeBounds();
    own->Changed();
    EXPECT_TRUE(IsBlack(Seen()));
    EXPECT_FALSE(renderer->IsVisible());
}

// No frame runs between the move and Render, so the draw must fetch the new pose by itself. The
// picture stays black and remains the camera's target, because the texture given to Render counts
// for that call alone.
TEST_F(Studio, DrawsOnDemandWithPosesOfThatMoment) {
    const Ref<MeshRenderer> renderer = Put({50, 0, 0}, Color::Red);
    camera->SetEnabled(false);
    EXPECT_TRUE(IsBlack(Seen()));
    renderer->Sceneling()->SetPosition({0, 0, 0});
    const Held<Texture> other = NewAsset<Texture>("Other", TextureInfo{.width = 16, .height = 16, .hasDepth = true});
    camera->Render(other);
    EXPECT_TRUE(IsReddish(other->Read()[8 * 16 + 8]));
    EXPECT_TRUE(IsBlack(Pixel(0.5f, 0.5f)));
    EXPECT_EQ(camera->Target(), picture);
}

// Goes from world to screen and back with a tilted eye, in perspective and in orthographic view.
// The cross product vanishes exactly when the point lies on the ray, so it checks both the ray's
// origin and its direction.
TEST_F(Studio, ConvertsBetweenWorldAndScreen) {
    camera->SetArea({0.5f, 0, 0.5f, 1});
    eye->SetRotation(Quaternion::Euler(10, 20, 5));
    for (const bool isFlat : {false, true}) {
        camera->SetOrthographic(isFlat);
        const Vector3 point{1, 2, 7}, place = camera->WorldToScreen(point);
        EXPECT_LT(Distance(camera->ScreenToWorld(place), point), 1e-3f);
        const Ray ray = camera->ScreenRay({place.x, place.y});
        EXPECT_LT(Cross(point - ray.origin, ray.direction).Length(), 1e-3f);
    }
    // The camera is still orthographic here, from the last turn of the loop; depth must be
    // negative behind the eye in that view too.
    EXPECT_LT(camera->WorldToScreen({0, 0, -20}).z, 0);
    eye->SetRotation({});
    camera->SetOrthographic(false);
    // The area is the right half of 32 pixels, 16 to 32, so its middle is at 24. The 5 is the
    // distance from the eye.
    EXPECT_LT(Distance(camera->WorldToScreen({0, 0, 0}), {24, 16, 5}), 1e-3f) << "the middle of its half";
}

TEST_F(Studio, AnotherMainCameraTakesOverAtOnce) {
    const Ref<Camera> next = Sceneling::Create("next")->AddComponent<Camera>();
    next->Sceneling()->SetTag("MainCamera");
    // Two cameras carry the tag now, and the earlier one keeps its role until it is destroyed. No
    // frame has to pass for the change.
    EXPECT_EQ(Camera::Main(), camera);
    eye->Destroy();
    EXPECT_EQ(Camera::Main(), next);
}

TEST_F(Studio, DisplayOnlyCopiesAreDrawn) {
    // The original is out of view at x 50, so any red must come from the copy.
    const Ref<MeshRenderer> original = Put({50, 0, 0});
    const Held<Material> red = Drawing::DefaultMaterial()->Copy();
    red->SetMainColor(Color::Red);
    original->Values().Clear();
    original->SetMaterial(red);
    const Ref<Sceneling> copy = original->Sceneling()->CloneForDisplay();
    copy->SetPosition({0, 0, 0});
    EXPECT_TRUE(IsReddish(Seen()));
}

TEST_F(Studio, ShadersOfTheGameAreLitLikeTheWorld) {
    const Held<Shader> shader = NewAsset<Shader>("Moss", "Moss", R"(
#include "world.glsl"
#pragma pass Main
#include "lighting.glsl"
#ifdef VERTEX
void main() {
    Placed placed = PlacePoint();
    LightVertex(placed.position, placed.normal, vec3(1), vec3(0), a_Object.yz);
    gl_Position = Frame.viewProjection * vec4(placed.position, 1);
}
#else
out vec4 o_Color;
void main() { o_Color = Finish(LitColor(vec3(1)), 1.0); }
#endif
)");
    // The boxes mirror each other about x 0, and so do the samples: 0.3 and 0.7 fall in columns 9
    // and 22 of 32. Sun and lamp are placed evenly between them, so both shaders must give the
    // same colour.
    Put({-1, 0, 0});
    Put({1, 0, 0})->SetMaterial(NewAsset<Material>("Moss", shader));
    const Ref<Light> sun = Sceneling::Create("Sun")->AddComponent<Light>(),
                     lamp = Sceneling::Create("Lamp")->AddComponent<Light>();
    sun->SetKind(Light::Kind::Sun);
    lamp->SetColor(Color::Red);
    lamp->Sceneling()->SetPosition({0, 0, -2});
    const Color own = Seen(0.3f), theirs = Pixel(0.7f, 0.5f);
    for (int i = 0; i < 3; ++i) EXPECT_NEAR((&own.r)[i], (&theirs.r)[i], 0.02f) << i;
    // Red above blue proves that the lamp took part; without it two equally unlit boxes would pass
    // as well.
    EXPECT_GT(own.r, own.b + 0.05f);
}

/// Their depth is drawn first, and must leave the colours behind them alone.
TEST_F(Studio, WhatHidesItsInsideLetsTheBackgroundThrough) {
    const Ref<MeshRenderer> ghost = Put({0, 0, 0}, {0, 0, 0, 0});
    for (const char* shader : {"World", "Suit"}) {
        const Held<Material> faint = NewAsset<Material>(shader, Shader::Find(shader));
        faint->SetQueue(3000);
        faint->SetState(RenderState{.blend = Blend::Alpha, .writesDepth = false});
        faint->EnableKeyword("HOLLOW");
        ghost->SetMaterial(faint);
        // White would show a picture darkened by the hollow object and black one that was
        // brightened; either alone would miss the other fault.
        for (const Color background : {Color::White, Color::Black}) {
            camera->SetBackgroundColor(background);
            EXPECT_NEAR(Seen().g, background.g, 0.02f) << shader;
        }
    }
}

TEST_F(Studio, WarmedMaterialsCompileNothingInAFrame) {
    Sceneling::Create("Sun")->AddComponent<Light>()->SetKind(Light::Kind::Sun);
    camera->Effects().saturation = 0.5f;
    Put({-1, 0, 0});
    // This frame compiles what the sun, the effects and the usual material need, so that later
    // counts belong to the fresh material.
    Loop::Step(0.02);
    const Held<Material> material = NewAsset<Material>("Fresh", NewAsset<Shader>("Fresh", "Fresh", R"(
#include "surface.glsl"
#pragma pass Main
#include "surface_main.glsl"
)"));
    Put({1, 0, 0})->SetMaterial(material);
    WarmUp::Add({&material, 1});
    // Figures belongs to the frame still under way, LastFigures to the finished one. If the
    // finished frame shows the same number, drawing added no program to those that WarmUp had
    // made.
    const int ahead = Device::Figures().newPrograms;
    EXPECT_GT(ahead, 0);
    Loop::Step(0.02);
    EXPECT_EQ(Device::LastFigures().newPrograms, ahead);
}

TEST_F(Studio, ANewSceneIsDrawnOnceItsShadersAreCompiled) {
    Loop::Step(0.02);
    WarmUp::Suspend();
    Put({})->SetMaterial(NewAsset<Material>("Late", NewAsset<Shader>("Late", "Late", R"(
#include "surface.glsl"
#pragma pass Main
#include "surface_main.glsl"
)")));
    // While suspended, the frame must run without compiling the late material's shader.
    Loop::Step(0.02);
    EXPECT_EQ(Device::LastFigures().newPrograms, 0);
    float progress = 0;
    // Each Resume does part of the work and returns the share done, which may not fall. The limit
    // of 500 frames turns a progress that gets stuck into a failure instead of an endless loop.
    for (int frame = 0; frame < 500 && progress < 1; ++frame) {
        const float next = WarmUp::Resume();
        EXPECT_GE(next, progress);
        progress = next;
        Loop::Step(0.02);
    }
    EXPECT_EQ(progress, 1);
    EXPECT_GT(Seen().g, 0.1f);
    Loop::Step(0.02);
    EXPECT_EQ(Device::LastFigures().newPrograms, 0);
}

TEST_F(Studio, ASceneWithoutItsShadersIsNotCompiledForEver) {
    static bool isDamaged; // the listener stays
    // Set apart from the declaration, so that it also holds when the test runs again in the same
    // process. Static storage lets the listener read it after this function has returned.
    isDamaged = true;
    WarmUp::Asked().Add([](const Ref<Scene>&) {
        if (isDamaged) Raise("there is no such shader");
    });
    Put({});
    WarmUp::Suspend();
    // The error must leave the suspended state behind it, or all later materials would wait for
    // ever.
    EXPECT_THROW(WarmUp::Resume(), Error);
    isDamaged = false;
    EXPECT_FALSE(WarmUp::IsCompiling());
    const Held<Material> material = NewAsset<Material>("Next", NewAsset<Shader>("Next", "Next", R"(
#include "surface.glsl"
#pragma pass Main
#include "surface_main.glsl"
)"));
    WarmUp::Add({&material, 1});
    EXPECT_FALSE(WarmUp::IsCompiling()); // at once again
    EXPECT_EQ(WarmUp::Resume(), 1);
}

// Instances of one mesh, and a plate that reaches under the eye but is seen only far away.
TEST_F(Studio, LocalLightIsReckonedOnlyWhereItReaches) {
    // The colour tells which variant was drawn: red with the keyword, blue without.
    const Held<Material> material = NewAsset<Material>("Lit", NewAsset<Shader>("Lit", "Lit", R"(
#pragma keywords LOCAL_LIGHT
#include "world.glsl"
#pragma pass Main
#ifdef VERTEX
void main() { gl_Position = Frame.viewProjection * vec4(PlacePoint().position, 1); }
#else
out vec4 o_Color;
void main() {
#ifdef LOCAL_LIGHT
    o_Color = vec4(1, 0, 0, 1);
#else
    o_Color = vec4(0, 0, 1, 1);
#endif
}
#endif
)"));
    Shader::SetGlobalKeyword("LOCAL_LIGHT", true);
    DrawList::SetLocalKeyword("LOCAL_LIGHT", 100);
    // Scale grows with depth, 22.5 at 90 m and 75 at 300 m, so both houses look about equally
    // large. They share mesh and material, yet only the near one lies within the reach of 100 and
    // may get the keyword.
    for (const float depth : {90.0f, 300.0f}) {
        const Ref<MeshRenderer> house = Put({depth < 100 ? -30.0f : 100.0f, 0, depth});
        house->Sceneling()->SetLocalScale(Vector3::One * (depth / 4));
        house->SetMaterial(material);
    }
    // Its top is at y -149.5, so even the point right under the eye is out of reach, although its
    // depth range starts behind the eye.
    const Ref<MeshRenderer> plate = Put({0, -150, 0});
    plate->Sceneling()->SetLocalScale({1500, 1, 1500});
    plate->SetMaterial(material);
    EXPECT_TRUE(IsReddish(Seen(0.2f, 0.5f))) << "near house";
    EXPECT_TRUE(IsBluish(Pixel(0.8f, 0.5f))) << "far house";
    EXPECT_TRUE(IsBluish(Pixel(0.5f, 0.1f))) << "plate";
    Shader::SetGlobalKeyword("LOCAL_LIGHT", false);
    DrawList::SetLocalKeyword({}, 0);
}

TEST_F(Studio, DistantMeshesAreSimplified) {
    const Held<Mesh> ball = NewAsset<Mesh>("Ball");
    constexpr int Rings = 48, Sides = 96;
    for (int i = 0; i <= Rings; ++i)
        for (int j = 0; j <= Sides; ++j) {
            ball->positions.push_back(Quaternion::Euler(float(i) * 180 / Rings - 90, float(j) * 360 / Sides, 0) *
                                      Vector3::Forward);
            ball->colors.push_back(j < Sides / 2 ? Color::Red : Color::Blue);
            // A ring has one vertex more than it has sides, since the seam needs two at the same
            // place with different colours. So the vertex above is 97 further on.
            const uint32_t at = uint32_t(i * (Sides + 1) + j), next = at + Sides + 1;
            if (i < Rings && j < Sides)
                for (const uint32_t corner : {at, at + 1, next, next, at + 1, next + 1})
                    ball->indices.push_back(corner);
        }
    // On a ball of radius 1 around the origin the position is the normal as well.
    ball->normals.assign(ball->positions.begin(), ball->positions.end());
    ball->RecomputeBounds();
    box = ball;
    const Ref<MeshRenderer> renderer = Put({0, 0, 1});
    renderer->Values().Clear();
    // A huge bias keeps the full mesh of 48 * 96 * 2 = 9216 triangles as the measure for the
    // simplified picture.
    Quality::Current().detailBias = 1000;
    Seen();
    const std::vector<Color> fine = picture->Read();
    const int triangles = Device::LastFigures().triangles;
    Quality::Current().detailBias = 1;
    Seen();
    const std::vector<Color> coarse = picture->Read();
    EXPECT_LT(Device::LastFigures().triangles, triangles * 3 / 4);
    int others = 0;
    for (size_t i = 0; i < fine.size(); ++i)
        others += std::abs(fine[i].r - coarse[i].r) + std::abs(fine[i].b - coarse[i].b) > 0.25f;
    // Makes sure that the ball is in the picture at all; two empty pictures would match too.
    EXPECT_GT(std::ranges::count_if(fine, [](Color c) { return c.r > 0.3f || c.b > 0.3f; }), 40);
    EXPECT_LE(others, 8) << "only at the outline";
}

TEST_F(Studio, SmallThingsGrowIntoView) {
    picture = NewAsset<Texture>("Picture", TextureInfo{.width = 160, .height = 160, .hasDepth = true});
    camera->SetTarget(picture);
    Quality::Current().geometryScale = 0.1f;
    Put({0, 0, 0});
    int pixels = 0, most = 0;
    // The eye draws nearer by 2 percent a frame, 85 frames in all. In the first two, at 30 and
    // 29.4 m, nothing may be seen yet.
    for (float distance = 30; distance > 5.4f; distance *= 0.98f) {
        eye->SetPosition({0, 0, -distance});
        Loop::Step(0.02);
        // exchange stores the new count and returns the old one, so the growth within a single
        // frame can be measured.
        const int before =
            std::exchange(pixels, int(std::ranges::count_if(picture->Read(), [](Color c) { return c.r > 0.3f; })));
        if (distance > 29) EXPECT_EQ(pixels, 0);
        most = std::max(most, pixels - before);
    }
    EXPECT_GT(pixels, 600);
    // Over 600 pixels in the end, but fewer than 120 more in any one frame, rules out that the box
    // pops up whole.
    EXPECT_LT(most, 120) << "at once";
}

TEST_F(Studio, NestedCameraRendering) {
    const Held<Material> glass = Drawing::DefaultMaterial()->Copy();
    // This queue puts the pane behind the AfterOpaque stage, so it is drawn after the nested
    // camera has used the device.
    glass->SetQueue(3000);
    const Ref<MeshRenderer> pane = Put({0, 0, 0}, Color::Red);
    pane->SetMaterial(glass);
    Put({100, 0, 0}, Color::Blue);
    const Ref<Camera> mirror = Sceneling::Create("Mirror")->AddComponent<Camera>();
    mirror->Sceneling()->SetPosition({100, 0, -5});
    mirror->SetEnabled(false);
    const Held<Texture> image = NewAsset<Texture>("Image", TextureInfo{.width = 16, .height = 16, .hasDepth = true});
    Drawing::AddStage(CameraStage::AfterOpaque, "mirror", [&](const View& view) {
        // The mirror's own rendering passes through this stage too; without the check it would
        // call itself without end.
        if (view.camera != mirror.Get()) mirror->Render(image);
    });
    EXPECT_TRUE(IsReddish(Seen())) << "what was to come after it";
    EXPECT_TRUE(IsBluish(image->Read()[8 * 16 + 8]));
    // The stage holds references to locals of this test and must go before they do.
    Drawing::Remove("mirror");
}

TEST_F(Studio, ShadowsReachTheHorizon) {
    const Ref<Light> sun = Sceneling::Create("Sun")->AddComponent<Light>();
    sun->SetKind(Light::Kind::Sun);
    sun->Sceneling()->SetRotation(Quaternion::Look({1, -1, 0}));
    Environment::Current().ambientStrength = 0.05f;
    eye->SetPose({0, 150, 0}, Quaternion::Look(Vector3::Down));
    camera->SetFar(400);
    box = MakeBox({400, 1, 400});
    Put({0, -0.5f, 0});
    const float lit = Seen().g;
    box = MakeBox({40, 40, 40});
    // Its top edge at x -20 is 40 m high and the light falls at 45 degrees, so the shadow runs
    // from x -20 to 20, right across the middle of the view.
    const Ref<MeshRenderer> tower = Put({-40, 20, 0}); // its shadow covers the 40 m to its right
    EXPECT_GT(lit, 0.5f);
    float darkest = 1;
    // Distant shadows may be brought up to date over many frames, so the darkest of 400 counts and
    // not the first.
    for (int frame = 0; frame < 400; ++frame) darkest = std::min(darkest, Seen().g);
    EXPECT_LT(darkest, lit * 0.5f) << "what is new is seen after a while";
    EXPECT_NEAR(Pixel(0.2f, 0.8f).g, lit, 0.02f) << "beside the shadow";
    tower->SetCastsShadows(false);
    eye->SetPosition({300, 150, 0}); // another place needs a new map at once
    Seen();
    eye->SetPosition({0, 150, 0});
    EXPECT_NEAR(Seen().g, lit, 0.02f);
}

// The tilt of 20 degrees makes the edges cut through pixels. Grey between the black ground and the
// lit box is counted, and smoothing must add more than 10 such pixels.
TEST_F(Studio, EdgesAreSmoothed) {
    Put({0, 0, 0})->Sceneling()->SetRotation(Quaternion::Euler(0, 0, 20));
    const auto steps = [&] {
        Seen();
        return std::ranges::count_if(picture->Read(), [](Color c) { return c.g > 0.1f && c.g < 0.5f; });
    };
    const auto before = steps();
    Quality::Current().smoothsEdges = true;
    EXPECT_GT(steps(), before + 10);
}

TEST_F(Studio, SmoothedEdgesLeaveWhatCoversTheWorldSharp) {
    Window::SetSize(32, 32);
    camera->SetTarget(nullptr);
    box = MakeBox(Vector3::One * 3);
    Put({0, 0, 0})->Sceneling()->SetRotation(Quaternion::Euler(0, 0, 20));
    Quality::Current().smoothsEdges = true;
    // Order 500 in the Draw phase lays the red square over the finished world. It is 8 by 8, and
    // 64 pixels must be pure red while no more than 64 are reddish: a smoothing that ran later
    // would blend its border.
    Loop::Add(
        Phase::Draw, "cover",
        [](float) {
            Device::SetTarget();
            Device::SetScissor(Rect{12, 12, 8, 8});
            Device::Clear(Color::Red);
            Device::SetScissor({});
        },
        500);
    for (int frame = 0; frame < 3; ++frame) {
        Loop::Step(0.02);
        const std::vector<Color> seen = Device::CaptureScreen()->Read();
        const auto count = [&](auto&& is) { return std::ranges::count_if(seen, is); };
        EXPECT_EQ(count([](Color c) { return c == Color::Red; }), 64);
        EXPECT_EQ(count(IsReddish), 64);
        EXPECT_GT(count([](Color c) { return c.g > 0.1f && c.g < 0.5f; }), 10) << "the box's edge";
    }
    Loop::Remove("cover");
}
