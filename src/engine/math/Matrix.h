#pragma once
#include "engine/math/Rotation.h"

namespace engine {

/// Column-major, for column vectors: world = matrix * local.
struct Matrix4 {
    Vector4 columns[4]{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    static Matrix4 Pose(Vector3 position, Quaternion rotation, Vector3 scale = Vector3::One);
    /// View space looks along -z; depth runs from -1 to 1 and is converted at the device.
    static Matrix4 View(Vector3 position, Quaternion rotation);
    static Matrix4 Perspective(float verticalDegrees, float aspect, float near, float far);
    static Matrix4 Orthographic(float left, float right, float bottom, float top, float near, float far);

    Vector3 Point(Vector3 p) const {
        return (columns[0] * p.x + columns[1] * p.y + columns[2] * p.z + columns[3]).XYZ();
    }
    Vector3 Direction(Vector3 d) const { return (columns[0] * d.x + columns[1] * d.y + columns[2] * d.z).XYZ(); }
    /// With the perspective divide.
    Vector3 Project(Vector3 p) const {
        const Vector4 r = *this * Vector4(p, 1);
        return r.w != 0 ? r.XYZ() / r.w : r.XYZ();
    }
    Vector3 Translation() const { return columns[3].XYZ(); }
    /// Axes collapsed by a zero scale stay collapsed: the result is always finite.
    Matrix4 Inverse() const;
    Matrix4 Transposed() const;

    friend Vector4 operator*(const Matrix4& m, Vector4 v) {
        return m.columns[0] * v.x + m.columns[1] * v.y + m.columns[2] * v.z + m.columns[3] * v.w;
    }
    friend Matrix4 operator*(const Matrix4& a, const Matrix4& b) {
        Matrix4 result;
        for (int i = 0; i < 4; ++i) result.columns[i] = a * b.columns[i];
        return result;
    }
    friend bool operator==(const Matrix4&, const Matrix4&) = default;
};

}
