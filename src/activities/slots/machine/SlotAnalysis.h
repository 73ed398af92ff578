#pragma once
#include "activities/slots/machine/SlotController.h"

namespace App::Slots {

/// Payout figures for tuning a machine. It works on the cells' ids and changes nothing that the player sees.
class SlotAnalysis {
public:
    using Grid = List<List<std::string>>;

    /// The machine must have started.
    explicit SlotAnalysis(SlotController& machine);

    List<std::string> GetIconNames(bool addAny) const;
    /// A row of symbol probabilities for each reel, below a row of names.
    Grid CreatePropabilityTable() const;
    double GetProbability(const PayLine& line) const;
    double GetPayOutProb(const PayLine& line) const { return GetProbability(line) * 100 * line.pay; }
    /// A row for each entry of the full pay table. The sums are in percent of the bet.
    Grid CreatePayTable(double& sum, double& sumWithFreeSpins) const;
    /// Counts through every combination of one triple per reel.
    ComboCounterT CreatTripleCombos() const;
    /// The payout in percent over every combination, with all lines played. Slow beyond three reels.
    double CalcWin() const;
    /// The same over 10,000 random spins, with free spins.
    double TestWin() const;

    /// Drops what does not fit into the grid.
    static void SetRow(Grid& grid, const List<std::string>& values, int firstColumn, int row);
    /// Runs the action and logs how long it took.
    static void Measure(std::string_view message, const Callback& action);

private:
    /// Scores a window of one triple per reel; the result is coins per unit of line bet.
    int Score(const List<const Triple*>& combination) const;
    void SetTriples(const List<const Triple*>& combination) const;
    int LinesCount() const { return slot.winController->linesController->LinesCount(); }

    SlotController& slot;
    List<const List<Triple>*> m_Triples; ///< by reel
};

}
