#pragma once
#include "engine/core/Payload.h"
#include "engine/math/Vector.h"
#include "foundation/gui/TextColors.h"

namespace App {

/// The captions, pop-up lines and sounds that all shops share.
struct ShopFeedback {
    static constexpr int LockedTextID = 106, SpawnTextID = 116, RespawnTextID = 117, OwnedTextID = 156,
                         SpinTextID = 221, AmmoTextID = 4122, NoAdvertTextID = 4159, LoadingTextID = 4160,
                         FreeTextID = 16109;
    static constexpr engine::Color Success{0, 1, 0, 1}, Refusal = TextColors::Refusal;

    static const std::string& Text(int textID);
    static std::string UpperText(int textID);
    static void ShowText(const engine::Payload& sender, std::string_view text, engine::Color color);
    static void ShowRefusal(const engine::Payload& sender, int textID) { ShowText(sender, Text(textID), Refusal); }

    // Through the camera's sound source; silent in scenes without one.
    static void PlaySlide();
    static void PlayBuy();
    static void PlayNoMoney();
};

}
