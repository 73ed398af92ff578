#pragma once
#include "engine/assets/Assets.h"
#include "engine/render/Texture.h"

namespace App {

/// What every platform's product settings hold. The pictures serve the preparation of a build: nothing loads them.
struct SettingsBase {
    ENGINE_RECORD(SettingsBase)
    const engine::AssetLink<engine::Texture>& DefaultIcon() const { return defaultIcon; }
    const engine::AssetLink<engine::Texture>& VirtualRealitySplashImage() const { return virtualRealitySplashImage; }
    const engine::AssetLink<engine::Texture>& StaticSplashImage() const { return staticSplashImage; }

    engine::AssetLink<engine::Texture> defaultIcon, virtualRealitySplashImage, staticSplashImage;
};

}
