#include "activities/quests/QuestManager.h"
#include "activities/quests/TutorialManager.h"
#include "activities/quests/objectives/ObjectiveUpgradeSkill.h"
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/screens/SkillsView.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/scene/Blueprint.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/InputHelperManager.h"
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
constexpr const char* KnownLevelKey = "skillsKnownLevel"; ///< of his last visit

std::string GetLevelDescription(const SkillLevel& level) {
    std::string text;
    for (const AttributeData& data : level.Data)
        if (data.Value != 0)
            text += engine::Format("{0}  {1}{2}{3}\n\r", LocalizationManager::GetEnumText(data.Attribute),
                                   data.Value > 0 ? "+" : "", data.Value, data.IsPercentual ? "%" : "");
    return text;
}

/// What a power costs and does before any skill raises it, so that nobody learns one blindly.
std::string GetPowerFacts(const AbilitySettingsItem& power) {
    constexpr int Damage = 64110, Range = 64113, Duration = 64114, Energy = 64116; // texts, as the next two
    constexpr int Seconds = 10011, Metres = 70028;
    constexpr float ShortestDuration = 3; // seconds: less is only its gesture
    const auto measure = [](int text, float value) {
        return engine::Format(LocalizationManager::GetLocalizedText(text), value);
    };
    const bool isSteady = power.ConsumeEnergyWhenActive(); // as long as its button is held
    std::string facts;
    const auto add = [&](int text, const std::string& value) {
        facts += LocalizationManager::GetLocalizedText(text) + "  " + value + "\n";
    };
    if (!isSteady && power.BaseDamage() > 0) add(Damage, engine::Format("{0}", power.BaseDamage()));
    if (power.EnergyCost() > 0) {
        const std::string second = engine::Format(LocalizationManager::GetLocalizedText(Seconds), "");
        add(Energy, engine::Format(isSteady ? "{0} /{1}" : "{0}", power.EnergyCost(), second));
    }
    if (!isSteady && power.MaxRange() > 0) add(Range, measure(Metres, power.MaxRange()));
    if (power.Duration() >= ShortestDuration) add(Duration, measure(Seconds, power.Duration()));
    return facts;
}

/// Nothing for a power's first level, which brings only the power itself.
std::string GetLevelSection(int headingText, const SkillLevel& level) {
    const std::string description = GetLevelDescription(level);
    return description.empty() ? "" : LocalizationManager::GetLocalizedText(headingText) + "\n" + description;
}

}

void SkillsViewController::OnInitialize() {
    BaseController::OnInitialize();
    ServiceLocator::SubscribeMessage(MessageID::Quest::Progressed, this, &SkillsViewController::UpdateSkills);
}

void SkillsViewController::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Quest::Progressed, this, &SkillsViewController::UpdateSkills);
}

PlayerSaveEntity& SkillsViewController::Saves() const { return gameplayDirector->Saves()->playerSave; }

void SkillsViewController::OnShow(bool resume) {
    player = gameplayDirector->Player();
    if (!resume) {
        m_KnownLevel =
            std::max(1, engine::Preferences::Shared().GetInt(KnownLevelKey, player->ExperienceManager()->Level() - 1));
        for (Item& last : m_LastOfTab) last = {};
        GenerateItems();
        ForgetPowerWithoutSlot();
    }
    const auto experience = player->ExperienceManager();
    const int level = experience->Level();
    const int from = ExperienceManager::GetMinExperienceForLevel(level),
              to = ExperienceManager::GetMinExperienceForLevel(level + 1);
    view->LevelCurrent.SetValue(level);
    view->LevelNext.SetValue(level + 1);
    view->Experience.SetValue(engine::Format("{0:N0} / {1:N0} XP", experience->Experience() - from, to - from));
    view->Progress.SetValue(to > from ? float(experience->Experience() - from) / float(to - from) : 1);
    lastSelectedControl = {};
    RefreshResetCost();
    SetAbilitySlots();
    UpdateSkills();
    if (!resume) {
        SortItems();
        ShowTab(true);
        SelectNewestPower();
        m_HasPicked = false;
    } else if (selectedItem)
        selectedItem->Select(); // the dialog has taken the focus from it
}

void SkillsViewController::OnRefresh(bool) {
    if (m_FramesToScroll > 0 && --m_FramesToScroll == 0 && selectedItem)
        view->autoScroll->ButtonSelected(selectedItem->FindComponent<engine::RectTransform>(), true);
    view->upgradeHint->SetActive(selectedItem && selectedItem->CanUpgrade() && HoveredSlot() < 0);
    view->chooseHint->SetActive(HoveredSlot() >= 0);
}

void SkillsViewController::OnClose() {
    selectedItem = {};
    engine::Preferences::Shared().SetInt(KnownLevelKey, player->ExperienceManager()->Level());
    viewsManager->ShowLastGameplayView();
    ServiceLocator::SendMessage(MessageID::GUI::CloseSkills, this);
}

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

/// What his last level has opened comes first, then what he has, then what he can get, and then what he must wait for.
/// It stays so until he comes again, since nothing may move below his finger.
void SkillsViewController::SortItems() {
    enum Rank { Wanted, New, Learned, Open, Later };
    const auto forced = GetSkillToUpgrade_ByObjective();
    const auto rank = [&](const Item& item) {
        if (forced && *forced == item->ID()) return Wanted;
        if (!player->SkillsManager()->IsOpen(item->ID()) || !CanUse(*item)) return Later;
        return item->Level() > 0 ? Learned : !forced && !NoteOn(*item).empty() ? New : Open;
    };
    std::ranges::stable_sort(items, {}, [&](const Item& item) {
        const Rank place = rank(item);
        return std::pair(place, place == Later ? item->Settings()->RequiredLevel() : 0);
    });
    for (int i = 0; i < items.Count(); ++i) items[i]->Sceneling()->SetSiblingIndex(i);
}

void SkillsViewController::UpdateSkills() {
    if (!player) return; // a quest moved on before the first visit
    const auto skills = player->SkillsManager();
    const auto forced = GetSkillToUpgrade_ByObjective();
    for (const Item& item : items) {
        item->SetLevel(skills->GetSkillSave(item->ID())->Level());
        const bool isLater = forced && *forced != item->ID(); // a lesson asks for another one
        item->SetNote(NoteOn(*item), skills->IsOpen(item->ID()) && CanUse(*item) && !isLater);
        item->SetCanUpgrade(skills->CanUpgrade(item->ID()) && CanUse(*item) && (!forced || *forced == item->ID()));
    }
    view->SkillPoints.SetValue(Saves().SkillPoints.Value());
    TryHighlightUpgrade();
}

bool SkillsViewController::CanUse(const SkillItemControl& item) const {
    return !item.Settings()->IsAbility() || CanSlot(item.Settings()->AbilityID());
}

static std::string FirstOf(const std::string& skillID) {
    constexpr int FirstText = 64127;
    const auto skill = SettingsManager::SkillSettings()->Find(skillID);
    return engine::Format(ShopFeedback::Text(FirstText), skill ? ShopFeedback::Text(skill->NameID()) : "");
}

/// What he has to do for it first, or that his latest level has opened it.
std::string SkillsViewController::NoteOn(const SkillItemControl& item) const {
    constexpr int NeedsTentaclesText = 64126, FromLevelText = 64123, NewText = 64125;
    const int level = item.Settings()->RequiredLevel();
    if (!player->SkillsManager()->IsOpen(item.ID()))
        return engine::Format(LocalizationManager::GetLocalizedText(FromLevelText), level);
    if (!CanUse(item)) return LocalizationManager::GetLocalizedText(NeedsTentaclesText);
    if (const auto forced = GetSkillToUpgrade_ByObjective(); forced && *forced != item.ID()) return FirstOf(*forced);
    const bool isNew = item.Level() == 0 && level > m_KnownLevel;
    return isNew ? LocalizationManager::GetLocalizedText(NewText) : std::string();
}

/// In place of what a key would do.
void SkillsViewController::RefuseUpgrade(const SkillItemControl& item) {
    constexpr int NoPointsText = 64128;
    const auto forced = GetSkillToUpgrade_ByObjective();
    const bool isLater = forced && *forced != item.ID();
    if (!isLater && Saves().SkillPoints.Value() > 0) return; // its note says why, or it has all its levels
    ShopFeedback::PlayNoMoney();
    ShopFeedback::ShowText(this, isLater ? FirstOf(*forced) : ShopFeedback::Text(NoPointsText), ShopFeedback::Refusal);
}

void SkillsViewController::SetAbilitySlots() {
    const auto manager = player->AbilityManager();
    for (const auto& slot : view->AbilitySlots) {
        const auto ability = manager && slot->Index() < manager->ActiveAbilities().Count()
                                 ? manager->ActiveAbilities()[slot->Index()]
                                 : nullptr;
        slot->SetIcon(ability ? ability->Settings()->Icon() : nullptr);
    }
}

int SkillsViewController::GetSkillResetCost() const {
    return SettingsManager::GameSettings()->GetSkillsResetCost(Saves().SkillResetHistory.Value());
}

void SkillsViewController::RefreshResetCost() {
    view->ResetCost.SetValue(GetSkillResetCost());
    view->CanResetSkills.SetValue(Saves().Score.Value() >= GetSkillResetCost());
}

void SkillsViewController::ShowTab(bool isAbilities) {
    for (const Item& item : items) {
        item->Sceneling()->SetActive(item->Settings()->IsAbility() == isAbilities);
        item->Mark(false);
    }
    view->IsTabSkillsSelected.SetValue(!isAbilities);
    view->IsTabAbilitiesSelected.SetValue(isAbilities);
    if (const Item& last = m_LastOfTab[isAbilities])
        SelectItem(items.IndexOf(last));
    else
        SelectNextItem();
    m_FramesToScroll = 2; // the two tabs share a list, which may be scrolled
    TryHighlightUpgrade();
}

/// The first of those that his latest level has opened, as long as he can still learn one.
void SkillsViewController::SelectNewestPower() {
    int newest = -1;
    for (int i = 0; i < items.Count(); ++i) {
        const Item& item = items[i];
        if (!item->Settings()->IsAbility() || item->Level() > 0 || !item->CanUpgrade()) continue;
        if (newest < 0 || item->Settings()->RequiredLevel() > items[newest]->Settings()->RequiredLevel()) newest = i;
    }
    if (newest < 0 || IsForcedSkillUpdate()) return;
    SelectItem(newest);
}

void SkillsViewController::OnSkillsTabSelected() {
    if (const auto forced = GetSkillToUpgrade_ByObjective())
        ShopFeedback::ShowText(this, FirstOf(*forced), ShopFeedback::Refusal);
    else
        ShowTab(false);
}

void SkillsViewController::OnAbilitiesTabSelected() {
    if (!IsForcedSkillUpdate()) ShowTab(true);
}

void SkillsViewController::OnSkillSelected(const Item& item) {
    const auto& settings = item->Settings();
    selectedItem = m_LastOfTab[settings->IsAbility()] = item;
    m_HasPicked = true;
    view->Icon.SetValue(settings->Icon());
    view->Name.SetValue(LocalizationManager::GetLocalizedText(settings->NameID()));
    view->Description.SetValue(LocalizationManager::GetLocalizedText(settings->DescriptionID()));
    view->AttributesDescription.SetValue(GenerateDescription(settings));
    for (const Item& each : items) each->Mark(each == item);
}

std::string SkillsViewController::GenerateDescription(const Ref<SkillSettingsItem>& settings) const {
    const auto skill = player->SkillsManager()->GetSkill(settings->ID());
    const auto& levels = settings->Levels();
    const int current = skill ? skill->Level() - 1 : -1;
    const auto power =
        settings->IsAbility() ? SettingsManager::AbilitySettings()->Find(settings->AbilityID()) : nullptr;
    std::string text = power ? GetPowerFacts(*power) : "";
    if (current >= 0 && current < levels.Count()) {
        const std::string section = GetLevelSection(CurrentLevelText, levels[current]);
        text += (text.empty() || section.empty() ? "" : "\n") + section;
    }
    if (!text.empty()) text += text.ends_with("\r") ? "\n" : "\r\n"; // the view divides there
    if (current + 1 < levels.Count()) text += GetLevelSection(NextLevelText, levels[current + 1]);
    return text;
}

void SkillsViewController::OnSkillUpgrade(const Item& item) {
    if (const auto forced = GetSkillToUpgrade_ByObjective(); forced && *forced != item->ID()) return;
    if (!CanUse(*item)) return;
    if (player->SkillsManager()->TryUpgrade(item->ID())) {
        const auto& settings = item->Settings();
        view->AttributesDescription.SetValue(GenerateDescription(settings));
        if (const auto lessons = TutorialManager::Instance()) lessons->SetUseKnown(settings->NameID());
        if (settings->IsAbility() && CanSlot(settings->AbilityID())) SetAbilityOnFreeSlot(settings->AbilityID());
        ServiceLocator::SendMessage(MessageID::Player::SkillUpgrade, this, settings);
    }
    UpdateSkills();
    ServiceLocator::SendMessage(MessageID::BoosterSystem::ReloadBooster, this);
}

bool SkillsViewController::CanSlot(const std::string& abilityID) const {
    return abilityID != AbilityTentaclesEscape::ESCAPE_ABILITY_ID || AbilityTentaclesEscape::CanSelect(player);
}

void SkillsViewController::SetAbilityOnFreeSlot(const std::string& abilityID) {
    const auto manager = player->AbilityManager();
    if (!manager) return;
    const auto& slots = manager->ActiveAbilities();
    if (slots.Find([&](const auto& ability) { return ability && ability->Settings()->ID() == abilityID; })) return;
    int slot = 0;
    while (slot < slots.Count() && slots[slot]) ++slot;
    if (slot == slots.Count() && !IsForcedSkillUpdate()) return AskForSlot(abilityID);
    manager->SetAbility(abilityID, std::min(slot, slots.Count() - 1), true); // a lesson goes on with it
    SetAbilitySlots();
}

/// Keys go to the slots, so that another Confirm spends no further point.
void SkillsViewController::AskForSlot(const std::string& abilityID) {
    m_PowerWithoutSlot = abilityID;
    view->AsksForSlot.SetValue(true);
    if (!InputHelperManager::IsGamepad() && !InputHelperManager::IsKeyboard()) return;
    SetSelectedAbilitySlot(0);
    ServiceLocator::GetInput()->Yes.Rest(0.3f);
}

void SkillsViewController::ForgetPowerWithoutSlot() {
    m_PowerWithoutSlot.clear();
    view->AsksForSlot.SetValue(false);
}

bool SkillsViewController::HasSpentPoints() const {
    const auto& presets = gameplayDirector->GameConfig()->Skills().skills;
    return std::ranges::any_of(presets, [&](const SkillPresetData& preset) {
        const auto skill = player->SkillsManager()->GetSkillSave(preset.skillID);
        return skill && skill->Level() > preset.level;
    });
}

void SkillsViewController::OnResetSkills() {
    constexpr int NothingSpentTextID = 64120, QuestionTextID = 64124;
    if (!HasSpentPoints()) {
        ShopFeedback::PlayNoMoney();
        return ShopFeedback::ShowRefusal(this, NothingSpentTextID);
    }
    if (Saves().Score.Value() < GetSkillResetCost()) return ShopFeedback::RefuseForMoney(this);
    const auto question = std::make_shared<YesNoViewContext>();
    question->Message =
        engine::Format(ShopFeedback::Text(QuestionTextID),
                       CurrencyTypeExt::GetFormatWithSymbol(CurrencyType::GameMoney, GetSkillResetCost()));
    question->IsShowAsNestedView = true;
    question->OnViewResult.Add(this, [this](Ref<YesNoViewContext> answered) {
        if (answered->Result == DialogResult::Yes) ResetSkills();
    });
    ServiceLocator::SendMessage(MessageID::DialogView::ShowDialogView, this, question);
}

void SkillsViewController::ResetSkills() {
    if (!CurrencyManager::TryBuy(Saves(), GetSkillResetCost(), CurrencyType::GameMoney, "Skills.Reset"))
        return ShopFeedback::RefuseForMoney(this);
    player->SkillsManager()->ResetSkills();
    UpdateSkills();
    SetAbilitySlots();
    RefreshResetCost();
    if (selectedItem) view->AttributesDescription.SetValue(GenerateDescription(selectedItem->Settings()));
    ShopFeedback::PlayBuy();
}

void SkillsViewController::OnAbilitySelected(const Ref<AbilitySlotControl>& slot) {
    lastSelectedControl = slot;
    if (const std::string power = m_PowerWithoutSlot.empty() ? PickedPower() : m_PowerWithoutSlot; !power.empty()) {
        Select(power);
        SetSelectedAbilitySlot(-1);
        isNavigatingItems = true;
        return;
    }
    viewsManager->ShowNestedView(PanelType::AbilitySelection, this);
}

/// One from the list that he has learned, and that has no slot yet: nobody has to ask which one he means.
std::string SkillsViewController::PickedPower() const {
    const auto manager = player->AbilityManager();
    if (!m_HasPicked || !selectedItem || !selectedItem->Settings()->IsAbility() || selectedItem->Level() == 0 ||
        !CanUse(*selectedItem) || !manager)
        return {};
    const std::string& id = selectedItem->Settings()->AbilityID();
    const auto isThere = [&](const auto& ability) { return ability && ability->Settings()->ID() == id; };
    return manager->ActiveAbilities().Find(isThere) ? std::string() : id;
}

void SkillsViewController::GetAbilityData(List<AbilityData>& result) {
    List<std::string> offered;
    const auto manager = player->AbilityManager();
    const auto current = manager && lastSelectedControl ? manager->ActiveAbilities()[lastSelectedControl->Index()]
                                                        : nullptr; // first, so that Confirm alone changes nothing
    for (const auto& skill : player->SkillsManager()->Skills()) {
        const std::string& id = skill->Settings->AbilityID();
        const auto ability = skill->Settings->IsAbility() ? SettingsManager::AbilitySettings()->Find(id) : nullptr;
        if (ability && offered.AddUnique(id))
            result.Insert(
                current && id == current->Settings()->ID() ? 0 : result.Count(),
                {id, ability->Icon(), LocalizationManager::GetLocalizedText(skill->Settings->NameID()), CanSlot(id)});
    }
    std::ranges::stable_sort(result, {}, [](const AbilityData& power) { return !power.CanSelect; });
}

void SkillsViewController::Select(const std::string& abilityID) {
    const auto slot = std::exchange(lastSelectedControl, {});
    ForgetPowerWithoutSlot();
    if (slot && player->AbilityManager()) player->AbilityManager()->SetAbility(abilityID, slot->Index(), true);
    SetAbilitySlots();
}

std::optional<std::string> SkillsViewController::GetSkillToUpgrade_ByObjective() const {
    const auto questManager = ServiceLocator::Get<QuestManager>();
    const auto quest = questManager ? questManager->CurrentQuest() : nullptr;
    const auto objective = quest ? quest->CurrentObjective().As<ObjectiveUpgradeSkill>() : nullptr;
    return objective ? std::optional(objective->SkillID()) : std::nullopt;
}

void SkillsViewController::TryHighlightUpgrade() {
    const auto forced = GetSkillToUpgrade_ByObjective();
    const Item* item = forced ? items.Find([&](const Item& each) { return each->ID() == *forced; }) : nullptr;
    if (item && !(*item)->IsSelected() && (*item)->Sceneling()->IsActiveSelf()) SelectItem(int(item - &items[0]));
    if (const auto tutorial = item ? TutorialManager::Instance() : nullptr)
        tutorial->SetCustomTransformForArrow((*item)->UpgradeButton()->Sceneling());
}

void SkillsViewController::FindNextAvaiableItem(int direction) {
    const auto marked = std::ranges::find_if(items, [](const Item& item) { return item->IsSelected(); });
    int index = marked != items.end() ? int(marked.Index()) : direction > 0 ? -1 : 0;
    for (int tries = 0; tries < items.Count(); ++tries) {
        index = (index + direction + items.Count()) % items.Count();
        if (items[index]->Sceneling()->IsActiveSelf()) return SelectItem(index);
    }
}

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

void SkillsViewController::IncrementSlotSelection() {
    SetSelectedAbilitySlot(std::min((isNavigatingItems ? -1 : HoveredSlot()) + 1, view->AbilitySlots.Count() - 1));
}

void SkillsViewController::DecrementAbilitySelection() {
    const bool leavesSlots = HoveredSlot() == 0 && !isNavigatingItems;
    SetSelectedAbilitySlot(HoveredSlot() - 1);
    isNavigatingItems = leavesSlots;
}

void SkillsViewController::ConfirmItem() {
    if (const int slot = HoveredSlot(); slot >= 0) {
        isNavigatingItems = false;
        view->AbilitySlots[slot]->Button()->Click();
    } else if (const Item* item = items.Find([](const Item& each) { return each->IsSelected(); })) {
        isNavigatingItems = true;
        if (!(*item)->CanUpgrade()) return RefuseUpgrade(**item);
        (*item)->UpgradeButton()->Click();
    }
}

}
