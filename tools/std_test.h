// The same for tests.
#include "std.h"
#include <gtest/gtest.h>
