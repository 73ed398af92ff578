#pragma once

namespace App {

/// A shop, a dialogue or a menu is in front of the world: keys are meant for it.
bool IsMenuShown();
/// He is dead or under arrest: nothing else matters for that moment.
bool IsGameOver();

}
