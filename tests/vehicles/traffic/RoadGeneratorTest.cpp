/*
 * Builds road networks from their JSON descriptions in an empty scene and checks the lanes that
 * come out. The stored graphs must match what the generator writes now, lanes must join and be
 * reachable, and the waiting rules at crossings must neither let cars meet nor block one another.
 * Most checks walk from lane to lane through the next routes, starting from the list that LanesOf
 * collects below the generated manager. Faulty descriptions must fail with an error that names the
 * road.
 */
#include "world/population/roads/RoadGenerator.h"
#include "engine/scene/Scene.h"
#include "support/Steps.h"
#include "world/vehicles/traffic/RoadGraph.h"
#include "world/vehicles/traffic/TrafficManager.h"

using namespace App;
using engine::Ref;

namespace {

struct RoadGenerator : testing::Test {
    RoadGenerator() {
        engine::Loop::SetDrawing(false);
        // The generator creates its objects in the active scene, so there has to be one before
        // Generate is called.
        engine::Scenes::SetActive(engine::Scenes::Create("roads"));
    }
    ~RoadGenerator() override { engine::Loop::ShutDown(); }

    // The path is relative, so the tests have to run from the directory that contains tools and
    // content.
    static Ref<TrafficManager> Generate(const std::string& name) {
        return GenerateRoads(engine::JsonDocument::Read("tools/content/traffic/" + name + ".roads.json").Root());
    }
    static engine::List<Ref<TrafficRoute>> LanesOf(const Ref<TrafficManager>& roads) {
        engine::List<Ref<TrafficRoute>> lanes;
        roads->Sceneling()->FindAllInChildren(lanes);
        return lanes;
    }
};

}

TEST_F(RoadGenerator, TheGameDrivesOnWhatTheDescriptionsSay) {
    for (const std::string name : {"Town", "ProvingGround"}) {
        std::ifstream file("content/roads/" + name + ".blueprint.json");
        std::string comment, graph;
        // The first line is a comment and is dropped. The second read goes up to a null character,
        // which the text doesn't contain, and so takes all the rest. A missing file leaves the
        // graph empty and fails the comparison.
        std::getline(std::getline(file, comment), graph, '\0');
        // Compared inside EXPECT_TRUE, as EXPECT_EQ would print both graphs in full.
        EXPECT_TRUE(graph == WriteRoadGraph(Generate(name))) << name << ": run tools/content/make road_graphs";
    }
}

TEST_F(RoadGenerator, EveryLaneOfTheTownJoinsTheNextAndCanBeReached) {
    const auto lanes = LanesOf(Generate("Town"));
    engine::List<Ref<TrafficRoute>> reached{lanes.First()};
    // The list grows while the loop runs, so Count has to be read each time. AddUnique takes a
    // lane only once, which ends the search although the roads run in circles.
    for (int i = 0; i < reached.Count(); ++i) {
        const auto lane = reached[i];
        const auto end = lane->GetEndPosition();
        EXPECT_GT(lane->GetNextRouteCount(), 0) << "a dead end at " << end.x << ", " << end.z;
        for (int next = 0; next < lane->GetNextRouteCount(); ++next) {
            EXPECT_LT(Distance(end, lane->GetNextRoute(next)->GetBeginPosition()), 1) << end.x << ", " << end.z;
            reached.AddUnique(lane->GetNextRoute(next));
        }
    }
    // A lane without a beginConnector has none leading into it, so the search can't reach it and
    // it is let off.
    for (const auto& lane : lanes)
        EXPECT_TRUE(reached.Contains(lane) || !lane->beginConnector) << lane->Sceneling()->Parent()->Name();
}

// A car that appears in the middle of a long straight joins a lane there.
TEST_F(RoadGenerator, LongStraightsHaveStartsTooShortForTraffic) {
    const auto roads = Generate("Town");
    engine::List<Ref<RoadSegment>> segments;
    roads->Sceneling()->FindAllInChildren(segments);
    for (const auto& segment : segments) {
        constexpr float Apart = 30, TwoCars = 12;
        // A straight of 130 m is checked at 30, 60 and 90 m; one of 100 m or less is not checked
        // at all.
        for (float along = Apart; along < segment->Length - Apart && segment->Length > 100; along += Apart) {
            const auto place = segment->Sceneling()->PointToWorld({0, 0, along});
            const auto* start = segments.Find(
                [&](const auto& other) { return other != segment && Distance(other->Position(), place) < Apart / 2; });
            ASSERT_TRUE(start) << place.x << ", " << place.z;
            EXPECT_LT((*start)->Length, TwoCars);
            // The short start must lead onto this very straight and not onto another road close
            // by.
            EXPECT_EQ((*start)->road->routes.First()->GetNextRoute(0)->road, segment->road);
        }
    }
}

TEST_F(RoadGenerator, WhereCarsWouldMeetOneOfThemWaits) {
    using Passage = engine::List<Ref<TrafficRoute>>; // the lanes from one stop line to the next
    std::map<const Crossroads*, engine::List<Passage>> crossings;
    for (const auto& lane : LanesOf(Generate("Town"))) {
        const auto crossing = lane->FindInParents<Crossroads>();
        // A passage starts with the lane that enters the crossing from outside. Lanes further
        // inside are picked up by the loop below.
        if (!crossing || lane->beginConnector->motherRoute->FindInParents<Crossroads>()) continue;
        Passage passage{lane};
        while (passage.Last()->GetNextRoute(0)->FindInParents<Crossroads>())
            passage.Add(passage.Last()->GetNextRoute(0));
        crossings[crossing.Get()].Add(passage);
    }
    // Samples one passage every half metre and calls it a meeting when the other comes within 1 m.
    const auto meet = [](const Passage& a, const Passage& b) {
        Ref<RoadSegment> segment;
        for (const auto& lane : a)
            for (float along = 0; along < lane->road->Length; along += 0.5f)
                for (const auto& other : b) {
                    const auto position = lane->GetPosition(along, segment);
                    if (Distance(position, other->GetClosestPosition(position, segment)) < 1) return true;
                }
        return false;
    };
    // Only the first lane of a passage is asked, since a car waits before it enters and not
    // halfway through.
    const auto waits = [](const Passage& a, const Passage& b) {
        return b.Find([&](const auto& lane) { return a.First()->mustBeEmptyRoutes.Contains(lane); }) != nullptr;
    };
    int large = 0;
    for (const auto& [crossing, passages] : crossings) {
        for (const Passage& a : passages) {
            large += a.Count() > 1;
            for (const Passage& b : passages) {
                // Passages from the same lane are skipped: their cars come one behind the other.
                // This also skips a passage compared with itself.
                if (a.First()->beginConnector == b.First()->beginConnector || !meet(a, b)) continue;
                // Each pair comes up in both orders. Two passages of a single lane must therefore
                // wait for each other, while for one of several lanes it is enough that either
                // side waits.
                EXPECT_TRUE(waits(a, b) || (a.Count() > 1 && waits(b, a))) << crossing->Sceneling()->Name();
            }
        }
    }
    // Makes sure that passages of several lanes were really among those checked.
    EXPECT_GT(large, 50);
}

// A full roundabout would wait for ever.
TEST_F(RoadGenerator, NobodyWhoLeavesALaneWaitsForWhoeverEntersIt) {
    const auto lanes = LanesOf(Generate("Town"));
    for (const auto& entry : lanes)
        for (int i = 0; i < entry->GetNextRouteCount(); ++i) {
            const auto lane = entry->GetNextRoute(i);
            // If entry leads to lane and lane to a third one, the third must not require entry to
            // be empty. Otherwise the car in lane would wait for the one behind it, which can't
            // move up until lane is free.
            for (int next = 0; next < lane->GetNextRouteCount(); ++next)
                EXPECT_FALSE(lane->GetNextRoute(next)->mustBeEmptyRoutes.Contains(entry))
                    << lane->GetEndPosition().x << ", " << lane->GetEndPosition().z;
        }
}

TEST_F(RoadGenerator, AFaultyDescriptionNamesTheRoad) {
    // The process number keeps test runs at the same time from writing to one file.
    const auto file = std::filesystem::temp_directory_path() / ("faulty" + std::to_string(getpid()) + ".roads.json");
    // In turn: a single point, an unknown name as a point, the same point twice, a point with two
    // numbers, and an unknown key.
    for (const char* road : {R"({"points": [[0, 0, 0]]})", R"({"points": [[0, 0, 0], "Nowhere"]})",
                             R"({"points": [[0, 0, 0], [0, 0, 0], [0, 0, 50]]})", R"({"points": [[0, 0], [0, 0, 50]]})",
                             R"({"points": [[0, 0, 0], [0, 0, 50]], "colour": 1})"}) {
        // The stream is a temporary, so the file is written and closed before the next statement
        // reads it.
        std::ofstream(file) << R"({"roads": {"Elm Street": )" << road << "}}";
        try {
            GenerateRoads(engine::JsonDocument::Read(file).Root());
            ADD_FAILURE() << road;
        } catch (const std::exception& error) {
            EXPECT_TRUE(std::string_view(error.what()).find("Elm Street") != std::string::npos) << error.what();
        }
    }
    std::filesystem::remove(file);
}
