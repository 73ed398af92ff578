#pragma once
#include <list>
// What the screens of tanks, mechs, robots and ridden animals have in common, and those of horses and gliders.
#include "frontend/hud/vehicle/IVehicleViewController.h"
#include "world/gui/BaseController.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/transforming/TransformableObject.h"

namespace App {

class SwitchTransformableObjectsControl;

/// Puts the camera behind the hero's vehicle and returns that; nothing when he lost it under another screen.
engine::Ref<VehicleComponents> FollowHeroVehicle(const engine::Ref<GameplayDirector>& director);

class CombatVehicleView : public PlayerViewBase {
    ENGINE_TYPE(CombatVehicleView)
public:
    bool IsGameplayView() const override { return true; }
    bool LockingCursor() const override { return true; }
    bool IsAllowedBossHealthBar() const override { return true; }

protected:
    void OnHide(bool suspend) override;
    /// A hint on the top bar, until it is switched off or the screen is hidden.
    void SetTopHint(const HintDefinition& hint, bool isShown);
    void SetTopHint(const char* inputActionName, bool isShown);

private:
    std::list<HintDefinition> m_TopHints; ///< the bar knows them by their addresses
};

/// The hero keeps his weapons on a horse and on a glider, but he neither boxes nor fences there.
class RiderView : public BaseView {
    ENGINE_TYPE(RiderView)
public:
    bool IsGameplayView() const override { return true; }
    bool LockingCursor() const override { return true; }

private:
    void OnRefresh(bool force) override;

    engine::Ref<engine::Sceneling> attackButton;
    HintDefinition attackHint;
};

/// Also offers the other forms of a transformable vehicle.
class TransformableVehicleView : public CombatVehicleView {
    ENGINE_TYPE(TransformableVehicleView)
public:
    BoolVar IsAvailableSwitchControl{false}, IsAvailableExitVehicleButton{true};
    std::function<void(const std::string& vehicleID)> OnSwitch;

protected:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnRefresh(bool force) override;

private:
    engine::Ref<SwitchTransformableObjectsControl> m_SwitchTransformerControl;
};

template <class View>
class TransformableVehicleViewController : public PlayerViewBaseController<View>, public ITransformableViewController {
public:
    engine::Ref<App::VehicleComponents> VehicleComponents() const override { return m_Vehicle; }
    engine::Ref<App::TransformableObject> TransformableObject() const override { return m_Transformable; }
    void Switch(const std::string& vehicleID) {
        if (m_Transformable) m_Transformable->Switch(vehicleID);
    }

protected:
    /// The screen is shown, and the hero has a vehicle.
    virtual void OnVehicleShown(const App::VehicleComponents& vehicle) = 0;

    void OnInitialize() override {
        PlayerViewBaseController<View>::OnInitialize();
        this->view->OnSwitch = [this](const std::string& vehicleID) { Switch(vehicleID); };
    }

    void OnShow(bool) override {
        m_Vehicle = FollowHeroVehicle(this->gameplayDirector);
        m_Transformable = m_Vehicle ? m_Vehicle->FindComponent<App::TransformableObject>() : nullptr;
        if (!m_Vehicle) return;
        OnVehicleShown(*m_Vehicle);
    }

    void OnRefresh(bool force) override {
        PlayerViewBaseController<View>::OnRefresh(force);
        View& screen = *this->view;
        screen.IsAvailableSwitchControl.SetValue(m_Transformable && m_Transformable->IsAvailableTransformableObjects());
        screen.IsAvailableExitVehicleButton.SetValue(!m_Transformable || m_Transformable->IsAvailableExitVehicle());
    }

private:
    engine::Ref<App::VehicleComponents> m_Vehicle;
    engine::Ref<App::TransformableObject> m_Transformable;
};

}
