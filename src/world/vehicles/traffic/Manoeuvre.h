#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/scene/Layers.h"

namespace engine {
class Sceneling;
}

namespace App {

/// How a car gets to a place near by: forwards and backwards, past everything solid, and neither over an edge nor into
/// water. The search for it takes several physics steps.
class Manoeuvre {
public:
    /// Lengths in metres, seen from the middle of its rear axle.
    struct Car {
        engine::Ref<engine::Sceneling> root;
        engine::LayerMask obstacles;
        float rearAxle = 0; ///< in the car's frame
        float nose = 0, tail = 0, halfWidth = 0;
        float turningRadius = 0;
    };
    struct Goal {
        engine::Vector3 position;
        float yaw = 0;              ///< degrees
        float reach = 0, slack = 0; ///< metres and degrees that it may be missed by
    };
    enum class State { None, Searching, Ready, Impossible };

    void Start(const Car& car, const Goal& goal);
    void Clear();
    /// Searches on for one physics step.
    void Update();
    State CurrentState() const { return m_State; }

    /// -1..1, once it is ready. `isReverse` says which way to drive; false when it is done.
    bool Steer(float& steering, bool& isReverse);
    /// Whether something has come into the way since.
    bool IsBlocked() const;
    static bool HasRoom(const Car& car, engine::Vector3 position, float yaw);

private:
    struct Pose {
        engine::Vector3 position; ///< of the rear axle
        float yaw = 0;            ///< degrees
        bool isReverse = false;   ///< the car backs up to get here
    };
    struct Node {
        Pose pose;
        float cost = 0;
        int previous = -1, turn = 0;
    };
    struct Open {
        float estimate = 0;
        int node = 0;
    };

    Pose CarPose() const;
    /// Whoever stands close ahead, on foot or on a board, would be pushed along.
    bool IsSomebodyClose(bool isReverse) const;
    static uint32_t Cell(const Pose& pose);
    float Estimate(const Pose& pose) const;
    void Expand(int index);
    /// One step on from a pose, while everything on the way there is free.
    std::optional<Pose> Advance(const Node& from, bool isReverse, int turn) const;
    /// Puts the pose on the ground; false when there is no room, no ground or water.
    bool Settle(Pose& pose, float margin) const;
    void Finish(int last);

    Car m_Car;
    Goal m_Goal;
    State m_State = State::None;
    std::vector<Node> m_Nodes;
    std::vector<Open> m_Open; ///< a heap
    std::unordered_set<uint32_t> m_Closed;
    engine::List<Pose> m_Way;
    int m_Next = 0;
};

}
