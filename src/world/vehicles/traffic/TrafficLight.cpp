#include "engine/core/Describe.h"
#include "world/props/BreakableItem.h"
#include "world/vehicles/traffic/RoadGraph.h"

namespace App {

using engine::Ref;

/// The lights of a crossing. Both streets are green in turn: the one on which nobody comes not for long, and without
/// traffic on the other one for some time.
class SignalProgram {
public:
    static std::shared_ptr<SignalProgram> Of(const std::string& crossing) {
        static std::map<std::string, std::weak_ptr<SignalProgram>> programs;
        auto program = programs[crossing].lock();
        if (!program) programs[crossing] = program = std::make_shared<SignalProgram>();
        return program;
    }

    void NoteWaiter(bool isAcross) { m_LastWaiter[isAcross] = engine::Time::Now(); }
    Signal Show(bool isAcross) {
        constexpr double Amber = 1.5, Clear = 1; // seconds
        const double now = engine::Time::Now();
        if (!m_IsEnding && now - m_Since > LongestGreen()) {
            m_IsEnding = true;
            m_Since = now;
        } else if (m_IsEnding && now - m_Since > Amber + Clear) {
            m_IsEnding = false;
            m_IsAcross = !m_IsAcross;
            m_Since = now;
        }
        if (isAcross != m_IsAcross) return Signal::Red;
        return !m_IsEnding ? Signal::Green : now - m_Since < Amber ? Signal::Amber : Signal::Red;
    }

private:
    double LongestGreen() const {
        constexpr double Idle = 20, Busy = 8, Empty = 2.5; // seconds
        return !IsWaiting(!m_IsAcross) ? Idle : IsWaiting(m_IsAcross) ? Busy : Empty;
    }
    bool IsWaiting(bool isAcross) const {
        constexpr double Gap = 0.5; // seconds
        return engine::Time::Now() - m_LastWaiter[isAcross] < Gap;
    }

    std::array<double, 2> m_LastWaiter{-1, -1}; ///< game times, of both streets
    double m_Since = engine::Time::Now();       ///< game time
    bool m_IsAcross = false;                    ///< which street has its turn
    bool m_IsEnding = false;
};

/// Stands on the right of a lane, facing its traffic, and tells it when to enter the crossing. A felled one is dark,
/// and its lane gives way again.
class TrafficLight final : public engine::Component {
    ENGINE_TYPE(TrafficLight)
private:
    void OnObjectDisabled() override { Show(Signal::None); }
    void OnFrame(float) override {
        if (!m_BreakableItem) return;
        if (m_BreakableItem->IsBroken()) return Show(Signal::None);
        if (!m_Program) {
            m_Program = SignalProgram::Of(m_Crossing);
            FindLanes();
        }
        if (std::ranges::any_of(m_Lanes, [](const auto& lane) { return lane && lane->WaiterCount > 0; }))
            m_Program->NoteWaiter(m_IsAcross);
        Show(m_Program->Show(m_IsAcross));
    }

    void Show(Signal signal) {
        if (signal == m_Signal) return;
        m_Signal = signal;
        for (const auto& lane : m_Lanes)
            if (lane) lane->signal = signal;
        const Ref<engine::Sceneling> lamps[] = {m_Green, m_Amber, m_Red};
        for (int i = 0; i < 3; ++i)
            if (lamps[i]) lamps[i]->SetActive(i + 1 == int(signal));
    }

    /// Those that lead into the crossing from the lane beside it.
    void FindLanes() {
        constexpr float Reach = 12, Opposite = -0.7f; // metres, cosine
        engine::List<Ref<RoadSegment>> segments;
        FindRoadSegments(Sceneling()->Position(), Reach, segments);
        for (const auto& segment : segments) {
            for (const auto& lane : segment->road->routes) {
                const bool isBeside = lane->GetEndSegment() == segment &&
                                      Distance(lane->GetEndPosition(), Sceneling()->Position()) < Reach;
                const auto heading = lane->GetRotation(segment) * engine::Vector3::Forward;
                if (!isBeside || Dot(heading, Sceneling()->Forward()) > Opposite) continue;
                for (int i = 0; i < lane->GetNextRouteCount(); ++i) m_Lanes.AddUnique(lane->GetNextRoute(i));
            }
        }
    }

    Ref<BreakableItem> m_BreakableItem;
    Ref<engine::Sceneling> m_Green, m_Amber, m_Red; ///< its lamps
    std::string m_Crossing;                         ///< its lights have the same one
    bool m_IsAcross = false;                        ///< of its two streets
    std::shared_ptr<SignalProgram> m_Program;
    engine::List<Ref<TrafficRoute>> m_Lanes;
    Signal m_Signal = Signal::None;
};

}

ENGINE_DESCRIBE(App::TrafficLight) {
    ENGINE_FIELD(m_BreakableItem);
    ENGINE_FIELD(m_Green);
    ENGINE_FIELD(m_Amber);
    ENGINE_FIELD(m_Red);
    ENGINE_FIELD(m_Crossing);
    ENGINE_FIELD(m_IsAcross);
}
