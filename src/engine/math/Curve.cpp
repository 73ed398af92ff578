/*
 * Evaluates curves through keys sorted by time and converts them to and from JSON text. At() first
 * brings a time outside the keys back into their range by the wrap mode, then blends the two keys
 * around it with a cubic. Slopes are either given with the keys or computed by Through().
 */
#include "engine/math/Curve.h"
#include "engine/core/Json.h"
#include "engine/math/Math.h"

namespace engine {
namespace {

// Indexed by CurveWrap, so the order must match the enum; WrapOf() also has the count in its loop.
constexpr const char* WrapNames[] = {"Hold", "Loop", "PingPong"};

CurveWrap WrapOf(Json word) {
    for (int i = 0; i < 3; ++i)
        if (word.Text() == WrapNames[i]) return CurveWrap(i);
    word.Fail("a curve goes on by Hold, Loop or PingPong");
}

}

Curve::Curve(std::vector<CurveKey> keys, CurveWrap before, CurveWrap after)
    : m_Keys(std::move(keys)), m_Before(before), m_After(after) {
    // At() searches by time and needs this order. Being stable, it keeps keys of equal time as
    // given, which makes a jump: with values 2 and then 5 at time 1, At(1) gives 5.
    std::stable_sort(m_Keys.begin(), m_Keys.end(),
                     [](const CurveKey& a, const CurveKey& b) { return a.time < b.time; });
}

// Each slope is that of the line between a key's two neighbours; the end keys stand in for their
// own missing neighbour. Points (0, 0), (1, 2), (4, 2) get slopes 2, 0.5 and 0. Slopes passed in
// are overwritten.
Curve Curve::Through(std::vector<CurveKey> points) {
    Curve curve(std::move(points));
    auto& keys = curve.m_Keys;
    for (size_t i = 0; i < keys.size(); ++i) {
        const CurveKey &before = keys[i ? i - 1 : 0], &after = keys[std::min(i + 1, keys.size() - 1)];
        const float length = after.time - before.time;
        // The length is zero for a single key or for neighbours at one time.
        keys[i].in = keys[i].out = length > 0 ? (after.value - before.value) / length : 0;
    }
    return curve;
}

float Curve::At(float time) const {
    if (m_Keys.empty()) return 0;
    const CurveKey &first = m_Keys.front(), &last = m_Keys.back();
    // Negated so that NaN enters this branch too; it then counts as before and gives the first
    // value.
    if (!(time >= first.time && time <= last.time)) {
        const bool isBefore = !(time > last.time);
        const CurveWrap wrap = isBefore ? m_Before : m_After;
        const float length = last.time - first.time;
        // Wrapping needs a finite time and a range longer than zero, so otherwise the nearer end
        // is held.
        if (wrap == CurveWrap::Hold || !(length > 0) || !std::isfinite(time))
            return isBefore ? first.value : last.value;
        // Wraps the distance from the first key, not the time itself: with keys from 1 to 3, time
        // 4.5 is wrapped as 3.5 over a length of 2, then moved back by 1.
        time = first.time +
               (wrap == CurveWrap::Loop ? Repeat(time - first.time, length) : PingPong(time - first.time, length));
    }
    const auto next =
        std::upper_bound(m_Keys.begin(), m_Keys.end(), time, [](float t, const CurveKey& key) { return t < key.time; });
    // Reached at exactly the last key's time. This and the next line also catch rounding in the
    // wrapped time and make sure that both neighbours exist.
    if (next == m_Keys.end()) return last.value;
    if (next == m_Keys.begin()) return first.value;
    const CurveKey &a = next[-1], &b = *next;
    // Holds the earlier value until the next key. In the formula below, an infinite slope times
    // zero would give NaN.
    if (!std::isfinite(a.out) || !std::isfinite(b.in)) return a.value;
    const float length = b.time - a.time, t = (time - a.time) / length, rest = 1 - t;
    // A cubic Hermite blend; slopes are per unit of time, hence the factor length. From (0, 0) to
    // (2, 5) with flat slopes, time 0.5 gives t = 0.25 and about 0.78, where a straight line would
    // give 1.25.
    return a.value * (1 + 2 * t) * rest * rest + b.value * (3 - 2 * t) * t * t +
           length * t * rest * (a.out * rest - b.in * t);
}

std::string CustomValue<Curve>::ToText(const Curve& curve) {
    JsonWriter json;
    json.BeginList();
    // Hold is left out because FromText starts from it.
    if (curve.m_Before != CurveWrap::Hold) json.Text(WrapNames[int(curve.m_Before)]);
    for (const CurveKey& key : curve.m_Keys) {
        json.BeginList();
        // Slopes are written even if Through() computed them, so reading takes them as given and
        // does not compute them again.
        for (float number : {key.time, key.value, key.in, key.out})
            if (std::isfinite(number))
                json.Float(number);
            else
                json.Null();
        json.EndList();
    }
    if (curve.m_After != CurveWrap::Hold) json.Text(WrapNames[int(curve.m_After)]);
    json.EndList();
    return json.Take();
}

void CustomValue<Curve>::FromText(Curve& curve, std::string_view json) {
    const JsonDocument document{std::string(json)};
    if (!document.Root().IsList()) document.Root().Fail("a curve is a list of keys");
    std::vector<CurveKey> keys;
    CurveWrap before = CurveWrap::Hold, after = CurveWrap::Hold;
    bool isSmooth = false;
    for (Json row : document.Root()) {
        if (row.IsText()) {
            (keys.empty() ? before : after) = WrapOf(row);
            continue;
        }
        if (row.Count() != 2 && row.Count() != 4) row.Fail("a key is [time, value] or [time, value, in, out]");
        // The first key decides whether the curve is smooth, and the others must agree.
        if (!keys.empty() && isSmooth != (row.Count() == 2)) row.Fail("either all keys of a curve have slopes or none");
        isSmooth = row.Count() == 2;
        const auto slope = [&](int i) { return row[i].Is() == Json::Kind::Null ? INFINITY : row[i].Float(); };
        keys.push_back({row[0].Float(), row[1].Float(), slope(2), slope(3)});
    }
    // Assigned only after all rows are read. For a smooth curve Through() replaces whatever slopes
    // the rows gave.
    curve = isSmooth ? Curve::Through(std::move(keys)) : Curve(std::move(keys));
    curve.m_Before = before, curve.m_After = after;
}

}
