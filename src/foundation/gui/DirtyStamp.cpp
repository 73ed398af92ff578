/*
 * Hands out rising stamps from shared counters: two calls at time 5 give (5, 0) and (5, 1), and
 * the first one after it starts at 0 again.
 */
#include "foundation/gui/DirtyStamp.h"
#include "engine/loop/Time.h"

namespace App {

float DirtyStamp::lastTime = 0;
int32_t DirtyStamp::iterator = 0;

DirtyStamp DirtyStamp::FetchStamp() {
    if (const float now = float(engine::Time::UnscaledNow()); lastTime < now) {
        lastTime = now;
        iterator = 0;
    }
    return {lastTime, iterator++};
}

}
