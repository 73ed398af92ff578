/*
 * Looks for a spawn place by cutting random road segments near the player with a circle around him
 * and giving one stretch to the tester. The answer comes back later as an event of the tester. A
 * failure starts a short pause, after which the physics step calls FindSpawnPosition again without
 * refilling the counter, so all tries of a request share it.
 */
#include "world/vehicles/traffic/TrafficManager.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "foundation/util/time/MathHelper.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/QualitySchemeManager.h"
#include "world/vehicles/traffic/DynamicScheme.h"

ENGINE_DESCRIBE(App::TrafficManager) {
    ENGINE_FIELD(trafficTesterBlueprint);
    ENGINE_FIELD(maxFindPositionCount);
    ENGINE_FIELD(findPositionInterval);
}

namespace App {

using engine::Ref;
using engine::Vector3;

void TrafficManager::OnInitialize() {
    const auto object =
        trafficTesterBlueprint ? trafficTesterBlueprint->Instantiate() : engine::Sceneling::Create("TrafficTester");
    trafficTester = object->FindOrAdd<TrafficTester>();
    m_GameplayDirector->Register(Ref<IGameplayObject>(trafficTester));
    trafficTester->OnPositionFound.Add(this, &TrafficManager::OnTestPassed);
    trafficTester->OnFailed.Add(this, &TrafficManager::OnTestFailed);
}

void TrafficManager::OnDeinitialize() {
    findPositionTimer.Stop();
    if (!trafficTester) return;
    trafficTester->OnPositionFound.RemoveAll(this);
    trafficTester->OnFailed.RemoveAll(this);
}

bool TrafficManager::FindSpawnPosition(int minRouteCount, bool firstCall) {
    // Drops a pending retry, so that a new call does not leave an older pause running beside it.
    findPositionTimer.Stop();
    const auto player = m_GameplayDirector->Player();
    if (!player) {
        findPositionCounter = 0; // a retry that ends here would otherwise look for ever
        return false;
    }
    const float radius = m_GameplayDirector->QualityScheme()->DynamicScheme().VehicleMaxDistance();
    FindRoadSegments(player->Position(), radius, segments);
    // Shuffled before the cut, so the sample is random: of 40 segments 15 stay, of 8 all 8.
    Shuffle(segments);
    segments.Resize(std::min({segments.Count(), SampleCount, MaxSegmentCount}));
    // Counts per segment: two sampled segments of a two-lane road give four. Retries pass 0 and so
    // get past this test.
    if (Sum(segments, [](const auto& segment) { return segment->road->routes.Count(); }) < minRouteCount) return false;

    // The first segment that the tester accepts ends the loop, so one call starts at most one
    // test.
    for (int i = segments.Count(); i-- > 0;) {
        if (!PrepareTest(segments[i], player->Position(), radius)) continue;
        if (firstCall) findPositionCounter = maxFindPositionCount;
        return true;
    }
    findPositionCounter = 0;
    return true;
}

bool TrafficManager::PrepareTest(const Ref<RoadSegment>& segment, Vector3 playerPosition, float radius) const {
    const Vector3 from = segment->Position(), to = segment->GetEndPosition();
    // The line must cut the circle twice. The stretch to test is what the segment and that chord
    // have in common.
    const auto chord = MathHelper::LineCircleIntersection(playerPosition, radius, from, to);
    Vector3 begin, end;
    return chord.Count() == 2 && MathHelper::GetParallelIntersection(from, to, chord[0], chord[1], begin, end) &&
           trafficTester->Prepare(segment, GetRandomElement(segment->road->routes), begin, end, playerPosition);
}

void TrafficManager::OnPhysicsStep(float) {
    if (findPositionTimer.Done()) FindSpawnPosition(0, false);
}

void TrafficManager::OnTestFailed() {
    // With 10 tries the tenth failure brings the counter to 0, and no further pause starts.
    if (--findPositionCounter > 0) findPositionTimer.Run(findPositionInterval);
}

void TrafficManager::OnTestPassed(Vector3 position, engine::Quaternion rotation, const Ref<RoadSegment>& segment,
                                  const Ref<TrafficRoute>& route) {
    // Cleared before the event, so a listener that starts a new search from it keeps its fresh
    // counter.
    findPositionCounter = 0;
    OnPositionFound.Raise(position, rotation, segment, route);
}

}
