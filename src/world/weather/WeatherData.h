#pragma once
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/render/Texture.h"

/// A field with a getter, and a setter that raises `OnChangedEvent`.
#define WEATHER_PROPERTY(Type, field, Property, ...) \
private:                                             \
    Type field __VA_OPT__(= __VA_ARGS__);            \
                                                     \
public:                                              \
    const Type& Property() const { return field; }   \
    void Set##Property(Type value) {                 \
        field = std::move(value);                    \
        OnChangedEvent.Raise(*this);                 \
    }

namespace Zt::WeatherSystem {

namespace ShaderUtility {
/// From a tile's world size (x, y) and centre (z, w) to the scale and corner that map world x and z to 0..1.
engine::Vector4 TilingAndOffset(engine::Vector4 sizeAndCenter);
}

/// The present weather.
class WeatherData final : public engine::Asset {
    ENGINE_TYPE(WeatherData)
    WEATHER_PROPERTY(float, puddles, Puddles, 0) ///< the water level, 0..1
    WEATHER_PROPERTY(float, raining, Raining, 0) ///< 0..1
    WEATHER_PROPERTY(float, snow, Snow, 0)
    WEATHER_PROPERTY(float, snowing, Snowing, 0)
    WEATHER_PROPERTY(engine::Color, waterSpecular, WaterSpecular, engine::Color::Gray)
    WEATHER_PROPERTY(engine::Color, waterColor, WaterColor, engine::Color::White)
    WEATHER_PROPERTY(float, waterPuddlesMax, WaterPuddlesMax, 1) ///< the weight of the weather map
    WEATHER_PROPERTY(float, waterPuddlesBlendSharpness, WaterPuddlesBlendSharpness, 0.1f) ///< width of a puddle's edge
    WEATHER_PROPERTY(float, waterWetnessBlendSharpness, WaterWetnessBlendSharpness, 0.3f)
    WEATHER_PROPERTY(engine::Held<engine::Texture>, mask, Mask) ///< the ground's relief: low red floods first
    WEATHER_PROPERTY(engine::Vector4, maskTilingAndOffset, MaskTilingAndOffset)
    WEATHER_PROPERTY(engine::Held<engine::Texture>, ripples, Ripples) ///< an array, or square frames in a column
    WEATHER_PROPERTY(engine::Vector4, ripplesTilingAndOffset, RipplesTilingAndOffset)

    engine::Event<const WeatherData&> OnChangedEvent;
};

/// A coarse map of the world; its red channel tells how much water gathers at each place.
class WeatherMapData final : public engine::Asset {
    ENGINE_TYPE(WeatherMapData)
    WEATHER_PROPERTY(engine::Vector2, sceneOrigin, SceneOrigin) ///< world x and z of the centre
    WEATHER_PROPERTY(engine::Vector2, sceneScale, SceneScale)   ///< metres
    WEATHER_PROPERTY(engine::Vector2, dimensions, Dimensions)   ///< pixels
    WEATHER_PROPERTY(engine::List<uint32_t>, map, Map)          ///< rows from the lowest z; red is the low byte

    /// All zero when the pixels do not match the dimensions.
    engine::Picture AsPicture() const;
    engine::Vector4 TilingAndOffset() const;

    engine::Event<const WeatherMapData&> OnChangedEvent;
};

}

#undef WEATHER_PROPERTY
