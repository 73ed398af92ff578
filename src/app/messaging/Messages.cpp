/*
 * Delivers messages to subscribers held in a table indexed by the message's id. Each owner has one
 * entry per message, with a slot for callbacks with one piece of data and a slot for those with
 * two. Callbacks may subscribe, unsubscribe, send or clear while a send runs, so removal is then
 * only marked and the lists are tidied when the outermost send ends.
 */
#include "app/messaging/Messages.h"

using engine::Name;
using engine::Payload;

namespace App {

Messages::Message& Messages::Of(Name messageID) {
    // Id 7 in a table of 3 grows it to 8, the slots between staying empty. The messages are held
    // by pointer, so one being sent keeps its address when the table grows.
    if (messageID.Id() >= m_Messages.size()) m_Messages.resize(messageID.Id() + 1);
    auto& message = m_Messages[messageID.Id()];
    if (!message) message = std::make_unique<Message>();
    return *message;
}

Messages::Subscriber& Messages::GetOrCreateSubscriber(Name messageID, const engine::Object* owner) {
    Message& message = Of(messageID);
    // An entry marked as gone is not reused, as CleanUp would erase it along with its new
    // callback.
    for (Subscriber& subscriber : message.subscribers)
        if (!subscriber.isGone && subscriber.owner == owner) return subscriber;
    return message.subscribers.emplace_back(Subscriber{const_cast<engine::Object*>(owner)});
}

// Subscribing again with the same owner replaces the earlier callback of this kind and leaves the
// other kind alone.
void Messages::Subscribe(Name messageID, const engine::Object* owner, MessageCallback callback) {
    GetOrCreateSubscriber(messageID, owner).callback = std::move(callback);
}

void Messages::Subscribe(Name messageID, const engine::Object* owner, MessageCallback2 callback) {
    GetOrCreateSubscriber(messageID, owner).callback2 = std::move(callback);
}

template <class Callback>
void Messages::Remove(Name messageID, const engine::Object* owner, Callback Subscriber::* slot, const Callback& callback) {
    Message* message = Find(messageID);
    if (!message) return;
    for (auto place = message->subscribers.begin(); place != message->subscribers.end(); ++place) {
        if (place->isGone || !(place->owner == owner)) continue;
        // Another callback has taken the slot since, and it stays.
        if (!((*place).*slot == callback)) return;
        (*place).*slot = {};
        if (place->callback || place->callback2) return;
        // Erasing during a send would shift the entries under the loop in SendTo, and the one
        // after would be skipped. Marked entries have empty slots, so they are passed over until
        // CleanUp.
        if (m_IsSending) place->isGone = message->hasGone = true;
        else message->subscribers.erase(place);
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
    Message* const message = Find(messageID);
    if (!message) return;
    // Works through its destructor, so the flag is reset even when a callback throws. A nested
    // send leaves both the flag and the tidying to the outermost one.
    struct Sending {
        Messages& bus;
        Message& message;
        const bool isOutermost;
        Sending(Messages& b, Message& m) : bus(b), message(m), isOutermost(!b.m_IsSending) { bus.m_IsSending = true; }
        ~Sending() {
            if (!isOutermost) return;
            bus.m_IsSending = false;
            if (message.hasGone || !bus.m_Cleared.empty()) [[unlikely]] bus.CleanUp(message);
        }
    } sending(*this, *message);
    // The length is read again each time: whoever joins meanwhile still gets the message.
    for (size_t i = 0; i < message->subscribers.size(); ++i) {
        Subscriber& subscriber = message->subscribers[i];
        if (!(subscriber.*Slot)) continue;
        (subscriber.*Slot)(data...);   // it may move while it runs: nothing of it is touched after
    }
}

void Messages::CleanUp(Message& message) {
    message.hasGone = false;
    std::erase_if(message.subscribers, [](const Subscriber& subscriber) { return subscriber.isGone; });
    // Must come last: after a Clear during the send, m_Cleared may own the very message that was
    // passed in.
    m_Cleared.clear();
}

void Messages::Send(Name messageID, const Payload& sender, const Payload& data) { SendTo<&Subscriber::callback>(messageID, sender, data); }

void Messages::Send(Name messageID, const Payload& sender, const Payload& data, const Payload& data2) {
    SendTo<&Subscriber::callback2>(messageID, sender, data, data2);
}

void Messages::Clear() {
    if (m_IsSending) {   // the running send ends, its list goes after it
        for (auto& message : m_Messages) {
            if (!message) continue;
            // Emptied slots keep the running send from reaching the remaining subscribers.
            for (Subscriber& subscriber : message->subscribers) subscriber.callback = {}, subscriber.callback2 = {};
            // The loop in SendTo still reads this list, so it is kept alive here. Whoever
            // subscribes after the Clear gets a fresh message, which the running send does not
            // serve.
            m_Cleared.push_back(std::move(message));
        }
    }
    m_Messages.clear();
}

}
