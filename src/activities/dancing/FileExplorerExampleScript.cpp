/*
 * Looks in a remote folder for the song list file, adds the songs it describes to the music
 * manager and shows a row for each song in that list. The work runs as a chain of callbacks: the
 * folder listing leads to LoadSongList, which fetches and parses the file and then calls
 * RenderSongs. An error ends the chain at that step. Clicking a row downloads its file or, if
 * there is nothing to fetch, shows its size. The visited folders are kept so that GoUp can return
 * to the previous one.
 */
#include "activities/dancing/FileExplorerExampleScript.h"
#include "activities/dancing/DropboxMusicManager.h"
#include "activities/dancing/SongRows.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"

#include <fstream>

ENGINE_DESCRIBE(App::FileExplorerExampleScript) {
    ENGINE_FIELD(goUpButton);
    ENGINE_FIELD(scrollRect);
    ENGINE_FIELD(fileStatusText);
    ENGINE_FIELD(FileRowBlueprint);
    ENGINE_FIELD(FolderRowBlueprint);
    ENGINE_FIELD(LoadingRowBlueprint);
}

namespace App {

using engine::Format, engine::RemoteFiles;

namespace {

// Ignores case in the remote name, so "Music_List.TXT" matches, while a name of another length
// does not. The unsigned char parameter matters because std::tolower is undefined for negative
// values other than EOF.
bool IsSongListFile(const RemoteFiles::Entry& entry) {
    return std::ranges::equal(entry.name, std::string_view("music_list.txt"),
                              [](unsigned char a, char b) { return std::tolower(a) == b; });
}

// Gives 0 instead of throwing when the size cannot be read, as with the empty path of a song that
// has no file name.
int64_t SongFileSize(const std::filesystem::path& file) {
    std::error_code error;
    const auto size = std::filesystem::file_size(file, error);
    return error ? 0 : int64_t(size);
}

}

void FileExplorerExampleScript::OnFirstFrame() {
    RenderFolder("/");
    goUpButton->Clicked().Add(this, &FileExplorerExampleScript::GoUp);
    dropboxMusicManager = ServiceLocator::Get<DropboxMusicManager>();
}

void FileExplorerExampleScript::RenderFolder(const std::string& path) {
    engine::Log::Info("render folder {0}", path);
    RenderLoading();
    // The folder being shown is therefore the last entry, which GoUp relies on.
    pathsHistory.Add(path);
    RemoteFiles::List(path, false,
                      [self = engine::Ref(this)](std::vector<RemoteFiles::Entry> entries, std::string error) {
                          if (!error.empty())
                              return engine::Log::Error("Failed to get folder items for folder {0}", error);
                          // The listing arrives through a callback, by which time this component
                          // may be gone, hence the check on the reference.
                          if (self) self->LoadSongList(entries);
                      });
}

void FileExplorerExampleScript::LoadSongList(const std::vector<RemoteFiles::Entry>& entries) {
    // If several names match, the first in listing order is used.
    const auto found = std::ranges::find_if(entries, IsSongListFile);
    if (found == entries.end()) return Fail("MUSIC LIST MISSING IN DROPBOX FOLDER!");
    const auto progress = [this](int percent) { DisplayFileStatus(Format("Downloading Music list... {0}%", percent)); };
    SongRows::Fetch(this, found->path, progress, [this](const std::filesystem::path& file, const std::string& error) {
        if (!error.empty()) return Fail(Format("Failed to download Music list: {0}", error));
        std::ifstream stream(file, std::ios::binary);
        DropboxMusicList list;
        const std::string text{std::istreambuf_iterator<char>(stream), {}};
        // A failed restore is tolerated as long as it yielded at least one song. A list that
        // restores properly but is empty is accepted too and adds no songs.
        if (!engine::Records::Restore(list, text) && list.music.IsEmpty())
            return Fail(Format("Failed to download Music list: {0}", "Invalid file"));
        for (const SongSettings& settings : list.music) {
            const Song song = std::make_shared<DropboxMusic>();
            // Copies just the settings part. Progress, clips and the save record keep their
            // defaults, so a new song starts out locked with no stars.
            static_cast<SongSettings&>(*song) = settings;
            dropboxMusicManager->Songs().Add(song);
        }
        engine::Log::Info("MUSIC LIST DOWNLOADED SUCCESSFULY, NOW RENDERING MUSIC");
        RenderSongs(dropboxMusicManager->Songs());
    });
}

void FileExplorerExampleScript::GoUp() {
    // The last entry is the current folder, so going back takes at least two.
    if (pathsHistory.Count() < 2) return;
    pathsHistory.TakeLast();
    // The previous folder is taken off as well because RenderFolder adds it again. From "/" and
    // "/a", both are removed and rendering "/" leaves just "/".
    RenderFolder(pathsHistory.TakeLast());
}

void FileExplorerExampleScript::RenderLoading() {
    SongRows::Clear(scrollRect);
    SongRows::Add(scrollRect, LoadingRowBlueprint);
}

// Unlike the rows of DropboxFileExplorer, these are not recorded on the songs, so each song keeps
// the button and row script it already had.
void FileExplorerExampleScript::RenderSongs(const engine::List<Song>& songs) {
    SongRows::Clear(scrollRect);
    for (const Song& song : songs)
        SongRows::Fill(SongRows::Add(scrollRect, FileRowBlueprint), song->MusicName, this, [this, song] {
            // A song without a file name has no remote file to fetch, so it counts as downloaded
            // and shows 0 bytes.
            if (song->FileName.empty() || song->HasLocalFile())
                DisplayFileStatus(
                    Format("Already downloaded song.\nTotal: {0} bytes", SongFileSize(song->FileLocalPath())));
            else
                Download("/" + song->FileName, song);
        });
}

// Takes the entries by value because it sorts them. Folders get no row, and a click passes no
// song, so the file goes no further than the client's cache.
void FileExplorerExampleScript::RenderFolderItems(std::vector<RemoteFiles::Entry> entries) {
    SongRows::Clear(scrollRect);
    std::ranges::stable_sort(entries, {}, &RemoteFiles::Entry::name);
    for (const RemoteFiles::Entry& entry : entries)
        if (!entry.isFolder)
            SongRows::Fill(SongRows::Add(scrollRect, FileRowBlueprint), entry.name, this,
                           [this, path = entry.path] { Download(path, nullptr); });
}

void FileExplorerExampleScript::Download(const std::string& path, const Song& song) {
    DisplayFileStatus(Format("Downloading file {0}...", path));
    const auto progress = [this, path](int percent) {
        DisplayFileStatus(Format("Downloading {0}... {1}%", path, percent));
    };
    // For a song the file is the one in the local song folder, otherwise the cached one, so the
    // size shown is that of the file actually delivered.
    const auto done = [this, path](const std::filesystem::path& file, const std::string& error) {
        if (!error.empty()) return Fail(Format("Failed to download file: {0}", error));
        DisplayFileStatus(Format("Downloaded {0} to cache.\nTotal: {1} bytes", path, SongFileSize(file)));
    };
    // With a song, the path serves the status texts alone, since FetchSong builds the remote path
    // from the file name. The true keeps the cached file and copies it.
    if (song)
        SongRows::FetchSong(this, *song, true, progress, done);
    else
        SongRows::Fetch(this, path, progress, done);
}

void FileExplorerExampleScript::DisplayFileStatus(const std::string& text) { fileStatusText->SetText(text); }

void FileExplorerExampleScript::Fail(const std::string& text) {
    DisplayFileStatus(text);
    engine::Log::Error("{0}", text);
}

}
