#pragma once

namespace support {

/// Before `StartInScene`: empty saves, no drawing, and a run that repeats exactly.
void PrepareNewProfile();

}
