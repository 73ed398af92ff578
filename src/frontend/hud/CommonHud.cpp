#include "frontend/hud/CommonHud.h"
#include "activities/quests/QuestManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ActiveScreen.h"
#include "foundation/gui/ITutorialDialog.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/gui/TopCentreItem.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/HUDTexts.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SkillSettings.h"
#include "frontend/hud/HUDHitIndicator.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/dogs/Dog.h"
#include "world/interaction/CollectableItem.h"
#include "world/player/ItemsCollector.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::CommonHud) {}

namespace App {

using engine::Color;
using engine::Ref;

static constexpr Color Green{0.56f, 0.89f, 0.42f, 1}; // see HUDText

bool CommonHud::IsRequiredPlayerModel() {
    return SceneTypeExt::IsRequiredPlayerModel(SceneHelper::GetActiveSceneType());
}

// --- Life

const auto& CommonHud::Answers() {
    static const std::pair<MessageText, void (CommonHud::*)(P, P)> answers[]{
        {MessageID::GUI::ShowText, &CommonHud::OnShowText},
        {MessageID::GUI::ShowStaticText, &CommonHud::OnShowStaticText},
        {MessageID::GUI::LanguageChanged, &CommonHud::OnLanguageChanged},
        {MessageID::ATM::Deposited, &CommonHud::OnDeposited},
        {MessageID::ATM::Withdrawed, &CommonHud::OnWithdrawn},
        {MessageID::Player::Died, &CommonHud::OnPlayerDied},
        {MessageID::Player::ExperienceGained, &CommonHud::OnExperienceGained},
        {MessageID::Player::LevelUp, &CommonHud::OnLevelUp},
        {MessageID::PlayerSkillLevelUp::HairDresser, &CommonHud::OnHairDresserLevelUp},
        {MessageID::Dog::LevelUp, &CommonHud::OnDogLevelUp},
        {MessageID::Player::VehicleEnter, &CommonHud::OnVehicleEnter},
        {MessageID::Player::VehicleLeave, &CommonHud::OnVehicleLeave},
    };
    return answers;
}

void CommonHud::OnInitialize() {
    Sceneling()->SetParent(engine::Canvas::Of(Sceneling())->Sceneling(), false); // over all screens
    hudText = frontend->GetGUIBehaviour<HUDText>();
    hudStaticText = frontend->GetGUIBehaviour<HUDStaticText>();
    hudLevelUp = frontend->GetGUIBehaviour<HUDLevelUp>();
    hudHitIndicator = frontend->GetGUIBehaviour<HUDHitIndicator>();
    if (hudLevelUp) hudLevelUp->Sceneling()->SetActive(false);

    playerSave = &frontend->Scene()->Saves()->playerSave;
    playerSave->Score.PropertySavedEvent.AddUnique(this, &CommonHud::Score_PropertySaved);
    playerSave->JxcoinsQuantity.PropertySavedEvent.AddUnique(this, &CommonHud::JxcoinsQuantity_PropertySaved);
    lastMoney = playerSave->Score.Value();
    lastJxCoins = playerSave->JxcoinsQuantity.Value();
    lastLevel = toldLevel = ExperienceManager::GetLevelFromExperience(playerSave->Experience.Value()) + 1;
    for (const auto& [id, answer] : Answers()) ServiceLocator::SubscribeMessage(id, this, answer);
}

void CommonHud::OnRun() {
    if (!IsRequiredPlayerModel()) return;
    ServiceLocator::SubscribeMessage(MessageID::Player::Spawned, this, &CommonHud::OnPlayerSpawned);
    AttachHero(frontend->GameplayDirector()->Player());
}

void CommonHud::OnUpdate(float) {
    constexpr float AboveTheAim = 0.37f;
    const auto views = frontend->ViewsManager();
    const auto view = views ? views->GetActiveView() : nullptr;
    const float lowest = IsGameOver() ? 0 : view && view->IsGameplayView() ? AboveTheAim : 1;
    TopCentreItem::Arrange(engine::Canvas::Of(Sceneling())->ScaleFactor(), lowest);
    ShowNewLevel();
    const auto tutorials = ServiceLocator::Get<ITutorialDialog>(false);
    const auto quests = ServiceLocator::Get<QuestManager>(false);
    const bool isCalled = quests && quests->IsResultCalledIn(); // one after the other
    if (view && !openedSkills.empty())
        NameOpenedSkills(view->IsGameplayView() && !isCalled && !(tutorials && tutorials->IsDialogVisible()),
                         view->GetViewType() == PanelType::Skills);
}

/// A level often comes with a quest's end, whose screen would hide them.
void CommonHud::NameOpenedSkills(bool isPlaying, bool areSeen) {
    constexpr float Duration = 7, Read = 3; // seconds
    if (isPlaying) {
        if (namedFor == 0) hudStaticText->Show(openedSkills, Duration);
        namedFor += engine::Time::UnscaledDelta();
    } else if (namedFor > 0) {
        hudStaticText->Show({}, 0);
    }
    if (areSeen || namedFor >= (isPlaying ? Duration : Read)) {
        openedSkills.clear();
        toldLevel = lastLevel;
    }
    if (!isPlaying || openedSkills.empty()) namedFor = 0;
}

void CommonHud::OnDeinitialize() {
    playerSave->Score.PropertySavedEvent.Remove(this, &CommonHud::Score_PropertySaved);
    playerSave->JxcoinsQuantity.PropertySavedEvent.Remove(this, &CommonHud::JxcoinsQuantity_PropertySaved);
    if (IsRequiredPlayerModel()) {
        if (const auto director = frontend->GameplayDirector()) DetachHero(director->Player());
        ServiceLocator::UnsubscribeMessage(MessageID::Player::Spawned, this, &CommonHud::OnPlayerSpawned);
    }
    for (const auto& [id, answer] : Answers()) ServiceLocator::UnsubscribeMessage(id, this, answer);
}

void CommonHud::AttachHero(const Ref<PlayerAgent>& hero) {
    if (!hero) return;
    if (const auto collector = hero->FindComponent<ItemsCollector>())
        collector->OnItemCollected.AddUnique(this, &CommonHud::OnItemCollected);
    if (const auto health = hero->FindComponent<Health>()) health->OnDamage().AddUnique(this, &CommonHud::OnDamage);
}

void CommonHud::DetachHero(const Ref<PlayerAgent>& hero) {
    if (!hero) return;
    if (const auto collector = hero->FindComponent<ItemsCollector>())
        collector->OnItemCollected.Remove(this, &CommonHud::OnItemCollected);
    if (const auto health = hero->FindComponent<Health>()) health->OnDamage().Remove(this, &CommonHud::OnDamage);
}

// --- What happens

void CommonHud::OnShowText(P, P data) {
    if (hudText) hudText->AddRow(data.ValueOr<std::string>({}), Color::White);
}

void CommonHud::OnShowStaticText(P, P data) {
    if (hudStaticText) hudStaticText->Show(data.ValueOr<std::string>({}), 5);
}

/// Advice to the living.
void CommonHud::OnPlayerDied(P, P) {
    if (hudStaticText) hudStaticText->Show({}, 0);
}

/// What is on the screen is in the old one.
void CommonHud::OnLanguageChanged(P, P) {
    if (hudText) hudText->Clear();
    if (hudStaticText) hudStaticText->Show({}, 0);
}

/// The result's window names the quest's rewards itself. Experience comes in two parts.
static bool IsOfQuest(int amount, int (QuestManager::*reward)() const) {
    const auto quests = ServiceLocator::Get<QuestManager>(false);
    const auto quest = quests ? quests->CurrentQuest() : nullptr;
    return quest && quest->IsFinished() && quests->Outcome().empty() && amount <= ((*quests).*reward)();
}

void CommonHud::OnExperienceGained(P, P data) {
    if (IsOfQuest(data.ValueOr(0), &QuestManager::GetCurrentQuestExperience)) return;
    if (hudText) hudText->AddSum(data.ValueOr(0), "+{0:N0} XP", Green);
}

void CommonHud::OnLevelUp(P, P data) {
    untilNewLevel = 0.1f; // the screen of a quest's result opens meanwhile, and hides what is shown before
    ShowOpenedSkills(toldLevel, lastLevel = data.ValueOr(0) + 1);
}

void CommonHud::ShowNewLevel() {
    constexpr int NewLevelText = 4109;
    if (untilNewLevel <= 0 || IsMenuShown() || (untilNewLevel -= engine::Time::Delta()) > 0) return;
    if (hudText && openedSkills.empty()) // else these are named with the level
        hudText->AddRow(LocalizationManager::GetLocalizedText(NewLevelText));
}

void CommonHud::ShowOpenedSkills(int fromLevel, int toLevel) {
    constexpr int OpensText = 64122;
    std::string names;
    for (const SkillPresetData& preset : frontend->GameplayDirector()->GameConfig()->Skills().skills) {
        const auto skill = SettingsManager::SkillSettings()->Find(preset.skillID);
        if (!skill || skill->RequiredLevel() <= fromLevel || skill->RequiredLevel() > toLevel) continue;
        names += (names.empty() ? "" : ", ") + LocalizationManager::GetLocalizedText(skill->NameID());
    }
    if (!hudStaticText || names.empty()) return;
    openedSkills = engine::Format(LocalizationManager::GetLocalizedText(OpensText), toLevel,
                                  "<color=#f7b342>" + names + "</color>");
    namedFor = 0;
}

void CommonHud::OnHairDresserLevelUp(P, P data) {
    if (const auto context = data.As<HUDLevelUpDataContext>(); context && hudLevelUp) hudLevelUp->Show(context->Name);
}

void CommonHud::OnDogLevelUp(P sender, P) {
    if (const auto dog = sender.As<Dog>(); dog && hudLevelUp) hudLevelUp->Show(dog->DisplayName());
}

void CommonHud::OnVehicleEnter(P, P data) {
    OnVehicleLeave({}, {});
    vehicle = data.As<VehicleComponents>();
    if (vehicle && vehicle->health) vehicle->health->OnDamage().AddUnique(this, &CommonHud::OnDamage);
}

/// The message does not say which vehicle he has left.
void CommonHud::OnVehicleLeave(P, P) {
    if (vehicle && vehicle->health) vehicle->health->OnDamage().Remove(this, &CommonHud::OnDamage);
    vehicle = {};
}

void CommonHud::OnPlayerSpawned(P sender, P) {
    DetachHero(sender.As<PlayerAgent>());
    AttachHero(sender.As<PlayerAgent>());
}

void CommonHud::OnItemCollected(const Ref<CollectableItem>& item) {
    if (item->NameID() != 0 && hudText)
        hudText->AddRow("+ " + LocalizationManager::GetLocalizedText(item->NameID()), Green);
}

void CommonHud::OnDamage(float, DamageTypes, const Ref<engine::Sceneling>& aggressor) {
    if (hudHitIndicator) hudHitIndicator->Show(aggressor);
}

void CommonHud::Score_PropertySaved() { ShowChange(CurrencyType::GameMoney, lastMoney, playerSave->Score.Value()); }
void CommonHud::JxcoinsQuantity_PropertySaved() {
    ShowChange(CurrencyType::Jx_Coin, lastJxCoins, playerSave->JxcoinsQuantity.Value());
}

void CommonHud::OnDeposited(P, P data) { ShowTransfer(78157, data.ValueOr(0)); }
void CommonHud::OnWithdrawn(P, P data) { ShowTransfer(78158, data.ValueOr(0)); }

void CommonHud::ShowTransfer(int textID, int amount) {
    lastMoney = playerSave->Score.Value(); // neither gained nor lost
    if (!hudText || amount == 0) return;
    hudText->AddRow(engine::Format(LocalizationManager::GetLocalizedText(textID),
                                   GetFormatWithSymbol(CurrencyType::GameMoney, amount)));
}

void CommonHud::ShowChange(CurrencyType type, int& last, int now) {
    const int change = now - std::exchange(last, now);
    if (change > 0 && SceneHelper::GetActiveSceneType() == SceneType::LootScene) return; // the prizes name themselves
    const auto hero = frontend->GameplayDirector() ? frontend->GameplayDirector()->Player() : nullptr;
    if (change < 0 && hero && !hero->IsAlive()) return; // the doctor's bill says it
    if (type == CurrencyType::GameMoney && IsOfQuest(change, &QuestManager::GetCurrentQuestReward)) return;
    if (change != 0 && hudText)
        hudText->AddRow(change > 0 ? GetPlusFormat(type, change) : GetMinusFormat(type, -change));
}

}
