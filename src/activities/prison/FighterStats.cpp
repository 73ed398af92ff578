/*
 * Rolls, maximises and prints the stat levels. One table ties each level to its maximum and its
 * text, and the three operations loop over it, so a new stat needs a row there to be included.
 */
#include "activities/prison/FighterStats.h"
#include "engine/core/Text.h"
#include "engine/math/Random.h"
#include "foundation/app/localization/LocalizationManager.h"

namespace App {
namespace {

struct FighterStatRow {
    // A pointer to member, so that one shared table serves every FighterStats object through
    // this->*.
    int FighterStats::* level;
    int maximum, textID;
};

constexpr FighterStatRow FighterStatRows[] = {
    {&FighterStats::DAMAGE_LEVEL, FighterStats::MAX_DAMAGE, FighterStats::LOCALIZATION_ID_DAMAGE},
    {&FighterStats::SPEED_LEVEL, FighterStats::MAX_SPEED, FighterStats::LOCALIZATION_ID_SPEED},
    {&FighterStats::SPECIAL_ATTACKS_LEVEL, FighterStats::MAX_SPECIAL_ATTACKS,
     FighterStats::LOCALIZATION_ID_SPECIAL_ATTACKS},
    {&FighterStats::FIGHTING_SPEED_LEVEL, FighterStats::MAX_FIGHTING_SPEED,
     FighterStats::LOCALIZATION_ID_FIGHTING_SPEED},
    {&FighterStats::HEALTH_LEVEL, FighterStats::MAX_HEALTH, FighterStats::LOCALIZATION_ID_HEALTH}};

}

void FighterStats::GenerateRandomStats(FightDifficulty difficulty) {
    for (const auto& row : FighterStatRows) AssignStatRandomValue(this->*row.level, row.maximum, difficulty);
}

// Splits the range from 0 to 1 into four bands, one for each difficulty below Legendary, which
// gets the full maximum without a draw. A difficulty of value 1 draws between 0.25 and 0.5; a
// share of 0.35 with a maximum of 10 gives 3.5, cut to 3. Low shares can be cut to 0, which the
// clamp raises to 1.
void FighterStats::AssignStatRandomValue(int& level, int maxLevel, FightDifficulty difficulty) {
    constexpr float Band = 1.0f / (DifficultyCount - 1);
    const float low = float(difficulty) * Band;
    const float share = difficulty == FightDifficulty::Legendary ? 1 : engine::Random::Range(low, low + Band);
    level = std::clamp(int(share * float(maxLevel)), 1, maxLevel);
}

void FighterStats::SetMaxStats() {
    for (const auto& row : FighterStatRows) this->*row.level = row.maximum;
}

std::string FighterStats::GetDifficultyText() const {
    const int index = int(FighterDifficulty);
    // Values outside the known difficulties give an empty text instead of an unrelated one.
    if (index < 0 || index >= DifficultyCount) return {};
    return LocalizationManager::GetLocalizedText(LOCALIZATION_ID_EASY_DIFF + index);
}

std::string FighterStats::ToString() const {
    std::string lines;
    for (const auto& row : FighterStatRows)
        lines +=
            engine::Format(LocalizationManager::GetLocalizedText(row.textID), this->*row.level, row.maximum) + "\n";
    return lines;
}

}
