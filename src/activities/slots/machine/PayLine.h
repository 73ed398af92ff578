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
};

struct ScatterPay : SlotPrize {
    ENGINE_RECORD(ScatterPay)
    int scattersCount = 3; ///< exactly so many in the window
    WinEventList WinEvent;
};

struct WinData : SlotPrize {
    List<Ref<SlotSymbol>> symbols;
    WinEventList winEvent;
};

/// The entry that a line of symbols wins by; null without a match. More coins or more free spins both beat an earlier
/// match.
const PayLine* FindBestPayLine(const List<PayLine>& table, const List<int>& symbols);
const ScatterPay* FindScatterPay(const List<ScatterPay>& table, int scatters);
/// Calls `visit` with every choice of one index below each count, the last index changing fastest.
void ForEachCombination(const List<int>& counts, const std::function<void(const List<int>&)>& visit);

enum class JackPotType { None, Mini, Maxi, Mega };
enum class JackPotIncType { Const, Percent };
constexpr JackPotType JackPotTypes[] = {JackPotType::Mini, JackPotType::Maxi, JackPotType::Mega};

}
