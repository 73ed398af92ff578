/*
 * Plays blackjack rounds: QvPlayer keeps the stakes and both hands, and QvBlackjackGame decides
 * what happens next. Button operations draw a card and put it into the deal queue; when the queue
 * is done, FinishedDealing refreshes the table and CheckIfEnded moves on to the insurance
 * question, the second hand, the dealer or the payout. After the payout ResetTable starts the
 * clean-up, and its Done event leads to HardResetTable, which opens the next round. Stakes are
 * paid when they are placed, so payouts include the stake itself.
 */
#include "activities/casino/blackjack/BlackjackGame.h"

#include "activities/casino/CurrencyMoneyGameProvider.h"
#include "activities/casino/GamblingBonus.h"
#include "activities/casino/blackjack/BlackjackControls.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/services/achievements/AchievementsIds.h"

ENGINE_DESCRIBE(App::QvPlayer) {
    ENGINE_FIELD(uiStates);
    ENGINE_FIELD(standardHand);
    ENGINE_FIELD(splitHand);
    ENGINE_FIELD(chipManager);
}
ENGINE_DESCRIBE(App::QvBlackjackGame) {
    ENGINE_FIELD(chipManager);
    ENGINE_FIELD(deckCount);
    ENGINE_FIELD(END_GAME_PAUSE);
    type.Operation("Deal", &QvBlackjackGame::Deal);
    type.Operation("Stand", &QvBlackjackGame::Stand);
    type.Operation("DoubleDown", &QvBlackjackGame::DoubleDown);
    type.Operation("Split", &QvBlackjackGame::Split);
    type.Operation("InsuranceYes", &QvBlackjackGame::InsuranceYes);
    type.Operation("InsuranceNo", &QvBlackjackGame::InsuranceNo);
}

namespace App {

void QvPlayer::OnFirstFrame() { m_CurrencyMoneyGameProvider = ServiceLocator::Get<CurrencyMoneyGameProvider>(); }

// Answers no until the provider exists and is initialized. The money calls below use the provider
// without such a check, so this has to be asked first.
bool QvPlayer::CanBet(int quantity) const {
    return m_CurrencyMoneyGameProvider && m_CurrencyMoneyGameProvider->GetIsInitialized() &&
           m_CurrencyMoneyGameProvider->CanBet(quantity);
}
int QvPlayer::GetQuantity() const { return m_CurrencyMoneyGameProvider->GetQuantity(); }
void QvPlayer::Bet(int quantity) { m_CurrencyMoneyGameProvider->Bet(quantity); }
void QvPlayer::PlayFailedSound() const { m_CurrencyMoneyGameProvider->PlayFailedSound(); }
void QvPlayer::PlayCashSound() const { m_CurrencyMoneyGameProvider->PlayCashSound(); }

void QvPlayer::RefuseDeal() {
    PlayFailedSound();
    Feedback::ShowText(this, TableText(BlackjackText::NotEnoughMoney));
}

void QvPlayer::Win() {
    // The raised amount is written back, so that the achievement, the payment and the winnings
    // text agree. A lost round arrives here as well, with 0.
    if (totalWinnings > 0) totalWinnings = WithGamblingBonus(totalWinnings);
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, AchievementsIds::casino_money,
                                totalWinnings);
    m_CurrencyMoneyGameProvider->Win(totalWinnings);
}

bool QvPlayer::DoubleDownAvailable() const {
    // Offered on the first two cards only, with a score from 9 to 15 inclusive.
    const int score = currentHand->currentScore;
    return !endingGame && currentHand->tableCards.Count() == 2 && score >= 9 && score <= 15;
}

bool QvPlayer::SplitAvailable() const {
    const auto& cards = currentHand->tableCards;
    // One split per round. The cards are compared by rank, not by what they score.
    return !splitGame && !endingGame && cards.Count() == 2 && cards[0]->cardData.rank == cards[1]->cardData.rank;
}

int QvPlayer::GetWinnings(const Hand& hand) const {
    const int bet = GetPushWinnings(hand);
    // Includes the returned stake: a bet of 20 pays 40, or 50 with a natural 21. The extra half is
    // rounded down, so 5 pays 12.
    return 2 * bet + (hand->IsNatural21() ? bet / 2 : 0);
}

void QvPlayer::AddBet(int bet) {
    int& target = IsSplitHand() ? splitBet : currentBet;
    // Tests the whole new stake and not just the added chip, because nothing is paid until
    // SubtractBet.
    if (!CanStake(target + bet)) return PlayFailedSound();
    target += bet;
    uiStates->OnStateChange();
}

void QvPlayer::ClearBet() {
    currentBet = 0;
    uiStates->OnStateChange();
}

void QvPlayer::SubtractBet() {
    Bet(currentBet);
    uiStates->OnStateChange();
}

void QvPlayer::SubtractInsuranceBet() {
    // Half is rounded down: a bet of 25 insures 12 and currentBet becomes 37. insuredBet keeps
    // that part separately for AwardWinnings.
    insuredBet = currentBet / 2;
    Bet(insuredBet);
    currentBet += insuredBet;
}

void QvPlayer::SubtractDoubleDownBet() {
    doubleDownBet = currentBet;
    if (!CanStake(doubleDownBet)) return;
    Bet(doubleDownBet);
    (IsSplitHand() ? splitBet : currentBet) += doubleDownBet;
}

engine::Ref<Card> QvPlayer::DealCard(CardData card) {
    // Remembers the stake before insurance or doubling changes currentBet, so that ResetTable can
    // offer the same one for the next round.
    if (IsPlacingBet()) startingBet = currentBet;
    return currentHand->DealCard(card);
}

engine::Ref<Card> QvPlayer::DoubleDown(CardData card) {
    SubtractDoubleDownBet();
    // Doubling allows exactly one more card, so the hand already counts as standing when that card
    // is dealt.
    currentHand->doubleDown = currentHand->stand = true;
    return currentHand->DealCard(card);
}

// Moves the second card to the split hand, which is played first; NextHand later returns to the
// standard hand. The second hand costs another full stake. The moved card is returned so that the
// game can animate it.
engine::Ref<Card> QvPlayer::Split() {
    splitGame = true;
    const auto card = standardHand->TakeCard(1);
    splitHand->StartSplit(card);
    splitBet = currentBet;
    Bet(splitBet);
    currentHand = splitHand;
    return card;
}

void QvPlayer::NextHand() {
    currentHand = standardHand;
    standardHand->ResetPositionForSplit();
    splitHand->SetSplit(false);
    standardHand->SetSplit(true);
}

void QvPlayer::UpdateScore() {
    standardHand->UpdateScoreView();
    splitHand->UpdateScoreView();
}

// An unused split hand and a bust hand pay nothing, even if the dealer busts too. A natural beats
// a dealer's 21 made without one. An equal score returns the stake, as with 20 against 20, but a
// 21 of three cards loses to the dealer's natural.
int QvPlayer::PayoutOf(const Hand& hand, int dealerScore, bool dealerBlackjack) const {
    if (hand->tableCards.IsEmpty() || hand->IsBust()) return 0;
    const bool isNatural = hand->IsNatural21();
    if (dealerScore > 21 || (isNatural && !dealerBlackjack) || hand->currentScore > dealerScore)
        return GetWinnings(hand);
    return hand->currentScore == dealerScore && (!dealerBlackjack || isNatural) ? GetPushWinnings(hand) : 0;
}

void QvPlayer::AwardWinnings(int dealerScore, bool dealerBlackjack) {
    // Insurance pays twice its stake whatever the hands do: 10 insured returns 20 if the dealer
    // has a natural.
    totalWinnings = dealerBlackjack ? 2 * insuredBet : 0;
    bool hasWon = false;
    for (const Hand& hand : {standardHand, splitHand}) {
        const int payout = PayoutOf(hand, dealerScore, dealerBlackjack);
        totalWinnings += payout;
        // A returned stake is not a win, so a tie alone does not play the sound.
        hasWon |= payout > GetPushWinnings(hand);
        for (const auto& stack : chipManager->stacks)
            if (stack->isSplitBetStack == (hand == splitHand)) stack->isWinningStack = payout > 0;
    }
    // Even money replaces the computed total with a fixed one, 40 for a bet of 20, whether or not
    // the dealer has a natural. The exchange clears the choice for the next round.
    if (std::exchange(evenMoney, false)) totalWinnings = 2 * currentBet;
    if (hasWon) FindComponent<engine::AudioSource>()->Play();
    // Must precede the reset of the buttons and texts, because Win may raise the total that they
    // show.
    Win();
    uiStates->Reset();
    for (const Hand& hand : {standardHand, splitHand}) hand->ShowOutcome(dealerScore, dealerBlackjack);
    // Comes after the loop has set the winning flags, from which the piles take their size.
    chipManager->UpdateStacks();
}

void QvPlayer::ResetTable() {
    // Offers the last stake again if the player can still afford it; otherwise betting starts from
    // zero.
    currentBet = CanStake(startingBet) ? startingBet : 0;
    doubleDownBet = totalWinnings = splitBet = insuredBet = 0;
    standardHand->ResetHand();
    splitHand->ResetHand();
    currentHand = standardHand;
    splitGame = endingGame = false;
    // Last, because the buttons and the winnings text are derived from the values reset above.
    uiStates->Reset();
}

void QvBlackjackGame::OnFirstFrame() {
    player = Table::Named<QvPlayer>("Player");
    dealer = Table::Named<QvDealer>("Dealer");
    uiStates = Table::Named<QvUIStates>("UIStates");
    deck = FindComponent<CardDeck>();
    dealQueue.OnFinishedDealing([this] { FinishedDealing(); });
    QvTableResetManager::Done().Add(this, &QvBlackjackGame::HardResetTable);
    uiStates->SetEnabled(false); // there is no shoe until the first clean-up has ended
    // The first round opens like later ones: the clean-up runs, and its end calls HardResetTable,
    // which fills the deck.
    ResetTable();
}

// The event is static and would otherwise keep calling a table that is gone.
void QvBlackjackGame::OnObjectDestroyed() { QvTableResetManager::Done().RemoveAll(this); }

// Serves both captions of the button: the opening deal while a bet is being placed, and a further
// card for the current hand after that.
void QvBlackjackGame::Deal() {
    if (!player->IsPlacingBet()) return DealPlayer();
    if (player->CanBet(player->currentBet))
        InitialDeal();
    else
        player->RefuseDeal();
}

// The stake is paid before the first card. The cards are drawn at once, in turns between player
// and dealer, while the queue shows them afterwards.
void QvBlackjackGame::InitialDeal() {
    player->SubtractBet();
    DealPlayer();
    DealDealer();
    DealPlayer();
    DealDealer();
}

void QvBlackjackGame::DealPlayer() {
    uiStates->SetEnabled(false);
    dealQueue.DealCard(player->DealCard(deck->GetCard()));
}

void QvBlackjackGame::DealDealer() {
    uiStates->SetEnabled(false);
    // A face-down card is turned over before the dealer draws another. The score is recounted only
    // when the turn has ended, in FinishedAnimating.
    if (const auto holeCard = dealer->GetFacedownCard())
        dealQueue.AnimateCard(holeCard, Card::REVEAL, [this](const auto&) { FinishedAnimating(); });
    else
        dealQueue.DealCard(dealer->DealCard(deck->GetCard()));
}

void QvBlackjackGame::Stand() {
    player->StandOnCurrentHand();
    // No card is dealt, so the queue will not report back and the check has to be made directly.
    CheckIfEnded();
}

void QvBlackjackGame::DoubleDown() {
    uiStates->SetEnabled(false);
    dealQueue.DealCard(player->DoubleDown(deck->GetCard()));
    chipManager->UpdateStacks();
}

void QvBlackjackGame::Split() {
    // Refused before anything has changed, since the second hand needs a stake of its own.
    if (!player->CanStake(player->currentBet)) return player->RefuseDeal();
    uiStates->SetEnabled(false);
    dealQueue.DealCard(player->Split());
    // Split has made the split hand current, so this new card joins the one just moved there.
    DealPlayer();
    chipManager->UpdateStacks();
}

void QvBlackjackGame::FinishedDealing() {
    uiStates->buttonsEnabled = true;
    uiStates->OnStateChange();
    player->UpdateScore();
    dealer->UpdateScoreView();
    // Last, because it may deal again and switch off the buttons that were just enabled.
    CheckIfEnded();
}

void QvBlackjackGame::FinishedAnimating() {
    dealer->CalculateScore();
    FinishedDealing();
}

void QvBlackjackGame::CheckIfEnded() {
    // The first check of a round comes after the opening deal and goes to the insurance question.
    // The exchange makes sure that it is asked once; HardResetTable allows it again.
    if (!std::exchange(insuranceAsked, true)) return CheckInsurance();
    // Only a finished split hand leads on to the standard hand. Other cases go to
    // PlayerIsFinished, which waits if the player can still act.
    if (!player->splitGame || !player->IsSplitHand() || !player->HandIsEnded()) return PlayerIsFinished();
    player->NextHand();
    DealPlayer();
}

void QvBlackjackGame::CheckInsurance() {
    if (dealer->MayHaveNatural21())
        uiStates->ToggleInsurancePanel(true, player->IsNatural21());
    else
        PlayerIsFinished();
}

void QvBlackjackGame::InsuranceYes() {
    // Even money costs nothing, so only real insurance needs half the bet. After a refusal the
    // question stays open and can still be answered with no.
    if (!player->IsNatural21() && !player->CanStake(player->currentBet / 2)) return player->RefuseDeal();
    uiStates->ToggleInsurancePanel(false, false);
    if (player->IsNatural21()) {
        player->evenMoney = true;
    } else {
        player->SubtractInsuranceBet();
        dealer->Insurance();
    }
    CheckIfEnded();
}

void QvBlackjackGame::InsuranceNo() {
    uiStates->ToggleInsurancePanel(false, false);
    CheckIfEnded();
}

// Does nothing while the player is still playing. After that the dealer gets one card at a time:
// each one leads back here through FinishedDealing and CheckIfEnded until the dealer is done.
void QvBlackjackGame::PlayerIsFinished() {
    if (!player->IsEnded()) return;
    if (dealer->IsEnded()) return EndGame();
    player->currentHand->SetSplit(false);
    DealDealer();
}

void QvBlackjackGame::EndGame() {
    // The flag ensures a single payout per round, even if another check arrives during the pause.
    // It also rules out doubling and splitting.
    if (std::exchange(player->endingGame, true)) return;
    player->AwardWinnings(dealer->currentScore, dealer->IsNatural21());
    CallLater(END_GAME_PAUSE, [this] { ResetTable(); });
}

// Clears only scores and outcome displays. The stakes, hands and winning flags stay until
// HardResetTable, because the cards and chips still have to fly off the table.
void QvBlackjackGame::ResetTable() {
    uiStates->HideWinningsText();
    for (const auto& hand : {player->standardHand, player->splitHand}) {
        hand->ResetScore();
        hand->ResetOutcomes();
    }
    dealer->ResetScore();
    QvTableResetManager::Cleanup();
}

void QvBlackjackGame::HardResetTable() {
    insuranceAsked = false;
    deck->Shuffle(deckCount);
    // Set before the player is reset, because that refreshes the buttons, which would stay off
    // without it.
    uiStates->buttonsEnabled = true;
    player->ResetTable();
    dealer->Reset();
    // The winning flags go first, so that the piles are rebuilt at the plain stake and not at
    // twice its size.
    chipManager->HardReset();
    chipManager->UpdateStacks();
}

}
