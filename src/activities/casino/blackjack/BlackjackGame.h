#pragma once
#include "activities/casino/blackjack/Hands.h"

namespace App {

class CurrencyMoneyGameProvider;
class QvChipManager;
class QvUIStates;

/// The player's hands and stakes, and their settlement.
class QvPlayer : public engine::Component {
    ENGINE_TYPE(QvPlayer)
public:
    using Hand = engine::Ref<QvPlayerHand>;

    bool IsPlacingBet() const { return !HasCards() && currentBet > 0; }
    bool IsIdle() const { return !HasCards() && currentBet == 0; }
    bool IsEnded() const { return splitGame ? standardHand->IsEnded() && splitHand->IsEnded() : HandIsEnded(); }
    bool HandIsEnded() const { return currentHand->IsEnded(); }
    bool CanHit() const { return currentHand->CanHit(); }
    bool DoubleDownAvailable() const;
    bool SplitAvailable() const;
    bool IsSplitHand() const { return currentHand == splitHand; }
    bool IsSplitGame() const { return splitGame; }
    bool IsDoubleDown() const { return currentHand->doubleDown; }
    bool IsStandardDoubleDown() const { return standardHand->doubleDown; }
    bool IsSplitDoubleDown() const { return splitHand->doubleDown; }
    bool IsNatural21() const { return standardHand->IsNatural21(); }
    bool HasLost() const { return IsEnded() && totalWinnings == 0; }
    int GetWinnings(const Hand& hand) const;
    int GetPushWinnings(const Hand& hand) const { return hand == splitHand ? splitBet : currentBet; }

    virtual bool CanBet(int quantity) const;
    /// Whether a bet may be built up, raised during the round, or repeated.
    virtual bool CanStake(int quantity) const { return CanBet(quantity); }
    virtual int GetQuantity() const;
    virtual void Bet(int quantity);
    /// Tells the player that his bet is not covered.
    virtual void RefuseDeal();
    void PlayFailedSound() const;
    void PlayCashSound() const;

    void AddBet(int bet);
    void ClearBet();
    void SubtractBet();
    void SubtractInsuranceBet();
    void Insurance() { SubtractInsuranceBet(); }
    void StandOnCurrentHand() { currentHand->Stand(); }
    engine::Ref<Card> DealCard(CardData card);
    engine::Ref<Card> DoubleDown(CardData card);
    /// Returns the card that moves to the split hand.
    engine::Ref<Card> Split();
    void NextHand();
    void UpdateScore();
    void AwardWinnings(int dealerScore, bool dealerBlackjack);
    void ResetTable();

    int currentBet = 0; ///< of the standard hand, with its insurance
    int splitBet = 0, insuredBet = 0, doubleDownBet = 0;
    int totalWinnings = 0; ///< of the last settlement
    int startingBet = 0;   ///< placed again for the next round
    bool evenMoney = false, splitGame = false;
    bool endingGame = false; ///< the round is settled
    Hand standardHand, splitHand, currentHand;

protected:
    void OnObjectCreated() override { currentHand = standardHand; }
    void OnFirstFrame() override;
    /// Pays `totalWinnings`, raised by the gambling bonus.
    virtual void Win();

private:
    bool HasCards() const { return standardHand->currentScore != 0 || splitHand->currentScore != 0; }
    void SubtractDoubleDownBet();
    /// The gross win against that hand of the dealer.
    int PayoutOf(const Hand& hand, int dealerScore, bool dealerBlackjack) const;

    engine::Ref<QvUIStates> uiStates;
    engine::Ref<QvChipManager> chipManager;
    engine::Ref<CurrencyMoneyGameProvider> m_CurrencyMoneyGameProvider;
};

/// Runs the rounds. The table's buttons call its public operations.
class QvBlackjackGame : public engine::Component {
    ENGINE_TYPE(QvBlackjackGame)
public:
    /// Hits when cards are out.
    void Deal();
    void Stand();
    void DoubleDown();
    void Split();
    void InsuranceYes();
    void InsuranceNo();

protected:
    void OnFirstFrame() override;
    void OnObjectDestroyed() override;

private:
    void InitialDeal();
    void DealPlayer();
    void DealDealer();
    void FinishedDealing();
    void FinishedAnimating();
    void CheckIfEnded();
    void CheckInsurance();
    void PlayerIsFinished();
    void EndGame();
    void ResetTable();
    void HardResetTable();

    engine::Ref<QvPlayer> player;
    engine::Ref<QvDealer> dealer;
    engine::Ref<CardDeck> deck;
    engine::Ref<QvUIStates> uiStates;
    engine::Ref<QvChipManager> chipManager;
    DealQueue dealQueue;
    int deckCount = 2;
    bool insuranceAsked = false;
    float END_GAME_PAUSE = 2; ///< seconds from the settlement to the clean-up
};

}
