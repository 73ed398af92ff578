#pragma once

namespace engine {

/// Gives back what only destroyed objects have used. It takes a few milliseconds: for after a scene or much content
/// went.
void FreeObjectMemory();

}
