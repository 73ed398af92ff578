#pragma once

namespace App {

/// How the showing of an advert went.
enum class AdsShowResultType : int32_t { Skipped = 1, Completed = 2, Error = 3, Unknown = 4, Start = 5 };

}
