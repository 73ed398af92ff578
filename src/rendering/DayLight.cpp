/*
 * In each late frame the direction of the sun becomes a height, the two looks around that height
 * are blended, and the result goes to the lights, the glowing materials, the lamps and the current
 * environment. Other code only has to turn the sun, for instance with SetSun, and the rest follows
 * in the next late frame. The environment is shared, so it is stored on enabling and put back on
 * disabling.
 */
#include "rendering/DayLight.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"

ENGINE_DESCRIBE(App::DayLook) {
    ENGINE_FIELD(height);
    ENGINE_FIELD(sunColor);
    ENGINE_FIELD(skyTop);
    ENGINE_FIELD(skyHorizon);
    ENGINE_FIELD(skyBottom);
    ENGINE_FIELD(ambientTop);
    ENGINE_FIELD(ambientSide);
    ENGINE_FIELD(ambientBottom);
    ENGINE_FIELD(sun);
    ENGINE_FIELD(moon);
    ENGINE_FIELD(clouds);
    ENGINE_FIELD(fogStart);
    ENGINE_FIELD(fogDensity);
    ENGINE_FIELD(glow);
}
ENGINE_DESCRIBE(App::DayLight) {
    ENGINE_FIELD(m_Sun);
    ENGINE_FIELD(m_Moon);
    ENGINE_FIELD(m_Looks);
    ENGINE_FIELD(m_Underwater);
    ENGINE_FIELD(m_Glowing);
    ENGINE_FIELD(m_Lamps);
    ENGINE_FIELD(m_Waters);
    type.Operation("SetSun", &DayLight::SetSun);
}

namespace App {
namespace {

constexpr engine::Color LampColor{0.85f, 0.58f, 0.3f}; ///< as light

// Part 0 gives a and part 1 gives b. The height is not blended and keeps its default, so it means
// nothing in the result.
DayLook Between(const DayLook& a, const DayLook& b, float part) {
    DayLook look;
    for (const auto color : {&DayLook::sunColor, &DayLook::skyTop, &DayLook::skyHorizon, &DayLook::skyBottom,
                             &DayLook::ambientTop, &DayLook::ambientSide, &DayLook::ambientBottom})
        look.*color = engine::Lerp(a.*color, b.*color, part);
    for (const auto number :
         {&DayLook::sun, &DayLook::moon, &DayLook::clouds, &DayLook::fogStart, &DayLook::fogDensity, &DayLook::glow})
        look.*number = engine::Lerp(a.*number, b.*number, part);
    return look;
}

}

void DayLight::SetSun(float degrees) {
    // Only the first angle changes; the other two are read back so that the sun keeps its compass
    // direction.
    const engine::Vector3 turns = m_Sun->Sceneling()->Rotation().EulerAngles();
    m_Sun->Sceneling()->SetRotation(engine::Quaternion::Euler(degrees, turns.y, turns.z));
}

void DayLight::OnObjectEnabled() { m_Before = engine::Environment::Current(); }

void DayLight::OnObjectDisabled() {
    engine::Environment::Current() = m_Before;
    // The materials would otherwise keep the glow that the last frame wrote.
    for (const engine::Held<engine::Material>& material : m_Glowing)
        material->Values().SetColor("_Glow", engine::Color::Black);
}

DayLook DayLight::Now() const {
    // The light shines along its forward axis, so straight down (y = -1) gives height 1, and a sun
    // 30 degrees up gives 0.5.
    const float height = -m_Sun->Sceneling()->Forward().y;
    // Finds the first look that is not above the sun, which relies on the list falling in height.
    // With looks at 1, 0.2 and -0.2 and a height of 0.1 it stops at the third, and the part is 0.3
    // / 0.4 = 0.75, so three quarters come from the look at 0.2. Above the highest look, that look
    // is used as it is.
    for (int i = 0; i < m_Looks.Count(); ++i) {
        if (height < m_Looks[i].height) continue;
        return i == 0 ? m_Looks[0]
                      : Between(m_Looks[i], m_Looks[i - 1],
                                engine::InverseLerp(m_Looks[i].height, m_Looks[i - 1].height, height));
    }
    // Below the lowest look nothing is blended any more. The list must hold at least one look.
    return m_Looks[m_Looks.Count() - 1];
}

void DayLight::OnLateFrame(float) {
    DayLook look = Now();
    m_Sun->SetColor(look.sunColor);
    m_Sun->SetIntensity(look.sun);
    m_Moon->SetIntensity(look.moon);
    for (const engine::Held<engine::Material>& material : m_Glowing)
        material->Values().SetColor("_Glow", LampColor * look.glow);
    // SetActive is called only when the state has to change, not in each frame.
    if (const bool isDark = look.glow > 0.3f; m_Lamps && m_Lamps->IsActiveSelf() != isDark) m_Lamps->SetActive(isDark);

    const auto camera = engine::Camera::Main();
    // The test uses the box around each water, not its exact shape. Without a main camera we count
    // as above water.
    const bool isUnderwater =
        camera && std::ranges::any_of(m_Waters, [place = camera->Sceneling()->Position()](const auto& water) {
            return water->WorldBounds().Contains(place);
        });
    // Has to be read before the look is replaced, since it needs the glow of the time of day. At
    // full glow the water keeps a quarter of its brightness.
    const float bright = isUnderwater ? 1 - 0.75f * look.glow : 1;
    // Replaced only after the lights and lamps were set, so they go on following the time of day
    // while the camera is under water.
    if (isUnderwater) look = m_Underwater;
    engine::Environment& e = engine::Environment::Current();
    e.skyTop = look.skyTop * bright, e.skyHorizon = look.skyHorizon * bright, e.skyBottom = look.skyBottom * bright;
    e.ambientTop = look.ambientTop * bright, e.ambientSide = look.ambientSide * bright,
    e.ambientBottom = look.ambientBottom * bright;
    e.clouds = look.clouds;
    e.fogStart = look.fogStart, e.fogDensity = look.fogDensity;
}

}
