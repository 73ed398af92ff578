/*
 * Drives the screens of the loot scene: a plain view while boxes come in and open, a confirm view
 * once prizes appear, and the shop view for the box in focus. The controllers hardly call each
 * other; they react to messages about focus, purchase and spawned prizes, and send messages to
 * open a box or confirm. Prizes are named by a fixed set of bubbles that the confirm controller
 * hands out and takes back. The shop controller keeps the focused box, its shop item and a mode
 * that decides whether the button buys or opens.
 */
#include "activities/loot/CollectableLootItem.h"
#include "activities/loot/boxes/LootBox.h"
#include "activities/loot/boxes/LootBoxInfoBuilder.h"
#include "activities/loot/boxes/LootItemSupport.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/RarityTextColors.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/gui/TextColors.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/buttons/MessageButtons.h"
#include "foundation/records/PortalData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/achievements/AchievementsIds.h"
#include "foundation/settings/IGameConfig.h"
#include "world/gui/BaseController.h"
#include "world/player/progression/ExperienceManager.h"

namespace App {

using engine::Payload, engine::Ref;

static std::string InRarityColor(const std::string& text, const RarityTextColors& colors, RarityType rarity) {
    return LocalizationManager::Instance().GetColoredText(text, colors.GetRarityColor(rarity));
}

/// The header of a box's table of chances.
class LootItemHeaderRowHolder : public RowViewHolder<LootItemDataRowHolder> {
    ENGINE_TYPE(LootItemHeaderRowHolder)
private:
    // A row without a data item is the header; the data row below inherits this test.
    bool IsHeader() const override { return !HolderItem(); }
    void OnRefresh() override {}
    void OnSetBackgroudColor(engine::Color color) override {
        if (const auto image = FindComponent<engine::Image>()) image->SetColor(color);
    }
};

// One line of the table of chances, with name and chance both in the colour of the item's rarity.
class LootItemRowHolder final : public LootItemHeaderRowHolder {
    ENGINE_TYPE(LootItemRowHolder)
private:
    void OnRefresh() override {
        // Rows without data have nothing to format.
        if (!HolderItem()) return;
        textName->SetText(InRarityColor(HolderItem()->Name, *rarityColors, HolderItem()->Rarity));
        // Two decimals are kept, so a chance of 12.5 is shown as 12.50.
        textChance->SetText(
            InRarityColor(engine::Format("{0:N2}", HolderItem()->Chance()), *rarityColors, HolderItem()->Rarity));
    }

    engine::Held<RarityTextColors> rarityColors;
    Ref<engine::Text> textName, textChance;
};

/// The bubble that names a prize. It follows the prize sideways and keeps its own height.
class ItemInfoControl final : public engine::Component {
    ENGINE_TYPE(ItemInfoControl)
public:
    // The followed prize doubles as the mark of use: Show sets it, and Restart clears it to free
    // the bubble.
    bool IsOccupy() const { return bool(m_Support); }
    void Show(const Ref<LootItemSupport>& support, const RarityTextColors& colors) {
        m_Support = support;
        const auto item = support->CollectableLootItem->LootItem();
        const std::string& title = LocalizationManager::GetLocalizedText(item->TitleID());
        // A prize without a title of its own is named after its category.
        textName->SetText(InRarityColor(title.empty() ? LocalizationManager::GetEnumText(item->Category()) : title,
                                        colors, item->Rarity()));
        textAmount->SetText(InRarityColor(engine::Format("x{0}", item->Amount()), colors, item->Rarity()));
        Sceneling()->SetActive(true);
        // Placed at once; otherwise the bubble could be drawn where its last prize was until the
        // late frame step moves it.
        SetPosition();
    }
    // Gives the bubble back to the provider, which hands out any that follows no prize.
    void Restart() {
        m_Support = {};
        textName->SetText("");
        Sceneling()->SetActive(false);
    }

private:
    // Done late in the frame, so that movement of the prize or the camera in the normal update is
    // already included.
    void OnLateFrame(float) override { SetPosition(); }
    void SetPosition() {
        if (!m_Support) return;
        const engine::Vector3 onScreen = engine::Camera::Main()->WorldToScreen(m_Support->Sceneling()->Position());
        // Setting the screen position first lets the engine work out the anchored x. Only the
        // height is then replaced: for a prize at screen point (640, 300) and a positionY of 200,
        // x follows from 640, while the 300 is dropped and the anchored y is 200.
        Sceneling()->SetPosition({onScreen.x, onScreen.y, 0});
        const auto rect = FindComponent<engine::RectTransform>();
        rect->SetAnchoredPosition({rect->AnchoredPosition().x, positionY});
    }

    float positionY = 200; ///< canvas units from its anchor
    Ref<engine::Text> textName, textAmount;
    Ref<LootItemSupport> m_Support;
};

// Lends bubbles from a fixed list and creates none. A bubble counts as free until Show is called
// on it, so asking twice without showing gives the same one.
class ItemInfoControlProvider final : public engine::Component {
    ENGINE_TYPE(ItemInfoControlProvider)
public:
    Ref<ItemInfoControl> GetFreeControl() const {
        const auto* free = itemInfoControls.Find([](const auto& control) { return !control->IsOccupy(); });
        // Null when all bubbles are in use; the caller must check.
        return free ? *free : nullptr;
    }
    void Restart() {
        for (const auto& control : itemInfoControls) control->Restart();
    }

private:
    engine::List<Ref<ItemInfoControl>> itemInfoControls;
};

/// Shown while boxes come in and open; it has no controls.
class LootGameView : public BaseView {
    ENGINE_TYPE(LootGameView)
public:
    PanelType GetViewType() const override { return PanelType::LootGame; }
    bool IsGameplayView() const override { return true; }
    bool IgnoreEventSystem() const override { return true; }

protected:
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        // Switched on at every show, so the score is visible in the views that derive from this
        // one, too.
        shared->scoreSnippet.SetActive(true);
    }
};
// Adds nothing of its own; it ties the plain view to the base controller's handling.
class LootSceneGameViewController final : public BaseController<LootGameView> {
    ENGINE_TYPE(LootSceneGameViewController)
};

// Shows the prizes with a single button to go on. The button stays hidden until the controller
// allows it.
class LootConfirmView final : public LootGameView {
    ENGINE_TYPE(LootConfirmView)
public:
    PanelType GetViewType() const override { return PanelType::LootConfirm; }
    // Also governs the keys, because they act only while this button is active.
    void SetControlsShown(bool isShown) { confirmButton->Sceneling()->SetActive(isShown); }

    std::function<void()> ConfirmAction;

private:
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(confirmButton, ConfirmAction);
        // There is nothing to refuse here, so Yes and No both press the button. The check is made
        // at the time of the press, which keeps the keys from confirming before the button is
        // shown.
        for (ButtonAction* action : {&m_input->Yes, &m_input->No})
            inputs.OnClick(*action, [this] {
                if (confirmButton->Sceneling()->IsActive()) confirmButton->Click();
            });
    }

    Ref<engine::Button> confirmButton;
};

// Names each prize as it spawns, brings up the button when all are out, and passes the
// confirmation on.
class LootSceneConfirmController final : public BaseController<LootConfirmView> {
    ENGINE_TYPE(LootSceneConfirmController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        view->ConfirmAction = [this] {
            // The view is changed before the message goes out, so whoever handles the confirmation
            // finds the plain game view already requested.
            viewsManager->ShowView(PanelType::LootGame);
            ServiceLocator::SendMessage(MessageID::LootSystem::ConfirmClick, this);
        };
        // Subscribed once at initialisation rather than at each show, so prizes that spawn around
        // the change of views are not missed.
        ServiceLocator::SubscribeMessage(MessageID::LootSystem::LootItemSpawn, this,
                                         [this](const Payload&, const Payload& data) {
                                             const auto bubble = titleControlProvider->GetFreeControl();
                                             // With no free bubble, or a payload of another type,
                                             // the prize simply appears without a name.
                                             if (const auto support = data.As<LootItemSupport>(); support && bubble)
                                                 bubble->Show(support, *rarityColors);
                                         });
        ServiceLocator::SubscribeMessage(MessageID::LootSystem::SpawnLootItemsDone, this,
                                         [this](const Payload&, const Payload&) { view->SetControlsShown(true); });
    }
    // Each round starts without the button; it returns with the message that all prizes have
    // spawned.
    void OnShow(bool) override { view->SetControlsShown(false); }
    // Frees all bubbles, so the next box starts with the full set.
    void OnHide(bool) override { titleControlProvider->Restart(); }

    engine::Held<RarityTextColors> rarityColors;
    Ref<ItemInfoControlProvider> titleControlProvider;
};

/// The box in focus: its name, price and chances, and the button that buys or opens it.
class LootShopView final : public LootGameView {
    ENGINE_TYPE(LootShopView)
public:
    PanelType GetViewType() const override { return PanelType::LootShop; }

    /// What describes the box in focus.
    void SetActiveControls(bool isActive) const {
        nameLabel->Sceneling()->SetActive(isActive);
        priceLabel->Sceneling()->Parent()->SetActive(isActive); // with all facts and their plate
        infoButton->Sceneling()->SetActive(isActive);
        buyLabel->Sceneling()->Parent()->SetActive(isActive);
        // Hiding closes the list of contents as well, but showing does not open it: that is left
        // to the controller, since the player can switch the list by hand.
        if (!isActive) gridView->Sceneling()->SetActive(false);
    }

    /// The button looks switched off from the first time that the list of contents is hidden.
    void SetInfoButton(bool isListShown) const {
        const auto& off = infoButton->Sprites().disabled;
        // Skipped when the button has no sprite for the disabled state, so the image never loses
        // its sprite.
        if (!isListShown && off) infoButton->FindComponent<engine::Image>()->SetSprite(off);
    }

    std::function<void()> OnExitAction, OnInfoAction;
    Ref<engine::Text> nameLabel, priceLabel, lootCount, boxCount, buyLabel;
    Ref<RowsContainerView> gridView;

private:
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(exitButton, OnExitAction);
        inputs.OnClick(m_input->No, OnExitAction);
        inputs.OnClick(infoButton, OnInfoAction);
        inputs.OnClick(m_input->AltGUI, OnInfoAction);
        inputs.OnClick(m_input->AltGUI2, [this] { // nothing is for sale before a box is in focus
            // The label lies below the button that sends the message, so the click goes to the
            // nearest such button among its parents.
            if (buyLabel->Sceneling()->IsActive()) buyLabel->FindInParents<AbstractMessageButton>()->Click();
        });
        // The shoulder buttons press the on-screen arrows, so both ways send the same message. The
        // arrows are looked up at the press, not when the inputs are registered.
        const auto left = [this] { moveButtonLeft->FindComponent<AbstractMessageButton>()->Click(); };
        const auto right = [this] { moveButtonRight->FindComponent<AbstractMessageButton>()->Click(); };
        inputs.OnClick(m_input->AltGUI_LB, left);
        inputs.OnClick(m_input->AltGUI_RB, right);
    }

    Ref<engine::Button> exitButton, moveButtonLeft, moveButtonRight, infoButton;
};

// Follows the box in focus and keeps its description, the contents list and the buy button in step
// with the player's save.
class LootSceneShopController final : public BaseController<LootShopView> {
    ENGINE_TYPE(LootSceneShopController)
private:
    // Buy and Open alternate in the loot scene with the number of boxes owned; PernamentBuy holds
    // in every other scene, where the button does not open boxes.
    enum class Mode : int32_t { Buy = 1, Open = 2, PernamentBuy = 3 };
    using Handler = void (LootSceneShopController::*)(const Payload&, const Payload&);

    // One table serves both OnShow and OnHide, so each message subscribed to is also unsubscribed.
    // A new message needs only a line here; the array size must grow with it.
    static auto Subscriptions() {
        return std::array<std::pair<const MessageText*, Handler>, 5>{{
            {&MessageID::Shop::ItemFocused, &LootSceneShopController::OnItemFocused},
            {&MessageID::Shop::ItemBought, &LootSceneShopController::OnItemBought},
            {&MessageID::InputSignal::ShopBuyClicked, &LootSceneShopController::OnBuyClicked},
            {&MessageID::Shop::InsufficientFunds, &LootSceneShopController::OnInsufficientFunds},
            {&MessageID::GUI::LanguageChanged, &LootSceneShopController::OnLanguageChanged},
        }};
    }
    void OnShow(bool resume) override {
        for (const auto& [id, handler] : Subscriptions()) ServiceLocator::SubscribeMessage(*id, this, handler);
        view->OnExitAction = [this] {
            // Leaves for the default return place, which is worked out at the time of the click.
            ServiceLocator::Get<SceneLoadManager>()->LoadScene(DefaultReturnPortalData(*gameplayDirector), false);
        };
        // Toggles the list by its current state, so it stays right after a new focus has opened
        // the list.
        view->OnInfoAction = [this] { ShowContents(!view->gridView->Sceneling()->IsActiveSelf()); };
        // Nothing is described until a box comes into focus.
        view->SetActiveControls(false);
        // A resumed view goes through the focus handler again, which rebuilds texts, mode and list
        // for the box it had. A fresh one forgets that box and waits for a new focus.
        if (resume)
            OnItemFocused({}, currentLootBox);
        else
            currentLootBox = {};
    }

    void ShowContents(bool isShown) const {
        view->gridView->Sceneling()->SetActive(isShown);
        view->SetInfoButton(isShown);
    }
    void OnHide(bool) override {
        // While hidden, the controller takes no purchases or clicks, so another screen that uses
        // the same messages is not answered twice.
        for (const auto& [id, handler] : Subscriptions()) ServiceLocator::UnsubscribeMessage(*id, this, handler);
    }

    void OnItemFocused(const Payload&, const Payload& data) {
        // The focus message can carry something other than a loot box; then the last box stays.
        if (!data.Is<LootBox>()) return;
        currentLootBox = data.As<LootBox>();
        // Taken from the same object as the box, so the two always change together. Describe and
        // the buy handler use it without a check, so a box in focus must carry this component.
        currentshopItem = currentLootBox->FindComponent<LootBoxShopItem>();
        view->SetActiveControls(true);
        ShowContents(true);
        Describe();
    }
    void OnLanguageChanged(const Payload&, const Payload&) {
        // The texts are built by code, so they must be written again in the new language; without
        // a box there are none yet.
        if (currentLootBox) Describe();
    }
    // The order matters. The shop item is initialised before its name and price are read, and
    // UpdateBuyInfo comes before the count and the contents because it may give the box the
    // settings of an owned one. Read earlier, those would describe the wrong box.
    void Describe() {
        currentshopItem->Initialize();
        UpdateBuyInfo();
        view->nameLabel->SetText(InRarityColor(currentshopItem->ItemName(), *rarityColors, currentLootBox->RarityType));
        view->priceLabel->SetText(
            Captioned(priceTextID, GetFormatWithSymbol(CurrencyType::GameMoney, currentshopItem->Price())));
        view->lootCount->SetText(
            Captioned(lootCountTextID, std::to_string(currentLootBox->LootBoxSettings->LootCount())));

        // Held in a member because the grid receives only references taken from these rows; a
        // local list would destroy the rows on return.
        lootItemHolders = LootBoxInfoBuilder::BuildInfo(*currentLootBox->LootBoxSettings, InfoType::GroupByNameRarity,
                                                        *gameplayDirector->GameConfig());
        engine::List<Ref<LootItemDataRowHolder>> rows;
        for (const auto& row : lootItemHolders) rows.Add(row.get());
        // Data first, then the reload that takes it up, then the refresh.
        view->gridView->SetData(rows);
        view->gridView->Reload();
        view->gridView->Refresh();
    }
    void OnItemBought(const Payload&, const Payload& price) {
        ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, AchievementsIds::lootboxes, 1);
        // The price paid is the payload; without a number it counts as 0.
        ExperienceManager::AddItemBoughtExperience(gameplayDirector, this, price.ValueOr(0));
        // The player now owns a box of this rarity, so in the loot scene the button turns from
        // buying to opening.
        UpdateBuyInfo();
    }

    void OnBuyClicked(const Payload&, const Payload&) {
        if (!currentLootBox) return;
        // Both modes that are not Open buy; only in Open is the box itself sent off to be opened.
        if (currentMode != Mode::Open) return currentshopItem->Buy();
        ServiceLocator::SendMessage(MessageID::LootSystem::OpenBox, this, currentLootBox);
    }
    /// In other scenes their `RewardManagerBase` says it.
    void OnInsufficientFunds(const Payload&, const Payload&) {
        constexpr int NotEnoughMoneyTextID = 11115;
        if (SceneHelper::GetActiveSceneType() != SceneType::LootScene) return;
        ServiceLocator::SendMessage(
            MessageID::GUI::ShowText, this,
            LocalizationManager::Instance().GetColoredText(NotEnoughMoneyTextID, TextColors::Refusal));
    }
    /// An owned box of this rarity is opened before another can be bought.
    void UpdateBuyInfo() {
        const PlayerSaveEntity& player = gameplayDirector->Saves()->playerSave;
        const int owned = LootSystemManager::GetCountByRarity(currentLootBox->RarityType, player);
        // The scene is tested before the count. With 2 boxes owned the mode is Open in the loot
        // scene but PernamentBuy anywhere else; with none owned the loot scene gives Buy.
        currentMode = SceneHelper::GetActiveSceneType() != SceneType::LootScene ? Mode::PernamentBuy
                      : owned > 0                                               ? Mode::Open
                                                                                : Mode::Buy;
        // Takes over the settings of the box that the player owns, so that what is described is
        // what will be opened.
        if (currentMode == Mode::Open)
            currentLootBox->ChangeSettings(LootSystemManager::FindOwnedBox(currentLootBox->RarityType, player));
        view->boxCount->SetText(Captioned(ownedBoxesTextID, std::to_string(owned)));
        // PernamentBuy shares the caption of Buy.
        view->buyLabel->SetText(
            LocalizationManager::GetLocalizedText(currentMode == Mode::Open ? openTextID : buyTextID));
    }
    // Puts a localised caption before a value: a caption "Price" and a value "500" give "Price:
    // 500".
    static std::string Captioned(int textID, const std::string& value) {
        return engine::Format("{0}: {1}", LocalizationManager::GetLocalizedText(textID), value);
    }

    // Text numbers that are supplied through the description at the end; 0 is only the state
    // before that.
    int buyTextID = 0, openTextID = 0, priceTextID = 0, lootCountTextID = 0, ownedBoxesTextID = 0;
    engine::Held<RarityTextColors> rarityColors;

    Ref<LootBox> currentLootBox;
    Ref<LootBoxShopItem> currentshopItem;
    // Owns the rows that the grid shows, so it must live as long as the grid uses them.
    LootBoxInfoBuilder::Rows lootItemHolders;
    Mode currentMode = Mode::Buy;
};

}

ENGINE_DESCRIBE(App::LootItemHeaderRowHolder) {}
ENGINE_DESCRIBE(App::LootItemRowHolder) {
    ENGINE_FIELD(rarityColors);
    ENGINE_FIELD(textName);
    ENGINE_FIELD(textChance);
}
ENGINE_DESCRIBE(App::ItemInfoControl) {
    ENGINE_FIELD(positionY);
    ENGINE_FIELD(textName);
    ENGINE_FIELD(textAmount);
}
ENGINE_DESCRIBE(App::ItemInfoControlProvider) { ENGINE_FIELD(itemInfoControls); }
ENGINE_DESCRIBE(App::LootGameView) {}
ENGINE_DESCRIBE(App::LootSceneGameViewController) {}
ENGINE_DESCRIBE(App::LootConfirmView) { ENGINE_FIELD(confirmButton); }
ENGINE_DESCRIBE(App::LootSceneConfirmController) {
    ENGINE_FIELD(rarityColors);
    ENGINE_FIELD(titleControlProvider);
}
ENGINE_DESCRIBE(App::LootShopView) {
    ENGINE_FIELD(exitButton);
    ENGINE_FIELD(moveButtonLeft);
    ENGINE_FIELD(moveButtonRight);
    ENGINE_FIELD(infoButton);
    ENGINE_FIELD(nameLabel);
    ENGINE_FIELD(priceLabel);
    ENGINE_FIELD(lootCount);
    ENGINE_FIELD(boxCount);
    ENGINE_FIELD(buyLabel);
    ENGINE_FIELD(gridView);
}
// Lists only what is set from outside. The box in focus, its shop item, the rows and the mode are
// running state and stay out.
ENGINE_DESCRIBE(App::LootSceneShopController) {
    ENGINE_FIELD(buyTextID);
    ENGINE_FIELD(openTextID);
    ENGINE_FIELD(priceTextID);
    ENGINE_FIELD(lootCountTextID);
    ENGINE_FIELD(ownedBoxesTextID);
    ENGINE_FIELD(rarityColors);
}
