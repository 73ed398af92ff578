/*
 * Tests particles, lines, trails, texts, sprites and decals, partly by their numbers and partly by
 * the picture they leave. The fixture steps the loop by 0.02 seconds, and particle systems are
 * stopped on creation so that a test sets them up before anything flies. Simulation tests read
 * counts and positions; drawing tests look at single pixels or at the share that is not black.
 * Drawn things are cleared or destroyed before the next check where they would spoil its picture.
 */
#include "engine/effects/Decal.h"
#include "engine/effects/Line.h"
#include "engine/effects/Particles.h"
#include "engine/effects/WorldSprite.h"
#include "engine/effects/WorldText.h"
#include "engine/loop/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Studio.h"
#include "engine/ui/Sprite.h"

using namespace engine;

namespace {

// Sits on either side of a collision and adds up contact points, keeping the name of the last
// object it touched.
class Ear final : public Component {
    ENGINE_TYPE(Ear)
public:
    int hits = 0;
    std::string last;
    void OnParticleHit(const ParticleContact& contact) override {
        hits += int(contact.points.size());
        last = contact.object->Name();
    }
};

struct Effects : Studio {
    static void Run(float seconds) {
        // Adding a half rounds to the nearest step, since 0.1 / 0.02 may come out just under 5 and
        // would lose one when cut to an integer.
        for (int i = int(seconds / 0.02f + 0.5f); i > 0; --i) Loop::Step(0.02);
    }
    static Ref<Particles> Make(const char* name = "smoke") {
        const auto particles = Sceneling::Create(name)->AddComponent<Particles>();
        // Stopped and emptied at once, so counts start from zero when the test begins to play or
        // emit.
        particles->Stop(false, true);
        particles->m_Lifetime = 0.5f;
        return particles;
    }
    /// How much of the picture shows something.
    float Filled() {
        // One step first, so that the picture shows the latest changes.
        Loop::Step(0.02);
        const std::vector<Color> pixels = picture->Read();
        return float(std::ranges::count_if(pixels, [](Color c) { return !IsBlack(c); })) / float(pixels.size());
    }
};

}

ENGINE_DESCRIBE(Ear) {}

TEST_F(Effects, ParticlesEmitDieAndRaiseStopped) {
    const auto smoke = Make();
    // Not made by Make, so it keeps its looping default and can outlast its parent below.
    const auto child = Sceneling::Create("child", smoke->Sceneling())->AddComponent<Particles>();
    smoke->m_Loops = false;
    smoke->m_Duration = 1;
    smoke->m_Rate = 100;
    smoke->m_Burst = 7;
    int ended = 0;
    smoke->Stopped.Add([&](Ref<Particles>) { ++ended; });
    smoke->Play();
    Run(0.1f);
    // 0.1 seconds at 100 per second give 10, and the burst adds 7.
    EXPECT_NEAR(smoke->Count(), 17, 2);
    EXPECT_TRUE(child->IsPlaying());
    smoke->Pause();
    Run(2);
    // Two seconds would end both emission and lives if the pause did not hold them.
    EXPECT_NEAR(smoke->Count(), 17, 2);
    smoke->Play();
    Run(0.7f);
    // At 100 per second and a life of 0.5 seconds, 50 fly at a time; the burst has died by now.
    EXPECT_NEAR(smoke->Count(), 50, 5); // as many come as go
    // This brings the playing time to 2 seconds. Emission ends at 1 and the last particle dies at
    // 1.5, so Stopped has been raised once.
    Run(1.2f);
    EXPECT_EQ(smoke->Count(), 0);
    EXPECT_EQ(ended, 1);
    EXPECT_TRUE(smoke->IsAlive()); // the child loops
    smoke->Stop(true, true);
    EXPECT_FALSE(smoke->IsAlive());
    smoke->Sceneling()->SetActive(false);
    smoke->Sceneling()->SetActive(true); // by themselves again
    Run(0.1f);
    EXPECT_GT(smoke->Count(), 0);
}

TEST_F(Effects, ParticlesStartWhereTheirObjectWasPut) {
    const auto smoke = Make();
    smoke->m_Burst = 10;
    smoke->m_RatePerMetre = 5;
    smoke->m_Speed = 0;
    smoke->Play();
    smoke->Sceneling()->SetPosition({400, 0, 0});
    Run(0.02f);
    std::vector<Particles::Flying> flying;
    smoke->FindFlying(flying);
    // The jump of 400 must not count as travel: at 5 per metre it would add 2000 particles to the
    // burst of 10.
    EXPECT_LT(flying.size(), 12u);
    for (const auto& each : flying) EXPECT_GT(each.position.x, 399);
}

TEST_F(Effects, ParticlesCoverAMeshByItsArea) {
    const Held<Mesh> mesh = NewAsset<Mesh>("board");
    mesh->positions = {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}};
    mesh->indices = {0, 1, 2};
    // Thirty triangles of 0.00005 each have 0.0015 together, against 0.5 for the big one. Chosen
    // by area, nearly all particles start on the big one.
    for (uint32_t i = 3; i < 93; i += 3) { // many small triangles far to the right
        mesh->positions.insert(mesh->positions.end(), {{10, 0, 0}, {10.01f, 0, 0}, {10, 0.01f, 0}});
        mesh->indices.insert(mesh->indices.end(), {i, i + 1, i + 2});
    }
    const auto renderer = Sceneling::Create("board")->AddComponent<MeshRenderer>();
    renderer->SetMesh(mesh);
    const auto fire = Make("fire");
    fire->m_Source = Particles::Source::Mesh;
    fire->m_Mesh = renderer;
    fire->m_Speed = 0;
    fire->Emit(1000);
    std::vector<Particles::Flying> flying;
    fire->FindFlying(flying);
    const auto onBoard = std::ranges::count_if(flying, [](const auto& each) { return each.position.x < 2; });
    EXPECT_GT(onBoard, 150); // 32 of them by the number of corners
    // About 80 % of the big triangle lies in this range and none of its corners do, so particles
    // placed at corners alone would fail.
    EXPECT_GT(std::ranges::count_if(flying,
                                    [](const auto& each) { return each.position.x > 0.1f && each.position.x < 0.9f; }),
              onBoard / 3);
}

TEST_F(Effects, ParticleCollisionsNotifyBothSides) {
    const auto floor = Sceneling::Create("floor");
    // The floor's top is at -0.5. A drop from y = 1 at speed 10 meets it after about 0.15 seconds,
    // well within the run.
    floor->SetPosition({0, -1, 0});
    floor->AddComponent<BoxCollider>()->SetSize({10, 1, 10});
    const auto rain = Make("rain");
    rain->m_Collides = true;
    rain->m_LostOnHit = 1;
    const auto above = rain->Sceneling()->AddComponent<Ear>(), below = floor->AddComponent<Ear>();
    for (int i = 0; i < 3; ++i) rain->EmitAt({float(i), 1, 0}, {0, -10, 0}, 0.1f, {}, 5.0f);
    // Falls beside the floor, which ends at x = 5, and is the one particle left at the end.
    rain->EmitAt({50, 1, 0}, {0, -10, 0}, 0.1f, {}, 5.0f);
    Run(0.5f);
    EXPECT_EQ(above->hits, 3);
    EXPECT_EQ(above->last, "floor");
    EXPECT_EQ(below->hits, 3);
    EXPECT_EQ(below->last, "rain");
    EXPECT_EQ(rain->Count(), 1);

    rain->Clear();
    // With no loss and no bounce, a drop that falls straight down can get sideways only through
    // the spread applied when it hits.
    rain->m_LostOnHit = rain->m_Bounce = 0;
    rain->m_Spread = 0.5f;
    rain->EmitAt({0, 1, 0}, {0, -10, 0}, 0.1f, {}, 5.0f);
    Run(0.4f);
    std::vector<Particles::Flying> flying;
    rain->FindFlying(flying);
    ASSERT_EQ(flying.size(), 1u);
    EXPECT_GT(flying[0].position.Flat().Length(), 0.8f) << "it goes on over the floor";
}

TEST_F(Effects, ParticlesCanLiveInRealTime) {
    const auto slow = Make(), real = Make();
    real->m_IsUnscaled = true;
    for (const auto& particles : {slow, real}) particles->Play();
    Time::SetScale(0.0001f);
    Run(0.4f);
    // At this scale 0.4 seconds are 0.00004 of game time, too short for a first particle.
    EXPECT_EQ(slow->Count(), 0);
    EXPECT_GT(real->Count(), 2);
}

TEST_F(Effects, AreRendered) {
    EXPECT_EQ(Filled(), 0);
    const auto spark = Make();
    spark->EmitAt({0, 0, 0}, {}, 2.0f, Color::Red, 9.0f);
    EXPECT_TRUE(IsReddish(Seen()));
    spark->Clear();

    const auto line = Sceneling::Create("line")->AddComponent<Line>();
    line->m_Points = {{-9, 1, 0}, {9, 1, 0}};
    line->m_Width = 0.6f;
    line->m_Color = Color::Red;
    Loop::Step(0.02);
    // The line lies at y = 1, above the middle; the next check makes sure that it does not reach
    // the centre.
    EXPECT_TRUE(IsReddish(Pixel(0.5f, 0.67f)));
    EXPECT_TRUE(IsBlack(Pixel(0.5f, 0.5f)));
    line->Sceneling()->DestroyNow();

    const auto trail = Sceneling::Create("trail")->AddComponent<Trail>();
    trail->m_Width = 0.6f;
    for (int i = 0; i < 20; ++i) {
        trail->Sceneling()->SetPosition({float(i) * 0.1f, 0, 0});
        Loop::Step(0.02);
    }
    EXPECT_FALSE(IsBlack(Pixel(0.55f, 0.5f)));
    // The trail now stands still, so its last piece fades and the picture must be empty again.
    Run(0.6f);
    EXPECT_EQ(Filled(), 0);

    const auto text = Sceneling::Create("text")->AddComponent<WorldText>();
    text->SetText("<color=red>M</color>");
    text->SetSize(5);
    EXPECT_GT(Filled(), 0.1f);
    text->SetText("");

    // Two pixels, red on the left and blue on the right, tell a mirrored sprite from a plain one.
    Picture colors{2, 1, {255, 0, 0, 255, 0, 0, 255, 255}};
    const auto sprite = Sceneling::Create("sprite")->AddComponent<WorldSprite>();
    sprite->SetPicture(Sprite::Of(Texture::From("two", colors, false)));
    sprite->m_Fill = WorldSprite::Fill::Tiled;
    sprite->SetSize({2, 1});
    sprite->Sceneling()->SetLocalScale({2, 2, 1});
    Loop::Step(0.02);
    EXPECT_TRUE(IsReddish(Pixel(0.2f, 0.5f)));
    EXPECT_TRUE(IsBluish(Pixel(0.8f, 0.5f)));
    sprite->m_IsMirrored = true;
    Loop::Step(0.02);
    EXPECT_TRUE(IsBluish(Pixel(0.2f, 0.5f)));
}

TEST_F(Effects, CloudsStandOnTheGroundInsteadOfEndingInALineThere) {
    const auto smoke = Make();
    smoke->m_Look.shape = EffectShape::Disc;
    smoke->EmitAt({0, 0, 0}, {}, 4.0f, Color::Red, 9.0f);
    EXPECT_TRUE(IsReddish(Seen(0.79f, 0.53f)));
    const auto floor = Sceneling::Create("floor");
    floor->SetPosition({0, -0.5f, 0});
    floor->AddComponent<BoxCollider>()->SetSize({9, 1, 9});
    // The particle lives for 9 seconds, so a black pixel afterwards comes from the floor and not
    // from its death.
    Run(2);
    EXPECT_TRUE(IsBlack(Seen(0.79f, 0.53f)));
    EXPECT_TRUE(IsReddish(Pixel(0.5f, 0.7f)));
}

TEST_F(Effects, CloudsAroundTheCameraLeaveTheViewFree) {
    const auto smoke = Make();
    smoke->EmitAt({0, 0, -3}, {}, 4.0f, Color::Red, 9.0f);
    EXPECT_TRUE(IsBlack(Seen()));
    // The large cloud is still alive at the same place, so the red seen now comes from the small
    // one alone.
    smoke->EmitAt({0, 0, -3}, {}, 1.0f, Color::Red, 9.0f);
    EXPECT_TRUE(IsReddish(Seen()));
}

TEST_F(Effects, DecalsLieOnEveryStepBelowThem) {
    const auto step = [&](float x, float y) {
        const auto renderer = Put({x, y, 0});
        renderer->Sceneling()->AddComponent<BoxCollider>();
    };
    // The tops of the two boxes lie at 0 and 0.2 and meet at x = 0, so a mark of width 1 covers
    // half of each.
    step(-0.5f, -0.5f);
    step(0.5f, -0.3f);
    const auto object = Sceneling::Create("mark");
    // Turned by 90 degrees to face down, which lays the mark's height of 0.5 along z.
    object->SetPose({0, 0.1f, 0}, Quaternion::Euler(90, 0, 0));
    const auto mark = object->AddComponent<Decal>();
    mark->m_Size = {1, 0.5f, 1};
    mark->Project();
    const Bounds bounds = mark->WorldBounds();
    EXPECT_NEAR(bounds.min.y, 0, 0.03f);
    EXPECT_NEAR(bounds.max.y, 0.2f, 0.03f);
    EXPECT_NEAR(bounds.Size().x, 1, 0.05f);
    EXPECT_NEAR(bounds.Size().z, 0.5f, 0.05f);
}
