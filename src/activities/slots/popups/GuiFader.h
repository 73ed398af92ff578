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

struct FadeAnim {
    ENGINE_RECORD(FadeAnim)
    float time = 0.2f; ///< seconds
};

struct MoveAnim {
    ENGINE_RECORD(MoveAnim)
    WindowPosition toPosition = WindowPosition::AsIs; ///< the far end of the move
    float time = 0.2f;                                ///< seconds
    Vector2 customPosition;
    bool useMask = false; ///< the panel is clipped to the mask's area
};

struct ScaleAnim {
    ENGINE_RECORD(ScaleAnim)
    ScaleType scaleType = ScaleType::CenterXY;
    float time = 0.2f; ///< seconds
};

/// Where a window is placed, and its animations. For each direction only the record of the chosen kind is used.
struct WindowOpions {
    ENGINE_RECORD(WindowOpions)
    WinAnimType inAnim = WinAnimType::AlphaFade, outAnim = WinAnimType::AlphaFade;
    MoveAnim inMoveAnim, outMoveAnim;
    ScaleAnim inScaleAnim, outScaleAnim;
    FadeAnim inFadeAnim, outFadeAnim;
    WindowPosition instantiatePosition = WindowPosition::AsIs;
    Vector2 position; ///< for a custom position
    Ease inEase = Ease::Linear, outEase = Ease::Linear;
};

/// Brings a window in and out. Its animations are awaited.
class GuiFader_v2 final : public engine::Component {
    ENGINE_TYPE(GuiFader_v2)
public:
    /// Puts the panel at its `instantiatePosition`; `custom` replaces the authored custom position.
    void PlacePanel(std::optional<Vector2> custom = {});
    Runlet FadeIn(float delay = 0);
    Runlet FadeOut(float delay = 0);
    /// Undoes whatever an animation has done.
    void SetInitState();

    Event<> completeCallback_in, completeCallback_out;

private:
    using Rect = Ref<engine::RectTransform>;

    Runlet Play(WinAnimType kind, bool isComing, float delay);
    // `presence` is 0 for a hidden window and 1 for a fully shown one.
    void ShowFaded(float presence);
    void ShowMoved(const MoveAnim& anim, float presence);
    void ShowScaled(const ScaleAnim& anim, float presence);
    void FadeBackGround(float presence);
    void SetPartsActive(bool isActive);
    Vector2 Locate(WindowPosition place, Vector2 custom) const;

    WindowOpions winOptions;
    Rect backGround; ///< dims the scene; may be missing
    Rect guiPanel;   ///< anchored to the middle of its parent; may be missing
    Rect guiMask;    ///< the panel's parent, at whose edges moves begin; missing: the whole window
    Vector2 startPosition;
};

}
