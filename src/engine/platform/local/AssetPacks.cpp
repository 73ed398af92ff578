/*
 * Imitates a shop's asset pack downloads by transferring local folders into the data folder.
 * s_Downloads keeps one shared Download for each pack under way; Advance moves its Transfer a
 * step, reports through Tell and schedules itself again until the pack ends or its entry is gone.
 * Query and Folder take a pack as installed when its folder exists, without a record of their own.
 * Errors, waiting for Wi-Fi and half-way failures follow from Services::Local().
 */
#include "engine/platform/AssetPacks.h"
#include "engine/assets/Assets.h"
#include "engine/loop/Loop.h"
#include "engine/platform/Platform.h"
#include "engine/platform/local/StandIn.h"

ENGINE_DESCRIBE_ENUM(engine::PackStatus) {
    type.values = {{"Unknown", 0}, {"Pending", 1},  {"Downloading", 2},    {"Transferring", 3}, {"Completed", 4},
                   {"Failed", 5},  {"Canceled", 6}, {"WaitingForWifi", 7}, {"NotInstalled", 8}};
}
// The numbers have gaps, with nothing for -8 and -9 or between -13 and -100, so a code cannot be
// derived from its position.
ENGINE_DESCRIBE_ENUM(engine::PackError) {
    type.values = {{"NoError", 0},
                   {"AppUnavailable", -1},
                   {"PackUnavailable", -2},
                   {"InvalidRequest", -3},
                   {"DownloadNotFound", -4},
                   {"ApiNotAvailable", -5},
                   {"NetworkError", -6},
                   {"AccessDenied", -7},
                   {"InsufficientStorage", -10},
                   {"PlayStoreNotFound", -11},
                   {"NetworkUnrestricted", -12},
                   {"AppNotOwned", -13},
                   {"InternalError", -100}};
}

namespace engine {
namespace {

// Shared between s_Downloads and the answers still to come, so it outlives its removal from the
// map until the last of them has run.
struct Download {
    PackState state;
    Transfer transfer;
    std::function<void(const PackState&)> told;
};
std::map<std::string, std::shared_ptr<Download>> s_Downloads;
bool s_MayUseMobileData = false;
// Emptying the map also stops downloads under way: their next Advance no longer finds its entry.
const bool s_ClearsUp = (Loop::OnQuit("asset packs",
                                      [] {
                                          s_Downloads.clear();
                                          s_MayUseMobileData = false;
                                      }),
                         true);

std::filesystem::path Source(const std::string& name) {
    const std::filesystem::path& packs = Services::Local().packs;
    return Below(packs.empty() ? Assets::Root() / "Packs" : packs, name);
}
std::filesystem::path Place(const std::string& name) { return Below(Platform::DataFolder() / "packs", name); }

// A pack that does not exist or is refused is reported before the network is looked at, so it
// gives PackUnavailable even when offline.
PackError ErrorOf(const std::string& name) {
    const Services::StandIns& local = Services::Local();
    std::error_code error;
    const std::filesystem::path source = Source(name);
    if (name.empty() || source.empty() || local.refusedPacks.contains(name) ||
        !std::filesystem::is_directory(source, error))
        return PackError::PackUnavailable;
    return local.isOnline ? PackError::NoError : PackError::NetworkError;
}

void Tell(Download& download, PackStatus status, PackError error = PackError::NoError) {
    download.state.status = status;
    download.state.error = error;
    download.state.downloaded = download.transfer.Copied();
    const auto told = download.told; // a new request may take its place meanwhile
    told(download.state);
}

// `seconds` is the time the transfer moves forward: 0 for the first call and after a wait for
// Wi-Fi, otherwise one step.
void Advance(const std::shared_ptr<Download>& download, float seconds) {
    const std::string name = download->state.name;
    // Compares the object and not just the name: after a Cancel and a new Download of the same
    // pack, an old answer finds a different object and stops.
    if (const auto found = s_Downloads.find(name); found == s_Downloads.end() || found->second != download)
        return; // cancelled
    const auto end = [&](PackStatus status, PackError error) {
        // Removed before the listener is told, so that it can request the same pack again from its
        // callback.
        s_Downloads.erase(name);
        if (status != PackStatus::Completed) download->transfer.Cancel();
        Tell(*download, status, error);
    };
    // Checked on every step, so losing the connection half-way fails the download with
    // NetworkError.
    if (const PackError error = ErrorOf(name); error != PackError::NoError) return end(PackStatus::Failed, error);
    constexpr float step = 0.05f;
    if (Platform::IsOnMobileData() && !s_MayUseMobileData) {
        Tell(*download, PackStatus::WaitingForWifi);
        // Looks again every half second, telling the listener each time, until Wi-Fi is back or
        // mobile data is allowed. The transfer keeps what it has.
        return StandIn::Answer([download] { Advance(download, 0); }, 0.5f);
    }
    const Transfer::State state = download->transfer.Advance(seconds);
    // Fails at half the size: a pack of 100 bytes ends once 50 are copied. Placed before the check
    // for Done, so a pack copied in a single step fails too.
    if (Services::Local().brokenPacks.contains(name) && download->transfer.Copied() * 2 >= download->transfer.Size())
        return end(PackStatus::Failed, PackError::NetworkError);
    if (state == Transfer::State::Done) {
        download->state.transferred = 1;
        return end(PackStatus::Completed, PackError::NoError);
    }
    if (state != Transfer::State::Running)
        return end(PackStatus::Failed,
                   state == Transfer::State::Full ? PackError::InsufficientStorage : PackError::InternalError);
    Tell(*download, PackStatus::Downloading);
    // If the listener has just cancelled, this answer finds no entry and does nothing.
    StandIn::Answer([download] { Advance(download, step); }, step);
}

}

AssetPacks::Names AssetPacks::CoreNames() { return Services::Local().corePacks; }

void AssetPacks::Query(const Names& names, std::function<void(std::vector<PackState>)> done) {
    StandIn::Answer([names, done = std::move(done)] {
        std::vector<PackState> states;
        for (const std::string& name : names) {
            PackState& state = states.emplace_back(PackState{name});
            state.error = ErrorOf(name);
            // This Transfer has no destination and serves only to measure the pack. With an error
            // the size keeps its default.
            if (state.error == PackError::NoError) state.size = Transfer(Source(name), {}).Size();
            // Independent of the error above: an installed pack is Completed even when offline,
            // with NetworkError beside it. An existing folder also takes precedence over a running
            // download.
            state.status = !Folder(name).empty()        ? PackStatus::Completed
                           : s_Downloads.contains(name) ? PackStatus::Downloading
                                                        : PackStatus::NotInstalled;
        }
        done(std::move(states));
    });
}

void AssetPacks::Download(const Names& names, std::function<void(const PackState&)> told) {
    for (const std::string& name : names) {
        if (const auto running = s_Downloads.find(name); running != s_Downloads.end()) {
            // A pack already under way is not started twice; the new listener replaces the earlier
            // one, which hears nothing more.
            running->second->told = told;
            continue;
        }
        // Qualified because inside this method the plain name means AssetPacks::Download.
        const auto download = std::make_shared<engine::Download>(
            engine::Download{{name, PackStatus::Pending}, Transfer(Source(name), Place(name)), told});
        download->state.size = download->transfer.Size();
        // Entered at once and not in the answer, so that a second request in the same frame joins
        // this one.
        s_Downloads[name] = download;
        StandIn::Answer([download] {
            Tell(*download, PackStatus::Pending);
            Advance(download, 0);
        });
    }
}

void AssetPacks::Cancel(const Names& names) {
    for (const std::string& name : names) {
        const auto found = s_Downloads.find(name);
        // Packs that are not under way are skipped, and nobody is told.
        if (found == s_Downloads.end()) continue;
        // Copied before the erase, which would otherwise drop what may be the last owner.
        const auto download = found->second;
        s_Downloads.erase(found);
        download->transfer.Cancel();
        // The map has forgotten the download by now, so the answer carries it along to reach its
        // listener.
        StandIn::Answer([download] { Tell(*download, PackStatus::Canceled); }, 0);
    }
}

void AssetPacks::RequestMobileData(std::function<void(bool)> done) {
    // Permission is always granted here and lasts until the loop quits; waiting downloads notice
    // it at their next look.
    StandIn::Answer([done = std::move(done)] { done(s_MayUseMobileData = true); });
}

std::filesystem::path AssetPacks::Folder(const std::string& name) {
    std::error_code error;
    const std::filesystem::path place = Place(name);
    return !name.empty() && std::filesystem::is_directory(place, error) ? place : std::filesystem::path();
}

}
