#include "engine/math/Math.h"

namespace engine {
namespace {

using Row3 = std::array<double, 3>;

Row3 CrossOf(const Row3& a, const Row3& b) {
    return {a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]};
}
double DotOf(const Row3& a, const Row3& b) { return a[0] * b[0] + a[1] * b[1] + a[2] * b[2]; }

/// The rows of the inverse of three columns; false when they are not independent.
bool Invert(const Row3 (&columns)[3], Row3 (&rows)[3], double least) {
    rows[0] = CrossOf(columns[1], columns[2]), rows[1] = CrossOf(columns[2], columns[0]),
    rows[2] = CrossOf(columns[0], columns[1]);
    const double determinant = DotOf(columns[0], rows[0]);
    if (!(std::abs(determinant) > least)) return false;
    for (Row3& row : rows)
        for (double& v : row) v /= determinant;
    return true;
}

/// Of projections.
Matrix4 GeneralInverse(const Matrix4& matrix) {
    double m[4][8] = {};
    for (int row = 0; row < 4; ++row) {
        for (int column = 0; column < 4; ++column) m[row][column] = (&matrix.columns[column].x)[row];
        m[row][4 + row] = 1;
    }
    for (int i = 0; i < 4; ++i) {
        int pivot = i;
        for (int row = i + 1; row < 4; ++row)
            if (std::abs(m[row][i]) > std::abs(m[pivot][i])) pivot = row;
        if (std::abs(m[pivot][i]) < 1e-30)
            return Matrix4{.columns = {{0, 0, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0}}};
        std::swap(m[i], m[pivot]);
        for (double& v : m[i])
            if (&v != &m[i][i]) v /= m[i][i];
        m[i][i] = 1;
        for (int row = 0; row < 4; ++row) {
            if (row == i) continue;
            const double factor = m[row][i];
            for (int column = 0; column < 8; ++column) m[row][column] -= factor * m[i][column];
        }
    }
    Matrix4 result;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column) (&result.columns[column].x)[row] = float(m[row][4 + column]);
    return result;
}

}

Matrix4 Matrix4::Pose(Vector3 p, Quaternion q, Vector3 s) {
    Matrix4 m;
    m.columns[0] = {q * Vector3{s.x, 0, 0}, 0};
    m.columns[1] = {q * Vector3{0, s.y, 0}, 0};
    m.columns[2] = {q * Vector3{0, 0, s.z}, 0};
    m.columns[3] = {p, 1};
    return m;
}

Matrix4 Matrix4::View(Vector3 position, Quaternion rotation) {
    const Quaternion back = rotation.Normalized().Inverse();
    Matrix4 m = Pose(back * -position, back);
    for (Vector4& column : m.columns) column.z = -column.z;
    return m;
}

Matrix4 Matrix4::Perspective(float verticalDegrees, float aspect, float near, float far) {
    const float height = 1 / std::tan(Clamp(verticalDegrees, 0.001f, 179.9f) * ToRadians / 2), depth = near - far;
    Matrix4 m;
    m.columns[0] = {height / std::max(aspect, 1e-6f), 0, 0, 0}; // a window may have zero width
    m.columns[1] = {0, height, 0, 0};
    m.columns[2] = {0, 0, (far + near) / depth, -1};
    m.columns[3] = {0, 0, 2 * far * near / depth, 0};
    return m;
}

Matrix4 Matrix4::Orthographic(float left, float right, float bottom, float top, float near, float far) {
    Matrix4 m;
    m.columns[0].x = 2 / (right - left);
    m.columns[1].y = 2 / (top - bottom);
    m.columns[2].z = 2 / (near - far);
    m.columns[3] = {-(right + left) / (right - left), -(top + bottom) / (top - bottom), (far + near) / (near - far), 1};
    return m;
}

Matrix4 Matrix4::Inverse() const {
    if (columns[0].w != 0 || columns[1].w != 0 || columns[2].w != 0 || columns[3].w != 1) return GeneralInverse(*this);

    // Columns of length 1 first, so that small scales are told from flat ones.
    Row3 unit[3], rows[3];
    double length[3];
    for (int i = 0; i < 3; ++i) {
        unit[i] = {columns[i].x, columns[i].y, columns[i].z};
        length[i] = std::sqrt(DotOf(unit[i], unit[i]));
        if (length[i] > 1e-20)
            for (double& v : unit[i]) v /= length[i];
        else
            unit[i] = {}, length[i] = INFINITY;
    }
    if (!Invert(unit, rows, 1e-6)) {
        // Flat: the least-squares inverse, in which lost directions stay 0.
        Row3 squares[3], inverse[3];
        for (int i = 0; i < 3; ++i)
            for (int j = 0; j < 3; ++j) squares[i][j] = DotOf(unit[i], unit[j]) + (i == j ? 1e-7 : 0);
        Invert(squares, inverse, 0);
        for (int i = 0; i < 3; ++i)
            for (int j = 0; j < 3; ++j)
                rows[i][j] = inverse[i][0] * unit[0][j] + inverse[i][1] * unit[1][j] + inverse[i][2] * unit[2][j];
    }
    Matrix4 m;
    for (int i = 0; i < 3; ++i) {
        for (int j = 0; j < 3; ++j) (&m.columns[j].x)[i] = float(rows[i][j] / length[i]);
        (&m.columns[3].x)[i] = float(-DotOf(rows[i], {columns[3].x, columns[3].y, columns[3].z}) / length[i]);
    }
    return m;
}

Matrix4 Matrix4::Transposed() const {
    Matrix4 m;
    for (int i = 0; i < 4; ++i)
        for (int j = 0; j < 4; ++j) (&m.columns[i].x)[j] = (&columns[j].x)[i];
    return m;
}

}
