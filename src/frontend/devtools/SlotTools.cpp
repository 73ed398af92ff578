/*
 * Offers two commands that analyse the slot game open at that moment and write to the log. Each
 * builds a new SlotAnalysis from SlotController::CurrentSlot, after HasMachine has made sure there
 * is one.
 */
#include "activities/slots/machine/SlotAnalysis.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

namespace App::Slots {

/// Console commands that log the payout figures of the open slot game.
class SlotTuningCommands final : public engine::Component {
    ENGINE_TYPE(SlotTuningCommands)
    static bool HasMachine() {
        // Logs the reason itself, so the commands can simply return.
        if (!SlotController::CurrentSlot) engine::Log::Info("No slot game is open");
        return bool(SlotController::CurrentSlot);
    }

    void LogSlotTables() {
        if (!HasMachine()) return;
        const SlotAnalysis analysis(*SlotController::CurrentSlot);
        double sum = 0, sumWithFreeSpins = 0;
        // The probability table is logged before the pay table, one line for each row with its
        // cells joined by bars.
        for (const auto& grid : {analysis.CreatePropabilityTable(), analysis.CreatePayTable(sum, sumWithFreeSpins)})
            for (const auto& row : grid) engine::Log::Info("{0}", Joined(row, " | "));
    }

    void LogSlotPayout() {
        constexpr int64_t MostCombinations = 1'000'000; // more would stop the game for minutes
        if (!HasMachine()) return;
        const SlotAnalysis analysis(*SlotController::CurrentSlot);
        // CalcWin is left out for machines above the limit, while exactly 1,000,000 combinations
        // still pass. TestWin runs either way.
        if (analysis.CreatTripleCombos().Total() <= MostCombinations) analysis.CalcWin();
        analysis.TestWin();
    }
};

}

ENGINE_DESCRIBE(App::Slots::SlotTuningCommands) {
    type.Operation("LogSlotTables", &App::Slots::SlotTuningCommands::LogSlotTables);
    type.Operation("LogSlotPayout", &App::Slots::SlotTuningCommands::LogSlotPayout);
}
