/*
 * Adds the component classes of the menu scene to the engine's list: the scene, its movie and
 * windows, and each kind of settings line. Abstract bases such as GUIInvitationWindow and
 * GUIListSettingsBase are left out.
 */
#include "windows/menu/components.h"

#include "engine/templates/component_list.h"
#include "windows/menu/gui_invitation_windows.h"
#include "windows/menu/gui_menu_window.h"
#include "windows/menu/gui_settings_controls.h"
#include "windows/menu/gui_settings_window.h"
#include "windows/menu/gui_store_choice_windows.h"
#include "windows/menu/intro_movie.h"
#include "windows/menu/main_scene.h"

void AddMenuComponents(engine::ComponentList& list) {
    list.Add<MainScene, IntroMovie, GUIMenuWindow>();
    list.Add<GUISettingsWindow, GUIBoolSettings, GUIFloatSettings, GUILanguageSettings, GUIStoreSettings>();
    list.Add<GUIFacebookWindow, GUIRateUsWindow, GUIChooseStoreWindow, GUIPayMethodWindow>();
}
