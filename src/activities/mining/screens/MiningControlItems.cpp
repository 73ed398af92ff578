/*
 * Fills the rows of the mining screens from their save records and turns clicks, gamepad actions
 * and focus changes into calls on the managers. A screen hands a row its record, and RefreshData
 * then copies that record into texts, icons and buttons; it does nothing while the row has no
 * record. Miner rows go further: they mark themselves for the selected deposit, hire or open the
 * upgrade view, and report back to the screen above them through IHaveAssignButton. The filter
 * buttons hold the state that decides which miner rows are visible, and call the screen back when
 * it changes.
 */
#include "activities/mining/screens/MiningControlItems.h"
#include "activities/mining/BoringGameManager.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/miners/MinerAgent.h"
#include "activities/mining/world/DepositManager.h"
#include "engine/core/Describe.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ListenerScope.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/TextColors.h"
#include "foundation/gui/hints/HintsBarManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SoundSettings.h"
#include "foundation/sound/CameraSounds.h"

// The shared fields belong to a class template, so each concrete row type lists them in its own
// description. The last entry has no semicolon because each use supplies it.
#define APP_ROW_FIELDS                 \
    ENGINE_FIELD(nameText);            \
    ENGINE_FIELD(levelText);           \
    ENGINE_FIELD(iconImage);           \
    ENGINE_FIELD(defaultButtonSprite); \
    ENGINE_FIELD(selectedButtonSprite)

ENGINE_DESCRIBE(App::DepositControlItem) {
    APP_ROW_FIELDS;
    ENGINE_FIELD(upgradeButton);
    ENGINE_FIELD(remainingAmountTitleText);
    ENGINE_FIELD(remainingAmountText);
    ENGINE_FIELD(activeMinersTitleText);
    ENGINE_FIELD(activeMinersText);
    ENGINE_FIELD(selectHint);
    ENGINE_FIELD(upgradeHint);
    ENGINE_FIELD(remainingOreMessage);
    ENGINE_FIELD(regeneratingMessage);
}
ENGINE_DESCRIBE(App::DepositUpgradeControlItem) { APP_ROW_FIELDS; }
ENGINE_DESCRIBE(App::HireControlItem) { APP_ROW_FIELDS; }
ENGINE_DESCRIBE(App::MinerUpgradeControlItem) { APP_ROW_FIELDS; }
ENGINE_DESCRIBE(App::StorageControlItem) {
    APP_ROW_FIELDS;
    ENGINE_FIELD(storageAmountText);
    ENGINE_FIELD(sellPriceText);
}
ENGINE_DESCRIBE(App::MinerControlItem) {
    APP_ROW_FIELDS;
    ENGINE_FIELD(upgradeButton);
    ENGINE_FIELD(hireButton);
    ENGINE_FIELD(rehireCostAmount);
    ENGINE_FIELD(remainingContractTimeText);
    ENGINE_FIELD(assignHint);
    ENGINE_FIELD(hireHint);
    ENGINE_FIELD(upgradeHint);
}
#undef APP_ROW_FIELDS
ENGINE_DESCRIBE(App::MinerFilterButtons) {
    ENGINE_FIELD(showAllButton);
    ENGINE_FIELD(showIdleButton);
    ENGINE_FIELD(showAssignedButton);
    ENGINE_FIELD(gamepad_filterAllText);
    ENGINE_FIELD(gamepad_filterIdleText);
    ENGINE_FIELD(gamepad_assignedText);
    ENGINE_FIELD(defaultButtonSprite);
    ENGINE_FIELD(selectedButtonSprite);
}

namespace App {

using engine::Ref;

std::string MiningTexts::Money(int amount) {
    return CurrencyTypeExt::GetFormatWithSymbol(BoringGameSettings::MiningCurrency, amount);
}

void MiningTexts::ShowPrice(const Label& label, int price, engine::Color affordable) {
    label->SetText(CurrencyTypeExt::GetFormatWithoutSymbol(BoringGameSettings::MiningCurrency, price));
    label->SetColor(BoringUtils::HasEnoughMoney(price) ? affordable : TextColors::Refusal);
}

std::string MiningTexts::Count(int count, int limit) { return engine::Format("{0} / {1}", count, limit); }

std::string MiningTexts::DepositName(DepositSaveEntity& deposit) {
    return engine::Format("{0} - {1}", deposit.DepositId, deposit.MineralType()->MineralName());
}

// The hint is removed before it is added, so calling this again for a shown hint does not add a
// second copy. Without a hints bar the call does nothing.
void MiningTexts::ShowHint(const HintDefinition& hint, bool isShown) {
    const auto bar = ServiceLocator::Get<HintsBarManager>(false);
    if (!bar) return;
    bar->RemoveHint(TargetHintBar::Bottom, hint);
    if (isShown) bar->AddHint(TargetHintBar::Bottom, hint);
}

// The offset is the row's index less 0.67, times the row height with spacing. With a height of 100
// and a spacing of 10, index 3 gives 110 * 2.33 = 256.3, which leaves about a third of row 2
// visible. Index 0 would give a negative offset and is clamped to 0, and the far end is clamped so
// that the list does not scroll past its last row. The result is right only if all rows are
// equally high and index counts them in displayed order.
void ScrollToRow(const Ref<engine::Sceneling>& row, int index) {
    // Rows may just have been added or reordered, so the layout has to be brought up to date
    // before heights are read.
    engine::Canvas::ForceLayout();
    const auto list = engine::RectTransform::Of(row->Parent());
    const float height =
        engine::RectTransform::Of(row)->Height() + list->FindComponent<engine::VerticalLayoutGroup>()->Spacing();
    // The row's grandparent is the visible window on the list. A list shorter than it would give a
    // negative end, and std::clamp needs its upper bound not to be below the lower one, hence the
    // max with 0.
    const float end = std::max(0.0f, list->Height() - engine::RectTransform::Of(row->Parent()->Parent())->Height());
    list->SetAnchoredPosition({list->AnchoredPosition().x, std::clamp(height * (float(index) - 0.67f), 0.0f, end)});
}

void DepositControlItem::OnObjectCreated() {
    MiningControlItem::OnObjectCreated();
    upgradeButton->Clicked().Add(this, &DepositControlItem::OnUpgrade);
}

// A cooldown below 1 means the deposit can be mined, and the row shows its ore and a miner count
// such as "3 / 20". Otherwise the amount and the miners title are hidden, the remaining title
// changes to the regenerating message, and the miners text shows the time left instead. Levels are
// stored from 0, so a stored 0 is displayed as 1.
void DepositControlItem::RefreshData() {
    if (!data) return;
    iconImage->SetSprite(data->MineralType()->Icon());
    nameText->SetText(MiningTexts::DepositName(*data));
    levelText->SetText(std::to_string(data->Level + 1));
    upgradeButton->SetInteractable(!data->IsMaxLevel());
    const bool isStanding = data->CooldownRemaining() < 1;
    remainingAmountText->SetEnabled(isStanding);
    activeMinersTitleText->SetEnabled(isStanding);
    remainingAmountTitleText->SetText(
        LocalizationManager::GetLocalizedText(isStanding ? remainingOreMessage : regeneratingMessage));
    remainingAmountText->SetText(MineralType::FormatDepositAmounts(data->RemainingAmount));
    const int miners = ServiceLocator::Get<DepositManager>()->GetMinerCount(data->DepositId);
    activeMinersText->SetText(isStanding ? MiningTexts::Count(miners, BoringGameSettings::MaxMinersPerDeposit)
                                         : BoringContract(data->CooldownRemaining()).simplifiedTimeText());
}

void DepositControlItem::OnUpgrade() {
    ServiceLocator::Get<ViewsManager>()->ShowNestedView(PanelType::BoringDepositUpgrade, data);
}

// At the maximum level the button is not interactable, so a keyboard action does nothing, but a
// gamepad still opens the upgrade view.
void DepositControlItem::OnAction() {
    if (upgradeButton->IsInteractable() || InputHelperManager::IsGamepad()) OnUpgrade();
}

void DepositControlItem::RefreshHints() {
    MiningTexts::ShowHint(selectHint, IsNavigationSelected);
    MiningTexts::ShowHint(upgradeHint, IsNavigationSelected);
}

void DepositUpgradeControlItem::RefreshData() {
    if (!data) return;
    nameText->SetText(MiningTexts::DepositName(*data));
    levelText->SetText(std::to_string(data->Level + 1));
    iconImage->SetSprite(data->MineralType()->Icon());
}

void HireControlItem::RefreshData() {
    constexpr int NewMinerTextID = 11249;
    if (!data) return;
    // A record with a negative MinerId shows a general text, since only the others are shown under
    // the name that their key selects.
    nameText->SetText(data->MinerId < 0 ? LocalizationManager::GetLocalizedText(NewMinerTextID)
                                        : std::string(MinersNames::Of(data->Key)));
    iconImage->SetSprite(data->MinerType()->MinerIcon());
}

void MinerUpgradeControlItem::RefreshData() {
    if (!data) return;
    nameText->SetText(MinersNames::Of(data->Key));
    levelText->SetText(std::to_string(data->Level + 1));
    iconImage->SetSprite(data->MinerType()->MinerIcon());
}

void StorageControlItem::RefreshData() {
    if (!data) return;
    const auto mineral = data->MineralType();
    nameText->SetText(mineral->MineralName());
    iconImage->SetSprite(mineral->Icon());
    sellPriceText->SetText(MiningTexts::Money(mineral->SaleValueFactor()));
    storageAmountText->SetText(MineralType::FormatDepositAmounts(data->Amount));
}

// The listeners go into the caller's scope, not into one of this component. The left shoulder
// button steps forward from idle to all to assigned and back to idle; the right one goes the other
// way.
void MinerFilterButtons::AddListeners(ListenerScope& listeners) {
    listeners.OnClick(showIdleButton, [this] { OnShowIdle(); });
    listeners.OnClick(showAllButton, [this] { OnShowAll(); });
    listeners.OnClick(showAssignedButton, [this] { OnShowAssigned(); });
    const auto input = ServiceLocator::GetInput();
    listeners.OnClick(input->AltGUI_LB, [this] { OnSwitchUp(); });
    listeners.OnClick(input->AltGUI_RB, [this] { OnSwitchDown(); });
}

// The modulo wraps the state into 0 to 2. OnSwitchDown adds 2 instead of subtracting 1, so the
// argument is not negative: from 0 it passes 0 + 3 - 1 = 2, and from 2 it passes 4, which becomes
// 1.
void MinerFilterButtons::Switch(int state) {
    switchState = state % switchStatesCount;
    OnSwitch();
}

// The filter is stored before the callback runs, because the screen's refresh reads it through
// Passes. The callback is empty until a screen sets it.
void MinerFilterButtons::SetFilter(int state) {
    m_Filter = state;
    if (ClearAndRefreshMinerSelection) ClearAndRefreshMinerSelection();
}

// Both lists must stay in the order of SwitchStates, since a running counter pairs each element
// with its state. With ShowAll, which is 1, the second button gets the selected sprite and only
// the second gamepad text is enabled.
void MinerFilterButtons::RefreshButtonColors() const {
    int state = ShowIdle;
    for (const auto& button : {showIdleButton, showAllButton, showAssignedButton})
        button->FindComponent<engine::Image>()->SetSprite(state++ == m_Filter ? selectedButtonSprite
                                                                              : defaultButtonSprite);
    state = ShowIdle;
    for (const auto& text : {gamepad_filterIdleText, gamepad_filterAllText, gamepad_assignedText})
        text->SetEnabled(state++ == m_Filter);
}

void MinerControlItem::OnObjectCreated() {
    MiningControlItem::OnObjectCreated();
    upgradeButton->Clicked().Add(this, &MinerControlItem::OnUpgrade);
    hireButton->Clicked().Add(this, &MinerControlItem::OnHire);
    // A contract message concerns one miner, so a row reacts only if the sender is its own record.
    // Rows that are pooled or on a hidden screen skip it.
    ServiceLocator::SubscribeMessage(MessageID::BoringGame::ContractConsume, this,
                                     [this](const engine::Payload& sender, const engine::Payload&) {
                                         if (IsActiveAndEnabled() && sender.As<MinerSaveEntity>().Get() == data.get())
                                             RefreshData();
                                     });
}

// Filtering and tinting run on every call, but the order changes only with sort, so rows need not
// jump about while the player marks miners.
void MinerControlItem::RefreshSelection(const Rows& rows, const MinerFilterButtons& filter, int selectedDepositId,
                                        bool sort) {
    for (const Ref<MinerControlItem>& row : rows) {
        row->ToggleActive(filter.Passes(row->DepositId(), selectedDepositId));
        // Idle miners have deposit id -1, the same value as no selected deposit, so without the
        // first test they would all be tinted when nothing is selected. That test also means a row
        // without a record, whose id is -1 too, fails the comparison before its data is read.
        row->SetSelected(selectedDepositId >= 0 && row->DepositId() == selectedDepositId &&
                         row->data->HasContractRemaining());
    }
    if (!sort) return;
    Rows sorted = rows;
    // A copy is partitioned, so the pool's own list keeps the saved order for the next sort. For
    // miners at deposits 2, -1, 3, 2 and selected deposit 3 the result is 3, 2, -1, 2. With no
    // selection every row passes, which restores the saved order.
    std::ranges::stable_partition(sorted.Span(), [&](const Ref<MinerControlItem>& row) {
        return selectedDepositId < 0 || row->DepositId() == selectedDepositId;
    });
    for (size_t i = 0; i < sorted.size(); ++i) sorted[i]->Sceneling()->SetSiblingIndex(int(i));
}

void MinerControlItem::RefreshData() {
    if (!data) return;
    // The label's own color is kept once, before ShowPrice can paint it in the refusal color.
    // Reading it on each refresh would take that color for the normal one after a price the player
    // could not pay.
    if (!priceColorOrg) priceColorOrg = rehireCostAmount->GetColor();
    const bool hasContract = data->HasContractRemaining();
    nameText->SetText(MinersNames::Of(data->Key));
    iconImage->SetSprite(data->MinerType()->MinerIcon());
    levelText->SetText(std::to_string(data->Level + 1));
    hireButton->Sceneling()->SetActive(!hasContract);
    upgradeButton->Sceneling()->SetActive(hasContract);
    MiningTexts::ShowPrice(rehireCostAmount, data->HireCost(), *priceColorOrg);
    remainingContractTimeText->SetText(data->ContractRemainingText());
    remainingContractTimeText->Sceneling()->SetActive(hasContract);
    if (IsNavigationSelected) RefreshHints();
}

// Reads the record without a null check, so callers must make sure that the row has one.
bool MinerControlItem::CanAssign() const {
    const auto deposit = ServiceLocator::Get<DepositManager>()->selectedDeposit;
    return deposit && data->HasContractRemaining() && !deposit->DepositSave()->IsRegenerating;
}

// A miner without a contract is rehired instead of marked, and one that cannot be assigned only
// plays the refusal sound. A full deposit blocks adding but not removing, so a place can still be
// freed. A gamepad changes the assignment at once and returns before the row tints itself;
// otherwise the click only toggles a mark, which the screen's assign button applies later.
void MinerControlItem::OnClick() {
    if (!data->HasContractRemaining()) return OnHire();
    if (!CanAssign())
        return ServiceLocator::Get<CameraSounds>()->PlayOneShot(SettingsManager::SoundSettings()->ShopSettings.NoMoney,
                                                                1);
    const auto deposits = ServiceLocator::Get<DepositManager>();
    if (!isSelected && deposits->DepositIsFull()) return;
    if (InputHelperManager::IsGamepad())
        return isSelected ? deposits->RemoveMinerDirectly(data) : deposits->AssignMinerDirectly(data);
    if (isSelected)
        deposits->RemoveMinerToAssign(data);
    else
        deposits->AddMinerToAssign(data);
    SetSelected(!isSelected);
    FindInParents<IHaveAssignButton>(true)->RefreshAssignButton();
}

// The row is refreshed first because ClearAndRefreshMinerSelection redoes filter, order and tint
// but may not reread the record. That second step is needed only when the miner joins a deposit,
// as this changes where the row belongs.
void MinerControlItem::OnHire() {
    const auto screen = FindInParents<IHaveAssignButton>(true);
    ServiceLocator::Get<BoringGameManager>()->HireMiner(data, screen->HireDepositId());
    RefreshData();
    if (screen->HireDepositId() >= 0) screen->ClearAndRefreshMinerSelection();
}

void MinerControlItem::OnUpgrade() {
    ServiceLocator::Get<ViewsManager>()->ShowNestedView(PanelType::BoringMinerUpgrade, data);
}

void MinerControlItem::OnAction() { data->HasContractRemaining() ? OnUpgrade() : OnHire(); }

// The focus test includes the record, so a row that lost either has all three hints removed, and
// CanAssign is not reached without data.
void MinerControlItem::RefreshHints() {
    const bool isFocused = IsNavigationSelected && data;
    MiningTexts::ShowHint(hireHint, isFocused && !data->HasContractRemaining());
    MiningTexts::ShowHint(upgradeHint, isFocused && data->HasContractRemaining());
    MiningTexts::ShowHint(assignHint, isFocused && CanAssign());
}

}
