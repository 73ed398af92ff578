#pragma once
#include "ai/machines/animals/AnimalEmotion.h"

namespace App {

class BreedAnimalSettingsItem;

/// The saved state of one farm animal.
class AnimalSaveEntity {
public:
    void Save();
    float GetSecondsToNextLevel(const BreedAnimalSettingsItem& settings) const;

    int level = 1;
    float hungerPercentage = 0; ///< 0..1
    AnimalEmotion currentEmotion = AnimalEmotion::Happy;
    bool isHungry = false;
};

}
