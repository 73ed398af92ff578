/*
 * Steps the enabled obstacles and decides for each whether it is a hole in the navigation meshes
 * or a moving bump for the crowd. OnObjectEnabled and OnObjectDisabled keep s_Obstacles, the list
 * that StepAll goes through. Step compares the pose with an anchor, then calls Cut or Close, which
 * pass the hole to NavWorld under the obstacle's id. One that ends the step uncut adds circles to
 * bumps instead.
 */
#include "engine/navigation/NavObstacle.h"
#include "engine/loop/Time.h"
#include "engine/navigation/NavCrowd.h"

namespace engine {

namespace {
std::vector<NavObstacle*> s_Obstacles;
}

NavObstacle::~NavObstacle() { OnObjectDisabled(); }

void NavObstacle::OnObjectEnabled() {
    static int lastId = 0;
    // The id is kept over disabling and enabling, and 0 means that there is none yet.
    if (m_Id == 0) m_Id = ++lastId;
    m_IsIn = true;
    m_Anchor = m_Last = Sceneling()->Position();
    m_AnchorRotation = Sceneling()->Rotation();
    m_StillFor = m_TimeToStationary; // starts as stationary
    s_Obstacles.push_back(this);
}

void NavObstacle::OnObjectDisabled() {
    // Disabling, marking as destroyed and the destructor all lead here, so just the first of them
    // does the work.
    if (!std::exchange(m_IsIn, false)) return;
    Close();
    std::erase(s_Obstacles, this);
}

void NavObstacle::SetShape(NavShape shape, Vector3 center, Vector3 size) {
    m_Shape = shape;
    m_Center = center;
    m_Size = size;
    Close();
}

void NavObstacle::Close() {
    if (std::exchange(m_IsCut, false)) NavWorld::SetCut(m_Id, nullptr);
}

void NavObstacle::Cut() {
    m_IsCut = true;
    const Matrix4 pose = Sceneling()->ToWorld() * Matrix4::Pose(m_Center, Quaternion::Identity);
    NavCut cut{m_Shape == NavShape::Cylinder, pose.Inverse(), m_Size, Bounds::Around({}, m_Size).Transformed(pose)};
    if (cut.isRound) {
        const Vector3 scale = Sceneling()->Scale();
        // A cylinder stays round: a diameter of 1 under scale (2, 1, 3) becomes 3 in both flat
        // directions.
        cut.size = {m_Size.x * std::max(std::abs(scale.x), std::abs(scale.z)), m_Size.y * std::abs(scale.y), 0};
        cut.bounds = Bounds::Around(pose.Translation(), {cut.size.x, cut.size.y, cut.size.x});
    }
    NavWorld::SetCut(m_Id, &cut);
}

void NavObstacle::Step(float seconds, std::vector<NavDynamicObstacle>& bumps) {
    constexpr float CreepSpeed = 2, CreepStep = 0.3f; // metres per second, metres
    const Vector3 position = Sceneling()->Position();
    const Quaternion rotation = Sceneling()->Rotation();
    const Vector3 velocity = seconds > 0 ? (position - std::exchange(m_Last, position)) / seconds : Vector3();
    // An obstacle that an agent pushes stays carved, or the path would lead through it.
    const bool isCreeping = m_IsCut && velocity.Length() < CreepSpeed;
    // With a threshold of 0.1, a cut one that creeps is cut anew only after 0.3 metres.
    const float threshold = isCreeping ? std::max(m_MoveThreshold, CreepStep) : m_MoveThreshold;
    const bool hasMoved = Distance(position, m_Anchor) > threshold || Angle(rotation, m_AnchorRotation) > 10;
    if (hasMoved) {
        m_Anchor = position;
        m_AnchorRotation = rotation;
        // A creeping one keeps its time, so its hole is cut anew at the new place instead of being
        // closed.
        if (!isCreeping) m_StillFor = 0;
    } else {
        m_StillFor += seconds;
    }
    const bool wantsCut = m_Carves && (!m_OnlyStationary || m_StillFor >= m_TimeToStationary);
    if (!wantsCut)
        Close();
    else if (!m_IsCut || hasMoved)
        Cut();

    if (m_IsCut) return;
    // A long one counts as a row of circles.
    const Vector3 scale = Sceneling()->Scale(),
                  size{std::abs(m_Size.x * scale.x), std::abs(m_Size.y * scale.y), std::abs(m_Size.z * scale.z)};
    const bool isWide = size.x > size.z;
    const float width = std::max(0.1f, std::min(size.x, size.z)), length = std::max(size.x, size.z);
    const int count = std::clamp(int(std::ceil(length / width)), 1, 8);
    const Vector3 middle = Sceneling()->PointToWorld(m_Center),
                  along = isWide ? Sceneling()->Right() : Sceneling()->Forward();
    for (int i = 0; i < count; ++i) {
        // A box of 5 by 1 metres gives five circles of radius 0.5, with their offsets running from
        // -2 to 2.
        const float at = count > 1 ? (length - width) * (float(i) / (count - 1) - 0.5f) : 0;
        bumps.push_back({middle + along * at - Vector3::Up * (size.y / 2), velocity, width / 2});
    }
}

void NavObstacle::StepAll(float seconds, std::vector<NavDynamicObstacle>& bumps) {
    // What has been cut out stands still as a rule, so each of those is looked at in every fourth step.
    constexpr size_t Interval = 4;
    // Cut ones take turns by index and frame. Their step gets four times the seconds, since m_Last
    // is then four steps old.
    const auto turn = size_t(Time::Frame());
    for (size_t i = 0; i < s_Obstacles.size(); ++i) {
        if (!s_Obstacles[i]->m_IsCut)
            s_Obstacles[i]->Step(seconds, bumps);
        else if ((i + turn) % Interval == 0)
            s_Obstacles[i]->Step(seconds * Interval, bumps);
    }
}

}

ENGINE_DESCRIBE_ENUM(engine::NavShape) { type.values = {{"Box", 0}, {"Cylinder", 1}}; }

ENGINE_DESCRIBE(engine::NavObstacle) {
    using engine::NavObstacle;
    ENGINE_FIELD(m_Shape);
    ENGINE_FIELD(m_Center);
    ENGINE_FIELD(m_Size);
    ENGINE_FIELD(m_Carves);
    ENGINE_FIELD(m_OnlyStationary);
    ENGINE_FIELD(m_MoveThreshold);
    ENGINE_FIELD(m_TimeToStationary);
}
