#include "frontend/menus/radial/PieMenuSettings.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "frontend/menus/radial/PieMenu.h"
#include "frontend/menus/radial/PieMenuLayout.h"

ENGINE_DESCRIBE(App::PieMenuSettings) {
    ENGINE_FIELD(menuItemSpacing);
    ENGINE_FIELD(rotation);
    ENGINE_FIELD(size);
    ENGINE_FIELD(horizontalPosition);
    ENGINE_FIELD(verticalPosition);
    ENGINE_FIELD(addIcons);
    ENGINE_FIELD(offsetFromCenter);
    ENGINE_FIELD(iconScale);
    ENGINE_FIELD(shape);
    ENGINE_FIELD(normalColor);
    ENGINE_FIELD(selectedColor);
    ENGINE_FIELD(disabledColor);
    ENGINE_FIELD(backgroundEnabled);
    ENGINE_FIELD(backgroundColor);
    ENGINE_FIELD(infoPanelEnabled);
    ENGINE_FIELD(headerColor);
    ENGINE_FIELD(detailsColor);
    ENGINE_FIELD(MouseHover);
    ENGINE_FIELD(MouseClick);
    ENGINE_FIELD(volume);
    ENGINE_FIELD(showDuration);
    ENGINE_FIELD(AnimatorSpeed);
    ENGINE_FIELD(selectionConstrained);
    ENGINE_FIELD(closeable);
    ENGINE_FIELD(previewModeEnabled);
}

namespace App {

void PieMenuSettings::Apply(PieMenu& menu) const {
    const auto setSound = [&](const engine::Ref<engine::AudioSource>& source,
                              const engine::Held<engine::AudioClip>& clip) {
        if (!source) return;
        source->SetClip(clip);
        source->SetVolume(volume);
    };
    for (const auto& item : menu.Tracker.PieMenuItems) {
        if (shape) item->Slice()->SetSprite(shape);
        if (const auto icon = item->Icon()) icon->SetEnabled(addIcons);
        item->RefreshColors(*this);
        setSound(item->FindComponent<engine::AudioSource>(), MouseHover);
    }
    const PieMenuElements& elements = menu.Elements;
    setSound(elements.mouseClickAudioSource, MouseClick);
    elements.background->Sceneling()->SetActive(backgroundEnabled);
    elements.background->SetColor(backgroundColor);
    elements.infoPanel->SetActive(infoPanelEnabled);
    elements.header->SetColor(headerColor);
    elements.details->SetColor(detailsColor);
    menu.FindComponent<engine::RectTransform>()->SetAnchoredPosition(
        {float(horizontalPosition), float(verticalPosition)});

    const int count = menu.Tracker.PieMenuItems.Count();
    menu.Info.MenuItemSpacing = menuItemSpacing;
    menu.Info.MenuItemPreservedSpacing = -1;
    menu.Info.MenuItemSize = size > 0 ? size : menu.Info.MenuItemInitialSize;
    PieMenuLayout::HandleRotationChange(
        menu, rotation >= 0 ? rotation : PieMenuLayout::CalculateNewRotation(count, menuItemSpacing));
    PieMenuLayout::Redraw(menu);
}

}
