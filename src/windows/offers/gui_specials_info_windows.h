#pragma once

#include <string>
#include <vector>

#include "engine/interface/text.h"
#include "engine/templates/template.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/gui_triple_state_button.h"
#include "gui/widgets/slots/gui_loot_slots.h"
#include "services/purchases/iap_store.h"

/// Explains one of the trader's offers with a list, and has the button that takes it.
class GUISpecialsInfoBaseWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show() override;
    void SetDisabled(bool disabled) override;

    /// Without it, a button that closes the window stands in its place.
    void SetBuyButtonShown(bool shown);
    void SetButtonFakeDisabled(bool disabled);

    void Describe(engine::Fields& fields) override;

protected:
    virtual void onButtonClick() = 0;

    engine::Ref<engine::Text> title;
    engine::Ref<engine::SceneObject> slotsContainer;
    engine::Asset<engine::Template> slotPrefab;

private:
    engine::Ref<GUITripleStateButton> closeButton;
    engine::Ref<GUIInteractableButton> button;
    engine::Ref<GUIInteractableButton> bottomCloseButton;  // may be absent
};

/// The very items that the next purchase of a pack gives.
class GUIItemPackInfoWindow : public GUISpecialsInfoBaseWindow {
public:
    using GUISpecialsInfoBaseWindow::Show;
    void Show(IAPStore::ItemPackType pack);
    using GUIWindow::Hide;
    void Hide() override;

    void Describe(engine::Fields& fields) override;

private:
    void onButtonClick() override;

    std::string starterPackTitleLocalizationKey, earlyBirdPackTitleLocalizationKey,
        potionsPackTitleLocalizationKey, zizurezPackTitleLocalizationKey;
    engine::Ref<engine::Text> subtitle;
    std::string subtitleLocalizationKey = "starter_pack_subtitle";

    std::vector<engine::Ref<GUIItemsPackSlot>> slots;
    IAP::IAPProduct product = IAP::IAPProduct::Unknown;
};

/// Which ads go and which stay.
class GUIAdsOffInfoWindow : public GUISpecialsInfoBaseWindow {
public:
    using GUIWindow::Show;
    void Show() override;

    void Describe(engine::Fields& fields) override;

private:
    void onButtonClick() override;

    std::string titleLocalizationKey;
    std::vector<engine::Ref<engine::Text>> infos;
};

/// The prizes of the lucky draw and their chances.
class GUICatInBagInfoWindow : public GUISpecialsInfoBaseWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show() override;

    void Describe(engine::Fields& fields) override;

private:
    void onButtonClick() override;

    std::string titleLocalizationKey;
    engine::Ref<engine::Text> chancesText;
    std::string chancesLocalizationKey = "cat_in_bag_chances";
    std::vector<engine::Ref<GUICatInBagSlot>> slots;
};
