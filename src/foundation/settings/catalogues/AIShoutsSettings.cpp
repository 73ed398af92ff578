/*
 * Describes the shout catalogue to the engine and draws a random sound for a kind of person and an
 * occasion. GetRandomShout walks the items to choose a list, then leaves the draw to
 * GetRandomSoundFromArray; the text IDs play no part.
 */
#include "foundation/settings/catalogues/AIShoutsSettings.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"

ENGINE_DESCRIBE_ENUM(App::AIShoutsActorType) { type.values = {{"Male", 0}, {"Female", 1}, {"Policeman", 2}}; }
ENGINE_DESCRIBE_ENUM(App::AIShoutsType) {
    type.values = {{"GotAttacked", 0}, {"Charge", 1}, {"GotAttackedGunshot", 2}};
}
ENGINE_DESCRIBE(App::AIShoutsSettingsItem) {
    ENGINE_FIELD(actorType);
    ENGINE_FIELD(gotAttackedSoundsReferences);
    ENGINE_FIELD(gotAttackedGunshotsSoundsReferences);
    ENGINE_FIELD(chargeSoundsReferences);
    ENGINE_FIELD(gotAttackedTexts);
    ENGINE_FIELD(gotAttackedGunshotsTexts);
    ENGINE_FIELD(chargeTexts);
}
ENGINE_DESCRIBE(App::AIShoutsSettings) { DescribeItems(type); }

namespace App {

engine::AssetLink<engine::AudioClip> AIShoutsSettings::GetRandomShout(AIShoutsActorType actorType,
                                                                      AIShoutsType shoutType) const {
    for (const AIShoutsSettingsItem& item : items) {
        if (item.actorType != actorType) continue;
        // Anything but GotAttacked and Charge ends up with the gunshot sounds, so a new shout type
        // would land there unnoticed.
        const auto& sounds = shoutType == AIShoutsType::GotAttacked ? item.gotAttackedSoundsReferences
                             : shoutType == AIShoutsType::Charge    ? item.chargeSoundsReferences
                                                                    : item.gotAttackedGunshotsSoundsReferences;
        // An empty list doesn't end the search, as a later item of the same actor type may have
        // sounds.
        if (!sounds.IsEmpty()) return GetRandomSoundFromArray(sounds);
    }
    return {};
}

engine::AssetLink<engine::AudioClip>
AIShoutsSettings::GetRandomSoundFromArray(const engine::List<engine::AssetLink<engine::AudioClip>>& sounds) {
    // Relies on Range leaving out its upper bound: three sounds need an index of 0, 1 or 2.
    return sounds.IsEmpty() ? engine::AssetLink<engine::AudioClip>() : sounds[engine::Random::Range(0, sounds.Count())];
}

}
