/*
 * Lets the player listen to songs, choose which belong to the playlist and switch the music off
 * altogether. A row reports clicks and focus through handlers that the view passes on from the
 * controller. The controller changes the MusicPlayer and then rebuilds the row data from it, so
 * the player's state is the source of what the rows show. While the list is open autoplay is off;
 * closing it restores what was wanted before.
 */
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/sound/MusicPlayer.h"
#include "frontend/menus/ItemListView.h"
#include "world/gui/BaseController.h"

namespace App {

using engine::Ref;

struct SongData {
    MusicPlayer::Clip Clip;
    bool IsEnabled = false; ///< in the playlist
    bool IsPlaying = false;
};

/// A song with its switch and its play or stop button. It plays when it gets the focus.
class SongListItemControl final : public engine::Component, public engine::ISelect {
    ENGINE_TYPE(SongListItemControl)
public:
    using Handler = std::function<void(const SongData&)>;

    void Initialize() {
        // The lambdas read the handler members at the click, so the view may assign these after
        // Initialize.
        buttonEnable->Clicked().Add(this, [this] { Tell(Selected); });
        buttonPlay->Clicked().Add(this, [this] { Tell(Play); });
        buttonStop->Clicked().Add(this, [this] { Tell(Stop); });
    }
    // An empty value hides the row and keeps Tell from calling a handler.
    void SetData(std::optional<SongData> newData) {
        data = std::move(newData);
        Sceneling()->SetActive(data.has_value());
        if (!data) return;
        text->SetText(data->Clip->Name());
        imageEnabled->SetActive(data->IsEnabled);
        buttonPlay->Sceneling()->SetActive(!data->IsPlaying);
        buttonStop->Sceneling()->SetActive(data->IsPlaying);
    }
    void OnSelect(const engine::SelectionEvent&) override { Tell(Play); }

    Handler Play, Stop, Selected;

private:
    void Tell(const Handler& handler) const {
        // Hands over a copy: the handler rebuilds the list, which may replace `data` while the
        // song is still in use.
        if (data && handler) handler(SongData(*data));
    }

    Ref<engine::Text> text;
    Ref<engine::Sceneling> imageEnabled;
    Ref<engine::Button> buttonEnable, buttonPlay, buttonStop;
    std::optional<SongData> data;
};

class MusicSelectionView final : public ItemListView {
    ENGINE_TYPE(MusicSelectionView)
public:
    PanelType GetViewType() const override { return PanelType::MusicSelection; }

    engine::List<SongData> Data;
    BoolVar IsMusicEnabled{true};
    std::function<void()> EnableMusicChange;
    SongListItemControl::Handler ItemSelected, ItemPlay, ItemStop;

private:
    void FillRows() override {
        Fill<SongListItemControl>(Data, [this](SongListItemControl& row) {
            row.Selected = ItemSelected;
            row.Play = ItemPlay;
            row.Stop = ItemStop;
        });
    }
    void OnRefresh(bool force) override {
        ItemListView::OnRefresh(force);
        if (VarIsDirty(IsMusicEnabled)) imageCheckMark->SetActive(IsMusicEnabled.Value());
    }
    void OnRegisterInputs() override {
        ItemListView::OnRegisterInputs();
        inputs.OnClick(buttonMusicEnabled, EnableMusicChange);
        inputs.OnClick(m_input->AltGUI, EnableMusicChange);
    }

    Ref<engine::Button> buttonMusicEnabled;
    Ref<engine::Sceneling> imageCheckMark;
};

class MusicSelectionViewController final : public BaseController<MusicSelectionView> {
    ENGINE_TYPE(MusicSelectionViewController)
private:
    SettingsSaveEntity& Options() const { return app->Scene()->Saves()->settingsSave; }

    void OnInitialize() override {
        musicPlayer = ServiceLocator::Get<MusicPlayer>(false);
        view->ItemSelected = [this](const SongData& song) { SelectItem(song); };
        view->ItemPlay = [this](const SongData& song) { OnItemPlay(song); };
        view->ItemStop = [this](const SongData&) { StopAndRefresh(); };
        view->EnableMusicChange = [this] { OnEnableMusicChange(); };
        view->Close = [this] { OnClose(); };
    }
    void OnShow(bool resume) override {
        musicPlayer->SetSettings(Options());
        RefreshItems();
        // Asked before autoplay is turned off below, and not on a resume, when this screen has
        // already turned it off and the first answer must stand.
        if (!resume) goesOn = musicPlayer->IsWanted();
        musicPlayer->SetIsAutoPlay(false);
    }
    void OnRefresh(bool) override { view->IsMusicEnabled.SetValue(Options().musicEnabled); }

    // Copies the player's present state, so it has to run after each change to the player.
    void RefreshItems() {
        view->Data.Clear();
        for (const auto& clip : musicPlayer->Clips)
            view->Data.Add({clip, !musicPlayer->IsIgnoredClip(clip), musicPlayer->IsPlaying(clip)});
        view->DataChanged = true;
    }
    void StopAndRefresh() {
        musicPlayer->Stop();
        RefreshItems();
    }
    void SelectItem(const SongData& song) {
        // The playlist calls take the index in Clips, whereas the question whether a clip is
        // ignored takes the clip itself.
        const int track = musicPlayer->Clips.IndexOf(song.Clip);
        musicPlayer->IsIgnoredClip(song.Clip) ? musicPlayer->AddToPlaylist(track)
                                              : musicPlayer->RemoveFromPlaylist(track);
        RefreshItems();
    }
    void OnItemPlay(const SongData& song) {
        // The running song is stopped before the new one starts, and the rows are rebuilt last, so
        // that the stop button appears on the new song.
        musicPlayer->Stop();
        musicPlayer->Play(song.Clip);
        RefreshItems();
    }
    void OnEnableMusicChange() {
        Options().musicEnabled = !Options().musicEnabled;
        Options().Save();
        // Switching off silences the song at once. Switching on starts none here; the player picks
        // a row or closes the list.
        if (!Options().musicEnabled) StopAndRefresh();
    }
    void OnClose() {
        // A song tried out here plays on only if music was wanted before and is still enabled. If
        // goesOn is false, the song stops with the list even though music is enabled.
        if (!goesOn || !Options().musicEnabled) musicPlayer->Stop();
        musicPlayer->SetIsAutoPlay(goesOn); // off or not: whoever turns it on again later hears it
        viewsManager->BackNestedView();
    }

    Ref<MusicPlayer> musicPlayer;
    bool goesOn = false; ///< once the list is closed
};

}

ENGINE_DESCRIBE(App::SongListItemControl) {
    ENGINE_FIELD(text);
    ENGINE_FIELD(imageEnabled);
    ENGINE_FIELD(buttonEnable);
    ENGINE_FIELD(buttonPlay);
    ENGINE_FIELD(buttonStop);
}
ENGINE_DESCRIBE(App::MusicSelectionView) {
    ENGINE_FIELD(buttonMusicEnabled);
    ENGINE_FIELD(imageCheckMark);
}
ENGINE_DESCRIBE(App::MusicSelectionViewController) {}
