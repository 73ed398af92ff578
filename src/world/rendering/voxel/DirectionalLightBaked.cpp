/*
 * Keeps the global lighting in step with one directional light and publishes the finished shadow
 * map to shaders. Each frame compares the light's direction with that of the last re-bake; once it
 * has turned far enough, the settings asset writes the shader values and `UpdatedLight` is called.
 * An enabled light also keeps a command buffer in a shared list, which a loop phase executes after
 * the shadows. The derived class follows the saved shadows option through delayed checks and asks
 * for a re-bake when it switches the quality.
 */
#include "world/rendering/voxel/DirectionalLightBaked.h"
#include "engine/loop/Loop.h"
#include "engine/render/CommandBuffer.h"
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/render/Shader.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"

ENGINE_DESCRIBE(App::DirectionalLightBakedBase) {
    ENGINE_FIELD(rebake);
    ENGINE_FIELD(sun);
    ENGINE_FIELD(enviromentSettings);
    ENGINE_FIELD(UpdateDeadZoneAngle);
    ENGINE_FIELD(textureSemanticName);
}
ENGINE_DESCRIBE(App::DirectionalLightBaked) { ENGINE_FIELD(forceShadow); }

namespace App {

using engine::Color, engine::Held, engine::Quality, engine::Ref, engine::ShaderValues, engine::Vector3;

namespace {

// A height on the unit sphere, so about 11.5 degrees below the horizon.
constexpr float LowestSunWithShadows = -0.2f;
constexpr float ShadowCheckDelay = 5;      ///< seconds
constexpr float OptionShadowDistance = 30; ///< metres

const engine::Name s_ShadowMapKeyword = "SHADOWS_SCREEN_PROCEDURAL";

// Allocated once and never destroyed, so a light that is torn down late during exit can still take
// its buffer out.
std::vector<Held<engine::CommandBuffer>>& AfterShadowMapCommands() {
    static auto& commands = *new std::vector<Held<engine::CommandBuffer>>;
    return commands;
}

// With shadows off no buffer runs, so the keyword keeps the false that `OnFrame` gave it.
const engine::AtPhase s_PublishShadowMap(engine::Phase::AfterShadows, "publish the shadow map", [](float) {
    if (Quality::Current().shadows == Quality::Shadows::Off) return;
    for (const auto& commands : AfterShadowMapCommands()) commands->Execute();
});

}

Ref<DirectionalLightBakedBase> DirectionalLightBakedBase::s_Instance;

DirectionalLightBakedBase::DirectionalLightBakedBase() = default;
DirectionalLightBakedBase::~DirectionalLightBakedBase() = default;

void DirectionalLightBakedBase::OnObjectEnabled() {
    sun = FindComponent<engine::Light>();
    if (!commandBuffer) commandBuffer = engine::NewAsset<engine::CommandBuffer>(textureSemanticName);
    // The lambda runs with the buffer, not now: it looks up the shadow map at each execution,
    // while the target name is fixed at recording. A changed `textureSemanticName` needs a rebuild
    // to take effect.
    commandBuffer->SetGlobal([name = engine::Name(textureSemanticName)](ShaderValues& global) {
        static const engine::Name shadowMap = "_ShadowMap";
        const Held<engine::Texture> map = global.GetTexture(shadowMap);
        if (global.GetTexture(name) != map) global.SetTexture(name, map);
    });
    commandBuffer->SetGlobalKeyword(s_ShadowMapKeyword, true);
    AfterShadowMapCommands().push_back(commandBuffer);
}

void DirectionalLightBakedBase::OnObjectDisabled() {
    std::erase(AfterShadowMapCommands(), commandBuffer);
    ReleaseCommandBuffer();
}

void DirectionalLightBakedBase::ReleaseCommandBuffer() {
    if (commandBuffer) commandBuffer->Clear();
}

void DirectionalLightBakedBase::OnFirstFrame() { Initialize_Internal(); }

// Runs from the first frame and also from `Initialize`. It lights the scene at once, and the flag
// makes the next `OnFrame` do so again with a fresh `dot` and `lastDir`.
void DirectionalLightBakedBase::Initialize_Internal() {
    s_Instance = this;
    UpdateSettings();
    UpdateLighting();
    rebake = true;
}

void DirectionalLightBakedBase::OnFrame(float) {
    engine::Shader::SetGlobalKeyword(s_ShadowMapKeyword, false);
    // Set by a re-bake in the frame before. Disabling has to come first: it removes and clears the
    // buffer, which enabling then records and lists again.
    if (std::exchange(reset, false)) {
        OnObjectDisabled();
        OnObjectEnabled();
    }
    const Vector3 forward = Sceneling()->Forward();
    dot = -forward.y;
    UpdateSettings();
    // `lastDir` stays put inside the dead zone, so slow turns add up: at half a degree a frame and
    // a zone of 2, the fifth frame re-bakes with 2.5.
    if (!rebake && engine::Angle(forward, lastDir) <= UpdateDeadZoneAngle) return;
    lastDir = forward;
    rebake = false;
    reset = true;
    UpdateLighting();
}

void DirectionalLightBakedBase::UpdateLighting() {
    const Vector3 towardsSun = -Sceneling()->Forward();
    if (enviromentSettings) {
        // `SetLighting` has to come first, since `PushLighting` stores whatever is current as the
        // lighting to return to.
        enviromentSettings->SetLighting(towardsSun);
        EnviromentSettings::PushLighting();
    }
    SkyWeight.x = SunTerms(towardsSun).weight;
    UpdateShadows();
}

void DirectionalLightBakedBase::UpdateShadows() {
    if (UpdatedLight && dot > LowestSunWithShadows) UpdatedLight();
}

void DirectionalLightBakedBase::UpdateSettings() {
    if (Quality::Current().shadows != Quality::Shadows::Off) EnableShadowKeywords();
}

void DirectionalLightBakedBase::EnableShadowKeywords() { Quality::Current().shadows = Quality::Shadows::All; }
void DirectionalLightBakedBase::DisableShadowKeywords() { Quality::Current().shadows = Quality::Shadows::Off; }

// Looks the light up in the scenes instead of using `s_Instance`, and leaves `rebake` and
// `lastDir` as they are.
void DirectionalLightBakedBase::RecalculateLighting() {
    if (const auto light = engine::Scenes::Find<DirectionalLightBakedBase>()) light->UpdateLighting();
}

void DirectionalLightBakedBase::SetLighting(Vector3 towardsSun, Color sunColor, float sunIntensity, Color skyColor,
                                            Color ambientColor, float diffuseIBL, float specularIBL) {
    // A height of 0.2 gives the weights 1, 0.6 and 0.4. Unlike in `WriteValues`, the sun's colour
    // isn't faded by the daylight weight, so it arrives at the shaders as the caller passed it.
    const SunTerms terms(towardsSun);
    ShaderValues& global = ShaderValues::Global();
    global.SetVector("_SkyWeight", {terms.weight, terms.lowWeight, 1 - engine::Clamp01(3 * terms.height), 0});
    global.SetVector("_IBLIntensity", {diffuseIBL, specularIBL, 0, 0});
    global.SetColor("_SkyColor", skyColor);
    global.SetColor("_AmbientColor", ambientColor);
    global.SetColor("_LightColorX", sunColor * sunIntensity);
    global.SetVector("_LightDirX", {towardsSun, 0});
}

void DirectionalLightBakedBase::SetLighting(Vector3 towardsSun, const Held<EnviromentSettings>& settings) {
    EnviromentSettings white; // empty gradients are white
    white.diffuseIBL = white.specularIBL = 1;
    white.moonColor = Color::White;
    (settings ? *settings : white).WriteValues(towardsSun, ShaderValues::Global());
    // Has to follow `WriteValues`, which fills `_SkyWeight` with other components. The last one
    // here is 0 up to a height of 0.2 above or below the horizon and 1 from 0.4: at 0.3 it is 0.5.
    const SunTerms terms(towardsSun);
    ShaderValues::Global().SetVector("_SkyWeight", {terms.weight, 1 - terms.weight, terms.height,
                                                    engine::Clamp01((std::abs(terms.height) - 0.2f) * 5)});
}

void DirectionalLightBaked::Initialize(const Ref<GameplayDirectorBase>& director) {
    m_gameplayDirector = director;
    ServiceLocator::SubscribeMessage(MessageID::Options::ShadowEnabled, this,
                                     &DirectionalLightBaked::OnShawdowEnabledChange);
    Initialize_Internal();
    CallLater(ShadowCheckDelay, [this] { CheckShadowEnabled(); });
}

void DirectionalLightBaked::Deinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Options::ShadowEnabled, this,
                                       &DirectionalLightBaked::OnShawdowEnabledChange);
}

void DirectionalLightBaked::OnShawdowEnabledChange(const engine::Payload&, const engine::Payload&) {
    CallLater(ShadowCheckDelay, [this] { CheckShadowEnabled(); });
}

void DirectionalLightBaked::CheckShadowEnabled() {
    const auto saves = m_gameplayDirector ? m_gameplayDirector->Saves() : nullptr;
    if (!saves) return;
    const bool isWanted = saves->settingsSave.enableShadows || forceShadow;
    // Already as wanted: the shadow distance isn't touched and no re-bake is asked for.
    if (isWanted == (Quality::Current().shadows != Quality::Shadows::Off)) return;
    isWanted ? TurnShadowsOn() : DisableShadowKeywords();
    if (isWanted) CallLater(1, [] { engine::Shader::FreeUnused("SHADOWS"); }); // what was drawn until now
    // The next `OnFrame` lights the scene even if the sun hasn't turned.
    rebake = true;
}

void DirectionalLightBaked::TurnShadowsOn() {
    EnableShadowKeywords();
    Quality::Current().shadowDistance = OptionShadowDistance;
}

}
