/*
 * Lays a hidden lit copy over each child image and lets the Flash() runlet play the chosen pattern
 * on the copies. EnableLamp fades one copy in and out, and enabledCount tracks how many such fades
 * are under way, which limits the Random pattern. A change of lampFlash is picked up between
 * passes and first resets all lamps.
 */
#include "activities/slots/bonus/LampsController.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE_ENUM(App::Slots::LampsFlash) {
    type.values = {{"Random", 0}, {"All", 1}, {"Sequence", 2}, {"NoneEnabled", 3}, {"NoneDisabled", 4}};
}
ENGINE_DESCRIBE(App::Slots::LampsController) {
    ENGINE_FIELD(lampOn);
    ENGINE_FIELD(lampFlash);
}

namespace App::Slots {

void LampsController::OnFirstFrame() {
    for (const Picture& lamp : GetComponentsInChildrenSafe<engine::Image>(Sceneling(), true))
        lampsOn.Add(AddPicture(lamp->Sceneling(), {}, lamp->Frame()->Size() * 1.5f, engine::Color::White, lampOn));
    DisableAll();
    if (!lampsOn.IsEmpty()) StartRunlet(Flash());
}

void LampsController::SetAll(bool isOn) {
    engine::Tweens::CancelAll(this);
    // Reset by hand, as the fades that would count it down have just been cancelled.
    enabledCount = 0;
    for (const Picture& lamp : lampsOn) {
        lamp->SetAlpha(isOn ? 1 : 0);
        SetShown(lamp, isOn);
    }
}

void LampsController::EnableLamp(int index, float time) {
    if (index < 0 || index >= lampsOn.Count()) return;
    const Picture lamp = lampsOn[size_t(index)];
    if (lamp->Sceneling()->IsActiveSelf()) return;
    SetShown(lamp, true);
    ++enabledCount;
    const auto done = [this, lamp] {
        SetShown(lamp, false);
        --enabledCount;
    };
    engine::Tweens::Run(this, 0, 1, 1.2f * time,
                        [lamp](float t) { lamp->SetAlpha(engine::Clamp01(10 * std::min(t, 1 - t))); }, {.done = done});
}

Runlet LampsController::Flash() {
    for (std::optional<LampsFlash> playing;;) {
        // playing starts empty, so the first pass also counts as a change and sets the lamps up.
        if (std::exchange(playing, lampFlash) != lampFlash)
            lampFlash == LampsFlash::NoneEnabled ? EnableAll() : DisableAll();
        if (playing == LampsFlash::Random && enabledCount <= 4)
            EnableLamp(engine::Random::Range(0, lampsOn.Count() - 1), float(engine::Random::Range(1, 4)));
        for (int i = 0; playing == LampsFlash::All && i < lampsOn.Count(); ++i) EnableLamp(i, 1);
        for (int i = 0; playing == LampsFlash::Sequence && i < lampsOn.Count(); ++i) {
            EnableLamp(i, 0.3f);
            co_await engine::Seconds(0.05);
        }
        // With All, a fade lasts 1.2 seconds, so after 1.5 every lamp is dark and can be lit
        // again.
        co_await engine::Seconds(playing == LampsFlash::All ? 1.5 : 0.05);
    }
}

}
