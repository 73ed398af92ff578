/*
 * Runs the cash machines: moving money between the player's cash and bank deposit, and paying for
 * or punishing hacks. The manager finds the terminals below it and attaches each to the shared
 * save and reward objects. A terminal is itself the context of its screen and of both minigames,
 * so it sends itself with the message that starts a game and gets the result back through
 * FinishMinigame. Attempts are stored per terminal and kind of hack and start anew after a period,
 * which RefreshState checks.
 */
#include "activities/loot/RewardManager.h"
#include "activities/money/atm/ATMContexts.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "activities/money/stocks/StockExchangeSaves.h"
#include "activities/shop/OwnedItemsManager.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/activities/BlockableActivitySaves.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/RewardsSettings.h"
#include "world/crime/CrimeManager.h"
#include "world/interaction/InteractiveObject.h"

namespace App {

using engine::Ref;

// Declared ahead because the manager keeps references to terminals, while the terminals call the
// manager in their inline methods.
class ATMInteractiveObject;

/// Owns the cash machines below it, moves the money and pays for hacks.
class ATMManager final : public GameplayManager {
    ENGINE_TYPE(ATMManager)
public:
    /// Everything on one side moves to the other.
    void Transfer(IntSaveProperty& from, IntSaveProperty& to, engine::Name message) {
        // Moves no more than the target can hold, and the rest stays behind: with 2,147,483,000 in
        // the target and 1,000 to move, 647 go over and 353 remain. The difference is taken in 64
        // bits so that it cannot overflow.
        const int amount = int(std::min<int64_t>(from.Value(), int64_t(std::numeric_limits<int>::max()) - to.Value()));
        to.SetValue(to.Value() + amount);
        from.SetValue(from.Value() - amount);
        playerSave->RefreshScoreMemory(); // before saving: moved money is neither earned nor spent
        // Before the HUD shows the saved balance as a gain or a loss.
        ServiceLocator::SendMessage(message, this, amount);
        to.Save();
        from.Save();
    }
    void ReportFailedHack() {
        // Above 1, so a single failure passes the first threshold even from zero: with a threshold
        // of 100 it adds 120.
        constexpr float Weight = 1.2f; // of the first wanted star
        if (crimeManager)
            crimeManager->SetCrime(crimeManager->CriminalityValue() + Weight * crimeManager->Threshold(0));
    }

    Ref<PlayerSaveEntity> playerSave;
    Ref<RewardManager> rewardManager;

private:
    void OnInitialize() override;

    engine::List<Ref<ATMInteractiveObject>> Terminals;
    Ref<CrimeManager> crimeManager;
};

class ATMInteractiveObject final : public InteractiveObject,
                                   public IATMContext,
                                   public IHackingTerminalMinigameContext,
                                   public IHackingCreditCardMinigameContext {
    ENGINE_TYPE(ATMInteractiveObject)
    using Kind = HackingMinigameType;

public:
    void Attach(const Ref<ATMManager>& owner, const Ref<GameplayDirectorBase>& director) {
        manager = owner;
        m_ATMItemSettings = Settings().FindSettingsByID(m_ATMSettingsID);
        // Without settings the terminal stays unregistered, since the methods below read them
        // unchecked.
        if (!m_ATMItemSettings) return engine::Log::Error("Missing Settings for ID {0}", m_ATMSettingsID);
        m_ATMSaveDataManager = ServiceLocator::Get<ATMSaveDataManager>();
        m_OwnedItemsManager = director->GetManager<OwnedItemsManager>();
        Initialize(director);
        Register();
    }

    bool IsHackAvailable() const override { return m_LastReward < Terminal().MaxReward; }
    bool IsHackCreditCardAvailable() const override { return !Cards().GetDataItems().IsEmpty(); }
    int ToDepositAmount() const override { return Player().Score.Value(); }
    int ToWithdrawAmount() const override { return Player().BankDeposit.Value(); }
    bool IsStockExchageAvailable() const override {
        // With an empty account the exchange stays open as long as there are transactions, so the
        // player can still get at them.
        return ToWithdrawAmount() >= 1 ||
               !Player().StockExchangeTransactionsSaveEntityManager->Entity().TransactionsData().Items().IsEmpty();
    }
    bool IsBussinessInvestmentAvailable() const override { return true; }
    App::ATMSaveData& ATMSaveData() override {
        // Loads on first use, for callers that come before any IsHackingUnblocked.
        if (!m_ATMSaveData) RefreshState();
        return *m_ATMSaveData;
    }
    const App::HackingSettings& HackingSettings() const override { return m_ATMItemSettings->HackingItemSettings(); }
    bool IsHackingUnblocked(Kind kind) override {
        // Refreshes first, so that a block whose period has run out is lifted before the failures
        // are counted. With AttempsToBlock at 3, the third failure blocks.
        RefreshState();
        return Tries(kind).m_FailedAttempt <
               (kind == Kind::HackingTerminal ? Terminal().AttempsToBlock : CreditCard().AttempsToBlock);
    }

    void Hack() override { Send(MessageID::Minigame::StartHackingTerminal); }
    void HackCreditCard() override { Send(MessageID::Minigame::StartHackingCreditCard); }
    void StockExchange() override { Send(MessageID::Investments::ShowStockMarket); }
    void BussinessInvestment() override { Send(MessageID::Investments::ShowBussinessInvestment); }
    void Deposit() override { manager->Transfer(Player().Score, Player().BankDeposit, MessageID::ATM::Deposited); }
    void Withdraw() override { manager->Transfer(Player().BankDeposit, Player().Score, MessageID::ATM::Withdrawed); }

    float Penalization() const override { return Terminal().TimePenalizationSeconds; }
    // Each success in this period shortens the time, down to MinTime: with 60 seconds at most, 40
    // at least and 5 less per hack, 3 hacks leave 45 and 5 hacks leave 40 rather than 35.
    float TimeLimit() const override {
        const float shortened =
            float(Terminal().MaxTime) - Terminal().TimeReductionPerAttempt * float(m_HackedTerminalCount);
        return engine::Clamp(shortened, float(Terminal().MinTime), float(Terminal().MaxTime));
    }

private:
    static const ATMSettings& Settings() { return SettingsManager::RewardsSettings()->ATMSettings(); }
    const HackingTerminalSettings& Terminal() const { return HackingSettings().HackingTerminalSettings(); }
    const HackingCreditCardSettings& CreditCard() const { return HackingSettings().HackingCreditCardSettings(); }
    PlayerSaveEntity& Player() const { return *manager->playerSave; }
    CreditCardItemsManager& Cards() const { return m_OwnedItemsManager->CreditCardItemsManager; }
    ATMHackingSaveData& Tries(Kind kind) { return ATMSaveData().m_ATMStateSaveData.GetData(kind); }
    void Send(engine::Name message) { ServiceLocator::SendMessage(message, this); }
    App::LockableType GetLockableType() const override { return App::LockableType::ATM; }

    void RefreshState() {
        // Must come first: Tries goes through ATMSaveData(), which would call RefreshState again
        // while the pointer is empty.
        m_ATMSaveData = m_ATMSaveDataManager->Load(m_ATMSettingsID);
        // Clears the tries of one kind if its period is over, then returns its successes, which
        // are 0 after a reset. The two kinds have separate periods, so one can start anew while
        // the other goes on.
        const auto successes = [this](Kind kind, const ReuseActionSetting& period) {
            if (m_ATMSaveDataManager->IsTimeToResetATM(Tries(kind), period)) {
                Tries(kind).Reset();
                m_ATMSaveDataManager->Save(); // with the new period, or a restart would bring the block back
            }
            return Tries(kind).m_SuccessAttempt;
        };
        m_HackedTerminalCount = successes(Kind::HackingTerminal, Terminal().ResetDuration);
        m_HackedCreditCardCount = successes(Kind::HackingCreditCard, CreditCard().ResetDuration);
    }

    /// True for a success.
    bool Record(Kind kind, MinigameResult result) {
        // The comma puts both steps under the condition, so only a failure raises the crime level.
        // A result that is neither failed nor completed changes no count.
        if (result == MinigameResult::Failed) Tries(kind).AddFailedAttemps(1), manager->ReportFailedHack();
        if (result == MinigameResult::Completed) Tries(kind).AddSuccessAttemps(1);
        m_ATMSaveDataManager->Save();
        return result == MinigameResult::Completed;
    }

    void FinishTerminal(MinigameResult result) override {
        if (!Record(Kind::HackingTerminal, result)) return;
        // Uses the count from before this success, then raises it to keep up with the saved one
        // until the next refresh. With a minimum of 100, 50 more per hack and a maximum of 220,
        // the hacks pay 100, 150, 200 and 220, after which IsHackAvailable returns false.
        m_LastReward = std::min(Terminal().MinReward + m_HackedTerminalCount++ * Terminal().RewardIncreasePerAttempt,
                                Terminal().MaxReward);
        manager->rewardManager->AssignHackingReward(m_LastReward, Settings().TerminalDoubleRewardAdID());
    }

    void FinishCreditCard(MinigameResult result) override {
        constexpr int CardUsedTextID = 4153;
        const bool isWon = Record(Kind::HackingCreditCard, result);
        // A card is used up by a win and a loss alike, but not by a result of None.
        if (result != MinigameResult::None && IsHackCreditCardAvailable()) {
            // The copied pointer keeps the card alive while its entry is taken out of the list.
            Cards().Remove(std::shared_ptr(Cards().GetDataItems()[0]));
            Cards().Save();
            Feedback::ShowRefusal(this, CardUsedTextID);
        }
        if (!isWon) return;
        ++m_HackedCreditCardCount;
        manager->rewardManager->AssignHackingReward(
            engine::Random::Range(CreditCard().MinReward, CreditCard().MaxReward + 1),
            Settings().CreditCardDoubleRewardAdID());
    }

    std::string m_ATMSettingsID; ///< of its settings and its save record
    Ref<ATMManager> manager;
    int m_HackedTerminalCount = 0, m_HackedCreditCardCount = 0; ///< in this period
    int m_LastReward = 0;                                       ///< of the terminal, since the scene began
    const ATMItemSettings* m_ATMItemSettings = nullptr;
    std::shared_ptr<App::ATMSaveData> m_ATMSaveData;
    Ref<ATMSaveDataManager> m_ATMSaveDataManager;
    Ref<OwnedItemsManager> m_OwnedItemsManager;
};

// Defined down here because Attach needs the complete terminal class. The save and the managers
// are fetched before the terminals are attached, as those reach them through this object.
void ATMManager::OnInitialize() {
    playerSave = &m_GameplayDirector->Saves()->playerSave;
    crimeManager = m_GameplayDirector->GetManager<CrimeManager>();
    rewardManager = m_GameplayDirector->GetManager<RewardManager>();
    Sceneling()->FindAllInChildren(Terminals, true);
    for (const auto& terminal : Terminals) terminal->Attach(this, m_GameplayDirector);
}

}

ENGINE_DESCRIBE(App::ATMManager) {}
ENGINE_DESCRIBE(App::ATMInteractiveObject) { ENGINE_FIELD(m_ATMSettingsID); }
