/*
 * Keeps the count, timing and end of an event's rounds in the player's save, and spawns a fixed
 * list of items by those rules. A generator finds its event in OnInitialize, after which each
 * check goes through the free places, the start time and the repeat limit before a round is
 * counted. Counting is saved before the items appear, so an interrupted round still counts. The
 * runlet then places the items and ends the event if that was the last round.
 */
#include "activities/loot/events/GameEventRounds.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/TextColors.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/LootSettings.h"

namespace App {

void GameEventRoundsBase::OnInitialize() {
    // The generator must sit below a GameEvent that already has its settings, as the templates
    // loaded by GameEvent do.
    m_GameEventSettingsItem = FindInParents<GameEvent>(true)->Settings;
    // Called for its side effect: the first meeting with an event creates and saves its record.
    Record();
}

GameEventsSaveEntityManager GameEventRoundsBase::Saves() const {
    return GameEventsSaveEntityManager(m_GameplayDirector->Saves()->playerSave);
}

GameEventSettingsDataBase& GameEventRoundsBase::Record() const {
    auto record = Saves().FindGameEventsSettingsData(m_GameEventSettingsItem->ID());
    if (record) return *record;
    record = std::make_shared<GameEventSettingsDataBase>();
    // The ID has to be set before the record is added, since later lookups match by it.
    record->Initialize(m_GameEventSettingsItem->ID(), m_GameEventSettingsItem->GetDateTimeNow());
    Saves().Add(record);
    Saves().Save();
    return *record;
}

void GameEventRoundsBase::ShowNotice(int textID, const std::string& suffix) const {
    const LocalizationManager& texts = LocalizationManager::Instance();
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, {},
                                texts.GetColoredText(texts.GetText(textID) + suffix, TextColors::Refusal));
}

bool GameEventRoundsBase::IsRepeatLimitReached() const {
    return m_GameEventSettingsItem->IsMaxRepeatLimitExceeded(Record().RepeatedCount());
}

bool GameEventRoundsBase::CheckFreePositions() const {
    if (LootSpawnPositionManagerBase::GetFreePositionCount(m_SpawnPositions) >= m_RequiredFreePositions) return true;
    ShowNotice(4146, "");
    return false;
}

bool GameEventRoundsBase::CheckHasBegun(std::optional<engine::DateTime> start) const {
    // Positive ticks are the time still to wait. No start date gives 0, which counts as begun, as
    // does the exact moment of the start.
    const int64_t ticks = start ? (*start - m_GameEventSettingsItem->GetDateTimeNow()).ticks : 0;
    if (ticks > 0)
        ShowNotice(4147, " " + TickProvider::GetFormatText(ticks, TickFormatType::DayHoursMinutesSeconds) + ".");
    return ticks <= 0;
}

bool GameEventRoundsBase::TryBeginRound() {
    const engine::Ref<ReuseActionSaveData> times = Record().ReuseActionSaveData().get();
    ReuseActionController timer(DateTimeType::Local);
    timer.Initialize(times, m_GameEventSettingsItem->ActionDelay());
    // The flag tells the timer that no round has been counted yet.
    const ReuseActionResult result = timer.Check(Record().RepeatedCount() == 0);
    if (!result.IsTargetReceived) {
        ShowNotice(
            4145, " " + TickProvider::GetFormatText(result.TargetReceivedInTicks, TickFormatType::HoursMinutesSeconds));
        return false;
    }
    // The restart comes before CountRounds, whose save then stores the new times together with the
    // count.
    timer.RestartData(times, result);
    // With 2 rounds counted and 3 periods received, the count becomes 5, though the caller spawns
    // a single round. Missed periods can thus use up the repeat limit.
    CountRounds(result.TargetReceivedCount);
    return true;
}

void GameEventRoundsBase::CountRounds(int rounds) {
    Record().SetRepeated(Record().RepeatedCount() + rounds);
    Saves().Save();
}

void GameEventRoundsBase::Terminate() {
    // A terminated record keeps the event from being activated at later loads.
    Record().SetIsTerminated(true);
    Saves().Save();
}

bool GameEventRoundsBase::SpawnAtFreePosition(const engine::Ref<LootItemSettingsItem>& item) {
    const auto position = LootSpawnPositionManagerBase::FindFreeSpawnPosition(m_SpawnPositions);
    if (position) m_LootSpawnerBase->SpawnLootItem(item, position, true);
    return bool(position);
}

/// Spawns a fixed set of loot items at the first check, and again at each check once the event's timer has elapsed.
class GameEventLootItemsGeneratorBase final : public GameEventRoundsBase {
    ENGINE_TYPE(GameEventLootItemsGeneratorBase)
private:
    void OnInitialize() override {
        GameEventRoundsBase::OnInitialize();
        ServiceLocator::SubscribeMessage(MessageID::GameEvents::GeneratorCheck, this,
                                         &GameEventLootItemsGeneratorBase::Check);
    }
    void OnDeinitialize() override {
        ServiceLocator::UnsubscribeMessage(MessageID::GameEvents::GeneratorCheck, this,
                                           &GameEventLootItemsGeneratorBase::Check);
    }
    void Check(const engine::Payload&, const engine::Payload&) {
        // A running round swallows the check silently; the two other conditions tell the player
        // why nothing comes.
        if (!m_IsRunletDone || !CheckFreePositions() || !CheckHasBegun(m_GameEventSettingsItem->Start())) return;
        if (IsRepeatLimitReached()) return GameEventDone();
        // Without a delay each check that gets here is a round of its own; with one, the timer
        // decides.
        if (!m_GameEventSettingsItem->IsActiveDelay())
            CountRounds(1);
        else if (!TryBeginRound())
            return;
        StartRunlet(SpawnItems());
    }
    engine::Runlet SpawnItems() {
        m_IsRunletDone = false;
        co_await engine::RealSeconds(m_SpawnDelay);
        // An unknown id or a full floor skips both the item and the pause. With the default delay
        // and three ids, the second unknown, items appear after 5 and 6 seconds and the round is
        // over after 7.
        for (const std::string& id : m_LootItemIDs)
            if (const auto item = SettingsManager::LootItemsSettings()->Find(id); item && SpawnAtFreePosition(item))
                co_await engine::RealSeconds(1);
        m_IsRunletDone = true;
        // The count rose before the spawning, so the last round itself ends the event.
        if (IsRepeatLimitReached()) GameEventDone();
    }
    void GameEventDone() {
        // Without this setting the record stays open, and later checks simply spawn nothing while
        // the limit holds.
        if (m_GameEventSettingsItem->IsTerminateOnCompletedRepeat()) Terminate();
    }

    engine::List<std::string> m_LootItemIDs;
    float m_SpawnDelay = 5; ///< real seconds before the first item of a round
};

}

// The settings item and the running flag are left out because they are set at run time.
ENGINE_DESCRIBE(App::GameEventRoundsBase) {
    ENGINE_FIELD(m_SpawnPositions);
    ENGINE_FIELD(m_LootSpawnerBase);
    ENGINE_FIELD(m_RequiredFreePositions);
}
ENGINE_DESCRIBE(App::GameEventLootItemsGeneratorBase) {
    ENGINE_FIELD(m_LootItemIDs);
    ENGINE_FIELD(m_SpawnDelay);
}
