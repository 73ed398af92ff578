#pragma once
#include "engine/core/Payload.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "world/characters/AgentComponent.h"

namespace App {

class GameplayDirectorBase;
class PlayerSaveEntity;

/// What the hero does makes him experienced, and each level brings skill points. Levels are stored, sent and asked for
/// by their index from 0; players see the index + 1.
class ExperienceManager final : public SimpleAgentComponent<PlayerAgent> {
public:
    static constexpr int MAX_EXPERIENCE = PlayerSaveEntity::MaxExperience;

    int Experience() const;
    int Level() const; ///< as players see it
    /// Raised by the hero's bonus; nothing while he is not in the world.
    void AddCustomExperience(int xp) { AddExperience(xp, false); }
    /// For a success; `reward` is the quest's money.
    void AddQuestExperience(int reward);
    /// At least to that level, as players see it.
    void AddExperienceToReachLevel(int toLevel);

    /// Where there may be no hero: raised by the boosters that the player owns.
    static void AddExperience(const engine::Ref<GameplayDirectorBase>& gameplayDirector, const engine::Payload& sender,
                              int experience);
    static void AddItemBoughtExperience(const engine::Ref<GameplayDirectorBase>& gameplayDirector,
                                        const engine::Payload& sender, int price);
    /// Of a level as players see it.
    static int GetMinExperienceForLevel(int forLevel);
    /// An index; -1 below zero.
    static int GetLevelFromExperience(int gainedExperience);
    /// An overflowed value becomes the maximum.
    static void CheckExperience(PlayerSaveEntity& playerSaveEntity);

private:
    struct Bonuses {
        float experience, skillPoints;
    }; ///< as fractions

    void OnInitialize() override;
    void OnDeinitialize() override;
    void AddExperience(int experience, bool isFromQuestCompleted);
    static void Add(const engine::Ref<GameplayDirectorBase>& gameplayDirector, const engine::Payload& sender,
                    int experience, Bonuses bonuses, bool isFromQuestCompleted);
    static void AddAndSaveSkillPoints(const engine::Ref<GameplayDirectorBase>& gameplayDirector,
                                      const engine::Payload& sender, int newLevel, int currentLevel, float bonus,
                                      bool isFromQuestCompleted);

    void OnMoneySpent(const engine::Payload&, const engine::Payload& price);
    void OnMoneyEarned(const engine::Payload&, const engine::Payload& money);
    void OnAgentDied(const engine::Payload&, const engine::Payload& agent, const engine::Payload& killer);
};

}
