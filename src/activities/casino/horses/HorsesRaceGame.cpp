/*
 * Runs the betting table of a horse race from the first chip to the pay-out. A click on a spot
 * puts down a chip that takes the spot's name as its bet, and currentCashBet follows the sum on
 * the table. StartRace checks the bet, locks the table and takes the stake. SetPlace must then
 * fill all three places before FinishRace judges the chips by name, credits the win and starts the
 * timed pay-out display. NewRace clears the results first and the table last. Chips are kept in no
 * list: they are found by tag whenever they are needed.
 */
#include "activities/casino/horses/HorsesRaceGame.h"

#include "activities/casino/CasinoManagers.h"
#include "activities/casino/screens/CasinoViews.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/effects/WorldText.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/EventSystem.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/GuiEffects.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SoundSettings.h"

ENGINE_DESCRIBE(App::ToRemove) {}
ENGINE_DESCRIBE(App::BBChipData) {
    ENGINE_FIELD(meshRend);
    ENGINE_FIELD(greenMat);
    ENGINE_FIELD(redMat);
    ENGINE_FIELD(blueMat);
    ENGINE_FIELD(skyBlueMat);
    ENGINE_FIELD(orangeMat);
    ENGINE_FIELD(pinkMat);
    ENGINE_FIELD(doubleMat);
    ENGINE_FIELD(resultCanvas);
}
ENGINE_DESCRIBE(App::QvHorsesRaceBetController) {
    ENGINE_FIELD(horsesraceGame);
    ENGINE_FIELD(betButtons);
    ENGINE_FIELD(clipChipHandle);
    ENGINE_FIELD(betPositionChip);
    // Content calls these operations by the quoted text, so renaming a method must leave the text
    // as it is.
    type.Operation("setSelectedMoneyToBet", &QvHorsesRaceBetController::setSelectedMoneyToBet);
    type.Operation("setSelectedChipObject", &QvHorsesRaceBetController::setSelectedChipObject);
    type.Operation("TrisDropDownValueChange", &QvHorsesRaceBetController::TrisDropDownValueChange);
}
ENGINE_DESCRIBE(App::QvHorsesRaceGame) {
    ENGINE_FIELD(betController);
    ENGINE_FIELD(horsesController);
    ENGINE_FIELD(raceResult);
    ENGINE_FIELD(resultIndicatorList);
    ENGINE_FIELD(raceTrisResult);
    ENGINE_FIELD(HorsesStatsRoot);
    ENGINE_FIELD(bUseFakeTrisResult);
    ENGINE_FIELD(clipChipHandle);
    ENGINE_FIELD(clipTap);
    ENGINE_FIELD(CASINOPOS_CHIPS_CONTAINER);
    ENGINE_FIELD(MoneyLostLabelText);
    ENGINE_FIELD(MoneyWonLabelText);
    ENGINE_FIELD(MoneyNetLabelText);
    ENGINE_FIELD(TrisBetLabelText);
    ENGINE_FIELD(WinTexts);
    ENGINE_FIELD(StartRaceText);
    ENGINE_FIELD(X1PayText);
    ENGINE_FIELD(X2PayText);
    ENGINE_FIELD(X3PayText);
    ENGINE_FIELD(XTrisPayText);
    ENGINE_FIELD(RestartText);
    ENGINE_FIELD(movingStepChipsValue);
    ENGINE_FIELD(raceView);
    ENGINE_FIELD(m_Coins);
    type.Operation("StartRace", &QvHorsesRaceGame::StartRace);
    type.Operation("NewRace", &QvHorsesRaceGame::NewRace);
}

namespace App {

static constexpr const char *BetSpotTag = "betObject", *BetChipTag = "betChip", *PayPlaceTag = "payPos";

static float ValueOfChip(const Table::Node& chip) { return chip->FindComponent<BBChipData>()->betValue(); }
// Cuts towards zero, so 12.9 gives "12". A negative zero, as PaymentHub produces before anything
// is lost, still gives "0".
static std::string Whole(float amount) { return std::to_string(int(amount)); }
// The count belongs to the name and not to the line, as in "won_1_Gibson". A renamed runner
// therefore starts a new count.
static std::string WinsKey(const std::string& runner) { return "won_1_" + runner; }

// Comparing floats exactly works because chip values are whole numbers. Whatever is not listed
// turns blue, a 1 as well as a pay-out of 125, which ShowAsPayout then recolours.
void BBChipData::SetBetValue(float value) {
    betValue_tmp = value;
    meshRend->SetMaterial(value == 100  ? pinkMat
                          : value == 50 ? skyBlueMat
                          : value == 25 ? redMat
                          : value == 10 ? orangeMat
                          : value == 5  ? greenMat
                                        : blueMat);
}

// Call it after SetBetValue: the label is written from the value of that moment, and a later
// SetBetValue would replace the pay-out material.
void BBChipData::ShowAsPayout(const std::string& betCode) {
    s_posID = betCode;
    meshRend->SetMaterial(doubleMat);
    resultCanvas->SetActive(true);
    Sceneling()
        ->FindChild("valueCanvas/Canvas/ResultValue")
        ->FindComponent<engine::WorldText>()
        ->SetText(Whole(betValue_tmp));
}

void QvHorsesRaceBetController::OnFirstFrame() {
    // The drop-downs are added in order of place, so trisGos[0] is the choice for first place.
    // trisChoice and horsesResult use the same index. ResetBet comes after this loop because it
    // blanks the drop-downs found here.
    for (int place = 1; place <= QvHorsesRaceGame::Places; ++place)
        trisGos.Add(Table::Named<engine::Dropdown>("Tris_" + std::to_string(place) + "Dropdown"));
    ResetBet();
}

// Changes only the look of the buttons. The value of the next chip arrives separately through
// setSelectedMoneyToBet.
void QvHorsesRaceBetController::setSelectedChipObject(Table::Node chosen) {
    for (const Table::Node& button : betButtons) {
        const bool isChosen = button == chosen;
        button->FindComponent<engine::Image>()->SetColor(isChosen ? Table::Dimmed : engine::Color::White);
        button->SetLocalScale(engine::Vector3::One * (isChosen ? 1.2f : 1.f));
    }
    Feedback::Play(clipChipHandle);
}

// Entries 0 to 5 are horses 1 to 6 and entry 6 is none, so the line code is the entry plus one. A
// horse can hold one place only: if horse 3 is picked for first place while trisChoice[2] is 3,
// the third drop-down goes back to none. The zeros that ResetRace leaves in trisChoice never
// match, since line codes begin at 1.
void QvHorsesRaceBetController::TrisDropDownValueChange(int index) {
    const int entry = trisGos[size_t(index)]->Value();
    trisChoice.at(size_t(index)) = entry + 1;
    if (entry == unselectedTrisValue) return;
    for (size_t other = 0; other < trisChoice.size(); ++other)
        if (int(other) != index && trisChoice[other] == entry + 1) return trisGos[other]->SetValue(unselectedTrisValue);
}

// Nothing is paid back here, because chips on the table do not leave the balance until StartRace.
// It runs on the first frame, with a new race, and when the balance no longer covers the table.
void QvHorsesRaceBetController::ResetBet() {
    horsesraceGame->currentCashBet = 0;
    for (const Table::Node& chip : Table::Tagged(BetChipTag)) chip->Destroy();
    engine::List<engine::Ref<ToRemove>> swept;
    engine::Scenes::FindAll(swept);
    for (const auto& marker : swept) marker->Sceneling()->Destroy();
    for (const auto& dropdown : trisGos) dropdown->SetValue(unselectedTrisValue);
    UnlockBetsOnTheTable();
}

// The flag is needed besides the switches below: chips keep their colliders while locked, and only
// the flag stops a click from picking one up.
void QvHorsesRaceBetController::SetLocked(bool isLocked) {
    bTableBetsAreLocked = isLocked;
    SetTrisInteractable(!isLocked);
    SetBetObjectsInteractable(!isLocked);
}

void QvHorsesRaceBetController::SetTrisInteractable(bool isInteractable) {
    for (const auto& dropdown : trisGos) dropdown->SetInteractable(isInteractable);
}

// A spot without its collider takes no clicks, and without its renderer it is not drawn. Chips
// carry another tag and stay visible throughout the race.
void QvHorsesRaceBetController::SetBetObjectsInteractable(bool isInteractable) {
    for (const Table::Node& spot : Table::Tagged(BetSpotTag)) {
        spot->FindComponent<engine::Collider>()->SetEnabled(isInteractable);
        spot->FindComponent<engine::MeshRenderer>()->SetEnabled(isInteractable);
    }
}

// Compares the whole name, so a pay-out chip called "TRIS_BET_PAY" is not taken for the bet. Gives
// an empty node if there is no such chip.
Table::Node QvHorsesRaceBetController::ChipOnTrisBet() const {
    for (const Table::Node& chip : Table::Tagged(BetChipTag))
        if (chip->Name() == TrisBet) return chip;
    return {};
}

// With a trifecta chip on the table all three chosen horses count as backed; without one the
// drop-downs are ignored. Otherwise the start of the chip's name decides: "3_1" and "3_2" both
// back horse 3.
bool QvHorsesRaceBetController::IsBacked(int lineCode) const {
    if (bDoesExistTrisBet() && std::ranges::count(trisChoice, lineCode)) return true;
    return bool(Table::Tagged(BetChipTag).Find([&](const Table::Node& chip) {
        return chip->Name().starts_with(std::to_string(lineCode) + "_");
    }));
}

// Without a trifecta chip any single chip is enough. With one, every drop-down must name a horse,
// even if other chips lie on the table: "3_1" plus a trifecta that lacks its third horse is
// refused.
bool QvHorsesRaceBetController::bDoesExistCorrectBet() const {
    if (!bDoesExistTrisBet()) return !Table::Tagged(BetChipTag).IsEmpty();
    return !trisGos.Find([](const auto& dropdown) { return dropdown->Value() == unselectedTrisValue; });
}

// Serves for stakes and pay-outs alike, so it leaves currentCashBet alone. Whoever places a stake
// has to call BetMoney as well.
Table::Node QvHorsesRaceBetController::CreateChip(float value, const std::string& name,
                                                  engine::Vector3 position) const {
    const Table::Node chip = betPositionChip->Instantiate(position, {}, Sceneling());
    chip->SetLocalScale({2.5f, 4, 0.18f});
    chip->SetName(name);
    chip->FindComponent<BBChipData>()->SetBetValue(value);
    return chip;
}

// A negative value takes a chip back. Each placed or removed chip must pass through here, or the
// stake taken at the start differs from what lies on the table.
void QvHorsesRaceBetController::BetMoney(float value) {
    horsesraceGame->currentCashBet += value;
    Feedback::Play(clipChipHandle);
}

void QvHorsesRaceBetController::OnPointerClick(const engine::PointerEvent& event) {
    if (event.button != engine::PointerButton::Left || bTableBetsAreLocked) return;
    // A finger that has dragged the table must not also place a chip when it is lifted. This works
    // as long as the click arrives before OnDragEnd takes the pointer out of the set.
    if (m_Dragging.contains(event.pointer) || !horsesraceGame->IsInitialized()) return;
    if (!ServiceLocator::Get<HorsesRaceManager>()->IsCurrencyExchangeViewActive()) Press(event.hit.object);
}

void QvHorsesRaceBetController::OnDrag(const engine::PointerEvent& event) {
    // Below the threshold a slight tremble still counts as a click. Once beyond it the pointer
    // stays marked until the drag ends, even if it returns to where it was pressed.
    if (Distance(event.position, event.pressPosition) > engine::EventSystem::DragThreshold())
        m_Dragging.insert(event.pointer);
}

void QvHorsesRaceBetController::Press(const Table::Node& target) {
    constexpr int NotEnoughChipsTextID = 15105;
    const bool isSpot = target->Tag() == engine::Name(BetSpotTag);
    if (isSpot) {
        CurrencyMoneyGameProvider& chips = *horsesraceGame->currencyMoneyGameProvider;
        // The balance still includes the chips on the table, so the new chip is checked together
        // with them: with 75 down and 50 selected, the question is whether 125 can be bet.
        const bool isShort = !chips.CanBet(int(selectedMoneyToBet + horsesraceGame->currentCashBet));
        if (isShort) Feedback::ShowText(this, Feedback::Text(NotEnoughChipsTextID));
        // Returns before the drop-downs are touched, so a refused trifecta chip does not enable
        // them. With no value selected there is a sound but no text.
        if (isShort || selectedMoneyToBet == 0) return chips.PlayFailedSound();
        CreateChip(selectedMoneyToBet, target->Name(), target->Position());
        BetMoney(selectedMoneyToBet);
    }
    // Spot and chip share the name, so the tag tells them apart: placing the trifecta chip enables
    // the drop-downs, picking it up disables them.
    if (target->Name() == TrisBet) SetTrisInteractable(isSpot);
    if (target->Tag() == engine::Name(BetChipTag)) {
        // The value has to be read while the chip still exists, so the refund comes before
        // Destroy.
        BetMoney(-ValueOfChip(target));
        target->Destroy();
    }
}

void QvHorsesRaceGame::ShowTexts() {
    MoneyLostLabelText->SetText(Feedback::Text(15100) + ":");
    MoneyWonLabelText->SetText(Feedback::Text(15101) + ":");
    MoneyNetLabelText->SetText(Feedback::Text(15102) + ":");
    TrisBetLabelText->SetText(Feedback::Text(15103));
    for (const Table::Label& label : WinTexts) label->SetText(Feedback::Text(15104) + ":");
    // The order of the labels is the order of the text numbers, from 15106 for StartRaceText to
    // 15111 for RestartText. A label inserted in the middle shifts all that follow.
    int textID = 15106;
    for (const Table::Label& label : {StartRaceText, X1PayText, X2PayText, X3PayText, XTrisPayText, RestartText})
        label->SetText(Feedback::Text(textID++));
}

void QvHorsesRaceGame::OnInitialize() {
    ShowTexts();
    ServiceLocator::SubscribeMessage(MessageID::GUI::LanguageChanged, this,
                                     [this](const engine::Payload&, const engine::Payload&) { ShowTexts(); });
    currencyMoneyGameProvider = m_GameplayDirector->GetManager<CurrencyMoneyGameProvider>();
    // These controls are not set by content but looked up by name, so the scene must keep the
    // names. OnFrame waits for IsInitialized before it uses the labels.
    StartRaceButton = Table::Named<engine::Button>("StartRaceButton");
    NewRaceButton = Table::Named<engine::Button>("NewRaceButton");
    MoneyTotalText = Table::Named<engine::Text>("MoneyTotalText");
    MoneyNetText = Table::Named<engine::Text>("MoneyNetText");
    MoneyWonText = Table::Named<engine::Text>("MoneyWonText");
    TextMyCash = Table::Named<engine::Text>("TextMyCash");
    TextCurrentMoneybet = Table::Named<engine::Text>("TextCurrentMoneyBet");
}

void QvHorsesRaceGame::OnFrame(float) {
    if (!IsInitialized()) return;
    // Chips on the table may have been sold at the exchange.
    const int owned = currencyMoneyGameProvider->CurrencyQuantity();
    // Applies only before the start. Afterwards owning less than the stake is normal: with 100
    // owned and 80 bet, 20 remain.
    if (!m_IsStakeTaken && owned < int(currentCashBet)) betController->ResetBet();
    // Chips on the table are shown as already gone. With 500 owned and 120 bet the player reads
    // 380; once the stake is taken the balance itself is lower, and subtracting again would count
    // it twice.
    const int free = owned - (m_IsStakeTaken ? 0 : int(currentCashBet));
    TextMyCash->SetText(engine::Format("{0:0,0} {1}", free, MONEY_SYMBOL));
    TextCurrentMoneybet->SetText(engine::Format("{0:0,0} {1}", int(currentCashBet), MONEY_SYMBOL));
}

void QvHorsesRaceGame::OnPhysicsStep(float deltaTime) {
    // The test also does the moving, so it has to run once per entry and step. An entry goes when
    // its chip has arrived or has been destroyed, as NewRace can do in mid-flight. At 20 units per
    // second a step of 0.02 s covers 0.4 units.
    m_ChipMoves.RemoveAll([&](const ChipMove& move) {
        if (!move.chip) return true;
        move.chip->SetPosition(MoveTowards(move.chip->Position(), move.target, movingStepChipsValue * deltaTime));
        return Distance(move.chip->Position(), move.target) < 0.001f;
    });
}

void QvHorsesRaceGame::DisplayHorsesStats(bool isVisible) {
    HorsesStatsRoot->SetActive(isVisible);
    // isVisible is part of the condition, so the rows are looked up and refreshed only when the
    // board is shown.
    for (int line = 1; isVisible && line <= BBStaticVariable::horse_line_runnerName.Count(); ++line) {
        const Table::Node row = HorsesStatsRoot->FindDeep("TextWon_line_" + std::to_string(line));
        const std::string& name = BBStaticVariable::GetRunnerName(line);
        Table::LabelOf(row)->SetText(std::to_string(engine::Preferences::Shared().GetInt(WinsKey(name))));
        Table::LabelOf(row->FindChild("TextName"))->SetText(name);
    }
}

void QvHorsesRaceGame::StoreWins(const std::string& winner) {
    engine::Preferences& store = engine::Preferences::Shared();
    store.SetInt(WinsKey(winner), store.GetInt(WinsKey(winner)) + 1);
}

void QvHorsesRaceGame::StartRace() {
    if (!betController->bDoesExistCorrectBet()) return Feedback::Play(clipTap);
    // Both checks come before any change, so a refused start leaves the table open for betting.
    if (!currencyMoneyGameProvider->CanBet(int(currentCashBet))) return currencyMoneyGameProvider->PlayFailedSound();
    // The flag goes up together with the bet below; otherwise OnFrame would subtract the stake
    // from a balance that has already paid it.
    bRaceInProgress = m_IsStakeTaken = true;
    // The exit stays blocked until FinishRace. If another kind of view is active, exitButton keeps
    // its earlier value, which may be empty.
    if (const auto view = ServiceLocator::Get<ViewsManager>()->GetActiveView().As<HorsesRaceCasinoMiniGameView>()) {
        exitButton = view->exitButton;
        exitButton->SetInteractable(false);
    }
    betController->LockBetsOnTheTable();
    horsesController->RunHorses();
    if (raceView) raceView->SetActive(true);
    currencyMoneyGameProvider->Bet(int(currentCashBet));
    // NewRaceButton returns at the end of the pay-out display, StartRaceButton in ResetRace.
    NewRaceButton->SetInteractable(false);
    StartRaceButton->SetInteractable(false);
}

void QvHorsesRaceGame::SetPlace(int place, int lineCode) {
    // A place beyond the third makes at() throw, so the caller must stop after three horses.
    // Places count from 0 and lines from 1: SetPlace(0, 4) stores 4 as the winner and lights the
    // fourth indicator with "1".
    horsesResult.at(size_t(place)) = lineCode;
    raceResult[size_t(place)]->SetText(BBStaticVariable::GetRunnerName(lineCode));
    raceTrisResult[size_t(place)]->SetText(std::to_string(lineCode));
    const Table::Node& indicator = resultIndicatorList[size_t(lineCode - 1)];
    indicator->SetActive(true);
    indicator->FindComponent<engine::Image>()->SetColor(Feedback::Green);
    Table::LabelOf(indicator)->SetText(std::to_string(place + 1));
}

void QvHorsesRaceGame::FinishRace() {
    bRaceInProgress = false;
    if (raceView) raceView->SetActive(false);
    if (exitButton) exitButton->SetInteractable(true);
    // Only the winner is counted. The first place must be set by now, because a line code of 0
    // would index before the first name.
    StoreWins(BBStaticVariable::GetRunnerName(horsesResult[0]));
    // Must precede the display, which reads the winnings, the winning chips and the pay positions
    // found here.
    JudgeChips();
    StartRunlet(DisplayWonAndLostChips());
}

engine::Vector3 QvHorsesRaceGame::GetPositionToPay(const std::string& code) {
    for (const Table::Node& place : Table::Tagged(PayPlaceTag))
        if (place->Name() == code) return place->Position();
    return {};
}

// Chips are named horse first and pay places place first. If horse 3 wins, the chip sought is
// "3_1" and its pay-out goes to "1_3".
void QvHorsesRaceGame::JudgeChips() {
    m_WonChips = {};
    for (size_t i = 0; i < Places; ++i) {
        const std::string horse = std::to_string(horsesResult[i]), place = std::to_string(i + 1);
        for (const Table::Node& chip : Table::Tagged(BetChipTag))
            if (chip->Name() == horse + "_" + place) m_WonChips[i] = chip;
        positionToPay[i] = GetPositionToPay(place + "_" + horse);
    }
    // The trifecta needs the right order, not just the right three horses. The slot stays empty if
    // no chip lies on that bet.
    if (bUseFakeTrisResult || betController->trisChoice == horsesResult)
        m_WonChips[Places] = betController->ChipOnTrisBet();
    // Read after every race, whether the trifecta wins or not, so the scene must contain this
    // object.
    positionToPay[Places] = engine::Scenes::FindByName("TRIS_PAY")->Position();
    // A 25 on the winner gives 125 and a 10 on the trifecta gives 500, together 625. The money is
    // credited here, before the display, and so does not depend on the chips' animation.
    m_Winnings = 0;
    for (size_t i = 0; i <= Places; ++i)
        if (m_WonChips[i]) m_Winnings += int(ValueOfChip(m_WonChips[i])) * PayMultipliers[i];
    if (m_Winnings > 0) currencyMoneyGameProvider->Win(m_Winnings);
}

// Takes 12 seconds after a win and 6 otherwise. The button for a new race comes last, so that
// ResetRace cannot clear the sums while they are still being shown.
engine::Runlet QvHorsesRaceGame::DisplayWonAndLostChips() {
    if (m_Winnings > 0) {
        WinOnMultiPlaces();
        co_await engine::Seconds(1);
        PaymentHub(float(m_Winnings), false);
        m_Coins->Play();
        Feedback::Play(SettingsManager::SoundSettings()->ShopSettings.CollectMoney);
        co_await engine::Seconds(5);
    }
    RemoveLostChips();
    co_await engine::Seconds(6);
    NewRaceButton->SetInteractable(true);
}

// The staked chip stays where it is. A second chip with the multiplied value slides from the
// container to the pay place. PayChip keeps RemoveLostChips from sweeping it away.
void QvHorsesRaceGame::WinOnMultiPlaces() {
    Feedback::Play(clipChipHandle);
    for (size_t i = 0; i <= Places; ++i) {
        const Table::Node& won = m_WonChips[i];
        if (!won) continue;
        const Table::Node chip = betController->CreateChip(ValueOfChip(won) * float(PayMultipliers[i]),
                                                           won->Name() + "_PAY", CASINOPOS_CHIPS_CONTAINER->Position());
        chip->AddComponent<PayChip>();
        chip->FindComponent<BBChipData>()->ShowAsPayout(won->Name());
        m_ChipMoves.Add({chip, positionToPay[i]});
    }
}

// Lost chips slide to the container and remain there until ResetBet destroys them. PaymentHub is
// called even when nothing was lost, since only the losing step writes the final total.
void QvHorsesRaceGame::RemoveLostChips() {
    float lost = 0;
    for (const Table::Node& chip : Table::Tagged(BetChipTag)) {
        if (chip->FindComponent<PayChip>() || std::ranges::count(m_WonChips, chip)) continue;
        m_ChipMoves.Add({chip, CASINOPOS_CHIPS_CONTAINER->Position()});
        chip->AddComponent<ToRemove>();
        lost += ValueOfChip(chip);
    }
    PaymentHub(lost, true);
}

void QvHorsesRaceGame::PaymentHub(float value, bool isLoseStep) {
    (isLoseStep ? currentRaceLoseResult : currentRaceWonResult) += value;
    // The total stays 0 until the losing step, then is the win minus the whole stake, winning
    // chips included. With 25 on the winner and 10 lost it is 125 - 35, shown as "+90", while
    // MoneyNetText shows "-10".
    const float endResult = isLoseStep ? currentRaceWonResult - currentCashBet : 0;
    MoneyTotalText->SetText((endResult > 0 ? "+" : "") + Whole(endResult));
    MoneyWonText->SetText(Whole(currentRaceWonResult));
    MoneyNetText->SetText(Whole(-currentRaceLoseResult));
}

// ResetBet comes last because it also unlocks the table, which should open only when the results
// are cleared and the horses are back.
void QvHorsesRaceGame::NewRace() {
    ResetRace();
    horsesController->SetHorsesToStartPosition();
    betController->ResetBet();
}

// Also prepares the very first race through OnRun. It leaves the chips alone; NewRace clears them
// with ResetBet.
void QvHorsesRaceGame::ResetRace() {
    currentRaceWonResult = currentRaceLoseResult = currentCashBet = 0;
    m_IsStakeTaken = false;
    StartRaceButton->SetInteractable(true);
    horsesResult = betController->trisChoice = {};
    for (const auto& labels : {raceResult, raceTrisResult})
        for (const Table::Label& label : labels) label->SetText("?");
    // Adds nothing, but writes the cleared sums into the labels.
    PaymentHub(0, false);
    for (const Table::Node& indicator : resultIndicatorList) indicator->SetActive(false);
    DisplayHorsesStats(true);
}

}
