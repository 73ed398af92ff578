/*
 * Shows the state of the blackjack table and passes the player's clicks on. A clicked chip raises
 * the bet in QvPlayer, after which the manager has the piles rebuilt from the stakes, so the chip
 * models hold no money of their own. QvUIStates derives the buttons from the player's state and
 * from buttonsEnabled, which is off while cards move. At the end of a round QvTableResetManager
 * flies the registered chips away, then the cards, and raises Done to let the game prepare the
 * next round.
 */
#include "activities/casino/blackjack/BlackjackControls.h"

#include "activities/casino/CasinoManagers.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"

ENGINE_DESCRIBE(App::QvChipStack) {
    ENGINE_FIELD(player);
    ENGINE_FIELD(starterChip);
    ENGINE_FIELD(IsDoubleDownStack);
    ENGINE_FIELD(isSplitBetStack);
}
ENGINE_DESCRIBE(App::QvChipMaterial) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(material);
}
ENGINE_DESCRIBE(App::QvChipManager) {
    ENGINE_FIELD(player);
    ENGINE_FIELD(stacks);
    ENGINE_FIELD(chipMaterials);
    type.Operation("ClearBet", &QvChipManager::ClearBet);
}
ENGINE_DESCRIBE(App::QvChipOnClick) {
    ENGINE_FIELD(chipManager);
    ENGINE_FIELD(chipValue);
    ENGINE_FIELD(clickEnabled);
}
ENGINE_DESCRIBE(App::QvChipToggle) {
    ENGINE_FIELD(pinkChip);
    ENGINE_FIELD(blueSkyChip);
    ENGINE_FIELD(redChip);
    ENGINE_FIELD(orangeChip);
    ENGINE_FIELD(greenChip);
    ENGINE_FIELD(blueChip);
}
ENGINE_DESCRIBE(App::QvTotalBetText) { ENGINE_FIELD(player); }
ENGINE_DESCRIBE(App::QvSplitBetText) {}
ENGINE_DESCRIBE(App::QvUIStates) {
    ENGINE_FIELD(dealButton);
    ENGINE_FIELD(doubleDownButton);
    ENGINE_FIELD(clearButton);
    ENGINE_FIELD(splitButton);
    ENGINE_FIELD(standButton);
    ENGINE_FIELD(gameOverPanel);
    ENGINE_FIELD(gameOverText);
    ENGINE_FIELD(insurancePanel);
    ENGINE_FIELD(player);
    ENGINE_FIELD(chipToggle);
}
ENGINE_DESCRIBE(App::QvTableResetManager) {
    ENGINE_FIELD(chipTray);
    ENGINE_FIELD(playerChips);
    ENGINE_FIELD(discardPile);
    ENGINE_FIELD(chipManager);
    ENGINE_FIELD(SPEED);
    ENGINE_FIELD(DELAY);
}

namespace App {

void QvChipStack::ResetChips() {
    for (const Table::Node& chip : chipStack) {
        // Taken off the reset manager's list before it is destroyed, or a later clean-up would try
        // to move a chip that no longer exists.
        QvTableResetManager::RemoveChip(chip);
        chip->Destroy();
    }
    chipStack.Clear();
}

// Builds the pile anew from the stake, so repeated calls do not make it grow.
void QvChipStack::UpdateChips() {
    ResetChips();
    RefreshCoinAmounts();
    RefreshPlayerChips();
}

void QvChipStack::RefreshCoinAmounts() {
    const QvPlayer::Hand& hand = isSplitBetStack ? player->splitHand : player->standardHand;
    const int bet = isSplitBetStack ? player->splitBet : player->currentBet;
    // A doubled stake is spread over two piles: a bet of 40 gives 20 on the normal pile and 20 on
    // the double-down pile. Without doubling the normal pile shows all 40 and the other stays
    // empty.
    int amount = hand->doubleDown ? bet / 2 : IsDoubleDownStack ? 0 : bet;
    if (isWinningStack) amount *= 2;
    chipList.Clear();
    // Takes the largest chip that still fits, so CHIPS has to stay in falling order, and its final
    // 1 lets the rest come out exactly. 86 becomes 50, 25, 10 and 1.
    for (const auto& [value, name] : QvChipManager::CHIPS)
        for (; amount >= value; amount -= value) chipList.Add(name);
}

void QvChipStack::RefreshPlayerChips() {
    for (const std::string& name : chipList) {
        // The height follows from the chips already placed, so the third one sits 0.06 above the
        // starter chip. This relies on the pile having been emptied first.
        const engine::Vector3 lift{0, 0.03f * float(chipStack.Count()), 0};
        const Table::Node chip =
            starterChip->Clone(starterChip->Position() + lift, starterChip->Rotation(), starterChip->Parent());
        QvTableResetManager::AddChip(chip);
        chip->FindComponent<engine::MeshRenderer>()->SetMaterial(FindComponent<QvChipManager>()->GetMaterial(name));
        // The starter chip is only a hidden template, so its copies have to be switched on.
        chip->SetActive(true);
        chipStack.Add(chip);
    }
}

// The piles are rebuilt even if AddBet refuses the chip; they then show the old stake again.
void QvChipManager::ChipClicked(int value) {
    player->AddBet(value);
    UpdateStacks();
}

void QvChipManager::ClearBet() {
    player->ClearBet();
    ResetStacks();
}

void QvChipManager::UpdateStacks() {
    for (const auto& stack : stacks) stack->UpdateChips();
}

void QvChipManager::ResetStacks() {
    for (const auto& stack : stacks) stack->ResetChips();
}

// Clears the flags but leaves the models alone. UpdateStacks has to follow before the piles shrink
// to the plain stake.
void QvChipManager::HardReset() {
    for (const auto& stack : stacks) stack->isWinningStack = false;
}

engine::Held<engine::Material> QvChipManager::GetMaterial(const std::string& name) const {
    for (const QvChipMaterial& entry : chipMaterials)
        if (std::ranges::equal(entry.name, name, [](char a, char b) { return std::tolower(a) == std::tolower(b); }))
            return entry.material;
    return {};
}

void QvChipOnClick::OnPointerDown(const engine::PointerEvent& event) {
    if (event.button != engine::PointerButton::Left) return;
    const auto manager = ServiceLocator::Get<BlackJackManager>(); // a standalone table has none
    if (!clickEnabled || (manager && manager->IsCurrencyExchangeViewActive())) return;
    FindComponent<engine::AudioSource>()->Play();
    chipManager->ChipClicked(chipValue);
}

void QvChipToggle::ToggleChips(bool enabled) {
    // The click gate and the colour change together, so a dimmed chip is also one that ignores
    // clicks.
    for (const auto& chip : {pinkChip, blueSkyChip, redChip, orangeChip, greenChip, blueChip}) {
        chip->ToggleChip(enabled);
        chip->FindComponent<engine::MeshRenderer>()->OwnMaterial()->SetMainColor(enabled ? engine::Color::White
                                                                                         : Table::Dimmed);
    }
}

void QvTotalBetText::OnFrame(float) {
    // Reads the stake every frame, so changes to it need no notice. A stake of zero shows as an
    // empty text.
    if (player) FindComponent<engine::Text>()->SetText(Amount() ? std::to_string(Amount()) : "");
}

void QvUIStates::OnFirstFrame() {
    insurancePanel->SetActive(false);
    ShowTableText(dealButton->Sceneling(), BlackjackText::Deal);
    ShowTableText(clearButton, BlackjackText::Clear);
    ShowTableText(standButton->Sceneling(), BlackjackText::Stand);
    ShowTableText(doubleDownButton->Sceneling(), BlackjackText::DoubleDown);
    ShowTableText(splitButton->Sceneling(), BlackjackText::Split);
    ServiceLocator::SubscribeMessage(MessageID::GUI::LanguageChanged, this,
                                     [this](const engine::Payload&, const engine::Payload&) {
                                         // The check matters during the clean-up: the text is
                                         // already hidden while totalWinnings still holds the last
                                         // win, and an unconditional refresh would bring it back.
                                         if (gameOverText->IsActiveSelf()) CheckWinningsText();
                                     });
}

// Clear and Stand take turns: one is for placing the bet, the other for playing the hand.
void QvUIStates::ShowClear(bool isShown) {
    clearButton->SetActive(isShown);
    standButton->Sceneling()->SetActive(!isShown);
}

// Switching off acts on the buttons at once. Switching on merely sets the flag; OnStateChange must
// follow to decide which buttons the hand allows.
void QvUIStates::SetEnabled(bool enabled) {
    buttonsEnabled = enabled;
    if (enabled) return;
    for (const auto& button : {dealButton, doubleDownButton, standButton, splitButton}) EnableButton(button, false);
    ShowClear(false);
    chipToggle->ToggleChips(false);
}

// One button serves as Deal while the bet is being placed and as Hit afterwards. An idle or ended
// player switches it off whatever buttonsEnabled says.
void QvUIStates::CheckDeal() {
    if (player->IsIdle() || player->IsEnded()) return EnableButton(dealButton, false);
    if (!buttonsEnabled || !(player->IsPlacingBet() || player->CanHit())) return;
    ShowTableText(dealButton->Sceneling(), player->IsPlacingBet() ? BlackjackText::Deal : BlackjackText::Hit);
    EnableButton(dealButton, true);
}

// Has to run after each change to the stake, the hand or buttonsEnabled, since the buttons do not
// watch these themselves. The chips depend on the player's phase alone.
void QvUIStates::OnStateChange() {
    chipToggle->ToggleChips(player->IsIdle() || player->IsPlacingBet());
    CheckDeal();
    EnableButton(standButton, buttonsEnabled && player->CanHit());
    EnableButton(doubleDownButton, buttonsEnabled && !player->IsEnded() && player->DoubleDownAvailable());
    EnableButton(splitButton, buttonsEnabled && player->SplitAvailable());
    ShowClear(player->IsPlacingBet());
}

void QvUIStates::ToggleInsurancePanel(bool show, bool evenMoney) {
    insurancePanel->SetActive(show);
    // Comes before OnStateChange, which reads the flag set here; in the other order the buttons
    // would stay off after the answer.
    SetEnabled(!show);
    if (!show) return OnStateChange();
    ShowTableText(insurancePanel, evenMoney ? BlackjackText::EvenMoney : BlackjackText::Insurance);
    ShowTableText(insurancePanel->FindDeep("YesButton"), BlackjackText::Yes);
    ShowTableText(insurancePanel->FindDeep("NoButton"), BlackjackText::No);
}

std::string QvUIStates::WinningsText(int amount) const {
    return TableText(BlackjackText::Winnings) + ": " + std::to_string(amount);
}

void QvUIStates::CheckWinningsText() {
    // A round that pays nothing hides the text and its panel instead of showing a zero.
    if (player->totalWinnings < 1) return HideWinningsText();
    Table::LabelOf(gameOverText)->SetText(WinningsText(player->totalWinnings));
    gameOverText->SetActive(true);
    gameOverPanel->SetActive(true);
}

void QvUIStates::HideWinningsText() {
    gameOverText->SetActive(false);
    gameOverPanel->SetActive(false);
}

void QvUIStates::Reset() {
    OnStateChange();
    CheckWinningsText();
}

// One event shared by the whole program and created on first use. It outlives the tables, so a
// listener has to remove itself when it is destroyed.
engine::Event<>& QvTableResetManager::Done() {
    static engine::Event<> done;
    return done;
}

// Only starts the flight; OnFrame does the moving. With no chips on the table that phase ends on
// its first frame.
void QvTableResetManager::Cleanup() {
    instance->FindComponent<engine::AudioSource>()->Play();
    instance->cleanupChips = true;
}

// Chips of a winning pile go to the player and other chips to the tray. The winning flags must
// therefore last until the flight is over. In the card phase every piece goes to the discard pile.
const Table::Node& QvTableResetManager::TargetOf(const Table::Node& piece) const {
    if (!cleanupChips) return discardPile;
    for (const auto& stack : chipManager->stacks)
        if (stack->isWinningStack && stack->ContainsChip(piece)) return playerChips;
    return chipTray;
}

void QvTableResetManager::OnFrame(float deltaTime) {
    // Also idle between the phases, when the chips have landed and the delayed call has not yet
    // released the cards.
    if (!cleanupChips && !cleanupCards) return;
    bool hasAllArrived = true;
    for (const Table::Node& piece : cleanupChips ? chips : cards) {
        const engine::Vector3 target = TargetOf(piece)->Position();
        piece->SetPosition(MoveTowards(piece->Position(), target, SPEED * deltaTime));
        // Pieces within 0.05 units count as landed and are hidden, but they stay in the list. The
        // phase ends only on a frame in which every piece is that close.
        if (Distance(piece->Position(), target) <= 0.05f)
            piece->SetActive(false);
        else
            hasAllArrived = false;
    }
    if (!hasAllArrived) return;
    if (std::exchange(cleanupChips, false)) {
        CallLater(DELAY, [this] { cleanupCards = true; });
        return;
    }
    // Cleared before the event, so that a listener can start a new clean-up.
    cleanupCards = false;
    Done().Raise(); // its listener destroys the hidden pieces
}

}
