/*
 * Registers the crosshair asset from the inside out: spring data and forces, sprites, then the
 * graphics and scale groups that the asset consists of.
 */
#include "foundation/records/UI_CrosshairInfo.h"
#include "engine/core/Describe.h"

// This type and UI_SpringForce are declared with the spring but described here, so a field added
// there needs its line in this file.
ENGINE_DESCRIBE(App::UI_Spring::Data) {
    ENGINE_FIELD(Stiffness);
    ENGINE_FIELD(Damping);
}
ENGINE_DESCRIBE(App::UI_SpringForce) {
    ENGINE_FIELD(Force);
    ENGINE_FIELD(Distribution);
}
ENGINE_DESCRIBE(App::SpriteSetup) {
    ENGINE_FIELD(Sprite);
    ENGINE_FIELD(Size);
}
ENGINE_DESCRIBE(App::CrosshairGfxSettings) {
    ENGINE_FIELD(NormalColor);
    ENGINE_FIELD(OnEntityColor);
    ENGINE_FIELD(UnusableColor);
    ENGINE_FIELD(ShowWhenAiming);
    ENGINE_FIELD(PivotRotation);
    ENGINE_FIELD(LeftSprite);
    ENGINE_FIELD(RightSprite);
    ENGINE_FIELD(CenterSprite);
    ENGINE_FIELD(TopSprite);
    ENGINE_FIELD(BottomSprite);
}
ENGINE_DESCRIBE(App::CrosshairScaleSettings) {
    ENGINE_FIELD(ScaleSpringData);
    ENGINE_FIELD(ItemUseScaleForce);
    ENGINE_FIELD(ScaleMultiplier);
    ENGINE_FIELD(IdleScale);
    ENGINE_FIELD(CrouchScale);
    ENGINE_FIELD(RunScale);
    ENGINE_FIELD(AirborneMultiplier);
    ENGINE_FIELD(AimScaleMultiplier);
}
// Names just the two groups; their contents are covered by their own descriptions above.
ENGINE_DESCRIBE(App::UI_CrosshairInfo) {
    ENGINE_FIELD(GraphicsInfo);
    ENGINE_FIELD(ScaleInfo);
}
