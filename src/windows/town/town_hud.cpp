#include "windows/town/town_hud.h"

#include <string>

#include "characters/game_player.h"
#include "gui/widgets/gui_parts.h"
#include "save/game_lock.h"
#include "town/feasts/magic_chest.h"
#include "windows/town/town_gui.h"

void TownHud::Button::Show() const {
    TownGUI::show_button(button, showAnimation.get());
}

void TownHud::Button::Hide() const {
    TownGUI::hide_button(button, showAnimation.get());
}

void TownHud::Button::Describe(engine::Fields& fields) {
    fields("button", button);
    fields("showAnimation", showAnimation);
    fields("pressAnimation", pressAnimation);
}

void TownHud::Init() {
    on_click(skills, GameGUIBase::ShowSkillsWindow);
    on_click(chest, GameGUIBase::ShowTownChestWindow);
    on_click(magicChest, [] { GameGUIBase::ShowMagicChestWindow(MagicChest::Mode::Magic); });
    on_click(iapStore, TownGUI::GoToSpecials);
}

void TownHud::OnSaveLoaded() {
    show_purse();
    HumanInventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
    inventory.EventGoldChanged().Connect(connections, [this] { show_purse(); });
    inventory.EventDiamondsChanged().Connect(connections, [this] { show_purse(); });
    UpdatePlayerHP();
}

void TownHud::Update() {
    for (const Button* each : {&skills, &chest, &magicChest, &iapStore}) {
        if (each->showAnimation) each->showAnimation->Update();
        if (each->pressAnimation) each->pressAnimation->Update();
    }
    if (tutorialSwipeShowAnimation) tutorialSwipeShowAnimation->Update();
}

void TownHud::ShowButtons() const {
    if (!GameLock::IsLocked(GameLock::Feature::Skills)) skills.Show();
    if (!GameLock::IsLocked(GameLock::Feature::Chest)) chest.Show();
    if (!GameLock::IsLocked(GameLock::Feature::MagicChest)) magicChest.Show();
    if (!GameLock::GetBuildingTabLocked(BuildingType::Store, GameLock::StoreTabs::Specials)) iapStore.Show();
}

void TownHud::HideButtons() const {
    for (const Button* each : {&skills, &chest, &magicChest, &iapStore}) each->Hide();
}

void TownHud::SetSwipeShown(bool shown) const {
    if (!tutorialSwipeShowAnimation) return;
    shown ? tutorialSwipeShowAnimation->Play() : tutorialSwipeShowAnimation->PlayReverse();
}

void TownHud::UpdatePlayerHP() {
    auto& player = PlayerProfile::GamePlayer();
    const auto full = player.PlayerStats().GetTotalUlongParameterValue(CharacterParameterType::Health);
    inventoryHpSlider.SetValue(static_cast<float>(player.HPPercent()));
    GUIParts::SetText(inventoryHpText, std::to_string(player.HP()) + "/" + std::to_string(full));
}

void TownHud::Describe(engine::Fields& fields) {
    fields("goldText", goldText);
    fields("diamondsText", diamondsText);
    fields("inventoryHpSlider", inventoryHpSlider);
    fields("inventoryHpText", inventoryHpText);
    fields("tutorialSwipeShowAnimation", tutorialSwipeShowAnimation);
    fields("skillsButton", skills);
    fields("chestButton", chest);
    fields("magicChestButton", magicChest);
    fields("iapStoreButton", iapStore);
}

void TownHud::on_click(Button& pressed, void (*open_window)()) {
    if (!pressed.button) return;
    pressed.button->Clicked().Connect(connections, [&pressed, open_window] {
        open_window();
        if (pressed.pressAnimation) pressed.pressAnimation->Play();
        pressed.event_click.Run();
    });
}

void TownHud::show_purse() const {
    const HumanInventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
    GUIParts::SetText(goldText, std::to_string(inventory.Gold()));
    GUIParts::SetText(diamondsText, std::to_string(inventory.Diamonds()));
}
