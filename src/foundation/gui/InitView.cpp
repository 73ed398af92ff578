/*
 * Runs the start screen, from preparing the asset packs to loading the main menu. Initialization
 * is a runlet: when the essential packs are there it goes straight to the menu, otherwise it shows
 * the download size and waits for the button. That same button serves as a retry after an error,
 * and the state of the asset manager tells the two cases apart. The download itself reports back
 * through callbacks, which show or hide the guide and finally open the menu. Offline mode is a
 * side way to the menu, after a question.
 */
#include "foundation/gui/InitView.h"
#include "engine/core/Text.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Text.h"
#include "foundation/app/VersionInfo.h"
#include "foundation/app/loading/AssetDownloaderControl.h"
#include "foundation/app/loading/AssetPackManager.h"
#include "foundation/app/loading/DownloadControls.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/loading/StandaloneSceneLoader.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/gui/controls/PlayersGuideControl.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE(App::InitView) {
    ENGINE_FIELD(MinRam);
    ENGINE_FIELD(MinStorage);
    ENGINE_FIELD(m_InitDownloadControls);
    ENGINE_FIELD(m_VersionText);
    ENGINE_FIELD(m_OfflineDialog);
    ENGINE_FIELD(m_GuideData);
    type.Operation("SimulateDownload", &InitView::SimulateDownload);
}

namespace App {
namespace {

const std::string& TextOf(int id) { return LocalizationManager::GetLocalizedText(id); }

}

void InitView::OnInitilize() {
    m_InitDownloadControls->SetActive(true);
    m_TextDownloadRequest = m_InitDownloadControls->FindInChildren<engine::Text>(true);
    // Finds a button by its name below the download controls, connects the click and hides it.
    // Buttons appear only once there is something to decide.
    const auto button = [&](const char* name, void (InitView::*clicked)()) {
        const auto found = GetComponentSafe<engine::Button>(m_InitDownloadControls->FindChild(name));
        AddClickListener(found, this, clicked);
        SetActiveSafe(found, false);
        return found;
    };
    m_ButtonAction = button("ButtonDownload", &InitView::OnButtonActionClicked);
    m_ButtonOfflineMode = button("ButtonOfflineMode", &InitView::OnButtonOfflineModeClicked);
    SetActiveSafe(m_OfflineDialog, false);
    ShowRequest(TextOf(30000));

    m_Control = FindInChildren<AssetDownloaderControl>(true);
    // The callbacks are set before the control is hidden and long before Download is called, so no
    // report of a download is missed.
    m_Control->SetClose([this] { OnCloseClicked(); });
    m_Control->SetDownloadCompleted([this](const AssetPackList& packs) { OnDownloadCompleted(packs); });
    m_Control->SetDownloadError([this] { OnDownloadError(); });
    m_Control->SetDownloadStarted([this] { OnDownloadStarted(); });
    SetActiveSafe(m_Control, false);

    m_PlayersGuide = FindInChildren<PlayersGuideControl>(true);
    m_PlayersGuide->Initialize(scene->GameData()->GameConfig()->GameTitle());
    m_PlayersGuide->Hide();
    m_VersionText->SetText(VersionInfo::GetAppVersionWithBuildNumber());
}

void InitView::OnDeinitialize() { RemoveAllListeners(m_ButtonAction); }

void InitView::RestartInitialization() {
    // The old run has to end first, or two of them would write to the same text and both could
    // open the menu.
    m_InitRunlet.Stop();
    m_InitRunlet = StartRunlet(Initialize_Runlet());
}

// Waits for the manager, looking once a second, and then either leaves for the menu or offers the
// download. It ends after the offer; the rest is up to the button.
engine::Runlet InitView::Initialize_Runlet() {
    m_AssetManager = AssetPackManager::GetOrCreateInstance();
    // On an error the callback stops this runlet, so the lines below are not reached.
    co_await m_AssetManager->ProcessInitialization_Runlet(
        [this](const std::string& error) { OnInitializationError(error); });
    while (!m_AssetManager->IsReady()) co_await engine::RealSeconds(1);
    ShowRequest(TextOf(30000));
    if (m_AssetManager->AreEssentialsDownloaded()) {
        LoadMainMenu();
        co_return;
    }
    // A retry comes through here again, and packs from the earlier run must not be counted twice.
    m_AssetPacks.Clear();
    m_AssetManager->GetEssentialAssetPacks(m_AssetPacks);
    std::string log;
    // The size of the download, then in red the required memory and storage, filled into the
    // translated text.
    ShowRequest(AssetPacksUtils::GetDownloadSizeText(m_AssetPacks, log) + "\n\r\n\r<color=red>" +
                engine::Format(TextOf(30020), MinRam, MinStorage) + "</color>");
    ShowAction(30015);
}

engine::Runlet InitView::LoadMainMenu_Runlet() {
    // The load of this scene may still be running and would ignore a new request.
    while (StandaloneSceneLoader::Instance() && !StandaloneSceneLoader::Instance()->IsIdle())
        co_await engine::NextFrame();
    scene->GetGameService<SceneLoadManager>()->LoadMainMenu();
}

void InitView::ShowRequest(const std::string& text) { m_TextDownloadRequest->SetText(text); }

// Shows the one action button with the label for what it does now: 30015 offers the download,
// 30016 follows an error.
void InitView::ShowAction(int textID) {
    SetActiveSafe(m_ButtonAction, true);
    m_ButtonAction->FindInChildren<engine::Text>(true)->SetText(TextOf(textID));
}

void InitView::OnInitializationError(const std::string& error) {
    // Otherwise the runlet would go on waiting behind the message and could replace it later.
    m_InitRunlet.Stop();
    ShowRequest(error);
    ShowAction(30016);
    // The way out without a download is offered only here, and only where offline mode is
    // possible.
    SetActiveSafe(m_ButtonOfflineMode, AssetPackManager::IsOfflineModeAvailable());
}

void InitView::OnButtonActionClicked() {
    SetActiveSafe(m_ButtonOfflineMode, false);
    // A ready manager means that the packs are listed and the click starts their download. In any
    // other case it was the retry after an error, and initialization begins anew.
    if (m_AssetManager && m_AssetManager->IsReady()) {
        m_InitDownloadControls->SetActive(false);
        SetActiveSafe(m_Control, true);
        m_Control->Download(m_AssetPacks);
        return;
    }
    ShowRequest(TextOf(30000));
    SetActiveSafe(m_ButtonAction, false);
    RestartInitialization();
}

void InitView::OnButtonOfflineModeClicked() {
    // Asked again at the click, as it may have changed since the button was shown.
    if (!AssetPackManager::IsOfflineModeAvailable()) return;
    SetActiveSafe(m_ButtonOfflineMode, false);
    StartRunlet(OfflineMode_Runlet());
}

// Asks the player and looks at the answer once a frame. Yes leads to the menu; otherwise the
// button comes back, which was hidden at the click so that the question could not be opened twice.
engine::Runlet InitView::OfflineMode_Runlet() {
    if (!m_OfflineDialog) co_return;
    m_OfflineDialog->Show(LocalizationManager::Instance().GetTextWithReplacedNewLine(30022));
    while (m_OfflineDialog->Result() == YesNoDialog::EResult::Waiting) co_await engine::NextFrame();
    m_OfflineDialog->Close();
    if (m_OfflineDialog->Result() == YesNoDialog::EResult::Yes)
        LoadMainMenu();
    else
        SetActiveSafe(m_ButtonOfflineMode, true);
}

void InitView::OnDownloadStarted() {
    m_PlayersGuide->Show(&m_GuideData, false);
    SetActiveSafe(m_Control, true);
}

// The guide makes way, while the control stays visible with the state of the download.
void InitView::OnDownloadError() {
    m_PlayersGuide->Hide();
    SetActiveSafe(m_Control, true);
}

void InitView::OnDownloadCompleted(const AssetPackList&) {
    m_PlayersGuide->Hide();
    SetActiveSafe(m_Control, false);
    LoadMainMenu();
    // Notes which build the packs were completed with, and flushes at once so that the note does
    // not depend on a proper exit.
    engine::Preferences::Shared().SetText("AssetPacksVersion", VersionInfo::GetAppVersionWithBuildNumber());
    engine::Preferences::Shared().Flush();
}

void InitView::OnCloseClicked() {
    // Closing an unfinished download does not lead to the menu.
    if (m_Control->IsCompleted()) LoadMainMenu();
}

// Plays a download through without the asset manager, to try out this screen: after a second it
// shows control and guide as OnDownloadStarted does, then lets the control act out success or
// failure with four pack names. It is reached through the described operation.
engine::Runlet InitView::SimulateDownload_Runlet(bool isSuccess) {
    co_await engine::RealSeconds(1);
    SetActiveSafe(m_Control, true);
    m_PlayersGuide->Show(&m_GuideData, false);
    m_Control->SetClose([this] { OnCloseClicked(); });
    m_Control->SimulateDownload(isSuccess, {"InstallTime", "FastFollow", "GameScenes", "Vehicles"});
}

}
