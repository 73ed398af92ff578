/*
 * Draws one random strip position per reel, from a Mersenne Twister kept here or from the engine's
 * generator, as the constructor's type decides. The twister renews its whole table once every 624
 * draws and hands out one scrambled word at a time.
 */
#include "activities/slots/machine/SlotRandom.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"

#include <ranges>

ENGINE_DESCRIBE_ENUM(App::Slots::RNGType) { type.values = {{"Velmo", 0}, {"MersenneTwister", 1}}; }

namespace App::Slots {

void RandomMT::SeedMT(uint64_t seed) {
    // An odd start times an odd factor stays odd, so the fill can't collapse to zero; seeds 2 and
    // 3 give the same sequence.
    uint64_t x = seed | 1;
    for (uint32_t& word : state | std::views::reverse) word = uint32_t(x *= 69069);
    next = 0;
}

uint32_t RandomMT::RandomInt() {
    for (size_t i = 0; next == 0 && i < N; ++i) {
        const uint32_t mixed = (state[i] & 0x80000000) | (state[(i + 1) % N] & 0x7FFFFFFF);
        state[i] = state[(i + M) % N] ^ (mixed >> 1) ^ (mixed & 1 ? K : 0);
    }
    uint32_t y = state[size_t(next)];
    next = (next + 1) % N;
    y ^= y >> 11;
    y ^= (y << 7) & 0x9D2C5680;
    y ^= (y << 15) & 0xEFC60000;
    return y ^ (y >> 18);
}

int RandomMT::RandomRange(int lo, int hi) {
    // The remainder takes the draw's sign, hence the abs: -7 for 1..6 leaves -1 and gives 2.
    return hi < lo ? lo : lo + int(std::abs(int32_t(RandomInt()) % (int64_t(hi) - lo + 1)));
}

int RandomMT::RollDice(int faces, int count) {
    int sum = 0;
    for (int die = 0; die < count; ++die) sum += RandomRange(1, faces);
    return sum;
}

RNG::RNG(RNGType type, List<ReelData> reels) : reelsData(std::move(reels)), randSymb(reelsData.size()) {
    if (type == RNGType::MersenneTwister) randomMT.emplace();
}

void RNG::Update() {
    for (size_t i = 0; i < reelsData.size(); ++i) {
        const int length = reelsData[i].Length();
        randSymb[i] = randomMT ? randomMT->RandomRange(0, length - 1) : engine::Random::Range(0, length);
    }
}

}
