/*
 * Checks that references, object memory, events and type lookup hold up when objects die or
 * handlers change in mid-use. Animal, Dog and the plain interface IShout let one object be
 * referred to through different bases. The describe blocks register the names that the last test
 * looks up as text. The reference test relies on its order: the dog is killed, then freed, and
 * then a new one takes its place.
 */
#include "engine/core/Describe.h"
#include "engine/core/ObjectMemory.h"
#include "engine/core/Payload.h"

namespace {

struct IShout {
    virtual ~IShout() = default;
    virtual int Shout() = 0;
};

class Animal : public engine::Object {
    ENGINE_TYPE(Animal)
public:
    int m_Legs = 4;
    engine::List<std::string> m_Names;
    void Grow(int legs) { m_Legs += legs; }
};

class Dog final : public Animal, public IShout {
    ENGINE_TYPE(Dog)
public:
    int Shout() override { return m_Legs; }
    void Kill() { MarkDestroyed(); }
};

}

ENGINE_DESCRIBE(Animal) {
    ENGINE_FIELD(m_Legs);
    ENGINE_FIELD(m_Names);
    type.Operation("Grow", &Animal::Grow);
}
ENGINE_DESCRIBE(Dog) {}

using engine::Ref;

TEST(References, KnowWhetherTheirTargetLives) {
    auto dog = std::make_unique<Dog>();
    Ref<Animal> animal = dog.get();
    Ref<IShout> shout = dog.get();
    EXPECT_TRUE(animal && shout);
    EXPECT_EQ(animal, shout);
    EXPECT_EQ(animal.As<IShout>()->Shout(), 4);

    const engine::LifeRef<Dog> life = dog.get();
    dog->Kill(); // gone at once, yet its operations answer until its memory goes
    EXPECT_FALSE(animal || life);
    // Both references are still usable because the memory is there: 4 legs + 4 legs = 8. After the
    // reset below, the same call throws instead.
    EXPECT_EQ(shout->Shout() + life->Shout(), 8);
    dog.reset();
    EXPECT_THROW(shout->Shout(), engine::Error);
    EXPECT_THROW(Ref<Animal>()->Grow(1), engine::Error);
    EXPECT_EQ(animal, shout);
    EXPECT_FALSE(animal.IsEmpty());

    Dog next; // takes the same place in the table
    EXPECT_FALSE(animal == Ref<Animal>(&next));
    EXPECT_FALSE(animal);
    // EndLife turns a LifeRef made earlier false, while a fresh Ref to the same object still
    // holds.
    const engine::LifeRef<Dog> first = &next;
    next.EndLife();
    EXPECT_FALSE(first);
    EXPECT_THROW(first->Shout(), engine::Error);
    EXPECT_TRUE(Ref<Dog>(&next));
}

TEST(Objects, GiveTheirMemoryBackWithoutHarmToThoseThatLive) {
    constexpr int Count = 20'000, Kept = 3'000; // one of so many stays
    std::vector<std::unique_ptr<Dog>> dogs;
    for (int round = 0; round < 2; ++round) {
        while (dogs.size() < Count) {
            dogs.push_back(std::make_unique<Dog>());
            dogs.back()->m_Legs = int(dogs.size());
        }
        // Indexes 0, 3000 ... 18000 survive, seven dogs, and the erase moves them to the front
        // before the next round refills the list.
        for (int i = 0; i < Count; ++i)
            if (i % Kept) dogs[size_t(i)].reset();
        engine::FreeObjectMemory();
        std::erase(dogs, nullptr);
    }
    for (int i = 0; i < Count; ++i) dogs.push_back(std::make_unique<Dog>());
    std::set<Dog*> places;
    for (const auto& dog : dogs) places.insert(dog.get());
    EXPECT_EQ(places.size(), dogs.size()); // no memory is given twice
    // Legs were set to the size after the push, so the survivor from index 3000 has 3001, even
    // after the moves.
    for (int i = 0; i * Kept < Count; ++i) EXPECT_EQ(dogs[size_t(i)]->m_Legs, i * Kept + 1);
}

TEST(Events, TolerateChangesWhileRaised) {
    struct Ear : engine::Object {
        std::string heard;
        void Hear(int n) { heard += std::to_string(n); }
    };
    engine::Event<int> event;
    auto a = std::make_unique<Ear>();
    Ear b;
    event.Add(a.get(), &Ear::Hear);
    event.Add(&b, [&](int) {
        event.Remove(a.get(), &Ear::Hear);
        event.Add(&b, &Ear::Hear);
    });
    event.Add(a.get(), &Ear::Hear);
    event.Raise(1);
    EXPECT_EQ(a->heard, "11"); // the first of the two equal ones was removed, after it had been called
    EXPECT_EQ(b.heard, "");
    a.reset();
    // The handler adds b once more during this raise, yet b hears "2" once: additions wait for the
    // next raise.
    event.Raise(2);
    EXPECT_EQ(b.heard, "2");
}

TEST(Types, AreFoundByName) {
    const engine::Type* type = engine::Type::Find("Dog");
    ASSERT_TRUE(type && type->IsA(Animal::StaticType()));
    std::unique_ptr<engine::Object> dog(type->Create());
    int two = 2;
    type->FindOperation("Grow")->call(*dog, &two);
    EXPECT_EQ(*static_cast<int*>(const_cast<void*>(type->FindField("m_Legs")->In(type->Start(*dog)))), 6);
}
