/*
 * Holds the sound sets for haircuts and the manager that plays them. The sets are assets with
 * lists of clips, one plain and one grouped by star rating; the manager picks between a man's and
 * a woman's set and plays the drawn clip after a delay.
 */
#pragma once
#include "activities/hairsalon/SalonPiece.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Payload.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/settings/Setting.h"
#include "world/player/heroes/HeroSceneProvider.h"

namespace engine {
class AudioSource;
}

namespace App::HairDresser {

using Clip = engine::Held<engine::AudioClip>;

// A plain pool of clips with no rating, used for the start of a cut.
class AudioClipItems final : public engine::Asset {
    ENGINE_TYPE(AudioClipItems)
public:
    const engine::List<Clip>& AudioClips() const { return audioClips; }
    Clip GetRandom() const;

private:
    engine::List<Clip> audioClips;
};

// The clips for one exact rating; GetRandomByStars searches by the stars, so each rating needs an
// entry of its own.
struct AudioClipsByStar {
    ENGINE_RECORD(AudioClipsByStar)
    APP_SETTING(int, stars, Stars) ///< 1..5
    APP_SETTING(engine::List<Clip>, clips, Clips)
};

/// Reactions to a haircut.
class ResultSounds final : public engine::Asset {
    ENGINE_TYPE(ResultSounds)
public:
    const engine::List<AudioClipsByStar>& ClipsByStars() const { return clipsByStars; }
    /// Nothing for a rating without clips.
    Clip GetRandomByStars(int stars) const;
    // Draws from an entry already found, without looking at its rating.
    static Clip GetRandom(const AudioClipsByStar& entry);

private:
    engine::List<AudioClipsByStar> clipsByStars;
};

/// The hero's remarks when a cut starts and ends. A later one replaces one that still waits for its delay.
class BarberSoundsManager final : public SalonPiece<GameplayManager> {
    ENGINE_TYPE(BarberSoundsManager)
public:
    // Finds the audio source and subscribes to the messages; OnObjectDestroyed undoes the
    // subscriptions.
    void OnStartInitialize() override;
    engine::Held<ResultSounds> GetOnCustomerCuttedSounds() const;
    engine::Held<AudioClipItems> GetOnCustomerStartCuttingSounds() const;

private:
    void OnObjectDestroyed() override;
    void OnCustomerCutted(const engine::Payload& sender, const engine::Payload& data);
    void OnCustomerStartCutting(const engine::Payload& sender, const engine::Payload& data);
    bool IsBarberFemale() const;
    void Say(const Clip& clip, float delay);

    // The start remark comes without delay by default, the closing one a second after the message.
    float barberOnCustomerCuttedDelay = 1, customerOnStartCuttingDelay = 0; ///< seconds
    // Also serves a female hero whose own set is missing, so it must be present.
    engine::Held<ResultSounds> manBarberOnCustomerCuttedSounds;
    engine::Held<ResultSounds> womanBarberOnCustomerCuttedSounds; ///< may be missing
    engine::Held<AudioClipItems> manBarberOnCustomerStartCuttingSounds;
    engine::Held<AudioClipItems> womanBarberOnCustomerStartCuttingSounds; ///< may be missing
    engine::Ref<engine::AudioSource> audioSource;
};

// Adds nothing to its base but a type of its own.
class HairDresserGamePlayerDecorator final : public MinigameHeroDecorator {
    ENGINE_TYPE(HairDresserGamePlayerDecorator)
};

}
