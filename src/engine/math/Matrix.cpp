#include "engine/math/Matrix.h"

namespace engine {

Matrix4 Matrix4::Pose(Vector3 p, Quaternion q, Vector3 s) {
    Matrix4 m;
    m.columns[0] = {q * Vector3{s.x, 0, 0}, 0};
    m.columns[1] = {q * Vector3{0, s.y, 0}, 0};
    m.columns[2] = {q * Vector3{0, 0, s.z}, 0};
    m.columns[3] = {p, 1};
    return m;
}

}
