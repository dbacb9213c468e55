#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/xml.h"

/// Content by address: a path below the data folder without its extension, or `atlas[name]` for an image
/// inside an atlas. Reading and decoding happen on worker threads; a result shows from the next frame on.
///
///     AssetLoad<Model> load = Assets::Load<Model>("Models/Furniture/Chest");
///     ...                                                  // in a later frame
///     if (load.Status() == LoadStatus::Done) Show(*load.Get());
///
/// The header of a type says how a file becomes one. Records (see templates/fields.h) need no such lines.
///
///     template <>
///     struct AssetKind<Model> {
///         static constexpr std::string_view kExtensions[] = {".xml"};
///         static std::shared_ptr<Model> Read(const AssetFile& file);  // on a worker; throws what is wrong
///         // If it names other assets: `needs.Add<Material>(address)` for each. It shows together with them.
///         static void Needs(const Model& model, AssetNeeds& needs);
///     };
namespace engine {

enum class LoadStatus { Running, Done, Failed };

/// A loaded thing is shared and never changes. It stays loaded while somebody holds it, and at least until
/// the next scene change.
template <class T>
using Asset = std::shared_ptr<const T>;

/// The file behind an address, as a kind gets it for reading.
struct AssetFile {
    std::string address;  // without the part in brackets
    std::string part;     // "axe" of `UI/Items[axe]`
    std::string path;     // on the disk
    /// All its bytes.
    std::string Read() const;
};

template <class T>
struct AssetKind;

/// Any text, as it stands in the file.
template <>
struct AssetKind<std::string> {
    static constexpr std::string_view kExtensions[] = {".xml", ".json", ".txt"};
    static std::shared_ptr<std::string> Read(const AssetFile& file);
};

/// The root element of an XML text.
template <>
struct AssetKind<XmlNode> {
    static constexpr std::string_view kExtensions[] = {".xml"};
    static std::shared_ptr<XmlNode> Read(const AssetFile& file);
};

/// Collects what a loaded thing needs before it can be used.
class AssetNeeds;

namespace detail {

struct AssetSlot;

struct AssetReader {
    std::span<const std::string_view> extensions;
    std::shared_ptr<const void> (*read)(const AssetFile& file);
    void (*needs)(const void* asset, AssetNeeds& needs);  // null when the kind has none
};

template <class T>
const AssetReader& ReaderOf() {
    static const AssetReader reader = [] {
        AssetReader made{AssetKind<T>::kExtensions,
                         [](const AssetFile& file) -> std::shared_ptr<const void> {
                             return std::shared_ptr<const T>(AssetKind<T>::Read(file));
                         },
                         nullptr};
        if constexpr (requires(const T& asset, AssetNeeds& needs) { AssetKind<T>::Needs(asset, needs); })
            made.needs = [](const void* asset, AssetNeeds& needs) {
                AssetKind<T>::Needs(*static_cast<const T*>(asset), needs);
            };
        return made;
    }();
    return reader;
}

struct AssetRequest {
    std::string address;
    std::shared_ptr<AssetSlot> slot;
    LoadStatus status = LoadStatus::Running;
    std::shared_ptr<const void> asset;
};

std::shared_ptr<AssetRequest> Request(const AssetReader& reader, std::string_view address);
std::vector<std::shared_ptr<AssetRequest>> RequestAll(const AssetReader& reader, std::string_view label);
std::shared_ptr<const void> LoadNow(const AssetReader& reader, std::string_view address);
std::shared_ptr<const void> Use(const AssetReader& reader, std::string_view address);

}  // namespace detail

/// Follows one load. Copies follow the same one; a handle that follows none has failed.
template <class T>
class AssetLoad {
public:
    AssetLoad() = default;
    explicit AssetLoad(std::shared_ptr<detail::AssetRequest> made) : request(std::move(made)) {}

    LoadStatus Status() const { return request ? request->status : LoadStatus::Failed; }
    /// Null unless it is done.
    Asset<T> Get() const { return request ? std::static_pointer_cast<const T>(request->asset) : nullptr; }

private:
    std::shared_ptr<detail::AssetRequest> request;
};

template <class T>
struct NamedAsset {
    std::string address;
    Asset<T> asset;
};

/// Follows the loads of a whole folder, sorted by path. One that fails fails the whole list, and so does a
/// folder without files of this kind.
template <class T>
class AssetListLoad {
public:
    AssetListLoad() = default;
    explicit AssetListLoad(std::vector<std::shared_ptr<detail::AssetRequest>> made)
        : requests(std::move(made)) {}

    LoadStatus Status() const {
        LoadStatus all = requests.empty() ? LoadStatus::Failed : LoadStatus::Done;
        for (const auto& request : requests) {
            if (request->status == LoadStatus::Running) return LoadStatus::Running;
            if (request->status == LoadStatus::Failed) all = LoadStatus::Failed;
        }
        return all;
    }
    /// Empty unless it is done.
    std::vector<NamedAsset<T>> Get() const {
        std::vector<NamedAsset<T>> assets;
        if (Status() != LoadStatus::Done) return assets;
        for (const auto& request : requests)
            assets.push_back({request->address, std::static_pointer_cast<const T>(request->asset)});
        return assets;
    }

private:
    std::vector<std::shared_ptr<detail::AssetRequest>> requests;
};

class AssetNeeds {
public:
    template <class T>
    void Add(std::string_view address) {
        add(detail::ReaderOf<T>(), address);
    }

private:
    friend struct detail::AssetSlot;
    void add(const detail::AssetReader& reader, std::string_view address);
    std::vector<std::shared_ptr<detail::AssetSlot>> slots;
};

namespace Assets {

/// Forgets everything loaded and ends the workers.
void Reset();
/// "data" until the program sets another one.
void SetFolder(std::string_view path);

template <class T>
AssetLoad<T> Load(std::string_view address) {
    return AssetLoad<T>(detail::Request(detail::ReaderOf<T>(), address));
}

/// All assets of a kind below an address or label, sub-folders included.
template <class T>
AssetListLoad<T> LoadAll(std::string_view label) {
    return AssetListLoad<T>(detail::RequestAll(detail::ReaderOf<T>(), label));
}

/// Waits for the result; null after a failure, which is logged with the address. A kind may use it while it
/// reads its own file; then a failure is thrown, so that one line tells of both.
template <class T>
Asset<T> LoadNow(std::string_view address) {
    return std::static_pointer_cast<const T>(detail::LoadNow(detail::ReaderOf<T>(), address));
}

/// For what a loaded thing names: it is normally there already, and what has failed is not tried again.
template <class T>
Asset<T> Use(std::string_view address) {
    return std::static_pointer_cast<const T>(detail::Use(detail::ReaderOf<T>(), address));
}

/// Called by the frame: shows the results that have arrived.
void ShowResults();
/// Called after a scene change: lets go of what nobody uses any more.
void ReleaseUnused();

/// For tests and for runs that must not depend on the disk's speed: waits for everything that is not held
/// back, and shows it.
void FinishAll();
/// For tests: from now on every load stays running until Finish or Fail names its address or a folder above.
void HoldBack(bool on);
void Finish(std::string_view address);
void Fail(std::string_view address);

}  // namespace Assets
}  // namespace engine
