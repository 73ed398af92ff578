#pragma once
#include "engine/scene/Component.h"

namespace App {

class GameplayDirector;
class LuckyGameShopSettingsItem;

/// The prize wheel's screen. One instance survives scene changes.
class LuckyGameWheelControl final : public engine::Component {
    ENGINE_TYPE(LuckyGameWheelControl)
public:
    /// Neither shown nor requested.
    bool IsAvailable(const engine::Ref<GameplayDirector>& director) const;
    /// `delay` is in seconds; `onClose` may be empty.
    void TryShowAsync(const engine::Ref<GameplayDirector>& director,
                      const engine::Ref<LuckyGameShopSettingsItem>& settings, std::function<void()> onClose,
                      float delay);
};

}
