/*
 * Lists the activities whose progress can be erased and erases one after a confirmation. A clicked
 * row is remembered in selectedData while the dialog is open, because the result arrives without
 * it. On Yes, the local save is deleted, its cloud copy is marked for upload, and the slot is
 * taken out of the pending cloud merge. A message then names the activity.
 */
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/TextColors.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "foundation/save/SaveEntities.h"
#include "frontend/menus/ItemListView.h"
#include "frontend/menus/MenuListItems.h"
#include "frontend/menus/SaveResetMenuViewController.h"

namespace App {

class SaveResetMenuView final : public ItemListView {
    ENGINE_TYPE(SaveResetMenuView)
public:
    using ItemData = SaveResetMenuViewController::ItemData;

    PanelType GetViewType() const override { return PanelType::SaveResetMenu; }

    engine::List<ItemData> Data;
    std::function<void(const ItemData&)> ItemSelected;

private:
    void FillRows() override {
        // The rows take a copy of ItemSelected, so it has to be set before they are filled.
        Fill<SaveResetListItemControl>(Data, [this](SaveResetListItemControl& row) { row.Selected = ItemSelected; });
    }
};

void SaveResetMenuViewController::OnInitialize() {
    BaseController::OnInitialize();
    yesNoContext = std::make_shared<YesNoViewContext>();
    yesNoContext->OnViewResult.Add(this, &SaveResetMenuViewController::OnYesNoViewResult);
    view->Close = [this] { viewsManager->ShowView(PanelType::MainMenu); };
    view->ItemSelected = [this](const ItemData& item) { OnItemSelected(item); };
}

void SaveResetMenuViewController::OnShow(bool) {
    const SaveEntities& saves = *app->Scene()->Saves();
    const auto text = &LocalizationManager::GetLocalizedText;
    // Built anew at each show, so the names follow the current language. Manager and slot in a row
    // must belong to the same activity: the reset deletes through the first and clears the cloud
    // entry through the second, so a mixed pair would touch two activities.
    view->Data = {{text(1066), saves.BoringGameSaveEntityManager.Manager(), SlotType::Boring},
                  {text(1067), saves.airTracksMinigameSaveEntity.Manager(), SlotType::AirTrack},
                  {text(1068), saves.wingsuitMinigameSaveEntity.Manager(), SlotType::Wingsuit},
                  {text(1069), saves.farmingMinigameSaveEntity.Manager(), SlotType::Farming},
                  {text(1070), saves.dancingMinigameSave.Manager(), SlotType::Dancing}};
}

void SaveResetMenuViewController::OnItemSelected(const ItemData& item) {
    // A copy, so the choice does not depend on the row while the dialog waits.
    selectedData = item;
    // The text is a pattern into which the name of the activity is set.
    yesNoContext->SetMessage(engine::Format(LocalizationManager::GetLocalizedText(1065), item.Name));
    // Names this view as the one to show after the dialog closes.
    yesNoContext->SetShowViewAfterClosing(view, false);
    ServiceLocator::SendMessage(MessageID::DialogView::ShowDialogView, this, yesNoContext);
}

void SaveResetMenuViewController::OnYesNoViewResult() {
    if (yesNoContext->Result != DialogResult::Yes) return;
    // Without a manager there is no save to erase, so the cloud steps are skipped as well.
    if (IDataManager* data = selectedData.DataManager) {
        SaveEntities& saves = *app->Scene()->Saves();
        data->Delete();
        // Uploaded too, and no longer awaited from there, or a merge would bring the progress back.
        if (CloudSaveEntityBase* entity = data->CloudEntity()) entity->IsSaveDirty = true;
        saves.MergeCloudInfoSaveEntity.RemoveAndSave(selectedData.SlotType);
        // Comes after the changes above, so that they are part of what gets saved.
        saves.SetIsDirty(true);
    }
    const std::string text = engine::Format(LocalizationManager::GetLocalizedText(1072), selectedData.Name);
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                LocalizationManager::Instance().GetColoredText(text, TextColors::Refusal));
}

}

ENGINE_DESCRIBE(App::SaveResetMenuView) {}
ENGINE_DESCRIBE(App::SaveResetMenuViewController) {}
