#include "core/components.h"

#include "core/assets_manager.h"
#include "core/localized_text.h"
#include "core/sound_components.h"
#include "core/ui_scaler.h"
#include "core/visualizer.h"
#include "engine/templates/component_list.h"

void AddCoreComponents(engine::ComponentList& list) {
    list.Add<AnimationSoundPlayer, PlaySoundOnEnable, SoundProvider>();
    list.Add<TMPTextLocalization, Translate>();
    list.Add<DpiUIScaler, UIAspectRatioChecker, UIHalfWidthSetter>();
    list.Add<AssetsBase, FPSViewer>();
}
