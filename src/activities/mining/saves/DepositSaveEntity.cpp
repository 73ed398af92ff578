/*
 * Carries a deposit through its cycle: it is mined until nothing is left, collapses, waits out a
 * cooldown and comes back with a new amount. The collapse time is the lasting record of the
 * cooldown, kept as a time and as the text that is stored; zero means that the deposit stands. The
 * seconds remaining are derived from it after loading, merging or skipping time, and are then
 * counted down by a runlet.
 */
#include "activities/mining/saves/DepositSaveEntity.h"
#include "activities/mining/BoringUtils.h"
#include "engine/core/Log.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"

namespace App {

using engine::DateTime;

static constexpr const char *StartingKey = "startingAmount", *RemainingKey = "remainingAmount", *LevelKey = "Level",
                            *CollapseKey = "collapseTime";

DepositSaveEntity::DepositSaveEntity(std::string_view parentKey, int key)
    : ActivitySaveEntity(parentKey, std::to_string(key)), DepositId(key) {
    Keep("mineralTypeId", &DepositSaveEntity::MineralTypeID, 0, MergeRule::Cloud);
    Keep(StartingKey, &DepositSaveEntity::StartingAmount);
    Keep(RemainingKey, &DepositSaveEntity::RemainingAmount);
    Keep("coordinateX", [](auto& deposit) -> int& { return deposit.Coordinate.x; });
    Keep("coordinateY", [](auto& deposit) -> int& { return deposit.Coordinate.y; });
    Keep(LevelKey, &DepositSaveEntity::Level);
    Keep(CollapseKey, &DepositSaveEntity::CollapseTimeString);
    // Gives the text the written form of the zero time, so that both agree from the beginning.
    SetCollapseTime({});
}

engine::Ref<MineralType> DepositSaveEntity::MineralType() {
    // The id can change underneath through loading or a merge, so the held mineral is compared
    // with it on each call. Setting it also writes back the id of the mineral that the settings
    // returned.
    if (!_mineralType || _mineralType->Id() != MineralTypeID)
        SetMineralType(BoringUtils::Settings().GetMineral(MineralTypeID));
    return _mineralType;
}

void DepositSaveEntity::SetMineralType(const engine::Ref<App::MineralType>& mineral) {
    _mineralType = mineral;
    MineralTypeID = mineral ? mineral->Id() : 0;
}

// The one place that changes both forms of the time. Only the text is stored, so setting
// `collapseTime` alone would be lost on the next load.
void DepositSaveEntity::SetCollapseTime(DateTime time) {
    collapseTime = time;
    CollapseTimeString = TimeText::Write(time, TimeEncoding::InvariantGeneral);
}

int DepositSaveEntity::UpgradeCost() const { return BoringUtils::Settings().GetDepositUpgradeCost(Level); }
bool DepositSaveEntity::IsMaxLevel() const { return BoringUtils::Settings().IsMaxDepositLevel(Level); }

void DepositSaveEntity::Initialise(const engine::Ref<App::MineralType>& mineral, int starting, int remaining,
                                   BoringCoordinate coordinate) {
    SetMineralType(mineral);
    StartingAmount = starting;
    RemainingAmount = remaining;
    Coordinate = coordinate;
}

void DepositSaveEntity::MineDeposit(int value, bool sendMessage) {
    // May go below zero: 3 left and 5 mined gives -2, which `IsRequiredCollapse()` treats as
    // empty. Nothing is saved here.
    RemainingAmount -= value;
    if (sendMessage) ServiceLocator::SendMessage(MessageID::BoringGame::Mine, this, value);
}

bool DepositSaveEntity::IsRequiredCollapse() const {
    // An empty deposit qualifies while it still stands, or when it has collapsed but no cooldown
    // is left. With 40 seconds left it does not.
    return RemainingAmount <= 0 && !IsRegenerating && (!HasCollapsed() || CooldownRemaining() <= 0);
}

// Records the collapse and saves it at once, but does not start the countdown; that is for
// `ConsumeCooldownTime()`.
void DepositSaveEntity::CollapseDeposit() {
    SetCollapseTime(DateTime::UtcNow());
    cooldownRemaining = BoringContract(BoringUtils::Settings().GetCooldownTime(Level));
    SaveParam(CollapseKey, CollapseTimeString);
    SaveParam(RemainingKey, RemainingAmount);
}

engine::TimeSpan DepositSaveEntity::UntilRevival() const {
    // Collapsed at 10:00 with a cooldown of 3600 seconds, it gives 40 minutes at 10:20. Negative
    // once the cooldown has passed.
    return collapseTime.AddSeconds(BoringUtils::Settings().GetCooldownTime(Level)) - DateTime::UtcNow();
}

void DepositSaveEntity::RefreshCoolDownRemaining() {
    // One second stays of a cooldown that has passed, so that the countdown revives the deposit at its next step.
    if (HasCollapsed()) cooldownRemaining = std::max(BoringContract(UntilRevival()), BoringContract(1));
}

void DepositSaveEntity::AdvanceCooldownTime(engine::TimeSpan time) {
    if (!HasCollapsed()) return;
    // Time is skipped by moving the collapse into the past, so the gain survives a restart.
    // Collapsed 10 minutes ago with a cooldown of 30, a skip of 5 leaves 15.
    SetCollapseTime(collapseTime - time);
    SaveParam(CollapseKey, CollapseTimeString);
    RefreshCoolDownRemaining();
}

engine::Runlet DepositSaveEntity::ConsumeCooldownTime(std::function<void()> refresh) {
    IsRegenerating = true;
    while (IsRegenerating) {
        // Counts before it waits: from 3 seconds the passes leave 2, 1 and 0, with two waits
        // between them. From 1 second the deposit revives without waiting.
        cooldownRemaining.Consume(1);
        if (CooldownRemaining() > 0) {
            if (refresh) refresh();
            co_await engine::RealSeconds(1);
        } else {
            // Lowered before the message goes out, so its receivers find the deposit standing
            // again. Lowering it from outside ends the loop after the current wait, without a
            // revival.
            IsRegenerating = false;
            ReviveDeposit();
            ServiceLocator::SendMessage(MessageID::BoringGame::Revive, this);
        }
        ServiceLocator::SendMessage(MessageID::BoringGame::CooldownConsume, this);
    }
}

void DepositSaveEntity::ReviveDeposit() {
    StartingAmount = RemainingAmount = BoringUtils::Settings().GetRandomStartingAmount(MineralType(), Level);
    SetCollapseTime({});
    cooldownRemaining = {};
    SaveData();
}

void DepositSaveEntity::Upgrade() {
    const BoringGameSettings& settings = BoringUtils::Settings();
    SaveParam(LevelKey, ++Level);
    if (CooldownRemaining() < 1) return;
    // `Level` has already gone up, so `Level - 1` is the old one.
    const int gain = settings.GetCooldownTime(Level - 1) - settings.GetCooldownTime(Level);
    // At least one second stays for the countdown to finish. If the cooldown falls from 600 to
    // 500, then 250 left becomes 150, but 40 left becomes 1.
    cooldownRemaining.Consume(std::min(gain, CooldownRemaining() - 1));
}

void DepositSaveEntity::MiningCooldownAdReward() {
    AdvanceCooldownTime(engine::TimeSpan::FromHours(BoringUtils::Settings().AdsRewardRemainingHours()));
}

bool DepositSaveEntity::TryParseCollpsedTime(DateTime& time) const {
    // Unreadable text gives the zero time, which the caller receives along with false.
    time = TimeText::Read(CollapseTimeString, TimeEncoding::InvariantGeneral).value_or(DateTime());
    return time.ticks != 0;
}

void DepositSaveEntity::CatchUp() {
    cooldownRemaining = {};
    // Writes straight into the field, so a failure also leaves the deposit marked as standing.
    if (!TryParseCollpsedTime(collapseTime)) return;
    if (collapseTime > DateTime::UtcNow()) SetCollapseTime(DateTime::UtcNow()); // the clock was set back since
    if (UntilRevival().ticks <= 0) return ReviveDeposit();
    RefreshCoolDownRemaining();
}

void DepositSaveEntity::LoadData() {
    ActivitySaveEntity::LoadData();
    MineralType(); // an unknown one becomes another
    // Comes last, because a revival needs the mineral and the level that were just loaded.
    CatchUp();
}

void DepositSaveEntity::Dump() {
    engine::Log::Error(
        "Entity Key: {0}, {1}:, startingAmount: {2}, remainingAmount: {3}, coordinate: ({4},{5}), level: {6}, "
        "collapseTime: {7}",
        EntityKey, BoringUtils::Settings().GetMineral(GetInt("mineralTypeId"))->Name(), GetInt(StartingKey),
        GetInt(RemainingKey), GetInt("coordinateX"), GetInt("coordinateY"), GetInt(LevelKey), GetString(CollapseKey));
}

void DepositSaveEntity::MergeCloudData_Internal(DepositSaveEntity& cloud) {
    ActivitySaveEntity::MergeCloudData_Internal(cloud);
    // The merge may have brought in another collapse text, so the time and the seconds derived
    // from it are worked out again.
    CatchUp();
}

}
