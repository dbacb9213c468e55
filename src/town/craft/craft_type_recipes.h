#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "items/inventory/inventory.h"
#include "items/item_query.h"
#include "rules/price.h"

/// What melting costs.
struct CraftPrice {
    std::uint64_t Gold = 0, Diamonds = 0;

    bool operator==(const CraftPrice&) const = default;
};

/// All that the smith can do with the items of one pair of materials.
class CraftTypeRecipes {
public:
    /// Something that he needs, or that melting gives. There is the more of it, the higher the item's level.
    class CraftIngredient {
    public:
        struct Stock {
            const ItemInfo* Info = nullptr;  // null when no kind of item matches
            std::int32_t Owned = 0, Needed = 0;
        };
        struct Yield {
            const ItemInfo* Info = nullptr;  // as above
            std::int32_t Count = 0;
        };

        /// From an element "Query". Throws an AssetLoadException.
        explicit CraftIngredient(const XmlNode& element);

        /// That which its pieces must have; 0 for any.
        std::uint64_t Level() const { return level; }
        bool IsGem() const { return query.ContainsType(ItemType::Gem); }

        bool HasEnough(const Inventory& inventory, std::uint64_t item_level) const;
        /// Of the kind that the player has, or else of any that would do.
        Stock GetCraftIngredient(const Inventory& inventory, std::uint64_t item_level) const;
        /// The kind is drawn anew each time.
        Yield GetMeltIngredient(std::uint64_t item_level) const;
        /// As many as there are, when there are too few.
        void UseIngredients(Inventory& inventory, std::uint64_t item_level) const;

    private:
        std::int32_t needed(std::uint64_t item_level) const;
        std::int32_t owned(const Inventory& inventory) const;

        ItemQuery query;
        std::uint64_t level = 1;
        std::int32_t count = 1;
        float level_koeff = 0;  // more for each level of the item
    };

    class CraftRecipe {
    public:
        /// From an element "Ingredients". Throws an AssetLoadException.
        void Load(const XmlNode& element);

        Price GetQualityUpPrice(const ItemData&) const { return price; }
        /// Gold, by the square of the level that the item will have.
        Price GetLevelUpPrice(const ItemData& item) const;
        /// Gold by the item's level. A fixed price is in diamonds, whatever its currency says.
        CraftPrice GetMeltPrice(const ItemData& item) const;

        /// Of the gem that it needs besides the ingredients; 0 for none.
        std::uint64_t GemLevel() const { return gem_level; }
        /// Appends those of the player that would do.
        void GetGems(const Inventory& inventory, std::vector<std::shared_ptr<ItemData>>& gems) const;

        const std::vector<CraftIngredient>& Ingredients() const { return ingredients; }
        std::int32_t NumIngredients() const { return static_cast<std::int32_t>(ingredients.size()); }
        const CraftIngredient& GetIngredient(std::int32_t index) const {
            return ingredients.at(static_cast<std::size_t>(index));
        }

    private:
        std::vector<CraftIngredient> ingredients;
        std::uint64_t gem_level = 0;
        Price price;
        float gold_level_koeff = 0;
    };

    /// From an element "Recipes". Throws an AssetLoadException.
    void Load(const XmlNode& element);

    // By what the item is before the work. Null when there is none; the miss is logged.
    const CraftRecipe* GetQualityUpRecipe(ItemQuality start_quality) const;
    const CraftRecipe* GetEpicImproveRecipe(std::int32_t start_epic_level) const;
    const CraftRecipe* GetMeltRecipe(ItemQuality quality, std::int32_t epic_level) const;
    /// Without one in the document it is free.
    const CraftRecipe& GetLevelUpRecipe() const { return level_up_recipe; }

private:
    std::map<ItemQuality, CraftRecipe> quality_up_recepies, melt_recepies;
    std::map<std::int32_t, CraftRecipe> epic_improve_recepies, epic_melt_recepies;
    CraftRecipe level_up_recipe;
};
