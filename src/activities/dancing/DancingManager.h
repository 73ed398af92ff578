#pragma once
#include "activities/dancing/DropboxMusic.h"
#include "activities/dancing/SymbolMover.h"
#include "engine/core/Payload.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"

#include <bitset>

namespace engine {
class AnimatorController;
class AudioSource;
class PanelAnimator;
}

namespace App {

class DancingCameraManager;
class DancingPopupManager;
class DancingUITransitionsManager;
class DancingView;
struct DropboxMusic;
class DropboxMusicManager;
class PlayerAgent;
class PlayerDancer;
class RhythmAnalyser;
class SaveEntities;
class starFxController;
class TextBoomEffect;
struct YesNoViewContext;

/// Announces a combo level. The HUD authors panel and text, the manager the sound.
struct AnnouncerEffect {
    ENGINE_RECORD(AnnouncerEffect)
    engine::Ref<engine::PanelAnimator> effectObject;
    engine::Ref<TextBoomEffect> boomEffect;
    engine::Ref<engine::AudioSource> effectSound;
};

/// Runs a song of the dancing game: symbols, judgement, score, combo, stars and reward.
class DancingManager final : public GameplayManager {
    ENGINE_TYPE(DancingManager)
public:
    using Sound = engine::Ref<engine::AudioSource>;

    void LoadSongInformations();
    void SaveSongInformations();
    void InitSong(const DropboxMusic& song);
    /// From `InitSong` to `SongEnded`.
    bool IsDancing() const { return m_IsDancing; }
    /// On every beat; does nothing when the last symbol is too close.
    void CreateRandomSymbol();
    void PushButton(DancingSymbol symbol);
    void Success();
    void Failure();
    void SongEnded(bool manualEnd, bool failure, bool forceSuccess);
    void AddScore(int amount);
    engine::Ref<engine::Sceneling> GetSpawningPoint(DancingSymbol symbol) const;
    engine::Ref<engine::Sceneling> GetEndingPoint(DancingSymbol symbol) const;

    int Score = 0;
    int ComboMultiplier = 0;        ///< combo level, 0..3
    float CurrentComboProgress = 0; ///< towards the next level, 0..1
    int SuccessSymbolCount = 0, FailedSymbolCount = 0, TotalSymbolCount = 0;
    float globalSpeedMultiplier = 1;
    float symbolAppearingSpeed = 3; ///< seconds along a lane at speed factor 1
    engine::Ref<engine::Sceneling> SymbolAcceptancePoint;
    engine::List<engine::Ref<SymbolMover>> activeSymbolObjects; ///< not yet judged, oldest first
    engine::Ref<DropboxMusicManager> dropboxMusicManager;
    engine::Ref<DancingPopupManager> dancingPopupManager;
    Sound mainAudioSource;
    Sound hiddenAudioSource; ///< a muted copy that runs ahead, so that symbols arrive on the audible beat
    Sound acceptSoundEffect, failSoundEffect, purchaseSoundEffect, winSound, comboUpSound, starsSound, gameOverSound,
        areYouReadySound;

private:
    using P = const engine::Payload&;
    static constexpr int MaxComboLevel = 3, OutcomeMemory = 20;
    static const auto& Subscriptions();

    void OnInitialize() override;
    void OnRun() override;
    void OnDeinitialize() override;
    void OnFrame(float deltaTime) override;

    void ReleasePlayer();
    void StartPrimarySong();
    void StartHiddenSong();
    void HidePrepareForDance();
    void CleanupSymbols();
    void RecordOutcome(bool isSuccess);
    void AddComboProgress(float value);
    void RaiseComboLevel();
    void ClearComboMultipler();
    engine::Runlet ShowAnnouncerEffect(AnnouncerEffect effect);
    int RewardFor(const DropboxMusic& song, int stars) const;
    void PayOut(int stars);

    void OnExitDancingPressed(P, P);
    void OnBackToMusicMenuPressed(P, P);
    void OnLeaveDancingPressed(P, P);
    void OnDeleteCachedMusicPressed(P, P);
    void OnDeleteCacheConfirmedPressed(P, P);
    void OnPauseResult(engine::Ref<YesNoViewContext> context);

    engine::Held<engine::AnimatorController> playerDancingAnimationController;
    engine::List<engine::Held<engine::Blueprint>> symbolBlueprints;
    engine::List<AnnouncerEffect> announcerEffects; ///< by combo level - 1
    engine::Held<engine::AudioClip> genericDanceMusic;
    int OneStar_SymbolsPercentageCount = 50, TwoStar_SymbolsPercentageCount = 75, ThreeStar_SymbolsPercentageCount = 90;
    int OneStar_Money = 10, TwoStar_Money = 25, ThreeStar_Money = 50;
    /// Seconds at speed factor 1; their sum is the hidden copy's lead.
    float mainMusicStartDelay = 3, hiddenMusicStartDelay = 1;
    int maxRepeatedSymbolCount = 3;                ///< a symbol that is remembered this often is not drawn
    int symbolsMemoryCount = 5;                    ///< one more than are remembered
    int pressedSymbolsMemoryCount = OutcomeMemory; ///< not used
    int maxWrongSymbolsCount = 10;                 ///< failures among the remembered outcomes that fail the song

    engine::Ref<SaveEntities> saveEntities;
    engine::Ref<DancingView> dancingView;
    engine::Ref<starFxController> starsController;
    engine::Ref<DancingUITransitionsManager> viewsTransitionManager;
    engine::Ref<RhythmAnalyser> m_Analyser;
    engine::Ref<DancingCameraManager> cameraManager;
    engine::Ref<PlayerAgent> player;
    engine::Ref<PlayerDancer> playerDancerScript;
    engine::Vector3 initCameraPosition;
    engine::Quaternion initCameraRotation;
    std::shared_ptr<YesNoViewContext> pauseContext;

    float baseScoreMultiplier = 1;
    float minDelayBetweenSymbols = 1; ///< seconds
    engine::List<int> lastSymbolIndexes;
    std::bitset<OutcomeMemory> symbolsSuccessMemory; ///< the last outcomes, newest in bit 0
    double symbolDelayTimer = 0;                     ///< game time before which no symbol appears
    DurationTimer m_songEndTimer;
    std::array<engine::CallHandle, 3> m_StartCalls; ///< cancelled when the song is left during its lead-in
    bool songStarted = false;                       ///< the audible song plays
    bool m_IsDancing = false;
};

}
