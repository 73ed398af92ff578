#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/math/Vector.h"
#include "engine/ui/Sprite.h"

namespace App {

class PieMenu;

/// The look and behaviour of a radial menu, as content chooses it.
struct PieMenuSettings {
    ENGINE_RECORD(PieMenuSettings)
    /// Gives it to all items and elements; again after a change.
    void Apply(PieMenu& menu) const;

    int menuItemSpacing = 0;                          ///< degrees
    int rotation = -1;                                ///< degrees; -1 makes the ring symmetric
    int size = 0;                                     ///< canvas units; 0 keeps that of the items
    int horizontalPosition = 0, verticalPosition = 0; ///< canvas units

    bool addIcons = true;
    int offsetFromCenter = 0; ///< canvas units at the items' own size; negative, since slices start at the left
    float iconScale = 1;

    engine::Held<engine::Sprite> shape; ///< of the slices; nothing keeps theirs
    engine::Color normalColor = engine::Color::White, selectedColor = engine::Color::White,
                  disabledColor = engine::Color::White;
    bool backgroundEnabled = false;
    engine::Color backgroundColor = engine::Color::White;
    bool infoPanelEnabled = false;
    engine::Color headerColor = engine::Color::White, detailsColor = engine::Color::White;

    engine::Held<engine::AudioClip> MouseHover, MouseClick;
    float volume = 1;          ///< 0..1
    float showDuration = 0.5f; ///< seconds of the opening animation at speed 1
    float AnimatorSpeed = 4;   ///< above 0

    bool selectionConstrained = false; ///< the middle tenth of the ring selects nothing
    bool closeable = false;            ///< the back key hides it
    bool previewModeEnabled = false;   ///< for trying settings: it opens again whenever it was hidden
};

}
