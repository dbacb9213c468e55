/*
 * Reads layouts from XML into a table keyed by name and draws from them. A layout holds sections,
 * a section weighted schemes, and a scheme its cells with weighted sets of enemies and chests. The
 * generator fetches a layout, logs its Mistakes, and for each section draws one scheme, then an
 * enemy set and a chest set. Draws take the random stream from the caller and are logged with
 * numbers from 1.
 */
#include "levels/generation/level_scheme.h"

#include <set>

#include "core/files/game_log.h"
#include "core/math/ordered_map.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "levels/generation/level_cell.h"
#include "levels/level_documents.h"
#include "levels/run/dungeon_level.h"

using namespace LevelDocuments;
using namespace XmlExtensions;

namespace {

OrderedMap<std::string, LevelScheme> schemes;

// A missing list gives an empty result, not an error, so a scheme may do without enemies or
// chests. Elements with another name are skipped, but a matching one without a prefab throws the
// given complaint.
WeightedList<std::string> load_sets(const XmlNode* list, std::string_view name, std::string_view complaint) {
    WeightedList<std::string> sets;
    if (!list) return sets;
    for (const XmlNode& element : list->children) {
        if (element.name != name) continue;
        const std::string address = GetAttributeString(element, "prefab");
        if (address.empty()) throw AssetLoadException(complaint);
        sets.Add(address, GetAttributeFloat(element, "chance", 1));
    }
    return sets;
}

// The list mustn't be empty; the callers check that first. The reference points into the list,
// which lets GetScheme hand out its address.
template <class T>
const T& draw(const WeightedList<T>& list, GameRandom::RandomType stream, std::string_view log_line) {
    const std::size_t index = list.DrawIndex(stream);
    GameLog::Message(std::string(log_line) + std::to_string(index + 1));
    return list[index];
}

}  // namespace

void LevelScheme::Cell::Load(const XmlNode& element) {
    SchemeId = GetAttributeByte(element, "scheme_id");
    Id = GetAttributeUShort(element, "id");
    Position = GetAttributeVector3(element, "position", Vec3(0));
    CellType = GetCellType(GetAttributeString(element, "type"));
    ConnectionTypes = GetAttributeString(element, "connections");
}

CellType LevelScheme::Cell::GetCellType(std::string_view text) {
    // A missing or misspelt type isn't reported: the cell simply becomes a Normal one.
    return Words::Parse<::CellType>(text).value_or(::CellType::Normal);
}

void LevelScheme::Scheme::Load(const XmlNode& element) {
    ExpectTag(element, "Scheme", "LevelScheme.Scheme::Load: invalid tag name ");
    if (const XmlNode* cells = Find(element, "Cells"))
        LoadEach(*cells, "Cell", "LevelScheme.Scheme::Load: Can't load cell",
                 [&](const XmlNode& cell) { Cells.emplace_back().Load(cell); });
    EnemyPrefabs = load_sets(Find(element, "EnemySchemes"), "EnemyScheme",
                             "LevelScheme.Scheme::Load: enemy should have name");
    UniqueChestPrefabs = load_sets(Find(element, "Chests"), "Chest",
                                   "LevelScheme.Scheme::Load: chest prefab should have name");
}

std::string LevelScheme::Scheme::GetEnemyPrefabKey(GameRandom::RandomType stream) const {
    // With no sets this returns before drawing, so the random stream stays where it was. The
    // generator's request ignores the empty address.
    return EnemyPrefabs.empty() ? "" : draw(EnemyPrefabs, stream, "Generate enemy list ");
}

std::string LevelScheme::Scheme::GetUniqueChestPrefabKey(GameRandom::RandomType stream) const {
    return UniqueChestPrefabs.empty() ? "" : draw(UniqueChestPrefabs, stream, "Generate unique chests list ");
}

void LevelScheme::Section::Load(const XmlNode& element) {
    ExpectTag(element, "Section", "LevelScheme.Section::Load: invalid tag name ");
    LoadEach(element, "Scheme", "LevelScheme.Section::Load: Can't load scheme", [&](const XmlNode& node) {
        Scheme scheme;
        scheme.Load(node);
        // The chance belongs to the entry in the weighted list and not to the scheme, so it is
        // read here and not in Scheme::Load.
        Schemes.Add(std::move(scheme), GetAttributeFloat(node, "chance"));
    });
}

const LevelScheme::Scheme* LevelScheme::Section::GetScheme(GameRandom::RandomType stream) const {
    if (!Schemes.empty()) return &draw(Schemes, stream, "Generate scheme ");
    GameLog::Message("Zero scheme chances count");
    return nullptr;
}

void LevelScheme::Load(const XmlNode& element) {
    Name = GetAttributeString(element, "name");
    LevelType = DungeonLevel::GetLevelType(GetAttributeString(element, "level_type"));
    LoadEach(element, "Section", "LevelScheme::Load: Can't load section",
             [&](const XmlNode& section) { Sections.emplace_back().Load(section); });
}

// Only one scheme of a section is drawn, so two schemes of the same section may share a scheme_id,
// while cells of one scheme or of different sections may not. If section 1 has schemes with the
// ids 1, 2 and 1, 3, nothing is reported; a cell with id 3 in section 2 is, since a run can draw
// the scheme that also has it.
std::vector<std::string> LevelScheme::Mistakes() const {
    std::vector<std::string> mistakes;
    std::set<std::uint8_t> earlier_ids;
    for (const Section& section : Sections) {
        std::set<std::uint8_t> section_ids;
        for (const Scheme& scheme : section.Schemes) {
            // Each scheme starts from a copy of the ids of earlier sections, so that it isn't
            // compared with its alternatives in the same section.
            std::set<std::uint8_t> run_ids = earlier_ids;
            for (const Cell& cell : scheme.Cells) {
                const std::string id = std::to_string(cell.SchemeId);
                if (!LevelCellsManager::HasLevelCell(cell.Id))
                    mistakes.push_back(Name + ": the room with the scheme_id " + id +
                                       " is of an unknown kind: " + std::to_string(cell.Id));
                if (!run_ids.insert(cell.SchemeId).second)
                    mistakes.push_back(Name + ": a run can have the scheme_id " + id + " twice");
            }
            section_ids.merge(run_ids);
        }
        // Merged only after all schemes of the section are checked; doing it inside the loop would
        // report alternatives as duplicates.
        earlier_ids.merge(section_ids);
    }
    return mistakes;
}

namespace LevelSchemesManager {

void Reset() {
    schemes.Clear();
}

void Load(const XmlNode& root) {
    ExpectTag(root, "LevelSchemes", "LevelSchemesManager::Load: wrong xml tag: ");
    LoadEach(
        root, "LevelScheme", "LevelSchemesManager::Load: can't load level scheme",
        [](const XmlNode& element) {
            LevelScheme scheme;
            scheme.Load(element);
            // The table is keyed by name and isn't cleared by Load, so names have to be unique
            // across all documents since the last Reset.
            if (!schemes.Add(scheme.Name, scheme))
                throw AssetLoadException("LevelSchemesManager::Load: dublicate level name = " + scheme.Name);
        });
}

const LevelScheme* GetLevelScheme(std::string_view name) {
    // The result points into the table and mustn't be kept across a Reset.
    const LevelScheme* const scheme = schemes.Find(name);
    if (!scheme)
        GameLog::Error("LevelSchemesManager::GetLevelScheme Can't find level scheme " + std::string(name));
    return scheme;
}

}  // namespace LevelSchemesManager
