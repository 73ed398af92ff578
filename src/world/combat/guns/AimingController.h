#pragma once
#include "engine/math/Curve.h"
#include "foundation/gui/hints/HintDefinition.h"
#include "world/characters/AgentComponent.h"
#include "world/population/IResetable.h"

namespace engine {
class Camera;
class Renderer;
}

namespace App {

enum class GunType : int32_t;
class CameraAnchor;
class FpsWeapon;
class FpsWeaponManager;
class HintsBarManager;
class InputActions;
class IWeapon;
class ShotController;
class VistorCamera;
class VistorInputSource;

/// The hero's first-person scope view, for guns that have a first-person model.
class AimingController final : public PlayerAgentComponent, public IResetable {
    ENGINE_TYPE(AimingController)
public:
    bool IsAiming() const { return m_IsAiming; }
    /// A gun with a scope is up and ready.
    bool CanAim() const { return m_CanAim; }
    /// Leaves the scope and turns the camera so that the crosshair stays on the same point.
    void ForceExit();
    void StopAiming();
    void ResetStates() override { StopAiming(); }
    /// Zoom steps that the next update adds.
    void AdditionalZoomInput(float value) { additionalZoom = value; }
    const engine::Ref<engine::Sceneling>& GetCrosshairTransform() const { return crosshairTransform; }
    static void SetMuzzleFlashActive(const engine::Ref<IWeapon>& weapon, bool active);
    static void EnableMuzzleFlash(const engine::Ref<IWeapon>& weapon) { SetMuzzleFlashActive(weapon, true); }
    static void DisableMuzzleFlash(const engine::Ref<IWeapon>& weapon) { SetMuzzleFlashActive(weapon, false); }

    float additionalZoom = 0; ///< steps; the next update consumes them

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnFrame(float deltaTime) override;
    void OnLateFrame(float deltaTime) override;
    void OnObjectDestroyed() override { StopAiming(); }

    void UpdateZoomInput(float deltaTime);
    void UpdateHints(bool isCovered);
    bool IsScopeUsable(GunType type) const;
    void StartAiming();
    void UpdateZoom();
    void DisableRenderers();
    void StartAdjustingLookDirection();
    void SetIronsight(bool isOn) const;

    static constexpr float maxZoom = 3;           ///< steps
    static constexpr float zoomStep = 12;         ///< degrees of field of view per step
    static constexpr float minFov = 2.5f;         ///< degrees
    static constexpr float aimButtonDelay = 0.2f; ///< seconds; a shorter press is a click

    engine::Curve zoomSensitivityCurve; ///< look sensitivity over the zoom fraction 0..1
    HintDefinition startScopeHint, endScopeHint, zoom_mouseHint, zoom_inGamepadHint, zoom_outGamepadHint;
    engine::List<HintDefinition> scopeHints;

    engine::Ref<ShotController> shotController;
    engine::Ref<InputActions> input;
    engine::Ref<VistorCamera> m_ThirdPersonCamera;
    engine::Ref<VistorInputSource> m_inputSource;
    engine::Ref<CameraAnchor> m_cameraAnchor;
    engine::Ref<FpsWeaponManager> fpsWeaponManager; ///< may be missing: then no gun has a scope
    engine::Ref<HintsBarManager> hintsBarManager;   ///< may be missing
    engine::Ref<engine::Camera> mainCamera;
    engine::Ref<engine::Sceneling> crosshairTransform, cameraParentTransform, virtualTarget;
    float defaultFieldOfView = 60; ///< degrees

    engine::Ref<IWeapon> weapon, lastWeapon;
    engine::Ref<FpsWeapon> fpsWeapon;
    GunType lastGunType{};
    engine::List<engine::Ref<engine::Renderer>> renderers; ///< the hero's, hidden while scoped
    engine::Vector3 aimTargetPosition;
    int lookDirectionAdjustFrameCount = 0;
    float currentZoom = 0;           ///< steps, 0..maxZoom
    double aimButtonPressTimer = -1; ///< real time of the last press
    bool m_CanAim = false, m_IsAiming = false, wasAiming = false;
    bool aimingRequested = false, aimingRequestedBeforeChange = false, canAimFrameBefore = false;
    bool m_needsResetRenderers = false;
    bool startHintAdded = false, zoomHintsAdded = false;
};

}
