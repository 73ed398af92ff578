/*
 * Saves pictures of the hero model in motion, without showing a window. WalkerShots puts together
 * a walker with physics and ragdoll, gives it a series of orders and films it after each one.
 * ClipShots needs no physics: it samples every clip at ten moments and lays the poses out in a
 * row.
 */
#include "Shots.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Ragdoll.h"
#include "engine/assets/Assets.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Street.h"
#include "engine/scene/Blueprint.h"
#include "frontend/samples/DemoWalker.h"

using namespace engine;

void WalkerShots(const std::string& folder) {
    Window::Open({.width = 480, .height = 360, .isHeadless = true});
    Street street;
    const Ref<Sceneling> floor = Sceneling::Create("Floor");
    floor->AddComponent<BoxCollider>()->SetSize({200, 2, 200});
    // The box is 2 high, so with its centre at -1 its top lies at height 0.
    floor->SetPosition({0, -1, 0});
    for (int x = -3; x <= 3; ++x)
        for (int z = -3; z <= 3; ++z) street.Put("props", "Pavement", {float(x) * 10, -0.15f, float(z) * 10});
    const Ref<Sceneling> figure = street.Put("hero", "", {1, 0, 2});
    const Ref<Animator> animator = figure->AddComponent<Animator>();
    animator->SetController(Assets::Load<AnimatorController>("Assets/Animators/walker.json"));
    const Ref<CapsuleCollider> capsule = figure->AddComponent<CapsuleCollider>();
    capsule->SetHeight(1.8f);
    capsule->SetRadius(0.3f);
    // Half the height of 1.8, which puts the bottom of the capsule at the figure's feet.
    capsule->SetCenter({0, 0.9f, 0});
    const Ref<Body> body = figure->AddComponent<Body>();
    // Without this the upright capsule could tip over under physics.
    body->SetFrozen(Freeze::Rotation);
    body->SetMass(75);
    figure->AddComponent<Ragdoll>();
    const Ref<DemoWalker> walker = figure->AddComponent<DemoWalker>();
    walker->SetHomeRadius(0);
    int picture = 0;
    // Steps the world at 60 frames a second but draws only the frames that are saved. With 0.5
    // seconds and a picture every 0.25, it saves two, at 0 and at about 0.25. The picture counter
    // lives outside, so numbering goes on from one run to the next.
    const auto run = [&](float seconds, float every) {
        float next = 0;
        for (float t = 0; t < seconds; t += 1 / 60.0f) {
            const Vector3 at = animator->Bone(HumanBone::Hips)->Position();
            // The eye follows the hips sideways but keeps its own height, so jumps and falls show
            // as movement in the picture.
            street.eye->SetPosition({at.x + 2.0f, 1.4f, at.z + 2.2f});
            street.eye->LookAt({at.x, 0.9f, at.z});
            const bool isSeen = t >= next;
            Loop::SetDrawing(isSeen);
            Loop::Step(1 / 60.0);
            if (!isSeen) continue;
            next += every;
            Device::CaptureScreen()->SavePng(std::string(folder) + "/" + (picture < 10 ? "0" : "") +
                                             std::to_string(picture) + ".png");
            ++picture;
        }
    };
    run(0.5f, 0.25f);
    walker->SetWish({0, 0, 0.5f});
    run(2, 0.25f);
    walker->SetWish({0, 0, 1});
    run(1.2f, 0.2f);
    // The walking wish is still set, so the jump is made on the move.
    walker->Jump();
    run(1.4f, 0.1f);
    walker->SetWish({});
    run(0.8f, 0.2f);
    walker->Punch();
    run(0.7f, 0.1f);
    walker->Knock({0, 1, -5});
    run(2, 0.15f);
    run(2.6f, 0.15f);
}

void ClipShots(const std::string& folder) {
    Window::Open({.width = 1600, .height = 260, .isHeadless = true});
    Street street;
    for (int x = -2; x <= 2; ++x) street.Put("props", "Pavement", {float(x) * 10, -0.12f, 0});
    street.eye->SetPosition({0, 1.1f, -18});
    // A narrow angle from 18 away flattens the perspective, so the ten figures look nearly the
    // same size.
    street.camera->SetFieldOfView(8);
    const Held<Blueprint> hero = Assets::Load<Blueprint>("Assets/meshes/hero.glb");
    std::vector<Ref<Animator>> figures;
    for (int i = 0; i < 10; ++i)
        figures.push_back(
            hero->Instantiate({float(i) * 1.5f - 6.75f, 0, 0}, Quaternion::Euler(0, 60, 0))->FindComponent<Animator>());
    for (const Held<Clip>& clip : street.File("hero").clips) {
        // Dividing by slightly more than 9 keeps the tenth pose just short of the clip's end:
        // about 1.9998 in a clip of length 2.
        for (int i = 0; i < 10; ++i) figures[size_t(i)]->Sample(clip, clip->length * float(i) / 9.001f);
        Loop::Step(1 / 60.0);
        Device::CaptureScreen()->SavePng(std::string(folder) + "/" + clip->Name() + ".png");
    }
}
