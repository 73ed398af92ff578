#pragma once
#include "activities/slots/SlotKit.h"

namespace App::Slots {

/// MT19937 with a linear congruential seeding.
class RandomMT {
public:
    static constexpr int N = 624, M = 397;
    static constexpr uint32_t K = 0x9908B0DF, DEFAULT_SEED = 4357;

    explicit RandomMT(uint64_t seed = DEFAULT_SEED) { SeedMT(seed); }
    void SeedMT(uint64_t seed);
    uint32_t RandomInt();
    int RandomRange(int lo, int hi); ///< both ends included
    int RollDice(int faces, int count);
    bool HeadsOrTails() { return RandomRange(0, 1) != 0; }
    int D6(int count) { return RollDice(6, count); }
    int D8(int count) { return RollDice(8, count); }
    int D10(int count) { return RollDice(10, count); }
    int D12(int count) { return RollDice(12, count); }
    int D20(int count) { return RollDice(20, count); }
    int D25(int count) { return RollDice(25, count); }

private:
    std::array<uint32_t, N + 1> state{};
    int next = 0; ///< the state is twisted when this is 0
};

enum class RNGType { Velmo, MersenneTwister };

struct ReelData {
    List<int> symbOrder;
    int Length() const { return symbOrder.Count(); }
};

/// Draws a strip position for every reel.
class RNG {
public:
    RNG(RNGType type, List<ReelData> reels);
    void Update();
    const List<int>& GetRandSymbols() const { return randSymb; }

private:
    List<ReelData> reelsData;
    List<int> randSymb;
    std::optional<RandomMT> randomMT; ///< empty: the engine's generator draws
};

}
