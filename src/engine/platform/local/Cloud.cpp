#include "engine/platform/Cloud.h"
#include "engine/core/Map.h"
#include "engine/loop/Loop.h"
#include "engine/platform/local/StandIn.h"
#include "engine/storage/Preferences.h"

namespace engine {
namespace {

/// The device's copy. The store of the stand-ins plays the server.
struct State {
    std::map<std::string, std::string> texts;
    std::set<std::string> unsent;
    CloudUser::Account toldAccount = CloudUser::Account::Unknown;
    bool wasSynchronized = false;
} s_State;

std::string ServerKey(const std::string& key) { return "cloud|" + key; }

/// What was written last still goes out: else the next start finds an older copy than its own.
void Leave() {
    // Offline or without an account the unsent texts are dropped, as the state is cleared either
    // way.
    if (Services::Local().isOnline && Cloud::IsAvailable())
        for (const std::string& key : s_State.unsent) StandIn::Store().SetText(ServerKey(key), s_State.texts[key]);
    s_State = {};
}
const bool s_ClearsUp = (Loop::OnQuit("cloud", Leave), true);

void Exchange() {
    const CloudUser user = Cloud::User();
    // toldAccount starts as Unknown, which User() does not return, so the first exchange raises
    // the event and later ones only after a change.
    if (std::exchange(s_State.toldAccount, user.account) != user.account) Cloud::UserChanged().Raise(user, "");
    const bool isPossible = Services::Local().isOnline && Cloud::IsAvailable();
    std::vector<std::string> changed;
    if (isPossible) {
        Preferences& server = StandIn::Store();
        // Sending before fetching lets the device's own write win: with "1" unsent here and "2"
        // set elsewhere, the server gets "1" and the loop below finds nothing new.
        for (const std::string& key : std::exchange(s_State.unsent, {}))
            server.SetText(ServerKey(key), s_State.texts[key]);
        for (auto& [key, text] : s_State.texts) {
            std::string newer = server.GetText(ServerKey(key));
            if (newer == text) continue;
            text = std::move(newer);
            changed.push_back(key);
        }
        // The flag is set even when no text differs, so after a first exchange without changes the
        // next ones count as Server.
        const Cloud::Change reason =
            std::exchange(s_State.wasSynchronized, true) ? Cloud::Change::Server : Cloud::Change::FirstSynchronization;
        if (!changed.empty()) Cloud::TextsChanged().Raise(reason, changed);
    }
    Cloud::Synchronized().Raise(isPossible);
}

}

bool Cloud::IsAvailable() { return User().account == CloudUser::Account::Available; }
CloudUser Cloud::User() {
    if (Services::Local().hasAccount) return {"player", CloudUser::Account::Available};
    return {"", CloudUser::Account::None};
}

std::string Cloud::Text(const std::string& key) {
    auto found = s_State.texts.find(key);
    // Cached from here on: a later change on the server reaches this key only through Exchange.
    if (found == s_State.texts.end())
        found = s_State.texts.emplace(key, StandIn::Store().GetText(ServerKey(key))).first;
    return found->second;
}
void Cloud::SetText(const std::string& key, const std::string& text) {
    s_State.texts[key] = text;
    s_State.unsent.insert(key);
}
void Cloud::Synchronize() { StandIn::Answer(Exchange); }
void Cloud::ChangeElsewhere(const std::string& key, const std::string& text) {
    StandIn::Store().SetText(ServerKey(key), text);
}

Event<CloudUser, std::string>& Cloud::UserChanged() {
    static auto& event = *new Event<CloudUser, std::string>;
    return event;
}
Event<bool>& Cloud::Synchronized() {
    static auto& event = *new Event<bool>;
    return event;
}
Event<Cloud::Change, std::vector<std::string>>& Cloud::TextsChanged() {
    static auto& event = *new Event<Change, std::vector<std::string>>;
    return event;
}

}
