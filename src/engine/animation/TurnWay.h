#pragma once
#include "engine/math/Math.h"
#include "engine/math/Rotation.h"

namespace engine {

/// The way from one rotation to another that may move meanwhile. It begins in the shorter direction and keeps it:
/// otherwise it would leap to the other side once the two are half a turn apart.
class TurnWay {
public:
    explicit TurnWay(Quaternion from = {}) : m_From(from), m_To(from) {}
    /// So much of the way to where it leads now, and at most so many degrees from its beginning.
    Quaternion At(float share, Quaternion to, float maxDegrees = 360) {
        m_To = Times(Dot(m_To, to) < 0 ? -1 : 1, to);
        const float cosine = Dot(m_From, m_To);
        if (std::abs(cosine) > 0.9995f) return Lerp(m_From, m_To, share);
        const float half = std::acos(cosine), sine = std::sin(half);
        share = std::min(share, maxDegrees / (2 * half * ToDegrees));
        const Quaternion a = Times(std::sin((1 - share) * half) / sine, m_From),
                         b = Times(std::sin(share * half) / sine, m_To);
        return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w};
    }

private:
    static float Dot(Quaternion a, Quaternion b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
    static Quaternion Times(float by, Quaternion q) { return {by * q.x, by * q.y, by * q.z, by * q.w}; }

    Quaternion m_From, m_To;
};

}
