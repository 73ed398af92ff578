#pragma once
#include "activities/mining/screens/MiningControlItems.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/BaseView.h"
#include "world/gui/BaseController.h"

namespace App {

class AutoScrollToSelectedButton;
class ButtonAction;
class DepositManager;

/// The base of the mine's menus: the world stands still, and a button and the back key close them.
class MiningView : public BaseView {
    ENGINE_TYPE(MiningView)
public:
    using Action = std::function<void()>;
    using Button = engine::Ref<engine::Button>;
    using Label = engine::Ref<engine::Text>;

    bool IsGameplayView() const override { return false; }

    Action Close;

protected:
    void OnRegisterInputs() override;
    /// Runs `action` from a button and from an input action.
    void Bind(const Button& button, ButtonAction& input, const Action& action);
    /// Calls `handler` with the sender of each such message that arrives while the screen shows.
    template <class Handler>
    void WhileShown(engine::Name message, Handler handler) {
        ServiceLocator::SubscribeMessage(message, this,
                                         [this, handler](const engine::Payload& sender, const engine::Payload&) {
                                             if (IsActiveAndEnabled()) handler(sender);
                                         });
    }
    /// Lets the lists follow the selection, after rows came or went.
    void RefreshScrolling() const;
    static engine::Ref<DepositManager> Deposits();

private:
    Button closeButton;
    int64_t m_PressedFrame = -1; ///< when a bound button was last pressed
};

/// What the manager and deposit screens share: the filtered list of miners and the button that applies its marks.
class MinerAssignmentView : public MiningView, public IHaveAssignButton {
    ENGINE_TYPE(MinerAssignmentView)
public:
    void RefreshAssignButton() override;
    void ClearAndRefreshMinerSelection() override;
    virtual void RefreshSelection();
    virtual void RefreshControlItems();

    Action Assign, Hire;

protected:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnRegisterInputs() override;
    void OnRefresh(bool force) override;
    /// -1 for none.
    virtual int SelectedDepositId() const = 0;
    virtual bool CanAssign() const { return true; }
    /// The gamepad's action on the focused row.
    virtual void DoAction();
    void SetMinersData();
    void OnContractEnd();
    void SelectFirstMiner() const;

    ControlList<MinerControlItem> m_Miners;
    Button assignButton, hireButton;
    engine::Ref<engine::Sceneling> m_Focus; ///< selected at the end of the last frame

private:
    /// Moves the focus off a row that the filter may hide.
    void BeforeMinersReasigned() const;

    engine::Held<engine::Blueprint> minerControlBlueprint;
    engine::Ref<engine::Sceneling> minerList, minersEmptyMessage;
    engine::Ref<MinerFilterButtons> minerFilterButtons;
    bool initSort = false; ///< the rows are sorted once after each show and change of the filter
};

}
