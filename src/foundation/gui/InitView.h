#pragma once
#include "foundation/app/loading/AssetPackData.h"
#include "foundation/app/scene/SceneObject.h"
#include "foundation/settings/catalogues/PlayersGuide.h"

namespace engine {
class Button;
class Text;
}

namespace App {

class AssetDownloaderControl;
class AssetPackManager;
class PlayersGuideControl;
class YesNoDialog;

/// Lets the player into the main menu once everything is on the device that the game cannot start without.
class InitView final : public SceneObject {
    ENGINE_TYPE(InitView)
public:
    /// For developers: how a download looks, without one.
    void SimulateDownload(bool isSuccess) { StartRunlet(SimulateDownload_Runlet(isSuccess)); }

protected:
    int GetOrder() const override { return 6; }
    void OnInitilize() override;
    void OnRun() override { RestartInitialization(); }
    void OnDeinitialize() override;

private:
    void RestartInitialization();
    engine::Runlet Initialize_Runlet();
    engine::Runlet OfflineMode_Runlet();
    engine::Runlet LoadMainMenu_Runlet();
    engine::Runlet SimulateDownload_Runlet(bool isSuccess);
    void LoadMainMenu() { StartRunlet(LoadMainMenu_Runlet()); }
    void OnInitializationError(const std::string& error);
    void OnButtonActionClicked();
    void OnButtonOfflineModeClicked();
    void OnDownloadStarted();
    void OnDownloadError();
    void OnDownloadCompleted(const AssetPackList& packs);
    void OnCloseClicked();
    void ShowRequest(const std::string& text);
    void ShowAction(int textID);

    std::string MinRam = "2", MinStorage = "1.5";          ///< GB, as the player reads them
    engine::Ref<engine::Sceneling> m_InitDownloadControls; ///< the text and the two buttons before a download
    engine::Ref<engine::Text> m_VersionText;
    engine::Ref<YesNoDialog> m_OfflineDialog; ///< without one there is no offline mode
    engine::List<PlayersGuide::Page> m_GuideData;
    engine::Ref<engine::Text> m_TextDownloadRequest;
    engine::Ref<engine::Button> m_ButtonAction, m_ButtonOfflineMode;
    engine::Ref<AssetDownloaderControl> m_Control;
    engine::Ref<AssetPackManager> m_AssetManager;
    engine::Ref<PlayersGuideControl> m_PlayersGuide;
    AssetPackList m_AssetPacks;
    engine::RunletHandle m_InitRunlet;
};

}
