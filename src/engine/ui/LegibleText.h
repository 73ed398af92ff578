#pragma once

namespace engine {

/// Smaller texts on the screen grow to this size, in canvas units, where their rectangles have room: for phones. 0
/// leaves them alone.
void SetLegibleTextSize(float size);

}
