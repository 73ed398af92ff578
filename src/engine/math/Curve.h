#pragma once

namespace engine {

template <class T>
struct CustomValue;

struct CurveKey {
    float time = 0, value = 0;
    float in = 0, out = 0; ///< incoming and outgoing tangents; an infinite one makes a step
};

/// What a curve does before its first and after its last key.
enum class CurveWrap : uint8_t { Hold, Loop, PingPong };

/// A value over time, drawn by hand. An empty one gives 0.
/// Content writes keys as rows [time, value] for a smooth line through the points or [time, value, in, out], with null
/// for an infinite slope, and a wrap mode before or behind the keys: ["PingPong", [0, 1], [2, 5, 0, 0], "Loop"].
class Curve {
public:
    Curve() = default;
    Curve(std::vector<CurveKey> keys, CurveWrap before = CurveWrap::Hold, CurveWrap after = CurveWrap::Hold);
    /// Computes smooth tangents through the points; two points make a straight line.
    static Curve Through(std::vector<CurveKey> points);

    float At(float time) const;
    const std::vector<CurveKey>& Keys() const { return m_Keys; }
    bool IsEmpty() const { return m_Keys.empty(); }
    float EndTime() const { return m_Keys.empty() ? 0 : m_Keys.back().time; }

private:
    friend CustomValue<Curve>;
    std::vector<CurveKey> m_Keys; ///< by time
    CurveWrap m_Before = CurveWrap::Hold, m_After = CurveWrap::Hold;
};

template <>
struct CustomValue<Curve> {
    static constexpr const char* name = "curve";
    static std::string ToText(const Curve& curve);
    static void FromText(Curve& curve, std::string_view json);
};

}
