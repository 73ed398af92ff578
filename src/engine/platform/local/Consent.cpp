#include "engine/platform/Consent.h"
#include "engine/platform/local/StandIn.h"
#include "engine/storage/Preferences.h"

namespace engine {
namespace {

constexpr const char* Key = "consent"; ///< the status
constexpr const char* AnswerKey = "consent|given";

void Keep(Consent::Status status) { StandIn::Store().SetInt(Key, int(status)); }
void TakeAnswer() {
    StandIn::Store().SetInt(AnswerKey, Services::Local().givesConsent);
    Keep(Consent::Status::Obtained);
}

}

Consent::Status Consent::Current() { return Status(StandIn::Store().GetInt(Key)); }
// Obtained only says that the question was answered: a refusal is kept as Obtained with an answer
// of 0 and still forbids adverts.
bool Consent::MayRequestAdverts() {
    return Current() == Status::NotRequired || (Current() == Status::Obtained && StandIn::Store().GetInt(AnswerKey));
}
bool Consent::NeedsPrivacyOptions() { return Current() == Status::Required || Current() == Status::Obtained; }

void Consent::Update(Done done) {
    StandIn::Answer([done = std::move(done)] {
        if (!Services::Local().isOnline) return done("Offline");
        // This overwrites even Obtained, so if consent is needed again later, the status becomes
        // Required and the form takes a new answer.
        if (!Services::Local().needsConsent)
            Keep(Status::NotRequired);
        else if (Current() != Status::Obtained)
            Keep(Status::Required);
        done("");
    });
}
void Consent::ShowFormIfRequired(Done closed) {
    StandIn::Answer([closed = std::move(closed)] {
        if (Current() == Status::Required) TakeAnswer();
        closed("");
    });
}
void Consent::ShowPrivacyOptions(Done closed) {
    StandIn::Answer([closed = std::move(closed)] {
        if (!NeedsPrivacyOptions()) return closed("Not required");
        TakeAnswer();
        closed("");
    });
}

}
