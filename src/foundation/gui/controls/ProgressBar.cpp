#include "foundation/gui/controls/ProgressBar.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

ENGINE_DESCRIBE(App::ProgressBar) {
    ENGINE_FIELD(useFillAmount);
    ENGINE_FIELD(innerBar);
    ENGINE_FIELD(innerBarGloss);
    ENGINE_FIELD(changeColor);
    ENGINE_FIELD(colors);
}
ENGINE_DESCRIBE(App::ProgressBarWithPercentages) { ENGINE_FIELD(percentageText); }

namespace App {

void ProgressBar::SetProgress(float progress) {
    if (!std::exchange(initialized, true)) {
        innerSize = innerBar->Size();
        innerImage = innerBar->FindComponent<engine::Image>();
        if (innerBarGloss) innerImageGloss = innerBarGloss->FindComponent<engine::Image>();
    }
    progress = std::clamp(progress, 0.0f, 1.0f);
    if (useFillAmount) {
        innerImage->SetFillAmount(progress);
        if (innerImageGloss) innerImageGloss->SetFillAmount(progress);
    } else {
        innerBar->SetSize({progress * innerSize.x, innerSize.y});
    }
    if (!changeColor || !innerImage || colors.IsEmpty()) return;
    engine::Color color = ColorAt(progress);
    color.a = innerImage->GetColor().a;
    innerImage->SetColor(color);
}

engine::Color ProgressBar::ColorAt(float progress) const {
    const float step = progress * float(colors.Count() - 1);
    const int index = int(step);
    return index + 1 < colors.Count() ? Lerp(colors[index], colors[index + 1], step - float(index)) : colors.Last();
}

void ProgressBarWithPercentages::SetProgress(float progress) {
    ProgressBar::SetProgress(progress);
    percentageText->SetText(engine::Format("{0}%", int(progress * 100)));
}

}
