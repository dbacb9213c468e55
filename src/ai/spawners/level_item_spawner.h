#pragma once

#include <cstdint>

#include "engine/scene/component.h"
#include "items/item_query.h"

/// Lays one certain item on the floor when a new run begins. From then on the level keeps and saves it.
class LevelItemSpawner : public engine::Component {
public:
    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    void create();

    std::uint16_t itemId = 0;
    std::uint64_t itemLevel = 0;
    ItemQualityRange itemQualityRange;
    bool isMarked = false;
};
