#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// Content by address: a path below the data folder without its extension, or `atlas[name]` for an image
/// inside an atlas. Reading and decoding happen on worker threads; a result shows from the next frame on.
namespace engine {

enum class LoadStatus { Running, Done, Failed };

/// A loaded thing is shared, never changes, and lives as long as somebody holds it.
template <class T>
using Asset = std::shared_ptr<const T>;

/// Follows one load. Copies follow the same one.
template <class T>
class AssetLoad;
/// All assets below an address or label, sorted by path. One that fails fails the whole list.
template <class T>
class AssetListLoad;

namespace Assets {

template <class T>
AssetLoad<T> Load(std::string_view address);
template <class T>
AssetListLoad<T> LoadAll(std::string_view label);
/// Waits for the result; null after a failure, which is logged with the address.
template <class T>
Asset<T> LoadNow(std::string_view address);

}  // namespace Assets
}  // namespace engine
