/*
 * Shows the stored minerals, lets the player set a quantity with stick or buttons, and turns it
 * into money. The view keeps the quantity within what is in stock; the controller carries out the
 * sale on the save and the wallet. Both work on the same StorageData record through a pointer into
 * the save, so a change made by digging or selling shows as soon as the rows are refreshed. The
 * controller subscribes to digging messages at initialisation and books ore even while the screen
 * is hidden.
 */
#include "activities/mining/BoringUtils.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/mining/screens/MiningView.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/core/Describe.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/controls/GuiEffects.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/touch/JoystickNumericValueControl.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SoundSettings.h"

namespace App {

using engine::Payload;

/// Lists the stored minerals and sells a chosen quantity of one.
class BoringStorageView final : public MiningView {
    ENGINE_TYPE(BoringStorageView)
public:
    PanelType GetViewType() const override { return PanelType::BoringSell; }
    void RefreshControlItems() {
        m_Rows.RefreshData();
        m_Rows.Mark(SelectedStorageData);
        // Passing the old quantity through SetSellAmount again fits it to the current stock and
        // price. With 50 chosen, switching to a mineral with 20 in store leaves 20.
        SetSellAmount(sellAmount);
    }
    void CelebrateSale() const {
        m_Coins->Play();
        Feedback::Play(SettingsManager::SoundSettings()->ShopSettings.CollectMoney);
    }

    StorageData* SelectedStorageData = nullptr; ///< points into the save; set anew at each show
    int sellAmount = 0;
    Action Sell;

private:
    static constexpr int DigitLimit = 4;

    void OnInitialize() override {
        MiningView::OnInitialize();
        m_Rows.Create(storageControlBlueprint, storageList, [this](StorageData* const& storage) {
            SelectedStorageData = storage;
            RefreshControlItems();
        });
        // Two separate controls, so that the repeat state of the stick and that of the buttons do
        // not disturb each other.
        joystickValueControl = Sceneling()->AddComponent<JoystickNumericValueControl>();
        touchValueControl = Sceneling()->AddComponent<JoystickNumericValueControl>();
    }
    void OnShow(bool resume) override {
        MiningView::OnShow(resume);
        engine::List<StorageData*> records;
        // Iterates by reference because the rows keep these addresses; a copy made by the loop
        // would be gone after each pass.
        for (StorageData& storage : BoringUtils::Save().StorageSaveData) records.Add(&storage);
        // Reached when the controller found no record for the mineral it was opened with.
        if (!SelectedStorageData) SelectedStorageData = records.First();
        m_Rows.SetControlsData(records);
        RefreshScrolling();
        RefreshControlItems();
        m_Rows.Focus(SelectedStorageData);
        m_Rows.MoveSelectedIntoView(SelectedStorageData);
    }
    void OnRegisterInputs() override {
        MiningView::OnRegisterInputs();
        Bind(sellButton, m_input->Yes, [this] {
            // The key is bound as well as the button, so a quantity of zero is refused here too.
            if (sellAmount > 0) Sell();
        });
        // The step is copied into the lambda because the array it comes from lives only as long as
        // this loop.
        for (const auto& [button, step] : StepButtons())
            inputs.OnClick(button, [this, by = step] { ValueButtonTouching(by); });
    }
    void OnRefresh(bool) override {
        const int amount = joystickValueControl->JoystickControlValue(
            sellAmount, std::round(m_input->Joystick.GetAxes().x), DigitLimit);
        if (amount != sellAmount) SetSellAmount(amount);
    }
    std::array<std::pair<Button, int>, 4> StepButtons() const {
        return {{{minusTenButton, -10}, {minusOneButton, -1}, {plusOneButton, 1}, {plusTenButton, 10}}};
    }
    /// Steps grow while the same button is pressed again and again.
    void ValueButtonTouching(int step) {
        // Stores the new step and compares the former one in a single expression. After +1, +1,
        // +10 the third press resets the multiplier, so growth earned on one button does not carry
        // over to another.
        if (std::exchange(m_LastStep, step) != step) touchValueControl->ResetMultiplier();
        const int amount = touchValueControl->JoystickControlValue(sellAmount, float(step), DigitLimit);
        SetSellAmount(amount != sellAmount ? amount
                                           : sellAmount + step); // the control drops presses in quick succession
    }
    void SetSellAmount(int amount) {
        const int stored = std::max(0, SelectedStorageData->Amount);
        // Used only for the division below. The floor of 1 prevents dividing by zero when a
        // mineral has no sale value.
        const int price = std::max(1, SelectedStorageData->MineralType()->SaleValueFactor());
        // The second limit keeps quantity times price within an int. At a price of 3000 no more
        // than 715827 can be chosen, however much is stored. OnSell relies on this when it
        // multiplies the same two numbers.
        sellAmount = std::clamp(amount, 0, std::min(stored, INT_MAX / price));
        mineralQuantity->SetText(MineralType::FormatDepositAmounts(sellAmount));
        totalSaleValue->SetText(MiningTexts::Money(sellAmount * SelectedStorageData->MineralType()->SaleValueFactor()));
        // A button is off when its whole step would leave the range. With 5 chosen out of 12, both
        // steps of ten are off and both steps of one are on.
        for (const auto& [button, step] : StepButtons())
            button->SetInteractable(sellAmount + step >= 0 && sellAmount + step <= stored);
        sellButton->SetInteractable(sellAmount > 0);
        MiningTexts::ShowHint(sellHint, sellAmount > 0);
    }

    Button sellButton, minusOneButton, minusTenButton, plusOneButton, plusTenButton;
    Label mineralQuantity, totalSaleValue;
    engine::Held<engine::Blueprint> storageControlBlueprint;
    engine::Ref<engine::Sceneling> storageList;
    engine::Ref<GuiParticles> m_Coins;
    HintDefinition sellHint;
    ControlList<StorageControlItem> m_Rows;
    engine::Ref<JoystickNumericValueControl> joystickValueControl, touchValueControl;
    int m_LastStep = 0;
};

/// Opened with the mineral to preselect. It also books what the miners dig, whether the screen shows or not.
class BoringStorageViewController final : public BaseController<BoringStorageView, int> {
    ENGINE_TYPE(BoringStorageViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        view->Sell = [this] { OnSell(); };
        view->Close = [this] { viewsManager->BackNestedView(); };
        ServiceLocator::SubscribeMessage(MessageID::BoringGame::Mine, this, &BoringStorageViewController::OnMine);
    }
    void OnShow(bool) override {
        // May yield null, in which case the view's OnShow takes the first record instead.
        view->SelectedStorageData = GetStorageData(context);
        if (!BoringUtils::Save().IsTutorialCompleted())
            ServiceLocator::SendMessage(MessageID::BoringGame::TutorialSell, this);
    }
    void OnHide(bool) override {
        if (!BoringUtils::Save().HasTutorialStep(TutorialState::Sold))
            ServiceLocator::SendMessage(MessageID::BoringGame::TutorialHideSell, this);
    }
    static StorageData* GetStorageData(int mineralId) { return BoringUtils::Save().FindStorage(mineralId); }
    static void SaveMinerals() { BoringUtils::Save().UpdateStorageSaveData(); }
    void OnMine(const Payload& sender, const Payload& data) {
        const auto deposit = sender.As<DepositSaveEntity>();
        // Messages whose sender is not a deposit or whose data is not an int are ignored, as are
        // minerals without a storage record.
        StorageData* storage = deposit && data.Is<int>() ? GetStorageData(deposit->MineralTypeID) : nullptr;
        if (!storage) return;
        storage->Mined(data.ValueOr(0));
        SaveMinerals();
        // Digging can raise the stock while the player is choosing, so the step buttons and the
        // row are brought up to date at once.
        if (view->IsActiveAndEnabled()) view->RefreshControlItems();
    }
    void OnSell() {
        StorageData& storage = *view->SelectedStorageData;
        // Copied before the sale, because the refresh below may lower the view's own quantity.
        // Selling 20 out of 30 leaves 10 in store, and the selection then drops to 10.
        const int amount = view->sellAmount;
        if (storage.Amount < amount) return;
        if (!BoringUtils::Save().IsTutorialCompleted())
            ServiceLocator::SendMessage(MessageID::BoringGame::TutorialComplete, this, TutorialState::Sold);
        storage.Sold(amount);
        CurrencyManager::Add(BoringUtils::Wallet(), amount * storage.MineralType()->SaleValueFactor(),
                             BoringGameSettings::MiningCurrency);
        view->CelebrateSale();
        view->RefreshControlItems();
        SaveMinerals();
    }
};

}

ENGINE_DESCRIBE(App::BoringStorageView) {
    ENGINE_FIELD(sellButton);
    ENGINE_FIELD(minusOneButton);
    ENGINE_FIELD(minusTenButton);
    ENGINE_FIELD(plusOneButton);
    ENGINE_FIELD(plusTenButton);
    ENGINE_FIELD(mineralQuantity);
    ENGINE_FIELD(totalSaleValue);
    ENGINE_FIELD(storageControlBlueprint);
    ENGINE_FIELD(storageList);
    ENGINE_FIELD(m_Coins);
    ENGINE_FIELD(sellHint);
}
ENGINE_DESCRIBE(App::BoringStorageViewController) {}
