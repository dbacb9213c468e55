#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "core/engine_types.h"
#include "engine/assets/assets.h"
#include "engine/scene/scene_object.h"

enum class LoadResult : std::int32_t { Ok, Fail };

/// How asynchronous work reports: once, on the main thread, with Ok and something or with Fail and nothing.
using OnAsyncResult = std::function<void(LoadResult)>;
template <class T>
using OnAsyncLoad = std::function<void(LoadResult, const engine::Asset<T>&)>;
template <class T>
using OnAsyncLoadList = std::function<void(LoadResult, const std::vector<engine::NamedAsset<T>>&)>;
using OnAsyncInstantiate = std::function<void(LoadResult, engine::SceneObject*)>;

/// The one door through which the game reaches its content. Whatever it has loaded stays loaded, and objects
/// that are given back are used again.
///
///     AssetsManager::InstantiateAsync("VFX/Blood", wound.Position());
///     AssetsManager::LoadAsync<XmlNode>("GameInfo/Quests", [](LoadResult result, const auto& root) { ... });
///
/// A callback may run before the call returns. When it comes later, whoever asked may be gone: capture a Ref.
namespace AssetsManager {

void Reset();

namespace detail {

std::shared_ptr<const void> FindCached(const std::type_info& type, std::string_view key);
void AddToCache(const std::type_info& type, std::string_view key, std::shared_ptr<const void> asset);
/// Calls `invoke` from the first update in which `is_done` is true.
void Follow(std::function<bool()> is_done, std::function<void()> invoke);

}  // namespace detail

/// Waits for the result; null after a failure. Only for settings that the start needs at once.
template <class T>
engine::Asset<T> Load(std::string_view key) {
    if (auto cached = detail::FindCached(typeid(T), key)) return std::static_pointer_cast<const T>(cached);
    auto asset = engine::Assets::LoadNow<T>(key);
    if (asset) detail::AddToCache(typeid(T), key, asset);
    return asset;
}

template <class T>
void LoadAsync(std::string_view key, OnAsyncLoad<T> callback = {}) {
    if (const auto cached = detail::FindCached(typeid(T), key)) {
        if (callback) callback(LoadResult::Ok, std::static_pointer_cast<const T>(cached));
        return;
    }
    const auto load = engine::Assets::Load<T>(key);
    detail::Follow([load] { return load.Status() != engine::LoadStatus::Running; },
                   [load, address = std::string(key), callback = std::move(callback)] {
                       const auto asset = load.Get();
                       if (asset) detail::AddToCache(typeid(T), address, asset);
                       if (callback) callback(asset ? LoadResult::Ok : LoadResult::Fail, asset);
                   });
}

/// Everything below a label, sorted by path. One broken asset fails the whole list.
template <class T>
void LoadAllAsync(std::string_view label, OnAsyncLoadList<T> callback) {
    const auto load = engine::Assets::LoadAll<T>(label);
    detail::Follow([load] { return load.Status() != engine::LoadStatus::Running; },
                   [load, callback = std::move(callback)] {
                       const bool done = load.Status() == engine::LoadStatus::Done;
                       if (callback) callback(done ? LoadResult::Ok : LoadResult::Fail, load.Get());
                   });
}

/// An object from a template, or one that was given back. It belongs to the caller until `Release`.
void InstantiateAsync(std::string_view key, Vec3 position, OnAsyncInstantiate callback = {});
/// Without a position it lies where the template says, or where it was given back.
void InstantiateAsync(std::string_view key, OnAsyncInstantiate callback = {});
/// `use` may hold a plain `this`: when `asker` is gone by then, the object is given back instead.
void InstantiateFor(const engine::Tracked& asker, std::string_view key, Vec3 position,
                    std::function<void(engine::SceneObject&)> use);
/// Once for each use; don't touch the object afterwards. Objects from elsewhere are destroyed.
void Release(engine::SceneObject& instance);
void OnObjectDestroy(const engine::SceneObject& instance);

/// Once a frame, also while the game is paused.
void Update();

}  // namespace AssetsManager

/// Every template that is instantiated by its address has one component of this kind. Classes that override
/// Destroyed call it in turn.
class AssetsBase : public engine::Component {
public:
    void Destroyed() override { AssetsManager::OnObjectDestroy(Object()); }
};
