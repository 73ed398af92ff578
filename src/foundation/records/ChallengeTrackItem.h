#pragma once
#include "engine/core/Object.h"

namespace App {

/// A piece of the challenge track's road.
class ChallengeTrackItem : public engine::Object {
public:
    explicit ChallengeTrackItem(int amount) : ChallengeProgressAmount(amount) {}

    int ChallengeProgressAmount; ///< points that it holds
};

}
