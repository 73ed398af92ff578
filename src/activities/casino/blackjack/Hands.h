#pragma once
#include "activities/casino/blackjack/Cards.h"

namespace App {

/// The table's texts, by their ids.
enum class BlackjackText {
    Blackjack = 11100,
    Winnings,
    YouLose,
    Insurance,
    EvenMoney,
    Yes,
    No,
    Deal,
    Hit,
    Clear,
    Stand,
    DoubleDown,
    Split,
    Bust,
    Push,
    NotEnoughMoney
};
/// Localized, or the `Translations` of a standalone table.
std::string TableText(BlackjackText text);
/// On the first label below `node`, where it follows the language.
void ShowTableText(const Table::Node& node, BlackjackText text);

/// Cards laid out from a marker, with their value beside them.
class QvHand : public engine::Component {
    ENGINE_TYPE(QvHand)
public:
    /// A new card in the shoe that belongs to this hand; the caller queues it.
    engine::Ref<Card> InitialiseInShoe(CardData data);
    engine::Ref<Card> DealCard(CardData data) { return InitialiseInShoe(data); }
    void AddCardToHand(const engine::Ref<Card>& card);
    engine::Ref<Card> TakeCard(int index);
    /// An ace counts as 11 where that fits.
    void CalculateScore();
    void UpdateScoreView();
    void ResetScore();
    virtual void ResetPositionForSplit() { nextTransformPosition = startCard->Position() + Step(); }
    virtual void ResetHand();
    bool IsBust() const { return currentScore > 21; }
    /// An ace and a ten-value card, face down or not.
    bool IsNatural21() const;

    int currentScore = 0; ///< of the face-up cards
    engine::List<engine::Ref<Card>> tableCards;

protected:
    void OnFirstFrame() override;
    virtual std::string_view GetFlipType() const { return Card::FLIP_UP; }

private:
    engine::Vector3 Step() const { return {-cardXShift, m_CardLift, -cardZShift}; }

    Table::Node cardBlueprint; ///< lies in the shoe
    engine::Ref<QvCardContainer> cardContainer;
    Table::Node startCard, scoreOutput, scorePanel;
    float cardXShift = -0.3f, cardZShift = -0.19f;
    float m_CardLift = 0.0001f; ///< of each card above the one before
    engine::Vector3 nextTransformPosition;
};

class QvDealer : public QvHand {
    ENGINE_TYPE(QvDealer)
public:
    engine::Ref<Card> GetFacedownCard() const;
    bool HasFacedownCard() const { return bool(GetFacedownCard()); }
    bool MayHaveNatural21() const { return HasFacedownCard() && tableCards[0]->cardData.rank == CardData::Rank::Ace; }
    bool HasBlackjack() const { return HasFacedownCard() && GetFacedownCard()->cardData.GetValue() == 10; }
    bool IsEnded() const { return currentScore > 16; }
    void Insurance() { insuranceApplied = true; }
    bool WonInsuranceBet() const { return insuranceApplied && IsNatural21(); }
    void Reset();

private:
    std::string_view GetFlipType() const override { return tableCards.Count() == 1 ? Card::FLIP_DOWN : Card::FLIP_UP; }

    bool insuranceApplied = false;
};

class QvPlayerHand : public QvHand {
    ENGINE_TYPE(QvPlayerHand)
public:
    bool IsEnded() const { return currentScore >= 21 || stand; }
    bool CanHit() const { return currentScore > 0 && !IsEnded(); }
    bool HasBlackjack() const { return IsNatural21(); }
    bool HasPush(int dealerScore) const { return IsEnded() && currentScore == dealerScore; }
    bool HasLost(int dealerScore, bool dealerBlackjack) const {
        return (dealerScore <= 21 && dealerScore > currentScore) || (dealerBlackjack && !IsNatural21());
    }
    void Stand() { stand = true; }
    void SetSplit(bool isShown) { splitArrow->SetActive(isShown); }
    void StartSplit(const engine::Ref<Card>& card);
    void ShowOutcome(int dealerScore, bool dealerBlackjack);
    void ResetOutcomes();
    void ResetHand() override;

    bool doubleDown = false, stand = false;

private:
    Table::Node splitArrow, outcomeText, outcomePanel;
};

}
