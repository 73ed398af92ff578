/*
 * Delivers messages to the callbacks that owners have subscribed. m_Messages is indexed by the
 * number of the message id and holds a list of entries, each with an owner and two callback slots,
 * one for sends with one data value and one for sends with two. A callback may itself subscribe,
 * unsubscribe, send or clear, so during a send entries are only marked or set aside, and the
 * outermost send cleans up when it ends.
 */
#include "foundation/app/messaging/Messages.h"

using engine::Name;
using engine::Payload;

namespace App {

Messages::Subscribers& Messages::Of(Name messageID) {
    // Growing moves only the pointers, not the lists behind them, so a running send keeps a valid
    // list. Id 7 in an empty table makes 8 places.
    if (messageID.Id() >= m_Messages.size()) m_Messages.resize(messageID.Id() + 1);
    auto& subscribers = m_Messages[messageID.Id()];
    if (!subscribers) subscribers = std::make_unique<Subscribers>();
    return *subscribers;
}

Messages::Subscriber& Messages::GetOrCreateSubscriber(Name messageID, const engine::Object* owner) {
    Subscribers& subscribers = Of(messageID);
    // An owner has one live entry per message, so subscribing again replaces the callback of that
    // kind. Entries marked as gone are passed over, as the cleanup would take the new callback
    // with them.
    for (Subscriber& subscriber : subscribers)
        if (!subscriber.isGone && subscriber.owner == owner) return subscriber;
    return subscribers.emplace_back(Subscriber{const_cast<engine::Object*>(owner)});
}

void Messages::Subscribe(Name messageID, const engine::Object* owner, MessageCallback callback) {
    GetOrCreateSubscriber(messageID, owner).callback = std::move(callback);
}

void Messages::Subscribe(Name messageID, const engine::Object* owner, MessageCallback2 callback) {
    GetOrCreateSubscriber(messageID, owner).callback2 = std::move(callback);
}

template <class Callback>
void Messages::Remove(Name messageID, const engine::Object* owner, Callback Subscriber::* slot,
                      const Callback& callback) {
    Subscribers* subscribers = Find(messageID);
    if (!subscribers) return;
    for (auto place = subscribers->begin(); place != subscribers->end(); ++place) {
        if (place->isGone || !(place->owner == owner)) continue;
        if (!((*place).*slot == callback)) return;
        (*place).*slot = {};
        // The entry stays as long as its other slot is in use.
        if (place->callback || place->callback2) return;
        // Erasing would shift the list under a running send: with entry 1 gone, entry 2 would move
        // to 1 and the loop would go on at 2, missing it.
        if (m_IsSending)
            place->isGone = m_HasGone = true;
        else
            subscribers->erase(place);
        return;
    }
}

void Messages::Unsubscribe(Name messageID, const engine::Object* owner, const MessageCallback& callback) {
    Remove(messageID, owner, &Subscriber::callback, callback);
}

void Messages::Unsubscribe(Name messageID, const engine::Object* owner, const MessageCallback2& callback) {
    Remove(messageID, owner, &Subscriber::callback2, callback);
}

template <auto Slot, class... Data>
[[gnu::always_inline]] inline void Messages::SendTo(Name messageID, const Data&... data) {
    Subscribers* const subscribers = Find(messageID);
    if (!subscribers) return;
    struct Sending {
        Messages& bus;
        const bool isOutermost;
        explicit Sending(Messages& b) : bus(b), isOutermost(!b.m_IsSending) { bus.m_IsSending = true; }
        // Nested sends leave the flag set, since the outer loop still walks its list. As a
        // destructor this also runs when a callback throws.
        ~Sending() {
            if (!isOutermost) return;
            bus.m_IsSending = false;
            if (bus.m_HasGone) [[unlikely]]
                bus.CleanUp();
        }
    } sending(*this);
    // The end is read each time, so subscribers added meanwhile get the message too.
    for (size_t i = 0; subscribers->begin() + i < subscribers->end(); ++i) {
        Subscriber& subscriber = (*subscribers)[i];
        if (!(subscriber.*Slot)) continue;
        (subscriber.*Slot)(data...); // it may move while it runs: nothing of it is touched after
    }
}

void Messages::CleanUp() {
    m_HasGone = false;
    m_Cleared.clear();
    for (const auto& subscribers : m_Messages)
        if (subscribers) std::erase_if(*subscribers, [](const Subscriber& subscriber) { return subscriber.isGone; });
}

// The service locator's sends, which follow in the same translation unit, need no calls to these.
[[gnu::always_inline]] void Messages::Send(Name messageID, const Payload& sender, const Payload& data) {
    SendTo<&Subscriber::callback>(messageID, sender, data);
}

void Messages::Send(Name messageID, const Payload& sender, const Payload& data, const Payload& data2) {
    SendTo<&Subscriber::callback2>(messageID, sender, data, data2);
}

void Messages::Clear() {
    if (m_IsSending) { // the running send frees the list when it ends
        // The lists are kept alive in m_Cleared because running sends still point to them; their
        // emptied callbacks make those loops skip what is left.
        for (auto& subscribers : m_Messages) {
            if (!subscribers) continue;
            for (Subscriber& subscriber : *subscribers) subscriber.callback = {}, subscriber.callback2 = {};
            m_Cleared.push_back(std::move(subscribers));
        }
        m_HasGone = true;
    }
    m_Messages.clear();
}

}
