/*
 * Plays social gestures on one person by either of two ways: an animator that has the social
 * action parameter, or else a clip player. The person runs on unscaled time from construction
 * until End.
 */
#include "activities/quests/Gestures.h"
#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/scene/Sceneling.h"

namespace App {

using engine::Ref;

static engine::Name SocialAction() {
    static const engine::Name name("SocialAction");
    return name;
}

struct GestureNames {
    const char* clip; ///< of a figure
    int socialAction; ///< the animator's parameter
};
// Show uses the kind as an index, so the rows must keep the order of Kind: Agree is 3 and gives
// "nod_yes" or 8. Animators get the same value for Idle and Listen, and for Agree and Cheer.
static constexpr GestureNames NamesOf[]{{"idle", 0},    {"listen", 0},  {"explain", 5},
                                        {"nod_yes", 8}, {"say_no", 11}, {"cheer", 8}};

/// A figure's mesh has one, too, but nothing that drives it.
static Ref<engine::Animator> AnimatorOf(const engine::Sceneling& person) {
    const auto animator = person.FindInChildren<engine::Animator>();
    return animator && animator->HasParameter(SocialAction()) ? animator : Ref<engine::Animator>();
}

Gestures::Gestures(Ref<engine::Sceneling> person) : m_Person(std::move(person)) { SetUnscaled(true); }

Gestures& Gestures::operator=(Gestures&& other) noexcept {
    if (this == &other) return *this;
    // The person held so far must be released first, or he would stay in his gesture on unscaled
    // time.
    End();
    m_Person = std::exchange(other.m_Person, {});
    return *this;
}

void Gestures::SetUnscaled(bool isUnscaled) {
    if (!m_Person) return;
    if (const auto animator = AnimatorOf(*m_Person))
        animator->SetUnscaled(isUnscaled);
    else if (const auto figure = m_Person->FindInChildren<engine::ClipPlayer>())
        figure->SetUnscaled(isUnscaled);
}

void Gestures::Show(Kind kind) {
    if (!m_Person) return;
    const auto& [clip, socialAction] = NamesOf[int(kind)];
    if (const auto animator = AnimatorOf(*m_Person))
        animator->SetInteger(SocialAction(), socialAction);
    else if (const auto figure = m_Person->FindInChildren<engine::ClipPlayer>();
             figure && !figure->IsPlaying(clip) && figure->FindClip(clip))
        figure->CrossFade(clip);
}

// The person is forgotten last because both calls need him. On a moved-from object all of this
// does nothing.
void Gestures::End() {
    Show(Kind::Idle);
    SetUnscaled(false);
    m_Person = {};
}

}
