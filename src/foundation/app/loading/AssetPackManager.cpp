/*
 * Prepares the asset packs of the game, downloads them and directs bundle loads to their folders.
 * Initialization is a chain of runlets that share m_Status: each goes on only from the status its
 * predecessor leaves, so after a failure the later ones return at once and a new run resumes at
 * the failed step. Download reports flow through OnDownloadAssetPackStateChanged, which updates
 * the pack before it tells the listeners. The load path hook reads the same pack list, so a bundle
 * comes from its pack as soon as that pack has a folder.
 */
#include "foundation/app/loading/AssetPackManager.h"
#include "engine/assets/Assets.h"
#include "engine/assets/ResourceLocation.h"
#include "engine/core/Records.h"
#include "engine/core/Text.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Preferences.h"
#include "foundation/app/VersionInfo.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/util/extensions/ActionExtensions.h"

ENGINE_DESCRIBE(App::AssetPackManager) {}

namespace App {

using engine::FormatFixed;
using engine::PackError;
using engine::PackState;
using engine::PackStatus;

engine::Ref<AssetPackManager> AssetPackManager::m_Instance;

namespace {

const std::string& PackTextOf(int id) { return LocalizationManager::GetLocalizedText(id); }

/// The answer to a question about packs, once it is there.
using Answer = std::shared_ptr<std::optional<std::vector<PackState>>>;
// The callback and the caller share the answer, so it stays valid for a late callback even if the
// waiting runlet is gone. An empty optional means no answer yet, which differs from an answer
// without states.
Answer Query(const engine::AssetPacks::Names& names) {
    const auto answer = std::make_shared<std::optional<std::vector<PackState>>>();
    engine::AssetPacks::Query(names, [answer](std::vector<PackState> states) { *answer = std::move(states); });
    return answer;
}

bool IsOnDevice(const std::string& name) { return !engine::AssetPacks::Folder(name).empty(); }

}

engine::Ref<AssetPackManager> AssetPackManager::GetOrCreateInstance() {
    if (!m_Instance) m_Instance = engine::Scenes::Find<AssetPackManager>();
    // A created instance is not stored here; its OnObjectCreated sets m_Instance.
    return m_Instance ? m_Instance : engine::Sceneling::Create("AssetPackManager")->AddComponent<AssetPackManager>();
}

void AssetPackManager::OnObjectCreated() {
    // The instance may already have been stored by GetOrCreateInstance before this runs, hence the
    // comparison with this. Any other one is a duplicate and removes its whole object.
    if (m_Instance && m_Instance != this) return Sceneling()->Destroy();
    m_Instance = this;
    Sceneling()->SetParent({});
    engine::Scenes::Keep(Sceneling());
}

// An empty list gives true as well, so the answer means something only once the config has been
// read.
bool AssetPackManager::GetAreEssentialsAssetPacksDownloaded() const {
    return std::ranges::all_of(m_RemoteAssetPacks.Span(),
                               [](const auto& pack) { return pack->Data.IsOptional() || pack->IsDownloaded(); });
}

// Adds to the result without clearing it, and the added packs are shared, not copied.
void AssetPackManager::GetAssetPacks(bool isOptional, AssetPackList& result) const {
    for (const auto& pack : m_RemoteAssetPacks)
        if (pack->Data.IsOptional() == isOptional) result.Add(pack);
}

// The pointer is owned by the list: do not keep it across a new reading of the config, which
// clears that list.
AssetPackData* AssetPackManager::Find(const std::string& assetPackName) const {
    const auto* found =
        m_RemoteAssetPacks.Find([&](const auto& pack) { return pack->AssetPackName() == assetPackName; });
    return found ? found->get() : nullptr;
}

bool AssetPackManager::IsAssetPackDownloaded(const engine::List<std::string>& assetPackNames) const {
    return std::ranges::all_of(assetPackNames.Span(), [&](const std::string& name) {
        AssetPackData* pack = Find(name);
        // A name that the config does not list counts as downloaded, so it never holds the caller
        // up.
        return !pack || pack->IsDownloaded();
    });
}

bool AssetPackManager::IsOfflineModeAvailable() {
    return VersionInfo::IsCurrentVersion(engine::Preferences::Shared().GetText("AssetPacksVersion"));
}

engine::Runlet AssetPackManager::ProcessInitialization_Runlet(ErrorCallback errorCallback) {
    // Stopped in the middle of a step: that step begins anew.
    if (m_Status == EStatus::Initializing || m_Status == EStatus::ConfigReceiving ||
        m_Status == EStatus::StatusReceiving)
        RollbackStatus();
    if (m_Status == EStatus::NotInitialized) co_await Initialize_Runlet();
    co_await DownloadCoreVelmoAssetPacks_Runlet(errorCallback);
    co_await LoadRemoteConfig_Runlet(errorCallback);
    co_await LoadRemoteAssetPacksStatus_Runlet(errorCallback);
    // The last step may have failed, so Ready is set only from StatusReceived. A run that starts
    // at Ready passes through every step unchanged.
    if (m_Status == EStatus::StatusReceived) m_Status = EStatus::Ready;
}

engine::Runlet AssetPackManager::Initialize_Runlet() {
    m_Status = EStatus::Initializing;
    co_await engine::NextFrame();
    // The hook stays installed after this runlet ends, so it tests the reference at each load and
    // falls back to the plain path.
    engine::SetLoadPathHook([self = engine::Ref<AssetPackManager>(this)](const engine::ResourceLocation& location) {
        return self ? self->AppBundleTransformFunc(location) : location.path;
    });
    m_Status = EStatus::Initialized;
}

engine::Runlet AssetPackManager::DownloadCoreVelmoAssetPacks_Runlet(ErrorCallback errorCallback) {
    if (m_Status != EStatus::Initialized) co_return;
    const engine::AssetPacks::Names names = engine::AssetPacks::CoreNames();
    // With all core packs on the device no query is made and the step succeeds at once.
    if (!std::ranges::all_of(names, IsOnDevice)) {
        const Answer states = Query(names);
        while (!*states) co_await engine::RealSeconds(1);
        engine::AssetPacks::Names missing;
        for (const PackState& state : **states) {
            if (state.error != PackError::NoError) {
                SafeInvoke(errorCallback, FormatFixed("Failed to retrieve state of Core Asset: '{0}' Error: {1}",
                                                      state.name, engine::EnumText(state.error)));
                co_return;
            }
            if (state.status != PackStatus::Completed) missing.push_back(state.name);
        }
        // Shared with the callback, which can report after this runlet was stopped. The map is
        // keyed by name, so a pack that reports its end twice still counts once; with nothing
        // missing the wait below ends immediately.
        const auto ended = std::make_shared<std::map<std::string, bool>>(); // whether it failed
        engine::AssetPacks::Download(missing, [ended](const PackState& state) {
            if (state.status == PackStatus::Completed || state.status == PackStatus::Failed ||
                state.status == PackStatus::Canceled)
                (*ended)[state.name] = state.status != PackStatus::Completed;
        });
        while (ended->size() < missing.size()) co_await engine::RealSeconds(1);
        std::string failed;
        for (const std::string& name : missing)
            if (ended->at(name)) failed += name + ", ";
        if (!failed.empty()) {
            // The status is still Initialized here, so a new run tries this step again without a
            // rollback.
            SafeInvoke(errorCallback, "Failed to download Core assets: " + failed);
            co_return;
        }
    }
    m_Status = EStatus::CoreAssetsReady;
}

engine::Runlet AssetPackManager::LoadRemoteConfig_Runlet(ErrorCallback errorCallback) {
    if (m_Status != EStatus::CoreAssetsReady) co_return;
    m_Status = EStatus::ConfigReceiving;
    co_await engine::NextFrame();
    CustomAssetPacksData config;
    std::string error;
    // A file that cannot be read throws and a damaged one returns false; both end in the same
    // message below.
    try {
        if (!engine::Records::Restore(config,
                                      engine::ReadFile(engine::Assets::PathOf("Assets/CustomAssetPacksData.json"))))
            error = "CustomAssetPacksData.json is damaged";
    } catch (const std::exception& failure) {
        error = failure.what();
    }
    if (!error.empty()) {
        // Rolled back before the callback, which thus already finds a status from which a new run
        // can start.
        RollbackStatus();
        SafeInvoke(errorCallback, PackTextOf(30019) + " " + error + "\n\r" + PackTextOf(30018));
        co_return;
    }
    // Clearing first keeps a repeated run from listing packs twice.
    m_RemoteAssetPacks.Clear();
    for (CustomAssetPackEntry& entry : config.Entries)
        m_RemoteAssetPacks.Add(std::make_shared<AssetPackData>(std::move(entry)));
    m_Status = EStatus::ConfigReceived;
}

engine::Runlet AssetPackManager::LoadRemoteAssetPacksStatus_Runlet(ErrorCallback errorCallback) {
    if (m_Status != EStatus::ConfigReceived) co_return;
    m_Status = EStatus::StatusReceiving;
    // The loop waits between packs, so it walks a copy of the list that a change of the member
    // cannot disturb. The packs are shared, so the sizes still reach the member's entries.
    const AssetPackList packs = m_RemoteAssetPacks;
    for (const std::shared_ptr<AssetPackData>& pack : packs) {
        for (int attempts = 1;; ++attempts) {
            const Answer states = Query({pack->AssetPackName()});
            while (!*states) co_await engine::NextFrame();
            const PackState& state = (*states)->at(0);
            if (state.error == PackError::NoError) {
                pack->LastStatus = state.status;
                pack->Size = state.size;
                break;
            }
            // Tested before the pause, so the last failure is reported without delay: a limit of 3
            // would mean three queries and two pauses.
            if (attempts == MAX_ATTEMPTS) {
                RollbackStatus();
                SafeInvoke(errorCallback,
                           PackTextOf(30017) +
                               FormatFixed(" [{0}] Error: {1}", pack->AssetPackName(), engine::EnumText(state.error)) +
                               "\n\r" + PackTextOf(30018));
                co_return;
            }
            co_await engine::RealSeconds(1);
        }
    }
    m_Status = EStatus::StatusReceived;
}

void AssetPackManager::DownloadAssetPacks(const engine::List<std::string>& assetPackNames) {
    engine::AssetPacks::Download({assetPackNames.begin(), assetPackNames.end()},
                                 [self = engine::Ref<AssetPackManager>(this)](const PackState& state) {
                                     if (self) self->OnDownloadAssetPackStateChanged(state);
                                 });
}

void AssetPackManager::OnDownloadAssetPackStateChanged(const PackState& state) {
    if (state.status == PackStatus::WaitingForWifi)
        engine::AssetPacks::RequestMobileData([](bool) {}); // the service goes on by itself
    AssetPackData* pack = Find(state.name);
    std::string error;
    switch (state.status) {
    case PackStatus::Unknown: error = engine::Format(PackTextOf(30011), state.name); break;
    case PackStatus::Completed:
        // Completed is believed only when the folder is there too.
        if (!IsOnDevice(state.name)) error = PackTextOf(30014) + " " + state.name;
        break;
    case PackStatus::Failed: error = PackTextOf(30010) + state.name; break;
    case PackStatus::Canceled: error = PackTextOf(30012) + " " + state.name; break;
    default: break;
    }
    // Either source makes it an error: a code from the service without a text of ours, or a text
    // such as that of Failed even when the code is NoError.
    if (state.error != PackError::NoError || !error.empty())
        error += " " + PackTextOf(30013) + engine::EnumText(state.error);
    if (pack) {
        // Also assigned when empty, so a good report wipes an earlier error. It precedes the
        // listeners, which may look at the pack; a pack missing from the config is still reported
        // to them.
        pack->Error = error;
        pack->LastStatus = state.status;
    }
    if (!error.empty()) {
        m_ErrorListeners.RaiseReverse(state.name, error);
        engine::AssetPacks::Cancel({state.name});
    }
    m_DownloadListeners.RaiseReverse(state);
}

// Bundles are matched by file name without extension: for "data/cars.bundle" the pack that lists
// "cars" is sought, and with its folder "/packs/p1" the result is "/packs/p1/cars.bundle". A
// bundle in no pack, or in one not yet downloaded, keeps its own path.
std::string AssetPackManager::AppBundleTransformFunc(const engine::ResourceLocation& location) const {
    if (!location.isBundle) return location.path;
    const std::filesystem::path path = location.path;
    const auto* pack = m_RemoteAssetPacks.Find(
        [&](const auto& pack) { return pack->Data.AssetBundles.Contains(path.stem().string()); });
    return pack && (*pack)->IsDownloaded() ? (std::filesystem::path((*pack)->DownloadPath()) / path.filename()).string()
                                           : location.path;
}

std::string AssetPackManager::FormatSize(uint64_t numBytes) {
    static constexpr const char* Units[] = {"B", "KB", "MB", "GB", "TB", "PB", "EB"};
    int unit = 0;
    double scale = 1;
    // Counts in thousands, not 1024: 1500000 shrinks to 1500 and then 1, so the unit is MB, the
    // scale 1000000 and the number 1.5. The largest 64-bit value takes six steps and ends at EB,
    // the last unit in the table.
    for (uint64_t rest = numBytes; rest >= 1000; rest /= 1000, scale *= 1000) ++unit;
    return engine::Format("{0:0.##} {1}", double(numBytes) / scale, Units[unit]);
}

}
