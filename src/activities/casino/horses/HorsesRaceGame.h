#pragma once
#include "activities/casino/CurrencyMoneyGameProvider.h"
#include "activities/casino/horses/Horses.h"
#include "engine/ui/Dropdown.h"

namespace App {

class GuiParticles;

/// Marks what has been swept off the table and goes with the next race.
class ToRemove final : public engine::Component {
    ENGINE_TYPE(ToRemove)
};

/// The value and colour of a chip on the betting table.
class BBChipData final : public engine::Component {
    ENGINE_TYPE(BBChipData)
public:
    float betValue() const { return betValue_tmp; }
    void SetBetValue(float value);
    /// Gives it the look and the label of a pay-out.
    void ShowAsPayout(const std::string& betCode);

private:
    float betValue_tmp = 0;
    std::string s_posID; ///< the bet that a pay-out belongs to
    Table::Renderer meshRend;
    engine::Held<engine::Material> greenMat, redMat, blueMat, skyBlueMat, orangeMat, pinkMat, doubleMat;
    Table::Node resultCanvas;
};

/// Places and removes chips. A spot's name is its bet: "3_1" for horse 3 to come first, or the trifecta.
/// The spots and the chips are its children, so their clicks reach it from every kind of pointer.
class QvHorsesRaceBetController final : public engine::Component,
                                        public engine::IPointerClick,
                                        public engine::IDrag,
                                        public engine::IDragEnd {
    ENGINE_TYPE(QvHorsesRaceBetController)
public:
    static constexpr std::string_view TrisBet = "TRIS_BET";
    static constexpr int unselectedTrisValue = 6; ///< the drop-downs' entry for no horse

    void setSelectedMoneyToBet(int value) { selectedMoneyToBet = float(value); }
    void setSelectedChipObject(Table::Node button);
    void TrisDropDownValueChange(int index);
    void ResetBet();
    void LockBetsOnTheTable() { SetLocked(true); }
    void UnlockBetsOnTheTable() { SetLocked(false); }
    bool bDoesExistCorrectBet() const;
    bool bDoesExistTrisBet() const { return bool(ChipOnTrisBet()); }
    Table::Node ChipOnTrisBet() const;
    bool IsBacked(int lineCode) const;
    Table::Node CreateChip(float value, const std::string& name, engine::Vector3 position) const;

    std::array<int, 3> trisChoice{}; ///< line codes; 7 or 0 for none

private:
    void OnFirstFrame() override;
    void OnPointerClick(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnDragEnd(const engine::PointerEvent& event) override { m_Dragging.erase(event.pointer); }
    void Press(const Table::Node& target);
    void BetMoney(float value);
    void SetLocked(bool isLocked);
    void SetTrisInteractable(bool isInteractable);
    static void SetBetObjectsInteractable(bool isInteractable);

    engine::Ref<QvHorsesRaceGame> horsesraceGame;
    engine::List<engine::Ref<engine::Dropdown>> trisGos;
    Table::Nodes betButtons;
    float selectedMoneyToBet = 0;
    Table::Sound clipChipHandle;
    Table::Template betPositionChip;
    bool bTableBetsAreLocked = false;
    std::set<int> m_Dragging; ///< fingers that move the magnified table, until they are lifted
};

/// The race and its money.
class QvHorsesRaceGame final : public GameplayManager {
    ENGINE_TYPE(QvHorsesRaceGame)
public:
    using GameplayManager::IsInitialized;
    static constexpr int Places = 3;
    /// For first, second and third place, and for the trifecta.
    static constexpr int PayMultipliers[Places + 1] = {5, 4, 3, 50};

    void StartRace();
    void NewRace();
    /// `place` counts from 0.
    void SetPlace(int place, int lineCode);
    void FinishRace();
    void DisplayHorsesStats(bool isVisible);
    /// Whether a chip lies on it, for any place.
    bool IsBacked(int lineCode) const { return betController->IsBacked(lineCode); }

    engine::Ref<CurrencyMoneyGameProvider> currencyMoneyGameProvider;
    float currentCashBet = 0; ///< chips on the table; they leave the balance at the start
    bool bRaceInProgress = false;
    bool bUseFakeTrisResult = false;        ///< for testing: every trifecta wins
    std::array<int, Places> horsesResult{}; ///< line codes

private:
    struct ChipMove {
        Table::Node chip;
        engine::Vector3 target;
    };

    void OnInitialize() override;
    void ShowTexts();
    void OnRun() override { ResetRace(); }
    void OnFrame(float) override;
    void OnPhysicsStep(float deltaTime) override;
    void ResetRace();
    void StoreWins(const std::string& winner);
    void JudgeChips();
    engine::Runlet DisplayWonAndLostChips();
    void WinOnMultiPlaces();
    void RemoveLostChips();
    void PaymentHub(float value, bool isLoseStep);
    static engine::Vector3 GetPositionToPay(const std::string& code);

    engine::Ref<QvHorsesRaceBetController> betController;
    engine::Ref<QvHorsesController> horsesController;
    engine::List<Table::Label> raceResult, raceTrisResult, WinTexts;
    Table::Nodes resultIndicatorList;
    Table::Node HorsesStatsRoot, CASINOPOS_CHIPS_CONTAINER;
    Table::Sound clipChipHandle, clipTap;
    Table::Label MoneyLostLabelText, MoneyWonLabelText, MoneyNetLabelText, TrisBetLabelText, StartRaceText, X1PayText,
        X2PayText, X3PayText, XTrisPayText, RestartText;
    engine::Ref<GuiParticles> m_Coins;
    Table::Label MoneyTotalText, MoneyNetText, MoneyWonText, TextMyCash, TextCurrentMoneybet;
    Table::Button exitButton, StartRaceButton, NewRaceButton;
    float movingStepChipsValue = 20; ///< units per second

    float currentRaceWonResult = 0, currentRaceLoseResult = 0;
    Table::Node raceView; ///< a camera for the time of the race; may be missing
    bool m_IsStakeTaken = false;
    int m_Winnings = 0;                             ///< of the last race
    std::array<Table::Node, Places + 1> m_WonChips; ///< by place; the last is the trifecta's
    std::array<engine::Vector3, Places + 1> positionToPay;
    engine::List<ChipMove> m_ChipMoves;
};

}
