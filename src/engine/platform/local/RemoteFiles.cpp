/*
 * Serves a configured local folder as if it were remote. List answers once with the sorted
 * entries; Fetch copies a single file into the data folder through a Transfer, and Advance queues
 * itself again until that is done or has failed. The connection is checked at each step, so a
 * fetch can also fail midway.
 */
#include "engine/platform/RemoteFiles.h"
#include "engine/platform/Platform.h"
#include "engine/platform/local/StandIn.h"

namespace engine {
namespace {

// Held by shared_ptr, since std::function needs a copyable callable and the streams in Transfer
// cannot be copied. Between steps the queued answer owns it, so clearing the queue at quit ends
// the fetch without calling done.
struct Fetching {
    std::filesystem::path to;
    Transfer transfer;
    std::function<void(float)> progress;
    std::function<void(std::filesystem::path, std::string)> done;
};

void Advance(const std::shared_ptr<Fetching>& file, float seconds) {
    const Transfer::State state =
        Services::Local().isOnline ? file->transfer.Advance(seconds) : Transfer::State::Refused;
    if (state == Transfer::State::Done) return file->done(file->to, "");
    if (state != Transfer::State::Running) {
        file->transfer.Cancel();
        return file->done({}, !Services::Local().isOnline      ? "Offline"
                              : state == Transfer::State::Full ? "No room"
                                                               : "Not found");
    }
    // Dividing by at least 1 makes an empty file report 0 instead of 0/0.
    if (file->progress)
        file->progress(float(file->transfer.Copied()) / float(std::max<uint64_t>(file->transfer.Size(), 1)));
    constexpr float step = 0.05f;
    // Each further step is credited 0.05 s of bandwidth, however long the frame took.
    StandIn::Answer([file] { Advance(file, step); }, step);
}

}

void RemoteFiles::List(const std::string& folder, bool isRecursive,
                       std::function<void(std::vector<Entry>, std::string)> done) {
    StandIn::Answer([folder, isRecursive, done = std::move(done)] {
        const std::filesystem::path root = Services::Local().remoteFiles, start = Below(root, folder);
        std::error_code error;
        if (!Services::Local().isOnline) return done({}, "Offline");
        if (start.empty() || !std::filesystem::is_directory(start, error)) return done({}, "Not found");
        std::vector<Entry> entries;
        const auto add = [&](const std::filesystem::directory_entry& entry) {
            // Paths count from the root and begin with a slash, such as "/maps/a.txt". They can go
            // back into List or Fetch, as Below drops the slash.
            entries.push_back({entry.path().filename().string(), "/" + entry.path().lexically_relative(root).string(),
                               entry.is_directory()});
        };
        if (isRecursive)
            for (const auto& entry : std::filesystem::recursive_directory_iterator(start, error)) add(entry);
        else
            for (const auto& entry : std::filesystem::directory_iterator(start, error)) add(entry);
        // Directory iterators promise no order.
        std::sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) { return a.path < b.path; });
        done(std::move(entries), "");
    });
}

void RemoteFiles::Fetch(const std::string& path, std::function<void(float)> progress,
                        std::function<void(std::filesystem::path, std::string)> done) {
    const std::filesystem::path from = Below(Services::Local().remoteFiles, path),
                                to = Below(Platform::DataFolder() / "remote", path);
    std::error_code error;
    const bool isFile = !from.empty() && std::filesystem::is_regular_file(from, error);
    // For a folder or a missing file the source is empty; Transfer refuses it, so this error also
    // arrives later, through Advance.
    const auto file = std::make_shared<Fetching>(
        Fetching{to, Transfer(isFile ? from : std::filesystem::path(), to), std::move(progress), std::move(done)});
    StandIn::Answer([file] { Advance(file, 0); });
}

}
