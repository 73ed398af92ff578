/*
 * Polls the lanes beyond a crossing and switches one of three lamp objects by whether any of them
 * can be entered. The lanes come from the road graph: those that end near the light and face it
 * are found first, and the lanes that follow them are kept. The lamp shown last is kept as well,
 * since amber depends on it.
 */
#include "engine/core/Describe.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/props/BreakableItem.h"
#include "world/vehicles/traffic/RoadGraph.h"

namespace App {

using engine::Ref;

/// Stands on the right of a lane, facing its traffic, and shows it whether it may enter the crossing. A felled one is
/// dark.
class TrafficLight final : public engine::Component {
    ENGINE_TYPE(TrafficLight)
    enum class Lamp { None, Green, Amber, Red };

    void OnObjectDisabled() override { Show(Lamp::None); }
    void OnFrame(float) override {
        constexpr float Interval = 0.25f, Warning = 1; // seconds
        // Stands before the timer so that a felled light goes dark on the next frame instead of
        // waiting out a poll.
        if (m_BreakableItem && m_BreakableItem->IsBroken()) return Show(Lamp::None);
        if (m_Timer.InProgress()) return;
        // While the list is empty each poll searches again, and the light shows red.
        if (m_Lanes.IsEmpty()) FindLanes();
        const bool isOpen = std::ranges::any_of(m_Lanes, [](const auto& lane) { return lane && lane->CanEnter(); });
        // Amber can only follow green. Green with all lanes shut gives amber for 1 s; the next
        // poll then finds amber, so it shows green or red.
        const bool isClosing = !isOpen && m_Lamp == Lamp::Green;
        m_Timer.Run(isClosing ? Warning : Interval);
        Show(isOpen ? Lamp::Green : isClosing ? Lamp::Amber : Lamp::Red);
    }

    void Show(Lamp lamp) {
        if (std::exchange(m_Lamp, lamp) == lamp) return;
        // In the order of Lamp after None, so index 0 is Green, which is 1. None matches no index
        // and switches all off.
        const Ref<engine::Sceneling> lamps[] = {m_Green, m_Amber, m_Red};
        for (int i = 0; i < 3; ++i)
            if (lamps[i]) lamps[i]->SetActive(i + 1 == int(lamp));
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
                // A lane that runs straight at the light gives -1 and stays; one that crosses its
                // view gives 0 and is skipped.
                if (!isBeside || Dot(heading, Sceneling()->Forward()) > Opposite) continue;
                for (int i = 0; i < lane->GetNextRouteCount(); ++i) m_Lanes.AddUnique(lane->GetNextRoute(i));
            }
        }
    }

    Ref<BreakableItem> m_BreakableItem;
    Ref<engine::Sceneling> m_Green, m_Amber, m_Red;
    engine::List<Ref<TrafficRoute>> m_Lanes;
    DurationTimer m_Timer;
    Lamp m_Lamp = Lamp::None;
};

}

ENGINE_DESCRIBE(App::TrafficLight) {
    ENGINE_FIELD(m_BreakableItem);
    ENGINE_FIELD(m_Green);
    ENGINE_FIELD(m_Amber);
    ENGINE_FIELD(m_Red);
}
