#pragma once
#include "activities/dancing/DropboxMusic.h"
#include "engine/core/Payload.h"
#include "engine/ui/Selectable.h"

namespace engine {
class Text;
}

namespace App {

class DropboxMusicManager;

/// One line of the song list.
class DancingSongGridRow final : public engine::Component {
    ENGINE_TYPE(DancingSongGridRow)
public:
    void Init(const Song& song, const engine::Ref<DropboxMusicManager>& manager);
    void Refresh();
    void ShowStars();

    Song music;
    engine::Ref<DropboxMusicManager> dropboxManager;

private:
    engine::Ref<engine::Text> songText;
    engine::List<engine::Ref<engine::Sceneling>> stars;
    engine::Ref<engine::Sceneling> lockImage, downloadImage;
};

/// A row's button. Selecting it selects and previews its song; it stays highlighted until another row is selected.
class ListViewButton final : public engine::Button {
    ENGINE_TYPE(ListViewButton)
public:
    void Initialize();
    void OnSelect(const engine::SelectionEvent& event) override;
    void DeselectItem(const engine::Payload&, const engine::Payload&) { m_Highlight->SetActive(false); }
    void UnsubscribeEvent();

private:
    engine::Ref<engine::Sceneling> m_Highlight;
    engine::Ref<DancingSongGridRow> m_Row;
    bool initialized = false;
};

}
