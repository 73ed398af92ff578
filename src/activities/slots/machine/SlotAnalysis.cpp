/*
 * Works out how much a machine pays back, by formula from the symbol probabilities and by scoring
 * windows of symbols. `CalcWin` goes through every combination of triples and `TestWin` draws
 * random ones; both pass one triple per reel to `Score`. That writes the ids into the machine's
 * cells and lets the win controller search them. The cells and the search results are shared, so
 * the results of one window must be read before the next is scored.
 */
#include "activities/slots/machine/SlotAnalysis.h"
#include "activities/slots/SuitsSlotLocalization.h"
#include "engine/core/Log.h"
#include "engine/core/TimeSpan.h"

namespace App::Slots {

// Keeps a reference to the machine and pointers to the lists that its reels hand out, so it must
// not outlive either.
SlotAnalysis::SlotAnalysis(SlotController& machine) : slot(machine) {
    for (const auto& reel : slot.slotGroupsBeh) m_Triples.Add(&reel->CreateTriples());
}

// Only the upper ends are checked, so the row and column must not be negative. Three values from
// column 3 of a four-column row write just the first.
void SlotAnalysis::SetRow(Grid& grid, const List<std::string>& values, int firstColumn, int row) {
    if (row >= grid.Count()) return;
    List<std::string>& cells = grid[size_t(row)];
    for (int i = 0; i < values.Count() && firstColumn + i < cells.Count(); ++i)
        cells[size_t(firstColumn + i)] = values[size_t(i)];
}

// The action has finished when this returns, so it may capture the caller's locals by reference.
// The steady clock keeps a change of the system time out of the result.
void SlotAnalysis::Measure(std::string_view message, const Callback& action) {
    const auto start = std::chrono::steady_clock::now();
    action();
    const auto time =
        engine::TimeSpan::FromSeconds(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    engine::Log::Info("{0}- elapsed time: {1:00}:{2:00}:{3:00}.{4:00}", std::string(message), time.Hours(),
                      time.Minutes(), time.Seconds(), time.Milliseconds() / 10);
}

List<std::string> SlotAnalysis::GetIconNames(bool addAny) const {
    List<std::string> names;
    // An icon without a sprite is named by its id, which is the number of names added so far. That
    // is why the text for any symbol goes in front only after the loop.
    for (const SlotIcon& icon : slot.slotIcons) names.Add(icon.iconSprite ? icon.name : std::to_string(names.Count()));
    if (addAny) names.Insert(0, SuitsSlotLocalization::Instance->any);
    return names;
}

SlotAnalysis::Grid SlotAnalysis::CreatePropabilityTable() const {
    const auto& texts = *SuitsSlotLocalization::Instance;
    // One extra row and column hold the headings, so reel and symbol indices are shifted by one in
    // the grid.
    Grid grid(slot.slotGroupsBeh.size() + 1, List<std::string>(slot.slotIcons.size() + 1));
    SetRow(grid, {texts.reelIcon}, 0, 0);
    SetRow(grid, GetIconNames(false), 1, 0);
    int row = 0;
    for (const auto& reel : slot.slotGroupsBeh) {
        List<std::string> values{texts.reel + std::to_string(++row)};
        for (const float share : reel->SymbProbabilities()) values.Add(engine::FormatFixed("{0:F4}", share));
        SetRow(grid, values, 0, row);
    }
    return grid;
}

// Multiplies the shares of the named symbols, taking the reels as independent; `Any` counts as
// certain. Shares of 0.1, 0.2 and 0.5 give 0.01, and with a pay of 50 `GetPayOutProb` makes that
// 50 percent.
double SlotAnalysis::GetProbability(const PayLine& line) const {
    double probability = 1;
    for (size_t i = 0; i < slot.slotGroupsBeh.size(); ++i)
        if (line.line[i] != PayLine::Any)
            probability *= slot.slotGroupsBeh[i]->SymbProbabilities()[size_t(line.line[i])];
    return probability;
}

SlotAnalysis::Grid SlotAnalysis::CreatePayTable(double& sum, double& sumWithFreeSpins) const {
    const auto& texts = *SuitsSlotLocalization::Instance;
    const int reels = slot.slotGroupsBeh.Count();
    // Builds the table afresh from the machine's current settings. The grid is sized from it, so
    // this has to come first.
    slot.CreateFullPaytable();
    Grid grid(slot.payTableFull.size() + 1, List<std::string>(size_t(reels) + 3));
    SetRow(grid, {texts.payLineReel}, 0, 0);
    for (int reel = 1; reel <= reels; ++reel) SetRow(grid, {texts.reel + std::to_string(reel)}, reel, 0);
    SetRow(grid, {texts.payout, texts.payoutPercent}, reels + 1, 0);

    double freeSpins = 0;
    int row = 0;
    sum = 0;
    for (const PayLine& line : slot.payTableFull) {
        ++row;
        SetRow(grid, {texts.paylineSharp + std::to_string(row)}, 0, row);
        SetRow(grid, line.Names(slot.slotIcons, reels), 1, row);
        SetRow(grid, {std::to_string(line.pay), engine::FormatFixed("{0:F6}", GetPayOutProb(line))}, reels + 1, row);
        sum += GetPayOutProb(line);
        // Adds up the free spins to expect from one paid spin.
        freeSpins += GetProbability(line) * line.freeSpins;
    }
    // Each expected free spin is worth one more average spin without a bet: a sum of 90 with 0.1
    // free spins per spin gives 99.
    sumWithFreeSpins = sum * (1 + freeSpins);
    engine::Log::Info("sum (without free spins) % = {0}", sum);
    engine::Log::Info("sum (with free spins) % = {0}", sumWithFreeSpins);
    return grid;
}

// Not a list: five reels have some eighty million combinations.
ComboCounterT SlotAnalysis::CreatTripleCombos() const {
    // The total is the product of the reels' triple counts; three reels with 20 triples each make
    // 8,000 combinations.
    List<int> counts;
    for (const auto* triples : m_Triples) counts.Add(triples->Count());
    const ComboCounterT tripleCombos(counts);
    engine::Log::Info("tripleCombos.Count {0}", tripleCombos.Total());
    return tripleCombos;
}

// The cells take the triple in reverse: of three cells, the first gets `ordering[2]` and the last
// `ordering[0]`.
void SlotAnalysis::SetTriples(const List<const Triple*>& combination) const {
    for (size_t reel = 0; reel < combination.size(); ++reel) {
        const auto& cells = slot.slotGroupsBeh[reel]->rayCasters;
        for (size_t i = 0; i < cells.size(); ++i) cells[i]->ID = combination[reel]->ordering[cells.size() - 1 - i];
    }
}

// The ids must be set before the search, and the search must run before the getters are asked.
// Line and scatter coins are added first and both multipliers apply to the sum: 10 and 5 coins
// with multipliers 2 and 1 score 30.
int SlotAnalysis::Score(const List<const Triple*>& combination) const {
    SetTriples(combination);
    WinController& wins = *slot.winController;
    wins.SearchWinCalc();
    return (wins.GetLineWinCoinsCalc() + wins.GetScatterWinCoinsCalc()) * wins.GetLinePayMultiplierCalc() *
           wins.GetScatterPayMultiplierCalc();
}

double SlotAnalysis::CalcWin() const {
    ComboCounterT counter = CreatTripleCombos();
    int64_t wins = 0;
    double paid = 0;
    Measure("calc time", [&] {
        List<const Triple*> combination(m_Triples.size());
        while (counter.NextCombo()) {
            for (size_t i = 0; i < combination.size(); ++i)
                combination[i] = &(*m_Triples[i])[size_t(counter.Combo()[i])];
            const int coins = Score(combination);
            wins += coins > 0;
            paid += coins;
        }
    });
    // Every combination stakes one unit on each line. With 1,000 combinations, 5 lines and 4,500
    // coins paid, the result is 90 percent. The lower limit of 1 avoids a division by zero when
    // there are no combinations or lines.
    const double percent = 100 * paid / std::max(double(counter.Total()) * LinesCount(), 1.0);
    engine::Log::Info("lines count: {0}", LinesCount());
    engine::Log::Info("calcs: {0} ; wins: {1} ;payout %: {2}", counter.Total(), wins, percent);
    return percent;
}

double SlotAnalysis::TestWin() const {
    constexpr int Spins = 10'000;
    // The line bet is in both the stakes and the payout, so it cancels out of the percentage.
    const double totalBet = slot.linebet * LinesCount();
    double payout = 0, bets = 0;
    int wins = 0, freeSpins = 0;
    Measure("test time", [&] {
        for (int spin = 0; spin < Spins; ++spin) {
            List<const Triple*> combination;
            for (const auto& reel : slot.slotGroupsBeh) combination.Add(&reel->GetRandomTriple());
            // A free spin adds nothing to the bets but is one of the `Spins`. It is taken off
            // before this window is scored, so spins won now begin with the next round.
            if (freeSpins > 0)
                --freeSpins;
            else
                bets += totalBet;
            const int coins = Score(combination);
            freeSpins += slot.winController->GetLineWinSpinsCalc() + slot.winController->GetScatterWinSpinsCalc();
            wins += coins > 0;
            payout += slot.linebet * coins;
        }
    });
    // With no stakes, as on a machine without lines, the result is 0 instead of a division by
    // zero.
    const double percent = bets > 0 ? 100 * payout / bets : 0;
    engine::Log::Info("totalBet: {0}", totalBet);
    engine::Log::Info("calcs: {0} ;payout: {1} ; sumBets: {2}; wins: {3} ;pOUt,%{4}", Spins, payout, bets, wins,
                      percent);
    return percent;
}

}
