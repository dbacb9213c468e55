/*
 * Reads the sound settings and lays out the tables that SoundTable::GetSound reads. For each table
 * sides_of gives the words allowed on its two sides, and fill writes a sound's number into all
 * places that a cell covers. The text names sounds, which are turned into numbers of the bank on
 * the way, so the bank has to be read first. Wrong names are reported through Complain and reading
 * goes on.
 */
#include "core/sound/sound_settings.h"

#include <optional>

using engine::Fields;

namespace {

struct CellText {
    // A side that the text leaves out covers all materials.
    std::string first = "*", second = "*", sound;

    void Describe(Fields& fields) {
        fields("first", first);
        fields("second", second);
        fields("sound", sound);
    }
};

struct TableText {
    SoundType kind = SoundType::Step;
    std::vector<CellText> cells;

    void Describe(Fields& fields) {
        fields("kind", kind);
        fields.Each("Cell", cells);
    }
};

/// The words of one side of a table, without the closing "Count".
template <class Material>
std::vector<std::string_view> materials_of() {
    // A word's place in this list serves as its material's number in fill, so the words must come
    // in the order of the enum.
    std::vector<std::string_view> words;
    for (const auto& entry : engine::EnumWords<Material>())
        if (entry.value < static_cast<int>(Material::Count)) words.push_back(entry.word);
    return words;
}

struct Sides {
    std::vector<std::string_view> first, second;
};

// The first side becomes the columns, the second the rows, so callers of GetSound must pass the
// materials in this order: for Hit the item, then the character.
Sides sides_of(SoundType type) {
    const auto characters = materials_of<CharacterSoundMaterial>();
    const auto items = materials_of<ItemSoundMaterial>();
    const auto grounds = materials_of<EnvironmentSoundMaterial>();
    switch (type) {
        case SoundType::Step:
        case SoundType::Run:
        case SoundType::CharacterFall:
            return {characters, grounds};
        case SoundType::Hit:
            return {items, characters};
        case SoundType::HitBlocked:
            return {items, items};
        case SoundType::Fall:
            return {items, grounds};
        case SoundType::Whoosh:
        case SoundType::Collect:
            return {items, {"*"}};
        default:
            return {characters, {"*"}};
    }
}

/// False when a cell names a material that its side does not have.
bool fill(SoundTable& table, const Sides& sides, const CellText& cell, int sound) {
    bool found = false;
    for (std::size_t second = 0; second < sides.second.size(); ++second)
        for (std::size_t first = 0; first < sides.first.size(); ++first) {
            if (cell.first != "*" && cell.first != sides.first[first]) continue;
            if (cell.second != "*" && cell.second != sides.second[second]) continue;
            // The same formula as in GetSound: with 13 characters as columns, Spider (3) on Wood
            // (1) lies at 3 + 1 * 13 = 16. A later cell overwrites an earlier one, so cells with
            // "*" belong before the special ones.
            table.cells[first + second * sides.first.size()] = sound;
            found = true;
        }
    return found;
}

}  // namespace

void SoundSettings::Describe(Fields& fields) {
    fields("bank", bank);
    fields("ambientMusicPlayer", ambientMusicPlayer);
    fields("masterVolumeCorrection", masterVolumeCorrection);
    // Negated so that NaN is caught too.
    if (!(masterVolumeCorrection >= 1)) {
        fields.Complain("masterVolumeCorrection", "must be 1 or more");
        masterVolumeCorrection = 1;
    }
    // An empty name is silence and draws no complaint. Without a bank each name becomes 0, also
    // without one.
    const auto number_of = [&](std::string_view field, const std::string& sound) {
        const int number = bank ? bank->Number(sound) : 0;
        if (bank && number == 0 && !sound.empty())
            fields.Complain(field, "the bank has no sound '" + sound + "'");
        return number;
    };
    const auto read_sound = [&](std::string_view field, int& number) {
        std::string sound;
        fields(field, sound);
        number = number_of(field, sound);
    };
    read_sound("tired", tired);
    read_sound("chest", chest);
    read_sound("effectPain", effectPain);

    std::vector<TableText> texts;
    fields.Each("Table", texts);
    for (const TableText& text : texts) {
        const Sides sides = sides_of(text.kind);
        SoundTable& table = tables[static_cast<std::size_t>(text.kind)];
        table.columns = static_cast<int>(sides.first.size());
        // Starts from silence, so a second table of the same kind replaces the first one whole.
        table.cells.assign(sides.first.size() * sides.second.size(), 0);
        for (const CellText& cell : text.cells)
            if (!fill(table, sides, cell, number_of("Table", cell.sound)))
                fields.Complain("Table", std::string(engine::EnumText(text.kind)) + " has no cell for '" +
                                             cell.first + "' and '" + cell.second + "'");
    }
}
