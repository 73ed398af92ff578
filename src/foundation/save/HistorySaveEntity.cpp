/*
 * Stores which app version ran last and what the player has been shown, and detects a version
 * change. LoadData must come before CheckVersion, because an appVersion that is still empty reads
 * as a first installation. CheckVersion then saves at once, so the next run compares with this
 * version.
 */
#include "foundation/save/HistorySaveEntity.h"
#include "engine/core/Log.h"
#include "foundation/app/VersionInfo.h"

ENGINE_DESCRIBE(App::GamePromoHistory) {
    ENGINE_FIELD(Version);
    ENGINE_FIELD(LastDisplayedID);
    ENGINE_FIELD(AcceptedGames);
}
ENGINE_DESCRIBE(App::OptionsSettingsHistory) { ENGINE_FIELD(OptionsSetProperties); }
ENGINE_DESCRIBE(App::RateAppStateInfo) {
    ENGINE_FIELD(m_VersionLastRated);
    ENGINE_FIELD(m_IsActive);
    ENGINE_FIELD(m_PlayTime);
    ENGINE_FIELD(m_RepeatCount);
}

namespace App {

void HistorySaveEntity::CheckVersion() {
    const std::string current = VersionInfo::GetAppVersionWithBuildNumber();
    // With "2.5-17" stored and "2.5-18" running, the version has changed but this is no first
    // installation; with nothing stored it is both.
    m_IsChangedVersion = appVersion != current;
    // With the same version isFirstInstallation keeps its loaded value, so it stays true in later
    // runs of the first version and turns false at the next change.
    if (!m_IsChangedVersion) return;
    // Has to be read before the next line overwrites appVersion.
    isFirstInstallation = appVersion.empty();
    appVersion = current;
    Save();
}

void HistorySaveEntity::LoadData() {
    // SaveData writes under the same names; a name changed in one place only would lose the stored
    // value.
    findTankDisplayedCount = GetInt("findTankDisplayedCount");
    optionsViewDisplayed = GetBool("optionsViewDisplayed");
    appVersion = GetString("appVersion");
    isFirstInstallation = GetBool("isFirstInstallation");
    GetRecord("gamePromoHistory", gamePromoHistory);
    GetRecord("optionsSettingsHistory", optionsSettingsHistory);
    GetRecord("rateAppStateInfo", rateAppStateInfo);
}

void HistorySaveEntity::SaveData() {
    SaveParam("findTankDisplayedCount", findTankDisplayedCount);
    SaveParam("optionsViewDisplayed", optionsViewDisplayed);
    SaveParam("appVersion", appVersion);
    SaveParam("isFirstInstallation", isFirstInstallation);
    SaveRecord("gamePromoHistory", gamePromoHistory);
    SaveRecord("optionsSettingsHistory", optionsSettingsHistory);
    // Shared with callers that want to write the rating state without the rest.
    SaveRateStateInfo();
}

// Whether this was the first installation stays.
void HistorySaveEntity::DeleteData() {
    for (const char* key : {"findTankDisplayedCount", "optionsViewDisplayed", "gamePromoHistory",
                            "optionsSettingsHistory", "appVersion", "rateAppStateInfo"})
        DeleteParam(key);
}

void HistorySaveEntity::Dump() {
    using engine::Records;
    engine::Log::Info("{0} findTankDisplayedCount: {1}, optionsViewDisplayed: {2}, gamePromoHistory: {3} "
                      "optionsSettingsHistory: {4}, appVersion {5}, rateStateInfo {6}",
                      EntityKey, findTankDisplayedCount, optionsViewDisplayed, Records::Store(gamePromoHistory),
                      Records::Store(optionsSettingsHistory), appVersion, Records::Store(rateAppStateInfo));
}

}
