/*
 * Registers the core components in one list, so scenes and templates can use them.
 * AddValueAnimations puts its own in first, then come sound, text translation, screen scaling,
 * assets and the frame rate viewer.
 */
#include "core/components.h"

#include "core/animations/components.h"
#include "core/assets/assets_manager.h"
#include "core/screen/ui_scaler.h"
#include "core/screen/visualizer.h"
#include "core/sound/sound_components.h"
#include "core/texts/localized_text.h"
#include "engine/templates/component_list.h"

void AddCoreComponents(engine::ComponentList& list) {
    AddValueAnimations(list);
    list.Add<AnimationSoundPlayer, PlaySoundOnEnable, SoundProvider>();
    list.Add<TMPTextLocalization, Translate>();
    list.Add<DpiUIScaler, UIAspectRatioChecker, UIHalfWidthSetter>();
    list.Add<AssetsBase, FPSViewer>();
}
