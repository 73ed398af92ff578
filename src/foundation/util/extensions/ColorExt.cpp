/*
 * Turns a colour into six upper-case hex digits, red first.
 */
#include "foundation/util/extensions/ColorExt.h"

namespace App {

std::string ColorExt::GetHexaStringColor(engine::Color color) {
    std::string text;
    for (const float channel : {color.r, color.g, color.b}) {
        // Clamping keeps both digits inside the table, and adding 0.5 rounds: a channel of 0.5
        // gives 128, written "80".
        const int value = int(std::clamp(channel, 0.0f, 1.0f) * 255 + 0.5f);
        text += "0123456789ABCDEF"[value / 16];
        text += "0123456789ABCDEF"[value % 16];
    }
    return text;
}

}
