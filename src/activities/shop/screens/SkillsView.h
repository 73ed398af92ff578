#pragma once
#include "activities/shop/screens/AbilitySelectionView.h"
#include "engine/audio/AudioClip.h"
#include "foundation/gui/ITutorialTargets.h"
#include "foundation/gui/PanelType.h"

namespace App {

class GuiParticles;
class PlayerAgent;
class PlayerSaveEntity;
class SkillsViewController;
class UIScaleEffect;

/// Where the player spends skill points, resets his skills and fills his three ability slots.
class SkillsView final : public BaseView, public ITutorialTargets {
    ENGINE_TYPE(SkillsView)
public:
    PanelType GetViewType() const override { return PanelType::Skills; }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; }
    const engine::List<engine::Ref<engine::RectTransform>>& TutorialTargets() const override { return tutorialTargets; }

    StringVar Name{{}}, Description{{}}, AttributesDescription{{}};
    IntVar SkillPoints{0}, LevelCurrent{0}, LevelNext{0}, ResetCost{0};
    FloatVar Progress{0}; ///< towards the next level, 0..1
    ObjectVar<engine::Sprite> Icon;
    BoolVar IsTabSkillsSelected{false}, IsTabAbilitiesSelected{false}, CanResetSkills{false};
    engine::List<engine::Ref<AbilitySlotControl>> AbilitySlots;

private:
    friend SkillsViewController;

    void OnInitialize() override;
    void OnRegisterInputs() override;
    void OnRefresh(bool) override;
    /// Stars burst from the picture of what he has learned.
    void Celebrate();
    SkillsViewController* Controller() const;

    engine::Ref<engine::Button> buttonClose, buttonResetSkills, buttonTabSkills, buttonTabAbilities;
    engine::Ref<engine::Text> textName, textDescription, textAttributesDescription, textNextLevel;
    engine::Ref<engine::Text> textSkillPoints, textLevelCurrent, textLevelNext, textResetCost;
    engine::Ref<engine::Image> skillImage, imageProgress;
    engine::Ref<GuiParticles> m_Stars;
    engine::Held<engine::AudioClip> m_LearnedSound;
    engine::Ref<UIScaleEffect> m_PicturePulse;
    engine::Ref<engine::Sceneling> abilitiesContainer; ///< parent of the slot buttons
    engine::Ref<AutoScrollToSelectedButton> autoScroll;
    engine::List<engine::Ref<engine::RectTransform>> tutorialTargets;
};

/// While a quest asks for the upgrade of one skill, no other can be upgraded and the tabs stay as they are.
class SkillsViewController final : public BaseController<SkillsView>, public IAbilitySelectionContext {
    ENGINE_TYPE(SkillsViewController)
public:
    using AbilityData = App::AbilityData;

    void GetAbilityData(engine::List<AbilityData>& result) override;
    void Select(const std::string& abilityID) override;
    bool IsForcedSkillUpdate() const { return GetSkillToUpgrade_ByObjective().has_value(); }

private:
    friend SkillsView;
    using Item = engine::Ref<SkillItemControl>;

    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnShow(bool resume) override;
    void OnClose();
    PlayerSaveEntity& Saves() const;

    void GenerateItems();
    void UpdateSkills();
    void SetAbilitySlots();
    void RefreshResetCost();
    int GetSkillResetCost() const;
    void ShowTab(bool isAbilities);
    void OnSkillsTabSelected();
    void OnAbilitiesTabSelected();
    void OnSkillSelected(const Item& item);
    void OnSkillUpgrade(const Item& item);
    void OnResetSkills();
    bool HasSpentPoints() const;
    void OnAbilitySelected(const engine::Ref<AbilitySlotControl>& slot);
    bool CanSlot(const std::string& abilityID) const;
    void SetAbilityOnFreeSlot(const std::string& abilityID);
    std::string GenerateDescription(const engine::Ref<SkillSettingsItem>& settings) const;
    std::optional<std::string> GetSkillToUpgrade_ByObjective() const;
    void TryHighlightUpgrade();

    // Keys and gamepad
    void FindNextAvaiableItem(int direction);
    void SelectNextItem() { FindNextAvaiableItem(1); }
    void SelectPrevItem() { FindNextAvaiableItem(-1); }
    void SelectItem(int index);
    /// -1 for none.
    int HoveredSlot() const;
    void SetSelectedAbilitySlot(int index);
    void IncrementSlotSelection();
    void DecrementAbilitySelection();
    void ConfirmItem();
    void ClickAbilitySlot(int index);
    void SelectPrimary() { ClickAbilitySlot(0); }
    void SelectSecondary() { ClickAbilitySlot(1); }
    void SelectTertiary() { ClickAbilitySlot(2); }

    engine::Held<engine::Blueprint> blueprint; ///< its root carries a `SkillItemControl`
    engine::Ref<engine::Sceneling> list;
    engine::List<Item> items; ///< in the order of the title's skill list
    Item selectedItem;
    engine::Ref<PlayerAgent> player;
    engine::Ref<AbilitySlotControl> lastSelectedControl; ///< the slot whose power is being chosen
    bool isNavigatingItems = true;                       ///< keys move in the list, not along the slots
};

}
