/*
 * Runs a rotating list of game recommendations, with pictures loaded in the background.
 * OnInitilize filters the configured entries, picks the one after the last displayed and starts
 * loading it and its successors. LoadNextPromo moves on only to a picture that has arrived, frees
 * the one left behind and loads further ahead. Displayed and opened games are written to the saved
 * history, which steers the next start. Opening and closing are announced by messages.
 */
#include "foundation/gui/controls/GamePromoControl.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/app/scene/GameData.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/util/time/Runlets.h"

ENGINE_DESCRIBE(App::GamePromoControl) {
    ENGINE_FIELD(m_IsDontDestroy);
    ENGINE_FIELD(m_IsOnDemand);
}

namespace App {

using engine::Ref;

Ref<GamePromoControl> GamePromoControl::s_Instance;

void GamePromoControl::OnInitilize() {
    if (m_IsDontDestroy) {
        // The first kept instance stays; one that comes with a later scene destroys itself before
        // it wires buttons or loads pictures.
        if (s_Instance) return Sceneling()->Destroy();
        s_Instance = this;
        Sceneling()->SetParent({});
        DontDestroyOnLoadManager::DontDestroyOnLoad(this);
    }
    m_Saves = scene->GameData()->Saves();
    const auto button = [&](const char* name, auto clicked) {
        const Ref<engine::Button> found = Sceneling()->FindDeep(name)->FindComponent<engine::Button>();
        found->Clicked().Add(this, clicked);
        return found;
    };
    m_ButtonClose = button("ButtonClose", &GamePromoControl::OnButtonCloseClicked);
    m_ButtonNext = button("ButtonNext", &GamePromoControl::LoadNextPromo);
    m_ButtonShowGame = button("ButtonShowGame", &GamePromoControl::OnButtonShowGameClicked);
    m_Image = m_ButtonShowGame->FindComponent<engine::Image>();

    GamePromoHistory& history = Saves()->historySave.gamePromoHistory;
    // Must come before the filter and the search for the last game, since both read the history
    // that a new application version resets.
    if (history.Version != engine::Platform::ApplicationVersion()) {
        history.Clear();
        history.Version = engine::Platform::ApplicationVersion();
    }
    if (const auto settings = SettingsManager::GamePromoSettings())
        for (const GamePromoData& entry : settings->GameData())
            if (entry.Enabled && !GetGameID(entry).empty() && GetGameID(entry) != engine::Platform::ApplicationId() &&
                !history.AcceptedGames.Contains(entry.ID) && entry.ImageRef.IsSet())
                m_GameData.Add({.Settings = entry});

    // Stays -1 if the last displayed game is no longer listed, and GetNextValidIndex then gives 0.
    // With three entries, a last index of 1 starts at 2, and a last index of 2 wraps to 0.
    // Counting down makes the first of several equal IDs win.
    int last = -1;
    for (int i = m_GameData.Count(); i-- > 0;)
        if (m_GameData[i].Settings.ID == history.LastDisplayedID) last = i;
    m_Index = GetNextValidIndex(last);
    if (IsAvailablePromo()) {
        LoadImage(m_Index);
        PreloadNextImages(m_Index);
    }
    // Hidden until TryShow, which OnRun calls unless the control is on demand.
    Sceneling()->SetActive(false);
}

/// One that is kept outlives the scene whose saves it found.
Ref<SaveEntities> GamePromoControl::Saves() {
    // The result is still null when no current scene has game data, which the close handler checks
    // for.
    if (!m_Saves)
        if (const auto current = engine::Scenes::Find<SceneBase>(); current && current->GameData())
            m_Saves = current->Saves();
    return m_Saves;
}

void GamePromoControl::OnDeinitialize() {
    // The kept instance carries its entries, pictures and button handlers into the next scene.
    if (m_IsDontDestroy) return;
    for (Data& data : m_GameData) ReleaseData(data);
    m_GameData.Clear();
    for (const Ref<engine::Button>& button : {m_ButtonClose, m_ButtonNext, m_ButtonShowGame})
        if (button) button->Clicked().Clear();
}

void GamePromoControl::TryShow() {
    Sceneling()->SetActive(IsAvailablePromo());
    if (IsAvailablePromo()) ServiceLocator::SendMessage(MessageID::GUI::GamePromoOpened, this);
}

bool GamePromoControl::TryClose() {
    if (!Sceneling()->IsActive()) return false;
    OnButtonCloseClicked();
    return true;
}

void GamePromoControl::OnFrame(float) {
    const Ref<InputActions> input = ServiceLocator::GetInput(); // each scene has its own
    if (input && input->Pause.GetButtonDown()) TryClose();
}

void GamePromoControl::OnButtonCloseClicked() {
    Sceneling()->SetActive(false);
    if (const auto saves = Saves()) saves->historySave.Save();
    // Moves on while hidden, so the next opening shows another game, provided its picture is
    // loaded.
    if (m_IsOnDemand) LoadNextPromo();
    ServiceLocator::SendMessage(MessageID::GUI::GamePromoClosed, this);
}

void GamePromoControl::OnButtonShowGameClicked() {
    ShowGame(CurrentGameData());
    Sceneling()->SetActive(false);
    ServiceLocator::SendMessage(MessageID::GUI::GamePromoClosed, this); // the screen below works again
}

void GamePromoControl::ShowGame(const Data& data) {
    // The filter in OnInitilize reads this list the next time it runs.
    Saves()->historySave.gamePromoHistory.AcceptedGames.AddUnique(data.Settings.ID);
    // Saved before the link opens, as that can send the application to the background.
    Saves()->historySave.Save();
    engine::Platform::OpenLink(GOOGLE_URL + GetGameID(data.Settings));
}

void GamePromoControl::LoadNextPromo() {
    const int next = GetNextValidIndex(m_Index), previous = m_Index;
    // With a single entry the next index wraps to the same one, and there is nothing to change to.
    // A missing picture leaves the current one in place.
    if (!IsAvailablePromo() || next == previous || !m_GameData[next].Image) return;
    m_Index = next;
    // With four entries, a step from 0 to 1 preloads 2, 3 and 0; releasing 0 afterwards would stop
    // the load just begun.
    ReleaseData(m_GameData[previous]); // first: among few games it is also one of the next
    SetGame(next, true);
}

void GamePromoControl::SetGame(int index, bool preloadNextBatch) {
    m_Image->SetSprite(m_GameData[index].Image);
    Saves()->historySave.gamePromoHistory.LastDisplayedID = m_GameData[index].Settings.ID;
    Saves()->historySave.Save();
    if (preloadNextBatch) PreloadNextImages(index);
}

void GamePromoControl::PreloadNextImages(int currentIndex) {
    // Wraps round in short lists, so an index can come up twice or be the current one; LoadImage
    // skips those already loading or loaded.
    for (int i = 0, index = currentIndex; i < PRELOAD_AMOUNT; ++i) {
        index = GetNextValidIndex(index);
        LoadImage(index);
    }
}

void GamePromoControl::LoadImage(int index) {
    Data& data = m_GameData[index];
    if (!data.Runlet && !data.Image) data.Runlet = Runlets::Start(LoadImage_Runlet(this, index));
}

engine::Runlet GamePromoControl::LoadImage_Runlet(Ref<GamePromoControl> self, int index) {
    const auto load = self->m_GameData[index].Settings.ImageRef.LoadAsync();
    co_await load; // dropping the entry stops the coroutine
    if (!self) co_return;
    self->m_GameData[index].Image = load.Result();
    // Shows the first game as soon as its picture arrives, since LoadNextPromo never makes an
    // entry current without one. The following pictures were already requested in OnInitilize,
    // hence no further preload.
    if (index == self->m_Index && load.Result()) self->SetGame(index, false);
}

void GamePromoControl::ReleaseData(Data& data) {
    // Stopped before the picture is dropped, so a load still under way cannot fill the entry
    // again.
    data.Runlet.Stop();
    data.Image = {};
}

}
