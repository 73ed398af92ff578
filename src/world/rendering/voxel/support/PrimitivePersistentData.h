/*
 * Keeps dense lists of primitive records on the CPU and copies them into a ring of graphics
 * buffers. Requests wait in a queue; `UpdateQueued` applies them to the list through the virtual
 * `Apply`, and `BeginUpdateBuffer` then lets the virtual `Fill` write the whole list into the next
 * buffer. One registry ties its records to scene objects and looks them up by object id, the other
 * holds fixed records. `Initialize` must come before any registration, since it empties both the
 * queue and the list.
 */
#pragma once
#include "engine/core/Log.h"
#include "engine/core/Map.h"
#include "engine/render/GraphicsBuffer.h"
#include "engine/scene/Sceneling.h"

namespace Zt::VoxelRendering {

struct BufferAndCount {
    engine::Held<engine::GraphicsBuffer> buffer;
    int count = 0;
};

/// A record that can be placed in the world by a scene object.
template <class T>
concept ITransformCopy = requires(const T record, const engine::Sceneling& object) {
    { record.TransformCopy(object) } -> std::same_as<T>;
};

/// What both registries share: a dense list, a queue that is applied in batches, and a ring of graphics buffers.
template <class T, class Operation, int BufferCount>
class PrimitiveStore {
public:
    static constexpr int BUFFER_COUNT = BufferCount;
    static constexpr int OperationsPerFrame = 32;

    PrimitiveStore(int capacity, bool gpuBuffer, std::string name)
        : name(std::move(name)), capacity(capacity), gpuBuffer(gpuBuffer) {}
    PrimitiveStore(const PrimitiveStore&) = delete;
    virtual ~PrimitiveStore() = default;

    bool IsCreated() const { return m_isCreated; }
    std::span<T> Primitives() { return primitives; }
    // -1 tells a store that is not created from an empty one, which gives 0.
    int PrimitivesCount() const { return m_isCreated ? int(primitives.size()) : -1; }
    int PrimitivesCache() const { return m_isCreated ? int(primitives.capacity()) : -1; }

    // Goes through the virtual `Dispose`, so a derived registry's maps are emptied together with
    // the list. Without `gpuBuffer` no buffers are made, and `BeginUpdateBuffer` raises as soon as
    // the list has records.
    void Initialize() {
        Dispose();
        primitives.reserve(capacity);
        for (int i = 0; gpuBuffer && i < BUFFER_COUNT; ++i)
            buffer[i] = engine::NewAsset<engine::GraphicsBuffer>(
                name + "_Swap" + std::to_string(i), engine::GraphicsBuffer::Kind::Structured, capacity, int(sizeof(T)));
        m_isCreated = true;
    }
    // `m_version` and `m_content` are kept, so the version does not start over for a reader that
    // compares it.
    virtual void Dispose() {
        primitives = std::vector<T>();
        updateQueue.clear();
        buffer = {};
        currentIndex = 0;
        m_isCreated = writing = false;
    }
    void Clear() { Initialize(); }

    /// Applies the oldest queued operations, so that a scene load spreads over several frames.
    void UpdateQueued() {
        // 100 queued operations take four calls: 32, 32, 32 and 4. Entries that turn out to do
        // nothing count too.
        for (int i = 0; i < OperationsPerFrame && !updateQueue.empty(); ++i) {
            Apply(updateQueue.front());
            updateQueue.pop_front();
        }
    }

    // With three buffers the index runs 0, 1, 2, 0, so the one just written is left alone for the
    // next two updates. With one buffer it stays 0.
    void Increment() { currentIndex = (currentIndex + 1) % BUFFER_COUNT; }
    // The count is the list's present length, so it fits the buffer's content only until the list
    // next changes.
    BufferAndCount GetBufferAndCountNoIncrement() const {
        if (!buffer[currentIndex] || !buffer[currentIndex]->IsValid()) engine::Raise("Graphics Buffer is Invalid!");
        return {buffer[currentIndex], int(primitives.size())};
    }
    /// Fills the next buffer of the ring; the GPU gets it in `EndUpdateBuffer`.
    void BeginUpdateBuffer() {
        // A write that is still open must end before `Increment`, because `EndUpdateBuffer` works
        // on the buffer at `currentIndex`.
        EndUpdateBuffer();
        // An empty list opens no write and leaves the ring where it is. Hash 0 stands for it, so
        // going from some records to none still changes the version.
        if (primitives.empty()) return NoteContent(0);
        Increment();
        const BufferAndCount target = GetBufferAndCountNoIncrement();
        const std::span<T> records = target.buffer->template BeginWrite<T>(0, target.count);
        Fill(records);
        // Hashes the records as `Fill` wrote them, not the list, so a sphere whose object has
        // moved counts as new content.
        NoteContent(
            std::hash<std::string_view>()({reinterpret_cast<const char*>(records.data()), records.size() * sizeof(T)}));
        // Kept for `EndWrite`, because the list may change length before the write ends.
        writtenCount = target.count;
        writing = true;
    }
    /// Incremented when the buffer's content has changed.
    int Version() const { return m_version; }
    void EndUpdateBuffer() {
        // The flag is cleared in the same step, so a second call, or one after an empty update,
        // does nothing.
        if (std::exchange(writing, false)) buffer[currentIndex]->EndWrite(writtenCount);
    }
    void UpdateBuffer() {
        BeginUpdateBuffer();
        EndUpdateBuffer();
    }

protected:
    virtual void Apply(const Operation& operation) = 0;
    // `into` has one element for each record of the list, in the same order.
    virtual void Fill(std::span<T> into) const = 0;

    std::string name;
    int capacity; ///< elements of each graphics buffer
    bool gpuBuffer;
    std::deque<Operation> updateQueue;
    std::vector<T> primitives;

private:
    void NoteContent(size_t hash) {
        if (std::exchange(m_content, hash) != hash) ++m_version;
    }

    std::array<engine::Held<engine::GraphicsBuffer>, BufferCount> buffer;
    size_t m_content = 0; ///< a hash
    int m_version = 0;
    int currentIndex = 0;
    int writtenCount = 0;
    bool m_isCreated = false;
    bool writing = false;
};

struct PrimitiveOperation {
    uint64_t id; ///< of the scene object
    bool isRemoval;
};

/// Primitives that follow scene objects, one for each object.
template <class T>
class PrimitivePersistentData final : public PrimitiveStore<T, PrimitiveOperation, 3> {
    using Base = PrimitiveStore<T, PrimitiveOperation, 3>;
    using Base::primitives, Base::updateQueue;

public:
    using Base::Base;

    void Dispose() override {
        Base::Dispose();
        transforms.clear();
        bufferIdToTransformId.clear();
        transformIdToBufferId.Clear();
        transformIdToTransform.Clear();
    }

    /// Parallel to `Primitives`.
    std::span<const engine::Ref<engine::Sceneling>> RefArray() const { return transforms; }

    /// A second request before the first is applied is ignored.
    void RegisterToQueue(const engine::Ref<engine::Sceneling>& object, const T& primitive) {
        // Only pending requests are checked here; an id that already has a slot is turned away in
        // `RegisterPrimitive`.
        if (!this->IsCreated() || transformIdToTransform.Contains(object->Id())) return;
        transformIdToTransform.Add(object->Id(), {object, primitive});
        updateQueue.push_back({object->Id(), false});
    }
    /// Cancels a registration that is still pending.
    void UnregisterToQueue(uint64_t id) {
        // A cancelled request leaves its entry in the queue, where it later finds no pending
        // record. Registering, unregistering and registering one id again queues two entries, and
        // only the first of them adds the primitive.
        if (this->IsCreated() && !transformIdToTransform.Remove(id)) updateQueue.push_back({id, true});
    }
    // A pending record comes first, because it is the one that `RegisterPrimitive` will put into
    // the list.
    void UpdateData(uint64_t id, const T& primitive) {
        if (Pending* pending = transformIdToTransform.Find(id))
            pending->primitive = primitive;
        else if (const int* slot = transformIdToBufferId.Find(id))
            primitives[*slot] = primitive;
        else
            engine::Log::Warning("[PrimitivePersistentData<{0}>] Trying to Update value of not registered primitive. "
                                 "Make sure it Registered correctly.",
                                 T::TypeName);
    }

private:
    struct Pending {
        engine::Ref<engine::Sceneling> object;
        T primitive;
    };

    void Apply(const PrimitiveOperation& operation) override {
        if (operation.isRemoval)
            UnregisterPrimitive(operation.id);
        else
            RegisterPrimitive(operation.id);
    }

    void RegisterPrimitive(uint64_t id) {
        const Pending* found = transformIdToTransform.Find(id);
        if (!found) return;
        // Copied, because `Remove` ends the life of the entry that `found` points to.
        const Pending pending = *found;
        transformIdToTransform.Remove(id);
        if (!pending.object) return;
        if (transformIdToBufferId.Contains(id))
            return engine::Log::Warning("[{0}] {1} is registered already", this->name, pending.object->Path());
        // Graphics buffers have a fixed size; without them the list may grow past `capacity`.
        if (this->gpuBuffer && int(primitives.size()) >= this->capacity)
            return engine::Log::Warning("[{0}] No room for {1}", this->name, pending.object->Path());
        // The slot is the list's length before the append. All three lists grow together, so one
        // index fits them all.
        transformIdToBufferId.Add(id, int(primitives.size()));
        bufferIdToTransformId.push_back(id);
        transforms.push_back(pending.object);
        primitives.push_back(pending.primitive);
    }

    /// The last primitive moves into the gap.
    void UnregisterPrimitive(uint64_t id) {
        const int slot = transformIdToBufferId.GetOr(id, -1);
        if (slot < 0) return;
        // The last id gets the freed slot before `id` is removed; this order also works when both
        // are the same. Removing 7 from ids 7, 8, 9 gives 9 slot 0 and leaves 9, 8, so slots are
        // not stable.
        transformIdToBufferId.Set(bufferIdToTransformId.back(), slot);
        transformIdToBufferId.Remove(id);
        const auto swapBack = [slot](auto& list) {
            list[slot] = list.back();
            list.pop_back();
        };
        swapBack(primitives);
        swapBack(transforms);
        swapBack(bufferIdToTransformId);
    }

    /// On the main thread: jobs must not touch scene objects.
    void Fill([[maybe_unused]] std::span<T> into) const override {
        // A slot whose object is gone gets a default record, which keeps the other records at
        // their index.
        if constexpr (ITransformCopy<T>)
            for (size_t i = 0; i < into.size(); ++i)
                into[i] = transforms[i] ? primitives[i].TransformCopy(*transforms[i]) : T{};
    }

    std::vector<engine::Ref<engine::Sceneling>> transforms;
    std::vector<uint64_t> bufferIdToTransformId;
    engine::Map<uint64_t, int> transformIdToBufferId;
    engine::Map<uint64_t, Pending> transformIdToTransform; ///< queued, not applied yet
};

/// Primitives that are fixed in the world. They are only added; what does not fit is dropped.
template <class T>
class PrimitivePersistentStaticData final : public PrimitiveStore<T, T, 1> {
public:
    using PrimitiveStore<T, T, 1>::PrimitiveStore;

    // Sets no limit itself; `Apply` drops the record if the list is full by then.
    void RegisterToQueue(const T& primitive) { this->updateQueue.push_back(primitive); }
    void RegisterToQueue(std::span<const T> all) {
        for (const T& primitive : all) {
            // Queued records count as well: with a capacity of 100, 90 in the list and 8 queued,
            // only the first 2 are taken.
            if (int(this->primitives.size() + this->updateQueue.size()) >= this->capacity) return;
            RegisterToQueue(primitive);
        }
    }

private:
    void Apply(const T& primitive) override {
        if (this->IsCreated() && int(this->primitives.size()) < this->capacity) this->primitives.push_back(primitive);
    }
    void Fill(std::span<T> into) const override { std::ranges::copy(this->primitives, into.begin()); }
};

}
