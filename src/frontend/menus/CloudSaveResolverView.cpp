/*
 * Lets the player choose between the local progress and the cloud's. The controller describes both
 * sides as text and sets a click callback for each side that can be taken; the view shows the
 * texts and binds the buttons. A click leads to Choose, which asks for confirmation in a nested
 * dialog. Only a Yes leaves the screen and passes the chosen side to the callback in the context.
 */
#include "frontend/menus/CloudSaveResolverView.h"
#include "activities/money/houses/HouseSaveEntity.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "foundation/save/cloud/CloudSaveSlots.h"
#include "world/player/progression/ExperienceManager.h"

ENGINE_DESCRIBE(App::CloudSaveResolverView) {
    ENGINE_FIELD(m_TextLocalDescription);
    ENGINE_FIELD(m_TextCloudDescription);
    ENGINE_FIELD(m_ButtonSelectLocal);
    ENGINE_FIELD(m_ButtonSelectCloud);
}
ENGINE_DESCRIBE(App::CloudSaveResolverViewController) {}

namespace App {

void CloudSaveResolverView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    // The callback doubles as the sign that the cloud holds a player, so the controller must have
    // set or cleared it before this runs.
    m_ButtonSelectCloud->SetInteractable(bool(OnSelectedCloudClick));
    engine::EventSystem::Select({}); // pressing on without reading must not choose a side
}

void CloudSaveResolverView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(m_ButtonSelectLocal, OnSelectedLocalClick);
    inputs.OnClick(m_ButtonSelectCloud, OnSelectedCloudClick);
}

void CloudSaveResolverView::OnRefresh(bool) {
    if (VarIsDirty(LocalMessage)) m_TextLocalDescription->SetText(LocalMessage.Value());
    if (VarIsDirty(CloudMessage)) m_TextCloudDescription->SetText(CloudMessage.Value());
}

void CloudSaveResolverViewController::OnShow(bool) {
    if (!context || !context->CloudSave) return;
    const CloudSaveSlots& cloud = *context->CloudSave;
    const engine::Ref<PlayerSaveEntity> cloudPlayer = cloud.PlayerSlot.Player;
    view->LocalMessage.SetValue(Describe(cloud.CloudInfoData->InfoLocal, &app->Scene()->Saves()->playerSave));
    view->CloudMessage.SetValue(Describe(cloud.CloudInfoData->InfoCloud, cloudPlayer));
    view->OnSelectedLocalClick = [this] { Choose(CloudResolveType::PreferLocal); };
    // Cleared first, so that a callback from an earlier showing cannot keep the cloud button
    // enabled when this cloud save has no player.
    view->OnSelectedCloudClick = {};
    if (cloudPlayer) view->OnSelectedCloudClick = [this] { Choose(CloudResolveType::PreferCloud); };
}

// Any answer but Yes changes nothing, and the player is back at the two sides.
void CloudSaveResolverViewController::Choose(CloudResolveType side) {
    const auto question = std::make_shared<YesNoViewContext>();
    question->SetMessage(side == CloudResolveType::PreferCloud ? 4192 : 4191);
    question->IsShowAsNestedView = true;
    question->OnViewResult.Add(this, [this, side](engine::Ref<YesNoViewContext> answered) {
        if (answered->Result != DialogResult::Yes) return;
        // Showing another view may make this controller let go of its context. The payload is
        // therefore held until the end of the handler, and the callback is copied out before the
        // switch.
        const engine::Payload kept = GetContext();
        const auto select = context->SelectedResult;
        viewsManager->ShowView(viewsManager->DefaultViewType());
        select(side);
    });
    ServiceLocator::SendMessage(MessageID::DialogView::ShowDialogView, this, question);
}

// Builds one "label: value" line per figure, the same for both sides so that they can be compared.
// Without a player, the text ends after the save time with a message in place of the figures.
std::string CloudSaveResolverViewController::Describe(const CloudInfoSaveEntity* info,
                                                      const engine::Ref<PlayerSaveEntity>& player) {
    std::string text;
    const auto add = [&](int label, const auto& value) {
        text += engine::Format("{0}: {1}\n", LocalizationManager::GetLocalizedText(label), value);
    };
    // A missing info and a time stamp of 0 are treated alike and shown as "0" instead of a date.
    // Other stamps are read as universal time and shown in local time.
    const int64_t saved = info ? info->SaveTimeStamp : 0;
    add(4172, saved
                  ? engine::DateTime{saved, engine::DateTime::Clock::Universal}.ToLocal().ToText("yyyy-MM-dd HH:mm:ss")
                  : std::string("0"));
    if (!player) return text + LocalizationManager::GetLocalizedText(4196) + "\n";
    // Levels are counted from 0 in the code, so level 0 is shown as 1.
    add(4039, ExperienceManager::GetLevelFromExperience(player->Experience.Value()) + 1); // as the player knows it
    add(11014, player->Experience.Value());
    add(12802, player->Score.Value());
    add(12506, player->JxcoinsQuantity.Value());
    add(4029, player->BankDeposit.Value());
    add(4173, player->BuyedClothes.Count());
    add(182519, player->OwnedItemsSaveEntityManager.Entity()
                    .OwnedItemsSaveData()
                    .VehiclesSaveData()
                    .SharedVehicleIDs()
                    .Count());
    add(182516, player->BuyedAirplanes.Count());
    add(8048, LootSystemManager::GetTotalCount(*player));
    // A save without a house manager counts as owning no houses.
    add(8015, player->HouseSaveEntitiesManager ? player->HouseSaveEntitiesManager->GetOwnedCount() : 0);
    return text;
}

}
