/*
 * Turns finished haircuts into salon levels. LevelProvider picks or grows the settings of a level,
 * and LevelManager holds a copy of them beside the progress made. A CustomerCutted message adds to
 * that progress at once, while a ResultAccept message for a haircut reports it and moves on if
 * both goals are met. LoadLevel(true) has to come first, because it sets the player save that
 * Earn, Pay and SaveLevel work on.
 */
#include "activities/hairsalon/SalonLevels.h"
#include "activities/hairsalon/SaloonManager.h"
#include "activities/hairsalon/saves/HairDresserSaveEntity.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/HUDTexts.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/sound/CameraSounds.h"

ENGINE_DESCRIBE(App::HairDresser::LevelProvider) {
    ENGINE_FIELD(levels);
    ENGINE_FIELD(isTestEndLessLevel);
}
ENGINE_DESCRIBE(App::HairDresser::LevelManager) {
    ENGINE_FIELD(levelProvider);
    ENGINE_FIELD(customerRequirementProvider);
    ENGINE_FIELD(isEndGameOnLastLevel);
    ENGINE_FIELD(levelUpClip);
}

namespace App::HairDresser {

void LevelProvider::OnStartInitialize() {
    SetLastLevel();
    SalonPiece::OnStartInitialize();
}

// Marks the highest LevelID wherever it stands in the list: with 1, 3, 2 it is the 3. On equal
// numbers the earlier entry keeps the mark, and a number of 0 or less does not displace the first
// entry.
void LevelProvider::SetLastLevel() {
    LevelSettings* last = &levels.First();
    for (LevelSettings& level : levels)
        if (level.LevelID() > std::max(last->LevelID(), 0)) last = &level;
    last->SetLastLevel(true);
}

const LevelSettings& LevelProvider::GetLevel(int levelID, bool isEndGameOnLastLevel, bool isFirstLoad) {
    // GetNextLevel counts on from this number, so a visit that starts at level 4 asks for 5 next.
    if (isFirstLoad) currentLevelID = levelID;
    if (isTestEndLessLevel) return GetEndLessLevel(levelID, levels.First());
    if (const auto* found = levels.Find([&](const LevelSettings& level) { return level.LevelID() == levelID; }))
        return *found;
    // No entry has this number: the last one in the list either serves as it is or becomes the
    // base to grow from.
    return isEndGameOnLastLevel ? levels.Last() : GetEndLessLevel(levelID, levels.Last());
}

const LevelSettings& LevelProvider::GetEndLessLevel(int levelID, LevelSettings& base) {
    if (base.LevelID() == levelID) return base;
    constexpr int Ceiling = 1'000'000'000; // keeps a very high saved level from overflowing
    // Adds a fifth, cut to a whole number: 100 becomes 120, then 144, while values from 0 to 4
    // stay as they are. From the ceiling the sum reaches 1.2 billion, which still fits a 32-bit
    // int before it is cut back.
    const auto grow = [](int& value) { value = std::min(value + int(float(value) * 0.2f), int(Ceiling)); };
    int costs = base.RequiredCosts(), experience = base.RequiredExperience();
    // From base 10 to level 12 this runs twice, for 10 and 11.
    for (int id = base.LevelID(); id < levelID; ++id) {
        grow(costs);
        grow(experience);
    }
    base.SetEndlessLevel(levelID, costs, experience, ServiceLocator::Get<SaloonManager>()->SaloonMaxCustomersCount());
    return base;
}

void LevelManager::OnStartInitialize() {
    SalonPiece::OnStartInitialize();
    sounds = ServiceLocator::Get<CameraSounds>();
    ServiceLocator::SubscribeMessage(MessageID::HairDressing::CustomerCutted, this,
                                     [this](const engine::Payload&, const engine::Payload& data) {
                                         if (const auto result = data.As<ResultViewDataContext>())
                                             Earn(result->RewardMoney, result->Experience, result->PrivateBonus);
                                     });
    ServiceLocator::SubscribeMessage(MessageID::HairDressing::ResultAccept, this, &LevelManager::OnAcceptResult);
}

void LevelManager::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::HairDressing::ResultAccept, this, &LevelManager::OnAcceptResult);
}

bool LevelManager::IsChildsInitialized() const {
    return levelProvider->IsOnStartInitialized() && customerRequirementProvider->IsOnStartInitialized();
}

void LevelManager::LoadLevel(bool isFirstLoad) {
    if (isFirstLoad) {
        playerSaveEntity = &m_GameplayDirector->Saves()->playerSave;
        // A save that still holds 0 starts at level 1.
        const int level = std::max(1, playerSaveEntity->HairDresserSaveEntityManager->Entity().LevelID.Value());
        SaveLevel(level);
        m_LevelSettings = levelProvider->GetLevel(level, isEndGameOnLastLevel, true);
    } else {
        m_LevelSettings = levelProvider->GetNextLevel(isEndGameOnLastLevel);
    }
    // Cleared before the messages go out, so that SendProgress below reports the new level as
    // empty.
    m_LevelProgress = {};
    ServiceLocator::SendMessage(MessageID::HairDressing::LoadLevel, this,
                                std::make_shared<Boxed<App::LevelSettings>>(m_LevelSettings));
    SendProgress();
}

void LevelManager::OnAcceptResult(const engine::Payload&, const engine::Payload& data) {
    if (data.As<CompletedGameResultDataContext>()) {
        ServiceLocator::SendMessage(MessageID::HairDressing::ExitGameOnCompleted, this);
    } else if (data.As<ResultViewDataContext>()) {
        // Earn has already counted this haircut; the new figures are sent out now, before
        // CheckLevel can reset them.
        SendProgress();
        CheckLevel();
    }
}

// Costs and experience count towards the level's goals, but the tip alone goes into the wallet.
void LevelManager::Earn(int costs, int experience, int tip) {
    m_LevelProgress.AddCostsEarnerd(costs);
    m_LevelProgress.AddLevelExp(experience);
    m_LevelProgress.Check(m_LevelSettings);
    // Now, for whoever quits before he closes the result.
    if (IsLevelComplete() && !IsEndGame()) SaveLevel(m_LevelSettings.LevelID() + 1);
    Pay(tip);
}

bool LevelManager::IsLevelComplete() const {
    return m_LevelProgress.Experience >= m_LevelSettings.RequiredExperience() &&
           m_LevelProgress.CostsEarned >= m_LevelSettings.RequiredCosts();
}

void LevelManager::CheckLevel() {
    if (!IsLevelComplete()) return;
    ShowLevelUp();
    if (IsEndGame())
        ServiceLocator::SendMessage(MessageID::HairDressing::GameCompleted, this);
    else
        LoadLevel(false);
    // After LoadLevel the settings are those of the new level, so its number is stored, the same
    // one that Earn saved ahead. At the end of the game they are unchanged and the final level
    // stays saved.
    SaveLevel(m_LevelSettings.LevelID());
}

void LevelManager::ShowLevelUp() {
    constexpr int NameTextID = 12001;
    // Built at the first level-up and reused, so the text is looked up once.
    if (!hudLevelUpDataContext)
        hudLevelUpDataContext =
            std::make_shared<HUDLevelUpDataContext>(LocalizationManager::GetLocalizedText(NameTextID));
    ServiceLocator::SendMessage(MessageID::PlayerSkillLevelUp::HairDresser, this, hudLevelUpDataContext);
    sounds->PlayOneShot(levelUpClip, 1);
}

void LevelManager::SendProgress() {
    // Receivers get a copy, which later haircuts do not change.
    ServiceLocator::SendMessage(MessageID::HairDressing::ProgressDataChange, this,
                                std::make_shared<Boxed<App::LevelProgress>>(m_LevelProgress));
}

void LevelManager::SaveLevel(int levelID) {
    HairDresserSaveEntity& save = playerSaveEntity->HairDresserSaveEntityManager->Entity();
    save.LevelID.SetValue(levelID);
    save.Save();
}

void LevelManager::Pay(int money) {
    // Zero or a negative amount leaves the wallet untouched.
    if (money > 0) CurrencyManager::Add(*playerSaveEntity, money, CurrencyType::GameMoney);
}

}
