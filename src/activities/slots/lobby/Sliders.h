#pragma once
#include "activities/slots/SlotKit.h"

namespace App::Slots {

/// A bar that is a filled image.
class SimpleSlider final : public engine::Component {
    ENGINE_TYPE(SimpleSlider)
public:
    float Value() const { return fillImage ? fillImage->FillAmount() : 0; }
    void SetValue(float value) {
        if (fillImage) fillImage->SetFillAmount(value);
    }

private:
    Picture fillImage;
};

/// Slides its rectangle, which is as wide as a bar, so that its right edge and its pointer ride the end of the fill.
class ProgressSlider final : public engine::Component {
    ENGINE_TYPE(ProgressSlider)
public:
    float FillAmount() const { return progressImage ? progressImage->FillAmount() : 0; }
    void SetFillAmount(float fill) {
        if (progressImage) progressImage->SetFillAmount(fill);
    }

private:
    void OnFrame(float) override;

    float posX = 0, offset = 5; ///< canvas units
    Node pointer;
    Picture progressImage;
};

/// A bar of ten steps.
class ProgressBarSlider final : public engine::Component {
    ENGINE_TYPE(ProgressBarSlider)
public:
    void SetFillAmount(float fill);

private:
    List<Picture> full;
};

/// One page of a carousel. Of the positions, 0 lies left of the view, 1 is the view and the last is where pages enter.
class Slide {
public:
    Slide(Ref<engine::RectTransform> rect, int start, List<Vector2> places);
    /// At once.
    void MoveLeft();
    void MoveLeft(float time, Callback completion);

private:
    /// Where the move starts.
    Vector2 Advance();

    Ref<engine::RectTransform> rT;
    int position;
    List<Vector2> positions;
};

/// A carousel: its slides move left by one width at intervals.
class GuiSlider final : public engine::Component {
    ENGINE_TYPE(GuiSlider)
public:
    void MoveLeft();
    /// Ignored while it moves.
    void MoveLeft(float time, Callback completion = {});

private:
    void OnFirstFrame() override;
    void OnFrame(float deltaTime) override;
    void SetNavs();

    List<Ref<engine::RectTransform>> sliderTransforms;
    List<Picture> navs; ///< the page dots
    SpriteAsset emptyNav, fullNav;
    float changeTime = 4; ///< seconds

    List<Slide> slides;
    int current = 0; ///< counts the moves
    int moving = 0;  ///< slides under way
    float dTime = 0; ///< seconds since the last move
};

}
