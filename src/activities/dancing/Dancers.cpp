/*
 * Chooses dance animations for the player and the background dancers and eases them back to where
 * they started. Both dancers share DancePicker, which writes a rhythm and a dance id into the
 * animator and decides when the next pick is due. The player's rhythm follows the selected song
 * and the number of active symbols, while a background dancer keeps the one it was set up with.
 * Init has to come before any other picker call, since it supplies the animator.
 */
#include "activities/dancing/Dancers.h"
#include "activities/dancing/DancingManager.h"
#include "activities/dancing/DropboxMusicManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "world/characters/Agent.h"

ENGINE_DESCRIBE(App::PlayerDancer) {
    ENGINE_FIELD(minDanceAnimChangeDelay);
    ENGINE_FIELD(maxDanceAnimChangeDelay);
}
ENGINE_DESCRIBE(App::BackgroundDancer) {
    ENGINE_FIELD(rhytmType);
    ENGINE_FIELD(minDanceAnimChangeDelay);
    ENGINE_FIELD(maxDanceAnimChangeDelay);
}
ENGINE_DESCRIBE(App::DancingDefaultBehavior) {}
ENGINE_DESCRIBE(App::DancingGamePlayerDecorator) {}

namespace App {

using engine::Random, engine::Ref;

namespace {

// No symbols means the slowest rhythm even in a breakdance song, because that test comes first.
// Otherwise 1 or 2 symbols give slow, 3 mid and 4 or more fast.
RhytmType RhytmFor(int symbols, bool isBreakdance) {
    if (symbols == 0) return RhytmType::VerySlowRhytm;
    if (isBreakdance) return RhytmType::BreakdanceRhytm;
    return symbols < 3 ? RhytmType::SlowRhytm : symbols == 3 ? RhytmType::MidRhytm : RhytmType::FastRhytm;
}

}

void DancePicker::Init(const Ref<engine::Animator>& newAnimator, int rhytm) {
    animator = newAnimator;
    SetRhytm(RhytmType(rhytm));
    // Pick uses the rhythm's value as an index into this list, so the order here has to match
    // RhytmType.
    rhytmCounts = {animator->Integer("VerySlowRhytmAnimCount"), animator->Integer("SlowRhytmAnimCount"),
                   animator->Integer("MidRhytmAnimCount"), animator->Integer("FastRhytmAnimCount"),
                   animator->Integer("BreakdanceRhytmAnimCount")};
}

void DancePicker::SetRhytm(RhytmType rhytm) { animator->SetInteger("CurrentRhytm", int(rhytm)); }

// Whichever comes first counts: with a delay of 8 s and an animation of 3 s, the next pick is due
// after 3 s.
bool DancePicker::IsDue() const {
    const engine::StateInfo state = animator->CurrentState();
    // During a cross-fade the current state is still the one that has just been replaced.
    return engine::Time::Now() > timer || (state.length <= state.time && !animator->IsInTransition());
}

void DancePicker::Pick(RhytmType rhytm, int minDelay, int maxDelay) {
    constexpr int MaxDraws = 5;
    // Idle has no entry in the counts and must not be used as an index.
    const int count = rhytm == RhytmType::Idle ? 0 : rhytmCounts[size_t(rhytm)];
    int id = lastId;
    // Redraws to avoid showing the same dance twice in a row. The limit is needed because a new id
    // may not exist: Idle, with a count of 0, can only draw 0 again.
    for (int draw = 0; draw < MaxDraws && id == lastId; ++draw) id = Random::Range(0, count);
    animator->SetInteger("CurrentDanceID", id);
    lastId = id;
    timer = engine::Time::Now() + Random::Range(minDelay, maxDelay);
}

void PlayerDancer::ForceInitialize() { Initialize(FindComponent<Agent>()); }

void PlayerDancer::OnInitialize(const Ref<Agent>& agent) {
    m_Picker.Init(agent->Animator(), int(RhytmType::Idle));
    m_InitPosition = Position();
}

void PlayerDancer::OnUpdate(float) {
    const Song& song = dancingManager->dropboxMusicManager->SelectedSong();
    if (!song || !m_Picker.IsDue()) return;
    // An idle player stays idle through ordinary songs, whatever the symbols; a breakdance song
    // gets the player going. From then on the rhythm is worked out anew at each pick.
    if (CurrentRhytmType != RhytmType::Idle || song->Breakdance)
        CurrentRhytmType = RhytmFor(dancingManager->activeSymbolObjects.Count(), song->Breakdance);
    m_Picker.SetRhytm(CurrentRhytmType);
    m_Picker.Pick(CurrentRhytmType, minDanceAnimChangeDelay, maxDanceAnimChangeDelay);
}

void BackgroundDancer::OnObjectCreated() {
    m_Picker.Init(FindComponent<engine::Animator>(), rhytmType);
    // The starting place is kept for DancingDefaultBehavior, which pulls the dancer back to it.
    m_InitPosition = Sceneling()->Position();
}

void BackgroundDancer::OnFrame(float) {
    if (m_Picker.IsDue()) m_Picker.Pick(RhytmType::VerySlowRhytm, minDanceAnimChangeDelay, maxDanceAnimChangeDelay);
}

void DancingDefaultBehavior::OnStateMove(engine::Animator& animator, const engine::StateInfo&, int) {
    if (!m_Dancer) m_Dancer = animator.FindComponent<IDancer>();
    if (!m_Dancer) return;
    const auto object = animator.Sceneling();
    // Covers a share of the remaining distance each frame, 4% at a frame time of 0.02 s, so a
    // dancer that has drifted glides back instead of jumping.
    object->SetPosition(Lerp(object->Position(), m_Dancer->InitPosition(), 2 * engine::Time::Delta()));
}

}
