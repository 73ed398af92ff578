/*
 * Builds list rows from blueprints and fetches remote files on behalf of an owner component. A row
 * made by Add is handed to Fill for its text and click handler, and Clear removes the rows again.
 * FetchSong builds on Fetch, adding a check of the file name and the step into the local folder;
 * in both, an empty error text means success.
 */
#include "activities/dancing/SongRows.h"
#include "activities/dancing/screens/DancingSongGridRow.h"
#include "engine/platform/RemoteFiles.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"

namespace App::SongRows {

using engine::Ref;

void Clear(const Ref<engine::ScrollView>& list) {
    for (const auto& row : list->Content()->Sceneling()->Children()) {
        if (const auto button = row->FindInChildren<ListViewButton>(true)) button->UnsubscribeEvent();
        row->Destroy();
    }
}

Ref<engine::Sceneling> Add(const Ref<engine::ScrollView>& list, const engine::Held<engine::Blueprint>& row) {
    const auto made = row->Instantiate(list->Content()->Sceneling());
    made->SetLocalPose({}, {}, engine::Vector3::One);
    return made;
}

// The row needs a text and a button somewhere below it, as both are used without a check.
Ref<engine::Button> Fill(const Ref<engine::Sceneling>& row, const std::string& text, engine::Component* owner,
                         std::function<void()> onClick) {
    row->FindInChildren<engine::Text>(true)->SetText(text);
    const auto button = row->FindInChildren<engine::Button>(true);
    button->Clicked().Add(owner, [onClick] { onClick(); });
    return button;
}

void Fetch(const Ref<engine::Component>& owner, const std::string& path, Progress progress, Done done) {
    engine::RemoteFiles::Fetch(
        path,
        [owner, progress](float part) {
            // The cast drops the fraction: 0.456 is reported as 45, and 100 appears only once the
            // part reaches 1.
            if (owner) progress(int(part * 100));
        },
        [owner, done](std::filesystem::path file, std::string error) {
            if (owner) done(file, error);
        });
}

void FetchSong(const Ref<engine::Component>& owner, const DropboxMusic& song, bool keepsCached, Progress progress,
               Done done) {
    const std::filesystem::path local = song.FileLocalPath();
    // Here done runs before FetchSong returns, so callers must set up their state before the call.
    if (local.empty()) return done({}, "Invalid file name");
    Fetch(owner, "/" + song.FileName, std::move(progress),
          [=](const std::filesystem::path& file, const std::string& error) {
              if (!error.empty()) return done({}, error);
              std::error_code failure;
              // The old file has to go first because copy_file refuses an existing target by
              // default. The next call overwrites this error code, so having had nothing to remove
              // is not reported as a failure.
              std::filesystem::remove(local, failure); // one that plays keeps its content
              if (keepsCached)
                  std::filesystem::copy_file(file, local, failure);
              else
                  std::filesystem::rename(file, local, failure);
              done(local, failure ? failure.message() : "");
          });
}

}
