#pragma once
#include "activities/slots/SlotKit.h"

namespace App::Slots {

enum class WinAnimType { AlphaFade, Move, Scale };
enum class WindowPosition {
    LeftMiddleOut,
    RightMiddleOut,
    MiddleBottomOut,
    MiddleTopOut,
    LeftMiddleIn,
    RightMiddleIn,
    MiddleBottomIn,
    MiddleTopIn,
    CustomPosition,
    AsIs,
    Center
};
enum class ScaleType { CenterXY, CenterX, CenterY, Top, Bottom, Left, Right };

/// One direction of a window's animation.
struct WindowAnim {
    ENGINE_RECORD(WindowAnim)
    WinAnimType type = WinAnimType::AlphaFade;
    float time = 0.2f; ///< seconds
    Ease ease = Ease::Linear;
    WindowPosition toPosition = WindowPosition::AsIs; ///< the far end of a move
    Vector2 customPosition;
    ScaleType scaleType = ScaleType::CenterXY;
};

struct WindowOpions {
    ENGINE_RECORD(WindowOpions)
    WindowAnim inAnim, outAnim;
    WindowPosition instantiatePosition = WindowPosition::AsIs;
    Vector2 position; ///< for a custom position
};

/// Brings a window in and out.
class GuiFader_v2 final : public engine::Component {
    ENGINE_TYPE(GuiFader_v2)
public:
    Runlet FadeIn();
    Runlet FadeOut();

    Event<> completeCallback_in, completeCallback_out;

private:
    Vector2 Locate(WindowPosition place, Vector2 custom) const;
    void Show(const WindowAnim& anim, float presence);

    WindowOpions winOptions;
    Ref<engine::RectTransform> guiPanel; ///< anchored to the middle; without one nothing is animated
    Vector2 startPosition;
};

}
