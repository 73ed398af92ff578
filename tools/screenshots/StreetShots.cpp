/*
 * Renders one street from several viewpoints, by day and then by night, and prints the processor
 * time and drawing figures of each daytime and night view. The take lambda does the work for each
 * view: it places the eye, times twelve frames and saves the last one. Night is made by changing
 * the shared environment, dimming the sun and hanging a light on every lamp post.
 */
#include "Shots.h"
#include "engine/render/Street.h"

using namespace engine;

void StreetShots(const std::string& folder) {
    Device::Require();
    Window::SetSize(1280, 720);
    Street street;
    street.Build();
    // Unset leaves the level as it is; text that isn't a number becomes 0 through atoi.
    if (const char* level = std::getenv("LEVEL")) Quality::SetLevel(std::atoi(level));

    const auto take = [&](const char* name, Vector3 place, Vector3 degrees) {
        street.eye->SetPose(place, Quaternion::Euler(degrees));
        // Processor time of all threads: the machine may be busy with other things.
        constexpr int Frames = 12;
        std::clock_t start = 0;
        // Frames -2 and -1 are warm-up and stay out of the figures. The device is finished before
        // the clock starts, so their work isn't counted; 0.6 seconds of processor time over the 12
        // frames prints as 50 ms.
        for (int i = -2; i < Frames; ++i) {
            if (i == 0) Device::Finish(), start = std::clock();
            Loop::Step(1 / 60.0);
        }
        Device::Finish();
        const FrameStats& f = Device::LastFigures();
        std::printf("%-8s %.1f ms of processor time a frame; draws %d, triangles %d, renderers %d of %d\n", name,
                    double(std::clock() - start) * 1000 / CLOCKS_PER_SEC / Frames, f.drawCalls, f.triangles,
                    f.visibleRenderers, f.allRenderers);
        Device::CaptureScreen()->SavePng(std::filesystem::path(folder) / (std::string(name) + ".png"));
    };
    take("street", {1, 1.9f, 0.5f}, {3, 8, 0});
    take("figure", {3.6f, 1.5f, 4.2f}, {4, 22, 0});
    take("roofs", {-4, 22, -12}, {18, 12, 0});
    take("sky", {0, 2, 0}, {-32, -60, 0});

    // The same at night, by lamps.
    Environment& e = Environment::Current();
    e.skyTop = {0.04f, 0.06f, 0.15f}, e.skyHorizon = {0.16f, 0.18f, 0.30f}, e.skyBottom = {0.08f, 0.09f, 0.14f};
    e.ambientTop = {0.24f, 0.28f, 0.42f}, e.ambientSide = {0.20f, 0.22f, 0.34f}, e.ambientBottom = {0.15f, 0.15f, 0.2f};
    street.sun->FindComponent<Light>()->SetColor({0.5f, 0.6f, 0.9f});
    street.sun->FindComponent<Light>()->SetIntensity(0.5f);
    List<Ref<MeshRenderer>> all;
    Scenes::FindAll(all);
    for (const Ref<MeshRenderer>& renderer : all) {
        if (renderer->Sceneling()->Name() != "StreetLamp") continue;
        const Ref<Light> lamp = Sceneling::Create("Lamp", renderer->Sceneling())->AddComponent<Light>();
        // Relative to the lamp post, because the light is created as its child.
        lamp->Sceneling()->SetLocalPosition({0, 4.6f, 1.2f});
        lamp->SetColor({1, 0.82f, 0.55f});
        lamp->SetIntensity(2.6f);
        lamp->SetRange(11);
    }
    take("night", {1, 1.9f, 0.5f}, {3, 8, 0});
    // The environment outlives this function, so the night colours are put back to the defaults.
    Environment::Current() = {};
}
