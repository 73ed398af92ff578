// The screens of the hero on a bicycle, a skateboard and a gyroboard.
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Sprite.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/hints/PlatformField.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/gui/BaseController.h"
#include "world/player/camera/CameraManager.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Ref;

// Common base of the three screens: it holds the jump button and shows it according to canJump,
// which the controllers set.
class StreetVehicleView : public BaseView {
    ENGINE_TYPE(StreetVehicleView)
public:
    bool IsGameplayView() const override { return true; }
    bool LockingCursor() const override { return true; }
    // Needs jumpImage to be assigned, so it must not be called for a screen without the button;
    // the gyroboard's controller does not call it.
    void SetJumpIcon(const engine::Held<engine::Sprite>& icon) { jumpImage->SetSprite(icon); }

    // False until a controller says otherwise, which keeps the button hidden where nobody sets it.
    BoolVar canJump{false};

private:
    void OnRefresh(bool) override {
        // The image stands for the whole button here: where it is missing, the platform field is
        // left untouched.
        if (jumpImage) vehicleJumpButton.SetActive(canJump.Value());
    }

    PlatformField vehicleJumpButton;
    Ref<engine::Image> jumpImage; ///< empty on a screen without the button
};

class BicycleView final : public StreetVehicleView {
    ENGINE_TYPE(BicycleView)
public:
    PanelType GetViewType() const override { return PanelType::Bicycle; }

    void ChooseHints(bool isMountainBike) {
        // Replaces the whole list with a copy, so hints do not pile up over several shows and both
        // source lists stay intact for the next bicycle.
        HintBarDefinitions = isMountainBike ? mountainBikeHints : cityBicycleHints;
    }

    // Public because the controller switches them directly on show, not through variables and a
    // refresh.
    PlatformField vehicleSprintButton, wheelieButton;
    engine::List<HintDefinition> mountainBikeHints, cityBicycleHints; ///< one has pedals, the other obeys the stick
};

class SkateView final : public StreetVehicleView {
    ENGINE_TYPE(SkateView)
public:
    PanelType GetViewType() const override { return PanelType::Skate; }
};

class GyroboardView final : public StreetVehicleView {
    ENGINE_TYPE(GyroboardView)
public:
    PanelType GetViewType() const override { return PanelType::Gyroboard; }
};

/// Nothing when he lost it while another screen was on top.
static Ref<VehicleComponents> RideOfHero(const Ref<GameplayDirector>& director) {
    // The director is tested before it is asked for the player, and the player before the vehicle.
    return director && director->Player() ? director->Player()->GetVehicle() : nullptr;
}

// Adapts one screen to two kinds of bicycle at the moment it is shown.
class BicycleViewController final : public BaseController<BicycleView> {
    ENGINE_TYPE(BicycleViewController)
private:
    void OnShow(bool) override {
        const auto vehicle = RideOfHero(gameplayDirector);
        // Returning here leaves buttons, hints and camera as the previous show set them.
        if (!vehicle) return;
        // The presence of a bicycleController decides everything below: with it the hero gets
        // jump, sprint, wheelie and the mountain bike hints; without it those buttons are off and
        // the city hints apply.
        const bool isJointed = bool(vehicle->bicycleController);
        view->canJump.SetValue(isJointed);
        view->SetJumpIcon(isJointed ? bicycleJumpIcon : defaultJumpIcon);
        view->vehicleSprintButton.SetActive(isJointed);
        view->wheelieButton.SetActive(isJointed);
        view->ChooseHints(isJointed);
        gameplayDirector->GetManager<CameraManager>()->SetVehicleCamera(vehicle);
    }

    engine::Held<engine::Sprite> defaultJumpIcon, bicycleJumpIcon;
};

class SkateViewController final : public BaseController<SkateView> {
    ENGINE_TYPE(SkateViewController)
private:
    void OnShow(bool) override {
        const auto vehicle = RideOfHero(gameplayDirector);
        if (!vehicle) return;
        gameplayDirector->GetManager<CameraManager>()->SetSkateboardCamera(vehicle->Sceneling());
        // Skates have no variants, so jumping is available on every show that finds a vehicle.
        view->canJump.SetValue(true);
        view->SetJumpIcon(defaultJumpIcon);
    }

    engine::Held<engine::Sprite> defaultJumpIcon;
};

/// The camera stays as it was.
class GyroboardViewController final : public BaseController<GyroboardView> {
    ENGINE_TYPE(GyroboardViewController)
};

}

ENGINE_DESCRIBE(App::StreetVehicleView) {
    ENGINE_FIELD(vehicleJumpButton);
    ENGINE_FIELD(jumpImage);
}
ENGINE_DESCRIBE(App::BicycleView) {
    ENGINE_FIELD(vehicleSprintButton);
    ENGINE_FIELD(wheelieButton);
    ENGINE_FIELD(mountainBikeHints);
    ENGINE_FIELD(cityBicycleHints);
}
ENGINE_DESCRIBE(App::SkateView) {}
ENGINE_DESCRIBE(App::GyroboardView) {}
// Both icons are needed, since either can be chosen for the same jump button from one show to the
// next.
ENGINE_DESCRIBE(App::BicycleViewController) {
    ENGINE_FIELD(defaultJumpIcon);
    ENGINE_FIELD(bicycleJumpIcon);
}
ENGINE_DESCRIBE(App::SkateViewController) { ENGINE_FIELD(defaultJumpIcon); }
ENGINE_DESCRIBE(App::GyroboardViewController) {}
