#include "activities/mining/saves/DepositSaveEntity.h"
#include "activities/mining/BoringUtils.h"
#include "engine/core/Log.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/activities/ActivitySaveEntity.h"

namespace App {

using engine::DateTime;

namespace DepositKeys {
constexpr const char *Mineral = "mineralTypeId", *Starting = "startingAmount", *Remaining = "remainingAmount", *X
= "coordinateX", *Y
= "coordinateY", *Level = "Level", *Collapse = "collapseTime";
}

DepositSaveEntity::DepositSaveEntity(std::string_view parentKey, int key)
    : CloudSaveEntity(parentKey, std::to_string(key)), DepositId(key) {
    SetCollapseTime({});
}

engine::Ref<MineralType> DepositSaveEntity::MineralType() {
    if (!_mineralType) SetMineralType(BoringUtils::Settings().GetMineral(MineralTypeID));
    return _mineralType;
}

void DepositSaveEntity::SetMineralType(const engine::Ref<App::MineralType>& mineral) {
    _mineralType = mineral;
    MineralTypeID = mineral ? mineral->Id() : 0;
}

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
    RemainingAmount -= value;
    if (sendMessage) ServiceLocator::SendMessage(MessageID::BoringGame::Mine, this, value);
}

bool DepositSaveEntity::IsRequiredCollapse() const {
    return RemainingAmount <= 0 && !IsRegenerating && (!HasCollapsed() || CooldownRemaining() <= 0);
}

void DepositSaveEntity::CollapseDeposit() {
    SetCollapseTime(DateTime::UtcNow());
    cooldownRemaining = BoringContract(BoringUtils::Settings().GetCooldownTime(Level));
    SaveParam(DepositKeys::Collapse, CollapseTimeString);
    SaveParam(DepositKeys::Remaining, RemainingAmount);
}

engine::TimeSpan DepositSaveEntity::UntilRevival() const {
    return collapseTime.AddSeconds(BoringUtils::Settings().GetCooldownTime(Level)) - DateTime::UtcNow();
}

void DepositSaveEntity::RefreshCoolDownRemaining() {
    // One second stays of a cooldown that has passed, so that the countdown revives the deposit at its next step.
    if (HasCollapsed()) cooldownRemaining = std::max(BoringContract(UntilRevival()), BoringContract(1));
}

void DepositSaveEntity::AdvanceCooldownTime(engine::TimeSpan time) {
    if (!HasCollapsed()) return;
    SetCollapseTime(collapseTime - time);
    SaveParam(DepositKeys::Collapse, CollapseTimeString);
    RefreshCoolDownRemaining();
}

engine::Runlet DepositSaveEntity::ConsumeCooldownTime(std::function<void()> refresh) {
    IsRegenerating = true;
    while (IsRegenerating) {
        cooldownRemaining.Consume(1);
        if (CooldownRemaining() > 0) {
            if (refresh) refresh();
            co_await engine::RealSeconds(1);
        } else {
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
    SaveParam(DepositKeys::Level, ++Level);
    if (CooldownRemaining() < 1) return;
    const int gain = settings.GetCooldownTime(Level - 1) - settings.GetCooldownTime(Level);
    cooldownRemaining.Consume(std::min(gain, CooldownRemaining() - 1));
}

void DepositSaveEntity::MiningCooldownAdReward() {
    AdvanceCooldownTime(engine::TimeSpan::FromHours(BoringUtils::Settings().AdsRewardRemainingHours()));
}

bool DepositSaveEntity::TryParseCollpsedTime(DateTime& time) const {
    time = TimeText::Read(CollapseTimeString, TimeEncoding::InvariantGeneral).value_or(DateTime());
    return time.ticks != 0;
}

void DepositSaveEntity::CatchUp() {
    cooldownRemaining = {};
    if (!TryParseCollpsedTime(collapseTime)) return;
    if (collapseTime > DateTime::UtcNow()) SetCollapseTime(DateTime::UtcNow()); // the clock was set back since
    if (UntilRevival().ticks <= 0) return ReviveDeposit();
    RefreshCoolDownRemaining();
}

void DepositSaveEntity::LoadData() {
    SetMineralType(BoringUtils::Settings().GetMineral(GetInt(DepositKeys::Mineral)));
    StartingAmount = GetInt(DepositKeys::Starting);
    RemainingAmount = GetInt(DepositKeys::Remaining);
    Coordinate = { GetInt(DepositKeys::X), GetInt(DepositKeys::Y) };
    Level = GetInt(DepositKeys::Level);
    CollapseTimeString = GetString(DepositKeys::Collapse);
    CatchUp();
}

void DepositSaveEntity::SaveData() {
    SaveParam(DepositKeys::Mineral, MineralTypeID);
    SaveParam(DepositKeys::Starting, StartingAmount);
    SaveParam(DepositKeys::Remaining, RemainingAmount);
    SaveParam(DepositKeys::X, Coordinate.x);
    SaveParam(DepositKeys::Y, Coordinate.y);
    SaveParam(DepositKeys::Level, Level);
    SaveParam(DepositKeys::Collapse, CollapseTimeString);
}

void DepositSaveEntity::DeleteData() {
    namespace Keys = DepositKeys;
    for (const char* key : {
             Keys::Mineral, Keys::Starting, Keys::Remaining, Keys::X
             , Keys::Y
             , Keys::Level, Keys::Collapse
         })
        DeleteParam(key);
    SetCollapseTime({});
    cooldownRemaining = {};
}

void DepositSaveEntity::Dump() {
    engine::Log::Error(
        "Entity Key: {0}, {1}:, startingAmount: {2}, remainingAmount: {3}, coordinate: ({4},{5}), level: {6}, "
        "collapseTime: {7}",
        EntityKey, BoringUtils::Settings().GetMineral(GetInt(DepositKeys::Mineral))->Name(),
        GetInt(DepositKeys::Starting), GetInt(DepositKeys::Remaining), GetInt(DepositKeys::X), GetInt(DepositKeys::Y),
        GetInt(DepositKeys::Level), GetString(DepositKeys::Collapse));
}

void DepositSaveEntity::OnCloudResolveType_Merge(DepositSaveEntity& cloud) {
    if (MergeHelper::IsCloudPreferred(CloudInfoData)) {
        Initialise(cloud.MineralType(), cloud.StartingAmount, cloud.RemainingAmount, cloud.Coordinate);
        Level = cloud.Level;
        CollapseTimeString = cloud.CollapseTimeString;
    }
    SetMineralType(cloud.MineralType());
    CatchUp();
}

}
