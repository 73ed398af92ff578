#pragma once
#include "activities/slots/SlotKit.h"

namespace App::Slots {

class SlotSymbol;

/// A symbol; its id is its index in the machine's list.
struct SlotIcon {
    ENGINE_RECORD(SlotIcon)
    std::string name;
    SpriteAsset iconSprite, iconBlur; ///< the blurred one may be missing
    bool useWildSubstitute = false;   ///< the wild may stand for it
    List<Held<Blueprint>> privateWinBehaviors;

    Held<Blueprint> GetWinBlueprint(const std::string& tag) const;
};

/// Names of `SlotEvents` operations that a win runs.
using WinEventList = List<std::string>;

/// What a combination gives.
struct SlotPrize {
    ENGINE_RECORD(SlotPrize)
    int pay = 0; ///< coins per unit of line bet
    int freeSpins = 0;
    int payMult = 1, freeSpinsMult = 1; ///< multiply the whole spin's win
};

/// Which symbols the wild may replace.
struct WildRule {
    const List<SlotIcon>& icons;
    int wild_id, reels;
    bool useWildInFirstPosition;
};

struct PayLine : SlotPrize {
    ENGINE_RECORD(PayLine)
    static constexpr int maxLength = 5, Any = -1;
    List<int> line = List<int>(maxLength, Any); ///< a symbol id per reel
    WinEventList LineEvent;

    void RebuildLine() { ClampLine(maxLength); }
    void ClampLine(int reels);
    bool IsEqual(const PayLine& other) const { return line == other.line; }
    bool Matches(const List<int>& symbols) const;
    List<int> GetPositionsForWild(const WildRule& rule) const;
    List<PayLine> GetWildLines(const WildRule& rule) const;
    /// The symbols' names on the first `length` reels.
    List<std::string> Names(const List<SlotIcon>& symbols, int length) const;
    std::string ToString(const List<SlotIcon>& symbols, int length) const;
};

/// The pay lines of a machine with so many reels.
struct PayTable {
    int reelsCount = PayLine::maxLength;
    List<PayLine> payLines;

    void Rebuild();
};

struct ScatterPay : SlotPrize {
    ENGINE_RECORD(ScatterPay)
    int scattersCount = 3; ///< exactly so many in the window
    WinEventList WinEvent;
};

struct WinData : SlotPrize {
    List<Ref<SlotSymbol>> symbols;
    WinEventList winEvent;

    std::string ToString() const;
};

/// A win of the payout analysis, which has no tiles.
struct WinDataCalc : SlotPrize {
    int symbols = 0; ///< how many made it
};

/// The entry that a line of symbols wins by; null without a match. More coins or more free spins both beat an earlier
/// match.
const PayLine* FindBestPayLine(const List<PayLine>& table, const List<int>& symbols);
const ScatterPay* FindScatterPay(const List<ScatterPay>& table, int scatters);

/// An odometer over every choice of one index below each count; the last index changes fastest.
class ComboCounterT {
public:
    explicit ComboCounterT(List<int> counts) : m_Counts(std::move(counts)) {}
    /// False after the last choice.
    bool NextCombo();
    const List<int>& Combo() const { return m_Combo; }
    int64_t Total() const;

private:
    List<int> m_Counts, m_Combo;
};

enum class JackPotType { None, Mini, Maxi, Mega };
enum class JackPotIncType { Const, Percent };
constexpr JackPotType JackPotTypes[] = {JackPotType::Mini, JackPotType::Maxi, JackPotType::Mega};

}
