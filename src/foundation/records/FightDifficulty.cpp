/*
 * Names the values of FightDifficulty; names and numbers must match the enum.
 */
#include "foundation/records/FightDifficulty.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::FightDifficulty) {
    type.values = {{"Easy", 0}, {"Moderate", 1}, {"Hard", 2}, {"Pro", 3}, {"Legendary", 4}};
}
