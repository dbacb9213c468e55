#pragma once

#include <cstddef>
#include <optional>
#include <tuple>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

/// What an event keeps: the functions of its listeners with the values bound to them, and the runs in
/// progress. Only `event.h` needs this.
namespace GameEvent {

struct CallbackList;

template <class... T>
struct TypeList {
    static constexpr std::size_t size = sizeof...(T);
};

/// Length of the longest common beginning of two type lists.
template <class A, class B>
inline constexpr std::size_t kMatching = 0;
template <class T, class... A, class... B>
inline constexpr std::size_t kMatching<TypeList<T, A...>, TypeList<T, B...>> =
    1 + kMatching<TypeList<A...>, TypeList<B...>>;

/// Parameter types of anything callable that has exactly one signature.
template <class Function>
struct Signature : Signature<decltype(&Function::operator())> {};
template <class Result, class... P, bool Noexcept>
struct Signature<Result (*)(P...) noexcept(Noexcept)> {
    using Parameters = TypeList<std::remove_cvref_t<P>...>;
};
template <class Result, class Class, class... P, bool Noexcept>
struct Signature<Result (Class::*)(P...) noexcept(Noexcept)> {
    using Target = Class;
    using Parameters = TypeList<std::remove_cvref_t<P>...>;
};
template <class Result, class Class, class... P, bool Noexcept>
struct Signature<Result (Class::*)(P...) const noexcept(Noexcept)> {
    using Target = const Class;
    using Parameters = TypeList<std::remove_cvref_t<P>...>;
};

/// An object with one of its operations. Unlike a lambda it can be found again by `Disconnect`.
template <class Method>
class EventDelegate {
public:
    using Target = typename Signature<Method>::Target;

    EventDelegate(Target* object, Method operation) : target(object), method(operation) {}

    template <class... P>
    void operator()(P&&... arguments) const {
        (target->*method)(std::forward<P>(arguments)...);
    }
    explicit operator bool() const { return target && method; }
    bool operator==(const EventDelegate&) const = default;

private:
    Target* target;
    Method method;
};
template <class Method>
struct Signature<EventDelegate<Method>> : Signature<Method> {};

/// Whether two functions of this type can be the same one. Lambdas equal nothing.
template <class Function>
inline constexpr bool kHasIdentity = std::is_pointer_v<Function>;
template <class Method>
inline constexpr bool kHasIdentity<EventDelegate<Method>> = true;

template <class Function>
bool IsMissing(const Function& function) {
    if constexpr (std::is_pointer_v<Function>) return !function;
    if constexpr (requires { function.operator bool(); }) return !function;
    return false;
}

/// One connected function.
class CallbackBase {
public:
    CallbackBase(const CallbackBase&) = delete;
    CallbackBase& operator=(const CallbackBase&) = delete;

    template <class Function>
    bool Equals(const Function& function) const {
        if constexpr (kHasIdentity<Function>) return equals(typeid(Function), &function);
        return false;
    }

    void Hold() { ++holders; }
    void Release() {
        if (--holders == 0) delete this;
    }

    /// For the event that has taken it out of its list. Its captures end here, though handles may remain.
    void Retire() {
        drop_function();
        Release();
    }

    CallbackList* event = nullptr;  // null once removed
    bool enabled = true;

protected:
    CallbackBase() = default;
    virtual ~CallbackBase() = default;

private:
    virtual bool equals(const std::type_info& type, const void* function) const = 0;
    virtual void drop_function() = 0;

    int holders = 1;  // its function counts as one, each handle as another
};

/// The connected callbacks in order. They outlive an event that dies in its own run: the others must hear of
/// it too.
struct CallbackList {
    ~CallbackList();
    void Remove(CallbackBase& callback);
    void RemoveAt(int index);
    void RetireUnlessRunning(CallbackBase& callback);

    std::vector<CallbackBase*> callbacks;
    struct Invoke* innermost = nullptr;
    bool has_event = true;
};

/// One run in progress. Removals correct it, so that no callback is skipped or called twice.
struct Invoke {
    explicit Invoke(CallbackList& callbacks)
        : count(static_cast<int>(callbacks.callbacks.size())), outer(callbacks.innermost), list(callbacks) {
        list.innermost = this;
    }
    ~Invoke() {
        list.innermost = outer;
        if (!outer && !list.has_event) delete &list;
    }
    Invoke(const Invoke&) = delete;
    Invoke& operator=(const Invoke&) = delete;

    void Remove(int index) {
        if (current >= index) --current;
        if (index < count) --count;
    }

    /// A function that is removed while it runs keeps its captures until it returns.
    struct Call {
        Call(Invoke& in, CallbackBase& called) : run(in), callback(called) { run.running = &callback; }
        ~Call() {
            run.running = nullptr;
            if (!callback.event) run.list.RetireUnlessRunning(callback);
        }
        Invoke& run;
        CallbackBase& callback;
    };

    int current = 0;  // -1 for a moment when the first callback removes itself
    int count;        // end of those that were connected when the run began
    CallbackBase* running = nullptr;
    Invoke* outer;
    CallbackList& list;
};

/// A callback as an event with these arguments sees it.
template <class... Args>
class CallbackOf : public CallbackBase {
public:
    virtual void Run(const Args&... args) = 0;
};

template <class Event, class Function, class... Bound>
class Callback;

template <class... Args, class Function, class... Bound>
class Callback<TypeList<Args...>, Function, Bound...> final : public CallbackOf<Args...> {
    using Parameters = typename Signature<Function>::Parameters;
    static constexpr std::size_t kFromEvent = kMatching<TypeList<std::remove_cvref_t<Args>...>, Parameters>;
    static_assert(Parameters::size >= sizeof...(Bound), "more values are bound than the function takes");
    static constexpr std::size_t kFirstBound = Parameters::size - sizeof...(Bound);
    static_assert(kFromEvent >= kFirstBound, "the function's first parameters are not those of the event");

public:
    Callback(Function function, Bound... bound)
        : content(std::in_place, std::move(function), std::move(bound)...) {}

    void Run(const Args&... args) override {
        call(std::tuple<const Args&...>(args...), std::make_index_sequence<kFromEvent>(),
             std::make_index_sequence<Parameters::size - kFromEvent>());
    }

private:
    struct Content {
        Content(Function f, Bound... b) : function(std::move(f)), bound(std::move(b)...) {}
        Function function;
        std::tuple<Bound...> bound;
    };

    /// The event's arguments take the place of bound values whose types they share.
    template <std::size_t... E, std::size_t... B>
    void call(const std::tuple<const Args&...>& args, std::index_sequence<E...>, std::index_sequence<B...>) {
        content->function(std::get<E>(args)..., std::get<kFromEvent - kFirstBound + B>(content->bound)...);
    }

    bool equals(const std::type_info& type, const void* function) const override {
        if constexpr (kHasIdentity<Function>)
            return type == typeid(Function) && content->function == *static_cast<const Function*>(function);
        return false;
    }

    void drop_function() override { content.reset(); }

    std::optional<Content> content;
};

}  // namespace GameEvent
