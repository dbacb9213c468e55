/*
 * Switches objects of a room on and off to fit its place in the layout. SetConnectionTypes takes
 * one digit for each side, in the order left, right, top, bottom, and has that side show one of
 * its three lists. LinkCell writes its digits in the same order, so the two have to change
 * together.
 */
#include "levels/generation/cell_links.h"

#include "engine/templates/fields.h"

void LinkCellLinks::ConnectionObjects::Describe(engine::Fields& fields) {
    fields.Optional("noneConnectionObjects", noneConnectionObjects);
    fields.Optional("normalConnectionObjects", normalConnectionObjects);
    fields.Optional("tubeConnectionObjects", tubeConnectionObjects);
}

void LinkCellLinks::ConnectionObjects::Show(CellConnectionType type) const {
    // The chosen ones last: an object may stand in two lists.
    const SceneObjects* const lists[] = {&noneConnectionObjects, &normalConnectionObjects,
                                         &tubeConnectionObjects};
    // The number of the type is the index, so the lists must stand in the order of the enum.
    const SceneObjects* const chosen = lists[static_cast<int>(type)];
    for (const SceneObjects* list : lists)
        if (list != chosen) SetActive(*list, false);
    SetActive(*chosen, true);
}

void LinkCellLinks::Describe(engine::Fields& fields) {
    fields("leftConnection", leftConnection);
    fields("rightConnection", rightConnection);
    fields("topConnection", topConnection);
    fields("bottomConnection", bottomConnection);
}

void LinkCellLinks::SetConnectionTypes(std::string_view digits) {
    const ConnectionObjects* const sides[] = {&leftConnection, &rightConnection, &topConnection,
                                              &bottomConnection};
    for (std::size_t i = 0; i < digits.size(); ++i) {
        // Other characters would index outside the three lists in Show. With "01x2" the left side
        // gets type 0, the right 1, the bottom 2, and the top stays as it was.
        if (digits[i] < '0' || digits[i] > '2') continue;
        // A digit after the fourth goes to the left side.
        sides[i < std::size(sides) ? i : 0]->Show(static_cast<CellConnectionType>(digits[i] - '0'));
    }
}

void StartEndCellLinks::Describe(engine::Fields& fields) {
    fields.Optional("startObjects", startObjects);
    fields.Optional("endObjects", endObjects);
}

void StartEndCellLinks::SetCellType(CellType type) {
    SetActive(startObjects, type == CellType::Start);
    // Every type but Start shows the end objects, Normal included.
    SetActive(endObjects, type != CellType::Start);
}

void LinkCell::Describe(engine::Fields& fields) {
    fields("leftConnectionType", leftConnectionType);
    fields("rightConnectionType", rightConnectionType);
    fields("topConnectionType", topConnectionType);
    fields("bottomConnectionType", bottomConnectionType);
}

std::string LinkCell::GetConnectionTypes() const {
    std::string digits;
    // Types 1, 0, 0 and 2 give "1002". Each must be a single digit for its place to match its
    // side.
    for (const auto type : {leftConnectionType, rightConnectionType, topConnectionType, bottomConnectionType})
        digits += std::to_string(static_cast<int>(type));
    return digits;
}

void StartEndCell::Describe(engine::Fields& fields) {
    fields("nodeType", nodeType);
}
