#include "activities/slots/machine/SlotAnalysis.h"
#include "activities/slots/SuitsSlotLocalization.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"

namespace App::Slots {

SlotAnalysis::SlotAnalysis(const SlotController& machine) : slot(machine) {
    for (const auto& reel : slot.slotGroupsBeh)
        m_Probabilities.Add(reel->GetReelSymbHitPropabilities(slot.slotIcons.Count()));
    for (const auto& line : slot.winController->linesController->Lines()) {
        List<int>& cells = m_LineCells.Add({});
        for (size_t i = 0; i < line->rayCasters.size(); ++i)
            cells.Add(slot.slotGroupsBeh[i]->rayCasters.IndexOf(line->rayCasters[i]));
    }
}

List<std::string> SlotAnalysis::GetIconNames(bool addAny) const {
    List<std::string> names;
    for (const SlotIcon& icon : slot.slotIcons)
        names.Add(icon.name.empty() ? std::to_string(names.Count()) : icon.name);
    if (addAny) names.Insert(0, SuitsSlotLocalization::Instance->any);
    return names;
}

SlotAnalysis::Grid SlotAnalysis::CreatePropabilityTable() const {
    const auto& texts = *SuitsSlotLocalization::Instance;
    Grid grid;
    grid.Add({texts.reelIcon}).AddRange(GetIconNames(false));
    for (const auto& shares : m_Probabilities) {
        auto& row = grid.Add({texts.reel + std::to_string(grid.Count())});
        for (const float share : shares) row.Add(engine::FormatFixed("{0}", share));
    }
    return grid;
}

double SlotAnalysis::GetProbability(const PayLine& line) const {
    double probability = 1;
    for (size_t i = 0; i < m_Probabilities.size(); ++i)
        if (line.line[i] != PayLine::Any) probability *= m_Probabilities[i][size_t(line.line[i])];
    return probability;
}

SlotAnalysis::Grid SlotAnalysis::CreatePayTable(double& sum, double& sumWithFreeSpins) const {
    const auto& texts = *SuitsSlotLocalization::Instance;
    const auto names = GetIconNames(true);
    Grid grid;
    auto& head = grid.Add({texts.payLineReel});
    for (int i = 1; i <= m_Probabilities.Count(); ++i) head.Add(texts.reel + std::to_string(i));
    head.AddRange(std::array{texts.payout, texts.payoutPercent});
    double freeSpins = 0;
    sum = 0;
    for (const PayLine& line : slot.payTableFull) {
        auto& row = grid.Add({texts.paylineSharp + std::to_string(grid.Count())});
        for (size_t i = 0; i < m_Probabilities.size(); ++i) row.Add(names[size_t(line.line[i] + 1)]);
        row.AddRange(std::array{std::to_string(line.pay), engine::FormatFixed("{0:F6}", GetPayOutProb(line))});
        sum += GetPayOutProb(line);
        freeSpins += GetProbability(line) * line.freeSpins;
    }
    sumWithFreeSpins = sum * (1 + freeSpins);
    engine::Log::Info("sum (without free spins) % = {0}", sum);
    engine::Log::Info("sum (with free spins) % = {0}", sumWithFreeSpins);
    return grid;
}

SlotAnalysis::Outcome SlotAnalysis::Score(const List<int>& stops) const {
    Outcome outcome;
    const auto add = [&](const SlotPrize* prize, int& pay) {
        if (!prize) return;
        pay += prize->pay;
        outcome.freeSpins += prize->freeSpins;
        outcome.payMult *= std::max(prize->payMult, 1);
    };
    List<int> shown;
    for (const auto& cells : m_LineCells) {
        shown.Clear();
        for (size_t i = 0; i < cells.size(); ++i) shown.Add(slot.slotGroupsBeh[i]->SymbolAt(stops[i], cells[i]));
        add(FindBestPayLine(slot.payTableFull, shown), outcome.linePay);
    }
    int scatters = 0;
    for (size_t i = 0; slot.useScatter && i < stops.size(); ++i)
        for (int cell = 0; cell < slot.slotGroupsBeh[i]->rayCasters.Count(); ++cell)
            scatters += slot.slotGroupsBeh[i]->SymbolAt(stops[i], cell) == slot.scatter_id;
    add(FindScatterPay(slot.scatterPayTable, scatters), outcome.scatterPay);
    return outcome;
}

double SlotAnalysis::CalcWin() const {
    List<int> lengths;
    for (const auto& reel : slot.slotGroupsBeh) lengths.Add(reel->symbOrder.Count());
    int64_t calcs = 0, wins = 0;
    double paid = 0;
    ForEachCombination(lengths, [&](const List<int>& stops) {
        const Outcome outcome = Score(stops);
        ++calcs;
        wins += outcome.linePay + outcome.scatterPay > 0;
        paid += double(outcome.linePay + outcome.scatterPay) * outcome.payMult;
    });
    const double percent = 100 * paid / std::max(double(calcs) * m_LineCells.Count(), 1.0);
    engine::Log::Info("lines count: {0}", m_LineCells.Count());
    engine::Log::Info("calcs: {0} ; wins: {1} ;payout %: {2}", calcs, wins, percent);
    return percent;
}

double SlotAnalysis::TestWin() const {
    constexpr int Spins = 10'000;
    const double totalBet = slot.linebet * m_LineCells.Count();
    double payout = 0, bets = 0;
    int wins = 0, freeSpins = 0;
    for (int spin = 0; spin < Spins; ++spin) {
        List<int> stops;
        for (const auto& reel : slot.slotGroupsBeh) stops.Add(engine::Random::Range(0, reel->symbOrder.Count()));
        const Outcome outcome = Score(stops);
        if (freeSpins > 0)
            --freeSpins;
        else
            bets += totalBet;
        freeSpins += outcome.freeSpins;
        wins += outcome.linePay + outcome.scatterPay > 0;
        payout += slot.linebet * (outcome.linePay + outcome.scatterPay) * outcome.payMult;
    }
    const double percent = bets > 0 ? 100 * payout / bets : 0;
    engine::Log::Info("totalBet: {0}", totalBet);
    engine::Log::Info("calcs: {0} ;payout: {1} ; sumBets: {2}; wins: {3} ;pOUt,%{4}", Spins, payout, bets, wins,
                      percent);
    return percent;
}

}
