/*
 * Turns spent and earned money, kills and quests into experience, and experience into levels and
 * skill points. The message handlers and quest rewards convert their amounts by the settings and
 * go through the hero's own AddExperience, which reads the bonuses from his attributes. The static
 * overload reads them from the boosters instead, and both meet in Add. Add saves the new sum, and
 * if the level index has risen, AddAndSaveSkillPoints pays out the points and reports the level.
 */
#include "world/player/progression/ExperienceManager.h"
#include "engine/core/Log.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/LeaderboardService.h"
#include "foundation/services/analytics/AnalyticsUtils.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/util/time/MathHelper.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/progression/Booster.h"

namespace App {

using engine::Payload, engine::Ref;

static const ExperienceSettings& Settings() { return SettingsManager::GameSettings()->PlayerExpSettings; }

// --- Levels: each takes one step more than the one before

static int64_t Step() { return std::max(1, Settings().ExpPerLevel); }

// With a step of 100, level 4 as players see it has index 3 and needs 100 * (3 * 4 / 2) = 600.
// Level 1 needs 0, and lower arguments are treated like it. The product is formed in 64 bits and
// capped at the largest int.
int ExperienceManager::GetMinExperienceForLevel(int forLevel) {
    const int64_t level = std::max(0, forLevel - 1);
    return int(std::min<int64_t>(Step() * (level * (level + 1) / 2), std::numeric_limits<int>::max()));
}

// Solves the sum n * (n + 1) / 2 for n and rounds down. With a step of 100, 600 gives 6 whole
// steps, sqrt(49) = 7 and index 3; 599 gives 5 steps, sqrt(41) = 6.4 and index 2. Step() is at
// least 1, so the division holds even if the setting is 0.
int ExperienceManager::GetLevelFromExperience(int gainedExperience) {
    if (gainedExperience < 0) return -1;
    return int((std::sqrt(8.0 * double(gainedExperience / Step()) + 1) - 1) / 2);
}

int ExperienceManager::Experience() const { return owner->Saves()->Experience.Value(); }
int ExperienceManager::Level() const { return GetLevelFromExperience(Experience()) + 1; }

// --- Grants

void ExperienceManager::CheckExperience(PlayerSaveEntity& playerSaveEntity) { playerSaveEntity.CheckExperience(); }

// The missing amount goes in before the bonus, so a bonus carries him past the threshold. With a
// step of 100 and 250 experience, level 4 lacks 350; a bonus of 0.5 makes that 525 and leaves him
// at 775. A target below his present experience changes nothing.
void ExperienceManager::AddExperienceToReachLevel(int toLevel) {
    const int needed = GetMinExperienceForLevel(toLevel) - Experience();
    if (needed >= 0) AddCustomExperience(needed);
}

void ExperienceManager::AddExperience(int experience, bool isFromQuestCompleted) {
    if (!owner) return engine::Log::Error("Owner is NULL! This should not happen!");
    // A grant that arrives while the hero is inactive is dropped without a log entry and is not
    // made up for later.
    if (!owner->Sceneling()->IsActive()) return;
    if (!owner->Saves()) return engine::Log::Error("Owner.Saves is NULL! This should not happen!");
    Add(owner->GameplayDirector(), this, experience,
        {AgentExtensions::GetAttributeValuePercentual(owner, AttributeType::ExperienceBonus),
         AgentExtensions::GetAttributeValuePercentual(owner, AttributeType::SkillPointBonus)},
        isFromQuestCompleted);
}

// Uses the director's save and does not ask for a hero or whether he is active. The director must
// not be null. A level reached this way is reported as not coming from a quest.
void ExperienceManager::AddExperience(const Ref<GameplayDirectorBase>& gameplayDirector, const Payload& sender,
                                      int experience) {
    PlayerSaveEntity& save = gameplayDirector->Saves()->playerSave;
    const IGameConfig& config = *gameplayDirector->GameConfig();
    Add(gameplayDirector, sender, experience,
        {BoosterManagerHelper::FindAttributeValue(config, save, AttributeType::ExperienceBonus),
         BoosterManagerHelper::FindAttributeValue(config, save, AttributeType::SkillPointBonus)},
        false);
}

void ExperienceManager::AddItemBoughtExperience(const Ref<GameplayDirectorBase>& gameplayDirector,
                                                const Payload& sender, int price) {
    AddExperience(gameplayDirector, sender, MathHelper::Truncate(float(price) * Settings().ExpPerOneMoneySpent));
}

void ExperienceManager::Add(const Ref<GameplayDirectorBase>& gameplayDirector, const Payload& sender, int experience,
                            Bonuses bonuses, bool isFromQuestCompleted) {
    IntSaveProperty& saved = gameplayDirector->Saves()->playerSave.Experience;
    // Has to be read before the new value is set, as the comparison below is the only sign of a
    // level gained.
    const int level = GetLevelFromExperience(saved.Value());
    // The bonus is cut to a whole number by itself: 15 with 0.25 adds 3 instead of 3.75 and gives
    // 18.
    const int gained = MathHelper::Truncate(double(experience) + std::trunc(float(experience) * bonuses.experience));
    // Added in 64 bits, so that a sum beyond int is held at MAX_EXPERIENCE instead of overflowing.
    saved.SetValue(int(std::clamp<int64_t>(int64_t(saved.Value()) + gained, 0, MAX_EXPERIENCE)));
    saved.Save();
    if (gained != 0) ServiceLocator::SendMessage(MessageID::Player::ExperienceGained, sender, gained);
    const int newLevel = GetLevelFromExperience(saved.Value());
    // A loss of experience takes no skill points back, and several levels gained at once are
    // settled in one call.
    if (newLevel > level)
        AddAndSaveSkillPoints(gameplayDirector, sender, newLevel, level, bonuses.skillPoints, isFromQuestCompleted);
}

void ExperienceManager::AddAndSaveSkillPoints(const Ref<GameplayDirectorBase>& gameplayDirector, const Payload& sender,
                                              int newLevel, int currentLevel, float bonus, bool isFromQuestCompleted) {
    PlayerSaveEntity& save = gameplayDirector->Saves()->playerSave;
    const int perLevel = Settings().SkillPointsPerLevel;
    // Rounded for each level and not for the whole rise: 3 points with a bonus of 0.25 give no
    // extra point, however many levels are gained.
    const int extra = MathHelper::Truncate(float(perLevel) * bonus);
    // From index 1 to 3 with 2 points per level and a bonus of 0.5, `extra` is 1 and the player
    // gets 2 * 3 = 6 points. The 2 that came from the bonus are also counted in
    // SkillPointsFromBooster, because SkillsManager::ResetSkills works out the regular ones from
    // the level alone.
    save.SkillPoints.SetValue(save.SkillPoints.Value() + (newLevel - currentLevel) * (perLevel + extra));
    save.SkillPoints.Save();
    save.SkillPointsFromBooster.SetValue(save.SkillPointsFromBooster.Value() + (newLevel - currentLevel) * extra);
    save.SkillPointsFromBooster.Save();
    ServiceLocator::SendMessage(MessageID::Player::LevelUp, sender, newLevel);
    AnalyticsUtils::LevelUpAnalytics(newLevel, gameplayDirector);
    LeaderboardService::SubmitScore(newLevel + 1); // as he sees it
    // Also sent when the first grant jumps over several levels, since only the index before it
    // counts.
    if (currentLevel == 0) ServiceLocator::SendMessage(MessageID::Player::FirstLevelUp, sender, isFromQuestCompleted);
}

// --- What brings experience

void ExperienceManager::OnInitialize() {
    for (const engine::Name id : {MessageID::Shop::ItemBought, MessageID::Shop::ItemUpgraded})
        ServiceLocator::SubscribeMessage(id, this, &ExperienceManager::OnMoneySpent);
    for (const engine::Name id : {MessageID::Job::Completed, MessageID::Reward::HackingRewardGained})
        ServiceLocator::SubscribeMessage(id, this, &ExperienceManager::OnMoneyEarned);
    ServiceLocator::SubscribeMessage(MessageID::Agent::Died, this, &ExperienceManager::OnAgentDied);
}

// Mirrors OnInitialize pair by pair; a message added there has to be removed here too, or it would
// still be bound to this component.
void ExperienceManager::OnDeinitialize() {
    for (const engine::Name id : {MessageID::Shop::ItemBought, MessageID::Shop::ItemUpgraded})
        ServiceLocator::UnsubscribeMessage(id, this, &ExperienceManager::OnMoneySpent);
    for (const engine::Name id : {MessageID::Job::Completed, MessageID::Reward::HackingRewardGained})
        ServiceLocator::UnsubscribeMessage(id, this, &ExperienceManager::OnMoneyEarned);
    ServiceLocator::UnsubscribeMessage(MessageID::Agent::Died, this, &ExperienceManager::OnAgentDied);
}

// A payload that holds no int is ignored. The bonus is not applied here but later in Add, on the
// truncated amount.
void ExperienceManager::OnMoneySpent(const Payload&, const Payload& price) {
    if (const auto amount = price.Value<int>())
        AddExperience(MathHelper::Truncate(float(*amount) * Settings().ExpPerOneMoneySpent), false);
}

void ExperienceManager::OnMoneyEarned(const Payload&, const Payload& money) {
    if (const auto amount = money.Value<int>())
        AddExperience(MathHelper::Truncate(float(*amount) * Settings().ExpPerOneMoneyEarned), false);
}

// Uses the rate for earned money. The `true` travels through Add down to the FirstLevelUp message.
void ExperienceManager::AddQuestExperience(int reward) {
    AddExperience(MathHelper::Truncate(float(reward) * Settings().ExpPerOneMoneyEarned), true);
}

// The victim is compared as an agent, the killer by his scene object. The hero's own death brings
// nothing, even if he caused it himself.
void ExperienceManager::OnAgentDied(const Payload&, const Payload& agent, const Payload& killer) {
    if (agent.As<Agent>() != owner && killer.As<engine::Sceneling>() == owner->Sceneling())
        AddExperience(MathHelper::Truncate(Settings().ExpPerKill), false);
}

}
