#pragma once
#include "engine/core/Event.h"
#include "engine/core/Name.h"
#include "engine/core/Payload.h"

namespace App {

using MessageCallback = engine::Listener<const engine::Payload&, const engine::Payload&>; ///< sender, data
using MessageCallback2 = engine::Listener<const engine::Payload&, const engine::Payload&, const engine::Payload&>;

/// The synchronous bus: a send calls every subscriber of its id at once, in the order of subscription. An owner has one
/// callback for each id and form; a later one replaces it. Everything may be called from inside a callback.
class Messages {
public:
    void Send(engine::Name messageID, const engine::Payload& sender, const engine::Payload& data);
    void Send(engine::Name messageID, const engine::Payload& sender, const engine::Payload& data,
              const engine::Payload& data2);
    void Subscribe(engine::Name messageID, const engine::Object* owner, MessageCallback callback);
    void Subscribe(engine::Name messageID, const engine::Object* owner, MessageCallback2 callback);
    /// A callback other than the stored one changes nothing.
    void Unsubscribe(engine::Name messageID, const engine::Object* owner, const MessageCallback& callback);
    void Unsubscribe(engine::Name messageID, const engine::Object* owner, const MessageCallback2& callback);
    void Clear();

private:
    /// Both forms of one owner for one id. It stays in place until both are gone.
    struct Subscriber {
        engine::Ref<engine::Object> owner;
        MessageCallback callback;
        MessageCallback2 callback2;
        bool isGone = false;
    };
    using Subscribers = std::vector<Subscriber>;

    Subscribers& Of(engine::Name messageID);
    Subscribers* Find(engine::Name messageID) {
        return messageID.Id() < m_Messages.size() ? m_Messages[messageID.Id()].get() : nullptr;
    }
    Subscriber& GetOrCreateSubscriber(engine::Name messageID, const engine::Object* owner);
    template <class Callback>
    void Remove(engine::Name messageID, const engine::Object* owner, Callback Subscriber::* slot,
                const Callback& callback);
    void CleanUp();
    template <auto Slot, class... Data>
    void SendTo(engine::Name messageID, const Data&... data);

    std::vector<std::unique_ptr<Subscribers>> m_Messages; ///< by the number of their name
    std::vector<std::unique_ptr<Subscribers>> m_Cleared;  ///< while a send runs through them
    bool m_IsSending = false;
    bool m_HasGone = false; ///< some unsubscribed during the send
};

}
