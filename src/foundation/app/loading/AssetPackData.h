#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "engine/platform/AssetPacks.h"

namespace App {

enum class DeliveryType : int32_t { None, InstallTime, FastFollow, OnDemand };

/// One pack as the build lists it.
struct CustomAssetPackEntry {
    ENGINE_RECORD(CustomAssetPackEntry)
    std::string AssetPackName;
    App::DeliveryType DeliveryType = App::DeliveryType::None;
    bool DownloadOnInit = false; ///< the game needs it before it starts, though it comes on demand
    engine::List<std::string> AssetBundles;

    bool IsOptional() const { return DeliveryType == App::DeliveryType::OnDemand && !DownloadOnInit; }
};

/// The file "CustomAssetPacksData.json" that the build writes.
struct CustomAssetPacksData {
    ENGINE_RECORD(CustomAssetPacksData)
    engine::List<CustomAssetPackEntry> Entries;
};

/// A pack of this game and how its download goes.
class AssetPackData {
public:
    explicit AssetPackData(CustomAssetPackEntry data) : Data(std::move(data)) {}

    CustomAssetPackEntry Data;
    uint64_t Size = 0; ///< bytes
    engine::PackStatus LastStatus = engine::PackStatus::Unknown;
    std::string Error; ///< empty when there is none

    const std::string& AssetPackName() const { return Data.AssetPackName; }
    /// Its folder; empty while it is not on the device.
    const std::string& GetDownloadPath();
    const std::string& DownloadPath() { return GetDownloadPath(); }
    bool IsDownloaded() { return !GetDownloadPath().empty(); }
    bool IsPackDownloaded() { return IsDownloaded(); }
    bool IsError() const { return !Error.empty(); }
    /// For another try.
    void TryResetStatus();
    bool DataEquals(const AssetPackData& other) const;
    std::string GetDescription();

private:
    std::string m_DownloadPath;
};

using AssetPackList = engine::List<std::shared_ptr<AssetPackData>>;

struct AssetPacksUtils {
    /// For the player; `logText` names each pack that is still to come.
    static std::string GetDownloadSizeText(const AssetPackList& packs, std::string& logText);
    /// Bytes of those that are not on the device.
    static uint64_t GetMissingSize(const AssetPackList& packs);
};

}
