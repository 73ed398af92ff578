#pragma once
#include "activities/slots/machine/SlotController.h"

namespace App::Slots {

/// Payout figures for whoever tunes a machine. It works on the strips and changes nothing that the player sees.
class SlotAnalysis {
public:
    using Grid = List<List<std::string>>;

    /// The machine must have started.
    explicit SlotAnalysis(const SlotController& machine);

    List<std::string> GetIconNames(bool addAny) const;
    /// A row of symbol probabilities for each reel, below a row of names.
    Grid CreatePropabilityTable() const;
    double GetProbability(const PayLine& line) const;
    double GetPayOutProb(const PayLine& line) const { return GetProbability(line) * 100 * line.pay; }
    /// A row for each entry of the full pay table. The sums are in percent of the bet.
    Grid CreatePayTable(double& sum, double& sumWithFreeSpins) const;
    /// The payout in percent over every combination of stops, with all lines played. Slow beyond three reels.
    double CalcWin() const;
    /// The same over 10,000 random spins, with free spins.
    double TestWin() const;

private:
    struct Outcome {
        int linePay = 0, scatterPay = 0, payMult = 1, freeSpins = 0;
    };
    Outcome Score(const List<int>& stops) const;

    const SlotController& slot;
    List<List<float>> m_Probabilities; ///< by reel and symbol
    List<List<int>> m_LineCells;       ///< by line and reel
};

}
