/*
 * Checks that a lightning beam ends at the nearest thing that collides, and at its maximum range
 * when it reaches nothing.
 */
#include "Fixture.h"
#include "engine/effects/LightningBeam.h"

class Beams : public PhysicsTest {};

TEST_F(Beams, LightningStopsAtTheFirstThingThatCollides) {
    const Ref<Body> near = FallingBox("near", {0, 0, 5});
    near->SetUsesGravity(false);
    Box("far", {0, 0, 10});
    const auto beam = Sceneling::Create("beam")->AddComponent<LightningBeam>();
    std::string hit;
    beam->Hit.Add(beam.Get(), [&](const RayHit& found, Vector3) { hit = found.collider->Sceneling()->Name(); });
    const auto strike = [&] {
        // Cleared before each run, so an empty answer means that the beam hit nothing this time.
        hit.clear();
        Run(0.04);
        return hit;
    };
    EXPECT_EQ(strike(), "near");
    // The near face of the box, half a metre before its centre at z = 5.
    ExpectNear(beam->End(), {0, 0, 4.5f});
    near->SetCollides(false);
    EXPECT_EQ(strike(), "far");
    beam->SetMaxRange(8);
    EXPECT_EQ(strike(), "");
    ExpectNear(beam->End(), {0, 0, 8});
}
