#include "activities/slots/machine/SlotGroupBehavior.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"

ENGINE_DESCRIBE(App::Slots::RayCaster) {}
ENGINE_DESCRIBE(App::Slots::SlotGroupBehavior) {
    ENGINE_FIELD(symbOrder);
    ENGINE_FIELD(rayCasters);
    ENGINE_FIELD(simulate);
    ENGINE_FIELD(simPos);
    ENGINE_FIELD(addRotateTime);
    ENGINE_FIELD(spinStartDelay);
    ENGINE_FIELD(spinStartRandomize);
    ENGINE_FIELD(spinSpeedMultiplier);
    ENGINE_FIELD(randomStartPosition);
    ENGINE_FIELD(tileSizeY);
    ENGINE_FIELD(gapY);
}

namespace App::Slots {

void SlotGroupBehavior::CreateSlotCylinder(const List<SlotIcon>& symbols, int tileCount,
                                           const Held<Blueprint>& tileBlueprint) {
    sprites = symbols;
    anglePerTileDeg = 360.0f / float(std::max(tileCount, 1));
    for (int i = 0; i <= rayCasters.Count(); ++i) {
        const Node tile = tileBlueprint->Instantiate(Sceneling());
        tile->SetName(engine::FormatFixed("SlotSymbol: {0:00}", i));
        engine::RectTransform::Of(tile)->SetSize({tileSizeY, tileSizeY});
        slotSymbols.Add(tile->FindComponent<SlotSymbol>());
    }
    for (size_t i = 0; i < rayCasters.size(); ++i) rayCasters[i]->SetSymbol(slotSymbols[rayCasters.size() - 1 - i]);
    m_CurrOrderPosition = randomStartPosition ? engine::Random::Range(0, symbOrder.Count()) : 0;
    ShowTurned(0);
}

int SlotGroupBehavior::StripEntry(int position) const {
    const int length = std::max(symbOrder.Count(), 1);
    return symbOrder[size_t((position % length + length) % length)];
}

void SlotGroupBehavior::ShowTurned(float angle) {
    const float tiles = angle / anglePerTileDeg, whole = std::floor(tiles);
    const float moved = std::abs(angle - std::exchange(m_ShownAngle, angle)) / anglePerTileDeg;
    const bool blur = moved > SlotSymbol::BlurSpeed * engine::Time::Delta();
    const float lowest = -float(rayCasters.Count() - 1) / 2 - (tiles - whole);
    for (int i = 0; i < slotSymbols.Count(); ++i) {
        const auto& tile = slotSymbols[size_t(i)];
        const int id = StripEntry(m_CurrOrderPosition + int(whole) + i);
        tile->SetIcon(sprites[size_t(id)], id, blur);
        tile->FindComponent<engine::RectTransform>()->SetAnchoredPosition(
            {0, (lowest + float(i)) * (tileSizeY + gapY)});
    }
}

float SlotGroupBehavior::GetAngleToNextSymb(int target) const {
    return float(target - m_CurrOrderPosition + (m_CurrOrderPosition < target ? 0 : symbOrder.Count())) *
           anglePerTileDeg;
}

List<float> SlotGroupBehavior::GetReelSymbHitPropabilities(int symbolCount) const {
    List<float> shares(size_t(symbolCount), 0);
    for (const int id : symbOrder) shares[size_t(id)] += 1.0f / float(symbOrder.Count());
    return shares;
}

void SlotGroupBehavior::NextRotateCylinderEase(const ReelMotion& motion, int target, Callback completion) {
    StartRunlet(Rotate(motion, simulate ? simPos : target, std::move(completion)));
}

Runlet SlotGroupBehavior::Rotate(ReelMotion motion, int target, Callback completion) {
    const auto vary = [](float value, float spread) {
        const float by = std::clamp(spread, 0.0f, 0.2f);
        return std::max(value, 0.0f) * engine::Random::Range(1 - by, 1 + by);
    };
    const float windUp = std::clamp(motion.inAngle, 0.0f, 10.0f), overshoot = std::clamp(motion.outAngle, 0.0f, 10.0f);
    const float angle =
        GetAngleToNextSymb(target) + anglePerTileDeg * float(symbOrder.Count() * std::max(spinSpeedMultiplier, 0));
    const float mainTime = std::max(addRotateTime, 0.0f) + vary(motion.mainTime, motion.spread);

    co_await engine::Seconds(vary(spinStartDelay, float(spinStartRandomize) / 100));
    co_await Animate(engine::Clamp01(motion.inTime), [&](float t) { ShowTurned(-windUp * t); }, motion.inEase);
    co_await Animate(
        mainTime, [&](float t) { ShowTurned((windUp + angle + overshoot) * t - windUp); }, motion.mainEase);
    co_await Animate(
        engine::Clamp01(motion.outTime), [&](float t) { ShowTurned(angle + overshoot * (1 - t)); }, motion.outEase);
    m_CurrOrderPosition = target;
    m_ShownAngle = 0;
    ShowTurned(0);
    completion();
}

}
