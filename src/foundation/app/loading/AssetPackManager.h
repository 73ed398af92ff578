#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/app/loading/AssetPackData.h"

namespace engine {
struct ResourceLocation;
}

namespace App {

/// Makes sure that asset packs delivered after installation are on the device. One for the whole run.
class AssetPackManager final : public engine::Component {
    ENGINE_TYPE(AssetPackManager)
public:
    enum class EStatus : int32_t {
        NotInitialized,
        Initializing,
        Initialized,
        CoreAssetsRecieving,
        CoreAssetsReady,
        ConfigReceiving,
        ConfigReceived,
        StatusReceiving,
        StatusReceived,
        Ready
    };
    using ErrorCallback = std::function<void(const std::string& error)>;

    static constexpr int MAX_ATTEMPTS = 10; ///< to learn the state of one pack
    static engine::Ref<AssetPackManager> GetOrCreateInstance();

    bool IsReady() const { return m_Status == EStatus::Ready; }
    EStatus Status() const { return m_Status; }
    const AssetPackList& AssetPacks() const { return m_RemoteAssetPacks; }
    /// What the game cannot start without.
    bool AreEssentialsDownloaded() const { return GetAreEssentialsAssetPacksDownloaded(); }
    bool GetAreEssentialsAssetPacksDownloaded() const;
    /// Add to the list.
    void GetEssentialAssetPacks(AssetPackList& result) const { GetAssetPacks(false, result); }
    void GetOptionalAssetPacks(AssetPackList& result) const { GetAssetPacks(true, result); }
    /// Unknown names are ignored.
    bool IsAssetPackDownloaded(const engine::List<std::string>& assetPackNames) const;
    /// This version has downloaded its packs before: it may start offline.
    static bool IsOfflineModeAvailable();

    /// Goes on from where it failed or was stopped.
    engine::Runlet ProcessInitialization_Runlet(ErrorCallback errorCallback);
    void RollbackStatus() { m_Status = EStatus(std::max(0, int(m_Status) - 1)); }

    void DownloadAssetPack(const std::string& assetPackName) { DownloadAssetPacks({assetPackName}); }
    void DownloadAssetPacks(const engine::List<std::string>& assetPackNames);
    /// Called at every step of every pack, last added listener first; the same one is added once.
    template <class T, class F>
    void AddDownloadListener(T* owner, F function) {
        m_DownloadListeners.AddUnique(owner, function);
    }
    template <class T, class F>
    void RemoveDownloadListener(T* owner, F function) {
        m_DownloadListeners.Remove(owner, function);
    }
    engine::Event<const engine::PackState&>& DownloadingAssetPackStateChanged() { return m_DownloadListeners; }
    engine::Event<const std::string&, const std::string&>& DownloadError() { return m_ErrorListeners; } ///< pack, error

    /// "1.5 KB"
    static std::string FormatSize(uint64_t numBytes);
    /// Bundles that came with a pack are read from its folder.
    std::string AppBundleTransformFunc(const engine::ResourceLocation& location) const;

private:
    void OnObjectCreated() override;
    engine::Runlet Initialize_Runlet();
    engine::Runlet DownloadCoreVelmoAssetPacks_Runlet(ErrorCallback errorCallback);
    engine::Runlet LoadRemoteConfig_Runlet(ErrorCallback errorCallback);
    engine::Runlet LoadRemoteAssetPacksStatus_Runlet(ErrorCallback errorCallback);
    void GetAssetPacks(bool isOptional, AssetPackList& result) const;
    AssetPackData* Find(const std::string& assetPackName) const;
    void OnDownloadAssetPackStateChanged(const engine::PackState& state);

    EStatus m_Status = EStatus::NotInitialized;
    AssetPackList m_RemoteAssetPacks; ///< in the order of the configuration
    engine::Event<const std::string&, const std::string&> m_ErrorListeners;
    engine::Event<const engine::PackState&> m_DownloadListeners;

    static engine::Ref<AssetPackManager> m_Instance;
};

}
