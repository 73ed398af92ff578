/*
 * Shows the weapon wheel as a screen and turns the choice made on it into equipment. The
 * controller gives the view its two callbacks when it initializes; the view lends the one for
 * choices to the wheel control while it is shown and binds the other to the close button and keys.
 * A confirmed item goes from the wheel straight to the controller, which equips it on the player
 * and returns to the last gameplay view. The controller may also put a hint about switching
 * grenades in the top hint bar while the wheel is open.
 */
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/HudItems.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "frontend/hud/weapons/WeaponSelectionControl.h"
#include "world/abilities/exoskeletons/PlayerExoskeletonsComponent.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/gui/BaseController.h"

namespace App {

using engine::Ref;

class WeaponSelectionView final : public BaseView {
    ENGINE_TYPE(WeaponSelectionView)
public:
    PanelType GetViewType() const override { return PanelType::WeaponSelection; }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; } ///< the sticks pick; they do not move a selection

    std::function<void()> Close;
    std::function<void(const Ref<SettingsItem>&)> EquipmentSelected;

private:
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        HideHudItemsForWheel(*shared);
        m_WeaponSelectionControl->Open();
        // Handed over after Open: OnHide has emptied it, so whatever the wheel selects while it
        // sets itself up is not taken for the player's choice.
        m_WeaponSelectionControl->EquipmentSelected = EquipmentSelected;
    }
    void OnHide(bool) override {
        m_WeaponSelectionControl->Close();
        m_WeaponSelectionControl->EquipmentSelected = {};
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(m_ButtonClose, Close);
        for (ButtonAction* action : {&m_input->Pause, &m_input->SwitchWeapon, &m_input->No})
            inputs.OnClick(*action, Close);
    }

    Ref<engine::Button> m_ButtonClose;
    Ref<WeaponSelectionControl> m_WeaponSelectionControl;
};

class WeaponSelectionViewController final : public BaseController<WeaponSelectionView> {
    ENGINE_TYPE(WeaponSelectionViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        view->EquipmentSelected = [this](const Ref<SettingsItem>& item) { OnEquipmentSelected(item); };
        view->Close = [this] { viewsManager->ShowLastGameplayView(); };
        // The hints bar is optional. If this stays null, the hint code is skipped and choosing
        // equipment still works.
        hintsManager = ServiceLocator::Get<HintsBarManager>(false);
    }

    void OnShow(bool) override {
        if (!hintsManager) return;
        if (!gameplayDirector->Player()->WeaponInventory()->CanSwitchGrenades())
            return hintsManager->RemoveHint(TargetHintBar::Top, switchGrenadesHint);
        // Only a newly added hint is counted, so the count goes from 0 to 3 over three openings
        // and the fourth one stops here.
        if (m_switchGrenadeHintCount > 2 || !hintsManager->CanUseHintAction(switchGrenadesHint)) return;
        if (!hintsManager->HasHint(TargetHintBar::Top, switchGrenadesHint)) ++m_switchGrenadeHintCount;
        hintsManager->AddHint(TargetHintBar::Top, switchGrenadesHint);
    }

    void OnHide(bool) override {
        if (hintsManager) hintsManager->RemoveHint(TargetHintBar::Top, switchGrenadesHint);
    }

    // A weapon first takes off the exoskeleton, then goes to the inventory. An exoskeleton is
    // equipped only if the player has the component for it. Whatever the item was, the wheel gives
    // way to the gameplay view.
    void OnEquipmentSelected(const Ref<SettingsItem>& item) {
        const auto player = gameplayDirector->Player();
        const auto exoskeletons = player->FindComponent<PlayerExoskeletonsComponent>();
        if (const auto weapon = item.As<WeaponSettingsItem>()) {
            if (exoskeletons) exoskeletons->Unequip();
            player->WeaponInventory()->SwitchWeapon(weapon);
        } else if (const auto exoskeleton = item.As<ExoskeletonSettingsItem>(); exoskeleton && exoskeletons) {
            exoskeletons->Equip(exoskeleton, true, {});
        }
        viewsManager->ShowLastGameplayView();
    }

    HintDefinition switchGrenadesHint;
    int m_switchGrenadeHintCount = 0; ///< times that the hint was newly shown
    Ref<HintsBarManager> hintsManager;
};

}

ENGINE_DESCRIBE(App::WeaponSelectionView) {
    ENGINE_FIELD(m_ButtonClose);
    ENGINE_FIELD(m_WeaponSelectionControl);
}
ENGINE_DESCRIBE(App::WeaponSelectionViewController) { ENGINE_FIELD(switchGrenadesHint); }
