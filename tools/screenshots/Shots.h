#pragma once

/// A street by day and by night, with the CPU time of each view. LEVEL in the environment sets the quality level.
void StreetShots(const std::string& folder);
/// The sample walker as it walks, jumps, punches and falls.
void WalkerShots(const std::string& folder);
/// Each clip of the hero as a row of ten poses.
void ClipShots(const std::string& folder);
