#include "Side.h"
#include "agents/CrimePolicePursuitManager.h"
#include "agents/Health.h"
#include "journey/Tour.h"
#include "population/VehicleSpawner.h"
#include "support/Chauffeur.h"
#include "vehicles/drivers/CarDriver.h"
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

using Vehicle = engine::Ref<App::VehicleComponents>;

/// The city without police, and the processor time of each of its frames.
struct Drive : Tour {
    Drive() { director->GetManager<App::CrimePolicePursuitManager>()->SetPursuitEnabled(false); }

    Vehicle TakeCar(const char* id, engine::Vector3 position, float yaw) const {
        Vehicle car;
        hero->SetPosition(position + engine::Vector3::Up * 4);
        spawner->SpawnVehicle(id, position, engine::Quaternion::Euler(0, yaw, 0),
                              [&](const Vehicle& one) { car = one; });
        while (!car) support::StepFrames();
        hero->FindComponent<App::CarDriver>()->RunDirectlySitting(car, false);
        support::StepSeconds(6); // the streets around fill up
        return car;
    }
    void Step(std::string event) {
        frames.emplace_back(ProcessorSeconds([] { support::StepFrames(); }), std::move(event));
    }

    engine::Ref<App::VehicleSpawner> spawner = director->GetManager<App::VehicleSpawner>();
    std::vector<std::pair<double, std::string>> frames; ///< seconds, and what happened; empty for nothing of interest
};

/// The worst of the frames with an event, in medians of all. It is played in three fresh processes, which repeat
/// exactly, and of each frame the fastest counts: what remains is the game's own doing, not the machine's.
double WorstEvent(const std::function<void(Drive&)>& play) {
    struct Frame {
        double seconds;
        char event[56];
    };
    struct Shared {
        size_t count;
        std::array<Frame, 6000> frames;
    };
    auto& shared =
        *static_cast<Shared*>(mmap(nullptr, sizeof(Shared), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    for (int run = 0; run < 3; ++run) {
        std::fflush(stdout);
        if (const pid_t child = fork()) {
            int status = 1;
            waitpid(child, &status, 0);
            if (status == 0) continue;
            std::printf("  run %d failed or went differently\n", run + 1);
            return INFINITY;
        }
        Drive drive;
        play(drive);
        shared.count = drive.frames.size();
        for (size_t i = 0; i < shared.count; ++i) {
            Frame& best = shared.frames.at(i);
            const auto& [seconds, event] = drive.frames[i];
            if (run > 0 && event.empty() != !best.event[0]) _exit(1);
            best.seconds = run == 0 ? seconds : std::min(best.seconds, seconds);
            event.copy(best.event, sizeof best.event - 1);
        }
        _exit(0);
    }
    std::vector<Frame> frames(shared.frames.begin(), shared.frames.begin() + shared.count);
    std::ranges::sort(frames, std::greater(), &Frame::seconds);
    const double median = frames[frames.size() / 2].seconds;
    std::erase_if(frames, [](const Frame& frame) { return !frame.event[0]; });
    std::printf("  median %.2f ms, %zu frames with an event\n", median * 1000, frames.size());
    for (const Frame& frame : std::span(frames).first(3))
        std::printf("    %4.1f medians: %s\n", frame.seconds / median, frame.event);
    return frames.front().seconds / median;
}

const Figure spawning("worst frame in which vehicles come or go at full speed, medians", 3, [] {
    return WorstEvent([](Drive& drive) {
        support::Chauffeur chauffeur({200, 20, 300}, {1060, 20, 1000});
        chauffeur.FindRoom();
        const Vehicle car = drive.TakeCar("Vehicle.CarC", chauffeur.Position(), chauffeur.Yaw());
        const auto census = [&] {
            engine::List<Vehicle> vehicles;
            drive.spawner->GetSpawnedVehicles(vehicles);
            std::set<std::pair<uint64_t, std::string>> present;
            for (const Vehicle& one : vehicles) present.emplace(one->Sceneling()->Id(), one->vehicleID);
            return present;
        };
        auto before = census();
        for (int frame = 0; frame < 90 * 60 && !chauffeur.HasArrived(); ++frame) {
            chauffeur.Drive(*car, 35);
            drive.Step("");
            const auto now = census();
            std::string& event = drive.frames.back().second;
            for (const auto& one : now) event += before.contains(one) ? "" : " +" + one.second;
            for (const auto& one : before) event += now.contains(one) ? "" : " -" + one.second;
            before = now;
        }
    });
});

const Figure crash("worst frame of a crash and of an explosion, medians", 3, [] {
    return WorstEvent([](Drive& drive) {
        const Vehicle car = drive.TakeCar("Vehicle.Car", {358.25f, 20, 330}, 180);
        for (int frame = 0; frame < 300; ++frame) drive.Step("");
        engine::Jobs::SetSynchronous(false); // as in play, other threads carve the wreck out of the navigation mesh
        Vehicle victim;
        drive.spawner->SpawnVehicle("Vehicle.Van", car->Sceneling()->PointToWorld({0, 0, 8}),
                                    engine::Quaternion::Euler(0, 90, 0), [&](const Vehicle& one) { victim = one; });
        while (!victim) support::StepFrames();
        car->Rigidbody()->SetVelocity(car->Sceneling()->Forward() * 25);
        for (int frame = 0; frame < 90; ++frame) drive.Step("crash, frame " + std::to_string(frame));
        victim->Kill();
        for (int frame = 0; frame < 90; ++frame) drive.Step("explosion, frame " + std::to_string(frame));
    });
});

}
