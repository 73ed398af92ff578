#pragma once
#include "activities/slots/machine/LinesController.h"

namespace App::Slots {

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
    /// Shows the wins one after another until cancelled; `completion` follows the first pass.
    void WinSymbolShow(bool flashLine, Callback completion);
    void WinShowCancel();
    void HideAllLines();

    Ref<LinesController> linesController;

private:
    using Tiles = List<Ref<SlotSymbol>>;
    Tiles WindowTiles() const;
    List<Ref<LineBehavior>> WinningLines() const;
    SlotPrize Total() const;
    Runlet WinSymbolShowContinuous(bool flashLine, Callback completion);
    Runlet WinSymbolShowOnce(bool flashLine);
    Runlet ShowTiles(Tiles tiles);

    std::string winTag = "spritescale";
    float lineWinShowTime = 5; ///< seconds for each win, at least 3
    Ref<SlotController> slot;
    std::optional<WinData> scatterWin;
    Tiles jackPotWinSymbols;
};

}
