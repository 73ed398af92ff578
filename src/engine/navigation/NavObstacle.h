#pragma once
#include "engine/scene/Component.h"

namespace engine {

struct NavDynamicObstacle;

enum class NavShape : uint8_t { Box, Cylinder };

/// An obstacle for agents. Carving cuts it out of the navigation mesh, so that paths lead round it; without carving, or
/// while it moves, agents only avoid it locally.
class NavObstacle final : public Builtin {
    ENGINE_TYPE(NavObstacle)
public:
    ~NavObstacle() override;

    void SetShape(NavShape shape, Vector3 center, Vector3 size);
    Vector3 Size() const { return m_Size; }
    Vector3 Center() const { return m_Center; }
    bool IsCarving() const { return m_Carves; }
    void SetCarving(bool carves) { m_Carves = carves; }
    bool IsCarvingOnlyStationary() const { return m_OnlyStationary; }
    void SetCarvingOnlyStationary(bool isOn) { m_OnlyStationary = isOn; }
    void SetMoveThreshold(float metres) { m_MoveThreshold = metres; }
    void SetTimeToStationary(float seconds) { m_TimeToStationary = seconds; }

    static void StepAll(float seconds, std::vector<NavDynamicObstacle>& bumps);

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override { OnObjectDisabled(); }
    void Step(float seconds, std::vector<NavDynamicObstacle>& bumps);
    void Cut();
    void Close();

    NavShape m_Shape = NavShape::Box;
    Vector3 m_Center;
    Vector3 m_Size = Vector3::One; ///< full extents; a cylinder's diameter and height
    bool m_Carves = false;
    bool m_OnlyStationary = true;
    float m_MoveThreshold = 0.1f;    ///< metres it may move before it is carved again
    float m_TimeToStationary = 0.5f; ///< seconds

    bool m_IsIn = false, m_IsCut = false;
    int m_Id = 0;
    Vector3 m_Anchor, m_Last;
    Quaternion m_AnchorRotation;
    float m_StillFor = 0;
};

}
