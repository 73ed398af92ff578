#pragma once

namespace App {

enum class TutorialStateType : int32_t { None = 1, Done = 2, Skip = 3, Ready = 4 };

/// How far the first-run tutorial is.
struct TutorialSaveEntity {
    TutorialStateType State = TutorialStateType::None;
};

}
