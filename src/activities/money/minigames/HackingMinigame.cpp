/*
 * Deals a row of different numbers and a grid that contains them, then checks picks against the
 * row from left to right. Matched slots become EMPTY_ITEM, so the first other slot is the next one
 * due. A wrong pick only shortens TimeLimit; Minigame::Update turns that into a failure.
 */
#include "activities/money/minigames/HackingMinigame.h"

#include "foundation/util/extensions/CollectionExtensions.h"

namespace App {

void HackingMinigame::OnStart(const Config&) {
    Solutions.Clear();
    for (int value = 1; value <= config.MaxSolutionsLegth; ++value) Solutions.Add(value);
    CollectionExtensions::Shuffle(Solutions);
    Puzzle.Clear();
    // Reads the first MaxPuzzleLength solutions, so there must be at least that many.
    for (int i = 0; i < config.MaxPuzzleLength; ++i) Puzzle.Add(Solutions[size_t(i)]);
    CollectionExtensions::Shuffle(Puzzle);
    CollectionExtensions::Shuffle(Solutions); // so that the grid does not give the row away
}

HackingMinigame::ItemData HackingMinigame::GetFirstItemInSequnce() const {
    for (int i = 0; i < Puzzle.Count(); ++i)
        if (Puzzle[size_t(i)] != EMPTY_ITEM) return {i, Puzzle[size_t(i)]};
    return {};
}

bool HackingMinigame::PickItem(int value) {
    if (Result != MinigameResult::None) return false;
    const ItemData next = GetFirstItemInSequnce();
    if (value != next.Value) {
        TimeLimit -= config.TimePenalty;
        return false;
    }
    RemoveSequenceItem(next.Index);
    if (next.Index == Puzzle.Count() - 1) Result = MinigameResult::Completed;
    return true;
}

}
