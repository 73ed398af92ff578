/*
 * Turns the day's global shader values into lights, sky, fog and lamp glow, once per late frame.
 * FollowGlobalValues eases the published values into m_Values and FollowRain eases m_Overcast;
 * ApplyLights, ApplyAir and ApplyGlow then write the result to the two lights, the current
 * Environment and the glowing materials. The follow steps must run first, since the apply steps
 * read m_Values without testing it. The Environment is shared, so it is saved when the object is
 * enabled and put back when it is disabled.
 */
#include "world/rendering/Atmosphere.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "world/rendering/water/WaterSystem.h"

ENGINE_DESCRIBE(App::UnderwaterLook) {
    ENGINE_FIELD(skyTop);
    ENGINE_FIELD(skyHorizon);
    ENGINE_FIELD(skyBottom);
    ENGINE_FIELD(ambient);
    ENGINE_FIELD(fogDensity);
}
ENGINE_DESCRIBE(App::Atmosphere) {
    type.Order(engine::Hook::LateFrame, 1000); // after the cameras have moved
    ENGINE_FIELD(m_Sun);
    ENGINE_FIELD(m_Moon);
    ENGINE_FIELD(m_SunIntensity);
    ENGINE_FIELD(m_MoonIntensity);
    ENGINE_FIELD(m_Horizon);
    ENGINE_FIELD(m_BelowHorizon);
    ENGINE_FIELD(m_GroundBounce);
    ENGINE_FIELD(m_GroundHeight);
    ENGINE_FIELD(m_Clouds);
    ENGINE_FIELD(m_FogStart);
    ENGINE_FIELD(m_FogDensity);
    ENGINE_FIELD(m_RainFogDensity);
    ENGINE_FIELD(m_DustFogDensity);
    ENGINE_FIELD(m_DustColor);
    ENGINE_FIELD(m_Underwater);
    ENGINE_FIELD(m_Glowing);
    type.Operation("SetDust", &Atmosphere::SetDust);
}

namespace App {

using engine::Color, engine::Lerp, engine::ShaderValues;

namespace {

constexpr Color LampGlow{0.85f, 0.58f, 0.3f}; ///< linear
constexpr float EasingSeconds = 2, DustFadeSeconds = 4, CloudSeconds = 8;
constexpr float LargestEasedStep = 0.1f; ///< of the sun's height; anything larger is a jump in time
/// The diffuse intensity at which the ambient colour is used as authored.
constexpr float NeutralDiffuseIBL = 0.7f;

const engine::Name s_SkyWeight = "_SkyWeight", s_IBLIntensity = "_IBLIntensity", s_SkyColor = "_SkyColor",
                   s_AmbientColor = "_AmbientColor", s_LightColor = "_LightColorX", s_MoonColor = "_MoonColorX",
                   s_MoonDirection = "_MoonDirX", s_WeatherControls = "Zt_WEATHER_SYSTEM_WEATHER_CONTROLS",
                   s_WeatherOn = "_Zt_WEATHER_SYSTEM_ON", s_GlowColor = "_Glow";

float Luminance(Color color) { return 0.3f * color.r + 0.59f * color.g + 0.11f * color.b; }

/// Towards the blue grey of a rainy day.
Color Overcast(Color color, float amount, float brightness) {
    // Even a full amount keeps 15 % of the original colour. The grey is scaled by the colour's own
    // luminance, so a dark night stays dark under clouds.
    return Lerp(color, Color{0.93f, 0.99f, 1.08f} * (Luminance(color) * brightness), amount * 0.85f);
}

}

void Atmosphere::OnObjectEnabled() { m_Before = engine::Environment::Current(); }

void Atmosphere::OnObjectDisabled() {
    engine::Environment::Current() = m_Before;
    // ApplyGlow wrote into these materials, and they would stay lit without this.
    for (const auto& material : m_Glowing) material->Values().SetColor(s_GlowColor, Color::Black);
}

void Atmosphere::OnLateFrame(float deltaTime) {
    const ShaderValues& global = ShaderValues::Global();
    // Until the sky weights are published there is nothing to follow, and m_Values may still be
    // empty.
    if (!global.Has(s_SkyWeight)) return;
    FollowGlobalValues();
    m_Dust = engine::MoveTowards(m_Dust, m_WantedDust, deltaTime / DustFadeSeconds);
    FollowRain(deltaTime);
    ApplyLights();
    ApplyAir();
    ApplyGlow();
}

void Atmosphere::FollowGlobalValues() {
    const ShaderValues& global = ShaderValues::Global();
    const engine::Vector4 weights = global.GetVector(s_SkyWeight);
    const Values wanted{global.GetColor(s_LightColor),
                        global.GetColor(s_MoonColor),
                        global.GetColor(s_SkyColor),
                        global.GetColor(s_AmbientColor) * (global.GetVector(s_IBLIntensity).x / NeutralDiffuseIBL),
                        weights.z,
                        weights.x};
    // The first frame and jumps in time take the new values at once: a height going from 0.1 to
    // 0.3 snaps, one going from 0.1 to 0.15 is eased.
    if (!m_Values || std::abs(wanted.height - m_Values->height) > LargestEasedStep) m_Values = wanted;
    // A share of the remaining gap, not a fixed step: a frame of 0.02 s closes 1 % of it. Unscaled
    // time keeps the easing independent of the game's time scale.
    const float part = engine::Time::UnscaledDelta() / EasingSeconds;
    Values& now = *m_Values;
    for (const auto color : {&Values::sun, &Values::moon, &Values::sky, &Values::ambient})
        now.*color = Lerp(now.*color, wanted.*color, part);
    for (const auto number : {&Values::height, &Values::daylight})
        now.*number = Lerp(now.*number, wanted.*number, part);
}

void Atmosphere::FollowRain(float deltaTime) {
    constexpr float Drizzle = 0.08f; // its clouds break up only with the last drops
    const float rain =
        engine::Shader::IsGlobalKeyword(s_WeatherOn) ? ShaderValues::Global().GetVector(s_WeatherControls).x : 0;
    // Rain of 0.04 gives half the cover, 0.08 all of it. While rain is on its way the share is
    // already 1, so the clouds gather before the first drop.
    const float share = m_IsRainComing ? 1 : engine::InverseLerp(0, Drizzle, rain);
    m_Overcast = engine::MoveTowards(m_Overcast, m_RainCover * share, deltaTime / CloudSeconds);
}

void Atmosphere::ApplyLights() const {
    const Values& now = *m_Values;
    // A fully covered sky leaves 28 % of either light.
    const float clear = 1 - 0.72f * m_Overcast;
    // The renderer takes the stronger of the two, so the moon rises only when the sun is gone.
    const float moon = engine::InverseLerp(-0.08f, -0.2f, now.height);
    m_Sun->SetColor(Overcast(now.sun, m_Overcast, 1));
    // At a height of -0.14 the moon is at one half and the sun has already been switched off.
    m_Sun->SetIntensity(moon > 0 ? 0 : m_SunIntensity * clear);
    m_Moon->SetColor(now.moon);
    m_Moon->SetIntensity(m_MoonIntensity * moon * clear);
    m_Moon->Sceneling()->SetForward(-ShaderValues::Global().GetVector(s_MoonDirection).XYZ());
}

void Atmosphere::ApplyAir() const {
    const Values& now = *m_Values;
    engine::Environment& e = engine::Environment::Current();
    Color ambient = Overcast(now.ambient, m_Overcast, 1.04f);
    // Shifted by 0.5 so that a sun at height 0 reads the middle of the gradient.
    const Color horizon = Overcast(m_Horizon.At(now.height + 0.5f), m_Overcast, 0.8f);
    // Only the sun brings out the dust's own colour.
    const Color dust = Lerp(horizon, m_DustColor * (Luminance(horizon) / Luminance(m_DustColor)),
                            engine::InverseLerp(-0.1f, 0.4f, now.height));
    // The horizon can take the dust colour in full, the top of the sky at most 30 % of it.
    e.skyHorizon = Lerp(horizon, dust, m_Dust);
    e.skyTop = Lerp(Overcast(now.sky, m_Overcast, 1.1f), dust, m_Dust * 0.3f);
    e.skyBottom = e.skyHorizon * m_BelowHorizon;
    e.groundBounce = m_GroundBounce;
    e.groundHeight = m_GroundHeight;
    e.clouds = Lerp(m_Clouds * (1 - m_Dust), 1, m_Overcast);
    // Scaled from the saved size, as scaling the current one would shrink it further each frame.
    // The tiny addend keeps it above zero under full cloud.
    e.sunSize = m_Before.sunSize * (1 - m_Overcast) + 1e-7f;
    e.fogStart = m_FogStart * (1 - 0.8f * std::max(m_Overcast, m_Dust));
    // Clear nights: a skyline's windows need walls around them.
    e.fogDensity = std::max(Lerp(m_FogDensity * Lerp(m_NightFog, 1, now.daylight), m_RainFogDensity, m_Overcast),
                            m_DustFogDensity * m_Dust);

    // The surface is no longer drawn where the near plane, whose lower edge dives first, has passed it.
    const auto camera = engine::Camera::Main();
    if (camera && (Zt::Water::WaterSystem::WaterCheck(camera->Sceneling()->Position()) ||
                   Zt::Water::WaterSystem::WaterCheck(camera->ViewportToWorld({0.5f, 0, camera->Near()})))) {
        // Under water these values replace those just written, with a quarter of the brightness
        // left at night. The ambient colour is swapped as well, so the tints below apply here too.
        const float brightness = Lerp(0.25f, 1, now.daylight);
        e.skyTop = m_Underwater.skyTop * brightness;
        e.skyHorizon = m_Underwater.skyHorizon * brightness;
        e.skyBottom = m_Underwater.skyBottom * brightness;
        ambient = m_Underwater.ambient * brightness;
        e.clouds = e.fogStart = 0;
        e.fogDensity = m_Underwater.fogDensity;
    }
    // Less of the blue sky reaches walls and undersides, and more of the warm light from the ground.
    e.ambientTop = ambient;
    e.ambientSide = ambient * Color{0.96f, 0.88f, 0.85f};
    e.ambientBottom = ambient * Color{0.82f, 0.68f, 0.56f};
}

void Atmosphere::ApplyGlow() const {
    // Lamps begin to glow before the sun reaches height 0: nothing at 0.12, half at 0.035, full at
    // -0.05.
    const Color glow = LampGlow * engine::InverseLerp(0.12f, -0.05f, m_Values->height);
    for (const auto& material : m_Glowing)
        if (material->Values().GetColor(s_GlowColor) != glow) material->Values().SetColor(s_GlowColor, glow);
}

}
