/*
 * Acts as an advert network without contacting one: answers arrive through StandIn::Answer, and
 * their outcome follows Services::Local(). Interstitial and rewarded adverts need a Load before
 * each Show, because showing uses up the readiness. Billboard requests wait in a queue, run under
 * a limit and end in Loaded, Failed or Empty. An audio advert occupies `audioPlace` from Show
 * until Closed, so only one plays at a time. All three share s_State, which is reset when the loop
 * quits.
 */
#include "engine/platform/Adverts.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/platform/local/StandIn.h"

namespace engine {
namespace {

struct State {
    bool isInitialized = false, isBannerWanted = false, isShowing = false;
    // Indexed by the number of an AdvertKind, which therefore has to stay below 3.
    std::array<bool, 3> isReady{};

    bool hasBillboards = false;
    // `contents` caps the places filled at one time, `requests` those being asked for at one time.
    int contents = 12, requests = 4; ///< limits
    int underway = 0;
    std::vector<std::string> waiting; ///< places whose request has not begun
    std::set<std::string> filled;
    size_t nextPicture = 0;

    bool hasAudio = false, isAudioPaused = false;
    std::string audioPlace; ///< where one is playing
} s_State;

// The comma expression registers the reset during static initialization; the constant itself
// carries no information. The reset also brings back the default limits.
const bool s_ClearsUp = (Loop::OnQuit("adverts", [] { s_State = {}; }), true);

bool HasAdverts() { return Services::Local().isOnline && Services::Local().hasAdverts; }

void BeginRequests() {
    // With a limit of 4 and 6 places waiting, 4 begin now, and each answer lets one more begin.
    while (s_State.underway < s_State.requests && !s_State.waiting.empty()) {
        const std::string place = s_State.waiting.front();
        s_State.waiting.erase(s_State.waiting.begin());
        ++s_State.underway;
        StandIn::Answer([place] {
            // The slot is freed and passed on before an event is raised, so no early return below
            // can keep it, and a listener that requests again meets a correct count.
            --s_State.underway;
            BeginRequests();
            if (!Services::Local().isOnline) return BillboardAdverts::Failed().Raise(place);
            std::vector<std::filesystem::path> pictures;
            std::error_code error;
            // With the error code, a folder that cannot be read gives no entries instead of an
            // exception, and the request ends as Empty.
            for (const auto& entry : std::filesystem::directory_iterator(Services::Local().billboards, error))
                pictures.push_back(entry.path());
            if (pictures.empty() || !HasAdverts() || int(s_State.filled.size()) >= s_State.contents)
                return BillboardAdverts::Empty().Raise(place);
            // Directories are listed in no particular order; sorting makes the sequence of
            // pictures repeatable.
            std::sort(pictures.begin(), pictures.end());
            s_State.filled.insert(place);
            // Goes round the pictures: with 3 of them the indices are 0, 1, 2, 0.
            BillboardAdverts::Loaded().Raise({place, pictures[s_State.nextPicture++ % pictures.size()]});
        });
    }
}

void EndAudio(const std::string& place) {
    // While paused, the end is only put off and tried again every 0.1 seconds, so an advert whose
    // time ran out during a pause closes shortly after it.
    if (s_State.isAudioPaused) return StandIn::Answer([place] { EndAudio(place); }, 0.1f);
    // Cleared before the event, so that a listener may show the next advert at once.
    s_State.audioPlace.clear();
    AudioAdverts::Closed().Raise(place);
}

}

void Adverts::Initialize(const std::string&) {
    StandIn::Answer([] {
        s_State.isInitialized = true;
        Initialized().Raise();
    });
}
bool Adverts::IsInitialized() { return s_State.isInitialized; }
void Adverts::SetConsent(bool) {} // nobody is told here
void Adverts::SetMetadata(const std::string&, const std::string&) {}

void Adverts::Load(AdvertKind kind) {
    StandIn::Answer([kind] {
        // Judged when the answer arrives, so an Initialize that finishes in the meantime counts.
        // Rewarded adverts do not depend on hasUnaskedAdverts, because the player asks for them.
        const bool isReady = s_State.isReady[size_t(kind)] =
            s_State.isInitialized && HasAdverts() &&
            (kind == AdvertKind::Rewarded || Services::Local().hasUnaskedAdverts);
        Told().Raise(kind, isReady ? AdvertNews::Ready : AdvertNews::LoadFailed, isReady ? "" : "No advert");
    });
}
bool Adverts::IsReady(AdvertKind kind) { return s_State.isReady[size_t(kind)]; }

void Adverts::Show(AdvertKind kind) {
    // For a banner this only records the wish; IsBannerShown combines it with readiness, so Load
    // and Show may come in either order.
    if (kind == AdvertKind::Banner) return void(s_State.isBannerWanted = true);
    const bool canShow = IsReady(kind) && !s_State.isShowing;
    // Claimed at once rather than in the answer, so a second Show in the same frame finds nothing
    // ready and is told ShowFailed.
    if (canShow) s_State.isReady[size_t(kind)] = false, s_State.isShowing = true;
    StandIn::Answer(
        [kind, canShow] {
            if (!canShow) return Told().Raise(kind, AdvertNews::ShowFailed, "No advert is ready");
            StandIn::FreezeLoop(true);
            // Answers keep arriving while the loop is frozen, as Services::Tick goes on, and this
            // one ends the freeze.
            StandIn::Answer(
                [kind] {
                    StandIn::FreezeLoop(false);
                    s_State.isShowing = false;
                    // An interstitial always counts as completed, a rewarded advert only when it
                    // was watched to the end. Closed follows in both cases, so a reward is known
                    // before it.
                    if (kind == AdvertKind::Interstitial || Services::Local().watchesAdverts)
                        Told().Raise(kind, AdvertNews::Completed, "");
                    Told().Raise(kind, AdvertNews::Closed, "");
                },
                Services::Local().advertSeconds);
            Told().Raise(kind, AdvertNews::Opened, "");
        },
        0);
}
void Adverts::HideBanner() { s_State.isBannerWanted = false; }
bool Adverts::IsBannerShown() { return s_State.isBannerWanted && IsReady(AdvertKind::Banner); }

Event<>& Adverts::Initialized() {
    static auto& event = *new Event<>;
    return event;
}
Event<AdvertKind, AdvertNews, std::string>& Adverts::Told() {
    static auto& event = *new Event<AdvertKind, AdvertNews, std::string>;
    return event;
}

void BillboardAdverts::Initialize(const Audience&) { s_State.hasBillboards = true; }
bool BillboardAdverts::IsInitialized() { return s_State.hasBillboards; }
void BillboardAdverts::SetLimits(int contents, int requests) {
    // At least one request, or BeginRequests would never start any. A `contents` of 0 is allowed
    // and makes requests end as Empty.
    s_State.contents = contents, s_State.requests = std::max(1, requests);
}
void BillboardAdverts::Request(const std::string& place) {
    s_State.waiting.push_back(place);
    BeginRequests();
}
// Makes room under the `contents` limit for another place.
void BillboardAdverts::Release(const std::string& place) { s_State.filled.erase(place); }
void BillboardAdverts::Interact(const std::string& place, Vector2 point) {
    Log::Info("Billboard {0} was touched at {1:0.00}, {2:0.00}", place, point.x, point.y);
}

Event<BillboardAdverts::Content>& BillboardAdverts::Loaded() {
    static auto& event = *new Event<Content>;
    return event;
}
Event<std::string>& BillboardAdverts::Failed() {
    static auto& event = *new Event<std::string>;
    return event;
}
Event<std::string>& BillboardAdverts::Empty() {
    static auto& event = *new Event<std::string>;
    return event;
}

void AudioAdverts::Initialize(const std::string&) {
    StandIn::Answer([] {
        s_State.hasAudio = Services::Local().isOnline;
        Initialized().Raise(s_State.hasAudio, s_State.hasAudio ? "" : "Offline");
    });
}
bool AudioAdverts::IsInitialized() { return s_State.hasAudio; }
bool AudioAdverts::IsAvailable(const std::string&) {
    return s_State.hasAudio && HasAdverts() && Services::Local().hasUnaskedAdverts && s_State.audioPlace.empty();
}
void AudioAdverts::Show(const std::string& place) {
    // Nothing is raised in this case, so a caller that waits for Closed should ask IsAvailable
    // first.
    if (!IsAvailable(place)) return;
    s_State.audioPlace = place;
    StandIn::Answer([place] { EndAudio(place); }, Services::Local().advertSeconds);
}
void AudioAdverts::SetPaused(bool isPaused) { s_State.isAudioPaused = isPaused; }

Event<bool, std::string>& AudioAdverts::Initialized() {
    static auto& event = *new Event<bool, std::string>;
    return event;
}
Event<std::string>& AudioAdverts::Closed() {
    static auto& event = *new Event<std::string>;
    return event;
}

}
