/*
 * Reads the kinds of rooms from XML into one table keyed by id, and draws from them. A cell holds
 * weighted variations, a variation holds collections, and a collection holds weighted prefabs;
 * loading descends through these levels, and an error on the way gets its place added. The
 * generator later looks a cell up, draws one variation and then asks each of its collections for a
 * prefab.
 */
#include "levels/generation/level_cell.h"

#include "core/files/game_log.h"
#include "core/math/ordered_map.h"
#include "core/texts/xml_extensions.h"
#include "levels/level_documents.h"

using namespace LevelDocuments;
using namespace XmlExtensions;

namespace {

OrderedMap<std::uint16_t, LevelCell> cells;

}  // namespace

void LevelCell::CellPrefabCollection::Load(const XmlNode& element) {
    EmptyChance = GetAttributeFloat(element, "empty_chance");
    for (const XmlNode& entry : element.children) {
        const Prefab prefab{GetAttributeByte(entry, "prefab_id"), GetAttributeString(entry, "prefab")};
        // Id 0 is refused because a default Prefab, with id 0 and no address, is how GetPrefab
        // says that nothing was drawn.
        if (prefab.Id == 0)
            throw AssetLoadException("LevelCell.CellPrefabCollection::Load: prefab shoul have prefab_id!");
        if (prefab.Address.empty())
            throw AssetLoadException("LevelCell.CellPrefabCollection::Load: prefab shouln't be null!");
        Prefabs.Add(prefab, GetAttributeFloat(entry, "chance", 1));
    }
}

LevelCell::Prefab LevelCell::CellPrefabCollection::GetPrefab(GameRandom::RandomType stream) const {
    // The chance is checked first, even if the list is empty. Swapping the two conditions could
    // use up fewer random numbers and so change what the same seed gives afterwards.
    if (GameRandom::CheckChance(EmptyChance, stream) || Prefabs.empty()) return {};
    return Prefabs.Draw(stream);
}

void LevelCell::Variation::Load(const XmlNode& element) {
    ExpectTag(element, "Variation", "LevelCell.Variation::Load: invalid tag name ");
    for (const XmlNode& node : element.children) {
        // The three tags end up in one vector in document order. A collection's index in it
        // becomes a byte of the saved objects' ids, so reordering these elements changes the ids.
        if (node.name != "Prefabs" && node.name != "Decors" && node.name != "Chests") continue;
        try {
            PrefabCollections.emplace_back().Load(node);
        } catch (AssetLoadException& error) {
            AddPlace(error,
                     "LevelCell.Variation::Load: Can't load cell prefab collection for variation " +
                         GetAttributeString(node, "name"),
                     node);
            // Rethrows the same exception, now with the place that AddPlace has put into it.
            throw;
        }
    }
}

void LevelCell::Load(const XmlNode& element) {
    Id = GetAttributeUShort(element, "id");
    Name = GetAttributeString(element, "name");
    LoadEach(element, "Variation", "LevelCell::Load: Can't load variation for cell " + Name,
             [&](const XmlNode& node) {
                 Variation variation;
                 variation.Load(node);
                 Variations.Add(std::move(variation), GetAttributeFloat(node, "chance"));
             });
}

const LevelCell::Variation* LevelCell::GetVariation(GameRandom::RandomType stream) const {
    const std::string cell = "cell " + std::to_string(Id) + " (" + Name + ")";
    if (Variations.empty()) {
        GameLog::Message("Zero variations in " + cell);
        return nullptr;
    }
    // Draws the index and not the variation itself, so that the log can name it; index 0 is logged
    // as variation 1.
    const std::size_t index = Variations.DrawIndex(stream);
    GameLog::Message("Generate variation " + std::to_string(index + 1) + " for " + cell);
    return &Variations[index];
}

namespace LevelCellsManager {

void Reset() {
    cells.Clear();
}

void Load(const XmlNode& root) {
    ExpectTag(root, "LevelCells", "LevelCellsManager::Load: wrong xml tag: ");
    LoadEach(root, "Cell", "LevelCellsManager::Load: can't load cell", [](const XmlNode& element) {
        LevelCell cell;
        cell.Load(element);
        // Load doesn't clear the table first, so an id has to be unique across all documents
        // loaded since the last Reset, not just within one.
        if (!cells.Add(cell.Id, cell))
            throw AssetLoadException("LevelCellsManager::Load: dublicate cell name = " + cell.Name +
                                     " (id= " + std::to_string(cell.Id) + ")");
    });
}

bool HasLevelCell(std::uint16_t id) {
    return cells.Find(id);
}

const LevelCell* GetLevelCell(std::uint16_t id) {
    // The result points into the table, so it mustn't be kept across a Reset.
    const LevelCell* const cell = cells.Find(id);
    if (!cell) GameLog::Error("LevelCellsManager::GetLevelCell Can't find level cell " + std::to_string(id));
    return cell;
}

}  // namespace LevelCellsManager
