/*
 * Keeps the experience in a save between 0 and 1,999,000,000.
 */
#include "player/progression/ExperienceManager.h"
#include "save/PlayerSaveEntity.h"

namespace App {

void ExperienceManager::CheckExperience(PlayerSaveEntity& playerSaveEntity) {
    constexpr int most = 1'999'000'000;
    IntSaveProperty& experience = playerSaveEntity.Experience;
    // A negative total counts as one that ran over, so -5 becomes 1,999,000,000 and not 0. A value
    // in range is not written.
    if (experience.Value() < 0 || experience.Value() > most) experience.SetValue(most);
}

}
