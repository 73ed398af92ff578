#pragma once
#include "activities/casino/TableParts.h"

namespace App {

struct CardData {
    enum class Suit : int32_t { Hearts, Diamonds, Spades, Clubs };
    enum class Rank : int32_t { Ace, Two, Three, Four, Five, Six, Seven, Eight, Nine, Ten, Jack, Queen, King };

    /// An ace counts 1.
    int GetValue() const { return std::min(int(rank) + 1, 10); }
    std::string DebugName() const;
    std::string GetAssetName() const;
    engine::Held<engine::Mesh> GetMesh() const;

    Suit suit = Suit::Hearts;
    Rank rank = Rank::Ace;
};

/// The shoe.
class CardDeck final : public engine::Component {
    ENGINE_TYPE(CardDeck)
public:
    /// Replaces the shoe with at least one shuffled deck.
    void Shuffle(int deckCount);
    void AddDeck();
    void RandomiseDeck() { FisherYatesCardDeckShuffle(deck); }
    static engine::List<CardData>& FisherYatesCardDeckShuffle(engine::List<CardData>& cards);
    CardData GetCard();

    engine::List<CardData> deck; ///< the next card first
};

/// The faces of the cards.
class QvCardContainer final : public engine::Component {
    ENGINE_TYPE(QvCardContainer)
public:
    struct Container {
        ENGINE_RECORD(Container)
        CardData::Suit Suit = CardData::Suit::Hearts;
        engine::List<engine::Held<engine::Mesh>> Ranks; ///< 13, the ace first
    };
    engine::Held<engine::Mesh> GetCardObject(CardData::Suit suit, CardData::Rank rank) const;

private:
    engine::List<Container> Containers;
};

/// A card on the table: it slides to its place and turns over.
class Card final : public engine::Component {
    ENGINE_TYPE(Card)
public:
    using Callback = std::function<void(const engine::Ref<Card>&)>;
    static constexpr std::string_view FLIP_UP = "FlipUp", FLIP_DOWN = "FlipDown", REVEAL = "Reveal";

    void Animate(std::string_view trigger);
    void MoveToPosition(Callback callback);
    bool AnimatedAndDidntMove() const { return animatingCallback && journeyLength == 0 && movingCallback; }
    bool IsFaceDown() const { return triggerName == FLIP_DOWN; }

    CardData cardData;
    engine::Vector3 endPosition;
    std::string triggerName;    ///< what it plays next
    Callback animatingCallback; ///< called once, when the flip is nearly over

private:
    void OnFrame(float deltaTime) override;

    float totalTime = 0.5f; ///< seconds of a move and of a flip
    engine::Vector3 startPosition;
    float journeyLength = 0; ///< 0 while it does not move
    float m_Progress = 1;    ///< of the move and the flip, 0..1
    float m_StartRoll = 0;   ///< degrees; 180 is face down
    std::string animationName;
    Callback movingCallback;
};

/// Moves dealt cards one after another.
class DealQueue {
public:
    using Item = engine::Ref<Card>;

    void DealCard(const Item& card);
    void Queue(const Item& card) { processList.Add(card); }
    void ProcessNow(const Item& card) { AnimateToPosition(card); }
    void AnimateToPosition(const Item& card);
    void AnimateCard(const Item& card, std::string_view animationName, Card::Callback animationCallback);
    void OnFinishedMoving(const Item& card);
    void OnFinishedDealing(std::function<void()> callback) { finishedDealing = std::move(callback); }

private:
    engine::List<Item> processList; ///< the first is moving
    std::function<void()> finishedDealing;
};

}
