/*
 * Turns saved game state and settings into lists of timed notifications, with one module per
 * subject. The farming and mining modules first collect times from the saves and then let Build
 * choose which of them deserve a message. The reward module works from its saved records and their
 * settings, and the retention module from its own list of days. MakeNotification looks up the
 * texts for all of them. The last two modules return nothing.
 */
#include "activities/startup/SchedulerModules.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "engine/core/Describe.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/scene/GameData.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AdsInGameSettings.h"

namespace App {

using engine::DateTime;

// The texts are looked up here, so a notification carries finished text in the language in use
// when it is made.
static ScheduledNotificationData MakeNotification(int titleID, int textID, BannerType banner, DateTime time,
                                                  int priority, int group, bool isExact = false) {
    return {LocalizationManager::GetLocalizedText(titleID),
            LocalizationManager::GetLocalizedText(textID),
            banner,
            time,
            priority,
            group,
            isExact};
}

ScheduledNotifications FarmingSchedulerModule::GetSheduledNotifications(const GameData& gameData) {
    if (!gameData.Saves()) return {};
    Times times;
    for (const auto& field : gameData.Saves()->farmingMinigameSaveEntity->Children()) {
        const FieldState state = field->State();
        if (state == FieldState::Growing) times.growingEnds.Add(field->GrowingEndsIn);
        // A growing field can die too, so it adds both the end of its growth and its death, while
        // a grown one adds only its death.
        if (state == FieldState::Growing || state == FieldState::Grown) times.deaths.Add(field->DeadEndsIn);
        if (state == FieldState::Resetting) times.resetEnds.Add(field->ResetEndsIn);
        // Only enclosures have food and animals to report.
        if (state != FieldState::Enclosure) continue;
        times.foodRunsOut.Add(field->EnclosureFoodRunsOutIn);
        for (const auto& animal : field->animals) times.animalDeaths.Add(animal->DiesIn);
    }
    return Build(std::move(times));
}

ScheduledNotifications FarmingSchedulerModule::Build(Times times) const {
    ScheduledNotifications made;
    const auto add = [&](const std::string& text, int textID, bool isExact, int priority = 10) {
        // A text that cannot be read as a time gives no notification.
        if (const auto time = DateTime::Read(text, "yyyyMMddHHmmss"))
            made.Add(MakeNotification(_title, textID, BannerType::Farmer, *time, priority,
                                      NotificationGroups::Resources, isExact));
    };
    // The names are bound by position, so they must stay in the order of the members of Times.
    auto& [growing, deaths, resets, food, animals] = times;
    // The texts have a fixed width and run from year to second, so sorting them as text also sorts
    // them by time. First and Last below depend on this.
    for (Times::Texts* list : {&growing, &deaths, &resets, &food, &animals}) std::ranges::sort(list->Span());
    if (!growing.IsEmpty()) add(growing.Last(), _allFieldsAreReadyToHarvest, true);
    // The first field gets its own message only if there are several. With ends at 10:00, 12:00
    // and 15:00, the message for all comes at 15:00 and this one at 10:00; a single field gets
    // just the one for all.
    if (growing.Count() > 1) add(growing.First(), _firstFieldIsReadyToHarvest, true);
    // Deaths are a warning, so the earliest one counts, and there is no message for the last.
    if (!deaths.IsEmpty()) add(deaths.First(), _fieldsAreStartingToDie, true);
    if (!resets.IsEmpty()) add(resets.Last(), _allFieldsAreReadyToCultivate, false);
    if (!food.IsEmpty()) add(food.Last(), _allEnclosureFoodsRunsOut, false, 11);
    if (food.Count() > 1) add(food.First(), _firstEnclosureFoodRunsOut, false);
    // The warning waits until about a fifth of the animals are due: with 10 of them, index 2 is
    // the third death. Below 5 the index is 0, the first death. It stays in range because the list
    // is not empty.
    if (!animals.IsEmpty()) add(animals[animals.size() / 5], _animalsAreStartingToDie, true);
    return made;
}

ScheduledNotifications MiningSchedulerModule::GetSheduledNotifications(const GameData& gameData) {
    if (!gameData.Saves()) return {};
    BoringGameSaveEntity& mine = gameData.Saves()->BoringGameSaveEntityManager->Entity();
    const bool isInMine = SceneHelper::GetActiveSceneType() == SceneType::BoringGame;
    engine::List<std::optional<DateTime>> expiries;
    for (const DepositSavePtr& deposit : mine.DepositSaves) {
        const DateTime time = mine.GetDepositExpiryTime(deposit, isInMine);
        // A deposit that never expires becomes an empty entry. It still takes part in the
        // comparison in Build but has no time to convert.
        expiries.Add(time == OfflineMiningUtils::Never() ? std::nullopt : std::optional(time.ToLocal()));
    }
    return Build(expiries);
}

ScheduledNotifications MiningSchedulerModule::Build(const engine::List<std::optional<DateTime>>& expiries) const {
    ScheduledNotifications made;
    // An empty list has no smallest or largest element, and the iterators used below could not be
    // dereferenced.
    if (expiries.IsEmpty()) return made;
    // An empty entry counts as later than any real time, so a single deposit that never expires
    // becomes the last one, and no time is then announced for the last.
    const auto ticks = [](const std::optional<DateTime>& time) { return time ? time->ticks : INT64_MAX; };
    // On a tie both searches return the earliest entry in the list, so equal times, like a single
    // deposit, make first and last the same.
    const auto first = std::ranges::min_element(expiries, {}, ticks),
               last = std::ranges::max_element(expiries, {}, ticks);
    const auto add = [&](DateTime time, int textID, int priority) {
        made.Add(MakeNotification(_title, textID, BannerType::Miner, time, priority, NotificationGroups::Resources));
    };
    if (*last) add(**last, _lastDepositExpired, 1);
    // Expiries at 10:00 and 12:00 give two messages. If both are at 12:00, the iterators are equal
    // and only the one above is made.
    if (first != last && *first) add(**first, *last ? _firstDepositExpired : _lastDepositExpired, 0);
    return made;
}

/// Tells when a free reward is ready again.
class AdsInGameSchedulerModule final : public engine::Component, public INotificationSchedulerModule {
    ENGINE_TYPE(AdsInGameSchedulerModule)
public:
    ScheduledNotifications GetSheduledNotifications(const GameData& gameData) override {
        ScheduledNotifications made;
        if (!gameData.Saves()) return made;
        for (const auto& record : gameData.Saves()->adsInGameSaveEntity.Data().Items()) {
            const auto item = SettingsManager::AdsInGameSettings()->FindItem(record->ID());
            // A saved record may have no settings item, or a disabled one; it is then passed over.
            if (!item || item->IsDisabled()) continue;
            const AdInGameData& data = item->Data();
            if (!data.IsNotificationEnable() || !data.IsEnableFreeRewards() ||
                !data.FreeRewardData().IsRewardFreeAfterDelay())
                continue;
            DateTime time = DateTime::Now();
            // Only the ticks of the current time are replaced. A request at 10:00 with a delay of
            // 4 hours gives 14:00, whatever the time is now.
            time.ticks = record->FreeRequest() + data.FreeRewardData().RewardFreeDelay().Ticks();
            // The count so far serves as the priority: 0 for the first notification made, 1 for
            // the next. Records that were passed over leave no gap.
            made.Add(MakeNotification(_title, data.NotifyTextID(), BannerType::Common, time, made.Count(),
                                      NotificationGroups::TimedRewards));
        }
        return made;
    }

private:
    int _title = 0;
};

/// Calls the player back after some days away.
class RetentionSchedulerModule final : public engine::Component, public INotificationSchedulerModule {
    ENGINE_TYPE(RetentionSchedulerModule)
public:
    // One reminder. The title and text are localization numbers, looked up when the notification
    // is made.
    struct Entry {
        ENGINE_RECORD(Entry)
        int Day = 0; ///< after today
        int Title = 0, Text = 0;
        BannerType Banner = BannerType::None;
    };

    // The saves are not used, so these reminders are made even when there are none.
    ScheduledNotifications GetSheduledNotifications(const GameData&) override {
        ScheduledNotifications made;
        for (const Entry& entry : _notifications) {
            // Counting starts at today's midnight, not at the present hour. Day 3 with hour 18
            // gives 3 * 24 + 18 = 90 hours, which is 18:00 three days from now. The hour is shared
            // by all entries.
            const DateTime time = DateTime::Now().Date().AddHours(entry.Day * 24 + _notifyAtHour);
            made.Add(
                MakeNotification(entry.Title, entry.Text, entry.Banner, time, 0, NotificationGroups::Retention, true));
        }
        return made;
    }

private:
    int _notifyAtHour = 0;
    engine::List<Entry> _notifications;
};

/// Investments have no moment yet that is worth a reminder.
class InvestmentsSchedulerModule final : public engine::Component, public INotificationSchedulerModule {
    ENGINE_TYPE(InvestmentsSchedulerModule)
public:
    ScheduledNotifications GetSheduledNotifications(const GameData&) override { return {}; }
};

// Adds nothing to the schedule, whatever the game data holds.
class TestSchedulerModule final : public engine::Component, public INotificationSchedulerModule {
    ENGINE_TYPE(TestSchedulerModule)
public:
    ScheduledNotifications GetSheduledNotifications(const GameData&) override { return {}; }
};

}

ENGINE_DESCRIBE(App::FarmingSchedulerModule) {
    ENGINE_FIELD(_title);
    ENGINE_FIELD(_firstFieldIsReadyToHarvest);
    ENGINE_FIELD(_allFieldsAreReadyToHarvest);
    ENGINE_FIELD(_fieldsAreStartingToDie);
    ENGINE_FIELD(_allFieldsAreReadyToCultivate);
    ENGINE_FIELD(_firstEnclosureFoodRunsOut);
    ENGINE_FIELD(_allEnclosureFoodsRunsOut);
    ENGINE_FIELD(_animalsAreStartingToDie);
}
ENGINE_DESCRIBE(App::MiningSchedulerModule) {
    ENGINE_FIELD(_title);
    ENGINE_FIELD(_firstDepositExpired);
    ENGINE_FIELD(_lastDepositExpired);
}
ENGINE_DESCRIBE(App::AdsInGameSchedulerModule) { ENGINE_FIELD(_title); }
ENGINE_DESCRIBE(App::RetentionSchedulerModule::Entry) {
    ENGINE_FIELD(Day);
    ENGINE_FIELD(Title);
    ENGINE_FIELD(Text);
    ENGINE_FIELD(Banner);
}
ENGINE_DESCRIBE(App::RetentionSchedulerModule) {
    ENGINE_FIELD(_notifyAtHour);
    ENGINE_FIELD(_notifications);
}
ENGINE_DESCRIBE(App::InvestmentsSchedulerModule) {}
ENGINE_DESCRIBE(App::TestSchedulerModule) {}
