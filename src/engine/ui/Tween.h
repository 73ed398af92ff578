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

/// A sequence or group of steps. Each receives a callback to signal its completion.
class TweenSteps {
public:
    using Next = std::function<void()>;
    using Step = std::function<void(Next next)>;

    void Add(Step step) { m_Steps.push_back(std::move(step)); }
    /// One after another; with `isEndless` from the start again, and never done.
    void Run(std::function<void()> done = {}, bool isEndless = false);
    void RunTogether(std::function<void()> done = {});
    /// Running steps finish, but no others start.
    void Break();
    bool IsRunning() const { return m_Run && !m_Run->isOver; }
    ~TweenSteps() { Break(); }
    TweenSteps() = default;
    TweenSteps(TweenSteps&&) = default;
    TweenSteps& operator=(TweenSteps&& other) {
        Break();
        m_Steps = std::move(other.m_Steps);
        m_Run = std::move(other.m_Run);
        return *this;
    }

private:
    struct Pass {
        std::vector<Step> steps;
        std::function<void()> done;
        size_t next = 0, round = 0; ///< one after another
        size_t left = 0;            ///< together
        bool isEndless = false, isOver = false;
        bool isInside = false, mayGoOn = false; ///< trampoline: steps that complete immediately do not recurse
    };
    static void GoOn(const std::shared_ptr<Pass>& pass);

    std::vector<Step> m_Steps;
    std::shared_ptr<Pass> m_Run;
};

}
