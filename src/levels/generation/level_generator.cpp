/*
 * Turns a layout into scene objects in two phases. Generate seeds the level's random stream and,
 * once the game data is loaded, lay_out walks through sections and cells, draws their pieces and
 * asks for them asynchronously. The load callbacks fill pieces and count level_parts_to_load down;
 * Update waits for zero, then sorts the objects, chooses branches, builds the ground and places
 * the player. Drawing happens either before the loads or after the sorting, so the order in which
 * loads finish can't change the result.
 */
#include "levels/generation/level_generator.h"

#include <limits>

#include <glm/common.hpp>

#include "characters/player.h"
#include "core/assets/assets_manager.h"
#include "core/files/game_log.h"
#include "core/math/utils_math.h"
#include "engine/ground/ground.h"
#include "engine/scene/scene.h"
#include "levels/generation/cell_links.h"
#include "levels/generation/cells_size_asset.h"
#include "levels/generation/level_cell.h"
#include "levels/generation/node_selectors.h"
#include "levels/map/current_level.h"
#include "levels/map/level_info.h"
#include "levels/objects/player_start_point.h"
#include "levels/run/i_save_id.h"
#include "rules/game_state.h"

using engine::SceneObject;

namespace {

// The four bytes of a saved object's id, from the highest:
//   in a room:         the cell's scheme_id | the piece's prefab_id | its collection | the object's number
//   in a set:          0 | the section, from 1 | kEnemySet or kChestSet | the object's number
//   below a selector:  0 | 0 | the object's number, from kFirstSelected | the selector's number
constexpr std::uint32_t kEnemySet = 1, kChestSet = 2, kFirstSelected = 4;

// The step decides which byte of the id counts the objects: 1 for the lowest, 1 << 8 for the one
// above. With step 1 a piece has room for 256 objects before the count carries into the byte of
// its collection or set.
void number_saved_objects(const SceneObject& object, std::uint32_t first_id, std::uint32_t step) {
    std::uint32_t id = first_id;
    for (ISaveId* const saved : object.FindAllBelow<ISaveId>()) {
        saved->SetGameId(static_cast<std::int32_t>(id));
        id += step;
    }
}

}  // namespace

void LevelGenerator::Generate() {
    // The seed itself comes from the Main stream, since the Level stream is about to be reset with
    // it.
    Generate(GameRandom::Rand(0, std::numeric_limits<std::int32_t>::max(), GameRandom::Main));
}

void LevelGenerator::Generate(std::int32_t seed) {
    random_seed = seed;
    GameRandom::SetSeed(seed, GameRandom::Level);
    if (Player* const player = Player::Current()) player->Object().SetActive(false);
    if (GameState::IsDataLoaded()) return lay_out();
    GameState::EventDataLoaded().Connect(data_load_connection, [this] { lay_out(); });
}

void LevelGenerator::lay_out() {
    // Dropped first, so that a later data event can't lay the level out a second time.
    data_load_connection.DisconnectAll();
    const LevelInfo* const info = CurrentLevel::Info();
    if (const LevelScheme* const scheme =
            LevelSchemesManager::GetLevelScheme(info ? info->LevelScheme() : "LevelScheme_library_01")) {
        // Has to be set before the sections are laid out, because lay_out_cell looks up the cell
        // size by it.
        level_type = scheme->LevelType;
        for (const std::string& mistake : scheme->Mistakes()) GameLog::Error(mistake);
        for (std::uint32_t number = 0; const auto& section : scheme->Sections)
            lay_out_section(section, ++number);
    }
    // Set even when no layout was found: Update then finishes with an empty level and still
    // reports completion. Until here the flag holds Update back, as the counter alone is also zero
    // before anything has been asked for.
    need_generate_nav_mesh = true;
}

void LevelGenerator::lay_out_section(const LevelScheme::Section& section, std::uint32_t number) {
    GameLog::Message("Section " + std::to_string(number) + ":");
    const LevelScheme::Scheme* const scheme = section.GetScheme(GameRandom::Level);
    if (!scheme) return;
    for (const LevelScheme::Cell& cell : scheme->Cells) lay_out_cell(cell);
    // In section 2 the enemies' ids start at 0x00020100 and the chests' at 0x00020200. Enemies are
    // drawn before chests, and swapping the two would change what a seed gives.
    request(scheme->GetEnemyPrefabKey(GameRandom::Level), {level_object, number << 16 | kEnemySet << 8});
    request(scheme->GetUniqueChestPrefabKey(GameRandom::Level),
            {level_object, number << 16 | kChestSet << 8});
}

void LevelGenerator::lay_out_cell(const LevelScheme::Cell& cell) {
    const LevelCell* const kind = LevelCellsManager::GetLevelCell(cell.Id);
    const LevelCell::Variation* const variation = kind ? kind->GetVariation(GameRandom::Level) : nullptr;
    if (!variation) return;

    SceneObject& object = engine::Scene::Create(kind->Name, &level_object);
    object.SetLocalPosition(cell.Position);
    cells.emplace_back(object);
    const Vec2 middle = UtilsMath::GetGroundedVector(cell.Position);
    const float half_size = CellsSizeAsset::GetCellSize(level_type) / 2;
    // A cell at x = 20 with size 10 reaches from 15 to 25. The minimum stays 0 in that case,
    // because the bounds start at the origin.
    min_level_position = glm::min(min_level_position, middle - half_size);
    max_level_position = glm::max(max_level_position, middle + half_size);

    for (std::uint32_t index = 0; const auto& collection : variation->PrefabCollections) {
        const LevelCell::Prefab prefab = collection.GetPrefab(GameRandom::Level);
        // The index goes up even when the collection gave nothing, so the ids of later pieces
        // don't depend on that draw. Scheme_id 3, prefab_id 2 and the second collection give
        // 0x03020100.
        const std::uint32_t id =
            std::uint32_t{cell.SchemeId} << 24 | std::uint32_t{prefab.Id} << 16 | index++ << 8;
        request(prefab.Address, {object, id, cell.CellType, cell.ConnectionTypes});
    }
}

void LevelGenerator::request(const std::string& address, Place place) {
    if (address.empty()) return;
    ++level_parts_to_load;
    // The slot is reserved now, so pieces keeps the layout's order whatever arrives first. The
    // callback remembers the index, since a reference would dangle once the vector grows.
    pieces.emplace_back();
    AssetsManager::InstantiateAsync(
        address, [this, index = pieces.size() - 1, place = std::move(place)](LoadResult, SceneObject* piece) {
            if (!place.parent) {  // the scene has gone, and the generator with it
                if (piece) piece->Destroy();
                return;
            }
            // Counted down for a failed load too; otherwise one missing piece would keep Update
            // waiting for good.
            --level_parts_to_load;
            pieces[index] = piece;
            if (piece) fit(*piece, place);
        });
}

void LevelGenerator::fit(SceneObject& piece, const Place& place) {
    piece.SetParent(place.parent, engine::Keep::LocalPose);
    // Objects below a selector get their final ids later, in select_branches.
    number_saved_objects(piece, place.first_id, 1);
    if (place.cell_type != CellType::Normal)
        for (auto* links : piece.FindAllBelow<StartEndCellLinks>()) links->SetCellType(place.cell_type);
    for (auto* links : piece.FindAllBelow<LinkCellLinks>()) links->SetConnectionTypes(place.connections);
}

void LevelGenerator::Update() {
    if (!need_generate_nav_mesh || level_parts_to_load > 0) return;
    need_generate_nav_mesh = false;
    restore_order();
    select_branches();
    for (auto* surface : level_object.FindAll<engine::GroundSurface>()) surface->Build();
    PutPlayerAtStart();
    // Set before the event runs, so that listeners already see the level as complete.
    is_generation_complete = true;
    event_complete.Run();
}

/// The pieces have come as their loads finished, but selectors draw in the order of the hierarchy.
void LevelGenerator::restore_order() const {
    // Moving the objects to the end one after another leaves them in layout order: with C, A, B in
    // the scene, moving A, B and C in turn gives A, B, C. Slots of failed loads are empty and are
    // skipped.
    for (const auto* objects : {&cells, &pieces})
        for (SceneObject* const object : *objects)
            if (object) object->SetOrder(std::numeric_limits<int>::max());
}

void LevelGenerator::select_branches() const {
    for (std::uint32_t number = 0; auto* selector : level_object.FindAllBelow<SimpleNodeSelector>()) {
        selector->Select();
        // The second selector, number 1, gives its objects 0x0401, 0x0501 and so on. The
        // selector's number has one byte, so there is room for 256 of them.
        number_saved_objects(selector->Object(), kFirstSelected << 8 | number++, 1 << 8);
    }
}

void LevelGenerator::PutPlayerAtStart() const {
    Player* const player = Player::Current();
    if (!player) return;
    player->Object().SetActive(true);
    const SceneObject* start = PlayerStartPoint::StartPoint();
    // Without a start point the first cell of the layout serves; without cells the player is
    // switched on where he is.
    if (!start && !cells.empty()) start = cells.front();
    if (start) player->Teleport(start->Position(), start->Forward());
}
