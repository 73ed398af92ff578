#include "agents/EnemyAgent.h"
#include "agents/PlayerAgent.h"
#include "ai/AICharacterController.h"
#include "ai/EnemyBlackboard.h"
#include "ai/ambient/AIActivityManager.h"
#include "ai/ambient/AIDialogManager.h"
#include "app/Tags.h"
#include "app/gameplay/CityGameplayDirector.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "population/HumanSpawner.h"
#include "support/Journey.h"
#include "support/Steps.h"
#include "vehicles/cars/jobs/CustomerSpot.h"

using namespace App;
using engine::Ref;
using engine::Vector3;

TEST_F(Journey, PeopleSitChatAndPhoneAroundTheCafeAndNobodyGetsStuck) {
    engine::Random::Seed(11);
    Loader()->LoadGame();
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    const int failures = engine::Log::Failures();
    const auto director = engine::Scenes::Find<CityGameplayDirector>();
    const auto dialogs = director->GetManager<AIDialogManager>();

    const auto isHeldUpByVehicle = [](Vector3 at) {
        std::array<Ref<engine::Collider>, 32> near;
        const int count = engine::Physics::FindInSphere(near, at + Vector3::Up, 2, {.hitsTriggers = false});
        return std::any_of(near.begin(), near.begin() + count,
                           [](const auto& collider) { return collider->Owner()->Tag() == Tags::Vehicle; });
    };

    std::set<std::string> seen;
    std::map<const EnemyAgent*, std::pair<Vector3, int>> rests; // where he is, and for how many seconds
    for (int second = 0; second < 60; ++second) {
        support::StepSeconds(1);
        for (const auto& one : director->HumanSpawner()->SpawnedEnemies()) {
            const AIDialogData* dialog = dialogs->GetRunningDialogFor(one);
            if (dialog) seen.insert(dialog->Responder ? "chat" : "phone");
            if (one->Blackboard()->GetValue<Ref<AIActivityPoint>>(EnemyBlackboardKey::ActivityPoint))
                seen.insert("sit");

            auto& [place, seconds] = rests[one.Get()];
            const auto navigator = one->NavMeshAgent();
            const bool wantsOn = !one->GetVehicle() && navigator->IsEnabled() && navigator->HasPath() &&
                                 !isHeldUpByVehicle(one->Position());
            if (!wantsOn || Distance(place, one->Position()) > 1.5f) place = one->Position(), seconds = 0;
            EXPECT_NE(++seconds, 8) << "stuck at " << place.x << ' ' << place.z;
        }
    }
    EXPECT_EQ(seen, (std::set<std::string>{"chat", "phone", "sit"}));
    EXPECT_EQ(engine::Log::Failures(), failures);

    for (const Vector3 inHouse : {Vector3{372, 20.13f, 372}, {285, 20.13f, 285}})
        EXPECT_FALSE(engine::Navigation::Nearest(inHouse, 1)) << "people would spawn inside";

    EXPECT_FALSE(engine::Navigation::Nearest({315, 21, 291.2f}, 0.5f)) << "people would spawn on the gun stall";

    engine::List<Ref<CustomerSpot>> spots;
    director->Sceneling()->FindAllInChildren(spots, true);
    ASSERT_FALSE(spots.IsEmpty());
    for (const auto& spot : spots)
        EXPECT_TRUE(engine::Navigation::Nearest(spot->Sceneling()->PointToWorld({2.4f, 0.1f, 0}), 0.8f))
            << spot->Sceneling()->Name();
}
