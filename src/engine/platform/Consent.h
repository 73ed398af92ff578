#pragma once

namespace engine {

/// Whether adverts may use what is known about the player. The answer is kept between runs.
class Consent {
public:
    enum class Status : uint8_t { Unknown, NotRequired, Required, Obtained };
    using Done = std::function<void(std::string error)>; ///< an empty text is none

    static Status Current();
    static bool MayRequestAdverts();
    static bool NeedsPrivacyOptions(); ///< the options screen has to offer them
    /// Asks what the player's region demands.
    static void Update(Done done);
    /// Shows the form only when an answer is required and missing.
    static void ShowFormIfRequired(Done closed);
    static void ShowPrivacyOptions(Done closed);
};

}
