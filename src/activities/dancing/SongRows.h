#pragma once
#include "activities/dancing/DropboxMusic.h"
#include "engine/scene/Blueprint.h"

namespace engine {
class ScrollView;
}

/// What the two browsers of the song folder share.
namespace App::SongRows {

void Clear(const engine::Ref<engine::ScrollView>& list);
engine::Ref<engine::Sceneling> Add(const engine::Ref<engine::ScrollView>& list,
                                   const engine::Held<engine::Blueprint>& row);
/// Writes the row's first text and adds a listener to its first button, which it returns.
engine::Ref<engine::Button> Fill(const engine::Ref<engine::Sceneling>& row, const std::string& text,
                                 engine::Component* owner, std::function<void()> onClick);

using Progress = std::function<void(int percent)>;
using Done = std::function<void(const std::filesystem::path& file, const std::string& error)>;
/// Fetches a remote file into the client's cache. No callback runs once the owner is gone.
void Fetch(const engine::Ref<engine::Component>& owner, const std::string& path, Progress progress, Done done);
/// Fetches the song's file and puts it into the local song folder.
void FetchSong(const engine::Ref<engine::Component>& owner, const DropboxMusic& song, bool keepsCached,
               Progress progress, Done done);

}
