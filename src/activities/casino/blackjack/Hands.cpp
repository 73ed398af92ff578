/*
 * Keeps the cards of a hand, their value and the result shown to the player. A card joins its hand
 * as soon as it is created: its place, its flip and the score are settled then, while the movement
 * is left to the queue. The score therefore runs ahead of what is seen, and the label changes only
 * when `UpdateScoreView` is called. Resetting a hand destroys its cards and returns the layout to
 * the marker.
 */
#include "activities/casino/blackjack/Hands.h"

#include "activities/casino/blackjack/BlackjackControls.h"
#include "engine/core/Describe.h"
#include "foundation/gui/TextColors.h"

ENGINE_DESCRIBE(App::QvHand) {
    ENGINE_FIELD(cardBlueprint);
    ENGINE_FIELD(cardContainer);
    ENGINE_FIELD(startCard);
    ENGINE_FIELD(scoreOutput);
    ENGINE_FIELD(scorePanel);
    ENGINE_FIELD(cardXShift);
    ENGINE_FIELD(cardZShift);
    ENGINE_FIELD(m_CardLift);
}
ENGINE_DESCRIBE(App::QvDealer) {}
ENGINE_DESCRIBE(App::QvPlayerHand) {
    ENGINE_FIELD(splitArrow);
    ENGINE_FIELD(outcomeText);
    ENGINE_FIELD(outcomePanel);
}

namespace App {

void QvHand::OnFirstFrame() {
    // The marker is only hidden, since its position and parent still place the cards.
    startCard->SetActive(false);
    ResetHand();
}

engine::Ref<Card> QvHand::InitialiseInShoe(CardData data) {
    const Table::Node clone = cardBlueprint->Clone(cardBlueprint->Position(), cardBlueprint->Rotation());
    QvTableResetManager::AddCard(clone);
    clone->FindComponent<engine::MeshRenderer>()->SetMesh(cardContainer->GetCardObject(data.suit, data.rank));
    const auto card = clone->FindComponent<Card>();
    card->cardData = data;
    AddCardToHand(card);
    return card;
}

void QvHand::AddCardToHand(const engine::Ref<Card>& card) {
    card->Sceneling()->SetParent(startCard->Parent());
    card->endPosition = nextTransformPosition;
    // Must precede adding the card, because the dealer's flip depends on the count: with one card
    // down, the second is dealt face down. It must also precede the score, which skips face-down
    // cards.
    card->triggerName = GetFlipType();
    nextTransformPosition += Step();
    tableCards.Add(card);
    CalculateScore();
}

// The next free place is not moved back here; `ResetPositionForSplit` does that for a hand that
// keeps one card.
engine::Ref<Card> QvHand::TakeCard(int index) {
    const auto card = tableCards[size_t(index)];
    tableCards.RemoveAt(index);
    CalculateScore();
    return card;
}

void QvHand::CalculateScore() {
    bool hasAce = false;
    currentScore = 0;
    for (const auto& card : tableCards) {
        if (card->IsFaceDown()) continue;
        currentScore += card->cardData.GetValue();
        hasAce |= card->cardData.rank == CardData::Rank::Ace;
    }
    // Aces were added as 1, and at most one can be raised, as two would make 22. Ace and Six give
    // 7, then 17; with a Nine added the sum is 16 and stays there, because 26 would bust.
    if (hasAce && currentScore + 10 <= 21) currentScore += 10;
}

// Works from the card values rather than `currentScore`, which leaves out a hidden card. Only an
// ace has the value 1.
bool QvHand::IsNatural21() const {
    if (tableCards.Count() != 2) return false;
    const int first = tableCards[0]->cardData.GetValue(), second = tableCards[1]->cardData.GetValue();
    return std::min(first, second) == 1 && std::max(first, second) == 10;
}

void QvHand::UpdateScoreView() {
    scoreOutput->SetActive(currentScore > 0);
    scorePanel->SetActive(currentScore > 0);
    Table::LabelOf(scoreOutput)->SetText(std::to_string(currentScore));
    Table::LabelOf(scoreOutput)->SetColor(IsBust() ? TextColors::Refusal : engine::Color::White);
}

void QvHand::ResetScore() {
    currentScore = 0;
    UpdateScoreView();
}

void QvHand::ResetHand() {
    nextTransformPosition = startCard->Position();
    for (const auto& card : tableCards) {
        // Each card is taken off the reset manager's list before it is destroyed, undoing the
        // entry made in `InitialiseInShoe`.
        QvTableResetManager::RemoveCard(card->Sceneling());
        card->Sceneling()->Destroy();
    }
    tableCards.Clear();
    ResetScore();
}

// Becomes null once the second card is revealed or a third is drawn, and the checks built on it
// then turn false.
engine::Ref<Card> QvDealer::GetFacedownCard() const {
    return tableCards.Count() == 2 && tableCards[1]->IsFaceDown() ? tableCards[1] : nullptr;
}

// Clears the insurance as well, which `ResetHand` alone would carry into the next round.
void QvDealer::Reset() {
    insuranceApplied = false;
    ResetHand();
}

void QvPlayerHand::StartSplit(const engine::Ref<Card>& card) {
    AddCardToHand(card);
    SetSplit(true);
}

void QvPlayerHand::ShowOutcome(int dealerScore, bool dealerBlackjack) {
    if (!IsEnded()) return;
    BlackjackText outcome;
    // The order matters. A three-card 21 against a dealer's blackjack equals his score but has
    // lost, so the loss is tested before the push. A bust of 24 against 20 is not caught by
    // `HasLost`, so it has its own test. Two naturals fall through to the push, and an ordinary
    // win shows nothing.
    if (IsNatural21() && !dealerBlackjack)
        outcome = BlackjackText::Blackjack;
    else if (IsBust())
        outcome = BlackjackText::Bust;
    else if (HasLost(dealerScore, dealerBlackjack))
        outcome = BlackjackText::YouLose;
    else if (HasPush(dealerScore))
        outcome = BlackjackText::Push;
    else
        return;
    outcomeText->SetActive(true);
    outcomePanel->SetActive(true);
    ShowTableText(outcomeText, outcome);
}

void QvPlayerHand::ResetOutcomes() {
    outcomeText->SetActive(false);
    outcomePanel->SetActive(false);
}

// `QvHand::OnFirstFrame` reaches this override too, so the arrow and the outcome start hidden.
void QvPlayerHand::ResetHand() {
    QvHand::ResetHand();
    doubleDown = stand = false;
    SetSplit(false);
    ResetOutcomes();
}

}
