#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/app/loading/AssetPackData.h"

namespace engine {
class Button;
class Text;
struct Color;
}

namespace App {

class AssetPackManager;
class ProgressBarControl;
class YesNoDialog;

/// Downloads packs on screen, one after another: waits for a connection, asks before using mobile data, and
/// offers another try.
class AssetDownloaderControl final : public engine::Component {
    ENGINE_TYPE(AssetDownloaderControl)
public:
    /// A new list takes the place of the running one.
    void Download(const AssetPackList& packs);
    bool IsCompleted() const { return AllAssetPacksDownloaded(); }
    void ShowCloseButton();
    /// Shown when all went well, in place of the usual text.
    std::string ResultText;

    void SetClose(std::function<void()> call) { m_ButtonCloseClicked = std::move(call); }
    void SetDownloadStarted(std::function<void()> call) { m_DownloadStarted = std::move(call); }
    void SetDownloadError(std::function<void()> call) { m_DownloadError = std::move(call); }
    void SetDownloadCompleted(std::function<void(const AssetPackList&)> call) { m_DownloadCompleted = std::move(call); }

    /// For developers: shows a download that does not happen. A failed one succeeds with the next try.
    void SimulateDownload(bool isSuccess, const engine::List<std::string>& assetPackNames);

private:
    void OnObjectCreated() override;
    void ConfigureControls();
    bool AllAssetPacksDownloaded() const { return DownloadedCount() == m_RequestedAssetPacks.Count(); }
    int DownloadedCount() const;
    engine::Runlet TryStartDownload_Runlet(AssetPackList packs);
    engine::Runlet DownloadAssetPacks_Runlet(AssetPackList packs);
    engine::Runlet SimulateDownload_Runlet(engine::List<std::string> names, bool isSuccess);
    void OnDownloadStatusChanged(const engine::PackState& state);
    void OnDownloadError(const std::string& assetPackName, const std::string& error);
    void OnButtonRetryClicked();
    void OnButtonCloseClicked();
    void Complete();
    void ShowResult(const std::string& text, engine::Color color);
    void ShowFailure(const std::string& text);
    void SetOverallProgress(int done, int all);
    void SetButtons(bool hasRetry, bool hasClose);

    engine::Ref<engine::Text> m_TextResult;
    engine::Ref<ProgressBarControl> m_ProgressFile, m_ProgressOverall;
    engine::Ref<engine::Button> m_ButtonRetry, m_ButtonClose;
    bool m_ShowCloseOnFail = false;
    bool m_HideContinueButtonWhenDone = false;
    engine::RunletHandle m_DownloadRunlet;
    engine::Ref<YesNoDialog> m_YesNoDialog;
    engine::Ref<AssetPackManager> m_AssetPackManager;
    std::function<void()> m_ButtonCloseClicked, m_DownloadStarted, m_DownloadError;
    std::function<void(const AssetPackList&)> m_DownloadCompleted;
    AssetPackList m_RequestedAssetPacks;
};

}
