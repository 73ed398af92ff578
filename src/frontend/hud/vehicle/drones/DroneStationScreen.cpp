// The menu of a drone station: one item with a 3D preview for each of its drones.
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/gui/BaseController.h"
#include "world/player/camera/CanvasCamera.h"
#include "world/vehicles/aircraft/drones/DroneParts.h"

namespace App {

using engine::List, engine::Ref;

// One entry of the menu. Enabling it starts loading the drone's blueprint, and the finished load
// puts the name and the model in place of the loading text. Disabling it destroys the model, so
// the view can reuse the entry for another drone.
class DroneStationItemControll final : public engine::Component {
    ENGINE_TYPE(DroneStationItemControll)
public:
    /// While it is inactive: the preview lives from enabling to disabling.
    void SetData(int index, const Ref<VehicleSettingsItem>& settings, std::function<void(int)> selectCallback) {
        _index = index;
        _settings = settings;
        _selectCallback = std::move(selectCallback);
    }

    // Called through the operation name registered at the end of this file. It hands back the
    // index from SetData, which is not always the entry's position on the screen.
    void UI_Select() {
        if (_selectCallback) _selectCallback(_index);
    }

private:
    void OnObjectEnabled() override {
        constexpr int LoadingText = 4160;
        if (!_settings) return;
        _title->SetText(LocalizationManager::GetLocalizedText(LoadingText));
        // The callback remembers the request number it was started with. Say a load starts at 3:
        // disabling the entry makes the number 4, and enabling it again starts a second load with
        // 4. When the first one arrives, 3 differs from 4 and it is dropped. Otherwise both would
        // spawn a model, and m_Preview would remember just one of them to destroy.
        _settings->BlueprintReference().LoadAsync().Then(
            this, [this, request = m_Request](const engine::Held<engine::Blueprint>& blueprint) {
                if (request != m_Request) return;
                // The name replaces the loading text even if the blueprint could not be loaded;
                // then just the model is missing.
                SetTexts();
                if (blueprint) SpawnVehiclePreview(*blueprint);
            });
    }

    void OnObjectDisabled() override {
        // Makes a load that is still under way stale, so it cannot spawn a model into a disabled
        // entry.
        ++m_Request;
        if (const auto preview = std::exchange(m_Preview, {})) preview->Destroy();
    }

    void SetTexts() const {
        std::string name = _settings->Name();
        if (name.empty()) {
            name = _settings->ID();
            // For a drone without a name, the id serves instead, freed of each "car." in it:
            // "car.scout" ends up as "SCOUT". The search restarts from the beginning after each
            // cut, so it also finds a match that the cut has just formed.
            for (size_t at; (at = name.find("car.")) != std::string::npos;) name.erase(at, 4);
        }
        _title->SetText(engine::ToUpper(name));
    }

    void SpawnVehiclePreview(const engine::Blueprint& blueprint) {
        const TransformSetting& pose = _settings->TransformSetting();
        m_Preview = blueprint.InstantiateForDisplay(_spawnpoint); // none of its behaviours run
        m_Preview->SetLayer(Layers::UI, true);
        // The pose comes from the vehicle's own settings and is relative to _spawnpoint, so each
        // model can be fitted to the entry separately.
        m_Preview->SetLocalPose(pose.Position(), engine::Quaternion::Euler(pose.Rotation()), pose.Scale());
    }

    Ref<engine::Text> _title;
    Ref<engine::Sceneling> _spawnpoint;
    Ref<VehicleSettingsItem> _settings;
    int _index = 0;
    std::function<void(int)> _selectCallback;
    Ref<engine::Sceneling> m_Preview;
    int m_Request = 0; ///< tells the current load from abandoned ones
};

class DroneStationView final : public BaseView {
    ENGINE_TYPE(DroneStationView)
public:
    PanelType GetViewType() const override { return PanelType::DroneStation; }
    bool IsGameplayView() const override { return false; }
    /// An entry that is missing gets no item.
    void SetDrones(List<Ref<VehicleSettingsItem>> drones) {
        _drones = std::move(drones);
        _dronesIsDirty = true;
    }

    std::function<void()> Close;
    std::function<void(int index)> OnDroneSelected;

private:
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(_buttonClose, [this] { Close(); });
        if (m_input) inputs.OnClick(m_input->No, [this] { Close(); });
    }

    void OnRefresh(bool force) override {
        // The exchange stands first so that the flag is cleared on a forced refresh too. With
        // `force` tested first, it would stay set and the next refresh would rebuild everything
        // again.
        if (!std::exchange(_dronesIsDirty, false) && !force) return;
        // Items are reused and not removed. Disabling them all first drops their old previews and
        // pending loads, and meets the condition of SetData.
        for (const auto& item : _droneControlls) item->Sceneling()->SetActive(false);
        int shown = 0;
        for (int i = 0; i < _drones.Count(); ++i) {
            // Here i counts entries and `shown` counts items. With a missing second entry out of
            // three, the second item carries index 2.
            if (!_drones[i]) continue;
            if (shown == _droneControlls.Count())
                _droneControlls.Add(
                    _droneItemBlueprint->Instantiate(_droneItemsParent)->FindComponent<DroneStationItemControll>());
            const auto item = _droneControlls[shown++];
            item->SetData(i, _drones[i], OnDroneSelected);
            // Comes after SetData, because enabling immediately reads the settings to start the
            // load.
            item->Sceneling()->SetActive(true);
        }
        // With no drones to show, the close button takes the selection, so the menu can still be
        // left without a pointer.
        SelectFirst(shown ? _droneControlls[0]->FindComponent<engine::Button>() : _buttonClose);
    }

    Ref<engine::Button> _buttonClose;
    engine::Held<engine::Blueprint> _droneItemBlueprint; ///< an inactive `DroneStationItemControll`
    Ref<engine::Sceneling> _droneItemsParent;
    List<Ref<VehicleSettingsItem>> _drones;
    bool _dronesIsDirty = false;
    List<Ref<DroneStationItemControll>> _droneControlls;
};

class DroneStationViewController final : public BaseController<DroneStationView, DroneStation> {
    ENGINE_TYPE(DroneStationViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        view->Close = [this] { viewsManager->ShowLastGameplayView(); };
        view->OnDroneSelected = [this](int index) { context->SpawnDrone(index); };
    }

    void OnShow(bool) override {
        CanvasCamera::Use(this, true);
        List<Ref<VehicleSettingsItem>> drones;
        // Each id adds one entry, so the index that an item reports is also the position in
        // GetDroneVehicleIDs, and SpawnDrone receives it unchanged. Skipping an id here would
        // shift the ones after it.
        for (const std::string& id : context->GetDroneVehicleIDs())
            drones.Add(SettingsManager::VehicleSettings()->GetSettings(id));
        view->SetDrones(std::move(drones));
    }

    // Undoes the call in OnShow; the two have to stay paired.
    void OnHide(bool) override { CanvasCamera::Use(this, false); }
};

}

ENGINE_DESCRIBE(App::DroneStationItemControll) {
    ENGINE_FIELD(_title);
    ENGINE_FIELD(_spawnpoint);
    type.Operation("UI_Select", &DroneStationItemControll::UI_Select);
}
ENGINE_DESCRIBE(App::DroneStationView) {
    ENGINE_FIELD(_buttonClose);
    ENGINE_FIELD(_droneItemBlueprint);
    ENGINE_FIELD(_droneItemsParent);
}
ENGINE_DESCRIBE(App::DroneStationViewController) {}
