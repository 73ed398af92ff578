#pragma once
#include "engine/core/Ref.h"
#include "foundation/app/ConstantName.h"

namespace engine {
class Sceneling;
}

namespace App {

/// What people say, in words. The HUD shows it above the head of whoever is near.
struct Speech {
    /// From the speaker's object, with the words.
    static inline constinit const ConstantName Said{"speech.said"};
    /// The text 0 is silence.
    static void Say(const engine::Ref<engine::Sceneling>& speaker, int textID);
    /// The same; nobody else's words take their place, neither do his own.
    static void SayToTheEnd(const engine::Ref<engine::Sceneling>& speaker, int textID);
    static inline constinit const ConstantName SaidToTheEnd{"speech.saidToTheEnd"};
    /// The same as `Say`, but not again within an hour of play, also after other scenes. Returns whether it was said.
    static bool SayRarely(const engine::Ref<engine::Sceneling>& speaker, int textID);
};

}
