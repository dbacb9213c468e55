#pragma once

#include "items/item_data.h"

class BookInfo : public StackableItemInfo {
public:
    static constexpr ::ItemType kType = ::ItemType::Book;

    void Load(const XmlNode& element) override;

    std::string GUIInfo() const override;
    /// For reading it; a clever player gets more.
    std::uint64_t Experience() const;

private:
    std::shared_ptr<ItemData> new_data() const override;

    std::uint64_t experience = 0;
};

class BookData : public ItemData, public IConsumablesData {
public:
    explicit BookData(const BookInfo& item_info) : ItemData(item_info) {}

    void Use(GamePlayer& player) override;
};
