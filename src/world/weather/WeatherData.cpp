/*
 * Turns the weather assets' tile sizes and packed map pixels into what the shaders take, and lists
 * the fields of both assets for the engine.
 */
#include "world/weather/WeatherData.h"

ENGINE_DESCRIBE(Zt::WeatherSystem::WeatherData) {
    ENGINE_FIELD(puddles);
    ENGINE_FIELD(raining);
    ENGINE_FIELD(snow);
    ENGINE_FIELD(snowing);
    ENGINE_FIELD(waterSpecular);
    ENGINE_FIELD(waterColor);
    ENGINE_FIELD(waterPuddlesMax);
    ENGINE_FIELD(waterPuddlesBlendSharpness);
    ENGINE_FIELD(waterWetnessBlendSharpness);
    ENGINE_FIELD(mask);
    ENGINE_FIELD(maskTilingAndOffset);
    ENGINE_FIELD(ripples);
    ENGINE_FIELD(ripplesTilingAndOffset);
}
ENGINE_DESCRIBE(Zt::WeatherSystem::WeatherMapData) {
    ENGINE_FIELD(sceneOrigin);
    ENGINE_FIELD(sceneScale);
    ENGINE_FIELD(dimensions);
    ENGINE_FIELD(map);
}

namespace Zt::WeatherSystem {

engine::Vector4 ShaderUtility::TilingAndOffset(engine::Vector4 tile) {
    // A tile 100 wide centred on 50 gives scale 0.01 and corner 0, so world x 25 maps to 0.25. A
    // size of zero gives scale 0 instead of a division by zero.
    const auto inverse = [](float size) { return size != 0 ? 1 / size : 0; };
    return {inverse(tile.x), inverse(tile.y), tile.z - tile.x / 2, tile.w - tile.y / 2};
}

engine::Picture WeatherMapData::AsPicture() const {
    // At least one pixel each way, so unset dimensions still make a valid picture.
    engine::Picture picture{std::max(1, int(dimensions.x)), std::max(1, int(dimensions.y))};
    picture.pixels.resize(size_t(picture.width) * picture.height * 4);
    if (map.size() * 4 == picture.pixels.size())
        std::memcpy(picture.pixels.data(), map.Span().data(), picture.pixels.size());
    return picture;
}

engine::Vector4 WeatherMapData::TilingAndOffset() const {
    return ShaderUtility::TilingAndOffset({sceneScale.x, sceneScale.y, sceneOrigin.x, sceneOrigin.y});
}

}
