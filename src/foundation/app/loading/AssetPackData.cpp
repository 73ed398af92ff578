/*
 * Keeps what is known of a pack and works out sizes and texts for lists of packs. Whether a pack
 * counts as downloaded rests on its folder path alone, not on LastStatus, and the list helpers
 * choose the missing packs by that test.
 */
#include "foundation/app/loading/AssetPackData.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "foundation/app/loading/AssetPackManager.h"
#include "foundation/app/localization/LocalizationManager.h"

// The numbers must follow the order of the enumerators, which count from 0 without explicit
// values.
ENGINE_DESCRIBE_ENUM(App::DeliveryType) {
    type.values = {{"None", 0}, {"InstallTime", 1}, {"FastFollow", 2}, {"OnDemand", 3}};
}
ENGINE_DESCRIBE(App::CustomAssetPackEntry) {
    ENGINE_FIELD(AssetPackName);
    ENGINE_FIELD(DeliveryType);
    ENGINE_FIELD(DownloadOnInit);
    ENGINE_FIELD(AssetBundles);
}
ENGINE_DESCRIBE(App::CustomAssetPacksData) { ENGINE_FIELD(Entries); }

namespace App {

using engine::FormatFixed;

const std::string& AssetPackData::GetDownloadPath() {
    // Only a path that was found is kept. While it is empty each call asks again, which is how a
    // pack turns into a downloaded one without being told.
    if (m_DownloadPath.empty()) m_DownloadPath = engine::AssetPacks::Folder(AssetPackName()).string();
    return m_DownloadPath;
}

void AssetPackData::TryResetStatus() {
    if (IsDownloaded()) return;
    Error.clear();
    LastStatus = engine::PackStatus::Unknown;
}

// Compares what describes the pack, not how its download goes: path, status and error are left
// out.
bool AssetPackData::DataEquals(const AssetPackData& other) const {
    const auto all = [](const AssetPackData& pack) {
        return std::tie(pack.Size, pack.Data.AssetPackName, pack.Data.DeliveryType, pack.Data.DownloadOnInit);
    };
    return all(*this) == all(other) && Data.AssetBundles == other.Data.AssetBundles;
}

std::string AssetPackData::GetDescription() {
    return FormatFixed("AssetPackName: {0} AssetBundles: {1} DownloadOnIniti: {2} DeliveryType: [{3}]", AssetPackName(),
                       Data.AssetBundles.Count(), Data.DownloadOnInit, engine::EnumText(Data.DeliveryType)) +
           FormatFixed("Size: {0} LastStatus: {1} DownloadPath: {2} Error: {3}", Size, engine::EnumText(LastStatus),
                       DownloadPath(), Error);
}

uint64_t AssetPacksUtils::GetMissingSize(const AssetPackList& packs) {
    uint64_t size = 0;
    for (const auto& pack : packs)
        if (!pack->IsDownloaded()) size += pack->Size;
    return size;
}

std::string AssetPacksUtils::GetDownloadSizeText(const AssetPackList& packs, std::string& logText) {
    logText.clear();
    // The number in the log is the place in the whole list, so with packs 0 and 2 missing it shows
    // [0] and [2].
    for (int i = 0; i < packs.Count(); ++i)
        if (AssetPackData& pack = *packs[i]; !pack.IsDownloaded())
            logText += FormatFixed("[{0}] Name: {1} Size: [{2}] Delivery: [{3}]\n\r", i, pack.AssetPackName(),
                                   pack.Size, engine::EnumText(pack.Data.DeliveryType));
    const std::string size = AssetPackManager::FormatSize(GetMissingSize(packs));
    const auto text = [](int id) { return LocalizationManager::GetLocalizedText(id); };
    return engine::Format(text(30001) + engine::Format("<color=red>{0}</color>\n\r", size) + text(30002),
                          size); // both texts may show it too
}

}
