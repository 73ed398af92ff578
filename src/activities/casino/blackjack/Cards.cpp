/*
 * Fills and shuffles the shoe, finds the face of each card, and moves dealt cards across the table
 * one at a time. `DealQueue` starts the card at the head of its list, and `Card::OnFrame` then
 * advances that card and calls back into the queue. The callback removes the head and starts the
 * next card, or reports that dealing is finished once the list is empty.
 */
#include "activities/casino/blackjack/Cards.h"

#include "engine/assets/Assets.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"

ENGINE_DESCRIBE_ENUM(App::CardData::Suit) {
    type.values = {{"Hearts", 0}, {"Diamonds", 1}, {"Spades", 2}, {"Clubs", 3}};
}
ENGINE_DESCRIBE(App::CardDeck) {}
ENGINE_DESCRIBE(App::QvCardContainer::Container) {
    ENGINE_FIELD(Suit);
    ENGINE_FIELD(Ranks);
}
ENGINE_DESCRIBE(App::QvCardContainer) { ENGINE_FIELD(Containers); }
ENGINE_DESCRIBE(App::Card) { ENGINE_FIELD(totalTime); }

namespace App {

// Both name tables are indexed by the enum values, so their order must match `Suit` and `Rank`.
static constexpr const char* SuitNames[] = {"Hearts", "Diamonds", "Spades", "Clubs"};
static constexpr const char* RankNames[] = {"Ace",   "Two",  "Three", "Four", "Five",  "Six", "Seven",
                                            "Eight", "Nine", "Ten",   "Jack", "Queen", "King"};

std::string CardData::DebugName() const {
    return std::string(RankNames[int(rank)]) + " of " + SuitNames[int(suit)] + ", " + std::to_string(GetValue());
}

std::string CardData::GetAssetName() const {
    std::string name = std::string(RankNames[int(rank)]) + SuitNames[int(suit)];
    for (char& letter : name) letter = char(std::tolower(letter));
    return name;
}

engine::Held<engine::Mesh> CardData::GetMesh() const {
    return engine::Assets::Load<engine::Mesh>("Cards/" + GetAssetName());
}

void CardDeck::Shuffle(int deckCount) {
    deck.Clear();
    for (int i = 0; i < std::max(deckCount, 1); ++i) AddDeck();
    RandomiseDeck();
}

void CardDeck::AddDeck() {
    // Counts through the suits in blocks of 13: `i` = 27 gives suit 2 (Spades) and rank 1 (Two).
    for (int i = 0; i < 52; ++i) deck.Add({CardData::Suit(i / 13), CardData::Rank(i % 13)});
}

engine::List<CardData>& CardDeck::FisherYatesCardDeckShuffle(engine::List<CardData>& cards) {
    // Each slot swaps with itself or a later one, so slots already settled are not disturbed
    // again.
    for (int i = 0; i < cards.Count(); ++i)
        std::swap(cards[size_t(i)], cards[size_t(engine::Random::Range(i, cards.Count()))]);
    return cards;
}

// Takes the front card and removes it, so the shoe must not be empty.
CardData CardDeck::GetCard() {
    const CardData card = deck.First();
    deck.RemoveAt(0);
    return card;
}

engine::Held<engine::Mesh> QvCardContainer::GetCardObject(CardData::Suit suit, CardData::Rank rank) const {
    for (const Container& container : Containers)
        if (container.Suit == suit) return container.Ranks[size_t(rank)];
    engine::Raise("The card catalogue lacks a suit");
}

void Card::Animate(std::string_view trigger) {
    if (trigger != REVEAL) FindComponent<engine::AudioSource>()->Play();
    // Must read the previous animation before the next line overwrites it. A card that has never
    // been animated, or was dealt face down, starts at 180 degrees; one already face up starts at
    // 0.
    m_StartRoll = animationName.empty() || animationName == FLIP_DOWN ? 180 : 0;
    animationName = trigger;
    m_Progress = 0;
}

void Card::MoveToPosition(Callback callback) {
    movingCallback = std::move(callback);
    startPosition = Sceneling()->Position();
    // `Animate` has to run first, because the name it sets decides this. A reveal turns on the
    // spot, and the zero length tells `OnFrame` to report it along with the flip.
    journeyLength = animationName == REVEAL ? 0 : Distance(startPosition, endPosition);
}

void Card::OnFrame(float deltaTime) {
    constexpr float FlipHeight = 0.5f; // clears the felt while the card stands on its edge
    if (m_Progress >= 1) return;
    m_Progress = totalTime > 0 ? std::min(m_Progress + deltaTime / totalTime, 1.0f) : 1;
    const float roll = animationName == FLIP_DOWN ? 180 : m_StartRoll * (1 - m_Progress);
    // The lift is a parabola that is zero at both ends: at progress 0.5 it is 0.5 * 4 * 0.5 * 0.5
    // = 0.5, just when a turning card stands at 90 degrees.
    Sceneling()->SetPose(startPosition + (endPosition - startPosition) * m_Progress +
                             engine::Vector3::Up * (FlipHeight * 4 * m_Progress * (1 - m_Progress)),
                         engine::Quaternion::Euler({0, 0, roll}));
    if (m_Progress > 0.9f && animatingCallback) {
        // The callback is emptied before it is called, so it runs once and may install a
        // successor. A card that stays in place reports to the queue only here, so a queued reveal
        // needs an `animatingCallback` for the queue to go on.
        std::exchange(animatingCallback, {})(this);
        if (journeyLength == 0 && movingCallback) Callback{movingCallback}(this);
    }
    if (m_Progress >= 1 && std::exchange(journeyLength, 0.0f) > 0) Callback{movingCallback}(this);
}

void DealQueue::DealCard(const Item& card) {
    // The test comes before the card is added; afterwards the list would never be empty and the
    // first card would not start.
    if (processList.IsEmpty()) AnimateToPosition(card);
    Queue(card);
}

void DealQueue::AnimateToPosition(const Item& card) {
    card->Animate(card->triggerName);
    card->MoveToPosition([this](const Item& moved) { OnFinishedMoving(moved); });
}

void DealQueue::AnimateCard(const Item& card, std::string_view animationName, Card::Callback animationCallback) {
    // `IsFaceDown` reads this name, so a card given `REVEAL` counts in the next score calculation,
    // before it has visibly turned.
    card->triggerName = animationName;
    card->animatingCallback = std::move(animationCallback);
    DealCard(card);
}

void DealQueue::OnFinishedMoving(const Item&) {
    // The finished card leaves first, so a callback that deals again finds an empty list and its
    // card starts at once.
    processList.RemoveAt(0);
    if (processList.IsEmpty())
        finishedDealing();
    else
        AnimateToPosition(processList.First());
}

}
