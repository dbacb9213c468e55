#pragma once

#include <cstddef>
#include <type_traits>
#include <utility>

namespace engine {

/// Whatever a Ref can hold on to: scene objects and components. Main thread only.
class Tracked {
public:
    Tracked(const Tracked&) = delete;
    Tracked& operator=(const Tracked&) = delete;

    /// Outlives its target for as long as somebody refers to it.
    struct Anchor {
        bool alive = true;
        int holders = 1;
    };
    Anchor* HoldAnchor() const;
    static void DropAnchor(Anchor* anchor);

protected:
    Tracked() = default;
    virtual ~Tracked() { LetGo(); }
    /// From here on every reference reads null.
    void LetGo();

private:
    mutable Anchor* tracked_by = nullptr;  // made for the first reference
};

[[noreturn]] void ThrowNullRef();

/// Refers to a scene object, a component or an interface of one, and reads as null once it is destroyed.
/// Whatever is held longer than one call is a Ref.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* to) : target(to), anchor(to ? AsTracked(to)->HoldAnchor() : nullptr) {}
    Ref(T& to) : Ref(&to) {}
    Ref(const Ref& other) : Ref(other.Get()) {}
    Ref(Ref&& other) noexcept
        : target(std::exchange(other.target, nullptr)), anchor(std::exchange(other.anchor, nullptr)) {}
    Ref& operator=(Ref other) noexcept {
        std::swap(target, other.target);
        std::swap(anchor, other.anchor);
        return *this;
    }
    ~Ref() {
        if (anchor) Tracked::DropAnchor(anchor);
    }

    T* Get() const { return anchor && anchor->alive ? target : nullptr; }
    operator T*() const { return Get(); }
    /// Using a null reference throws; the step that did it is logged, and the game goes on.
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!Get()) ThrowNullRef();
        return *target;
    }

private:
    static const Tracked* AsTracked(const T* to) {
        if constexpr (std::is_convertible_v<const T*, const Tracked*>)
            return to;
        else
            return dynamic_cast<const Tracked*>(to);
    }

    T* target = nullptr;
    Tracked::Anchor* anchor = nullptr;
};

}  // namespace engine
