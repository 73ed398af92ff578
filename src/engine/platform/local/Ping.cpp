/*
 * Answers a ping with the configured delay in milliseconds, 0.25 s as 250, or with -1 when
 * offline.
 */
#include "engine/platform/Ping.h"
#include "engine/platform/local/StandIn.h"

namespace engine {

Ping::Ping(const std::string&) {
    StandIn::Answer([result = m_Milliseconds] {
        *result = Services::Local().isOnline ? int(std::lround(Services::Local().delay * 1000)) : -1;
    });
}

}
