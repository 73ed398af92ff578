#pragma once
#include "activities/shop/screens/SkillControls.h"
#include "foundation/gui/BaseView.h"
#include "foundation/gui/PanelType.h"
#include "world/gui/BaseController.h"

namespace engine {
class Blueprint;
}

namespace App {

class AutoScrollToSelectedButton;

/// What the ability selection screen needs of the screen that opens it.
class IAbilitySelectionContext {
public:
    virtual ~IAbilitySelectionContext() = default;
    /// Appends the powers on offer.
    virtual void GetAbilityData(engine::List<AbilityData>& result) = 0;
    /// Puts the power into the slot that opened the selection.
    virtual void Select(const std::string& abilityID) = 0;
};

/// Lists the learned powers, to pick one for a slot.
class AbilitySelectionView final : public BaseView {
    ENGINE_TYPE(AbilitySelectionView)
public:
    PanelType GetViewType() const override { return PanelType::AbilitySelection; }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; }

    // Set by the controller
    engine::List<AbilityData> Abilities;
    std::function<void(const std::string&)> Selected;
    std::function<void()> Close;

private:
    void OnShow(bool resume) override;
    void OnRegisterInputs() override;
    void TryGenerateControls();
    void SetData();
    void MoveSelection(int step);
    void SelectItem();
    void OnControlSelected(const engine::Ref<AbilityItemControl>& control);

    engine::Held<engine::Blueprint> blueprint; ///< its root carries an `AbilityItemControl`
    engine::Ref<engine::Sceneling> list;
    engine::Ref<engine::Sceneling> textEmptyMessage;
    engine::Ref<engine::Button> buttonClose;
    engine::Ref<AutoScrollToSelectedButton> autoScroll;
    engine::List<engine::Ref<AbilityItemControl>> items; ///< only grows; those beyond the offer are hidden
    int idx_item = 0;                                    ///< selected by keys or a gamepad
};

class AbilitySelectionViewController final : public BaseController<AbilitySelectionView, IAbilitySelectionContext> {
    ENGINE_TYPE(AbilitySelectionViewController)
private:
    void OnInitialize() override;
    void OnShow(bool) override;
    void OnAbilitySelected(const std::string& abilityID);
};

}
