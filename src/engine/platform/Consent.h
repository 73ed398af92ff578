#pragma once

namespace engine {

/// Consent to personalized adverts. The answer persists between runs.
class Consent {
public:
    enum class Status : uint8_t { Unknown, NotRequired, Required, Obtained };
    using Done = std::function<void(std::string error)>; ///< an empty text is none

    static Status Current();
    static bool MayRequestAdverts();
    static bool NeedsPrivacyOptions(); ///< the options screen has to offer them
    /// Updates the consent requirements of the player's region.
    static void Update(Done done);
    /// Shows the form only when an answer is required and missing.
    static void ShowFormIfRequired(Done closed);
    static void ShowPrivacyOptions(Done closed);
};

}
