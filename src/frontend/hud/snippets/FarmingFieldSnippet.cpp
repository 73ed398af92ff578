/*
 * Drives the HUD's farm panel and the farm's version of the quick menu. Each refresh takes the
 * active field and the global farming vars and derives from them the panel's visibility, buttons,
 * texts and hint. Buttons, messages and the keys polled each frame lead to the same few actions,
 * which check the field's state themselves and do nothing when it does not fit. The panel's
 * animation and the hint each remember what was last shown, so a refresh without changes does not
 * restart them.
 */
#include "activities/farming/Field.h"
#include "activities/farming/FieldsManager.h"
#include "activities/farming/plants/PlantsManager.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "activities/farming/screens/FarmScreen.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "activities/quests/TutorialManager.h"
#include "activities/quests/tutorials/TutorialIDs.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/core/Ref.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "engine/scene/Sceneling.h"
#include "engine/ui/PanelAnimator.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/GlobalVars.h"
#include "foundation/gui/ListenerScope.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/hints/HintDefinition.h"
#include "foundation/gui/hints/HintsBarManager.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/records/FieldState.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "frontend/hud/screens/HotMenuScreen.h"
#include "frontend/hud/snippets/BaseSnippet.h"
#include "frontend/menus/radial/PieMenu.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

/// The HUD's panel on the farm: the plot that the player is on, and what he can do with it.
class FarmingFieldSnippet final : public BaseSnippet {
    ENGINE_TYPE(FarmingFieldSnippet)
    using Data = const engine::Payload&;

    void OnInitialize() override {
        // In a scene without a farm this is null; ActiveFieldIn then finds nothing, and the
        // actions behind the buttons and messages do nothing.
        fieldsManager = ServiceLocator::Get<FieldsManager>(false);
        viewsManager = ServiceLocator::Get<MvcApp>()->ViewsManager();
        hintsManager = viewsManager->Sceneling()->FindInChildren<HintsBarManager>(true);
        m_Listeners.OnClick(buyButton, [this] { OpenShop(); });
        m_Listeners.OnClick(animalListIcon, [this] { OpenEnclosure(); });
        m_Listeners.OnClick(fieldsListIcon, [this] { OpenFieldsList(); });
        m_Listeners.OnClick(harvestButton, [this] { Work(); });
        m_Listeners.OnClick(resetFieldButton, [this] { Work(); });
        ServiceLocator::SubscribeMessage(MessageID::Farming::OpenFarmingShop, this, [this](Data, Data) { OpenShop(); });
        ServiceLocator::SubscribeMessage(MessageID::Farming::OpenAnimalList, this,
                                         [this](Data, Data) { OpenEnclosure(); });
        ServiceLocator::SubscribeMessage(MessageID::Farming::OpenFieldsList, this,
                                         [this](Data, Data) { OpenFieldsList(); });
        // A tutorial may clear the hint bar as it closes; the next refresh adds the hint again.
        ServiceLocator::SubscribeMessage(MessageID::Tutorials::TutorialViewDeactivated, this,
                                         [this](Data, Data) { ShowHint(nullptr); });
        topSnippet->SetActive(false);
    }

    // Polls the keys in order of precedence. Nothing is read while the panel is hidden or a
    // tutorial dialog is visible, so that a press meant for the dialog does not also act on the
    // farm.
    void OnFrame(float) override {
        if (!fieldsManager || !topSnippet->IsActive()) return;
        if (const auto tutorials = TutorialManager::Instance(); tutorials && tutorials->IsDialogVisible()) return;
        const auto input = ServiceLocator::GetInput();
        const auto vehicle = Vehicle();
        // On a gamepad the machines' own controls share these buttons, and come first.
        if (vehicle && vehicle->playerTrailerControl && input->TrailerShop.GetButtonDown()) return;
        if (vehicle && vehicle->playerCombineHarvesterControl && input->CombineTurnRight.GetButtonDown()) return;
        if (input->FarmingShop.GetButtonDown()) {
            // One key serves both. The shop needs a Cutted field and the pen an Enclosure, and a
            // field has one state, so at most one of them opens.
            OpenShop();
            OpenEnclosure();
        } else if (input->FarmingFieldList.GetButtonDown()) {
            OpenFieldsList();
        }
        // A gamepad has one button for this and the shop; no plot needs both.
        if (input->Interact.GetButtonDown() && !vehicle) Work();
    }

    void OnRefresh(bool) override {
        const FarmingVars& farm = vars->farming;
        const auto field = fieldsManager ? fieldsManager->ActiveField() : nullptr;
        const auto& shown = viewsManager->GetActiveView();
        // Both conditions count: in farmlands but behind a shop or the pause menu, the panel is
        // hidden.
        topSnippet->SetActive(farm.playerIsInFarmlands.Value() && shown && shown->IsGameplayView());
        // Stricter than the panel itself: the hint also needs a field, and the Game view as the
        // active one. In all other cases the null takes the last hint away.
        ShowHint(topSnippet->IsActive() && field && viewsManager->CompareActiveViewType(PanelType::Game)
                     ? HintFor(field->State())
                     : nullptr);
        // Resets the panel as well, so that it comes in with its intro when the HUD is back.
        if (!topSnippet->IsActiveSelf()) return HidePanel();
        // On foot a gamepad has the list in its quick menu.
        fieldsKey->SetActive(InputHelperManager::IsKeyboard() || (InputHelperManager::IsGamepad() && Vehicle()));
        // This must come before the panel's state is read below, since it can switch the panel on.
        Animate(bool(field), VarIsDirty(farm.activeField, farm.fieldStateVar));
        notificationsIndicator->SetActive(farm.notificationsAvaiable.Value());
        harvestButton->Sceneling()->SetActive(farm.harvestAvaiable.Value());
        resetFieldButton->Sceneling()->SetActive(farm.resetAvaiable.Value());
        // Still true during the outro, because the panel is switched off only when that ends. The
        // height therefore stays at 142 until the first refresh afterwards, and then drops to 76.
        const bool isPanelVisible = thisAnimation->Sceneling()->IsActiveSelf();
        engine::RectTransform::Of(topSnippet)->SetHeight(isPanelVisible ? 142 : 76); // tips follow below
        buyButton->Sceneling()->SetActive(bool(ActiveFieldIn(FieldState::Cutted)));
        animalListIcon->Sceneling()->SetActive(bool(ActiveFieldIn(FieldState::Enclosure)));
        // Texts are written while the panel animates, which covers a new field or state, and later
        // only when the progress changes.
        if (field && (thisAnimation->IsPlaying() || VarIsDirty(farm.progressPercentage))) Describe(*field);
    }

    // The hint is held by the hint bar and not by this object, so it has to be withdrawn
    // explicitly.
    void OnObjectDisabled() override {
        BaseSnippet::OnObjectDisabled();
        ShowHint(nullptr);
        HidePanel();
    }

    // Reads through fieldsManager, so it may be called only where there is one. Null when there is
    // no player or he is on foot.
    engine::Ref<VehicleComponents> Vehicle() const {
        const auto player = fieldsManager->GameplayDirector()->Player();
        return player ? player->GetVehicle() : nullptr;
    }

    // Leaves out the outro. Clearing the flag together with the object keeps them in step, so the
    // next Animate on a field plays the intro.
    void HidePanel() {
        m_IsPanelShown = false;
        thisAnimation->Sceneling()->SetActive(false);
    }

    /// The panel comes in on a plot, again with each new state, and goes out beside the plots.
    void Animate(bool isOnField, bool hasChanged) {
        const auto panel = thisAnimation->Sceneling();
        // The exchange stores the new value and compares the old one with it. Off to on plays the
        // intro and on to off the outro, once each. Staying on a field replays the intro only if
        // something changed; staying beside the fields does nothing, even with a change.
        if (std::exchange(m_IsPanelShown, isOnField) == isOnField && !(isOnField && hasChanged)) return;
        // Switched on before either animation; after the outro the callback switches it off again.
        panel->SetActive(true);
        if (isOnField)
            thisAnimation->PlayIntro();
        else
            thisAnimation->Play(engine::PanelAnimation::Outro, [panel] { panel->SetActive(false); });
    }

    void Describe(Field& field) {
        fieldName->SetText(field.SaveEntity->GetName());
        const FieldState state = field.State();
        // A pen has no growth steps, so the same two lines show its capacity and food instead.
        if (state == FieldState::Enclosure) {
            fieldStatus->SetText(CapacityText(field, Capacity));
            fieldPercentageProgress->SetText(FoodStatusText(field, FoodStatus));
            return;
        }
        fieldStatus->SetText(StatusText(state));
        // At least one decimal and at most two: 40 gives "40.0%" and 33.333 gives "33.33%". A
        // Cutted field waits for seeds and has no progress to show.
        fieldPercentageProgress->SetText(
            state == FieldState::Cutted ? "" : engine::Format("{0:0.0#}%", field.CurrentStateProgress()));
    }

    // Names the step that the field is waiting for, not the one it has reached: a Ploughed field
    // is waiting to be Planted. Any state not listed gives an empty text.
    std::string StatusText(FieldState state) const {
        const auto waitingFor = [&](int step) { return FarmText(WaintingToBe, Feedback::Text(step)); };
        switch (state) {
        case FieldState::Grassy: return waitingFor(Mowned);
        case FieldState::Cutted: return Feedback::Text(BuySeeds);
        case FieldState::Bought: return waitingFor(Ploughed);
        case FieldState::Ploughed: return waitingFor(Planted);
        case FieldState::Planted: return waitingFor(Watered);
        case FieldState::Watered:
        case FieldState::Growing: return waitingFor(Grown);
        case FieldState::Grown: return waitingFor(Harvested);
        // The argument is the text number declared below, not the state of the same name.
        case FieldState::Dead: return waitingFor(Dead);
        default: return "";
        }
    }

    // Picks the hint for what the player lacks at this stage. The result points to one of the
    // members below or is null, and ShowHint relies on that to compare hints by address.
    const HintDefinition* HintFor(FieldState state) const {
        // Drops the hint once a vehicle with that ID is among the spawned ones, as he then has the
        // machine. Vehicles without settings are passed over.
        const auto unlessSpawned = [&](const char* id, const HintDefinition& hint) {
            const auto isIt = [&](const auto& vehicle) {
                return vehicle->Settings() && vehicle->Settings()->ID() == id;
            };
            return std::ranges::any_of(fieldsManager->SpawnedVehicles(), isIt) ? nullptr : &hint;
        };
        switch (state) {
        case FieldState::Grassy: return unlessSpawned(Field::LAWN_TRACTOR_VEHICLE_ID, buyLawnTractorHint);
        case FieldState::Cutted: return &fieldShopHint;
        case FieldState::Bought: return unlessSpawned(Field::TRACTOR_VEHICLE_ID, buyTractorHint);
        case FieldState::Grown: return unlessSpawned(Field::HARVESTER_VEHICLE_ID, harvesterHint);
        case FieldState::Enclosure: return &enclosureHint;
        default: return nullptr;
        }
    }

    // Keeps at most one hint of this panel in the bar: the old one is removed before the new one
    // is added. The same hint again changes nothing, so this can be called on every refresh, and
    // null only removes.
    void ShowHint(const HintDefinition* hint) {
        if (!hintsManager || hint == m_ShownHint) return;
        if (m_ShownHint) hintsManager->RemoveHint(TargetHintBar::Top, *m_ShownHint);
        if (hint) hintsManager->AddHint(TargetHintBar::Top, *hint);
        m_ShownHint = hint;
    }

    // Null without a farm, without an active field or in another state, so that callers need a
    // single test.
    engine::Ref<Field> ActiveFieldIn(FieldState state) const {
        const auto field = fieldsManager ? fieldsManager->ActiveField() : nullptr;
        return field && field->State() == state ? field : nullptr;
    }

    void OpenShop() {
        const auto field = ActiveFieldIn(FieldState::Cutted);
        if (!field) return;
        // Set before the view is shown, so that the shop can find its field from the start.
        fieldsManager->FieldForShop = field;
        viewsManager->ShowView(PanelType::FarmingCropsShopView);
        fieldsManager->ShowTutorial(TutorialIDs::Farming::WELCOME_SHOP);
    }

    void OpenEnclosure() {
        // The pen travels as the view's context, where the shop gets its field through the
        // manager.
        if (const auto pen = ActiveFieldIn(FieldState::Enclosure))
            viewsManager->ShowNestedView(PanelType::FarmingEnclosureView, pen);
    }

    void OpenFieldsList() {
        // Being in the farmlands is enough; he need not stand on a field.
        if (fieldsManager && fieldsManager->PlayerIsInFarmlands()) viewsManager->ShowView(PanelType::FarmingFieldsView);
    }

    /// Picks the patch that the player stands in, or clears a dead field.
    void Work() {
        // Being ripe is not enough: the active cluster is checked before ActiveSubcluster is used,
        // so between the patches nothing happens.
        if (const auto ripe = ActiveFieldIn(FieldState::Grown); ripe && ripe->HasActivePlantCluster())
            ripe->PlantsManager->ActiveSubcluster->Pickup();
        if (const auto dead = ActiveFieldIn(FieldState::Dead)) dead->HarvestDone(false);
    }

    engine::Ref<engine::Sceneling> topSnippet, notificationsIndicator, fieldsKey;
    engine::Ref<engine::PanelAnimator> thisAnimation; ///< on the part that describes the plot
    engine::Ref<engine::Text> fieldName, fieldStatus, fieldPercentageProgress;
    engine::Ref<engine::Button> buyButton, animalListIcon, fieldsListIcon, harvestButton, resetFieldButton;
    // Their addresses serve as identity in ShowHint, so hand out pointers to these members and not
    // to copies.
    HintDefinition buyLawnTractorHint, buyTractorHint, harvesterHint, fieldShopHint, enclosureHint;
    int WaintingToBe = 20301, Mowned = 20302, Ploughed = 20303, Planted = 20304, Watered = 20305, Grown = 20306,
        Harvested = 20307, BuySeeds = 20308, Capacity = 20314, FoodStatus = 20322, Dead = 20559; ///< texts

    engine::Ref<FieldsManager> fieldsManager; ///< missing in scenes without a farm
    engine::Ref<ViewsManager> viewsManager;
    engine::Ref<HintsBarManager> hintsManager; ///< may be missing
    // What this panel last put into the bar: one of the hints above, or null.
    const HintDefinition* m_ShownHint = nullptr;
    // Whether the panel is meant to be in. During the outro this is already false while the object
    // is still active.
    bool m_IsPanelShown = false;
    ListenerScope m_Listeners{this};
};

/// The quick menu on the farm.
class HotFarmingMenuView final : public BaseHotMenuView {
    ENGINE_TYPE(HotFarmingMenuView)
public:
    PanelType GetViewType() const override { return PanelType::HotFarmingMenuView; }

private:
    void OnShow(bool resume) override {
        BaseHotMenuView::OnShow(resume);
        // Read once per showing: a state that changes while the menu is open does not alter the
        // button.
        const FieldState state = vars->farming.fieldStateVar.Value();
        const bool isPen = state == FieldState::Enclosure;
        // One button serves the pen and the shop. In any other state it cannot be pressed, and the
        // shop message it is then given has no effect.
        farmingShopButton->Button()->SetInteractable(isPen || state == FieldState::Cutted);
        farmingShopButton->SetClickMessageID(isPen ? "farming.animalListShow" : "farming.openFarmingShop");
    }

    engine::Ref<PieMenuItem> farmingShopButton;
};

}

ENGINE_DESCRIBE(App::FarmingFieldSnippet) {
    ENGINE_FIELD(topSnippet);
    ENGINE_FIELD(thisAnimation);
    ENGINE_FIELD(notificationsIndicator);
    ENGINE_FIELD(fieldsKey);
    ENGINE_FIELD(fieldName);
    ENGINE_FIELD(fieldStatus);
    ENGINE_FIELD(fieldPercentageProgress);
    ENGINE_FIELD(buyButton);
    ENGINE_FIELD(animalListIcon);
    ENGINE_FIELD(fieldsListIcon);
    ENGINE_FIELD(harvestButton);
    ENGINE_FIELD(resetFieldButton);
    ENGINE_FIELD(buyLawnTractorHint);
    ENGINE_FIELD(buyTractorHint);
    ENGINE_FIELD(harvesterHint);
    ENGINE_FIELD(fieldShopHint);
    ENGINE_FIELD(enclosureHint);
    ENGINE_FIELD(WaintingToBe);
    ENGINE_FIELD(Mowned);
    ENGINE_FIELD(Ploughed);
    ENGINE_FIELD(Planted);
    ENGINE_FIELD(Watered);
    ENGINE_FIELD(Grown);
    ENGINE_FIELD(Harvested);
    ENGINE_FIELD(BuySeeds);
    ENGINE_FIELD(Capacity);
    ENGINE_FIELD(FoodStatus);
    ENGINE_FIELD(Dead);
}
ENGINE_DESCRIBE(App::HotFarmingMenuView) { ENGINE_FIELD(farmingShopButton); }
