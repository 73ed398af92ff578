#include "engine/math/Curve.h"
#include "engine/core/Error.h"
#include "engine/math/Authored.h"
#include "engine/math/Math.h"

namespace engine {
namespace {

constexpr const char* WrapNames[] = {"Hold", "Loop", "PingPong"};

CurveWrap WrapOf(const std::string& word) {
    for (int i = 0; i < 3; ++i) if (word == WrapNames[i]) return CurveWrap(i);
    Raise("'" + word + "' is no way to go on: Hold, Loop or PingPong");
}

}

Curve::Curve(std::vector<CurveKey> keys, CurveWrap before, CurveWrap after) : m_Keys(std::move(keys)), m_Before(before), m_After(after) {
    std::stable_sort(m_Keys.begin(), m_Keys.end(), [](const CurveKey& a, const CurveKey& b) { return a.time < b.time; });
}

Curve Curve::Through(std::vector<CurveKey> points) {
    Curve curve(std::move(points));
    auto& keys = curve.m_Keys;
    for (size_t i = 0; i < keys.size(); ++i) {
        const CurveKey &before = keys[i ? i - 1 : 0], &after = keys[std::min(i + 1, keys.size() - 1)];
        const float length = after.time - before.time;
        keys[i].in = keys[i].out = length > 0 ? (after.value - before.value) / length : 0;
    }
    return curve;
}

float Curve::At(float time) const {
    if (m_Keys.empty()) return 0;
    const CurveKey &first = m_Keys.front(), &last = m_Keys.back();
    if (!(time >= first.time && time <= last.time)) {
        const bool isBefore = !(time > last.time);
        const CurveWrap wrap = isBefore ? m_Before : m_After;
        const float length = last.time - first.time;
        if (wrap == CurveWrap::Hold || !(length > 0) || !std::isfinite(time)) return isBefore ? first.value : last.value;
        time = first.time + (wrap == CurveWrap::Loop ? Repeat(time - first.time, length) : PingPong(time - first.time, length));
    }
    const auto next = std::upper_bound(m_Keys.begin(), m_Keys.end(), time, [](float t, const CurveKey& key) { return t < key.time; });
    if (next == m_Keys.end()) return last.value;
    if (next == m_Keys.begin()) return first.value;
    const CurveKey &a = next[-1], &b = *next;
    if (!std::isfinite(a.out) || !std::isfinite(b.in)) return a.value;
    const float length = b.time - a.time, t = (time - a.time) / length, rest = 1 - t;
    return a.value * (1 + 2 * t) * rest * rest + b.value * (3 - 2 * t) * t * t + length * t * rest * (a.out * rest - b.in * t);
}

std::string CustomValue<Curve>::ToText(const Curve& curve) {
    std::vector<detail::Row> rows;
    if (curve.m_Before != CurveWrap::Hold) rows.push_back({WrapNames[int(curve.m_Before)]});
    for (const CurveKey& key : curve.m_Keys) rows.push_back({{}, {key.time, key.value, key.in, key.out}});
    if (curve.m_After != CurveWrap::Hold) rows.push_back({WrapNames[int(curve.m_After)]});
    return detail::WriteRows(rows);
}

void CustomValue<Curve>::FromText(Curve& curve, std::string_view json) {
    std::vector<CurveKey> keys;
    CurveWrap before = CurveWrap::Hold, after = CurveWrap::Hold;
    bool isSmooth = false;
    for (const detail::Row& row : detail::ReadRows(json)) {
        if (!row.word.empty()) { (keys.empty() ? before : after) = WrapOf(row.word); continue; }
        const auto& n = row.numbers;
        if ((n.size() != 2 && n.size() != 4) || !std::isfinite(n[0]) || !std::isfinite(n[1])) Raise("a key is [time, value] or [time, value, in, out]");
        if (!keys.empty() && isSmooth != (n.size() == 2)) Raise("either all keys of a curve have slopes or none");
        isSmooth = n.size() == 2;
        keys.push_back(isSmooth ? CurveKey{n[0], n[1]} : CurveKey{n[0], n[1], n[2], n[3]});
    }
    curve = isSmooth ? Curve::Through(std::move(keys)) : Curve(std::move(keys));
    curve.m_Before = before, curve.m_After = after;
}

}
