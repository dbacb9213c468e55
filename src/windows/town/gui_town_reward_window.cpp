/*
 * Presents items that the hero has received: the portrait follows the building, while the text and
 * the items go to the prize tab, whose close event also closes this window.
 */
#include "windows/town/gui_town_reward_window.h"

#include "gui/widgets/gui_parts.h"

void GUITownRewardWindow::Init() {
    GUIWindow::Init();
    // Taken before a Show can replace the sprite; otherwise an earlier keeper's portrait would
    // become the fallback.
    if (personImage) defaultSprite = personImage->GetSprite();
    if (rewardTab) rewardTab->EventClose().Connect(connections, [this] { HideIfOpen(); });
}

void GUITownRewardWindow::Show(BuildingType person, std::string_view text_key,
                               const std::vector<CountedItemData>& items) {
    Show();
    if (rewardTab) rewardTab->Show(text_key, items);
    const auto portrait = FindPortrait(buldingPersons, person);
    GUIParts::SetSprite(personImage, portrait ? portrait : defaultSprite);
}

void GUITownRewardWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("personImage", personImage);
    fields("rewardTab", rewardTab);
    fields("buldingPersons", buldingPersons);
}
