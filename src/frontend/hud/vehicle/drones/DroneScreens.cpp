// The screens of a drone in flight and of its photo camera.
#include "activities/quests/QuestManager.h"
#include "engine/core/Describe.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/Device.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/ui/HiddenInterface.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "frontend/hud/vehicle/combat/CombatScreen.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/camera/CameraManager.h"
#include "world/vehicles/aircraft/drones/DronePackage.h"
#include "world/vehicles/aircraft/drones/DroneParts.h"

namespace App {

using engine::Ref;

/// Nothing when he lost it while another screen was on top.
static Ref<VehicleComponents> DroneOfHero(const Ref<GameplayDirector>& director) {
    const auto player = director ? director->Player() : nullptr;
    return player ? player->GetVehicle() : nullptr;
}

// Lets an input action stand in for a button, but only while the button itself could be clicked.
// The result tells the caller whether to try another one.
static bool TryClick(const Ref<engine::Button>& button) {
    const bool isUsable = button->Sceneling()->IsActive() && button->IsInteractable();
    if (isUsable) button->Click();
    return isUsable;
}

// --- Flying

class DroneView final : public BaseView {
    ENGINE_TYPE(DroneView)
public:
    PanelType GetViewType() const override { return PanelType::Drone; }
    bool IsGameplayView() const override { return true; }
    bool LockingCursor() const override { return true; }

    // Written by the controller and applied in OnRefresh, which touches a button only when its
    // variable has changed.
    BoolVar IsCameraModeAvailable{false}, IsPackageModeAvailable{false};
    BoolVar CanAttachPackage{false}, CanDetachPackage{false};
    // The click handlers call these without a check, so the controller assigns them in
    // OnInitialize, before the view takes any input.
    std::function<void()> CameraModeSelected, AttachPackage, DetachPackage;

private:
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(cameraModeButton, [this] { CameraModeSelected(); });
        inputs.OnClick(attachPackageButton, [this] { AttachPackage(); });
        inputs.OnClick(detachPackageButton, [this] { DetachPackage(); });
        if (!m_input) return;
        inputs.OnClick(m_input->Vehicle, [this] { ServiceLocator::SendMessage(MessageID::Drones::ExitDrone, this); });
        // One input serves both buttons: `||` stops at the first that accepts the click, so a
        // single press cannot attach a package and drop it again.
        inputs.OnClick(m_input->AltGUI, [this] { TryClick(attachPackageButton) || TryClick(detachPackageButton); });
        inputs.OnClick(m_input->AltGUI2, [this] { TryClick(cameraModeButton); });
    }

    void OnRefresh(bool) override {
        if (VarIsDirty(IsCameraModeAvailable)) cameraModeButton->Sceneling()->SetActive(IsCameraModeAvailable.Value());
        if (VarIsDirty(IsPackageModeAvailable)) packageButtonsParent->SetActive(IsPackageModeAvailable.Value());
        if (VarIsDirty(CanAttachPackage)) attachPackageButton->SetInteractable(CanAttachPackage.Value());
        // The early return is possible because this variable is the last one handled; a step added
        // below it would be skipped whenever CanDetachPackage is unchanged.
        if (!VarIsDirty(CanDetachPackage)) return;
        // Exactly one of the two buttons is active after this. The attach button stays visible
        // while nothing can be detached, even when CanAttachPackage has made it not interactable.
        detachPackageButton->Sceneling()->SetActive(CanDetachPackage.Value());
        attachPackageButton->Sceneling()->SetActive(!CanDetachPackage.Value());
    }

    Ref<engine::Button> cameraModeButton, attachPackageButton, detachPackageButton;
    Ref<engine::Sceneling> packageButtonsParent;
};

class DroneViewController final : public BaseController<DroneView> {
    ENGINE_TYPE(DroneViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        // Opened as a nested view, which is what lets the photo screen return here through
        // BackNestedView.
        view->CameraModeSelected = [this] { viewsManager->ShowNestedView(PanelType::DroneCameraMode, this); };
        view->AttachPackage = [this] {
            if (_packageModule) _packageModule->AttachDetectedPackage();
        };
        view->DetachPackage = [this] {
            if (_packageModule) _packageModule->DetachPackage();
        };
    }

    void OnShow(bool) override {
        const auto drone = DroneOfHero(gameplayDirector);
        if (!drone) return;
        const auto camera = drone->GetVehicleComponent<DroneCameraModeController>();
        _packageModule = drone->GetVehicleComponent<DronePackageModule>();
        // The component alone is not enough: the photo screen points the camera at its
        // CameraHolder, so the button appears only when both exist.
        view->IsCameraModeAvailable.SetValue(camera && camera->CameraHolder);
        view->IsPackageModeAvailable.SetValue(bool(_packageModule));
        gameplayDirector->CameraManager()->SetHelicopterCamera(drone->cameraTarget);
    }

    void OnRefresh(bool) override {
        // Asked again at each refresh, so the buttons follow the state of the module. Without a
        // module both values are false.
        view->CanAttachPackage.SetValue(_packageModule && _packageModule->CanAttach());
        view->CanDetachPackage.SetValue(_packageModule && _packageModule->CanDetach());
    }

    Ref<DronePackageModule> _packageModule; ///< may be missing
};

// --- Taking photos

class DroneCameraModeView final : public BaseView {
    ENGINE_TYPE(DroneCameraModeView)
public:
    PanelType GetViewType() const override { return PanelType::DroneCameraMode; }
    bool IsGameplayView() const override { return true; }
    void ShowTakePhotoEffect(const engine::Held<engine::Texture>& photo) { StartRunlet(IE_TakePhotoEffect(photo)); }

    std::function<void()> TakePhoto, LeaveCameraMode;

private:
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        ShowPhoto({}); // the last effect may have been cut off
    }

    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        const auto take = [this] { TakePhoto(); };
        const auto leave = [this] { LeaveCameraMode(); };
        inputs.OnClick(takePhotoButton, take);
        inputs.OnClick(leaveCameraModeButton, leave);
        if (!m_input) return;
        inputs.OnClick(m_input->Yes, take);
        inputs.OnClick(m_input->No, leave);
        inputs.OnClick(m_input->AltGUI2, leave);
    }

    // An empty photo clears the image and hides it together with its parent, so the same method
    // begins and ends the effect.
    void ShowPhoto(const engine::Held<engine::Texture>& photo) const {
        photoImage->SetTexture(photo);
        photoImage->Sceneling()->Parent()->SetActive(bool(photo)); // with what dims the view behind it
    }

    // The photo is taken by value: the coroutine goes on after ShowTakePhotoEffect has returned,
    // and a reference could then point at a texture that is gone.
    engine::Runlet IE_TakePhotoEffect(engine::Held<engine::Texture> photo) {
        constexpr float Duration = 0.25f, HideDelay = 0.5f; // seconds
        constexpr float TargetScale = 0.85f;
        ShowPhoto(photo);
        const double start = engine::Time::Now();
        // The condition sees the time measured in the pass before, so the loop ends only after a
        // pass beyond Duration, and the image gets all the way to TargetScale at any frame rate.
        // At 0.125 seconds the ratio is 0.5 and the scale 0.925.
        for (float elapsed = 0; elapsed <= Duration;) {
            elapsed = float(engine::Time::Now() - start);
            photoImage->Sceneling()->SetLocalScale(engine::Vector3::One *
                                                   engine::Lerp(1.0f, TargetScale, elapsed / Duration));
            // Gives the frame back; without it the loop would spin through the whole duration and
            // only its last scale would be seen.
            co_await engine::NextFrame();
        }
        // The shrunken photo stays for another half second, which makes the whole effect last
        // about 0.75 seconds.
        co_await engine::Seconds(HideDelay);
        ShowPhoto({});
    }

    Ref<engine::Button> leaveCameraModeButton, takePhotoButton;
    Ref<engine::RawImage> photoImage;
};

class DroneCameraModeViewController final : public BaseController<DroneCameraModeView> {
    ENGINE_TYPE(DroneCameraModeViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        view->TakePhoto = [this] {
            // A second press replaces a capture that is still waiting for its frame, so two of
            // them do not run side by side.
            StopAllRunlets();
            if (_cameraModeVehicleComponent) StartRunlet(TakePhoto_Runlet());
        };
        view->LeaveCameraMode = [this] {
            // After a pause this screen is no longer nested.
            if (!viewsManager->BackNestedView()) viewsManager->ShowView(PanelType::Drone);
        };
    }

    void OnShow(bool) override {
        // Kept until the screen is hidden, so that OnHide restores the very drone that was changed
        // here, even if the hero no longer has it by then.
        m_Drone = DroneOfHero(gameplayDirector);
        _cameraModeVehicleComponent = m_Drone ? m_Drone->GetVehicleComponent<DroneCameraModeController>() : nullptr;
        // Needs both fields from above; without a drone it does nothing.
        SetCameraMode(true);
        if (_cameraModeVehicleComponent)
            gameplayDirector->CameraManager()->SetDroneCameraModeCamera(_cameraModeVehicleComponent->CameraHolder);
    }

    /// However the screen is left.
    void OnHide(bool) override { SetCameraMode(false); }

    void SetCameraMode(bool isOn) const {
        if (!m_Drone) return;
        if (_cameraModeVehicleComponent) _cameraModeVehicleComponent->SetCameraMode(isOn);
        // Switching the renderers off keeps the drone itself out of the picture, and leaving the
        // mode switches them on again. This happens even when the drone has no camera component.
        // Entries of the list may be empty.
        for (const auto& renderer : m_Drone->AllRenderers)
            if (renderer) renderer->SetEnabled(!isOn);
    }

    engine::Runlet TakePhoto_Runlet() {
        // Declared outside the block because it has to outlive the guard object in there, which
        // ends before the photo is shown.
        engine::Held<engine::Texture> photo;
        {
            // Keeps the interface hidden for as long as this object lives. The end of the block
            // brings it back, which has to happen before the effect, since the effect is itself
            // part of the interface.
            const engine::HiddenInterface hidden;
            co_await engine::NextFrame();
            const bool wasDrawing = engine::Loop::IsDrawing();
            engine::Loop::SetDrawing(true); // a run that skips pictures needs this one
            co_await engine::EndOfFrame();
            // Restores the value found before, not simply false, so that a normal run goes on
            // drawing.
            engine::Loop::SetDrawing(wasDrawing);
            // Without an open window the photo stays empty. TakePhoto below is still called; only
            // the effect is left out.
            if (engine::Window::IsOpen()) photo = engine::Device::CaptureScreen();
        }
        // Checked again although the caller did so before starting: frames have passed since, and
        // the component may have gone with its drone.
        if (!_cameraModeVehicleComponent) co_return;
        _cameraModeVehicleComponent->TakePhoto();
        // A quest that the photo finished may have opened another screen.
        if (photo && Sceneling()->IsActive()) view->ShowTakePhotoEffect(photo);
    }

    Ref<VehicleComponents> m_Drone;
    // Missing when there is no drone or when it cannot take photos; then the screen still opens,
    // but TakePhoto does nothing.
    Ref<DroneCameraModeController> _cameraModeVehicleComponent;
};

}

ENGINE_DESCRIBE(App::DroneView) {
    ENGINE_FIELD(cameraModeButton);
    ENGINE_FIELD(packageButtonsParent);
    ENGINE_FIELD(attachPackageButton);
    ENGINE_FIELD(detachPackageButton);
}
ENGINE_DESCRIBE(App::DroneViewController) {}
ENGINE_DESCRIBE(App::DroneCameraModeView) {
    ENGINE_FIELD(leaveCameraModeButton);
    ENGINE_FIELD(takePhotoButton);
    ENGINE_FIELD(photoImage);
}
ENGINE_DESCRIBE(App::DroneCameraModeViewController) {}
