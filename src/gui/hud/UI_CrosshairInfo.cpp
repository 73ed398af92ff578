/*
 * Registers the crosshair's settings types with the engine, so that their values can be filled
 * from authored data. UI_CrosshairInfo is the outermost type and joins the graphics settings to
 * the scale settings; the spring, force and sprite types are small groups of values described in
 * their own right.
 */
#include "gui/hud/UI_CrosshairInfo.h"
#include "engine/core/Describe.h"

// The names are strings apart from the member pointers: renaming a member leaves them as they are,
// while changing a string loses the values stored under the old one.
ENGINE_DESCRIBE(App::UI_Spring::Data) {
    type.Field("Stiffness", &Data::Stiffness);
    type.Field("Damping", &Data::Damping);
}
ENGINE_DESCRIBE(App::UI_SpringForce) {
    type.Field("Force", &UI_SpringForce::Force);
    type.Field("Distribution", &UI_SpringForce::Distribution);
}
ENGINE_DESCRIBE(App::SpriteSetup) {
    type.Field("Sprite", &SpriteSetup::Sprite);
    type.Field("Size", &SpriteSetup::Size);
}
ENGINE_DESCRIBE(App::CrosshairGfxSettings) {
    type.Field("NormalColor", &CrosshairGfxSettings::NormalColor);
    type.Field("OnEntityColor", &CrosshairGfxSettings::OnEntityColor);
    type.Field("UnusableColor", &CrosshairGfxSettings::UnusableColor);
    type.Field("ShowWhenAiming", &CrosshairGfxSettings::ShowWhenAiming);
    type.Field("PivotRotation", &CrosshairGfxSettings::PivotRotation);
    type.Field("LeftSprite", &CrosshairGfxSettings::LeftSprite);
    type.Field("RightSprite", &CrosshairGfxSettings::RightSprite);
    type.Field("CenterSprite", &CrosshairGfxSettings::CenterSprite);
    type.Field("TopSprite", &CrosshairGfxSettings::TopSprite);
    type.Field("BottomSprite", &CrosshairGfxSettings::BottomSprite);
}
ENGINE_DESCRIBE(App::CrosshairScaleSettings) {
    type.Field("ScaleSpringData", &CrosshairScaleSettings::ScaleSpringData);
    type.Field("ItemUseScaleForce", &CrosshairScaleSettings::ItemUseScaleForce);
    type.Field("ScaleMultiplier", &CrosshairScaleSettings::ScaleMultiplier);
    type.Field("IdleScale", &CrosshairScaleSettings::IdleScale);
    type.Field("CrouchScale", &CrosshairScaleSettings::CrouchScale);
    type.Field("RunScale", &CrosshairScaleSettings::RunScale);
    type.Field("AirborneMultiplier", &CrosshairScaleSettings::AirborneMultiplier);
    type.Field("AimScaleMultiplier", &CrosshairScaleSettings::AimScaleMultiplier);
}
// A new group of settings needs its own description as well as a field here.
ENGINE_DESCRIBE(App::UI_CrosshairInfo) {
    type.Field("GraphicsInfo", &UI_CrosshairInfo::GraphicsInfo);
    type.Field("ScaleInfo", &UI_CrosshairInfo::ScaleInfo);
}
