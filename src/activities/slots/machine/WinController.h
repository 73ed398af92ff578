#pragma once
#include "activities/slots/machine/LinesController.h"

namespace App::Slots {

/// Called during the display of the wins; any may be missing.
struct WinShowCallbacks {
    std::function<void(const WinData&)> line, scatter;
    Callback jackPot, completion;
};

/// Scores the window after a spin and presents what was won.
class WinController final : public engine::Component {
    ENGINE_TYPE(WinController)
public:
    void InitCalc(const Ref<SlotController>& machine) { slot = machine; }
    void SearchWinSymbols();
    JackPotType GetJackPotWin();
    bool HasScatterWin() const { return scatterWin.has_value(); }
    bool HasAnyWinn(JackPotType& jackPot);
    int GetWinCoins() const { return Total().pay; }
    int GetWinSpins() const { return Total().freeSpins; }
    int GetPayMultiplier() const { return Total().payMult; }
    int GetFreeSpinsMultiplier() const { return Total().freeSpinsMult; }
    int GetWinLinesCount() const { return WinningLines().Count(); }
    void StartLineEvents() const;
    void StartScatterEvent() const;
    void ResetLineWinning();

    /// With false twice it only clears the display.
    void WinEffectsShow(bool flashingLines, bool symbolParticles);
    /// Shows the wins one after another until cancelled; the completion follows the first pass.
    void WinSymbolShow(bool flashLine, WinShowCallbacks callbacks);
    void WinShowCancel();
    void HideAllLines();
    void ShowSelectedLines(bool flashing);

    /// For the payout analysis: scores the cells' ids on every line whose object is shown.
    void SearchWinCalc();
    int GetLineWinCoinsCalc() const { return m_LinesCalc.pay; }
    int GetLineWinSpinsCalc() const { return m_LinesCalc.freeSpins; }
    int GetLinePayMultiplierCalc() const { return m_LinesCalc.payMult; }
    int GetWinLinesCountCalc() const { return m_WinLinesCalc; }
    int GetScatterWinCoinsCalc() const { return scatterWinCalc.pay; }
    int GetScatterWinSpinsCalc() const { return scatterWinCalc.freeSpins; }
    int GetScatterPayMultiplierCalc() const { return std::max(scatterWinCalc.payMult, 1); }

    Ref<LinesController> linesController;

private:
    using Tiles = List<Ref<SlotSymbol>>;
    Tiles WindowTiles() const;
    List<Ref<LineBehavior>> WinningLines() const;
    SlotPrize Total() const;
    Runlet WinSymbolShowContinuous(WinShowCallbacks callbacks);
    Runlet WinSymbolShowOnce(WinShowCallbacks callbacks);

    std::string winTag = "spritescale";
    float lineWinShowTime = 5; ///< seconds for each win, at least 3
    Ref<SlotController> slot;
    std::optional<WinData> scatterWin;
    Tiles scatterWinSymbols, jackPotWinSymbols;
    bool winLineFlashing = false;
    WinDataCalc scatterWinCalc;
    SlotPrize m_LinesCalc; ///< of all lines together
    int m_WinLinesCalc = 0;
};

}
