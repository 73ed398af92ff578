#pragma once
#include "engine/core/Ref.h"
#include "engine/math/Math.h"

namespace engine {

/// Easing functions. Content and code refer to them by these numbers.
enum class Ease : int {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InBounce,
    OutBounce,
    InOutBounce
};
/// 0 at 0 and 1 at 1; back and elastic ones leave that range on their way.
float Eased(Ease ease, float t);

struct TweenOptions {
    engine::Ease ease = engine::Ease::Linear;
    float delay = 0;            ///< seconds
    bool isUnscaled = false;    ///< goes on while the game is paused
    bool isEndless = false;     ///< begins again each time, and never ends by itself
    std::function<void()> done; ///< after the exact end value was set
};

/// A running tween; tests false once it has ended or was cancelled.
class Tween {
public:
    Tween() = default;
    explicit operator bool() const;
    void Cancel(); ///< as it stands, without `done`

private:
    friend class Tweens;
    explicit Tween(uint64_t id) : m_Id(id) {}
    uint64_t m_Id = 0;
};

/// Values over time: Tweens::Run(this, 0, 1, 0.5f, [this](float v) { SetAlpha(v); }, {.ease = Ease::OutBack}).
/// They end with their owner. The first value is set in the next frame.
class Tweens {
public:
    static Tween Run(Object* owner, float from, float to, float seconds, std::function<void(float)> set,
                     TweenOptions options = {});
    template <class V, class F>
        requires(!std::is_arithmetic_v<V>)
    static Tween Run(Object* owner, V from, V to, float seconds, F set, TweenOptions options = {}) {
        return Run(
            owner, 0, 1, seconds,
            [from, to, set = std::move(set)](float t) mutable { set(t == 1 ? to : from + (to - from) * t); },
            std::move(options));
    }
    /// Nothing but the time passing.
    static Tween Wait(Object* owner, float seconds, std::function<void()> done, bool isUnscaled = false) {
        return Run(owner, 0, 1, seconds, {}, {.isUnscaled = isUnscaled, .done = std::move(done)});
    }
    static void CancelAll(const Object* owner);

    static void Tick(float scaledDelta, float realDelta);
};

}
