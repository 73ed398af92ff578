#pragma once
#include "foundation/app/messaging/MessageID.h"

namespace App {

/// A shot of the hero has hurt or killed somebody. Its sender is the victim's `Health`.
inline constinit const MessageText HitByHero{"player.shot.hit"};

}
