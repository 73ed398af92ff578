#pragma once
#include "engine/core/Ref.h"
#include "engine/core/Type.h"
#include "engine/math/Shapes.h"
#include "foundation/gui/DirtyStamp.h"

namespace App {

/// A value that screens show. It knows when it last changed, so that readers redraw only what is new to them.
class AbstractVar {
public:
    /// Changed after a reader's last refresh.
    bool IsDirty(const DirtyStamp& lastRefresh) const { return lastRefresh.IsOlderThan(dirtyStamp); }

protected:
    DirtyStamp dirtyStamp;
};

namespace detail {

// Values count as the same when all their parts are: vectors of the engine forgive small differences.
inline bool IsSameValue(float a, float b) { return a == b; }
inline bool IsSameValue(double a, double b) { return a == b || (a != a && b != b); }
inline bool IsSameValue(engine::Vector2 a, engine::Vector2 b) { return a.x == b.x && a.y == b.y; }
inline bool IsSameValue(engine::Vector3 a, engine::Vector3 b) { return a.x == b.x && a.y == b.y && a.z == b.z; }
inline bool IsSameValue(const engine::Color& a, const engine::Color& b) {
    const auto isSame = [](double x, double y) { return IsSameValue(x, y); };
    return isSame(a.r, b.r) && isSame(a.g, b.g) && isSame(a.b, b.b) && isSame(a.a, b.a);
}
template <class T>
bool IsSameValue(const T& a, const T& b) {
    return a == b;
}

}

template <class T>
class AbstractDefaultVar : public AbstractVar {
public:
    explicit AbstractDefaultVar(T initial) : value(std::move(initial)) {}

    const T& Value() const { return value; }
    /// The same value again changes nothing.
    void SetValue(const T& newValue) {
        if (Compare(newValue)) return;
        value = newValue;
        dirtyStamp = DirtyStamp::FetchStamp();
    }
    bool Compare(const T& newValue) const { return detail::IsSameValue(value, newValue); }

private:
    T value;
};

using BoolVar = AbstractDefaultVar<bool>;
using IntVar = AbstractDefaultVar<int32_t>;
using LayerVar = AbstractDefaultVar<int32_t>;
using LongVar = AbstractDefaultVar<int64_t>;
using FloatVar = AbstractDefaultVar<float>;
using DoubleVar = AbstractDefaultVar<double>;
using StringVar = AbstractDefaultVar<std::string>;
using TagVar = AbstractDefaultVar<std::string>;
using LayerMaskVar = AbstractDefaultVar<uint32_t>;
using ColorVar = AbstractDefaultVar<engine::Color>;
using Vector2Var = AbstractDefaultVar<engine::Vector2>;
using Vector3Var = AbstractDefaultVar<engine::Vector3>;
using Vector4Var = AbstractDefaultVar<engine::Vector4>;
using Vector2IntVar = AbstractDefaultVar<std::array<int32_t, 2>>;
using Vector3IntVar = AbstractDefaultVar<std::array<int32_t, 3>>;
using RectVar = AbstractDefaultVar<std::array<float, 4>>; ///< x, y, width, height
using RectIntVar = AbstractDefaultVar<std::array<int32_t, 4>>;
using BoundsVar = AbstractDefaultVar<std::array<float, 6>>;      ///< centre, extents
using BoundsIntVar = AbstractDefaultVar<std::array<int32_t, 6>>; ///< position, size
template <class E>
using EnumVar = AbstractDefaultVar<E>;

/// An object of the engine, whatever its class.
class AbstractObjectVar : public AbstractVar {
public:
    virtual ~AbstractObjectVar() = default;
    virtual engine::Ref<engine::Object> ObjectValue() const = 0;
    /// Another class than the var's own is an error.
    virtual void SetObjectValue(const engine::Ref<engine::Object>& object) = 0;
    virtual const engine::Type& GetObjectType() const = 0;
};

template <class T>
class ObjectVar final : public AbstractObjectVar {
public:
    explicit ObjectVar(engine::Ref<T> initial = {}) : value(initial) {}

    const engine::Ref<T>& Value() const { return value; }
    /// A destroyed object is none.
    void SetValue(const engine::Ref<T>& newValue) {
        if (value ? value == newValue : !newValue) return;
        value = newValue;
        dirtyStamp = DirtyStamp::FetchStamp();
    }
    engine::Ref<engine::Object> ObjectValue() const override { return value; }
    void SetObjectValue(const engine::Ref<engine::Object>& object) override {
        SetValue(object ? object.template Cast<T>() : engine::Ref<T>());
    }
    const engine::Type& GetObjectType() const override { return T::StaticType(); }

private:
    engine::Ref<T> value;
};

/// Tells readers only that something happened.
class DummyVar final : public AbstractVar {
public:
    void SetDirty() { dirtyStamp = DirtyStamp::FetchStamp(); }
};

}
