/*
 * Draws the frame: it gathers what shadow views and cameras see into draw lists, submits them,
 * applies image effects and shows the picture. The work hangs on loop phases: the shadow phase
 * draws the casters and culls the main camera's view ahead, the draw phase draws the cameras, and
 * the swap to the screen follows later. One State is shared throughout, and its frame block is
 * what UseView fills and hands to the device. Draws from Submit last one frame, while stages and
 * collectors stay until Remove. A stage may call Render, so DrawCamera can run inside itself.
 */
#include "engine/render/Drawing.h"

#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/platform/Services.h"
#include "engine/platform/Window.h"
#include "engine/render/Bones.h"
#include "engine/render/CommandBuffer.h"
#include "engine/render/CpuSkinning.h"
#include "engine/render/DeviceState.h"
#include "engine/render/Environment.h"
#include "engine/render/FrameRateKeeper.h"
#include "engine/render/Light.h"
#include "engine/render/Lighting.h"
#include "engine/render/OcclusionBuffer.h"
#include "engine/render/PostProcessChain.h"
#include "engine/render/Quality.h"
#include "engine/render/RendererRegistry.h"
#include "engine/render/ShadowMap.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/Sky.h"
#include "engine/render/TargetPool.h"
#include "engine/render/WarmUp.h"
#include "engine/scene/Profiled.h"
#include "engine/scene/Scene.h"

namespace engine {
namespace {

// A camera submits its list in two ranges that meet at SkyQueue, with the sky and the depth copy
// between them; shadows go out in one range from 0 to LastQueue.
constexpr int SkyQueue = 2490, LastQueue = 1 << 15;

struct Stage {
    std::string name;
    CameraStage stage;
    int order;
    std::function<void(const View&)> call;
};

struct Collector {
    std::string name;
    std::function<void(DrawList&, const View&)> call;
};

/// What a camera sees.
struct Seen {
    const Camera* camera = nullptr; ///< null once it is drawn
    View view;
    DrawList list;
};

// The stages and collectors are shared pointers so that a loop can hold on to the one it is
// calling even if that call removes it.
struct State {
    std::vector<Drawing::Once> once;
    std::vector<std::shared_ptr<const Stage>> stages;
    std::vector<std::shared_ptr<const Collector>> collectors;
    DrawList nearCasters, farCasters;
    Seen ahead;                       ///< of the main camera, culled while the driver is busy with the last frame
    // A deque keeps references to its elements valid when it grows at the end. DrawCamera relies
    // on this: a nested camera may enlarge it while the outer one still uses its own list.
    std::deque<DrawList> cameraLists; ///< a stage of one camera may draw another
    DrawTarget stageTarget;           ///< of the camera whose stages are called
    std::vector<const View*> views;   ///< being drawn, the outermost first
    FrameBlock frame;
    ShadowMap& shadows = ShadowMap::Shared();
    OcclusionBuffer occlusion;
    bool isCovered = false;
};

// The state is created on first use and is not destroyed, so static objects elsewhere can still
// reach it while the program shuts down.
State& S() {
    static State& state = *new State;
    return state;
}

/// Milliseconds since it was made, or since the last call.
struct Watch {
    std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
    float Lap() {
        if (Device::IsMeasuring()) Device::Finish();
        const auto now = std::chrono::steady_clock::now();
        // The start moves to the same instant that ends this lap, so consecutive laps cover the
        // time without gaps or overlaps.
        return std::chrono::duration<float, std::milli>(now - std::exchange(start, now)).count();
    }
};

View ViewOf(const Camera& camera) {
    View view;
    view.position = view.detailPosition = camera.Sceneling()->Position();
    view.rotation = camera.Sceneling()->Rotation();
    view.view = camera.View();
    view.projection = camera.Projection();
    view.viewProjection = view.projection * view.view;
    view.isOrthographic = camera.IsOrthographic();
    view.layers = camera.CullingMask();
    for (int layer = 0; layer < 32; ++layer) view.layerDistances[layer] = camera.LayerDistance(layer);
    // With a usual perspective projection this is the share of the picture's height that one metre
    // fills at a distance of one metre. For a vertical angle of 60 degrees columns[1].y is 1.73,
    // which gives 0.87; two metres at ten metres' distance then fill 0.17.
    view.detailFactor = view.fullDetailFactor = view.projection.columns[1].y / 2;
    if (!view.isOrthographic) view.detailFactor *= Quality::Current().GeometryScale();
    // One pixel as a share of the picture's height, such as 1/1080. The max avoids a division by
    // zero while the camera has no height.
    if (!view.isOrthographic) view.leastHeight = 1.0f / float(std::max(1, camera.PixelHeight()));
    view.camera = &camera;
    view.FindPlanes();
    return view;
}

/// With fog, everything has faded into the sky by the far plane's distance, so that the plane cuts nothing visibly.
float FadeDistance(const View& view) {
    const bool fades = view.camera && !view.isOrthographic && S().frame.fog.z > 0 &&
                       view.camera->BackgroundKind() == Camera::Background::Sky;
    // Infinity makes the reciprocal in UseView zero, so nothing fades. A far plane at 500 gives
    // 0.002 instead.
    return fades ? view.camera->Far() : INFINITY;
}

// The list takes plain pointers out of these entries, so the objects that they hold must outlive
// its submission. That is why the entries are cleared in a later phase and not here.
void CollectOnce(DrawList& list, const View& view) {
    for (const Drawing::Once& once : S().once) {
        // The mask keeps the shift between 0 and 31, so layer 33 is tested as layer 1.
        if ((view.isShadow && !once.castsShadows) || !(view.layers >> (once.layer & 31) & 1)) continue;
        const Bounds box = once.bounds.IsEmpty() ? once.mesh->bounds.Transformed(once.matrix) : once.bounds;
        if (!view.Sees(box)) continue;
        // A single mesh without an argument buffer goes in as a Look, which the list can sort and
        // join with others. The rest become finished draws.
        if (!once.arguments && once.instances == 1) {
            list.Add({.mesh = once.mesh.Get(),
                      .submesh = once.submesh,
                      .material = once.material.Get(),
                      .values = once.values.get(),
                      .matrix = once.matrix,
                      .box = box,
                      .receivesShadows = once.receivesShadows});
            continue;
        }
        if (once.panes && Device::IsSoftware()) {
            list.AddPanes(*once.mesh, once.submesh, *once.material, *once.panes, once.receivesShadows);
            continue;
        }
        Draw draw{.material = once.material.Get(), .block = once.values.get(), .layout = &DrawList::Layout(false)};
        once.mesh->Upload().Fill(draw, *once.mesh, once.submesh);
        draw.instances = once.instances;
        draw.arguments = once.arguments.Get();
        // An argument buffer may hold several commands, 20 bytes apart, and each becomes a draw of
        // its own. With command 2 and commands 3 the offsets are 40, 60 and 80.
        for (int i = 0; i < (once.arguments ? once.commands : 1); ++i) {
            draw.argumentsOffset = (once.command + i) * 20;
            list.AddDraw(draw, box, once.matrix, once.receivesShadows);
        }
    }
}

void Gather(DrawList& list, const View& view, const RendererRegistry::Limits& limits) {
    list.Begin(view, limits.occlusion, limits.pixels);
    RendererRegistry::All().Collect(list, view, limits);
    // Later parts of the far shadow map take the registry's renderers alone. One-frame draws and
    // collectors go into part 0, so they are not drawn again with each part.
    if (limits.part > 0) return list.Finish();
    CollectOnce(list, view);
    // The index and the copied pointer allow a collector to add or remove collectors while it
    // runs; an iterator could be left dangling.
    for (size_t i = 0; i < S().collectors.size(); ++i) {
        const std::shared_ptr<const Collector> collector = S().collectors[i];
        Profiled(nullptr, collector->name.c_str(), [&] { collector->call(list, view); });
    }
    list.Finish();
}

/// Stage callbacks may change the target or its viewport.
void CallStages(CameraStage stage, const View& view, const DrawTarget& target) {
    bool wasCalled = false;
    // A stage may render another camera, whose own stages set this as well. The outer target is
    // put back at the end, so CameraTarget stays right for the stage that is still running.
    const DrawTarget before = std::exchange(S().stageTarget, target);
    const auto call = [&](const std::string& name, auto&& work) {
        Profiled(nullptr, name.c_str(), work);
        Device::SetTarget(target);
        wasCalled = true;
    };
    // As with the collectors, the index and the copied pointer keep the loop valid when a stage
    // changes the list. Registered stages run first, then the camera's own command buffers.
    for (size_t i = 0; i < S().stages.size(); ++i)
        if (const std::shared_ptr<const Stage> entry = S().stages[i]; entry->stage == stage)
            call(entry->name, [&] { entry->call(view); });
    const std::vector<Held<CommandBuffer>>& attached = view.camera->Commands(stage);
    for (size_t i = 0; i < attached.size(); ++i) {
        const Held<CommandBuffer> commands = attached[i];
        call(commands->Name(), [&] { commands->Execute(); });
    }
    S().stageTarget = before;
    // UseMatrices and nested cameras hand other frame values to the device. This brings back the
    // camera's, and is skipped where nothing ran.
    if (wasCalled) DeviceState::UseFrame(S().frame);
}

void BeginFrame() {
    Device::Require();
    Texture::FollowQuality();
    Bones::NextPose();
    RendererRegistry::All().Refresh();
    Lighting::Fill(S().frame);
}

/// Another camera reads the shadow map that is drawn for this one.
bool SharesShadows(const Camera& camera) {
    static List<Ref<Camera>> cameras;
    Camera::FindAll(cameras);
    return std::ranges::any_of(cameras.Span(),
                               [&](const Ref<Camera>& other) { return other.Get() != &camera && other->HasShadows(); });
}

// The shadow map is square, so its width serves for both directions.
Vector2 ShadowPixels() {
    const float size = float(S().shadows.Map()->Width());
    return {size, size};
}

/// Returns the light that casts them, if any does.
const Light* GatherShadows(const Camera& camera) {
    State& s = S();
    const Quality& q = Quality::Current();
    const Light* sun = Lighting::Sun();
    s.frame.shadow = {};
    if (!camera.HasShadows() || !sun || sun->ShadowStrength() <= 0 || q.shadows == Quality::Shadows::Off ||
        q.shadowDistance <= 0)
        return nullptr;
    s.shadows.Reserve();
    s.shadows.Fit(ViewOf(camera), sun->Sceneling()->Rotation(), q.shadowDistance, Environment::Current().groundHeight);
    // The caster planes are fitted to this camera. They are left out when another camera reads the
    // same map, since its shadows may come from casters that these planes would reject.
    Gather(s.nearCasters, s.shadows.NearView(),
           {.planes = SharesShadows(camera) ? std::span<const Plane>() : s.shadows.CasterPlanes(),
            .pixels = ShadowPixels()});
    return sun;
}

void DrawShadows(const Light* sun) {
    if (!sun) return;
    State& s = S();
    const auto draw = [](const DrawList& casters, const View& view) {
        Drawing::UseView(view);
        casters.Submit(0, LastQueue);
    };
    s.shadows.UseNear();
    draw(s.nearCasters, s.shadows.NearView());
    // The far map is drawn in parts until BeginFarPart returns a negative number. One list serves
    // for all of them, because each part is submitted before the next is gathered.
    for (int part; (part = s.shadows.BeginFarPart()) >= 0;) {
        Gather(s.farCasters, s.shadows.FarView(),
               {.pixels = ShadowPixels(), .part = part, .parts = ShadowMap::FarParts, .leavesOutMoving = true});
        draw(s.farCasters, s.shadows.FarView());
    }
    if (Device::IsSoftware()) DeviceState::Flush(); // filled while the camera's view is placed
    s.shadows.Fill(s.frame);
    s.frame.shadow.x = sun->ShadowStrength();
    s.frame.shadow.y = ShadowMap::Taps();
}

// Rounds the edges and not the size, so that neighbouring areas meet without a gap or an overlap.
// On a width of 101, the left half covers 0 to 51 and the right half starts at 51 with a width of
// 50.
Rect InPixels(const Rect& area, int width, int height) {
    const float x = std::round(area.x * float(width)), y = std::round(area.y * float(height));
    return {x, y, std::round((area.x + area.width) * float(width)) - x,
            std::round((area.y + area.height) * float(height)) - y};
}

/// Another camera draws over this one's picture.
bool IsContinued(const Camera& camera) {
    static List<Ref<Camera>> cameras;
    Camera::FindAll(cameras);
    return std::ranges::any_of(cameras.Span(), [&](const Ref<Camera>& other) {
        return other.Get() != &camera && other->BackgroundKind() == Camera::Background::Nothing &&
               other->Target() == camera.Target();
    });
}

/// Where a camera's picture goes.
struct Frame {
    Rect target;            ///< on the screen, or in the camera's texture
    Rect drawn;             ///< the same, or in the texture that it is drawn into first
    bool isFilled, isApart; ///< it hides what cameras before it drew; it has a texture of its own first

    explicit Frame(const Camera& camera) {
        const Quality& q = Quality::Current();
        const Held<Texture> into = camera.Target();
        const Camera::Background background = camera.BackgroundKind();
        isFilled = background == Camera::Background::Sky || background == Camera::Background::Color;
        target = drawn = InPixels(camera.Area(), into ? into->Width() : std::max(1, Window::Width()),
                                  into ? into->Height() : std::max(1, Window::Height()));
        // A camera that draws over others keeps scale 1, since their picture is first copied into
        // its texture pixel for pixel. One that shows a canvas keeps the full resolution too.
        const bool hasOwnScale = isFilled && !(Drawing::ShowsCanvas && Drawing::ShowsCanvas(camera));
        const float scale = hasOwnScale ? Clamp(q.ResolutionScale(), 0.25f, 2) : 1;
        isApart = camera.HasDepthTexture() || PostProcessChain::NeedsPicture(camera.Effects()) ||
                  (isFilled && (q.antiAliasing > 1 || q.SmoothsEdges() || scale != 1));
        // The texture of its own starts at the origin, wherever the target lies. A target of 1920
        // by 1080 at scale 0.75 is drawn at 1440 by 810; the lower limit of 1 avoids an empty
        // texture.
        if (isApart)
            drawn = {0, 0, std::max(1.0f, std::floor(target.width * scale)),
                     std::max(1.0f, std::floor(target.height * scale))};
    }
};

// The occlusion buffer must be drawn before Gather, which culls against it. It can be reused for
// the next view afterwards, because Gather finishes the list before it returns.
void GatherView(DrawList& list, const View& view) {
    Lighting::GatherLamps(view);
    S().occlusion.Draw(view);
    RendererRegistry::Limits limits{.occlusion = &S().occlusion, .distance = FadeDistance(view)};
    const Rect drawn = Frame(*view.camera).drawn;
    // The pixel size stays zero with several samples per pixel, which tells the list that it is
    // not known.
    if (Quality::Current().antiAliasing <= 1) limits.pixels = {drawn.width, drawn.height};
    Gather(list, view, limits);
}

// Draws one camera from culling to its last stage. The order is: clear, opaque queues, sky, depth
// copy, transparent queues, then effects into the final target, with stages called in between. It
// may be entered again from one of those stages.
void DrawCamera(const Camera& camera) {
    State& s = S();
    FrameStats& figures = Device::Figures();
    Watch watch;
    const bool isAhead = s.ahead.camera == &camera;
    const View own = isAhead ? View() : ViewOf(camera), &view = isAhead ? s.ahead.view : own;
    // Restores on leaving what a nested camera would otherwise change for the outer one: the stack
    // of views and the shadow values, which are cleared below for a camera without shadows.
    const struct Inside {
        Vector4 shadow = S().frame.shadow;
        explicit Inside(const View& view) { S().views.push_back(&view); }
        ~Inside() { S().views.pop_back(), S().frame.shadow = shadow; }
    } inside(view);
    if (!camera.HasShadows()) s.frame.shadow = {};
    // There is one list for each nesting depth: the outermost camera uses index 0, a camera drawn
    // from its stage index 1.
    if (s.cameraLists.size() < s.views.size()) s.cameraLists.resize(s.views.size());
    DrawList& list = isAhead ? s.ahead.list : s.cameraLists[s.views.size() - 1];
    if (isAhead) {
        // The list culled ahead serves once. If the same camera is rendered again, also from one
        // of its own stages, it gathers into a list for its depth and leaves this one alone.
        s.ahead.camera = nullptr;
        Lighting::GatherLamps(view); // other cameras may have had theirs since
    } else {
        GatherView(list, view);
    }
    figures.cullMilliseconds += watch.Lap();

    const Held<Texture> into = camera.Target();
    const ImageEffects& effects = camera.Effects();
    const Camera::Background background = camera.BackgroundKind();
    const Frame frame(camera);
    const bool isFilled = frame.isFilled, isApart = frame.isApart;
    const Rect finalArea = frame.target, area = frame.drawn;
    const DrawTarget finalTarget{.color = into.Get(), .area = finalArea};

    DrawTarget target = finalTarget;
    Held<Texture> picture, depth;
    if (isApart) {
        picture = TargetPool::Take({.width = int(area.width),
                                    .height = int(area.height),
                                    .hasDepth = true,
                                    .samples = isFilled ? Quality::Current().antiAliasing : 0});
        target = {.color = picture.Get(), .area = area};
        if (!isFilled) Device::Copy(finalTarget, target); // what the cameras before it drew
    }
    Device::SetTarget(target);
    Drawing::UseView(view, effects);
    if (background == Camera::Background::Color)
        Device::Clear(camera.BackgroundColor());
    else if (background != Camera::Background::Nothing || isApart)
        Device::Clear({});
    // The new texture has no depth from earlier cameras, so it is brought in after the clear,
    // which must not come later.
    if (background == Camera::Background::Nothing && isApart)
        Device::CopyDepth(finalTarget, target); // theirs hides what lies behind it
    CallStages(CameraStage::BeforeOpaque, view, target);
    list.Submit(0, SkyQueue);
    if (background == Camera::Background::Sky) Sky::Draw(s.frame);
    // Copied once the opaque queues are drawn, so that later stages and transparent materials can
    // read this depth while the target's own is still in use for testing. Frame gives a camera
    // with a depth texture a picture of its own, so picture is set here.
    if (isApart && camera.HasDepthTexture()) {
        static const Name name = "_DepthTexture";
        depth =
            TargetPool::Take({.width = picture->Width(), .height = picture->Height(), .format = TextureFormat::Depth});
        Device::CopyDepth(target, {.depth = depth.Get()});
        ShaderValues::Global().SetTexture(name, depth);
    }
    CallStages(CameraStage::AfterOpaque, view, target);
    list.Submit(SkyQueue, LastQueue);
    CallStages(CameraStage::AfterTransparent, view, target);
    figures.worldMilliseconds += watch.Lap();

    if (isApart) {
        // The final target needs this depth when cameras share it: one that continues the picture
        // must be hidden by what was drawn here. It goes through a depth texture made without a
        // sample count, as the picture may have several samples per pixel.
        if (background == Camera::Background::Nothing || IsContinued(camera)) {
            const Held<Texture> single = TargetPool::Take(
                {.width = picture->Width(), .height = picture->Height(), .format = TextureFormat::Depth});
            Device::CopyDepth(target, {.depth = single.Get()});
            Device::CopyDepth({.depth = single.Get()}, finalTarget);
        }
        picture->Resolve();
        // The picture covers the screen exactly, without an offset or scaling.
        const bool isWhole = !into && finalArea == Rect{0, 0, float(picture->Width()), float(picture->Height())};
        // Composition may wait only while nothing else needs the finished screen: no camera draws
        // over it and the effects permit it. Otherwise it happens now, before the glow and the
        // last stages draw on the target.
        if (Device::IsSoftware() && isWhole && isFilled && !IsContinued(camera) && PostProcessChain::CanWait(effects))
            PostProcessChain::ComposeLater(picture, finalTarget);
        else
            PostProcessChain::Compose(effects, picture, finalTarget, finalArea);
    }
    if (isFilled) PostProcessChain::AddGlow(effects, finalTarget, finalArea);
    figures.effectMilliseconds += watch.Lap();
    CallStages(CameraStage::AfterEffects, view, finalTarget);
    Device::SetTarget();
}

bool s_HasPicture = false; ///< drawn and not shown yet
Watch s_AfterWorld;        ///< canvases are drawn meanwhile

// Swaps at most once per drawn frame, since the flag is cleared on entry, and then waits to keep
// to the chosen frame rate. Without a window there is no waiting.
void Present() {
    if (!std::exchange(s_HasPicture, false)) return;
    DeviceState::SettleScreen();
    Window::Swap();
    if (Window::IsHeadless()) return;
    static double next = 0, start = Time::SinceStart();
    static FrameRateKeeper keeper;
    const double now = Time::SinceStart();
    // Measured from the end of the last wait, so the pause below does not count as work.
    keeper.Add(float(now - start));
    if (const int rate = Quality::Current().frameRate; rate > 0) {
        // The schedule advances by one interval but may lag behind by no more than one. At 50
        // frames per second, with the last time at 1.000: if now is 1.010 the next is 1.020 and it
        // sleeps 10 ms; if now is 1.300 it becomes 1.280, so there is no sleep, and no long burst
        // of frames to catch up.
        next = std::max(next + 1.0 / rate, now - 1.0 / rate);
        if (next > now) std::this_thread::sleep_for(std::chrono::duration<double>(next - now));
    }
    start = Time::SinceStart();
}

// Opens the frame's drawing. Near casters and the main camera's view are gathered before any
// shadow is drawn, which leaves the processor's culling work in front of the wait for the last
// frame.
const AtPhase s_Shadows(Phase::Shadows, "shadows", [](float) {
    Watch watch;
    BeginFrame();
    S().frame.shadow = {};
    static List<Ref<Camera>> cameras;
    WarmUp::BeforeDrawing();
    // Without a camera no sun is returned and nothing is culled ahead, so shadows cost nothing
    // while the world is hidden.
    const bool isSuspended = WarmUp::IsSuspended() || S().isCovered;
    Ref<Camera> camera = isSuspended ? Ref<Camera>() : Camera::Main();
    if (!camera && !isSuspended) { // whichever draws first, in a scene without a main one
        Camera::FindAll(cameras);
        if (!cameras.IsEmpty()) camera = cameras[0];
    }
    const Light* sun = camera ? GatherShadows(*camera) : nullptr;
    Device::Figures().shadowMilliseconds += watch.Lap();
    Seen& ahead = S().ahead;
    ahead.camera = nullptr; // the last one may be gone without having been drawn
    // Just the main camera is culled ahead. A substitute picked above gets its shadows here but
    // gathers its view in DrawCamera.
    if (camera && camera == Camera::Main()) {
        ahead.view = ViewOf(*camera);
        GatherView(ahead.list, ahead.view);
        ahead.camera = camera.Get();
    }
    Device::Figures().cullMilliseconds += watch.Lap();
    // A software rasteriser's threads finish a frame while the next one is simulated and culled, and its shadows are
    // placed. Only then `Present` smooths its edges, as the driver waits for a picture before it reads it.
    if (Device::IsSoftware()) DeviceState::FinishLastFrame();
    DrawShadows(sun);
    if (Device::IsSoftware()) Present();
    Device::Figures().shadowMilliseconds += watch.Lap();
});

const AtPhase s_World(Phase::Draw, "world", [](float) {
    static List<Ref<Camera>> cameras;
    Camera::FindAll(cameras);
    if (WarmUp::IsSuspended() || S().isCovered) cameras.Clear();
    Device::SetTarget();
    // If no camera draws to the screen, it is cleared here, since nothing else in this phase's
    // camera loop would cover the last picture.
    if (std::ranges::none_of(cameras.Span(), [](const Ref<Camera>& camera) { return !camera->Target(); }))
        Device::Clear(Color::Black);
    // A camera's callbacks may destroy another camera, so each reference is tested just before its
    // turn.
    for (int i = 0; i < cameras.Count(); ++i)
        if (const Ref<Camera> camera = cameras[i]) Profiled(camera.Get(), "drawing", [&] { DrawCamera(*camera); });
    RendererRegistry::All().NotifyVisibility();
    // The time is thrown away: this restarts the watch, so that the end of drawing measures what
    // was drawn after the world.
    s_AfterWorld.Lap();
});

/// Frames that are not drawn clear theirs too.
const AtPhase s_AfterDrawing(Phase::Sound, "draws for one frame", [](float) { S().once.clear(); }, -1000);

// Its high order places it after the world and the canvases. Setting the flag is what lets Present
// swap this picture.
const AtPhase s_EndOfDrawing(
    Phase::Draw, "end of drawing",
    [](float) {
        Device::Figures().canvasMilliseconds = s_AfterWorld.Lap();
        TargetPool::EndFrame();
        Device::EndFrame();
        s_HasPicture = true;
        if (Device::IsSoftware()) DeviceState::Flush();
    },
    10000);

/// A finished frame is shown at the start of the next one: what was drawn can be read until then, and the devices are
/// read right after the wait for the screen.
const AtPhase s_Present(
    Phase::Input, "present",
    [](float) {
        // With a software rasteriser the shadow phase presents instead, which leaves the driver
        // more time. While the loop is frozen the picture is shown here in that case too.
        if (s_HasPicture && (!Device::IsSoftware() || Services::IsLoopFrozen())) Present();
    },
    -1000);

}

// Entries without a mesh or material are dropped, because CollectOnce uses both unchecked. The
// main camera's list is finished in the shadow phase, so a draw submitted after that is not in it.
void Drawing::Submit(Once once) {
    if (once.mesh && once.material) S().once.push_back(std::move(once));
}

// Inserts before the first stage of a higher order, so stages of equal order run in the order they
// were added. With orders 0, 0 and 5, a new 0 becomes the third.
void Drawing::AddStage(CameraStage stage, std::string name, std::function<void(const View&)> call, int order) {
    auto& stages = S().stages;
    const auto next = std::ranges::find_if(stages, [&](const auto& other) { return other->order > order; });
    stages.insert(next, std::make_shared<const Stage>(Stage{std::move(name), stage, order, std::move(call)}));
}

void Drawing::SetCovered(bool isCovered) { S().isCovered = isCovered; }

// Meaningful while a stage runs; CallStages puts the previous value back afterwards.
DrawTarget Drawing::CameraTarget() { return S().stageTarget; }

void Drawing::AddCollector(std::string name, std::function<void(DrawList&, const View&)> call) {
    S().collectors.push_back(std::make_shared<const Collector>(Collector{std::move(name), std::move(call)}));
}

// Removes every stage and collector of this name, as names need not be unique.
void Drawing::Remove(std::string_view name) {
    std::erase_if(S().stages, [&](const auto& entry) { return entry->name == name; });
    std::erase_if(S().collectors, [&](const auto& entry) { return entry->name == name; });
}

const Held<Material>& Drawing::DefaultMaterial() {
    static const Held<Material>& material = *new Held<Material>(NewAsset<Material>("World", Shader::Find("World")));
    return material;
}

// The target must be set before this call, because the screen size is read from the device's
// current one.
void Drawing::UseView(const View& view, const ImageEffects& effects) {
    FrameBlock& f = S().frame;
    // Culling, shadow cascades and the sky keep the plain frustum.
    f.viewProjection = view.camera && !view.isShadow ? view.camera->Clipped(view.viewProjection) : view.viewProjection;
    f.view = view.view;
    // Taken from the plain matrix and not the clipped one, whose depth differs when a clip plane
    // is in use.
    f.fromClip = view.viewProjection.Inverse();
    f.eye = {view.position, view.isOrthographic ? 0.0f : 1.0f};
    f.forward = {view.rotation * Vector3::Forward, 0};
    f.fog.w = 1 / FadeDistance(view);
    const float width = float(Device::TargetWidth()), height = float(Device::TargetHeight());
    f.screen = {width, height, 1 / width, 1 / height};
    const Vector4 tint = ToLight(effects.tint);
    const float e = effects.exposure;
    f.grading = {tint.x * e, tint.y * e, tint.z * e, 0};

    // On the screen a clip plane opens a wall, and figures there stay whole. In the picture of a portal it cuts them
    // too.
    constexpr float Squeezed = 0.05f; // metres of depth
    const bool isOpened = f.viewProjection != view.viewProjection && view.camera == Camera::Main().Get();
    // The sum of the z and w rows is a plane equation, so the length of its first three numbers is
    // how much z + w changes per metre along its normal. With a length of 2, the 0.05 m below
    // become 0.1 in clip space.
    const auto depth = [&](int i) { return f.viewProjection.columns[i].z + f.viewProjection.columns[i].w; };
    f.grading2 = {effects.saturation, effects.contrast,
                  isOpened ? Squeezed * Vector3{depth(0), depth(1), depth(2)}.Length() : 0, 0};
    DeviceState::UseFrame(f);
}

// Changes a copy, so the shared frame block keeps the camera's values and CallStages can hand them
// back. Fog, screen size and grading stay as the camera set them.
void Drawing::UseMatrices(const Matrix4& view, const Matrix4& projection) {
    FrameBlock f = S().frame; // the camera's own come back after its stage
    const Matrix4 back = view.Inverse();
    f.view = view;
    f.viewProjection = projection * view;
    f.fromClip = f.viewProjection.Inverse();
    // The last element of a perspective projection is 0 and that of an orthographic one 1, so the
    // flag is 1 for perspective, as in UseView.
    f.eye = {back.Translation(), projection.columns[3].w == 0 ? 1.0f : 0.0f};
    // The view matrix looks along minus Forward, hence the sign.
    f.forward = {-back.Direction(Vector3::Forward).Unit(), 0};
    DeviceState::UseFrame(f);
}

// Draws at once, outside any list, with one instance per matrix. With submeshes above 1, the ones
// after the first join the same draw call.
void Drawing::DrawNow(const Mesh& mesh, int submesh, const Material& material, int pass,
                      std::span<const Matrix4> matrices, const ShaderValues* values, int submeshes) {
    if (matrices.empty() || mesh.positions.empty()) return;
    static std::vector<DrawList::Instance> instances;
    static const Held<GraphicsBuffer>& buffer = *new Held<GraphicsBuffer>(
        NewAsset<GraphicsBuffer>("Instances", GraphicsBuffer::Kind::Vertices, 64, int(sizeof(DrawList::Instance))));
    instances.clear();
    for (const Matrix4& matrix : matrices) instances.push_back(DrawList::InstanceOf(matrix, material));
    buffer->Replace(std::as_bytes(std::span(instances)));
    Draw draw{.material = &material, .pass = pass, .block = values, .layout = &DrawList::Layout(false)};
    mesh.Upload().Fill(draw, mesh, submesh);
    // Lengthens the first submesh's index range, so the submeshes must lie one after another in
    // the index buffer. With submesh 1 and submeshes 3, the counts of 2 and 3 are added.
    for (int next = submesh + 1; next < submesh + submeshes; ++next) draw.count += int(mesh.submeshes[next].indexCount);
    draw.streams[1] = buffer.Get();
    draw.instances = int(matrices.size());
    // Declared outside the condition because the draw keeps a pointer to it until it is submitted.
    RenderState mirrored;
    if (material.Shader() && DrawList::IsMirrored(matrices[0])) { // the others are the same
        mirrored = DrawList::MirroredState(material, pass);
        draw.state = &mirrored;
    }
    Device::Submit(draw);
}

// The source goes into values that override the material's, so the material itself is not changed.
// The previous target is set again afterwards, so a stage can call this in the middle of its work.
void Drawing::Blit(const Held<Texture>& from, const DrawTarget& to, const Material* material, int pass) {
    static const Held<Material>& copy = *new Held<Material>(NewAsset<Material>("Copy", Shader::Find("Copy")));
    ShaderValues values;
    static const Name source = "_MainTex";
    values.SetTexture(source, from);
    const DrawTarget before = Device::CurrentTarget();
    Device::SetTarget(to);
    Device::Fill(material ? *material : *copy, pass, &values);
    Device::SetTarget(before);
}

void Drawing::Render(const Camera& camera) {
    // A view on the stack means that a camera is being drawn. The nested one then overwrites the
    // frame block and the lamps, so both are put back for the outer view.
    if (!S().views.empty()) { // poses and shadows are those of the frame that is being drawn
        const FrameBlock before = S().frame;
        DrawCamera(camera);
        S().frame = before;
        Lighting::GatherLamps(*S().views.back());
        return;
    }
    BeginFrame();
    // What was culled ahead dates from before this BeginFrame, so it is dropped and the main
    // camera gathers anew when its turn comes.
    S().ahead.camera = nullptr;
    DrawShadows(GatherShadows(camera));
    DrawCamera(camera);
}

}
