/*
 * Drives the voxel lighting features through three phases of the engine loop. `Init` loads the
 * settings and adds the steps, but the features themselves start only once frames are being drawn.
 * After that the update phase decides whether the system runs in this frame, and the two later
 * phases follow that decision. Changing the quality disposes the features of the old settings
 * before those of the new ones start. All of it works on one shared state.
 */
#include "world/rendering/voxel/VoxelRenderingSystem.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Device.h"
#include "foundation/app/startup/AppInitMethod.h"
#include "world/rendering/voxel/VoxelRenderingFeature.h"

namespace Zt::VoxelRendering {

using engine::Device, engine::Held, engine::Log, engine::Ref, engine::Shader;

namespace {

constexpr const char* StepName = "VoxelRenderingSystem";
constexpr int InitOrder = -50;

struct SystemState {
    Held<VoxelVolumeSettings> settings;
    Held<VoxelRenderingSystemGlobalSettings> globalSettings;
    std::optional<VoxelRenderingSupport> support; ///< empty until a device has been asked
    Ref<engine::Camera> camera;
    engine::Event<> afterUpdate, preLateUpdate, beforeRendering;
    std::optional<int64_t> lastDrawnFrame;
    // Features are waiting for the first drawn frames; `AfterUpdate` starts them.
    bool isInitializationPending = false;
    bool isRunningThisFrame = false; ///< the three phases run together or not at all
};

// Created on first use, so it is ready even during static initialisation, and never destroyed, so
// it outlives whatever runs at exit.
SystemState& State() {
    static SystemState& state = *new SystemState;
    return state;
}

// True in the frame that was drawn and the one after. If frame 10 was the last one drawn, 11 still
// counts and 12 doesn't.
bool IsDrawing() { return State().lastDrawnFrame && engine::Time::Frame() - *State().lastDrawnFrame <= 1; }

/// A feature that throws is reported. Before rendering those after it still run; in the other phases it ends the phase.
void RunPhase(engine::Event<>& event, void (VoxelRenderingFeature::*call)(VoxelVolumeSettings&)) {
    // A copy of its own: the list being walked stays alive even if a feature or listener switches
    // the settings.
    const Held<VoxelVolumeSettings> settings = State().settings;
    if (!settings) return;
    // Listeners come before the features, and run even if the list is empty.
    event.Raise();
    for (const Held<VoxelRenderingFeature>& feature : settings->features) {
        if (!feature) continue;
        try {
            (*feature.*call)(*settings);
        } catch (const std::exception& error) {
            Log::Error("{0} Feature did not work as intended!\n{1}", feature->Name(), error.what());
            // The address of the event tells which phase this is.
            if (&event != &State().beforeRendering) throw;
            Log::CountFailure();
        }
    }
}

// Registers the start-up step while static objects are initialised, with no call from elsewhere.
const bool s_IsSystemRegistered = (VoxelRenderingSystem::RegisterSystem(), true);

}

// Returns what the interface allows as a set of bits; `EvaluateSupport` narrows it down by the
// device's capabilities. An unlisted interface gives 0, which means no support.
int GraphicsVoxelRenderingSupport(GraphicsApi api) {
    switch (api) {
    case GraphicsApi::Direct3D11:
    case GraphicsApi::Direct3D12:
    case GraphicsApi::Vulkan:
    case GraphicsApi::Switch:
        return int(VoxelRenderingSupport::Textures) | int(VoxelRenderingSupport::StructuredBuffers);
    case GraphicsApi::OpenGLES3:
    case GraphicsApi::Metal:
    case GraphicsApi::OpenGLCore: return int(VoxelRenderingSupport::Textures);
    default: return 0;
    }
}

DeviceCapabilities DeviceCapabilities::OfDevice() {
    // A driver with storage buffers in all stages is of the desktop class, and counts as one.
    const bool isFull = Device::Interface() == engine::GraphicsInterface::FullES3;
    return {.api = isFull ? GraphicsApi::Vulkan : GraphicsApi::OpenGLES3,
            .hasCompute = Device::LargestGroup() > 0,
            .has3DTextures = true,
            .writesRGBA8 = Device::CanStore(engine::TextureFormat::RGBA8),
            .writesR8 = Device::CanStore(engine::TextureFormat::R8)};
}

void VoxelRenderingSystem::RegisterSystem() { App::AppInitMethod::RegisterInit(&Init, InitOrder); }

// Can run again: the old features are disposed and the old steps removed first, so no phase calls
// the system twice. If the device isn't open yet, support is worked out later by
// `InitializeFeatures`.
void VoxelRenderingSystem::Init() {
    DisposeSystems();
    if (Device::IsOpen()) EvaluateSupport();
    engine::Loop::Remove(StepName);
    RegisterNewSystem(engine::Phase::AfterFrame, &AfterUpdate);
    RegisterNewSystem(engine::Phase::BeforeLate, &PreLateUpdate);
    RegisterNewSystem(engine::Phase::AfterSkin, &BeforeRendering);
    InitializeDefaultGlobalSettings();
    // `DisposeSystems` has cleared the last drawn frame, so this only sets the shader quality and
    // marks the features as pending.
    InitializeFeatures();
    // A static, so repeated calls subscribe once.
    [[maybe_unused]] static const bool isSubscribed = (engine::Loop::OnQuit("voxel lighting", &DisposeSystems), true);
}

void VoxelRenderingSystem::RegisterNewSystem(engine::Phase phase, void (*step)()) {
    engine::Loop::Add(phase, StepName, [step](float) { step(); });
}

void VoxelRenderingSystem::DisposeSystems() {
    // Has to come before the settings are dropped, because the features are reached through them.
    // The camera and the event listeners stay.
    DisposeFeatures();
    SystemState& state = State();
    state.settings = {};
    state.globalSettings = {};
    state.support.reset();
    state.lastDrawnFrame.reset();
}

void VoxelRenderingSystem::EvaluateSupport() { EvaluateSupport(DeviceCapabilities::OfDevice()); }

void VoxelRenderingSystem::EvaluateSupport(const DeviceCapabilities& device) {
    using enum VoxelRenderingSupport;
    // Compute and writable RGBA8 are the minimum for either way. For example, Vulkan with
    // everything present gives `StructuredBuffers`, without writable R8 it drops to `Textures`,
    // and without writable RGBA8 it is `Unsupported`.
    const int bits = device.hasCompute && device.writesRGBA8 ? GraphicsVoxelRenderingSupport(device.api) : 0;
    const bool hasVolumes = bits & int(StructuredBuffers) && device.has3DTextures && device.writesR8;
    SetSupport(hasVolumes ? StructuredBuffers : bits & int(Textures) ? Textures : Unsupported);
}

VoxelRenderingSupport VoxelRenderingSystem::Support() {
    return State().support.value_or(VoxelRenderingSupport::Unsupported);
}

void VoxelRenderingSystem::SetSupport(VoxelRenderingSupport support) {
    State().support = support;
    // Keeps the shaders in line with the chosen way: the atlas is used for `Textures` only.
    Shader::SetGlobalKeyword("_Zt_LIGHTSMAP_ATLAS", support == VoxelRenderingSupport::Textures);
}

void VoxelRenderingSystem::InitializeDefaultGlobalSettings() {
    SystemState& state = State();
    state.globalSettings = VoxelRenderingSystemGlobalSettings::GetGlobalSettings();
    // Settings that are already chosen are kept; otherwise the last entry of the list is the
    // default.
    if (state.settings || !state.globalSettings) return;
    if (const auto& list = state.globalSettings->Settings(); !list.IsEmpty()) state.settings = list.Last();
}

void VoxelRenderingSystem::SetGlobalSettingsFromPath(std::string_view path) {
    // Replaces the list to choose from; the settings in use stay until `SetSettingsQuality` is
    // called.
    State().globalSettings = VoxelRenderingSystemGlobalSettings::GetGlobalSettingsFromPath(path);
}

void VoxelRenderingSystem::SetSettingsQuality(int quality) {
    SystemState& state = State();
    // Out-of-range values are ignored: a list of three takes 0 to 2.
    if (!state.globalSettings || quality < 0 || quality >= state.globalSettings->Settings().Count()) return;
    // Disposing walks the current settings, so it must happen before they are replaced.
    DisposeFeatures();
    state.settings = state.globalSettings->Settings()[quality];
    InitializeFeatures();
}

const Held<VoxelVolumeSettings>& VoxelRenderingSystem::Settings() { return State().settings; }

void VoxelRenderingSystem::SetShaderQuality(ShaderQuality quality) {
    if (quality == ShaderQuality::High || quality == ShaderQuality::Low)
        Shader::SetGlobalKeyword("DN_SHADER_QUALITY_HIGH", quality == ShaderQuality::High);
}

void VoxelRenderingSystem::InitializeFeatures() {
    SystemState& state = State();
    const Held<VoxelVolumeSettings> settings = state.settings;
    if (!settings) return;
    SetShaderQuality(settings->shaderQuality);
    // Without a recently drawn frame the start is put off. `AfterUpdate` calls this again once
    // drawing has begun, and the flag then becomes false.
    state.isInitializationPending = !IsDrawing();
    if (state.isInitializationPending) return;
    if (!state.support) EvaluateSupport();
    for (int i = 0; i < settings->features.Count(); ++i) {
        const Held<VoxelRenderingFeature> feature = settings->features[i];
        if (!feature) {
            Log::Error("[VoxelRenderingSystem::InitializeFeatures] Feature {0} is missing or null!", i);
            continue;
        }
        // A feature that fails to start is logged, and those after it still get their turn.
        try {
            feature->Initialize(settings);
        } catch (const std::exception& error) {
            Log::Error("[VoxelRenderingSystem::InitializeFeatures] Feature '{0}' Initialization Failed!\n{1}",
                       feature->featureName(), error.what());
        }
    }
}

void VoxelRenderingSystem::DisposeFeatures() {
    // Cancels a start that is still waiting, so the old features can't come up after being
    // disposed.
    State().isInitializationPending = false;
    if (!State().settings) return;
    try {
        for (const Held<VoxelRenderingFeature>& feature : State().settings->features)
            if (feature) feature->Dispose();
    } catch (const std::exception& error) {
        Log::Error("[VoxelRenderingSystem] Features Deinitialization Failed!\n{0}", error.what());
        // The features after the failing one aren't reached, and the caller stops as well:
        // `SetSettingsQuality` then keeps its old settings.
        throw;
    }
}

Ref<engine::Camera> VoxelRenderingSystem::CurrentCamera() { return State().camera; }
void VoxelRenderingSystem::SetCurrentCamera(const Ref<engine::Camera>& camera) { State().camera = camera; }

engine::Event<>& VoxelRenderingSystem::OnAfterUpdateEvent() { return State().afterUpdate; }
engine::Event<>& VoxelRenderingSystem::OnPreLateUpdateEvent() { return State().preLateUpdate; }
engine::Event<>& VoxelRenderingSystem::OnBeforeRenderingEvent() { return State().beforeRendering; }

void VoxelRenderingSystem::AfterUpdate() {
    SystemState& state = State();
    // Decided once per frame. In the very first drawn frame this is still false, because
    // `BeforeRendering` hasn't recorded a frame yet; the features start in the next one.
    state.isRunningThisFrame = state.camera && IsDrawing();
    if (!state.isRunningThisFrame) return;
    if (state.isInitializationPending) InitializeFeatures();
    OnAfterUpdate();
}

void VoxelRenderingSystem::PreLateUpdate() {
    // The camera is asked for again, since it may have been taken away since the update phase.
    if (State().isRunningThisFrame && State().camera) OnPreLateUpdate();
}

void VoxelRenderingSystem::BeforeRendering() {
    // Recorded even when the system isn't running; otherwise `IsDrawing` would never become true
    // and the features would never start.
    State().lastDrawnFrame = engine::Time::Frame();
    if (State().isRunningThisFrame && State().camera) OnBeforeRendering();
}

void VoxelRenderingSystem::OnAfterUpdate() { RunPhase(State().afterUpdate, &VoxelRenderingFeature::OnAfterUpdate); }

void VoxelRenderingSystem::OnPreLateUpdate() {
    RunPhase(State().preLateUpdate, &VoxelRenderingFeature::OnPreLateUpdate);
}

void VoxelRenderingSystem::OnBeforeRendering() {
    RunPhase(State().beforeRendering, &VoxelRenderingFeature::OnBeforeRendering);
}

}
