/*
 * Holds a fighter's stat levels as small whole numbers and turns them into the factors used in
 * combat. The levels are the stored state; the getters work out their results at each call, so a
 * changed level takes effect the next time it is read.
 */
#pragma once
#include "foundation/records/FightDifficulty.h"

namespace App {

/// Name, side and stat levels of one fighter of the prison's club.
struct FighterStats {
    static constexpr int MAX_DAMAGE = 7, MAX_SPEED = 5, MAX_SPECIAL_ATTACKS = 10, MAX_FIGHTING_SPEED = 5,
                         MAX_HEALTH = 7;
    // What one level is worth. At the maximum levels, damage comes to 1 + 7 * 0.06 = 1.42, speed
    // to 3, fighting speed to 2 and bonus health to 140.
    static constexpr float MULTIPLIER_DAMAGE = 0.06f, MULTIPLIER_SPEED = 0.6f, MULTIPLIER_FIGHTING_SPEED = 0.4f,
                           MULTIPLIER_HEALTH = 20;
    static constexpr int LOCALIZATION_ID_DAMAGE = 19217, LOCALIZATION_ID_SPEED = 19218,
                         LOCALIZATION_ID_SPECIAL_ATTACKS = 19219, LOCALIZATION_ID_FIGHTING_SPEED = 19220,
                         LOCALIZATION_ID_HEALTH = 19221;
    // Must stay consecutive and in the order of FightDifficulty, because GetDifficultyText adds
    // the difficulty's value to the first ID: value 2 gives 19242.
    static constexpr int LOCALIZATION_ID_EASY_DIFF = 19240, LOCALIZATION_ID_MODERATE_DIFF = 19241,
                         LOCALIZATION_ID_HARD_DIFF = 19242, LOCALIZATION_ID_PRO_DIFF = 19243,
                         LOCALIZATION_ID_LEGENDARY_DIFF = 19244;
    static constexpr int DifficultyCount = 5;

    // A factor around 1, unlike the other getters, which start from zero.
    float Damage() const { return 1 + float(DAMAGE_LEVEL) * MULTIPLIER_DAMAGE; }
    float Speed() const { return float(SPEED_LEVEL) * MULTIPLIER_SPEED; }
    int SpecialAttacks() const { return SPECIAL_ATTACKS_LEVEL; }
    float FightingSpeed() const { return float(FIGHTING_SPEED_LEVEL) * MULTIPLIER_FIGHTING_SPEED; }
    float BonusHealth() const { return float(HEALTH_LEVEL) * MULTIPLIER_HEALTH; }
    bool CanUseCombos() const { return FighterDifficulty != FightDifficulty::Easy; }
    std::string NameDificulty() const { return Name + " [" + GetDifficultyText() + "]"; }

    // Sets only the levels. FighterDifficulty is left alone, so the caller has to set it.
    void GenerateRandomStats(FightDifficulty difficulty);
    static void AssignStatRandomValue(int& level, int maxLevel, FightDifficulty difficulty);
    void SetMaxStats();
    std::string GetDifficultyText() const;
    /// One line for each stat.
    std::string ToString() const;

    int DAMAGE_LEVEL = MAX_DAMAGE, SPEED_LEVEL = MAX_SPEED, SPECIAL_ATTACKS_LEVEL = MAX_SPECIAL_ATTACKS,
        FIGHTING_SPEED_LEVEL = MAX_FIGHTING_SPEED, HEALTH_LEVEL = MAX_HEALTH; ///< from 1 to the stat's maximum
    bool LeftSide = true;
    FightDifficulty FighterDifficulty = FightDifficulty::Easy;
    std::string Name;
};

}
