/*
 * Groups the settings of a crosshair into its graphics and its scaling, both held by one asset.
 * The scaling part carries the spring's parameters and the push given when an item is used.
 */
#pragma once
#include "engine/core/Type.h"
#include "engine/math/Vector.h"
#include "engine/ui/Sprite.h"
#include "foundation/records/UI_Spring.h"

namespace App {

struct SpriteSetup {
    ENGINE_RECORD(SpriteSetup)
    engine::Held<engine::Sprite> Sprite;
    engine::Vector2 Size;
};

struct CrosshairGfxSettings {
    ENGINE_RECORD(CrosshairGfxSettings)
    engine::Color NormalColor;
    engine::Color OnEntityColor;
    engine::Color UnusableColor;
    bool ShowWhenAiming = false;
    float PivotRotation = 0; ///< degrees
    SpriteSetup LeftSprite;
    SpriteSetup RightSprite;
    SpriteSetup CenterSprite;
    SpriteSetup TopSprite;
    SpriteSetup BottomSprite;
};

struct CrosshairScaleSettings {
    ENGINE_RECORD(CrosshairScaleSettings)
    UI_Spring::Data ScaleSpringData;
    // Its Distribution is 1 unless set, which gives the whole push at once.
    UI_SpringForce ItemUseScaleForce;
    // This and the following factors start at 0, not 1, so an asset has to set those it needs.
    float ScaleMultiplier = 0;
    float IdleScale = 0;
    float CrouchScale = 0;
    float RunScale = 0;
    float AirborneMultiplier = 0;
    float AimScaleMultiplier = 0;
};

/// How a crosshair looks and moves.
class UI_CrosshairInfo final : public engine::Asset {
    ENGINE_TYPE(UI_CrosshairInfo)
public:
    CrosshairGfxSettings GraphicsInfo;
    CrosshairScaleSettings ScaleInfo;
};

}
