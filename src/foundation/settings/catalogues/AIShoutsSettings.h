/*
 * Declares the shout catalogue: an item holds, for one actor type, a list of sound links and a
 * list of text IDs per occasion. The catalogue answers with a link to a sound, not with a loaded
 * clip.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/audio/AudioClip.h"
#include "foundation/settings/SettingsAsset.h"

namespace engine {
class AudioClip;
}

namespace App {

// The describe block in the .cpp repeats these names and numbers, so change both together; the
// same goes for AIShoutsType.
enum class AIShoutsActorType : int32_t { Male = 0, Female = 1, Policeman = 2 };

enum class AIShoutsType : int32_t { GotAttacked = 0, Charge = 1, GotAttackedGunshot = 2 };

/// What one kind of people calls out.
class AIShoutsSettingsItem final : public SettingsItem {
    ENGINE_TYPE(AIShoutsSettingsItem)
public:
    APP_SETTING(AIShoutsActorType, actorType, ActorType)
    APP_SETTING(engine::List<engine::AssetLink<engine::AudioClip>>, gotAttackedSoundsReferences,
                GotAttackedSoundsReferences)
    APP_SETTING(engine::List<engine::AssetLink<engine::AudioClip>>, gotAttackedGunshotsSoundsReferences,
                GotAttackedGunshotsSoundsReferences)
    APP_SETTING(engine::List<engine::AssetLink<engine::AudioClip>>, chargeSoundsReferences, ChargeSoundsReferences)
    // Ids of the words, of which any goes with any sound
    APP_SETTING(engine::List<int>, gotAttackedTexts, GotAttackedTexts)
    APP_SETTING(engine::List<int>, gotAttackedGunshotsTexts, GotAttackedGunshotsTexts)
    APP_SETTING(engine::List<int>, chargeTexts, ChargeTexts)
};

class AIShoutsSettings final : public SettingsAsset<AIShoutsSettingsItem> {
    ENGINE_TYPE(AIShoutsSettings)
public:
    /// Of the first record that has any; nothing when none has.
    engine::AssetLink<engine::AudioClip> GetRandomShout(AIShoutsActorType actorType, AIShoutsType shoutType) const;
    // Static because it works on the given list alone; an empty list gives a default link, so
    // callers needn't check first.
    static engine::AssetLink<engine::AudioClip>
    GetRandomSoundFromArray(const engine::List<engine::AssetLink<engine::AudioClip>>& sounds);
};

}
