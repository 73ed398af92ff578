/*
 * Drives timed changes, builds number and clock texts and sets up widgets for the slot screens.
 * The free functions keep no state between calls. TweenIntValue remembers the number it showed
 * last, so a new Tween cancels the running one and goes on from there.
 */
#include "activities/slots/SlotKit.h"
#include "engine/loop/Time.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

namespace App::Slots {

Runlet Animate(float seconds, std::function<void(float)> set, Ease ease) {
    // The first call of set comes at progress 0 before any frame has passed. With seconds at 0 or
    // below the loop is skipped, which also avoids the division, and the final 1 follows at once.
    for (float time = 0; time < seconds; time += engine::Time::Delta()) {
        set(engine::Eased(ease, time / seconds));
        co_await engine::NextFrame();
    }
    set(1);
}

std::string FormatCoins(int amount, std::string_view pattern) {
    std::string digits = std::to_string(std::max(amount, 0)), text;
    // Stops as soon as the digits run out, so 123 gets no leading space, while 1234 takes 4, 3, 2,
    // the space and then 1 to give "1 234".
    for (auto sign = pattern.rbegin(); sign != pattern.rend() && !digits.empty(); ++sign) {
        text.insert(text.begin(), *sign == '#' ? digits.back() : *sign);
        if (*sign == '#') digits.pop_back();
    }
    // Digits that found no # are put in front unchanged: 1234 in the pattern "##" gives "1234".
    return digits + text;
}

std::string FormatClock(int hours, int minutes, int seconds) {
    return engine::Format("{0:00}:{1:00}:{2:00}", hours, minutes, seconds);
}

std::string Joined(const List<std::string>& texts, std::string_view separator) {
    std::string joined;
    for (size_t i = 0; i < texts.size(); ++i) joined.append(i ? separator : "").append(texts[i]);
    return joined;
}

void SetTextString(const Label& label, std::string text) {
    if (label) label->SetText(std::move(text));
}

void SetImageSprite(const Picture& image, const SpriteAsset& sprite) {
    if (image) image->SetSprite(sprite);
}

void SetShown(const Ref<engine::Component>& component, bool isShown) {
    if (component) component->Sceneling()->SetActive(isShown);
}

void SetWidgetsInteractable(const Node& root, bool isInteractable) {
    for (const auto& widget : GetComponentsInChildrenSafe<engine::Selectable>(root, true))
        widget->SetInteractable(isInteractable);
}

Picture AddPicture(const Node& parent, Vector2 at, Vector2 size, engine::Color color, const SpriteAsset& sprite) {
    const auto rect = engine::RectTransform::Create("picture", engine::RectTransform::Of(parent), size);
    rect->SetAnchoredPosition(at);
    const Picture image = rect->Sceneling()->AddComponent<engine::Image>();
    image->SetColor(color);
    image->SetSprite(sprite);
    image->SetHitTarget(false);
    return image;
}

// The header declares maxTweenTime before minTweenTime, and members are initialized in that order.
// Keep it, because the clamp of the minimum reads the finished maximum.
TweenIntValue::TweenIntValue(engine::Object* owner, int initial, float minTime, float maxTime, bool countsOnlyUp,
                             std::function<void(int)> update)
    : g(owner),
      value(initial),
      maxTweenTime(std::max(maxTime, 0.0f)),
      minTweenTime(std::clamp(minTime, 0.0f, maxTweenTime)),
      onlyPositive(countsOnlyUp),
      onUpdate(std::move(update)) {}

void TweenIntValue::Tween(int newValue, int valuePerSecond) {
    tweenId.Cancel();
    if (onlyPositive && newValue <= value) return onUpdate(value = newValue);
    // The difference is taken in double because two distant ints could overflow. From 100 to 600
    // at 1000 per second takes 0.5 seconds, which a minimum of 1 stretches to 1. A rate below 1
    // counts as 1, so nothing is divided by zero.
    const double from = value, change = double(newValue) - value;
    const float seconds = std::clamp(float(std::abs(change) / std::max(valuePerSecond, 1)), minTweenTime, maxTweenTime);
    tweenId = engine::Tweens::Run(g, 0, 1, seconds, [=, this](float t) { onUpdate(value = int(from + change * t)); });
}

}
