/*
 * Moves values over time and hands them to callbacks. `Run` adds an item to `s_Items`; after each
 * frame `Tick` advances the items, then passes ended ones through `s_Gone` to `s_Free`, where
 * `Run` takes them up again. An id of 0 marks an item as ended, whether it finished, was
 * cancelled, lost its owner or the loop quits. Only `Tick` takes items off the list, so callbacks
 * may start and cancel tweens while it runs. A `Tween` holds just the id, and ids are not used
 * twice.
 */
#include "engine/ui/Tween.h"
#include "engine/core/Describe.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/scene/Component.h"
#include "engine/scene/Profiled.h"

ENGINE_DESCRIBE_ENUM(engine::Ease) {
    type.values = {{"Linear", 0}};
    int number = 0;
    // Must follow the order of `Ease`, and the families that of the cases in `In`: InSine is 1,
    // OutSine 2, InOutSine 3, InQuad 4.
    for (const char* family : {"Sine", "Quad", "Cubic", "Quart", "Quint", "Expo", "Circ", "Back", "Elastic", "Bounce"})
        for (const char* side : {"In", "Out", "InOut"}) type.values.push_back({std::string(side) + family, ++number});
}

namespace engine {
namespace {

/// The rising half of a curve. Back and elastic swing wider where they are half of an in-out form.
float In(int curve, float t, bool isHalf = false) {
    switch (curve) {
    case 0: return 1 - std::cos(t * Pi / 2);
    case 1: return t * t;
    case 2: return t * t * t;
    case 3: return t * t * t * t;
    case 4: return t * t * t * t * t;
    case 5: return std::exp2(10 * t - 10);
    case 6: return 1 - std::sqrt(1 - t * t);
    case 7: {
        const float back = isHalf ? 2.5949095f : 1.70158f;
        return t * t * ((back + 1) * t - back);
    }
    case 8:
        return -std::exp2(10 * t - 10) *
               (isHalf ? std::sin((t * 10 - 11.125f) * 2 * Pi / 4.5f) : std::sin((t * 10 - 10.75f) * 2 * Pi / 3));
    default: {
        t = 1 - t; // a ball that comes to rest, backwards
        // `n` is `d` squared, so the first arc reaches 1 at 1 / d. The next starts there at 0.25 +
        // 0.75, also 1, and the curve has no jump.
        constexpr float n = 7.5625f, d = 2.75f;
        if (t < 1 / d) return 1 - n * t * t;
        const float middle = t < 2 / d      ? 1.5f
                             : t < 2.5f / d ? 2.25f
                                            : 2.625f,
                    floor = t < 2 / d      ? 0.75f
                            : t < 2.5f / d ? 0.9375f
                                           : 0.984375f;
        t -= middle / d;
        return 1 - (n * t * t + floor);
    }
    }
}

struct Item {
    uint64_t id = 0; ///< 0: ended, and removed when no loop is running
    Ref<Object> owner;
    // Tells a tween that never had an owner from one whose owner is gone; `owner` is empty in both
    // cases.
    bool isOwned = false;
    // `time` counts from the start, delay included.
    float from = 0, to = 0, seconds = 0, time = 0;
    std::function<void(float)> set;
    TweenOptions options;
};

using Items = std::vector<std::unique_ptr<Item>>; // items keep their place in memory
Items s_Items, s_Gone, s_Free;                    ///< running ones in the order they began; over; ready for the next
uint64_t s_LastId = 0;

const AtPhase s_Tick(Phase::AfterFrame, "tweens", [](float) { Tweens::Tick(Time::Delta(), Time::UnscaledDelta()); });
const bool s_ClearsUp = (Loop::OnQuit("tweens",
                                      [] {
                                          // Only marks them: `done` is not called.
                                          for (auto& item : s_Items) item->id = 0;
                                      }),
                         true);

void Advance(Item& item, float delta) {
    item.time += delta;
    const float time = item.time - item.options.delay;
    if (time < 0) return;
    if (time < item.seconds || item.options.isEndless) {
        // Endless ones wrap around: 5 seconds into a tween of 2 gives t = 0.5. Without a duration
        // they stay at the end value instead of dividing by zero.
        const float t = item.seconds > 0 ? std::fmod(time, item.seconds) / item.seconds : 1;
        if (item.set) item.set(item.from + (item.to - item.from) * Eased(item.options.ease, t));
        return;
    }
    // The setter may cancel this very tween, and then `done` must not follow.
    const uint64_t id = item.id;
    if (item.set) item.set(item.to);
    if (item.id != id) return; // it cancelled itself
    // Ended before `done` runs, so the handle already tests false in there.
    item.id = 0;
    if (item.options.done) item.options.done();
}

}

float Eased(Ease ease, float t) {
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    if (ease == Ease::Linear) return t;
    // InOutCubic is 9: (9 - 1) / 3 = 2 is the cubic case, and the remainder 2 the in-out form.
    const int curve = (int(ease) - 1) / 3;
    switch ((int(ease) - 1) % 3) {
    case 0: return In(curve, t);
    case 1: return 1 - In(curve, 1 - t);
    // Two half-size copies, the second turned around: with quad, 0.25 gives 0.125 and 0.75 gives
    // 0.875.
    default: return t < 0.5f ? In(curve, 2 * t, true) / 2 : 1 - In(curve, 2 - 2 * t, true) / 2;
    }
}

Tween Tweens::Run(Object* owner, float from, float to, float seconds, std::function<void(float)> set,
                  TweenOptions options) {
    if (s_Free.empty()) s_Free.push_back(std::make_unique<Item>());
    std::unique_ptr<Item> item = std::move(s_Free.back());
    s_Free.pop_back();
    *item = {++s_LastId, owner, owner != nullptr, from, to, seconds, 0, std::move(set), std::move(options)};
    s_Items.push_back(std::move(item));
    return Tween(s_LastId);
}

Tween::operator bool() const {
    // An owned tween whose owner is gone counts as ended even before the next `Tick` marks it.
    return m_Id && std::any_of(s_Items.begin(), s_Items.end(),
                               [&](const auto& item) { return item->id == m_Id && (!item->isOwned || item->owner); });
}
void Tween::Cancel() {
    if (m_Id)
        for (auto& item : s_Items)
            if (item->id == m_Id) item->id = 0;
}
void Tweens::CancelAll(const Object* owner) {
    // Tweens without an owner are left alone, even when `owner` is null.
    for (auto& item : s_Items)
        if (item->isOwned && item->owner == owner) item->id = 0;
}

void Tweens::Tick(float scaledDelta, float realDelta) {
    // Tweens started meanwhile first step in the next frame.
    for (size_t i = 0, count = s_Items.size(); i < count; ++i) {
        // Callbacks may make `s_Items` grow and move its pointers, but the item itself stays where
        // it is.
        Item& item = *s_Items[i];
        if (item.isOwned && !item.owner) item.id = 0;
        if (item.id &&
            !Profiled(nullptr, "tween", [&] { Advance(item, item.options.isUnscaled ? realDelta : scaledDelta); }))
            item.id = 0;
    }
    // Closes the gaps and keeps the order; the slots swapped backwards are empty by then.
    size_t kept = 0;
    for (auto& item : s_Items) {
        if (item->id)
            std::swap(s_Items[kept++], item);
        else
            s_Gone.push_back(std::move(item));
    }
    s_Items.resize(kept);
    while (!s_Gone.empty()) {
        // Held outside all lists while it is emptied, so a tween started by a capture's destructor
        // can't pick up this item.
        std::unique_ptr<Item> item = std::move(s_Gone.back());
        s_Gone.pop_back();
        *item = {}; // frees its captures, which may start others
        s_Free.push_back(std::move(item));
    }
}

}
