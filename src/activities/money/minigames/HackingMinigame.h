#pragma once
#include "activities/money/minigames/Minigame.h"

namespace App {

struct HackingConfig : Config {
    int MaxPuzzleLength = 0; ///< at most `MaxSolutionsLegth`
    int MaxSolutionsLegth = 0;
    float TimePenalty = 0; ///< seconds for a wrong pick
};

/// A row of symbols that has to be picked from a grid, left to right.
class HackingMinigame final : public Minigame {
public:
    static constexpr int EMPTY_ITEM = 0; ///< a matched slot
    struct ItemData {
        int Index = 0, Value = 0;
    };

    void Start(const HackingConfig& hackingConfig) { config = hackingConfig, Minigame::Start(config); }
    /// True for a right pick.
    bool PickItem(int value);
    ItemData GetFirstItemInSequnce() const;
    void RemoveSequenceItem(int index) { Puzzle[size_t(index)] = EMPTY_ITEM; }

    engine::List<int> Solutions, Puzzle;

private:
    void OnStart(const Config&) override;

    HackingConfig config;
};

}
