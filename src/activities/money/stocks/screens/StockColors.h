#pragma once
#include "engine/ui/Text.h"
#include "foundation/settings/catalogues/ScreenRecords.h"

namespace App {

/// A gain or loss, in the colour of its sign.
inline void ShowSigned(engine::Text& label, int amount, const ColorTypes& colors) {
    label.SetText(std::to_string(amount));
    label.SetColor(amount == 0 ? colors.neutralColor : amount < 0 ? colors.negativeColor : colors.positiveColor);
}

}
