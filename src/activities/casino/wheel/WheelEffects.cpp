/*
 * Animates the wheel's lamps, pointer and winning sector, largely through tweens tied to an owner
 * object. The lamps follow one endless routine that reads lampFlash on each pass and lights
 * overlays, while the pointer moves only when Flap is called with the wheel's last step. A win
 * marker looks up the winning sector through the wheel on its first frame and, when destroyed,
 * clears that sector's effects. Tweens are cancelled per owner, so stopping one of an object's
 * tweens here stops its others too.
 */
#include "activities/casino/wheel/WheelEffects.h"

#include "activities/casino/wheel/LuckyWheelController.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"

// The numbers have to follow the order of the enum in the header, which counts from 0.
ENGINE_DESCRIBE_ENUM(App::LampsFlash) {
    type.values = {{"Random", 0}, {"All", 1}, {"Sequence", 2}, {"NoneEnabled", 3}, {"NoneDisabled", 4}};
}
ENGINE_DESCRIBE(App::WheelLampsController) { ENGINE_FIELD(lampOn); }
ENGINE_DESCRIBE(App::WheelPointerBehaviour) { ENGINE_FIELD(pointerHit); }
ENGINE_DESCRIBE(App::WheelTextSector) { ENGINE_FIELD(destroyTime); }
ENGINE_DESCRIBE(App::WheelWinSectorBehaviour) {}
ENGINE_DESCRIBE(App::WheelWinLightSector) {}

namespace App {

// The lamps are gathered before the overlays are added, so no overlay is taken for a lamp. Without
// a lampOn sprite the list stays empty and Flash has nothing to light.
void WheelLampsController::OnFirstFrame() {
    engine::List<engine::Ref<engine::Image>> lamps;
    if (lampOn) Sceneling()->FindAllInChildren(lamps);
    for (const auto& lamp : lamps) {
        const auto rect = engine::RectTransform::Create(Sceneling()->Name() + "On", lamp->Frame());
        rect->Fill();
        lampsOn.Add(rect->Sceneling()->AddComponent<engine::Image>());
        lampsOn.Last()->SetSprite(lampOn);
    }
    DisableAll();
    StartRunlet(Flash());
}

engine::Runlet WheelLampsController::Flash() {
    for (LampsFlash lampFlashOld = LampsFlash::Random;;) {
        // A change of mode first puts out whatever the old mode left lit or fading.
        if (lampFlash != lampFlashOld) {
            DisableAll();
            co_await engine::RealSeconds(0.02f);
        }
        const LampsFlash mode = lampFlash;
        // Adds a lamp only while four or fewer fades run, which brings them to five at most.
        if (mode == LampsFlash::Random && enabledCount <= 4)
            EnableLamp(engine::Random::Range(0, lampsOn.Count() - 1), float(engine::Random::Range(1, 4)));
        if (mode == LampsFlash::NoneEnabled && mode != lampFlashOld) EnableAll();
        for (int i = 0; mode == LampsFlash::All && i < lampsOn.Count(); ++i) EnableLamp(i, 1);
        // Each lamp glows for 0.36 s (1.2 * 0.3) and the next starts 0.05 s later, so about seven
        // overlap as a running tail. A new mode waits until the lap is over.
        for (int i = 0; mode == LampsFlash::Sequence && i < lampsOn.Count(); ++i) {
            EnableLamp(i, 0.3f);
            co_await engine::RealSeconds(0.05f);
        }
        lampFlashOld = mode;
        co_await engine::RealSeconds(mode == LampsFlash::All ? 1.2f : 0.05f);
    }
}

void WheelLampsController::EnableLamp(int index, float duration, std::function<void()> done) {
    // A lamp that is already lit keeps its fade and is not counted twice; the caller's callback
    // still runs, at once.
    if (!IndexOk(index) || lampsOn[size_t(index)]->Sceneling()->IsActiveSelf()) {
        if (done) done();
        return;
    }
    const auto lamp = lampsOn[size_t(index)];
    lamp->Sceneling()->SetActive(true);
    ++enabledCount;
    // Alpha climbs during the first tenth, holds at 1 and falls during the last tenth: it is 0.5
    // at t = 0.05 and again at t = 0.95.
    const auto fade = [lamp](float t) { lamp->SetAlpha(std::min({10 * t, 10 * (1 - t), 1.0f})); };
    const auto finish = [this, lamp, done] {
        lamp->Sceneling()->SetActive(false);
        --enabledCount;
        if (done) done();
    };
    engine::Tweens::Run(this, 0, 1, 1.2f * duration, fade, {.isUnscaled = true, .done = finish});
}

void WheelLampsController::SetAll(bool isLit) {
    // Running fades go first, or they would overwrite the alpha set below. The count becomes 0
    // even when all lamps are lit, because it counts fades and not lamps.
    engine::Tweens::CancelAll(this);
    enabledCount = 0;
    for (const auto& lamp : lampsOn) {
        lamp->SetAlpha(isLit ? 1 : 0);
        lamp->Sceneling()->SetActive(isLit);
    }
}

// Flash has to stop before the lamps go out, or its next pass could light them again.
void WheelLampsController::CancelTween() {
    StopAllRunlets();
    DisableAll();
}

WheelColorFlasher::WheelColorFlasher(engine::Object* owner, const engine::List<engine::Ref<engine::Graphic>>& elements,
                                     float period)
    : m_Owner(owner), period(period) {
    for (const auto& element : elements)
        if (element) m_Recorded.emplace_back(element, element->GetColor());
}

void WheelColorFlasher::FlashingAlpha() {
    Flashing([](engine::Color color, float multiplier) {
        return engine::Color{color.r, color.g, color.b, color.a * multiplier};
    });
}

void WheelColorFlasher::Flashing(std::function<engine::Color(engine::Color, float)> colorOf) {
    Cancel();
    // The multiplier runs 1, 0, 1 at angles 0, pi and 2 pi, so endless rounds join without a jump.
    // The recorded list is captured by value, so the tween does not depend on the flasher staying
    // alive.
    const auto pulse = [recorded = m_Recorded, colorOf](float angle) {
        for (const auto& [element, color] : recorded)
            if (element) element->SetColor(colorOf(color, (std::cos(angle) + 1) / 2));
    };
    engine::Tweens::Run(m_Owner, 0, 6.2831853f, period, pulse, {.isUnscaled = true, .isEndless = true});
}

void WheelColorFlasher::Cancel() {
    engine::Tweens::CancelAll(m_Owner);
    for (const auto& [element, color] : m_Recorded)
        if (element) element->SetColor(color);
}

// Each 30 degrees of travel make one flap. Steps of 12 degrees give phases 0.4, 0.8 and 1.2; the
// last one clicks and wraps to 0.2, which tilts the pointer by -4.4 degrees. A step that spans
// several flaps still clicks once.
void WheelPointerBehaviour::Flap(float speed) {
    constexpr float DegreesPerFlap = 30, Deflection = 22;
    m_Phase = speed == 0 ? 0 : m_Phase + speed / DegreesPerFlap;
    if (m_Phase >= 1) Hithandler();
    m_Phase -= std::floor(m_Phase);
    Sceneling()->SetLocalEulerAngles({0, 0, -Deflection * m_Phase});
}

void WheelPointerBehaviour::Hithandler() {
    const auto source = FindComponent<engine::AudioSource>();
    if (!pointerHit || !source || source->IsPlaying()) return;
    source->SetClip(pointerHit);
    source->Play();
}

void WheelTextSector::SetText(std::string text) const {
    if (const Table::Label label = Text()) label->SetText(std::move(text));
}

void WheelTextSector::PlayHit(const Table::Node& parent, const engine::List<Table::Template>& effects) {
    if (effects.IsEmpty()) return;
    DestroyParticle();
    for (const Table::Template& effect : effects)
        if (effect) m_InstantedItems.Add(effect->Instantiate(parent));
    m_IsActiveCountDown = true;
}

void WheelTextSector::OnFrame(float) {
    // The first test short-circuits, so time adds up only during a countdown.
    if (!m_IsActiveCountDown || (m_Time += engine::Time::UnscaledDelta()) < destroyTime) return;
    DestroyParticle();
    m_IsActiveCountDown = false;
    m_Time = 0;
}

void WheelTextSector::DestroyParticle() {
    // The list is emptied before the effects are destroyed, so a repeated call finds nothing left
    // to do.
    for (const Table::Node& effect : std::exchange(m_InstantedItems, {}))
        if (effect) effect->Destroy();
}

void WheelWinSectorBehaviour::OnFirstFrame() {
    const auto wheel = FindInParents<LuckyWheelController>();
    if (wheel && wheel->WheelWinSector()) WinSector = wheel->WheelWinSector()->Sector();
    if (WinSector) PlayWin();
}

void WheelWinSectorBehaviour::Cancel() {
    if (WinSector) WinSector->DestroyParticle();
}

// The graphic's present colour is recorded here and is what Cancel restores. If no winning sector
// was found this never runs, and cF stays null.
void WheelWinLightSector::PlayWin() {
    cF = std::make_shared<WheelColorFlasher>(
        this, engine::List<engine::Ref<engine::Graphic>>{FindComponent<engine::Graphic>()}, 1);
    cF->FlashingAlpha();
}

void WheelWinLightSector::Cancel() {
    WheelWinSectorBehaviour::Cancel();
    if (cF) cF->Cancel();
}

}
