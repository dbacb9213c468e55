#pragma once

#include "items/item_info.h"

/// What can be worn or held. Placeholder: nothing says yet what it looks like and which effects it can have.
class DressItemInfo : public LevelItemInfo {
public:
    using LevelItemInfo::LevelItemInfo;

    virtual ::ArmorType ArmorType() const { return ::ArmorType::Light; }
};
