/*
 * Plays a random clip for a mine event at a place in the world, from a table filled in as data.
 * Without an audio manager, or with no clips for the event, it stays silent.
 */
#include "activities/mining/BoringSounds.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/sound/AudioManager.h"

ENGINE_DESCRIBE_ENUM(App::BoringClipType) {
    type.values = {{"Blast", 0}, {"Fire", 1}, {"Assign", 2}, {"Hire", 3}, {"UpgradeDeposit", 4}, {"UpgradeMiner", 5}};
}
ENGINE_DESCRIBE(App::BoringClip) {
    ENGINE_FIELD(clipType);
    ENGINE_FIELD(clips);
}
ENGINE_DESCRIBE(App::BoringSounds) { ENGINE_FIELD(boringClips); }

namespace App {

void BoringSounds::PlayClip(BoringClipType type, engine::Vector3 position) const {
    const auto audioManager = ServiceLocator::Get<AudioManager>(false);
    // The loop does not stop at a match, so two entries of the same type both sound.
    for (const BoringClip& entry : boringClips)
        if (audioManager && entry.clipType == type && !entry.clips.IsEmpty())
            audioManager->Play(entry.clips[size_t(engine::Random::Range(0, entry.clips.Count()))], position, 10, 100);
}

}
