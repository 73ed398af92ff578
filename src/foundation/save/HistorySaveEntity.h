#pragma once
#include "foundation/save/SaveEntity.h"

namespace App {

/// What the player has done with our other games' adverts.
struct GamePromoHistory {
    ENGINE_RECORD(GamePromoHistory)
    std::string Version, LastDisplayedID;
    engine::List<std::string> AcceptedGames;
    void Clear() { *this = {}; }
};

/// Options that the player has set by hand.
struct OptionsSettingsHistory {
    ENGINE_RECORD(OptionsSettingsHistory)
    engine::List<std::string> OptionsSetProperties;
    bool TryAdd(const std::string& propertyName) { return OptionsSetProperties.AddUnique(propertyName); }
};

/// When to ask for a rating.
class RateAppStateInfo {
    ENGINE_RECORD(RateAppStateInfo)
public:
    const std::string& VersionLastRated() const { return m_VersionLastRated; }
    void SetVersionLastRated(std::string version) { m_VersionLastRated = std::move(version); }
    bool IsActive() const { return m_IsActive; }
    void SetIsActive(bool value) { m_IsActive = value; }
    float PlayTime() const { return m_PlayTime; }
    void SetPlayTime(float seconds) { m_PlayTime = seconds; }
    int RepeatCount() const { return m_RepeatCount; }
    void SetRepeatCount(int count) { m_RepeatCount = count; }
    void Reset() { *this = {}; }

private:
    std::string m_VersionLastRated;
    bool m_IsActive = true;
    float m_PlayTime = 0;
    int m_RepeatCount = 0;
};

/// Which version ran last, and what it has shown the player.
class HistorySaveEntity final : public AbstractSaveEntity {
public:
    HistorySaveEntity(std::string_view parentKey, std::string_view key) : AbstractSaveEntity(parentKey, key) {}

    int findTankDisplayedCount = 0;
    bool optionsViewDisplayed = false;
    GamePromoHistory gamePromoHistory;
    OptionsSettingsHistory optionsSettingsHistory;
    RateAppStateInfo rateAppStateInfo;
    std::string appVersion;           ///< "2.5-17"
    bool isFirstInstallation = false; ///< no version ran here before this one

    /// Once a run, after loading.
    void CheckVersion();
    /// This version runs for the first time.
    bool IsChangedVersion() const { return m_IsChangedVersion; }
    void SetIsChangedVersion(bool value) { m_IsChangedVersion = value; }
    void SaveRateStateInfo() { SaveRecord("rateAppStateInfo", rateAppStateInfo); }
    void Dump() override;

private:
    void LoadData() override;
    void SaveData() override;
    void DeleteData() override;

    bool m_IsChangedVersion = false;
};

}
