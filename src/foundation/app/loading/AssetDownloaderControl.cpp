/*
 * Drives a download of asset packs on screen, with its bars, texts and buttons. Download stores
 * the list, listens to the manager and starts a runlet that waits for a connection, asks about
 * mobile data and then requests the missing packs in turn. Two paths run side by side: the runlet
 * looks at the packs to decide when to request the next, while the manager's reports move the bars
 * and end in Complete or ShowFailure. Retry goes through Download again with the stored list.
 */
#include "foundation/app/loading/AssetDownloaderControl.h"
#include "engine/core/Text.h"
#include "engine/platform/Platform.h"
#include "engine/ui/Text.h"
#include "foundation/app/loading/AssetPackManager.h"
#include "foundation/app/loading/DownloadControls.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/gui/TextColors.h"
#include "foundation/util/extensions/ActionExtensions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE(App::AssetDownloaderControl) {
    ENGINE_FIELD(m_TextResult);
    ENGINE_FIELD(m_ProgressFile);
    ENGINE_FIELD(m_ProgressOverall);
    ENGINE_FIELD(m_ButtonRetry);
    ENGINE_FIELD(m_ButtonClose);
    ENGINE_FIELD(m_ShowCloseOnFail);
    ENGINE_FIELD(m_HideContinueButtonWhenDone);
}

namespace App {

using engine::Color;
using engine::Format;
using engine::PackState;
using engine::PackStatus;

namespace {

const std::string& TextOf(int id) { return LocalizationManager::GetLocalizedText(id); }

}

void AssetDownloaderControl::OnObjectCreated() {
    m_YesNoDialog = FindInChildren<YesNoDialog>(true);
    m_AssetPackManager = AssetPackManager::GetOrCreateInstance();
    if (m_YesNoDialog) m_YesNoDialog->Close();
    AddClickListener(m_ButtonRetry, this, &AssetDownloaderControl::OnButtonRetryClicked);
    AddClickListener(m_ButtonClose, this, &AssetDownloaderControl::OnButtonCloseClicked);
    ConfigureControls();
}

// Empties the requested list as well, after which IsCompleted is true, since zero of zero packs
// are there.
void AssetDownloaderControl::ConfigureControls() {
    m_TextResult->SetText("");
    m_ProgressFile->Clear();
    m_ProgressOverall->Clear();
    m_RequestedAssetPacks.Clear();
    SetButtons(false, false);
}

void AssetDownloaderControl::SetButtons(bool hasRetry, bool hasClose) {
    SetActiveSafe(m_ButtonRetry, hasRetry);
    SetActiveSafe(m_ButtonClose, hasClose);
}

void AssetDownloaderControl::ShowCloseButton() {
    if (m_ShowCloseOnFail) SetActiveSafe(m_ButtonClose, true);
}

int AssetDownloaderControl::DownloadedCount() const {
    return int(
        std::ranges::count_if(m_RequestedAssetPacks.Span(), [](const auto& pack) { return pack->IsDownloaded(); }));
}

void AssetDownloaderControl::Download(const AssetPackList& packs) {
    // Retry passes m_RequestedAssetPacks itself, so the copy is made before the member is
    // assigned.
    m_RequestedAssetPacks = AssetPackList(packs);
    m_AssetPackManager->AddDownloadListener(this, &AssetDownloaderControl::OnDownloadStatusChanged);
    // A failure leaves this listener attached and Retry comes through here again; AddUnique keeps
    // one error from being shown twice.
    m_AssetPackManager->DownloadError().AddUnique(this, &AssetDownloaderControl::OnDownloadError);
    // The runlet of an earlier call may still be waiting for its pack; left running, it would go
    // on requesting packs of the old list.
    m_DownloadRunlet.Stop();
    m_ProgressFile->Clear();
    if (IsCompleted()) return Complete(); // there would be no report
    m_DownloadRunlet = StartRunlet(TryStartDownload_Runlet(m_RequestedAssetPacks));
}

// The list is taken by value because the runlet outlives the call that starts it; a reference
// could dangle after the first wait.
engine::Runlet AssetDownloaderControl::TryStartDownload_Runlet(AssetPackList packs) {
    while (!engine::Platform::IsOnline()) {
        ShowResult(TextOf(30003), Color::White);
        ShowCloseButton();
        co_await engine::RealSeconds(0.5);
    }
    m_TextResult->SetText("");
    // Takes back the close button that the wait for a connection may have shown.
    SetActiveSafe(m_ButtonClose, false);
    // Without a dialog in the children nobody can be asked, and the download goes on over mobile
    // data.
    if (engine::Platform::IsOnMobileData() && m_YesNoDialog) {
        const std::string size = AssetPackManager::FormatSize(AssetPacksUtils::GetMissingSize(packs));
        m_YesNoDialog->Show(TextOf(30004) + "\n\r" + TextOf(30005) + Format("<color=yellow>{0:N2}</color>\n\r", size) +
                            TextOf(30006));
        while (m_YesNoDialog->Result() == YesNoDialog::EResult::Waiting) co_await engine::NextFrame();
        m_YesNoDialog->Close();
        if (m_YesNoDialog->Result() == YesNoDialog::EResult::No) {
            // A refusal ends the runlet before m_DownloadStarted is called; Retry is the way back
            // and asks again.
            SetActiveSafe(m_ButtonRetry, true);
            ShowCloseButton();
            co_return;
        }
    }
    SafeInvoke(m_DownloadStarted);
    co_await DownloadAssetPacks_Runlet(packs);
}

engine::Runlet AssetDownloaderControl::DownloadAssetPacks_Runlet(AssetPackList packs) {
    for (const std::shared_ptr<AssetPackData>& pack : packs) {
        if (pack->IsDownloaded()) continue;
        pack->TryResetStatus(); // an error of an earlier try
        m_AssetPackManager->DownloadAssetPack(pack->AssetPackName());
        // Watches the pack and not the reports: it ends when the folder exists or when the manager
        // has stored an error. An error also leaves the remaining packs unrequested; the message
        // itself comes from OnDownloadError.
        while (!pack->IsDownloaded()) {
            if (pack->IsError()) co_return;
            co_await engine::RealSeconds(1);
        }
    }
}

void AssetDownloaderControl::OnDownloadStatusChanged(const PackState& state) {
    float progress = 0;
    // Downloading gives bytes, so 50 of 200 becomes 0.25, and a size of 0 that is not known yet
    // gives 0 instead of a division by zero. Transferring already brings a fraction.
    if (state.status == PackStatus::Downloading)
        progress = state.size ? float(double(state.downloaded) / double(state.size)) : 0;
    else if (state.status == PackStatus::Transferring)
        progress = state.transferred;
    else if (state.status == PackStatus::Completed)
        progress = 1;
    m_ProgressFile->SetProgress(progress);
    m_ProgressFile->SetText(Format("{0}: {1}", state.name, engine::EnumText(state.status)));
    // One completed pack is not the end: with two of three on the device the overall bar shows 2 /
    // 3, and Complete waits for the third.
    if (state.status == PackStatus::Completed && AllAssetPacksDownloaded())
        Complete();
    else
        SetOverallProgress(DownloadedCount(), m_RequestedAssetPacks.Count());
}

void AssetDownloaderControl::Complete() {
    // Both listeners go first, so that later downloads by the manager do not complete this control
    // again.
    m_AssetPackManager->RemoveDownloadListener(this, &AssetDownloaderControl::OnDownloadStatusChanged);
    m_AssetPackManager->DownloadError().Remove(this, &AssetDownloaderControl::OnDownloadError);
    SetOverallProgress(m_RequestedAssetPacks.Count(), m_RequestedAssetPacks.Count());
    ShowResult(ResultText.empty() ? TextOf(30007) : ResultText, Color::White);
    SetButtons(false, !m_HideContinueButtonWhenDone);
    // The callback gets its own copy, so it may start another Download here without changing the
    // list it is reading.
    SafeInvoke(m_DownloadCompleted, AssetPackList(m_RequestedAssetPacks));
}

void AssetDownloaderControl::SetOverallProgress(int done, int all) {
    // An empty list counts as done and fills the bar; 3 of 4 gives 0.75.
    m_ProgressOverall->SetProgress(all ? float(done) / float(all) : 1);
    m_ProgressOverall->SetText(TextOf(30009) + Format(" {0} / {1}", done, all));
}

void AssetDownloaderControl::ShowResult(const std::string& text, Color color) {
    m_TextResult->SetColor(color);
    m_TextResult->SetText(text);
}

void AssetDownloaderControl::ShowFailure(const std::string& text) {
    ShowResult(TextOf(30008) + " " + text, TextColors::Refusal);
    SetButtons(true, m_ShowCloseOnFail);
    SafeInvoke(m_DownloadError);
}

void AssetDownloaderControl::OnDownloadError(const std::string& assetPackName, const std::string& error) {
    ShowFailure(assetPackName + "\n\r " + error);
}

void AssetDownloaderControl::OnButtonRetryClicked() {
    SetButtons(false, false);
    Download(m_RequestedAssetPacks);
}

void AssetDownloaderControl::OnButtonCloseClicked() { SafeInvoke(m_ButtonCloseClicked); }

void AssetDownloaderControl::SimulateDownload(bool isSuccess, const engine::List<std::string>& assetPackNames) {
    ConfigureControls();
    // The button drops OnButtonRetryClicked, so a retry repeats the simulation and does not start
    // a real download.
    RemoveAllListeners(m_ButtonRetry);
    AddClickListener(m_ButtonRetry, this, [this, assetPackNames] {
        SetButtons(false, false);
        StartRunlet(SimulateDownload_Runlet(assetPackNames, true));
    });
    StartRunlet(SimulateDownload_Runlet(assetPackNames, isSuccess));
}

// Every name takes ten steps of a quarter second, thus 2.5 seconds. Rounding may carry the sum of
// the steps past 1, which std::min cuts off.
engine::Runlet AssetDownloaderControl::SimulateDownload_Runlet(engine::List<std::string> names, bool isSuccess) {
    SafeInvoke(m_DownloadStarted);
    float progress = 0;
    for (int current = 1; current <= names.Count();) {
        co_await engine::RealSeconds(0.25);
        progress = std::min(1.0f, progress + 0.1f);
        m_ProgressFile->SetProgress(progress);
        m_ProgressFile->SetText(Format("'{0}' .....{1:P}", names[current - 1], progress));
        SetOverallProgress(current, names.Count());
        // Half is first reached within the first name, after five steps, so names[0] is the one
        // that fails.
        if (!isSuccess && progress >= 0.5f) {
            ShowFailure(names[0]);
            SetActiveSafe(m_ButtonClose, true);
            co_return;
        }
        if (progress < 1) continue;
        // The loop header has no step of its own: the next name comes only when the bar of this
        // one is full.
        ++current;
        progress = 0;
    }
    ShowResult(ResultText.empty() ? TextOf(30007) : ResultText, Color::White);
    SetActiveSafe(m_ButtonClose, !m_HideContinueButtonWhenDone);
    co_await engine::RealSeconds(0.25);
    SafeInvoke(m_DownloadCompleted, AssetPackList(m_RequestedAssetPacks));
}

}
