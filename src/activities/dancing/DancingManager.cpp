/*
 * Runs a song of the dancing game from its lead-in to the reward. Starting a song schedules a
 * hidden and an audible copy of the clip; beats ask for symbols, button presses settle on a mover,
 * and judged symbols feed the score, the combo and a memory of recent outcomes. A song ends when
 * the audible clip has run its length, when too many recent outcomes are failures, or when the
 * player leaves. These paths meet in SongEnded, which undoes what InitSong scheduled and chooses
 * between menu, failure dialog and payout.
 */
#include "activities/dancing/DancingManager.h"
#include "activities/dancing/CacheManager.h"
#include "activities/dancing/Dancers.h"
#include "activities/dancing/DancingAudio.h"
#include "activities/dancing/DancingCameraManager.h"
#include "activities/dancing/DropboxMusicManager.h"
#include "activities/dancing/saves/DancingSaveEntity.h"
#include "activities/dancing/screens/DancingPopupManager.h"
#include "activities/dancing/screens/DancingView.h"
#include "activities/panels/PanelManager.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/PanelAnimator.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "foundation/gui/controls/GuiEffects.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/services/achievements/AchievementsIds.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/sound/MusicPlayer.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/PlayerController.h"
#include "world/player/camera/CameraManager.h"

ENGINE_DESCRIBE(App::AnnouncerEffect) {
    ENGINE_FIELD(effectObject);
    ENGINE_FIELD(boomEffect);
    ENGINE_FIELD(effectSound);
}
ENGINE_DESCRIBE(App::DancingManager) {
    ENGINE_FIELD(hiddenAudioSource);
    ENGINE_FIELD(mainAudioSource);
    ENGINE_FIELD(acceptSoundEffect);
    ENGINE_FIELD(failSoundEffect);
    ENGINE_FIELD(purchaseSoundEffect);
    ENGINE_FIELD(winSound);
    ENGINE_FIELD(comboUpSound);
    ENGINE_FIELD(starsSound);
    ENGINE_FIELD(gameOverSound);
    ENGINE_FIELD(areYouReadySound);
    ENGINE_FIELD(playerDancingAnimationController);
    ENGINE_FIELD(symbolBlueprints);
    ENGINE_FIELD(dropboxMusicManager);
    ENGINE_FIELD(announcerEffects);
    ENGINE_FIELD(genericDanceMusic);
    ENGINE_FIELD(symbolAppearingSpeed);
    ENGINE_FIELD(OneStar_SymbolsPercentageCount);
    ENGINE_FIELD(TwoStar_SymbolsPercentageCount);
    ENGINE_FIELD(ThreeStar_SymbolsPercentageCount);
    ENGINE_FIELD(OneStar_Money);
    ENGINE_FIELD(TwoStar_Money);
    ENGINE_FIELD(ThreeStar_Money);
    ENGINE_FIELD(mainMusicStartDelay);
    ENGINE_FIELD(hiddenMusicStartDelay);
    ENGINE_FIELD(maxRepeatedSymbolCount);
    ENGINE_FIELD(symbolsMemoryCount);
    ENGINE_FIELD(pressedSymbolsMemoryCount);
    ENGINE_FIELD(maxWrongSymbolsCount);
    type.Operation("CreateRandomSymbol", &App::DancingManager::CreateRandomSymbol);
}

namespace App {

using engine::Random, engine::Ref, engine::Scenes;

// --- Scene

const auto& DancingManager::Subscriptions() {
    using ID = MessageID::DancingMiniGame;
    // One table serves both subscribing and unsubscribing, so a handler added here is also removed
    // on teardown.
    static const std::pair<MessageText, void (DancingManager::*)(P, P)> all[]{
        {ID::ExitDancingPressed, &DancingManager::OnExitDancingPressed},
        {ID::BackToMusicMenuPressed, &DancingManager::OnBackToMusicMenuPressed},
        {ID::LeaveDancingPressed, &DancingManager::OnLeaveDancingPressed},
        {ID::DeleteCachedMusic, &DancingManager::OnDeleteCachedMusicPressed},
        {ID::DeleteCachedMusicConfirmed, &DancingManager::OnDeleteCacheConfirmedPressed}};
    return all;
}

void DancingManager::OnInitialize() {
    constexpr int LeaveQuestionTextID = 11302;
    saveEntities = m_GameplayDirector->Saves();
    if (const auto music = ServiceLocator::Get<App::MusicPlayer>()) music->Stop();
    dancingView = Scenes::Find<DancingView>(true);
    dancingPopupManager = Scenes::Find<DancingPopupManager>(true);
    starsController = Scenes::Find<starFxController>(true);
    SymbolAcceptancePoint = dancingView->SymbolAcceptancePoint;
    // Taken before a song moves the camera; OnExitDancingPressed puts the camera back to this
    // pose.
    initCameraPosition = engine::Camera::Main()->Sceneling()->Position();
    initCameraRotation = engine::Camera::Main()->Sceneling()->Rotation();
    m_Analyser = ServiceLocator::Get<RhythmAnalyser>();
    cameraManager = ServiceLocator::Get<DancingCameraManager>();
    viewsTransitionManager = Scenes::Find<DancingUITransitionsManager>();
    // The manager's list sets the count and the view supplies panel and text by the same index, so
    // the view needs at least as many entries.
    for (int i = 0; i < announcerEffects.Count(); ++i) {
        announcerEffects[i].effectObject = dancingView->announcerEffects[i].effectObject;
        announcerEffects[i].boomEffect = dancingView->announcerEffects[i].boomEffect;
    }
    for (const auto& [id, handler] : Subscriptions()) ServiceLocator::SubscribeMessage(id, this, handler);
    dancingPopupManager->Sceneling()->SetActive(true);
    LoadSongInformations();
    pauseContext = std::make_shared<YesNoViewContext>();
    pauseContext->OnViewResult.Add(this, &DancingManager::OnPauseResult);
    pauseContext->SetMessage(LeaveQuestionTextID);
}

void DancingManager::OnDeinitialize() {
    for (const auto& [id, handler] : Subscriptions()) ServiceLocator::UnsubscribeMessage(id, this, handler);
}

void DancingManager::OnRun() {
    AddScore(0);
    player = m_GameplayDirector->Player();
    player->Animator()->SetController(playerDancingAnimationController);
    playerDancerScript = player->Sceneling()->AddComponent<PlayerDancer>();
    // The dancer gets its manager before it is initialised, so that the reference is there from
    // its first update.
    playerDancerScript->dancingManager = this;
    playerDancerScript->ForceInitialize();
    player->PlayerController()->controlled = false;
    m_GameplayDirector->CameraManager()->SetMenuCamera();
    const auto body = player->Rigidbody();
    body->SetUsesGravity(false);
    // For the first second the body is frozen and kinematic, so that physics cannot push the hero
    // off the spot while the scene settles.
    body->SetFrozen(engine::Freeze::Everything);
    body->SetKinematic(true);
    CallLater(1, [this] { ReleasePlayer(); });
}

void DancingManager::ReleasePlayer() {
    // Height and rotation stay locked and gravity stays off, so the hero can move across the floor
    // but neither sink nor tip over.
    player->Rigidbody()->SetFrozen(engine::Freeze::Rotation | engine::Freeze::PositionY);
    player->Rigidbody()->SetKinematic(false);
}

void DancingManager::OnFrame(float deltaTime) {
    using engine::KeyCode;
    constexpr std::pair<KeyCode, DancingSymbol> shortcuts[]{{KeyCode::Digit1, DancingSymbol::Clubs},
                                                            {KeyCode::Digit2, DancingSymbol::Hearts},
                                                            {KeyCode::Digit3, DancingSymbol::Diamonds},
                                                            {KeyCode::Digit4, DancingSymbol::Spades}};
    if (!dancingView) return; // the scene is still being set up
    for (const auto& [key, symbol] : shortcuts)
        if (engine::Input::WentDown(key) && dancingView->Sceneling()->IsActive()) PushButton(symbol);
    // The timer is started together with the audible copy. SongEnded clears `songStarted`, so a
    // song that has run out is judged once.
    if (songStarted && m_songEndTimer.Done()) SongEnded(false, false, false);
    if (playerDancerScript) playerDancerScript->ForceUpdate(deltaTime);
}

// --- Saves

void DancingManager::LoadSongInformations() {
    if (!saveEntities) return;
    saveEntities->dancingMinigameSave->LoadSongs(*dropboxMusicManager, *saveEntities);
    dropboxMusicManager->RefreshSongs();
}

void DancingManager::SaveSongInformations() {
    // Songs without a save record are skipped. The loop only fills in the records; the one Save
    // after it stores them together.
    for (const Song& song : dropboxMusicManager->Songs())
        if (const auto record = saveEntities->dancingMinigameSave->GetSongSave(song->MusicName)) {
            record->isOwned = !song->Locked;
            record->highScore = song->HighScore;
            record->stars = song->Stars;
        }
    saveEntities->dancingMinigameSave->Save();
}

// --- Song start

void DancingManager::InitSong(const DropboxMusic& song) {
    m_IsDancing = true;
    songStarted = false;
    m_Analyser->sensitivity = song.RhytmSensibility;
    // A multiplier of zero or less counts as 1, which also keeps the start delays below from being
    // divided by zero.
    globalSpeedMultiplier = song.DifficultyMultiplier > 0 ? song.DifficultyMultiplier : 1;
    minDelayBetweenSymbols = song.MinDelayBetweenSymbols;
    baseScoreMultiplier = song.ScoreMultiplier;

    CleanupSymbols();
    ComboMultiplier = 0;
    CallLater(0.1f, [this] { dancingView->ResetComboSigns(); });
    dancingView->StopScoreOnFireEffect();

    mainAudioSource->Stop();
    hiddenAudioSource->Stop();
    areYouReadySound->PlayDelayed(1.5f);
    mainAudioSource->SetClip(song.mainAudioClip);
    hiddenAudioSource->SetClip(song.hiddenAudioClip);
    hiddenAudioSource->SetIgnoringListener(true);
    hiddenAudioSource->SetVolume(1);
    // With delays of 3 and 1 the hidden copy starts after 1 second and the audible one after 3. At
    // speed 2 these become 0.5 and 1.5 seconds, while the text still goes after 4.
    m_StartCalls = {CallLater(mainMusicStartDelay / globalSpeedMultiplier, [this] { StartPrimarySong(); }),
                    CallLater(hiddenMusicStartDelay / globalSpeedMultiplier, [this] { StartHiddenSong(); }),
                    CallLater(4, [this] { HidePrepareForDance(); })};

    m_Analyser->steersCamera = false;
    cameraManager->SetEnabled(true);
    cameraManager->PickCamera();

    CurrentComboProgress = 0;
    Score = 0;
    dancingView->UpdateComboProgress(0);
    dancingView->UpdateScore(0);
    playerDancerScript->CurrentRhytmType = song.Breakdance ? RhytmType::BreakdanceRhytm : RhytmType::VerySlowRhytm;
    SuccessSymbolCount = FailedSymbolCount = TotalSymbolCount = 0;
    // For 3 seconds of game time no symbol appears, whatever the speed, even if beats come in
    // earlier.
    symbolDelayTimer = engine::Time::Now() + 3;
    dancingView->prepareForDanceText->Sceneling()->SetActive(true);
    dancingView->prepareForDanceText->PlayIntro();
}

void DancingManager::HidePrepareForDance() { dancingView->prepareForDanceText->Sceneling()->SetActive(false); }
void DancingManager::StartHiddenSong() { hiddenAudioSource->Play(); }

void DancingManager::StartPrimarySong() {
    mainAudioSource->Play();
    // Puts the hidden copy ahead of the audible one, which has just begun. With delays of 3 and 1
    // the lead is 4 seconds at speed 1, 2.5 at speed 2 and 3.25 at speed 0.5, so a change of speed
    // in either direction shortens it. The clamp keeps the position from falling before the start
    // of the clip.
    const float lead = mainMusicStartDelay + hiddenMusicStartDelay - 1.5f * std::abs(1 - globalSpeedMultiplier);
    hiddenAudioSource->SetPlayPosition(std::max(lead, 0.0f));
    m_songEndTimer.Run(mainAudioSource->Clip()->Length());
    songStarted = true;
}

// --- Symbols

Ref<engine::Sceneling> DancingManager::GetSpawningPoint(DancingSymbol symbol) const {
    // Any other symbol gives an empty reference. CreateRandomSymbol uses the result directly, so
    // each symbol blueprint must carry one of these four.
    switch (symbol) {
    case DancingSymbol::Spades: return dancingView->SpadesSpawningPoint;
    case DancingSymbol::Hearts: return dancingView->HeartsSpawningPoint;
    case DancingSymbol::Diamonds: return dancingView->DiamondsSpawningPoint;
    case DancingSymbol::Clubs: return dancingView->ClubsSpawningPoint;
    default: return {};
    }
}

Ref<engine::Sceneling> DancingManager::GetEndingPoint(DancingSymbol symbol) const {
    switch (symbol) {
    case DancingSymbol::Spades: return dancingView->SpadesEndingPoint;
    case DancingSymbol::Hearts: return dancingView->HeartsEndingPoint;
    case DancingSymbol::Diamonds: return dancingView->DiamondsEndingPoint;
    case DancingSymbol::Clubs: return dancingView->ClubsEndingPoint;
    default: return {};
    }
}

void DancingManager::CreateRandomSymbol() {
    if (!m_IsDancing || engine::Time::Now() < symbolDelayTimer) return;
    engine::List<int> allowed;
    // With a limit of 3 and a memory of 2, 2, 2, 1, index 2 is left out of the draw. Once a 0 has
    // been drawn the memory is 2, 2, 1, 0 and index 2 is allowed again. At least one index must
    // stay allowed, so a single blueprint is not enough for these settings.
    for (int i = 0; i < symbolBlueprints.Count(); ++i)
        if (std::ranges::count(lastSymbolIndexes, i) < maxRepeatedSymbolCount) allowed.Add(i);
    const int index = allowed[Random::Range(0, allowed.Count())];
    const auto object = CacheManager::GetInstance()->ActivateItem(symbolBlueprints[index], {}, {}, 0);
    // Neither the memory nor the delay has been touched yet, so the next beat can try again at
    // once.
    if (!object) return;
    const auto mover = object->FindComponent<SymbolMover>();
    const auto start = GetSpawningPoint(mover->symbol);
    // The parent comes first because the pose that follows is local to it. Setting the full pose
    // also clears what a reused object kept from its last run.
    object->SetParent(start->Parent(), false);
    object->SetLocalPose(start->LocalPosition(), {}, engine::Vector3::One);
    mover->Init();
    lastSymbolIndexes.Add(index);
    // The check follows the addition, so with a setting of 5 the oldest entry goes as soon as the
    // fifth arrives and four remain.
    if (lastSymbolIndexes.Count() >= symbolsMemoryCount) lastSymbolIndexes.RemoveAt(0);
    symbolDelayTimer = engine::Time::Now() + minDelayBetweenSymbols;
}

void DancingManager::CleanupSymbols() {
    // The member list is emptied first and the loop runs over the old content, so it is not
    // disturbed if a mover changes the list during its cleanup.
    for (const auto& mover : std::exchange(activeSymbolObjects, {})) mover->Cleanup();
    lastSymbolIndexes.Clear();
    // Every slot starts as a success, so that a new song is not failed by outcomes it has not had
    // yet.
    symbolsSuccessMemory.set();
}

// The first mover in the list whose state matches the button is accepted, and the search stops
// there, since judging a mover may change the list. Without a match the press fails the mover with
// the greatest `t` among those whose state is not None. If there is no such mover, the press costs
// nothing.
void DancingManager::PushButton(DancingSymbol symbol) {
    Ref<SymbolMover> foremost;
    for (const Ref<SymbolMover> mover : activeSymbolObjects) {
        if (mover->currentSymbolState == DancingSymbol::None) continue;
        if (mover->currentSymbolState == symbol) {
            acceptSoundEffect->Play();
            return mover->Success();
        }
        if (!foremost || mover->t > foremost->t) foremost = mover;
    }
    if (!foremost) return;
    engine::Log::Info("failure by wrong button {0}", engine::EnumText(symbol));
    foremost->Failure();
}

// --- Score and combo

void DancingManager::AddScore(int amount) {
    Score += amount;
    dancingView->UpdateScore(Score);
}

void DancingManager::Success() {
    // Scored before the combo progress is added, so the symbol that completes a level still earns
    // the old rate. With a base of 10, levels 0 to 3 give 10, 20, 30 and 40 points; fractions are
    // dropped.
    AddScore(int(baseScoreMultiplier * float(ComboMultiplier + 1)));
    AddComboProgress(0.1f);
    RecordOutcome(true);
    ++SuccessSymbolCount;
    ++TotalSymbolCount;
}

void DancingManager::Failure() {
    ClearComboMultipler();
    dancingView->StartFailEffect();
    failSoundEffect->Play();
    // This may end the song at once. The counters below then still go up, which does no harm
    // because InitSong zeroes them.
    RecordOutcome(false);
    ++FailedSymbolCount;
    ++TotalSymbolCount;
}

void DancingManager::RecordOutcome(bool isSuccess) {
    // The shift drops the oldest of the 20 outcomes, and zero bits are failures. With a limit of
    // 10, the song fails when only 10 successes are left in the memory, so ten failures straight
    // from the start are enough.
    symbolsSuccessMemory <<= 1;
    symbolsSuccessMemory[0] = isSuccess;
    if (OutcomeMemory - int(symbolsSuccessMemory.count()) >= maxWrongSymbolsCount) SongEnded(false, true, false);
}

void DancingManager::AddComboProgress(float value) {
    CurrentComboProgress += value;
    // Ten steps of 0.1f add up to slightly more than 1 in single precision, so the tenth success
    // without a failure in between raises the level. Any excess is discarded.
    if (CurrentComboProgress > 1) {
        CurrentComboProgress = 0;
        RaiseComboLevel();
        comboUpSound->Play();
    }
    dancingView->UpdateComboProgress(CurrentComboProgress);
}

void DancingManager::RaiseComboLevel() {
    if (ComboMultiplier == MaxComboLevel) {
        // At the top level a full bar earns a random announcement, while the level and its sign
        // stay as they are.
        StartRunlet(ShowAnnouncerEffect(announcerEffects[Random::Range(0, announcerEffects.Count())]));
        return;
    }
    // The index is the level before the increment, so the step from 0 to 1 uses entry 0. The list
    // needs an entry for each of the three steps.
    StartRunlet(ShowAnnouncerEffect(announcerEffects[ComboMultiplier]));
    dancingView->ChangeComboSign(++ComboMultiplier);
    dancingView->StartComboMultiplierEffect();
    if (ComboMultiplier == MaxComboLevel) dancingView->StartScoreOnFireEffect();
}

void DancingManager::ClearComboMultipler() {
    ComboMultiplier = 0;
    CurrentComboProgress = 0;
    dancingView->ResetComboSigns();
    dancingView->UpdateComboProgress(0);
    dancingView->StopScoreOnFireEffect();
}

// The effect is taken by value, so the coroutine holds its own references across the waits.
// Counted from the call, the panel appears at 0.5 seconds, the text booms at 1.5, the outro starts
// at 2.5 and the panel is hidden at 3.5.
engine::Runlet DancingManager::ShowAnnouncerEffect(AnnouncerEffect effect) {
    co_await engine::Seconds(0.5f);
    effect.effectObject->Sceneling()->SetActive(true);
    effect.effectObject->PlayIntro();
    effect.effectSound->Play();
    co_await engine::Seconds(1);
    effect.boomEffect->StartBoom();
    co_await engine::Seconds(1);
    effect.effectObject->PlayOutro();
    co_await engine::Seconds(1);
    effect.effectObject->Sceneling()->SetActive(false);
}

// --- Song end

void DancingManager::SongEnded(bool manualEnd, bool failure, bool forceSuccess) {
    constexpr float ParScorePerSymbol = 2.75f;
    // Without this, a song left during its lead-in would still start playing behind the menu.
    for (engine::CallHandle& call : m_StartCalls) call.Cancel();
    areYouReadySound->Stop();
    HidePrepareForDance();
    dancingView->ResetComboSigns();
    dancingView->StopScoreOnFireEffect();
    CleanupSymbols();
    songStarted = m_IsDancing = false;
    playerDancerScript->CurrentRhytmType = RhytmType::Idle;
    hiddenAudioSource->Stop();

    // The score is measured against 2.75 points for each judged symbol. With 40 symbols par is
    // 110, so a score of 88 is 80 percent and earns two stars at thresholds of 50, 75 and 90. A
    // song without judged symbols gets 0 percent instead of a division by zero.
    const float percentage = TotalSymbolCount ? float(Score) / (float(TotalSymbolCount) * ParScorePerSymbol) * 100 : 0;
    int stars = 0;
    // A threshold has to be exceeded: exactly 50 percent earns no star when the first one is 50.
    for (const int threshold :
         {OneStar_SymbolsPercentageCount, TwoStar_SymbolsPercentageCount, ThreeStar_SymbolsPercentageCount})
        if (percentage > float(threshold)) ++stars;

    // Leaving by hand brings neither dialog nor reward. A failed song does not pay whatever its
    // stars, and one without stars reaches the payout only with `forceSuccess`, where the reward
    // is 0.
    if (manualEnd && !failure) {
        OnExitDancingPressed({}, {});
    } else if (failure || (stars == 0 && !forceSuccess)) {
        gameOverSound->PlayDelayed(0.5f);
        dancingPopupManager->ShowSongFailedDialog();
    } else {
        PayOut(stars);
    }
    mainAudioSource->Stop();
    mainAudioSource->SetClip(genericDanceMusic);
    mainAudioSource->SetLooping(true);
    // The menu music waits 3 seconds, which leaves room for the closing sound, and loops until the
    // next InitSong stops it.
    mainAudioSource->PlayDelayed(3);
    m_songEndTimer.Stop();
}

int DancingManager::RewardFor(const DropboxMusic& song, int stars) const {
    // `stars` is used as an index and must be 0 to 3.
    const int money = std::array{0, OneStar_Money, TwoStar_Money, ThreeStar_Money}[size_t(stars)];
    const float speed = song.DifficultyMultiplier > 0 ? song.DifficultyMultiplier : 1;
    // Shorter gaps between symbols pay more. Speed 1.5, score multiplier 2, 50 for three stars and
    // a gap of 0.5 seconds give 1.5 * 2 * 50 * 1.5 = 225. From a gap of 2 seconds the last factor
    // is zero or negative, and the reward is held at 0.
    return std::max(0, int(speed * song.ScoreMultiplier * float(money) * (2 - song.MinDelayBetweenSymbols)));
}

void DancingManager::PayOut(int stars) {
    starsController->ea = stars;
    starsController->Reset();
    winSound->Play();
    DropboxMusic& song = *dropboxMusicManager->SelectedSong();
    const int reward = RewardFor(song, stars);
    CurrencyManager::Add(saveEntities->playerSave, reward, CurrencyType::GameMoney);
    dancingPopupManager->m_RewardText->SetText(GetFormatWithSymbol(CurrencyType::GameMoney, reward));
    // Compared before the stored score is raised, or no score could count as new. Equalling the
    // old one is not a high score.
    const bool isHighScore = Score > song.HighScore;
    // Stars and score are kept separately, so the two bests may come from different runs.
    song.Stars = std::max(song.Stars, stars);
    song.HighScore = std::max(song.HighScore, Score);
    if (isHighScore) dancingPopupManager->highScoreText->SetText(engine::Format("{0:N0}", Score));
    song.SaveMusicSettings();
    // Runs after the song has its new values, since it copies them into the save records.
    SaveSongInformations();

    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, AchievementsIds::dancing, 1);
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::FinishDancingSongs);
    dancingPopupManager->ShowSongSuccessDialog();
    if (isHighScore) dancingPopupManager->ShowHighScoreDialog();
    dropboxMusicManager->RefreshSongs();
}

// --- Menus

void DancingManager::OnExitDancingPressed(P, P) {
    // SongEnded also comes through here when the player leaves, with empty payloads, so the
    // handler must not rely on them.
    viewsTransitionManager->PanelManager()->OpenPanel(PanelType::DancingMiniGameMenu, true);
    dancingPopupManager->CloseCurrentDialog();
    engine::Camera::Main()->Sceneling()->SetPose(initCameraPosition, initCameraRotation);
    // The swing takes over again only after the camera is back in its starting pose, because it
    // turns the camera relative to where it stands.
    m_Analyser->steersCamera = true;
    cameraManager->SetEnabled(false);
    for (const auto& star : starsController->starFX) star->SetActive(false);
}

void DancingManager::OnBackToMusicMenuPressed(P, P) { dancingPopupManager->CloseCurrentDialog(); }

void DancingManager::OnLeaveDancingPressed(P, P) {
    if (!m_IsDancing) return;
    // Game time stands still behind the question, and the music must stay in step with the symbols.
    mainAudioSource->Pause();
    hiddenAudioSource->Pause();
    ServiceLocator::SendMessage(MessageID::DialogView::ShowDialogView, this, pauseContext);
}

void DancingManager::OnPauseResult(Ref<YesNoViewContext> context) {
    // Both copies resume whatever the answer, so that the hidden one keeps its lead if the song
    // goes on. On a yes, SongEnded stops them right after.
    mainAudioSource->Resume();
    hiddenAudioSource->Resume();
    if (context->Result == DialogResult::Yes) SongEnded(true, false, false);
}

void DancingManager::OnDeleteCachedMusicPressed(P, P) { dancingPopupManager->ShowDeleteCacheDialog(); }

void DancingManager::OnDeleteCacheConfirmedPressed(P, P) {
    // Songs with an empty file name are passed over. The list is refreshed once, after the last
    // deletion.
    for (const Song& song : dropboxMusicManager->Songs())
        if (!song->FileName.empty()) dropboxMusicManager->DeleteSongFromCache(song);
    dropboxMusicManager->RefreshSongs();
    dancingPopupManager->CloseCurrentDialog();
}

}
