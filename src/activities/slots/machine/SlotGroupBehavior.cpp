/*
 * Builds a reel as a ring of tiles and turns it so that a chosen position of the symbol strip
 * stops in the window. The ring and the strip may differ in length: as the ring turns, tiles
 * coming towards the window from above get the next strip symbols. CreateSlotCylinder comes first;
 * a spin then goes through NextRotateCylinderEase to Rotate, which winds up, circles while no
 * target is known, turns to the target and settles. Angles in a turn count from topSector, which
 * EndTurn moves on.
 */
#include "activities/slots/machine/SlotGroupBehavior.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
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
    ENGINE_FIELD(baseLink);
    ENGINE_FIELD(debugreel);
}

namespace App::Slots {

// The cell stores no symbol; it asks its reel which tile is at its position now, so the answer
// changes while the reel turns.
Ref<SlotSymbol> RayCaster::GetSymbol() const {
    return FindInParents<SlotGroupBehavior>(true)->TileAt(Sceneling()->Position());
}

void SlotGroupBehavior::CreateSlotCylinder(const List<SlotIcon>& symbols, int count,
                                           const Held<Blueprint>& tileBlueprint) {
    sprites = symbols;
    windowSize = rayCasters.Count();
    tileCount = std::max(count, 2 * (windowSize + 2)); // the window and its neighbours fit on the front half
    topSector = windowSize - 1;
    anglePerTileDeg = 360.0f / float(tileCount);
    anglePerTileRad = anglePerTileDeg * engine::ToRadians;
    // The distance from the centre to the middle of a side, for a regular polygon whose sides are
    // one tile plus one gap long.
    const float radius = (tileSizeY + gapY) / 2 / std::tan(anglePerTileRad / 2), start = StartAngle(radius);

    TilesGroup =
        engine::RectTransform::Create("Reel(" + Sceneling()->Name() + ")", FindComponent<engine::RectTransform>())
            ->Sceneling();
    // Pushed back by the radius, so the foremost tile lies in the reel's own plane.
    TilesGroup->SetLocalPosition({0, 0, radius});
    for (int i = 0; i < tileCount; ++i) {
        const float angle = start + float(i) * anglePerTileRad;
        const Node tile = tileBlueprint->Instantiate(TilesGroup);
        tile->SetName(engine::FormatFixed("SlotSymbol: {0:00}", i));
        const auto rect = engine::RectTransform::Of(tile);
        rect->SetSize({tileSizeY, tileSizeY});
        // The pose sets depth and tilt, the anchored position the height. Larger angles sit higher
        // on the front, so tile numbers rise from the bottom of the window.
        tile->SetLocalPose({0, 0, -radius * std::cos(angle)},
                           engine::Quaternion::Euler({angle / engine::ToRadians, 0, 0}), Vector3::One);
        rect->SetAnchoredPosition({0, radius * std::sin(angle)});
        slotSymbols.Add(tile->FindComponent<SlotSymbol>());
        GiveNextSymbol(i);
    }
    m_SymbProbabilities = GetReelSymbHitPropabilities(symbols);

    if (randomStartPosition) m_NextOrderPosition = engine::Random::Range(0, symbOrder.Count());
    // Rolls the strip to the random position without animation, handing out symbols just as a real
    // turn would.
    EndTurn(randomStartPosition ? GetAngleToNextSymb(m_NextOrderPosition) : 0);
    m_CurrOrderPosition = m_NextOrderPosition;
    ShowTurned(0);
}

float SlotGroupBehavior::StartAngle(float radius) const {
    if (baseLink && windowSize > 0) {
        const float height = Sceneling()->PointToLocal(rayCasters.Last()->Sceneling()->Position()).y;
        // Puts tile 0 level with the last ray caster; the height must be less than the radius for
        // the arcsine to exist.
        if (std::abs(height) < radius) return std::asin(height / radius);
        engine::Log::Info("Base Rc position out of reel radius");
    }
    return -anglePerTileRad * (windowSize % 2 ? 1 : float(windowSize - 1) / 2);
}

// The stored value may equal the length; it wraps at the next call. The lower limit of 1 avoids a
// modulo by zero.
int SlotGroupBehavior::GetNextSymb() {
    const int length = std::max(symbOrder.Count(), 1), position = next % length;
    next = position + 1;
    return position;
}

void SlotGroupBehavior::GiveNextSymbol(int tile) {
    const int id = symbOrder[size_t(GetNextSymb())];
    slotSymbols[size_t(tile)]->SetIcon(sprites[size_t(id)], id);
    lastChanged = tile;
}

// Gives symbols to the tiles following lastChanged, up to the lead above the window. With 30
// tiles, topSector 2 and lastChanged 29, offset 27 is tile 29, so offset 28, tile 0, gets the next
// symbol. tempSectors keeps the last offset handled; the next call starts on it again to recognise
// lastChanged, and no tile is served twice within a turn.
void SlotGroupBehavior::WrapSymbolTape(float angle) {
    constexpr int Lead = 3; // tiles from the top of the window up that have their symbols
    bool isPastLastChanged = false;
    for (int offset = tempSectors; offset < TilesIn(angle) + Lead; ++offset) {
        const int tile = (topSector + offset) % tileCount;
        tempSectors = offset;
        if (isPastLastChanged) GiveNextSymbol(tile);
        isPastLastChanged = tile == lastChanged;
    }
}

// The tape must be wrapped before topSector moves, because its offsets count from the old top.
void SlotGroupBehavior::EndTurn(float angle) {
    WrapSymbolTape(angle);
    topSector = (topSector + TilesIn(angle)) % tileCount;
    tempSectors = 0;
}

void SlotGroupBehavior::ShowTurned(float angle) {
    TilesGroup->SetLocalEulerAngles({-float(topSector - windowSize + 1) * anglePerTileDeg - angle, 0, 0});
    // A canvas has no depth test that would hide the far side.
    for (const auto& tile : slotSymbols) tile->SetFacingViewer(tile->Sceneling()->Forward().z > 0.01f);
}

Ref<SlotSymbol> SlotGroupBehavior::TileAt(Vector3 point) const {
    const float height = Sceneling()->PointToLocal(point).y;
    for (const auto& tile : slotSymbols) {
        // A tilted tile looks shorter: size 100 with a forward z of 0.5 reaches 25 up and down. A
        // negative value can never match, so far tiles drop out, and a point in a gap finds
        // nothing.
        const float halfHeight = tileSizeY / 2 * tile->Sceneling()->Forward().z; // negative on the far side
        if (std::abs(Sceneling()->PointToLocal(tile->Sceneling()->Position()).y - height) < halfHeight) return tile;
    }
    return {};
}

bool SlotGroupBehavior::HasSymbolInAnyRayCaster(int id, List<Ref<SlotSymbol>>& found) const {
    found.Clear();
    for (const auto& cell : rayCasters)
        if (const auto tile = cell->GetSymbol(); tile && tile->IconID() == id) found.Add(tile);
    return !found.IsEmpty();
}

// The way is always forward. At 12 degrees a tile and a strip of 240, going from 5 to 8 takes 36,
// from 8 to 5 takes 204, and staying on 5 takes the full 240.
float SlotGroupBehavior::GetAngleToNextSymb(int target) const {
    return float(target - m_CurrOrderPosition) * anglePerTileDeg + (m_CurrOrderPosition < target ? 0 : StripAngle());
}

// A symbol on 3 of 20 strip positions gets 0.15. Each id on the strip must be an index into
// symbols.
List<float> SlotGroupBehavior::GetReelSymbHitPropabilities(const List<SlotIcon>& symbols) const {
    List<float> shares(symbols.size(), 0);
    for (const int id : symbOrder) shares[size_t(id)] += 1.0f / float(symbOrder.Count());
    return shares;
}

// One entry per strip position, with the rows wrapping past the end: on a strip of 20 with 3 rows,
// position 19 reads 19, 0, 1.
const List<Triple>& SlotGroupBehavior::CreateTriples() {
    triples.Clear();
    for (int position = 0; position < symbOrder.Count(); ++position) {
        Triple& triple = triples.Add({{}, position});
        for (int row = 0; row < rayCasters.Count(); ++row)
            triple.ordering.Add(symbOrder[size_t((position + row) % symbOrder.Count())]);
    }
    return triples;
}

// Needs a non-empty list from CreateTriples.
const Triple& SlotGroupBehavior::GetRandomTriple() const {
    return triples[size_t(engine::Random::Range(0, triples.Count()))];
}

// The first position given counts; later ones are ignored until a new spin sets the target again.
void SlotGroupBehavior::SetNextOrder(int position) {
    if (m_NextOrderPosition == NoPosition) m_NextOrderPosition = position;
}

// A target of NoPosition keeps the reel circling until SetNextOrder names one. In simulation
// simPos replaces the target.
void SlotGroupBehavior::NextRotateCylinderEase(const ReelMotion& motion, int target, Callback completion) {
    m_NextOrderPosition = simulate ? simPos : target;
    tS = StartRunlet(Rotate(motion, std::move(completion)));
}

// Whole strips bring the reel back to the same strip position, so m_CurrOrderPosition stays valid.
// A target that arrives mid-round takes effect when the round ends. The wind-up stays subtracted,
// so the next turn starts without a jump.
Runlet SlotGroupBehavior::RecurRotation(float seconds, float windUp) {
    while (m_NextOrderPosition == NoPosition) {
        co_await Animate(std::max(seconds, 0.1f), [&](float t) {
            WrapSymbolTape(StripAngle() * t);
            ShowTurned(StripAngle() * t - windUp);
        });
        EndTurn(StripAngle());
    }
}

// Takes the motion by value, since the coroutine outlives the call that started it.
Runlet SlotGroupBehavior::Rotate(ReelMotion motion, Callback completion) {
    const auto vary = [](float value, float spread) {
        const float by = std::clamp(spread, 0.0f, 0.2f);
        return std::max(value, 0.0f) * engine::Random::Range(1 - by, 1 + by);
    };
    const float windUp = std::clamp(motion.inAngle, 0.0f, 10.0f), overshoot = std::clamp(motion.outAngle, 0.0f, 10.0f);
    co_await engine::Seconds(vary(spinStartDelay, float(spinStartRandomize) / 100));
    co_await Animate(engine::Clamp01(motion.inTime), [&](float t) { ShowTurned(-windUp * t); }, motion.inEase);
    co_await RecurRotation(motion.mainTime, windUp);

    // Extra whole strips lengthen the spin without changing where it lands: 36 degrees plus 2
    // strips of 240 makes 516.
    const float angle =
        GetAngleToNextSymb(m_NextOrderPosition) + StripAngle() * float(std::max(spinSpeedMultiplier, 0));
    if (debugreel) engine::Log::Info("{0}, angleX : {1}", Sceneling()->Name(), angle);
    const auto turn = [&](float t) {
        const float turned = (windUp + angle + overshoot) * t - windUp;
        // The wind-up and the overshoot move only the picture. Limiting the angle here keeps the
        // tape from running past the target.
        WrapSymbolTape(std::clamp(turned, 0.0f, angle));
        ShowTurned(turned);
    };
    // Only the duration varies, such as 3.6 to 4.4 seconds for 4 with a spread of 0.1.
    co_await Animate(std::max(addRotateTime, 0.0f) + vary(motion.mainTime, motion.spread), turn, motion.mainEase);
    EndTurn(angle);

    co_await Animate(
        engine::Clamp01(motion.outTime), [&](float t) { ShowTurned(overshoot * (1 - t)); }, motion.outEase);
    // Updated before the completion runs, so a spin started from there measures from the new
    // position.
    m_CurrOrderPosition = m_NextOrderPosition;
    if (completion) completion();
}

}
