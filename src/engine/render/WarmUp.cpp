/*
 * Gets shader programs finished before real drawing needs them, by issuing draws of next to
 * nothing with the same materials, passes and keywords. A loaded scene raises `Asked`; listeners
 * answer with `Add`, which puts jobs into the shared `s_ToCompile`. A new active scene waits in
 * `s_NewScene` until `BeforeDrawing` asks for it, unless `Suspend` came first: then repeated calls
 * of `Resume` fill the queue once and work it off in slices.
 */
#include "engine/render/WarmUp.h"

#include "engine/loop/Loop.h"
#include "engine/render/Camera.h"
#include "engine/render/CompileQueue.h"
#include "engine/render/CpuSkinning.h"
#include "engine/render/DeviceState.h"
#include "engine/render/DrawList.h"
#include "engine/render/Drawing.h"
#include "engine/render/FrameBlock.h"
#include "engine/render/Light.h"
#include "engine/render/PostProcessChain.h"
#include "engine/render/ShadowMap.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/Sky.h"
#include "engine/render/TargetPool.h"
#include "engine/scene/Scene.h"

namespace engine {
namespace {

CompileQueue s_ToCompile;
Ref<Scene> s_NewScene; ///< its shaders are still to be compiled
// Holds one wish of `AskAgain`: if several listeners ask in the same round, the last one counts.
std::optional<Quality> s_Later;
// `s_IsCompiling` notes that `Resume` has asked the listeners since the last `Suspend`.
// `IsCompiling()` goes by the progress of the queue instead.
bool s_IsSuspended = false, s_IsCompiling = false;

/// Light that counts as none, graded as the main camera will do it: that decides which programs are needed.
FrameBlock FrameToCompileFor() {
    FrameBlock frame{};
    const Ref<Camera> camera = Camera::Main();
    // Without a main camera the default effects decide on saturation and contrast.
    const ImageEffects effects = camera ? camera->Effects() : ImageEffects();
    frame.grading = {1, 1, 1, 1};
    frame.grading2 = {effects.saturation, effects.contrast, 0, 0};
    return frame;
}

/// Sky and image effects, over nothing.
void CompilePicture(CompileThreads* threads) {
    if (threads) return; // few and small
    const DrawTarget before = Device::CurrentTarget();
    const TextureInfo info{.width = 64, .height = 64, .hasDepth = true};
    const Held<Texture> world = TargetPool::Take(info), final = TargetPool::Take(info);
    const Rect area{0, 0, 64, 64};
    Device::SetTarget({.color = world.Get()});
    FrameBlock frame = FrameToCompileFor();
    DeviceState::UseFrame(frame);
    for (const float brightness : {0.0f, 1.0f}) { // with and without stars
        frame.skyTop.y = brightness;
        Sky::Draw(frame);
    }
    for (const float vignette : {0.0f, 1.0f}) // without and with effects
        PostProcessChain::Compose({.vignette = vignette}, world, {.color = final.Get()}, area);
    PostProcessChain::AddGlow({}, {.color = final.Get()}, area);
    if (Device::IsSoftware()) PostProcessChain::ComposeLater(world, {.color = final.Get()});
    DeviceState::SettleScreen();
    Device::SetTarget(before);
}

// What a draw is compiled for. Shadowed and Distant read the shadow map, the latter with one more
// keyword; Caster draws into it.
enum class Use : uint8_t { Unshadowed, Shadowed, Distant, Caster };

/// Drivers finish a program when it first draws: a triangle without size is enough.
void CompileFor(CompileThreads* threads, Use use, const Held<Material>& wanted, bool withBones, bool hasLamps) {
    // Made at the first call and never destroyed, so no destructor runs for it among those of
    // other statics at exit.
    static const Held<Mesh>& mesh = *new Held<Mesh>([] {
        const Held<Mesh> made = NewAsset<Mesh>("Nothing");
        made->positions.resize(3);
        made->weights.resize(3);
        made->indices = {0, 1, 2};
        return made;
    }());
    static const Name lamps = "LAMPS", skinned = "SKINNED", distant = "DISTANT";
    const bool isShadow = use == Use::Caster;
    // A caster with a plain shadow is compiled with the default material's shadow pass instead of
    // its own.
    const Held<Material>& material =
        isShadow && DrawList::HasPlainShadow(*wanted) ? Drawing::DefaultMaterial() : wanted;
    const Shader& shader = *material->Shader();
    Draw draw{
        .material = material.Get(), .pass = isShadow ? shader.ShadowPass() : 0, .layout = &DrawList::Layout(withBones)};
    // A negative pass means that the shader casts no shadow. This has to return before the target
    // is changed, since nothing would put it back.
    if (draw.pass < 0) return;
    const DrawTarget before = Device::CurrentTarget();
    const Held<Texture> target = TargetPool::Take({.width = 4, .height = 4, .hasDepth = true});
    ShadowMap& shadows = ShadowMap::Shared();
    // The map has to be reserved before the next line takes its texture as the depth target.
    if (use != Use::Unshadowed) shadows.Reserve();
    Device::SetTarget(isShadow ? DrawTarget{.depth = shadows.Map().Get()} : DrawTarget{.color = target.Get()});
    FrameBlock frame = FrameToCompileFor();
    // Caster gets 0 in the first component although it has reserved the map, because it writes the
    // map and does not read it.
    frame.shadow = {use == Use::Shadowed || use == Use::Distant ? 1.0f : 0.0f, ShadowMap::Taps(), 1, 1};
    DeviceState::UseFrame(frame);
    mesh->Upload().Fill(draw, *mesh, -1);
    draw.streams[1] = mesh->Upload().points.Get();
    draw.moreKeywords = withBones ? shader.KeywordBit(skinned) : 0;
    if (use == Use::Distant) draw.moreKeywords |= shader.KeywordBit(distant);
    const auto submit = [&] { threads ? threads->Add(draw) : Device::Submit(draw); };
    submit();
    // The variant with lamps comes on top of the one without, so this call then submits two draws
    // that differ in one keyword.
    if (hasLamps) {
        draw.moreKeywords |= shader.KeywordBit(lamps);
        submit();
    }
    Device::SetTarget(before);
}

/// What a scene shows is ready before it is drawn.
void AddScene(const Ref<Scene>& scene) {
    // `WarmUp::Add` requires a device, so without one there is nothing to ask for.
    if (!Device::IsOpen()) return;
    // Materials that agree in all of this share a program, and the first of them stands for the
    // rest. Two materials that differ only in a colour give one entry; the same material on a
    // plain and on a skinned mesh gives two.
    struct Look { // drivers finish a program anew for each way to blend
        const Shader* shader;
        uint32_t keywords;
        RenderState state;
        bool isSkinned;
        bool operator==(const Look&) const = default;
    };
    std::vector<Look> known;
    std::array<std::vector<Held<Material>>, 2> materials;
    const auto note = [&](const Held<Material>& material, bool isSkinned) {
        if (!material || !material->Shader()) return;
        const Shader& shader = *material->Shader();
        const Look look{&shader, material->KeywordBits(), material->State() ? *material->State() : shader.StateOf(0),
                        isSkinned};
        if (std::ranges::find(known, look) != known.end()) return;
        known.push_back(look);
        materials[isSkinned].push_back(material);
    };
    List<Ref<Renderer>> renderers;
    for (const Ref<Sceneling>& root : scene->Roots()) root->FindAllInChildren(renderers, true);
    for (const Ref<Renderer>& renderer : renderers) {
        // With skinning on the CPU, skinned renderers are noted as plain meshes.
        const bool isSkinned = renderer.Is<SkinnedRenderer>() && !CpuSkinning::IsWanted();
        if (renderer->Materials().IsEmpty()) note(Drawing::DefaultMaterial(), isSkinned);
        for (const Held<Material>& material : renderer->Materials()) note(material, isSkinned);
    }
    for (const bool isSkinned : {false, true}) WarmUp::Add(materials[isSkinned], isSkinned);
    if (Camera::Main()) s_ToCompile.Add(CompilePicture);
}

/// All listeners, also for what the scene will look like soon.
void Ask(const Ref<Scene>& scene) {
    // `Add` reads `Quality::Current()`, so a later quality is put in place globally for the length
    // of a round and the present one restored at the end.
    const Quality now = Quality::Current();
    WarmUp::Asked().Raise(scene);
    // The wish is taken out before the listeners run, so one of them may ask for yet another
    // round. A listener that asked in every round would keep this loop going for ever.
    while (const auto later = std::exchange(s_Later, {})) {
        Quality::Current() = *later;
        WarmUp::Asked().Raise(scene);
    }
    Quality::Current() = now;
}

// The initialiser does the registering, at program start. An additional scene is asked about as
// soon as it is loaded, the active one only before it is drawn or resumed.
const bool s_IsListening = [] {
    WarmUp::Asked().Add(AddScene);
    Loop::OnQuit("shaders to compile", [] { s_ToCompile.Clear(); });
    Scenes::Loaded().Add([](const Ref<Scene>& scene) {
        if (!Loop::IsDrawing()) return;
        if (scene != Scenes::Active()) return Ask(scene);
        s_NewScene = scene; // may suspend drawing until it is ready
        // A suspension left from the scene before does not carry over; whoever sets up the new
        // scene has to call `Suspend` after this.
        s_IsSuspended = false;
    });
    return true;
}();

}

Event<Ref<Scene>>& WarmUp::Asked() {
    // Built at the first call, so that listeners registered during static initialisation find it
    // in whatever order files are initialised.
    static Event<Ref<Scene>>& event = *new Event<Ref<Scene>>;
    return event;
}

void WarmUp::AskAgain(const Quality& later) { s_Later = later; }

void WarmUp::Suspend() {
    // Jobs left over are dropped, since `Resume` asks for the whole active scene anew.
    s_ToCompile.Clear();
    s_IsSuspended = true;
    s_IsCompiling = false;
}

float WarmUp::Resume() {
    if (!s_IsSuspended) return 1;
    // Where nothing is drawn or no device is open, the suspension ends at once and nothing is
    // compiled.
    if (Loop::IsDrawing() && Device::IsOpen()) {
        try {
            // The flag is set before the queue is filled, so later slices, and calls after an
            // exception, do not ask the listeners again.
            if (!std::exchange(s_IsCompiling, true)) s_ToCompile.Fill([] { Ask(Scenes::Active()); });
            s_ToCompile.Advance();
        } catch (...) {
            s_ToCompile.Clear(); // nobody goes on with it
            throw;
        }
        if (const float progress = s_ToCompile.Progress(); progress < 1) return progress;
    }
    // Forgotten here, or `BeforeDrawing` would ask about the same scene a second time.
    s_NewScene = {};
    s_IsSuspended = false;
    return 1;
}

bool WarmUp::IsSuspended() { return s_IsSuspended; }
bool WarmUp::IsCompiling() { return s_ToCompile.Progress() < 1; }

void WarmUp::BeforeDrawing() {
    // Taken out before asking, so each new scene is asked about once.
    if (s_NewScene && !s_IsSuspended) Ask(std::exchange(s_NewScene, {}));
}

// Queues one job for each material and use. With shadows on, a material seen Everywhere gets 4
// jobs, InShadow 3 (no Unshadowed) and NearInShadow 2 (Shadowed and Caster). With shadows off it
// gets 1, whatever `seen` says.
void WarmUp::Add(std::span<const Held<Material>> materials, bool withBones, Seen seen) {
    Device::Require();
    const bool hasShadows = Quality::Current().shadows != Quality::Shadows::Off;
    const bool hasLamps =
        std::ranges::any_of(Light::All(), [](const Light* light) { return light->LightKind() != Light::Kind::Sun; });
    for (const Use use : {Use::Unshadowed, Use::Shadowed, Use::Distant, Use::Caster}) {
        // Ending the loop here relies on Unshadowed standing first in the list.
        if (use != Use::Unshadowed && !hasShadows) break;
        if (use == Use::Unshadowed && hasShadows && seen != Seen::Everywhere) continue;
        if (use == Use::Distant && seen == Seen::NearInShadow) continue;
        // A job may run in a later frame, so it captures its own hold on the material, not the
        // caller's span. Whether there are lamps is settled now, not when it runs.
        for (const Held<Material>& material : materials)
            if (material && material->Shader())
                s_ToCompile.Add([=](CompileThreads* threads) {
                    CompileFor(threads, use, material, withBones, hasLamps && use != Use::Caster);
                });
    }
}

}
