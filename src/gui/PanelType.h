#pragma once

namespace App {

/// The screens.
enum class PanelType : int32_t { Unknown = 0, Game = 1, AchievementsLoading = 146 };

}
