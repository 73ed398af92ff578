#pragma once
#include "foundation/gui/PanelType.h"
#include "world/gui/BaseController.h"
#include "world/interaction/ShopContexts.h"

namespace App {

class AbstractMessageButton;
class PlayerColorButton;
class PlayerSpawnerBase;

class CharacterSelectorView final : public BaseView {
    ENGINE_TYPE(CharacterSelectorView)
public:
    PanelType GetViewType() const override { return PanelType::CharacterSelector; }
    bool IsGameplayView() const override { return true; }

    BoolVar IsNextButtonVisible{true}, IsPrevButtonVisible{true};

private:
    /// So many places after that of the hero's colour; nothing when he has only one.
    engine::Ref<PlayerColorButton> ColorButton(int offset) const;
    void StepColor(int direction) const;
    void OnShow(bool resume) override;
    void OnRegisterInputs() override;
    void OnRefresh(bool force) override;

    engine::Ref<AbstractMessageButton> buttonNext, buttonPrev, selectCharacterButton, backToMenuButton;
};

/// Lets the player choose among the title's heroes or, where it has only one, that hero's colour.
class CharacterSelectorViewController final : public BaseController<CharacterSelectorView, IClothesShoppingContext> {
    ENGINE_TYPE(CharacterSelectorViewController)
private:
    using Payload = engine::Payload;

    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    void Subscribe(bool isSubscribed);
    void OnSelectCharacterClicked(const Payload&, const Payload&);
    void OnLeftClicked(const Payload&, const Payload&);
    void OnRightClicked(const Payload&, const Payload&);
    void OnPlayerColorClicked(const Payload&, const Payload& index);
    void SetDressStandPosition();

    engine::Ref<PlayerSpawnerBase> playerSpawner;
    engine::Vector3 initialPlayerPosition;
    engine::Quaternion initialPlayerRotation;
    bool canSwitchPlayer = false; ///< heroes are chosen, not colours
};

}
