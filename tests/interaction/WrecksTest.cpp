/*
 * Builds a helicopter from JSON, kills and explodes it, and checks one step later that both of its
 * controllers are off and that the burned model stands where the whole one was.
 */
#include "engine/core/Describe.h"
#include "util/SmallScene.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/aircraft/HelicopterController.h"

using namespace App;

namespace {

struct Wrecks : SmallScene {};

TEST_F(Wrecks, IgnoreInputAndLookBurned) {
    const auto helicopter = AddFrom(R"({
        "components": {"HelicopterController": {}, "TiltController": {}, "Health": {}, "App::PlayerControlDeactivator": {},
                       "PlayerExplosion": {"notBurnedGO": "#body", "notBurnedGOs": ["#rotor"], "burnedGO": "#wreck"}},
        "children": {"body": {}, "rotor": {}, "wreck": {"active": false}}})");
    const auto isShown = [&](const char* part) { return helicopter->FindChild(part)->IsActive(); };
    Run();
    EXPECT_TRUE(helicopter->FindComponent<HelicopterController>()->IsEnabled() && isShown("body"));
    helicopter->FindComponent<Health>()->Kill(nullptr, DamageTypes::Explosion, 0);
    helicopter->Send("Explode");
    Step();
    EXPECT_FALSE(helicopter->FindComponent<HelicopterController>()->IsEnabled() ||
                 helicopter->FindComponent<TiltController>()->IsEnabled());
    // The body is named by notBurnedGO and the rotor by the list notBurnedGOs, so both ways of
    // naming an unburned part are covered.
    EXPECT_TRUE(!isShown("body") && !isShown("rotor") && isShown("wreck"));
}

}
