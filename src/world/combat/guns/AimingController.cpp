/*
 * Switches the hero between the normal view and a weapon's scope. OnFrame turns input into a
 * request and a zoom value; OnLateFrame then checks whether the scope is usable and, by comparing
 * m_IsAiming with wasAiming, starts, updates or ends the scoped view. StopAiming undoes the view
 * changes of StartAiming, except that the hidden renderers come back in the next OnFrame. The
 * request is kept apart from the actual state, so it can be saved while the scope is unusable and
 * restored afterwards.
 */
#include "world/combat/guns/AimingController.h"
#include "engine/core/Describe.h"
#include "engine/effects/Line.h"
#include "engine/math/Math.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ActiveScreen.h"
#include "foundation/gui/hints/HintsBarManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/ShotController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/player/camera/CameraAnchor.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/player/camera/VistorCamera.h"
#include "world/player/camera/VistorInputSource.h"
#include "world/weapons/FirearmWeapon.h"
#include "world/weapons/FpsWeapon.h"
#include "world/weapons/VirtualTarget.h"
#include "world/weapons/mounted/WeaponLauncher.h"

ENGINE_DESCRIBE(App::AimingController) {
    ENGINE_FIELD(zoomSensitivityCurve);
    type.Operation("AdditionalZoomInput", &AimingController::AdditionalZoomInput);
}

namespace App {

using engine::Ref;
using engine::Vector3;

namespace {

HintDefinition ScopeHint(const char* action, bool withGamepad, bool withKeyboard, int textID) {
    HintDefinition hint;
    hint.InputActionName = action;
    hint.VisibleWithGamepad = withGamepad;
    hint.VisibleWithKeyboard = withKeyboard;
    hint.UseCustomLocalizationID = true;
    hint.CustomLocalizationID = textID;
    return hint;
}

// A gamepad on a mobile platform counts as non-touch and follows the click logic.
bool IsTouchMode() { return InputModeProvider::IsMobilePlatform() && !InputHelperManager::IsGamepad(); }

}

void AimingController::OnInitialize(const Ref<Agent>& agent) {
    PlayerAgentComponent::OnInitialize(agent);
    input = ServiceLocator::GetInput();
    m_ThirdPersonCamera = ServiceLocator::Get<VistorCamera>();
    m_inputSource = ServiceLocator::Get<VistorInputSource>();
    m_cameraAnchor = ServiceLocator::Get<CameraAnchor>();
    fpsWeaponManager = ServiceLocator::Get<FpsWeaponManager>(false);
    hintsBarManager = ServiceLocator::Get<HintsBarManager>(false);
    crosshairTransform = gameplayDirector->Crosshair();
    shotController = playerOwner->ShotController();
    mainCamera = ServiceLocator::GetCamera();
    const auto rig = ServiceLocator::Get<ThirdPersonCamera>();
    if (!rig || !shotController || !gameplayDirector->EnableShooting()) return SetEnabled(false);
    cameraParentTransform = rig->Sceneling();
    virtualTarget = gameplayDirector->VirtualTarget()->Sceneling();
    // Taken before a scope narrows the view; StopAiming puts this value back.
    defaultFieldOfView = mainCamera->FieldOfView();
    aimingRequestedBeforeChange = false;

    startScopeHint = ScopeHint("Aim", true, true, 23074);
    endScopeHint = ScopeHint("Aim", true, true, 23075);
    zoom_mouseHint = ScopeHint("ScopeAim", false, true, 23065);
    zoom_inGamepadHint = ScopeHint("AltGUI_RB", true, false, 23052);
    zoom_outGamepadHint = ScopeHint("AltGUI_LB", true, false, 23053);
    scopeHints = {zoom_mouseHint, zoom_inGamepadHint, zoom_outGamepadHint, endScopeHint};
}

// --- Input

void AimingController::OnFrame(float deltaTime) {
    if (!isInitialized) return;
    // StopAiming only sets the flag, and the renderers return here. This comes before the next
    // OnLateFrame can start aiming again, which matters because DisableRenderers records only
    // renderers that are enabled.
    if (std::exchange(m_needsResetRenderers, false))
        for (const auto& renderer : renderers)
            if (renderer) renderer->SetEnabled(true);
    const bool isCovered = IsMenuShown() || !m_ThirdPersonCamera->IsEnabled();
    // Runs before the early return so that hints are taken down while a menu covers the game.
    if (hintsBarManager) UpdateHints(isCovered);
    if (isCovered) return;

    const double now = engine::Time::UnscaledNow();
    // The time is kept only for a press without a request. With a delay of 0.2 s, a press at 10.0
    // released at 10.1 makes the request; a press at 10.15 is still within the click and ignored;
    // one at 10.3 leaves. That last press did not restart the timer, so its release does not
    // request the scope again.
    if (input->Aim.GetButtonDown() && !aimingRequested) aimButtonPressTimer = now;
    const bool isClick = now - aimButtonPressTimer < aimButtonDelay;
    if (input->Aim.GetButtonUp() && isClick && !IsTouchMode()) aimingRequested = true;
    if (IsTouchMode() && input->ScopeAim.GetButtonDown()) aimingRequested = !aimingRequested;

    if (aimingRequested) {
        UpdateZoomInput(deltaTime);
        const bool isLeaving =
            input->Aim.GetButtonDown() || (InputHelperManager::IsGamepad() && input->ScopeAim.GetButtonDown());
        if (isLeaving && !IsTouchMode() && !isClick) {
            currentZoom = 0;
            aimingRequested = false;
        }
    }
}

void AimingController::UpdateZoomInput(float deltaTime) {
    constexpr float GamepadZoomTime = 2.5f; // seconds for the whole range
    // Taken and cleared at once, so that outside zoom input counts for one frame only.
    float step = std::exchange(additionalZoom, 0.0f);
    if (InputHelperManager::IsGamepad()) {
        // A held button replaces the step with a steady rate: for a maxZoom of 10 that is 4 per
        // second. With both held, zooming in wins because it is assigned last.
        if (input->AltGUI_LB.GetButton()) step = -maxZoom / GamepadZoomTime * deltaTime;
        if (input->AltGUI_RB.GetButton()) step = maxZoom / GamepadZoomTime * deltaTime;
    } else {
        step += input->ScopeAim.GetAxis();
        // At the narrowest view the stored zoom must not grow further, or zooming out would first
        // have to use up a surplus that nobody sees.
        if (mainCamera->FieldOfView() <= minFov && step > 0) step = 0;
    }
    currentZoom = engine::Clamp(currentZoom + step, 0, maxZoom);
    // A click without a scope also sets the request, and must not leave the camera slow.
    if (m_CanAim) m_inputSource->DynamicSensitivityMultiplier = zoomSensitivityCurve.At(currentZoom / maxZoom);
}

void AimingController::UpdateHints(bool isCovered) {
    const bool isGunUp = shotController->Running();
    // The two flags pair each add with one remove, although this runs every frame. Once shown, the
    // zoom hints stay until the request ends or the view is covered.
    if (aimingRequested && !zoomHintsAdded && isGunUp && m_CanAim && !isCovered) {
        hintsBarManager->AddHints(TargetHintBar::Top, scopeHints, -1);
        zoomHintsAdded = true;
    } else if ((!aimingRequested || isCovered) && std::exchange(zoomHintsAdded, false)) {
        hintsBarManager->RemoveHints(TargetHintBar::Top, scopeHints);
    }

    const bool isOffered = fpsWeapon && !aimingRequested && isGunUp;
    if (isOffered && !startHintAdded && !isCovered) {
        hintsBarManager->AddHint(TargetHintBar::Top, startScopeHint);
        startHintAdded = true;
    } else if (startHintAdded && (!isOffered || isCovered)) {
        hintsBarManager->RemoveHint(TargetHintBar::Top, startScopeHint);
        startHintAdded = false;
    }
}

// --- Entering and leaving

bool AimingController::IsScopeUsable(GunType type) const {
    static const engine::Name gunReloadState = "TorsoGunLayer.GunReload";
    const auto& animator = playerOwner->PlayerAnimatorHandler();
    // lastGunType is still the previous frame's value, so a change of weapon makes the scope
    // unusable for at least one frame. That ends the old scoped view before a new one can start.
    return fpsWeapon && type == lastGunType && animator->TorsoGunLayerWeight() > 0.5f &&
           animator->Animator()->CurrentState(1).path != gunReloadState && !AgentExtensions::IsRagdolled(owner) &&
           animator->Forward() < 1.5f;
}

void AimingController::OnLateFrame(float) {
    if (!isInitialized) return;
    if (!owner->IsAlive() || !m_ThirdPersonCamera->IsEnabled() || !input->CanUseAction(input->Aim)) {
        StopAiming();
        m_CanAim = false;
        return;
    }
    const GunType type = shotController->GunType();
    if (type != lastGunType) {
        weapon = shotController->GetWeapon();
        fpsWeapon = fpsWeaponManager ? fpsWeaponManager->FindWeapon(type) : nullptr;
    }
    m_CanAim = IsScopeUsable(type);

    // A request outlives a reload or a sprint.
    m_IsAiming = m_CanAim && aimingRequested;
    // When a reload begins, the request is saved first and cleared after; the other order would
    // save false. When the scope is usable again, the saved value returns, but m_IsAiming was
    // already computed above, so the view opens one frame later.
    if (m_CanAim && !canAimFrameBefore) aimingRequested = aimingRequestedBeforeChange;
    if (!m_CanAim && canAimFrameBefore) aimingRequestedBeforeChange = aimingRequested;
    if (!m_CanAim) aimingRequested = false;
    canAimFrameBefore = m_CanAim;

    if (m_IsAiming && wasAiming)
        UpdateZoom();
    else if (m_IsAiming)
        StartAiming();
    else if (wasAiming)
        ForceExit();

    // Placed after the branches, so the first of the repeated turns falls in the same frame in
    // which aiming started or ended.
    if (lookDirectionAdjustFrameCount > 0) {
        cameraParentTransform->LookAt(aimTargetPosition);
        --lookDirectionAdjustFrameCount;
    }
    wasAiming = m_IsAiming;
    lastWeapon = weapon;
    lastGunType = shotController->GunType();
}

void AimingController::StartAiming() {
    playerOwner->PlayerController()->TryDeactivateAimingShooting();
    m_ThirdPersonCamera->EnableAimAssist();
    if (m_cameraAnchor) m_cameraAnchor->SetEnabled(false);
    if (crosshairTransform) crosshairTransform->SetActive(false);
    DisableRenderers();
    SetIronsight(true);
    DisableMuzzleFlash(weapon);
    fpsWeapon->Sceneling()->SetActive(true);
    // The view angle must be set, and the crosshair hidden, before the look direction is adjusted,
    // since that step converts between screen and world.
    UpdateZoom();
    StartAdjustingLookDirection();
    ServiceLocator::SendMessage(MessageID::GUI::ScopeAimStarted, this);
}

void AimingController::ForceExit() {
    if (!virtualTarget) return;
    // The body turns to the target only if the scope is still usable, so not when a reload or
    // sprint ended it. A target straight above or below gives no heading and is skipped.
    if (const Vector3 direction = (virtualTarget->Position() - Position()).Flat();
        m_CanAim && direction != Vector3::Zero)
        Sceneling()->SetForward(direction);
    StopAiming();
    StartAdjustingLookDirection();
}

void AimingController::StopAiming() {
    // Makes repeated calls harmless: OnLateFrame calls this every frame while the hero is dead,
    // and the message must go out once per scoped view.
    if (!wasAiming) return;
    m_IsAiming = aimingRequested = wasAiming = false;
    m_needsResetRenderers = true;
    currentZoom = 0;
    // At the scene's end, these may be destroyed already.
    if (fpsWeaponManager) fpsWeaponManager->HideWeapons();
    SetIronsight(false);
    if (crosshairTransform) crosshairTransform->SetActive(true);
    // By now weapon may be the newly drawn one; the flash was switched off on the previous one.
    EnableMuzzleFlash(lastWeapon);
    if (mainCamera) mainCamera->SetFieldOfView(defaultFieldOfView);
    if (m_inputSource) m_inputSource->DynamicSensitivityMultiplier = 1;
    if (m_cameraAnchor) m_cameraAnchor->SetEnabled(true);
    if (m_ThirdPersonCamera) m_ThirdPersonCamera->DisableAimAssist();
    ServiceLocator::SendMessage(MessageID::GUI::ScopeAimEnded, this);
}

void AimingController::SetIronsight(bool isOn) const {
    if (const auto firearm = weapon.As<FirearmWeapon>()) firearm->IsIronsight = isOn;
}

void AimingController::SetMuzzleFlashActive(const Ref<IWeapon>& weapon, bool active) {
    const auto launcher = weapon ? weapon->GetSceneling()->FindComponent<WeaponLauncher>() : nullptr;
    if (!launcher) return;
    for (const auto& muzzle : launcher->ProjectilePositions())
        if (muzzle) muzzle->SetActive(active);
}

void AimingController::UpdateZoom() {
    constexpr float Filled = 40; // degrees of a view that the model fills as it is made
    if (!fpsWeapon) return;
    const float angle = engine::Clamp(fpsWeapon->fieldOfView - currentZoom * zoomStep, minFov, 90);
    mainCamera->SetFieldOfView(angle);
    // Scales the model with the view so that it fills the same part of the picture at any zoom. At
    // 40 degrees the size is 1; at 20 degrees it is tan 10 / tan 20, about 0.48.
    const float size = std::tan(angle / 2 * engine::ToRadians) / std::tan(Filled / 2 * engine::ToRadians);
    fpsWeapon->Sceneling()->SetLocalScale({size, size, 1});
}

void AimingController::DisableRenderers() {
    renderers.Clear();
    Sceneling()->FindAllInChildren(renderers);
    // Renderers that were already off are dropped from the list, so restoring does not switch them
    // on. Lines stay visible.
    renderers.RemoveAll(
        [](const Ref<engine::Renderer>& renderer) { return renderer.Is<engine::Line>() || !renderer->IsEnabled(); });
    for (const auto& renderer : renderers) renderer->SetEnabled(false);
}

void AimingController::StartAdjustingLookDirection() {
    const Vector3 target = virtualTarget->Position();
    cameraParentTransform->LookAt(target);
    const Vector3 forward = cameraParentTransform->Forward();
    const float depth = Project(target - cameraParentTransform->Position(), forward).Length();
    // With the crosshair hidden, as in the scope, a point straight ahead of the camera stands in
    // for it.
    const Vector3 crosshair = crosshairTransform && crosshairTransform->IsActiveSelf()
                                  ? crosshairTransform->Position()
                                  : mainCamera->WorldToScreen(mainCamera->Sceneling()->PointToWorld(Vector3::Forward));
    const Vector3 underCrosshair = mainCamera->ScreenToWorld({crosshair.x, crosshair.y, depth});
    // Shifts the aim by the opposite of the crosshair's miss, measured across the view at the
    // target's depth. If the crosshair lies over a point 0.5 m above the target, the rig looks 0.5
    // m below it, which brings the crosshair down onto the target.
    aimTargetPosition = target - ProjectOnPlane(underCrosshair - target, forward);
    lookDirectionAdjustFrameCount = 5;
}

}
