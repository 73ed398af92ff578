#pragma once
#include "activities/slots/machine/SlotRandom.h"
#include "activities/slots/machine/WinController.h"

namespace App::Slots {

class SlotControls;
class SlotMenuController;

enum class WinLineFlashing { All, Sequenced, None };

/// A slot machine: its authored rules, and a spin from the bet to the end of the win display.
class SlotController final : public engine::Component {
    ENGINE_TYPE(SlotController)
public:
    static inline Ref<SlotController> CurrentSlot;

    void SpinPress();
    void RunSlots();
    bool IsSpinning() const { return slotsRunned; }
    void SetInputActivity(bool activity);
    /// The machine's own win animation with this tag; null without one.
    Held<Blueprint> GetWinBlueprint(const std::string& tag) const {
        return WinSymbolBehavior::Find(winSymbolBehaviors, tag);
    }
    void CreateFullPaytable();
    /// Equal symbols that win it; 0 when the machine does not have it.
    int SymbolsForJackPot(JackPotType type) const;

    Event<> SpinPressEvent, StartSpinEvent, EndSpinEvent, BeginWinCalcEvent, EndWinCalcEvent, StartFreeGamesEvent,
        EndFreeGamesEvent;

    List<SlotIcon> slotIcons;
    List<PayLine> payTable;
    List<PayLine> payTableFull; ///< with the wild variants; built at the start
    List<ScatterPay> scatterPayTable;
    int scatter_id = 0, wild_id = 0;
    int jp_symbol_id = -1; ///< -1: the most frequent symbol
    bool useWild = false, useScatter = false, useWildInFirstPosition = false;
    List<Ref<SlotGroupBehavior>> slotGroupsBeh; ///< the reels, left to right
    List<Held<Blueprint>> winSymbolBehaviors;
    Held<Blueprint> particlesStars;
    Node bottomJumpTarget, topJumpTarget; ///< may be missing
    Ref<SlotControls> controls;
    Ref<WinController> winController;
    double linebet = 0.004; ///< of simulated test runs only

private:
    void OnFirstFrame() override;
    void OnFrame(float) override;
    /// Raises authored values into their ranges. The reels clamp their times and angles themselves.
    void Validate();
    Runlet RunSlotsAsync();
    Runlet RotateSlots();
    Runlet PayWin();
    Runlet ShowJackPot();
    Runlet ShowWin();
    void SettleFreeSpins(int wonSpins);
    void IncreaseJackPots();
    void Refuse(const std::string& reason);

    Held<Blueprint> tileBlueprint, BigWinBlueprint;
    Ease inRotType = Ease::Linear, outRotType = Ease::Linear, mainRotateType = Ease::Linear;
    float inRotTime = 0.3f, outRotTime = 0.3f; ///< seconds, 0..1
    float inRotAngle = 7, outRotAngle = 7;     ///< degrees, 0..10
    float mainRotateTime = 4;                  ///< seconds
    int mainRotateTimeRandomize = 10;          ///< percent, 0..20
    int slotTilesCount = 30;                   ///< around a reel
    WinLineFlashing winLineFlashing = WinLineFlashing::Sequenced;
    bool winSymbolParticles = true;
    RNGType RandomGenerator = RNGType::Velmo;
    bool useLineBetMultiplier = true, useLineBetFreeSpinMultiplier = true, useLineBetProgressMultiplier = true;
    bool useMiniJacPot = false, useMaxiJacPot = false, useMegaJacPot = false;
    int miniJackPotCount = 7, maxiJackPotCount = 9, megaJackPotCount = 10;
    JackPotIncType jackPotIncType = JackPotIncType::Const;
    int jackPotIncValue = 1;                                      ///< per spin: coins, or percent of the start amount
    float loseSpinLevelProgress = 0.5f, winSpinLevelProgress = 2; ///< percent of a level; the latter per winning line

    Ref<SlotMenuController> menuController; ///< may be missing
    std::optional<RNG> rng;
    bool slotsRunned = false, isFreeSpin = false, playFreeSpins = false;
    JackPotType jackPotType = JackPotType::None;
    int jackPotWinCoins = 0;
    int m_SpinNumber = 0, m_TurningReels = 0;
    bool m_WasWinShown = false;
};

}
