#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "engine/ui/Tween.h"

namespace App::Slots {

using engine::Blueprint, engine::Ease, engine::Event, engine::Held, engine::List, engine::Ref, engine::Runlet,
    engine::RunletHandle, engine::Vector2, engine::Vector3;

using Node = Ref<engine::Sceneling>;
using Label = Ref<engine::Text>;
using Picture = Ref<engine::Image>;
using SpriteAsset = Held<engine::Sprite>;
using ClipAsset = Held<engine::AudioClip>;
using Callback = std::function<void()>;

/// A component that a scene has once. A second one destroys its own object.
template <class T>
struct OnePerScene {
    static inline Ref<T> Instance;

protected:
    static bool Claim(T* self) {
        if (Instance) {
            self->Sceneling()->Destroy();
            return false;
        }
        Instance = self;
        return true;
    }
};

/// An awaitable tween: calls `set` every frame with the eased progress, last with exactly 1.
Runlet Animate(float seconds, std::function<void(float)> set, Ease ease = Ease::Linear);
constexpr std::string_view CoinsFormat = "# ### ### ### ###";
/// The digits fill the pattern's `#` from the right: "1 234 567". "0" for anything below 1.
std::string FormatCoins(int amount, std::string_view pattern = CoinsFormat);
/// "07:59:30", without the days.
std::string FormatClock(int hours, int minutes, int seconds);
std::string Joined(const List<std::string>& texts, std::string_view separator);
/// These three do nothing without their target.
void SetTextString(const Label& label, std::string text);
void SetImageSprite(const Picture& image, const SpriteAsset& sprite);
void SetShown(const Ref<engine::Component>& component, bool isShown);
/// Switches every widget below `root`.
void SetWidgetsInteractable(const Node& root, bool isInteractable);
/// A new image that takes no clicks.
Picture AddPicture(const Node& parent, Vector2 at, Vector2 size, engine::Color color, const SpriteAsset& sprite = {});

/// A displayed number that counts towards its value.
class TweenIntValue {
public:
    TweenIntValue(engine::Object* owner, int initial, float minTime, float maxTime, bool countsOnlyUp,
                  std::function<void(int)> update);
    TweenIntValue(const TweenIntValue&) = delete;
    ~TweenIntValue() { tweenId.Cancel(); }
    void Tween(int newValue, int valuePerSecond);

private:
    engine::Object* g; ///< the component that this is a member of
    int value;
    float maxTweenTime, minTweenTime; ///< seconds
    bool onlyPositive;                ///< a fall is shown at once
    std::function<void(int)> onUpdate;
    engine::Tween tweenId;
};

}
