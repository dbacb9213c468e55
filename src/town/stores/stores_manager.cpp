#include "town/stores/stores_manager.h"

#include <array>
#include <memory>
#include <string>

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "save/save_blocks.h"

namespace StoresManager {
namespace {

constexpr auto kCount = static_cast<std::size_t>(StoreType::Count);
using Stores = std::array<std::unique_ptr<Store>, kCount>;  // by type

Stores stores;

void load_store(const XmlNode& element, Stores& loaded) {
    const StoreType type = GetStoreType(XmlExtensions::GetAttributeString(element, "type"));
    if (type == StoreType::Unknown) throw AssetLoadException("Store::Load: Unknown store type");
    auto& store = loaded[static_cast<std::size_t>(type)];
    store = std::make_unique<Store>(type);
    store->Load(element);
}

}  // namespace

void Reset() {
    for (std::size_t i = 0; i < kCount; ++i) stores[i] = std::make_unique<Store>(static_cast<StoreType>(i));
}

void Load(const XmlNode& root) {
    if (root.name != "Stores") throw AssetLoadException("StoreManager::Load: wrong xml tag: " + root.name);
    Stores loaded;
    try {
        for (const XmlNode& child : root.children)
            if (child.name == "Store") load_store(child, loaded);
    } catch (AssetLoadException& error) {
        error.AddMessage("StoreManager::Load: can't load store");
        throw;
    }
    for (std::size_t i = 0; i < kCount; ++i)
        if (!loaded[i])
            throw AssetLoadException("StoreManager::Load: there is no store " +
                                     std::string(engine::EnumText(static_cast<StoreType>(i))));
    stores = std::move(loaded);
}

void Update() {
    for (const auto& store : stores) store->Update();
}

StoreType GetStoreType(std::string_view text) {
    const StoreType type = Words::ParseAnyCase<StoreType>(text).value_or(StoreType::Unknown);
    return type == StoreType::Count ? StoreType::Unknown : type;
}

Store* GetStore(StoreType type) {
    const auto index = static_cast<std::size_t>(type);
    return index < kCount ? stores[index].get() : nullptr;
}

void SaveData(BinaryUnit& unit) {
    for (const auto& store : stores) {
        BinaryUnit& child = unit.CreateChildUnit(BinaryUnitType::Store);
        child.Stream().WriteString(std::string(engine::EnumText(store->StoreType())));
        store->SaveData(child);
    }
}

bool LoadData(BinaryUnit& unit) {
    std::array<bool, kCount> is_read{};
    bool has_new_goods = false;
    for (int i = 0; i < unit.NumChildren(); ++i) {
        BinaryUnit& child = unit.GetChild(i);
        child.Stream().Seek(0);
        std::string name;
        if (!child.Stream().ReadString(name)) return false;
        Store* const store = GetStore(GetStoreType(name));
        if (!store) {
            GameLog::Error("Store::LoadData: Unknown store type");
            continue;
        }
        const Store::ReadResult result = store->LoadData(child);
        if (result == Store::ReadResult::Failed) return false;
        is_read[static_cast<std::size_t>(store->StoreType())] = true;
        has_new_goods |= result == Store::ReadResult::Restocked;
    }
    for (std::size_t i = 0; i < kCount; ++i) {
        if (is_read[i]) continue;
        stores[i]->SetUpAnew();
        has_new_goods = true;
    }
    if (has_new_goods) PlayerProfile::SaveStoresData(true);  // only now: it empties the unit
    return true;
}

void ClearStoresData() {
    for (const auto& store : stores) store->SetUpAnew();
}

}  // namespace StoresManager
