#pragma once

#include <functional>
#include <string_view>

#include "support/campaign/hand.h"
#include "support/campaign/temper.h"
#include "town/stores/store_type.h"

/// What a sensible person does in the town between two runs. He goes only where there is something to do, so
/// all of it can be begun anew at any moment.
class Errands {
public:
    Errands(Hand& his_hand, const Temper& his_temper) : hand(his_hand), temper(his_temper) {}

    /// In the order of what his gold is best spent on. He stands in the street afterwards. Whoever was beaten
    /// takes twice the potions, and even the lazy one then buys better gear and a training.
    void DoAll(bool was_beaten);
    /// The fights that he dares, until he is back in the town. False when there is none.
    bool VisitArena();

private:
    void take_daily_reward();
    void open_magic_chest();
    void read_books();
    void set_gems();
    void dress();

    // In errands_trade.cpp.
    void sell();
    void buy_potions(std::int32_t wanted);
    void buy_materials();
    void buy_gear();
    void buy_books();
    /// Again and again the thing that he wants most, until he wants none of those that he can pay.
    void buy(StoresManager::StoreType store, const std::function<float(const ItemData&)>& wish);

    // In errands_smith.cpp.
    void melt();
    void improve();
    void order_work(bool is_melting, SlotIdentifier slot, std::string_view button);

    // In errands_skills.cpp.
    void spend_stat_points();
    void train();
    void learn();

    Hand& hand;
    const Temper& temper;
};
