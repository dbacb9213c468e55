/*
 * Loads content by address, makes objects from it and keeps both for reuse. Single assets are
 * cached by requested type and address; a load that is still running leaves a handler, which
 * Update polls and then calls once. An instance comes from the shelf of its address if one waits
 * there, otherwise from the template, and its recorded origin lets Release put it back. All of
 * this shares one global state without locks, so calls belong on one thread, and pending callbacks
 * arrive only while Update keeps running.
 */
#include "core/assets/assets_manager.h"

#include <algorithm>
#include <exception>
#include <optional>
#include <typeindex>
#include <unordered_map>
#include <utility>

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/math/ordered_map.h"
#include "engine/templates/template.h"

namespace AssetsManager {
namespace {

using engine::Asset;
using engine::Ref;
using engine::SceneObject;
using engine::Template;

struct Handler {
    std::function<bool()> is_done;
    std::function<void()> invoke;
};

/// Objects of one address that wait for their next use.
using Shelf = std::vector<Ref<SceneObject>>;

// The plain pointer leads into State::pool, so a shelf must not move or be erased while an origin
// refers to it.
struct Origin {
    Shelf* shelf;
    Vec3 scale;
};

struct State {
    std::vector<Handler> handlers;
    /// By the type that was asked for, then by address.
    std::unordered_map<std::type_index, OrderedMap<std::string, std::shared_ptr<const void>>> cache;
    OrderedMap<std::string, Shelf> pool;
    std::unordered_map<engine::ObjectId, Origin> origins;  // of all instances, in use or not
};
State state;

SceneObject* take_from_pool(std::string_view key, std::optional<Vec3> position) {
    Shelf* shelf = state.pool.Find(key);
    while (shelf && !shelf->empty()) {
        SceneObject* const instance = shelf->back();
        shelf->pop_back();
        // An object can be destroyed while it waits; its Ref is then null and the entry is
        // dropped.
        if (!instance) continue;
        // In place before its components wake up: some leave a trail from there on.
        if (position) instance->SetPosition(*position);
        // Takes back the Survive that Release called when it shelved the object.
        instance->Survive(false);
        instance->SetActive(true);
        return instance;
    }
    return nullptr;
}

SceneObject* create(const std::string& key, const Template& source, std::optional<Vec3> position) {
    // A failure is logged here and becomes null, which instantiate reports to its callback as
    // Fail.
    try {
        SceneObject& made = position
                                ? engine::Instantiate(source, *position, source.Objects().front().rotation)
                                : engine::Instantiate(source);
        // Makes an empty shelf at the first use of an address. The scale is noted before the
        // caller can change it, since Release restores it.
        state.origins.emplace(made.Id(), Origin{&state.pool[key], made.LocalScale()});
        return &made;
    } catch (const std::exception& error) {
        GameLog::Error("AssetsManager::InstantiateAsync: can't instantiate object from " + key + ": " +
                       error.what());
        return nullptr;
    }
}

void instantiate(std::string_view key, std::optional<Vec3> position, OnAsyncInstantiate callback) {
    if (SceneObject* instance = take_from_pool(key, position)) {
        if (callback) callback(LoadResult::Ok, instance);
        return;
    }
    LoadAsync<Template>(key, [address = std::string(key), position, callback = std::move(callback)](
                                 LoadResult, const Asset<Template>& source) {
        SceneObject* const instance = source ? create(address, *source, position) : nullptr;
        if (!callback) return;
        if (instance) return callback(LoadResult::Ok, instance);
        // Only the Fail call gets this extra line of context; what a callback throws after Ok
        // passes through unchanged.
        try {
            callback(LoadResult::Fail, nullptr);
        } catch (AssetLoadException& error) {
            error.AddMessage("AddressableAssetsManager::InstantiateAsync: can't instantiate object from " +
                             address);
            throw;
        }
    });
}

}  // namespace

namespace detail {

// The type is part of the key, so one address can be cached as several types, and the casts in
// Load and LoadAsync get back the type that was stored.
std::shared_ptr<const void> FindCached(const std::type_info& type, std::string_view key) {
    const auto of_type = state.cache.find(type);
    const auto* cached = of_type == state.cache.end() ? nullptr : of_type->second.Find(key);
    return cached ? *cached : nullptr;
}

void AddToCache(const std::type_info& type, std::string_view key, std::shared_ptr<const void> asset) {
    state.cache[type].Add(std::string(key), std::move(asset));
}

void Follow(std::function<bool()> is_done, std::function<void()> invoke) {
    state.handlers.push_back({std::move(is_done), std::move(invoke)});
}

}  // namespace detail

void Reset() {
    // Pending handlers are dropped uncalled. Instances still in use lose their origin, so a later
    // Release destroys them instead of shelving them.
    state = {};
}

void InstantiateAsync(std::string_view key, Vec3 position, OnAsyncInstantiate callback) {
    instantiate(key, position, std::move(callback));
}

void InstantiateAsync(std::string_view key, OnAsyncInstantiate callback) {
    instantiate(key, {}, std::move(callback));
}

void InstantiateFor(const engine::Tracked& asker, std::string_view key, Vec3 position,
                    std::function<void(SceneObject&)> use) {
    instantiate(key, position, [asker = Ref(asker), use = std::move(use)](LoadResult, SceneObject* object) {
        if (!object) return;
        if (asker)
            use(*object);
        else
            Release(*object);
    });
}

void Release(SceneObject& instance) {
    const auto origin = state.origins.find(instance.Id());
    // Only objects made by create have an origin; others have no shelf to go to.
    if (origin == state.origins.end()) return instance.Destroy();
    Shelf& shelf = *origin->second.shelf;
    // An object that lay on the shelf twice would be handed to two users at once.
    if (std::ranges::find(shelf, &instance, &Ref<SceneObject>::Get) != shelf.end())
        return GameLog::Error("AssetsManager::Release: " + instance.Name() + " is given back twice");
    instance.SetActive(false);
    instance.SetParent(nullptr);
    instance.SetLocalScale(origin->second.scale);  // whoever bore it may have grown meanwhile
    instance.Survive();
    shelf.emplace_back(instance);
}

void OnObjectDestroy(const SceneObject& instance) {
    // The shelf needs no cleaning, as take_from_pool skips entries whose object is gone.
    state.origins.erase(instance.Id());
}

void Update() {
    auto& handlers = state.handlers;
    // The size is read again in each round because callbacks may add handlers. The last entry
    // fills a freed place, so callbacks don't keep the order of the requests.
    for (std::size_t i = 0; i < handlers.size(); ++i) {
        if (!handlers[i].is_done()) continue;
        // Callbacks ask for more, and the list may move while they do.
        const auto invoke = std::exchange(handlers[i], std::move(handlers.back())).invoke;
        handlers.pop_back();
        // An exception from one callback is logged, and the remaining handlers still get their
        // turn.
        try {
            invoke();
        } catch (const std::exception& error) {
            GameLog::Error(error.what());
        }
    }
}

}  // namespace AssetsManager
