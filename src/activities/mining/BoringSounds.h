/*
 * Declares the table that maps each kind of mine event to interchangeable clips; callers name the
 * event and a position, and PlayClip picks the clip.
 */
#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Sceneling.h"

namespace App {

// The description in the source file repeats these numbers by hand, so change both together.
enum class BoringClipType : int32_t { Blast, Fire, Assign, Hire, UpgradeDeposit, UpgradeMiner };

struct BoringClip {
    ENGINE_RECORD(BoringClip)
    BoringClipType clipType = BoringClipType::Blast;
    engine::List<engine::Held<engine::AudioClip>> clips; ///< one of them is played
};

/// The mine's table of sounds.
class BoringSounds final : public engine::Component {
    ENGINE_TYPE(BoringSounds)
public:
    void PlayClip(BoringClipType type, engine::Vector3 position) const;

private:
    engine::List<BoringClip> boringClips;
};

}
