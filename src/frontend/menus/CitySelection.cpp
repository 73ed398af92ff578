/*
 * Offers cities as a row of controls and takes the player to the one that is picked. The
 * controller collects the cities and sets the callbacks; the view makes one control per city when
 * it initializes, so Data and OnCitySelected have to be filled before that. A pick goes from the
 * control through OnCitySelected to the controller, which teleports or loads the scene. Closing
 * returns to the last gameplay view.
 */
#include "engine/core/Describe.h"
#include "engine/render/Texture.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SceneSettings.h"
#include "frontend/menus/MenuListItems.h"
#include "world/gui/BaseController.h"
#include "world/interaction/ActivityContexts.h"

namespace App {

using engine::Ref;

class CitySelectionView final : public BaseView {
    ENGINE_TYPE(CitySelectionView)
public:
    PanelType GetViewType() const override { return PanelType::CitySelection; }
    bool IsGameplayView() const override { return false; }

    engine::List<Ref<SceneSettingItem>> Data;
    std::function<void(const std::string& sceneID)> OnCitySelected;
    std::function<void()> OnClose;

private:
    void OnInitialize() override {
        BaseView::OnInitialize();
        const auto list = FindInChildren<engine::HorizontalLayoutGroup>(true)->Sceneling();
        // The controls are made only here; a city added to Data later would get none.
        for (const auto& city : Data) {
            const auto control = m_ControlBlueprint->Instantiate(list)->FindComponent<CitySelectionListItemControl>();
            control->Initialize(city->ID(), city->NameID(), {city->ImageReference().address}, OnCitySelected);
            m_Controls.Add(control);
        }
    }
    void OnDeinitialize() override {
        for (const auto& control : m_Controls)
            if (control) control->Deinitialize();
    }
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        for (const auto& control : m_Controls) control->Show();
        // Starts the selection at the first city. The check matters when there is no other city to
        // offer and the list is empty.
        if (!m_Controls.IsEmpty()) m_Controls[0]->SelectButton();
    }
    void OnHide(bool) override {
        for (const auto& control : m_Controls) control->Hide();
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(m_input->No, OnClose);
        inputs.OnClick(m_ButtonClose, OnClose);
    }

    Ref<engine::Button> m_ButtonClose;
    engine::Held<engine::Blueprint> m_ControlBlueprint;
    engine::List<Ref<CitySelectionListItemControl>> m_Controls;
};

/// Offers every city but the one the player is in.
class CitySelectionViewController final : public BaseController<CitySelectionView, ICityTeleportContext> {
    ENGINE_TYPE(CitySelectionViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        const auto data = app->Scene()->GameData();
        // Keeps the order of the configuration and drops IDs without scene settings. With A, B and
        // C configured and the player in B, the view gets A and C. The current scene is compared
        // once, at initialization.
        for (const std::string& id : data->GameConfig()->Cities())
            if (const auto city = SettingsManager::SceneSettings()->Find(id); city && id != data->CurrentScene())
                view->Data.Add(city);
        view->OnCitySelected = [this](const std::string& sceneID) { OnCitySelected(sceneID); };
        view->OnClose = [this] { viewsManager->ShowLastGameplayView(); };
    }
    // With a context, whoever opened the screen decides how the journey is made; without one, the
    // scene is loaded directly.
    void OnCitySelected(const std::string& sceneID) {
        if (context)
            context->Teleport(sceneID);
        else
            app->SceneLoadManager()->LoadScene(sceneID);
    }
};

}

ENGINE_DESCRIBE(App::CitySelectionView) {
    ENGINE_FIELD(m_ButtonClose);
    ENGINE_FIELD(m_ControlBlueprint);
}
ENGINE_DESCRIBE(App::CitySelectionViewController) {}
