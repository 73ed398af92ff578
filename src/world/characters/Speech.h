#pragma once
#include "engine/core/Event.h"

namespace engine {
class Sceneling;
}

namespace App {

/// What people say, in words. The HUD shows it above the head of whoever is near.
struct Speech {
    /// The speaker's object, his words, and whether nobody else's words may take their place, nor his own.
    static engine::Event<const engine::Ref<engine::Sceneling>&, const std::string&, bool>& Said();
    static constexpr float Reach = 14; ///< metres from the camera, where the words can be read

    /// The text 0 is silence.
    static void Say(const engine::Ref<engine::Sceneling>& speaker, int textID);
    /// The one of the texts that the hero has not heard for longest, whoever said it. None if he has heard all of them
    /// within `silence` seconds, or within some minutes.
    static void SayNext(const engine::Ref<engine::Sceneling>& speaker, std::span<const int> textIDs, double silence);
    static void SayNext(const engine::Ref<engine::Sceneling>& speaker, int firstTextID, int count, double silence);
    /// Whether the hero has not heard it within an hour.
    static bool IsNews(int textID) { return SinceHeard(textID) > 3600; }
    /// Seconds; infinite if he never heard it since the game was started.
    static double SinceHeard(int textID);
    /// The one of the texts that he has not read or heard for longest, of several at random. From now on he knows it.
    static int TakeNext(std::span<const int> textIDs);
    /// Whether he can still follow what the speaker says.
    static bool IsNear(const engine::Ref<engine::Sceneling>& speaker);
    /// Whether the speaker is in the picture, and so near that the hero gets what he says from the beginning.
    static bool HasListener(const engine::Ref<engine::Sceneling>& speaker);
    /// The same; nobody else's words take their place, neither do his own.
    static void SayToTheEnd(const engine::Ref<engine::Sceneling>& speaker, int textID);
    /// What the speaker has to say about a quest that the hero has finished, unless he has heard it. Returns its text,
    /// or 0.
    static int TakeNews(const engine::Ref<engine::Sceneling>& speaker, const std::string& questID);
    /// The same as `Say`, but only news. Returns whether it was said.
    static bool SayRarely(const engine::Ref<engine::Sceneling>& speaker, int textID);
};

}
