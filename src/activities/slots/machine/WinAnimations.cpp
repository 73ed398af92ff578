/*
 * Holds the animations that WinSymbolBehavior::Play starts on the copy laid over a winning tile: a
 * blink, a pulse, a template's own loop and a jump. Each overrides PlayWin and leaves its copy in
 * place at the end; removing it and showing the tile again is left to SlotSymbol.
 */
#include "activities/slots/machine/SlotController.h"
#include "activities/slots/machine/SlotSymbol.h"
#include "engine/core/Describe.h"
#include "engine/ui/PanelAnimator.h"

namespace App::Slots {

// Hides the tile itself, so that it doesn't show through while the copy fades. The usual three
// rounds take 1.5 seconds, and a count below 1 still gives one round.
class WinSpriteBlinkBehavior final : public WinSymbolBehavior {
    ENGINE_TYPE(WinSpriteBlinkBehavior)
    Runlet PlayWin() override {
        Symbol->HideSymbol();
        for (int i = 0; i < std::max(count, 1); ++i) {
            co_await Animate(0.25f, [this](float t) { SymbolSprite->SetAlpha(1 - t); }, Ease::InSine);
            co_await Animate(0.25f, [this](float t) { SymbolSprite->SetAlpha(t); }, Ease::InSine);
        }
    }

    int count = 3;
};

class WinSpriteScaleBehavior final : public WinSymbolBehavior {
    ENGINE_TYPE(WinSpriteScaleBehavior)
    Runlet PlayWin() override {
        Symbol->HideSymbol();
        for (int i = 0; i < std::max(count, 1); ++i) {
            co_await Animate(0.15f, [this](float t) { Grow(t); }, Ease::InSine);
            co_await Animate(0.15f, [this](float t) { Grow(1 - t); }, Ease::InSine);
        }
    }
    // The scale peaks at 1.1 and is back at 1 after each round of 0.3 seconds, so the rounds join
    // smoothly.
    void Grow(float t) { Sceneling()->SetLocalScale({1 + 0.1f * t, 1 + 0.1f * t, 1}); }

    int count = 3;
};

/// For templates that animate themselves.
class WinSpriteSeqAnimBehavior final : public WinSymbolBehavior {
    ENGINE_TYPE(WinSpriteSeqAnimBehavior)
    Runlet PlayWin() override {
        if (const auto animator = FindComponent<engine::PanelAnimator>()) animator->Play(engine::PanelAnimation::Loop);
        co_return;
    }
};

/// Jumps out of the window: up to one target, then down to another.
class WinJumpBehavior final : public WinSymbolBehavior {
    ENGINE_TYPE(WinJumpBehavior)
    Runlet PlayWin() override {
        const auto slot = FindInParents<SlotController>();
        // Without both targets the copy stays still over its tile.
        if (!slot->topJumpTarget || !slot->bottomJumpTarget) co_return;
        const Node self = Sceneling();
        self->SetParent(slot->Sceneling()); // out of the reel's mask, and over the copies that jumped before
        self->SetLocalRotation({});
        const Vector3 start = self->Position(), top = slot->topJumpTarget->Position(),
                      bottom = slot->bottomJumpTarget->Position();
        co_await Animate(0.2f, [&](float t) { self->SetLocalScale(Vector3::One * (1 + t)); });
        co_await Animate(0.5f, [&](float t) { self->SetPosition(start + (top - start) * t); });
        co_await Animate(0.5f, [&](float t) {
            self->SetPosition(top + (bottom - top) * t);
            // Starts from the 2 that the first step reached, holds it until t is 0.52 and then
            // shrinks to 0 at the lower target; at 0.76 the scale is 1.
            self->SetLocalScale(Vector3::One * (2 * engine::Clamp01((1 - t) / 0.48f)));
        });
    }
};

}

ENGINE_DESCRIBE(App::Slots::WinSpriteBlinkBehavior) { ENGINE_FIELD(count); }
ENGINE_DESCRIBE(App::Slots::WinSpriteScaleBehavior) { ENGINE_FIELD(count); }
ENGINE_DESCRIBE(App::Slots::WinSpriteSeqAnimBehavior) {}
ENGINE_DESCRIBE(App::Slots::WinJumpBehavior) {}
