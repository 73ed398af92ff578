/*
 * Publishes the weather asset and the weather map as global shader values and keywords, and
 * forwards requests for weather samples to a sampler. An enabled controller listens to both assets
 * and sends their current state once; after that, each change event sends it again. The sampler
 * lives from enabling to disabling and is updated in the late frame. The static registration
 * methods reach it through `active`, so effects need no reference to a controller.
 */
#include "world/weather/WeatherController.h"
#include "engine/render/Shader.h"

ENGINE_DESCRIBE(Zt::WeatherSystem::WeatherController) {
    ENGINE_FIELD(weatherData);
    ENGINE_FIELD(weatherMapData);
}
ENGINE_DESCRIBE(Zt::WeatherSystem::TestWeatherSampling) {
    ENGINE_FIELD(result);
    ENGINE_FIELD(useRaycast);
}
ENGINE_DESCRIBE(App::Weathers::CustomWeatherController) {}

namespace Zt::WeatherSystem {

using engine::Held, engine::Shader, engine::ShaderValues, engine::Texture, engine::Vector3;

namespace {

constexpr int SamplerCapacity = 128, SamplerBuffers = 2;

const struct ShaderProperties {
    engine::Name k_WEATHER_SYSTEM_ON = "_Zt_WEATHER_SYSTEM_ON";
    engine::Name k_WET_WEATHER = "WET_WEATHER"; ///< without it materials skip the lookups
    engine::Name k_WEATHER_SYSTEM_WEATHER_CONTROLS = "Zt_WEATHER_SYSTEM_WEATHER_CONTROLS";
    engine::Name k_WEATHER_SYSTEM_MAP = "Zt_WEATHER_SYSTEM_MAP";
    engine::Name k_WEATHER_SYSTEM_MAP_OFFSET = "Zt_WEATHER_SYSTEM_MAP_OFFSET";
    engine::Name k_WEATHER_SYSTEM_MASK = "Zt_WEATHER_SYSTEM_MASK";
    engine::Name k_WEATHER_SYSTEM_MASK_OFFSET = "Zt_WEATHER_SYSTEM_MASK_OFFSET";
    engine::Name k_WEATHER_SYSTEM_RIPPLES = "Zt_WEATHER_SYSTEM_RIPPLES";
    engine::Name k_WEATHER_SYSTEM_RIPPLES_OFFSET = "Zt_WEATHER_SYSTEM_RIPPLES_OFFSET";
    engine::Name k_WEATHER_SYSTEM_WATER_CONTROLS = "Zt_WEATHER_SYSTEM_WATER_CONTROLS";
    engine::Name k_WEATHER_SYSTEM_WATER_SPECULAR = "Zt_WEATHER_SYSTEM_WATER_SPECULAR";
    engine::Name k_WEATHER_SYSTEM_WATER_COLOR = "Zt_WEATHER_SYSTEM_WATER_COLOR";
} s_Names;

/// Image files hold no arrays, so a column of square frames is cut into one.
Held<Texture> AsFrameArray(const Held<Texture>& source) {
    // A missing texture or one that is already an array passes through unchanged, so the caller
    // need not know how the ripples were authored.
    if (!source || source->Info().kind == engine::TextureKind::Array) return source;
    const engine::Picture strip = source->ReadPicture();
    // A frame is as high as the strip is wide: 64 x 512 pixels give 8 frames of 64 x 64. Rows left
    // over at the end are dropped, so 64 x 500 gives 7. A picture wider than it is high stays one
    // frame of its full width.
    const int size = std::min(strip.width, strip.height), frames = strip.height / size;
    const auto array = engine::NewAsset<Texture>(
        source->Name(),
        engine::TextureInfo{.width = strip.width, .height = size, .depth = frames, .kind = engine::TextureKind::Array});
    // Four bytes a pixel, so a 64 x 64 frame takes 16384 bytes and frame i begins at i times that.
    const size_t bytes = size_t(strip.width) * size * 4;
    for (int i = 0; i < frames; ++i)
        array->Write(std::as_bytes(std::span(strip.pixels)).subspan(i * bytes, bytes), 0, i);
    array->SetWrap(engine::TextureWrap::Repeat);
    return array;
}

}

engine::Ref<WeatherController> WeatherController::active;

void WeatherController::OnObjectEnabled() {
    Shader::SetGlobalKeyword(s_Names.k_WEATHER_SYSTEM_ON, true);
    // Either asset may be unset. The event only reports later changes, so the present state is
    // sent by hand here; otherwise the shaders would keep old values until some setter runs.
    if (weatherData) {
        weatherData->OnChangedEvent.AddUnique(this, &WeatherController::OnDataChanged);
        OnDataChanged(*weatherData);
    }
    if (weatherMapData) {
        weatherMapData->OnChangedEvent.AddUnique(this, &WeatherController::OnMapChanged);
        OnMapChanged(*weatherMapData);
    }
    m_weatherSamplingController =
        std::make_shared<WeatherSamplingController>(SamplerCapacity, weatherData, weatherMapData, SamplerBuffers);
    // Set last, when the sampler exists, because the static registration methods use the sampler
    // of `active` without a null check.
    active = this;
}

void WeatherController::OnObjectDisabled() {
    Shader::SetGlobalKeyword(s_Names.k_WEATHER_SYSTEM_ON, false);
    Shader::SetGlobalKeyword(s_Names.k_WET_WEATHER, false);
    if (weatherData) weatherData->OnChangedEvent.RemoveAll(this);
    if (weatherMapData) weatherMapData->OnChangedEvent.RemoveAll(this);
    ShaderValues::Global().Remove(s_Names.k_WEATHER_SYSTEM_MAP);
    m_weatherSamplingController.reset();
    // A controller enabled later may have taken over, and disabling this one must not cut it off.
    if (active == this) active = {};
}

// Repeated in each frame so that the keyword comes back after something else clears it, such as
// another controller being disabled.
void WeatherController::OnFrame(float) { Shader::SetGlobalKeyword(s_Names.k_WEATHER_SYSTEM_ON, true); }

void WeatherController::OnLateFrame(float) {
    // The local shared pointer keeps the sampler alive until Update returns, even if
    // OnObjectDisabled resets the member in the meantime.
    if (const auto sampler = m_weatherSamplingController) sampler->Update(); // a callback may disable this component
}

// The event does not say which field changed, so everything is sent again. One step of the puddles
// calls three setters and so runs this three times in a frame; keep it cheap.
void WeatherController::OnDataChanged(const WeatherSystem::WeatherData& data) {
    using ShaderUtility::TilingAndOffset;
    // Cutting the strip reads its pixels back, so it is done only when the source texture is a
    // different one.
    if (m_rippleSource != data.Ripples()) m_rippleFrames = AsFrameArray(m_rippleSource = data.Ripples());
    if (data.Mask() && data.Mask()->Wrap() != engine::TextureWrap::Repeat)
        data.Mask()->SetWrap(engine::TextureWrap::Repeat);
    ShaderValues& global = ShaderValues::Global();
    global.SetVector(s_Names.k_WEATHER_SYSTEM_WEATHER_CONTROLS, {data.Raining(), data.Snowing(), 1, 1});
    global.SetVector(
        s_Names.k_WEATHER_SYSTEM_WATER_CONTROLS,
        {data.Puddles(), data.WaterPuddlesMax(), data.WaterPuddlesBlendSharpness(), data.WaterWetnessBlendSharpness()});
    global.SetTexture(s_Names.k_WEATHER_SYSTEM_MASK, data.Mask());
    global.SetVector(s_Names.k_WEATHER_SYSTEM_MASK_OFFSET, TilingAndOffset(data.MaskTilingAndOffset()));
    global.SetTexture(s_Names.k_WEATHER_SYSTEM_RIPPLES, m_rippleFrames);
    global.SetVector(s_Names.k_WEATHER_SYSTEM_RIPPLES_OFFSET, TilingAndOffset(data.RipplesTilingAndOffset()));
    global.SetColor(s_Names.k_WEATHER_SYSTEM_WATER_SPECULAR, data.WaterSpecular());
    global.SetColor(s_Names.k_WEATHER_SYSTEM_WATER_COLOR, data.WaterColor());
    // Only a level of exactly zero or less turns the lookups off. With the default PuddleMinValue
    // of 0.4 they stay on between rains too.
    Shader::SetGlobalKeyword(s_Names.k_WET_WEATHER, data.Puddles() > 0);
}

void WeatherController::OnMapChanged(const WeatherSystem::WeatherMapData& map) {
    // Each event builds a new texture. Setting dimensions and pixels one after the other therefore
    // builds two, the first of them all zero if the counts do not match yet.
    ShaderValues::Global().SetTexture(s_Names.k_WEATHER_SYSTEM_MAP,
                                      Texture::From("Weather map", map.AsPicture(), false));
    ShaderValues::Global().SetVector(s_Names.k_WEATHER_SYSTEM_MAP_OFFSET, map.TilingAndOffset());
}

void WeatherController::RegisterSamplingCallback(const RaycastCommand& command, const SamplingCallback& callback) {
    if (active) active->m_weatherSamplingController->Next().RegisterRaycastCallback(command, callback);
}

void WeatherController::RegisterSamplingCallback(Vector3 position, Vector3 normal, const SamplingCallback& callback) {
    if (active) active->m_weatherSamplingController->Next().RegisterSamplingCallback(position, normal, callback);
}

void TestWeatherSampling::OnPhysicsStep(float) {
    // The answer arrives after this step, so `result` lags behind the position. A ray that meets
    // no weather surface brings no answer and leaves the last result standing.
    const SamplingCallback store(this, &TestWeatherSampling::Store);
    const auto object = Sceneling();
    if (useRaycast)
        WeatherController::RegisterSamplingCallback({{object->Position(), object->Forward(), engine::Physics::Endless}},
                                                    store);
    else
        WeatherController::RegisterSamplingCallback(object->Position(), object->Up(), store);
}

}
