/*
 * Declares the crosshair view and the manager that drives it. The view owns the spring, the fade
 * and the images, and knows nothing of weapons. The manager keeps the chosen info and the last
 * known player state, and reaches the view only through its public methods. Physics steps feed and
 * advance the spring, while frames display it.
 */
#pragma once
#include "engine/core/Map.h"
#include "engine/core/Payload.h"
#include "engine/scene/Component.h"
#include "foundation/records/UI_CrosshairInfo.h"

namespace engine {
class CanvasGroup;
class Image;
class RectTransform;
}

namespace App {

class GameplayDirector;
class IWeapon;
class PlayerAgent;
class VehicleComponents;
class WeaponSettingsItem;
enum class WeaponCategory : int32_t;

/// Five images in a frame whose size follows a spring.
class UI_Crosshair final : public engine::Component {
    ENGINE_TYPE(UI_Crosshair)
public:
    void UpdateInfo(const UI_CrosshairInfo& info);
    /// Fades in or out.
    void EnableCrosshair(bool enable) { m_TargetAlpha = enable ? 1 : 0; }
    void ChangeColor(engine::Color color);
    void ResetColor() { ChangeColor(m_initColor); }
    void AddSpringForce(engine::Vector2 force) { Spring().AddForce(force); }
    void AddSpringForce(const UI_SpringForce& force) { Spring().AddForce(force); }

private:
    void OnObjectCreated() override;
    // The spring runs on two clocks: this step advances it at the physics rate, and OnFrame then
    // calls FrameStep before reading the position to display.
    void OnPhysicsStep(float) override { Spring().PhysicsStep(); }
    void OnFrame(float deltaTime) override;
    UI_Spring& Spring();

    engine::Ref<engine::CanvasGroup> m_CanvasGroup;
    engine::Ref<engine::RectTransform> m_RectFrame;
    engine::Ref<engine::Image> m_LeftImg, m_RightImg, m_CenterImg, m_TopImg, m_BottomImg;
    float m_SpringLerpSpeed = 25;               ///< per second
    float m_AlphaLerpSpeed = 0.35f;             ///< alpha per second
    engine::Held<engine::Sprite> m_EmptySprite; ///< where an info has no sprite
    // Empty until Spring() is first called.
    std::optional<UI_Spring> m_Spring;
    // Starting at 0 keeps the crosshair faded out until EnableCrosshair(true).
    float m_TargetAlpha = 0;
    engine::Color m_initColor = engine::Color::White;
};

// One crosshair shared by several weapon categories, kept as a list for editing and unpacked into
// m_infosDict at creation.
struct UI_CrosshairWeaponTypePair {
    ENGINE_RECORD(UI_CrosshairWeaponTypePair)
    engine::Held<UI_CrosshairInfo> Info;
    engine::List<WeaponCategory> WeaponCategories;
};

/// Chooses the crosshair of the weapon in use and widens it as the hero moves.
class UI_CrosshairManager final : public engine::Component {
    ENGINE_TYPE(UI_CrosshairManager)
public:
    void EnableCanvas(bool enable);
    /// The kick of a shot.
    void ApplyUsePunch();
    void RefreshPlayersWeaponCrosshair();

private:
    using P = const engine::Payload&;

    void OnObjectCreated() override;
    // Left to the first frame because it needs the director and the category map, both set in
    // OnObjectCreated.
    void OnFirstFrame() override { RefreshPlayersWeaponCrosshair(); }
    void OnPhysicsStep(float) override;
    void OnWeaponChanged(P, P settings);
    void OnVehicleEnter(P, P vehicle);
    void OnVehicleLeave(P, P) { RefreshPlayersWeaponCrosshair(); }
    void ShowWeapon(const engine::Ref<WeaponSettingsItem>& settings);
    void Show(const engine::Held<UI_CrosshairInfo>& info);
    engine::Vector2 GetStateScale(const PlayerAgent& player) const;

    engine::Ref<UI_Crosshair> m_Crosshair;
    engine::List<UI_CrosshairWeaponTypePair> m_CrosshairsDefinitions;
    engine::Held<UI_CrosshairInfo> m_DefaultCrosshair, m_VehicleTurretsCrosshair;
    engine::Color m_sprintColor{1, 1, 1, 0.5f};

    // Empty until the first Show, hence the checks before its scales are read.
    engine::Held<UI_CrosshairInfo> m_CurrentCrosshairInfo;
    engine::Ref<GameplayDirector> m_Director;
    engine::Map<WeaponCategory, engine::Held<UI_CrosshairInfo>> m_infosDict;
    engine::Ref<IWeapon> m_Weapon; ///< whose shots kick
    // Both remember the last applied state, so that visibility and colour are touched only on a
    // change.
    bool m_crosshairActivated = false, m_wasSprinting = false;
};

}
