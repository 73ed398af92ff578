#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/core/List.h"

namespace App {

/// What people comment on.
enum class ReactionType : int32_t { NotSet = 0, Near = 1, Distant = 2, GunFire = 4, Explosion = 8 };

struct ReactionSound {
    ENGINE_RECORD(ReactionSound)
    engine::Held<engine::AudioClip> Clip;
    ReactionType Reaction{}; ///< it fits each of these
};

struct ScreamSounds {
    ENGINE_RECORD(ScreamSounds)
    engine::List<engine::Held<engine::AudioClip>> Painful, ScaredShort, ScaredLong;
};

/// The voices of men or of women.
class HumanSoundsAsset final : public engine::Asset {
    ENGINE_TYPE(HumanSoundsAsset)
public:
    App::ScreamSounds ScreamSounds;
    engine::List<ReactionSound> ReactionSounds;
};

}
