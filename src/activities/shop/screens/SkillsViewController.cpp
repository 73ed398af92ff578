/*
 * Runs the skills screen: lists the skills, spends points on them, resets them for money and puts
 * abilities into slots. OnShow builds the rows once and refreshes the view; after that, rows and
 * slots report clicks, the handlers change the player's skills or abilities, and the refresh
 * methods copy the result back to the view. For a slot, the ability dialog is opened with this
 * object as its context and answers through GetAbilityData and Select, so the slot is remembered
 * in between. A quest that asks for one skill blocks other upgrades, the tabs and the slot
 * shortcuts.
 */
#include "activities/quests/QuestManager.h"
#include "activities/quests/TutorialManager.h"
#include "activities/quests/objectives/ObjectiveUpgradeSkill.h"
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/screens/SkillsView.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/settings/catalogues/SkillSettings.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/abilities/summons/AbilityTentaclesEscape.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/player/progression/Skill.h"
#include "world/player/progression/SkillsManager.h"

ENGINE_DESCRIBE(App::SkillsViewController) {
    ENGINE_FIELD(blueprint);
    ENGINE_FIELD(list);
}

namespace App {

using engine::List, engine::Ref;

namespace {

constexpr int CurrentLevelText = 4110, NextLevelText = 4111;

// Writes one line per attribute, such as "+5%" for a percentual 5 or "-3" for a plain -3, whose
// minus comes with the number. The \n\r at the end matters: SkillsView finds the border between
// two levels by it, so another line ending would put both levels into one column.
std::string GetLevelDescription(const SkillLevel& level) {
    std::string text;
    for (const AttributeData& data : level.Data)
        text += engine::Format("{0}  {1}{2}{3}\n\r", LocalizationManager::GetEnumText(data.Attribute),
                               data.Value > 0 ? "+" : "", data.Value, data.IsPercentual ? "%" : "");
    return text;
}

}

void SkillsViewController::OnInitialize() {
    BaseController::OnInitialize();
    // Held for the controller's whole life and not per show, so quest progress also arrives while
    // the screen is hidden. Before the first show there are no rows, and the handler does nothing.
    ServiceLocator::SubscribeMessage(MessageID::Quest::Progressed, this, &SkillsViewController::TryHighlightUpgrade);
}

void SkillsViewController::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Quest::Progressed, this, &SkillsViewController::TryHighlightUpgrade);
}

PlayerSaveEntity& SkillsViewController::Saves() const { return gameplayDirector->Saves()->playerSave; }

// A first show builds the rows and opens the abilities tab. A resume, after the ability dialog,
// keeps the tab and the selected row but still reads levels, slots and costs again.
void SkillsViewController::OnShow(bool resume) {
    player = gameplayDirector->Player();
    if (!resume) GenerateItems();
    const auto experience = player->ExperienceManager();
    const int level = experience->Level();
    const int from = ExperienceManager::GetMinExperienceForLevel(level),
              to = ExperienceManager::GetMinExperienceForLevel(level + 1);
    view->LevelCurrent.SetValue(level);
    view->LevelNext.SetValue(level + 1);
    // The share of the present level already earned: with limits 100 and 300 and 150 points, 50 /
    // 200 gives 0.25. Equal limits would divide by zero and show a full bar instead.
    view->Progress.SetValue(to > from ? float(experience->Experience() - from) / float(to - from) : 1);
    // A dialog left without a choice must not leave its slot waiting for a later one.
    lastSelectedControl = {};
    RefreshResetCost();
    SetAbilitySlots();
    UpdateSkills();
    if (!resume)
        ShowTab(true);
    else if (selectedItem)
        selectedItem->Select(); // the dialog has taken the focus from it
    TryHighlightUpgrade();
}

void SkillsViewController::OnClose() {
    selectedItem = {};
    viewsManager->ShowLastGameplayView();
    ServiceLocator::SendMessage(MessageID::GUI::CloseSkills, this);
}

// The rows are created once and reused on later shows. A skill without settings is skipped, so an
// index into items need not match the index in the configured list.
void SkillsViewController::GenerateItems() {
    if (!items.IsEmpty()) return;
    for (const auto& preset : gameplayDirector->GameConfig()->Skills().skills) {
        const auto settings = SettingsManager::SkillSettings()->Find(preset.skillID);
        if (!settings) continue;
        const Item item = items.Add(blueprint->Instantiate(list)->FindComponent<SkillItemControl>());
        item->Initialize(settings);
        item->Selected.Add(this, &SkillsViewController::OnSkillSelected);
        item->Upgrade.Add(this, &SkillsViewController::OnSkillUpgrade);
    }
}

// Goes through every row even after a single upgrade, because the points are shared and spending
// one can change what else can be upgraded. Names are set again so that a change of language
// shows.
void SkillsViewController::UpdateSkills() {
    const auto skills = player->SkillsManager();
    for (const Item& item : items) {
        item->ShowName();
        item->SetLevel(skills->GetSkillSave(item->ID())->Level());
        item->SetCanUpgrade(skills->CanUpgrade(item->ID()));
    }
    view->SkillPoints.SetValue(Saves().SkillPoints.Value());
}

void SkillsViewController::SetAbilitySlots() {
    const auto manager = player->AbilityManager();
    for (const auto& slot : view->AbilitySlots) {
        // A missing manager, a list shorter than the slots and an empty place all end in a slot
        // without an icon.
        const auto ability = manager && slot->Index() < manager->ActiveAbilities().Count()
                                 ? manager->ActiveAbilities()[slot->Index()]
                                 : nullptr;
        slot->SetIcon(ability ? ability->Settings()->Icon() : nullptr);
    }
}

// The price depends on the history of resets, so it has to be shown anew after each reset.
int SkillsViewController::GetSkillResetCost() const {
    return SettingsManager::GameSettings()->GetSkillsResetCost(Saves().SkillResetHistory.Value());
}

void SkillsViewController::RefreshResetCost() {
    view->ResetCost.SetValue(GetSkillResetCost());
    // This flag merely colours the price. Whether the player can pay is decided by TryBuy in
    // OnResetSkills.
    view->CanResetSkills.SetValue(Saves().Score.Value() >= GetSkillResetCost());
}

// Shows the rows of one kind and selects the first of them. The marks are cleared so that
// SelectNextItem finds none and starts from the top; with an old mark left it would go on from
// there, perhaps from a hidden row.
void SkillsViewController::ShowTab(bool isAbilities) {
    for (const Item& item : items) {
        item->Sceneling()->SetActive(item->Settings()->IsAbility() == isAbilities);
        item->Mark(false);
    }
    view->IsTabSkillsSelected.SetValue(!isAbilities);
    view->IsTabAbilitiesSelected.SetValue(isAbilities);
    view->autoScroll->FindComponent<engine::ScrollView>()->ReturnToStart(); // to the first one, which is selected
    SelectNextItem();
    TryHighlightUpgrade();
}

void SkillsViewController::OnSkillsTabSelected() {
    if (!IsForcedSkillUpdate()) ShowTab(false);
}

void SkillsViewController::OnAbilitiesTabSelected() {
    if (!IsForcedSkillUpdate()) ShowTab(true);
}

// Handles Selected from a row, whether it came from a click, a key or an upgrade. Marking goes
// through all rows, so the old highlight goes as the new one comes.
void SkillsViewController::OnSkillSelected(const Item& item) {
    selectedItem = item;
    const auto& settings = item->Settings();
    view->Icon.SetValue(settings->Icon());
    view->Name.SetValue(LocalizationManager::GetLocalizedText(settings->NameID()));
    view->Description.SetValue(LocalizationManager::GetLocalizedText(settings->DescriptionID()));
    view->AttributesDescription.SetValue(GenerateDescription(settings));
    for (const Item& each : items) each->Mark(each == item);
}

std::string SkillsViewController::GenerateDescription(const Ref<SkillSettingsItem>& settings) const {
    const auto skill = player->SkillsManager()->GetSkill(settings->ID());
    const auto& levels = settings->Levels();
    // Levels count from 1 and the list from 0. With three levels, a skill at level 2 gives 1 and
    // shows entries 1 and 2; at level 3 it gives 2 and shows that entry alone. A skill the player
    // lacks, or one at level 0, gives -1 and shows entry 0 as the next level.
    const int current = skill ? skill->Level() - 1 : -1;
    std::string text;
    if (current >= 0 && current < levels.Count())
        text = LocalizationManager::GetLocalizedText(CurrentLevelText) + "\n" + GetLevelDescription(levels[current]) +
               "\n";
    if (current + 1 < levels.Count())
        text += LocalizationManager::GetLocalizedText(NextLevelText) + "\n" + GetLevelDescription(levels[current + 1]);
    return text;
}

void SkillsViewController::OnSkillUpgrade(const Item& item) {
    // While a quest asks for another skill, the click ends here and no point is spent.
    if (const auto forced = GetSkillToUpgrade_ByObjective(); forced && *forced != item->ID()) return;
    if (player->SkillsManager()->TryUpgrade(item->ID())) {
        const auto& settings = item->Settings();
        view->AttributesDescription.SetValue(GenerateDescription(settings));
        // A learned ability goes into a free slot by itself. Upgrading one that already has a slot
        // changes nothing there, as SetAbilityOnFreeSlot checks for it.
        if (settings->IsAbility() && CanSlot(settings->AbilityID())) SetAbilityOnFreeSlot(settings->AbilityID());
        view->Celebrate();
        ServiceLocator::SendMessage(MessageID::Player::SkillUpgrade, this, settings);
    }
    // Runs after a refused upgrade as well, which brings the rows back in line with the saved
    // state.
    UpdateSkills();
    ServiceLocator::SendMessage(MessageID::BoosterSystem::ReloadBooster, this);
}

// Only the escape ability has a condition of its own; other abilities can go into a slot at any
// time.
bool SkillsViewController::CanSlot(const std::string& abilityID) const {
    return abilityID != AbilityTentaclesEscape::ESCAPE_ABILITY_ID || AbilityTentaclesEscape::CanSelect(player);
}

// Fills the first empty slot: with one ability in slot 0 and the other two empty, a new one goes
// into slot 1. Nothing happens if the ability is already in a slot or no slot is free, so the
// player's own choice is never replaced.
void SkillsViewController::SetAbilityOnFreeSlot(const std::string& abilityID) {
    const auto manager = player->AbilityManager();
    if (!manager) return;
    const auto& slots = manager->ActiveAbilities();
    if (slots.Find([&](const auto& ability) { return ability && ability->Settings()->ID() == abilityID; })) return;
    const auto free = std::ranges::find_if(slots, [](const auto& ability) { return !ability; });
    if (free == slots.end()) return;
    manager->SetAbility(abilityID, int(free.Index()), true);
    // Has to come before the pulse, because the icon's object is switched off while a slot is
    // empty and SetIcon switches it on.
    SetAbilitySlots();
    view->AbilitySlots[free.Index()]->Pulse();
}

// Compares with the level each skill starts at: a skill configured at 1 and saved at 1 has cost
// nothing, at 2 it has. A skill without a save counts as unspent.
bool SkillsViewController::HasSpentPoints() const {
    const auto& presets = gameplayDirector->GameConfig()->Skills().skills;
    return std::ranges::any_of(presets, [&](const SkillPresetData& preset) {
        const auto skill = player->SkillsManager()->GetSkillSave(preset.skillID);
        return skill && skill->Level() > preset.level;
    });
}

void SkillsViewController::OnResetSkills() {
    // The check for spent points comes first, so no money is taken when there is nothing to reset.
    // Both refusals give the same feedback.
    if (!HasSpentPoints() ||
        !CurrencyManager::TryBuy(Saves(), GetSkillResetCost(), CurrencyType::GameMoney, "Skills.Reset"))
        return ShopFeedback::PlayNoMoney();
    player->SkillsManager()->ResetSkills();
    // A reset can change levels, points, slots and the next price, so all of them are shown again,
    // along with the details of the selected skill.
    UpdateSkills();
    SetAbilitySlots();
    RefreshResetCost();
    if (selectedItem) view->AttributesDescription.SetValue(GenerateDescription(selectedItem->Settings()));
    ShopFeedback::PlayBuy();
}

void SkillsViewController::OnAbilitySelected(const Ref<AbilitySlotControl>& slot) {
    // The dialog returns just an ability's ID, so Select needs this to know which slot to fill.
    lastSelectedControl = slot;
    viewsManager->ShowNestedView(PanelType::AbilitySelection, this);
}

// Lists the abilities that come with the player's skills. If several skills share one ability it
// appears once, under the name of the first. An ability that may not go into a slot now is still
// listed, with CanSelect false.
void SkillsViewController::GetAbilityData(List<AbilityData>& result) {
    List<std::string> offered;
    for (const auto& skill : player->SkillsManager()->Skills()) {
        const std::string& id = skill->Settings->AbilityID();
        const auto ability = skill->Settings->IsAbility() ? SettingsManager::AbilitySettings()->Find(id) : nullptr;
        if (ability && offered.AddUnique(id))
            result.Add(
                {id, ability->Icon(), LocalizationManager::GetLocalizedText(skill->Settings->NameID()), CanSlot(id)});
    }
}

void SkillsViewController::Select(const std::string& abilityID) {
    // Takes the slot and clears it in one step, so one opening of the dialog fills one slot. A
    // call with no slot waiting only redraws the slots.
    const auto slot = std::exchange(lastSelectedControl, {});
    if (slot && player->AbilityManager()) player->AbilityManager()->SetAbility(abilityID, slot->Index(), true);
    SetAbilitySlots();
}

// Empty unless the current objective of the current quest is an ObjectiveUpgradeSkill. Without a
// quest manager or a quest nothing is forced.
std::optional<std::string> SkillsViewController::GetSkillToUpgrade_ByObjective() const {
    const auto questManager = ServiceLocator::Get<QuestManager>();
    const auto quest = questManager ? questManager->CurrentQuest() : nullptr;
    const auto objective = quest ? quest->CurrentObjective().As<ObjectiveUpgradeSkill>() : nullptr;
    return objective ? std::optional(objective->SkillID()) : std::nullopt;
}

// Points the tutorial's arrow at the upgrade button of the skill the quest asks for. Does nothing
// if no skill is forced, the skill has no row or there is no tutorial manager.
void SkillsViewController::TryHighlightUpgrade() {
    const auto forced = GetSkillToUpgrade_ByObjective();
    const Item* item = forced ? items.Find([&](const Item& each) { return each->ID() == *forced; }) : nullptr;
    if (const auto tutorial = item ? TutorialManager::Instance() : nullptr)
        tutorial->SetCustomTransformForArrow((*item)->UpgradeButton()->Sceneling());
}

void SkillsViewController::FindNextAvaiableItem(int direction) {
    const auto marked = std::ranges::find_if(items, [](const Item& item) { return item->IsSelected(); });
    // With no row marked, the start lies one step before the wanted row: -1 leads down to 0, and 0
    // leads up to the last, as (0 - 1 + 5) % 5 = 4 with five rows.
    int index = marked != items.end() ? int(marked.Index()) : direction > 0 ? -1 : 0;
    // At most one full round, so the search also ends when the tab has no visible row. Rows of the
    // other tab are passed over, since ShowTab has switched them off.
    for (int tries = 0; tries < items.Count(); ++tries) {
        index = (index + direction + items.Count()) % items.Count();
        if (items[index]->Sceneling()->IsActiveSelf()) return SelectItem(index);
    }
}

// The flag must be set last, because SetSelectedAbilitySlot clears it. The call with -1 matches no
// slot and so takes the hover from all of them.
void SkillsViewController::SelectItem(int index) {
    items[index]->Select();
    view->autoScroll->ButtonSelected(items[index]->FindComponent<engine::RectTransform>());
    SetSelectedAbilitySlot(-1);
    isNavigatingItems = true;
}

int SkillsViewController::HoveredSlot() const {
    const auto* slot = view->AbilitySlots.Find([](const auto& each) { return each->IsSelected(); });
    return slot ? (*slot)->Index() : -1;
}

void SkillsViewController::SetSelectedAbilitySlot(int index) {
    for (const auto& slot : view->AbilitySlots) {
        if (slot->Index() == index)
            slot->SelectHover();
        else
            slot->DeselectHover();
    }
    isNavigatingItems = false;
}

// Coming from the list, the first step lands on slot 0. At the end it stays put: from slot 2 of
// three, min(3, 2) is 2.
void SkillsViewController::IncrementSlotSelection() {
    SetSelectedAbilitySlot(std::min((isNavigatingItems ? -1 : HoveredSlot()) + 1, view->AbilitySlots.Count() - 1));
}

void SkillsViewController::DecrementAbilitySelection() {
    // Read before the hover changes, since afterwards slot 0 is no longer hovered. A step left
    // from slot 0 leaves no slot hovered and returns to the list; from slot 2 it goes to slot 1.
    const bool leavesSlots = HoveredSlot() == 0 && !isNavigatingItems;
    SetSelectedAbilitySlot(HoveredSlot() - 1);
    isNavigatingItems = leavesSlots;
}

void SkillsViewController::ConfirmItem() {
    // A hovered slot comes before the list, because the list's row stays marked while the player
    // moves along the slots.
    if (const int slot = HoveredSlot(); slot >= 0) {
        isNavigatingItems = false;
        view->AbilitySlots[slot]->Button()->Click();
    } else if (const Item* item = items.Find([](const Item& each) { return each->IsSelected(); })) {
        isNavigatingItems = true;
        (*item)->UpgradeButton()->Click();
    }
}

// Clicking the slot's button opens the ability dialog through OnAbilitySelected. The bound check
// allows for a screen with fewer slots than there are shortcuts.
void SkillsViewController::ClickAbilitySlot(int index) {
    if (!IsForcedSkillUpdate() && index < view->AbilitySlots.Count()) view->AbilitySlots[index]->Button()->Click();
}

}
