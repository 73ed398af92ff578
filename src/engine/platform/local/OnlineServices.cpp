/*
 * Simulates the start of the online services, which needs a connection only until it has succeeded
 * once.
 */
#include "engine/platform/OnlineServices.h"
#include "engine/loop/Loop.h"
#include "engine/platform/local/StandIn.h"

namespace engine {
namespace {

bool s_IsInitialized = false;
const bool s_ClearsUp = (Loop::OnQuit("online services", [] { s_IsInitialized = false; }), true);

}

void OnlineServices::Initialize(const std::string&, std::function<void(const std::string&)> done) {
    StandIn::Answer([done = std::move(done)] {
        // Once true it stays so until quit, even when a later call comes offline; after a failure
        // Initialize can be called again.
        s_IsInitialized |= Services::Local().isOnline;
        done(s_IsInitialized ? "" : "There is no connection");
    });
}

bool OnlineServices::IsInitialized() { return s_IsInitialized; }

}
