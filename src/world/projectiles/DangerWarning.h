#pragma once
#include "engine/scene/Sceneling.h"
#include "foundation/app/messaging/MessageID.h"

namespace App {

class GameplayDirector;

/// Something is about to hurt the hero. Its sender is that thing.
inline constinit const MessageText DangerNear{"player.danger.near"};

/// Shows the hero where a blast or a heavy blow comes from before it reaches him.
void WarnOfDanger(const engine::Ref<engine::Sceneling>& danger);
/// Whether what flies from there in that direction may blow up beside him.
bool IsHeadingForHero(const GameplayDirector& director, engine::Vector3 from, engine::Vector3 direction);

}
