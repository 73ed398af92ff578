#pragma once
#include "engine/core/List.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class RectTransform;
class Text;
}

namespace App {

/// A bar that shows 0 to 1 by how wide it is, or by how far its picture is filled.
class ProgressBar : public engine::Component {
    ENGINE_TYPE(ProgressBar)
public:
    virtual void SetProgress(float progress);
    const engine::List<engine::Color>& GetColors() const { return colors; }

private:
    engine::Color ColorAt(float progress) const;

    bool useFillAmount = false;
    engine::Ref<engine::RectTransform> innerBar;
    engine::Ref<engine::RectTransform> innerBarGloss; ///< may be missing; filled along
    bool changeColor = false;
    engine::List<engine::Color> colors{
        {1, 0, 0, 1}, {1, 0.92156863f, 0.015686275f, 1}, {0, 1, 0, 1}}; ///< from empty to full
    bool initialized = false;
    engine::Vector2 innerSize; ///< when full
    engine::Ref<engine::Image> innerImage, innerImageGloss;
};

class ProgressBarWithPercentages final : public ProgressBar {
    ENGINE_TYPE(ProgressBarWithPercentages)
public:
    void SetProgress(float progress) override;

private:
    engine::Ref<engine::Text> percentageText;
};

}
