#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/Payload.h"
#include "engine/core/Text.h"
#include "engine/math/Vector.h"
#include "foundation/gui/TextColors.h"

namespace engine {
class AudioClip;
}

namespace App {

class ResultWithRewardAdsViewContext;
class ViewsManager;
struct DurationSettings;

/// The texts, sounds and dialogs by which the money activities give feedback.
namespace Feedback {

constexpr engine::Color Red = TextColors::Refusal, Green{0, 1, 0, 1};
constexpr int CloseTextID = 4179;

const std::string& Text(int textID);
std::string Colored(std::string_view text, engine::Color color);
/// "₡1,200"
std::string Money(int amount);
void ShowText(const engine::Payload& sender, const std::string& text);
inline void ShowRefusal(const engine::Payload& sender, int textID) { ShowText(sender, Colored(Text(textID), Red)); }
/// Through the camera; a missing clip is silent.
void Play(const engine::Held<engine::AudioClip>& clip);

/// The time that an advert placement gives or takes off a wait.
DurationSettings AdRewardTime(std::string_view adID);
/// Shows that something is blocked, and offers an advert that shortens the wait by `reward`.
void ShowBlockedOffer(const engine::Ref<ViewsManager>& views, std::string title, const DurationSettings& reward,
                      const std::string& adID, std::function<void(const DurationSettings&)> reduce);

}

}
