/*
 * Matches rows of symbols against the pay tables, widens pay lines with their wild variants and
 * counts through combinations. An entry is first fitted to the number of reels by `ClampLine`;
 * `GetWildLines` then derives copies in which the wild replaces some of the symbols.
 * `FindBestPayLine` compares plain ids, so wilds win only through those copies. `ComboCounterT`
 * stands apart and serves both the generated lines and the payout analysis.
 */
#include "activities/slots/machine/PayLine.h"
#include "activities/slots/SuitsSlotLocalization.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Slots::SlotIcon) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(iconSprite);
    ENGINE_FIELD(iconBlur);
    ENGINE_FIELD(useWildSubstitute);
    ENGINE_FIELD(privateWinBehaviors);
}
ENGINE_DESCRIBE(App::Slots::SlotPrize) {
    ENGINE_FIELD(pay);
    ENGINE_FIELD(freeSpins);
    ENGINE_FIELD(payMult);
    ENGINE_FIELD(freeSpinsMult);
}
ENGINE_DESCRIBE(App::Slots::PayLine) {
    ENGINE_FIELD(line);
    ENGINE_FIELD(LineEvent);
}
ENGINE_DESCRIBE(App::Slots::ScatterPay) {
    ENGINE_FIELD(scattersCount);
    ENGINE_FIELD(WinEvent);
}
ENGINE_DESCRIBE_ENUM(App::Slots::JackPotType) { type.values = {{"None", 0}, {"Mini", 1}, {"Maxi", 2}, {"Mega", 3}}; }
ENGINE_DESCRIBE_ENUM(App::Slots::JackPotIncType) { type.values = {{"Const", 0}, {"Percent", 1}}; }

namespace App::Slots {

// Cuts the line to the reels and fills it up again with `Any`, so the length ends at `maxLength`:
// {4, 4, 4, 2, 2} on three reels becomes {4, 4, 4, Any, Any}.
void PayLine::ClampLine(int reels) {
    line.Resize(size_t(std::min({line.Count(), reels, maxLength})));
    while (line.Count() < maxLength) line.Add(Any);
}

// Entries beyond the given symbols are ignored, but a line shorter than the symbols never matches.
bool PayLine::Matches(const List<int>& symbols) const {
    if (line.size() < symbols.size()) return false;
    for (size_t i = 0; i < symbols.size(); ++i)
        if (line[i] != Any && line[i] != symbols[i]) return false;
    return true;
}

List<int> PayLine::GetPositionsForWild(const WildRule& rule) const {
    List<int> positions;
    bool skipsNext = !rule.useWildInFirstPosition;
    for (int i = 0; i < std::min(rule.reels, line.Count()); ++i) {
        const int symbol = line[size_t(i)];
        // The order of the tests matters: `skipsNext` is used up only by a symbol that is neither
        // `Any` nor the wild. With the first position barred, {Any, 4, 4, 4, Any} yields positions
        // 2 and 3, provided symbol 4 allows the wild.
        if (symbol == Any || symbol == rule.wild_id || std::exchange(skipsNext, false)) continue;
        if (rule.icons[size_t(symbol)].useWildSubstitute) positions.Add(i);
    }
    return positions;
}

List<PayLine> PayLine::GetWildLines(const WildRule& rule) const {
    const List<int> positions = GetPositionsForWild(rule);
    // If the wild may also take the first position, at least one candidate must keep its own
    // symbol, or the line would lose what it pays for. Three candidates then give 6 variants
    // instead of 7.
    const int count = positions.Count(), mostWilds = rule.useWildInFirstPosition ? count - 1 : count;
    List<PayLine> variants;
    for (unsigned subset = 1; subset < 1u << count; ++subset) {
        if (std::popcount(subset) > mostWilds) continue;
        PayLine& variant = variants.Add(*this);
        variant.freeSpinsMult = 1;
        // The highest bit stands for the leftmost position. With positions {1, 2}, subset 1 puts
        // the wild at 2, subset 2 at 1, and subset 3 at both.
        for (int i = 0; i < count; ++i)
            if (subset >> (count - 1 - i) & 1) variant.line[size_t(positions[size_t(i)])] = rule.wild_id;
    }
    return variants;
}

List<std::string> PayLine::Names(const List<SlotIcon>& symbols, int length) const {
    List<std::string> names;
    for (int i = 0; i < std::min(length, line.Count()); ++i) {
        const int id = line[size_t(i)];
        const bool isNamed = id != Any && symbols[size_t(id)].iconSprite;
        names.Add(isNamed ? symbols[size_t(id)].name : SuitsSlotLocalization::Instance->any);
    }
    return names;
}

std::string PayLine::ToString(const List<SlotIcon>& symbols, int length) const {
    return Joined(Names(symbols, length), ";");
}

void PayTable::Rebuild() {
    for (PayLine& entry : payLines) entry.ClampLine(reelsCount);
}

std::string WinData::ToString() const {
    return engine::FormatFixed("symbols: {0}; pay: {1}; freeSpins: {2}; payMult: {3}; freeSpinsMult: {4}",
                               symbols.Count(), pay, freeSpins, payMult, freeSpinsMult);
}

// On a tie the earlier entry stays. The pointer leads into `table`, so it must not be kept past a
// change to that list.
const PayLine* FindBestPayLine(const List<PayLine>& table, const List<int>& symbols) {
    const PayLine* best = nullptr;
    for (const PayLine& entry : table)
        if (entry.Matches(symbols) && (!best || entry.pay > best->pay || entry.freeSpins > best->freeSpins))
            best = &entry;
    return best;
}

// Among entries with the same count the last one is taken. Without scatters nothing is found, even
// if an entry asks for zero.
const ScatterPay* FindScatterPay(const List<ScatterPay>& table, int scatters) {
    const ScatterPay* found = nullptr;
    for (const ScatterPay& entry : table)
        if (scatters >= 1 && entry.scattersCount == scatters) found = &entry;
    return found;
}

int64_t ComboCounterT::Total() const {
    // No counts at all means no combinations, not the single one that an empty product would give.
    int64_t total = m_Counts.IsEmpty() ? 0 : 1;
    for (const int count : m_Counts) total *= count;
    return total;
}

// The first call sets all indices to zero, so callers advance before they read. Counts {2, 3} give
// 00, 01, 02, 10, 11, 12 and then false. By then the indices have wrapped to zero and a further
// call would start again at 01, so stop at the first false.
bool ComboCounterT::NextCombo() {
    if (m_Combo.IsEmpty()) {
        if (Total() > 0) m_Combo.Resize(m_Counts.size());
        return !m_Combo.IsEmpty();
    }
    size_t digit = m_Counts.size();
    // A digit that reaches its count returns to zero and carries to the left, as in 02 to 10.
    // Running out of digits means the last combination has passed.
    for (; digit > 0 && ++m_Combo[digit - 1] == m_Counts[digit - 1]; --digit) m_Combo[digit - 1] = 0;
    return digit > 0;
}

}
