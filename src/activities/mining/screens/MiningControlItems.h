#pragma once
#include "activities/loot/progress/ControlItem.h"
#include "activities/mining/GenericPool.h"
#include "activities/mining/saves/DepositSaveEntity.h"
#include "activities/mining/saves/MinerSaveEntity.h"
#include "foundation/gui/hints/HintDefinition.h"

namespace App {

class ListenerScope;

/// Texts and prices as the mining screens show them.
struct MiningTexts {
    using Label = engine::Ref<engine::Text>;

    static std::string Money(int amount);
    /// Without the currency's symbol; red when the player cannot pay it.
    static void ShowPrice(const Label& label, int price, engine::Color affordable);
    /// "3 / 20"
    static std::string Count(int count, int limit);
    /// "3 - Gold"
    static std::string DepositName(DepositSaveEntity& deposit);
    /// Adds a hint to the bottom bar, or removes it.
    static void ShowHint(const HintDefinition& hint, bool isShown);
};

/// A pooled, selectable row of a mining screen.
template <class T>
class MiningControlItem : public ControlItem<T>,
                          public IToggleActive,
                          public engine::ISelect,
                          public engine::IDeselect {
public:
    using Record = T;

    void ToggleActive(bool isActive) override { ControlItemBase::ToggleActive(isActive); }
    engine::Ref<engine::Button> Button() const { return this->template FindComponent<engine::Button>(); }
    /// Swaps the sprite when the row has two, else tints it.
    void ToggleSelected(bool isSelected) {
        const auto image = this->template FindComponent<engine::Image>();
        if (selectedButtonSprite)
            image->SetSprite(isSelected ? selectedButtonSprite : defaultButtonSprite);
        else
            image->SetColor(isSelected ? engine::Color{0, 1, 0, 1} : engine::Color{0.5f, 0.5f, 0.5f, 1});
    }
    void OnClick() override {
        if (Chosen) Chosen(T(this->data));
    }
    /// The gamepad's action on the focused row.
    virtual void OnAction() { Button()->Click(); }
    virtual void RefreshHints() {}
    void OnSelect(const engine::SelectionEvent&) override { SetNavigationSelected(true); }
    void OnDeselect(const engine::SelectionEvent&) override { SetNavigationSelected(false); }
    void OnObjectDisabled() override { SetNavigationSelected(false); }

    std::function<void(const T&)> Chosen; ///< set by its screen
    bool IsNavigationSelected = false;

protected:
    engine::Ref<engine::Text> nameText, levelText; ///< the second is missing in rows without a level
    engine::Ref<engine::Image> iconImage;
    engine::Held<engine::Sprite> defaultButtonSprite, selectedButtonSprite;

private:
    void SetNavigationSelected(bool isSelected) {
        if (std::exchange(IsNavigationSelected, isSelected) != isSelected) RefreshHints();
    }
};

class DepositControlItem final : public MiningControlItem<DepositSavePtr> {
    ENGINE_TYPE(DepositControlItem)
public:
    int DepositId() const { return data ? data->DepositId : -1; }
    void RefreshData() override;
    void OnAction() override;
    void RefreshHints() override;
    void OnObjectCreated() override;

private:
    void OnUpgrade();

    engine::Ref<engine::Button> upgradeButton;
    engine::Ref<engine::Text> remainingAmountTitleText, remainingAmountText, activeMinersTitleText, activeMinersText;
    HintDefinition selectHint, upgradeHint;
    int remainingOreMessage = 11205, regeneratingMessage = 11233; ///< texts
};

class DepositUpgradeControlItem final : public MiningControlItem<DepositSavePtr> {
    ENGINE_TYPE(DepositUpgradeControlItem)
public:
    void RefreshData() override;
};

class HireControlItem final : public MiningControlItem<MinerSavePtr> {
    ENGINE_TYPE(HireControlItem)
public:
    void RefreshData() override;
};

class MinerUpgradeControlItem final : public MiningControlItem<MinerSavePtr> {
    ENGINE_TYPE(MinerUpgradeControlItem)
public:
    void RefreshData() override;
};

class StorageControlItem final : public MiningControlItem<StorageData*> {
    ENGINE_TYPE(StorageControlItem)
public:
    void RefreshData() override;

private:
    engine::Ref<engine::Text> storageAmountText, sellPriceText;
};

/// A screen whose miner rows mark miners for a deposit.
class IHaveAssignButton {
public:
    virtual ~IHaveAssignButton() = default;
    virtual void RefreshAssignButton() = 0;
    virtual void ClearAndRefreshMinerSelection() = 0;
    /// The deposit that a rehired miner joins; -1 for none.
    virtual int HireDepositId() const { return -1; }
};

/// The All, Idle and Assigned filter of a list of miners.
class MinerFilterButtons final : public engine::Component {
    ENGINE_TYPE(MinerFilterButtons)
public:
    enum SwitchStates { ShowIdle, ShowAll, ShowNone, switchStatesCount };

    bool ShowAllMiners() const { return m_Filter == ShowAll; }
    bool ShowIdleMiners() const { return m_Filter == ShowIdle; }
    bool Passes(int minersDepositId, int selectedDepositId) const {
        return ShowAllMiners() || minersDepositId == (ShowIdleMiners() ? -1 : selectedDepositId);
    }
    void AddListeners(ListenerScope& listeners);
    void RefreshButtonColors() const;
    void OnShowAll() { SetFilter(ShowAll); }
    void OnShowIdle() { SetFilter(ShowIdle); }
    void OnShowAssigned() { SetFilter(ShowNone); }
    void OnSwitch() { SetFilter(switchState); }
    void OnSwitchUp() { Switch(switchState + 1); }
    void OnSwitchDown() { Switch(switchState + switchStatesCount - 1); }

    std::function<void()> ClearAndRefreshMinerSelection;

private:
    void Switch(int state);
    void SetFilter(int state);

    engine::Ref<engine::Button> showAllButton, showIdleButton, showAssignedButton;
    engine::Ref<engine::Text> gamepad_filterAllText, gamepad_filterIdleText, gamepad_assignedText;
    engine::Held<engine::Sprite> defaultButtonSprite, selectedButtonSprite;
    int m_Filter = ShowIdle;
    int switchState = ShowIdle; ///< where the shoulder buttons are; the three buttons do not move it
};

class MinerControlItem final : public MiningControlItem<MinerSavePtr> {
    ENGINE_TYPE(MinerControlItem)
public:
    using Rows = engine::List<engine::Ref<MinerControlItem>>;

    /// Filters and tints the rows. With `sort` the selected deposit's miners come first, each group in saved order.
    static void RefreshSelection(const Rows& rows, const MinerFilterButtons& filter, int selectedDepositId, bool sort);
    int DepositId() const { return data ? data->DepositId : -1; }
    bool IsSelected() const { return isSelected; }
    void RefreshData() override;
    void OnClick() override;
    void OnAction() override;
    void RefreshHints() override;
    void OnObjectCreated() override;

private:
    void OnHire();
    void OnUpgrade();
    bool CanAssign() const;
    void SetSelected(bool value) { ToggleSelected(isSelected = value); }

    engine::Ref<engine::Button> upgradeButton, hireButton;
    engine::Ref<engine::Text> rehireCostAmount, remainingContractTimeText;
    HintDefinition assignHint, hireHint, upgradeHint;
    std::optional<engine::Color> priceColorOrg;
    bool isSelected = false;
};

/// Scrolls a vertical list so that a third of the row above this one stays in view.
void ScrollToRow(const engine::Ref<engine::Sceneling>& row, int index);

/// The rows of one list on a screen.
template <class Row>
class ControlList {
public:
    using Record = typename Row::Record;

    /// `chosen` is called with the record of a clicked row.
    void Create(const engine::Held<engine::Blueprint>& blueprint, const engine::Ref<engine::Sceneling>& list,
                std::function<void(const Record&)> chosen = {}) {
        m_Pool = GenericPool<Row>([=] {
            const auto row = blueprint->Instantiate(list)->template FindComponent<Row>();
            row->Chosen = chosen;
            return row;
        });
    }
    /// One row for each record, in their order. `emptyMessage` may be missing.
    void SetControlsData(const engine::List<Record>& records, const engine::Ref<engine::Sceneling>& emptyMessage = {}) {
        GenerateControls(records.Count());
        for (size_t i = 0; i < records.size(); ++i) {
            Rows()[i]->SetData(records[i]);
            Rows()[i]->ToggleActive(true);
            Rows()[i]->Sceneling()->SetSiblingIndex(int(i));
        }
        if (emptyMessage) emptyMessage->SetActive(records.IsEmpty());
    }
    const engine::List<engine::Ref<Row>>& Rows() const { return m_Pool.activeItems(); }
    engine::Ref<Row> Find(const Record& record) const {
        return m_Pool.FindActive([&](const Row& row) { return row.GetData() == record; });
    }
    /// The row that keys or the gamepad are on.
    engine::Ref<Row> Focused() const {
        return m_Pool.FindActive([](const Row& row) { return row.IsNavigationSelected; });
    }
    void Focus(const Record& record) const {
        if (const auto row = Find(record)) row->Button()->Select();
    }
    void RefreshData() const {
        for (const auto& row : Rows()) row->RefreshData();
    }
    void Mark(const Record& selected) const {
        for (const auto& row : Rows()) row->ToggleSelected(row->GetData() == selected);
    }
    void MoveSelectedIntoView(const Record& selected) const {
        if (const auto row = Find(selected)) ScrollToRow(row->Sceneling(), Rows().IndexOf(row));
    }

private:
    void GenerateControls(int count) {
        while (m_Pool.activeItemCount() < count) m_Pool.Get();
        while (m_Pool.activeItemCount() > count) {
            Rows().Last()->ClearData();
            m_Pool.Return(Rows().Last());
        }
    }

    GenericPool<Row> m_Pool;
};

}
