#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class CrimeManager final : public GameplayManager {
    ENGINE_TYPE(CrimeManager)
public:
    void SetCrime(float newCrimeValue);
    float CriminalityValue() const;
    void SetBusted(bool busted);
    bool Busted() const;
    /// Nobody looks for the hero any more.
    void ResetStates();

    int starCount = 0;
    float starProgress = 0;    ///< towards the next star
    float maxCrime = 5;
};

}
